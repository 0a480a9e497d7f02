/*
 * Checks what comes of taps, pulls and drops on parts: whether a part comes out, goes in, returns,
 * or is refused with a headline, a glow and a counted mistake. Most tests build a small box
 * device, often with an extra shelf, knob or cap whose blockers are known, and bring it to a
 * starting point with Unscrewed or ReadyToRebuild. They then act through touches, the mouse or the
 * level's own moves, and let time pass before looking, as answers and flights are delayed. The
 * waits are part of what is tested, so changing one may change the case.
 */
using static GameTests.Touches;

namespace GameTests;

/// <summary>Pulling, carrying, fitting, and being refused.</summary>
public class HandlingTests
{
    /// <summary>
    /// Opens a job, takes it apart and skips the step that follows, so that the rebuild can begin.
    /// The assertion stops a test here if the level isn't at its build step, rather than letting it
    /// fail later for no visible reason.
    /// </summary>
    internal static Level ReadyToRebuild(int job, Action<DeviceData>? edit = null, string? plan = null)
    {
        var level = TestBench.Open(job, edit, plan).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        Rig.Seconds(0.6);
        Assert.Equal("build", level.StepNow);
        return level;
    }

    /// <summary>
    /// Opens a job with both screws out, which leaves the lid free to be pulled. The wait lets them
    /// settle before the first touch.
    /// </summary>
    internal static Level Unscrewed(int job, Action<DeviceData>? edit = null, string? plan = null)
    {
        var level = TestBench.Open(job, edit, plan);
        level.TakeOut("s1", "s2");
        Rig.Seconds(0.6);
        return level;
    }

    /// <summary>
    /// With the screws in, they alone are named and outlined although the lid holds the shelf too.
    /// Once they are out it is the lid's turn.
    /// </summary>
    [Theory]
    [InlineData(0, false, "s1,s2", "Screws first")]
    [InlineData(2, true, "lid", "Lid first")]
    [InlineData(3, true, "lid", "Lid first")]
    public void ABlockedPartShakesAndWhatIsInItsWayIsOutlined(int job, bool unscrewed, string inTheWay, string reason) => Rig.Run(() =>
    {
        var level = unscrewed ? Unscrewed(job, AddShelf, OnBase) : TestBench.Open(job, AddShelf, OnBase);
        // The tip is led to PointOut, which lets what is in the way be outlined.
        level.Hints.onDriverTip = level.Hints.PointOut;
        var (blocked, heard) = (level.byId["shelf"], Listen());
        for (int tries = 1; tries <= 3; tries++)
        {
            Tap(OnShelf(level));
            Rig.Seconds(0.4);
            // After 0.4 seconds the part is caught in the middle of its shake. At one second the
            // headline and the glow are there, and 3.5 seconds later the part is home and the glow
            // gone.
            Assert.NotEqual(blocked.homePos, blocked.obj.LocalPosition);
            Rig.Seconds(0.6);
            Assert.Equal((inTheWay, reason, true),
                (level.parts.Where(part => part.Glows()).Ids(), level.hud.headline.Words, level.hud.HeadlineShown));
            Rig.Seconds(3.5);
            Near.Equal(blocked.homePos, blocked.obj.LocalPosition);
            // Three rounds show that each refusal counts exactly one mistake, makes one sound and
            // leaves nothing behind that would change the next.
            Assert.Equal((tries, true, false), (level.stats.mistakes, blocked.inDevice, level.parts.Exists(part => part.Glows())));
            Assert.Equal(tries, heard.Count(sound => sound == "SFX_Plastic_Shake"));
        }
    });

    /// <summary>Somebody clicks a blocked part and at once a screw, and is told how that is turned.</summary>
    [Theory]
    [InlineData(1, 0.5)]
    [InlineData(3, 0.5)]
    [InlineData(3, 0.15)]
    public void ARefusalThatIsStillWaitingGivesWayToALineThatComesUpMeanwhile(int job, double later) => Rig.Run(() =>
    {
        var level = TestBench.Open(job, AddShelf, OnBase);
        level.Hints.onDriverTip = level.Hints.PointOut;
        Tap(OnShelf(level));
        // The second tap comes while the refusal of the first is still waiting to be shown.
        Rig.Seconds(later);
        Tap(level.At("s1"));
        string words = level.hud.headline.Words;
        Assert.StartsWith("HOLD", words);
        // Long enough for the refusal to have come up. The line about holding the screw must still
        // stand and s1 alone glow, though the refused tap keeps its mistake.
        Rig.Seconds(1);
        Assert.Equal((words, true, "s1", 1), (level.hud.headline.Words, level.hud.HeadlineShown, level.parts.Where(part => part.Glows()).Ids(), level.stats.mistakes));
    });

    [Fact]
    public void NoLineFromBeforeThePressKeepsARefusalFromBeingHeard() => Rig.Run(() =>
    {
        // Stands in the headline's place as a lesson's line would, either all along or taken away
        // and put back after the tap.
        const string Lesson = "DRAG it";
        var level = TestBench.Open(3, record =>
        {
            AddShelf(record);
            record.parts.Add(BoxDevice.Part("knob", new(0, 0.5f, -5), new(6, 0.3f, 3.6f), Vector3.Up, "cap"));
            record.parts.Add(BoxDevice.Part("cap", new(0, 1, -5), new(1, 0.3f, 1), Vector3.Up));
        }, OnBase);
        // It has stood since before the press, or comes back when the finger has gone.
        foreach (bool comesBack in new[] { false, true })
        {
            level.hud.TutLine(Lesson, 60, 0);
            Tap(OnShelf(level));
            if (comesBack)
            {
                level.hud.TutLineOff(Lesson);
                Rig.Seconds(0.4);
                level.hud.TutLine(Lesson, 60, 0);
            }
            Rig.Seconds(1);
            Assert.Equal("Screws first", level.hud.headline.Words);
            Rig.Seconds(4);
        }

        // Nor does the answer to the press before.
        Tap(OnShelf(level));
        Rig.Seconds(0.5);
        // The point lies 2 along the knob, clear of the cap, which covers only half a unit to each
        // side of the middle.
        Tap(level.world.Project(level.byId["knob"].obj.PointToWorld(new Vector3(2, 0.15f, 0))));
        // The second answer is still waiting at this moment, so the first must be showing. After
        // another 0.6 seconds the cap is named; two refusals in the loop and two here make four
        // mistakes.
        Rig.Seconds(0.4);
        Assert.Equal("Screws first", level.hud.headline.Words);
        Rig.Seconds(0.6);
        Assert.Equal(("Cap first", 4), (level.hud.headline.Words, level.stats.mistakes));
    });

    /// <summary>The click's answer waits for a second click, and that to the pull doesn't.</summary>
    [Fact]
    public void ThePullAtAPartIsAnsweredLastThoughTheClickBeforeItWaitedLonger() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, record =>
        {
            AddShelf(record);
            record.parts.Add(BoxDevice.Part("knob", new(0, 0.5f, -5), new(6, 0.3f, 3.6f), Vector3.Up, "cap"));
            record.parts.Add(BoxDevice.Part("cap", new(0, 1, -5), new(1, 0.3f, 1), Vector3.Up));
        }, OnBase);
        // A click on the shelf, then 0.15 seconds later a pull at the knob. The pull is answered
        // without delay, so the older click's answer would come up after it and cover it if it
        // weren't dropped.
        MouseTests.Move(OnShelf(level));
        MouseTests.Button(pressed: true);
        MouseTests.Button(pressed: false);
        Rig.Seconds(0.15);
        var knob = level.world.Project(level.byId["knob"].obj.PointToWorld(new Vector3(2, 0.15f, 0)));
        MouseTests.Move(knob, rest: 0);
        MouseTests.Button(pressed: true);
        MouseTests.Move(knob - new Vector2(0, 70));
        Rig.Seconds(1);
        Assert.Equal(("Cap first", true), (level.hud.headline.Words, level.hud.HeadlineShown));
    });

    /// <summary>It sticks out from under the lid, so that a finger can get at it, and lid and screws hold it.</summary>
    internal static void AddShelf(DeviceData record) =>
        record.parts.Add(BoxDevice.Part("shelf", new(0, 0.5f, 5), new(6, 0.3f, 3.6f), Vector3.Up, "lid", "s1", "s2")
            .With(part => part.strict = true));

    /// <summary>
    /// Plan text that makes the base the device's base part.
    /// </summary>
    internal const string OnBase = "basePart: 'base'";

    /// <summary>
    /// The point is 1.2 along the shelf from its middle, on the end that sticks out from under the
    /// lid. Nearer the middle the finger would hit the lid.
    /// </summary>
    internal static Vector2 OnShelf(Level level) => level.world.Project(level.byId["shelf"].obj.PointToWorld(new Vector3(0, 0.15f, 1.2f)));

    [Fact]
    public void ASwipeOnABlockedPartTurnsTheDevice() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, AddShelf, OnBase);
        var before = level.device.LocalRotation;
        // The screws are still in, so the lid can't come. The swipe must turn the device by more
        // than 20 degrees and not be held against the player as a mistake.
        Press(level.At("lid")).By(-80, 0).Up();
        Rig.Seconds(1);
        Assert.Equal((true, 0), (Maths.Angle(before, level.device.LocalRotation) > 20, level.stats.mistakes));
    });

    /// <summary>It is named, and the hand drags until it is in view.</summary>
    [Fact]
    public void TheHandShowsWhichWayWhatIsInTheWayLies() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, AddShelf, OnBase);
        // Upside down, the screws that hold the lid are out of sight.
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        level.Moves.TryRemove(level.byId["lid"]);
        Rig.Seconds(1);
        Assert.Equal("Screws first, on another side", level.hud.headline.Words);
        // Follows the hand as a player would: press where it starts, drag the way it shows, and
        // ask again. The hint ends the loop by returning null, and a fourth drag fails the test.
        // None of the drags may pull the lid off.
        for (int drags = 0; level.Hints.TurnToPartHint() is { } way; drags++)
        {
            Assert.True(drags < 3);
            Press(way.at).To(way.at + way.dir).Rest(0.2).Up();
            Rig.Seconds(1);
        }
        Assert.True(level.Sight.InView(level.byId["s1"]) && level.byId["lid"].inDevice);
    });

    /// <summary>The fifth refusal in a row from the sixth job on, and the fifth slip of any kind from the fourth on.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(5)]
    public void WhoIsRefusedAgainAndAgainIsTurnedToTheNextMove(int job) => Rig.Run(() =>
    {
        var level = TestBench.Open(job, AddShelf, OnBase);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        for (int tries = 1; tries <= 5; tries++)
        {
            // Checked before each try, the fifth too, so the device can't have turned to the
            // screws any earlier than after the fifth refusal.
            Assert.False(level.Sight.InView(level.byId["s1"]));
            level.Moves.TryRemove(level.byId["shelf"]);
            Rig.Seconds(2);
        }
        Assert.Equal((5, true), (level.stats.mistakes, level.Sight.InView(level.byId["s1"])));
    });

    [Fact]
    public void APartThatIsTriedTooEarlyGoesBackWhereItLay() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3);
        var lid = level.byId["lid"];
        var lay = lid.obj.Position;
        // The lid is carried right over its seat, but the board has to go in before it. It must
        // return to the very place from which it was taken.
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
        // The knob sits on top and nothing holds it, so it can be pulled at once.
        var level = TestBench.Open(index, record => record.parts.Add(BoxDevice.Part("knob", new(0, 1.7f, 0), new(1, 0.6f, 1), Vector3.Up)));
        Press(level.At("knob")).By(across, 30, frames: 12).Rest(0.3).Up();
        level.Still();
        float middle = level.world.Project(level.device.Position).X;
        // Only the side counts: pulled to the left it must come to rest left of the device's
        // middle on the screen, pulled to the right, right of it.
        Assert.Equal(Math.Sign(across), MathF.Sign(level.world.Project(level.byId["knob"].obj.Position).X - middle));
    });

    [Theory]
    [InlineData("yellowphone")]
    [InlineData("toaster2")]
    [InlineData("y2kdigicam")]
    [InlineData("gachapon")]
    [InlineData("gamingpc")]
    public void WhateverComesFirstIsNamedAndGlowsWhereItIsSeen(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        level.Hints.onDriverTip = level.Hints.PointOut;
        // Works through a real device layer by layer. As long as a part other than a screw can
        // come out, each one that is still blocked is tried and must be answered; then the free
        // one is taken, which opens the next layer and keeps the loop going.
        while (level.parts.Find(part => !part.screw && level.Order.CanRemove(part) && level.Order.TearSet.Contains(part)) is { } free)
        {
            foreach (var blocked in level.parts.FindAll(part => part is { screw: false, inDevice: true } && level.Order.TearSet.Contains(part)
                && level.Order.Blockers(part).Count > 0))
            {
                level.Moves.TryRemove(blocked);
                Rig.Seconds(1.3);
                Assert.True(level.hud is { HeadlineShown: true, headline.Words: var words } && words.Contains(" first"), $"{blocked}: nothing is said");
                // What is in the way either glows in view or is remembered as sought, for when it
                // lies on another side.
                Assert.True(level.Hints.PartToOutline() != null || level.Refusals.Sought != null, $"{blocked}: nothing glows");
            }
            level.TakeOut(free.Id);
            Rig.Seconds(0.3);
        }
    });

    /// <summary>The way to what was sought is no longer shown.</summary>
    [Fact]
    public void WhoPullsAPartOffHasGoneOn() => Rig.Run(() =>
    {
        var level = Unscrewed(3, record =>
        {
            AddShelf(record);
            record.parts.Add(BoxDevice.Part("knob", new(0, -0.6f, 0), new(2, 0.6f, 2), Vector3.Down));
            // This replaces the shelf's blockers, so the knob underneath is all that holds it, and
            // the answer must point to another side.
            record.Part("shelf").after = ["knob"];
        }, OnBase);
        level.Moves.TryRemove(level.byId["shelf"]);
        Rig.Seconds(1);
        Assert.Equal(("Knob first, on another side", true), (level.hud.headline.Words, level.Hints.TurnToPartHint() != null));
        Assert.True(level.Refusals.SendsRound);
        // The lid is free and has nothing to do with the knob. Taking it shows that the player has
        // moved on, so the line goes at once and the hand no longer shows the way round.
        Press(level.At("lid")).By(200, 30, frames: 12).Rest(0.3).Up();
        Assert.False(level.hud.HeadlineShown);
        level.Still();
        Assert.Equal((false, null), (level.byId["lid"].inDevice, level.Hints.TurnToPartHint()));
    });

    /// <summary>Meanwhile the hand may show how to turn to what the first answer named.</summary>
    [Fact]
    public void TheSecondPullAtABlockedPartIsAnsweredToo() => Rig.Run(() =>
    {
        const string Answer = "Knob first, on another side";
        var level = Unscrewed(3, record =>
        {
            AddShelf(record);
            record.parts.Add(BoxDevice.Part("knob", new(0, -0.6f, 0), new(2, 0.6f, 2), Vector3.Down));
            record.Part("shelf").after = ["knob"];
        }, OnBase);
        // The lessons run in each frame here, so that the hand may be showing something when the
        // next pull comes.
        BenchGame.Instance!.onFrame = new Lessons(BenchGame.Instance).Tick;
        // The pauses between pulls fall at several moments around three seconds.
        foreach (double pause in (double[])[0, 2.8, 3, 3.2, 3.4])
        {
            Rig.Seconds(pause);
            // The answer has the same words each time, so the words alone wouldn't show that it
            // was given again. The count of lines must grow as well.
            int lines = level.hud.headline.Count;
            MouseTests.Move(OnShelf(level));
            MouseTests.Button(pressed: true);
            MouseTests.Move(OnShelf(level) + new Vector2(0, 30), rest: 0.1);
            MouseTests.Button(pressed: false);
            Rig.Until(() => level.hud.headline.Count > lines && level.hud.headline.Words == Answer, seconds: 1);
        }
    });

    /// <summary>Nobody is sent round the device once for each.</summary>
    [Fact]
    public void WhatSeveralPartsOnAnotherSideHoldSaysHowMany() => Rig.Run(() =>
    {
        var level = Unscrewed(3, record =>
        {
            AddShelf(record);
            // The cap holds the knob and the knob holds the shelf, both underneath. The cap is
            // named as it comes first, and the count covers the two.
            record.parts.Add(BoxDevice.Part("knob", new(0, -0.6f, 0), new(2, 0.6f, 2), Vector3.Down, "cap"));
            record.parts.Add(BoxDevice.Part("cap", new(0, -1.2f, 0), new(1, 0.6f, 1), Vector3.Down));
            record.Part("shelf").after = ["knob"];
        }, OnBase);
        level.Moves.TryRemove(level.byId["shelf"]);
        Rig.Seconds(1);
        Assert.Equal("Cap first, on another side (1 of 2)", level.hud.headline.Words);
    });

    /// <summary>
    /// A finger with no rest is a tap, even if the frame in which it lifts lasts 0.9 seconds. One
    /// that rested for 1.5 seconds is a long press and leaves the lid in.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1.5, false)]
    public void AStalledFrameDoesNotMakeATapALongPress(double held, bool taken) => Rig.Run(() =>
    {
        var level = Unscrewed(3);
        var finger = Press(level.At("lid")).Rest(held);
        // Set only now, so that the time of the press itself still passes in frames of the usual
        // length.
        Clock.FixedStep = 0.9f;
        finger.Up();
        Assert.Equal(taken, !level.byId["lid"].inDevice);
    });

    /// <summary>Only in the first jobs does the device turn to it.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(4, false)]
    public void WhatIsInTheWayOutOfSightIsNamedAtOnce(int job, bool turns) => Rig.Run(() =>
    {
        // The plate lies underneath, held by the screws on top. With the device upside down it
        // faces the player while they are hidden.
        var level = TestBench.Open(job, record =>
            record.parts.Add(BoxDevice.Part("plate", new(0, -0.6f, 0), new(5, 0.4f, 4), Vector3.Down, "s1", "s2")));
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Tap(level.Hints.DeviceScreenCentre());
        Rig.Seconds(1.6);
        Assert.Equal(("Screws first, on another side", turns), (level.hud.headline.Words, level.Sight.InView(level.byId["s1"])));
    });

    [Fact]
    public void APartThatComesTooEarlyGoesBackToTheMatAndTheOneBeforeItIsShown() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(1);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var (lid, heard) = (level.byId["lid"], Listen());
        for (int tries = 1; tries <= 3; tries++)
        {
            var finger = Press(level.At("lid")).To(level.OverSeat("lid")).Rest(0.2);
            // Though the lid is over its seat it isn't offered it, as the board must go in first.
            Assert.False(level.Carrying.DragNearNow);
            finger.Up();
            Rig.Seconds(0.7);
            Assert.True(level.byId["board"].Glows());
            Rig.Seconds(1);
            // Before the next try the lid must have finished its way back and have a spot on the
            // mat again.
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
        // The tap on the loose lid puts nothing on the bench. It is answered with a line, and the
        // board, which is still in the device, glows.
        Assert.Equal(("Take it all apart first", null, true),
            (level.hud.headline.Words, level.RepairBench.benchPart, level.byId["board"].Glows()));
    });

    /// <summary>A quick swipe against its way out turns the device, but for the first job and a part that a hint has just shown.</summary>
    [Theory]
    [InlineData(1, 0, 1, true)]
    [InlineData(1, 0, -1, false)]
    [InlineData(1, 0.2, -1, true)]
    [InlineData(0, 0, -1, true)]
    [InlineData(1, 0, -1, true, true)]
    public void AFreePartComesOutTheWayItIsMadeTo(int job, double rested, int along, bool comes, bool pointedAt = false) => Rig.Run(() =>
    {
        // The lid's way out is slanted to one side, so that it has a clear direction on the screen
        // to swipe along or against.
        var level = Unscrewed(job, record => record.Part("lid").outDir = [-0.8f, 0.6f, 0]);
        if (pointedAt)
            level.Hands.PointPart(level.byId["lid"], 5);
        // A swipe of 40 along the projected way out, or straight against it when along is -1.
        var swipe = 40 * along * level.Sight.OutOnScreen(level.byId["lid"])!.Value;
        // Rested on for 0.2 seconds first, the lid comes even against its way out. Without that
        // rest the same swipe turns the device.
        Press(level.At("lid")).Rest(rested).By(swipe.X, swipe.Y, frames: 3);
        Assert.Equal((comes, !comes), (level.Carrying.Dragging, level.Hands.Rotating));
    });

    [Fact]
    public void ALidThatFacesThePlayerComesWhicheverWayItIsSwiped() => Rig.Run(() =>
    {
        foreach (int way in (int[])[-40, 40])
        {
            var level = Unscrewed(1);
            // Turned so that the lid's way out points at the camera, it has no direction to speak
            // of on the screen, so swipes up and down must both take the lid.
            level.device.LocalRotation = Level.ThreeFromTo(Vector3.Up, level.ToCamera(level.device.Position));
            var finger = Press(level.At("lid")).By(0, way, frames: 3);
            Assert.True(level.Carrying.Dragging);
            finger.Up();
        }
    });

    /// <summary>
    /// The first job's lid lands on the mat even after a short pull down, while in the next job the
    /// same pull leaves it near its seat and it goes back. Pulled away far enough, it ends neatly
    /// on the mat there too.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 70, "neat")]
    [InlineData(1, 0, 40, "back")]
    [InlineData(1, 0, 70, "back")]
    [InlineData(1, 0, -120, "neat")]
    [InlineData(1, -60, 330, "neat")]
    public void WhereAPulledPartIsLetGoDecidesWhereItEnds(int job, float dx, float dy, string end) => Rig.Run(() =>
    {
        var level = Unscrewed(job);
        var lid = level.byId["lid"];
        var finger = Press(level.At("lid")).Rest(0.2).By(dx, dy);
        // A second finger swipes the mat while the lid is held. The lid must stay in the first
        // finger's hand.
        Press(BareMat).By(30, 0).Up();
        Rig.Seconds(0.3);
        Assert.Equal((lid, end == "back"), (level.Carrying.dragging, level.Carrying.DragNearNow));

        finger.Up();
        level.Still();
        // Back in the device, laid down neatly as the log tells, or just dropped. Whichever it is,
        // the part must lie exactly where its seat or its place on the mat says.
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
        // The device is turned while the board is already in the hand, so at 180 its seat faces
        // away and the device has to turn for the part to go in.
        level.device.LocalRotation = Maths.Euler(0, 0, turned);
        finger.To(level.OverSeat("board") + new Vector2(50, 0)).Rest(0.3);
        Assert.True(level.Carrying.DragNearNow);
        // Held 50 to the right of its seat, the part has 50 to the left still to go, hence the
        // minus.
        Near.Equal(new Vector2(-50, 0), level.Carrying.DragOffHome(board), 1);

        finger.Up();
        level.Still();
        Rig.Seconds(0.3);
        // A fitted part gives up its spot and its place in the mat's order. Left there, it would
        // still count as lying on the mat.
        Assert.True(board is { inDevice: true, spot: null } && level.Sight.FacesCamera(board) && !level.Mat.deskOrder.Contains(board));
        // Compared exactly: position, turn and size must be the home values themselves, with no
        // remainder of the flight.
        Assert.Equal((board.homePos, board.homeQuat, Vector3.One),
            (board.obj.LocalPosition, board.obj.LocalRotation, board.obj.LocalScale));
    });

    [Fact]
    public void WhoLetsAPartGoOnTheDeviceBesideItsSeatIsShownThat() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3, record => record.parts.Add(BoxDevice.Part("knob", new(-3, 0.5f, 2.4f), new(0.6f, 0.4f, 0.6f), Vector3.Up)));
        var seat = level.OverSeat("knob");
        // Twice the way from the knob's seat to the base's leads to the point opposite the seat,
        // which is over the device but away from where the knob belongs.
        Press(level.At("knob")).By(0, -20).To(seat + 2 * (level.OverSeat("base") - seat)).Rest(0.3).Up();
        Rig.Frames();
        Assert.Equal((false, true), (level.byId["knob"].inDevice, level.Hints.Ghosts.seatGhost?.Active));
        Rig.Seconds(2.5);
        // The ghost of the seat fades by itself after the drop, and comes back as soon as the knob
        // is taken up again.
        Assert.False(level.Hints.Ghosts.seatGhost!.Active);
        Press(level.At("knob")).By(0, -20);
        Assert.True(level.Hints.Ghosts.seatGhost.Active);
    });

    /// <summary>
    /// In the second job 0.4 seconds of rest is too short and 0.5 is enough. In the first job the
    /// fitted lid stays in however long these presses are.
    /// </summary>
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

    /// <summary>It must be carried to its seat.</summary>
    [Fact]
    public void ATapOnALoosePartOfTheRebuildOnlyFlashesIt() => Rig.Run(() =>
    {
        var level = ReadyToRebuild(3);
        Tap(level.At("board"));
        // The glow answers the tap soon after, while the longer wait below gives a wrongly started
        // flight the time to end in the device.
        Rig.Seconds(0.5);
        Assert.True(level.byId["board"].Glows());
        Rig.Seconds(2);
        Assert.Equal((false, 0), (level.byId["board"].inDevice, level.stats.mistakes));
    });

    [Fact]
    public void AFittedScrewComesOutAgainUnderALongerPress() => Rig.Run(() =>
    {
        var level = ScrewTests.OnlyScrewsOut(1);
        var screw = level.byId["s1"];
        level.Moves.Install(screw).Play();
        // 0.9 seconds leave the screw in, and another 0.2 under the same finger, 1.1 in all, take
        // it out. Its hole is then marked again.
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
            // The base becomes a dirty part with a way out upwards, so that once all else is out
            // it can be pulled and has a reason to go to the bench.
            record.game!.parts.Add(new LivePart { id = "base", dirt = "dust", dist = -1 });
            record.Part("base").outDir = [0, 1, 0];
        }).TornDown();
        var last = level.byId["base"];
        Press(level.Hints.DeviceScreenCentre() + new Vector2(70, 30)).Rest(0.2).By(0, -30).Up();
        // It never hangs in the hand: the pull sends it to the bench at once and marks it as kept.
        Assert.True(!level.Carrying.Dragging && level.RepairBench.benchPart == last && last.kept);

        level.Still();
        // Turned on the bench to an angle that no stand would give it, so that the comparison
        // below can tell whether it was kept.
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
        // By now the lid has swung open fully and still hangs on the device. The plan says -80 and
        // the angle between two turns has no sign, hence 80.
        Rig.Seconds(0.45);
        Assert.Equal(80, Maths.Angle(lid.homeQuat, lid.obj.LocalRotation), 0.5f);
        removal.Play();

        var fitting = level.Moves.Install(lid);
        // The moment at which the lid is hung into the device again. It must arrive open and close
        // only from there.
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
            // Two cells of the same name, one to each side, which makes them interchangeable.
            foreach (var (id, x) in new[] { ("a", 2.5f), ("b", -2.5f) })
                record.parts.Add(BoxDevice.Part(id, new(x, 0.5f, 2.6f), new(2, 0.5f, 0.5f), Vector3.Up, "lid")
                    .With(cell => cell.name = "Battery"));
            record.Part("base").after.AddRange("a", "b");
        });
        var other = level.byId["b"].homePos;
        Press(level.At("a")).To(level.OverSeat("b")).Rest(0.3).Up();
        level.Still();
        // The cell a was brought to b's seat, so it must lie at the home that b had before, and
        // not go over to its own.
        Near.Equal(other, level.byId["a"].obj.LocalPosition);
    });

    [Fact]
    public void AFingerThatJustMissesAFreePartStillTakesIt() => Rig.Run(() =>
    {
        var level =
            TestBench.Open(3, record => record.parts.Add(BoxDevice.Part("knob", new(0, 1.6f, 0), new(0.6f, 0.4f, 0.6f), Vector3.Up)));
        var knob = level.At("knob");
        // Asks what a tap at a point would do without making it, as the action and the part's id.
        string Outcome(Vector2 at) => level.Picking.TapOutcome(at.X, at.Y, old: false);
        // 30 below its middle the small knob is still taken. At 65 the finger belongs to the lid,
        // which is held by its screws and so only slips.
        Assert.Equal("take:knob", Outcome(knob + new Vector2(0, 30)));
        Assert.Equal("slip:lid", Outcome(knob + new Vector2(0, 65)));
        Assert.Equal("screw:s1", Outcome(level.At("s1") + new Vector2(0, 35)));
        Assert.Equal("none", Outcome(BareMat));

        var lid = level.Picking.GrabPoint(level.byId["lid"]);
        Assert.Equal(level.byId["lid"], level.Queries.PickAt(lid.X, lid.Y));
        // The board is wholly covered by the lid, so nothing of it can be seen.
        Assert.Equal((0, "none"), (level.Sight.VisibleNow(level.byId["board"], 10), level.Mat.MatStackReport()));
    });

    [Fact]
    public void APullThatIsQuickerThanTheSearchStillEndsNeatly() => Rig.Run(() =>
    {
        var level = Unscrewed(0);
        var lid = level.byId["lid"];
        // The whole pull happens in one frame, which leaves no time to look for a place on the mat
        // while dragging. The lid must find its neat place after it is let go.
        Press(level.At("lid")).By(0, -90, frames: 1).Up();
        level.Still();
        Near.Equal(level.Mat.DeskXf(lid).pos, lid.obj.Position);
        Rig.ExpectLog("[mat] neat lid: at");
    });

    [Fact]
    public void ThePlansRebuildStepsGoBeforeTheOrderOfParts() => Rig.Run(() =>
    {
        // The plan puts the lid before the board, against the usual order, and names a part that
        // doesn't exist. Only the lid may then be fitted, and the unknown name must not block it.
        var level = ReadyToRebuild(3, plan: "rebuild: ['lid|gone', 'board']");
        Assert.Equal("lid", level.parts.Where(level.Order.CanInstall).Ids());
    });

    [Fact]
    public void TheRemovalOrderHoldsEachPartOnceThoughSomeWaitForEachOther() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Assert.Equal("s1,s2,lid,board,base", level.Order.RemovalOrder().Ids());
        // The board and the base now wait for each other, and s1 for a part that doesn't exist.
        // The order must still end, with all five parts in it once.
        level.byId["board"].def.after.Add("base");
        level.byId["s1"].def.after.Add("nobody");
        Assert.Equal("s1,s2,lid,base,board", level.Order.RemovalOrder().Ids());
    });

    [Fact]
    public void AFoundThingIsShownAndLeavesTheJobWithTheOrderOfTheOthersIntact() => Rig.Run(() =>
    {
        var level = Unscrewed(3, record =>
        {
            // The coin lies between board and lid as a found thing, and the board can't come out
            // before it.
            record.parts.Add(BoxDevice.Part("coin", new(0, 0.75f, 0), new(2, 0.1f, 2), Vector3.Up, "lid")
                .With(coin => coin.found = new FoundData { en = "A coin" }));
            record.Part("board").after = ["coin"];
        });
        var coin = level.byId["coin"];
        (BenchGame.Instance!.uiDown, BenchGame.Instance.uiUp) = (UiInput.Down, UiInput.Up);
        level.TakeOut("lid");
        Press(level.At("coin")).Rest(0.2).By(0, -40).Up();
        // The card that shows the find is up once the interface answers for a point that was bare
        // mat before.
        Rig.Until(() => UiInput.Hit(BareMat) != null, seconds: 2);

        // This tap comes too soon after the card opened and must not close it.
        Tap(BareMat);
        Rig.Seconds(1.1);
        Assert.True(level.FoundItems.FoundOpen && !level.Memory.Steady);
        // Whoever looks at it for longer still closes it with this tap, and takes nothing out.
        Rig.Seconds(5);
        Tap(BareMat);
        Rig.Seconds(1.4);
        // With the card closed, nothing is busy, the coin is hidden and the bare mat is free of
        // the interface again.
        Assert.Equal((false, false, null, 0), (level.Busy, coin.obj.Active, UiInput.Hit(BareMat), Watchdog.WatchdogFires));
        Assert.Equal([coin.def], level.FoundItems.foundItems);

        level.TornDown().Shortcuts.CheatSkipStep().Play();
        // The coin has left the job, so the board, which came out after it, must be the next to go
        // in and not wait for its return.
        Assert.Equal("board", level.parts.Where(level.Order.CanInstall).Ids());
    });
}
