using System.Globalization;

namespace Velmora.MiniGames;

/// <summary>Random numbers that are always the same for the same key parts: Mulberry32, seeded by FNV-1a.</summary>
public sealed class Mulberry
{
    uint state;

    public Mulberry(params object[] parts)
    {
        uint hash = 0x811C9DC5;
        foreach (char unit in string.Join('|', parts.Select(part => Convert.ToString(part, CultureInfo.InvariantCulture))))
            hash = (hash ^ unit) * 16777619;
        state = Math.Max(hash, 1);
    }

    /// <summary>Starts from this very state, unhashed.</summary>
    public static Mulberry From(uint state) => new() { state = state };

    /// <summary>From 0 up to, but without, 1.</summary>
    public double Next()
    {
        state += 0x6D2B79F5;
        uint t = (state ^ (state >> 15)) * (state | 1);
        t ^= t + (t ^ (t >> 7)) * (t | 61);
        return (t ^ (t >> 14)) / 4294967296.0;
    }

    /// <summary>From 0 up to, but without, n.</summary>
    public int Below(int n) => (int)(Next() * n);

    /// <summary>In place, from the last element down.</summary>
    public List<T> Shuffle<T>(List<T> list)
    {
        for (int i = list.Count - 1; i > 0; i--)
        {
            int j = Below(i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
        return list;
    }
}
