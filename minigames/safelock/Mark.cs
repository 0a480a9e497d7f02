namespace Velmora.MiniGames.SafeLock;

/// <summary>A gold mark on the dial, at angle A.</summary>
public sealed class Mark(double a)
{
    public double A = a;
    public bool Hit;

    /// <summary>The needle has gone over it at least once.</summary>
    public bool Passed;
}
