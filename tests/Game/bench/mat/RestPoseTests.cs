/*
 * Checks which side of a part goes down on the mat, how leaning points tip or settle, and how a
 * pose from a worker thread is taken over. Tests on whole levels run inside Rig.Run and ask
 * RestPoses.Lay for a turn and a box, while the geometry tests hand bare corner points to Places.
 * Lay also collects the pending layJob, or works the pose out again when that job is of no use.
 */
namespace GameTests;

public class RestPoseTests
{
    static List<Vector3> Block(Vector3 size, Quaternion turn) =>
        [.. Enumerable.Range(0, 8).Select(corner => turn * Bounds.Around(Vector3.Zero, size).Corner(corner))];

    /// <summary>
    /// The last three numbers are the direction in the part's own space that must point up. A 3 x 1
    /// x 2 slab is thinnest along y and keeps y up, 1 x 2 x 3 lies with -x up, and the tie in 1 x 1
    /// x 3 goes to y. Malformed layTurn entries, such as "9o" with a letter or two numbers for
    /// three, leave the usual pose.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 2, "", 0, 1, 0)]
    [InlineData(1, 2, 3, "", -1, 0, 0)]
    [InlineData(2, 3, 1, "", 0, 0, -1)]
    [InlineData(1, 1, 3, "", 0, 1, 0)]
    [InlineData(1, 2, 3, "upright: ['a']", 0, 1, 0)]
    [InlineData(3, 1, 2, "layTurn: ['a:90,0,0', 'b:0,0,90']", 0, 0, -1)]
    [InlineData(3, 1, 2, "layTurn: ['a:9o,0,0', 'a:90,0', 'a']", 0, 1, 0)]
    [InlineData(3, 1, 2, "faceUp: ['a:0,-1,0']", 0, -1, 0)]
    public void APartLiesOnItsFlattestSideUnlessThePlanSaysOtherwise(float x, float y, float z, string plan, float upX, float upY, float upZ) =>
        Rig.Run(() =>
        {
            var level = Slabs.Open(size: new Vector3(x, y, z), plan: plan == "" ? null : plan);
            Near.Equal(Vector3.Up, level.Mat.RestPoses.Lay(level.byId["a"]).q * new Vector3(upX, upY, upZ));
        });

    [Theory]
    [InlineData(0, 0, 30)]
    [InlineData(-63, 0, 0)]
    [InlineData(0, 45, 0)]
    public void ASlantedPartIsSetSquare(float x, float y, float z) => Rig.Run(() =>
    {
        var level = Slabs.Open(size: new Vector3(3, 0.4f, 1.5f));
        var part = level.byId["a"];
        part.homeQuat = Maths.Euler(x, y, z);
        var size = level.Mat.RestPoses.Lay(part).box.Size;
        // The length may end along x or z, so the larger of the two is compared with 3 and the
        // smaller with 1.5.
        Near.Equal(new Vector3(3, 0.4f, 1.5f), new Vector3(MathF.Max(size.X, size.Z), size.Y, MathF.Min(size.X, size.Z)), 0.01f);
    });

    [Fact]
    public void ARolledPartLiesUpsideDownAboutItsLength() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        level.Mat.rolledOnMat.Add(level.byId["a"]);
        Near.Equal(new Vector3(1, -1, 0), level.Mat.RestPoses.Lay(level.byId["a"]).q * new Vector3(1, 1, 0));
    });

    [Fact]
    public void ABlockOnItsEdgeTipsOverThatEdgeOntoAFace()
    {
        var leaning = Block(new Vector3(4, 1, 2), Maths.Euler(0, 0, 20));
        var turn = Places.RestOf(leaning, out var pivot, Quaternion.Identity);
        Near.Equal(new Vector3(4, 1, 2), Places.LayBoxOf(leaning, default, turn).Size, 0.01f);
        // Two corners share the lowest height, at z = -1 and z = 1, so the pivot is the middle of
        // their edge.
        Near.Equal(leaning.MinBy(point => point.Y) with { Z = 0 }, pivot);

        Assert.Equal(turn, Places.RestOf(leaning, out pivot, turn));
        Assert.Equal(Vector3.Zero, pivot);
    }

    [Fact]
    public void SettlingFindsTheTiltThatLiesLowest()
    {
        // Tilted by 14 degrees the block is about 1.94 high (4 sin 14 + cos 14); a height of 1
        // shows that the tilt is gone.
        var leaning = Block(new Vector3(4, 1, 2), Maths.Euler(0, 0, 14));
        Near.Equal(new Vector3(4, 1, 2), Places.LayBoxOf(leaning, default, Places.SettleOf(leaning, default, Quaternion.Identity)).Size,
            0.01f);
    }

    [Fact]
    public void TheHullDropsInnerPointsAndALineHasNoInside()
    {
        // The input holds a point inside, one on an edge and a duplicate. The corners come back
        // from (0, 0) by way of (2, 0), and a hull of two points has no inside, even for a point
        // on the line.
        var hull = Places.Hull2([new(2, 2), new(1, 0), new(0, 0), new(1, 1), new(0, 2), new(2, 0), new(0, 0)]);
        Assert.Equal([new(0, 0), new(2, 0), new(2, 2), new Vector2(0, 2)], hull);
        Assert.Equal((new Vector2(2, 1), false), (Places.NearestOnHull(hull, out bool inside, new Vector2(3, 1)), inside));
        Assert.Equal((new Vector2(1, 0), true), (Places.NearestOnHull(hull, out inside, new Vector2(1, 0.5f)), inside));
        Assert.Equal((new Vector2(1, 0), false), (Places.NearestOnHull(hull[..2], out inside, new Vector2(1, 0)), inside));
    }

    [Fact]
    public void WhileThePlayerRestsAWorkerFindsTheVeryPosesThatTheMainThreadWould() => Rig.Run(() =>
    {
        var level = MatBench.Open("bellclock", 475, 844);
        var bodies = level.parts.FindAll(part => !part.screw);
        level.Lock.LockInput(level, 1);
        Rig.Seconds(1.2);
        Assert.True(level.Mat.RestPoses.layJob == null && bodies.TrueForAll(part => part.rest.lay == null));

        Rig.UntilWorkersDo(() => bodies.TrueForAll(part => part.rest.lay != null));
        // The device is turned before the comparison, so a pose that depended on the device's
        // rotation would show up here.
        level.device.Rotation = Maths.Euler(10, 77, 200);
        Assert.All(bodies, part => Assert.Equal(RestPoses.ComputeLay(level.Mat.RestPoses.GatherLay(part)).q, part.rest.lay!.Value.q));
    });

    [Theory]
    [InlineData("failed")]
    [InlineData("rolled")]
    public void AWorkersFailedOrStalePoseIsWorkedOutAgain(string what) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.byId["a"];
        level.Mat.RestPoses.layJob = level.Mat.RestPoses.GatherLay(part);
        // The task is already complete, so the outcome does not hang on thread timing. The pose is
        // computed before the part is marked as rolled below, which is what makes it stale.
        level.Mat.RestPoses.layJob.task = what == "failed"
            ? Task.FromException<LayDone>(new InvalidOperationException("no luck"))
            : Task.FromResult(RestPoses.ComputeLay(level.Mat.RestPoses.layJob));
        if (what == "rolled")
            level.Mat.rolledOnMat.Add(part);

        Near.Equal(what == "rolled" ? Vector3.Down : Vector3.Up, level.Mat.RestPoses.Lay(part).q * Vector3.Up);
        Assert.Equal(what == "failed" ? 1 : 0, Rig.CountLogged("[lay] a: the worker thread failed (no luck)"));
        Assert.Null(level.Mat.RestPoses.layJob);
    });

    [Fact]
    public void APartThatSwapsItsSeatStaysLyingAsItWas() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        level.byId["b"].homeQuat = Maths.Euler(90, 0, 40);
        var part = level.Put("a", 2, 6);
        level.Order.SwapSeats(part, level.byId["b"]);
        Assert.Equal(0, Maths.Angle(part.obj.Rotation, level.Mat.DeskXf(part).quat), 0.1f);
    });
}
