namespace Velmora.MiniGames.LaserMirror;

/// <summary>What a search through a board's layouts has found.</summary>
public sealed class Solved
{
    /// <summary>The first winning layouts; <see cref="WinCount"/> counts the others too.</summary>
    public readonly List<List<Spot>> Wins = [];

    public int WinCount, Nodes, Leaves;

    /// <summary>Branches that ended on a red chip.</summary>
    public int RedTraps;

    /// <summary>Leaves with every lens lit but one.</summary>
    public int Near;

    /// <summary>The search ran to its end.</summary>
    public bool Complete;

    /// <summary>It has found as many wins as were asked for.</summary>
    public bool Stopped;

    /// <summary>The fewest tray pieces among the kept layouts.</summary>
    public int Fewest => Wins.Count == 0 ? 0 : Wins.Min(Laser.TrayUsed);
}
