/*
 * Interrupts puzzles with a lost focus or a pause and checks that the player can carry on from the
 * same state. Open starts a game and lets it settle, Mouse moves the pointer and changes the
 * button only when needed, and AnotherWindow takes the focus away for a second. The tests compare
 * the game's next expected touch or its progress before and after.
 */
using Velmora.MiniGames.Solder;

namespace MiniGameTests;

/// <summary>The player is called away from a puzzle in the middle of something, and comes back to it.</summary>
public class AwayTests
{
    static MiniGameView View => MiniGameView.Current!;

    static MiniGame Open(string game, int board = 0)
    {
        MiniGames.Open(new MiniGameRequest { Game = game, Job = 12, Board = board });
        Rig.Seconds(1);
        return View.Session.Game;
    }

    static void Mouse(Pt at, bool pressed)
    {
        Input.ReportMouseMove(View.ScreenPointOfGame(at));
        // Reports the button only when its state changes, so repeated calls with pressed true move
        // a held button and make no new press.
        if (pressed != Input.Mouse(MouseButton.Left).Pressed)
            Input.ReportMouseButton(MouseButton.Left, pressed);
        Rig.Seconds(0.3);
    }

    static void AnotherWindow()
    {
        App.SetFocus(false);
        Rig.Seconds(1);
        App.SetFocus(true);
        Rig.Frames();
    }

    /// <summary>On one board the presses are counted, and on the other the piece would leave its place.</summary>
    [Theory]
    [InlineData("lightboard")]
    [InlineData("slidecircuit")]
    public void APressThatAnotherWindowEndsIsNoMove(string key) => Rig.Run(() =>
    {
        var game = Open(key);
        var next = game.NextTouch();
        Mouse(next!.Value.Press, pressed: true);
        AnotherWindow();
        // The next touch is unchanged, so the broken press was not taken as a move; the full press
        // and release after it must change it.
        Assert.Equal(next, game.NextTouch());
        Mouse(next.Value.Press, pressed: true);
        Mouse(next.Value.Press, pressed: false);
        Assert.NotEqual(next, game.NextTouch());
    });

    [Fact]
    public void AStrokeOfSolderGoesOnAfterAnotherWindow() => Rig.Run(() =>
    {
        var game = (SolderGame)Open("solder", board: 15);
        // The order is copied to a list before play, so later changes in the bot's answer cannot
        // shift the halves.
        var (stand, order) = (game.Bot().stand, game.Bot().order.ToList());
        int half = order.Count / 2;
        Mouse(stand, pressed: true);
        order.Take(half).ToList().ForEach(joint => Mouse(joint, pressed: true));
        int done = game.DoneN;
        Assert.NotEqual(0, done);
        AnotherWindow();
        Assert.Equal((done, null), (game.DoneN, View.Session.Message));
        // Starts again at the last joint already visited: of 6 joints, 0 to 2 come before the
        // break and 2 to 5 after it. The button was never reported as released by the test.
        order.Skip(half - 1).ToList().ForEach(joint => Mouse(joint, pressed: true));
        Assert.True(game.Won);
    });

    /// <summary>It is shown once, and who gets it wrong begins anew.</summary>
    [Fact]
    public void WhatTheKeypadShowsWaitsForAMinimisedWindow() => Rig.Run(() =>
    {
        var game = Open("simon");
        // No touch is expected while the keypad is still showing its sequence.
        Assert.Null(game.NextTouch());
        App.SetPaused(true);
        Rig.Seconds(20);
        App.SetPaused(false);
        Rig.Frames(2);
        // Twenty seconds paused must not have used up the showing, which then has to finish within
        // 5 seconds.
        Assert.Null(game.NextTouch());
        Rig.Until(() => game.NextTouch() != null, seconds: 5);
    });
}
