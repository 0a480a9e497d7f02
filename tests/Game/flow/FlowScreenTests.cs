/*
 * Drives the screens that lie over the bench with simulated input and time. Most tests build a
 * bench, put one screen on its tweens, hook the screen's Tick to bench.onFrame where it needs one,
 * let time pass with Rig.Seconds and then look up layers and nodes by name. The tasks from Show,
 * Lift and WaitDone tell how far the player has come: they stay open while a screen waits, and
 * Play runs one to its end. The panel tests at the end use a whole GameFlow, since they are about
 * panels on top of each other.
 */
using Look;

namespace GameTests;

/// <summary>The bill, the Done button, the day card and the comic.</summary>
public class FlowScreenTests
{
    static readonly Vector2 Anywhere = new(100, 500);

    [Theory]
    [InlineData(0.1)]
    [InlineData(0.65)]
    [InlineData(2)]
    [InlineData(3)]
    public void APressWhileItPrintsOnlyShowsTheBillWholeAndALaterOneSendsItAway(double pressAt) => Rig.Run(() =>
    {
        var (bench, bill, shown) = Billed();
        MediaSettings.Answer();
        int buzzes = HapticUtility.PlayCount;
        Rig.Seconds(pressAt);
        // Two clicks in a row count as one: the first completes the printing, and the second must
        // not send away a bill that nobody has read.
        Screens.Click(Anywhere);
        Screens.Click(Anywhere);
        Rig.Seconds(0.2);
        Assert.All(Screens.Layer("Bill")!.root.AllUnder<OpacityGroup>(), row => Assert.Equal(1, row.Opacity));
        Rig.Seconds(1.5);
        Assert.True(bill.Covers && !shown.IsCompleted);

        Screens.Click(Anywhere);
        shown.Play();
        // One buzz in all, however the printing ended, and no finger on the bench: the clicks
        // didn't go through the bill.
        Assert.Equal((1, 0), (HapticUtility.PlayCount - buzzes, bench.Level!.Hands.Fingers));
        Rig.Seconds(0.5);
        Assert.False(bill.Up);
    });

    [Fact]
    public void TheBillDimsTheBenchButNotTheHudAndLeavesOnceThereWasTimeToReadIt() => Rig.Run(() =>
    {
        var (bench, bill, shown) = Billed();
        Assert.True(Screens.Layer("Bill Dim")!.canvas.SortOrder < bench.Hud.layer.canvas.SortOrder);
        // The printing time grows with the rows: ten of them would take 0.8 + 2.2 = 3 seconds.
        double printed = 0.8 + 0.22 * Screens.Layer("Bill")!.root.AllUnder<OpacityGroup>().Count;
        // Three seconds after printing the bill still waits, and at 5.3 it has left by itself.
        Rig.Seconds(printed + 3);
        Assert.False(shown.IsCompleted);
        Rig.Seconds(2.3);
        Assert.Equal((true, false), (shown.IsCompleted, bill.Up));
        // The dimming outlives the bill, so that whatever comes next can take over from a dark
        // bench. Hide is what removes it.
        Assert.NotNull(Screens.Layer("Bill Dim"));
        bill.Hide();
        Assert.Null(Screens.Layer("Bill Dim"));
    });

    [Fact]
    public void ForAMouseTheBillStaysPaidUntilItIsClicked() => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        // A reported mouse makes the bill wait for a click. Without this line it would leave by
        // itself, long before the 60 seconds are over.
        Input.ReportMouseMove(new Vector2(40, 40));
        bool paid = false;
        var shown = bill.Show(ScreenStates.SampleBill(), 51, returned: false, arrived: () => paid = true);
        Rig.Seconds(60);
        // The pay arrives although nobody has clicked; only the end of the task waits for the
        // player.
        Assert.Equal((true, true, false), (bill.Covers, paid, shown.IsCompleted));
        var words = Screens.Find("Bill", "go on")!.Get<Label>()!;
        Assert.Equal("Click to continue", words.Text);
        Assert.True(words.Colour.A > 0.5f);

        Screens.Click(Anywhere);
        Rig.Seconds(1.5);
        Assert.Equal((true, false), (shown.IsCompleted, bill.Up));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ThePayReachesTheCashOnceUnderThePaidBillOrAtTheLatestAsItLeaves(bool sentAway) => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        int arrived = 0;
        var shown = bill.Show(ScreenStates.SampleBill(), 51, returned: false, arrived: () => arrived++);
        // Finish comes before the note is out, so the pay is still on its way 0.75 seconds later
        // and arrives as the bill leaves. In the other case it arrives under the standing bill,
        // and leaving must not pay a second time.
        if (sentAway)
            bill.Finish();
        else
            Rig.Until(() => Screens.Layer("Bill")!.root.FindDeep("note")!.Active);
        Assert.Equal(0, arrived);
        Rig.Seconds(0.75);
        Assert.Equal(sentAway ? 0 : 1, arrived);
        shown.Play();
        Assert.Equal(1, arrived);
    });

    /// <summary>
    /// Show only returns its task here; the caller lets time pass, and bench.onFrame ticks the bill
    /// in every frame of it.
    /// </summary>
    static (BenchGame Bench, Invoice Bill, TweenTask Shown) Billed()
    {
        var bench = Screens.Bench();
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        return (bench, bill, bill.Show(ScreenStates.SampleBill(), 51, returned: false));
    }

    [Theory]
    [InlineData(300, 900)]
    [InlineData(1400, 600)]
    public void TheBillStaysInTheMiddleOfAWindowThatChangesItsShape(int width, int height) => Rig.Run(() =>
    {
        Billed();
        Rig.Seconds(1.5);
        Screen.Resize(width, height);
        Rig.Frames(2);
        var (stage, bill) = (Screens.Layer("Bill")!, Screens.BoxOf("Bill", "receipt"));
        Near.Equal(new Vector2(stage.W, stage.H) / 2, bill.Centre, 0.1f);
        // The bill is centred, so a left and upper edge inside the stage mean that the right and
        // lower ones are inside too.
        Assert.True(bill.X >= 0 && bill.Y >= 0);
    });

    [Fact]
    public void TheBillPrintsIconsAndSignsAndAHiddenOneNeverResolves() => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        var shown = bill.Show(
            [BillLine.Head("Tips"), new("🔧 Repair", 1200), new("Parts ⚙\uFE0F", -5, bad: true)], -7, returned: true);
        var receipt = Screens.Find("Bill", "receipt")!;
        // Icons become nodes of their own and leave the text, together with the invisible U+FE0F
        // behind the gear. Headings turn to capitals, and the minus goes before the dollar sign.
        // The first two words of the receipt are skipped.
        Assert.Equal(
            ["TIPS", "Repair", "$1200.00", "Parts", "-$5.00", "TOTAL", "-$7.00", "SEE YOU AGAIN", "RETURNED"], Screens.Words(receipt)[2..]);
        Assert.Equal(2, receipt.Tree().Count(node => node.Name == "emoji"));
        bill.Hide();
        Rig.Seconds(8);
        // Code that awaits a hidden bill doesn't go on, so whoever hides one must not count on its
        // task.
        Assert.False(shown.IsCompleted);
    });

    [Fact]
    public void TheCardOfAFindStaysAtTheFootOfAWindowThatChangesItsShape() => Rig.Run(() =>
    {
        Screens.Bench();
        new FoundCard("A coin", safeBottom: 0, () => { }).Appear(1);
        var stage = Screens.Layer("Found card")!;
        float before = stage.H;
        Screen.Resize(300, 900);
        Rig.Frames(2);
        var card = Screens.BoxOf("Found card", "card");
        // Makes sure that the new window did change the stage; with the old height the next check
        // would prove nothing.
        Assert.NotEqual(before, stage.H);
        // Stage y grows downwards, so this puts the card's lower edge 34 above the foot.
        Near.Equal(new Vector2(stage.W / 2, stage.H - 34), new Vector2(card.Centre.X, card.YMax), 0.1f);
    });

    [Fact]
    public void DoneSurvivesANewLanguageSinksAndAnswersADoubleClickOnce() => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        int done = 0, next = 0;
        var extras = new HudExtras(bench) { onNext = () => next++ };
        bench.onFrame = extras.Tick;
        extras.WaitDone().OnCompleted(() => done++);
        extras.Toast("Back", 1);
        Lang.Set("vi");
        Rig.Seconds(0.3);
        // Done is worded anew in the new language, while the toast keeps the text it was given.
        Assert.Equal(["Xong", "Back"], Screens.Words(Screens.Layer("HUD Extras")!.root));
        Assert.Equal(26, Screens.BoxOf("HUD Extras", "done").Y - Screens.BoxOf("HUD Extras", "note").YMax, 0.01f);

        Screens.Mouse(extras.DoneCentre, pressed: true);
        Rig.Seconds(0.1);
        // The button is still held here, and Depth shows how far it has sunk. The answer is due on
        // release.
        Assert.Equal(4, Screens.Find("HUD Extras", "done")!.Get<ThickButton>()!.Depth);
        Screens.Mouse(extras.DoneCentre, pressed: false);
        // The second click hits a button that has already answered, so done stays at 1. The same
        // goes for next below.
        Screens.Click(extras.DoneCentre);
        extras.ShowNext(true);
        Screens.Click("HUD Extras", "next");
        Screens.Click("HUD Extras", "next");
        Assert.Equal((1, 1, false), (done, next, extras.DoneShown));
    });

    /// <summary>
    /// The first call puts the HUD away, and the second is the case under test. With boxWait the
    /// canvases stay on during the scene, but the ticket and the shop button are still hidden.
    /// </summary>
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    [InlineData(false, false, true)]
    public void ASceneClearsTheHud(bool cine, bool boxWait, bool canvases) => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var extras = new HudExtras(bench);
        bench.Hud.ShopOffered = true;
        extras.Cinematic(true, false);
        extras.Cinematic(cine, boxWait);
        Rig.Frames();
        Assert.Equal((canvases, canvases), (bench.Hud.layer.canvas.Enabled, Screens.Layer("HUD Extras")!.Shown));
        Assert.Equal((!cine, !cine), (bench.Hud.TicketShown, bench.Hud.Piece("shop")!.Node.Active));
    });

    /// <summary>
    /// The first day has its own title, and its wrench beats the rain. An afternoon beats both in
    /// the subtitle, yet on a later day the icon still shows rain, as in the third case.
    /// </summary>
    [Theory]
    [InlineData(1, true, false, "The first day", "wrench", "Opening day")]
    [InlineData(1, false, true, "The first day", "afternoon", "Afternoon")]
    [InlineData(4, true, true, "Day 4", "rain", "Afternoon")]
    [InlineData(4, true, false, "Day 4", "rain", "Rainy")]
    [InlineData(4, false, false, "Day 4", "sun", "Morning")]
    public void ADayHasItsWords(int day, bool rainy, bool afternoon, string title, string icon, string subtitle) =>
        Rig.Run(() => Assert.Equal(new DayWords(title, icon, subtitle), DayWords.Of(day, rainy, afternoon)));

    [Fact]
    public void AHeldCardWaitsThenStandsItsTimeAndALiftLeavesItsSuccessorAlone() => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var card = new DayCard(bench.tw);
        bench.onFrame = card.Tick;
        card.Show(1, false, false, hold: true, forJob: 0);
        Rig.Seconds(3);
        Screens.Mouse(Anywhere, pressed: true);
        // A held card doesn't start its drop: after 3 seconds all 0.9 are left. It already keeps
        // presses from the bench, though, and its logo is still above the upper edge.
        Assert.Equal((0.9f, 0), (card.DropLeft, bench.Level!.Hands.Fingers));
        Assert.True(Screens.BoxOf("Day Card", "logo").YMax < 0);

        card.Release();
        Rig.Seconds(0.5);
        // The drop runs only from Release on, so half a second later a little over 0.4 of the 0.9
        // is left.
        Assert.Equal(0.42f, card.DropLeft, 0.02f);
        double asked = Clock.Time;
        card.Lift().Play();
        // Lift first lets the card finish: 1.42 is the 0.42 left of the drop plus one second, and
        // 0.45 follows for the way out.
        Assert.Equal(1.42 + 0.45, Clock.Time - asked, 0.05);
        Assert.Equal((false, -1), (card.Up, card.For));

        card.Show(2, false, false);
        // This lift belongs to the card of day 2. By the time it plays, day 3 is up, and it must
        // leave that card, its job and its opacity alone.
        var stale = card.Lift();
        card.Show(3, false, false, forJob: 4);
        stale.Play();
        Screen.Resize(1200, 844);
        Rig.Seconds(1);
        Assert.Equal((true, 4, 1), (card.Up, card.For, card.Root!.Get<OpacityGroup>()!.Opacity));
        // Half of the new width of 1200, so the card that is up follows the window.
        Assert.Equal(600, Screens.BoxOf("Day Card", "logo").Centre.X, 0.1f);
    });

    [Theory]
    [InlineData(300, 480)]
    [InlineData(475, 1100)]
    [InlineData(1366, 768)]
    [InlineData(3440, 1440)]
    public void TheDayCardsPictureIsPaintedForItsWindowAndLosesNothingAtItsEdges(int width, int height) => Rig.Run(width, height, () =>
    {
        var bench = Screens.Bench();
        var card = new DayCard(bench.tw);
        card.Show(2, rainy: true, afternoon: false);
        Rig.Frames(2);
        var (picture, box) = (Screens.Find("Day Card", "picture")!.Get<Picture>()!.Texture!, Screens.BoxOf("Day Card", "picture"));
        // The picture has the window's proportions; one of a fixed shape would have to be
        // stretched or cut.
        Assert.Equal((float)width / height, (float)picture.Width / picture.Height, 0.01f);
        var corners = (bench.World.ToScreen(box.Min), bench.World.ToScreen(box.Max));
        // Screen y grows upwards and stage y downwards, so the box's Min belongs at (0, height)
        // and its Max at (width, 0), each within a pixel.
        Assert.True(Vector2.Distance(corners.Item1, new(0, height)) < 1 && Vector2.Distance(corners.Item2, new(width, 0)) < 1, $"{corners}");
        // The words stay beside the shop's people: below the kerb.
        Assert.True(Screens.BoxOf("Day Card", "day").Y > 0.82f * bench.World.h);
    });

    [Fact]
    public void TheComicsFramesFollowByThemselvesButAPageWaitsForATap() => Rig.Run(() =>
    {
        var comic = new IntroComic(Screens.Bench().tw);
        // Counts the frames shown so far on all pages, as those of a turned page stay in the tree.
        int Frames() => comic.Root!.Tree().Count(node => node.Name.StartsWith("frame "));

        comic.Show(1, false, false);
        Rig.Seconds(1.5);
        // Neither showing the comic again nor a click straight after it brings the second frame
        // forward.
        comic.Show(1, false, false);
        Screens.Click(Anywhere);
        Rig.Seconds(1.5);
        Assert.Equal(1, Frames());
        // A tap that meant the next picture, which has just come by itself, doesn't turn the page.
        Rig.Until(() => Frames() == 2, seconds: 2);
        Rig.Frames(5);
        Screens.Click(Anywhere);
        // The page is full with two frames, so six more seconds bring nothing new. The tap at 598
        // turns it, and the other three follow by themselves.
        Rig.Seconds(6);
        Assert.Equal(2, Frames());
        Screens.Click(Anywhere);
        Rig.Seconds(5.5);
        Assert.Equal((5, false), (Frames(), comic.Finished.IsCompleted));
        Assert.True(Screens.BoxOf("Intro comic", "frame 5").YMax < Screens.BoxOf("Intro comic", "caption").Y);
        Screens.Click(Anywhere);
        // Finished only reports that the player is through. The comic covers the bench until its
        // owner calls Lift.
        Assert.True(comic.Finished.IsCompleted && comic.Up);
        comic.Lift().Play();
        Assert.False(comic.Up);

        // Skip is only 30 high, so a tap just under it counts.
        comic.Show(1, false, false);
        // The lower edge is 15 below the centre, so this click lands 6 under the button.
        Screens.Click(Screens.BoxOf("Intro comic", "skip").Centre + new Vector2(0, 21));
        Assert.True(comic.Finished.IsCompleted && comic.Up);
    });

    [Theory]
    [InlineData(900, 844)]
    [InlineData(1280, 800)]
    [InlineData(3440, 1440)]
    public void InAWideWindowTheComicsPagesLieSideBySideAndFillTheBook(int width, int height) => Rig.Run(width, height, () =>
    {
        var comic = new IntroComic(Screens.Bench().tw);
        comic.Show(1, false, false);
        for (int frame = 1; frame < 5; frame++)
        {
            // Next comes half a second after the frame before it, sooner than a frame would follow
            // by itself.
            Rig.Seconds(0.5);
            comic.Next();
        }
        Rig.Seconds(1);
        Rect[] frames = [.. Enumerable.Range(1, 5).Select(i => Screens.BoxOf("Intro comic", $"frame {i}"))];
        var (book, caption) = (Screens.BoxOf("Intro comic", "cover"), Screens.BoxOf("Intro comic", "caption"));
        // Within cuts a frame down to the book, so an unchanged size means that it lies wholly
        // inside.
        Assert.All(frames, frame => Assert.Equal(frame.Size, frame.Within(book).Size));
        Assert.True(frames[1].XMax < frames[2].X && frames[4].YMax < caption.Y && caption.YMax < book.YMax);
        // One frame from each page: side by side they take up at least 85% of the book's width.
        Assert.InRange(frames[0].Width + frames[2].Width, 0.85f * book.Width, book.Width);
        // Frames 1 and 2 are on the left page, 3 to 5 on the right. The pair 2 and 3 is left out,
        // because it lies across the fold.
        foreach (int i in new[] { 0, 2, 3 })
            Assert.Equal(8, frames[i + 1].Y - frames[i].YMax, 0.1f);
        Screens.Click("Intro comic", "skip");
        Assert.True(comic.Finished.IsCompleted);
    });

    [Fact]
    public void WhatIsUpIsWordedAnewOnceAFingerHasLetGo() => Rig.Run(() =>
    {
        var comic = new IntroComic(Screens.Bench().tw);
        comic.Show(1, false, false);
        string Hint()
        {
            // Nothing hooks this comic to the bench's frames, so its Tick is called by hand before
            // the words are read.
            comic.Tick();
            return Screens.Find("Intro comic", "hint")!.Get<Label>()!.Text;
        }
        Assert.Equal("Click to continue", Hint());
        Input.ReportTouch(1, Anywhere, true);
        Rig.Frames();
        // The words stay as they are while the finger is down and change to those for touch only
        // after it lifts.
        Assert.Equal("Click to continue", Hint());
        Input.ReportTouch(1, Anywhere, false);
        Rig.Frames(2);
        Assert.Equal("Tap to continue", Hint());
    });

    /// <summary>A note that only its own button closes stays.</summary>
    [Fact]
    public void EscClosesOnePanelAtATimeAndOnlyWhatAClickBesideItCloses() => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        flow.StartLevel(0);
        flow.settings.Open();
        flow.settings.PickLanguage();
        // The list of languages lies over the settings, and one Esc closes only the upper of the
        // two.
        Assert.Equal((null, true), (PressEsc("Languages"), flow.SettingsOpen));
        Assert.Equal((null, false), (PressEsc("Settings"), flow.SettingsOpen));

        flow.settings.Open();
        flow.sheet.AskRestart(null);
        Assert.Equal((null, true), (PressEsc("Ask"), flow.SettingsOpen));
        flow.settings.Close();

        flow.shop.Open(null);
        flow.notice.Open(null);
        // Esc doesn't close the notice, and it doesn't reach past it to the shop below either.
        Assert.NotNull(PressEsc("Shop notice"));
        Assert.True(flow.shop.IsOpen);
        flow.notice.Close();
        Assert.Null(PressEsc("Shop"));
        // With no panel left, Esc does nothing: it opens no settings and doesn't leave the job.
        PressEsc("Shop");
        Assert.Equal((false, false, 0), (flow.OverlayOpen, flow.SettingsOpen, flow.JobIndex));
    });

    /// <summary>Also on the page beside the widest stage.</summary>
    [Theory]
    [InlineData(1280, 800)]
    [InlineData(3440, 1440)]
    public void AClickAnywhereBesideAPanelClosesIt(int width, int height) => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        flow.StartLevel(0);
        Screen.Resize(width, height);
        Rig.Frames(2);
        (string Layer, Action Open)[] panels =
        [
            ("Settings", flow.settings.Open), ("Languages", flow.settings.PickLanguage), ("Ask", () => flow.sheet.AskRestart(null)),
            ("Album", flow.album.Open), ("Shop", () => flow.shop.Open(null)),
        ];
        foreach (var (layer, open) in panels)
        {
            // Three pixels from the left and from the right edge, which in the widest window is
            // outside the stage.
            foreach (float x in new[] { 3f, width - 3f })
            {
                open();
                // Gives the panel time to come in before the click that should close it.
                Rig.Seconds(1);
                Assert.NotNull(Screens.Layer(layer));
                Screens.Click(UiKit.World!.ToStage(x, height - 3f));
                Rig.Seconds(0.5);
                // Some panels may be removed and others only hidden, so either counts as closed.
                Assert.True(Screens.Layer(layer) is null or { Shown: false }, $"{layer} stays open after a click at {x}");
            }
        }
    });

    /// <summary>
    /// Presses and releases the key with two frames for each, so that the next call counts as a new
    /// press. Returns the panel's layer, or null once it is gone.
    /// </summary>
    static UiLayer? PressEsc(string panel)
    {
        foreach (bool pressed in (bool[])[true, false])
        {
            Input.ReportKey(Key.Escape, pressed);
            Rig.Frames(2);
        }
        return Screens.Layer(panel);
    }
}
