using System.Runtime.InteropServices;

namespace Velmora.MiniGames;

/// <summary>
/// The geometry under the canvas. Triangles are appended to the caller's list, three corners each. The scratch lists are shared,
/// so one thread at a time.
/// </summary>
public static partial class Geo
{
    /// <summary>Points nearer than this (squared) are one. A float on the stage is exact to about 0.00006 units.</summary>
    const float SamePoint = 1e-7f;

    /// <summary>How far a corner may bend the wrong way, from rounding alone, in a polygon that still counts as convex.</summary>
    const float StraightCorner = 1e-4f;

    [Lasts(As.Scratch)] static readonly List<Vector2> _poly = new(512);
    [Lasts(As.Scratch)] static readonly List<int> _ring = new(512);
    [Lasts(As.Scratch)] static readonly List<Vector2> _tmp = new(64);

    /// <summary>Positive for a polygon that runs clockwise on the screen.</summary>
    public static float Area(ReadOnlySpan<Vector2> points)
    {
        // Measured from the first point: products of whole stage coordinates would drown a small shape's area.
        float twice = 0;
        for (int i = 2; i < points.Length; i++)
            twice += Maths.Side(points[0], points[i - 1], points[i]);
        return twice / 2;
    }

    /// <summary>Removes every point that lies on the one before it, and the last when it lies on the first.</summary>
    public static void Dedupe(List<Vector2> points)
    {
        for (int i = points.Count - 1; i > 0; i--)
        {
            if (Same(points[i], points[i - 1]))
                points.RemoveAt(i);
        }
        if (points.Count > 1 && Same(points[^1], points[0]))
            points.RemoveAt(points.Count - 1);
    }

    /// <summary>Appends the triangles of a simple polygon, all of positive area. One that crosses itself loses a part.</summary>
    public static void Triangulate(ReadOnlySpan<Vector2> src, List<Vector2> outTris)
    {
        if (!CopyClockwise(src, _poly))
            return;
        ReadOnlySpan<Vector2> points = _poly.AsSpan();
        if (!IsConvex(points))
        {
            ClipEars(points, outTris);
            return;
        }
        var corners = Extend(outTris, (points.Length - 2) * 3);
        for (int i = 2, at = 0; i < points.Length; i++)
        {
            corners[at++] = points[0];
            corners[at++] = points[i - 1];
            corners[at++] = points[i];
        }
    }

    public static List<Vector2> ClipConvex(ReadOnlySpan<Vector2> subject, ReadOnlySpan<Vector2> clip)
    {
        var output = new List<Vector2>(subject.Length + clip.Length);
        ClipConvexInto(subject, clip, output);
        return output;
    }

    /// <summary>Cuts the subject to a convex polygon of positive area. A clip without area leaves nothing.</summary>
    public static void ClipConvexInto(ReadOnlySpan<Vector2> subject, ReadOnlySpan<Vector2> clip, List<Vector2> output)
    {
        output.Clear();
        if (clip.Length < 3)
            return;
        output.AddRange(subject);
        for (int i = 0; i < clip.Length && output.Count > 0; i++)
            KeepInnerSide(output, clip[i], clip[i + 1 == clip.Length ? 0 : i + 1]);
    }

    /// <summary>Copies a polygon without doubled points and with positive area; false when it has no area.</summary>
    internal static bool CopyClockwise(ReadOnlySpan<Vector2> src, List<Vector2> into)
    {
        into.Clear();
        into.AddRange(src);
        Dedupe(into);
        float area = Area(into.AsSpan());
        if (area < 0)
            into.Reverse();
        return MathF.Abs(area) >= 1e-9f;
    }

    internal static bool Same(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) <= SamePoint;

    internal static Span<T> AsSpan<T>(this List<T> list) => CollectionsMarshal.AsSpan(list);

    static Span<Vector2> Extend(List<Vector2> list, int count)
    {
        int start = list.Count;
        CollectionsMarshal.SetCount(list, start + count);
        return list.AsSpan()[start..];
    }

    static void Triangle(Vector2 a, Vector2 b, Vector2 c, List<Vector2> outTris)
    {
        var corners = Extend(outTris, 3);
        corners[0] = a;
        corners[1] = b;
        corners[2] = c;
    }

    static bool IsConvex(ReadOnlySpan<Vector2> points)
    {
        var before = points[^2];
        var corner = points[^1];
        foreach (var after in points)
        {
            if (Maths.Side(before, corner, after) < -StraightCorner)
                return false;
            (before, corner) = (corner, after);
        }
        return true;
    }

    static void ClipEars(ReadOnlySpan<Vector2> points, List<Vector2> outTris)
    {
        _ring.Clear();
        for (int i = 0; i < points.Length; i++)
            _ring.Add(i);

        int at = 0;
        int triedInVain = 0;
        while (_ring.Count > 3 && triedInVain < _ring.Count)
        {
            at %= _ring.Count;
            int before = _ring[(at + _ring.Count - 1) % _ring.Count];
            int after = _ring[(at + 1) % _ring.Count];
            if (!IsEar(points, before, _ring[at], after))
            {
                at++;
                triedInVain++;
                continue;
            }
            Triangle(points[before], points[_ring[at]], points[after], outTris);
            _ring.RemoveAt(at);
            at = Math.Max(at - 1, 0);
            triedInVain = 0;
        }
        if (_ring.Count == 3)
            Triangle(points[_ring[0]], points[_ring[1]], points[_ring[2]], outTris);
    }

    static bool IsEar(ReadOnlySpan<Vector2> points, int before, int corner, int after)
    {
        (var a, var b, var c) = (points[before], points[corner], points[after]);
        if (Maths.Side(a, b, c) <= 1e-9f)
            return false;
        foreach (int other in _ring.AsSpan())
        {
            var p = points[other];
            if (other != before && other != corner && other != after
                && Maths.Side(a, b, p) >= 0 && Maths.Side(b, c, p) >= 0 && Maths.Side(c, a, p) >= 0)
                return false;
        }
        return true;
    }

    static void KeepInnerSide(List<Vector2> polygon, Vector2 from, Vector2 to)
    {
        bool cut = false;
        foreach (var p in polygon.AsSpan())
            cut |= Maths.Side(from, to, p) < 0;
        if (!cut)
            return;

        _tmp.Clear();
        _tmp.AddRange(polygon.AsSpan());
        polygon.Clear();
        for (int i = 0; i < _tmp.Count; i++)
        {
            var p = _tmp[i];
            var q = _tmp[(i + 1) % _tmp.Count];
            float sideOfP = Maths.Side(from, to, p);
            float sideOfQ = Maths.Side(from, to, q);
            if (sideOfP >= 0)
                polygon.Add(p);
            if (sideOfP >= 0 != sideOfQ >= 0)
                polygon.Add(p + (q - p) * (sideOfP / (sideOfP - sideOfQ)));
        }
    }
}
