/*
 * Fills the current path with smoothed edges. GatherEdges turns the subpaths into closed rings of
 * edges and finds their bounds, and FillRows walks the pixel rows within the clip. For each row
 * CoverLine adds up the samples inside the path on four lines, and Blend then puts the ink in by
 * that coverage. The buffers are fields that the next fill reuses, so one canvas can run only one
 * fill at a time.
 */
using System.Runtime.InteropServices;

namespace Velmora.Look;

public sealed partial class Canvas2D
{
    const int SamplesASide = 4;
    /// <summary>
    /// One of 16 samples, 0.0625, which a float holds exactly, so a full pixel adds up to exactly
    /// 1.
    /// </summary>
    const float SampleShare = 1f / (SamplesASide * SamplesASide);
    const int EdgesWorthSorting = 65, LeastBuffer = 64;
    /// <summary>
    /// Compared with a squared length, so edges shorter than 0.00001 are dropped.
    /// </summary>
    const float NoEdge = 1e-10f;

    List<Segment> edgesBuf = [];
    List<Crossing> xsBuf = [];
    float[] coverBuf = [];
    List<Segment>?[] rowsBuf = [];

    /// <summary>Fills by the non-zero winding rule, with 16 samples a pixel. Open subpaths are closed.</summary>
    public void FillPath()
    {
        if (OldPaths)
            (edgesBuf, xsBuf, coverBuf, rowsBuf) = ([], [], [], []);
        var (min, max) = GatherEdges();
        // Must come before Range: without points the bounds are still the extreme start values.
        if (edgesBuf.Count == 0)
            return;
        var range = Range(min.X, min.Y, max.X, max.Y);
        var ink = new Ink(fillStyle);
        if (!Keeps(ink))
            FillRows(range, ink);
        Drawn(range);
    }

    (Vector2 Min, Vector2 Max) GatherEdges()
    {
        edgesBuf.Clear();
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var points in path)
        {
            if (points.Count < 2)
                continue;
            for (int i = 0; i < points.Count; i++)
            {
                // The remainder leads the last point back to the first: three points give 0-1, 1-2
                // and 2-0. Each point is once the start, so the bounds need only that.
                Vector2 from = points[i], to = points[(i + 1) % points.Count];
                (min, max) = (Vector2.Min(min, from), Vector2.Max(max, from));
                if (Vector2.DistanceSquared(from, to) >= NoEdge)
                    edgesBuf.Add(new Segment(from, to));
            }
        }
        return (min, max);
    }

    void FillRows(RectInt range, in Ink ink)
    {
        if (coverBuf.Length < range.Width)
            coverBuf = new float[Math.Max(LeastBuffer, range.Width)];
        var cover = coverBuf.AsSpan(0, range.Width);
        bool sorted = edgesBuf.Count >= EdgesWorthSorting;
        if (sorted)
            SortEdgesIntoRows(range);
        for (int y = range.Y; y < range.YMax; y++)
        {
            // A row that no edge has reached may have no list; its span is then empty.
            var edges = CollectionsMarshal.AsSpan(sorted ? rowsBuf[y - range.Y] : edgesBuf);
            cover.Clear();
            for (int line = 0; line < SamplesASide; line++)
                CoverLine(edges, y + (line + 0.5f) / SamplesASide, cover, range.X);
            var row = img.Row(y).Slice(range.X, range.Width);
            for (int i = 0; i < row.Length; i++)
            {
                if (cover[i] > 0)
                    Blend(ref row[i], ink.At(range.X + i, y), float.MinNative(cover[i], 1));
            }
        }
    }

    void SortEdgesIntoRows(RectInt range)
    {
        // Resizing keeps the lists made so far for reuse. Those past this range's height may hold
        // old edges, but they are cleared before a taller fill reads them.
        if (rowsBuf.Length < range.Height)
            Array.Resize(ref rowsBuf, Math.Max(LeastBuffer, range.Height));
        for (int row = 0; row < range.Height; row++)
            rowsBuf[row]?.Clear();
        foreach (var edge in edgesBuf)
        {
            // An edge goes into each row it touches: from 1.2 down to 3.5 it is in rows 1, 2 and
            // 3.
            int last = Math.Min(Floor(MathF.Max(edge.A.Y, edge.B.Y)), range.YMax - 1);
            for (int y = Math.Max(Floor(MathF.Min(edge.A.Y, edge.B.Y)), range.Y); y <= last; y++)
                (rowsBuf[y - range.Y] ??= []).Add(edge);
        }
    }

    /// <summary>Adds the samples of one line that lie inside the path to the row's coverage.</summary>
    void CoverLine(ReadOnlySpan<Segment> edges, float y, Span<float> cover, int firstColumn)
    {
        xsBuf.Clear();
        foreach (var (a, b) in edges)
        {
            // An end exactly on the line counts as above it, so a corner shared by two edges isn't
            // crossed twice in passing. Level edges never differ here, which rules out a division
            // by zero.
            if (a.Y <= y != b.Y <= y)
                xsBuf.Add(new Crossing(a.X + (b.X - a.X) * ((y - a.Y) / (b.Y - a.Y)), b.Y > a.Y ? 1 : -1));
        }
        var crossings = CollectionsMarshal.AsSpan(xsBuf);
        crossings.Sort();
        // Opposite directions cancel to 0 and leave a hole; equal ones add up to 2 and stay
        // filled. The last crossing opens no span, since closed rings bring the winding back to 0.
        for (int i = 0, winding = 0; i < crossings.Length - 1; i++)
        {
            winding += crossings[i].Direction;
            if (winding == 0)
                continue;
            for (int sample = 0; sample < SamplesASide; sample++)
            {
                float offset = (sample + 0.5f) / SamplesASide;
                // The first column whose sample lies at or past the crossing. For 1.3, offset
                // 0.125 starts at column 2 and the other three at column 1, which so gets three
                // quarters of that line. The end is exclusive by the same rule, so neighbouring
                // spans share no sample.
                int from = Math.Max(Ceiling(crossings[i].X - offset), firstColumn);
                int to = Math.Min(Ceiling(crossings[i + 1].X - offset), firstColumn + cover.Length);
                for (int x = from; x < to; x++)
                    cover[x - firstColumn] += SampleShare;
            }
        }
    }

    readonly record struct Segment(Vector2 A, Vector2 B);

    readonly record struct Crossing(float X, int Direction) : IComparable<Crossing>
    {
        /// <summary>
        /// Crossings at the same X may come in either order, as the span between them holds no
        /// sample.
        /// </summary>
        public int CompareTo(Crossing other) => X.CompareTo(other.X);
    }
}
