/*
 * Plays a fixed timeline in which sounds are queued by offset and only the waits hold back what
 * follows.
 */
namespace Velmora.Bench;

/// <summary>The fryer beeps, hums, and steams when it is done.</summary>
public sealed class AirFryerShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        Synth20.Tone(1760, 0.08f, "square", 0.02f);
        Synth20.Noise(2.4f, 700, 0.5f, 0.05f, at: 0.1f, attack: 0.4f);
        Synth20.Tone(180, 2.4f, "sine", 0.02f, at: 0.1f, attack: 0.4f);
        // Outlasts the hum, which ends at 0.1 + 2.4 = 2.5 seconds.
        await Wait(2.6f);
        // Nothing waits here: the beeps start at 0, 0.32 and 0.64 seconds, and the steam rises
        // with the first.
        for (int beep = 0; beep < 3; beep++)
            Synth20.Tone(2093, 0.16f, "square", 0.025f, at: 0.32f * beep);
        ShowFloatUp(["♨"], 3, ["#ffffff"], size: 26, spread: 80, every: 0.3f);
    }
}
