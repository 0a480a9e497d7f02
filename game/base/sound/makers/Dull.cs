namespace Velmora.Base;

/// <summary>Two one-pole low-passes in a row.</summary>
public sealed class Dull(float hz, int rate = Synth.Rate)
{
    readonly Low first = new(hz, rate), second = new(hz, rate);

    public float Run(float x) => second.Run(first.Run(x));
}
