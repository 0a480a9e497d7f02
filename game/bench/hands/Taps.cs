namespace Velmora.Bench;

/// <summary>Taps and double taps.</summary>
public sealed class Taps(Level level) : Topic(level)
{
    const float GhostReach = 30;

    /// <summary>A click that misses a screw by no more may have been aimed before the device came to rest.</summary>
    const float JustBeside = 30;

    /// <summary>A double tap: its longest press, the longest pause, and how far apart its taps may be.</summary>
    const float DoublePressMs = 350, DoubleGapMs = 300, DoubleReach = 36;
    const float BareGapMs = 320, BareReach = 40;

    /// <summary>Seconds for which a tap that needs an answer waits to see whether it is the first of two.</summary>
    const float WrongTapDelay = 0.3f;

    /// <summary>
    /// A turn that is asked for while something moves is made when that has come to rest, if it does within these
    /// seconds.
    /// </summary>
    const float FlipPatience = 3;

    /// <summary>The index of the last job in which the player is reminded how screws are turned.</summary>
    public const int LastScrewTipJob = 4;

    (float upAt, Vector2 at, (string kind, Part? part) target, Quaternion seen)? lastTap;
    (Part part, float at)? wrongTap;

    ((string kind, Part? part) target, Quaternion seen, float until)? flipWanted;

    /// <summary>The tap that last took a part out of the device: where, and the milliseconds at which it was lifted.</summary>
    (Vector2 at, float upAt) taken = (default, float.NegativeInfinity);

    /// <summary>A part of the mat that was tapped a little beside, or before it could go to the bench, and when.</summary>
    (Part part, float time)? earlyTap;
    float bareTapAt = float.NegativeInfinity;
    Vector2 bareTapXY;
    float holdTipAt = -99;

    /// <summary>The player's seconds. The job's own clock falls behind where pictures are slow, and no answer may wait for that.</summary>
    static float Seconds => Level.Now / 1000;

    public void Tap(float x, float y)
    {
        if (level.phase == Phase.Done)
            level.Finale.Toy.Tap(x, y);
        if (level.phase != Phase.Work || level.RepairBench.taskOpen)
            return;
        if (level.RepairBench.ShowsDone && GoesOn(new Vector2(x, y)))
            return;
        if (level.Lock.InputLocked)
        {
            if (TapAsAimed(new Vector2(x, y)))
                return;
            NoteEarlyTap(level.Badges.BadgeHit(x, y) ?? MovedAside(x, y) ?? level.Picking.PickPart(x, y) ?? level.Picking.LooseRound(x, y)
                ?? LyingNear(x, y));
            return;
        }
        var part = level.Badges.BadgeHit(x, y);
        if (part == null && level.RepairBench.benchPart == null && (TapScrew(x, y) || TapHole(x, y)))
            return;

        part ??= MovedAside(x, y) ?? (level.RepairBench.benchPart == null ? level.Picking.TakeAimed(x, y) : null)
            ?? level.Picking.PickPart(x, y) ?? level.Picking.LooseRound(x, y)
            ?? (Input.ByMouse && level.RepairBench.benchPart == null ? level.Mat.FlewPast(x, y, besideAnother: LyingNear(x, y) != null) : null)
            ?? level.Picking.SeatedBeside(x, y) ?? level.Picking.ScrewInDish(x, y)
            ?? level.View.AsAimed(() => level.Picking.PickPart(x, y) is { inDevice: true } stood ? stood : null);
        var near = part == null ? LyingNear(x, y) : null;
        if (part is { inDevice: true })
            TapSeated(part, new Vector2(x, y));
        else if (part is { busy: false } && !WorkBegins && (part == level.RepairBench.benchPart || !level.RepairBench.benchBusy))
            TapLoose(part);
        else if (near is { busy: false } && !level.Rebuilding && !Level.HasIssue(near))
            TapLoose(near);
        else
            TapUnready(part ?? near);
    }

    /// <summary>
    /// The player has seen enough of the part that is done, and goes on to the next. As long as that part is on the repair bench, the mat is
    /// out of sight, and a click means the badge that showed there.
    /// </summary>
    bool GoesOn(Vector2 at)
    {
        level.RepairBench.EndShowing();
        if (level.RepairBench.benchPart is not { } part)
            return false;
        bool isOnIt = level.Picking.PickPart(at) == part;
        NoteEarlyTap(isOnIt ? null : level.Badges.Remembered(at));
        // It may lie there for good, if something went wrong as it was finished.
        return !isOnIt || level.Lock.InputLocked || part.busy;
    }

    /// <summary>All is apart, and the work begins as soon as it lies still.</summary>
    bool WorkBegins => level.Order is { TornAll: true, tearDone: false };

    void TapUnready(Part? part)
    {
        NoteEarlyTap(part);
        if (part == null)
            level.Refusals.AnswerAgain();
    }

    /// <summary>
    /// Once all is out, a click means a part that lay here when the hand set out, or lies here, not the device that passes over it on its way
    /// to the middle, nor another part that flies past.
    /// </summary>
    Part? MovedAside(float x, float y)
    {
        if (!Input.ByMouse || !level.Order.tearDone || level.RepairBench.benchPart != null
            || level.Picking.PickPart(x, y) is { inDevice: false })
            return null;
        return level.Mat.JustLay(x, y, clicks: true)
            ?? (level.Picking.PickPart(x, y) is { } passing && (passing.busy || level.View.comesHome)
                ? level.Picking.FirstPart(x, y, static part => !part.inDevice) ?? level.Picking.LooseRound(x, y) : null);
    }

    /// <summary>The device turns to show something, but the player already knows what to take or to fill.</summary>
    bool TapAsAimed(Vector2 at)
    {
        if (!level.View.LockedOnlyToShow || level.RepairBench.benchPart != null)
            return false;
        if (level.View.AsAimed(() => HoleAt(at)) is { } screw)
            level.Screwdriver.Fill(screw);
        else if (level.Hands.g.takePart is { } part && level.Order.CanRemove(part))
            TapSeated(part, at);
        else if (!level.Assembling && (level.View.AsAimed(() => level.Picking.PickPart(at)) ?? level.Picking.PickPart(at)) is { inDevice: true } asked
            && !IsSecondOfTwo(at))
            AnswerSoon(asked);
        else
            return false;
        return true;
    }

    /// <summary>A cord or a ring is easily missed by a little. One that waits for the bench is meant before one that is done.</summary>
    Part? LyingNear(float x, float y) =>
        level.Order.tearDone && level.RepairBench.benchPart == null
            ? level.Picking.FatPick(x, y, static part => !part.inDevice && Level.HasIssue(part))
                ?? level.Picking.FatPick(x, y, static part => !part.inDevice) : null;

    void NoteEarlyTap(Part? part)
    {
        if (Input.ByMouse && level.Rebuilding && part is { inDevice: false, screw: false })
            AnswerSoon(part);
        else
            earlyTap = part != null && MayWait(part) && part != level.RepairBench.benchPart ? (part, level.time) : null;
    }

    /// <summary>It lies loose, or is all that is left of the device and has work left.</summary>
    bool MayWait(Part part) => level.parts.Contains(part) && (!part.inDevice || (level.Order.tearDone && Level.HasIssue(part)));

    /// <summary>
    /// The second of two taps on one thing turns that over, so the answer waits, other than a refusal. A tap on something else means both:
    /// what the first can move, it moves.
    /// </summary>
    void AnswerSoon(Part part)
    {
        var before = wrongTap?.part;
        wrongTap = (part, Seconds);
        if (before == part)
            return;
        if (level.Rebuilding && before is { inDevice: false, screw: false })
            _ = level.Refusals.ShowWayIn(before);
        else if (!level.Rebuilding && before is { inDevice: true } && level.Order.CanRemove(before))
            level.Refusals.TryRemove(before);
        if (level.Refusals.RefusesWayIn(part))
            wrongTap = null;
        else if (level.Rebuilding && !part.inDevice)
            level.Cues.FlashGold(part);
    }

    /// <summary>
    /// Nobody should have to tap again because something was still on its way, however long that takes. Whoever does something else meanwhile
    /// has something else in mind.
    /// </summary>
    public void TickEarlyTap()
    {
        if (earlyTap is not var (part, tappedAt))
            return;
        if (!MayWait(part) || level.phase != Phase.Work || level.Hands.HandsBusy
            || (level.RepairBench is { benchPart: not null, ShowsDone: false }))
        {
            earlyTap = null;
        }
        else if (level.time - tappedAt >= WrongTapDelay && !level.Lock.InputLocked && !part.busy && !WorkBegins
            && level.RepairBench is { benchBusy: false, benchPart: null })
        {
            earlyTap = null;
            if (part.inDevice)
                level.Refusals.TryRemove(part);
            else
                TapLoose(part);
        }
    }

    bool TapScrew(float x, float y)
    {
        if (level.Picking.ScrewAt(x, y, level.Order.CanRemove) is not { } screw)
            return false;
        TapByScrew(screw, new Vector2(x, y));
        return true;
    }

    /// <summary>A tap that is near a screw: on it, or on a part that it holds.</summary>
    public void TapByScrew(Part screw, Vector2 at)
    {
        if (Input.ByMouse && ClickedOn(screw, at))
            Fetch(screw, at);
        else if (AsksForWhatItHolds(at, screw) is { } part)
            TapSeated(part, at);
        else if (Input.ByMouse && Away(screw, at) < JustBeside)
            Fetch(screw, at);
        else
            HoldTip(screw);
    }

    bool ClickedOn(Part screw, Vector2 at)
    {
        const float HeadReach = 16;
        return level.Picking.PickPart(at) == screw || Away(screw, at) < HeadReach || level.Picking.TakeAimed(at.X, at.Y) == screw;
    }

    float Away(Part screw, Vector2 at) => Vector2.Distance(world.Project(screw.obj.Position), at);

    /// <summary>A click takes out a part, so it takes out a screw: the screwdriver comes and turns it.</summary>
    void Fetch(Part screw, Vector2 at)
    {
        if (IsSecondOfTwo(at))
        {
            level.Hints.GlowOn();
            return;
        }
        (lastTap, taken) = (null, (at, Level.Now));
        level.Screwdriver.TurnOut(screw);
        level.Hints.GlowOnWithout(screw);
    }

    /// <summary>The second of two taps that took a part out doesn't mean what lay under that.</summary>
    bool IsSecondOfTwo(Vector2 at) =>
        level.Hands.g.t - taken.upAt < DoubleGapMs + BenchHands.StallMs && Vector2.Distance(taken.at, at) <= DoubleReach;

    /// <summary>In the first jobs whoever taps beside a screw learns how it is turned; later it is the part that is asked for.</summary>
    Part? AsksForWhatItHolds(Vector2 at, Part screw) =>
        level.index > LastScrewTipJob && level.Picking.PickPart(at) is { inDevice: true, screw: false } part
            && !level.Refusals.StaysForGood(part) && level.Order.FreeOnWay(part).Contains(screw) ? part : null;

    Part? HoleAt(Vector2 at) => level.Picking.Nearest(at.X, at.Y, level.Screwdriver.HolesToFill(), GhostReach);

    /// <summary>A click here has a screw turned out, or one driven into its hole.</summary>
    public bool MeansScrew(Vector2 at) =>
        Input.ByMouse
            && ((level.Picking.ScrewAt(at.X, at.Y, level.Order.CanRemove) is { } screw && ClickedOn(screw, at)) || HoleAt(at) != null);

    bool TapHole(float x, float y)
    {
        if (HoleAt(new Vector2(x, y)) is not { } screw)
            return TapEarlyHole(new Vector2(x, y));
        if (!level.Screwdriver.HoleSeen(screw))
            level.Refusals.Guide([screw], named: true);
        else
            level.Screwdriver.Fill(screw);
        return true;
    }

    /// <summary>Its screw still rolls about in the dish, since another has just been taken: it comes as soon as it lies still.</summary>
    bool TapEarlyHole(Vector2 at)
    {
        var rolling = level.Marks.Ghosts.ghosts.Where(ghost => ghost.Value.node.Active
            && ghost.Key is { screw: true, busy: true, inDevice: false } && level.Order.MayGoIn(ghost.Key));
        if (level.Picking.Nearest(at.X, at.Y, rolling.Select(static ghost => (ghost.Key, ghost.Value.node.Position)), GhostReach) is not { } screw)
            return AskAboutHole(at);
        level.DueIn.Add(screw);
        return true;
    }

    /// <summary>The turn of its screw hasn't come, so the answer is what that waits for.</summary>
    bool AskAboutHole(Vector2 at)
    {
        // A hole may go right through the device, and what lies behind that isn't meant.
        const float Reach = 18, Inside = 12;
        var seen = level.Picking.PickPart(at);
        if (!level.Rebuilding || seen is { inDevice: true, screw: true })
            return false;
        var waiting = level.parts.FindAll(part => part is { inDevice: false, busy: false }
            && (part.screw ? level.Marks.Ghosts.HoleInView(part) : part.def.twist && level.Sight.FitFacing(part)));
        if (level.Picking.Nearest(at.X, at.Y, waiting.Select(part => (part, level.Marks.Ghosts.HoleAt(part))),
            seen is { inDevice: true } ? Reach : Inside) is not { } screw)
            return false;
        AnswerSoon(screw);
        return true;
    }

    void TapSeated(Part part, Vector2 at)
    {
        part = level.Picking.RingAround(part, at, tapped: true) ?? part;
        if (IsSecondOfTwo(at))
        {
            level.Hints.GlowOn();
            return;
        }
        // Whoever is learning to flip may be about to tap once more.
        if (part.busy || (!level.Assembling && level.Order.NoBlocker(part) && !level.View.FlipLessonUp && !AimedAtMat(at)))
        {
            level.Refusals.TryRemove(part);
            level.Hints.GlowOnWithout(part);
            (lastTap, taken) = (null, (at, Level.Now));
        }
        else
        {
            AnswerSoon(part);
        }
    }

    /// <summary>
    /// Just beside the device, or where it has only just turned to, a click takes what is there unless it is the first of two: those are
    /// meant for the bare mat, and turn the device over.
    /// </summary>
    bool AimedAtMat(Vector2 at)
    {
        return Input.ByMouse && (IsBare() || level.View.AsAimed(IsBare));

        bool IsBare() => level.Picking.PickPart(at) == null;
    }

    void TapLoose(Part part)
    {
        if (part == level.RepairBench.benchPart)
        {
            if (!level.RepairBench.benchBusy && Level.NextNeed(part) != "dirt")
                level.RepairBench.NextBenchTask(part);
        }
        else if (Level.HasIssue(part))
        {
            _ = level.RepairBench.ToBench(part);
        }
        else if (level.Rebuilding && !part.screw)
        {
            AnswerSoon(part);
        }
        else if (level.Rebuilding)
        {
            level.Hands.ExplainScrews();
        }
        else
        {
            level.Cues.FlashGold(part);
            if (level.Order.tearDone && !level.Assembling)
                AnswerSoon(part);
        }
    }

    public void TickWrongTap()
    {
        if (wrongTap is not var (part, tappedAt) || level.Hands.g.mode == Mode.Pending
            || Seconds - tappedAt < WrongTapDelay + BenchHands.StallMs / 1000)
            return;
        wrongTap = null;
        if (level.phase != Phase.Work || level.lost)
            return;
        if (part.inDevice)
        {
            level.Refusals.TryRemove(part);
            level.Hints.GlowOnWithout(part);
        }
        else if (level.Rebuilding)
        {
            _ = level.Refusals.ShowWayIn(part);
        }
        else if (level.RepairBench.benchPart == null)
        {
            level.Refusals.ShowWork(part);
        }
    }

    public void TickFlip()
    {
        if (flipWanted is not var (target, seen, until))
            return;
        if (CanFlip)
            Flip(target, seen);
        else if (level.time > until)
            flipWanted = null;
    }

    /// <summary>Notes a tap, and when it is the second on one thing, turns that over. True when it did.</summary>
    public bool DoubleTap(float x, float y, float downT, float upT)
    {
        var at = new Vector2(x, y);
        var before = lastTap;
        // Some windows stamp a press only when the frame asks for it.
        var target = upT - downT < DoublePressMs + BenchHands.StallMs ? FlipTarget(x, y) : null;
        lastTap = target == null ? null : (upT, at, target.Value, level.View.SeenAs);

        if (before is not { } first || first.target != target)
            return false;
        if (downT - first.upAt is var pause && (pause < 0 || pause > DoubleGapMs + BenchHands.StallMs)
            || Vector2.Distance(first.at, at) > DoubleReach)
            return false;
        lastTap = null;
        return Flip(first.target, first.seen);
    }

    /// <param name="seen">How the player saw the device who asked for that.</param>
    bool Flip((string kind, Part? part) target, Quaternion seen)
    {
        (wrongTap, flipWanted) = (null, null);
        switch (target)
        {
            case ("stand", _):
                level.View.FlipOnStand(seen);
                return true;
            case ("device", _) when !level.View.FlipLessonUp && level.View.AnswersFlip(seen):
                return true;
            case ("mat" or "device", _) when !CanFlip:
                flipWanted = (target, seen, level.time + FlipPatience);
                return true;
            case ("mat", { } part):
                level.DueIn.Remove(part);
                _ = level.Moves.FlipOnMat(part);
                return true;
            case ("bench", _) when level.Cleaning.On && !level.RepairBench.taskOpen && !level.lost:
                level.RepairBench.FlipBenchPart();
                return true;
            case ("device", _):
                level.View.FlipNext(level.View.LessonFlipFace());
                return true;
            default:
                return false;
        }
    }

    /// <summary>Two taps on the bare mat tidy it when nothing stands over it.</summary>
    public bool BareMatDoubleTap(float x, float y, float t)
    {
        if (level.Picking.PickPart(x, y) != null || FlipTarget(x, y) != null)
            return false;
        bool second = t - bareTapAt < BareGapMs + BenchHands.StallMs && Vector2.Distance(bareTapXY, new Vector2(x, y)) <= BareReach;
        bareTapXY = new Vector2(x, y);
        bareTapAt = second ? float.NegativeInfinity : t;
        if (second)
            level.Mat.RetidyMat();
        return second;
    }

    /// <summary>Tells a player who taps a screw that it must be turned; in later jobs in words only to one who taps again.</summary>
    public void HoldTip(Part screw)
    {
        const float Again = 8;
        float since = level.time - holdTipAt;
        if (since < 2)
            return;
        holdTipAt = level.time;
        level.Hints.onDriverTip?.Invoke([screw], Refusals.DriverTipSeconds);
        if (level.index > LastScrewTipJob && since > Again)
            return;
        string tip = level.driver is { Shown: true }
            ? Lang.T("Bench/Drag_The_Screwdriver_To_A", "Drag the screwdriver to a screw")
            : Lang.T("Bench/Hold_To_Unscrew", "Hold to unscrew");
        hud.Headline(tip, 1.6f);
    }

    /// <summary>Nothing is turned over while anything else moves.</summary>
    public bool CanFlip =>
        level.phase is Phase.Work or Phase.Style && !level.lost && !level.RepairBench.taskOpen && !level.RepairBench.benchBusy
        && level.Carrying.dragging == null && !level.Screwdriver.drv.on && level.Unscrewing.hold == null && level.Hands.ptrs.Count == 0
        && !level.Lock.InputLocked && !level.AnyBusy;

    /// <summary>
    /// "mat" with the part that lies there; anywhere else "device" or "bench", whichever stands on the stage, and "stand" for the finished
    /// device. Null where nothing can be turned over.
    /// </summary>
    public (string kind, Part? part)? FlipTarget(float x, float y)
    {
        if (level.phase == Phase.Done && !level.Finale.ShowingOff && !level.Lock.InputLocked)
            return level.Finale.Toy.ControlAt(x, y) == null ? ("stand", null) : null;
        if (level.lost)
            return null;
        // On the device, two taps are two dabs of paint, or meant for a sticker.
        if (level.phase == Phase.Style)
            return level.Picking.PickPart(x, y) == null ? ("device", null) : null;
        if (level.phase != Phase.Work)
            return null;
        // What a grab takes from just beside a thin part, a double tap turns.
        var part = level.Picking.PickPart(x, y) ?? level.Picking.LooseAt(x, y);
        if (part is { inDevice: false } && part != level.RepairBench.benchPart)
            return part is { screw: false, spot: not null } && part != level.Carrying.dragging ? ("mat", part) : null;
        if (level.RepairBench.benchPart != null)
            return ("bench", null);
        return level.AnyInDevice && level.device.Active ? ("device", null) : null;
    }
}
