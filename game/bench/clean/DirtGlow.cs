namespace Velmora.Bench;

/// <summary>
/// Lets the dirt that is left shine, on most parts like gold. The last of it glows softly until it is rubbed off, and clearly for who asks or
/// rests; and a light can pass over all of it.
/// </summary>
public sealed class DirtGlow(Level level) : CleaningTopic(level)
{
    /// <summary>Seconds that the light takes to pass over the dirt.</summary>
    public const float PassSeconds = 2.4f;

    /// <summary>The player's seconds, and until when the passing light has the say.</summary>
    float clock, passesUntil;

    /// <summary>How much the rest glows by itself, since there is so little of it; 0 to 1.</summary>
    float lastOfAll;

    /// <summary>The player looks for this part's rest, which glows clearly until he rubs on.</summary>
    Part? soughtOn;

    /// <summary>The layer whose rest glows, and how much it does.</summary>
    (Dirt? layer, float strength) glow;

    /// <summary>So little is left on the part that it glows.</summary>
    public bool On => lastOfAll > 0;

    /// <param name="left">What the meter lacks.</param>
    public void Measure(float left)
    {
        // Between 84.5 and 86.5 on the meter. With larger ones, the rest glows sooner, when there is still much that would pass for gold.
        const float From = 0.155f, Fully = 0.135f;
        lastOfAll = Maths.InverseLerp(From, Fully, left);
    }

    /// <summary>The last of the dirt glows clearly until the player rubs on.</summary>
    public void Seek() => soughtOn = On ? level.RepairBench.benchPart : null;

    /// <summary>It breathes, or it would pass for the colour of the part.</summary>
    public void Tick()
    {
        const float Softly = 1.3f, Clearly = 2.2f, InSeconds = 0.6f, Breath = 1.8f, Ebbs = 0.75f;
        clock += Seconds;
        var (part, layer) = (level.RepairBench.benchPart, Cleaning.On ? Cleaning.BenchDirt : null);
        if (level.Hands.scrubMode || part != soughtOn)
            soughtOn = null;
        if (layer == null || clock < passesUntil)
            return;
        float goal = soughtOn != null ? Clearly : Softly * lastOfAll, before = glow.layer == layer ? glow.strength : 0;
        if (goal == 0 && before == 0)
            return;
        glow = (layer, Maths.MoveTowards(before, goal, Clearly * Seconds / InSeconds));
        float breath = 1 - Ebbs * (0.5f + 0.5f * MathF.Sin(MathF.Tau * clock / Breath));
        layer.Glint(glow.strength * breath, Vector3.Zero, 0, 1);
    }

    /// <summary>A warm light passes over all dirt that is left, twice. It ends as the part is turned: a side that is full of dirt would flare.</summary>
    public void Pass(float strength)
    {
        const float Passes = 2, Breadth = 1.2f, GoesInSeconds = 0.15f, Turned = 4;
        var (part, layer) = (level.RepairBench.benchPart!, Cleaning.BenchDirt!);
        (passesUntil, glow) = (clock + PassSeconds, default);
        var (bench, shown, goes) = (level.RepairBench.Bench(), 1f, false);
        var lay = bench.Rotation;
        tw.Run(PassSeconds, k =>
        {
            goes |= Maths.Angle(lay, bench.Rotation) > Turned;
            shown = goes ? MathF.Max(0, shown - Seconds / GoesInSeconds) : shown;
            if (Cleaning.Shine.StreakOf(part.obj) is { } streak)
                layer.Glint(strength * shown * Maths.Clamp01(5 * MathF.Min(k, 1 - k)), streak.Dir, streak.At(Passes * k % 1), Breadth * streak.Width);
        }, Ease.Linear);
    }
}
