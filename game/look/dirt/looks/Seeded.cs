namespace Velmora.Look;

public static class Seeded
{
    /// <summary>Dice that always fall the same way for a seed. Their values lie above 0 and can, very rarely, be exactly 1.</summary>
    public static Func<float> Rng(double seed) => new Dice(seed).Throw;

    public sealed class Dice
    {
        public Dice(double seed)
        {
            double spread = seed * 2654435761;
            State = double.IsPositiveInfinity(spread) ? 1 : Math.Max((uint)(long)spread, 1);
        }

        /// <summary>All later throws follow from it.</summary>
        public uint State { get; set; }

        public float Throw()
        {
            uint state = State;
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            State = state;
            return (float)(state / 4294967296.0);
        }
    }
}
