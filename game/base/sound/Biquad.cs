namespace Velmora.Base;

/// <summary>One second-order filter section. It may be tuned again while it runs.</summary>
public struct Biquad
{
    float b0, b1, b2, a1, a2, x1, x2, y1, y2;

    public void Lowpass(float f, float q)
    {
        var (_, cos, scale) = Tune(f, q);
        (b0, b1, b2) = ((1 - cos) / 2 * scale, (1 - cos) * scale, (1 - cos) / 2 * scale);
    }

    /// <summary>Its peak is as loud as what goes in.</summary>
    public void Bandpass(float f, float q)
    {
        var (alpha, _, scale) = Tune(f, MathF.Max(q, 0.05f));
        (b0, b1, b2) = (alpha * scale, 0, -alpha * scale);
    }

    public float Run(float x)
    {
        float y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        (x2, x1, y2, y1) = (x1, x, y1, y);
        return y;
    }

    (float alpha, float cos, float scale) Tune(float f, float q)
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * Math.Clamp(f, 10, 0.45f * Synth20.Rate) / Synth20.Rate);
        float alpha = sin / (2 * q);
        float scale = 1 / (1 + alpha);
        (a1, a2) = (-2 * cos * scale, (1 - alpha) * scale);
        return (alpha, cos, scale);
    }
}
