namespace Velmora.MiniGames;

/// <summary>The random numbers behind generated boards. The web games use the same, so a seed gives the same board in both.</summary>
public sealed class Seeded(long seed)
{
    uint _s = (uint)seed == 0 ? 1 : unchecked((uint)seed * 2654435761);

    /// <summary>From 0 up to, but without, 1.</summary>
    public double Next()
    {
        _s ^= _s << 13;
        _s ^= _s >> 17;
        _s ^= _s << 5;
        return _s / 4294967296.0;
    }
}
