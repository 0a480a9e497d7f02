namespace Velmora.Bench;

/// <summary>A lullaby in two voices, while sparkles rise from the dome.</summary>
public sealed class StarProjectorShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.4f);
        var dome = ShowFind("dome") ?? level.device;
        float seconds = Synth20.Tune(0.28f, "triangle", 0.05f, 2.2f, 0, (72, 1), (76, 1), (79, 1), (84, 2), (83, 1), (79, 1), (76, 2),
            (77, 1), (81, 1), (79, 1), (76, 1), (74, 3));
        Synth20.Tune(0.28f, "sine", 0.03f, 1, 0, (48, 4), (55, 4), (53, 4), (55, 4));
        await ShowLoop(seconds, (_, _, _) =>
        {
            if (Chance.Value < 0.06f)
                ShowSparkle(dome, Chance.Below(2) == 0 ? 0xFFF2B0 : 0xBFE3FF, 4, 0.7f);
        });
    }
}
