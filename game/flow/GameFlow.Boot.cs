/*
 * Creates the flow's screens and panels in a fixed order, then joins them to each other and to the
 * bench through callbacks. Boot brings up the bench first, makes the screens and then the shop
 * panels, and only after that lists the frame steps and wires the callbacks, as both reach into
 * the finished panels. Unwire undoes the subscriptions and the shared callback that would outlast
 * this flow. A change of language comes back here too and restarts the job in hand.
 */
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

// The panels, and the callbacks by which they and the bench reach the flow.
public sealed partial class GameFlow
{
    /// <summary>The comic outlasts job starts, which clear the bench's list.</summary>
    public readonly Tweens comicTw = new();

    // All of these are there from Boot on, for the whole run.
    public Counter counter = null!;
    public TalkBox talk = null!;
    public DayCard dayCard = null!;
    public IntroComic comic = null!;
    public Invoice bill = null!;
    public HudExtras extras = null!;
    public NoJobsCard noJobs = null!;
    public JobSheet sheet = null!;
    public SettingsPanel settings = null!;
    public Lessons lessons = null!;
    public JobTuts jobTuts = null!;
    public HintButton hint = null!;
    public ShopPanel shop = null!;
    public NoticePanel notice = null!;
    public ReviewPanel review = null!;
    public AccountPanel account = null!;
    public NewInShopPanel newIn = null!;
    public AlbumPanel album = null!;

    /// <summary>Steps of each frame that others have plugged in.</summary>
    public readonly List<(string Name, Action<float> Run)> plugged = [];

    /// <summary>
    /// Turns true when the panels exist, but before the frame steps are listed and the callbacks
    /// set.
    /// </summary>
    public bool Booted { get; private set; }

    /// <summary>Builds everything for a screen of this many pixels. Only the first call counts.</summary>
    public void Boot(int w, int h)
    {
        if (Booted)
            return;
        CleanToolArt.LoadAhead();
        StyleArt.LoadAhead();
        (game.ReadCash, game.StoreCash) = (() => Economy.Cash, Economy.Set);
        game.Boot(w, h);
        BootMarks.Mark("ui kit");

        Puzzles.TrySpend = Keeping.PayForSkip;
        game.Hud.SetCash(Economy.Cash);
        MakeScreens();
        MakeShopPanels();
        Booted = true;

        // Has to follow both Make methods: a step such as shop.Tick binds to the object that the
        // field holds at this moment, and a null there would throw.
        ListFrameSteps();
        WireScreens();
        WireBench();
        Ads.ForcedChanged += Breaks.FitBanner;
        Lang.Changed += LanguageChanged;
    }

    /// <summary>
    /// A handler left on Lang's event would keep this flow alive and let the next change of
    /// language restart its job.
    /// </summary>
    void Unwire()
    {
        Ads.ForcedChanged -= Breaks.FitBanner;
        Lang.Changed -= LanguageChanged;
        JobSheet.LessonCalm = null;
    }

    void MakeScreens()
    {
        counter = new Counter(game);
        BootMarks.Mark("counter");
        (talk, dayCard, comic, bill) = (new TalkBox(), new DayCard(Tw), new IntroComic(comicTw), new Invoice(Tw));
        BootMarks.Mark("talk, card, comic, bill");
        extras = new HudExtras(game);
        BootMarks.Mark("hud extras");
        (noJobs, sheet) = (new NoJobsCard(Hud.Order - 1), new JobSheet(game));
        BootMarks.Mark("job sheet");
        // Making it applies the saved graphics and frame rate.
        settings = new SettingsPanel(game);
        BootMarks.Mark("settings");
        lessons = new Lessons(game);
        BootMarks.Mark("lessons");
        // Listeners find the screens made above, while the shop, the album and the other panels of
        // MakeShopPanels are still null. Steps they add to plugged here are in time for the frame
        // list.
        ScreensMade?.Invoke(this);
    }

    /// <summary>
    /// The order matters: the album takes the shop, and the job's lessons take both.
    /// </summary>
    void MakeShopPanels()
    {
        shop = new ShopPanel(game);
        BootMarks.Mark("shop");
        (notice, review) = (new NoticePanel(game.Node), new ReviewPanel(game));
        account = new AccountPanel(game.Node) { Calm = () => !Cinematic && !Talking && !OverlayOpen && !settings.IsOpen && !Puzzles.IsOpen };
        if (!App.Headless)
            PlayerLogin.Start();
        newIn = new NewInShopPanel(game);
        BootMarks.Mark("notice, review, account, new in");
        AdCurtain.Install(game.Node);
        BootMarks.Mark("ad curtain");
        // The question comes up only when a replay that has begun would be lost; otherwise the
        // chosen job starts at once.
        album = new AlbumPanel(game, shop) { onReplay = i => AskToLeaveReplay(() => ReplayJob(i)) };
        BootMarks.Mark("album");
        (jobTuts, hint) = (new JobTuts(album, shop), new HintButton(game));
        BootMarks.Mark("tuts, hint");
    }

    void WireScreens()
    {
        counter.onBoxWait = on =>
        {
            BoxWait = on;
            extras.Cinematic(Cinematic, on);
        };
        // Asked anew whenever the bill needs it. An open overlay or the settings veil the bill,
        // but one of these three panels on its way out is enough to lift the veil.
        bill.veiled = () => (OverlayOpen || SettingsOpen) && !newIn.Leaving && !notice.Leaving && !review.Leaving;
        extras.onRetry = Breaks.Retry;
        // In a test pack the next thing is the pack's following entry, not the job after this one.
        extras.onNext = () =>
        {
            if (TestPack.Active)
                PackPlay.Play(this, TestPack.At + 1);
            else
                StartLevel(NextJob(JobIndex));
        };
        Styling.OpenStickerShop = () => shop.Open("packs");
        Styling.OpenPaintShop = () => shop.Open("paints");
        // A lambda and not a stored value, so the lessons get the sheet's state at the time they
        // ask.
        lessons.SheetLessonDue = () => sheet.LessonDue;
        JobSheet.LessonCalm = lessons.CalmForTip;
        // The sheet shows the finished step before the advert for it gets its turn.
        game.Hud.onStepDone = step =>
        {
            sheet.Peek(step);
            Breaks.StepDoneAd(step);
        };

        (sheet.returnInfo, sheet.onReturn, sheet.onRestart) = (JobEnd.ReturnInfo, JobEnd.ReturnJob, Breaks.RetryAfterAd);
        settings.restartAvail = () => !JobEnd.Ending && !NoJobsUp;
        // Two things must both hold: the job's end says that a return can be made, and the advert
        // placement for it is allowed.
        settings.returnAvail = () => JobEnd.ReturnInfo() is { can: true } && Ads.Allowed("return_item");
        settings.onReturnJob = sheet.AskReturn;
        // The warning of half pay is for the player's own job; otherwise the sheet gets null and
        // asks without it.
        settings.onRestart = () => sheet.AskRestart(OwnJob ? Lang.T("Flow/This_Job_Now_Pays_Half", "This job will then pay half") : null);
        settings.onLanguage = ChooseLanguage;
        settings.onFreshStart = () => FreshStart();
        settings.onSaveProgress = account.Open;
    }

    void WireBench()
    {
        // The order decides who gets a press: the interface first, then the rock, then the
        // counter. Whoever answers true keeps it from those after.
        game.uiDown = point => UiInput.Down(point) || counter.RockAt(point) || counter.Tap(point);
        game.uiUp = UiInput.Up;
        (talk.meansOther, talk.onClickedAway) = (counter.RockAt, at => counter.Tap(at));
        // The bench gives the level first and PickUp wants the index first, so the two change
        // places.
        game.onWon = (level, index) => JobEnd.PickUp(index, level);
        game.onJobKey = StartLevel;
        game.onFrame = Frame;
    }

    /// <summary>The job is built anew in the new language. One that is over stays over: the next one speaks it.</summary>
    void LanguageChanged()
    {
        // Hiding and showing the card again makes it afresh in the new language.
        if (NoJobsUp)
        {
            HideNoJobs();
            ShowNoJobs();
        }
        // Without a job there is nothing to restart, and one that is ending must not be started
        // over.
        if (NoJobsUp || JobIndex < 0 || JobEnd.Ending)
            return;
        // The flags below must be set before StartLevel. A replay sets replayStart, which keeps
        // the note of the player's own job and so the way back to it; an own job sets comeBack
        // instead.
        LeaveLevel();
        introFor = -1;
        (replayStart, comeBack) = (Replaying, !Replaying);
        StartLevel(JobIndex);
    }
}
