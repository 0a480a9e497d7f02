namespace Velmora.Bench;

// The finished device waits to be admired: it turns as on a cake stand, about its own up, and slows down where it shows its front. One that
// is flat has nothing to show at its edges, so it only leans to either side, with its face to the player. It never turns away from a hand
// that reaches for it, or that plays with it.
public sealed partial class View
{
    public const float StandTurnSeconds = 0.7f;

    /// <summary>Seconds for which it rests once the player has played with it.</summary>
    const float PlayedRests = 45;

    /// <summary>Radians from its front, or for a flat device the phase of its leaning.</summary>
    float shownRound;

    /// <summary>What the hand has turned it aside from its stand, and the seconds since it was let go.</summary>
    Quaternion leftAside;
    float showsFor;
    bool flat;

    /// <summary>Until then it rests with its front to the player.</summary>
    float restsUntil;

    /// <summary>How much of its speed it has, from 0 to 1: it comes to rest and starts without a jolt.</summary>
    float pace;

    /// <summary>The job's time until which it rests for whoever plays with it.</summary>
    float playedUntil = float.NegativeInfinity;

    /// <summary>Seconds for which what can be played with, or is drawn finely only at rest, shows its front each time.</summary>
    float FrontSeconds => Quality.WithoutCard ? 30 : level.Finale.Toy.HasControls ? 12 : 0;

    /// <summary>It doesn't turn now, or only comes to rest.</summary>
    public bool RestsOnStand => swayAxis == null || showsFor < restsUntil;

    /// <summary>The mouse lies on the device, where it was last moved.</summary>
    public bool MouseOver => hoveredPoint is { } at && level.Picking.DeviceHit(at.X, at.Y) != null;

    /// <summary>The player has pressed one of its controls, and may want to do so again.</summary>
    /// <param name="onScreen">What it does shows on its screen: its front turns to the player.</param>
    public void PlayedWith(bool onScreen)
    {
        playedUntil = level.time + PlayedRests;
        if (onScreen && Maths.Angle(level.device.LocalRotation, level.Finale.LastRotation) >= 2 && underWay == null)
            Turn(level.device, level.Finale.LastRotation, StandTurnSeconds);
    }

    /// <summary>It turns there, and rests for so many seconds.</summary>
    public void ShowOnStand(Quaternion pose, float seconds)
    {
        playedUntil = level.time + seconds;
        Turn(level.device, pose, StandTurnSeconds);
    }

    /// <summary>It shows what it did when all was over, and no hand reaches for it.</summary>
    public bool StandsAsLeft => !MouseOver && Maths.Angle(level.device.LocalRotation, level.Finale.LastRotation) < 5;

    void WaitOnStand(float dt)
    {
        const float Pause = 2, StartSeconds = 1.5f, StopSeconds = 0.4f;
        bool wanted = untouched > Pause && level.time > MathF.Max(hoveredAt + Pause, playedUntil);
        if (untouched <= 0 || (swayAxis == null && (!wanted || MouseOver)))
        {
            (swayAxis, pace) = (null, 0);
            return;
        }
        if (swayAxis == null)
            StepOnStand(level.Finale.LastRotation);
        pace = Maths.Clamp01(pace + (wanted ? dt / StartSeconds : -dt / StopSeconds));
        if (pace > 0)
            ShowRound(pace * dt);
        else
            swayAxis = null;
    }

    void ShowRound(float dt)
    {
        const float LeanDegrees = 28, LeanSeconds = 9, RightingSeconds = 2.5f;
        showsFor += dt;
        if (showsFor < restsUntil || Pointer.Teaching)
            return;
        var axis = swayAxis!.Value;
        float rounds = MathF.Floor(shownRound / MathF.Tau);
        shownRound += dt * (flat ? MathF.Tau / LeanSeconds : 0.42f - 0.24f * MathF.Cos(shownRound));
        if (MathF.Floor(shownRound / MathF.Tau) > rounds)
            restsUntil = showsFor + FrontSeconds;
        var turned = flat ? Maths.AngleAxis(LeanDegrees * MathF.Sin(shownRound), axis) : Radians(shownRound, axis);
        var aside = Maths.Slerp(leftAside, Quaternion.Identity, Smooth(showsFor, 0, RightingSeconds));
        level.device.LocalRotation = (level.Finale.LastRotation * turned * aside).Normalised;
    }

    /// <summary>The device's own axis that points up the screen when its front shows.</summary>
    Vector3 StandAxis(Quaternion front) =>
        PlannedAxis ?? WorldAxes.MaxBy(own => Vector3.Dot(front * own, world.cam.Node.Up));

    /// <summary>It goes on from where it stands.</summary>
    void StepOnStand(Quaternion front)
    {
        const float FlatShare = 0.45f;
        var toCamera = level.ToCamera(level.device.Position);
        var axis = StandAxis(front);
        var face = WorldAxes.MaxBy(own => Vector3.Dot(front * own, toCamera));
        var (size, across) = (OwnSize(), Vector3.Abs(Vector3.Cross(axis, face)));
        flat = Vector3.Dot(Vector3.Abs(face), size)
            < FlatShare * MathF.Min(Vector3.Dot(Vector3.Abs(axis), size), Vector3.Dot(across, size));

        var aside = front.Inverted * level.device.LocalRotation;
        shownRound = flat ? 0 : 2 * MathF.Atan2(Vector3.Dot(new Vector3(aside.X, aside.Y, aside.Z), axis), aside.W);
        leftAside = flat ? aside : (Radians(-shownRound, axis) * aside).Normalised;
        (swayAxis, showsFor, restsUntil) = (axis, 0, Maths.Angle(aside, Quaternion.Identity) < 5 ? FrontSeconds : 0);
    }
}
