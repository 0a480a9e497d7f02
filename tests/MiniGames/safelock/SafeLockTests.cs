/*
 * Plays the safe-lock game through simulated hands, or by ticking the game directly, and compares
 * needle angle, judged taps, floating words, notes and sounds with fixed values. The overrides
 * give the inherited trials their board range and samples. Outside practice, a first tap sets the
 * needle going, and later taps are judged by their distance in time from a mark's centre. Tests of
 * exact offsets therefore use `TapAfter`, which ticks to a moment and taps at once.
 */
using Velmora.MiniGames.SafeLock;
using static Velmora.MiniGames.SafeLock.SafeLockGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.SafeLock;

public class SafeLockTests : PuzzleTrials<SafeLockGame>
{
    /// <summary>
    /// Returns the full total, because the game's own `BoardCount` leaves out the boards in `MORE`.
    /// </summary>
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [2, 6, 150];

    [Theory]
    [InlineData(20)]
    [InlineData(144)]
    public void ItRunsAsFastAndIsWonWithoutAMissAtAnyFrameRate(int rate) => Rig.Run(() =>
    {
        for (int board = 2; board <= BoardTotal; board++)
        {
            var hands = new Hands<SafeLockGame>(board);
            hands.Tap(default);
            hands.Wait(0.25, rate);
            Assert.Equal(hands.Game.Level.Speed / 4, hands.Game.State.Th, 0.001);
            // The 20 second cap turns a board that can't be won into a failed assertion instead of
            // an endless loop. `NextStroke` is asked once a frame, so at 20 frames a second it
            // gets a chance to tap every 50 ms.
            for (; hands.Seconds < 20 && !hands.Game.Won; hands.Wait(1.0 / rate, rate))
            {
                if (hands.Game.NextStroke() is { } tap)
                    hands.Drag(tap);
            }
            Assert.Equal((true, 0), (hands.Game.Won, hands.Game.Misses));
        }
    });

    [Fact]
    public void ItStandsStillWhileTheGameIsPaused() => Rig.Run(() =>
    {
        MiniGames.Open(new MiniGameRequest { Game = "safelock", Job = 7, Board = 1 });
        var run = ((SafeLockGame)MiniGameView.Current!.Session.Game).State;
        Rig.Seconds(0.5);
        double angle = run.Th;
        MiniGames.Paused = true;
        Rig.Seconds(2);
        Assert.Equal(angle, run.Th);
        MiniGames.Paused = false;
        Rig.Frames(6);
        // Six frames last 0.1 s and board 1 turns 90 degrees a second, which gives 9 degrees. Had
        // the pause let time through, its two seconds would show up here as well.
        Assert.Equal(angle + 9, run.Th, 0.01);
    });

    [Theory]
    [InlineData(-25, "Perfect!", 1)]
    [InlineData(-26, "Click! Early 26 ms", 1)]
    [InlineData(26, "Click! Late 26 ms", 1)]
    [InlineData(149, "Click! Late 149 ms", 1)]
    [InlineData(152, "Late 152 ms", 0)]
    [InlineData(250, "Late 250 ms", 0)]
    public void ATapsWordsSayHowFarOffItWas(int ms, string words, int hits) => Rig.Run(() =>
    {
        var game = new Hands<SafeLockGame>(1).Game;
        game.Load(BoardData(1));
        game.Tap();
        TapAfter(game, game.TimeToCenter + ms / 1000.0);
        Assert.Equal((words, hits, hits, 0), (string.Join(' ', game.floats.Select(word => word.Text)), game.State.Hits, game.bursts.Count, game.Misses));
        game.Tick(0.9f, 0);
        Assert.Equal((0, 0), (game.floats.Count, game.bursts.Count));
    });

    [Fact]
    public void PracticeSweepsInSilenceUnderTheHandUntilTheFirstTap() => Rig.Run(() =>
    {
        var hands = new Hands<SafeLockGame>(job: Tiers.TEACH);
        hands.Wait(0.5);
        Assert.Equal(0, hands.Hand?.Press);
        hands.Wait(0.7);
        Assert.Equal(1, hands.Hand?.Press);
        hands.Wait(0.3);
        // The needle has swept for 0.5 + 0.7 + 0.3 = 1.5 s and the first centre lies at 112.2 / 90
        // = 1.247 s, hence 253 ms. In practice the first tap is judged, not spent on starting the
        // needle.
        Assert.Equal((TapKind.Late, "Late 253 ms"), (hands.Game.Tap(), hands.Game.floats.Single().Text));
        hands.Wait(1);
        Assert.Equal(TapKind.Miss, hands.Game.Tap());
        Assert.Equal("error", hands.Sounds[^1]);
        Assert.Contains("ms too late", hands.Game.FlashText);
        Assert.Null(hands.Hand);
        hands.Wait(3);
        Assert.Equal((null, 21), (hands.Game.FlashText, hands.Sounds.Count(sound => sound == "tick")));
    });

    [Fact]
    public void EachKindOfMarkIsExplainedOnce() => Rig.Run(() =>
    {
        var game = new Hands<SafeLockGame>().Game;
        game.Load(new(1, 0, 7, 50, 0, 12, [S(200, reds: 90), S(200), S(200, 5, 2, 40), S(200, 5), S(200, 5, reds: 90), S(200)]));
        game.Tap();
        List<string?> notes = [game.FlashText?[..6]];
        // The seventh hit returns `Win` instead of `Hit` and ends the loop, so the list holds the
        // opening note and six more. The third mark is both double and drifting: it gets the note
        // on doubles, and drifting waits for the fourth mark.
        while (TapAfter(game, game.TimeToCenter) == TapKind.Hit)
            notes.Add(game.FlashText?[..6]);
        Assert.Equal(["Red ma", "Every ", "Double", null, "Drifti", null, null], notes);
        Assert.Contains("[TWICE]", game.BoardHint);
    });

    [Fact]
    public void TheWinStopsTheNeedleAndSnapsThreeTimes() => Rig.Run(() =>
    {
        var hands = new Hands<SafeLockGame>(3);
        Assert.True(hands.Game.PlaySolution());
        double angle = hands.Game.State.Th;
        hands.Wait(2);
        Assert.Equal((angle, TapKind.None, "bolts 6/6"), (hands.Game.State.Th, hands.Game.Tap(), hands.Game.BoardStatus));
        // Six bolts snap once each, and the win adds two more snaps.
        Assert.Equal(6 + 2, hands.Sounds.Count(sound => sound == "snap"));
        L.Id = "vi";
        Assert.Equal("Kim: 1 vòng 2,4 giây", hands.Game.lapText.For(150));
    });

    [Fact]
    public void TheDemoIsAPerfectRunThatTakesNoTaps() => Rig.Run(() =>
    {
        var game = new Hands<SafeLockGame>(1).Game;
        Assert.Equal(4.414, game.DemoStart(), 3);
        // `Demo` takes a fraction of the length: 0.7 × 4.414 = 3.09 s, which is past the second
        // tap at 2.893 s and before the last.
        game.Demo(0.7f);
        Assert.Equal((2, TapKind.None), (game.State.Hits, game.Tap()));
        game.Demo(1);
        Assert.True(game.Won);
        Assert.All(game.State.Offsets, ms => Assert.Equal(0, ms, 6));
    });

    static TapKind TapAfter(SafeLockGame game, double seconds)
    {
        game.Tick((float)seconds, 0);
        return game.Tap();
    }
}
