/*
 * Plays the bench game with a simulated mouse and checks what becomes of parts, screws,
 * screwdriver and view. Each test body runs inside Rig.Run, sets up a level, reports mouse moves
 * and buttons in stage points, lets game time pass and then reads the level's state. Move and
 * Button are the base; Take, Drag and LetDriverGoAt build whole gestures from them. Cursor and
 * button state carry over from one call to the next, so a gesture begun with Take lasts until
 * Button(pressed: false). Positions come from the current view, so they are measured after the
 * level has been set up.
 */
using static GameTests.Touches;

namespace GameTests;

/// <summary>Where a mouse differs from a finger. Points are stage points.</summary>
public class MouseTests
{
    /// <summary>
    /// Looked up on every use, so it follows whichever game instance the running test has. There
    /// must be one before any helper here is called.
    /// </summary>
    static BenchWorld World => BenchGame.Instance!.World;

    /// <summary>
    /// The cursor jumps to the point in one report, without points in between. The rest afterwards
    /// gives the game time to react before the next report.
    /// </summary>
    internal static void Move(Vector2 to, double rest = 0.02)
    {
        Input.ReportMouseMove(World.ToScreen(to));
        Rig.Seconds(rest);
    }

    /// <summary>
    /// No position is passed: the press or release counts where the last reported move left the
    /// cursor, so a move has to come first.
    /// </summary>
    internal static void Button(bool pressed, MouseButton button = MouseButton.Left)
    {
        Input.ReportMouseButton(button, pressed);
        Rig.Frames();
    }

    /// <summary>
    /// Presses at the point and pulls 20 points up, since Y grows downwards. The button stays down
    /// on return, so the caller carries on with Move and ends with a release.
    /// </summary>
    static void Take(Vector2 at)
    {
        Move(at);
        Button(pressed: true);
        Move(at - new Vector2(0, 20));
    }

    /// <summary>It is held, by the button too. Whoever lets go too early is told.</summary>
    [Theory]
    [InlineData(0.1, false)]
    [InlineData(0.6, false)]
    [InlineData(0.9, true)]
    public void TheButtonMustRestOnAScrewUntilItIsOut(double held, bool comesOut) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        Move(level.At("s1"));
        Button(pressed: true);
        Rig.Seconds(held);
        Button(pressed: false);
        // Read straight after the release, before the two seconds below. The cases put the needed
        // hold between 0.6 and 0.9 seconds: 0.6 still brings the headline up and leaves the screw
        // in.
        Assert.Equal(!comesOut, level.hud.HeadlineShown);
        Rig.Seconds(2);
        Assert.Equal(comesOut, !level.byId["s1"].inDevice);
    });

    /// <summary>The second click of a double one neither takes the next part nor turns the device.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void AClickTakesOnePartAtMost(int clicks) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        // Measured once, before the first click, so that the second click lands on the same spot
        // although the lid has left it.
        var at = level.At("lid");
        for (int click = 0; click < clicks; click++)
            Drag(at, Vector2.Zero, steps: 1);
        Rig.Seconds(3);
        // The lid and the two screws taken out beforehand are the complete list of loose parts. A
        // second click that took something would lengthen it, and one that turned the device would
        // set FlipAt.
        Assert.Equal(("lid,s1,s2", false), (level.parts.Where(part => !part.inDevice).Ids(), level.View.FlipAt > 0));
    });

    /// <summary>In a slow frame the last of the way and the release arrive together.</summary>
    [Fact]
    public void APartGoesInWhereItIsLetGoHoweverLateTheMouseArrives() => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(0);
        var board = level.byId["board"];
        Take(level.Picking.GrabPoint(board));
        Move(BareMat, rest: 0.5);
        Assert.True(level.Carrying.dragging == board && !level.Carrying.DragNearNow);
        // Reported directly because Move would let time pass. This way no frame runs between the
        // arrival at the seat and the release, and the part must go in although it was not near
        // its seat a moment ago.
        Input.ReportMouseMove(World.ToScreen(World.Project(level.SeatCentre(board))));
        Button(pressed: false);
        Assert.True(board.inDevice);
    });

    /// <summary>A finger may miss the lid by this much; a cursor points at the base.</summary>
    [Theory]
    [InlineData(4, true)]
    [InlineData(20, false)]
    public void AClickTakesAFreePartOnlyWhenItIsRightBesideTheCursor(float below, bool taken) => Rig.Run(() =>
    {
        // The base is made to reach out to 7 on one side, so that a cursor just below the lid
        // still points at the base and not at nothing.
        var level = TestBench.Open(3, record => record.Part("base").box = new Box3Data { min = [-4, -0.3f, -3], max = [4, 0.3f, 7] });
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        var at = level.At("lid");
        // Steps down a point at a time until the lid is no longer picked. The distances 4 and 20
        // therefore count from the lid's visible edge, not from its centre.
        while (level.Queries.PickAt(at.X, at.Y) == level.byId["lid"])
            at.Y++;
        Move(at + new Vector2(0, below));
        Button(pressed: true);
        Button(pressed: false);
        Rig.Seconds(1);
        Assert.Equal(!taken, level.byId["lid"].inDevice);
    });

    /// <summary>A drag that begins right beside a free part means that one, but only while the device is worked on.</summary>
    [Theory]
    [InlineData(Phase.Style)]
    [InlineData(Phase.Done)]
    public void NothingComesOutOfADeviceThatIsWhole(Phase phase) => Rig.Run(() =>
    {
        var level = TestBench.Open(11, record =>
        {
            record.Part("base").box = new Box3Data { min = [-4, -0.3f, -3], max = [4, 0.3f, 7] };
            record.Part("base").after.Add("knob");
            record.parts.Add(BoxDevice.Part("knob", new(0, 0.6f, 5), new(1.2f, 0.6f, 1.2f), Vector3.Up));
            StyledBox.Wish(record, phase == Phase.Style ? "lid" : null, stickers: null);
        });
        if (phase == Phase.Style)
            level.ToStyleStep();
        else
            WinNow(level);
        // As with a lid, this finds the first point below the knob that no longer picks it. The
        // drag starts 6 points farther down and goes 60 up, across the knob.
        var beside = level.At("knob");
        while (level.Picking.PickPart(beside) == level.byId["knob"])
            beside.Y++;
        Drag(beside + new Vector2(0, 6), new Vector2(0, -60));
        level.Still();
        Assert.Equal((phase, true), (level.phase, level.AllHomeStill));
    });

    /// <summary>
    /// Subscribes before it cheats, so a win raised during the call itself is noticed too. It
    /// returns once the win has come, with 60 seconds as the limit.
    /// </summary>
    static void WinNow(Level level)
    {
        bool won = false;
        level.onWin += () => won = true;
        level.Shortcuts.CheatWin();
        Rig.Until(() => won, seconds: 60);
    }

    /// <summary>
    /// Checks the tool first and then a carried part. AlongTool(0) is the tip, and the tool is
    /// gripped at 0.6, so the tip has to come to the cursor from well away.
    /// </summary>
    [Fact]
    public void PartAndScrewdriverAreAtTheCursorAndTheWorkDoesNotSlide() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        level.View.LessonStartZoom(1.33f);
        Rig.Seconds(0.4);
        Take(World.Project(level.driver!.AlongTool(0.6f)));
        // Only 14 points from the right edge of the stage, where a view that followed the hand
        // would have slid; reach must stay zero.
        var edge = new Vector2(World.w - 14, level.At("s2").Y + 100);
        Move(edge, rest: 1);
        Assert.InRange(Vector2.Distance(edge, World.Project(level.driver.AlongTool(0))), 0, 0.5f);
        Assert.Equal(Vector2.Zero, level.View.reach);
        Button(pressed: false);

        level.TakeOut("s1", "s2");
        Take(level.At("lid"));
        Move(BareMat, rest: 1);
        Assert.InRange(Vector2.Distance(BareMat, World.Project(level.PartCentre(level.Carrying.dragging!))), 0, 0.5f);
    });

    /// <summary>Its handle lies at the lower edge, so a tip that jumped to the cursor would take the rest out of the picture.</summary>
    [Fact]
    public void AScrewdriverJustTakenStaysWhereItLay() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var tip = World.Project(level.driver!.AlongTool(0));
        Take(World.Project(level.driver.AlongTool(0.7f)));
        Rig.Seconds(0.5);
        // Take itself moves the cursor 20 points, so a limit of 30 lets the tip follow that pull
        // but not jump to the grip, which is at 0.7 of the tool.
        Assert.InRange(Vector2.Distance(tip, World.Project(level.driver.AlongTool(0))), 0, 30);
    });

    /// <summary>However the tool was taken, so that nobody has to learn it anew in the next job.</summary>
    [Theory]
    [InlineData(0.35f)]
    [InlineData(0.9f)]
    public void AtItsFirstScrewAndAtTheNextTheTipIsAtTheCursor(float takenAt) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        Rig.Seconds(0.4);
        Take(World.Project(level.driver!.AlongTool(takenAt)));
        // The button stays down through both rounds. The second round shows that the tip is still
        // at the cursor after a screw has been turned out.
        foreach (string? id in new[] { "s1", "s2" })
        {
            var beside = level.At(id) + new Vector2(0, 60);
            Move(beside, rest: 0.6);
            Assert.InRange(Vector2.Distance(beside, World.Project(level.driver.AlongTool(0))), 0, 0.5f);
            Move(level.At(id), rest: 1.5);
            Assert.False(level.byId[id].inDevice);
        }
        Button(pressed: false);
    });

    /// <summary>
    /// YMax is the lower edge of the lid's outline on the stage. Let go right there, the tool is
    /// caught, levers the lid out and ends up not held; 28 points lower it isn't caught and the lid
    /// stays in.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(28, false)]
    public void AScrewdriverLetGoOnASeamFinishesThere(float below, bool levers) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        level.TakeOut("s1", "s2");
        var outline = level.StageRectOf(Level.WorldBounds(level.byId["lid"]));
        LetDriverGoAt(new Vector2(outline.Centre.X, outline.YMax + below));
        Assert.Equal(levers, level.Screwdriver.DriverCaught);
        Rig.Seconds(3);
        Assert.Equal((!levers, false), (level.byId["lid"].inDevice, level.driver!.held));
    });

    /// <summary>
    /// LetDriverGoAt returns 0.2 seconds after the release, while the levering is still going on,
    /// so the hand grabs the lid in the middle of it.
    /// </summary>
    [Fact]
    public void APartThatTheHandTakesIsNoLongerLevered() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        level.TakeOut("s1", "s2");
        var outline = level.StageRectOf(Level.WorldBounds(level.byId["lid"]));
        LetDriverGoAt(new Vector2(outline.Centre.X, outline.YMax));
        Take(level.At("lid"));
        Rig.Frames(2);
        Assert.Equal((level.byId["lid"], false), (level.Carrying.dragging, level.Screwdriver.DriverCaught));
    });

    /// <summary>All holes are on the far side. Another window may take the hand off the tool, too, and then nothing turns.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AScrewdriverLetGoOnTheDeviceIsShownAHole(bool byPlayer) => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(3);
        level.View.TurnOutToCam(-level.byId["s1"].outDir, 0.3f, 0.9f).Play();
        level.Still();
        // Makes sure that the turn above did hide the hole. Otherwise the last check could pass
        // without the device having turned.
        Assert.False(level.Screwdriver.HoleSeen(level.byId["s1"]));
        LetDriverGoAt(World.Project(level.device.Position), byPlayer);
        Rig.Seconds(1.5);
        Assert.Equal((byPlayer, false), (level.Screwdriver.HoleSeen(level.byId["s1"]), level.byId["s1"].inDevice));
    });

    /// <summary>
    /// Needs an open level with a screwdriver. It grips the tool at 0.6, carries it until the
    /// cursor is at the given point and lets go there.
    /// </summary>
    static void LetDriverGoAt(Vector2 tip, bool byPlayer = true)
    {
        var driver = BenchGame.Instance!.Level!.driver!;
        Rig.Seconds(0.4);
        Take(World.Project(driver.AlongTool(0.6f)));
        Move(tip);
        // The hold is ended before the button comes up, so the release that follows is not what
        // parts hand and tool. It is still reported, to leave no button pressed.
        if (!byPlayer)
            BenchGame.Instance.LetGoOfFingers();
        Button(pressed: false);
        Rig.Seconds(0.2);
    }

    /// <summary>The screwdriver brings it along.</summary>
    [Fact]
    public void AScrewIsDraggedFromTheDishToItsHole() => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(1);
        level.Still();
        var (dish, hole) = (World.Project(World.ScrewBoxCentre), World.Project(level.Marks.Ghosts.HoleAt(level.byId["s1"])));
        // A mere click on the dish must not put the screwdriver to work; the drag after it must.
        Drag(dish, Vector2.Zero);
        Assert.False(level.Screwdriver.DriverOn);
        Drag(dish, hole - dish);
        Rig.Seconds(1.5);
        Assert.Equal((true, false), (level.byId["s1"].inDevice, level.byId["s2"].inDevice));
    });

    /// <summary>Without a way it is a click.</summary>
    internal static void Drag(Vector2 from, Vector2 way, int steps = 10, MouseButton button = MouseButton.Left)
    {
        Move(from);
        Button(pressed: true, button);
        // The steps set the speed, as each rests 0.02 seconds: 150 points in 5 steps are 30 points
        // a move and about a tenth of a second in all. The last step ends at from + way.
        for (int step = 1; step <= steps; step++)
            Move(from + way * step / steps);
        Button(pressed: false, button);
    }

    [Fact]
    public void AQuickDragTurnsTheDeviceLittleFartherThanTheHandWent() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        Drag(BareMat, new Vector2(150, 0), steps: 5);
        // Taken after the release, so only the turning that goes on by itself is measured. The
        // largest angle in 120 frames counts, not the last, in case the device swings back.
        var letGo = level.device.LocalRotation;
        float furthest = 0;
        for (int frame = 0; frame < 120; frame++, Rig.Frames())
            furthest = MathF.Max(furthest, Maths.Angle(letGo, level.device.LocalRotation));
        Assert.InRange(furthest, 3, 35);
    });

    /// <summary>
    /// Across, it turns as on a turntable, about its own upright axis, which leans away from the player. A mouse can't twist back what it has slanted.
    /// </summary>
    [Theory]
    [InlineData(150, 40, true)]
    [InlineData(-40, 150, true)]
    [InlineData(110, 110, false)]
    public void ADragThatIsNearlyStraightTurnsTheDeviceStraight(float across, float down, bool straight) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var (before, eye) = (level.device.Rotation, level.world.cam.Node);
        Drag(BareMat, new Vector2(across, down), steps: 20);
        Rig.Seconds(0.3);
        // Mostly across, the expected axis is the device's own axis that points most nearly up in
        // the picture; otherwise it is the camera's right. At 110, 110 neither way is larger, so
        // the camera's right is used.
        var axis = MathF.Abs(across) > MathF.Abs(down) ? View.WorldAxes.Select(own => before * own).MaxBy(own => Vector3.Dot(own, eye.Up)) : eye.Right;
        // Without this a device that hardly moved would count as turned straight, since its axis
        // would have stayed put.
        Assert.True(Maths.Angle(before, level.device.Rotation) > 60);
        // The turn made since the start is applied to the axis. A dot product above 0.998 means
        // that the axis itself tilted by less than about 3.6 degrees.
        Assert.Equal(straight, Vector3.Dot(axis, level.device.Rotation * before.Inverted * axis) > 0.998f);
    });

    /// <summary>Between its two screws the little lock is never far from one, and it is the lock that is asked for.</summary>
    [Theory]
    [InlineData(Taps.LastScrewTipJob, "s1", "^HOLD")]
    [InlineData(Taps.LastScrewTipJob + 1, "s1,s2", " first$")]
    public void AClickOnAPartBesideItsScrewAsksForThatPart(int job, string outlined, string words) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var beside = level.At("s1") + new Vector2(0, 16);
        // The setup needs both answers at this spot: the part under the cursor is the lid, while
        // the aim, which also reaches for what is near, gives the screw.
        Assert.Equal(("lid", "s1"), (level.Picking.PickPart(beside)?.Id, level.Picking.AimAt(beside.X, beside.Y).part?.Id));
        Drag(beside, Vector2.Zero, steps: 1);
        Rig.Seconds(1);
        Assert.Equal(outlined, level.parts.Where(part => part.Glows()).Ids());
        Assert.Matches(words, level.hud.headline.Words);
    });

    /// <summary>
    /// No button is pressed here. At x = -100 the cursor is left of the stage and the device turns
    /// a little by itself, which proves that its stillness at x = 100 comes from the mouse.
    /// </summary>
    [Fact]
    public void AMouseThatMovesOverTheStageKeepsTheDeviceStill() => Rig.Run(1280, 720, () =>
    {
        var level = TestBench.Open(1);
        float TurnWhileMovingAt(float x)
        {
            var before = level.device.LocalRotation;
            for (int second = 0; second < 7; second++)
                Move(new Vector2(x, 300 + second), rest: 1);
            return Maths.Angle(before, level.device.LocalRotation);
        }

        Assert.InRange(TurnWhileMovingAt(100), 0, 0.1f);
        Assert.InRange(TurnWhileMovingAt(-100), 0.3f, 5);
    });

    /// <summary>
    /// The keys are pressed one after another and never released, so they are all down together
    /// when the two frames run.
    /// </summary>
    [Fact]
    public void NoKeyThrowsAJobAway() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        foreach (var key in Enum.GetValues<Key>())
            Input.ReportKey(key, pressed: true);
        Rig.Frames(2);
        Assert.True(level.alive);
    });

    [Theory]
    [InlineData(1280, 720, 400, 700)]
    [InlineData(475, 844, 1200, 500)]
    public void ACarriedPartStaysOnTheStageWhenTheWindowChanges(int w, int h, int newW, int newH) => Rig.Run(w, h, () =>
    {
        var level = TestBench.Open(1);
        level.TakeOut("s1", "s2");
        Take(level.At("lid"));
        Move(BareMat, rest: 0.3);
        Screen.Resize(newW, newH);
        Rig.Seconds(0.5);
        // Built after the resize, because the stage's width and height may have changed with the
        // window.
        var stage = new Rect(0, 0, World.w, World.h);
        Assert.True(stage.Contains(World.Project(level.PartCentre(level.Carrying.dragging!))));
        Button(pressed: false);
        level.Still();
        Assert.True(stage.Contains(World.Project(level.PartCentre(level.byId["lid"]))));
    });

    /// <summary>On its seat it is refused and glides away; elsewhere it falls.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APartThatIsDroppedTooEarlyStaysBelowTheTicket(bool onItsSeat) => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!.TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        Rig.Seconds(2);
        // Loose parts other than screws whose turn has not come yet. The list is fixed before the
        // loop, and the check below keeps an empty one from passing unnoticed.
        var early = level.parts.FindAll(part => part is { screw: false, inDevice: false } && !level.Order.CanInstall(part));
        Assert.NotEmpty(early);
        foreach (var part in early)
        {
            Take(level.Picking.GrabPoint(part));
            // Parts may lie close together, so this confirms that the press took the intended one.
            Assert.Same(part, level.Carrying.dragging);
            Move(onItsSeat ? World.Project(level.SeatCentre(part)) : new Vector2(70, World.playRect.y + 50), rest: 0.5);
            // From here the part's centre is checked frame by frame while it is busy: at most 4
            // points above the top of the play area, and not below the stage.
            Button(pressed: false);
            // On its way down from the hand it may touch the line.
            for (; part.busy; Rig.Frames())
                Assert.InRange(World.Project(level.PartCentre(part)).Y, World.playRect.y - 4, World.h);
            Rig.Seconds(2);
        }
    });
}
