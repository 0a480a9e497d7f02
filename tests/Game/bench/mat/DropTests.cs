/*
 * Checks where the mat's place finders put parts that are let go by hand, come back from the
 * repair bench or are set aside. Simple slabs from Slabs make exact cases: Put lays a part down,
 * Lift takes one up to be placed. MatBench opens real devices and carries parts off them as a
 * player would. A finder returns a Spot, and a part lies there only once the spot is assigned to
 * it, so tests clear or keep part.spot to choose whether it still has a place. MatAudit and
 * Slabs.ExpectTidy then look over the whole mat.
 */
namespace GameTests;

/// <summary>Places near a point: for parts let go by hand, and those that come back from the repair bench.</summary>
public class DropTests
{
    static Vector3 At(float x, float z) => new(x, BenchWorld.DeskTop, z);

    [Theory]
    [InlineData(475, 844, true)]
    [InlineData(475, 844, false)]
    [InlineData(390, 844, true)]
    [InlineData(1500, 844, true)]
    public void WhereverAPartIsLetGoItLandsFreeAndInSight(int width, int height, bool byHand) => Rig.Run(() =>
    {
        Screen.Resize(width, height);
        var level = Slabs.Open(count: 5);
        foreach (char id in "abcd")
            level.Put($"{id}", level.Mat.FindSpot);
        var (part, world, audit) = (level.Lift("e"), level.world, new MatAudit(BenchGame.Instance!));

        var faults = new List<string>();
        for (int i = 0; i < 9 * 13; i++)
        {
            // Nine columns by thirteen rows that reach past the stage: x runs from -w/14 to
            // 15w/14, y from -h/22 to 23h/22. So parts are also let go just beyond each edge.
            var (x, y) = (world.w * (i % 9 - 0.5f) / 7, world.h * (i / 9 - 0.5f) / 11);
            // Without this the spot from the last round would still be the part's own place while
            // the next one is sought.
            part.spot = null;
            // Odd rounds ask for a quarter turn and even ones for none. As a row has nine points,
            // the two alternate down the columns as well.
            part.spot = level.Mat.Places.DropSpot(part, world.GroundAt(x, y, BenchWorld.DeskTop), i % 2 * MathF.PI / 2, byHand);
            Level.Snap(part, level.Mat.DeskXf(part));
            faults.AddRange(audit.Faults().Select(fault => $"at {x:0},{y:0}: {fault}"));
        }
        // Faults are gathered over all the points and reported together, so one run shows each bad
        // place and not just the first.
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    });

    [Fact]
    public void OnAFullMatNoPileLiftsAPartOffTheStage() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        // Covers the mat from end to end, so "b" finds no free place and has to be piled on top.
        level.Put("a", _ => new Footprint(12, 1.7f, 0, 12, 12).SpotAt(0, 0, 0));
        var (part, world) = (level.Lift("b"), level.world);
        for (int x = 40; x < world.w; x += 40)
        {
            // The finger lets go along the upper edge of the stage, where a raised part would be
            // the first to stick out. Only the top of its box is checked.
            part.spot = null;
            part.spot = level.Mat.Places.DropSpot(part, world.GroundAt(x, world.topInset, BenchWorld.DeskTop), 0, byHand: true);
            Assert.InRange(level.Mat.View.ScreenBox(part.spot).y0, world.topInset, world.toolRect.y);
        }
    });

    [Fact]
    public void AFreePlaceIsKeptAndATakenOneGivesWayToTheNearest() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var first = level.Put("a", part => level.Mat.Places.DropSpot(part, At(2, 5.5f), 0, byHand: true)).spot!;
        // Compared exactly: a free place must come back as it was asked for, without being moved
        // or rounded.
        Assert.Equal((2, 5.5f), (first.x, first.z));

        var second = level.Put("b", part => level.Mat.Places.DropSpot(part, At(1.5f, 5.5f), 0, byHand: true)).spot!;
        // The second part is let go 0.5 beside the first, so it would overlap. It has to move at
        // least that far, but no more than 1.6.
        Assert.InRange(Mat.Hyp(second.x - 1.5f, second.z - 5.5f), 0.5f, 1.6f);
        Rig.ExpectLog("[mat] near b: ");
        Slabs.ExpectTidy();
    });

    [Theory, InlineData(-1), InlineData(1)]
    public void WhereItsCornerIsFullAPartStaysOnTheSideToWhichItWasBrought(int side) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        // The block's centre is at 4.2 and "b" is let go at 2.5 on the same side, which is on top
        // of the block. A height of 0 shows that it was not piled there, and OnSide that it did
        // not cross to the other half.
        level.Put("a", _ => new Footprint(4, 0.1f, 0, 4, 3.5f).SpotAt(-4.2f * side, 5.5f, 0));
        var spot = level.Put("b", part => level.Mat.Places.DropSpot(part, At(-2.5f * side, 5.5f), 0, byHand: true)).spot!;
        Assert.Equal((0, true), (spot.y, level.Mat.View.OnSide(spot.x, spot.z, side)));
    });

    /// <summary>
    /// The cases stand on both sides of the limits. By touch in job 1 the part goes its own way at
    /// 169 and stays at 171. In job 0 a touch of 230 isn't far enough, while the mouse's limit is
    /// lower and lies between 25 and 150 in job 1.
    /// </summary>
    [Theory]
    [InlineData(1, 169, false, false)]
    [InlineData(1, 171, false, true)]
    [InlineData(0, 230, false, false)]
    [InlineData(1, 25, true, false)]
    [InlineData(1, 150, true, true)]
    [InlineData(0, 230, true, true)]
    public void APartThatIsCarriedFarFromItsSeatLiesWhereItWasLetGo(int job, float carried, bool byMouse, bool stays) => Rig.Run(() =>
    {
        var level = Slabs.Open(job: job);
        // Moving the mouse first makes the game treat the carry that follows as one by mouse, for
        // which a shorter way is enough.
        if (byMouse)
            MouseTests.Move(Touches.BareMat);
        var part = level.byId["c"];
        // The goal is measured from where the part hangs when it is just picked up, so "carried"
        // counts only the way that the hand itself has made, at 0.3 of a full turn.
        var to = level.world.Project(level.PartCentre(part)) + Carrying.CarryOffset + carried * Maths.Direction(0.3f * MathF.Tau);
        MatBench.CarryOff(level, part, to);
        Assert.Equal(stays, part.rest.byHand);
        if (stays)
            Assert.InRange(Vector2.Distance(to, level.world.Project(level.PartCentre(part))), 0, 40);
        Slabs.ExpectTidy();
    });

    /// <summary>The telephone's shell is broader than the mat beside the rest, and lies a little under that, not across the mat.</summary>
    [Fact]
    public void BesideTheDeviceAPartStaysByTheHand() => Rig.Run(() =>
    {
        var level = MatBench.Open("yellowphone", Screen.DefaultWidth, Screen.DefaultHeight);
        var shell = level.byId["shell"];
        // Takes the device apart only until the shell comes free, so the rest still stands there
        // and leaves a narrow strip beside it.
        MatBench.TakeApart(level, enough: () => level.Order.CanRemove(shell));
        MouseTests.Move(Touches.BareMat);
        var to = new Vector2(0.12f * level.world.w, 0.5f * level.world.h);
        MatBench.CarryOff(level, shell, to);
        Assert.InRange(Vector2.Distance(to, level.world.Project(level.PartCentre(shell))), 0, 60);
        Assert.False(level.Mat.Hides(shell));
    });

    /// <summary>The lamp's shade is dirty, so its badge needs room there, too. Amid the far edge both keep clear of the headline.</summary>
    [Theory]
    [InlineData(0.35f, 0.12f, 115)]
    [InlineData(0.62f, 0.1f, 115)]
    [InlineData(0.1f, 0.6f, 60)]
    [InlineData(0.88f, 0.3f, 60)]
    public void AWideMatIsFreeUpToItsFarEdgeButForTheHeadline(float across, float down, float farthest) => Rig.Run(1230, 770, () =>
    {
        var level = MatBench.Open("oldlamp", 1230, 770);
        var shade = level.byId["shade"];
        MatBench.TakeApart(level, enough: () => level.Order.CanRemove(shade));
        MouseTests.Move(Touches.BareMat);
        var to = new Vector2(across * level.world.w, down * level.world.h);
        MatBench.CarryOff(level, shade, to);
        Assert.InRange(Vector2.Distance(to, level.world.Project(level.PartCentre(shade))), 0, farthest);
        // Only the two cases at the far edge, which allow 115, have to keep the badge below the
        // headline. The others allow 60 and skip this check.
        Assert.True(level.Badges.Over(shade.spot!).y0 >= HeadlinePill.Bottom || farthest < 100);
        Assert.Empty(new MatAudit(BenchGame.Instance!).Faults());
    });

    /// <summary>Whoever aims at the next part finds it standing still.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsLeftFarAsideComesHomeWhileThePartIsStillOnItsWay(bool carried) => Rig.Run(1230, 770, () =>
    {
        var level = MatBench.Open("oldlamp", 1230, 770);
        MouseTests.Move(Touches.BareMat);
        var (moved, home) = (0f, false);
        MatBench.TakeApart(level, enough: () => level.parts.Count(static part => part is { inDevice: true, screw: false }) <= 4);
        // Goes on as long as a part other than a screw can still be torn out. In each round it
        // notes how far the device moves during the removal, and then how far it still moves in
        // the next 1.5 s.
        while (level.parts.Find(part => !part.screw && level.Order.TearSet.Contains(part) && level.Order.CanRemove(part)) is { } next)
        {
            var before = level.device.Position;
            if (carried)
                MatBench.CarryOff(level, next, new Vector2(0.85f * level.world.w, 0.3f * level.world.h));
            else
                level.Moves.Remove(next).Play();
            home |= Vector3.Distance(before, level.device.Position) > 0.1f;
            var landed = level.device.Position;
            Rig.Seconds(1.5);
            moved = MathF.Max(moved, Vector3.Distance(landed, level.device.Position));
        }
        var audit = new MatAudit(BenchGame.Instance!);
        Assert.All(level.parts.FindAll(Mat.LiesOnMat), part => Assert.InRange(audit.ShareBehindDevice(part), 0, 0.15f));
        // The device must have come home at least once. If it had never moved, the check that it
        // stands still afterwards would prove nothing.
        Assert.True(home, "nothing was far aside");
        Assert.InRange(moved, 0, 0.02f);
    });

    [Fact]
    public void APartComesBackToItsOwnSpotUnlessThatIsTaken() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var part = level.Put("a", 2, 5.5f, y: 0.4f);
        // The part keeps its old spot here, and that must not count against it. It gets the same x
        // and z back but lies flat at 0, not at the height of 0.4 that it had in the pile.
        Assert.True(level.Mat.Places.DropSpot(part, At(2, 5.5f), 0, byHand: false) is { x: 2, z: 5.5f, y: 0 });

        var other = level.Put("b", 2, 5.5f);
        // Now "b" has the place, so the part must go elsewhere, without any overlap.
        Assert.Equal(0, Mat.OverlapDepth(other.spot!, level.Mat.Places.DropSpot(part, At(2, 5.5f), 0, byHand: false)));
    });

    [Theory]
    [InlineData(1.5f, "b: an open place")]
    [InlineData(-1, "b: on parts that go in later")]
    [InlineData(-12, "b: no room, under the ones that go in sooner")]
    public void ByTheNewRuleAPartNeverCoversOneThatGoesInSooner(float coveredFrom, string decision) => Rig.Run(() =>
    {
        var level = Slabs.Open();
        // The sheet "a" covers the near end of the mat, or all of it; "c" lies beyond it, or off the mat.
        level.Put("a", _ => Sheet(coveredFrom, 12));
        // Of the slabs, "a" goes in before "b" and "c" after it. From 1.5 the far part of the mat
        // stays open, as "c" is off at -40 to -30. From -1 "c" fills what "a" leaves, so "b" may
        // lie on "c". From -12 "a" takes the whole mat and nothing is left but to go under.
        level.Put("c", _ => coveredFrom > 0 ? Sheet(-40, -30) : Sheet(-30, coveredFrom - 0.1f));
        var part = level.Lift("b");
        var spot = level.Mat.Places.DropSpot(part, At(2, 6), 0, byHand: false);

        Assert.Equal([decision], level.Mat.Places.matRuleLog);
        // A part that lies on the desk covers nothing. One that is raised must not be on a part
        // that goes in sooner.
        Assert.True(spot.y == 0 || !level.Mat.CoversSooner(part, spot, []));

        static Spot Sheet(float far, float near) => new Footprint(12, 0.1f, 0, 12, (near - far) / 2).SpotAt(0, (near + far) / 2, 0);
    }, "-newmat");

    [Fact]
    public void RanksCountUpFromTheBaseAndSurviveACircle() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        Assert.Equal([0, 1, 2, 3], level.parts.Take(4).Select(part => level.Mat.RebuildRank(part, [])));
        // Closes a ring, as "c" already rests on the base through the others. The count must end
        // when it comes back to "c", and the extra step makes its rank 4 where it was 3.
        level.Order.below[level.byId["base"]] = [level.byId["c"]];
        Assert.Equal(4, level.Mat.RebuildRank(level.byId["c"], []));
    });

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void NeatAndSideSpotsKeepToTheirSideAndOffEverything(int side) => Rig.Run(() =>
    {
        var level = Slabs.Open(count: 4);
        var world = level.world;
        foreach (string? id in new[] { "a", "b" })
        {
            var spot = level.Put(id, part => level.Mat.Places.NeatSpot(part, world.anchorOnMat, Places.SquareYaw(1.3f), side)).spot!;
            // Neat spots stand on a grid measured from the anchor, with steps of 0.05 of the
            // radius, so the distance must come out as a whole number of steps.
            float cells = (spot.z - world.anchorOnMat.Z) / (0.05f * world.radius);
            Assert.Equal(MathF.Round(cells), cells, 1e-3f);
            // The yaw asked for was 1.3, about 74 degrees, and SquareYaw brings it to the nearest
            // quarter turn. On this axis side 1 means x at or below zero.
            Assert.True(spot.x * side <= 1e-4f && spot.yaw == MathF.PI / 2);
        }
        foreach (string? id in new[] { "c", "d" })
        {
            var spot = level.Put(id, part => level.Mat.Places.TidySpot(part, side, 0)).spot!;
            // More than a quarter of the width from the middle, so side 1 must end up beyond 0.75
            // of the stage and side -1 before 0.25.
            Assert.True((world.Project(At(spot.x, spot.z)).X / world.w - 0.5f) * side > 0.25f);
        }
        Slabs.ExpectTidy();
    });

    [Fact]
    public void APileWeighsMostWhenItBuriesWork() => Rig.Run(() =>
    {
        var level = Slabs.Open();
        var print = new Footprint(1, 0.2f, 0, 1, 1);
        // Each print reaches 1 to either side, so one spans -1 to 1 and the other 0.5 to 2.5: they
        // overlap by 0.5.
        var (under, over) = (print.SpotAt(0, 0, 0), print.SpotAt(1.5f, 0, 0, y: 0.3f));
        var broken = level.byId["base"];
        Assert.Equal(0.5f, level.Mat.Places.PileUp([(over, broken), (under, null)], null), 1e-3f);
        // The same overlap weighs a thousand times as much when the broken part is the lower one,
        // so the finders will accept almost any other pile first.
        Assert.Equal(500, level.Mat.Places.PileUp([(over, null), (under, broken)], null), 0.1f);
        // A lone spot has nothing to overlap, so this weight comes from the view that is passed in
        // and not from a pile.
        Assert.Equal(6, level.Mat.Places.PileUp([(under, null)], new PackView(new ScrBox(0, 0, 999, 999), 0)), 1e-3f);
    });
}
