namespace Velmora.Bench;

// A swipe on a blocked part turns the device. Whoever meant to pull the part off gets it back as it stood, with the answer of a tap.
public sealed partial class BenchHands
{
    /// <summary>A swipe no longer than this, in stage units and milliseconds, is a tug.</summary>
    const float TugReach = 60, TugMs = 400;

    /// <summary>Stage units a second at which a swipe is let go by those who only turn.</summary>
    const float FlungSpeed = 600;

    const float InsistSeconds = 6;

    /// <summary>What a finger's pull has been told is in the way. Whoever swipes on after that is turning.</summary>
    readonly HashSet<Part> namedToPuller = [];

    /// <summary>What a mouse's pull was told of, a part in the way or a piece that stays: when last, and how often in a row.</summary>
    readonly Dictionary<object, (float At, int Times)> told = [];

    /// <summary>The blocked part on which the finger landed, and how the device stood then, unless it was turning.</summary>
    Part? stuckPart;
    Quaternion? turnAtLanding;

    void NoteStuck(Part? touched)
    {
        stuckPart = touched is { inDevice: true, screw: false, busy: false } && !level.Rebuilding && !level.Order.NoBlocker(touched)
            ? touched : null;
        turnAtLanding = level.Lock.InputLocked ? null : level.device.LocalRotation;
    }

    /// <summary>It was screwed on and its screws are out, so the player expects it to come.</summary>
    public bool LooksLoose(Part part) =>
        level.Order.needs.GetValueOrDefault(part)?.FindAll(static other => other.screw) is [_, ..] screws
            && !screws.Exists(static screw => screw.inDevice);

    /// <summary>
    /// The mouse turns the device from beside it, or with its other button. A drag that begins on a blocked part is a pull, and is told at
    /// once what is in the way, and so is the next; whoever drags there a third time wants to turn. A pull at what stays but looks as if it
    /// came off, a cord or a piece such as a boat, is answered, too. A broad side is where one turns the device.
    /// </summary>
    bool PullsInVain()
    {
        if (!Input.ByMouse || stuckPart is not { inDevice: true, busy: false } part || !level.AtDevice)
            return false;
        if (level.Refusals.StaysForGood(part))
            return AnswersPullAtWhatStays(part);
        if (CarriesTheRest(part) || level.Order.Blockers(part) is not [var blocker, ..] || Insists(blocker))
            return false;
        level.Refusals.Resist(part, blocker);
        return true;
    }

    /// <summary>With few parts left, or with its screws out, whatever one pulls at is expected to come.</summary>
    bool AnswersPullAtWhatStays(Part part)
    {
        const int Few = 2;
        bool nearlyDone = level.parts.Count(other => other is { inDevice: true, screw: false }) <= Few;
        if (!nearlyDone && level.Picking.PieceAt(part, g.Start) is { } piece)
        {
            if (Insists(piece))
                return false;
            level.Refusals.ShowWhatComesOff(part);
            return true;
        }
        // Nor does anyone turn a device that was turning by itself.
        bool pulls = nearlyDone || turnAtLanding == null || LooksLoose(part) || level.Picking.MeansWhatStays(part, g.Start);
        if (!pulls || Insists(part))
            return false;
        level.Refusals.ShowWhatComesOff(part);
        return true;
    }

    /// <summary>The same pull has only just been answered, and answered again. If not, it is now.</summary>
    bool Insists(object pulled)
    {
        const int Enough = 2;
        var (at, times) = told.GetValueOrDefault(pulled);
        bool again = times > 0 && level.time - at < InsistSeconds;
        if (again && times >= Enough)
            return true;
        told[pulled] = (level.time, again ? times + 1 : 1);
        return false;
    }

    /// <summary>
    /// The device is built on it, or nearly all that is still in the device must come out before it: nobody means to pull that off.
    /// </summary>
    bool CarriesTheRest(Part part)
    {
        const int Few = 5;
        if (!level.Order.TearSet.Contains(part))
            return true;
        var before = new HashSet<Part>();
        Add(part);
        int others = level.parts.Count(other => other is { inDevice: true, screw: false }) - 1;
        return others > Few && before.Count >= 0.8f * others;

        void Add(Part next)
        {
            foreach (var other in level.Order.Blockers(next))
            {
                if (other != part && before.Add(other))
                    Add(other);
            }
            before.RemoveWhere(static other => other.screw);
        }
    }

    /// <summary>The device was turned by a finger that is now lifted. True when that was a pull.</summary>
    bool AnswerPull(Vector2 end, float t)
    {
        if (stuckPart is not { inDevice: true, busy: false } part || turnAtLanding is not { } before || !level.AtDevice
            || level.Lock.InputLocked || level.View.TurnLocked || level.Hints.lessonHoldStill)
            return false;
        if (level.Order.Blockers(part) is not [var blocker, ..] || level.View.spin.Length() > FlungSpeed)
            return false;

        var (tug, loose) = (Vector2.Distance(g.Start, end) < TugReach && t - g.t < TugMs + StallMs, LooksLoose(part));
        if (!tug && !loose)
            return false;
        if (!namedToPuller.Add(blocker) && !(tug && loose))
            return false;

        level.View.TurnBack(before, 0.35f);
        level.Refusals.Resist(part, blocker);
        return true;
    }
}
