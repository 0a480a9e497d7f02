/*
 * Strokes the path by distance. GatherSegments turns its points into segsBuf and a bounding box,
 * RowSpans picks for each row the columns worth testing, and StrokeCoverage tells how much of such
 * a pixel lies within half the line width of a segment. A pixel is blended once with its total
 * coverage, so overlapping segments don't build up. The buffers are fields shared by these steps
 * and refilled as they run.
 */
using System.Runtime.InteropServices;

namespace Velmora.Look;

public sealed partial class Canvas2D
{
    // A pixel whose centre is further than this from the stroke's edge is wholly on one side of it.
    const float EdgeZone = 0.75f;
    const float NoSpan = 1e-9f;

    static readonly Vector2[] Sub = BuildSub();

    List<Segment> segsBuf = [];
    List<Segment> nearBuf = [];
    List<(int Start, int End)> spans = [];

    /// <summary>Round ends and joins with <see cref="roundCap"/>; without it every segment is a band that stops square.</summary>
    public void StrokePath()
    {
        if (OldPaths)
            (segsBuf, nearBuf, spans) = ([], [], []);
        var (min, max) = GatherSegments();
        // With no points the box still has its edges crossed at the float limits, so this must
        // come before Range.
        if (segsBuf.Count == 0)
            return;
        float half = lineWidth / 2;
        var range = Range(min.X - half - 1, min.Y - half - 1, max.X + half + 1, max.Y + half + 1);
        var ink = new Ink(strokeStyle);
        for (int y = range.Y; y < range.YMax && !Keeps(ink); y++)
        {
            var row = img.Row(y);
            // The reach must be at least half + EdgeZone, or pixels that StrokeCoverage would
            // count are left out.
            RowSpans(segsBuf, y + 0.5f, half + 1.01f, range.X, range.XMax, spans);
            foreach (var (start, end) in spans)
            {
                for (int x = start; x < end; x++)
                {
                    if (StrokeCoverage(new Vector2(x, y), half) is > 0 and var coverage)
                        Blend(ref row[x], ink.At(x, y), coverage);
                }
            }
        }
        Drawn(range);
    }

    (Vector2 Min, Vector2 Max) GatherSegments()
    {
        segsBuf.Clear();
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var points in path)
        {
            // A lone point makes a round dot as wide as the line, or nothing without roundCap.
            if (points.Count == 1 && roundCap)
                segsBuf.Add(new Segment(points[0], points[0]));
            for (int i = 0; i < points.Count; i++)
            {
                (min, max) = (Vector2.Min(min, points[i]), Vector2.Max(max, points[i]));
                if (i > 0)
                    segsBuf.Add(new Segment(points[i - 1], points[i]));
            }
        }
        return (min, max);
    }

    float StrokeCoverage(Vector2 corner, float half)
    {
        var centre = corner + new Vector2(0.5f);
        nearBuf.Clear();
        foreach (var segment in CollectionsMarshal.AsSpan(segsBuf))
        {
            var (squared, t) = Closest(segment, centre);
            float distance = MathF.Sqrt(squared);
            if (distance > half + EdgeZone)
                continue;
            // A square end can also cut the pixel, so the centre must be EdgeZone from both ends
            // along the line: t 0.05 of a length of 10 is 0.5, too near.
            if (distance <= half - EdgeZone && (roundCap || Vector2.Distance(segment.A, segment.B) * MathF.Min(t, 1 - t) >= EdgeZone))
                return 1;
            nearBuf.Add(segment);
        }
        if (nearBuf.Count == 0)
            return 0;

        // Only a segment that is near the centre can cover one of the pixel's samples.
        int covered = 0;
        foreach (var offset in Sub)
        {
            foreach (var segment in CollectionsMarshal.AsSpan(nearBuf))
            {
                var (squared, t) = Closest(segment, corner + offset);
                if (squared > half * half || !roundCap && t is < 0 or > 1)
                    continue;
                covered++;
                break;
            }
        }
        return covered * SampleShare;
    }

    /// <summary>The squared distance to a segment, and where the point falls along its line: 0 at its start, 1 at its end.</summary>
    static (float Squared, float T) Closest(Segment segment, Vector2 point)
    {
        var way = segment.B - segment.A;
        float length = way.LengthSquared();
        float t = length > NoSpan ? Vector2.Dot(point - segment.A, way) / length : 0;
        // Only the distance clamps t: from (0, 0) to (10, 0), the point (12, 3) gives 13 and 1.2,
        // by which StrokeCoverage cuts square ends.
        return (Vector2.DistanceSquared(point, segment.A + way * Maths.Clamp01(t)), t);
    }

    /// <summary>The columns of a row that come within r of a segment, as ascending spans that don't overlap.</summary>
    static void RowSpans(List<Segment> segs, float y, float r, int x0, int x1, List<(int Start, int End)> spans)
    {
        spans.Clear();
        foreach (var (a, b) in segs)
        {
            // The part of the segment within r of the row, as shares of its length. From (0, 0) to
            // (10, 10) with y 5 and r 2 it is 0.3 to 0.7, so x 3 to 7.
            float lo = 0, hi = 1;
            if (MathF.Abs(b.Y - a.Y) >= NoSpan)
            {
                float t1 = (y - r - a.Y) / (b.Y - a.Y), t2 = (y + r - a.Y) / (b.Y - a.Y);
                (lo, hi) = (MathF.Max(0, MathF.Min(t1, t2)), MathF.Min(1, MathF.Max(t1, t2)));
            }
            else if (MathF.Abs(a.Y - y) > r)
                continue;
            if (lo > hi)
                continue;
            float xa = a.X + (b.X - a.X) * lo, xb = a.X + (b.X - a.X) * hi;
            // Widened by r and a spare column at each side; x 3 to 7 with r 2 gives start 0 and
            // end 10, which is exclusive.
            int start = Math.Max(Ceiling(MathF.Min(xa, xb) - r - 0.5f) - 1, x0);
            int end = Math.Min(Floor(MathF.Max(xa, xb) + r - 0.5f) + 2, x1);
            if (start < end)
                spans.Add((start, end));
        }
        if (spans.Count < 2)
            return;

        // Sorted by start, so one pass can merge in place: (0, 5), (3, 8), (10, 12) become (0, 8),
        // (10, 12). Unmerged, a pixel in two spans would be blended twice.
        spans.Sort();
        int kept = 0;
        for (int i = 1; i < spans.Count; i++)
        {
            if (spans[i].Start <= spans[kept].End)
                spans[kept] = (spans[kept].Start, Math.Max(spans[kept].End, spans[i].End));
            else
                spans[++kept] = spans[i];
        }
        spans.RemoveRange(kept + 1, spans.Count - kept - 1);
    }

    /// <summary>
    /// The centres of equal squares, row by row, measured from the pixel's corner.
    /// </summary>
    static Vector2[] BuildSub() =>
    [
        .. Enumerable.Range(0, SamplesASide * SamplesASide)
            .Select(k => new Vector2(k % SamplesASide + 0.5f, k / SamplesASide + 0.5f) / SamplesASide),
    ];
}
