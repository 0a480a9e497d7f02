/*
 * Plays the whole game flow in simulated time, from the opening comic or day card through bench,
 * bill and shop news to the next day, and checks that faults, restarts, replays and account
 * changes do not break that road. Each test body runs inside Rig.Run; Shop opens or starts the
 * game at a given job and carries it on, while Rig passes frames and seconds. The checks read the
 * flow together with static state such as Save.Data, Economy and Lang. After Rig.Restart a new
 * flow has to be fetched, by Shop.Open, Shop.Start or Shop.Flow. Job numbers count from 0, and
 * Save.Data.job holds the next one to be played, so GameFlow.JobCount there means that none is
 * left.
 */
using SdkTests;
using Tarvik.Core;
using Xunit.Abstractions;

namespace GameTests;

/// <summary>The road from customer to customer, with the story on.</summary>
public class FlowTests(ITestOutputHelper output)
{
    /// <summary>
    /// The shared meaning of having arrived: the step is ready, no scene or talk is running,
    /// neither cover is up, and camera, device driver and HUD are on. The level must exist, since
    /// its parts are read, and no mesh of theirs may still be on layer 30. The first four values
    /// are compared as one tuple, so a failure shows them all together.
    /// </summary>
    static void AssertOnTheBench(GameFlow flow, int job)
    {
        Assert.Equal((job, true, false, false), (flow.JobIndex, flow.StepReady, flow.Cinematic, flow.Talking));
        Assert.False(flow.dayCard.Up || flow.comic.Up);
        Assert.True(flow.game.cam.Enabled && flow.game.Driver.Shown && flow.game.Hud.layer.canvas.Enabled);
        Assert.All(flow.Level!.parts.SelectMany(part => part.renderers), mesh => Assert.NotEqual(30, mesh.Node.Layer));
        Assert.True(GameRequest<bool>.Request(GameFlow.LevelLoadedRequest));
    }

    /// <summary>
    /// Jobs 0 to 4 follow each other by themselves; the last one is started by hand. Union drops a
    /// duplicate, so a game with fewer jobs would not play its last one twice.
    /// </summary>
    [Fact]
    public void AFreshGameIsPlayedFromTheComicToTheLastBillWithTheMouseAlone() => Rig.Run(() =>
    {
        var flow = Shop.Start();
        var mouse = new Fingertip(mouse: true);
        var keeper = new ScriptedShopkeeper(flow, mouse);
        List<string> moments = [];
        flow.Moment += (job, moment) => moments.Add($"{job} {moment}");
        Assert.True(flow.comic.Up);

        // Later jobs have the whole-job tests; here the last one is enough of them.
        foreach (int job in Enumerable.Range(0, 5).Union([GameFlow.JobCount - 1]))
        {
            // After job 4 the flow goes on to job 5 without help, so only a job beyond that needs
            // StartLevel.
            if (job > 5)
                flow.StartLevel(job);
            Shop.Play(keeper.ToTheBench());
            AssertOnTheBench(flow, job);
            // Read before the job is played, because the check after the bill only asks that the
            // cash has grown.
            int cash = Economy.Cash;
            var player = new ScriptedPlayer(flow.Level!, mouse);
            Shop.Play(player.Play());
            Shop.Play(keeper.ThroughTheBill());
            // The two failures come first in the tuple, so that a stuck script is reported with
            // its own reason beside the job and the pay.
            Assert.Equal((null, null, job + 1, true), (player.Failure, keeper.Failure, Save.Data.job, Economy.Cash > cash));
        }
        // The news of job 5, which was left at once, comes first.
        Shop.Until(() => flow.NoJobsUp);
        Assert.False(GameRequest<bool>.Request(GameFlow.LevelLoadedRequest));
        // The space after the 1 keeps out the moments of jobs 10 and up. What is left has to match
        // in order as well as in content.
        Assert.Equal(["1 card", "1 bench", "1 done", "1 pickup", "1 bill", "1 after"], moments.Where(moment => moment.StartsWith("1 ")));
        // Contains("level_1") would also match names such as level_10, so only the first five
        // matches are compared, in the order in which the save holds them.
        Assert.Equal(["first_loading_screen", "counter_level_1", "start_level_1", "pre_winning_level_1", "level_1_complete"],
            Save.Data.ftue.Where(step => step.Contains("level_1") || step.StartsWith("first")).Take(5));
        Assert.Empty(Rig.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text));
    }, "-fresh");

    /// <summary>
    /// The argument names the moment of job 1 at which a listener throws; "scene" stands for the
    /// CinematicChanged event instead. Whatever the place, the flow has to reach job 2 with job 1
    /// paid.
    /// </summary>
    [Theory]
    [InlineData("done")]
    [InlineData("pickup")]
    [InlineData("bill")]
    [InlineData("after")]
    [InlineData("scene")]
    public void AFaultInAnEndingStillPaysOnceAndGoesOn(string at) => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        // Taken before the win, because by the time of the check flow.Level is the level of job 2.
        string key = flow.Level!.data.key;
        // A throw is allowed as one arm of a conditional expression, and the discard turns that
        // into a statement a lambda can hold. The 0 only gives the other arm a type.
        flow.Moment += (job, moment) => _ = (job, moment) == (1, at) ? throw new InvalidOperationException("a slip") : 0;
        flow.CinematicChanged += _ => _ = at == "scene" && flow.JobIndex == 1 ? throw new InvalidOperationException("a slip") : false;
        Shop.Win();
        Shop.ToTheBench();
        AssertOnTheBench(flow, 2);
        // With one repair on record, cash has to equal the best pay noted for that job. A second
        // payment would put cash above it.
        Assert.Equal((1, Save.Data.jobs[key].best), (Economy.TimesRepaired(key), Economy.Cash));
        Rig.ExpectLog("a slip");
    });

    /// <summary>
    /// An opening is spoilt in one of two ways: a listener throws at the "card" moment, or the
    /// tweens of the flow stand still at speed 0. In both cases the job must get to the bench
    /// within the time limit.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(1, true)]
    public void AnOpeningThatThrowsOrSticksStillBringsTheDeviceToTheBench(int job, bool sticks) => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 2);
        flow.Moment += (_, moment) => _ = moment == "card" && !sticks ? throw new InvalidOperationException("a slip") : 0;
        flow.Tw.speed = sticks ? 0 : 1;

        // The first time the job is built anew, the second time it begins as it is.
        foreach (bool anew in (bool[])[true, false])
        {
            // Put back in each pass, so that the second StartLevel of the same job begins from the
            // same value as the first.
            flow.introFor = -1;
            // Declared inside the loop, so each pass has a counter of its own. The listener of the
            // first pass stays subscribed but adds to the old counter, not to this one.
            int starts = 0;
            flow.JobStarted += _ => starts++;
            flow.StartLevel(job);
            App.SetFocus(!sticks);
            // Time without focus must not count towards the rescue of a stuck opening. The 50
            // seconds here are longer than the 46 allowed below, so if they counted, the step
            // would be ready already and the next check would fail.
            Rig.Seconds(sticks ? 50 : 0);
            Assert.False(sticks && flow.StepReady);
            App.SetFocus(true);
            Rig.Until(() => flow.StepReady, seconds: 46);
            Rig.Frames(2);
            AssertOnTheBench(flow, job);
            // A job that is built anew raises JobStarted a second time, hence 2; one that begins
            // as it stands raises it only from StartLevel, hence 1.
            Assert.Equal(anew ? 2 : 1, starts);
        }
        // The log counts jobs from 1, so job 0 is reported as job 1.
        Rig.ExpectLog($"[card] job {job + 1} stuck opening");
    });

    /// <summary>Each talk that a click ends leaves the next clicks there unheard for a while.</summary>
    [Theory]
    [InlineData(0.15), InlineData(0.4)]
    public void WhoeverClicksOnAndOnComesThroughTheTalksToTheBench(double every) => Rig.Run(() =>
    {
        var flow = Shop.Start(2);
        // Clicks for at most 20 simulated seconds, about 133 times at 0.15 and 50 times at 0.4. If
        // the time runs out first, StepReady is still false and the check after the loop fails.
        for (double passed = 0; passed < 20 && !flow.StepReady; passed += every)
        {
            Screens.Click(new Vector2(195, 600));
            Rig.Seconds(every);
        }
        AssertOnTheBench(flow, 2);
    });

    [Fact]
    public void TheEffectsAreWarmedUpUnderTheCardOnly() => Rig.Run(() =>
    {
        var flow = Shop.Start(job: 1);
        int warming = 0;
        // Keeps the number of outlined things at the moment of the card and leaves it alone at the
        // others, because the list has to be empty again once the counter scene plays.
        flow.Moment += (_, moment) => warming = moment == "card" ? Outlines.Hint.Count : warming;
        // On a slow computer the card is ready before the effects have had their time.
        flow.comicTw.speed = 0;
        Rig.Until(() => flow.counter.Playing);
        Assert.NotEqual(0, warming);
        Assert.Empty(Outlines.Hint.Concat(Outlines.Issue));
    });

    /// <summary>
    /// The mug has two places: at home beside the work, and shifted by MugShiftNow while a customer
    /// is served. The mat has to be laid out for the first, even when a job is built while the mug
    /// is shifted.
    /// </summary>
    [Fact]
    public void LampAndMugMakeWayForACustomerButNotForTheNextJobsMat() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        Rig.Seconds(1);
        Vector3 home = flow.penMug!.Position, built = default;
        // Records where the mug stands at the very moment a job starts. Each start overwrites the
        // value, so the check below sees that of the last StartLevel.
        flow.JobStarted += _ => built = flow.penMug.Position;
        // Makes sure that the mug's home does hide a spot of the mat; otherwise its place would
        // make no difference to the layout.
        Assert.True(flow.Level!.Mat.View.HiddenByProps(home.X, home.Z, 0.1f, 0.1f, 0.1f));

        flow.introFor = -1;
        flow.StartLevel(2);
        Rig.Until(() => flow.counter.Playing);
        Near.Equal(home + RoomProps.MugShiftNow, flow.penMug.Position);
        // Called while the counter scene still plays and the mug is shifted. The mug must be home
        // before JobStarted is raised, not only when the bench is reached.
        flow.StartLevel(1);
        Near.Equal(home, built);
        Shop.ToTheBench();
        Near.Equal(home, flow.penMug.Position);

        Shop.Win();
        Shop.Until(() => flow.bill.Up);
        Rig.Seconds(1);
        Near.Equal(home + RoomProps.MugShiftNow, flow.penMug.Position);
    });

    /// <summary>
    /// Between the win and the next day, a retry, a replay and a change of language each have to
    /// leave the won level in place. Assert.Same compares the object itself, so a level rebuilt
    /// with equal content would fail.
    /// </summary>
    [Fact]
    public void FromTheWinOnNothingStartsTheJobAnew() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        var level = flow.Level!;
        Shop.Win();
        flow.Breaks.Retry();
        flow.ReplayJob(0);
        Lang.Set("vi");
        Assert.Same(level, flow.Level);

        Shop.Until(() => flow.bill.Up);
        Shop.Until(() => !flow.bill.Up);
        flow.Breaks.Retry();
        Lang.Set("en");
        // A retry after the bill may not mark a restart either: -1 means that none is noted,
        // whereas a real restart of job 1 would leave 1 here.
        Assert.Equal((2, -1), (Save.Data.job, Save.Data.restarted));
    });

    /// <summary>The bill has gone, and the next day hasn't come.</summary>
    static GameFlow JustPaid()
    {
        var flow = Shop.Open(job: 1);
        Shop.Win();
        // The bill is down before it comes as well as after it has gone, so jobWon has to hold
        // too.
        Shop.Until(() => flow.JobEnd.jobWon && !flow.bill.Up);
        return flow;
    }

    /// <summary>
    /// Without a mouse move the bill goes away by itself. While it is up the pay is already in
    /// Economy, but the HUD still shows the old sum; it has caught up when the day card comes.
    /// </summary>
    [Fact]
    public void TheBillLeavesTheCashCountsUpAndTheNextDayComesByItself() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        int before = Economy.Cash;
        Shop.Win();
        Shop.Until(() => flow.bill.Up);
        Rig.Seconds(3);
        Assert.Equal((Hud.CashWords(before), true), (flow.game.Hud.cash.Digits.Text, Economy.Cash > before));
        Rig.Until(() => flow.dayCard.Up, seconds: 8);
        Assert.Equal(Hud.CashWords(Economy.Cash), flow.game.Hud.cash.Digits.Text);
        Shop.ToTheBench();
        Assert.Equal(2, flow.JobIndex);
    });

    [Fact]
    public void WithAMouseTheNextDayWaitsForTheClickThatSendsTheBillAway() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        Shop.Win();
        Shop.Until(() => flow.bill.Up);
        // One reported mouse move is enough to make the bill wait for a click. The 40 seconds that
        // follow are far beyond the 8 in which the next day comes without a mouse.
        Input.ReportMouseMove(new Vector2(60, 60));
        Rig.Seconds(40);
        Assert.Equal((true, Hud.CashWords(Economy.Cash)), (flow.bill.Covers, flow.game.Hud.cash.Digits.Text));
        Screens.Click(new Vector2(100, 500));
        Rig.Until(() => flow.dayCard.Up, seconds: 5);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UntilTheNextDayTheButtonsThatTheBillHidTakeNoClick(bool replay) => Rig.Run(() =>
    {
        var flow = BillSinks(replay);
        int looks = 0;
        // Looks every 0.1 seconds until the day card is up. The 8 to 15 looks expected afterwards
        // put the gap at roughly 0.8 to 1.5 seconds, and also prove that the checks inside were
        // made at all.
        for (; !flow.dayCard.Up; looks++)
        {
            Assert.False(flow.game.Hud.TicketShown);
            Assert.All(["settings", "ticket", "shop tab", "album back"], name => Assert.Null(UiInput.Hit(Screens.BoxOf("HUD", name).Centre)));
            Rig.Seconds(0.1);
        }
        Assert.InRange(looks, 8, 15);
        Shop.ToTheBench();
        Assert.True(flow.game.Hud.TicketShown);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheCashStillLeadsToTheShopAndNobodyIsCalledAwayFromThere(bool replay) => Rig.Run(() =>
    {
        var flow = BillSinks(replay);
        Screens.Click("HUD", "cash hit");
        // Left alone, the card would come after little more than a second. Ten seconds without it
        // show that the open shop holds it back, and closing the shop must let it come within one.
        Rig.Seconds(10);
        Assert.Equal((true, false), (flow.shop.IsOpen, flow.dayCard.Up));
        flow.shop.Close();
        Rig.Until(() => flow.dayCard.Up, seconds: 1);
    });

    [Fact]
    public void TheShopStaysDarkFromItsNewsToTheNextDay() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 4);
        BillSinks(flow);
        Rig.Until(() => flow.newIn.IsOpen, seconds: 3);
        // Gives the veil time to reach its full darkness before that is taken as the measure.
        Rig.Seconds(1.5);
        float dark = Veil();
        Screens.Click(flow.newIn.CloseCentre!.Value);
        // Checked frame by frame, since a veil that fades and returns between two panels would
        // show as a flicker. The lookup fails on null, so the veil also has to exist until the
        // card is up.
        for (; !flow.dayCard.Up; Rig.Frames())
            Assert.Equal(dark, Veil());

        static float Veil() => Screens.Find("New in the shop", "veil")!.Get<Picture>()!.Colour.A;
    });

    /// <summary>Of the second job, or of a replay of the first.</summary>
    static GameFlow BillSinks(bool replay)
    {
        var flow = Shop.Open(job: 1);
        // The replay is begun from the bench of job 1, so the bill that sinks is that of job 0
        // while the player's own job stays unfinished.
        if (replay)
        {
            flow.ReplayJob(0);
            Shop.ToTheBench();
        }
        BillSinks(flow);
        return flow;
    }

    /// <summary>Wins the job in hand, and sends its bill away with the mouse.</summary>
    static void BillSinks(GameFlow flow)
    {
        Shop.Win();
        Input.ReportMouseMove(new Vector2(60, 60));
        // AutoAdvance is called only until the bill is up. From then on the loop just waits for
        // the bill to be ready for a click, so that the click below is what sends it away.
        Rig.Until(() =>
        {
            if (!flow.bill.Up)
                flow.AutoAdvance();
            return flow.bill.Waits;
        }, seconds: 90);
        Screens.Click(new Vector2(100, 500));
        // Returns as soon as the bill no longer covers the screen, which is before the next day
        // card. The tests of that gap depend on getting control this early.
        Rig.Until(() => !flow.bill.Covers);
    }

    /// <summary>It comes as soon as the bill has gone, and points at what that had hidden.</summary>
    [Fact]
    public void ALessonAfterTheBillBringsTheButtonsBack() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 5);
        JobTuts.ShopLesson = true;
        Economy.Set(9000);
        BillSinks(flow);
        Rig.Until(() => flow.jobTuts.Runner.running, seconds: 3);
        // After other bills the ticket stays hidden until the next bench; a running lesson has to
        // bring it back sooner.
        Assert.True(flow.game.Hud.TicketShown);
    });

    /// <summary>
    /// Four and five mistakes are the two sides of the limit: the fourth still leaves the customer
    /// happy, the fifth does not.
    /// </summary>
    [Theory]
    [InlineData(4, "happy")]
    [InlineData(5, "worried")]
    public void TheCustomerComesBackInTheMoodThatTheJobLeft(int mistakes, string pose) => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 3);
        flow.Level!.stats.mistakes = mistakes;
        string? seen = null;
        // The pose is read inside the event, at "pickup" itself, because the customer may have
        // changed it by the time the waiting test looks.
        flow.Moment += (_, moment) => seen = moment == "pickup" ? flow.counter.Customers.poseCut!.Pose : seen;
        Shop.Win();
        Shop.Until(() => seen != null);
        Assert.Equal(pose, seen);
    });

    [Fact]
    public void WhoGoesShoppingWithThePayIsNotCalledAway() => Rig.Run(() =>
    {
        var flow = JustPaid();
        Screens.Click("HUD", "shop");
        Rig.Seconds(10);
        Assert.Equal((true, false), (flow.shop.IsOpen, flow.dayCard.Up));
        flow.shop.Close();
        Rig.Until(() => flow.dayCard.Up, seconds: 1);
    });

    /// <summary>
    /// After the bill the level object still exists and can be sent a wheel turn and a drag, but
    /// neither may show its device again.
    /// </summary>
    [Fact]
    public void TheMendedDeviceStaysWithItsOwnerWhateverTheHandDoes() => Rig.Run(() =>
    {
        var level = JustPaid().Level!;
        level.View.Wheel(-300);
        MouseTests.Drag(new(300, 500), new(200, 0));
        Rig.Seconds(2);
        Assert.False(level.device.ActiveInScene);
    });

    /// <summary>
    /// A resize has to place the device anew during the scene at the counter. Its lowest point, not
    /// its centre, is compared with the ledge, with 0.4 allowed either way.
    /// </summary>
    [Fact]
    public void ANewWindowSizeLeavesTheMendedDeviceOnTheLedge() => Rig.Run(1100, 700, () =>
    {
        var flow = Shop.Open(job: 1);
        Shop.Win();
        Shop.Until(() => flow.counter.Beat == "handback");
        // In its parcel, and then beside its owner.
        foreach (int width in new[] { 1300, 1200 })
        {
            Rig.Seconds(2);
            Screen.Resize(width, 700);
            Rig.Until(() => flow.talk.LineOut);
            Rig.Frames(3);
            Assert.Equal(Counter.LedgeY, WorldFx.BoundsOf(flow.Level!.device).Min.Y, 0.4f);
        }
    });

    [Fact]
    public void ADeviceThatGoesHomeLeavesNoShadowOnTheMat() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        Shop.Win();
        // Shows that there is a shadow right after the win, so that the empty value at the end is
        // a change and not the state from the start.
        Assert.NotEqual(default, flow.Level!.View.ContactNow);
        Shop.Until(() => flow.counter.Beat == "handback");
        Rig.Frames(2);
        Assert.Equal(default, flow.Level!.View.ContactNow);
    });

    [Fact]
    public void AfterTheBillTheSettingsOfferNoRestart() => Rig.Run(() =>
    {
        var flow = JustPaid();
        flow.settings.Open();
        Screens.Settle();
        Assert.Equal((true, false), (flow.settings.IsOpen, flow.album.IsOpen));
        // Finding this control proves that the panel was built, without which the missing restart
        // button would prove nothing.
        Assert.NotNull(Screens.Find("Settings", "seg Low"));
        Assert.Null(Screens.Find("Settings", "restart"));
    });

    /// <summary>
    /// JustPaid leaves job 1 on the flow but 2 in the save. BackHome must go by the save, or the
    /// paid job would be played again.
    /// </summary>
    [Fact]
    public void AReplayThatBeganAfterAJobLeadsToTheNext() => Rig.Run(() =>
    {
        var flow = JustPaid();
        flow.ReplayJob(0);
        Rig.Seconds(2);
        flow.BackHome();
        Assert.Equal((2, false, 2), (flow.JobIndex, flow.Replaying, Save.Data.job));
    });

    [Fact]
    public void ARestartSkipsTheCustomerAndPaysHalfOnce() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        flow.sheet.onRestart!();
        // No frame is run between the restart and this check, so the bench has to be ready at
        // once. Save.Load reads the stored save, so the restart must be noted there and not just
        // in memory.
        Assert.True(flow.StepReady && Save.Load().restarted == 1);
        Shop.Win();
        Shop.Until(() => flow.bill.Up);
        Assert.Contains("Restart: half pay", Screens.Words(Screens.Layer("Bill")!.root));
        // The mark is cleared once the bill is up, so that it cannot halve the pay of a later job.
        Assert.Equal(-1, Save.Data.restarted);
    });

    [Fact]
    public void AReplayPaysHalfAndLeadsBackToTheJobAsItWasLeft() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 3);
        // Takes a part out of job 3 before leaving it. The TornOut count of 1 at the end shows
        // that the work comes back as it was.
        flow.Level!.Moves.Remove(flow.Level.Hints.FindHintPart()!).Play();
        Rig.Seconds(1);
        flow.ReplayJob(0);
        // A second replay may follow the first directly. Neither may take the place of the
        // player's own job, which has to be 3 again afterwards.
        flow.ReplayJob(1);
        Assert.True(flow is { StepReady: true, Level.replay: true } && !flow.FreshStart() && flow.JobEnd.ReturnInfo() == null);
        Shop.Win();
        Shop.Until(() => flow.bill.Up);
        Assert.Contains("Redo: half pay", Screens.Words(Screens.Layer("Bill")!.root));

        Shop.ToTheBench();
        Assert.Equal((3, 3, 1, false), (flow.JobIndex, Save.Data.job, flow.Level.Order.TornOut, flow.Replaying));
        Assert.True(Economy.Cash > 0);
    });

    [Fact]
    public void ADeviceGoesBackUnrepairedForAFine() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 2);
        RemoteValuesTests.Send("{skipFinePercent: 50}");
        // Job 2 offers no return, so there is no information about one; job 3 is the one that can
        // be given back.
        Assert.Null(flow.JobEnd.ReturnInfo());
        flow.StartLevel(3);
        var level = Shop.ToTheBench();
        level.Moves.Remove(level.Hints.FindHintPart()!).Play();
        // Asked for before any cash is set, the return does nothing and the job stays on the
        // bench.
        flow.JobEnd.ReturnJob();
        Assert.True(flow.StepReady);

        Economy.Set(12);
        flow.JobEnd.ReturnJob();
        // The second call must have no effect. One fine takes 5 of the 12 and leaves 7, as
        // expected below; two would leave 2. A job given back also leaves no entry among the
        // repaired ones.
        flow.JobEnd.ReturnJob();
        Shop.ToTheBench();
        AssertOnTheBench(flow, 4);
        Assert.Equal((7, 4, 0), (Economy.Cash, Save.Data.job, Save.Data.jobs.Count));
    });

    /// <summary>Nothing remembers a replay. The photo is that of job 2.</summary>
    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void TheWaysOutOfAReplayAskWhoeverHasBegunToWork(bool byPhoto, int leadsTo) => Rig.Run(() =>
    {
        var flow = JustPaid();
        flow.ReplayJob(0);
        var level = Shop.ToTheBench();
        // One part taken out is enough for the work to count as begun, which is what makes the
        // ways out ask.
        level.TakeOut(level.parts.Find(part => level.Order.CanRemove(part))!.Id);
        foreach (string answer in (string[])["no", "yes"])
        {
            // In the second pass this proves that "no" kept the very same level; the "yes" then
            // leads out of it.
            Assert.Same(level, flow.Level);
            if (byPhoto)
                PlayPhotoAgain(flow.album);
            else
                Screens.Click("HUD", "album back");
            Screens.Settle();
            Screens.Click("Ask", answer);
            Rig.Seconds(3);
        }
        Assert.Equal((leadsTo, byPhoto), (flow.JobIndex, flow.Replaying));
    });

    static void PlayPhotoAgain(AlbumPanel album)
    {
        // The panel has to settle before the centre of its button is read, since the click goes to
        // the place where the button stands at that moment.
        album.Open();
        album.View(0);
        Screens.Settle();
        Screens.Click(album.AgainCentre!.Value);
    }

    /// <summary>
    /// A won replay is owed its pay, so the way back shows the bill instead of leaving at once, and
    /// no question is answered here.
    /// </summary>
    [Fact]
    public void TheWayBackFromAFinishedReplayLeadsOverItsBill() => Rig.Run(() =>
    {
        var flow = JustPaid();
        flow.ReplayJob(0);
        Shop.ToTheBench();
        Shop.Win();
        Screens.Click("HUD", "album back");
        Rig.Until(() => flow.bill.Up, seconds: 3);
    });

    /// <summary>The card of paints has just had a Done of its own.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(StyleBench.PaintJob, true)]
    public void AfterPaintingTheLastDoneSaysWhatItIsFor(int job, bool says) => Rig.Run(() =>
    {
        var flow = Shop.Open(job);
        Shop.Win();
        Assert.Equal(says, flow.extras.Toasting);
    });

    /// <summary>Nothing else may pay for it: no replay is remembered. And nothing may pay twice.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReplayThatIsWonIsPaidOnceAlthoughTheWindowCloses(bool doneWaits) => Rig.Run(() =>
    {
        var flow = JustPaid();
        var (key, cash) = (flow.Level!.data.key, Economy.Cash);
        flow.ReplayJob(1);
        var level = Shop.ToTheBench();
        // Wins through the level's own shortcut, so that the test can stop at an exact point: as
        // soon as the phase is Done, or later, when the Done is shown.
        level.Shortcuts.CheatWin();
        Rig.Until(() => doneWaits ? flow.DoneShown : level.phase == Phase.Done);
        // Pausing and coming back must not pay yet: in the running game the count and the cash are
        // still those from before the replay.
        App.SetPaused(true);
        App.SetPaused(false);
        Assert.Equal((1, cash), (Economy.TimesRepaired(key), Economy.Cash));

        // The first launch has to make up for the missing payment, and the second must find it
        // made. The repair count is therefore 2 after both, and cash has grown by no more than the
        // earlier sum.
        for (int launch = 0; launch < 2; launch++)
        {
            Rig.Restart();
            Assert.Equal(2, Shop.Open().JobIndex);
            Assert.Equal(2, Economy.TimesRepaired(key));
            Assert.InRange(Economy.Cash, cash + 1, 2 * cash);
        }
    });

    [Fact]
    public void AfterTheLastJobTheCardStaysThroughAReplayAndALanguage() => Rig.Run(() =>
    {
        var flow = Shop.Start(job: GameFlow.JobCount);
        Lang.Set("vi");
        Assert.Contains("Xong hết rồi!", Screens.Words(Screens.Layer("No jobs")!.root));
        flow.ReplayJob(0);
        Assert.False(flow.NoJobsUp);
        Shop.ToTheBench();
        // Waits until the replay shows a line of its own on the HUD; only then does its absence at
        // the end mean that it was cleared away.
        Rig.Until(() => flow.game.Hud.TutLineOn);
        Screens.Click("HUD", "album back");
        Assert.Equal((true, GameFlow.JobCount), (flow.NoJobsUp, Save.Data.job));

        // What was on the bench has gone, and asks for nothing more.
        Lang.Set("en");
        Rig.Seconds(20);
        Assert.Equal((null, false, ""), (flow.Level, flow.game.Hud.TutLineOn, flow.game.Hud.ticket.name.Text));
    });

    [Theory]
    [InlineData("NetworkSettings", "{}", "All done!")]
    [InlineData("NetworkSettings", """{ "serverIp": "127.0.0.1" }""", "No new customers yet")]
    [InlineData("LevelCdn", """{ "catalog": "https://127.0.0.1/levels.json", "modulus": "AQAB" }""", "No new customers yet")]
    public void NewCustomersArePromisedOnlyWhereTheyCanCome(string settings, string values, string title) => Rig.Run(() =>
    {
        // Written before the flow is made, so that it starts with these settings. With no server
        // and no catalogue the card says that all is done; with either one it promises customers.
        Shopfront.Replace($"settings/{settings}.json", values);
        var flow = Shop.ByHand();
        Save.Data.job = GameFlow.JobCount;
        flow.ShowNoJobs();
        Assert.Equal(title, Screens.Words(Screens.Layer("No jobs")!.root)[0]);
    });

    [Fact]
    public void NobodySaysThatAJobIsBrokenWhichDoesNotExist() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        // JobCount is one past the last index. This has to count as the end of the jobs, not as a
        // level that fails to load, and may not move the saved job.
        flow.StartLevel(GameFlow.JobCount);
        Assert.Equal("All done!", Screens.Words(Screens.Layer("No jobs")!.root)[0]);
        Assert.Equal(1, Save.Data.job);
    });

    /// <summary>Whatever the window becomes, and when the game is opened again, too.</summary>
    [Fact]
    public void WhatTheLastCustomerLeavesStandsInTheShopsWindow() => Rig.Run(1280, 800, () =>
    {
        var flow = Shop.Start(job: GameFlow.JobCount - 1);
        var gift = Shop.ToTheBench().device;
        Shop.Win();
        Shop.Until(() => flow.counter.HasGift);
        // The pose the gift took when it was put down. It has to survive the wait, a replay and
        // each window size below.
        var stands = gift.Rotation;
        Rig.Seconds(10);
        // An old job can be begun from the album before the last card comes.
        Shop.Until(() => flow.JobEnd.jobWon);
        flow.ReplayJob(1);
        Shop.ToTheBench();
        flow.BackHome();
        Shop.Until(() => flow.NoJobsUp);
        foreach (var (width, height) in new[] { (1280, 800), (390, 844), (475, 844), (1920, 1080) })
        {
            Screen.Resize(width, height);
            Rig.Seconds(1);
            var (box, world) = (WorldFx.BoundsOf(gift), flow.World);
            Assert.True(WorldFx.BoundsOf(flow.counter.Room.roomGo!.FindDeep("window")!).Contains(box.Centre));
            // A quaternion and its negative are the same rotation, hence the absolute value. A dot
            // product above 0.9999 allows a turn of about 1.6 degrees.
            Assert.True(MathF.Abs(Quaternion.Dot(stands, gift.Rotation)) > 0.9999f);
            // The foot of the gift has to lie below the top edge of the screen and above the card,
            // or the card would cover it.
            Assert.InRange(world.Project(box.Centre with { Y = box.Min.Y }).Y, 0, Screens.BoxOf("No jobs", "card").Y);
        }

        // Out of the way of every replay, its own too, whether that is broken off or won.
        var stood = WorldFx.BoundsOf(gift);
        foreach (var (job, won) in new[] { (0, false), (GameFlow.JobCount - 1, true) })
        {
            flow.ReplayJob(job);
            Shop.ToTheBench();
            AssertOnTheBench(flow, job);
            // During a replay the gift is switched off but not destroyed, since the same object
            // has to stand in the window again afterwards.
            Assert.Equal((true, false, false), (gift.Alive, gift.ActiveInScene, flow.counter.Room.Shown));
            if (won)
            {
                Shop.Win();
            }
            else
            {
                // Waits until the driver holds the device, so that breaking off also has to let go
                // of it; that is checked once the shop is back.
                Rig.Until(() => flow.game.Driver.held);
                flow.BackHome();
            }
            Shop.Until(() => flow.NoJobsUp);
            Rig.Frames(2);
            ExpectShop(flow, withGift: true);
            Assert.Equal((0, false), (DeviceLook.WearLeft(gift), flow.game.Driver.held));
            Near.Equal(stood.Centre, WorldFx.BoundsOf(gift).Centre);
            Near.Equal(stood.Size, WorldFx.BoundsOf(gift).Size);
        }

        // A job started outright, unlike a replay, does away with the gift.
        flow.StartLevel(0);
        Rig.Frames();
        Assert.False(gift.Alive);
        Rig.Restart();
        flow = Shop.Start(GameFlow.JobCount);
        ExpectShop(flow);
        // After a launch the card and the room are there first and the gift follows, so it is
        // waited for. It is looked up by name because the object from before the restart is gone.
        Rig.Until(() => flow.counter.HasGift);
        Near.Equal(stood.Centre, WorldFx.BoundsOf(flow.counter.root.Find("showpiece")!).Centre);
    });

    /// <summary>
    /// The look of the shop when no job is on: card and room shown, no level, no scene, and the
    /// camera at its wide angle. The gift is compared exactly, so leaving the argument out demands
    /// that there is none.
    /// </summary>
    static void ExpectShop(GameFlow flow, bool withGift = false)
    {
        Assert.Equal((true, true, withGift, false), (flow.NoJobsUp, flow.counter.Room.Shown, flow.counter.HasGift, flow.Cinematic));
        Assert.Equal((null, Counter.WIDE * flow.counter.BaseFov), (flow.Level, flow.game.cam.FieldOfView));
    }

    [Fact]
    public void AJobThatWontOpenSaysSoAndAReplayThatWontLeadsBackToOnesOwn() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 2);
        string broken = flow.game.KeyOf(0)!;
        // The lambda captures the variable and not its value, so assigning to broken later changes
        // which job fails. Null for the other keys leaves their loading as it is.
        flow.game.loadOverride = key => key == broken ? throw new IOException("torn") : null;
        Rig.ExpectLog("torn");
        Rig.ExpectLog("could not be built");
        flow.ReplayJob(0);
        // The replay that would not open has to lead back to the player's own job 2 without the
        // test asking for it.
        Assert.Equal((2, false), (Shop.ToTheBench().index, flow.Replaying));

        broken = flow.game.KeyOf(2)!;
        flow.StartLevel(2);
        Assert.Equal("This job won't open", Screens.Words(Screens.Layer("No jobs")!.root)[0]);
        ExpectShop(flow);
        flow.ReplayJob(1);
        Shop.ToTheBench();
        broken = "";
        flow.BackHome();
        Assert.Equal(2, Shop.ToTheBench().index);
    });

    /// <summary>Whether the last job has just been paid or the game starts without one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WithoutJobsOneStillShopsAndChangesTheSettings(bool afterLast) => Rig.Run(() =>
    {
        // Starts at the last job if that is to be won first, or otherwise one past it, where no
        // job is left.
        var flow = Shop.Start(job: GameFlow.JobCount - (afterLast ? 1 : 0));
        if (afterLast)
        {
            Shop.ToTheBench();
            BillSinks(flow);
            Shop.Until(() => flow.NoJobsUp);
        }
        Rig.Seconds(1);
        Screens.Click("HUD", "settings");
        Screens.Settle();
        Assert.True(flow.settings.IsOpen);
        Assert.Null(Screens.Find("Settings", "restart"));
        flow.settings.Close();
        Screens.Click("HUD", "shop");
        Screens.Settle();
        Assert.Equal((true, true), (flow.shop.IsOpen, flow.NoJobsUp));
        Lang.Set("de");
        // Only the run that won the last job has a gift, and the change of language must not
        // remove it.
        Assert.Equal(afterLast, flow.counter.HasGift);
    });

    [Fact]
    public void ANewLanguageAsksBeforeItStartsAReplayOver() => Rig.Run(() =>
    {
        var flow = JustPaid();
        flow.ReplayJob(0);
        Shop.ToTheBench();
        flow.settings.onLanguage("de");
        // Nothing has been done in this replay yet, so the language changes at once and the replay
        // goes on.
        Assert.Equal(("de", true), (Lang.Id, flow.Replaying));

        var torn = Shop.ToTheBench().TornDown();
        flow.settings.onLanguage("fr");
        // Once the device is torn down, the choice only opens a question. Until that is answered,
        // both the language and the level have to stay.
        Assert.Equal(("de", torn), (Lang.Id, flow.Level));
        Screens.Settle();
        Screens.Click("Ask", "yes");
        Assert.Equal("fr", Lang.Id);
        Assert.NotEqual(torn, flow.Level);
    });

    [Fact]
    public void WhoLeavesAtTheBillHearsTheShopsNewsAfterTheNextJob() => Rig.Run(() =>
    {
        Shop.Open(job: 4);
        Shop.Win();
        Shop.Until(() => Shop.Flow.bill.Up);
        Rig.Restart();
        // The news due from job 4 is heard after job 5 and then counts as told, so job 6 ends
        // without any. Shop.Flow is read anew each time because every restart makes another flow.
        for (int job = 5; job < 7; job++)
        {
            Assert.Equal(job, Shop.Open().JobIndex);
            Shop.Win();
            Shop.Until(() => Shop.Flow.JobEnd.jobWon && !Shop.Flow.bill.Up);
            Rig.Seconds(2);
            Assert.Equal(job == 5, Shop.Flow.newIn.IsOpen);
            Rig.Restart();
        }
    });

    /// <summary>The news waits until the shop is closed.</summary>
    [Theory]
    [InlineData(1, "3 new items in the shop!")]
    [InlineData(4, null)]
    public void TheShopsNewsLeavesOutWhatWasBoughtMeanwhile(int bought, string? said) => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 4);
        Economy.Set(5000);
        Shop.Win();
        Shop.Until(() => flow.JobEnd.jobWon && !flow.bill.Up);
        Screens.Click("HUD", "shop");
        Rig.Seconds(1);
        var news = Cosmetics.NoteItems(5);
        Assert.Equal(4, news.Count);
        foreach (var one in news.Take(bought))
        {
            // A piece of news is either a single item or a pack. Packs are really bought, for
            // which the cash set above has to suffice.
            if (one.item is { } item)
                Cosmetics.Grant(item);
            else
                Assert.True(Cosmetics.BuyPack(one.pack!.Value.key));
        }
        flow.shop.Close();
        Rig.Seconds(3);
        // Four things are new. With one bought the card speaks of three; with all four bought no
        // card comes, yet the news must still be cleared as told.
        Assert.Equal((said != null, 0), (flow.newIn.IsOpen, Save.Data.newsDue));
        if (said != null)
            Assert.Contains(said, Screens.Words(Screens.Layer("New in the shop")!.root));
    });

    [Fact]
    public void WhoGoesAwayFromTheTableIsStillQuick() => Rig.Run(() =>
    {
        var level = Shop.Open(job: 1).Level!;
        Screens.Mouse(new(200, 700), pressed: false);
        float before = level.time;
        Rig.Seconds(15 * 60);
        // The level's clock runs on through the 900 idle seconds. Only the next mouse move sorts
        // out how many of them were an absence.
        Assert.InRange(level.time - before, 890, 910);
        Screens.Mouse(new(210, 700), pressed: false);
        Rig.Seconds(5);
        float away = level.awayFor;
        // About the first minute of stillness still counts as work, so roughly 840 of the 900
        // seconds are taken as away.
        Assert.InRange(away, 830, 845);

        Assert.True(level.Memory.Remember());
        Rig.Restart();
        // The absence has to survive the restart. The final figure is the clock less the time
        // away, about 905 - 840 = 65 seconds; with the absence lost it would be over 900.
        Assert.Equal(away, Shop.Open().Level!.awayFor, tolerance: 0.1);
        Shop.Win();
        Assert.InRange(Shop.Flow.Level!.stats.seconds, 60, 90);
    });

    [Fact]
    public void AFreshStartKeepsThePlayersChoicesOnly() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 2);
        (Save.Data.fps, Save.Data.music) = ("30", false);
        Economy.Pay("box", 9, replay: false);
        Preferences.Set("mendry.turnTaught", 1);
        Assert.True(flow.FreshStart() && flow.comic.Up);

        // Launching again shows that the wipe reached the stored save and preferences, and that
        // the two settings were kept there as well.
        Rig.Restart();
        Shop.Start();
        Assert.Equal((0, 0, "30", false), (Save.Data.job, Economy.Cash, Save.Data.fps, Save.Data.music));
        Assert.False(Preferences.Has("mendry.turnTaught"));
    });

    /// <summary>
    /// When the better account arrives decides when it takes over: under a card at once, under the
    /// comic when that has been read, but at the bench only after the job in hand. The saved number
    /// is 4 in each case, even while job 1 is still on the bench.
    /// </summary>
    [Theory]
    [InlineData("bench", 1)]
    [InlineData("opening", 4)]
    [InlineData("comic", 4)]
    public void AnAccountThatIsAheadTakesOverAsSoonAsItCan(string during, int playedNext) => Rig.Run(() =>
    {
        var flow = during == "bench" ? Shop.Open(job: 1) : Shop.Start(job: during == "comic" ? 0 : 1);
        OnlineSave.Come(save => (save.job, save.lang, save.langPicked) = (4, "vi", true));
        Rig.Seconds(2);
        Assert.Equal(during == "comic", flow.comic.Up);
        Shop.ToTheBench();
        AssertOnTheBench(flow, playedNext);
        Assert.Equal(4, Save.Data.job);
        if (during != "bench")
            return;

        // The language of the account waits as well, since changing it now would disturb the job
        // in hand.
        Assert.Equal("en", Lang.Id);
        Shop.Win();
        Shop.ToTheBench();
        Assert.Equal((4, "vi"), (flow.JobIndex, Lang.Id));
    });

    [Fact]
    public void AnAccountThatComesDuringAReplayKeepsItsProgress() => Rig.Run(() =>
    {
        var flow = Shop.Open(job: 1);
        flow.ReplayJob(0);
        OnlineSave.Come(save => save.job = 4);
        Rig.Frames(2);
        flow.BackHome();
        // BackHome returns to job 1, which was on the bench, but must not write over the saved 4.
        // NextJob(1) therefore gives 4 and not 2.
        Assert.Equal((1, 4, 4), (flow.JobIndex, Save.Data.job, flow.NextJob(1)));
    });

    [Fact]
    public void ReadingTheComicIsNotCountedAsWork() => Rig.Run(() =>
    {
        var flow = Shop.Start();
        Rig.Seconds(10);
        Assert.True(flow.comic.Up);
        // The ten seconds spent on the comic would show here if the level's clock ran under it.
        Assert.InRange(Shop.ToTheBench().time, 0, 2);
        AssertOnTheBench(flow, 0);
    });

    [Theory]
    [InlineData(0, -1, 0)]
    [InlineData(2, -1, 2)]
    [InlineData(0, 3, 3)]
    public void TheLaunchShowsCardOrComicAloneAndBuildsTheRestUnderIt(int saved, int account, int played) => Rig.Run(() =>
    {
        Save.Data.job = saved;
        // Builds scene and flow by hand, so that the test can look right after FirstStart begins,
        // before a level exists. An account of -1 means that none is expected.
        var bench = BenchScene.Build(withDesk: false);
        var flow = bench.Node.Add(new GameFlow(bench));
        flow.Boot(Screen.Width, Screen.Height);
        if (account >= 0)
        {
            _ = new FakeServer();
            CloudSave.Watch();
        }
        flow.StartRoutine(flow.Launch.FirstStart());
        string cover = saved == 0 ? "Intro comic" : "Day Card";
        // Exactly one layer may be drawn at this point: the comic for a save at job 0, or the day
        // card for a later one.
        Assert.Equal([cover], UiLayer.all.Where(layer => layer.canvas.Enabled).Select(layer => layer.root.Name));
        Assert.Null(flow.Level);

        if (account >= 0)
        {
            // With an account expected, no level is built for five seconds, as the answer may
            // change which job is needed: here from 0 to 3.
            Rig.Seconds(5);
            Assert.Null(flow.Level);
            OnlineSave.Come(save => save.job = account);
            Rig.Seconds(1);
            flow.comic.Finish();
            Rig.ExpectLog("(its account came)");
        }
        Rig.Until(() => flow.Level != null);
        Assert.True(flow.dayCard.For == played || (played == 0 && flow.comic.Up));
        if (played == 0)
        {
            Assert.False(flow.comic.Arriving);
            Rig.Frames(10);
            // The comic covers the whole view, so the camera behind it stays off even though the
            // level is already built.
            Assert.False(bench.cam.Enabled);
        }
        Shop.ToTheBench();
        AssertOnTheBench(flow, played);
        Assert.All(UiLayer.all, layer => Assert.True(layer.canvas.Enabled));
    });

    [Fact]
    public void TheDayRunsFromItsHourToTheShiftsEndAndResumesWhereItWas() => Rig.Run(() =>
    {
        Assert.All(Enumerable.Range(1, 50), n => Assert.InRange(DayClock.ShiftStart(n), n % 2 == 1 ? 8.25f : 13.25f, n % 2 == 1 ? 10.75f : 16.5f));
        var flow = Shop.Open(job: 3);
        flow.Level!.time = 60;
        Rig.Restart();
        flow = Shop.Open();
        // ShiftStart counts days from 1, so job 3 is day 4. After 60 seconds the hour is halfway
        // between the start and 18.5, and however long the tick that follows, it stops at 18.5.
        Assert.Equal((DayClock.ShiftStart(4) + 18.5f) / 2, flow.Day.dayHour, 0.1f);
        flow.Day.Tick(500);
        Assert.Equal(18.5f, flow.Day.dayHour);
    });

    /// <summary>
    /// In the second job the light runs over the next part again and again meanwhile. Code that has only just been compiled allocates more,
    /// and on a busy machine that may last.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void AnIdleFrameAtTheBenchAllocatesNothing(int job) => Rig.Run(() =>
    {
        Shop.Open(job);
        Rig.Seconds(20);
        // One run of 400 frames without an allocation is enough; up to 40 are tried. The sleep is
        // real time, and the count covers this thread only, so work on other threads does not
        // spoil it.
        Assert.Contains(0, Enumerable.Range(0, 40).Select(_ =>
        {
            Thread.Sleep(20);
            long before = GC.GetAllocatedBytesForCurrentThread();
            Rig.Frames(400);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    });

    [Fact]
    public void APanelThatThrowsStarvesNoOther() => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        flow.StartLevel(0);
        // The listener throws when the login note is heard. The clock of the day and the task that
        // counts frames must still be served in that same frame.
        PlayerLogin.Heard += (_, _, _) => throw new InvalidOperationException("a slip");
        PlayerLogin.Hear(PlayerLogin.Note.SignedOut);
        float hour = flow.Day.dayHour;
        // Completes with the third frame and not before, which the checks after the second and the
        // third frame pin down.
        var drawn = flow.FramesDrawn(3);
        Rig.Frames();
        Assert.True(flow.Day.dayHour > hour);
        Rig.Frames();
        Assert.False(drawn.IsCompleted);
        Rig.Frames();
        Assert.True(drawn.IsCompleted);
        Rig.ExpectLog("a slip");
    });

    [Fact]
    public void ProbesAreAskedForOnlyWithTheirValues() => Rig.Run(() =>
    {
        Assert.Equal(["StressProbe", "UiProbe"], Probes.Asked().Select(order => order.Probe));
        var stress = Probes.Asked().First();
        // The list "3-5,9,x-2,7-y" shows how its pieces are read: 3-5 becomes 3, 4, 5; 9 stays;
        // x-2 has no usable start and is dropped; 7-y has no usable end and gives just 7.
        Assert.Equal([3, 4, 5, 9, 7], stress.jobs);
        // The minutes are read with a decimal point, and the seed "x", which is no number, becomes
        // 0.
        Assert.Equal((2.5f, 0, Files.InData("stress")), (stress.minutes, stress.seed, stress.Dir));
    }, "-reviewcheck five -stress 3-5,9,x-2,7-y -stressmin 2.5 -stressseed x -prycheck out -matprobe".Split(' '));

    /// <summary>
    /// As in a player's run: one for the rules alone keeps pictures and dirt for the next. Devices differ by more than the limit, so each is
    /// taken off the bench first. Pictures and sounds that are first used meanwhile stay, about 2 MB a job. scripts/sweep plays twenty.
    /// </summary>
    [Fact]
    public void JobAfterJobLeavesNothingBehind() => Rig.Run(new NoWindow(), () =>
    {
        // Needs at least 3, because the check at the end divides by jobs - 2.
        int jobs = int.Parse(Environment.GetEnvironmentVariable("VELMORA_JOBS") ?? "3");
        var flow = Shop.Start();
        // Keeps the next job from starting by itself, so that the heap can be measured with no job
        // loaded.
        flow.game.autoNext = false;
        List<long> heap = [];
        for (int played = 1; played <= jobs; played++)
        {
            Shop.ToTheBench();
            Shop.Win();
            Shop.Until(() => flow.JobEnd.jobWon && !flow.bill.Up);
            flow.counter.Cancel();
            flow.counter.Leave();
            flow.game.ReleaseJob();
            Rig.Frames(2);
            // A full, blocking and compacting collection comes before the measurement, so that the
            // figure holds what is still referenced and not garbage.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            heap.Add(GC.GetTotalMemory(forceFullCollection: false) >> 20);
            output.WriteLine($"after job {played}: heap {heap[^1]} MB, process {Environment.WorkingSet >> 20} MB");
            flow.StartLevel(played % GameFlow.JobCount);
        }
        // The first job is left out, as it fills what is loaded only once. With three jobs the
        // growth is heap[2] - heap[1] over 1, and may be at most 10 MB. A heap that shrinks
        // passes, hence the open lower end.
        Assert.InRange((heap[^1] - heap[1]) / (jobs - 2), long.MinValue, 10);
    });
}
