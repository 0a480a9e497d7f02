namespace Velmora.Look;

/// <summary>A rectangle of whole pixels: it covers XMin ≤ x &lt; XMax and YMin ≤ y &lt; YMax.</summary>
public record struct RectInt(int X, int Y, int Width, int Height)
{
    public readonly int XMin => Math.Min(X, X + Width);
    public readonly int XMax => Math.Max(X, X + Width);
    public readonly int YMin => Math.Min(Y, Y + Height);
    public readonly int YMax => Math.Max(Y, Y + Height);
    public readonly bool IsEmpty => Width < 1 || Height < 1;

    /// <summary>Edges that have crossed give a rectangle without area.</summary>
    public static RectInt FromEdges(int xMin, int yMin, int xMax, int yMax) =>
        new(xMin, yMin, xMax > xMin ? xMax - xMin : 0, yMax > yMin ? yMax - yMin : 0);

    /// <summary>What both cover; without area when they lie apart.</summary>
    public readonly RectInt Within(RectInt other) =>
        FromEdges(Math.Max(XMin, other.XMin), Math.Max(YMin, other.YMin), Math.Min(XMax, other.XMax), Math.Min(YMax, other.YMax));
}
