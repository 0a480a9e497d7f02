namespace Velmora.MiniGames;

/// <summary>The random numbers behind generated boards: xorshift32. Each generator seeds it in a way of its own.</summary>
public class Xorshift(uint seed)
{
    uint _s = Math.Max(seed, 1);

    /// <summary>From 0 up to, but without, 1.</summary>
    public double Next()
    {
        _s ^= _s << 13;
        _s ^= _s >> 17;
        _s ^= _s << 5;
        return _s / 4294967296.0;
    }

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
