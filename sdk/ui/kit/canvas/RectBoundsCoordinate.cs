namespace Tarvik.UI;

/// <summary>A rectangle in the space of a root canvas, y up.</summary>
public sealed class RectBoundsCoordinate(float xMin, float yMin, float xMax, float yMax)
{
    public float xMin = xMin, xMax = xMax, yMin = yMin, yMax = yMax;

    public override string ToString() => $"({xMin}, {yMin}), ({xMax}, {yMax})";
}
