namespace Velmora.Bench;

/// <summary>A key is pressed, the record spins, and the lights run through the colours for as long as the song lasts.</summary>
public sealed class JukeboxShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        ShowPress(ShowFind("selector"), Vector3.Down, 0.18f, 0.15f);
        Synth20.Noise(0.03f, 2000, 3, 0.12f);

        await Wait(0.4f);
        float seconds = Synth20.Tune(0.22f, "triangle", 0.05f, 1.5f, 0, (67, 1), (71, 1), (74, 1), (76, 1), (74, 1), (71, 1), (69, 2),
            (72, 1), (76, 1), (79, 2), (76, 1), (74, 1), (71, 1), (67, 3));
        Synth20.Tune(0.22f, "triangle", 0.07f, 1, 0, (43, 2), (50, 2), (45, 2), (52, 2), (48, 2), (55, 2), (43, 4));
        ShowFloatUp(["♪", "♫"], 8, ["#ffd36e", "#7ee0ff", "#ff8fb0"], every: 0.35f);
        _ = ShowTurn(ShowFind("record"), 'y', 4.4f * seconds / MathF.Tau, seconds);
        await ShowLights(seconds, (t, i, own) => AsBrightAs(own, Hsl(0.35f * t + 0.13f * i, 0.85f, 0.55f)));
    }
}
