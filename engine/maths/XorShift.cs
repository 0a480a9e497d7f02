namespace Engine;

/// <summary>xorshift32: the same throws from the same seed, everywhere and for ever, for boards and pictures that code makes.</summary>
public class XorShift(uint seed)
{
    uint s = Math.Max(seed, 1);

    /// <summary>From 0 up to, but without, 1.</summary>
    public double Next()
    {
        s ^= s << 13;
        s ^= s >> 17;
        s ^= s << 5;
        return s / 4294967296.0;
    }

    public float Between(float min, float max) => min + (max - min) * (float)Next();

    /// <summary>From 0 up to, but without, count.</summary>
    public int Below(int count) => (int)(Next() * count);

    /// <summary>Fisher and Yates, from the last place down.</summary>
    public T[] Shuffled<T>(IEnumerable<T> things)
    {
        T[] order = [.. things];
        for (int i = order.Length - 1; i > 0; i--)
        {
            int j = Below(i + 1);
            (order[i], order[j]) = (order[j], order[i]);
        }
        return order;
    }
}
