namespace Velmora.Bench;

// A swipe on a blocked part turns the device. Whoever meant to pull the part off gets it back as it stood, with the answer of a tap.
public sealed partial class BenchHands
{
    /// <summary>A swipe no longer than this, in stage units and milliseconds, is a tug.</summary>
    const float TugReach = 60, TugMs = 400;

    /// <summary>Stage units a second at which a swipe is let go by those who only turn.</summary>
    const float FlungSpeed = 600;

    /// <summary>What a pull has been told is in the way. Whoever swipes on after that is turning.</summary>
    readonly HashSet<Part> namedToPuller = [];

    /// <summary>The blocked part on which the finger landed, and how the device stood then.</summary>
    Part? stuckPart;
    Quaternion turnAtLanding;

    void NoteStuck(Part? touched)
    {
        stuckPart = touched is { inDevice: true, screw: false, busy: false } && !level.Rebuilding && !level.Order.NoBlocker(touched)
            ? touched : null;
        turnAtLanding = level.device.LocalRotation;
    }

    /// <summary>It was screwed on and its screws are out, so the player expects it to come.</summary>
    bool LooksLoose(Part part) =>
        level.Order.needs.GetValueOrDefault(part)?.FindAll(static other => other.screw) is [_, ..] screws
            && !screws.Exists(static screw => screw.inDevice);

    /// <summary>The device was turned by a finger that is now lifted. True when that was a pull.</summary>
    bool AnswerPull(Vector2 end, float t)
    {
        if (stuckPart is not { inDevice: true, busy: false } part || !level.AtDevice || level.Lock.InputLocked || level.View.TurnLocked
            || level.Hints.lessonHoldStill)
            return false;
        if (level.Order.Blockers(part) is not [var blocker, ..] || level.View.spin.Length() > FlungSpeed)
            return false;

        var (tug, loose) = (Vector2.Distance(g.Start, end) < TugReach && t - g.t < TugMs + StallMs, LooksLoose(part));
        if (!tug && !loose)
            return false;
        if (!namedToPuller.Add(blocker) && !(tug && loose))
            return false;

        level.View.TurnBack(turnAtLanding, 0.35f);
        level.Refusals.Resist(part, blocker);
        return true;
    }
}
