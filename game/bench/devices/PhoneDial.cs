namespace Velmora.Bench;

/// <summary>
/// The telephone's finger wheel: it follows the hand round to the stop, or goes there by itself after a click, and runs back ticking.
/// </summary>
public sealed class PhoneDial(Level level, Node wheel) : Topic(level)
{
    /// <summary>Where the model has the first hole, in degrees against the clock, and from each to the next; and where a finger stops.</summary>
    const float FirstHole = 58, HoleStep = 28.5f, Stop = -9;
    const int Holes = 10;

    /// <summary>Degrees a second, towards the stop and back; and by how much a hand that only clicks may turn it.</summary>
    const float Turns = 520, RunsBack = 260, Click = 10;

    readonly Quaternion rest = wheel.LocalRotation;

    /// <summary>The finger that holds it, where that was last seen round the wheel, and how far it has turned since.</summary>
    (int finger, float at, float by)? held;

    /// <summary>Degrees by which it has turned, and by which it turns until the finger meets the stop.</summary>
    float turned, reach;
    bool goesByItself, atStop;

    /// <summary>A digit has been dialled: the wheel has been at the stop, and is home again.</summary>
    public event Action? Dialled;

    public bool Moves => held != null || goesByItself || turned > 0;

    public void Grab(int finger, Vector2 at)
    {
        float angle = AngleAt(at);
        float hole = Maths.Clamp(MathF.Round((Maths.Repeat(angle + turned, 360) - FirstHole) / HoleStep), 0, Holes - 1);
        reach = MathF.Max(FirstHole + hole * HoleStep - Stop, turned);
        (held, goesByItself, atStop) = ((finger, angle, 0), false, false);
    }

    public void Tick(float dt)
    {
        if (!Moves)
            return;
        float before = turned;
        if (held is var (finger, at, by))
            Follow(finger, at, by);
        else
            Run(dt);
        atStop |= turned >= 0.95f * reach;
        if (MathF.Floor(before / HoleStep) != MathF.Floor(turned / HoleStep))
            Synth20.Noise(0.02f, 1900, 4, held == null ? 0.12f : 0.08f);
        wheel.LocalRotation = rest * Maths.AngleAxis(turned, Vector3.Up);
        if (!Moves && atStop)
            Dialled?.Invoke();
    }

    void Follow(int finger, float at, float by)
    {
        if (!level.Hands.ptrs.TryGetValue(finger, out var hand))
        {
            (held, goesByItself) = (null, MathF.Abs(by) < Click);
            return;
        }
        float now = AngleAt(hand), step = Maths.Repeat(at - now + 180, 360) - 180;
        held = (finger, now, by + step);
        turned = Maths.Clamp(turned + step, 0, reach);
    }

    void Run(float dt)
    {
        turned = goesByItself ? MathF.Min(turned + Turns * dt, reach) : MathF.Max(turned - RunsBack * dt, 0);
        goesByItself &= turned < reach;
    }

    /// <summary>Degrees round the wheel as it stands at rest, against the clock.</summary>
    float AngleAt(Vector2 at)
    {
        var frame = wheel.Parent!.Rotation * rest;
        var centre = world.Project(wheel.Position);
        Vector2 right = Along(Vector3.Left), up = Along(Vector3.Back), way = at - centre;
        // On the stage y grows downwards.
        return MathF.Atan2(right.Y * way.X - right.X * way.Y, way.Y * up.X - way.X * up.Y) * Maths.RadToDeg;

        Vector2 Along(Vector3 own) => world.Project(wheel.Position + frame * own * (0.2f * world.radius)) - centre;
    }
}
