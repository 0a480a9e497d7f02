namespace Velmora.Look;

public static class Seeded
{
    /// <summary>Dice that always fall the same way for a seed. Their values lie above 0 and can, very rarely, be exactly 1.</summary>
    public static Func<float> Rng(double seed)
    {
        double spread = seed * 2654435761;
        uint state = double.IsPositiveInfinity(spread) ? 1 : Math.Max((uint)(long)spread, 1);
        return () =>
        {
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            return (float)(state / 4294967296.0);
        };
    }
}
