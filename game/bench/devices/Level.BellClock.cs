namespace Velmora.Bench;

// The bell clock: it shows its back, where the work begins, and rings when it is mended.
public sealed partial class Level
{
    const float ClockTurnSeconds = 0.9f;

    /// <summary>The job's time since which the bench has been calm; seconds into the first turn and into the turn back. -1 until then.</summary>
    float clockReadyAt = -1, clockT = -1, clockBackT = -1;
    Quaternion clockFrom, clockTo;
    Quaternion? clockBackView;
    bool clockTurned, clockBackDone;

    public bool DeviceTurning => data.AssetKey == "bellclock" && !clockTurned && phase == Phase.Work && !lost;

    void TickClock(float dt)
    {
        if (!clockTurned)
        {
            if (clockT < 0 && !StartClockTurn())
                return;
            clockTurned = SwingClock(clockT += dt);
            if (clockTurned)
                clockBackView = device.LocalRotation;
        }
        else if (!clockBackDone && (clockBackT >= 0 || StartClockTurnBack()))
        {
            clockBackDone = SwingClock(clockBackT += dt);
        }
    }

    bool StartClockTurn()
    {
        // A job that was brought back stands as its player left it.
        if (!AllHomeStill)
        {
            (clockTurned, clockBackView) = (true, startQuat * Maths.AngleAxis(180, Vector3.Forward));
            return false;
        }
        var calm = phase == Phase.Work && !lost && !Touching && (GameFlow.Instance is not { } flow || (hud.stepReady && !flow.Cinematic));
        clockReadyAt = !calm ? -1 : clockReadyAt < 0 ? time : clockReadyAt;
        if (!calm || time - clockReadyAt < 0.2f)
            return false;
        clockT = 0;
        BeginClockTurn(device.LocalRotation * Maths.AngleAxis(180, Vector3.Forward));
        return true;
    }

    /// <summary>The battery goes in from the back.</summary>
    bool StartClockTurnBack()
    {
        if (clockBackView is not { } back || !Assembling || byId.GetValueOrDefault("battery") is not { inDevice: false })
            return false;
        if (Touching || Busy || benchBusy || !device.Active)
            return false;
        clockBackT = 0;
        BeginClockTurn(back);
        return true;
    }

    void BeginClockTurn(Quaternion to)
    {
        (clockFrom, clockTo) = (device.LocalRotation, to);
        if (Maths.Angle(clockFrom, to) > 0)
            TakeOverTurn(ClockTurnSeconds);
    }

    /// <summary>True when the turn is over.</summary>
    bool SwingClock(float seconds)
    {
        if (Maths.Angle(clockFrom, clockTo) == 0)
            return true;
        device.LocalRotation = Maths.Slerp(clockFrom, clockTo, Ease.InOutCubic(Maths.Clamp01(seconds / ClockTurnSeconds)));
        return seconds >= ClockTurnSeconds;
    }

    public async TweenTask ClockRings()
    {
        if (device.FindDeep("bc-hour") is not { } hour || device.FindDeep("bc-min") is not { } minute)
            return;
        var (hourFrom, minuteFrom) = (hour.LocalRotation, minute.LocalRotation);
        await tw.Run(0.6f, k =>
        {
            hour.LocalRotation = hourFrom * Maths.AngleAxis(540 * k, Vector3.Up);
            minute.LocalRotation = minuteFrom * Maths.AngleAxis(720 * k, Vector3.Up);
        }, Ease.InOutCubic);
        if (!alive)
            return;

        RingBell(from: 0, strokes: 9, every: 0.14f);
        await TweenTask.All(
            Rock(inner, 1.6f, t => (1 - 0.7f * t) * -0.08f * MathF.Sin(30 * MathF.PI * t), Vector3.Up),
            Rock(device.FindDeep("bc-hammer"), 1.6f, t => -0.055f * MathF.Sin(48 * MathF.PI * t), Vector3.Up));
    }

    void RingBell(float from, int strokes, float every)
    {
        for (var stroke = 0; stroke < strokes; stroke++)
        {
            tw.Wait(from + stroke * every).Then(() =>
            {
                if (alive)
                    GameAudio.Play("bell");
            });
        }
    }

    /// <summary>Turns a node about one of its own axes by radians that follow the progress, and leaves it as it was.</summary>
    TweenTask Rock(Node? node, float seconds, Func<float, float> angle, Vector3 axis)
    {
        if (node == null)
            return TweenTask.Done();
        var rest = node.LocalRotation;
        return tw.Run(seconds, t => node.LocalRotation = t < 1 ? rest * Radians(angle(t), axis) : rest, Ease.Linear);
    }
}
