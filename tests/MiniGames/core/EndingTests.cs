/*
 * Makes sure that the caller of a game hears its result once, and the right one, however the game
 * ends. The table of Endings is run three times: on a fresh game, after a paid skip and during the
 * jingle of a win. The tests let time pass and restart the app before the last check, so a late
 * second result would be caught. The remaining tests pin down when the result comes.
 */
using static Velmora.MiniGames.MiniGameResult;

namespace MiniGameTests;

public class EndingTests
{
    /// <summary>
    /// Each action ends the given table's game in its own way. The theories get the names from here
    /// and look the action up again.
    /// </summary>
    static readonly Dictionary<string, Action<Table>> Endings = new()
    {
        ["win"] = table => table.Game.Won = true,
        ["solve by itself"] = table => table.Session.AutoSolve(),
        ["close"] = _ => MiniGames.Close(),
        ["close twice"] = table => Array.ForEach([1, 2], _ => table.View.Cancel()),
        ["caller goes"] = table => table.CallerAlive = false,
        ["node destroyed"] = table => table.View.Node.Destroy(),
        ["window closed"] = _ => Rig.Restart(),
        ["focus lost, then win"] = table =>
        {
            App.SetFocus(false);
            table.Game.Won = true;
        },
        ["restart, then win"] = table =>
        {
            // The win comes after a restart, so the new round must still report to the same
            // caller.
            table.Tap(table.Session.RestartBox.Centre);
            table.Game.Won = true;
        },
        ["game throws"] = table =>
        {
            // The log is announced first, because the exception comes only when the next frame is
            // drawn.
            Rig.ExpectLog("[MiniGames] spy failed");
            table.Game.OnDraw = _ => throw new InvalidOperationException();
        },
        ["killed"] = table => table.View.Kill(),
        ["replaced"] = _ => new Table().View.Cancel(),
    };

    public static TheoryData<string> EveryEnding => [.. Endings.Keys];

    /// <summary>
    /// Null stands for no result at all: a view that is killed or replaced by another leaves its
    /// caller without an answer.
    /// </summary>
    [Theory]
    [InlineData("win", Fixed)]
    [InlineData("solve by itself", Fixed)]
    [InlineData("focus lost, then win", Fixed)]
    [InlineData("restart, then win", Fixed)]
    [InlineData("close", Cancelled)]
    [InlineData("close twice", Cancelled)]
    [InlineData("caller goes", Cancelled)]
    [InlineData("node destroyed", Cancelled)]
    [InlineData("window closed", Cancelled)]
    [InlineData("game throws", Cancelled)]
    [InlineData("killed", null)]
    [InlineData("replaced", null)]
    public void EachEndingTellsTheCallerOnce(string ending, MiniGameResult? expected) => Rig.Run(() =>
    {
        var table = new Table();
        Endings[ending](table);
        // Four seconds outlast the jingle of a win, so the slower endings are through as well.
        Rig.Seconds(4);
        Assert.False(MiniGames.IsOpen);
        Assert.False(table.View.Alive);
        // No ending by itself costs or earns anything.
        Assert.Equal(250, MiniGames.Cash);
        Rig.Restart();
        Assert.Equal(expected is { } result ? [result] : [], table.Results);
    });

    [Theory]
    [MemberData(nameof(EveryEnding))]
    public void APaidSkipCountsHoweverTheGameEnds(string ending) => Rig.Run(() =>
    {
        var table = new Table();
        var cashShown = new List<int>();
        MiniGames.OnCash = cashShown.Add;
        // The tap pays and starts the demo. PayToSkip is then called once more while the demo
        // runs, and the single entry in cashShown proves that the price is taken only once.
        table.Tap(table.Session.CashBox.Centre);
        Assert.True(table.Session.DemoRuns);
        table.Session.PayToSkip();

        Endings[ending](table);
        Rig.Seconds(4);
        Rig.Restart();
        // Once paid for, the result is Bought even for the endings that otherwise cancel or stay
        // silent.
        Assert.Equal([Bought], table.Results);
        Assert.Equal([250 - Table.Price], cashShown);
    });

    /// <summary>The jingle plays on for two seconds after the last move.</summary>
    [Theory]
    [MemberData(nameof(EveryEnding))]
    public void AWinCountsHoweverItsJingleEnds(string ending) => Rig.Run(() =>
    {
        var table = new Table();
        table.Game.Won = true;
        // The win stands but hasn't been told yet. Whatever happens from here on, even a kill,
        // must still yield Fixed, and only once.
        Rig.Seconds(0.5);
        Assert.Empty(table.Results);
        Endings[ending](table);
        Rig.Seconds(4);
        Rig.Restart();
        Assert.Equal([Fixed], table.Results);
    });

    [Fact]
    public void ADemoThatThrowsStillGivesWhatWasPaidFor() => Rig.Run(() =>
    {
        Rig.ExpectLog("[MiniGames] spy failed");
        var table = new Table();
        table.Game.OnDemo = () => throw new InvalidOperationException();
        table.Tap(table.Session.CashBox.Centre);
        // The failed demo is cut short, so the result is there right after the tap.
        Assert.Equal([Bought], table.Results);
    });

    [Fact]
    public void TheWinPlaysItsJingleAndThenEnds() => Rig.Run(() =>
    {
        var buzzes = new List<int>();
        MiniHaptics.OnVibrate = buzzes.Add;
        var table = new Table();
        table.Game.Extra = 0.9f;
        table.Game.Won = true;
        // The buzz comes after 0.55 seconds and the result between 2.45 and 2.55. At that moment
        // the view is still alive, so the caller hears before it is gone.
        Rig.Seconds(0.55);
        Assert.Empty(buzzes);
        Rig.Seconds(1.9);
        Assert.Equal([60], buzzes);
        Assert.Empty(table.Results);
        Rig.Seconds(0.1);
        Assert.Equal([Fixed], table.Results);
        Assert.True(table.View.Alive);
    });

    [Fact]
    public void TapsHurryTheDemoAndThenTheWin() => Rig.Run(() =>
    {
        var table = new Table();
        table.Session.Skip();
        // The first tap ends the demo and wins the game. A second one straight after it changes
        // nothing, but after 0.4 seconds a tap cuts the jingle short. The demo has been called
        // only once.
        table.Tap(new Pt(200, 400));
        Assert.True(table.Game.Won);
        table.Tap(new Pt(200, 400));
        Assert.Empty(table.Results);
        Rig.Seconds(0.4);
        table.Tap(new Pt(200, 400));
        Assert.Equal([Bought], table.Results);
        Assert.Equal(["start 7", "demo"], table.Game.Calls);
    });

    [Fact]
    public void AGameThatWinsDuringItsDemoWaitsForTheDemo() => Rig.Run(() =>
    {
        var table = new Table();
        // The game is won as soon as the demo begins, yet the result must wait until 2.5 seconds
        // have passed. Solving by itself without payment counts as Fixed.
        table.Game.OnDemo = () => table.Game.Won = true;
        table.Session.AutoSolve();
        Rig.Seconds(2.5);
        Assert.Empty(table.Results);
        Rig.Seconds(0.2);
        Assert.Equal([Fixed], table.Results);
    });

    [Theory]
    [InlineData(475, 844)]
    [InlineData(1080, 2400)]
    [InlineData(2048, 1536)]
    public void TheModelGameIsWonThroughTheTouchScreen(int width, int height) => Rig.Run(width, height, () =>
    {
        // Upright and wide screens must both map touches correctly: a lamp's place in the game is
        // turned into a screen point and tapped there.
        var game = new LampsGame();
        var results = new List<MiniGameResult>();
        var view = MiniGameView.Show(game, 1, 1, () => game.Title, results.Add);
        for (int lamp = 0; lamp < 3; lamp++)
        {
            // The game may not be won before the third lamp, so each tap has to count.
            Assert.False(game.Won);
            TouchScreen.Tap(view.ScreenPointOfGame(game.Lamp(lamp)));
            Rig.Frames(3);
        }
        Rig.Until(() => !MiniGames.IsOpen, 3);
        Assert.Equal([Fixed], results);
    });
}
