/*
 * Builds closed outlines from a box: even ones with true round corners, and uneven ones whose
 * straight sides waver. Uneven walks clockwise from the top left, and WanderAlong draws each side
 * before an arc turns the corner. All randomness comes from the caller's seed, so an outline can
 * be built twice and still match.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The outlines that paper pieces are cut to. The caller disposes them.</summary>
public static class Cutouts
{
    const float WanderStep = 24;
    const float Wander = 0.45f;

    public static SKPath Rounded(SKRect box, float corner)
    {
        using var builder = new SKPathBuilder();
        // Half the shorter side is the largest radius that fits. The box must not have a negative
        // side, since Math.Clamp throws when its upper bound lies below zero.
        float radius = Math.Clamp(corner, 0, MathF.Min(box.Width, box.Height) / 2);
        builder.AddRoundRect(box, radius, radius);
        return builder.Detach();
    }

    public static SKPath Pill(SKRect box) => Rounded(box, box.Height / 2);

    public static SKRect Inset(SKRect box, float by) => SKRect.Inflate(box, -by, -by);

    /// <summary>A rounded rectangle as scissors would cut it. The same seed gives the same edge.</summary>
    public static SKPath Uneven(SKRect box, float corner, int seed)
    {
        var random = new Random(seed);
        corner = MathF.Min(corner, MathF.Min(box.Width, box.Height) / 2);
        Vector2[] corners = [new(box.Left, box.Top), new(box.Right, box.Top), new(box.Right, box.Bottom), new(box.Left, box.Bottom)];
        Vector2[] directions = [Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY];

        using var builder = new SKPathBuilder();
        builder.MoveTo(box.Left + corner, box.Top);
        for (int side = 0; side < 4; side++)
        {
            int next = (side + 1) % 4;
            WanderAlong(builder, corners[side] + directions[side] * corner, corners[next] - directions[side] * corner, random);
            // A conic of weight √½ with the box corner as its control point is an exact quarter
            // circle.
            builder.ConicTo(Point(corners[next]), Point(corners[next] + directions[next] * corner), MathF.Sqrt(0.5f));
        }
        builder.Close();
        return builder.Detach();
    }

    static void WanderAlong(SKPathBuilder builder, Vector2 from, Vector2 to, Random random)
    {
        // A side of 100 units gets 4 steps of 25; a very short one still gets one.
        int steps = Math.Max(1, (int)MathF.Round(Vector2.Distance(from, to) / WanderStep));
        var step = (to - from) / steps;
        var previous = from;
        for (int i = 1; i <= steps; i++)
        {
            var point = from + step * i;
            // The last point stays put so that it meets the arc. This also keeps a side of no
            // length, which has a single step, away from normalizing a zero vector.
            if (i < steps)
                point += Vector2.Normalize(new Vector2(step.Y, -step.X)) * Wander * (2 * random.NextSingle() - 1);
            // Both control points lie along the side's own direction, so neighbouring curves join
            // without a kink.
            builder.CubicTo(Point(previous + step / 3), Point(point - step / 3), Point(point));
            previous = point;
        }
    }

    static SKPoint Point(Vector2 point) => new(point.X, point.Y);
}
