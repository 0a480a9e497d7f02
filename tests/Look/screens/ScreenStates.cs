/*
 * Walks the bench's paper screens through their states as lazy iterators, so that a caller can
 * picture or measure a state while it stands. An iterator puts a screen up, usually lets time pass
 * through Run, and yields a name; the code after the yield changes the screen once the caller asks
 * for more. A caller must therefore use each state inside its loop and not collect the names
 * first. Boot makes the bench that the iterators work on.
 */
using Tarvik.Services;
using Tarvik.Services.RemoteConfigCms;
using Testing;

namespace Look;

/// <summary>
/// Every paper screen in each of its states, on a bench that has been booted. The pictures and the tests of fit share it.
/// </summary>
static class ScreenStates
{
    /// <summary>
    /// ScreensScene makes a variant of each entry and takes the first as its default, so the order
    /// matters.
    /// </summary>
    public static readonly (string Name, int Width, int Height)[] Windows = [("phone", 475, 844), ("tall", 475, 1020), ("wide", 900, 844)];

    /// <summary>Shows each state in turn, and names it while it is up.</summary>
    public static IEnumerable<string> All(BenchGame bench) =>
        Hud(bench).Concat(Bills(bench)).Concat(Days(bench)).Concat(Panels(bench)).Concat(Sheets(bench));

    public static BenchGame Boot(string language, bool withDesk)
    {
        // Set before the bench is built, so that texts made in Build or Boot are already in this
        // language.
        Lang.Set(language);
        var bench = BenchScene.Build(withDesk);
        (bench.externalStart, bench.uiDown, bench.uiUp) = (true, UiInput.Down, UiInput.Up);
        bench.Boot(Screen.Width, Screen.Height);
        bench.Hud.SetJob(JobInfo.At(0)!.TicketName);
        bench.Hud.SetCash(340);
        bench.Hud.AlbumOffered = bench.Hud.ShopOffered = true;
        return bench;
    }

    public static IEnumerable<string> Hud(BenchGame bench)
    {
        var dock = new BenchUi(null, bench.World, dockBottom: 96);
        var toast = new BenchToast(null, bench.World) { Bench = dock, Headline = bench.Hud.headline };
        bench.Hud.SetCheck(0, Velmora.Bench.Hud.Check.On, 3, 12, hidden: false);
        bench.Hud.TutLine(Lang.T("Lesson/DRAG_The_Screwdriver_To_A", "DRAG the screwdriver to a screw"), 1, 0);
        dock.SetMeter("🧽", 0.62f);
        toast.Show(Lang.T("Clean/Spotless", "Spotless! ✨"), 5000);
        Run(bench, 0.5f, dock.Tick, toast.Tick);
        yield return "hud";
        bench.Hud.TutLineOff(null);
        bench.Hud.StyleHide(true);
        foreach (string tab in (string[])["paint", "sticker"])
        {
            dock.ShowStyle(StyleCard(tab), new StyleCallbacks { PaintDone = () => { }, BuyMore = () => { } });
            Run(bench, 0.5f, dock.Tick, toast.Tick);
            yield return tab;
        }
        bench.Hud.StyleHide(false);
        // The dock and toast go before HudExtras is used, so the done, retry and next states stand
        // without them.
        dock.Dispose();
        toast.Dispose();

        var extras = new HudExtras(bench);
        bench.Hud.SetCheck(0, Velmora.Bench.Hud.Check.Done, 12, 12, hidden: false);
        extras.WaitDone();
        extras.Toast(Lang.T("Flow/Back_To_Job", "Back to job {[p0]}", 12), 5);
        Run(bench, 0.6f, extras.Tick);
        yield return "done";
        extras.HideDone();
        extras.HideToast();
        extras.ShowRetry(true);
        Run(bench, 0.3f, extras.Tick);
        yield return "retry";
        extras.ShowRetry(false);
        extras.ShowNext(true);
        yield return "next";
        extras.ShowNext(false);
    }

    /// <summary>With every line that a job well done can earn.</summary>
    public static List<BillLine> SampleBill() => Bill(Economy.Ask.Right, restarted: false);

    /// <summary>
    /// Runs a made-up job through Economy.Invoice, so the lines follow the game's own rules. Its 60
    /// seconds are a tenth of par, and one verdict serves both paint and sticker: Right for the
    /// full sample, Bad with a restart for the halved bill.
    /// </summary>
    static List<BillLine> Bill(Economy.Ask wishes, bool restarted) => Economy.Invoice(new Economy.Job
    {
        index = 11,
        parts = 20,
        seconds = 60,
        parSeconds = 600,
        repairs = [1, 2],
        paint = wishes,
        sticker = wishes,
        restarted = restarted,
    }).lines;

    public static IEnumerable<string> Bills(BenchGame bench)
    {
        var bill = new Invoice(bench.tw);
        bill.Show(SampleBill(), 51, returned: false);
        Run(bench, 4.2f, bill.Tick);
        yield return "bill";
        bill.Show(Bill(Economy.Ask.Bad, restarted: true), 5, returned: false);
        Run(bench, 4.2f, bill.Tick);
        yield return "bill-halved";
        bill.Show([new BillLine(Lang.T("Flow/Returned_Unrepaired", "Returned unrepaired"), -5, bad: true)], -5, returned: true);
        Run(bench, 2.8f, bill.Tick);
        yield return "returned";
        bill.Hide();
    }

    /// <summary>
    /// StoryScene cuts its strip at the name "comic-1", so the day cards must stay ahead of the
    /// comic and that name must stay as it is.
    /// </summary>
    public static IEnumerable<string> Days(BenchGame bench)
    {
        var card = new DayCard(bench.tw);
        (string, int, bool, bool)[] days = [("first-day", 1, false, false), ("rain", 3, true, false), ("afternoon", 12, false, true)];
        foreach (var (name, day, rainy, afternoon) in days)
        {
            card.Show(day, rainy, afternoon);
            Run(bench, 1, card.Tick);
            yield return name;
        }
        card.Drop();

        var comic = new IntroComic(bench.tw);
        comic.Show(1, rainy: false, afternoon: false);
        Run(bench, 3);
        yield return "comic-1";
        comic.Next();
        Run(bench, 5.4f);
        yield return "comic-2";
        comic.Drop();

        var noJobs = new NoJobsCard(Velmora.Bench.Hud.Order - 1);
        // A value added to NoJobs gets a state here without further code.
        foreach (var why in Enum.GetValues<NoJobs>())
        {
            noJobs.Show(why, () => { });
            Run(bench, 0.1f);
            yield return $"no-jobs-{why}";
            noJobs.Hide();
        }
    }

    public static IEnumerable<string> Panels(BenchGame bench)
    {
        var settings = new SettingsPanel(bench);
        settings.Open();
        Run(bench, 0.3f, settings.Tick);
        yield return "settings";

        var picker = new LanguagePicker(null, _ => { });
        yield return "languages";
        picker.Close();

        // Done before the panel opens again, so that it opens with everything on offer. The
        // services, configuration and music setting are not put back here, and All shows the
        // sheets after this.
        OfferEverything(settings);
        SettingsPanel.SetSetting("music", false);
        settings.Open();
        Run(bench, 0.3f, settings.Tick);
        yield return "settings-all";
        settings.Close();

        (string, Action<JobSheet>)[] questions =
        [
            ("ask-restart", sheet => sheet.AskRestart(Lang.T("Flow/This_Job_Now_Pays_Half", "This job will then pay half"))),
            ("ask-return", sheet => sheet.AskReturn()),
            ("ask-short", sheet => sheet.AskReturn()),
        ];
        foreach (var (name, ask) in questions)
        {
            // The two return questions ask the same thing; the name picks the second number, so
            // that 15 is more than 4 in "ask-short" but less than 340 otherwise.
            ask(new JobSheet(bench) { returnInfo = () => (15, name == "ask-short" ? 4 : 340, true) });
            Run(bench, 0.5f);
            yield return name;
            // Comes after the yield, so the question stands while the caller looks at it and the
            // tap falls before the next one is asked.
            UiInput.Tap(Vector2.One);
        }
    }

    /// <summary>The job sheet with its switch on, through the fourth job.</summary>
    public static IEnumerable<string> Sheets(BenchGame bench)
    {
        JobSheet.Enabled = true;
        var sheet = new JobSheet(bench);
        bench.StartJob(3);
        (JobInfo.At(3)!.who, JobInfo.At(3)!.cast) = ("walter", null);
        sheet.SetJob(3);
        var level = bench.Level!;
        Run(bench, 0.1f, sheet.Tick);
        for (int slip = 0; slip < 3; slip++)
            sheet.Misstep(wrong: true, can: true);
        Run(bench, 1.1f, sheet.Tick);
        yield return "sheet-nudge";
        sheet.SetOpen(true);
        Run(bench, 0.6f, sheet.Tick);
        yield return "sheet-apart";

        var torn = level.Shortcuts.CheatSkipTear();
        // Waits for both the skip's task and the level's own tearDone flag, since the next state
        // is meant to follow the tear-down.
        Rig.Until(() => torn.IsCompleted && level.Order.tearDone);
        Run(bench, 0.6f, sheet.Tick);
        yield return "sheet-fix";
        sheet.SetOpen(false);
        sheet.Peek(0);
        Run(bench, 1.1f, sheet.Tick);
        yield return "sheet-peek";
    }

    /// <summary>Switches on every row that the settings can have.</summary>
    public static void OfferEverything(SettingsPanel settings)
    {
        (settings.returnAvail, settings.onSaveProgress) = (() => true, () => { });
        GrantCheats();
        GamesServices.Current = new LocalGamesServices("a player");
        Remote(page: "https://social.test/shop", group: "https://social.test/club", care: "https://care.test/");
    }

    /// <summary>Lets the server's configuration name these links, and offer the online save.</summary>
    public static void Remote(string page = "", string group = "", string care = "", string careId = "", int reward = 100)
    {
        // All six keys go out on each call, so a link left at its default is sent as an empty
        // string, not left as an earlier call set it.
        var configs = new Dictionary<string, object?>
        {
            ["fbPageUrl"] = page,
            ["fbGroupUrl"] = group,
            ["customerCareUrl"] = care,
            ["customerCareId"] = careId,
            ["socialReward"] = reward,
            ["enableSaveProgress"] = true,
        };
        new SCRemoteConfigs { configs = configs }.OnData();
    }

    /// <summary>As the server does it.</summary>
    public static void GrantCheats(bool on = true) => AccountManager.Instance.UpdateGameDataFromServer(new CheatUserData { cheat = on });

    static void Run(BenchGame bench, float seconds, params Action<float>[] ticks)
    {
        // Replaces whatever hook the bench had and clears it afterwards, so a screen gets these
        // ticks only during the runs that name it. With no ticks given, the array is empty and
        // time simply passes.
        bench.onFrame = dt => Array.ForEach(ticks, tick => tick(dt));
        Rig.Seconds(seconds);
        bench.onFrame = null;
    }

    /// <summary>
    /// Fills both the paint and the sticker options whichever tab is asked for. The marked swatch,
    /// want and wantName all rest on index 6, so they must change together, and BasePaints needs at
    /// least seven entries for a swatch to be marked.
    /// </summary>
    static StyleOptions StyleCard(string tab) => new()
    {
        tab = tab,
        paint = new PaintOptions
        {
            swatches = [.. Styling.BasePaints.Select((paint, i) => new Swatch(paint.css, paint.name) { isAsked = i == 6 })],
            want = 6,
            wantName = PaintWords.ColourWord(6),
            face = Styling.FaceWord("+z"),
        },
        sticker = new StickerOptions
        {
            packs = [.. Cosmetics.Packs.Select(pack => new StickerPackOption { key = pack.key, ids = StickerArt.PackIds(pack.key) })],
            face = Styling.FaceWord("+z"),
            more = true,
        },
    };
}
