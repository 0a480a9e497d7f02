/*
 * Checks the geometry behind the canvas: triangulation, clipping, strokes, joins, caps and dashes.
 * Triangles come as a flat list, three points to each, and are judged by their total area and by
 * whether chosen points lie inside, so another valid way of cutting the shape passes too. Points
 * builds the outlines, AreaOf measures the result and Covers probes it.
 */
namespace MiniGameTests;

public class GeoTests
{
    const float Tol = 0.01f;

    /// <summary>
    /// Takes x and y in turn, so the count must be even; an odd one throws at the last pair.
    /// </summary>
    static Vector2[] Points(params float[] xy) => [.. xy.Chunk(2).Select(p => new Vector2(p[0], p[1]))];

    /// <summary>
    /// Areas where triangles overlap count twice, so a total above the outline's own area gives an
    /// overlap away.
    /// </summary>
    static float AreaOf(List<Vector2> tris) => tris.Chunk(3).Sum(tri => MathF.Abs(Geo.Area(tri)));

    /// <summary>
    /// A point is inside when it lies on the same side of all three edges, whichever way the
    /// triangle turns. On an edge the sign is 0 and the point counts as outside, so probes have to
    /// avoid shared edges.
    /// </summary>
    static bool Covers(List<Vector2> tris, float x, float y) => tris.Chunk(3).Any(tri =>
        Math.Abs(Enumerable.Range(0, 3).Sum(i => Math.Sign(Maths.Side(tri[i], tri[(i + 1) % 3], new Vector2(x, y))))) == 3);

    [Theory]
    [InlineData(new float[] { 0, 0, 2, 0, 2, 2, 0, 2 }, 4)]
    [InlineData(new float[] { 0, 2, 2, 2, 2, 2, 2, 0, 0, 0, 0, 2 }, 4)]
    [InlineData(new float[] { 0, 0, 2, 0, 2, 1, 1, 1, 1, 3, 0, 3 }, 4)]
    [InlineData(new float[] { 0, 0, 1, 0, 2, 0, 3, 0, 3, 1, 3, 2, 2, 2, 2, 1, 1, 1, 1, 2, 0, 2, 0, 1 }, 5)]
    [InlineData(new float[] { 0, 0, 1, 1, 2, 2 }, 0)]
    public void TrianglesCoverExactlyThePolygon(float[] outline, float area)
    {
        var tris = new List<Vector2>();
        Geo.Triangulate(Points(outline), tris);
        Assert.Equal(area, AreaOf(tris));
        // The second outline runs the other way round from the first, yet its triangles must turn
        // the same way.
        Assert.All(tris.Chunk(3), tri => Assert.True(Geo.Area(tri) >= 0));
    }

    [Fact]
    public void APolygonThatCrossesItselfStillEnds()
    {
        var tris = new List<Vector2>();
        Geo.Triangulate(Points(0, 0, 9, 9, 9, 0, 0, 4, 7, 7, 1, 9), tris);
        // Six corners make at most four triangles, so 12 points is the limit even when the shape
        // makes no sense.
        Assert.InRange(tris.Count, 0, 12);
    }

    [Fact]
    public void ClippingLeavesWhatIsInBoth()
    {
        var square = Points(0, 0, 2, 0, 2, 2, 0, 2);
        Assert.Equal(Points(1, 1, 2, 1, 2, 2, 1, 2).ToHashSet(), [.. Geo.ClipConvex(square, Points(1, 1, 3, 1, 3, 3, 1, 3))]);
        Assert.Empty(Geo.ClipConvex(square, Points(5, 5, 6, 5, 6, 6)));
    }

    [Theory]
    [InlineData(LineJoin.Miter, true, true)]
    [InlineData(LineJoin.Round, true, false)]
    [InlineData(LineJoin.Bevel, false, false)]
    public void JoinsFillEveryOuterCorner(LineJoin join, bool middle, bool tip)
    {
        var square = Points(-10, -10, 10, -10, 10, 10, -10, 10);
        // Both directions are tried, since the outer side of a corner changes from left to right
        // with them.
        foreach (var outline in new[] { square, [.. Enumerable.Reverse(square)] })
        {
            var tris = new List<Vector2>();
            Geo.StrokePolyline(outline, true, 2, LineCap.Butt, join, Tol, tris);
            foreach (var way in square.Select(corner => corner / 10))
            {
                // The line reaches 1 beyond the outline. At 0.65 both ways the distance is 0.92,
                // within a round join but past a bevel; at 0.9 it is 1.27, which only a miter
                // fills. The extra 0.01 keeps the probe off the diagonal, where triangles may
                // meet.
                bool Out(float by) => Covers(tris, way.X * (10 + by), way.Y * (10.01f + by));
                Assert.Equal((true, middle, tip, false), (Out(0.3f), Out(0.65f), Out(0.9f), Out(1.1f)));
            }
        }
    }

    [Theory]
    [InlineData(160, 25.76f)]
    [InlineData(170, 20.17f)]
    public void TooSharpAMiterIsCutOff(float degrees, float reach)
    {
        var tris = new List<Vector2>();
        (float sin, float cos) = MathF.SinCos(degrees * Maths.DegToRad);
        // At 160 degrees the tip lies 1 / sin 10° = 5.76 from the corner and is kept. At 170 it
        // would lie 11.47 away, so the corner is cut flat and reaches only sin 170° = 0.17.
        Geo.StrokePolyline(Points(0, 0, 20, 0, 20 + 20 * cos, 20 * sin), false, 2, LineCap.Butt, LineJoin.Miter, Tol, tris);
        Assert.Equal(reach, tris.Max(p => p.X), 0.1f);
    }

    [Theory]
    [InlineData(LineCap.Butt, 40, 0)]
    [InlineData(LineCap.Square, 56, 16)]
    [InlineData(LineCap.Round, 52.5f, 12.5f)]
    public void CapsEndLinesAndMakeDots(LineCap cap, float line, float dot)
    {
        foreach (var (length, area) in new[] { (10f, line), (0f, dot) })
        {
            var tris = new List<Vector2>();
            Geo.StrokePolyline(Points(0, 0, length, 0), false, 4, cap, LineJoin.Miter, Tol, tris);
            Assert.Equal(area, AreaOf(tris), 0.1f);
            Assert.Equal(cap != LineCap.Butt, Covers(tris, -1.7f, 0.13f) && Covers(tris, length + 1.7f, 0.13f));
        }
    }

    [Theory]
    [InlineData(new float[] { 4, 2 }, 0, 1, LineCap.Butt, "####..####..####..##")]
    [InlineData(new float[] { 4, 2 }, 5, 1, LineCap.Butt, ".####..####..####..#")]
    [InlineData(new float[] { 4, 2 }, -1, 1, LineCap.Butt, ".####..####..####..#")]
    [InlineData(new float[] { 1.5f }, 0.5f, 2, LineCap.Butt, "##...###...###...###")]
    [InlineData(new float[] { 0, 6 }, 0, 1, LineCap.Round, ".....##....##....##.")]
    [InlineData(new float[] { 0, 6 }, 0, 1, LineCap.Butt, "....................")]
    [InlineData(new float[] { 0, 0 }, 0, 1, LineCap.Butt, "####################")]
    public void DashesFollowTheirPattern(float[] dash, float offset, float scale, LineCap cap, string expected)
    {
        var tris = new List<Vector2>();
        // The corner at 9 lies inside a dash of the first pattern, so the dashes must run on
        // through it instead of starting afresh. Scale stretches both pattern and offset: 1.5 at
        // scale 2 gives 3 on and 3 off, entered 1 late.
        Geo.StrokeDashed(Points(0, 0, 9, 0, 20, 0), false, dash, offset, scale, 2, cap, LineJoin.Miter, Tol, tris);
        Assert.Equal(expected, string.Concat(Enumerable.Range(0, 20).Select(x => Covers(tris, x + 0.5f, 0.13f) ? '#' : '.')));
    }
}
