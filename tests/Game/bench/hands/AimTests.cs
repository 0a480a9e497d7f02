using static GameTests.Touches;

namespace GameTests;

/// <summary>What the device does by itself never spoils a hand's aim.</summary>
public class AimTests
{
    /// <summary>
    /// The fans come out on the far side, but show in the opening of the front. Once the computer had turned away from them, a drag there only
    /// turned it on.
    /// </summary>
    [Theory]
    [InlineData(0, 60, 90)]
    [InlineData(0, -90, 0)]
    [InlineData(-54, 90, 0)]
    public void WhatIsInPlainSightStaysThereAndComesWhicheverWayOnePulls(float beside, float dx, float dy) => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("gamingpc", 552, 981);
        level.TakeOut("filter,s0,s1,s2,s3,glass,cat,cables,cooler,heatsink,cpu,ram0,ram1,gpu,b0,b1,board,psu".Split(','));
        level.View.AutoTurnToFace(level.byId["front"], 0.5f).Play();
        Rig.Seconds(1);
        var fan = level.byId["fan0"];
        var at = level.world.Project(level.PartCentre(fan)) + new Vector2(beside, 0);
        MouseTests.Drag(level.At("front"), new Vector2(120, 40));
        Rig.Seconds(8);
        Assert.Equal((false, beside == 0 ? "fan0" : "chassis"), (level.byId["front"].inDevice, level.Picking.PickPart(at)?.Id));
        var before = level.device.LocalRotation;
        MouseTests.Drag(at, new Vector2(dx, dy));
        Assert.Equal((false, before), (fan.inDevice, level.device.LocalRotation));
    });

    /// <summary>The battery tray glows below the edge of the shell. A click there means it, but who pulls at the shell wants that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADragAtAnotherPartDoesNotBringWhatGlowsNearby(bool drags) => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("y2kdigicam", 552, 981);
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.TakeOut("ring", "sole");
        level.View.AutoTurnToFace(level.byId["cells"], 0.5f).Play();
        Rig.Seconds(2);
        var tray = level.byId["cells"];
        level.Refusals.Guide([tray], named: true);
        Rig.Seconds(2);
        var shown = level.StageRectOf(Level.WorldBounds(tray));
        var at = new Vector2(shown.Centre.X, shown.Min.Y);
        while (level.Picking.PickPart(at) == tray)
            at.Y--;
        at.Y -= 20;
        Assert.Equal("front", level.Picking.PickPart(at)?.Id);
        var before = level.device.LocalRotation;
        MouseTests.Drag(at, drags ? new Vector2(120, 190) : Vector2.Zero);
        Rig.Seconds(1);
        Assert.Equal((drags, before), (tray.inDevice, level.device.LocalRotation));
        Assert.Equal(drags, level.hud is { HeadlineShown: true, headline.Words: "Battery tray first" });
    });

    /// <summary>Between the ears of the cat, the filter tray is no more than a strip when it is asked for. A drag just below it means it.</summary>
    [Theory]
    [InlineData(20, true)]
    [InlineData(60, false)]
    public void ADragJustMissesAPartThatOnlyShowsItsEdge(int below, bool comes) => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("gamingpc", 552, 981);
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.TakeOut("s0", "s1", "s2", "s3");
        var tray = level.byId["filter"];
        MouseTests.Drag(level.At("glass"), Vector2.Zero);
        Rig.Seconds(0.6f);
        Assert.True(level.Sight.IsStrip(tray));
        var shown = level.StageRectOf(Level.WorldBounds(tray));
        float lowest = Enumerable.Range(0, 100).Select(step => shown.Max.Y - step)
            .First(y => level.Picking.PickPart(shown.Centre.X, y) == tray);

        var at = new Vector2(shown.Centre.X, lowest + below);
        Assert.Equal("glass", level.Picking.PickPart(at)?.Id);
        MouseTests.Drag(at, new Vector2(0, -150));
        Rig.Seconds(1);
        Assert.Equal(comes, !tray.inDevice);
    });

    /// <summary>The aerial of the television is as thin as a wire, and beside it there is only the mat.</summary>
    [Fact]
    public void ADragThatBeginsBesideAThinPartThatIsAskedForBringsIt() => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("tealtv", 552, 981);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var aerial = level.byId["aerial"];
        level.Refusals.Guide([aerial], named: true);
        Rig.Seconds(3);
        var shown = level.StageRectOf(Level.WorldBounds(aerial));
        var missed = Enumerable.Range(0, (int)shown.Height).Select(step => new Vector2(shown.Min.X, shown.Min.Y + step))
            .SelectMany(static left => Enumerable.Range(0, 200).Select(step => left + new Vector2(step, 0)))
            .First(at => Beside(at, 24) && !Beside(at, 16));
        MouseTests.Drag(missed, new Vector2(-118, -54));
        Rig.Seconds(1);
        Assert.False(aerial.inDevice);

        bool Beside(Vector2 at, int within) =>
            Enumerable.Range(-within, 2 * within).All(aside => level.Picking.PickPart(at + new Vector2(aside, 0)) is null or { Id: "aerial" })
            && Enumerable.Range(-within, 2 * within).Any(aside => level.Picking.PickPart(at + new Vector2(aside, 0)) == aerial);
    });

    /// <summary>The camera has just turned to its screws. Who takes hold of the cells doesn't mean the screw that was there before.</summary>
    [Fact]
    public void WhatHasBeenSeenIsMeantBeforeAScrewThatWasThere() => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("instantcamera", 552, 981);
        level.TakeOut("lensfront", "flash", "door", "lens", "print", "film", "picture", "s1");
        var (cells, screw) = (level.byId["cells"], level.byId["s0"]);
        level.View.AutoTurnToFace(screw, 0.5f).Play();
        Rig.Seconds(2);
        MouseTests.Drag(BareMat, new Vector2(65, -113));
        Rig.Seconds(0.5f);
        var onScrews = Enumerable.Range(0, 100 * 100).Select(static i => 5 * new Vector2(i % 100, i / 100 + 50)).Where(OnScrew).ToList();
        level.View.AutoTurnToFace(screw, 0.5f).Play();
        Rig.Seconds(1);
        var at = onScrews.First(at => level.Picking.PickPart(at) == cells && !OnScrew(at));
        MouseTests.Drag(at, new Vector2(-130, 17));
        Rig.Seconds(1);
        Assert.False(cells.inDevice);

        bool OnScrew(Vector2 at) => level.Picking.ScrewAt(at.X, at.Y, level.Order.CanRemove) != null;
    });
}
