using static GameTests.Touches;

namespace GameTests;

/// <summary>Pulling, carrying, fitting, and being refused.</summary>
public class HandlingTests
{
    internal static Level ReadyToRebuild(int job, Action<DeviceData>? edit = null, string? plan = null)
    {
        var level = TestBench.Open(job, edit, plan).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        Rig.Seconds(0.6);
        Assert.Equal("build", level.StepNow);
        return level;
    }

    static Level Unscrewed(int job, Action<DeviceData>? edit = null, string? plan = null)
    {
        var level = TestBench.Open(job, edit, plan);
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        return level;
    }

    [Theory]
    [InlineData(false, "Screws first")]
    [InlineData(true, "Lid first")]
    public void ABlockedPartShakesAndWhatIsInItsWayFlashesAndIsNamed(bool unscrewed, string reason) => Rig.Run(() =>
    {
        var level = unscrewed ? Unscrewed(0, AddShelf, OnBase) : TestBench.Open(0, AddShelf, OnBase);
        var (blocked, inTheWay, heard) = (level.byId["shelf"], level.byId[unscrewed ? "lid" : "s1"], Listen());
        for (int tries = 1; tries <= 3; tries++)
        {
            Tap(OnShelf(level));
            Rig.Seconds(0.4);
            Assert.NotEqual(blocked.homePos, blocked.obj.LocalPosition);
            Rig.Seconds(0.8);
            Assert.Equal((inTheWay.Id, reason), (level.parts.Where(part => part.Glows()).Ids(), level.hud.headline.Words));
            Rig.Seconds(0.7);
            Near.Equal(blocked.homePos, blocked.obj.LocalPosition);
            Assert.Equal((tries, true, false), (level.stats.mistakes, blocked.inDevice, inTheWay.Glows()));
            Assert.Equal(tries, heard.Count(sound => sound == "SFX_Plastic_Shake"));
        }
    });

    /// <summary>It sticks out from under the lid, so that a finger can get at it, and lid and screws hold it.</summary>
    static void AddShelf(DeviceData record) =>
        record.parts.Add(BoxDevice.Part("shelf", new(0, 0.5f, 5), new(6, 0.3f, 3.6f), Vector3.Up, "lid", "s1", "s2")
            .With(part => part.strict = true));

    const string OnBase = "basePart: 'base'";

    static Vector2 OnShelf(Level level) => level.world.Project(level.byId["shelf"].obj.PointToWorld(new Vector3(0, 0.15f, 1.2f)));

    /// <summary>Once it has been told what is in the way, the same swipe turns the device, as does one by somebody in a hurry.</summary>
    [Theory]
    [InlineData(true, 25, true)]
    [InlineData(true, 4, false)]
    [InlineData(false, 25, false)]
    public void APullAtAPartWhoseScrewsAreOutIsAnsweredAndTheDeviceComesBack(bool unscrewed, int frames, bool answered) => Rig.Run(() =>
    {
        var level = unscrewed ? Unscrewed(3, AddShelf, OnBase) : TestBench.Open(3, AddShelf, OnBase);
        var before = level.device.LocalRotation;
        Press(OnShelf(level)).By(-150, 60, frames).Up();
        Rig.Seconds(1);
        Assert.Equal(answered ? "Lid first" : "", level.hud.headline.Words);
        Assert.Equal(answered, Maths.Angle(before, level.device.LocalRotation) < 1);
        Assert.Equal(0, level.stats.mistakes);
        if (!answered)
            return;

        Press(OnShelf(level)).By(-150, 60, frames).Up();
        Rig.Seconds(1);
        Assert.True(Maths.Angle(before, level.device.LocalRotation) > 20);
    });

    /// <summary>The device turns to the side on which the ear goes in, and with that the ear's place from one side to the other.</summary>
    [Fact]
    public void APartLetGoWhereItsSeatShowedBeforeTheDeviceTurnedGoesIn() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, record => record.parts.Add(BoxDevice.Part("ear", new(5.5f, 0, 0), new(1.4f, 0.5f, 1.4f), Vector3.Up)));
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        var aim = level.OverSeat("ear");
        Press(level.At("ear")).By(0, 12).To(aim, frames: 40).Rest(1.2).Up();
        Assert.True(Vector2.Distance(aim, level.OverSeat("ear")) > 130);
        level.Still();
        Assert.True(level.byId["ear"].inDevice);
    });

    [Fact]
    public void BetweenTwoPartsOfTheRebuildTheDeviceTurnsToWhereTheNextGoesIn() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, record => record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(5, 0.4f, 4), Vector3.Down)));
        foreach (string id in (string[])["board", "lid", "s1", "s2"])
            level.Moves.Install(level.byId[id]).Play();
        Assert.False(level.Sight.FitFacing(level.byId["plate"]));
        Rig.Seconds(1.6);
        Assert.True(level.Sight.FitFacing(level.byId["plate"]));
    });

    [Fact]
    public void APartThatIsTriedTooEarlyGoesBackWhereItLay() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3);
        var lid = level.byId["lid"];
        var lay = lid.obj.Position;
        Press(level.At("lid")).By(0, 12).To(level.OverSeat("lid")).Rest(0.3).Up();
        level.Still();
        Near.Equal(lay, lid.obj.Position, 0.01f);
    });

    [Theory]
    [InlineData(0, -90)]
    [InlineData(0, 90)]
    [InlineData(3, -90)]
    [InlineData(3, 90)]
    [InlineData(3, -200)]
    [InlineData(3, 200)]
    public void APartLiesOnTheSideToWhichItWasPulled(int index, int across) => Rig.Run(() =>
    {
        var level = TestBench.Open(index, record => record.parts.Add(BoxDevice.Part("knob", new(0, 1.7f, 0), new(1, 0.6f, 1), Vector3.Up)));
        Press(level.At("knob")).By(across, 30, frames: 12).Rest(0.3).Up();
        level.Still();
        float middle = level.world.Project(level.device.Position).X;
        Assert.Equal(Math.Sign(across), MathF.Sign(level.world.Project(level.byId["knob"].obj.Position).X - middle));
    });

    /// <summary>Whatever is named must be seen at once: a camera's battery tray was not.</summary>
    [Theory]
    [InlineData("y2kdigicam")]
    [InlineData("gachapon")]
    [InlineData("gamingpc")]
    public void WhateverComesFirstGlows(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        level.Hints.onDriverTip = level.Hints.PointOut;
        while (level.parts.Find(part => !part.screw && level.Order.CanRemove(part) && level.Order.TearSet.Contains(part)) is { } free)
        {
            foreach (var blocked in level.parts.FindAll(part => part is { screw: false, inDevice: true } && level.Order.TearSet.Contains(part)
                && level.Order.Blockers(part).Count > 0))
            {
                level.Refusals.Resist(blocked, level.Order.Blockers(blocked)[0]);
                Rig.Seconds(1.3);
                Assert.True(level.Hints.PartToOutline() != null, $"{level.hud.headline.Words}, for {blocked}: nothing glows");
            }
            level.TakeOut(free.Id);
            Rig.Seconds(0.3);
        }
    });

    [Fact]
    public void ALidThatShowsOnlyItsEdgeIsTurnedToThePlayer() => Rig.Run(() =>
    {
        var level = Unscrewed(3);
        var lid = level.byId["lid"];
        level.device.Rotation = Level.ThreeFromTo(level.device.DirectionToWorld(lid.outDir), level.world.cam.Node.Up) * level.device.Rotation;
        Assert.False(level.Refusals.ShowsEnough(lid));
        level.Refusals.Guide([lid]);
        Rig.Seconds(1.5);
        Assert.True(level.Refusals.ShowsEnough(lid));
        Assert.True(Vector3.Dot(level.device.DirectionToWorld(lid.outDir), level.ToCamera(lid.obj.Position)) > 0.8f);
    });

    [Fact]
    public void ATapThatComesWhileAPartStillFliesCountsOnceItLies() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        var lid = level.byId["lid"];
        var at = level.At("lid");
        lid.Take();
        Tap(at);
        Rig.Seconds(0.3);
        Assert.Null(level.RepairBench.benchPart);
        lid.Free();
        Rig.Seconds(0.2);
        Assert.Equal(lid, level.RepairBench.benchPart);
    });

    [Theory]
    [InlineData(0, true)]
    [InlineData(1.5, false)]
    public void AStalledFrameDoesNotMakeATapALongPress(double held, bool taken) => Rig.Run(() =>
    {
        var level = Unscrewed(3);
        var finger = Press(level.At("lid")).Rest(held);
        Clock.FixedStep = 0.9f;
        finger.Up();
        Assert.Equal(taken, !level.byId["lid"].inDevice);
    });

    [Fact]
    public void TheDeviceTurnsToShowScrewsThatHoldAPartFromBehind() => Rig.Run(() =>
    {
        var level = TestBench.Open(1, record =>
            record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(5, 0.4f, 4), Vector3.Down, "s1", "s2")));
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Tap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1.6);
        Assert.True(level.Sight.InView(level.byId["s1"]));
    });

    [Theory]
    [InlineData("takes the screwdriver")]
    [InlineData("holds its tip there")]
    [InlineData("taps the hole")]
    public void WhoeverWantsToFillAHoleOnTheFarSideIsShownIt(string how) => Rig.Run(() =>
    {
        var level = ReadyToRebuild(2);
        foreach (string id in (string[])["board", "lid"])
            level.Moves.Install(level.byId[id]).Play();
        var hand = how == "holds its tip there" ? level.TakeDriver() : null;
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Assert.False(level.Marks.Ghosts.HoleInView(level.byId["s1"]));
        var hole = level.world.Project(level.Marks.Ghosts.HoleAt(level.byId["s1"]));
        if (how == "taps the hole")
            Tap(hole);
        else
            (hand?.TipTo(hole) ?? level.TakeDriver()).Rest(0.4);
        Rig.Seconds(1);
        Assert.True(level.Marks.Ghosts.HoleInView(level.byId["s1"]));
    });

    [Fact]
    public void APartThatComesTooEarlyGoesBackToTheMatAndTheOneBeforeItIsShown() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(1);
        var (lid, heard) = (level.byId["lid"], Listen());
        for (int tries = 1; tries <= 3; tries++)
        {
            var finger = Press(level.At("lid")).To(level.OverSeat("lid")).Rest(0.2);
            Assert.False(level.Carrying.DragNearNow);
            finger.Up();
            Rig.Seconds(0.3);
            Assert.True(level.byId["board"].Glows());
            Rig.Seconds(1);
            Assert.True(lid is { inDevice: false, busy: false, spot: not null });
        }
        Assert.Equal(("Board first", 3, 3), (level.hud.headline.Words, level.stats.mistakes, heard.Count(sound => sound == "error")));
    });

    [Fact]
    public void NothingGoesToTheRepairBenchBeforeAllIsApart() => Rig.Run(() =>
    {
        var level = Unscrewed(0);
        level.TakeOut("lid");
        Tap(level.At("lid"));
        Rig.Seconds(0.9);
        Assert.Equal(("Take it all apart first", null, true),
            (level.hud.headline.Words, level.RepairBench.benchPart, level.byId["board"].Glows()));
    });

    [Theory]
    [InlineData(0, 40, 0)]
    [InlineData(1, 40, 0)]
    [InlineData(1, -40, 0)]
    [InlineData(1, 0, -40)]
    public void AFreePartComesOutWhicheverWayItIsPulled(int job, float dx, float dy) => Rig.Run(() =>
    {
        var level = Unscrewed(job, record => record.Part("lid").outDir = [-0.8f, 0.6f, 0]);
        Press(level.At("lid")).By(dx, dy, frames: 3);
        Assert.Equal((true, false), (level.Carrying.Dragging, level.Hands.Rotating));
    });

    /// <summary>Nothing goes in through a closed side.</summary>
    [Fact]
    public void WhoeverTakesAPartForAPlaceOnTheFarSideIsShownIt() => Rig.Run(() =>
    {
        var level = TestBench.Open(1).TornDown();
        level.Mended();
        level.device.LocalRotation = Maths.Euler(180, 0, 0) * level.device.LocalRotation;
        Assert.False(level.Sight.FitFacing(level.byId["board"]));
        Press(level.At("board")).By(30, 0).Rest(1);
        Assert.Equal((level.byId["board"], true), (level.Carrying.dragging, level.Sight.SeatFaces(level.byId["board"])));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TwoTapsBesideTheDeviceTurnItOver(bool turned) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        if (turned)
            Press(BareMat).By(60, 90).Up();
        level.Still();
        var before = level.device.LocalRotation;
        DoubleTap(BareMat);
        level.Still();
        Assert.InRange(Maths.Angle(before, level.device.LocalRotation), 20, 180);
    });

    [Theory]
    [InlineData(0, 0, 70, "neat")]
    [InlineData(1, 0, 40, "back")]
    [InlineData(1, 0, 70, "neat")]
    [InlineData(1, 0, -120, "neat")]
    [InlineData(1, -60, 330, "neat")]
    public void WhereAPulledPartIsLetGoDecidesWhereItEnds(int job, float dx, float dy, string end) => Rig.Run(() =>
    {
        var level = Unscrewed(job);
        var lid = level.byId["lid"];
        var finger = Press(level.At("lid")).Rest(0.2).By(dx, dy);
        Press(BareMat).By(30, 0).Up();
        Rig.Seconds(0.3);
        Assert.Equal((lid, end == "back"), (level.Carrying.dragging, level.Carrying.DragNearNow));

        finger.Up();
        level.Still();
        Assert.Equal(end, lid.inDevice ? "back" : Rig.CountLogged("[mat] neat lid") > 0 ? "neat" : "dropped");
        Near.Equal(lid.inDevice ? level.DeviceXf(lid, false).pos : level.Mat.DeskXf(lid).pos, lid.obj.Position);
    });

    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void APartLetGoOverItsSeatGoesInAndTheDeviceTurnsIfItMust(float turned) => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, record => record.Part("board").faceToFit = true);
        var board = level.byId["board"];
        var finger = Press(level.At("board")).By(0, -20);
        level.device.LocalRotation = Maths.Euler(0, 0, turned);
        finger.To(level.OverSeat("board") + new Vector2(50, 0)).Rest(0.3);
        Assert.True(level.Carrying.DragNearNow);
        Near.Equal(new Vector2(-50, 0), level.Carrying.DragOffHome(board), 1);

        finger.Up();
        level.Still();
        Rig.Seconds(0.3);
        Assert.True(board is { inDevice: true, spot: null } && level.Sight.FacesCamera(board) && !level.Mat.deskOrder.Contains(board));
        Assert.Equal((board.homePos, board.homeQuat, Vector3.One),
            (board.obj.LocalPosition, board.obj.LocalRotation, board.obj.LocalScale));
    });

    [Theory]
    [InlineData(1, 0.4, false)]
    [InlineData(1, 0.5, true)]
    [InlineData(0, 0.5, false)]
    public void AFittedPartComesOutAgainOnlyAfterALongPress(int job, double pressed, bool comesOut) => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(job);
        var lid = level.byId["lid"];
        Press(level.At("lid")).Rest(pressed).By(0, -60);
        Assert.Equal((comesOut, false), (level.Carrying.dragging == lid, lid.Glows()));
        Assert.True(comesOut || lid.obj.LocalPosition == lid.homePos);
    });

    [Fact]
    public void WhoPullsAtThePartThatHasJustGoneInIsToldOnceToHoldIt() => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(1);
        level.TakeOut("lid");
        foreach (string? told in (string?[])["HOLD it first to take it out again", null])
        {
            if (!level.byId["lid"].inDevice)
                level.Moves.Install(level.byId["lid"]).Play();
            level.Still();
            level.hud.HeadlineOff(level.hud.headline.Words);
            Rig.Seconds(1);
            MouseTests.Drag(level.At("lid"), new Vector2(0, -60));
            Assert.Equal(told, level.hud.HeadlineShown ? level.hud.headline.Words : null);
        }
    });

    [Fact]
    public void AFittedScrewComesOutAgainUnderALongerPress() => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(1);
        var screw = level.byId["s1"];
        level.Moves.Install(screw).Play();
        var finger = Press(level.At("s1")).Rest(0.9);
        Assert.True(screw.inDevice);
        finger.Rest(0.2).Up();
        level.Still();
        Assert.True(!screw.inDevice && level.Marks.Ghosts.HoleShown(screw));
    });

    [Fact]
    public void TheLastPartGoesStraightToTheBenchAndBackToItsStandAsItLies() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record =>
        {
            record.game!.parts.Add(new LivePart { id = "base", dirt = "dust", dist = -1 });
            record.Part("base").outDir = [0, 1, 0];
        }).TornDown();
        var last = level.byId["base"];
        Press(level.Hints.DeviceScreenCentre() + new Vector2(70, 30)).Rest(0.2).By(0, -30).Up();
        Assert.True(!level.Carrying.Dragging && level.RepairBench.benchPart == last && last.kept);

        level.Still();
        level.View.RotateBy(40, 20);
        var turn = last.obj.Rotation;
        last.dirtClean = true;
        level.RepairBench.BenchDone(last).Play();
        Assert.True(last.inDevice);
        Near.Equal(turn, last.obj.Rotation);
    });

    [Fact]
    public void AHingedLidOpensBeforeItSlidesAndClosesAfter() => Rig.Run(() =>
    {
        var level = Unscrewed(1, plan: "swing: ['lid:1,0,0:-80:0,1.1,-3']");
        var lid = level.byId["lid"];
        var removal = level.Moves.Remove(lid);
        Rig.Seconds(0.45);
        Assert.Equal(80, Maths.Angle(lid.homeQuat, lid.obj.LocalRotation), 0.5f);
        removal.Play();

        var fitting = level.Moves.Install(lid);
        Rig.Until(() => lid.obj.Parent == level.inner);
        Assert.Equal(80, Maths.Angle(lid.homeQuat, lid.obj.LocalRotation), 0.5f);
        fitting.Play();
        Near.Equal(lid.homeQuat, lid.obj.LocalRotation);
    });

    [Fact]
    public void ABatteryTakesWhicheverFreeSeatItIsBroughtTo() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, record =>
        {
            foreach (var (id, x) in new[] { ("a", 2.5f), ("b", -2.5f) })
                record.parts.Add(BoxDevice.Part(id, new(x, 0.5f, 2.6f), new(2, 0.5f, 0.5f), Vector3.Up, "lid")
                    .With(cell => cell.name = "Battery"));
            record.Part("base").after.AddRange("a", "b");
        });
        var other = level.byId["b"].homePos;
        Press(level.At("a")).To(level.OverSeat("b")).Rest(0.3).Up();
        level.Still();
        Near.Equal(other, level.byId["a"].obj.LocalPosition);
    });

    [Fact]
    public void AFingerThatJustMissesAFreePartStillTakesIt() => Rig.Run(() =>
    {
        var level =
            TestBench.Open(3, record => record.parts.Add(BoxDevice.Part("knob", new(0, 1.6f, 0), new(0.6f, 0.4f, 0.6f), Vector3.Up)));
        var knob = level.At("knob");
        string Outcome(Vector2 at) => level.Picking.TapOutcome(at.X, at.Y, old: false);
        Assert.Equal("take:knob", Outcome(knob + new Vector2(0, 30)));
        Assert.Equal("slip:lid", Outcome(knob + new Vector2(0, 65)));
        Assert.Equal("screw:s1", Outcome(level.At("s1") + new Vector2(0, 35)));
        Assert.Equal("none", Outcome(BareMat));

        var lid = level.Picking.GrabPoint(level.byId["lid"]);
        Assert.Equal(level.byId["lid"], level.Queries.PickAt(lid.X, lid.Y));
        Assert.Equal((0, "none"), (level.Sight.VisibleNow(level.byId["board"], 10), level.Mat.MatStackReport()));
    });

    [Fact]
    public void APullThatIsQuickerThanTheSearchStillEndsNeatly() => Rig.Run(() =>
    {
        var level = Unscrewed(0);
        var lid = level.byId["lid"];
        Press(level.At("lid")).By(0, -90, frames: 1).Up();
        level.Still();
        Near.Equal(level.Mat.DeskXf(lid).pos, lid.obj.Position);
        Rig.ExpectLog("[mat] neat lid: at");
    });

    [Fact]
    public void ThePlansRebuildStepsGoBeforeTheOrderOfParts() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, plan: "rebuild: ['lid|gone', 'board']");
        Assert.Equal("lid", level.parts.Where(level.Order.CanInstall).Ids());
    });

    [Fact]
    public void TheRemovalOrderHoldsEachPartOnceThoughSomeWaitForEachOther() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Assert.Equal("s1,s2,lid,board,base", level.Order.RemovalOrder().Ids());
        level.byId["board"].def.after.Add("base");
        level.byId["s1"].def.after.Add("nobody");
        Assert.Equal("s1,s2,lid,base,board", level.Order.RemovalOrder().Ids());
    });

    [Fact]
    public void AFoundThingIsShownAndLeavesTheJobWithTheOrderOfTheOthersIntact() => Rig.Run(() =>
    {
        var level = Unscrewed(3, record =>
        {
            record.parts.Add(BoxDevice.Part("coin", new(0, 0.75f, 0), new(2, 0.1f, 2), Vector3.Up, "lid")
                .With(coin => coin.found = new FoundData { en = "A coin" }));
            record.Part("board").after = ["coin"];
        });
        var coin = level.byId["coin"];
        (BenchGame.Instance!.uiDown, BenchGame.Instance.uiUp) = (UiInput.Down, UiInput.Up);
        level.TakeOut("lid");
        Press(level.At("coin")).Rest(0.2).By(0, -40).Up();
        Rig.Until(() => UiInput.Hit(BareMat) != null, seconds: 2);

        Tap(BareMat);
        Rig.Seconds(1.1);
        Assert.True(level.FoundItems.FoundOpen && !level.Memory.Steady);
        // Whoever looks at it for longer still closes it with this tap, and takes nothing out.
        Rig.Seconds(5);
        Tap(BareMat);
        Rig.Seconds(1.4);
        Assert.Equal((false, false, null, 0), (level.Busy, coin.obj.Active, UiInput.Hit(BareMat), Watchdog.WatchdogFires));
        Assert.Equal([coin.def], level.FoundItems.foundItems);

        level.TornDown().Shortcuts.CheatSkipStep().Play();
        Assert.Equal("board", level.parts.Where(level.Order.CanInstall).Ids());
    });
}
