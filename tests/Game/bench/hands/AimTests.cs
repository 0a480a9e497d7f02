using static GameTests.Touches;

namespace GameTests;

/// <summary>What the device does by itself never spoils a hand's aim.</summary>
public class AimTests
{
    static readonly Action<DeviceData> WithPlateBelow =
        record => record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(5, 0.4f, 4), Vector3.Down));

    /// <summary>All but the plate is in, and that goes in from the side that doesn't show.</summary>
    static Level PlateIsNext()
    {
        var level = HandlingTests.ReadyToRebuild(3, WithPlateBelow);
        foreach (string id in (string[])["board", "lid", "s1", "s2"])
            level.Moves.Install(level.byId[id]).Play();
        return level;
    }

    static void MoveMouse(double seconds)
    {
        for (int step = 0; step < 20 * seconds; step++)
        {
            Input.ReportMouseMove(BenchGame.Instance!.World.ToScreen(new Vector2(100 + 5 * step, 400)));
            Rig.Seconds(0.05);
        }
    }

    [Fact]
    public void TheDeviceTurnsToTheNextSeatAsSoonAsTheMouseRests() => Rig.Run(() =>
    {
        var level = PlateIsNext();
        var before = level.device.LocalRotation;
        MoveMouse(seconds: 2);
        Near.Equal(before, level.device.LocalRotation);
        Rig.Seconds(1.1);
        Assert.True(level.Sight.SeatFaces(level.byId["plate"]));
    });

    /// <summary>Whoever stops on the way with a part is looking for its place.</summary>
    [Fact]
    public void UnderACarriedPartItTurnsOnlyWhenTheHandStops() => Rig.Run(() =>
    {
        var level = PlateIsNext();
        var before = level.device.LocalRotation;
        var finger = Press(level.At("plate")).By(0, -30).By(-60, 20, frames: 60);
        Near.Equal(before, level.device.LocalRotation);
        finger.Rest(1.2);
        Assert.True(level.Sight.SeatFaces(level.byId["plate"]));
    });

    /// <summary>The device turns its underside to the player, who has already seen the lid and clicks where it was.</summary>
    [Theory]
    [InlineData(0.3)]
    [InlineData(0.75)]
    public void AClickWhileTheDeviceTurnsTakesWhatThePlayerAimedAt(double after) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, WithPlateBelow);
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        var aim = level.At("lid") + new Vector2(60, 0);
        _ = level.View.TurnOutToCam(Vector3.Down, 0.6f, enough: 0.9f);
        Rig.Seconds(after);
        Tap(aim);
        level.Still();
        Assert.Equal((false, true), (level.byId["lid"].inDevice, level.byId["plate"].inDevice));
    });

    [Fact]
    public void AClickWhileTheDeviceTurnsOnWhatComesLaterIsAnswered() => Rig.Run(() =>
    {
        var level = TestBench.Open(Taps.LastScrewTipJob + 1, WithPlateBelow);
        Rig.Seconds(0.6);
        var aim = level.At("lid");
        _ = level.View.TurnOutToCam(Vector3.Right, 0.6f, enough: 0.9f);
        Rig.Seconds(0.3);
        Tap(aim);
        Rig.Seconds(1);
        Assert.Equal("Screws first", level.hud.headline.Words);
    });

    /// <summary>A second later the player may have seen what shows now: only a press that finds nothing there means the lid.</summary>
    [Theory]
    [InlineData(60, "lid")]
    [InlineData(0, "plate")]
    public void ALateClickMeansWhatStoodThereOnlyIfNothingElseDoes(float beside, string taken) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record => record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(1.5f, 0.4f, 1.5f), Vector3.Down)));
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        var aim = level.At("lid") + new Vector2(beside, 0);
        _ = level.View.TurnOutToCam(Vector3.Down, 0.6f, enough: 0.9f);
        Rig.Seconds(1.3);
        MouseTests.Drag(aim, Vector2.Zero);
        level.Still();
        Assert.Equal(("s1,s2," + taken).Split(',').Order(), level.parts.Where(part => !part.inDevice).Select(part => part.Id).Order());
    });

    [Fact]
    public void AFlatBaseThatWasLeftEdgeOnShowsItsFaceForTheRebuild() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        var flat = level.View.startQuat;
        level.device.LocalRotation = Maths.AngleAxis(85, level.world.cam.Node.Right) * flat;
        level.Mended();
        Rig.Seconds(1.5);
        Assert.Equal(0, Maths.Angle(flat, level.device.LocalRotation), 1f);
    });

    static Level Toaster() => FinaleBench.Open("toaster2", withDesk: true);

    /// <summary>The screws are on the underside, and the tray shows only its handle.</summary>
    [Fact]
    public void TheDeviceDoesNotTurnToOtherWorkWhileSomethingComesOffOnTheSideThatShows() => Rig.Run(540, 960, () =>
    {
        var level = Toaster();
        MoveMouse(seconds: 0.1);
        level.TakeOut("top", "lever", "knob");
        var before = level.device.LocalRotation;
        Rig.Seconds(8);
        Assert.InRange(Maths.Angle(before, level.device.LocalRotation), 0, 8);
        level.TakeOut("crumb", "cord");
        Tap(BareMat);
        Rig.Seconds(8);
        Assert.True(level.Sight.FacesCamera(level.Hints.HintPart()!));
    });

    /// <summary>Only the cord is left, and that is under the base. Whoever has turned the device since is given time to look.</summary>
    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 5)]
    public void TheDeviceTurnsToTheLastPartWhenNothingElseShowsThatComesOut(bool turnedByHand, float after) => Rig.Run(540, 960, () =>
    {
        var level = Toaster();
        level.Hints.onDriverTip = level.Hints.PointOut;
        MoveMouse(seconds: 0.1);
        level.TakeOut("top", "lever", "knob", "crumb", "s0", "s1", "s2", "s3", "shell", "heater", "carriage", "timer", "magnet", "cage");
        var cord = level.byId["cord"];
        if (turnedByHand)
            MouseTests.Drag(new(440, 350), new(-60, 0));
        Rig.Seconds(after - 1.5);
        Assert.Equal((false, null), (level.Refusals.EasyToFind(cord), level.Hints.idleHinted));
        Rig.Seconds(1.8);
        Assert.Equal((true, cord), (level.Refusals.EasyToFind(cord), level.Hints.idleHinted));
    });

    /// <summary>Through the hole for the screen shows nothing but the frame's clear pane.</summary>
    [Fact]
    public void TheBrickGameTurnsToItsLastPartThatOnlyItsPaneBetrays() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        level.Script.TurnedByPlayer();
        MoveMouse(seconds: 0.1);
        var frame = level.byId["glass"];
        level.View.FlipNext(null);
        Rig.Seconds(0.8);
        level.TakeOut([.. level.parts.Where(part => part != frame && part.Id != "front").OrderBy(static part => !part.screw).Select(static part => part.Id)]);
        Tap(BareMat);
        Assert.False(level.Sight.FacesCamera(frame));
        Rig.Seconds(5);
        Assert.True(level.Sight.FacesCamera(frame));
    });

    /// <summary>Three screws under the base come out next as well, but there the lamp would have to stand on its head.</summary>
    [Fact]
    public void TheLampTurnsRoundToItsNutAndStaysUpright() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("oldlamp", withDesk: true);
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.Script.TurnedByPlayer();
        var up = level.world.cam.Node.Up;
        var top = level.device.DirectionToLocal(up);
        MoveMouse(seconds: 0.1);
        level.TakeOut("bulb", "ring", "s0", "cord", "shade");
        Rig.Seconds(2);
        Assert.Equal(("t0", true), (level.Hints.idleHinted?.Id, level.Sight.FacesCamera(level.byId["t0"])));
        Assert.Equal(1, Vector3.Dot(up, level.device.DirectionToWorld(top)), 0.1f);
    });

    /// <summary>It is free at last, and the lamp turns to show it. From behind, and on the way, only its edge can be seen.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(30, false)]
    [InlineData(75, false)]
    [InlineData(75, true)]
    public void WhatTheDeviceTurnsToComesFromWhereverItIsSeenOnTheWay(float turned, bool drags) => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("oldlamp", 552, 981);
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.Script.TurnedByPlayer();
        level.TakeOut("bulb", "ring", "shade", "s0", "cord");
        Rig.Seconds(3);
        var nut = level.byId["wing"];
        level.Refusals.TryRemove(nut);
        Rig.Seconds(3);
        MouseTests.Drag(level.At("t0"), Vector2.Zero);
        Rig.Seconds(4);
        var before = level.device.LocalRotation;
        MouseTests.Drag(level.At("head"), Vector2.Zero);
        Rig.Until(() => Maths.Angle(before, level.device.LocalRotation) > turned);

        var shown = level.StageRectOf(Level.WorldBounds(nut));
        var edge = Enumerable.Range(0, 100 * 100).Select(i => shown.Min + shown.Size * new Vector2(i / 100, i % 100) / 100)
            .First(at => level.Picking.PickPart(at) == nut);
        MouseTests.Drag(edge, drags ? new Vector2(-90, 30) : Vector2.Zero);
        Rig.Seconds(2.5);
        Assert.False(nut.inDevice);
    });

    /// <summary>While the screw still flies: later, a hand would reach for the underside that the screws held.</summary>
    [Fact]
    public void AfterTheLastScrewUnderneathTheTelephoneStandsUpAtOnce() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("yellowphone", withDesk: true);
        MoveMouse(seconds: 0.1);
        level.View.FlipNext(null);
        Rig.Seconds(1);
        var screws = level.parts.FindAll(part => part.screw && level.Sight.FacesCamera(part));
        Assert.Equal(4, screws.Count);
        foreach (var screw in screws)
        {
            Assert.False(level.Refusals.EasyToFind(Next()));
            level.Unscrewing.ComeOut(screw, withTool: false);
            Rig.Until(() => !screw.inDevice && !screw.busy);
        }
        Rig.Seconds(0.6);
        Assert.True(level.Refusals.EasyToFind(Next()));

        Part Next() => level.parts.Find(part => part is { screw: false, inDevice: true } && level.Order.CanRemove(part))!;
    });

    /// <summary>The toaster has turned its front to the player, who takes the knob to where its dial was seen from above.</summary>
    [Fact]
    public void APartGoesInWhereItsSeatWasBeforeTheDeviceTurned() => Rig.Run(540, 960, () =>
    {
        var level = Toaster();
        level.Mended();
        while (level.Hints.HintPart() is { inDevice: false } next && next.Id is not ("lever" or "knob"))
            level.Moves.Install(next).Play();
        var knob = level.byId["knob"];
        _ = level.View.TurnOutToCam(level.byId["top"].outDir, 0.5f, enough: 0.99f);
        MoveMouse(seconds: 1);
        var dial = level.world.Project(level.SeatCentre(knob));
        level.Moves.Install(level.byId["lever"]).Play();
        Rig.Seconds(3);
        Assert.True(level.Sight.FitFacing(knob));

        var finger = Press(level.At("knob")).To(dial + new Vector2(80, 80 + Carrying.LIFT_PX), frames: 30);
        Assert.Equal((knob, false), (level.Carrying.dragging, level.Carrying.DragNearNow));
        finger.Up();
        Assert.True(knob.inDevice);
    });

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
