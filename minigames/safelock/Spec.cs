namespace Velmora.MiniGames.SafeLock;

/// <summary>What the generator makes for one tier. Each pair is a range, both ends included.</summary>
/// <param name="Lead">The seconds that the needle takes to a new mark.</param>
/// <param name="MinWin">The shortest window that is accepted, in milliseconds.</param>
public sealed record Spec(
    string Vi, string Color, (int From, int To) Hits, (double From, double To) Speed, double Ramp, (double From, double To) Lead,
    double MinWin)
{
    public double Half { get; init; } = Safe.HALF;

    /// <summary>The chance that a target has red marks, and how many it then has. No tier has them, nor what follows.</summary>
    public double RedP { get; init; }

    public (int From, int To) Red { get; init; }

    /// <summary>The chance that a target after the first drifts, and its degrees a second.</summary>
    public double Move { get; init; }

    public (double From, double To) Drift { get; init; }

    /// <summary>The chance that a target after the first is a double, and the seconds between its marks.</summary>
    public double Dbl { get; init; }

    public (double From, double To) PairDt { get; init; }
}
