/*
 * Checks how a device record and a text plan are turned into a live level: parts, boxes, screws,
 * hinges, materials and hole ghosts. Most tests open a small test device of base, board, lid and
 * two screws, after editing its record or adding plan lines, and compare the parts with numbers
 * worked out by hand. Bad entries are mixed in with good ones to show that they are skipped or
 * replaced while the rest still counts. The last two tests need no level: they check turns and
 * command-line switches.
 */
namespace GameTests;

public class ConstructionTests
{
    [Fact]
    public void TheRecordBecomesLivePartsInTheirSeats() => Rig.Run(() =>
    {
        // The edit changes the record before the level is built from it, so the asserts below see
        // the finished parts.
        var level = TestBench.Open(edit: record =>
        {
            record.Part("board").box = new Box3Data { min = [-1, 0, 0], max = [3, 0.3f, 2] };
            record.Live("lid")!.outDir = [3, 4, 0];
            record.game!.paint.Add(new PaintRequest { part = "lid" });
        });
        var (board, lid) = (level.byId["board"], level.byId["lid"]);

        Assert.Equal("base,board,lid,s1,s2", level.parts.Ids());
        Assert.All(level.parts, part => Assert.True(part.obj.Parent == level.inner && level.colliderPart[part.colliders[0]] == part));
        // X changes sign between record and level: the record's box has its centre at x = (-1 + 3)
        // / 2 = 1, the part's is at -1.
        Near.Equal(new Vector3(-1, 0.15f, 1), board.box.Centre);
        // The direction is mirrored in the same way and brought to length 1: (3, 4, 0) / 5 gives
        // (-0.6, 0.8, 0).
        Near.Equal(new Vector3(-0.6f, 0.8f, 0), lid.outDir);
        // The way out grows with the lid's size along its direction: 8 * 0.6 + 0.6 * 0.8 = 5.28,
        // so dist is 0.612 + 5.808 = 6.42.
        Assert.Equal(0.12f * 5.1f + 1.1f * (8 * 0.6f + 0.6f * 0.8f), lid.dist, 1e-4f);
        Assert.True(board.broken && board.wasBroken && lid.HasDirt && lid.style.paintWant);
        // The par time comes to 195 seconds, of which 16 for each of the five parts.
        Assert.Equal((20 + 16 * 5 + 35 + 20 + 40, 8), (level.stats.parSeconds, level.stats.mistakeLimit));
        Near.Equal(level.world.anchor, level.inner.PointToWorld(new Vector3(0, 0.55f, 0)));
        Assert.Equal("base", Assert.Single(level.parts.Except(level.Order.TearSet)).Id);
    });

    [Fact]
    public void AFaultyRecordIsReportedAndStillPlays() => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        // The override must be in place before StartJob, which loads the device through it.
        bench.loadOverride = _ => BoxDevice.Load(BoxDevice.Record()).With(device =>
        {
            device.template!.Find("s2")!.DestroyNow();
            device.data.game = null;
            device.data.Part("board").box!.max = null;
        });
        bench.StartJob(0);
        Rig.Frames(30);

        // The part without a node is left out, and without game data the limit of mistakes is 10.
        Assert.Equal(("base,board,lid,s1", 10), (bench.Level!.parts.Ids(), bench.Level.stats.mistakeLimit));
        // A box that lacks its max becomes a cube of 0.1 instead of stopping the build.
        Near.Equal(new Vector3(0.1f), bench.Level.byId["board"].box.Size);
        Rig.ExpectLog("[testbox] part node s2 missing");
        Rig.ExpectLog("[testbox] lid.after: unknown part \"s2\"");
    });

    /// <summary>
    /// Several factors for one screw are multiplied, 2 * 1.5 = 3; the unreadable 'big' and the
    /// entry for s2 do not count for s1. With no plan line, jobs 3 and 4 give 1 and 0.75.
    /// </summary>
    [Theory]
    [InlineData(3, "", 1)]
    [InlineData(4, "", 0.75f)]
    [InlineData(0, "'s1:2', 's1:1.5', 's1:big', 's2:9'", 3)]
    public void AScrewIsResizedAboutItsHead(int index, string scales, float scale) => Rig.Run(() =>
    {
        var screw = TestBench.Open(index, plan: $"screwScale: [{scales}]").byId["s1"];
        Assert.Equal((scale, scale), (screw.scale, screw.obj.LocalScale.X));
        // The top stays at 1.6 whatever the scale: at 3 the home height is 1.6 - 0.9 = 0.7, at
        // 0.75 it is 1.375.
        Assert.Equal(1.6f, screw.homePos.Y + 0.3f * scale, 1e-4f);
    });

    [Fact]
    public void AScrewTurnsAboutItsOwnAxisWhereverThePlanPutsIt() => Rig.Run(() =>
    {
        // The box lies off the screw's axis, with its centre at x = 1 in the record. That offset
        // has to go into homePos, so that mid keeps only the height of -0.2.
        var level = TestBench.Open(
            edit: record => record.Part("s1").box = new Box3Data { min = [0.75f, -0.5f, -0.25f], max = [1.25f, 0.1f, 0.25f] },
            plan: "screwAt: ['s2:9,9,9', 's2:1,2,3', 's2:4,5']");
        var screw = level.byId["s1"];
        Near.Equal(new Vector3(2.2f, 1.3f, 0), screw.homePos);
        Near.Equal(new Vector3(0, -0.2f, 0), screw.mid);
        Near.Equal(screw.mid, screw.box.Centre);
        // The later of two complete places wins, and the last entry, with two numbers only, is
        // passed over.
        Near.Equal(new Vector3(1, 2, 3), level.byId["s2"].homePos);
    });

    /// <summary>
    /// A line reads part, axis, angle, pivot. Either sign of the angle ends 3 above the pivot, 1.1
    /// + 3 = 4.1, so the sign does not decide which way the lid opens. Too small an angle, a zero
    /// axis, a word for a number or a missing pivot leaves the lid at home.
    /// </summary>
    [Theory]
    [InlineData("lid:1,0,0:90:0,1.1,-3", true)]
    [InlineData("lid:1,0,0:-90:0,1.1,-3", true)]
    [InlineData("lid:1,0,0:0.5:0,1.1,-3", false)]
    [InlineData("lid:0,0,0:90:0,1.1,-3", false)]
    [InlineData("lid:1,0,0:wide:0,1.1,-3", false)]
    [InlineData("lid:1,0,0:90", false)]
    public void AHingeOpensOutwardsAndABadOneIsSkipped(string line, bool swings) => Rig.Run(() =>
    {
        var lid = TestBench.Open(plan: $"swing: ['{line}']").byId["lid"];
        Level.SwingPose(lid, 1);
        Near.Equal(swings ? new Vector3(0, 4.1f, -3) : lid.homePos, lid.obj.LocalPosition);
        Near.Equal(lid.obj.LocalPosition, Level.SwungPos(lid));
    });

    [Fact]
    public void ThePlanDressesTheModel() => Rig.Run(() =>
    {
        // The undressed level is opened first, as the measure for ghost colour and scale; the
        // plans take effect only with the next StartJob.
        var plain = TestBench.Open();
        Assert.Equal(HoleGhosts.HoleGold, plain.Marks.Ghosts.ghosts[plain.byId["s1"]].mat.Colour);
        TestBench.SetPlans("""
            {key: 'testbox', hideNodes: ['s2 mesh'], sameMat: ['board mesh > base mesh', 'lid mesh>nothing'], screwTint: ['s1:#ff0000', 'lid:red'],
             ghost: '#0000ff', centreOn: ['lid'], deviceScale: 0.5}
            """);
        BenchGame.Instance!.StartJob(0);
        var level = BenchGame.Instance.Level!;
        Material MaterialOf(string id) => level.byId[id].renderers[0].Material!;

        Assert.Empty(level.byId["s2"].renderers);
        // The name before the arrow takes the very material of the name after it, not a copy.
        Assert.Same(MaterialOf("base"), MaterialOf("board"));
        Assert.Equal(new Colour(1, 0, 0), MaterialOf("s1").Colour);
        Assert.NotEqual(new Colour(1, 0, 0), MaterialOf("lid").Colour);
        Assert.Equal(new Colour(0, 0, 1, 0.7f), level.Marks.Ghosts.ghosts[level.byId["s1"]].mat.Colour);
        Near.Equal(level.world.anchor, level.byId["lid"].obj.Position);
        Assert.Equal(plain.View.baseScale / 2, level.View.baseScale);
        Rig.ExpectLog("[testbox] sameMat: no mesh nothing");
    });

    [Fact]
    public void AGhostOnAGoldenSurfaceIsWhite() => Rig.Run(() =>
    {
        var bench = TestBench.Boot();
        bench.loadOverride = _ => BoxDevice.Load(BoxDevice.Record())
            .With(device => device.template!.Find("lid")!.GetUnder<MeshRenderer>(inactiveToo: true)!.Material!.Colour = Colour.Hex(0xE3AD4D));
        bench.StartJob(0);
        // One golden part is enough to change the colour of every ghost in the level.
        Assert.All(bench.Level!.Marks.Ghosts.ghosts.Values, ghost => Assert.Equal(HoleGhosts.HoleBrown, ghost.mat.Colour));
    });

    [Fact]
    public void TurnsAndViewsAreSound()
    {
        // A cube can be turned onto itself in 24 ways.
        Assert.Equal(24, View.CleanViews.Length);
        Near.Equal(Quaternion.Identity, View.CleanViews[0]);
        // The list holds opposite pairs, for which the axis of a half turn is not settled by the
        // two directions. The start is passed at double length, so ThreeFromTo must not count on
        // unit vectors.
        Vector3[] directions = [Vector3.Up, Vector3.Down, Vector3.Right, Vector3.Left, new Vector3(1, 2, -3).Normalised, new Vector3(-1, -2, 3).Normalised];
        foreach (var (start, end) in directions.SelectMany(start => directions.Select(end => (start, end))))
            Near.Equal(end, Level.ThreeFromTo(2 * start, end) * start);
    }

    [Fact]
    public void SwitchesAreReadAnewForEachRun()
    {
        // A number with a comma is not read and leaves 1, and -OldFall in this spelling leaves
        // OldFall false. The second run has a switch without its value and gets 3, with nothing
        // left over from the first.
        Rig.Run(() => Assert.Equal((2.5f, 1, false, false), (StampTuning.BRUSH_K, StampTuning.SPONGE_PAD, Mat.LayoutMat, Mat.OldFall)),
            "-brushk", "2.5", "-touchrate", "2,5", "-oldlayout", "-OldFall");
        Rig.Run(() => Assert.Equal((3, true), (StampTuning.BRUSH_K, Mat.LayoutMat)), "-brushk");
    }
}
