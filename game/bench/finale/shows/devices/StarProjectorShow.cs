using System.Collections;

namespace Velmora.Bench;

/// <summary>A lullaby in two voices, while the room grows dark and the stars come out on the mat. The dome puts them out and on again.</summary>
public sealed class StarProjectorShow(Level level) : DeviceShow(level)
{
    const float SwitchSeconds = 0.5f;

    /// <summary>Painted on a worker, while the job is played.</summary>
    readonly Task<Texture> lights = Task.Run(StarSky.Paint);

    StarSky? sky;
    float glow = 1;

    public override IReadOnlyList<string> Playthings => ["stars"];

    public override void Rehearse() => sky ??= new StarSky(level, lights.Result);

    /// <summary>The bowl bears the knob.</summary>
    public override float Touched(Part part)
    {
        if (part.Id is not ("dome" or "bowl") || sky == null)
            return 0;
        sky.On = !sky.On;
        Glow(sky.On ? 1 : 0.1f);
        if (sky.On)
            Synth20.Tune(0.14f, "triangle", 0.05f, 2.2f, 0, (72, 1), (76, 1), (79, 1), (84, 2));
        else
            Synth20.Tune(0.14f, "triangle", 0.04f, 2.2f, 0, (79, 1), (76, 1), (72, 2));
        return SwitchSeconds;
    }

    /// <summary>It shines for its owner, even if it had just been put out.</summary>
    public override void GoHome()
    {
        sky?.On = false;
        Glow(1);
    }

    /// <summary>A few stars show round it at the counter, too.</summary>
    public override void Unwrapped()
    {
        for (int i = 0; i < 10; i++)
            Wait(0.7f * i).Then(() => Sparkle(5, 0.6f));
    }

    public override void Dispose()
    {
        base.Dispose();
        sky?.End();
    }

    protected override async TweenTask Play()
    {
        await Wait(0.4f);
        sky ??= new StarSky(level, lights.Result);
        sky.On = true;
        Routines.Start(Shine(sky));
        float seconds = Synth20.Tune(0.28f, "triangle", 0.05f, 2.2f, 0, (72, 1), (76, 1), (79, 1), (84, 2), (83, 1), (79, 1), (76, 2),
            (77, 1), (81, 1), (79, 1), (76, 1), (74, 3));
        Synth20.Tune(0.28f, "sine", 0.03f, 1, 0, (48, 4), (55, 4), (53, 4), (55, 4));
        await ShowLoop(seconds, (_, _, dt) =>
        {
            if (Chance.Value < 3.6f * dt)
                Sparkle(4, 0.7f);
        });
    }

    void Sparkle(int count, float reach) =>
        ShowSparkle(ShowFind("dome") ?? level.device, Chance.Below(2) == 0 ? 0xFFF2B0 : 0xBFE3FF, count, reach);

    /// <summary>The openings come to this share of their full light.</summary>
    void Glow(float to)
    {
        var (openings, from) = (level.Finale.Power.poweredLit, glow);
        ShowLoop(SwitchSeconds, (_, k, _) =>
        {
            glow = float.Lerp(from, to, k);
            foreach (var (material, colour) in openings)
                material.Set(LookIds.EmissionColor, colour * (Power.LampStrength * glow));
        });
    }

    /// <summary>At the counter the job's own clock rests, and the stars still have to go out.</summary>
    IEnumerator Shine(StarSky sky)
    {
        while (level.alive)
        {
            sky.Tick(MathF.Min(Clock.Delta, 0.1f));
            yield return null;
        }
        sky.End();
    }
}
