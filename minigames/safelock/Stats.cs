namespace Velmora.MiniGames.SafeLock;

/// <summary>How hard a board is.</summary>
public sealed record Stats
{
    /// <summary>The shortest time in which a tap counts, in milliseconds.</summary>
    public double MinWindow { get; init; }

    /// <summary>The fewest seconds between a target's appearing and its window's opening.</summary>
    public double MinLead { get; init; }

    /// <summary>The fewest milliseconds between the marks of a double; 0 without doubles.</summary>
    public double MinPairGap { get; init; }

    public double MaxSpeed { get; init; }

    /// <summary>The seconds of a perfect run.</summary>
    public double IdealTime { get; init; }

    public bool IdealWins { get; init; }

    public int Reds { get; init; }

    public int Moving { get; init; }

    public int Pairs { get; init; }

    /// <summary>The generator's attempt that made the board.</summary>
    public int Attempt { get; init; }

    /// <summary>Of a hundred players whose taps spread by 35 ms, those who win without a miss; -1 when not rated.</summary>
    public int P35 { get; init; } = -1;

    public int P50 { get; init; } = -1;
}
