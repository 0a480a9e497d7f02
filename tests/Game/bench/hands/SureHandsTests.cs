/*
 * Plays a mouse against a level and checks that whatever it asks for happens, waits its turn or is
 * answered. Tests inside Rig.Run set up a device, act through Click, DoubleClick, Drag or bare
 * Move and Button calls, let time pass, and compare the result. Small box devices come from
 * TestBench and HandlingTests, named ones from FinaleBench. An answer shows as a glow, a headline,
 * a shake or a lean, and stats.mistakes tells whether the act was held against the player. Many
 * tests first make the level busy, by a lock or a part in flight, since that is when a request is
 * easily lost.
 */
using static GameTests.MouseTests;
using static GameTests.Touches;

namespace GameTests;

/// <summary>Whatever a mouse asks is done or answered: at once, or as soon as what moves lies still.</summary>
public class SureHandsTests
{
    /// <summary>
    /// The cursor moves first, because a press acts on what lies under it. No rest is added before
    /// the release, so this does not pass for holding a screw.
    /// </summary>
    internal static void Click(Vector2 at)
    {
        Move(at);
        Button(pressed: true);
        Button(pressed: false);
    }

    /// <summary>
    /// Four frames are a fifteenth of a second at 60 a second, far less than the 0.42 s that still
    /// count as a double click in TwoClicksOnAPartAreNotTwoMistakes.
    /// </summary>
    internal static void DoubleClick(Vector2 at)
    {
        Click(at);
        Rig.Frames(4);
        Click(at);
    }

    /// <summary>
    /// The angle in degrees between an earlier pose and the present one. It has no sign, so it does
    /// not tell which way the device went.
    /// </summary>
    static float Turned(Level level, Quaternion from) => Maths.Angle(from, level.device.LocalRotation);

    /// <summary>The lid's dust is cleaned, and the board's badge shows while the lid still falls to the mat.</summary>
    [Fact]
    public void ABadgeThatIsClickedWhileTheLastPartFallsBringsItsPart() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Rig.Until(() => level.Cleaning.On);
        // Not waited for: the test goes on while the lid is on its way down, which is the moment
        // it is about.
        _ = level.RepairBench.PutBack();
        Rig.Until(() => level.Badges.BadgeOf(level.byId["board"]) != null);
        // Guards the setup. Were the bench free by now, the click would prove nothing about a
        // request that has to wait.
        Assert.True(level.RepairBench.benchBusy);
        Click(level.Badges.BadgeOf(level.byId["board"])!.Value);
        Rig.Until(() => level.RepairBench.benchPart == level.byId["board"], seconds: 2);
    });

    /// <summary>The mat is still hidden behind the part that is getting clean, or just has.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(0.7)]
    public void WhoeverClicksWhereTheNextPartLiesGetsIt(double after) => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        Rig.Until(() => level.Badges.BadgeOf(level.byId["board"]) != null);
        // The badge's place is noted before the lid goes to the bench, because the mat is out of
        // view afterwards and the clicks go where the badge was.
        var next = level.Badges.BadgeOf(level.byId["board"])!.Value;
        level.RepairBench.ToBench(level.byId["lid"]).Play();
        Rig.Until(() => level.Cleaning.On);
        // This click comes while the lid is being cleaned, and must not fetch the board: the lid
        // is still on the bench when it is checked. Only the second click counts.
        Click(next);
        level.Cleaning.AutoCleanUp();
        Rig.Seconds(after);
        Assert.Equal(level.byId["lid"], level.RepairBench.benchPart);
        Click(next);
        Rig.Until(() => level.RepairBench.benchPart == level.byId["board"], seconds: 4);
    });

    /// <summary>The screws of the whale's shell lie deep in it. Seen at a slant, their holes open far from where they end.</summary>
    [Fact]
    public void AClickInTheMouthOfADeepHoleFillsIt() => Rig.Run(1230, 770, () =>
    {
        // Slant is the tilt in degrees that draws the two ends of the hole apart on the stage;
        // Depth is how far the mouth lies from the screw's seat along its way out.
        const float Slant = -45, Depth = 0.9f;
        var level = FinaleBench.Open("bubblemachine", withDesk: true).TornDown();
        level.Mended();
        // Puts parts in until a screw is the next thing asked for, so that only holes are left to
        // click.
        while (level.Hints.HintPart() is { inDevice: false, screw: false } next)
        {
            level.Moves.Install(next).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        var (screw, eye) = (level.Screwdriver.HolesToFill()[0].part, World.cam.Node);
        level.View.TurnToHole(screw, 0.5f).Play();
        Rig.Seconds(1);
        level.device.Rotation = Maths.AngleAxis(Slant, eye.Right) * level.device.Rotation;
        var end = World.Project(level.Marks.Ghosts.HoleAt(screw));
        var mouth = World.Project(level.inner.PointToWorld(screw.homePos + Depth * screw.outDir));
        // Aims 8 past the mouth on the side away from the hole's end, so that neither the end nor
        // the exact mouth is hit.
        var at = mouth + 8 * (mouth - end).Normalised;
        // Guards the setup: any nearer to the end, the click could fill the hole without the mouth
        // being known at all.
        Assert.InRange(Vector2.Distance(at, end), 31, 60);
        Click(at);
        Rig.Seconds(3);
        Assert.True(screw.inDevice);
    });

    /// <summary>Seen at a slant, the hole shows, and the screw in it doesn't.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(1.4)]
    public void WhoeverPressesTheHoleOfAHiddenScrewLooksIntoIt(double held) => Rig.Run(1230, 770, () =>
    {
        const float Slant = -50;
        var level = FinaleBench.Open("bubblemachine", withDesk: true);
        var (screw, eye) = (level.byId["s0"], World.cam.Node);
        level.View.TurnToHole(screw, 0.5f).Play();
        Rig.Seconds(1);
        level.device.Rotation = Maths.AngleAxis(Slant, eye.Right) * level.device.Rotation;
        Rig.Frames(2);
        // Guards the setup: the tilt must really hide the screw, or the press would simply take
        // hold of it.
        Assert.False(level.Sight.ScrewSeen(screw));
        Move(World.Project(level.inner.PointToWorld(screw.homePos + 0.9f * screw.outDir)));
        Button(pressed: true);
        // 1.4 s would be long enough to turn a screw out, but one that nobody sees must stay in.
        // Either press only turns the view to it, with no headline and no mistake.
        Rig.Seconds(held);
        Button(pressed: false);
        Rig.Seconds(1);
        Assert.Equal((true, true, false, 0), (level.Sight.ScrewSeen(screw), screw.inDevice, level.hud.HeadlineShown, level.stats.mistakes));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void ADirtyPartThatIsClickedWhileTheLastOneStillFliesGoesToTheBench(int clicks) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3);
        level.TakeOut("lid");
        level.Still();
        // Started and not waited for, so 0.2 s later the board is still in the air when the lid on
        // the mat is clicked.
        _ = level.Moves.Remove(level.byId["board"]);
        Rig.Seconds(0.2);
        // The second of two clicks must neither cancel the first nor be answered with a headline.
        for (int click = 0; click < clicks; click++)
            Click(level.At("lid"));
        Rig.Until(() => level.RepairBench.benchPart == level.byId["lid"], seconds: 3);
        Assert.False(level.hud.HeadlineShown);
    });

    /// <summary>The second part is clicked while the first flies over it, or while what held it is still on its way out.</summary>
    [Theory]
    [InlineData("s1", "s2", "lid")]
    [InlineData("s1,s2", "lid", "board")]
    public void APartIsTakenWhileAnotherFlies(string gone, string flies, string clicked) => Rig.Run(() =>
    {
        // Leaves the lid held by s1 alone. In the first case it is therefore free while s2 is
        // still flying over it; in the second the lid is what held the board.
        var level = TestBench.Open(3, record => record.Part("lid").after = ["s1"]);
        level.TakeOut(gone.Split(','));
        Rig.Seconds(0.6);
        _ = level.Moves.Remove(level.byId[flies]);
        Rig.Seconds(0.1);
        // Aims at the part's own centre on the stage, whatever flies across it at the time.
        var at = World.Project(level.PartCentre(level.byId[clicked]));
        Click(at);
        Rig.Seconds(2.5);
        Assert.Equal((false, 0), (level.byId[clicked].inDevice, level.stats.mistakes));
    });

    /// <summary>
    /// Looked up anew at each use, as a run has its own game. It can be read only once a level is
    /// open.
    /// </summary>
    static BenchWorld World => BenchGame.Instance!.World;

    /// <summary>Whenever one is taken from the dish, the others roll about in it.</summary>
    [Theory]
    [InlineData(0.25)]
    [InlineData(0.6)]
    [InlineData(1.2)]
    public void HolesThatAreClickedOneAfterTheOtherAreAllFilled(double pause) => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("brickgame", withDesk: true);
        // Skips ahead a step at a time until the rebuild begins. The 4 s let each step play out
        // before the next is asked for.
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
        level.View.TurnToHole(level.byId["s0"], 0.5f).Play();
        Rig.Seconds(1);
        // The holes are listed and projected before the first click, so the loop keeps to the
        // places seen at the start while the list of open holes shrinks.
        foreach (var hole in level.Screwdriver.HolesToFill().ConvertAll(hole => World.Project(hole.at)))
        {
            Click(hole);
            Rig.Seconds(pause);
        }
        // At a pause of 0.25 s the clicks outrun the screws, so the last ones need this time to
        // arrive.
        Rig.Seconds(3);
        Assert.All(level.parts, part => Assert.True(part.inDevice));
    });

    /// <summary>While a screw flies to the dish, or the device turns by itself.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADoubleClickWaitsUntilTheDeviceCanTurn(bool flies) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var at = level.At("lid");
        // Two ways of being busy: a screw in flight, or a lock on input for 0.6 s. In both the
        // double click has to be kept and not dropped.
        if (flies)
            _ = level.Moves.Remove(level.byId["s1"]);
        else
            level.Lock.LockInput(level, 0.6f);
        Rig.Frames(2);
        Click(at);
        Click(at);
        Assert.True(level.Errands.Waiting);
        Rig.Seconds(2);
        // The device has flipped, and neither click on the lid, which its screws still hold, was
        // counted as a mistake.
        Assert.Equal((true, 0), (level.View.FlipAt > 0, level.stats.mistakes));
    });

    [Fact]
    public void AButtonThatIsStillDownWhenTheHandsAreFreeTurnsTheScrewOut() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        // The button goes down during the lock of 0.5 s. After 0.4 s the press is still undecided;
        // the 1.4 s that follow leave about 1.3 s of free hands, enough to turn the screw out
        // without pressing again.
        level.Lock.LockInput(level, 0.5f);
        Move(level.At("s1"));
        Button(pressed: true);
        Rig.Seconds(0.4);
        Assert.Equal(Mode.Pending, level.Hands.g.mode);
        Rig.Seconds(1.4);
        Button(pressed: false);
        Assert.False(level.byId["s1"].inDevice);
    });

    /// <summary>Whoever thinks better of it, or opens the shop, gets nothing that was asked for before.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatWasAskedForGivesWayToTheNextAct(bool panel) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3);
        level.Lock.LockInput(level, 0.8f);
        Click(level.At("lid"));
        Assert.True(level.Errands.Waiting);
        // Both lambdas below read this variable, so setting it to false later closes the panel for
        // the game as well.
        bool open = panel;
        if (panel)
            BenchGame.Instance!.Flow = new StandInFlow { Locked = () => open, Covers = () => open };
        else
            Drag(BareMat, new Vector2(80, 0));
        // Longer than the lock of 0.8 s, so the waiting click would have had its chance by now.
        Rig.Seconds(2);
        open = false;
        // Time for the lid to leave if the request had only been put off by the panel and not
        // dropped.
        Rig.Seconds(2);
        Assert.True(level.byId["lid"].inDevice);
    });

    /// <summary>It has gone to the repair bench by the time that the hand could have it.</summary>
    [Fact]
    public void APartThatIsClickedAndThenPulledIsInTheHandOrOnTheBench() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        var at = level.At("lid");
        // The click waits behind this lock, and the pull begins about 0.2 s later, well before the
        // lock ends. Two requests for the same part are then open at once.
        level.Lock.LockInput(level, 0.6f);
        Click(at);
        Rig.Seconds(0.2);
        Move(at);
        Button(pressed: true);
        Move(at + new Vector2(40, 0));
        Rig.Seconds(2);
        // The pull wins: the lid is in the hand and the bench is empty, so the earlier click was
        // not carried out too.
        Assert.Equal((level.byId["lid"], null), (level.Carrying.dragging, level.RepairBench.benchPart));
        Button(pressed: false);
    });

    /// <summary>A cursor points at one part, which comes whichever way it is pulled and wherever its way out leads.</summary>
    [Theory]
    [InlineData(40, 0)]
    [InlineData(-40, 0)]
    [InlineData(0, 40)]
    public void APartThatMayComeComesWhicheverWayItIsPulled(float dx, float dy) => Rig.Run(() =>
    {
        // The lid now comes out sideways, and no longer towards the camera, as the next line
        // confirms. The three pulls go along that way, against it and across it.
        var level = HandlingTests.Unscrewed(3, record => record.Part("lid").outDir = [-1, 0, 0]);
        Assert.False(level.Sight.FacesCamera(level.byId["lid"]));
        Move(level.At("lid"));
        Button(pressed: true);
        Move(level.At("lid") + new Vector2(dx, dy));
        Assert.Equal(level.byId["lid"], level.Carrying.dragging);
        Button(pressed: false);
    });

    /// <summary>What is pulled in vain shakes, what holds it lights up, and the device swings back to where it stood.</summary>
    [Theory]
    [InlineData("lid", "s1,s2", "Screws first")]
    [InlineData("s1", "s1", "HOLD the mouse button on the screw, or use the SCREWDRIVER")]
    public void ADeviceThatIsPulledAtInVainOnlyLeans(string pulled, string lit, string words) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var (view, from) = (level.device.LocalRotation, level.At(pulled));
        Move(from);
        Button(pressed: true);
        // Pulls 180 in twelve steps of 15. The lean is still only about ten degrees, between 7 and
        // 13, so it does not follow the hand all the way.
        for (int step = 1; step <= 12; step++)
            Move(from + new Vector2(15 * step, 0));
        // The lean has a node of its own, apart from the device's rotation. That is how the view
        // can be compared exactly with what it was once the button is up.
        float lean = Maths.Angle(Quaternion.Identity, level.leaning.LocalRotation);
        Assert.Equal((Mode.Lean, true), (level.Hands.g.mode, lean is > 7 and < 13));
        Rig.Seconds(0.5);
        Assert.Equal((lit, words, true), (level.parts.Where(part => part.Glows()).Ids(), level.hud.headline.Words, level.hud.HeadlineShown));
        Button(pressed: false);
        Rig.Seconds(1);
        // No tolerance here: a remainder of the lean would add up over many pulls.
        Assert.Equal((view, Quaternion.Identity, 0), (level.device.LocalRotation, level.leaning.LocalRotation, level.stats.mistakes));
    });

    /// <summary>Nobody knows yet which screw is free, so a button that rests on one that isn't is told why, once.</summary>
    [Fact]
    public void AButtonThatRestsOnWhatCannotComeYetIsAnswered() => Rig.Run(() =>
    {
        // Adds s2 to what has to go before s1, so a screw that looks free is not.
        var level = TestBench.Open(3, record => record.Part("s1").after.Add("s2"));
        level.Hints.onDriverTip = level.Hints.PointOut;
        var heard = Listen();
        Move(level.At("s1"));
        Button(pressed: true);
        Rig.Seconds(1.5);
        Button(pressed: false);
        Rig.Seconds(0.5);
        // In 1.5 s of holding, the shake is heard just once, s2 is the part that lights up, and
        // nothing counts as a mistake.
        Assert.Equal(("s2", 1, 0), (level.parts.Where(part => part.Glows()).Ids(), heard.Count(sound => sound == "SFX_Plastic_Shake"), level.stats.mistakes));
    });

    /// <summary>
    /// Resting on the lid for 0.8 s already brings an answer. Pulling 60 with the same button down
    /// must not bring a second one, so one shake is heard in all.
    /// </summary>
    [Fact]
    public void APressIsAnsweredOnce() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        var (at, heard) = (level.At("lid"), Listen());
        Move(at);
        Button(pressed: true);
        Rig.Seconds(0.8);
        Move(at + new Vector2(60, 0));
        Rig.Seconds(0.8);
        Button(pressed: false);
        Rig.Seconds(0.8);
        Assert.Equal((Mode.None, 1, 0), (level.Hands.g.mode, heard.Count(sound => sound == "SFX_Plastic_Shake"), level.stats.mistakes));
    });

    /// <summary>The first of two slow clicks is answered before the second comes. Two that turn nothing are one mistake, and two apart are two.</summary>
    [Theory]
    [InlineData(0.2, true, 0)]
    [InlineData(0.42, true, 0)]
    [InlineData(0.7, false, 1)]
    [InlineData(1.4, false, 2)]
    public void TwoClicksOnAPartAreNotTwoMistakes(double pause, bool turns, int mistakes) => Rig.Run(() =>
    {
        // Up to 0.42 s apart the clicks turn the device. At 0.7 s they no longer do but share one
        // mistake, and at 1.4 s each is a mistake of its own.
        var level = TestBench.Open(3);
        Click(level.At("lid"));
        Rig.Seconds(pause);
        Click(level.At("lid"));
        Rig.Seconds(2);
        Assert.Equal((turns, mistakes), (level.View.FlipAt > 0, level.stats.mistakes));
    });

    /// <summary>The lid is clicked before or after the shelf under it is answered.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(0.45)]
    public void WhatIsOutIsNotSaidToComeFirst(double pause) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        // The shelf lies under the lid, so this click calls for an answer that the lid comes
        // first. The click on the lid makes that answer untrue, before or after it is given.
        Click(HandlingTests.OnShelf(level));
        Rig.Seconds(pause);
        Click(level.At("lid"));
        Rig.Seconds(1);
        // The lid is out, the shelf is still in, and no headline is left that asks for the lid.
        Assert.Equal((false, true, false), (level.byId["lid"].inDevice, level.byId["shelf"].inDevice, level.hud.HeadlineShown));
    });

    /// <summary>The capsules show through their lantern, which comes off after them.</summary>
    [Fact]
    public void WhatShowsThroughGlassIsTakenThere() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("gachapon", withDesk: true);
        var (roof, capsules) = (level.byId["roof"], level.byId["capsules"]);
        // Takes out whatever is free and in the roof's way, one part at a time, until the roof
        // itself may come off.
        while (!level.Order.CanRemove(roof))
            level.Moves.Remove(level.Order.FreeOnWay(roof)[0]).Play();
        level.Moves.Remove(roof).Play();
        level.Still();
        var at = World.Project(level.PartCentre(capsules));
        // Guards the setup: the lantern is what the cursor really hits, and yet the pull below has
        // to bring the capsules behind it.
        Assert.Equal("lantern", level.Picking.PickPart(at)?.Id);
        Move(at);
        Button(pressed: true);
        Move(at + new Vector2(60, 0));
        Assert.Equal(capsules, level.Carrying.dragging);
        Button(pressed: false);
    });

    /// <summary>Nothing is to come "first", and nobody could have known.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(60)]
    public void WhatNeverComesOffSaysSo(float pulled) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, plan: HandlingTests.OnBase);
        level.Hints.onDriverTip = level.Hints.PointOut;
        var box = level.StageRectOf(Level.WorldBounds(level.byId["base"]));
        // Tries a grid of 20 by 20 points over the base's outline and takes the first that aims at
        // the base. For example, i = 45 gives column 5 and row 2, a quarter across and a tenth
        // down.
        var at = Enumerable.Range(0, 400).Select(i => box.Min + box.Size * new Vector2(i % 20, i / 20) / 20)
            .First(at => level.Picking.AimAt(at.X, at.Y).part?.Id == "base");
        // With 0 this is a press and a release on the spot, with 60 a pull; both get the same
        // words.
        Drag(at, new Vector2(pulled, 0));
        Rig.Seconds(1);
        Assert.Equal(("s1,s2", "This stays on. Next: screws", 0),
            (level.parts.Where(part => part.Glows()).Ids(), level.hud.headline.Words, level.stats.mistakes));
    });

    /// <summary>All was apart, and something has been put back over it too early.</summary>
    [Fact]
    public void WhatIsToBeMendedNextIsNotSaidToStay() => Rig.Run(() =>
    {
        // The lid and the board still lie over the base. Marking the base broken and the teardown
        // done by hand gives the state that the summary describes.
        var level = HandlingTests.Unscrewed(3, plan: HandlingTests.OnBase);
        (level.byId["base"].broken, level.Order.tearDone) = (true, true);
        // Asks for the answer directly, as if the base had been pulled, without finding a point at
        // which it shows.
        _ = level.Refusals.Answer(level.byId["base"], Asked.Pull);
        Rig.Seconds(1);
        Assert.Equal("Lid first (1 of 2)", level.hud.headline.Words);
    });

    /// <summary>
    /// Turned by 180 degrees, the device hides its screws. "Next: screws" alone would send the
    /// player looking for them in vain, so the words also name the other side.
    /// </summary>
    [Fact]
    public void WhatComesNextIsSaidToBeOnAnotherSide() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, plan: HandlingTests.OnBase);
        level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Drag(level.Hints.DeviceScreenCentre(), new Vector2(60, 0));
        Rig.Seconds(1);
        Assert.Equal("This stays on. Next: screws, on another side", level.hud.headline.Words);
    });

    /// <summary>It would pass for a ring on the side in view.</summary>
    [Fact]
    public void AHiddenScrewThatIsClickedWhereItGlowsIsShown() => Rig.Run(() =>
    {
        var level = TestBench.Open(5);
        var screw = level.byId["s1"];
        // Turns the screw's back to the camera, so that it is on the far side and only its glow
        // can be clicked.
        level.View.TurnOutToCam(-screw.outDir, 0.3f, 0.9f).Play();
        level.Still();
        level.Hints.PointOut([screw], Refusals.TipSeconds);
        Rig.Frames(2);
        // Guards the setup: if the screw were in view, the click would be an ordinary one on a
        // screw.
        Assert.False(level.Sight.ScrewSeen(screw));
        Click(level.At("s1"));
        Rig.Seconds(1.5);
        // The click brings the screw into view and is not counted as a mistake.
        Assert.Equal((true, 0), (level.Sight.ScrewSeen(screw), level.stats.mistakes));
    });

    /// <summary>There are ten, and under them the disc that waits for the wheel.</summary>
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 800)]
    public void APartIsTakenByItsHoles(int width, int height) => Rig.Run(width, height, () =>
    {
        var level = FinaleBench.Open("yellowphone", withDesk: true);
        // Found by the name in its definition, as the holes below are told by the name of the disc
        // behind them.
        var wheel = level.parts.Find(part => part.def.name == "Finger wheel")!;
        while (!level.Order.CanRemove(wheel))
            level.Moves.Remove(level.Order.FreeOnWay(wheel)[0]).Play();
        level.Still();
        var rim = level.StageRectOf(Level.WorldBounds(wheel));
        // Of 60 by 60 points over the wheel's outline, keeps those within 0.42 of its height from
        // the centre at which the disc is hit. Those are the holes, since elsewhere the wheel is
        // in front.
        var holes = Enumerable.Range(0, 3600).Select(i => rim.Min + rim.Size * new Vector2(i % 60, i / 60) / 60)
            .Where(at => Vector2.Distance(at, rim.Centre) < 0.42f * rim.Height && level.Picking.PickPart(at) is { def.name: "Number disc" }).ToList();
        // Taking the first one also fails the test if none was found; Assert.All would pass on an
        // empty list.
        Move(holes[0]);
        Assert.All(holes, at => Assert.Equal(wheel, level.Picking.AimAt(at.X, at.Y).part));
    });

    /// <summary>A heap of tape, before the deck that the tape still holds and close to a screw.</summary>
    [Fact]
    public void APartIsTakenByWhatHangsOnIt() => Rig.Run(1280, 800, () =>
    {
        var level = FinaleBench.Open("reelrecorder", withDesk: true);
        var tape = level.byId["tape"];
        while (!level.Order.CanRemove(tape))
            level.Moves.Remove(level.Order.FreeOnWay(tape)[0]).Play();
        level.Still();
        // The heap hangs on the tape's object, and the outline around the tape gives the area in
        // which to look for it.
        var (heap, shown) = (Damage.Hanging(tape.obj), level.StageRectOf(Level.WorldBounds(tape)));
        // Keeps the points where the deck is hit but the heap lies nearer along the same ray: the
        // distance to the deck is the limit within which the heap must be met.
        var onHeap = Enumerable.Range(0, 3600).Select(i => shown.Min + shown.Size * new Vector2(i % 60, i / 60) / 60)
            .Where(at => level.world.RayAt(at.X, at.Y) is var ray && level.Picking.DeviceHit(at.X, at.Y) is ({ Id: "deck" }, var behind)
                && heap.Nearest(ray, out _, Vector3.Distance(ray.Origin, behind))).ToList();
        // As with the holes, an empty list fails here and does not slip through the check below.
        Move(onHeap[0]);
        Assert.All(onHeap, at => Assert.Equal(tape, level.Picking.AimAt(at.X, at.Y).part));
        // The reach of the tape must not swallow its neighbour: the screw close by is still aimed
        // at as itself.
        Assert.Equal("s1", level.Picking.AimAt(level.At("s1").X, level.At("s1").Y).part!.Id);
    });

    /// <summary>It is a cage, and lies with its opening up.</summary>
    [Fact]
    public void AHoopIsTakenByItsMiddle() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("gachapon", withDesk: true);
        var cage = level.byId["lantern"];
        // Clears what is in the way, then takes the cage itself. The loop ends when the cage is
        // out and on the mat.
        while (cage.inDevice)
            level.Moves.Remove(level.Order.CanRemove(cage) ? cage : level.Order.FreeOnWay(cage)[0]).Play();
        level.Still();
        var middle = level.StageRectOf(Level.WorldBounds(cage)).Centre;
        Move(middle);
        // Nothing is hit at the middle, since the opening faces up. The aim still has to give the
        // cage there, but nothing 100 further down.
        Assert.Null(level.Picking.PickPart(middle));
        Assert.Equal(new Aim(Touched.Loose, cage), level.Picking.AimAt(middle.X, middle.Y));
        Assert.Equal(default, level.Picking.AimAt(middle.X, middle.Y + 100));
        DoubleClick(middle);
        Rig.Seconds(1);
        // The double click turned the cage over on the mat, so the empty middle serves for clicks
        // as well as for the aim.
        Assert.True(level.Moves.MatFlipAt > 0);
    });

    /// <summary>Before anybody can know what is in its way, or whether a second click follows.</summary>
    [Fact]
    public void APartThatCannotComeYetGivesUnderTheButtonAtOnce() => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var lid = level.byId["lid"].obj;
        var (at, rest) = (level.At("lid"), lid.LocalPosition);
        Move(at);
        Button(pressed: true);
        // Four frames are too few to tell a click from a hold, yet the lid has already moved.
        // After 0.2 s more it is exactly at rest again, with the button still down.
        Rig.Frames(4);
        Assert.NotEqual(rest, lid.LocalPosition);
        Rig.Seconds(0.2);
        Assert.Equal(rest, lid.LocalPosition);
        Button(pressed: false);
    });

    /// <summary>The hand begins beside the device.</summary>
    [Fact]
    public void WhoPullsInVainTwiceIsShownHowTheDeviceTurns() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        var view = level.device.LocalRotation;
        for (int pulls = 0; pulls < 2; pulls++)
        {
            // Holds before each pull, so one pull in vain is not yet enough to bring the hint.
            Assert.Null(level.Hints.TurnToPartHint());
            Drag(level.At("lid"), new Vector2(80, 0));
            Rig.Seconds(0.5);
        }
        // Neither pull turned the device, so the angle measured at the end comes from the hint's
        // own drag.
        Assert.Equal(0, Turned(level, view));
        var hint = level.Hints.TurnToPartHint()!.Value;
        // The hint starts where nothing is aimed at. A hand that began on a part would pull at
        // that part and not turn the device.
        Assert.Equal(("turn", default), (hint.gesture, level.Picking.AimAt(hint.at.X, hint.at.Y)));
        // Does just what the hint shows, from its point and in its direction. That has to turn the
        // device by more than 40 degrees, after which the hint is gone.
        Drag(hint.at, hint.dir);
        Rig.Seconds(1);
        Assert.True(Turned(level, view) > 40);
        Assert.Null(level.Hints.TurnToPartHint());
    });

    /// <summary>A part that is let go on the device before its turn is refused wherever that is, and goes back.</summary>
    [Fact]
    public void APartThatIsLetGoOnTheDeviceTooEarlyIsAnswered() => Rig.Run(() =>
    {
        // Adds a small knob to the device, marked strict, before the level is built from the data.
        var level = HandlingTests.ReadyToRebuild(3, record =>
            record.parts.Add(BoxDevice.Part("knob", new(-3, 1.6f, 2.4f), new(0.6f, 0.4f, 0.6f), Vector3.Up, []).With(part => part.strict = true)));
        level.Hints.onDriverTip = level.Hints.PointOut;
        level.Moves.Install(level.byId["base"]).Play();
        level.Still();
        var (lid, at) = (level.byId["lid"], level.At("lid"));
        // A point near a corner of the base, given in the base's own space. It lies on the device
        // but away from the middle, where the lid's place would be.
        var corner = World.Project(level.byId["base"].obj.PointToWorld(new Vector3(3.6f, 0.3f, -2.6f)));
        Drag(at, corner - at);
        Rig.Seconds(1);
        Assert.Equal((0, true, "Board first"), (level.stats.mistakes, level.byId["board"].Glows(), level.hud.headline.Words));
        level.Still();
        // The lid has gone back to within 5 of where it lay on the mat, so a try that comes too
        // early costs nothing.
        Assert.Equal((false, true), (lid.inDevice, Vector2.Distance(at, level.At("lid")) < 5));
    });

    /// <summary>Enlarged, the device can still be turned from beside it, unless it fills the picture.</summary>
    [Theory]
    [InlineData(false, Mode.Lean)]
    [InlineData(true, Mode.Rotate)]
    public void ADragOnAnEnlargedDeviceTurnsItOnlyWhereNoMatIsInView(bool fills, Mode mode) => Rig.Run(() =>
    {
        // The shelf and the base make the device larger, so that at a zoom of 1.3 it fills the
        // picture; without them some mat stays in view.
        var level = fills ? TestBench.Open(3, HandlingTests.AddShelf, HandlingTests.OnBase) : TestBench.Open(3);
        level.View.SetZoom(1.3f, soft: false);
        Rig.Seconds(1);
        Move(level.At("lid"));
        Button(pressed: true);
        Move(level.At("lid") + new Vector2(60, 10));
        // With mat in view a pull on the held lid only leans the device, as there is room beside
        // it to turn it from. Without any, the same drag has to turn it.
        Assert.Equal(mode, level.Hands.g.mode);
        Button(pressed: false);
    });

    /// <summary>Whoever follows the hand may begin on the device, and whoever pulls another way still means the part.</summary>
    [Theory]
    [InlineData(1, Mode.Rotate)]
    [InlineData(-1, Mode.Lean)]
    public void ADragOnTheDeviceTurnsItTheWayThatTheHandShows(int way, Mode mode) => Rig.Run(() =>
    {
        var level = TestBench.Open(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        // The hand on show drags to the right. The pull of 60 follows it in the first case and
        // goes against it in the second, where it is taken as meant for the lid.
        Pointer.PointAt(60, 300, "DRAG to turn", "turn", new Vector2(100, 0), full: true);
        Move(level.At("lid"));
        Button(pressed: true);
        Move(level.At("lid") + new Vector2(60 * way, 10));
        Assert.Equal(mode, level.Hands.g.mode);
        Button(pressed: false);
    });

    /// <summary>With either button.</summary>
    [Theory]
    [InlineData(MouseButton.Left)]
    [InlineData(MouseButton.Right)]
    public void AQuickSwipeWhileTheDeviceTurnsByItselfTurnsItOn(MouseButton button) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        var start = level.device.LocalRotation;
        // A first flip runs undisturbed, to note where it ends. The device is then put back and
        // flipped again, so that the difference measured at the end is due to the swipe alone.
        level.View.FlipNext(null);
        Rig.Seconds(1.5);
        var flipped = level.device.LocalRotation;

        level.device.LocalRotation = start;
        level.View.FlipNext(null);
        Drag(BareMat, new Vector2(90, 0), steps: 3, button);
        // Guards the setup: the swipe is over while the device is still turning by itself.
        Assert.True(level.Lock.InputLocked);
        Rig.Seconds(1.5);
        // The 90 of the swipe come on top of the flip as 35 to 75 degrees. Near 0 the swipe would
        // have been lost.
        Assert.InRange(Turned(level, flipped), 35, 75);
    });

    /// <summary>
    /// The lease keeps the lid in use, as if it were still moving, during the whole drag. Once it
    /// is returned, the lid has to end within 30 of where the hand let go.
    /// </summary>
    [Fact]
    public void APartThatIsThrownBeforeItLiesStillGoesWhereItWasLetGo() => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3);
        var (lid, at) = (level.byId["lid"], level.At("lid"));
        var lease = lid.Take();
        Drag(at, new Vector2(0, -60));
        lease.Return();
        Rig.Seconds(1.5);
        Assert.InRange(Vector2.Distance(at + new Vector2(0, -60), level.At("lid")), 0, 30);
    });

    /// <summary>There is no mat under the cursor, but the hand has shown where to.</summary>
    [Theory]
    [InlineData(-70, 0)]
    [InlineData(70, 0)]
    [InlineData(0, 70)]
    public void APartThatIsLetGoOverTheDeviceLiesBesideItTheWayItWasPulled(float dx, float dy) => Rig.Run(() =>
    {
        // Half the size makes room on the mat on each side of the device.
        var level = HandlingTests.Unscrewed(3, plan: "deviceScale: 0.5");
        var (at, way) = (level.At("lid"), new Vector2(dx, dy));
        Drag(at, way);
        level.Still();
        // A dot product above 0.5 means less than 60 degrees off the pull. Only the direction
        // counts here, not how far the lid went.
        Assert.True(Vector2.Dot((level.At("lid") - at).Normalised, way.Normalised) > 0.5f);
    });

    /// <summary>Anywhere, since nobody can aim at a seat that doesn't show.</summary>
    [Fact]
    public void APartGoesInWhereverItIsLetGoOnTheBackOfTheDevice() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("toaster2", withDesk: true).TornDown();
        level.Mended();
        // Puts the rest in until the magnet is the part asked for, so that its turn has come.
        while (level.Hints.HintPart() is { Id: not "magnet" } next)
            level.Moves.Install(next).Play();
        level.Still();
        var magnet = level.byId["magnet"];
        // The turn that takes the magnet's way out to point straight away from the camera, which
        // puts its seat on the far side.
        var away = Level.ThreeFromTo(level.View.WayOut(magnet), -level.ToCamera(level.device.Position));
        level.device.Rotation = (away * level.device.Rotation).Normalised;
        var seat = World.Project(level.SeatCentre(magnet));
        // Tries points 10 apart over the stage of 540 by 960, keeps those on the device and takes
        // the one farthest from the seat.
        var farthest = (from x in Enumerable.Range(0, 54) from y in Enumerable.Range(0, 96) select 10 * new Vector2(x, y))
            .Where(at => level.Picking.DeviceHit(at.X, at.Y) != null).MaxBy(at => Vector2.Distance(at, seat));
        // Lets go at 85 hundredths of the way to that point: far from the seat, but short of the
        // very rim.
        Drag(level.At("magnet"), Vector2.Lerp(seat, farthest, 0.85f) - level.At("magnet"));
        Rig.Until(() => magnet.inDevice, seconds: 3);
    });

    /// <summary>The lamp's lower arm is long, and its middle far from the end by which it is put in.</summary>
    [Fact]
    public void APartThatIsLetGoAtTheEndOfItsGhostGoesIn() => Rig.Run(1230, 770, () =>
    {
        var level = FinaleBench.Open("oldlamp", withDesk: true).TornDown();
        level.Mended();
        var post = level.byId["post"];
        var (from, seat) = (level.At("post"), World.Project(level.SeatCentre(post)));
        // 150 from the seat's centre along the arm, where its end would be.
        var end = seat + new Vector2(0, 150);
        Drag(from, end - from);
        Rig.Seconds(1);
        // The first try only brings up the ghost. The second, let go at the same point, has
        // something to aim at and goes in.
        Assert.False(post.inDevice);
        // It shows now.
        Drag(level.At("post"), end - level.At("post"));
        Rig.Until(() => post.inDevice, seconds: 3);
    });

    /// <summary>On it, or a little beside it.</summary>
    [Theory]
    [InlineData(-30)]
    [InlineData(10)]
    public void APartThatIsLetGoFarFromItsSeatIsShownThat(float beside) => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3, record =>
            record.parts.Add(BoxDevice.Part("knob", new(-3, 1.6f, 2.4f), new(0.6f, 0.4f, 0.6f), Vector3.Up)));
        level.Moves.Install(level.byId["base"]).Play();
        level.Still();
        var seat = World.Project(level.SeatCentre(level.byId["knob"]));
        // Walks left from the seat one unit at a time and keeps the last point on the device,
        // which is its edge even if there are gaps on the way.
        var edge = (from x in Enumerable.Range(0, 400) select seat - new Vector2(x, 0)).Last(at => level.Picking.DeviceHit(at.X, at.Y) != null);
        // Minus 30 ends 30 inside that edge, 10 ends 10 outside it.
        Drag(level.At("knob"), edge - new Vector2(beside, 0) - level.At("knob"));
        Rig.Seconds(0.3);
        // The knob is not put in, but a ghost now shows where its seat is.
        Assert.Equal((false, true), (level.byId["knob"].inDevice, level.Hints.Ghosts.seatGhost is { Alive: true, Active: true }));
    });

    /// <summary>
    /// The cord is only 0.06 thick. A press 13 from its centre misses it, and the pull still has to
    /// bring it.
    /// </summary>
    [Fact]
    public void AThinCordThatIsJustMissedIsTaken() => Rig.Run(() =>
    {
        var level = HandlingTests.ReadyToRebuild(3, record =>
            record.parts.Add(BoxDevice.Part("cord", new(0, 1.6f, 2.4f), new(4, 0.06f, 0.06f), Vector3.Up)));
        Move(level.At("cord") + new Vector2(13, 0));
        Button(pressed: true);
        Move(level.At("cord") + new Vector2(50, 0));
        Assert.Equal("cord", level.Carrying.dragging?.Id);
        Button(pressed: false);
    });

    /// <summary>The clock's case is a ring round its gears, which stay on the dial.</summary>
    [Fact]
    public void TheLastPartInViewIsAskedForAndTheDeviceIsNotTurned() => Rig.Run(540, 960, () =>
    {
        var level = FinaleBench.Open("bellclock", withDesk: true);
        Rig.Seconds(4);
        // Takes parts out in any allowed order until a single one is left.
        while (level.Order.LeftToTakeOut > 1)
            level.Moves.Remove(level.parts.First(level.Order.MayComeOut)).Play();
        level.Still();
        var last = level.parts.Single(level.Order.MayComeOut);
        var middle = World.Project(level.device.Position);
        // Guards the setup: the last part is in view, but the cursor in the middle of the device
        // is not on it.
        Assert.False(level.Picking.PickPart(middle) == last || level.Sight.IsHidden(last));
        Move(middle);
        Button(pressed: true);
        Move(middle + new Vector2(60, 0));
        // Leaning is the answer to a pull in vain. Turning would be wrong here, since what is left
        // to take can already be seen.
        Assert.Equal(Mode.Lean, level.Hands.g.mode);
        Button(pressed: false);
    });

    /// <summary>
    /// The headline names the lid as what comes first. Once the lid is on its way, here by a direct
    /// call and not by hand, the words must go within 0.1 s.
    /// </summary>
    [Fact]
    public void WhatWasToComeFirstIsNoLongerNamedOnceItHasCome() => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        Drag(HandlingTests.OnShelf(level), new Vector2(60, 0));
        Rig.Seconds(0.6);
        Assert.Equal((true, "Lid first"), (level.hud.HeadlineShown, level.hud.headline.Words));
        _ = level.Moves.Remove(level.byId["lid"]);
        Rig.Seconds(0.1);
        Assert.False(level.hud.HeadlineShown);
    });

    /// <summary>The lid glows beyond its edge, over the base that shows between it and the shelf.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APartThatGlowsAsTheAnswerIsTakenInItsGlow(bool glows) => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3, HandlingTests.AddShelf, HandlingTests.OnBase);
        level.Hints.onDriverTip = level.Hints.PointOut;
        // Goes down from the lid's centre to the first point on the shelf and steps back 3, onto
        // the narrow strip of base between the two.
        var edge = (from y in Enumerable.Range(0, 200) select level.At("lid") + new Vector2(0, y))
            .First(at => level.Picking.PickPart(at)?.Id == "shelf") - new Vector2(0, 3);
        if (glows)
        {
            // A pull at the shelf is answered by making the lid glow, and the glow reaches over
            // the strip.
            Drag(HandlingTests.OnShelf(level), new Vector2(40, 0));
            Rig.Seconds(0.6);
        }
        Move(edge);
        // The same point gives the base as long as nothing glows, and the lid once it does.
        Assert.Equal(glows ? "lid" : "base", level.Picking.AimAt(edge.X, edge.Y).part?.Id);
    });
}
