namespace Velmora.MiniGames;

/// <summary>
/// A linear gradient, or a radial one between two circles. It is read at the moment of a fill or stroke, in the coordinates then
/// in force; so one kept gradient can be moved (<see cref="Along"/>, <see cref="Between"/>) and used for many shapes of a frame.
/// </summary>
public sealed class Gradient
{
    // Gradients that are kept are aimed anew for each shape.
    [Lasts(As.Scratch)] public bool Radial;
    [Lasts(As.Scratch)] public float X0, Y0, R0, X1, Y1, R1;
    public readonly List<float> Offs = new(4);
    public readonly List<Colour> Cols = new(4);

    public static Gradient Linear(float x0, float y0, float x1, float y1) => new Gradient().Along(x0, y0, x1, y1);

    public static Gradient RadialG(float x0, float y0, float r0, float x1, float y1, float r1) =>
        new Gradient().Between(x0, y0, r0, x1, y1, r1);

    /// <summary>Makes it linear from one point to another. The stops stay.</summary>
    public Gradient Along(float x0, float y0, float x1, float y1)
    {
        Between(x0, y0, 0, x1, y1, 0);
        Radial = false;
        return this;
    }

    /// <summary>Makes it radial between two circles. The stops stay.</summary>
    public Gradient Between(float x0, float y0, float r0, float x1, float y1, float r1)
    {
        Radial = true;
        (X0, Y0, R0) = (x0, y0, r0);
        (X1, Y1, R1) = (x1, y1, r1);
        return this;
    }

    /// <summary>Adds a stop. Give them in rising order: they are never sorted.</summary>
    public Gradient Stop(float offset, Colour colour)
    {
        Offs.Add(offset);
        Cols.Add(colour);
        return this;
    }

    public Gradient Stop(float offset, string css) => Stop(offset, Css.C(css));

    public Gradient ClearStops()
    {
        Offs.Clear();
        Cols.Clear();
        return this;
    }

    public Colour At(float t)
    {
        if (Offs.Count == 0)
            return default;
        for (int i = 0; i < Offs.Count; i++)
        {
            // Of two stops at one offset, the later holds there.
            if (t > Offs[i] || (t == Offs[i] && i + 1 < Offs.Count && Offs[i + 1] == t))
                continue;
            if (i == 0)
                return Cols[0];
            float span = Offs[i] - Offs[i - 1];
            return span <= 1e-6f ? Cols[i] : Colour.Lerp(Cols[i - 1], Cols[i], (t - Offs[i - 1]) / span);
        }
        return Cols[^1];
    }

    /// <summary>Of the stops alone: gradients that differ only in place share a ramp.</summary>
    public ulong Hash()
    {
        ulong hash = 0x14650fb0739d0383;
        for (int i = 0; i < Offs.Count; i++)
        {
            var colour = Cols[i];
            foreach (float value in (ReadOnlySpan<float>)[Offs[i], colour.R, colour.G, colour.B, colour.A])
                hash = unchecked((hash ^ (uint)(int)MathF.Round(value * 4096)) * 0x100000001b3);
        }
        return hash;
    }
}
