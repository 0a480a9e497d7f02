/*
 * Starts a square-wave jingle, a sparkle and floating signs together after a short pause, and
 * returns without waiting for the jingle.
 */
namespace Velmora.Bench;

/// <summary>A jingle and an extra life.</summary>
public sealed class MiniArcadeShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        Synth20.Tune(0.14f, "square", 0.04f, 1.5f, 0, (72, 1), (76, 1), (79, 1), (84, 2), (79, 1), (84, 3));
        ShowSparkle(level.device, 0xFFD36E, 18, 0.8f);
        ShowFloatUp(["★", "♪", "1UP"], 9, ["#ffd36e", "#9fe7ff", "#ff9ec7"]);
    }
}
