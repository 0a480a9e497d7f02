namespace Velmora.Bench;

/// <summary>What a thing covers of the stage, without its hollows. A box round a tall or a round part holds much that is free.</summary>
/// <param name="hull">Convex, counter-clockwise in the stage's own axes.</param>
public sealed class Silhouette(List<Vector2> hull)
{
    public ScrBox Box { get; } = hull.Aggregate(ScrBox.Empty, (box, point) => box.With(point));

    /// <summary>Moved by so much, it comes nearer than the gap.</summary>
    public bool Meets(Silhouette other, Vector2 by, float gap) =>
        other.Box.Grown(gap).Hits(Box.x0 + by.X, Box.y0 + by.Y, Box.x1 + by.X, Box.y1 + by.Y)
        && !Apart(hull, by, other.Hull, gap) && !Apart(other.Hull, -by, hull, gap);

    List<Vector2> Hull => hull;

    /// <summary>One of the first hull's edges, moved out by the gap, has all of the other beyond it.</summary>
    static bool Apart(List<Vector2> edges, Vector2 by, List<Vector2> other, float gap)
    {
        for (int i = 0; i < edges.Count; i++)
        {
            var (from, to) = (edges[i], edges[(i + 1) % edges.Count]);
            var outward = new Vector2(to.Y - from.Y, from.X - to.X).Normalised;
            float nearest = float.MaxValue;
            foreach (var point in other)
                nearest = MathF.Min(nearest, Vector2.Dot(point - from - by, outward));
            if (nearest >= gap)
                return true;
        }
        return false;
    }

    /// <summary>How far it reaches to the left and to the right in a row of the stage; past its top or bottom, as in its last row.</summary>
    public (float left, float right) SpanAt(float y)
    {
        y = Math.Clamp(y, Box.y0 + 0.01f, Box.y1 - 0.01f);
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
