/*
 * Sets up a SolderGame for a board or a custom puzzle, feeds it finger events at joint positions
 * and steps its clock, so tests can read the game, its messages and its hand directly.
 */
using Velmora.MiniGames.Solder;

namespace MiniGameTests.Solder;

/// <summary>A solder game without a screen, played by presses, moves and releases.</summary>
sealed class Solderer
{
    public readonly SolderGame Game = new();
    public readonly List<string> Messages = [];

    public Solderer(int board, string? lesson = null, int job = 7)
    {
        (MiniGames.Board, MiniGames.Tier, MiniGames.RuleLesson) = (board, -1, lesson);
        Game.Flash = (text, soft) => Messages.Add(soft ? text : $"refused: {text}");
        Game.Start(job, 0);
    }

    public Vector2 this[int joint] => Game.Data.pts[joint];

    public static Solderer OnCustom(float[]? pts, int[]? edges)
    {
        // Stored first, because the constructor starts the game at once.
        CustomPuzzle.Store("solder", new Puzzle { pts = pts, edges = edges });
        return new Solderer(0, job: 1001);
    }

    /// <summary>Presses the first joint, runs through the others and keeps the finger down.</summary>
    public void Trace(params IEnumerable<int> joints)
    {
        Game.Down(this[joints.First()]);
        foreach (int joint in joints.Skip(1))
            Game.Move(this[joint]);
    }

    public void Wait(double seconds)
    {
        for (int frame = 0; frame < Math.Round(seconds * 60); frame++)
            Game.Tick(1f / 60, 0);
    }

    public (Pt Point, float Press, float Alpha)? Hand()
    {
        using var ctx = new VCanvas(new MiniFonts());
        // Cleared so that a hand left by an earlier draw is not returned; null then means that
        // this draw showed none.
        MiniGame.TutHand = null;
        Game.Draw(ctx, 0);
        return MiniGame.TutHand;
    }
}
