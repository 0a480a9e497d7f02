/*
 * Turns flattened lines into triangles that cover their strokes, appended to the caller's list as
 * three points each. StrokeDashed cuts a line into its drawn pieces and hands each to
 * StrokePolyline as an open line; that lays a quad along each segment, fills the outer side of
 * bends with joins and puts caps on open ends. Round caps and joins come from Fan, whose step
 * count follows from radius and tolerance. The working lists are static and refilled from call to
 * call, so strokes must be built one at a time.
 */
namespace Velmora.MiniGames;

// The quads and joins of a stroke overlap; the canvas draws them at one depth, so that no pixel blends twice.
public static partial class Geo
{
    /// <summary>
    /// Compared with the sine of the turn between two unit directions, while RoundJoinAbove is the
    /// turn itself in radians, about 7 degrees.
    /// </summary>
    const float NoJoinBelow = 0.004f;
    const float RoundJoinAbove = 0.12f;
    const float MiterLimit = 10;

    [Lasts(As.Scratch)] static readonly List<Vector2> _pl = new(512);
    [Lasts(As.Scratch)] static readonly List<float> _dLen = new(8);
    /// <summary>
    /// Kept apart from _pl, which StrokePolyline clears while it still has to read the piece handed
    /// to it.
    /// </summary>
    [Lasts(As.Scratch)] static readonly List<Vector2> _dPiece = new(64);

    public static void StrokePolyline(
        ReadOnlySpan<Vector2> pts, bool closed, float w, LineCap cap, LineJoin join, float tol, List<Vector2> outTris)
    {
        float half = w / 2;
        // Normalizing a vector of no length gives NaN, so neighbours that coincide must go first.
        // The span lies over _pl and holds only until the next stroke.
        var line = WithoutDoubles(pts, closed);
        if (line.Length < 2)
        {
            // Several points in one place are a line of no length and may leave a dot, depending
            // on the cap; a lone point leaves nothing. Dashes of no length rely on this.
            if (pts.Length > 1)
                Dot(pts[0], half, cap, tol, outTris);
            return;
        }

        var first = Vector2.Normalize(line[1] - line[0]);
        var before = first;
        int segments = closed ? line.Length : line.Length - 1;
        for (int i = 0; i < segments; i++)
        {
            var p = line[i];
            var q = line[i + 1 == line.Length ? 0 : i + 1];
            var direction = Vector2.Normalize(q - p);
            var side = Left(direction) * half;
            if (i > 0)
                Join(p, before, direction, half, join, tol, outTris);
            Quad(p + side, q + side, q - side, p - side, outTris);
            before = direction;
        }

        if (closed)
        {
            Join(line[0], before, first, half, join, tol, outTris);
            return;
        }
        Cap(line[0], -first, half, cap, tol, outTris);
        Cap(line[^1], before, half, cap, tol, outTris);
    }

    /// <summary>Every dash gets caps of its own, so dashes of no length with round caps are dots.</summary>
    public static void StrokeDashed(ReadOnlySpan<Vector2> pts, bool closed, ReadOnlySpan<float> dash, float offset, float scale,
        float w, LineCap cap, LineJoin join, float tol, List<Vector2> outTris)
    {
        if (pts.IsEmpty)
            return;
        float total = ScaleDashes(dash, scale);
        _dPiece.Clear();
        // Negated so that a NaN total lands here too. An empty or all-zero pattern gives a solid
        // line; beyond this test the total is above zero, without which DashAt would circle
        // forever.
        if (!(total > 1e-6f))
        {
            _dPiece.AddRange(pts);
            if (closed && pts.Length > 1)
                _dPiece.Add(pts[0]);
            StrokePolyline(_dPiece.AsSpan(), false, w, cap, join, tol, outTris);
            return;
        }

        // Even entries of the pattern draw, odd ones are gaps.
        (int entry, float left) = DashAt(offset * scale, total);
        _dPiece.Add(pts[0]);
        int segments = closed && pts.Length > 1 ? pts.Length : pts.Length - 1;
        for (int i = 0; i < segments; i++)
        {
            var p = pts[i];
            var q = pts[(i + 1) % pts.Length];
            double length = Vector2.Distance(p, q);
            // A double, because a tiny dash added to a large float could leave it unchanged, and
            // the loop would never end.
            double walked = 0;
            // Each pass ends one entry inside this segment. A segment of infinite length would
            // never be used up, so it is passed over.
            while (left < length - walked && double.IsFinite(length))
            {
                walked += left;
                var reached = p + (q - p) * (float)(walked / length);
                _dPiece.Add(reached);
                if (entry % 2 == 0)
                    StrokePolyline(_dPiece.AsSpan(), false, w, cap, join, tol, outTris);
                _dPiece.Clear();
                _dPiece.Add(reached);
                entry = (entry + 1) % _dLen.Count;
                left = _dLen[entry];
            }
            // What remains of the entry carries over the corner. With dashes 4, 2 on a segment of
            // 10, the second dash starts at 6 and has 0 left at the end, so the next segment
            // closes it at once.
            left -= (float)(length - walked);
            _dPiece.Add(q);
        }
        if (entry % 2 == 0)
            StrokePolyline(_dPiece.AsSpan(), false, w, cap, join, tol, outTris);
    }

    /// <summary>The angle that one segment of a circle may span without straying further than tol from it.</summary>
    public static float Step(float r, float tol)
    {
        // A chord spanning angle s strays r * (1 - cos(s / 2)) from its arc, solved here for s.
        // Radius 10 and tolerance 0.1 give a cosine of 0.99 and a step of 0.283, so a full disk
        // takes 23 steps.
        float cosine = 1 - tol / r;
        return r < 1e-4f || cosine <= -1 ? MathF.PI : MathF.Max(2 * MathF.Acos(MathF.Min(cosine, 1)), 0.05f);
    }

    public static void Disk(float cx, float cy, float r, float tol, List<Vector2> outTris) =>
        Fan(new Vector2(cx, cy), new Vector2(r, 0), MathF.Tau, FanSteps(MathF.Tau, r, tol, 8, 96), outTris);

    /// <summary>
    /// The fan starts a quarter turn before outward and sweeps through it to the other side.
    /// Outward may have any length but zero.
    /// </summary>
    public static void HalfDisk(Vector2 centre, Vector2 outward, float r, float tol, List<Vector2> outTris) =>
        Fan(centre, -Left(Vector2.Normalize(outward)) * r, MathF.PI, FanSteps(MathF.PI, r, tol, 4, 48), outTris);

    /// <summary>
    /// The corners must follow one another round the outline, since the two triangles share the
    /// diagonal from a to c.
    /// </summary>
    public static void Quad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, List<Vector2> outTris)
    {
        var corners = Extend(outTris, 6);
        corners[0] = corners[3] = a;
        corners[1] = b;
        corners[2] = corners[4] = c;
        corners[5] = d;
    }

    /// <summary>Turns v by the angle whose cosine and sine are given.</summary>
    internal static Vector2 Turn(Vector2 v, float cos, float sin) => new(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);

    static Vector2 Left(Vector2 direction) => new(-direction.Y, direction.X);

    /// <summary>
    /// The upper limit wins over the tolerance, so a very large circle may be coarser than tol
    /// asks.
    /// </summary>
    static int FanSteps(float sweep, float r, float tol, int least, int most) =>
        Math.Clamp((int)MathF.Ceiling(sweep / Step(r, tol)), least, most);

    static ReadOnlySpan<Vector2> WithoutDoubles(ReadOnlySpan<Vector2> pts, bool closed)
    {
        _pl.Clear();
        foreach (var p in pts)
        {
            if (_pl.Count == 0 || !Same(p, _pl[^1]))
                _pl.Add(p);
        }
        // A closed line that repeats its start at the end would get a last segment of no length: a
        // square given as five points becomes four.
        if (closed && _pl.Count > 2 && Same(_pl[^1], _pl[0]))
            _pl.RemoveAt(_pl.Count - 1);
        return _pl.AsSpan();
    }

    /// <summary>
    /// A negative sweep turns the other way. The sine and cosine are taken once, and each spoke is
    /// turned from the one before.
    /// </summary>
    static void Fan(Vector2 centre, Vector2 spoke, float sweep, int steps, List<Vector2> outTris)
    {
        (float sin, float cos) = MathF.SinCos(sweep / steps);
        var corners = Extend(outTris, steps * 3);
        for (int at = 0; at < corners.Length;)
        {
            corners[at++] = centre;
            corners[at++] = centre + spoke;
            spoke = Turn(spoke, cos, sin);
            corners[at++] = centre + spoke;
        }
    }

    static void Dot(Vector2 p, float half, LineCap cap, float tol, List<Vector2> outTris)
    {
        if (cap == LineCap.Round)
            Disk(p.X, p.Y, half, tol, outTris);
        else if (cap == LineCap.Square)
            Quad(p + new Vector2(-half, -half), p + new Vector2(half, -half), p + new Vector2(half), p + new Vector2(-half, half), outTris);
    }

    static void Cap(Vector2 end, Vector2 outward, float half, LineCap cap, float tol, List<Vector2> outTris)
    {
        var side = Left(outward) * half;
        if (cap == LineCap.Round)
            HalfDisk(end, outward, half, tol, outTris);
        else if (cap == LineCap.Square)
            Quad(end - side, end + side, end + side + outward * half, end - side + outward * half, outTris);
    }

    static void Join(Vector2 p, Vector2 into, Vector2 outOf, float half, LineJoin join, float tol, List<Vector2> outTris)
    {
        float cross = into.X * outOf.Y - into.Y * outOf.X;
        float dot = Vector2.Dot(into, outOf);
        // A line that doubles back has a cross near 0 too, but a negative dot, so it still gets
        // its join.
        if (dot > 0 && MathF.Abs(cross) < NoJoinBelow)
            return;

        // The gap opens on the side away from the turn. Going right and then down, cross is 1,
        // from points up and to points right, and the miter's tip is their sum.
        float outerSide = cross > 0 ? -half : half;
        var from = Left(into) * outerSide;
        var to = Left(outOf) * outerSide;
        float turn = join == LineJoin.Round ? MathF.Atan2(MathF.Abs(cross), dot) : 0;
        if (turn > RoundJoinAbove)
        {
            Fan(p, from, cross > 0 ? turn : -turn, FanSteps(turn, half, tol, 1, 64), outTris);
            return;
        }

        // The miter's tip lies 1 / cos(turn / 2) half widths out, and 1 + dot is twice that cosine squared.
        if (join != LineJoin.Bevel && 1 + dot >= 2 / (MiterLimit * MiterLimit))
            Quad(p, p + from, p + (from + to) / (1 + dot), p + to, outTris);
        else
            Triangle(p, p + from, p + to, outTris);
    }

    /// <summary>Fills <see cref="_dLen"/>, with an odd pattern twice over, and gives its length.</summary>
    static float ScaleDashes(ReadOnlySpan<float> dash, float scale)
    {
        _dLen.Clear();
        float total = 0;
        // Doubling keeps drawn entries even when the pattern wraps: 4, 2, 1 becomes 4, 2, 1, 4, 2,
        // 1, where the second 4 is a gap.
        for (int i = 0; i < dash.Length * (1 + dash.Length % 2); i++)
        {
            _dLen.Add(MathF.Max(dash[i % dash.Length] * scale, 0));
            total += _dLen[i];
        }
        return total;
    }

    /// <summary>The entry of the pattern at this distance into it, and how much of that entry is left.</summary>
    static (int Entry, float Left) DashAt(float distance, float total)
    {
        // The remainder keeps the sign of the distance, hence the correction below. In the pattern
        // 4, 2, a distance of -1 becomes 5, which is entry 1 with 1 left.
        distance %= total;
        if (distance < 0)
            distance += total;
        int entry = 0;
        while (distance >= _dLen[entry])
        {
            distance -= _dLen[entry];
            entry = (entry + 1) % _dLen.Count;
        }
        return (entry, _dLen[entry] - distance);
    }
}
