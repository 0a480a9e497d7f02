/*
 * Plays boards of three games with a simulated hand that repeats its clicks, and expects them to
 * be won without an error sound.
 */
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.SafeLock;
using Velmora.MiniGames.Tape;

namespace MiniGameTests;

/// <summary>Many people click twice wherever once is meant.</summary>
public class ClickedTwiceTests
{
    /// <param name="again">Seconds until each click comes once more.</param>
    [Theory]
    [InlineData(0.12), InlineData(0.3)]
    public void WhatIsTurnedOrTimedIsWonByAHandThatAlwaysClicksTwice(double again) => Rig.Run(() =>
    {
        // Both delays are tried on forty boards of each game, as a second click may do harm on
        // some boards only.
        for (int board = 1; board <= 40; board++)
        {
            Play<RotateGame>(board, again);
            Play<TapeGame>(board, again);
            Play<SafeLockGame>(board, again);
        }
    });

    static void Play<T>(int board, double again) where T : MiniGame, new()
    {
        var hands = new Hands<T>(board);
        while (hands.Seconds < 120 && !hands.Game.Won)
        {
            var stroke = hands.Game.NextStroke();
            if (stroke != null)
                hands.Drag(stroke);
            // Only a stroke of a single point is a click and comes twice; drags don't. The win is
            // checked again because the first click may have ended the game.
            if (stroke is [var place] && !hands.Game.Won)
            {
                hands.Wait(again);
                hands.Tap(place);
            }
            // No stroke means there is nothing to do yet, so the hand looks again soon.
            hands.Wait(stroke == null ? 0.05 : 0.5);
        }
        Assert.True(hands.Game.Won, $"{hands.Game.Key} {board} isn't won");
        Assert.DoesNotContain("error", hands.Sounds);
    }
}
