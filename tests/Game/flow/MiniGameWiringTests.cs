/*
 * Opens puzzles inside the running game and checks what passes between them, the shop and the
 * bench: cash, clicks, remote values and the restart. The Rig runs each timed body and moves the
 * clock, and the startup steps have to run before a puzzle is opened. Open puts a LampsGame in the
 * place of a real puzzle, so that a test can tap lamps at known points. The first fact needs no
 * running game and only compares the tables of puzzles with each other and with the docs folder.
 */
using MiniGameTests;
using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace GameTests;

/// <summary>A mini-game in the whole game, started as a player starts it.</summary>
public class MiniGameWiringTests
{
    /// <summary>Job 14's price of 18, scaled by the game.</summary>
    const int Price = 7;

    /// <summary>
    /// Lends the key "simon" to a LampsGame for the one call that opens it, and gathers in the list
    /// what Done reports.
    /// </summary>
    static MiniGameView Open(List<MiniGameResult> results)
    {
        Puzzles.Kinds.Remove("simon", out var real);
        Puzzles.Kinds["simon"] = new GameKind(() => new LampsGame());
        Puzzles.Open(new MiniGameRequest { Game = "simon", Job = 14, Done = results.Add });
        // The shared table is put back before a frame runs, so later tests find the real puzzle,
        // or no entry if there was none.
        Puzzles.Kinds.Remove("simon");
        if (real != null)
            Puzzles.Kinds["simon"] = real;
        Rig.Frames();
        return MiniGameView.Current!;
    }

    /// <summary>
    /// Keys are sorted before they are compared, because the two tables may list the same puzzles
    /// in different orders. A new puzzle needs a look, a name and a page here.
    /// </summary>
    [Fact]
    public void EveryPuzzleHasItsLookAndItsPage()
    {
        Assert.Equal(Puzzles.Kinds.Keys.Order(), PuzzleLooks.All.Keys.Order());
        Assert.All(PuzzleLooks.All.Values, look => Assert.Contains(look.Damage, DamageTex.Kinds));
        Assert.All(Puzzles.Kinds, game => Assert.True(game.Value.NameVi != null, $"{game.Key} has no name"));
        string pages = Path.Join(Path.GetDirectoryName(Resources.ContentFolder), "docs", "puzzles");
        Assert.All(Puzzles.Kinds.Keys, key => Assert.True(File.Exists(Path.Join(pages, key + ".md")), $"{key} has no page in docs/puzzles"));
    }

    /// <summary>
    /// A skip takes 7 of the 100, leaving 93. Restarted with the job unfinished, the game gives the
    /// 7 back; once the job is won and the next one reached, nothing comes back.
    /// </summary>
    [Theory]
    [InlineData(false, Price)]
    [InlineData(true, 0)]
    public void ASkipCostsThePlayersCashOnlyIfItsRepairIsKept(bool kept, int paidBack) => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        RemoteValuesTests.Send("{enableSkipMiniCash: true}");
        Economy.Set(100);
        Lang.Set("vi");
        var results = new List<MiniGameResult>();
        var view = Open(results);
        // A tap in the first moments of a puzzle is ignored, so the skip has to wait.
        Rig.Seconds(0.5);
        TouchScreen.Tap(view.ScreenPoint(view.Session.CashBox.Centre));
        Rig.Frames(6);
        Assert.Equal(("vi", 100 - Price), (L.Id, Economy.Cash));

        if (kept)
        {
            Rig.Until(() => !Puzzles.IsOpen);
            var bench = Scene.First<BenchGame>()!;
            bench.onWon!(bench.Level!, 0);
            Shop.Until(() => Save.Data.job == 1);
        }
        // Read after the branch, because the finished job brings in cash of its own.
        int cash = Economy.Cash;
        Rig.Restart();
        App.RunSteps(Startup.Steps);
        // The list outlives the restart, so a second report from the new launch would show up
        // here.
        Assert.Equal([MiniGameResult.Bought], results);
        Assert.Equal(cash + paidBack, Economy.Cash);
    });

    /// <summary>The second click on what opened it, which the hand had already begun, means nothing in the puzzle.</summary>
    [Theory]
    [InlineData(0.1, false)]
    [InlineData(0.6, true)]
    public void APressWhileThePuzzleOpensIsNoMoveInIt(double later, bool lights) => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        var view = Open([]);
        var game = (LampsGame)view.Session.Game;
        Rig.Seconds(later);
        TouchScreen.Tap(view.ScreenPointOfGame(game.Lamp(0)));
        Rig.Seconds(0.1);
        Assert.Equal(lights, game.Progress() > 0);
    });

    /// <summary>The cash, which opens the shop, lies under the arrow that leaves a puzzle.</summary>
    [Theory]
    [InlineData(0.1, false), InlineData(0.4, false), InlineData(0.6, true)]
    public void TheSecondClickThatLeavesAPuzzleOpensNoShop(double later, bool opens) => Rig.Run(() =>
    {
        var flow = Shop.Open();
        Puzzles.Open(new MiniGameRequest { Game = "tape", Job = 1, Left = () => { } });
        // The puzzle must be fully open, or the first click on the arrow would not count.
        Rig.Seconds(1);
        var arrow = UiKit.World!.ToStage(MiniGameView.Current!.ScreenPoint(MiniGameView.Current.Session.LeaveBox.Centre));
        Screens.Click(arrow);
        Assert.False(Puzzles.IsOpen);
        Rig.Seconds(later);
        Screens.Click(arrow);
        Assert.Equal(opens, flow.shop.IsOpen);
    });

    /// <summary>
    /// Prewarm has to answer true at its first call here, after 6.5 seconds.
    /// </summary>
    [Fact]
    public void ThePuzzlesAreWarmSoonAfterTheLaunch() => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Rig.Seconds(6.5);
        Assert.True(MiniGameView.Prewarm());
    });

    [Fact]
    public void TheTestBoardTakesThePlaceOfTheBench() => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Rig.Frames();
        Assert.NotNull(Scene.First<MiniGameTestBoard>());
        Assert.Equal(Puzzles.TestWallet, Puzzles.Cash);
    }, "-minigames");
}
