namespace Velmora.Bench;

/// <summary>The robot cat mews, sends up hearts and stars, and beeps a tune.</summary>
public sealed class SpaceCatShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.5f);
        Synth20.Tone(620, 0.22f, "sine", 0.06f, to: 1150);
        Synth20.Tone(1150, 0.3f, "sine", 0.05f, at: 0.22f, to: 700);
        ShowFloatUp(["♥", "♥", "★"], 7, ["#ff8fc4", "#ffd36e", "#b6a0ff"], every: 0.22f);
        await Wait(0.8f);
        Synth20.Tune(0.12f, "square", 0.045f, 1, 0, (79, 1), (83, 1), (86, 1), (91, 2), (88, 1), (91, 3));
    }
}
