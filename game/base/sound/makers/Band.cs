namespace Velmora.Base;

/// <summary>A two-pole band-pass with a gain of 1 at its centre.</summary>
public sealed class Band
{
    readonly int rate;
    float b0, a1, a2, x1, x2, y1, y2;

    public Band(float f, float q, int rate = Synth.Rate)
    {
        this.rate = rate;
        Set(f, q);
    }

    /// <summary>Moves it while it runs.</summary>
    public void Set(float f, float q)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * f / rate);
        float alpha = sin / (2 * q);
        (b0, a1, a2) = (alpha / (1 + alpha), -2 * cos / (1 + alpha), (1 - alpha) / (1 + alpha));
    }

    public float Run(float x)
    {
        float y = b0 * (x - x2) - a1 * y1 - a2 * y2;
        (x2, x1, y2, y1) = (x1, x, y1, y);
        return y;
    }
}
