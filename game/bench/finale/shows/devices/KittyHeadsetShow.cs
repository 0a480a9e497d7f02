/*
 * Plays a tune and uses the length it returns to keep the lights pulsing for just as long.
 */
namespace Velmora.Bench;

/// <summary>The ears pulse on every beat of a tune.</summary>
public sealed class KittyHeadsetShow(Level level) : DeviceShow(level)
{
    const float BeatSeconds = 0.22f;

    protected override async TweenTask Play()
    {
        await Wait(0.4f);
        float seconds = Synth20.Tune(BeatSeconds, "triangle", 0.045f, 1.5f, 0, (72, 1), (76, 1), (79, 1), (76, 1), (77, 1), (81, 1), (84, 2),
            (81, 1), (79, 1), (76, 1), (72, 1), (74, 1), (79, 1), (72, 2));
        ShowFloatUp(["♪", "♫"], 9, ["#ff9ec7", "#ffffff"], every: 0.3f);
        // Full light falls on each beat (t = 0, 0.22, 0.44) and 0.55 of it halfway between, as at
        // t = 0.11.
        await ShowLights(seconds, (t, _, own) => own * (0.55f + 0.45f * MathF.Abs(float.CosPi(t / BeatSeconds))));
    }
}
