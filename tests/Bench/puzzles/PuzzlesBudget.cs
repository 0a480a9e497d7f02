/*
 * Times the opening and a steady frame of each listed puzzle, and the building of the last maze
 * layout. For each entry the board is set first, then sessions are opened on it and drawn through
 * one shared PuzzleFrame. The frame is timed only after the game's own solver has played the
 * listed number of touches and the board has had time to settle.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.CurrentMaze;

namespace Bench;

/// <summary>Puzzles with their shell, each on its heaviest board: opening it, and a frame after so many of the solver's touches.</summary>
sealed class PuzzlesBudget : Bench.Budget
{
    static readonly (string Key, int Board, int Touches)[] Heaviest =
    [
        ("battery", 150, 15),
        ("currentmaze", 150, 16),
        ("laser", 132, 7),
        ("lightboard", 150, 7),
        ("manifold", 115, 8),
        ("paste", 0, 0),
        ("plugmatch", 150, 13),
        ("pullcord", 10, 0),
        ("rewire", 330, 11),
        ("safelock", 150, 9),
        ("simon", 150, 20),
        ("slidecircuit", 150, 22),
        ("traces", 159, 5),
        ("untangle", 159, 0),
    ];

    public override IEnumerable<Bench.Row> Measure() =>
        Heaviest.SelectMany(each => Measure(each.Key, each.Board, each.Touches)).Append(MazeLayout());

    /// <summary>Only a board's first opening pays for it, so the repeated openings don't show it.</summary>
    static Bench.Row MazeLayout()
    {
        var cost = Time(() => _ = new Layout(CurrentMazeGame.BOARDS[^1]), callsInARound: 5);
        return new("laying out a maze at its first opening", 50, cost.Milliseconds);
    }

    static Bench.Row[] Measure(string key, int board, int touches)
    {
        (Cost frame, Cost opening) = (default, default);
        Rig.Run(() =>
        {
            MiniGames.Board = board;
            using var frames = new PuzzleFrame();
            // Each call makes a new session and draws its first frame, so the figure covers both.
            opening = Time(() => frames.Draw(Open()));

            var session = Open();
            // The loop's step is a tick of 0.05 s, not a count: touch moves on only in the body,
            // so waiting for the solver uses up game time but no touches.
            for (int touch = 0; touch < touches; session.Game.Tick(0.05f, 0))
            {
                if (session.Game.NextStroke() is not { } stroke)
                {
                    // A won board offers no more strokes, so its passes count as touches and the
                    // loop still ends.
                    touch += session.Won ? 1 : 0;
                    continue;
                }
                session.Game.Down(stroke[0]);
                // The moves run through the whole stroke, its first point included, before the
                // release at the last.
                stroke.ToList().ForEach(session.Game.Move);
                session.Game.Up(stroke[^1]);
                touch++;
            }
            // 300 ticks of 0.05 s give the board 15 seconds of game time to come to rest.
            for (int wait = 0; wait < 300; wait++)
                session.Game.Tick(0.05f, 0);
            frame = Time(() => frames.Draw(session));

            MiniSession Open() => new(MiniGames.Kinds[key].Make(), 7, 7, 0, () => "Fix it");
        });
        return
        [
            new($"opening the {key} puzzle", 100, opening.Milliseconds),
            new($"a frame of the {key} puzzle", 4, frame.Milliseconds, Bytes: frame.Bytes, MustNotAllocate: true),
        ];
    }
}
