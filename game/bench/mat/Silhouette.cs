namespace Velmora.Bench;

/// <summary>What a thing covers of the stage. The upright box round a slanted one holds much that is free.</summary>
public sealed class Silhouette
{
    /// <summary>Convex, counter-clockwise in the stage's own axes.</summary>
    readonly List<Vector2> hull;

    public Silhouette(List<Vector2> points)
    {
        hull = Places.Hull2(points);
        foreach (var point in hull)
            Box = Box.With(point);
    }

    public ScrBox Box { get; } = ScrBox.Empty;

    /// <summary>The two come nearer to each other than the gap.</summary>
    public bool Meets(Silhouette other, float gap) =>
        other.Box.Grown(gap).Hits(Box) && !Apart(hull, other.hull, gap) && !Apart(other.hull, hull, gap);

    /// <summary>Along the normal of one of the first hull's edges, there is such a gap between the two.</summary>
    static bool Apart(List<Vector2> hull, List<Vector2> other, float gap)
    {
        for (int i = 0; i < hull.Count; i++)
        {
            var along = hull[(i + 1) % hull.Count] - hull[i];
            var outward = new Vector2(along.Y, -along.X).Normalised;
            // Points that nearly coincide give an edge with any direction, so the edge itself isn't enough to measure from.
            var (farthest, nearest) = (float.MinValue, float.MaxValue);
            foreach (var point in hull)
                farthest = MathF.Max(farthest, Vector2.Dot(point, outward));
            foreach (var point in other)
                nearest = MathF.Min(nearest, Vector2.Dot(point, outward));
            if (nearest - farthest >= gap)
                return true;
        }
        return false;
    }

    /// <summary>How far it reaches to the left and to the right in a row of the stage; past its top or bottom, as in its last row.</summary>
    public (float left, float right) SpanAt(float y)
    {
        const float Inside = 0.01f;
        // A device that is far too small for its radius is only a dot.
        if (Box.y1 - Box.y0 <= 2 * Inside)
            return (Box.x0, Box.x1);
        y = Math.Clamp(y, Box.y0 + Inside, Box.y1 - Inside);
        var (left, right) = (float.MaxValue, float.MinValue);
        for (int i = 0; i < hull.Count; i++)
        {
            var (from, to) = (hull[i], hull[(i + 1) % hull.Count]);
            if (from.Y > y == to.Y > y)
                continue;
            float x = float.Lerp(from.X, to.X, (y - from.Y) / (to.Y - from.Y));
            (left, right) = (MathF.Min(left, x), MathF.Max(right, x));
        }
        return (left, right);
    }
}
