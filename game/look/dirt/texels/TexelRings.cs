using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>Grows values outwards from the texels that have one, so that filtering at an island's edge finds its own kind.</summary>
static class TexelRings
{
    static readonly (int X, int Y)[] Around = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, 1), (1, -1), (-1, -1)];

    /// <summary>Right, left, below, above.</summary>
    public static ReadOnlySpan<(int X, int Y)> Four => Around.AsSpan(0, 4);

    public static ReadOnlySpan<(int X, int Y)> Eight => Around;

    /// <summary>-1 outside the layer.</summary>
    public static int Beside(int texel, (int X, int Y) step, int size)
    {
        var (y, x) = Math.DivRem(texel, size);
        return (uint)(x + step.X) < (uint)size && (uint)(y + step.Y) < (uint)size ? texel + step.X + step.Y * size : -1;
    }

    /// <summary>In each round, every open texel beside filled ones takes their mean and is filled from then on.</summary>
    /// <param name="values">So many floats a texel.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Grow(
        Span<float> values, bool[] filled, int size, IEnumerable<Rect> within, ReadOnlySpan<(int X, int Y)> steps, int rounds)
    {
        int channels = values.Length / filled.Length;
        bool[] open = new bool[filled.Length];
        // Large enough at once: a list that grows leaves all its smaller selves behind.
        List<int> ring = new(filled.AsSpan().Count(true)), next = [];
        foreach (var box in within.Select(rect => TexelMath.BoxOf(rect, size)))
        {
            for (int y = box.YMin; y < box.YMax; y++)
                Array.Fill(open, true, box.X + y * size, box.Width);
        }
        for (int texel = 0; texel < filled.Length; texel++)
        {
            open[texel] &= !filled[texel];
            if (filled[texel])
                ring.Add(texel);
        }

        for (int round = 0; round < rounds && ring.Count > 0; round++)
        {
            next.Clear();
            foreach (int texel in ring)
            {
                foreach (var step in steps)
                {
                    if (Beside(texel, step, size) is >= 0 and var other && open[other])
                    {
                        open[other] = false;
                        next.Add(other);
                    }
                }
            }
            foreach (int texel in next)
                TakeMean(values, channels, filled, size, texel, steps);
            foreach (int texel in next)
                filled[texel] = true;
            (ring, next) = (next, ring);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void TakeMean(Span<float> values, int channels, bool[] filled, int size, int texel, ReadOnlySpan<(int X, int Y)> steps)
    {
        var mean = values.Slice(texel * channels, channels);
        mean.Clear();
        int count = 0;
        foreach (var step in steps)
        {
            int other = Beside(texel, step, size);
            if (other < 0 || !filled[other])
                continue;
            count++;
            for (int channel = 0; channel < channels; channel++)
                mean[channel] += values[other * channels + channel];
        }
        foreach (ref float value in mean)
            value /= count;
    }
}
