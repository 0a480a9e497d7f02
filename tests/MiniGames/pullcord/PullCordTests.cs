/*
 * Exercises the cord-pulling puzzle, from its board table up to whole runs. Tests about rules
 * drive a PullCordGame through Hands, which sends the touches, passes the time and keeps what the
 * game says. One test opens the real view instead, and one updates a MiniSession by hand. Each
 * body runs inside Rig.Run. The teaching tests rely on the job Tiers.TEACH, where a lesson run
 * plays by itself until a press takes over.
 */
using Velmora.MiniGames.PullCord;
using static Velmora.MiniGames.PullCord.PullCordGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.PullCord;

public class PullCordTests : PuzzleTrials<PullCordGame>
{
    protected override int BoardCount => BoardTotal;

    protected override int[] Samples => [1, 3, 10];

    [Fact]
    public void EveryRowOfTheTableIsWhatItsNumbersMake() => Rig.Run(() =>
    {
        // Range(11, 140) covers boards 11 to 150, so a change to how levels are computed shows up
        // here as a row that differs from MORE.
        Assert.Equal(MORE, Enumerable.Range(11, 140).Select(board => Row.Of(BoardLevel(board))));
        var first = BoardLevel(0);
        Assert.Equal((2660, 136, 23, 13, 351, 4),
            (first.Len, first.PortX, first.Obs.Count, first.Traces.Count, first.Wire, BoardLevel(3).Attempt));
        Assert.Equal(BoardLevel(11).Fingerprint(), Generate(0, -14).Fingerprint());
        // Board 11 calls itself number 1 in its note, and the first tier ends between boards 38
        // and 39.
        Assert.Equal(("màn 1 · 21 vật cản · 0 chạy · dây 334 mm", 0, 1, 30),
            (NoteOf(11), TierOfBoard(38), TierOfBoard(39), BoardsOfTier(9).Length));
    });

    [Fact]
    public void TheDemoTakesTheSafestWayAtFiveTimesTheSpeed() => Rig.Run(() =>
    {
        var game = new Hands<PullCordGame>(1).Game;
        var plan = game.Solve()!;
        Assert.Equal((744, 12, 280), (plan.Steps, plan.Clear, Math.Round(plan.WireMm)));
        // 744 steps at 60 a second take 12.4 s, and a fifth of that is 2.48 s.
        Assert.Equal(2.48f, game.DemoStart(), 0.001f);
        game.Start(1, 0);
        Assert.True(game.PlaySolution());
    });

    [Theory]
    [InlineData(20)]
    [InlineData(144)]
    public void ItRunsAtTheSameSpeedAndIsWonAtAnyFrameRate(int rate) => Rig.Run(() =>
    {
        foreach (int board in (int[])[1, 4, 7, 10])
        {
            var hands = new Hands<PullCordGame>(board);
            Assert.True(hands.Solve(rate), $"board {board} isn't won");
            // The run's own clock has to agree with the computed arrival time. The tolerance of
            // 0.06 s is a little more than one frame at the slowest rate, 1/20 s.
            Assert.Equal(BoardLevel(board).ArriveTime(BoardLevel(board).Goal), hands.Game.State.Rt, 0.06);
        }
    });

    /// <summary>In such a frame the view gives the game only a part of the time.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void TheAutomaticPlayerWinsInVerySlowFrames(int board) => Rig.Run(() =>
    {
        // Ten frames a second. The step has to be set before the view opens and the player starts.
        Clock.FixedStep = 0.1f;
        MiniGames.Open(new MiniGameRequest { Game = "pullcord", Job = 7, Board = board });
        var view = MiniGameView.Current!;
        var player = AutoPlayer.Play(view);
        Rig.Until(() => !player.MoveNext(), seconds: 40);
        Assert.True(view.Session.Won);
    });

    /// <summary>The board stays, and the next attempt waits at its start with a whole cord.</summary>
    [Theory]
    [InlineData(null, 14, 999, null)]
    [InlineData(null, 14.01, 999, "Missed the port")]
    [InlineData(null, 0, 20, "Out of cord")]
    [InlineData(Ob.Kind.Part, 0, 999, "Hit a part")]
    [InlineData(Ob.Kind.Live, 0, 999, "Short circuit")]
    [InlineData(Ob.Kind.Fan, 0, 999, "Hit a part")]
    public void AMistakeEndsTheAttempt(Ob.Kind? obstacle, double beside, int wire, string? why) => Rig.Run(() =>
    {
        var hands = new Hands<PullCordGame>(1);
        // The plug starts at 180 and the tap doesn't shift it, so "beside" is exactly how far it
        // misses the port: 14 still goes in and 14.01 doesn't. The obstacle is centred on the same
        // column, and a cord of 20 can't cover a length of 400.
        var level = new Level { N = 1, Len = 400, PortX = 180 + beside, Wire = wire };
        if (obstacle is { } kind)
            level.Obs.Add(new(kind, 200) { X = 180, Rx = 46, Wd = 60 });
        hands.Game.StartLevel(level);
        hands.Tap(new(195, 400));
        hands.Wait(6);
        Assert.Equal(why == null ? [] : [$"soft: {why}"], hands.Said);
        var run = hands.Game.State;
        Assert.Equal(why == null ? (Phase.Done, true) : (Phase.Ready, false), (run.Phase, hands.Game.Won));
        Assert.True(why == null || run is { HeadS: 0, Used: 0 });
    });

    /// <summary>It wins nothing, so that nobody takes the puzzle for solved.</summary>
    [Fact]
    public void TheDemonstrationBeginsAnewOnceItsPlugIsIn() => Rig.Run(() =>
    {
        var hands = new Hands<PullCordGame>(job: Tiers.TEACH);
        List<Phase> phases = [];
        // 600 frames are 10 s, which must hold two whole rounds, since the slice of six phases
        // below throws if fewer were seen.
        for (int frame = 0; frame < 600; frame++)
        {
            hands.Wait(1 / 60.0);
            // Notes a phase only when it differs from the last one, and the pattern also lets the
            // first one into the empty list.
            if (phases is not [.., var last] || last != hands.Game.lesson!.Phase)
                phases.Add(hands.Game.lesson!.Phase);
        }
        Assert.Equal([Phase.Ready, Phase.Run, Phase.Plug, Phase.Ready, Phase.Run, Phase.Plug], phases[..6]);
        Assert.DoesNotContain(Phase.Flow, phases);
    });

    /// <summary>Only a finger that has lifted since the crash can start again.</summary>
    [Theory]
    [InlineData(true, true, Phase.Run)]
    [InlineData(true, false, Phase.Ready)]
    [InlineData(false, true, Phase.Ready)]
    public void APressSoonAfterACrashStartsTheNextRunIfItIsStillHeld(bool again, bool held, Phase then) => Rig.Run(() =>
    {
        var hands = new Hands<PullCordGame>(job: Tiers.TEACH);
        var game = hands.Game;
        game.Down(new(195, 400));
        for (int frame = 0; game.State.Phase != Phase.Fail; frame++)
            hands.Wait(1 / 60.0);
        // The second press comes 0.3 s after the crash, while the game is still in its pause. The
        // later 0.7 s outlasts that pause, so the phase then shows whether the press was
        // remembered.
        hands.Wait(0.3);
        if (again)
        {
            game.Up(new(195, 400));
            game.Down(new(100, 500));
        }
        if (!held)
            game.Up(new(100, 500));
        hands.Wait(0.7);
        // The lesson is gone only if the held press really began a run of the player's own.
        Assert.Equal((then, then == Phase.Run), (game.State.Phase, game.lesson == null));
        // Steering is relative to where the finger went down, x = 100. Moving 37.4 to the right
        // shifts the target by 54, from 180 to 234, but only during a run.
        game.Move(new(100 + 0.935f * 40, 500));
        Assert.Equal(then == Phase.Run ? 234 : 180, Math.Round(game.State.TargetX));
    });

    [Fact]
    public void TheFingerSteersFromWhereverItIsAndAPauseStopsThePlug() => Rig.Run(() =>
    {
        var hands = new Hands<PullCordGame>(job: Tiers.TEACH);
        var session = new MiniSession(hands.Game, 3, 3, 0, () => "");
        hands.Wait(1);
        // The hand shows until the player's first touch, and is null after the drag.
        Assert.NotNull(hands.Hand);
        hands.Drag(new(20, 300), new(20 + 0.935f * 40, 500));
        hands.Wait(1);
        Assert.Equal((234, null), (Math.Round(hands.Game.State.HeadX), hands.Hand));

        string? before = hands.Game.BoardStatus;
        MiniGames.Paused = true;
        // The session gets 0.05 s to pass on. An unchanged status shows that the pause kept that
        // time from the plug.
        session.Update(0.05f, 0.05f, 0);
        Assert.Equal(before, hands.Game.BoardStatus);
    });
}
