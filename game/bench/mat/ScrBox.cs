using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>A box on the stage: left, top, right, bottom.</summary>
public readonly record struct ScrBox(float x0, float y0, float x1, float y1)
{
    /// <summary>Holds nothing: the start for <see cref="With(Vector2)"/>.</summary>
    public static ScrBox Empty => new(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);

    /// <summary>The margin that <see cref="Hits(ScrBox)"/> keeps round it.</summary>
    public float pad { get; init; }

    /// <summary>The part on the mat that it stands for, if any.</summary>
    public Part? part { get; init; }

    /// <summary>It stands for a part's badge.</summary>
    public bool badge { get; init; }

    public bool IsEmpty => x0 > x1;
    public float Width => x1 - x0;
    public float Height => y1 - y0;
    public float Area => MathF.Max(1, Width * Height);

    public ScrBox With(Vector2 point) =>
        new(float.MinNative(x0, point.X), float.MinNative(y0, point.Y), float.MaxNative(x1, point.X), float.MaxNative(y1, point.Y));

    public ScrBox With(ScrBox other) =>
        new(MathF.Min(x0, other.x0), MathF.Min(y0, other.y0), MathF.Max(x1, other.x1), MathF.Max(y1, other.y1));

    /// <summary>Grown to hold the corners of a box, seen through a perspective matrix.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public ScrBox With(Bounds box, in Matrix4x4 toStage)
    {
        var (least, most) = (new Vector2(x0, y0), new Vector2(x1, y1));
        for (int corner = 0; corner < 8; corner++)
        {
            var seen = Vector4.Transform(box.Corner(corner), toStage);
            var point = seen.AsVector2() / seen.W;
            (least, most) = (Vector2.MinNative(least, point), Vector2.MaxNative(most, point));
        }
        return new ScrBox(least.X, least.Y, most.X, most.Y);
    }

    public ScrBox Grown(float margin) => new(x0 - margin, y0 - margin, x1 + margin, y1 + margin);

    public bool Contains(ScrBox other) => other.x0 >= x0 && other.x1 <= x1 && other.y0 >= y0 && other.y1 <= y1;

    /// <summary>Touching is no hit.</summary>
    public bool Hits(float a0, float b0, float a1, float b1) => a1 > x0 - pad && a0 < x1 + pad && b1 > y0 - pad && b0 < y1 + pad;

    /// <inheritdoc cref="Hits(float, float, float, float)"/>
    public bool Hits(ScrBox other) => Hits(other.x0, other.y0, other.x1, other.y1);

    /// <summary>The area that it shares with another box, the margin aside.</summary>
    public float Inter(float a0, float b0, float a1, float b1) =>
        MathF.Max(0, MathF.Min(a1, x1) - MathF.Max(a0, x0)) * MathF.Max(0, MathF.Min(b1, y1) - MathF.Max(b0, y0));

    /// <inheritdoc cref="Inter(float, float, float, float)"/>
    public float Inter(ScrBox other) => Inter(other.x0, other.y0, other.x1, other.y1);
}

/// <summary>What a search for a place knows of the stage: the device's box, when it is to be kept clear, and the play area's top.</summary>
public readonly record struct PackView(ScrBox? dev, float top);
