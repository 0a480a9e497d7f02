/*
 * Checks the safe's rules, number helpers, stored boards and generator, mostly without a game
 * around them. The rule tests get a run from `Started`, move it on with `Wait` and judge it with
 * `Safe.Tap`, so the run object carries the state from one step to the next. Tests that read the
 * board tables or build a game go through `Rig.Run`. Stored boards are compared in their encoded
 * form with what their seeds generate.
 */
using Velmora.MiniGames.SafeLock;
using static Velmora.MiniGames.SafeLock.SafeLockGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.SafeLock;

public class SafeTests
{
    /// <summary>When board 1's needle is on its first mark's centre.</summary>
    const double Centre = 112.2 / 90;

    [Theory]
    [InlineData(-0.2, TapKind.Miss, 200)]
    [InlineData(-0.149, TapKind.Hit, 149)]
    [InlineData(0.149, TapKind.Hit, -149)]
    [InlineData(0.35, TapKind.Late, -350)]
    [InlineData(0.46, TapKind.Miss, -460)]
    [InlineData(2.1, TapKind.Miss, 1900)]
    public void ATapIsJudgedByItsTime(double after, TapKind kind, int ms)
    {
        // `Ms` is positive for an early tap, the opposite sign of `after`. The last row taps 2.1 s
        // past the centre; board 1's lap takes 4 s, so the mark is due again in 1.9 s and the tap
        // counts as 1900 ms early. Between a hit and a miss on the late side lies `Late`, which
        // costs nothing.
        var run = Started(BoardData(1));
        Wait(run, Centre + after);
        var tap = Safe.Tap(run);
        Assert.Equal((kind, ms, kind == TapKind.Miss ? 1 : 0), (tap.Kind, (int)Math.Round(tap.Ms), run.Misses));
    }

    [Fact]
    public void AMissCostsTheLap()
    {
        var run = Started(BoardData(1));
        Wait(run, Centre - 0.2);
        Safe.Tap(run);
        // The missed mark moves one whole lap ahead: 112.2 + 360 = 472.2.
        Assert.Equal(472.2, run.Marks[0].A, 6);
        Wait(run, 0.2);
        Assert.Equal(TapKind.None, Safe.Tap(run).Kind);
        // The dimming, during which a tap gives `None`, lasts between 0.64 and 0.66 s after the
        // miss.
        Wait(run, 0.44);
        Assert.True(run.Dim);
        Wait(run, 0.02);
        Assert.False(run.Dim);
    }

    [Fact]
    public void TheNeedleTurnsAndQuickensOnlyAfterAWholeTarget()
    {
        var run = Started(new(0, 0, 3, 100, 5, 12, [S(100, 0, 2, 50), S(90, -10, 1, 0, 40, 85)]));
        Wait(run, 1);
        // The tuple is evaluated from left to right, so `Dir` and `W` are read after the tap. The
        // first tap of a pair must leave both as they were; the second, 50 degrees on, turns the
        // needle and raises its speed to 110.
        Assert.Equal((true, 1, 100), (Safe.Tap(run).PairFirst, run.Dir, run.W));
        Wait(run, 0.5);
        Assert.Equal((false, -1, 110), (Safe.Tap(run).PairFirst, run.Dir, run.W));
        // The mark drifts towards the needle, so they close at 110 + 10 = 120 degrees a second,
        // and 90 / 120 = 0.75 s.
        Assert.Equal(0.75, Safe.TimeToCenter(run), 6);
        Wait(run, 0.36);
        Assert.Equal("red", Safe.Tap(run).Why);

        // Gold counts before red.
        run = Started(new(0, 0, 1, 100, 0, 12, [S(100, reds: 95)]));
        // The needle stands at 95, right on the red, but is 5 degrees or 50 ms from the centre and
        // so inside the gold.
        Wait(run, 0.95);
        Assert.Equal((TapKind.Win, TapKind.None), (Safe.Tap(run).Kind, Safe.Tap(run).Kind));
    }

    [Fact]
    public void NumbersAreRoundedWrappedAndCutAsStored()
    {
        // Halves round upwards, so -2.5 gives -2. The third value is the largest double below 0.5,
        // which adding 0.5 and flooring would wrongly turn into 1.
        Assert.Equal([-2, 3, 0, double.NaN], ((double[])[-2.5, 2.5, 0.49999999999999994, double.NaN]).Select(Safe.JsRound));
        Assert.Equal([-180, -170, 5], ((double[])[-540, 190, 725]).Select(Safe.Wrap));
        // The fraction is cut before wrapping modulo 2^32: -1.5 becomes -1 and then the largest
        // uint, and 4294967301 - 4294967296 leaves 5.
        Assert.Equal([uint.MaxValue, 0, 5], ((double[])[-1.5, double.NaN, 4294967301.9]).Select(Rng.ToUint32));
    }

    [Fact]
    public void EveryBoardButTheFirstIsTheGenerators() => Rig.Run(() =>
    {
        Assert.Equal(BoardTotal, BoardCount + MORE.Count);
        for (int b = 2; b <= BoardTotal; b++)
            Assert.Equal(Encode(BoardData(b)), Encode(Generate(TierOfBoard(b), BoardData(b).Seed)!));
        Assert.Equal("0,29,4,91,0,100,100|123.1 206.5 144 194.1", Encode(BoardData(11)));
        Assert.Equal("4,27,10,228,2,56,18|211.5 216.5 203.1 208 301 282.9 164.9 226.5 321.9 183.1", Encode(BoardData(151)));
    });

    [Fact]
    public void BoardsAreMeasuredAndFound() => Rig.Run(() =>
    {
        Assert.Equal([300, 307, 194, 190, 161, 162, 140, 139, 110, 111], BOARDS.Select(deck => deck.Stats!.MinWindow));
        Assert.Equal([1.1, 0.79, 0.72, 1.09, 0.52, 0.63, 0.5, 0.55, 0.47, 0.44], BOARDS.Select(deck => deck.Stats!.MinLead));
        Assert.Equal([1.247, 2.893, 4.414], Solve(BoardData(-5))!.Select(time => Math.Round(time, 3)));
        Assert.Equal([5, 6, .. Enumerable.Range(67, 28)], BoardsOfTier(2));
        Assert.Equal((1, 8), (BoardFor(3, 2), BoardFor(10, 0)));
        Assert.Equal("3 chốt · 4,0 s/vòng · 100% không trượt · hướng dẫn", MiniGames.NewBoardNote("safelock", 1));
        Assert.Equal("6 chốt · 3,0 s/vòng · 90% không trượt", NoteOf(3));
    });

    [Fact]
    public void TheGeneratorCanMakeDoubleDriftingAndRedMarks() => Rig.Run(() =>
    {
        var spec = Safe.TIERS[2] with
        {
            Hits = (10, 10),
            MinWin = 100,
            Dbl = 0.4,
            PairDt = (0.3, 0.4),
            Move = 0.6,
            Drift = (10, 25),
            RedP = 0.7,
            Red = (1, 2),
        };
        for (int seed = 1; seed <= 10; seed++)
        {
            var deck = Safe.Generate(2, seed, false, 400, spec)!;
            Assert.True(deck is { Seq: [{ N: 1, V: 0 }, ..], Stats: { Pairs: >= 2, Moving: >= 3, Reds: >= 3, P50: -1 } });
            Assert.Equal(10, deck.Seq.Sum(item => item.N));
            Assert.All(deck.Seq, item => Assert.All(item.Reds, red => Assert.InRange(red, 28, item.D - 30.4)));
            var hands = new Hands<SafeLockGame>();
            hands.Game.Load(deck);
            Assert.Equal((true, 0), (hands.Solve(), hands.Game.Misses));
        }
        // With a minimum window that no attempt reaches, the generator returns null instead of a
        // poorer board.
        Assert.Null(Safe.Generate(2, 1, false, 400, spec with { MinWin = 500 }));
    });

    static Run Started(Deck deck)
    {
        var run = Safe.NewRun(deck, false);
        // Time before the first tap must not move the needle, which the zero angle below proves.
        Safe.Advance(run, 1);
        Assert.Equal((TapKind.Start, 0), (Safe.Tap(run).Kind, run.Th));
        return run;
    }

    static void Wait(Run run, double seconds)
    {
        for (int step = 0; step < 100; step++)
            Safe.Advance(run, seconds / 100);
    }
}
