using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

// How a cloud of points comes to rest on a floor. Pure geometry, safe on any thread.
public sealed partial class Places
{
    /// <summary>A turn must shrink the box to this share of its volume to count as squarer.</summary>
    const float SquarerShare = 0.94f;

    const int RestSample = 3000, MostTips = 10;

    /// <summary>The box round the turned points; round the turned <paramref name="box"/> when there are none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Bounds LayBoxOf(List<Vector3> verts, Bounds box, Quaternion turn)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(turn);
        if (verts.Count == 0)
            return box.Transformed(matrix);
        var around = Bounds.Empty;
        foreach (var point in CollectionsMarshal.AsSpan(verts))
            around = around.With(Vector3.Transform(point, matrix));
        return around;
    }

    /// <summary>The turn about one axis that sets a slanted shape square.</summary>
    public static Quaternion SquareUpOf(List<Vector3> points) =>
        Squarest(points, Quaternion.Identity, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);

    public static Quaternion Squarest(List<Vector3> points, Quaternion start, params ReadOnlySpan<Vector3> axes)
    {
        var best = start;
        if (points.Count <= 3)
            return best;

        float bar = SquarerShare * Vol(best);
        foreach (var axis in axes)
        {
            for (int degrees = -3; degrees >= -87; degrees -= 3)
            {
                var turn = Maths.AngleAxis(degrees, axis) * start;
                if (Vol(turn) is var volume && volume < bar)
                    (best, bar) = (turn, volume);
            }
        }
        return best;

        float Vol(Quaternion turn)
        {
            var size = LayBoxOf(points, default, turn).Size;
            return size.X * size.Y * size.Z;
        }
    }

    /// <summary>Tips the shape over the edge of what it stands on until its middle is over that.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Quaternion RestOf(List<Vector3>? verts, out Vector3 pivot, Quaternion turn)
    {
        pivot = Vector3.Zero;
        if (verts is not { Count: > 3 })
            return turn;

        int stride = Math.Max(1, verts.Count / RestSample);
        var points = new Vector3[(verts.Count + stride - 1) / stride];
        for (int tips = 0; tips < MostTips; tips++)
        {
            for (int i = 0; i < points.Length; i++)
                points[i] = turn * verts[i * stride];
            if (NextTip(points) is not var (tip, edge))
                break;
            if (tips == 0)
                pivot = edge;
            turn = tip * turn;
        }
        return turn;
    }

    /// <summary>The least turn about the edge of its support that brings another point to the floor; null when the shape stands.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static (Quaternion tip, Vector3 edge)? NextTip(Vector3[] points)
    {
        var box = Bounds.Of(points);
        var (floor, diagonal) = (box.Min.Y, box.Size.Length());
        var contacts = new List<Vector2>();
        var middle = Vector2.Zero;
        foreach (var point in points)
        {
            middle += point.XZ;
            if (point.Y < floor + 0.012f * diagonal)
                contacts.Add(point.XZ);
        }
        middle /= points.Length;

        var edge = NearestOnHull(Hull2(contacts), out bool inside, middle);
        var lean = (middle - edge).Normalised;
        if (inside || lean == Vector2.Zero)
            return null;

        float angle = MathF.PI / 2;
        foreach (var point in points)
        {
            var (lift, reach) = (point.Y - floor, Vector2.Dot(lean, point.XZ - edge));
            if (lift > 0.006f * diagonal && reach > 0.002f * diagonal)
                angle = MathF.Min(angle, MathF.Atan2(lift, reach));
        }
        if (angle < 0.002f)
            return null;
        return (Maths.AngleAxis(angle * Maths.RadToDeg, new Vector3(lean.Y, 0, -lean.X)), new Vector3(edge.X, floor, edge.Y));
    }

    /// <summary>The tilt along the shape's length, up to 40° either way, that brings its middle lowest.</summary>
    public static Quaternion SettleOf(List<Vector3>? verts, Bounds box, Quaternion turn)
    {
        if (verts is not { Count: > 3 })
            return turn;

        var size = LayBoxOf(verts, box, turn).Size;
        var axis = size.X >= size.Z ? Vector3.UnitZ : Vector3.UnitX;
        var middle = verts.Aggregate(Vector3.Add) / verts.Count;
        var (best, lowest) = (turn, float.MaxValue);
        for (int degrees = -40; degrees <= 40; degrees += 2)
        {
            var tilted = Maths.AngleAxis(degrees, axis) * turn;
            float height = (tilted * middle).Y - LayBoxOf(verts, box, tilted).Min.Y;
            if (height < lowest - 0.0001f)
                (best, lowest) = (tilted, height);
        }
        return best;
    }

    /// <summary>The convex hull, counter-clockwise. Sorts the points that it is given.</summary>
    public static List<Vector2> Hull2(List<Vector2> points)
    {
        points.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        if (points.Count < 3)
            return [.. points];

        var hull = new List<Vector2>(points.Count + 1);
        foreach (var point in points)
            Extend(point, keep: 1);
        int lowerChain = hull.Count;
        for (int i = points.Count - 2; i >= 0; i--)
            Extend(points[i], keep: lowerChain);
        hull.RemoveAt(hull.Count - 1);
        return hull;

        void Extend(Vector2 point, int keep)
        {
            while (hull.Count > keep && Maths.Side(hull[^2], hull[^1], point) <= 0)
                hull.RemoveAt(hull.Count - 1);
            hull.Add(point);
        }
    }

    /// <summary>The nearest point of the hull's outline, also from inside. Nothing is inside a hull of fewer than three points.</summary>
    public static Vector2 NearestOnHull(List<Vector2> hull, out bool inside, Vector2 point)
    {
        inside = hull.Count >= 3;
        var (nearest, least) = (point, float.MaxValue);
        for (int i = 0; i < hull.Count; i++)
        {
            var (a, b) = (hull[i], hull[(i + 1) % hull.Count]);
            inside &= Maths.Side(a, b, point) >= 0;
            float squared = Vector2.DistanceSquared(a, b);
            var onEdge = Maths.Lerp(a, b, squared > 1e-9f ? Vector2.Dot(point - a, b - a) / squared : 0);
            if (Vector2.DistanceSquared(onEdge, point) is var distance && distance < least)
                (nearest, least) = (onEdge, distance);
        }
        return nearest;
    }
}
