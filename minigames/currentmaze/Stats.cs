namespace Velmora.MiniGames.CurrentMaze;

/// <summary>What makes a board and its solution hard.</summary>
public sealed record Stats
{
    public int Moves, Cells;

    /// <summary>The swipes that start on a junction, and the wrong ways that are open at all swipes together.</summary>
    public int Forks, Traps;

    /// <summary>How far the tracks lead away from the solution: anywhere, and within two cells of the exit.</summary>
    public int Dead, Lure;

    public int Loops;

    /// <summary>The steps of the solution that there is a way round.</summary>
    public int Alt;

    /// <summary>The swipes that the capacitor costs, and those of the way without it.</summary>
    public int Extra, Direct;
}
