/*
 * Drives the mouse through clicks that slip, wander, repeat or are cut short, and checks that the
 * level ends as a steady hand would have left it. Click and Clicks build the input from the Move
 * and Button helpers of MouseTests. A test opens a level in a known state, aims, clicks, lets the
 * rig's seconds pass for the animations, and then reads parts, flip times and mistakes. Aim points
 * are mostly taken before the first click, so later clicks land on the same place even when the
 * part there has gone.
 */
using static GameTests.MouseTests;
using static GameTests.Touches;

namespace GameTests;

/// <summary>Hands that tremble, jerk, or click once too often get what a steady one would.</summary>
public class UnsteadyHandsTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    /// <summary>The mouse slips by so much while the button is down.</summary>
    static void Click(Vector2 at, Vector2 slip = default, double held = 0.08)
    {
        Move(at);
        Button(pressed: true);
        // The slip is cut into four moves: (12, 0) passes 3, 6, 9 and 12. Without a slip no move
        // is sent while the button is down. The button comes up where the slip ended, and the held
        // time counts from the end of the slip.
        for (int step = 1; step <= 4 && slip != default; step++)
            Move(at + slip * step / 4);
        Rig.Seconds(held);
        Button(pressed: false);
    }

    static void Clicks(int times, Vector2 at, Vector2 slip = default)
    {
        // Each click moves back to the same point first, so slips don't add up. With 0.08 s held
        // and 0.12 s between, presses follow each other after about 0.2 s, which the game must
        // take for a double click.
        for (int click = 0; click < times; click++)
        {
            Click(at, slip);
            Rig.Seconds(0.12);
        }
    }

    [Theory]
    [InlineData("toaster2", "top", 0)]
    [InlineData("toaster2", "top", 14)]
    [InlineData("bellclock", "cover", 0)]
    public void ADirtyPartThatIsDoubleClickedLiesOnTheBench(string key, string id, float slip) => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open(key, withDesk: true).TornDown();
        Rig.Seconds(1);
        var part = level.byId[id];
        Clicks(2, level.At(id), new Vector2(slip, 0));
        Rig.Seconds(2.5);
        // The bench must still hold the part after the second click, and the distance below shows
        // that it has also arrived there, not merely been assigned.
        Assert.Equal(part, level.RepairBench.benchPart);
        Assert.InRange(Vector3.Distance(level.RepairBench.BenchXf(part).pos, part.obj.Position), 0, 0.05f);
    });

    /// <summary>The last click comes as the part has landed, with its dirty side to the player.</summary>
    [Theory]
    [InlineData(0.06)]
    [InlineData(0.08)]
    public void ATripleClickOnADirtyPartDoesNotTurnItOver(double pause) => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        Rig.Seconds(0.5);
        // Taken once, as the lid flies off after the first click and the other two must fall on
        // the place that it left. With a pause of 0.06 s the third press comes at least 2 × (0.08
        // + 0.06) = 0.28 s after the first, with 0.08 s at least 0.32 s.
        var at = level.At("lid");
        for (int click = 0; click < 3; click++)
        {
            Click(at, new Vector2(12, 0));
            Rig.Seconds(pause);
        }
        Rig.Seconds(1);
        // A turn by the third click would show in flipLessonDone, so it must still be false while
        // the lid lies on the bench.
        Assert.Equal((level.byId["lid"], false), (level.RepairBench.benchPart, level.RepairBench.flipLessonDone));
    });

    /// <summary>What lies under the click, and what came of it.</summary>
    static readonly Dictionary<string, (Func<Level> open, Func<Level, Vector2> at, Func<Level, bool> done)> clicks = new()
    {
        ["a free part"] = (() => HandlingTests.Unscrewed(3), level => level.At("lid"), level => !level.byId["lid"].inDevice && level.byId["board"].inDevice),
        ["a blocked part"] = (() => TestBench.Open(3), level => level.At("lid"), level => level.byId["lid"].inDevice && level.stats.mistakes == 1),
        ["a dirty part on the mat"] = (() => TestBench.Open(3).TornDown(), level => level.At("lid"), level => level.RepairBench.benchPart == level.byId["lid"]),
        ["a badge"] = (() => TestBench.Open(3).TornDown(), level => level.Badges.BadgeOf(level.byId["lid"])!.Value, level => level.RepairBench.benchPart == level.byId["lid"]),
        ["a hole"] = (() => ScrewTests.OnlyScrewsOut(3), level => World.Project(level.Marks.Ghosts.HoleAt(level.byId["s1"])), level => level.byId["s1"].inDevice),
    };

    /// <summary>
    /// Pairs each of the five targets with a slip of 10 and one of about 15.6 (11 both ways), which
    /// makes ten cases. Only the key is passed on, since xUnit can list plain strings and numbers
    /// as separate cases but not delegates.
    /// </summary>
    public static TheoryData<string, float, float> Slips()
    {
        var cases = new TheoryData<string, float, float>();
        foreach (string under in clicks.Keys)
        {
            cases.Add(under, 10, 0);
            cases.Add(under, -11, 11);
        }
        return cases;
    }

    [Theory]
    [MemberData(nameof(Slips))]
    public void AClickThatSlipsIsAClick(string under, float dx, float dy) => Rig.Run(() =>
    {
        var (open, at, done) = clicks[under];
        var level = open();
        Rig.Seconds(1);
        // The aim is worked out only now, after the level has settled for a second, because
        // badges, holes and parts are found from where they stand at that moment.
        Click(at(level), new Vector2(dx, dy));
        Rig.Seconds(2.5);
        Assert.True(done(level));
    });

    /// <summary>It had begun to follow the mouse.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void APartOnTheMatThatIsClickedUnsteadilyStaysThere(int times) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3);
        var (lid, at) = (level.byId["lid"], level.At("lid"));
        var lay = lid.spot!.At;
        Clicks(times, at, new Vector2(12, -8));
        level.Still();
        // The spot must be the same after one click and after two. Two make a double click, which
        // turns the part over where it lies and so sets MatFlipAt; one must leave that unset.
        Assert.Equal((lay, times == 2), (lid.spot!.At, level.Moves.MatFlipAt > 0));
        // An unchanged spot doesn't prove that the part itself came back, as it had already left
        // with the mouse. So its position is compared with the pose that the spot stands for.
        Near.Equal(level.Mat.DeskXf(lid).pos, lid.obj.Position);
    });

    [Fact]
    public void AnUnsteadyDoubleClickTurnsTheDeviceOver() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        Clicks(2, level.At("lid"), new Vector2(12, 8));
        Rig.Seconds(1.5);
        // In this same level a single click on the blocked lid costs a mistake, as the "a blocked
        // part" entry shows. Zero mistakes therefore means that the pair was read as one gesture
        // and not as two tries at the lid.
        Assert.Equal((true, 0), (level.View.FlipAt > 0, level.stats.mistakes));
    });

    /// <summary>A click turns nothing, however it slips, and a drag does.</summary>
    [Theory]
    [InlineData(16, 0, 1)]
    [InlineData(40, 15, 180)]
    public void OnlyADragOnTheMatTurnsTheDevice(float way, float least, float most) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        // The device starts in a tilted pose, so a pull towards some other pose would show in the
        // angle just as a turn by the mouse would.
        level.device.LocalRotation = Maths.Euler(20, 30, 0);
        var from = level.device.LocalRotation;
        // A way of 16 must stay a click and one of 40 must be a drag, so the limit between them
        // has to lie in that range.
        Click(BareMat, new Vector2(way, 0));
        Rig.Seconds(1.5);
        Assert.InRange(Maths.Angle(from, level.device.LocalRotation), least, most);
    });

    [Fact]
    public void AScrewTurnsOutUnderAHandThatTrembles() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        // Here the long hold does the work: the button stays down for a second after a slip of
        // about 15.6, and that slip must not break off the unscrewing.
        Click(level.At("s1"), new Vector2(11, -11), held: 1);
        Assert.False(level.hud.HeadlineShown);
        Rig.Seconds(1);
        Assert.False(level.byId["s1"].inDevice);
    });

    /// <summary>The lid dips away from under a cursor that is at its edge.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void ADoubleClickAtTheRimTurnsTheDeviceOver(float inside) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var rim = level.At("lid");
        // Walks up the screen one pixel at a time until no part is hit. One pixel back is then the
        // last point that still hits, and five pixels back lies a little further in.
        while (level.Picking.PickPart(rim) != null)
            rim.Y--;
        rim.Y += inside;
        // Makes sure that the clicks begin on a seated part. Otherwise a miss at the rim could
        // turn the device for another reason and the test would say nothing.
        Assert.Equal(Touched.Seated, level.Picking.AimAt(rim.X, rim.Y).on);
        Clicks(2, rim);
        Rig.Seconds(1.5);
        Assert.Equal((true, 0), (level.View.FlipAt > 0, level.stats.mistakes));
    });

    [Fact]
    public void ATripleClickTakesOnePartAndTurnsNothing() => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3);
        Clicks(3, level.At("lid"));
        Rig.Seconds(3);
        // The two screws were out from the start and the first click takes the lid. The other two
        // clicks fall on the place that it left and must neither take a part nor count as a double
        // click.
        Assert.Equal(("lid,s1,s2", false), (level.parts.Where(part => !part.inDevice).Ids(), level.View.FlipAt > 0));
    });

    /// <summary>The plate lies open on the side that comes into view under the cursor. Two more clicks turn it back.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(4, false)]
    public void AClickTooManyTakesNothingOfWhatHasJustTurnedToThePlayer(int clicks, bool over) => Rig.Run(() =>
    {
        var level = TurningTests.WithPlateBelow(3);
        Clicks(clicks, level.At("lid"));
        Rig.Seconds(3);
        // Up.Y is near -1 while the device lies upside down. Three clicks are one turn and one
        // click too many; four are two turns that cancel each other.
        Assert.Equal((true, over, 0), (level.parts.TrueForAll(part => part.inDevice), level.device.Up.Y < -0.9f, level.stats.mistakes));
    });

    [Theory]
    [InlineData(0.1)]
    [InlineData(0.4)]
    public void WhoIsTaughtTheDoubleClickMayClickSlowly(double pause) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3);
        // The lid is free, so a first click would normally take it out at once. With the lesson up
        // it must wait for a second click, even one that comes 0.4 s later.
        level.View.FlipLessonUp = true;
        var at = level.At("lid");
        Click(at);
        Rig.Seconds(pause);
        Click(at);
        Rig.Seconds(2);
        Assert.Equal((true, true), (level.byId["lid"].inDevice, level.View.FlipAt > 0));
    });

    /// <summary>The hands aren't free yet.</summary>
    [Fact]
    public void ADoubleClickOnAScrewNeverTurnsTheDeviceOver() => Rig.Run(() =>
    {
        var level = TestBench.Open(0);
        level.Lock.LockInput(level, 1);
        // The lock lasts a second and both clicks take about 0.4 s, so they fall while input is
        // still locked.
        Clicks(2, level.At("s1"));
        Rig.Seconds(2);
        Assert.False(level.View.FlipAt > 0);
    });

    /// <summary>It goes out one way and back another.</summary>
    [Fact]
    public void AClickThatWandersLeavesTheDeviceAsItStood() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var stood = level.device.LocalRotation;
        for (int click = 0; click < 5; click++)
        {
            Move(BareMat);
            Button(pressed: true);
            // The cursor never gets further than about 13 from where it was pressed, though the
            // whole path is about 37 long. So a click has to be judged by its distance and not by
            // the way travelled. Five rounds let small turns add up, and together they may come to
            // no more than 3 degrees.
            foreach (var slip in new Vector2[] { new(9, 1), new(11, 7), new(5, 12), new(-2, 13), new(-8, 9) })
                Move(BareMat + slip);
            Button(pressed: false);
            Rig.Seconds(0.5);
        }
        Assert.InRange(Maths.Angle(stood, level.device.LocalRotation), 0, 3);
    });

    /// <summary>The lesson waits for the second of two clicks on a part. One on another part is none.</summary>
    [Fact]
    public void WhileADoubleClickIsTaughtQuickClicksStillTakeTwoParts() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("yellowphone");
        level.View.FlipLessonUp = true;
        Click(level.At("wheel"));
        Rig.Seconds(0.15);
        Click(level.At("handset"));
        Rig.Seconds(3);
        // Ids come in the order of level.parts, not in the order in which the parts were taken.
        Assert.Equal("wheel,handset", level.parts.Where(part => !part.inDevice).Ids());
    });

    /// <summary>However few pictures show the way, and even if the part can't come before the hand has let go.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(12, false)]
    [InlineData(3, true)]
    [InlineData(3, true, true)]
    public void APartLiesWhereItWasPulledTo(int steps, bool comesLater, bool clicksThere = false) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3, plan: "deviceScale: 0.5");
        var (at, way) = (level.At("lid"), new Vector2(-130, 130));
        // Half a second of locked input outlasts a quick drag, so the removal has to wait until
        // after the button is up and must still remember where the pull ended.
        if (comesLater)
            level.Lock.LockInput(level, 0.5f);
        Drag(at, way, steps);
        if (clicksThere)
            Click(at + way);
        // A removal that was put off isn't under way yet, so the waiting errands have to run out
        // before Still can wait for the movement itself.
        Rig.Until(() => !level.Errands.Waiting);
        level.Still();
        Assert.False(level.byId["lid"].inDevice);
        Assert.InRange(Vector2.Distance(at + way, World.Project(level.PartCentre(level.byId["lid"]))), 0, 40);
    });

    /// <summary>The player may come back to a window that has lost the focus, and finds all as it was.</summary>
    [Theory]
    [InlineData("lid")]
    [InlineData("s1")]
    public void AnotherWindowTakesNothingOut(string id) => Rig.Run(() =>
    {
        var level = id == "lid" ? HandlingTests.Unscrewed(3) : TestBench.Open(3);
        Move(level.At(id));
        Button(pressed: true);
        // The focus goes while the button is still down, and no release follows. For the screw 0.4
        // s is too short to come out, and the two seconds afterwards would be enough if it went on
        // turning.
        Rig.Seconds(0.4);
        App.SetFocus(false);
        Rig.Seconds(2);
        Assert.True(level.byId[id].inDevice);
    });

    /// <summary>Done can't be taken back, and a sticker that was on its way is on the card again.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnotherWindowPressesNothingOnTheCard(bool done) => Rig.Run(() =>
    {
        var level = done ? StyledBox.Open() : StyledBox.Open(paint: null, stickers: "lid");
        if (done)
            level.Brush(StyledBox.Red, -0.5f, 0);
        Move((done ? Dock.ui!.DoneCentre : Dock.ui!.StickerCentre(2))!.Value);
        Button(pressed: true);
        if (!done)
            Move(level.OnStylePart(0.1f, 0.2f));
        // Confirms that the press took hold of what was meant: a sticker is being dragged in one
        // case and none in the other.
        Assert.Equal(!done, level.Styling.Sticking.StickerDragOk);
        App.SetFocus(false);
        Rig.Seconds(3);
        Assert.Equal((Phase.Style, 0, false), (level.phase, level.Styling.Sticking.PlacedStickers, level.Styling.Sticking.StickerDragging));
        App.SetFocus(true);
        // An ordinary tap on Done must still work afterwards, so the press that was cut short may
        // leave nothing held or blocked.
        level.TapDone();
        Rig.Seconds(3);
        Assert.Equal(Phase.Done, level.phase);
    });
}
