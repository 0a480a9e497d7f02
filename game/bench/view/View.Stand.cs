namespace Velmora.Bench;

// The finished device waits to be admired: it turns as on a cake stand, about its own up, and slows down where it shows its front. One that
// is flat has nothing to show at its edges, so it only leans to either side, with its face to the player.
public sealed partial class View
{
    /// <summary>Radians from its front, or for a flat device the phase of its leaning.</summary>
    float shownRound;

    /// <summary>What the hand has turned it aside from its stand, and the seconds since it was let go.</summary>
    Quaternion leftAside;
    float showsFor;
    bool flat;

    /// <summary>Until then it rests with its front to the player.</summary>
    float restsUntil;

    void ShowRound(float dt)
    {
        const float LeanDegrees = 28, LeanSeconds = 9, RightingSeconds = 2.5f, RestSeconds = 5;
        var front = level.Finale.LastRotation;
        if (swayAxis == null)
            StepOnStand(front);
        var axis = swayAxis!.Value;
        showsFor += dt;
        if (showsFor < restsUntil)
            return;
        float begun = MathF.Min(showsFor / 1.5f, 1);
        float rounds = MathF.Floor(shownRound / MathF.Tau);
        shownRound += begun * dt * (flat ? MathF.Tau / LeanSeconds : 0.42f - 0.24f * MathF.Cos(shownRound));
        // Without a card only what stands still is drawn in all its beauty.
        if (Quality.WithoutCard && MathF.Floor(shownRound / MathF.Tau) > rounds)
            restsUntil = showsFor + RestSeconds;
        var turned = flat ? Maths.AngleAxis(LeanDegrees * MathF.Sin(shownRound), axis) : Radians(shownRound, axis);
        var aside = Maths.Slerp(leftAside, Quaternion.Identity, Smooth(showsFor, 0, RightingSeconds));
        level.device.LocalRotation = (front * turned * aside).Normalised;
    }

    /// <summary>It goes on from where it stands.</summary>
    void StepOnStand(Quaternion front)
    {
        const float FlatShare = 0.45f;
        var (toCamera, screenUp) = (level.ToCamera(level.device.Position), world.cam.Node.Up);
        var axis = PlannedAxis ?? WorldAxes.MaxBy(own => Vector3.Dot(front * own, screenUp));
        var face = WorldAxes.MaxBy(own => Vector3.Dot(front * own, toCamera));
        var (size, across) = (OwnSize(), Vector3.Abs(Vector3.Cross(axis, face)));
        flat = Vector3.Dot(Vector3.Abs(face), size)
            < FlatShare * MathF.Min(Vector3.Dot(Vector3.Abs(axis), size), Vector3.Dot(across, size));

        var aside = front.Inverted * level.device.LocalRotation;
        shownRound = flat ? 0 : 2 * MathF.Atan2(Vector3.Dot(new Vector3(aside.X, aside.Y, aside.Z), axis), aside.W);
        leftAside = flat ? aside : (Radians(-shownRound, axis) * aside).Normalised;
        (swayAxis, showsFor, restsUntil) = (axis, 0, 0);
    }
}
