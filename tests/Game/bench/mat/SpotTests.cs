/*
 * Checks where a part is laid when it leaves the device: the overlap and screen box geometry, the
 * search for a free spot, the search that runs ahead over several frames, and the ways out when
 * the mat is full. Most tests open a level of slabs, take parts out with Lift or Put, and ask
 * level.Mat for spots. Lift leaves a part without a spot, Put gives it one, and later searches
 * must respect the spots already given. ExpectTidy then audits the whole mat.
 */
namespace GameTests;

/// <summary>The searches that give a part a place when it comes out.</summary>
public class SpotTests
{
    const float Quarter = MathF.PI / 2;

    [Fact]
    public void ADeviceFarTooSmallForItsRadiusIsPlayedAsADot() => Rig.Run(() =>
    {
        var level = TestBench.Open(edit: static record => record.radius = 1e6f).TornDown();
        Assert.All(level.parts.Where(static part => !part.inDevice && !part.screw), static part => Assert.NotNull(part.spot));
    });

    /// <summary>
    /// The rectangles have half sizes 1 and 2. Side by side at 1.5 they overlap by 1 + 1 - 1.5 =
    /// 0.5, and at 2 they just touch. Crossed on one centre they reach 1 + 2 = 3 into each other.
    /// In the last row only an axis of the turned one parts them: the centres are 4.5 / √2 = 3.18
    /// apart along it, the reach is 1 + 3 / √2 = 3.12.
    /// </summary>
    [Theory]
    [InlineData(1.5f, 0, 0, 0.5f)]
    [InlineData(2, 0, 0, 0)]
    [InlineData(0, 0, Quarter, 3)]
    [InlineData(2.5f, 0, Quarter, 0.5f)]
    [InlineData(2, 2.5f, -Quarter / 2, 0)]
    public void TurnedRectanglesOverlapByTheirLeastDepth(float x, float z, float yaw, float depth) =>
        Assert.Equal(depth, Mat.OverlapDepth(new Foot(0, 0, 0, 1, 2), new Foot(x, z, yaw, 1, 2)), 1e-4f);

    [Theory]
    [InlineData(475, 844)]
    [InlineData(1080, 2400)]
    [InlineData(1920, 1080)]
    public void AScreenBoxIsWhereTheCameraShowsTheFootprintAndIsSolvedBack(int width, int height) => Rig.Run(() =>
    {
        Screen.Resize(width, height);
        var level = Slabs.Open();
        // The same block that ScreenBox gets below as centre (2, 3.5), half sizes 1 and 0.5 and
        // height 0.7.
        var corners = new Bounds(new Vector3(1, 0.12f, 3), new Vector3(3, 0.82f, 4));
        var seen = Enumerable.Range(0, 8).Aggregate(ScrBox.Empty, (box, i) => box.With(level.world.Project(corners.Corner(i))));
        var box = level.Mat.View.ScreenBox(2, 3.5f, 1, 0.5f, 0.7f);
        // Each box, grown by half a pixel, must contain the other, so no edge may be off by more
        // than that in either direction.
        Assert.True(box.Grown(0.5f).Contains(seen) && seen.Grown(0.5f).Contains(box), $"{box} against {seen}");

        foreach (bool bottom in new[] { true, false })
        {
            // The way back: the left edge with either the bottom or the top edge must give the
            // centre (2, 3.5) again.
            var (x, z) = level.Mat.Places.LaySolve(box.x0, bottom ? box.y1 : box.y0, bottom, 1, 0.5f, 0.7f);
            Assert.InRange(Mat.Hyp(x - 2, z - 3.5f), 0, 0.02f);
        }
    });

    [Fact]
    public void PartsLineUpFromTheBottomLeftWithTheirLengthAcross() => Rig.Run(() =>
    {
        var level = Slabs.Open(size: new Vector3(1, 0.3f, 1.6f));
        var (a, b) = (level.Put("a", level.Mat.FindSpot).spot!, level.Put("b", level.Mat.FindSpot).spot!);
        // The slab is longer along z (1.6 against 1), so a quarter turn brings its length across
        // the screen.
        Assert.Equal((Quarter, Quarter), (a.yaw, b.yaw));
        Assert.Equal(a.z, b.z, 1e-4f);
        Assert.Equal(level.world.toolRect.y - 4.5f, level.Mat.View.ScreenBox(a).y1, 0.5f);
        Assert.InRange(level.Mat.View.ScreenBox(a).x0 - level.Mat.View.hintButton.x1, 8, 16);
        Assert.InRange(level.Mat.View.ScreenBox(b).x0 - level.Mat.View.ScreenBox(a).x1, 8, 9);
        Assert.StartsWith("overlaps 0; a:bottom@", level.Mat.MatLayoutReport());
    });

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(40)]
    public void ASearchAheadFindsTheSamePlaceHoweverFarItCame(int frames) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        level.Put("a", level.Mat.FindSpot);
        var part = level.Lift("b");
        // Worked out before the search ahead begins, on the same mat, as the answer to compare
        // with.
        Foot atOnce = level.Mat.LayoutSpot(part)!;
        level.Mat.LayAhead(part);
        for (int frame = 0; frame < frames; frame++)
        {
            level.Mat.LayStep();
            level.Mat.LayStep();
            // LayStep is called twice in a frame, but the count may grow by one at most.
            Assert.InRange(level.Mat.laySearch!.frames, 1, frame + 1);
            Rig.Frames();
        }

        // Asking for another part must fail without spoiling the search for "b". With 0 frames no
        // step has been made, and LayTake still has to deliver a spot.
        Assert.False(level.Mat.LayTake(level.byId["c"], out _, out _));
        Assert.True(level.Mat.LayTake(part, out var spot, out _));
        Assert.Equal(atOnce, (Foot)spot!);
    });

    [Fact]
    public void ASearchAheadWaitsUntilTheDeviceRests() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.Lift("b");
        level.Mat.LayAhead(part);
        for (int frame = 0; frame < 40; frame++)
        {
            // The device moves in the first three frames, and the search must not count a frame
            // until it stands still.
            level.device.Position += (frame < 3 ? 0.1f : 0) * Vector3.UnitX;
            level.Mat.LayStep();
            Assert.Equal(frame < 3, level.Mat.laySearch!.frames == 0);
            Rig.Frames();
        }
        Assert.True(level.Mat.LayTake(part, out var spot, out _) && spot != null);
    });

    [Fact]
    public void ASearchAheadIsDroppedWhenItsPlaceWasTakenMeanwhile() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.Lift("b");
        level.Mat.LayAhead(part);
        Rig.Until(() =>
        {
            level.Mat.LayStep();
            return level.Mat.laySearch!.done;
        });
        // "a" gets its spot after the search for "b" has ended but before its result is used, so
        // that result no longer holds and DeskXf has to find another.
        level.Put("a", each => level.Mat.LayoutSpot(each));
        Level.Snap(part, level.Mat.DeskXf(part));
        Rig.ExpectLog("dropped (the mat changed)");
        Slabs.ExpectTidy();
    });

    [Fact]
    public void APartWhoseSearchFailsLiesDownAllTheSame() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        // The second place has no spot, which makes the search that reads this plan fail. Put
        // asserts that "a" gets a spot nevertheless.
        MatPlan.Place first = new(level.byId["a"], new Spot(), "", 0), torn = new(level.byId["b"], null!, "", 0);
        level.Mat.Places.agreed = new MatPlan(0, MatPlan.Way.StripLast, [first, torn]) { Whole = true };
        // The sizes that a plain drop asks for.
        Assert.Empty(level.Mat.Places.Planned(first.Part, [torn.Part]).Places);
        level.Put("a", level.Mat.FindSpot);
        Rig.ExpectLog("[mat] a search failed");
    });

    [Fact]
    public void OnAFullMatAPartIsSqueezedAndAtLastLaidOnOneThatGoesInLater() => Rig.Run(() =>
    {
        var level = Slabs.Open(size: new Vector3(3, 0.3f, 3));
        // Two sheets that cover all the mat, left and right of the middle; "a" goes back in first and "c" last.
        var (left, right) = (Sheet("a", 4), Sheet("c", -4));
        var part = level.Lift("b");
        var spot = level.Mat.FindSpot(part);
        // "b" lies on "c", which goes back after it. On "a" it would cover a part that is needed
        // first.
        Assert.Equal(right.spot!.h + level.Mat.StackGap, spot.y);
        Assert.Equal(0, Mat.OverlapDepth(spot, left.spot!));
        Rig.ExpectLog("[mat] lay b: no room, on top");

        // A lane between them, a little too narrow.
        left.spot!.x += 1.25f * spot.hx;
        right.spot.x -= 1.25f * spot.hx;
        part.spot = level.Mat.FindSpot(part);
        Level.Snap(part, level.Mat.DeskXf(part));
        Assert.True(part.spot is { y: 0, Squeeze: < 1 }, level.Mat.MatLayoutReport());
        Assert.Equal(2 * part.spot.hx, Bounds.Of(MatAudit.Points(part.obj)).Size.X, 1e-3f);

        Part Sheet(string id, float x) => level.Put(id, _ => new Footprint(12, 0.1f, 0, 4, 12).SpotAt(x, 0, 0));
    });

    [Theory]
    [InlineData(1.6f, 3, false)]
    [InlineData(1.6f, 14, false)]
    [InlineData(9, 1, false)]
    [InlineData(9, 5, true)]
    public void OnlyLargePartsThatWouldHideOneAnotherLieSmallerThanUsual(float length, int count, bool shrunk) => Rig.Run(() =>
    {
        var level = Slabs.Open(count, new Vector3(length, 0.3f, 0.6f * length));
        var mat = level.world.matArea;
        // The usual scale is the lesser of 0.85 of the tray scale and the scale at which the
        // length takes 42% of the mat's width.
        float usual = MathF.Min(0.85f * level.View.trayK, 0.42f * (mat.maxX - mat.minX) / length);
        var scales = level.parts.Skip(1).Select(part => level.Put(part.Id, level.Mat.FindSpot).obj.LocalScale.X).ToList();

        Assert.All(scales.TakeLast(2), screw => Assert.Equal(level.View.trayK, screw, 1e-5f));
        // The list ends with the two screws, which keep the tray scale. Among the slabs the
        // smallest decides: five of length 9 must shrink, a single one must not.
        Assert.InRange(scales.SkipLast(2).Min() / usual, shrunk ? 0.55f : 0.999f, shrunk ? 0.96f : 1.001f);
        Slabs.ExpectTidy();
    });

    [Fact]
    public void APartThatWasShrunkComesDownAtThatSizeWhenMovedByHand() => Rig.Run(() =>
    {
        var level = Slabs.Open(size: new Vector3(9, 0.3f, 5));
        var part = level.Put("a", each => level.Mat.FootprintOf(each).Squeezed(0.6f).SpotAt(2, 5, 0));
        // Without its spot the part must still come down at 0.6, so the size has to outlive the
        // spot.
        part.spot = null;
        Assert.Equal(0.6f, level.Mat.Places.DropSpot(part, new Vector3(1, 0, 5), 0, byHand: true).Squeeze);
    });

    [Theory]
    [InlineData("")]
    [InlineData("-oldfill")]
    [InlineData("-oldlayout")]
    [InlineData("-oldlayout -oldmat")]
    public void EveryWayOfSearchingLaysManyPartsApart(string switches) => Rig.Run(() =>
    {
        var level = Slabs.Open(count: 14);
        foreach (var part in level.parts.Skip(1))
            level.Put(part.Id, level.Mat.FindSpot);
        Slabs.ExpectTidy();
    }, switches.Split(' '));

    [Fact]
    public void TidyRowsGrowSidewaysWithAGapAndKeepToTheirSide() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var first = level.Put("a", 3, 5.5f).spot!;
        var second = level.Put("b", part => level.Mat.Places.TidyRowSpot(part, 0)).spot!;
        Assert.Equal(first.z, second.z);
        // Both slabs are equally wide, so their centres are one full width and the gap apart, the
        // second towards smaller x.
        Assert.Equal(2 * first.hx + 0.06f * level.world.radius, first.x - second.x, 1e-4f);
        Assert.True(level.Put("c", part => level.Mat.Places.TidyRowSpot(part, 1)).spot!.x <= 0);
    });

    [Fact]
    public void APartWithAnIssueLeavesRoomForItsBadge() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var at = level.world.GroundAt(level.world.w / 2, level.world.playRect.y + 40, BenchWorld.DeskTop);
        Assert.True(Fits(issue: false));
        Assert.False(Fits(issue: true));

        bool Fits(bool issue) =>
            level.Mat.View.PackFits(at.X, at.Z, 0.3f, 0.3f, 0.1f, issue, new PackView(null, level.world.playRect.y), strip: false);
    });

    [Fact]
    public void ASqueezedPartIsRememberedAtItsSize() => Rig.Run(() =>
    {
        var level = TestBench.Open(index: 3);
        level.byId["lid"].rest.modesty = 0.8f;
        var lid = level.Put("lid", part => level.Mat.FootprintOf(part).Squeezed(0.73f).SpotAt(2, 5, 0));
        // Pose and memory are taken before the job starts again, because the level is then fetched
        // anew and "lid" still refers to the old one.
        var (pose, memory) = (Xf.Of(lid.obj), level.Memory.MemoryNow());

        BenchGame.Instance!.StartJob(3);
        level = BenchGame.Instance.Level!;
        _ = level.Memory.Recall(memory);
        // One call with the largest possible value has to finish the recall, as the asserts follow
        // at once.
        level.Memory.StepRecall(double.MaxValue);
        Assert.Equal(pose.scale, level.byId["lid"].obj.LocalScale.X, 1e-5f);
        Near.Equal(pose.pos, level.byId["lid"].obj.Position);
    });
}
