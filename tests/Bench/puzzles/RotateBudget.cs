/*
 * Times restarting the rotate puzzle and drawing it when it is almost solved. One session serves
 * both: Begin restarts it for each opening, then the solver's presses bring it to its last
 * unsolved tile before the frame is timed.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Rotate;

namespace Bench;

/// <summary>The rotate puzzle with its shell, on its fullest board: opening it, and a frame with all but one lamp lit.</summary>
sealed class RotateBudget : Bench.Budget
{
    public override IEnumerable<Bench.Row> Measure()
    {
        (Cost frame, Cost opening) = (default, default);
        Rig.Run(() =>
        {
            // The fullest board is the one whose text has the most letters and digits; the first
            // wins a tie.
            MiniGames.Board = RotateGame.TierBoards(Tiers.MAX).MaxBy(b => RotateGame.BoardOf(b).T.Count(char.IsLetterOrDigit));
            var game = new RotateGame();
            var session = new MiniSession(game, 7, 7, 0, () => "Fix it");
            using var frames = new PuzzleFrame();
            opening = Time(() =>
            {
                session.Begin();
                frames.Draw(session);
            });

            // Presses until only one tile still needs taps, so the puzzle stays unsolved while it
            // is drawn.
            while (game.Bot().Count(tile => tile.taps > 0) > 1)
                game.Down(game.NextTouch()!.Value.Press);
            game.Tick(2, 0);
            frame = Time(() => frames.Draw(session));
        });
        yield return new("a frame of the rotate puzzle", 4, frame.Milliseconds, Bytes: frame.Bytes, MustNotAllocate: true);
        yield return new("starting the rotate puzzle", 100, opening.Milliseconds);
    }
}
