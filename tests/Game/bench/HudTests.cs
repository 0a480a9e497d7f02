/*
 * Checks the display over the stage: the ticket with the step at hand, the headline pill, cash,
 * shop tile, album tab and work badges. Most tests boot the bench, call the Hud directly and let
 * frames or seconds pass, because bars, fades and counts reach their end only with time. The pill
 * is shared by plain headlines, lesson lines and announcements, and several tests settle which of
 * them may replace or outlast another. Others measure where the pieces lie, so that text keeps
 * clear of the mat, the ticket and the mug.
 */
using static Velmora.Bench.Hud.Check;

namespace GameTests;

public class HudTests
{
    /// <summary>
    /// Each character is one step: - hidden, o on with 3 of 8, 0 on with a total of 0, d done, .
    /// still to do. The first step that is on gives the line and the bar, 3 / 8 = 0.375; a total of
    /// 0 shows no count and a full bar. With none on, the last done step is named, or Done once no
    /// visible step is left.
    /// </summary>
    [Theory]
    [InlineData("-----", "Take apart", 0)]
    [InlineData("o..o-", "Take apart (3/8)", 0.375f)]
    [InlineData("d-0.-", "Repair", 1)]
    [InlineData("dd-.-", "✓ Clean", 1)]
    [InlineData("d--d-", "✓ Done", 1)]
    public void TheTicketNamesTheStepAtHand(string checks, string line, float bar) => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        foreach (var (i, code) in checks.Index())
            hud.SetCheck(i, code switch { 'o' or '0' => On, 'd' => Done, _ => Todo }, 3, code == '0' ? 0 : 8, hidden: code == '-');
        Rig.Seconds(0.36);
        bool done = line == "✓ Done";
        Assert.Equal((line, bar, done), (hud.ticket.step.Text, hud.ticket.ShownFill, hud.ticket.album.Node.Active));
        // The fill is hidden at 0 and also once the whole job is done, although ShownFill is then
        // 1.
        Assert.Equal(bar > 0 && !done, hud.ticket.Root.Node.Find("fill")!.Active);
        hud.SetJob("Next");
        // A new job takes the album off at once, but the bar starts from its old length and needs
        // the time below to run down.
        Assert.Equal((false, bar), (hud.ticket.album.Node.Active, hud.ticket.ShownFill));
        Rig.Seconds(0.36);
        Assert.Equal(0, hud.ticket.ShownFill);
    });

    [Fact]
    public void TheLongestStepIsNotCutWhileAWishIsOpen() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        hud.SetCheck(0, On, 20, 28, hidden: false);
        hud.SetWant(open: true, sticker: true, null);
        // Spaces make no glyphs, so the full text has 16; fewer would mean it was cut.
        Assert.Equal("Takeapart(20/28)".Length, hud.ticket.step.Layout.Glyphs.Length);
    });

    [Fact]
    public void AStepIsReportedOnceAndOnlyAfterTheJobHasBegun() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        List<int> finished = [];
        hud.onStepDone = finished.Add;
        // This comes before stepReady and is not reported. Nor is the repeat after it, since the
        // step was done already.
        hud.SetCheck(0, Done, 1, 1, hidden: false);
        hud.stepReady = true;
        hud.SetCheck(0, Done, 1, 1, hidden: false);
        // A hidden step is not reported, and step 1 counts once although its numbers change
        // afterwards.
        hud.SetCheck(2, Done, 0, 0, hidden: true);
        hud.SetCheck(1, Done, 1, 1, hidden: false);
        hud.SetCheck(1, Done, 2, 2, hidden: false);
        Assert.Equal([1], finished);
    });

    [Theory]
    [InlineData("✨ All fixed! Now rebuild", true)]
    [InlineData("HOLD the mouse button on the next screw", true)]
    [InlineData("CLICK the button to switch the lamp OFF first", true)]
    [InlineData("A line that is far too long to find its place between the cash and the ticket, in whatever language it may be", false)]
    public void TheLineKeepsOffTheMatWhereverItFitsBesideTheTicket(string words, bool fits) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        level.hud.Announce(words, 5);
        Rig.Frames();
        var line = level.hud.headline.Area;
        Assert.Equal(fits, line.YMax <= level.world.topInset);
        Assert.InRange(line.X, 0, level.world.w / 2);
        // The position is checked only for a line that fits; the overlong one has to lie lower,
        // over the mat.
        Assert.True(!fits || (line.XMax < level.hud.ticket.Left && line.Y > 74), $"{line}");
    });

    [Fact]
    public void OnAWideStageAllMessagesHangAtTheTopAndNoneCoversAnother() => Rig.Run(1280, 800, () =>
    {
        var level = TestBench.Open();
        Dock.ToastMsg("Spotless!", 4000);
        Rig.Frames();
        // With no headline the toast takes the headline's own place at the top. Once there is one,
        // it must move below it and still start above the mat.
        Assert.Equal(HeadlinePill.FromTop, Dock.toast!.Top);
        const string Long = "A line that is long enough to reach from the cash to the ticket, in whatever language it is said";
        foreach (string words in new[] { "This stays on. Next: felt pad", Long })
        {
            level.hud.Answer(words, 5);
            Rig.Frames();
            var line = level.hud.headline.Area;
            Assert.True(line.Y >= 0 && line.YMax < level.world.topInset && line.XMax < level.hud.ticket.Left && line.X > 200, $"{line}");
            Assert.True(Dock.toast.Top >= line.YMax && Dock.toast.Top < level.world.topInset);
        }
    });

    [Theory]
    [InlineData("en")]
    [InlineData("ja")]
    public void ALineThatWouldLieAcrossTheMugIsBrokenInTwoHalves(string language) => Rig.Run(() =>
    {
        Lang.Set(language);
        var level = TestBench.Open();
        level.hud.TutLine(Lang.T("Lesson/DRAG_The_Screwdriver_To_A", "DRAG the screwdriver to a screw"), 5, 0);
        Rig.Frames();
        // The left 19 percent of the stage is kept free for the mug.
        Assert.InRange(level.hud.headline.Area.X, 0.19f * level.world.w, level.world.w / 2);
        var glyphs = Screens.Find("HUD", "headline")!.Find("text")!.Get<Label>()!.Layout.Glyphs.ToArray();
        // Lines count from 0, so this is the share of the second one; 30 to 60 percent means that
        // no short remainder is left over.
        Assert.InRange(glyphs.Count(static glyph => glyph.Line == 1), 0.3 * glyphs.Length, 0.6 * glyphs.Length);
    });

    [Fact]
    public void AHeadlineGoesOnceItIsNoLongerTrueOrThePlayerHasMovedOn() => Rig.Run(() =>
    {
        var (hud, isTrue) = (TestBench.Boot().Hud, true);
        // The condition is asked again while the line is up, so it goes within a frame of turning
        // false, long before its 9 seconds.
        hud.Headline("Another side", 9, () => isTrue);
        Rig.Seconds(1);
        Assert.True(hud.HeadlineShown);
        isTrue = false;
        Rig.Frames();
        Assert.False(hud.HeadlineShown);

        // The announcement comes last because it would hold the pill against the other two.
        foreach (var (say, stays) in new (Action, bool)[]
            { (() => hud.Headline("Clean", 9), false), (() => hud.TutLine("DRAG it", 9, 0), true), (() => hud.Announce("All fixed", 9), true) })
        {
            say();
            Rig.Frames();
            hud.MoveOn();
            Assert.Equal(stays, hud.HeadlineShown);
        }
    });

    [Fact]
    public void ALessonsLineFadesAndSaysNothingOnceItIsTakenOff() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        var pill = Screens.Find("HUD", "headline")!;
        float Opacity() => pill.Get<OpacityGroup>()!.Opacity;

        hud.TutLine("DRAG it", 9, 0);
        Rig.Frames(2);
        Assert.InRange(Opacity(), 0.1f, 0.9f);
        Rig.Seconds(0.1);
        hud.TutLine("HOLD it", 9, 0);
        Rig.Frames();
        // A lesson line that replaces another takes over at full opacity and does not fade in
        // again.
        Assert.Equal(1, Opacity());

        hud.TutLineOff(null);
        Rig.Frames();
        // HeadlineShown turns false at once, while the pill itself stays active until the fade is
        // over.
        Assert.Equal((false, true), (hud.HeadlineShown, pill.Active));
        Assert.InRange(Opacity(), 0.1f, 0.9f);
        Rig.Seconds(0.1);
        Assert.False(pill.Active);
    });

    [Fact]
    public void AnAnnouncementHoldsThePillAndALessonStaysWhileItIsKept() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        hud.Announce("✨ All fixed!", 1);
        // Lines that come during an announcement are refused, not queued: with their 5 seconds
        // they would still be up after the 4 below.
        hud.Headline("No", 5);
        hud.TutLine("No", 5, 0);
        Assert.Equal(
            ("All fixed!", false, true), (hud.headline.Words, hud.TutLineOn, Screens.Find("HUD", "headline")!.Find("icon")!.Active));
        Rig.Seconds(4);
        Assert.False(hud.HeadlineShown);

        hud.TutLine("DRAG it", 0.5f, 0);
        Assert.Equal((false, true), (hud.TutLineKeep("other", 9), hud.TutLineKeep("DRAG it", 2)));
        // Taking off also goes by the words, so this does nothing; null takes off whatever lesson
        // is shown.
        hud.TutLineOff("other");
        Rig.Seconds(1.9);
        Assert.Contains("<color", Screens.Words(Screens.Find("HUD", "headline")).Single());
        Assert.True(hud.TutLineOn);
        hud.TutLineOff(null);
        Assert.False(hud.HeadlineShown);
    });

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void TheAlbumsTabAndTheShopsTileShowOnlyWhenSomethingAnswersThem(bool album, bool shop) => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var hud = bench.Hud;
        // The or-assignment only ever adds an offer, so one made by the bench itself would show up
        // as a failure in the cases with false.
        hud.AlbumOffered |= album;
        hud.ShopOffered |= shop;
        new HudExtras(bench).Cinematic(cine: false, boxWait: false);
        Rig.Frames();
        Assert.Equal((album, shop), (hud.AlbumTab.Node.ActiveInScene, hud.Piece("shop")!.Node.ActiveInScene));
    });

    [Fact]
    public void TheShopsTileSquashesSwellsAndSettles() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        var art = hud.Piece("shop")!.Node.Find("art")!.Get<CanvasRect>()!;
        hud.PopButton("shop");
        // The times add up: smaller at 0.084, slightly too large at 0.252, and back at exactly 1
        // by 0.302.
        foreach (var (seconds, scale) in ((float, float)[])[(0.084f, 0.964f), (0.168f, 1.01f), (0.05f, 1)])
        {
            hud.Tick(seconds);
            Assert.Equal(scale, art.Scale.X, 0.001f);
        }
    });

    /// <summary>
    /// A name can be too wide at first and still fit in the end, as in the second case. Only
    /// stillOver has to agree with the text being cut on the ticket.
    /// </summary>
    [Theory]
    [InlineData("Lamp", false, false)]
    [InlineData("Kitchen radio", true, false)]
    [InlineData("Grandmother's own kitchen radio", true, true)]
    public void ANameIsMeasuredAsTheTicketShowsIt(string name, bool over, bool cut) => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        hud.SetName(name);
        var measured = hud.MeasureName(name);
        Assert.Equal((over, cut, cut), (measured.over, measured.stillOver, TextAudit.IsCut(hud.ticket.name)));
    });

    [Fact]
    public void CashCountsUpUnlessItIsSet() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        hud.SetCash(100);
        hud.CountCash(1100);
        Rig.Seconds(0.45);
        // The count slows towards its end: halfway through 0.9 seconds it has covered 1 - 0.5^3 =
        // 0.875, and 100 + 875 = 975.
        Assert.Equal("$975", hud.cash.Digits.Text);
        Rig.Seconds(0.5);
        Assert.Equal("$1,100", hud.cash.Digits.Text);
        hud.CountCash(5000);
        // Setting the cash stops the count towards 5000, or the digits would have moved on by the
        // check.
        hud.SetCash(-50);
        Rig.Seconds(0.2);
        Assert.Equal("$-50", hud.cash.Digits.Text);
    });

    [Fact]
    public void TheTopPiecesFollowANotchAndTheWindowAndGoForStyling() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        Rect ticket = Screens.BoxOf("HUD", "ticket"), shop = Screens.BoxOf("HUD", "shop");
        float bottom = hud.TicketBottom;
        Assert.InRange(bottom - 113, 1.5f, 2.5f);
        // The first inset pushes the top pieces down by 30, the second gives the shade's band its
        // height of 50.
        BenchWorld.SimInsets = (30, 50);
        Rig.Frames();
        hud.BannerShade(true);
        Assert.Equal(30, hud.TicketBottom - bottom, 0.1f);
        Assert.Equal(30, Screens.BoxOf("HUD", "shop").Y - shop.Y, 0.1f);
        Assert.Equal(50, Scene.Find("Bench")!.Find("Banner shade/band")!.Get<CanvasRect>()!.Size.Y, 0.1f);

        Screen.Resize(1200, 844);
        Rig.Frames();
        // The ticket hangs on the right edge and moves with it by 1200 - 475 = 725; the shop keeps
        // to the left.
        Assert.Equal(ticket.X + 1200 - 475, Screens.BoxOf("HUD", "ticket").X, 0.1f);
        Assert.Equal(shop.X, Screens.BoxOf("HUD", "shop").X, 0.1f);
        hud.StyleHide(true);
        Assert.False(hud.TicketShown);
        hud.StyleHide(false);
        Assert.True(hud.TicketShown);
    });

    [Fact]
    public void ABadgeWithMoreWorkIsAStripThatStaysOnTheStageAndIsNotRebuilt() => Rig.Run(() =>
    {
        var hud = TestBench.Boot().Hud;
        void Pass(float x, params string[] more)
        {
            // Badges are declared anew in each pass, and one that is not named between Begin and
            // End goes away.
            hud.BeginBadges();
            hud.Badge("a", x, 300, "skin:unknown:sponge", null, null, [.. more]);
            hud.EndBadges();
        }

        Pass(10);
        // Asked for at 10, the badge is pushed in to 26 so that it stays on the stage.
        Assert.Equal(26, hud.Piece("badge a")!.Position.X);
        // An unknown skin falls back to the picture of the tool named after it.
        Assert.Same(UiKit.Load("UI/badge_sponge_phone"), hud.Piece("badge a")!.Node.Get<Picture>()!.Sprite);
        Pass(470, "tape", "solder", "sand");
        var strip = hud.Piece("badgemore a")!;
        Node[] built = [.. strip.Node.Children];
        // Three further jobs and the badge's own make four i nodes.
        Assert.Equal("p fill i i i i", string.Join(' ', built.Select(node => node.Name)));
        Assert.All(built[1..], node => Assert.InRange(UiInput.StageRect(hud.layer, node.Get<CanvasRect>()!).XMax, 0, 475));

        Rig.Seconds(0.3);
        hud.BeginBadges();
        hud.EndBadges();
        Rig.Frames();
        // An empty pass drops the badge from the list at once, but its node stays active for a
        // moment and is off 0.2 seconds later.
        Assert.Equal((0, true), (hud.badges.Count, strip.Node.Active));
        Rig.Seconds(0.2);
        Assert.False(strip.Node.Active);
        Pass(200, "tape", "solder", "sand");
        // The same work brings back the very nodes built before.
        Assert.Equal(built, strip.Node.Children);
    });
}
