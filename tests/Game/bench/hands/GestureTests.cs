using static GameTests.Touches;

namespace GameTests;

/// <summary>Turning, flinging, zooming and flipping.</summary>
public class GestureTests
{
    [Theory]
    [InlineData(60, 0)]
    [InlineData(0, -60)]
    public void TheNearSideFollowsASwipe(float dx, float dy) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var before = level.At("s1") + level.At("s2");
        Press(BareMat).By(dx, dy).Rest(0.4).Up();
        Rig.Seconds(1);

        Assert.Equal(60 * 0.0105f * Maths.RadToDeg, Maths.Angle(Quaternion.Identity, level.device.LocalRotation), 0.5f);
        Assert.True(Vector2.Dot(level.At("s1") + level.At("s2") - before, new Vector2(dx, dy)) > 0);
    });

    [Fact]
    public void AQuickReleaseFlingsAndATouchStopsIt() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Press(BareMat).By(90, 0).Up();
        Rig.Seconds(0.5);
        Assert.True(level.View.spin.X > 18 && level.View.rotPending == Vector2.Zero);

        Press(BareMat);
        var stopped = level.device.LocalRotation;
        Rig.Seconds(0.3);
        Near.Equal(stopped, level.device.LocalRotation);
    });

    [Theory]
    [InlineData(13, true)]
    [InlineData(17, false)]
    public void AViewWithinNineDegreesSnapsSquare(float swipe, bool snaps) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Press(BareMat).By(swipe, 0).Rest(0.3).Up();
        Rig.Seconds(1);
        Assert.Equal(snaps, Maths.Angle(Quaternion.Identity, level.device.LocalRotation) < 0.1f);
    });

    [Fact]
    public void TheRightButtonTurnsFromAnywhereAndTakesNothing() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        level.TakeOut("s1", "s2");
        var lid = level.world.ToScreen(level.At("lid"));
        Input.ReportMouseMove(lid);
        Input.ReportMouseButton(MouseButton.Right, pressed: true);
        Rig.Frames();
        Input.ReportMouseMove(lid + new Vector2(50, 0));
        Rig.Seconds(1.5);
        Input.ReportMouseButton(MouseButton.Right, pressed: false);
        Rig.Seconds(1);

        Assert.Equal(30, Maths.Angle(Quaternion.Identity, level.device.LocalRotation), 1f);
        Assert.Equal((true, false, 0), (level.byId["lid"].inDevice, level.Hands.HandsBusy, Watchdog.WatchdogFires));
    });

    [Theory]
    [InlineData(0, 2, 1.741f, 1.741f)]
    [InlineData(0, 4, 2.558f, 2.4f)]
    [InlineData(0, 0.4f, 0.645f, 0.7f)]
    [InlineData(View.ZoomLessonAt, 1.66f, 1.26f, 1.18f)]
    public void APinchZoomsOnARubberBand(int job, float spread, float pinched, float released) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        var (left, right) = (Press(BareMat), Press(BareMat + new Vector2(100, 0)));
        right.To(BareMat + new Vector2(100 * spread, 0));
        Assert.Equal(pinched, level.View.Zoom, 0.002f);

        right.Up();
        left.By(0, -80).Up();
        Rig.Seconds(2);
        Assert.Equal(released * level.View.baseScale, level.device.LocalScale.X, 0.002f);
        Assert.False(level.View.zoomAnim || level.View.FirstZoom);
        Near.Equal(Quaternion.Identity, level.device.LocalRotation);
    });

    [Fact]
    public void AFingerOnTheDockIsNotOneOfTwoThatPinch() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        float before = level.View.Zoom;

        var onDock = Press(Dock.ui!.SwatchCentre(0)!.Value);
        var onMat = Press(BareMat).By(0, -400);
        onDock.Up();
        onMat.Up();
        Rig.Seconds(1);
        Assert.Equal((before, false), (level.View.Zoom, level.Hands.Pinching));
    });

    [Theory]
    [InlineData(1, 1.1445f)]
    [InlineData(9, 2.4f)]
    [InlineData(-9, 0.7f)]
    public void TheWheelZoomsWithinItsLimits(float notches, float zoom) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Input.ReportWheel(notches);
        Rig.Seconds(2);
        Assert.Equal(zoom * level.View.baseScale, level.device.LocalScale.X, 0.002f);
    });

    [Theory]
    [InlineData(0, 0, 90)]
    [InlineData(0, 0, 140)]
    [InlineData(-60, 40, 60)]
    public void ADoubleTapSetsADeviceUprightThatLiesAskew(float x, float y, float z) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var (toCamera, up) = (level.ToCamera(level.device.Position), level.world.cam.Node.Up);
        level.device.LocalRotation = Maths.AngleAxis(z, toCamera) * Maths.Euler(x, y, 0) * level.View.startQuat;
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1);
        var top = new[] { Vector3.Right, Vector3.Left, Vector3.Up, Vector3.Down, Vector3.Forward, Vector3.Back }
            .MaxBy(axis => Vector3.Dot(level.View.startQuat * axis, up));
        Assert.InRange(Vector3.Dot(level.device.LocalRotation * top, up), 0.85f, 1);
    });

    [Fact]
    public void ADoubleTapTurnsAFlatDeviceOverAndBackAndShakesNothing() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.device.LocalRotation = Maths.Euler(12, 0, -15);
        foreach (var up in new[] { Vector3.Down, Vector3.Up })
        {
            DoubleTap(level.Hints.DeviceScreenCentre());
            Rig.Seconds(0.6);
            Near.Equal(up, level.device.Up);
            Near.Equal(Vector3.Forward, level.device.Forward);
        }
        Assert.Equal(0, level.stats.mistakes);
    });

    /// <summary>Standing, it is turned over at the first double tap, however crooked, and the same two sides take turns.</summary>
    [Fact]
    public void ADoubleTapShowsTheBackThenTheFrontAgainAlsoOfACrookedDevice() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record => record.Part("lid").box!.max![1] = 7);
        var toCamera = level.ToCamera(level.device.Position);
        foreach (float up in new[] { -1f, 1, -1 })
        {
            level.device.LocalRotation = Maths.AngleAxis(30, toCamera) * Maths.Euler(0, 0, 20) * level.device.LocalRotation;
            DoubleTap(level.Hints.DeviceScreenCentre());
            Rig.Seconds(1);
            Assert.Equal(up, level.device.Up.Y, 0.1f);
        }
    });

    /// <summary>The battery tray comes out of the side on which the camera stands.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(80)]
    public void FromBelowADeviceLiesAsBroadAsItStood(float askew) => Rig.Run(() =>
    {
        var level = MatBench.Open("y2kdigicam", 475, 844);
        level.TakeOut("sole");
        level.device.LocalRotation = Maths.AngleAxis(askew, level.ToCamera(level.device.Position)) * level.View.startQuat;
        level.View.FlipNext(level.byId["cells"].outDir);
        Rig.Seconds(1);
        var shown = level.StageRectOf(level.SeatedBounds(flyingToo: true));
        Assert.Equal((true, true), (level.Sight.FacesCamera(level.byId["cells"]), shown.Width > 1.5f * shown.Height));
    });

    /// <summary>On its head, on its side or aslant: two taps always bring it back to the same few upright views.</summary>
    [Theory]
    [InlineData("yellowphone", false)]
    [InlineData("oldlamp", true)]
    public void ADoubleTapLeavesTheDeviceUprightWhateverItWasBefore(string key, bool hasBack) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, 475, 844);
        var up = level.world.cam.Node.Up;
        foreach (var turn in (Vector3[])[default, new(-60, 30, 0), new(0, 130, 0), new(100, 0, 40), new(20, 60, 90)])
        {
            level.device.LocalRotation = Maths.Euler(turn.X, turn.Y, turn.Z) * level.View.startQuat;
            for (int flip = 0; flip < 2; flip++)
            {
                level.View.FlipNext(null);
                Rig.Seconds(0.6);
                bool fromBelow = Vector3.Dot(level.device.Rotation * Vector3.Down, level.ToCamera(level.device.Position)) > 0.7f;
                Assert.False(fromBelow && hasBack);
                Assert.InRange(Vector3.Dot(level.device.Rotation * (fromBelow ? Vector3.Forward : Vector3.Up + Vector3.Back), up), 0.7f, 2);
            }
        }
    });

    /// <summary>The handset goes in on the side that shows, but the screws wait underneath; and after them it isn't painted on its head.</summary>
    [Fact]
    public void TwoTapsShowTheHolesThatWaitAndTheTelephoneIsPaintedUpright() => Rig.Run(() =>
    {
        var level = MatBench.Open("yellowphone", 475, 844).TornDown();
        level.Mended();
        string[] screws = ["s0", "s1", "s2", "s3"];
        while (level.Hints.FindHintPart() is { inDevice: false } next && next.Id != "handset" && !screws.Contains(next.Id))
        {
            level.Moves.Install(next).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        level.device.LocalRotation = level.View.startQuat;
        level.View.FlipNext(null);
        Rig.Seconds(1);
        Assert.All(screws, screw => Assert.True(level.Marks.Ghosts.HoleInView(level.byId[screw])));

        foreach (string last in (string[])[.. screws, "handset"])
        {
            level.Moves.Fit(level.byId[last]).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        Rig.Until(() => level.phase == Phase.Style);
        Rig.Seconds(2);
        Assert.InRange(Vector3.Dot(level.device.Rotation * Vector3.Back, level.world.cam.Node.Up), 0.8f, 1.001f);
    });

    /// <summary>
    /// Only the screws underneath can come out, and the telephone lies on its side, or nearly on its head; or it was turned by hand, while the
    /// lesson shows the two taps.
    /// </summary>
    [Theory]
    [InlineData(80, 0, false)]
    [InlineData(-150, 0, false)]
    [InlineData(0, 170, true)]
    public void TwoTapsShowADeviceThatLiesFromWhereWorkWaits(float askew, float dragged, bool lesson) => Rig.Run(() =>
    {
        var level = MatBench.Open("yellowphone", 475, 844);
        level.TakeOut("handset", "cord", "wheel", "dial");
        level.device.LocalRotation = Maths.AngleAxis(askew, level.ToCamera(level.device.Position)) * level.View.startQuat;
        level.View.RotateBy(dragged, 0);
        level.View.FlipLessonUp = lesson;
        level.View.FlipNext(null);
        Rig.Seconds(1);
        Assert.All((string[])["s0", "s1", "s2", "s3"], screw => Assert.True(level.Sight.HeadInView(level.byId[screw])));
    });

    [Fact]
    public void WhatTheGameTurnsEndsUprightAndADoubleTapSoonAfterDoesNotUndoIt() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var (toCamera, start) = (level.ToCamera(level.device.Position), level.View.startQuat);
        level.device.LocalRotation = Maths.AngleAxis(170, toCamera) * Maths.Euler(0, 0, 180) * start;
        _ = level.View.TurnToHole(level.byId["s1"], 0.6f);
        foreach (double pause in new[] { 0.2, 0.2 })
        {
            Rig.Seconds(pause);
            DoubleTap(level.Hints.DeviceScreenCentre());
        }
        Rig.Seconds(1);
        var turned = level.device.LocalRotation * start.Inverted;
        var up = level.world.cam.Node.Up;
        Assert.InRange(Vector3.Dot(turned * Vector3.Up, toCamera), 0.85f, 1.001f);
        Assert.InRange(Vector3.Dot(turned * up, up), 0.85f, 1.001f);
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1);
        Assert.True(level.View.FlipAt > 0);
    });

    /// <summary>
    /// All but its screws is back in the camera, and it turns its back to the player for them. Two clicks turn over what the player saw, be it
    /// before that turn, on its way or right after it, and so it stays.
    /// </summary>
    [Theory]
    [InlineData(0.1, -1)]
    [InlineData(0.5, -1)]
    [InlineData(0.9, 1)]
    [InlineData(1.1, 1)]
    public void TwoClicksShowTheOtherSideWhateverTheGameHasJustBegun(double after, float up) => Rig.Run(552, 981, () =>
    {
        var level = MatBench.Open("y2kdigicam", 552, 981).TornDown();
        level.Mended();
        while (level.Hints.FindHintPart() is { screw: false, inDevice: false } next)
            level.Moves.Fit(next).Play();
        Rig.Seconds(after);
        for (int click = 0; click < 2; click++, Rig.Seconds(0.08))
            MouseTests.Drag(level.Hints.DeviceScreenCentre(), Vector2.Zero, steps: 1);
        foreach (double later in (double[])[1, 9])
        {
            Rig.Seconds(later);
            Assert.InRange(up * Vector3.Dot(level.device.Up, level.ToCamera(level.device.Position)), 0.8f, 1.001f);
        }
    });

    [Fact]
    public void APartThatIsGrabbedWhileTheGameTurnsTheDeviceComesAndTheTurnStops() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.TakeOut("s1", "s2");
        level.device.LocalRotation = Maths.Euler(50, 0, 0);
        _ = level.View.TurnToHole(level.byId["lid"], 1.5f);
        Rig.Seconds(0.4);
        var finger = Press(level.At("lid")).By(0, 40);
        Assert.Equal(level.byId["lid"], level.Carrying.dragging);
        var stopped = level.device.LocalRotation;
        finger.Rest(1.5);
        Near.Equal(stopped, level.device.LocalRotation);
        finger.Up();
    });

    [Fact]
    public void TheRebuildBeginsUprightAndTurnsToAHiddenHoleWhenTheHandRests() => Rig.Run(() =>
    {
        var level = TestBench.Open(2).TornDown();
        var (toCamera, start) = (level.ToCamera(level.device.Position), level.View.startQuat);
        level.device.LocalRotation = Maths.AngleAxis(180, toCamera) * start;
        level.Mended();
        Rig.Seconds(1.5);
        Assert.InRange(Maths.Angle(start, level.device.LocalRotation), 0, 25);

        foreach (string id in (string[])["board", "lid", "s1"])
            level.Moves.Install(level.byId[id]).Play();
        Tap(BareMat);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Assert.False(level.Marks.Ghosts.HoleInView(level.byId["s2"]));
        Rig.Seconds(7);
        Assert.True(level.Marks.Ghosts.HoleInView(level.byId["s2"]));
    });

    [Theory]
    [InlineData(0.05, 0.25, 30, true)]
    [InlineData(0.05, 0.35, 0, false)]
    [InlineData(0.05, 0.05, 40, false)]
    [InlineData(0.4, 0.05, 0, false)]
    public void TwoTapsMustBeShortQuickAndClose(double pressed, double pause, float apart, bool flips) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        Tap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(pause);
        Press(level.Hints.DeviceScreenCentre() + new Vector2(apart, 0)).Rest(pressed).Up();
        Assert.Equal(flips, level.View.FlipAt > 0);
    });

    /// <summary>At two or three pictures a second the frames alone say little about the pauses.</summary>
    [Fact]
    public void TwoTapsTurnTheDeviceOverInSlowFramesToo() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        Clock.FixedStep = 0.4f;
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(2);
        Assert.True(level.device.Up.Y < -0.9f);
        Assert.Equal(0, level.stats.mistakes);
    });

    [Fact]
    public void InTheRebuildADoubleTapShowsTheSideOfTheWorkOrElseTheOtherAndWaitsForWhatMoves() => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3);
        _ = level.Moves.Install(level.byId["board"]);
        Rig.Frames();
        Assert.False(level.Taps.CanFlip);
        foreach (var up in new[] { Vector3.Down, Vector3.Up })
        {
            DoubleTap(level.Hints.DeviceScreenCentre());
            Rig.Seconds(3);
            Near.Equal(up, level.device.Up);
        }
        level.device.LocalRotation = Maths.Euler(0, 0, 90);
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1);
        Near.Equal(Vector3.Up, level.device.Up);
    });

    [Theory]
    [InlineData(false, "lid,s1,s2")]
    [InlineData(true, "s1,s2")]
    public void ADoubleTapTakesOnePartAtMostAndNoneWhileItIsTaught(bool taught, string takenOut) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.TakeOut("s1", "s2");
        level.View.FlipLessonUp = taught;
        var lid = level.At("lid");
        DoubleTap(lid);
        Rig.Seconds(1.5);
        Assert.Equal((takenOut, taught), (level.parts.Where(part => !part.inDevice).Ids(), level.View.FlipAt > 0));
        if (!taught)
            return;

        level.device.LocalRotation = level.View.startQuat;
        Tap(lid);
        Rig.Seconds(2);
        Assert.False(level.byId["lid"].inDevice);
    });

    [Fact]
    public void InItsLessonTheFlipShowsTheSideWithTheScrews() => Rig.Run(() =>
    {
        var level = TestBench.Open(View.FlipLessonAt, record =>
            record.parts.FindAll(part => part.screw).ForEach(screw => screw.outDir = [0, 0, -1]));
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(0.6);
        Near.Equal(Vector3.Up, level.device.Rotation * level.byId["s1"].outDir);
        Rig.ExpectLog("[flip] lesson double tap turns s1 to the player");
    });

    [Fact]
    public void APartOnTheMatFlipsWhereItLiesUnlessAnotherLiesOnIt() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record => record.game!.parts.RemoveAll(part => part.id == "lid")).TornDown();
        var (lid, board) = (level.byId["lid"], level.byId["board"]);
        var (up, middle) = (lid.obj.Up, level.PartCentre(lid));
        DoubleTap(level.At("lid"));
        level.Still();
        Near.Equal(-up, lid.obj.Up);
        Near.Equal(middle, level.PartCentre(lid), 0.01f);

        board.spot = lid.spot!.Clone();
        board.spot.y += lid.spot.h;
        level.Moves.FlipOnMat(lid).Play();
        Near.Equal(-up, lid.obj.Up);
    });

    [Fact]
    public void ADoubleTapJustBesideAPartTurnsWhatAGrabThereWouldTake() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        var (lid, beside) = (level.byId["lid"], level.At("lid"));
        while (level.Picking.PickPart(beside.X, beside.Y) == lid)
            beside.X++;
        Assert.Equal((null, lid), (level.Picking.PickPart(beside.X, beside.Y), level.Picking.MatGrabAt(beside.X, beside.Y)));
        var up = lid.obj.Up;
        DoubleTap(beside);
        level.Still();
        Near.Equal(-up, lid.obj.Up);
    });

    /// <summary>The game itself shows screws and lids from right above.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ADeviceSeenFromRightAboveOrBelowIsSpunByAPushToTheSideAndNeverTippedOver(int side) => Rig.Run(() =>
    {
        var level = MatBench.Open("gachapon", 475, 844);
        Rig.Seconds(0.5);
        var toCamera = level.ToCamera(level.device.Position);
        level.device.Rotation = Level.ThreeFromTo(side * level.device.Up, toCamera) * level.device.Rotation;
        var before = level.device.Rotation;
        level.View.RotateBy(120, 0);
        Assert.InRange(Maths.Angle(before, level.device.Rotation), 60, 90);
        Assert.InRange(Vector3.Dot(side * level.device.Up, toCamera), 0.99f, 1.01f);
        level.View.RotateBy(-120, 0);
        Assert.InRange(Maths.Angle(before, level.device.Rotation), 0, 1);
    });

    [Fact]
    public void ASecondFingerTurnsThePartThatIsBeingScrubbedAndADoubleTapTurnsItOver() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Rig.Seconds(0.5);
        var (holder, tool) = (level.Queries.BenchTransform, level.Cleaning.Tools.RigOf("brush")!.outer);
        var before = holder.Rotation;

        var scrubbing = Press(level.world.Project(tool.Position)).By(20, 0);
        var turning = Press(BareMat).By(50, 0).Rest(0.4);
        Assert.True(level.Hands.Scrubbing && !level.Hands.Pinching);
        Assert.Equal(30, Maths.Angle(before, holder.Rotation), 1f);
        scrubbing.Up();
        Rig.Seconds(0.5);
        scrubbing = Press(level.world.Project(tool.Position));
        Assert.True(level.Hands.toolHeld && !level.Hands.Pinching);
        scrubbing.Up();
        turning.Up();

        before = holder.Rotation;
        level.RepairBench.FlipBenchPart();
        level.Still();
        Assert.Equal(180, Maths.Angle(before, holder.Rotation), 1f);
    });

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void LeftAloneTheFirstJobInvitesAndTheOthersSwingAboutTheViewThatWasLeft(int job, bool swings) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        var (screw, lid) = (level.byId["s1"], level.byId["lid"]);
        Rig.Seconds(2.6);
        Assert.Equal((!swings, false), (screw.obj.LocalPosition.Y > screw.homePos.Y + 0.05f, lid.obj.LocalPosition != lid.homePos));
        Rig.Seconds(2.8);
        Assert.Equal(screw.homePos, screw.obj.LocalPosition);

        float farthest = 0;
        for (int pause = 0; pause < 6; pause++)
        {
            for (int step = 0; step < 70; step++)
            {
                Rig.Seconds(0.1);
                farthest = MathF.Max(farthest, Maths.Angle(Quaternion.Identity, level.device.LocalRotation));
            }
            // A touch that turns nothing doesn't move the view about which it swings.
            Tap(BareMat);
        }
        Assert.InRange(farthest, swings ? 2 : 0, swings ? 5 : 0);
    });
}
