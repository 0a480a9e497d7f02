/*
 * Plays jobs in a simulated game and checks how hints are shown, what they cost and when they end.
 * Each test body runs inside Rig.Run, and most of them start a job, tap the hint button through
 * Touches, let frames or seconds pass, and then read level.Hints, Outlines and Boosters. The
 * game's state sits in statics such as Shop.Flow, Boosters and Ads, so stock, adverts and remote
 * values are set before the job starts. Time moves on only through the Rig calls and the helpers
 * that use them, which makes the waits between steps part of each test. The last tests cover
 * related effects: seat ghosts, a tug, glints and the tidying of the mat.
 */
namespace GameTests;

public class HintTests
{
    /// <summary>
    /// The range starts at 1 and has one entry fewer than the list of jobs, so job 0 is left out: a
    /// list of 4 gives 1, 2, 3. Job 0 has no hint button to tap.
    /// </summary>
    public static TheoryData<int> Jobs() => [.. Enumerable.Range(1, WholeJobTests.Jobs().Count - 1)];

    /// <summary>
    /// The two frames let the started job settle before Level is read. The result belongs to the
    /// job now running, so a later StartLevel leaves a caller holding the old level.
    /// </summary>
    static Level Start(int job)
    {
        Shop.ByHand().StartLevel(job);
        Rig.Frames(2);
        return Shop.Flow.Level!;
    }

    /// <summary>
    /// Needs the button on screen: Centre is null where there is none, as in job 0, and the tap
    /// then throws. The 0.9 seconds give the hint time to appear, so tests that need the moment
    /// right after the touch call Touches.Tap themselves.
    /// </summary>
    static void TapButton()
    {
        Touches.Tap(Shop.Flow.hint.Centre!.Value);
        Rig.Seconds(0.9);
    }

    /// <summary>
    /// Looks only at the last material of each renderer, so the x-ray has to be the topmost layer
    /// to count. One such renderer is enough for the whole part.
    /// </summary>
    static bool Xrayed(Part part) => part.renderers.Exists(renderer => renderer.Materials[^1]!.Name == "hint xray");

    /// <summary>
    /// Plays a job by doing only what the hints say. Each pass waits for rest, taps the button,
    /// checks the price of the tap, and then makes the one move that was hinted; open tasks and
    /// finds are left to the pupil.
    /// </summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void HintsAloneLeadToTheEndOfEveryJob(int job) => Rig.Run(() =>
    {
        var level = Pupil.Launch(job);
        Clock.FixedStep = 0.05f;
        var pupil = new Pupil(level, mouse: false);
        for (int moves = 0; AtRest() != Phase.Done; moves++)
        {
            // A hint that undoes an earlier one would loop for ever, so the passes are capped at
            // six for each part: a level of 10 parts fails at pass 60.
            Assert.True(moves < 6 * level.parts.Count, "the hints go round in a circle");
            if (level.RepairBench.taskOpen || level.FoundItems.FoundOpen)
            {
                pupil.GoOnAlone();
                continue;
            }
            // The styling phase can end by itself or come up with a next hint, so either outcome
            // ends this wait. The phase is then read again, because tapping in a finished job
            // would fail the count below.
            if (level.phase == Phase.Style)
                Rig.Until(() => level.phase == Phase.Done || level.Hints.ButtonHintReady, seconds: 5);
            if (level.phase == Phase.Done)
                break;
            // Read before the tap, since the tap changes all three. Showing work is free, so the
            // count must stay as it was; any other tap must add exactly one.
            var (used, shows, fetches) = (level.Hints.HintsUsed, level.Hints.ShowsWork, level.Hints.HintMatPick() != null);
            TapButton();
            Assert.True(level.Hints.HintsUsed == used + (shows ? 0 : 1), $"no hint in the step \"{level.StepNow}\"");
            if (shows && !fetches)
            {
                Rig.Frames(2);
                Assert.True(Pointer.Pointing, $"nothing is shown of the step \"{level.StepNow}\"");
                // Once the shown work has been seen for this long, the next tap no longer just
                // shows it again, and the loop can get ahead.
                Rig.Seconds(Hints.SeenAfter);
            }
            // Matches only when exactly one part is hinted. With none, as after a tap that showed
            // or did bench work, there is no move to make here.
            if (level.Hints.btnHints is not [var hint])
                continue;

            Rig.Until(() => !level.Busy);
            // The hint must be a legal move at this moment: a part to take out must be removable,
            // and one to put in also needs the level to be assembling.
            Assert.True(hint.kind == HintKind.Out
                ? level.Order.CanRemove(hint.p) : level.Assembling && level.Order.CanInstall(hint.p), hint.p.Id);
            _ = hint.kind == HintKind.Out ? level.Moves.Remove(hint.p) : level.Moves.Install(hint.p);
        }
        Assert.All(level.parts, part => Assert.False(Xrayed(part), part.Id));
        Assert.All([level.Styling.paintAsk, level.Styling.stickerAsk], ask => Assert.True(ask is Economy.Ask.None or Economy.Ask.Right));
        // Reads as "if this is the sticker job, three stickers are placed"; other jobs pass at
        // once.
        Assert.True(job != StyleBench.StickerJob || level.Styling.Sticking.PlacedStickers == 3);

        Phase AtRest()
        {
            // Adds up the quiet time in steps of 0.05, the same as Clock.FixedStep above, and any
            // activity sets it back to 0. Some 14 or 15 quiet polls in a row are needed, so a
            // short gap between two animations does not pass for rest. If FixedStep changes, this
            // step must follow.
            float still = 0f;
            Rig.Until(() => level.phase == Phase.Done || level.RepairBench.taskOpen || level.FoundItems.FoundOpen
                || (still = level.Busy || level.View.comesHome || level.RepairBench.benchBusy || level.Styling.StyleBusy
                    || Finishing() ? 0 : still + 0.05f) > 0.7f);
            return level.phase;
        }

        // A part still on the bench with neither cleaning nor refinishing on is between two
        // stages, so the level is not yet at rest.
        bool Finishing() => level.RepairBench.benchPart != null && !level.Cleaning.On && !level.Refinishing.On;
    });

    [Fact]
    public void EachTapAddsATargetAndEachHintEndsWithItsStep() => Rig.Run(() =>
    {
        var level = Start(3);
        var (s1, s2, heard) = (level.byId["s1"], level.byId["s2"], Touches.Listen());
        TapButton();
        TapButton();
        Assert.Equal(("s1,s2", 2), (level.Hints.ButtonHintedAll.Ids(), Outlines.Hint.Count));
        Assert.True(s1.Glows() && s2.Glows() && Xrayed(s1));
        // With both screws hinted, a third tap has nothing to add: the list stays the same, no
        // error sounds, and the count below is still 2.
        TapButton();
        Assert.Equal("s1,s2", level.Hints.ButtonHintedAll.Ids());
        Assert.DoesNotContain("error", heard);

        level.TakeOut("s1");
        Assert.Equal(("s2", false, false, true), (level.Hints.ButtonHintedAll.Ids(), s1.Glows(), Xrayed(s1), Xrayed(s2)));
        Assert.Equal(2, level.Hints.HintsUsed);
    });

    [Fact]
    public void AHintEndsWhenThePlayerGoesOnWithAnotherPart() => Rig.Run(() =>
    {
        var level = Start(3);
        TapButton();
        Assert.Equal("s1", level.Hints.ButtonHintedAll.Ids());
        // The hint was for s1, but s2 is taken out. That drops the hint although its own part is
        // still in place.
        level.TakeOut("s2");
        Rig.Frames(2);
        Assert.Equal((false, false, 0), (level.Hints.ButtonHintOn, Xrayed(level.byId["s1"]), Outlines.Hint.Count));
    });

    [Fact]
    public void AnOutlineFadesInAndOut() => Rig.Run(() =>
    {
        var level = Start(3);
        Rig.Seconds(0.5);
        Assert.True(level.Hints.ButtonHint());
        Assert.Equal((1, true), Shown());
        level.Hints.StopButtonHint();
        Assert.Equal((0, false), Shown());

        // The share of the outline in the end, and whether there is one. In between, it shows in part.
        (float, bool) Shown()
        {
            // Has to be called right after the change: three frames later the share must lie
            // between 0.1 and 0.9, and 0.3 seconds after that the fade must be over. While fading
            // out, the outline is still listed, so Count drops to 0 only at the end.
            Rig.Frames(3);
            Assert.True(Outlines.Hint.Count > 0 && Outlines.HintShare is > 0.1f and < 0.9f);
            Rig.Seconds(0.3);
            return (Outlines.HintShare, Outlines.Hint.Count > 0);
        }
    });

    /// <summary>It may not be known yet that all is out, but what needs work never goes in.</summary>
    [Fact]
    public void WhileTheLastPartFliesNoneIsHintedToGoIn() => Rig.Run(() =>
    {
        var level = HandlingTests.Unscrewed(3);
        level.TakeOut("lid");
        level.Still();
        _ = level.Moves.Remove(level.byId["board"]);
        Rig.Seconds(0.2);
        // Pins the moment in between: TornAll is already true while tearDone is still false.
        // HintPart must give null here rather than a part to install.
        Assert.Equal((true, false, null), (level.Order.TornAll, level.Order.tearDone, level.Hints.HintPart()));
    });

    /// <summary>With five hints, and a dirty part that the magnifier has just brought to the bench.</summary>
    static Level StartCleaning()
    {
        Boosters.Give(5, "test", null);
        var level = Start(3).TornDown();
        level.Still();
        // This tap fetches the dirty part and is free: the tests that follow start with no hint
        // used.
        TapButton();
        Rig.Until(() => level.Cleaning.On);
        Rig.Seconds(1);
        return level;
    }

    /// <summary>The first click shows what is left, for nothing, and so does one after some more work, or after a turn.</summary>
    [Fact]
    public void TheMagnifierCleansOnlyForWhoAsksAgain() => Rig.Run(() =>
    {
        var level = StartCleaning();
        var (lid, button) = (level.RepairBench.benchPart!, Shop.Flow.hint);
        Assert.Equal((0, 5, true), (level.Hints.HintsUsed, Boosters.Hints, lid.HasDirt));

        TapButton();
        TapButton();
        Assert.Equal((0, 5, true, "drag"), (level.Hints.HintsUsed, Boosters.Hints, lid.HasDirt, level.Hints.WorkHint()?.gesture));
        Rig.Until(() => button.Nudging, seconds: 2);
        var hand = level.TakeTool();
        // Four strokes at heights 0, 0.3, 0.6 and 0.9, with the side switching between -1 and 1,
        // so the tool zigzags up the part. It starts the cleaning without finishing it.
        for (int row = 0; row < 4; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1 : 1, 0.3f * row), 12);
        hand.LetGo();
        Rig.Seconds(1);
        // Working on the part clears WorkAsked, which is why the next tap is free again.
        Assert.True(level.Cleaning.Verdict.Begun && !level.Hints.WorkAsked);

        TapButton();
        Assert.Equal((0, true), (level.Hints.HintsUsed, level.Cleaning.On));
        Rig.Seconds(Hints.SeenAfter);
        var (bench, stood) = (level.RepairBench.Bench(), level.RepairBench.Bench().Rotation);
        // After SeenAfter the showing is used up, so a tap would now clean. Turning the bench by
        // 40 degrees makes it free again, and turning it back restores the paid state, so the last
        // tap costs one of the five hints.
        Assert.False(level.Hints.ShowsWork);
        bench.Rotation = Maths.AngleAxis(40, Vector3.Up) * stood;
        Assert.True(level.Hints.ShowsWork);
        bench.Rotation = stood;
        TapButton();
        Assert.Equal((1, 4, false), (level.Hints.HintsUsed, Boosters.Hints, level.Cleaning.On));
    });

    /// <summary>Nobody counts the seconds between two clicks.</summary>
    [Theory]
    [InlineData(0.7, 5)]
    [InlineData(12, 2)]
    public void TheMagnifierCleansHoweverHastyOrSlowTheNextClick(double pause, int clicks) => Rig.Run(() =>
    {
        var level = StartCleaning();
        // A pass lasts 0.9 seconds plus the pause, so the clicks come about 1.6 or 12.9 seconds
        // apart. The loop ends as soon as the cleaning is done, so no further hint is spent.
        for (int i = 0; i < clicks && level.Cleaning.On; i++)
        {
            TapButton();
            Rig.Seconds(pause);
        }
        Assert.Equal((1, false), (level.Hints.HintsUsed, level.Cleaning.On));
    });

    /// <summary>The star projector's dome is hinted first, then the grille underneath.</summary>
    [Fact]
    public void ATapWithNothingMoreToHintShowsAgainWhatWasTurnedAway() => Rig.Run(() =>
    {
        var level = Pupil.Launch(5);
        // Pupil.Launch does not promise that the button is there yet, and TapButton needs its
        // centre.
        Rig.Until(() => Shop.Flow.hint.Centre != null);
        level.TakeOut("r0", "r1", "r2");
        Rig.Seconds(1);
        TapButton();
        Rig.Seconds(1);
        TapButton();
        Rig.Seconds(1);
        Assert.Equal("dome,vent", level.Hints.ButtonHintedAll.Ids());
        level.TakeOut("vent");
        Rig.Seconds(1);
        // Taking out the vent leaves the dome turned away. The third tap must bring it back into
        // view without being counted, so the total stays at 2.
        Assert.False(level.Sight.FacesCamera(level.byId["dome"]));
        TapButton();
        Rig.Seconds(1);
        Assert.True(Xrayed(level.byId["dome"]) && Outlines.Hint.Count > 0 && level.Sight.FacesCamera(level.byId["dome"]));
        Assert.Equal(2, level.Hints.HintsUsed);
    });

    [Fact]
    public void ATapWhileAPartIsOnItsWayIsAnsweredOnceItLies() => Rig.Run(() =>
    {
        var level = Start(3);
        _ = level.Moves.Remove(level.byId["s1"]);
        Rig.Frames(2);
        Assert.True(level.AnyBusy);
        // Tapped directly, because the wait in TapButton would let the screw land first. The tap
        // must be kept until then and hint s2, as s1 is already out.
        Touches.Tap(Shop.Flow.hint.Centre!.Value);
        Rig.Until(() => level.Hints.ButtonHintOn, seconds: 4);
        Assert.Equal("s2", level.Hints.ButtonHintedAll.Ids());
    });

    [Theory]
    [InlineData(5, "No hints left. The next one comes with job 6")]
    [InlineData(0, "No hints left for now")]
    public void WhereHintsRunOutTheMagnifierSaysHowOneGetsMore(int every, string words) => Rig.Run(() =>
    {
        (Ads.Offered, Ads.RewardedAllowed) = (true, _ => false);
        // The doubled braces give plain ones, so the text sent is {hintGiftEvery: 5}. Jobs count
        // from 0 in code and from 1 in the message, so "job 6" is index 5. With 0 there are no
        // gifts to announce.
        RemoteValuesTests.Send($"{{hintGiftEvery: {every}}}");
        var level = Start(3);
        TapButton();
        Assert.Equal((words, 0), (Dock.toast!.Words, level.Hints.HintsUsed));
    });

    [Fact]
    public void AHintShowsThroughADeviceThatIsTurnedAway() => Rig.Run(() =>
    {
        var level = Start(3);
        TapButton();
        level.device.LocalRotation = Maths.Euler(0, 0, 180) * level.device.LocalRotation;
        Rig.Frames(2);
        Assert.Equal((true, true), (Xrayed(level.Hints.ButtonHinted!), Outlines.Hint.Count > 0));
    });

    [Theory]
    [InlineData(2.4f, true)]
    [InlineData(1.3f, false)]
    public void AHintIsNeverPastTheEdgeOfThePicture(float zoom, bool stepsBack) => Rig.Run(() =>
    {
        var level = Pupil.Launch(32);
        level.device.Rotation = Maths.AngleAxis(180, level.world.cam.Node.Up) * level.device.Rotation;
        level.View.SetZoom(zoom, soft: false);
        Rig.Seconds(1);
        // First makes sure that the case is real: at zoom 2.4 the next part lies outside the
        // picture, at 1.3 inside. The tap must then go back to zoom 1 in the first case and leave
        // the zoom alone in the second.
        Assert.Equal(stepsBack, PastEdge(level.Hints.NextHintPart()!));
        TapButton();
        Rig.Seconds(1);
        Assert.False(PastEdge(level.Hints.ButtonHinted!));
        Assert.Equal(stepsBack ? 1 : zoom, level.View.zoom);

        // The pattern "is var at" always matches and only names the projected point. A point
        // exactly on the edge still counts as inside.
        bool PastEdge(Part part) => level.world.Project(level.PartCentre(part)) is var at
            && (at.X < 0 || at.X > level.world.w || at.Y < 0 || at.Y > level.world.h);
    });

    [Fact]
    public void APartThatIsToGoBackHasAGhostInItsSeat() => Rig.Run(() =>
    {
        var level = Start(3).TornDown();
        level.Mended();
        level.Still();
        TapButton();
        Rig.Seconds(0.5);
        var (board, ghost) = (level.byId["board"], level.Hints.ButtonHintGhost!);
        Near.Equal(level.SeatCentre(board), ghost.GetUnder<MeshRenderer>()!.Bounds.Centre, 0.01f);
        // The ghost was kept in a variable, so this can tell that the object itself is gone and
        // not merely that the level has let go of it.
        level.Moves.Install(board).Play();
        Assert.False(ghost.Alive || level.Hints.ButtonHintOn);
    });

    [Fact]
    public void TheHintCleansBeforeItMendsAndDoesNotForgetADirtyBase() => Rig.Run(() =>
    {
        // The board is taken off the list of faulty parts and a dusty base is added, which leaves
        // lid and base to clean, in that order.
        var level = TestBench.Open(3, record =>
        {
            record.game!.parts.RemoveAll(part => part.id == "board");
            record.game.parts.Add(new LivePart { id = "base", dirt = "dust", dist = -1 });
        }).TornDown();
        foreach (string id in (string[])["lid", "base"])
        {
            Assert.Equal(id, level.Queries.Hint!.Id);
            Assert.True(level.Hints.ButtonHint());
            Rig.Until(() => level.Cleaning.On);
            // The first call brings the part to the bench, the second cleans it. The wait then
            // also covers the way back, or the next Hint would be read too early.
            Assert.True(level.Hints.ButtonHint());
            Rig.Until(() => !level.byId[id].HasDirt && level.RepairBench.benchPart == null && !level.Busy && !level.RepairBench.benchBusy);
        }
        Assert.True(level.Assembling);
    });

    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(1, true, 0)]
    [InlineData(4, true, 2)]
    public void TheButtonComesWithTheSecondJobAndEachGiftOnce(int job, bool shown, int stock) => Rig.Run(() =>
    {
        Assert.Equal((0, 1, 2), (HintButton.Earned(4), HintButton.Earned(5), HintButton.Earned(10)));
        // One gift falls due every five jobs, so a stock of 2 comes from GiveGifts(10). Starting
        // the same job twice afterwards must not pay out again.
        HintButton.GiveGifts(5 * stock, null);
        Start(job);
        Assert.Equal((shown, stock), (Shop.Flow.hint.Centre != null, Boosters.Hints));
        Shop.Flow.StartLevel(job);
        Rig.Frames(2);
        Assert.Equal(stock, Boosters.Hints);
    });

    /// <summary>
    /// In order: without adverts a hint is free; a watched advert pays for one; an advert not
    /// watched gives none; and a booster in stock is spent before any advert, so 2 become 1.
    /// </summary>
    [Theory]
    [InlineData(false, false, 0, 1, 0)]
    [InlineData(true, true, 0, 1, 0)]
    [InlineData(true, false, 0, 0, 0)]
    [InlineData(true, false, 2, 1, 1)]
    public void AHintCostsABoosterOrAnAdvertWhereThereAreAny(bool network, bool watched, int stock, int hints, int left) => Rig.Run(() =>
    {
        (Ads.Offered, Ads.Provider) = (network, network ? (_, done) => done(watched) : null);
        Boosters.Give(stock, "test", null);
        var level = Start(3);
        Assert.Equal(network && stock == 0, Shop.Flow.game.Node.Find("Hint button")!.FindDeep("ad")!.Active);
        TapButton();
        Assert.Equal((hints, left), (level.Hints.HintsUsed, Boosters.Hints));
    });

    [Fact]
    public void ABoosterIsKeptWhenTheJobChangesBeforeItsHint() => Rig.Run(() =>
    {
        Boosters.Give(1, "test", null);
        Start(3);
        // There is no wait after this tap, so the job changes while the hint is still pending. A
        // booster may only be spent once its hint shows.
        Touches.Tap(Shop.Flow.hint.Centre!.Value);
        Shop.Flow.StartLevel(4);
        Rig.Seconds(1);
        Assert.Equal((1, false), (Boosters.Hints, Shop.Flow.Level!.Hints.ButtonHintOn));
    });

    [Fact]
    public void TheButtonStirsWhenTheJobDoesNotMoveOn() => Rig.Run(() =>
    {
        var level = Start(3);
        Rig.Seconds(20);
        // The screw counts as out from its first turn, however long it flies.
        float since = level.time;
        level.TakeOut("s1");
        // The first stir is timed from the removal of s1, so the 20 seconds already waited must
        // not count. The second is timed from the end of the first. Both allow 1.2 seconds either
        // way.
        foreach (float after in (float[])[25, 14.1f])
        {
            Rig.Until(() => Shop.Flow.hint.Nudging);
            Assert.Equal(after, level.time - since, 1.2f);
            Rig.Until(() => !Shop.Flow.hint.Nudging);
            since = level.time;
        }
    });

    /// <summary>A sweep of light makes its copies when it starts: a few frames of many.</summary>
    [Theory]
    [InlineData(0, "tear", false)]
    [InlineData(0, "work", false)]
    [InlineData(0, "build", false)]
    [InlineData(2, "tear", false)]
    [InlineData(3, "tear", true)]
    [InlineData(3, "build", true)]
    public void AnIdleFrameWithAHintShowingAllocatesNothing(int job, string step, bool button) => Rig.Run(() =>
    {
        var level = Start(job);
        if (step != "tear")
            level.TornDown();
        if (step == "build")
            level.Mended();
        Rig.Seconds(22);
        if (button)
            TapButton();
        Rig.Seconds(4);
        // Without a hint on show the count below would prove nothing, so one of the three kinds
        // must be there first.
        Assert.True(Pointer.Pointing || level.Hints.ButtonHintOn || level.Hints.idleHinted != null);

        int allocating = 0;
        for (int frame = 0; frame < 300; frame++)
        {
            // The counter covers this thread only and just grows, so any rise means that the frame
            // allocated. Frames are counted, not bytes: up to 15 of the 300 may do so.
            long before = GC.GetAllocatedBytesForCurrentThread();
            App.Frame();
            allocating += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
        }
        // Only the few frames in which a sweep starts or ends.
        Assert.InRange(allocating, 0, 15);
    });

    [Fact]
    public void OnlyTheFirstJobsGhostTheSeatOfACarriedPart() => Rig.Run(() =>
    {
        foreach (int job in (int[])[1, 2])
        {
            var bench = BenchGame.Instance ?? TestBench.Boot();
            bench.StartJob(job);
            var level = bench.Level!.TornDown();
            level.Mended();
            level.Still();
            var finger = Touches.Press(level.At("board")).By(20, 0);
            // The pattern is false for a missing ghost as well as for a hidden one, so job 2
            // passes with either. Letting go over the bare mat must clear the ghost in both jobs.
            Assert.Equal((true, job == 1), (level.Carrying.Dragging, level.Hints.Ghosts.seatGhost is { Active: true }));
            finger.To(Touches.BareMat).Up();
            Assert.False(level.Hints.Ghosts.seatGhost is { Active: true });
        }
    });

    [Fact]
    public void TheHandsetsPlugStaysInUntilItPops() => Rig.Run(() =>
    {
        var level = MatBench.Open("yellowphone", 475, 844);
        var (handset, heard) = (level.byId["handset"], Touches.Listen());
        var plug = handset.obj.FindDeep("yp-plug")!;
        // The plug hangs under the handset, so its world position shows whether it stays in the
        // socket while the handset moves off, and its local one whether it returns to its place
        // once it has popped.
        var (plugged, rest) = (plug.Position, plug.LocalPosition);
        var tug = level.Hints.Tug(handset, "yp-plug");
        Rig.Seconds(0.7);
        Near.Equal(plugged, plug.Position, 0.001f);
        Assert.True(Vector3.Distance(handset.homePos, handset.obj.LocalPosition) > 0.3f);
        tug.Play();
        Assert.Equal((rest, true), (plug.LocalPosition, heard.Contains("pop")));
    });

    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 0)]
    public void AGlintComesAndGoesButNotInAReplay(bool replay, int pieces) => Rig.Run(() =>
    {
        var level = TestBench.Open(3);
        level.replay = replay;
        level.Hints.Glints.ScrewSparkle(level.byId["s1"]);
        Assert.Equal(pieces, ShowFx.FxLayer.stage.Node.Children.Count);
        Rig.Seconds(0.7);
        // The pieces are removed from the stage and not just hidden, so repeated glints do not
        // pile up.
        Assert.Empty(ShowFx.FxLayer.stage.Node.Children);
    });

    [Theory]
    [InlineData]
    [InlineData("-oldlayout")]
    public void TidyingTheMatTakesAPileApart(params string[] switches) => Rig.Run(() =>
    {
        var level = MatBench.Open("brickgame", 475, 844);
        var first = level.Order.RemovalOrder().Where(part => part.def.name!.Contains("batter", StringComparison.OrdinalIgnoreCase));
        level.TakeOut([.. first.Select(part => part.Id)]);
        var (upper, lower) = (level.Mat.deskOrder.FindLast(part => !part.screw)!, level.Mat.deskOrder.Find(part => !part.screw)!);
        // Builds the pile by hand: the upper part gets the lower one's x and z, with its height as
        // y. Snap then moves the object there, so that spot and object agree before the tidying.
        upper.spot = level.Mat.FootprintOf(upper).SpotAt(lower.spot!.x, lower.spot.z, 0, lower.spot.h);
        Level.Snap(upper, level.Mat.DeskXf(upper));
        level.Mat.RetidyMat();
        // Tidying moves both parts over time, so they are busy at first. Overlap and height are
        // checked only after Still.
        Assert.True(upper.busy && lower.busy);
        level.Still();
        Assert.Equal((true, 0), (Mat.OverlapDepth(upper.spot, lower.spot) <= 0, upper.spot.y));
        Near.Equal(level.Mat.DeskXf(upper).pos, upper.obj.Position, 0.001f);
    }, switches);

    [Fact]
    public void AMatWithoutRoomStaysAsItIs() => Rig.Run(() =>
    {
        var level = TestBench.Open(3).TornDown();
        var spots = level.parts.ConvertAll(part => part.spot);
        // At this zoom the mat has no room for the parts. The refusal must be complete: a message,
        // no part set in motion, and each spot as it was.
        level.View.LessonStartZoom(2.4f);
        level.Mat.RetidyMat();
        Assert.Equal(("No room to tidy", false), (level.hud.headline.Words, level.AnyBusy));
        Assert.Equal(spots, level.parts.ConvertAll(part => part.spot));
    }, "-oldlayout");
}
