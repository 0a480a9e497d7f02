/*
 * Plays fingers, wheel and right button against small bench devices and checks how the view
 * answers: turning, flinging, snapping, zooming and flipping. Press starts a touch that can be
 * moved, rested and lifted in a chain, and several may be down at once. How long a finger rests
 * before it lifts matters, because a quick release flings the device. Expected angles follow from
 * 0.0105 radians of turn for each unit of swipe.
 */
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
        // The rest of 0.4 seconds before lifting lets the swipe's speed die away, so that nothing
        // is flung and the angle is the swipe's alone.
        Press(BareMat).By(dx, dy).Rest(0.4).Up();
        Rig.Seconds(1);

        // 60 times 0.0105 is 0.63 radians, about 36.1 degrees.
        Assert.Equal(60 * 0.0105f * Maths.RadToDeg, Maths.Angle(Quaternion.Identity, level.device.LocalRotation), 0.5f);
        // The two screws' summed places must have moved along with the finger; a device turning
        // the wrong way would make the product negative.
        Assert.True(Vector2.Dot(level.At("s1") + level.At("s2") - before, new Vector2(dx, dy)) > 0);
    });

    [Fact]
    public void AQuickReleaseFlingsAndATouchStopsIt() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // Lifted without a rest, so the device spins on. Half a second later it still turns, with
        // no part of the swipe left to be worked off.
        Press(BareMat).By(90, 0).Up();
        Rig.Seconds(0.5);
        Assert.True(level.View.spin.X > 18 && level.View.rotPending == Vector2.Zero);

        // This finger stays down and doesn't move: the touch alone has to stop the spin.
        Press(BareMat);
        var stopped = level.device.LocalRotation;
        Rig.Seconds(0.3);
        Near.Equal(stopped, level.device.LocalRotation);
    });

    /// <summary>
    /// A swipe of 13 turns by 0.1365 radians, 7.8 degrees, and goes back to square. One of 17 turns
    /// by 10.2 degrees and stays.
    /// </summary>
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
        // Without its screws the lid is free, so a press that took parts would take it.
        level.TakeOut("s1", "s2");
        var lid = level.world.ToScreen(level.At("lid"));
        Input.ReportMouseMove(lid);
        Input.ReportMouseButton(MouseButton.Right, pressed: true);
        Rig.Frames();
        Input.ReportMouseMove(lid + new Vector2(50, 0));
        Rig.Seconds(1.5);
        Input.ReportMouseButton(MouseButton.Right, pressed: false);
        Rig.Seconds(1);

        // 50 times 0.0105 is 0.525 radians, 30.1 degrees.
        Assert.Equal(30, Maths.Angle(Quaternion.Identity, level.device.LocalRotation), 1f);
        Assert.Equal((true, false, 0), (level.byId["lid"].inDevice, level.Hands.HandsBusy, Watchdog.WatchdogFires));
    });

    /// <summary>
    /// With the fingers held at double spread the zoom is within its limits and stays at 1.741. At
    /// four times it stretches to 2.558 and springs back to 2.4, at 0.4 times it gives way to 0.645
    /// and returns to 0.7. The zoom lesson's job settles at 1.18.
    /// </summary>
    [Theory]
    [InlineData(0, 2, 1.741f, 1.741f)]
    [InlineData(0, 4, 2.558f, 2.4f)]
    [InlineData(0, 0.4f, 0.645f, 0.7f)]
    [InlineData(View.ZoomLessonAt, 1.66f, 1.26f, 1.18f)]
    public void APinchZoomsOnARubberBand(int job, float spread, float pinched, float released) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        var (left, right) = (Press(BareMat), Press(BareMat + new Vector2(100, 0)));
        // The fingers start 100 apart, so the factor is the ratio of the new distance to the old.
        right.To(BareMat + new Vector2(100 * spread, 0));
        Assert.Equal(pinched, level.View.Zoom, 0.002f);

        // The finger that stays behind moves on by 80, which must not count as a swipe: the device
        // ends unturned.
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

        // The first finger holds a swatch of the dock. The other travels 400 on the mat, which
        // would change the zoom if the two counted as a pair.
        var onDock = Press(Dock.ui!.SwatchCentre(0)!.Value);
        var onMat = Press(BareMat).By(0, -400);
        onDock.Up();
        onMat.Up();
        Rig.Seconds(1);
        Assert.Equal((before, false), (level.View.Zoom, level.Hands.Pinching));
    });

    /// <summary>
    /// One notch in gives 1.1445, while nine either way end at 2.4 and 0.7, the same limits to
    /// which a pinch springs back.
    /// </summary>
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

    [Fact]
    public void ADoubleTapTurnsAFlatDeviceOverAndBackAndShakesNothing() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        // The device starts a little askew, and each flip must leave it square: upside down first,
        // then upright, facing forward both times.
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

    /// <summary>
    /// The first case passes with a pause of 0.25 seconds and 30 between the taps. The others each
    /// break one rule: a pause of 0.35, a distance of 40, a second press of 0.4 seconds.
    /// </summary>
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
        // A single frame now lasts longer than the pause of 0.35 seconds that is too long for a
        // double tap, so the taps' own times must decide.
        Clock.FixedStep = 0.4f;
        DoubleTap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(2);
        Assert.True(level.device.Up.Y < -0.9f);
        Assert.Equal(0, level.stats.mistakes);
    });

    [Theory]
    [InlineData(false, "lid,s1,s2")]
    [InlineData(true, "s1,s2")]
    public void ADoubleTapTakesOnePartAtMostAndNoneWhileItIsTaught(bool taught, string takenOut) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.TakeOut("s1", "s2");
        // While the lesson is up both taps together turn the device and leave the lid in.
        // Otherwise the first takes the lid, and the second must not take the board as well.
        level.View.FlipLessonUp = taught;
        var lid = level.At("lid");
        DoubleTap(lid);
        Rig.Seconds(1.5);
        Assert.Equal((takenOut, taught), (level.parts.Where(part => !part.inDevice).Ids(), level.View.FlipAt > 0));
        if (!taught)
            return;

        // The flip is undone by hand so that the lid lies under the same point again. A single tap
        // must still take it out during the lesson, after the wait for a second one.
        level.device.LocalRotation = level.View.startQuat;
        Tap(lid);
        Rig.Seconds(2);
        Assert.False(level.byId["lid"].inDevice);
    });

    [Fact]
    public void InItsLessonTheFlipShowsTheSideWithTheScrews() => Rig.Run(() =>
    {
        // The screws now point backwards instead of up, so a plain turn upside down wouldn't show
        // them. The flip has to bring their side to the top.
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

        // The board gets a copy of the lid's spot, raised by the lid's height, and so lies on it.
        // The lid must then stay as the first flip left it.
        board.spot = lid.spot!.Clone();
        board.spot.y += lid.spot.h;
        level.Moves.FlipOnMat(lid).Play();
        Near.Equal(-up, lid.obj.Up);
    });

    [Fact]
    public void ASecondFingerTurnsThePartThatIsBeingScrubbedAndADoubleTapTurnsItOver() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Rig.Seconds(0.5);
        var (holder, tool) = (level.Queries.BenchTransform, level.Cleaning.Tools.RigOf("brush")!.outer);
        var before = holder.Rotation;

        // The first finger holds the tool and scrubs. The second turns the part by 50 times 0.0105
        // radians, about 30 degrees, and the two must not be taken for a pinch.
        var scrubbing = Press(level.world.Project(tool.Position)).By(20, 0);
        var turning = Press(BareMat).By(50, 0).Rest(0.4);
        Assert.True(level.Hands.Scrubbing && !level.Hands.Pinching);
        Assert.Equal(30, Maths.Angle(before, holder.Rotation), 1f);
        scrubbing.Up();
        Rig.Seconds(0.5);
        // The tool is let go and grasped again while the turning finger is still down, so now it
        // is the later touch that must get the tool.
        scrubbing = Press(level.world.Project(tool.Position));
        Assert.True(level.Hands.toolHeld && !level.Hands.Pinching);
        scrubbing.Up();
        turning.Up();

        before = holder.Rotation;
        level.RepairBench.FlipBenchPart();
        level.Still();
        Assert.Equal(180, Maths.Angle(before, holder.Rotation), 1f);
        var lid = level.byId["lid"];
        Assert.True(level.Cleaning.Turning.StandsUpright(lid, lid.obj.DirectionToLocal(level.ToCamera(lid.obj.Position))));
    });

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void LeftAloneTheFirstJobInvitesAndTheOthersSwingAboutTheViewThatWasLeft(int job, bool swings) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        var (screw, lid) = (level.byId["s1"], level.byId["lid"]);
        // By now the first job's screw has risen by more than 0.05, as an invitation, and the
        // other job's hasn't. The lid stays put in both, and 2.8 seconds later the screw is
        // exactly home again.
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
        // The widest swing over six pauses of seven seconds must lie between 2 and 5 degrees, and
        // in the first job the device must not turn at all.
        Assert.InRange(farthest, swings ? 2 : 0, swings ? 5 : 0);
    });
}
