/*
 * Run moves the kept output a fixed share of the way to the input, so each signal needs its own
 * instance.
 */
namespace Velmora.Base;

/// <summary>A one-pole low-pass.</summary>
public sealed class Low(float hz, int rate = Synth.Rate)
{
    float a = Share(hz, rate);
    float y;

    public void Set(float cutOff) => a = Share(cutOff, rate);

    public float Run(float x) => y += a * (x - y);

    static float Share(float hz, int rate) => 1 - MathF.Exp(-MathF.Tau * hz / rate);
}
