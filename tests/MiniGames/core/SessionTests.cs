/*
 * Tests the shell around a game: fitting the stage to the screen, passing on touches and the
 * mouse, restarting, leaving, skipping for cash or an advert, messages, hints and timing. Most
 * tests open a Table with a SpyGame, send input at screen points, let frames pass and then compare
 * the calls that reached the game. Input takes effect only when frames run, so the frames between
 * the steps are part of each test. Screen y grows upwards while stage y grows downwards, and the
 * game's own x is the stage's x less OffX.
 */
namespace MiniGameTests;

public class SessionTests
{
    /// <summary>
    /// A width of 1080 over 400 units gives 2.7, and the height of 888.9 units leaves 22.44 above
    /// the 844 of the stage. A wide screen is ruled by its height, 1536 / 844. The last row would
    /// give 0.025 but is held at 0.04, so 21,100 units of height leave 10,128.
    /// </summary>
    [Theory]
    [InlineData(1080, 2400, 2.7f, 400, 22.44f)]
    [InlineData(2048, 1536, 1536 / 844f, 1125, 0)]
    [InlineData(10, 844, 0.04f, 400, 10128)]
    public void TheStageFitsTheScreen(int width, int height, float scale, float stageW, float offY)
    {
        var fit = new StageFit(width, height);
        Assert.Equal(scale, fit.Scale, 0.0001f);
        Assert.Equal(stageW, fit.StageW);
        Assert.Equal(offY, fit.OffY, 0.01f);
        // The top of the screen lies above the stage by the offset, hence the minus sign.
        Assert.Equal(-offY, fit.ToStage(new Vector2(0, height)).y, 0.01f);
    }

    [Fact]
    public void TheGameGetsOnePointerInItsOwnArea() => Rig.Run(() =>
    {
        var table = new Table();
        var finger = TouchScreen.Press(new Vector2(142.5f, 544));
        Rig.Frames();
        // A second finger while the first is down; none of it may appear among the calls.
        TouchScreen.Tap(new Vector2(300, 300));
        Rig.Frames(3);
        finger.MoveTo(new Vector2(152.5f, 524));
        Rig.Frames();
        // A shift of 0.004 is too small to be passed on as a move, so only the release follows.
        finger.MoveTo(new Vector2(152.5f, 524.004f));
        finger.Lift();
        Rig.Frames(2);
        // This point is above the area that belongs to the game, so the press stays with the
        // shell.
        table.Tap(table.OnBoard(100, 71));
        Assert.Equal(["start 7", "down (100,300)", "move (110,320)", "up (110,320)"], table.Game.Calls);
    });

    [Fact]
    public void AMessageLeavesWhenTheGameIsWon() => Rig.Run(() =>
    {
        var table = new Table();
        table.Session.Flash("No match, type again", true);
        Rig.Seconds(0.6);
        // Makes sure the message is still up by itself after this time, so that its absence later
        // is due to the win.
        Assert.NotNull(table.Session.Message);
        table.Game.Won = true;
        Rig.Seconds(0.6);
        Assert.Null(table.Session.Message);
    });

    [Fact]
    public void TheMousePlaysToo() => Rig.Run(() =>
    {
        var table = new Table();
        Input.ReportMouseMove(table.View.ScreenPointOfGame(new Pt(50, 200)));
        Input.ReportMouseButton(MouseButton.Left, true);
        // Pressed and released before any frame has run; the game must still get both calls.
        Input.ReportMouseButton(MouseButton.Left, false);
        Rig.Frames(3);
        Assert.Equal(["start 7", "down (50,200)", "up (50,200)"], table.Game.Calls);
    });

    [Fact]
    public void ADragThatEndsWithinASlowFrameEndsWhereItWasLetGo() => Rig.Run(() =>
    {
        var table = new Table();
        Input.ReportMouseMove(table.View.ScreenPointOfGame(new Pt(50, 200)));
        Input.ReportMouseButton(MouseButton.Left, true);
        Rig.Frames();
        Input.ReportMouseMove(table.View.ScreenPointOfGame(new Pt(150, 400)));
        Input.ReportMouseButton(MouseButton.Left, false);
        // This move comes after the release but within the same frame. The stroke must end at
        // (150,400), so the order of the reports counts and not just the last position.
        Input.ReportMouseMove(table.View.ScreenPointOfGame(new Pt(300, 600)));
        Rig.Frames(3);
        Assert.Equal(["start 7", "down (50,200)", "move (150,400)", "up (150,400)"], table.Game.Calls);
    });

    [Fact]
    public void WhatAGameLeavesOnTheCanvasDoesNotReachTheShell() => Rig.Run(() =>
    {
        var table = new Table();
        using var ctx = new VCanvas(new MiniFonts());
        (Vector3[], Colour[]) Frame()
        {
            ctx.Reset();
            table.Session.Draw(ctx);
            // Copies are taken because the canvas is reset and filled again for the next frame.
            return (ctx.Vertices.Positions.ToArray(), ctx.Vertices.Colours.ToArray());
        }
        var (positions, colours) = Frame();
        // Leaves the canvas faint, grey, shadow-only and shifted. If any of it lasted beyond the
        // game's drawing, the shell's vertices or colours would differ from the first frame's.
        table.Game.OnDraw = _ =>
        {
            (ctx.GlobalAlpha, ctx.Gray, ctx.ShadowOnly) = (0.5f, 0.8f, true);
            ctx.Translate(30, 30);
        };
        Assert.Equal(positions, Frame().Item1);
        Assert.Equal(colours, Frame().Item2);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void LosingFocusOrPausingEndsThePressAndBuysNothing(bool byFocus) => Rig.Run(() =>
    {
        var table = new Table();
        // One place on the board and two buttons: the board must be let go at once, and the
        // buttons must not act when the finger lifts later.
        foreach (var point in new[] { table.OnBoard(100, 300), table.Session.CashBox.Centre, table.Session.RestartBox.Centre })
        {
            var finger = table.Hold(point);
            foreach (bool away in new[] { true, false })
            {
                // In the run that pauses, the focus stays on, so each way of being away is tried
                // alone.
                App.SetFocus(!(away && byFocus));
                MiniGames.Paused = away && !byFocus;
                Rig.Frames(2);
            }
            finger.Lift();
            Rig.Frames(2);
        }
        // Exactly one release, though the finger lifts again later, and no second start, so the
        // restart button didn't act either.
        Assert.Equal(["start 7", "down (100,300)", "up (100,300)"], table.Game.Calls);
        Assert.Equal(250, MiniGames.Cash);
        Assert.Empty(table.Results);
    });

    [Fact]
    public void TheArrowLeavesAPuzzleForWhoeverCanComeBackToIt() => Rig.Run(1280, 844, () =>
    {
        var table = new Table();
        // A puzzle opened without a callback for leaving has no arrow, which shows as a width of
        // 0.
        Assert.Equal(0, table.Session.LeaveBox.w);
        var told = new List<string>();
        var view = MiniGameView.Show(new SpyGame(), 7, 14, () => "Fix it", result => told.Add($"{result}"), left: () => told.Add("left"));
        Rig.Frames(2);
        // In a wide window, too, the buttons stand at the board.
        (float left, float right) = (view.Session.LeaveBox.x - view.Session.OffX, view.Session.RestartBox.Right - view.Session.OffX);
        Assert.Equal((Board.PANEL.x - 1, Board.PANEL.Right + 1), (left, right));
        TouchScreen.Tap(view.ScreenPoint(view.Session.LeaveBox.Centre));
        Rig.Frames(3);
        // The result is told first and the leaving after it.
        Assert.Equal(["Cancelled", "left"], told);
        Assert.Null(MiniGameView.Current);
    });

    [Fact]
    public void ASkipThatCostsNothingAsksFirst() => Rig.Run(() =>
    {
        var table = new Table();
        // Many quick clicks, then a question that nobody answers, and then one that is answered.
        foreach (double pause in new[] { 0.3, 0.3, 0.3, 0.3, 6, 0.7 })
        {
            Assert.False(table.Session.Bought);
            table.Tap(table.Session.AdBox.Centre);
            Rig.Seconds(pause);
        }
        table.Tap(table.Session.AdBox.Centre);
        Assert.True(table.Session.Bought);
        Assert.Equal(["start 7", "demo"], table.Game.Calls);
    });

    [Fact]
    public void PressesOfTheHostAndTheOneThatOpenedTheGameAreIgnored() => Rig.Run(() =>
    {
        // This finger goes down before the game exists and is lifted over it, as when a button of
        // the host opens a puzzle.
        var opener = TouchScreen.Press(new Vector2(160, 80));
        Rig.Frames();
        var table = new Table();
        // The test would show nothing unless the old press really lay on a button that spends
        // money.
        Assert.True(table.Session.CashBox.Holds(table.View.StagePoint(opener.Position)));
        opener.Lift();
        Rig.Frames(2);

        MiniGameView.PressClaimed = screen => screen.X < 100;
        var finger = table.Hold(new Pt(50, 300));
        // A press is claimed where it begins, so dragging it out of the claimed strip doesn't give
        // it to the game.
        finger.MoveTo(new Vector2(300, 400));
        Rig.Frames();
        finger.Lift();
        Rig.Frames(2);
        table.Tap(table.OnBoard(200, 200));
        Assert.Equal(["start 7", "down (200,200)", "up (200,200)"], table.Game.Calls);
    });

    [Fact]
    public void RestartBeginsTheSamePuzzleUnlessTheGameHasNone() => Rig.Run(() =>
    {
        var table = new Table();
        var button = table.Session.RestartBox.Centre;
        table.Tap(button);
        // The second tap lands where the button used to be; the two starts are the opening and the
        // first tap.
        table.Game.HideRestart = true;
        table.Tap(button);
        Assert.Equal(["start 7", "start 7"], table.Game.Calls);
    });

    [Fact]
    public void StepsAreCappedRepeatedAndPaused() => Rig.Run(() =>
    {
        var table = new Table();
        // Opening the table has already run some steps, and they would mix with those counted
        // here.
        table.Game.Ticks.Clear();
        Speed.K = 3;
        // A frame of a whole second is cut to 0.05, and speed 3 repeats that step three times
        // instead of making it longer. The five paused frames add nothing.
        Clock.Skip(1);
        Rig.Frames();
        MiniGames.Paused = true;
        Rig.Frames(5);
        Assert.Equal([0.05f, 0.05f, 0.05f], table.Game.Ticks.Select(tick => tick.Dt));

        // Five days.
        Clock.Skip(432_000);
        // A float of 432,000 seconds is only fine to 1/32 of a second, too coarse for steps of 16
        // ms; two of them must still add up to 32.
        double before = Speed.Ms;
        Speed.Advance(0.016f);
        Speed.Advance(0.016f);
        Assert.Equal(32, Speed.Ms - before, 0.01);
    });

    [Fact]
    public void ASkipButtonActsOnlyWhenReleasedOnItselfAndAffordable() => Rig.Run(() =>
    {
        var table = new Table();
        var finger = table.Hold(table.Session.CashBox.Centre);
        // Pressed on one button and let go on the other: neither may act.
        finger.MoveTo(table.View.ScreenPoint(table.Session.AdBox.Centre));
        Rig.Frames();
        finger.Lift();
        Rig.Frames(2);
        // One short of the price, so the tap brings a message and leaves the wallet as it was.
        MiniGames.TestWallet = Table.Price - 1;
        table.Tap(table.Session.CashBox.Centre);
        Assert.Equal("Not enough cash", table.Session.Message);
        Assert.Equal(Table.Price - 1, MiniGames.Cash);
        Assert.Equal(["start 7"], table.Game.Calls);
        Rig.Seconds(2.4);
        Assert.Null(table.Session.Message);
    });

    [Theory]
    [InlineData(true, false, null)]
    [InlineData(false, false, "The ad didn't finish, so nothing was skipped")]
    [InlineData(false, true, "No ad right now, try again in a moment")]
    public void AnAdvertSkipsOnlyWhenWatched(bool watched, bool none, string? message) => Rig.Run(() =>
    {
        var answers = new List<Action<bool>>();
        // Keeps the callbacks instead of answering, so the test decides when an advert ends and
        // how.
        MiniGames.ShowRewardedAd = answers.Add;
        MiniGames.NoAdToShow = () => none;
        var table = new Table();
        table.Tap(table.Session.AdBox.Centre);
        // With an advert under way, neither a second request nor a cash purchase may go through:
        // one callback is kept and the 250 stays whole.
        table.Tap(table.Session.AdBox.Centre);
        table.Tap(table.Session.CashBox.Centre);
        Assert.Single(answers)(watched);
        Assert.Equal((watched, message, 250), (table.Session.Bought, table.Session.Message, MiniGames.Cash));
    });

    [Fact]
    public void AFingerOnTheBoardIsLiftedBeforeTheDemoAndALateAdvertDoesNothing() => Rig.Run(() =>
    {
        var answers = new List<Action<bool>>();
        MiniGames.ShowRewardedAd = answers.Add;
        var table = new Table();
        table.Session.WatchAdToSkip();
        var finger = table.Hold(table.OnBoard(100, 300));
        // The answer arrives while the finger is down. The game gets its release before the demo,
        // and the real lift afterwards adds no second one.
        answers[0](true);
        finger.Lift();
        Rig.Frames(2);
        Assert.Equal(["start 7", "down (100,300)", "up (100,300)", "demo"], table.Game.Calls);

        table = new Table();
        table.Session.WatchAdToSkip();
        MiniGames.Close();
        // The game is closed by now, so the late answer must not start its demo.
        answers[1](true);
        Assert.Equal(["start 7"], table.Game.Calls);
    });

    /// <summary>
    /// Without a ready advert the skip becomes free, but only where cash isn't offered; next to a
    /// cash button the advert is withdrawn.
    /// </summary>
    [Theory]
    [InlineData(false, true, true, "cash False, ad True")]
    [InlineData(false, true, false, "cash False, ad True (free)")]
    [InlineData(true, true, false, "cash True, ad False")]
    [InlineData(true, true, true, "cash True, ad True")]
    [InlineData(false, false, true, "cash False, ad False")]
    public void OnlyOfferedButtonsAreThere(bool cashOn, bool adOn, bool adReady, string offer) => Rig.Run(() =>
    {
        var table = new Table();
        (MiniGames.CashSkipAllowed, MiniGames.AdSkipAllowed, MiniGames.RewardedAdReady) = (() => cashOn, () => adOn, () => adReady);
        bool shown = false;
        MiniGames.ShowRewardedAd = _ => shown = true;
        // The hooks changed after the table was opened, so a frame has to pass before the buttons
        // follow.
        Rig.Frames();
        var now = MiniGames.SkipNow;
        Assert.Equal(offer, now.ToString());
        Assert.Equal((now.Cash, now.Ad), (table.Session.CashBox.w > 0, table.Session.AdBox.w > 0));
        // A free skip takes two taps, the question and its answer 0.7 seconds later; an advert
        // takes one.
        for (int tap = 0; tap < (now.AdFree ? 2 : now.Ad ? 1 : 0); tap++)
        {
            table.Tap(table.Session.AdBox.Centre);
            Rig.Seconds(0.7);
        }
        Assert.Equal((now.AdFree, now.Ad && !now.AdFree), (table.Session.Bought, shown));
    });

    [Fact]
    public void SkipLabelsShrinkAndThenDropTheWord() => Rig.Run(400, 844, () =>
    {
        // A four-figure price makes the cash label wide enough to need shrinking.
        MiniGames.PriceFor = _ => 1250;
        var session = new Table().Session;
        var both = new SkipOffer(true, true, false);
        var shrunk = session.FitSkipLabels(new MiniFonts(), both, "Bỏ qua");
        Assert.Equal(("Bỏ qua", "· $1,250"), (shrunk.CashWord, shrunk.Price));
        Assert.InRange(shrunk.WordFont.Size, 12, 22);
        // With 40 added for the rest of the button, the label should nearly fill its width without
        // passing 181.
        Assert.InRange(shrunk.CashContent + 40, 170, 181);

        var bare = session.FitSkipLabels(new MiniFonts(), both, "Überspringen und weitermachen");
        // At the smallest size, 12, the long word still doesn't fit, so both buttons drop it.
        Assert.Equal((12f, null, null, 34f), (bare.WordFont.Size, bare.CashWord, bare.AdWord, bare.AdContent));
    });

    /// <summary>
    /// A star marks a stressed part. An opening bracket without its partner stresses the rest of
    /// the hint, and brackets side by side leave no empty part between them.
    /// </summary>
    [Theory]
    [InlineData("Join [red] to [red]", "Join |*red| to |*red")]
    [InlineData("[all of it", "*all of it")]
    [InlineData("[a][b] c", "*a|*b| c")]
    public void HintsAreCutAtBrackets(string hint, string parts) =>
        Assert.Equal(parts, string.Join('|', MiniSession.CutHint(hint).Select(part => (part.Stressed ? "*" : "") + part.Text)));

    [Fact]
    public void TheTutorialHandLastsOneFrameAndHidesInADemo() => Rig.Run(() =>
    {
        var table = new Table();
        float alpha = 3;
        table.Game.OnDraw = _ => MiniGame.ShowTutHand(100, 300, 1.7f, alpha);
        Rig.Frames();
        // The press of 1.7 and the alpha of 3 are both held at 1, and x is moved from the game's
        // 100 to the stage's 142.5.
        Assert.Equal((new Pt(142.5f, 300), 1f, 1f), table.Session.HandStage);
        alpha = 0.01f;
        Rig.Frames();
        // A hand this faint counts as none, and the one from the frame before must not linger.
        Assert.Null(table.Session.HandStage);
        // Fully visible again, so that the demo alone accounts for the missing hand below.
        alpha = 1;
        table.Session.AutoSolve();
        Rig.Frames();
        Assert.Null(table.Session.HandStage);
    });

    [Fact]
    public void AFrameOfTheShellAndABoardAllocatesNothing() => Rig.Run(() =>
    {
        MiniGames.CashSkipAllowed = () => true;
        // The long title and message take the paths that cut and wrap text, which are the
        // likeliest to make new strings on each frame.
        var view = MiniGameView.Show(new LampsGame(), 1, 1, () => "A title so long that it has to be cut short to fit the bar", null);
        view.Session.Flash("A message that is so long that it takes two lines of the message box", true);
        // The first frames may allocate while things are set up; only those after them are
        // measured.
        Rig.Frames(5);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Rig.Frames(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    });
}
