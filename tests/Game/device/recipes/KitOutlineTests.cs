
/*
 * Checks the flat outlines of the kit and their division into triangles. Outlines become lists of
 * points through Points, and KitEarcut turns an outer list and its holes into indices, which are
 * judged by signed area: positive is counterclockwise. The tests also pin where outlines start,
 * how radii are limited and how grilles and slots are laid out.
 */
namespace GameTests;

public class KitOutlineTests
{
    public static readonly TheoryData<string, List<Vector2>, List<List<Vector2>>, float> Shapes = new()
    {
        { "square", Square(0, 0, 2), [], 4 },
        { "clockwise, with its start repeated", [.. Square(0, 0, 2).AsEnumerable().Reverse(), new(-1, 1)], [], 4 },
        { "line", [new(0, 0), new(1, 1)], [], 0 },
        { "frame", Square(0, 0, 4), [Square(0, 0, 2)], 12 },
        { "a hole without points, a point, and one outside", Square(0, 0, 4), [[], [new(1, 1)], Square(-9, 0, 1)], 16 },
        { "holes above one another", Square(0, 0, 9), [Square(0, -3, 1), Square(0, 0, 1), Square(0, 3, 1)], 78 },
        { "holes that touch", Square(0, 0, 9), [Square(-1, 0, 2), Square(1, 0, 2)], 73 },
    };

    [Theory, MemberData(nameof(Shapes))]
    public void AShapeIsCoveredOnceByItsTriangles(string name, List<Vector2> outer, List<List<Vector2>> holes, float area)
    {
        // The indices count through the outer points and then through the holes in order,
        // including holes that are left out of the result.
        Vector2[] points = [.. outer, .. holes.SelectMany(hole => hole)];
        var triangles = KitEarcut.Triangulate(outer, holes).Chunk(3);
        float[] areas = [.. triangles.Select(t => KitGeo.Area([points[t[0]], points[t[1]], points[t[2]]]))];
        Assert.Equal(area, areas.Sum(), 1e-3f);
        // With the right sum and no negative part, no triangle can be turned over to make up for
        // an overlap. This holds for a clockwise outline too.
        Assert.All(areas, part => Assert.True(part >= 0, name));
    }

    [Fact]
    public void ARoundedRectangleRunsRoundItsCorners()
    {
        var points = KitOutline.RR(2, 1, 0.2f).Points(4);
        Assert.Equal((36, new Vector2(-0.8f, -0.5f)), (points.Count, points[0]));
        // Four corners of 0.2 by 0.2 each lose what lies outside a quarter disc, (4 - pi) * 0.04
        // in all.
        Assert.Equal(2 - (4 - MathF.PI) * 0.04f, KitGeo.Area(points), 0.01f);
        // A radius of 5 doesn't fit a height of 1 and is cut to 0.499, just under half of the
        // shorter side.
        Assert.Equal(0.499f, KitOutline.RR(2, 1, 5).Points(4).Max(p => p.X) - KitOutline.RR(2, 1, 5).Points(4)[1].X, 1e-3f);
        // Fixed overrides the steps that Points is asked for: 12 points for 1 step, whatever is
        // passed.
        Assert.Equal(4, KitOutline.RR(2, 1, 0.2f).Fixed(1).Points(30).Count - 8);
    }

    [Fact]
    public void ACircleRunsTheWayItIsTold()
    {
        List<Vector2> there = KitOutline.Circle(1, 2, 0.5f).Points(6), back = KitOutline.Circle(1, 2, 0.5f, false).Points(6);
        // The y of the centre is negated: a circle at (1, 2) has its points round (1, -2).
        Assert.Equal((12, new Vector2(1.5f, -2)), (there.Count, there[0]));
        Assert.Equal(KitGeo.Area(back), -KitGeo.Area(there), 1e-5f);
        Assert.True(KitGeo.Area(back) > 0);

        var arc = new List<Vector2>();
        // Clockwise from 0 to 90 degrees is the long way, 270 degrees in three steps, so the first
        // step ends at -90, which is (0, -1).
        KitOutline.Arc(arc, 0, 0, 1, 0, MathF.PI / 2, true, 3);
        Assert.True((arc[1] - new Vector2(0, -1)).Length() < 1e-6f);
    }

    [Fact]
    public void GrillesAndSlotsFillTheirRectangle()
    {
        static Vector2 Middle(KitOutline hole) => hole.Points(2).Aggregate(Vector2.Zero, (sum, p) => sum + p / 4);
        static List<Vector2> Places(bool round) => KitOutline.Grille(5, 0, 4, 4, 1, 0.25f, round).ConvertAll(Middle);
        Assert.Equal(20, Places(false).Count);
        // A row has four places, so place 4 starts the second row, which is shifted by half the
        // pitch.
        Assert.Equal(0.5f, Places(false)[4].X - Places(false)[0].X, 1e-4f);
        Assert.All(Places(true), place => Assert.True((place - new Vector2(5, 0)).Length() <= 2));
        // A pitch of 0 gives no holes instead of an endless row.
        Assert.Empty(KitOutline.Grille(0, 0, 4, 4, 0, 1, false));

        var slots = KitOutline.Slots(0, 0, 2, 1, 3, 0.2f, true);
        // The outer slots touch the rectangle's edges, so the middles are (1 - 0.2) / 2 = 0.4
        // apart.
        Assert.Equal([0.5f, 0.1f, -0.3f], slots.Select(slot => MathF.Round(slot.Points(4).Max(p => p.Y), 3)));
        Assert.Single(KitOutline.Slots(0, 0, 2, 1, 1, 0.2f, false));
    }

    /// <summary>Thousands of holes that all overlap are nothing that a triangle mesh can show; it must say so soon.</summary>
    [Fact]
    public void AHopelessShapeIsGivenUp()
    {
        List<List<Vector2>> holes = [.. KitOutline.Grille(0, 0, 20, 20, 0.3f, 1, false).Select(hole => hole.Points(4))];
        var began = ThreadTime.Now;
        // The triangles are not looked at; only the time counts.
        KitEarcut.Triangulate(Square(0, 0, 21), holes);
        double took = (ThreadTime.Now - began).TotalSeconds;
        Assert.True(holes.Count > 2000 && took < 5, $"{holes.Count} holes, {took} s");
    }

    /// <summary>
    /// Runs counterclockwise from the lower left corner, so its area is positive.
    /// </summary>
    static List<Vector2> Square(float x, float y, float side)
    {
        float left = x - side / 2, bottom = y - side / 2;
        return [new(left, bottom), new(left + side, bottom), new(left + side, bottom + side), new(left, bottom + side)];
    }
}
