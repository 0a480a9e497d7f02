/*
 * Covers what teaches a player of the rotate game: rule cards, a board's own card, the guiding
 * hand and the demo. Timing and order are checked on a Tapper, which ticks a game without a
 * screen; the slow machine and the fading veil need a real MiniGameView, moved on by Rig. Settings
 * such as MiniGames.Board, RuleLesson and Heats are static and must be set before the game starts.
 * Which board cards have been seen is remembered across games too, until ResetSeen clears it.
 */
using Velmora.MiniGames.Rotate;

namespace MiniGameTests.Rotate;

public class LessonTests
{
    [Fact]
    public void RuleCardsComeInTheirOrderForWhatTheBoardHas() => Rig.Run(() =>
    {
        // Names are trimmed and read without regard to case, the unknown post is skipped, and usb
        // comes before jumper whatever the order given.
        var player = new Tapper(8, " Jumper ,post,usb");
        player.Wait(3.9);
        Assert.StartsWith("Blue lamps on USB", player.Game.card.Text);
        Assert.Equal(player.Game.Center(2), player.Game.card.Box.Centre);
        // Brings the total to 7.65 seconds, with the second card still up; 0.2 later no card is
        // left.
        player.Wait(0.2 + 3.55);
        Assert.StartsWith("Jumper", player.Game.card.Text);
        player.Wait(0.2);
        Assert.False(player.Game.CardUp);

        Assert.False(new Tapper(8).Game.CardUp);
        // Board 2 has none of the three parts, so no card comes even though the lesson names them.
        Assert.False(new Tapper(2, "usb,screw,jumper").Game.CardUp);
    });

    [Fact]
    public void ABoardsOwnCardShowsOnceAndATapOnItTurnsATile() => Rig.Run(() =>
    {
        var player = new Tapper(4);
        Assert.Equal(("NEW", "Screwed tile: it can't turn"), (player.Game.card.Label, player.Game.card.Text));
        // The tap is not swallowed by the card: it closes the card and turns the tile once.
        int before = player.Game.tiles[1];
        player.Tap(1);
        Assert.Equal((false, RotateGame.Rotm(before)), (player.Game.CardUp, player.Game.tiles[1]));

        // A new game on the same board stays silent because the card was seen in the game before.
        Assert.False(new Tapper(4).Game.CardUp);
        RotateGame.ResetSeen();
        Assert.True(new Tapper(4).Game.CardUp);
    });

    [Fact]
    public void AHeaterSpeaksOfHeatAndTakesItsCurrentFromTheMains() => Rig.Run(() =>
    {
        MiniGames.Heats = true;
        var player = new Tapper(0, job: Tiers.TEACH);
        Assert.Equal("Connect every wire to heat the coils", player.Game.card.Text);
        // With Heats on, the source refuses with the words for a screwed tile instead of those for
        // a battery. Single also proves that solving caused no further refusal.
        player.Tap(Array.FindIndex(player.Game.cells, part => part?.kind == RotateGame.Kind.Src));
        player.Solve();
        Assert.Equal(("Screwed down, it can't turn", "all hot"), (player.Refusals.Single(), player.Game.BoardStatus));

        // Where a second source feeds lamps, not everything is hot.
        player = new Tapper(8);
        player.Solve();
        Assert.Equal("all lit", player.Game.BoardStatus);
    });

    /// <summary>The game's own time runs slower there, and the card would seem to wait for a click. The panel comes slowly, too.</summary>
    [Fact]
    public void ACardGoesAsSoonOnASlowMachine() => Rig.Run(() =>
    {
        MiniGames.Board = 4;
        var view = MiniGameView.Show(new RotateGame(), 7, 14, () => "Fix it", _ => { }, () => true);
        // Five steps a second. Waiting for Covers first keeps the slow arrival of the panel out of
        // the measured 3.6 and 4.4 seconds.
        Clock.FixedStep = 0.2f;
        Rig.Until(() => view.Covers);
        Rig.Seconds(3.6);
        Assert.True(view.Session.Game.CardUp);
        Rig.Seconds(0.8);
        Assert.False(view.Session.Game.CardUp);
    });

    [Fact]
    public void TheVeilStaysBetweenTwoCardsAndFadesAfterTheLast() => Rig.Run(() =>
    {
        (MiniGames.Board, MiniGames.RuleLesson) = (8, "jumper,usb");
        var view = MiniGameView.Show(new RotateGame(), 7, 14, () => "Fix it", _ => { }, () => true);
        var card = view.Session.Game.Card!;
        Rig.Seconds(0.5);
        Touch();
        Assert.Equal((true, 1), (card.Up, card.Alpha));
        // Closing the second and last card starts the fade: partly gone after two frames, wholly
        // gone 0.4 seconds later. After the first touch the veil had to stay at full strength.
        Touch();
        Assert.False(card.Up);
        Assert.InRange(card.Alpha, 0.5f, 0.99f);
        Rig.Seconds(0.4);
        Assert.Equal(0, card.Alpha);

        void Touch()
        {
            TouchScreen.Tap(view.ScreenPointOfGame(new Pt(195, 680)));
            Rig.Frames(2);
        }
    });

    [Fact]
    public void TheHandLeadsThroughTheTeachingBoardAndLeavesTimeToThink() => Rig.Run(() =>
    {
        var player = new Tapper(0, job: Tiers.TEACH);
        var game = player.Game;
        Assert.Equal(("GOAL", true, game.Center(3)), (game.card.Label, game.handOn, game.handAt));

        game.Down(game.handAt);
        // The long hold shows that the pause before the next hint runs from the release: the hand
        // is still away 7.9 seconds after it and back at 8.1.
        player.Wait(4);
        game.Up(game.handAt);
        player.Wait(7.9);
        Assert.False(game.handOn);
        player.Wait(0.2);
        Assert.Equal((true, game.Center(4)), (game.handOn, game.handAt));

        // Each wait outlasts the hand's pause, so every tap follows a fresh hint. The limit of 30
        // ends the loop if the hints lead nowhere.
        for (int taps = 0; taps < 30 && !game.Won; taps++)
        {
            player.Tap(game.handAt);
            player.Wait(12.1);
        }
        Assert.True(game.Won && !game.handOn);
        Assert.False(new Tapper(1).Game.handOn);
    });

    [Fact]
    public void TheDemoPlacesTilesFromTheSourceOutwards() => Rig.Run(() =>
    {
        var game = new Tapper(0, job: Tiers.TEACH).Game;
        Assert.Equal([0, 3, 4, 1, 5, 2, 8, 7, 6], game.PowerOrder());
        Assert.Equal((2, false, false), (game.DemoStart(), game.CardUp, game.handOn));
        game.Demo(0.5f);
        // Half way through, the first five of the eight tiles need no more taps. A tile whose taps
        // are 0 lies right.
        Assert.Equal([true, true, true, true, true, false, false, false], game.Bot().Select(tile => tile.taps == 0));
        game.Demo(1);
        // The demo solves the board without counting as a win.
        Assert.Equal((true, false), (game.SolvedNow, game.Won));

        var large = new Tapper(110).Game;
        Assert.Equal(3.84f, large.DemoStart(), 0.001f);
    });
}
