/*
 * Checks when the device turns and how it then stands: by the player's drags, double taps and
 * double clicks, and by the game's own help. A scene sets the device's rotation directly, starts a
 * turn through View or simulated input, waits for it to end, and compares rotations or the face in
 * view. The box device is looked at from above, so InView reads its visible face as the local
 * direction that points up in the world. StyleBench and FinaleBench supply other devices, for
 * rules about painted things and hidden holes.
 */
using static GameTests.Touches;

namespace GameTests;

/// <summary>Who turns the device: the player, and the game only for whoever asks for help, or is shown the first rebuilds.</summary>
public class TurningTests
{
    /// <summary>The plate goes in from the side that doesn't show.</summary>
    internal static Level WithPlateBelow(int job) =>
        TestBench.Open(job, record => record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(5, 0.4f, 4), Vector3.Down)));

    [Fact]
    public void TheDeviceStaysAsThePlayerLeavesIt() => Rig.Run(() =>
    {
        // In degrees; the device may sway this much while parts go in and out, but it may not
        // turn.
        const float Swing = 4.5f;
        var level = WithPlateBelow(3);
        // A crooked pose that the game would hardly choose by itself, so any turn of its own shows
        // up.
        var left = level.device.LocalRotation = Maths.Euler(20, 30, 160);
        // A whole job in order: the plate, the screws, whatever else must come out, mending, and
        // then rebuilding. The device is never put back between steps, so small turns would add up
        // and be caught as well.
        foreach (var step in (Action[])
            [() => level.TakeOut("plate"), () => level.TakeOut("s1", "s2"), () => level.TornDown(), level.Mended, Install("board"), Install("lid"), Install("s1")])
        {
            step();
            // Long enough for a turn that comes late, after the step itself has ended.
            Rig.Seconds(8);
            Assert.InRange(Maths.Angle(left, level.device.LocalRotation), 0, Swing);
        }

        // Returns an action instead of installing at once, since the list is built before the
        // first step runs.
        Action Install(string id) => () => level.Moves.Install(level.byId[id]).Play();
    });

    /// <summary>
    /// Help of this kind ends between 2 and 3, so these cases hold both sides of the limit.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void InTheFirstJobsTheLineThatNamesAPartTurnsTheDeviceToItsSeat(int job, bool turns) => Rig.Run(() =>
    {
        Shop.ByHand().StartLevel(job);
        var level = Shop.Flow.Level!.TornDown();
        // Upside down, the board's seat faces away. This has to come before Mended, which brings
        // on the rebuild and with it the line that names the part.
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        level.Mended();
        // Puts the mouse over the mat, away from the device, so that it has no part in the turn.
        MouseTests.Move(Touches.BareMat);
        // Before the hand has fetched the part.
        Rig.Seconds(1);
        Assert.Equal(turns, level.Sight.SeatFaces(level.byId["board"]));
    });

    /// <summary>
    /// The hole of the lamp's last screw faces the player, and its shade lies before that: well before it, or close, as the lamp stands once its
    /// bulb is in.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AHoleThatIsHiddenIsTurnedIntoView(bool close) => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("oldlamp", withDesk: true).TornDown();
        level.Mended();
        // Fits everything that may go in except s0, asking again after each part because one part
        // can make room for the next.
        while (level.parts.Find(part => part.Id != "s0" && level.Order.CanInstall(part)) is { } next)
            level.Moves.Install(next).Play();
        level.Still();
        // Single throws unless exactly one part is left, which confirms that the loop above got
        // through. The rotation is kept as the base for the turns tried below.
        var (last, start) = (level.parts.Single(static part => !part.inDevice), level.device.Rotation);
        // The close case takes the pose that fitting the bulb leaves behind; the other searches
        // for a pose in which the hole is covered.
        if (close)
            level.View.TurnToHole(level.byId["bulb"], 0.6f).Play();
        else
            level.device.Rotation = Turns().First(IsHidden);
        level.Still();
        // The starting condition: a tap on the hole would hit the shade. Without it the turn would
        // have nothing to solve.
        Assert.Equal("shade", Before()?.Id);
        level.View.FaceForFit(last).Play();
        Assert.NotEqual("shade", Before()?.Id);
        Assert.True(level.Marks.Ghosts.HoleShows(last));

        // 24 by 24 turns in steps of 15 degrees, made lazily, so First stops at the first that
        // fits. Each starts from the saved rotation, and the trials don't add up.
        IEnumerable<Quaternion> Turns() =>
            from x in Enumerable.Range(0, 24) from y in Enumerable.Range(0, 24) select start * Maths.Euler(15 * x, 15 * y, 0);

        // Leaves the device in the turn it tries, because visibility can be asked only of a real
        // pose. The hole must face the player and still be covered.
        bool IsHidden(Quaternion turn)
        {
            level.device.Rotation = turn;
            return level.Marks.Ghosts.HoleFaces(last) && !level.Sight.SeatInView(level.Marks.Ghosts.HoleAt(last));
        }

        // The part that a tap on the last screw's hole would hit, or null if there is none.
        Part? Before() => level.Picking.PickPart(level.world.Project(level.Marks.Ghosts.HoleAt(last)));
    });

    /// <summary>The device shows its back. The screws are on the other side, and only the plate comes out here.</summary>
    [Theory]
    [InlineData("nothing", true)]
    [InlineData("plate", false)]
    [InlineData("press", false)]
    public void TheGameTurnsTheDeviceOnlyWhileNothingToDoIsInViewAndNoHandIsOnIt(string there, bool turns) => Rig.Run(() =>
    {
        // With the plate below, turning the device over brings something into view that can be
        // taken out, and so there is no need to turn back.
        var level = there == "plate" ? WithPlateBelow(3) : TestBench.Open(3);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        if (there == "press")
            Press(level.Hints.DeviceScreenCentre());
        // Not awaited, since in two of the three cases no turn may come of it; the second that
        // follows is more than the 0.6 it would take.
        _ = level.View.TurnUnasked(level.byId["s1"], 0.6f);
        Rig.Seconds(1);
        Assert.Equal(turns, level.Sight.InView(level.byId["s1"]));
    });

    /// <summary>With either button.</summary>
    [Theory]
    [InlineData(MouseButton.Left)]
    [InlineData(MouseButton.Right)]
    public void ATurnThatNobodyAskedForStopsAtThePress(MouseButton button) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        _ = level.View.TurnUnasked(level.byId["s1"], 0.6f);
        // Half of the turn's 0.6 seconds, so the press comes in the middle of it.
        Rig.Seconds(0.3);
        MouseTests.Move(level.Hints.DeviceScreenCentre());
        MouseTests.Button(pressed: true, button);
        var pressed = level.device.LocalRotation;
        // Well away from both ends of the half turn, which proves that it had begun and wasn't
        // over.
        Assert.InRange(Maths.Angle(Maths.Euler(0, 0, 180), pressed), 20, 160);
        Rig.Seconds(1);
        // Compared without tolerance: the device must not move at all after the press. The input
        // lock must be gone too, or the player couldn't go on turning.
        Assert.Equal((pressed, false), (level.device.LocalRotation, level.Lock.InputLocked));
        MouseTests.Button(pressed: false, button);
    });

    [Fact]
    public void WhatTheGameTurnsEndsUpright() => Rig.Run(() =>
    {
        var level = WithPlateBelow(3);
        var (toCamera, up) = (level.ToCamera(level.device.Position), level.world.cam.Node.Up);
        // Nearly head down, 170 degrees round the line of sight, so a shortest turn to the hole
        // would leave it that way.
        level.device.LocalRotation = Maths.AngleAxis(170, toCamera) * level.View.startQuat;
        // One hole is below and one on top, so the second turn starts from the pose in which the
        // first one ended.
        foreach (string id in (string[])["plate", "s1"])
        {
            level.View.TurnToHole(level.byId[id], 0.6f).Play();
            // A dot product of 1 means that the part's way out points straight at the player.
            Assert.Equal(1, Vector3.Dot(level.View.WayOut(level.byId[id]), toCamera), 0.01f);
            // Seen from above or from below, the back edge has to be the upper one on screen. The
            // limit just over 1 leaves room for rounding.
            Assert.InRange(Vector3.Dot(level.device.Rotation * Vector3.Back, up), 0.9f, 1.001f);
        }
    });

    /// <summary>The telephone, from its left and from its back, with the mouse up or down; from there a drag across leads round it.</summary>
    [Theory]
    [InlineData(90, -260)]
    [InlineData(90, 260)]
    [InlineData(180, -260)]
    [InlineData(180, 260)]
    public void WhatIsPaintedStandsUprightHoweverAMouseHasTurnedIt(float round, float down) => Rig.Run(1280, 800, () =>
    {
        // About 32 degrees from straight above or below; closer than that, the top can't serve to
        // tell what is upright.
        const float FromAbove = 0.85f;
        var level = StyleBench.Open(StyleBench.PaintJob);
        var (eye, up) = (level.ToCamera(level.device.Position), level.world.cam.Node.Up);
        var (top, front) = (level.View.Top, level.View.Front);
        // Multiplied on the right, so the device turns about its own top and not about an axis of
        // the world.
        level.device.LocalRotation = level.View.startQuat * Maths.AngleAxis(round, top);
        foreach (var way in (Vector2[])[new(0, down), new(0, down), new(150, 0)])
        {
            // Centres the drag on one point: for 260 down it runs from y 290 to y 550.
            MouseTests.Drag(new Vector2(180, 420) - way / 2, way);
            Rig.Seconds(1.5);
            float seen = Vector3.Dot(level.device.Rotation * top, eye);
            // From the side the top must point up. From above the back takes its place, and from
            // below the front, which the sign of the view provides.
            var edge = MathF.Abs(seen) < FromAbove ? top : -MathF.Sign(seen) * front;
            Assert.True(Vector3.Dot(level.device.Rotation * edge, up) > 0.4f, $"{way}: it stands on its head, or lies on its side");
        }
    });

    [Fact]
    public void BothButtonsTurnTheDeviceNoFasterThanOneAndANewWindowSizeNotAtAll() => Rig.Run(1280, 800, () =>
    {
        var level = TestBench.Open(3);
        // Initialisers run from left to right, so the left button is measured alone first and then
        // both together.
        float one = TurnedWith(MouseButton.Left), both = TurnedWith(MouseButton.Right, MouseButton.Left);
        Assert.InRange(one, 20, 90);
        Assert.Equal(one, both, 1f);

        float TurnedWith(params MouseButton[] buttons)
        {
            MouseTests.Move(Touches.BareMat, rest: 1);
            foreach (var button in buttons)
                MouseTests.Button(pressed: true, button);
            var before = level.device.LocalRotation;
            // Ten small moves add up to 100 across, like a real drag, not one jump.
            for (int step = 1; step <= 10; step++)
                MouseTests.Move(Touches.BareMat + new Vector2(10 * step, 0));
            Rig.Seconds(0.5);
            var after = level.device.LocalRotation;
            // The buttons are still down while the window changes, which shifts the pointer's
            // place on the stage. That shift must not count as a drag.
            Screen.Resize(1280, 700);
            Rig.Seconds(0.5);
            Assert.Equal(0, Maths.Angle(after, level.device.LocalRotation), 0.1f);
            foreach (var button in buttons)
                MouseTests.Button(pressed: false, button);
            // Restores the size, so that the second measurement has the same stage as the first.
            Screen.Resize(1280, 800);
            Rig.Frames();
            return Maths.Angle(before, after);
        }
    });

    /// <summary>The toaster, which is seen from high above and turns on its foot.</summary>
    [Theory]
    [InlineData(150, 90)]
    [InlineData(400, 180)]
    public void ATurnOfWhatIsPaintedIsNotUndone(float across, float turned) => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        level.device.LocalRotation = level.View.startQuat;
        MouseTests.Drag(new Vector2(80, 420), new Vector2(0, 60));
        Rig.Seconds(1.5);
        var before = level.device.LocalRotation;
        // Between about 18 and 26 degrees off straight above, so the turn across starts from the
        // high view.
        Assert.InRange(Vector3.Dot(level.device.Rotation * level.View.Top, level.ToCamera(level.device.Position)), 0.9f, 0.95f);
        MouseTests.Drag(new Vector2(80, 420), new Vector2(across, 0));
        Rig.Seconds(1.5);
        // The expected turns are a quarter and a half, with 15 degrees to spare; a device that
        // swung back after the drag would end near 0.
        Assert.Equal(turned, Maths.Angle(before, level.device.LocalRotation), 15f);
    });

    /// <summary>Thin sides are left out, and what stands crooked is shown squarely.</summary>
    [Theory]
    [InlineData(0.3f, 2)]
    [InlineData(7, 6)]
    public void ADoubleTapShowsTheNextBroadFaceSquarely(float height, int faces) => Rig.Run(() =>
    {
        // Sets the upper limit of the lid's box: 0.3 makes a flat device with two broad faces, and
        // 7 a tall one on which all six count.
        var level = TestBench.Open(3, record => record.Part("lid").box!.max![1] = height);
        level.device.LocalRotation = Maths.Euler(12, 0, -15);
        var shown = new List<Vector3>();
        // Two full rounds, so the second can be compared with the first.
        for (int tap = 0; tap < 2 * faces; tap++)
        {
            DoubleTap(level.Hints.DeviceScreenCentre());
            Rig.Seconds(1);
            shown.Add(InView(level));
            // Exact, unlike InView, which rounds: the face must lie square to the vertical,
            // although the device began crooked.
            Near.Equal(Vector3.Up, level.device.Rotation * shown[^1]);
        }
        // No face is left out in a round, and tapping on the device isn't counted as a mistake.
        Assert.Equal((faces, 0), (shown.Distinct().Count(), level.stats.mistakes));
        Assert.Equal(shown.Take(faces), shown.Skip(faces));
    });

    /// <summary>From each side. Those that follow quickly show what hasn't been in view yet.</summary>
    [Theory]
    [InlineData(0.3f, 2)]
    [InlineData(7, 6)]
    public void ADoubleClickShowsTheOtherSide(float height, int faces) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record => record.Part("lid").box!.max![1] = height);
        // Starts from each side in turn, since the first face shown depends on what was in view.
        foreach (var side in View.WorldAxes)
        {
            level.View.FlipNext(side);
            // Long enough for earlier clicks not to count as part of the same quick series; the
            // clicks below come a second apart and do.
            Rig.Seconds(4);
            var shown = new List<Vector3>();
            while (shown.Count < faces)
            {
                SureHandsTests.DoubleClick(level.Hints.DeviceScreenCentre());
                Rig.Seconds(1);
                shown.Add(InView(level));
            }
            // From the edge of a flat device the opposite side is just as thin, so the top comes
            // first: from the right it shows Up, then Down. The tall device goes from the right to
            // the left.
            bool thin = faces == 2 && side.Y == 0;
            Assert.Equal((thin ? Vector3.Up : -side, faces), (shown[0], shown.Distinct().Count()));
        }
    });

    /// <summary>Its edge may face the player even more.</summary>
    [Theory]
    [InlineData(-75)]
    [InlineData(35)]
    public void ADoubleClickTurnsAFlatDeviceOverHoweverSteeplyItStands(float tilted) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.View.FlipNext(Vector3.Up);
        Rig.Seconds(4);
        // Tilts about the camera's horizontal axis. At 75 degrees the upper face counts only 0.26
        // towards the vertical and the edge 0.97, and still the device must turn right over.
        level.device.Rotation = Maths.AngleAxis(tilted, level.world.cam.Node.Right) * level.device.Rotation;
        SureHandsTests.DoubleClick(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1);
        Assert.Equal(Vector3.Down, InView(level));
    });

    [Fact]
    public void ADoubleClickShowsTheSideOfWhatWasNamed() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        MouseTests.Move(level.Hints.DeviceScreenCentre());
        level.View.FlipNext(Vector3.Right);
        Rig.Seconds(1);
        // The screws still hold the lid, so this is refused, and the headline names the screws and
        // says that they are on another side.
        level.Moves.TryRemove(level.byId["lid"]);
        Rig.Seconds(0.6);
        Assert.Equal("Screws first, on another side", level.hud.headline.Words);
        SureHandsTests.DoubleClick(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1);
        Assert.Equal(Vector3.Up, InView(level));
    });

    /// <summary>
    /// The face turned upwards, as a whole axis. Rounding absorbs a tilt: at 15 degrees (0.26,
    /// 0.97, 0) becomes (0, 1, 0).
    /// </summary>
    static Vector3 InView(Level level) => Vector3.Round(level.device.DirectionToLocal(Vector3.Up));

    [Fact]
    public void AQuestionThatFailsLeavesTheDeviceAsItWas() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // The last value is what Supposing must be again afterwards, when no supposed pose is in
        // force.
        var before = (level.device.LocalRotation, level.device.LocalPosition, false);
        Assert.Throws<InvalidOperationException>(() =>
            level.View.Standing<bool>(Maths.Euler(0, 90, 0), Vector3.One, static () => throw new InvalidOperationException()));
        // Standing puts the device into a pose only for the length of the question, so it has to
        // restore position and rotation even when the question throws.
        Assert.Equal(before, (level.device.LocalRotation, level.device.LocalPosition, level.View.Supposing));
    });
}
