namespace Velmora.Look;

/// <summary>The dice of the look's pictures: the same throws from the same seed, everywhere and for ever.</summary>
public sealed class XorShift(uint seed)
{
    uint s = Math.Max(seed, 1);

    /// <summary>From 0 to just under 1.</summary>
    public double Next()
    {
        s ^= s << 13;
        s ^= s >> 17;
        s ^= s << 5;
        return s / 4294967296.0;
    }

    public float Between(float min, float max) => min + (max - min) * (float)Next();
}
