namespace Velmora.Bench;

/// <summary>The bubble machine: from its show on, it blows bubbles from its wheel.</summary>
public sealed class BubbleMachine(Level level) : DeviceScript(level)
{
    bool bubbleShow;
    float bubbleNext;

    /// <summary>Since it goes home: how large it was on the bench, and where it was in the last frame.</summary>
    (float Scale, Vector3 At)? home;

    public void Blow() => bubbleShow = true;

    /// <summary>A handful of small ones, up and to all sides.</summary>
    public void Puff(Vector3 at)
    {
        const int Bubbles = 12;
        float unit = world.radius;
        for (int i = 0; i < Bubbles; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + Chance.Value) / Bubbles);
            var way = new Vector3(cos, Chance.Between(0.4f, 1), sin);
            WorldFx.Bubble(at + 0.06f * unit * way, unit * Chance.Between(0.05f, 0.13f), unit * Chance.Between(0.7f, 1.5f) * way,
                life: Chance.Between(1, 2), rise: unit * Chance.Between(0.3f, 0.8f), wobble: unit * 0.03f, drag: 2.2f);
        }
    }

    public override void GoHome() => home = (level.device.LocalScale.X, level.device.Position);

    public override void Tick(float dt)
    {
        if (!bubbleShow)
            return;
        bool shown = level.device is { Alive: true, ActiveInScene: true };
        if (home is var (scale, before))
        {
            // Its bubbles stay with it: nothing hangs over the counter once it is lifted off that.
            home = shown ? (scale, level.device.Position) : home;
            if (!shown || level.device.Position != before)
            {
                WorldFx.BurstBubbles();
                return;
            }
        }
        bubbleNext -= dt;
        if (!shown || bubbleNext > 0)
            return;
        bubbleNext = home == null ? Chance.Between(0.07f, 0.15f) : Chance.Between(0.2f, 0.4f);

        var source = (level.Finale.ShowFind("wheel") ?? level.device).Position;
        var away = (source - level.device.Position) with { Y = 0 };
        away = away.Length() > 0.001f ? away.Normalised : Vector3.Forward;
        for (int left = Chance.Value < 0.5f ? 2 : 1; left > 0 && BlowBubble(source, away); left--)
        {
            if (Chance.Value < 0.08f)
                Synth20.Tone(Chance.Between(1400, 2000), 0.05f, "sine", 0.02f);
        }
    }

    bool BlowBubble(Vector3 source, Vector3 away)
    {
        float unit = home is var (scale, _) ? world.radius * level.device.LocalScale.X / scale : world.radius;
        var side = Vector3.Cross(Vector3.Up, away);
        float size = Chance.Value switch
        {
            < 0.15f => Chance.Between(0.17f, 0.24f),
            < 0.6f => Chance.Between(0.06f, 0.1f),
            _ => Chance.Between(0.09f, 0.14f),
        };
        var (sin, cos) = MathF.SinCos(MathF.Tau * Chance.Value);
        var at = source + unit * (0.04f * away + 0.12f * (side * cos + Vector3.Up * sin));
        var drift = Chance.Between(-0.25f, 0.25f) * side + Chance.Between(0.05f, 0.25f) * Vector3.Up;
        var velocity = unit * (Chance.Between(1.6f, 2.7f) * away + drift);
        return WorldFx.Bubble(at, unit * size, velocity, life: Chance.Between(2.2f, 3.6f),
            // There is no room for them to lie over the counter as they do over the mat.
            rise: unit * (home == null ? Chance.Between(0.04f, 0.12f) : Chance.Between(0.3f, 0.9f)), wobble: unit * Chance.Between(0.02f, 0.05f), drag: 1.5f);
    }
}
