namespace Velmora.Bench;

/// <summary>Two runs of four twists are heard, and then the cube is solved.</summary>
public sealed class EasyCubeShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.4f);
        for (int twist = 0; twist < 8; twist++)
            Synth20.Noise(0.035f, 1800 + 400 * (twist % 3), 3, 0.12f, at: 0.13f * twist + (twist < 4 ? 0 : 0.25f));
        await Wait(1.4f);
        Synth20.Tune(0.1f, "triangle", 0.05f, 1.5f, 0, (76, 1), (79, 1), (84, 1), (88, 3));
        ShowSparkle(level.device, 0xFFFFFF, 14, 0.6f);
    }
}
