namespace Velmora.Bench;

/// <summary>The bell clock: it shows its back, where the work begins, and rings when it is mended.</summary>
public sealed class BellClock(Level level) : DeviceScript(level)
{
    /// <summary>Seconds for which it first shows its face, and those of its turn.</summary>
    const float ClockFaceSeconds = 0.2f, ClockTurnSeconds = 0.9f;
    const float RingSeconds = 1.6f;

    /// <summary>The hour that its hands show when it comes, and how they stood then.</summary>
    const float StoppedAt = 10 + 9.7f / 60;
    readonly Dictionary<string, Quaternion> handsStopped = [];

    /// <summary>
    /// The job's time since which the bench has been calm; seconds into the first turn and into the turn back. -1 until then.
    /// </summary>
    float clockReadyAt = -1, clockT = -1, clockBackT = -1;
    Quaternion clockFrom, clockTo;
    Quaternion? clockBackView;
    bool clockTurned, clockBackDone;

    /// <summary>The job's time since which it goes.</summary>
    float? goesSince;

    /// <summary>The job's time until which its owner has made it ring.</summary>
    float ringsUntil;

    public override bool DeviceTurning => !clockTurned && level.phase == Phase.Work && !level.lost;

    /// <summary>A job that is brought back stands as its player left it, unless that was before the first turn.</summary>
    public override void Recalled()
    {
        if (!level.AllHomeStill || Maths.Angle(level.device.LocalRotation, level.View.startQuat) > 1)
            (clockTurned, clockBackView) = (true, ItsBack);
    }

    /// <summary>The view in which the work begins.</summary>
    Quaternion ItsBack => (level.View.startQuat * Maths.AngleAxis(180, Vector3.Forward)).Normalised;

    public override void PowerOn()
    {
        goesSince ??= level.time;
        _ = ClockRings();
    }

    Node? Bells => level.device.FindDeep("shell.bell-brass");
    Node? Hammer => level.device.FindDeep("bc-hammer");

    public override IEnumerable<Node> Playthings => new[] { Hammer }.OfType<Node>();

    /// <summary>Whoever touches its bells hears them again.</summary>
    public override IReadOnlyList<Node> Played(float x, float y)
    {
        if (!(OnBells(x, y) || (Hammer is { } hammer && Near(hammer, x, y))))
            return [];
        if (level.time >= ringsUntil)
        {
            ringsUntil = level.time + RingSeconds;
            level.Finale.Toy.Prodded(WorldFx.BoundsOf(Bells!).Centre);
            Waves("");
            _ = Strike();
        }
        return [.. Playthings];
    }

    /// <summary>Or on the hammer between them.</summary>
    bool OnBells(float x, float y) => level.Picking.DeviceHit(x, y) is var (_, point)
        && Bells?.Get<MeshRenderer>()?.Mesh is { } mesh && mesh.Bounds.Contains(Bells!.PointToLocal(point));

    public override void Tick(float dt)
    {
        if (goesSince is { } since)
            StepSecondHand(level.time - since);
        if (!clockTurned)
        {
            if (clockT < 0 && !StartClockTurn())
                return;
            clockTurned = SwingClock(clockT += dt);
            if (clockTurned)
                clockBackView = ItsBack;
        }
        else if (!clockBackDone && (clockBackT >= 0 || StartClockTurnBack()))
        {
            clockBackDone = SwingClock(clockBackT += dt);
        }
    }

    bool StartClockTurn()
    {
        bool calm = level.phase == Phase.Work && !level.lost && !level.Hands.Touching
            && (!IFlow.Now.Booted || (hud.stepReady && !IFlow.Now.Cinematic));
        clockReadyAt = !calm ? -1 : clockReadyAt < 0 ? level.time : clockReadyAt;
        if (!calm || level.time - clockReadyAt < ClockFaceSeconds)
            return false;
        clockT = 0;
        // The player may have turned it already.
        BeginClockTurn(ShowsItsBack ? level.device.LocalRotation : ItsBack);
        return true;
    }

    /// <summary>The battery goes in from the back.</summary>
    bool StartClockTurnBack()
    {
        if (clockBackView is not { } back || !level.Assembling || level.byId.GetValueOrDefault("battery") is not { inDevice: false })
            return false;
        if (level.Hands.HandsBusy || level.Busy || level.RepairBench.benchBusy || !level.device.Active)
            return false;
        clockBackT = 0;
        BeginClockTurn(back);
        return true;
    }

    bool ShowsItsBack => Vector3.Dot(level.device.LocalRotation * Vector3.Up, ItsBack * Vector3.Up) > 0.5f;

    void BeginClockTurn(Quaternion to)
    {
        (clockFrom, clockTo) = (level.device.LocalRotation, to);
        if (Maths.Angle(clockFrom, to) > 0)
            level.View.TakeOverTurn(ClockTurnSeconds);
    }

    /// <summary>True when the turn is over.</summary>
    bool SwingClock(float seconds)
    {
        if (Maths.Angle(clockFrom, clockTo) == 0)
            return true;
        level.device.LocalRotation = Maths.Slerp(clockFrom, clockTo, Ease.InOutCubic(Maths.Clamp01(seconds / ClockTurnSeconds)));
        return seconds >= ClockTurnSeconds;
    }

    /// <summary>The hands run round, and then tell the time.</summary>
    async TweenTask ClockRings()
    {
        await tw.Run(0.6f, SetHands, Ease.InOutCubic);
        if (!level.alive)
            return;

        await TweenTask.All(
            Rock(level.inner, RingSeconds, t => (1 - 0.7f * t) * -0.08f * MathF.Sin(30 * MathF.PI * t), Vector3.Up), Strike());
    }

    /// <param name="way">From 0, where they stopped, to 1, where they belong.</param>
    void SetHands(float way)
    {
        float behind = Maths.Repeat(IFlow.Now.Hour - StoppedAt, 12);
        TurnHand("bc-hour", way * (360 + 30 * behind));
        TurnHand("bc-min", way * (720 + 360 * Maths.Repeat(behind, 1)));
    }

    /// <summary>It springs a little past each mark.</summary>
    void StepSecondHand(float seconds)
    {
        const float Step = 0.18f;
        float whole = MathF.Floor(seconds);
        TurnHand("bc-sec", 6 * Maths.Repeat(whole + Ease.OutBack(MathF.Min((seconds - whole) / Step, 1)), 60));
    }

    void TurnHand(string name, float degrees)
    {
        if (level.device.FindDeep(name) is not { } hand)
            return;
        handsStopped.TryAdd(name, hand.LocalRotation);
        hand.LocalRotation = handsStopped[name] * Maths.AngleAxis(degrees, Vector3.Up);
    }

    TweenTask Strike()
    {
        RingBell(from: 0, strokes: 9, every: 0.14f);
        return Rock(Hammer, RingSeconds, t => -0.055f * MathF.Sin(48 * MathF.PI * t), Vector3.Up);
    }
}
