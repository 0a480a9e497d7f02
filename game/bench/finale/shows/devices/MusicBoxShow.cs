namespace Velmora.Bench;

/// <summary>The key winds once, and the dancer turns until the tune is over, ending as she began.</summary>
public sealed class MusicBoxShow(Level level) : DeviceShow(level)
{
    const float SecondsATurn = 1.3f;

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        for (int click = 0; click < 5; click++)
            Synth20.Noise(0.025f, 2600, 4, 0.12f, at: 0.15f * click);
        await ShowTurn(ShowFind("key"), 'y', 1, 0.8f);
        float seconds = Synth20.Tune(0.24f, "triangle", 0.05f, 2.6f, 0, (76, 1), (79, 1), (84, 1), (83, 1), (79, 1), (76, 2),
            (77, 1), (81, 1), (79, 1), (77, 1), (76, 1), (74, 2), (72, 1), (76, 1), (79, 2), (84, 3));
        await ShowTurn(ShowFind("dancer"), 'y', Math.Max(1, Maths.RoundEven(seconds / SecondsATurn)), seconds);
    }
}
