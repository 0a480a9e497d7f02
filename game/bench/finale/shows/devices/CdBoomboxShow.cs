/*
 * Presses the keys, lets the disc run up, then sets drums, bass and melody going on one shared
 * beat length. Nothing is awaited after the second pause, so Play returns without waiting for the
 * music.
 */
namespace Velmora.Bench;

/// <summary>Play is pressed, the disc runs up, and drums, bass and melody set in together.</summary>
public sealed class CdBoomboxShow(Level level) : DeviceShow(level)
{
    const float BeatSeconds = 0.2f;

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        ShowPress(ShowFind("keys"), Vector3.Down, 0.18f, 0.15f);
        Synth20.Noise(0.03f, 2000, 3, 0.12f);
        Synth20.Tone(220, 0.5f, "sine", 0.02f, at: 0.1f, to: 900);

        await Wait(0.55f);
        // Low tones fall on beats 0, 4, 8 and 12, and noise on beats 2, 6, 10 and 14.
        for (int beat = 0; beat < 16; beat += 4)
        {
            Synth20.Tone(70, 0.18f, "sine", 0.12f, at: BeatSeconds * beat, to: 45);
            Synth20.Noise(0.08f, 2600, 0.8f, 0.07f, at: BeatSeconds * (beat + 2));
        }
        // Bass and melody each add up to 16 beats, the length of the drum loop.
        Synth20.Tune(BeatSeconds, "triangle", 0.07f, 1, 0, (45, 2), (45, 1), (52, 1), (50, 2), (50, 1), (57, 1),
            (48, 2), (48, 1), (55, 1), (52, 2), (55, 2));
        Synth20.Tune(BeatSeconds, "triangle", 0.045f, 1.5f, 0, (76, 1), (79, 1), (81, 2), (79, 1), (76, 1), (74, 2),
            (72, 1), (74, 1), (76, 2), (79, 4));
        ShowFloatUp(["♪", "♫", "♬"], 11, ["#ffd36e", "#ff9ec7", "#9fe7ff"], every: 0.27f);
    }
}
