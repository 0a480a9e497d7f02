using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>A glyph as each texel's distance to its edge: from this one picture any size, weight and outline is drawn.</summary>
internal sealed class DistanceField
{
    /// <summary>Texels to the em.</summary>
    public const int Em = 64;

    /// <summary>How many texels the field reaches out of and into the glyph: byte 0 lies this far outside, 255 this far inside.</summary>
    public const int Reach = 14;

    const float FlatteningStep = 2.5f;

    readonly List<(Vector2 From, Vector2 To)> edges = [];
    bool evenOdd;

    public DistanceField(Glyph glyph)
    {
        Left = (int)MathF.Floor(glyph.Ink.X * Em) - Reach;
        Bottom = (int)MathF.Floor(glyph.Ink.Y * Em) - Reach;
        Width = (int)MathF.Ceiling(glyph.Ink.XMax * Em) + Reach - Left;
        Height = (int)MathF.Ceiling(glyph.Ink.YMax * Em) + Reach - Bottom;
        Flatten(glyph);
        Texels = Encode(SquaredDistances(), Windings());
    }

    /// <summary>The lower left corner from the pen, in texels.</summary>
    public int Left { get; }

    public int Bottom { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>Bottom row first.</summary>
    public byte[] Texels { get; }

    void Flatten(Glyph glyph)
    {
        // Strokes that overlap are merged, or the edges inside the letter would show as seams.
        using var outline = glyph.Face.Outline(glyph.Id);
        using var merged = outline.Simplify();
        using var segments = (merged ?? outline).CreateIterator(forceClose: true);
        evenOdd = (merged ?? outline).FillType == SKPathFillType.EvenOdd;
        Span<SKPoint> points = stackalloc SKPoint[4];
        Span<Vector2> controls = stackalloc Vector2[4];
        float scale = (float)Em / glyph.Face.UnitsPerEm;
        for (SKPathVerb verb; (verb = segments.Next(points)) != SKPathVerb.Done;)
        {
            int count = verb switch { SKPathVerb.Line => 2, SKPathVerb.Quad or SKPathVerb.Conic => 3, SKPathVerb.Cubic => 4, _ => 0 };
            for (int i = 0; i < count; i++)
                controls[i] = new Vector2(points[i].X * scale - Left - 0.5f, -points[i].Y * scale - Bottom - 0.5f);
            if (count > 0)
                AddCurve(controls[..count]);
        }
    }

    void AddCurve(ReadOnlySpan<Vector2> controls)
    {
        int steps = controls.Length == 2 ? 1 : 2 + (int)(Vector2.Distance(controls[0], controls[^1]) / FlatteningStep);
        Span<Vector2> blend = stackalloc Vector2[4];
        var from = controls[0];
        for (int step = 1; step <= steps; step++)
        {
            controls.CopyTo(blend);
            for (int order = controls.Length - 1; order > 0; order--)
            {
                for (int i = 0; i < order; i++)
                    blend[i] = Vector2.Lerp(blend[i], blend[i + 1], (float)step / steps);
            }
            var to = step == steps ? controls[^1] : blend[0];
            edges.Add((from, to));
            from = to;
        }
    }

    // A screen's first frame waits for this, so it is compiled well at once and takes several texels at a time.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float[] SquaredDistances()
    {
        float[] nearest = new float[Width * Height + Vector<float>.Count];
        Array.Fill(nearest, Reach * Reach);
        foreach ((var from, var to) in edges)
        {
            var along = to - from;
            var perLength = along / MathF.Max(along.LengthSquared(), 1e-9f);
            var low = Vector2.Max(Vector2.Min(from, to) - new Vector2(Reach), Vector2.Zero);
            var high = Vector2.Min(Vector2.Max(from, to) + new Vector2(Reach), new Vector2(Width - 1, Height - 1));
            for (int y = (int)low.Y; y <= high.Y; y++)
            {
                // Texels past the row's end lie out of every edge's reach, so what spills into the next row changes nothing there.
                for (int x = (int)low.X; x <= high.X; x += Vector<float>.Count)
                {
                    Vector<float> awayX = Vector<float>.Indices + new Vector<float>(x - from.X), awayY = new(y - from.Y);
                    var share = Vector.ClampNative(awayX * perLength.X + awayY * perLength.Y, default, Vector<float>.One);
                    (awayX, awayY) = (awayX - share * along.X, awayY - share * along.Y);
                    int at = y * Width + x;
                    Vector.MinNative(new Vector<float>(nearest, at), awayX * awayX + awayY * awayY).CopyTo(nearest, at);
                }
            }
        }
        return nearest;
    }

    /// <summary>For each texel, how the winding number changes on the way from its left neighbour.</summary>
    int[] Windings()
    {
        int[] changes = new int[Width * Height];
        foreach ((var from, var to) in edges)
        {
            for (int y = (int)MathF.Ceiling(MathF.Min(from.Y, to.Y)); y < MathF.Max(from.Y, to.Y); y++)
            {
                float x = float.Lerp(from.X, to.X, (y - from.Y) / (to.Y - from.Y));
                changes[y * Width + (int)MathF.Ceiling(x)] += to.Y > from.Y ? 1 : -1;
            }
        }
        return changes;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    byte[] Encode(float[] squaredDistances, int[] windings)
    {
        byte[] texels = new byte[Width * Height];
        int winding = 0;
        for (int i = 0; i < texels.Length; i++)
        {
            winding += windings[i];
            bool inside = evenOdd ? (winding & 1) != 0 : winding != 0;
            float distance = MathF.Sqrt(squaredDistances[i]) * (inside ? 1 : -1);
            texels[i] = (byte)MathF.Round(127.5f + 127.5f * distance / Reach);
        }
        return texels;
    }
}
