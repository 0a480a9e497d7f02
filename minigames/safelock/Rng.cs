namespace Velmora.MiniGames.SafeLock;

/// <summary>Random numbers from any real seed, which is cut to 32 bits as a script would cut it.</summary>
public sealed class Rng(double seed) : XorShift(ToUint32(seed))
{
    const double Values = 4294967296.0;

    public static uint ToUint32(double x) => double.IsFinite(x) ? unchecked((uint)(long)(x % Values)) : 0;

    public int Between((int From, int To) range) => range.From + Below(range.To - range.From + 1);

    public double U((double From, double To) range) => (range.To - range.From) * Next() + range.From;
}
