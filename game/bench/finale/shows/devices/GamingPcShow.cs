namespace Velmora.Bench;

/// <summary>A beep, the fans run up, and a rainbow goes round the lights.</summary>
public sealed class GamingPcShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        Synth20.Tone(1000, 0.18f, "square", 0.03f);
        Synth20.Noise(2.2f, 300, 0.5f, 0.05f, at: 0.2f, to: 900, attack: 0.6f);
        await ShowLights(3, (t, i, own) => AsBrightAs(own, Hsl(0.45f * t + 0.09f * i, 0.8f, 0.6f)));
        Synth20.Tune(0.14f, "triangle", 0.05f, 2, 0, (64, 1), (71, 1), (76, 1), (83, 3));
    }
}
