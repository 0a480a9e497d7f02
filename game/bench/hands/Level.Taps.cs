namespace Velmora.Bench;

// Taps and double taps.
public sealed partial class Level
{
    const float GhostReach = 30;

    /// <summary>A double tap: its longest press, the longest pause, and how far apart its taps may be.</summary>
    const float DoublePressMs = 350, DoubleGapMs = 300, DoubleReach = 36;
    const float BareGapMs = 320, BareReach = 40;

    /// <summary>Seconds for which a tap that needs an answer waits to see whether it is the first of two.</summary>
    const float WrongTapDelay = 0.3f;

    /// <summary>A turn that is asked for while something moves is made when that has come to rest, if it does within these seconds.</summary>
    const float FlipPatience = 3;

    /// <summary>Seconds for which a tap that came too early is remembered.</summary>
    const float EarlyTapKept = 1.2f;

    /// <summary>The index of the last job in which the player is reminded how screws are turned.</summary>
    const int LastScrewTipJob = 4;

    (float upAt, Vector2 at, (string kind, Part? part) target)? lastTap;
    (Part part, float time)? wrongTap;
    ((string kind, Part? part) target, float until)? flipWanted;

    /// <summary>The tap that last took a part out of the device: where, and the milliseconds at which it was lifted.</summary>
    (Vector2 at, float upAt) taken = (default, float.NegativeInfinity);

    /// <summary>A part of the mat that was tapped a little beside, or before it could go to the bench, and when.</summary>
    (Part part, float time)? earlyTap;
    float bareTapAt = float.NegativeInfinity;
    Vector2 bareTapXY;
    float holdTipAt = -99;

    public void Tap(float x, float y)
    {
        if (phase != Phase.Work || taskOpen)
            return;
        if (InputLocked)
        {
            NoteEarlyTap(Badges.BadgeHit(x, y) ?? PickPart(x, y));
            return;
        }
        var part = Badges.BadgeHit(x, y);
        if (part == null && benchPart == null && (TapScrew(x, y) || TapHole(x, y)))
            return;

        part ??= (benchPart == null ? ResolveTake(x, y) : null) ?? PickPart(x, y) ?? LooseRound(x, y);
        if (part is { inDevice: true })
            TapSeated(part, new Vector2(x, y));
        else if (part is { busy: false } && (part == benchPart || !benchBusy))
            TapLoose(part);
        else
            NoteEarlyTap(part ?? LyingNear(x, y));
    }

    /// <summary>A cord or a ring that waits for the bench is easily missed by a little.</summary>
    Part? LyingNear(float x, float y) =>
        tearDone && benchPart == null ? FatPick(x, y, static part => !part.inDevice && HasIssue(part)) : null;

    void NoteEarlyTap(Part? part) => earlyTap = part is { inDevice: false } && part != benchPart ? (part, time) : null;

    /// <summary>Nobody should have to tap again because something was still on its way.</summary>
    void TickEarlyTap()
    {
        if (earlyTap is not var (part, tappedAt))
            return;
        if (time - tappedAt > EarlyTapKept || part.inDevice || phase != Phase.Work || taskOpen || HandsBusy)
        {
            earlyTap = null;
        }
        else if (time - tappedAt >= WrongTapDelay && !InputLocked && !part.busy && !benchBusy && benchPart == null)
        {
            earlyTap = null;
            TapLoose(part);
        }
    }

    bool TapScrew(float x, float y)
    {
        if (ScrewAt(x, y, CanRemove) is not { } screw)
            return false;
        HoldTip(screw);
        return true;
    }

    bool TapHole(float x, float y)
    {
        if (Nearest(x, y, HolesToFill(), GhostReach) is not { } screw)
            return false;
        if (index > 0 && !SeatFaces(screw) && !SeatInView(HoleAt(screw)))
            Guide([screw], null);
        else
            _ = Install(screw);
        return true;
    }

    void TapSeated(Part part, Vector2 at)
    {
        // The second of two taps that took a part out doesn't mean what lay under that.
        if (g.t - taken.upAt < DoubleGapMs + StallMs && Vector2.Distance(taken.at, at) <= DoubleReach)
            return;
        // Whoever is learning to flip may be about to tap once more.
        if (part.busy || (!Assembling && NoBlocker(part) && !FlipLessonUp))
        {
            TryRemove(part);
            (lastTap, taken) = (null, (at, Now));
        }
        else
        {
            wrongTap = (part, time);
        }
    }

    void TapLoose(Part part)
    {
        if (part == benchPart)
        {
            if (!benchBusy && NextNeed(part) != "dirt")
                NextBenchTask(part);
        }
        else if (HasIssue(part))
        {
            _ = ToBench(part);
        }
        else if (Rebuilding && !part.screw)
        {
            wrongTap = (part, time);
        }
        else
        {
            FlashGold(part);
        }
    }

    void TickWrongTap()
    {
        if (wrongTap is not var (part, tappedAt) || g.mode == Mode.Pending || time - tappedAt < WrongTapDelay + StallMs / 1000)
            return;
        wrongTap = null;
        if (phase != Phase.Work || lost)
            return;
        if (part.inDevice)
            TryRemove(part);
        else if (Rebuilding)
            _ = ShowWayIn(part);
    }

    void TickFlip()
    {
        if (flipWanted is not var (target, until))
            return;
        if (CanFlip)
            Flip(target);
        else if (time > until)
            flipWanted = null;
    }

    /// <summary>Notes a tap, and when it is the second on one thing, turns that over. True when it did.</summary>
    public bool DoubleTap(float x, float y, float downT, float upT)
    {
        var at = new Vector2(x, y);
        var before = lastTap;
        // Some windows stamp a press only when the frame asks for it.
        var target = upT - downT < DoublePressMs + StallMs ? FlipTarget(x, y) : null;
        lastTap = target == null ? null : (upT, at, target.Value);

        if (before is not { } first || first.target != target)
            return false;
        if (downT - first.upAt is var pause && (pause < 0 || pause > DoubleGapMs + StallMs) || Vector2.Distance(first.at, at) > DoubleReach)
            return false;
        lastTap = null;
        return Flip(first.target);
    }

    bool Flip((string kind, Part? part) target)
    {
        (wrongTap, flipWanted) = (null, null);
        switch (target)
        {
            case ("mat" or "device", _) when !CanFlip:
                flipWanted = (target, time + FlipPatience);
                return true;
            case ("mat", { } part):
                _ = FlipOnMat(part);
                return true;
            case ("bench", _) when Cleaning.On && !taskOpen && !lost:
                flipLessonDone = true;
                FlipBenchPart();
                return true;
            case ("device", _):
                FlipNext(LessonFlipFace());
                return true;
            default:
                return false;
        }
    }

    /// <summary>Two taps on the bare mat tidy it.</summary>
    public bool BareMatDoubleTap(float x, float y, float t)
    {
        if (PickPart(x, y) != null || FlipTarget(x, y) != null)
            return false;
        bool second = t - bareTapAt < BareGapMs + StallMs && Vector2.Distance(bareTapXY, new Vector2(x, y)) <= BareReach;
        bareTapXY = new Vector2(x, y);
        bareTapAt = second ? float.NegativeInfinity : t;
        if (second)
            Mat.RetidyMat();
        return second;
    }

    /// <summary>Tells a player who taps a screw that it must be turned; in later jobs in words only to one who taps again.</summary>
    public void HoldTip(Part screw)
    {
        const float Again = 8;
        float since = time - holdTipAt;
        if (since < 2)
            return;
        holdTipAt = time;
        Hints.onDriverTip?.Invoke(screw, DriverTipSeconds);
        if (index > LastScrewTipJob && since > Again)
            return;
        string tip = driver is { Shown: true }
            ? Lang.T("Bench/Drag_The_Screwdriver_To_A", "Drag the screwdriver to a screw")
            : Lang.T("Bench/Hold_To_Unscrew", "Hold to unscrew");
        hud.Headline(tip, 1.6f);
    }
}
