namespace Velmora.MiniGames.SafeLock;

/// <summary>One play of a deck. Only <see cref="Safe"/> changes it.</summary>
public sealed class Run(Deck b)
{
    public readonly Deck B = b;

    /// <summary>The needle's angle and speed, and the speed at which the marks drift.</summary>
    public double Th, W, V;

    /// <summary>The seconds played, and those at which the present target was placed.</summary>
    public double T, SpawnT;

    /// <summary>1 is clockwise, -1 the other way.</summary>
    public int Dir = 1;

    /// <summary>The present target's place in the deck.</summary>
    public int K;

    public int Hits, Misses;
    public List<Mark> Marks = [];
    public List<double> Reds = [];

    /// <summary>The needle stands until the first tap.</summary>
    public bool Waiting;

    /// <summary>The needle sweeps before the first tap, until one that isn't late.</summary>
    public bool Practice;

    public bool Over, Won;

    /// <summary>After a miss, taps count for nothing until the needle has passed the mark.</summary>
    public bool Dim;

    /// <summary>The needle has just left the mark: a tap is late, and no miss.</summary>
    public bool JustPast;

    /// <summary>The last miss.</summary>
    public string? Miss;
    public double MissMs;

    /// <summary>How many milliseconds early each hit was.</summary>
    public readonly List<double> Offsets = [];
}
