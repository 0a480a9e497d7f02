using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Bench;

/// <summary>A frame of the tape puzzle with its shell, on a board of nine pieces of which one is held.</summary>
sealed class TapeBudget : Bench.Budget
{
    public override IEnumerable<Bench.Row> Measure()
    {
        Cost cost = default;
        Rig.Run(() =>
        {
            var game = new TapeGame();
            var session = new MiniSession(game, 7, 7, 0, () => "Fix it");
            game.StartBoard(120, teach: false);
            game.Down(game.Bot()[0].press);
            game.Move(game.Bot()[0].drop);

            using var frames = new PuzzleFrame();
            cost = Time(() => frames.Draw(session));
        });
        yield return new("a frame of the tape puzzle", 4, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true);
    }
}
