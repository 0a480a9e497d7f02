namespace Velmora.Base;

/// <summary>The running angle of a tone whose pitch may change; it starts at 0.</summary>
public sealed class Oscillator(int rate = Synth.Rate)
{
    public double Angle { get; private set; }

    /// <summary>Moves on by one sample and gives the sine there.</summary>
    public float Step(float hz) => (float)Math.Sin(Angle += Math.Tau * hz / rate);

    /// <summary>The sine of a partial at that multiple of the tone.</summary>
    public float Sin(float multiple) => (float)Math.Sin(Angle * multiple);
}
