/*
 * Steps a counter and scrambles its bits, so equal seeds and equal calls give equal noise; U, N,
 * Between and Below each take one step.
 */
namespace Velmora.Base;

/// <summary>A seeded stream of noise.</summary>
public sealed class Hiss(int seed)
{
    ulong state = (ulong)seed;

    /// <summary>From 0 up to 1.</summary>
    public float U()
    {
        ulong bits = state += 0x9E3779B97F4A7C15;
        bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
        // The top 24 bits fit a float exactly, so the largest result is 16777215/16777216, never
        // 1.
        return (int)(bits >> 40) / (float)(1 << 24);
    }

    /// <summary>From -1 up to 1.</summary>
    public float N() => 2 * U() - 1;

    public float Between(float min, float max) => min + (max - min) * U();

    public int Below(int count) => (int)(U() * count);

    public void SkipNoise(int count)
    {
        for (int i = 0; i < count; i++)
            U();
    }
}
