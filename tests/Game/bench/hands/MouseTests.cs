using static GameTests.Touches;

namespace GameTests;

/// <summary>Where a mouse differs from a finger. Points are stage points.</summary>
public class MouseTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    static void Move(Vector2 to, double rest = 0.02)
    {
        Input.ReportMouseMove(World.ToScreen(to));
        Rig.Seconds(rest);
    }

    static void Button(bool pressed)
    {
        Input.ReportMouseButton(MouseButton.Left, pressed);
        Rig.Frames();
    }

    static void Take(Vector2 at)
    {
        Move(at);
        Button(pressed: true);
        Move(at - new Vector2(0, 20));
    }

    /// <summary>The second click of a double one neither takes the next part nor turns the device.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(5, 1)]
    public void AClickOnAScrewHasItTurnedOut(int job, int clicks) => Rig.Run(() =>
    {
        var level = TestBench.Open(job);
        var before = level.device.LocalRotation;
        Move(level.At("s1"));
        for (int click = 0; click < clicks; click++)
        {
            Button(pressed: true);
            Button(pressed: false);
        }
        Rig.Seconds(0.3);
        Near.Equal(level.byId["s1"].obj.Position, level.driver!.pos, 0.1f);
        Rig.Seconds(3);
        Assert.Equal("s1", level.parts.Where(part => !part.inDevice).Ids());
        Assert.InRange(Maths.Angle(before, level.device.LocalRotation), 0, 10);
    });

    /// <summary>The lens stands in the middle of the ring that comes first.</summary>
    [Fact]
    public void WhoClicksTheMiddleOfTheRingThatWasNamedTakesTheRing() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("y2kdigicam", withDesk: true);
        Rig.Seconds(1);
        var lens = level.At("lens");
        foreach (var at in new[] { level.At("front"), lens })
        {
            Assert.True(level.byId["ring"].inDevice);
            Move(at);
            Button(pressed: true);
            Button(pressed: false);
            Rig.Seconds(1.5);
        }
        Assert.Equal("ring", level.parts.Where(part => !part.inDevice).Ids());

        // Asking about what the device is built on leaves the device as it was.
        int parts = level.parts.Count;
        Move(level.At("back"));
        Button(pressed: true);
        Button(pressed: false);
        Rig.Seconds(1.5);
        Assert.Equal(parts, level.parts.Count);
    });

    /// <summary>The screwdriver, on its way home from the second, crosses the third.</summary>
    [Theory]
    [InlineData(0.6)]
    [InlineData(0.8)]
    [InlineData(0.9)]
    public void ScrewsThatAreClickedOneAfterTheOtherAllComeOut(double pause) => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        _ = level.View.TurnToFace(level.byId["s0"], 0.5f, 0);
        Rig.Seconds(3);
        string[] screws = ["s1", "s0", "s3", "s2"];
        foreach (string screw in screws)
        {
            Move(level.At(screw));
            Button(pressed: true);
            Rig.Seconds(0.09);
            Button(pressed: false);
            Rig.Seconds(pause);
        }
        Rig.Seconds(3);
        Assert.All(screws, screw => Assert.False(level.byId[screw].inDevice));
    });

    /// <summary>Whenever one is taken from the dish, the others roll about in it.</summary>
    [Theory]
    [InlineData(60, 0.4)]
    [InlineData(60, 0.8)]
    [InlineData(8, 0.8)]
    public void HolesThatAreClickedOneAfterTheOtherAreAllFilled(int fps, double pause) => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        while (level.Hints.HintPart() is { inDevice: false, screw: false } next)
        {
            level.Moves.Install(next).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        Rig.Seconds(3);
        var holes = level.Screwdriver.HolesToFill().ConvertAll(hole => World.Project(hole.at));
        Assert.Equal(4, holes.Count);
        Clock.FixedStep = 1f / fps;
        foreach (var hole in holes)
        {
            Move(hole);
            Button(pressed: true);
            Rig.Seconds(0.09);
            Button(pressed: false);
            Rig.Seconds(pause);
        }
        Rig.Seconds(3);
        Clock.FixedStep = 1f / 60;
        Assert.All(level.parts, part => Assert.True(part.inDevice));
    });

    /// <summary>Beside the device, or with its other button, the mouse turns it; on a part it pulls. Who insists wants to turn.</summary>
    [Fact]
    public void ADragOnABlockedPartIsToldWhatIsInTheWayAndTurnsTheDeviceOnlyTheThirdTime() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var before = level.device.LocalRotation;
        for (int tries = 1; tries <= 3; tries++)
        {
            var at = level.At("lid");
            Move(at);
            Button(pressed: true);
            for (int step = 1; step <= 20; step++)
                Move(at + step * new Vector2(-8, 3));
            Button(pressed: false);
            Rig.Seconds(1);
            Assert.Equal(tries == 3, Maths.Angle(before, level.device.LocalRotation) > 20);
            Assert.Equal("Screws first", level.hud.headline.Words);
        }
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
        Input.ReportMouseMove(World.ToScreen(World.Project(level.SeatCentre(board))));
        Button(pressed: false);
        Assert.True(board.inDevice);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACarriedScrewIsAtTheCursorAndGoesInWhenLetGoOnItsHole(bool restsThere) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(0);
        level.Moves.Install(level.byId["board"]).Play();
        Take(level.Picking.GrabPoint(level.byId["s1"]));
        var screw = level.Carrying.dragging!;
        Assert.True(screw.screw);
        Move(BareMat, rest: 1);
        Assert.InRange(Vector2.Distance(BareMat, World.Project(level.PartCentre(screw))), 0, 0.5f);

        level.Moves.Install(level.byId["lid"]).Play();
        Input.ReportMouseMove(World.ToScreen(World.Project(level.Marks.Ghosts.HoleAt(screw))));
        if (restsThere)
            Rig.Seconds(0.5);
        Button(pressed: false);
        Assert.True(screw.inDevice);
    });

    /// <summary>A finger may miss the lid by this much; a cursor points at the base.</summary>
    [Theory]
    [InlineData(6, true)]
    [InlineData(20, false)]
    public void AClickTakesAFreePartOnlyWhenItIsRightBesideTheCursor(float below, bool taken) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record => record.Part("base").box = new Box3Data { min = [-4, -0.3f, -3], max = [4, 0.3f, 7] });
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        var at = level.At("lid");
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
        var beside = level.At("knob");
        while (level.Picking.PickPart(beside) == level.byId["knob"])
            beside.Y++;
        Drag(beside + new Vector2(0, 6), new Vector2(0, -60));
        level.Still();
        Assert.Equal((phase, true), (level.phase, level.AllHomeStill));
    });

    static void WinNow(Level level)
    {
        bool won = false;
        level.onWin += () => won = true;
        level.Shortcuts.CheatWin();
        Rig.Until(() => won, seconds: 60);
    }

    [Fact]
    public void PartAndScrewdriverAreAtTheCursorAndTheWorkDoesNotSlide() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        level.View.LessonStartZoom(1.33f);
        Rig.Seconds(0.4);
        Take(World.Project(level.driver!.AlongTool(0.6f)));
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

    /// <summary>Without a way it is a click.</summary>
    internal static void Drag(Vector2 from, Vector2 way, int steps = 10)
    {
        Move(from);
        Button(pressed: true);
        for (int step = 1; step <= steps; step++)
            Move(from + way * step / steps);
        Button(pressed: false);
    }

    [Fact]
    public void AQuickDragTurnsTheDeviceLittleFartherThanTheHandWent() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        Drag(BareMat, new Vector2(150, 0), steps: 5);
        var letGo = level.device.LocalRotation;
        float furthest = 0;
        for (int frame = 0; frame < 120; frame++, Rig.Frames())
            furthest = MathF.Max(furthest, Maths.Angle(letGo, level.device.LocalRotation));
        Assert.InRange(furthest, 3, 35);
    });

    /// <summary>The free lid lies right beside a narrow rim, as a strap may hang before a part; a broad side reaches far from it.</summary>
    [Theory]
    [InlineData(3.5f)]
    [InlineData(7)]
    public void AClickOnWhatNeverComesOffShowsWhatDoes(float reach) => Rig.Run(() =>
    {
        var (level, rim) = UnscrewedOnRim(reach);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var before = level.device.LocalRotation;
        Move(rim);
        Button(pressed: true);
        Button(pressed: false);
        Rig.Seconds(0.5);
        Assert.Equal(("Lid first", true, true), (level.hud.headline.Words, level.byId["lid"].Glows(), level.byId["lid"].inDevice));
        Assert.InRange(Maths.Angle(before, level.device.LocalRotation), 0, 0.1f);
    });

    /// <summary>A lamp has two red cords, and one belongs to its stand. A broad side is where one turns the device.</summary>
    [Theory]
    [InlineData(3.1f, 0, "This part stays on")]
    [InlineData(7, -0.3f, "")]
    public void ADragOnACordThatStaysSaysWhatComesOff(float reach, float bottom, string words) => Rig.Run(() =>
    {
        var (level, rim) = UnscrewedOnRim(reach, bottom);
        AssertAnswered(level, rim, words);
    });

    /// <summary>The device stands still for an answer, and turns for whoever insists.</summary>
    static void AssertAnswered(Level level, Vector2 at, string words)
    {
        var before = level.device.LocalRotation;
        Drag(at, new Vector2(-120, 40));
        Rig.Seconds(0.5);
        Assert.Equal((words, words == ""), (level.hud.headline.Words, Maths.Angle(before, level.device.LocalRotation) > 20));
        Drag(at, new Vector2(-120, 40));
        Drag(at, new Vector2(-120, 40));
        Assert.True(Maths.Angle(before, level.device.LocalRotation) > 20);
    }

    [Fact]
    public void WhatComesOffOnTheFarSideIsShownAtTheFirstTry() => Rig.Run(() =>
    {
        var (level, _) = UnscrewedOnRim(reach: 7);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Drag(level.Hints.DeviceScreenCentre(), Vector2.Zero);
        Rig.Seconds(1.5);
        Assert.Equal(("Lid first", true), (level.hud.headline.Words, level.Refusals.ShowsEnough(level.byId["lid"])));
    });

    /// <summary>The lighthouse's boat looks as if one could take it along; the sea under it is where one turns the device.</summary>
    [Theory]
    [InlineData(215, 572, "This part stays on")]
    [InlineData(235, 608, "")]
    public void ADragOnAPieceThatIsFixedSaysSo(float x, float y, string words) => Rig.Run(475, 844, () =>
    {
        App.RunSteps(Startup.Steps);
        BenchGame.Instance!.StartJob(11);
        var level = BenchGame.Instance.Level!;
        Rig.Seconds(1);
        Assert.Equal("base", level.Picking.PickPart(x, y)?.Id);
        AssertAnswered(level, new Vector2(x, y), words);
    });

    /// <summary>Between its two screws the little lock is never far from one, and it is the lock that is asked for.</summary>
    [Fact]
    public void AClickOnAPartBesideItsScrewNamesTheScrews() => Rig.Run(() =>
    {
        var level = TestBench.Open(Taps.LastScrewTipJob + 1);
        var beside = level.At("s1") + new Vector2(0, 16);
        Assert.Equal(("lid", "s1"),
            (level.Picking.PickPart(beside)?.Id, level.Picking.ScrewAt(beside.X, beside.Y, level.Order.CanRemove)?.Id));
        Move(beside);
        Button(pressed: true);
        Button(pressed: false);
        Rig.Seconds(1);
        Assert.Equal("Screws first", level.hud.headline.Words);
    });

    /// <summary>The base sticks out from under the lid, so far from its middle; the point is in the middle of what shows of it.</summary>
    static (Level level, Vector2 rim) UnscrewedOnRim(float reach, float bottom = -0.3f)
    {
        var level = TestBench.Open(3, record => record.Part("base").box = new Box3Data { min = [-4, bottom, -3], max = [4, 0.3f, reach] });
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        Part? Under(Vector2 at) => level.Picking.PickPart(at);
        var top = level.At("lid");
        while (Under(top) != level.byId["base"])
            top.Y++;
        var end = top;
        while (Under(end) == level.byId["base"])
            end.Y++;
        return (level, (top + end) / 2);
    }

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
        var early = level.parts.FindAll(part => part is { screw: false, inDevice: false } && !level.Order.CanInstall(part));
        Assert.NotEmpty(early);
        foreach (var part in early)
        {
            Take(level.Picking.GrabPoint(part));
            Assert.Same(part, level.Carrying.dragging);
            Move(onItsSeat ? World.Project(level.SeatCentre(part)) : new Vector2(70, World.playRect.y + 50), rest: 0.5);
            Button(pressed: false);
            // On its way down from the hand it may touch the line.
            for (; part.busy; Rig.Frames())
                Assert.InRange(World.Project(level.PartCentre(part)).Y, World.playRect.y - 4, World.h);
            Rig.Seconds(2);
        }
    });
}
