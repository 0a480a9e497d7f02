/*
 * Times one opening of the solder puzzle and then its frame with nearly the whole solution drawn.
 * The opening is taken by a single stopwatch reading, since the board table is read only once; the
 * frame goes through Time on the same session.
 */
using System.Diagnostics;
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Solder;

namespace Bench;

/// <summary>The solder puzzle with its shell, on the board with the most passes, all but the last of them laid.</summary>
sealed class SolderBudget : Bench.Budget
{
    public override IEnumerable<Bench.Row> Measure()
    {
        Cost cost = default;
        double opening = 0;
        Rig.Run(() =>
        {
            // Started before BOARDS is touched, so that reading the table counts.
            var watch = Stopwatch.StartNew();
            // Boards are numbered from 1, so index 4 becomes board 5.
            MiniGames.Board = SolderGame.BOARDS.Index().MaxBy(board => board.Item.sol.Length).Index + 1;
            var game = new SolderGame();
            var session = new MiniSession(game, 7, 7, 0, () => "Fix it");
            opening = watch.Elapsed.TotalMilliseconds;
            var order = game.Bot().order;
            game.Down(order[0]);
            // Leaving out the last point keeps the puzzle unfinished.
            order[..^1].ForEach(game.Move);

            using var frames = new PuzzleFrame();
            cost = Time(() => frames.Draw(session));
        });
        yield return new("a frame of the solder puzzle", 4, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true);
        yield return new("opening the solder puzzle, its table read", 100, opening);
    }
}
