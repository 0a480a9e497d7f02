namespace Velmora.Bench;

/// <summary>Taps and double taps.</summary>
public sealed class Taps(Level level) : Topic(level)
{
    /// <summary>A double tap: its longest press, the longest pause, and how far apart its taps may be.</summary>
    const float DoublePressMs = 350, DoubleGapMs = 300, DoubleReach = 36;
    const float BareGapMs = 320, BareReach = 40;

    /// <summary>The same for a mouse: the second click comes as on any desktop. A dab at the next speck of dirt is none.</summary>
    const float ClickGapMs = 500, DabReach = 12;

    /// <summary>
    /// For so long a refusal waits to see whether the tap is the first of two. These are the player's milliseconds: the job's own clock falls
    /// behind where pictures are slow, and no answer may wait for that.
    /// </summary>
    const float RefusalDelayMs = 300;

    /// <summary>The index of the last job in which a tap beside a screw is taken for one on it.</summary>
    public const int LastScrewTipJob = 4;

    /// <summary>When it was lifted and where, what it would turn over, and the part that it meant.</summary>
    (double upAt, Vector2 at, (string kind, Part? part) target, Part? meant)? lastTap;

    /// <summary>
    /// A part in the device whose tap may be the first of two, as it is blocked or the lesson on flipping shows; when it came, also after how many
    /// headlines and by the job's time, and whether it takes the part.
    /// </summary>
    (Part part, double at, (int line, float time) asked, bool takes)? heldTap;

    /// <summary>The tap that last took a part out of the device, or filled a hole: where, and the milliseconds at which it was lifted.</summary>
    (Vector2 at, double upAt) taken = (default, float.NegativeInfinity);

    /// <summary>Taps that follow count as lifted no later than this: whoever taps on and on wants the next part.</summary>
    double quietUntil;

    /// <summary>The same of the tap that last turned the device over.</summary>
    (Vector2 at, double upAt) turned = (default, float.NegativeInfinity);

    /// <summary>The last tap on the bare mat.</summary>
    (Vector2 at, double upAt) bare = (default, float.NegativeInfinity);
    float holdTipAt = -99;

    /// <param name="aim">What the press was found to mean as it landed.</param>
    public void Tap(Aim aim, Vector2 at)
    {
        if (level.phase == Phase.Done)
            level.Finale.Toy.Tap(at.X, at.Y);
        if (aim.part == null && level.RepairBench.NextAt(at) is { } next)
            aim = new Aim(Touched.Loose, next);
        if (level.phase != Phase.Work || level.RepairBench.taskOpen || level.FoundItems.FoundOpen || aim.part is not { } part
            || (aim.on != Touched.Hole && IsSecondOfTwo))
            return;
        switch (aim.on)
        {
            case Touched.Screw when !level.Rebuilding && AsksForWhatItHolds(aim) is { } held:
                TapSeated(held, at);
                break;
            case Touched.Screw when !level.Rebuilding:
                HoldTip(part);
                break;
            case Touched.Hole:
                NoteTaken(at);
                level.Errands.Run(part, () => Moves(part), () => level.Screwdriver.Fill(part), inTurn: true);
                break;
            case Touched.Seated when !level.Rebuilding:
                TapSeated(part, at);
                break;
            case Touched.Loose when Level.HasIssue(part):
                level.Errands.Run(part, () => Moves(part) || level.RepairBench.MakesReady, () => _ = level.RepairBench.ToBench(part));
                break;
            case Touched.OnBench when Level.NextNeed(part) == "broken":
                level.Errands.Run(null, () => Moves(part) || level.RepairBench.benchBusy, () => level.RepairBench.NextBenchTask(part));
                break;
            case Touched.Screw or Touched.Loose or Touched.Seated:
                level.Cues.FlashGold(part);
                break;
        }
    }

    /// <summary>In the first jobs whoever taps beside a screw learns how it is turned; later it is the part that is asked for.</summary>
    Part? AsksForWhatItHolds(Aim aim) =>
        level.index > LastScrewTipJob && aim.beside is { inDevice: true, screw: false } part
            && level.Order.FreeOnWay(part).Contains(aim.part!) ? part : null;

    /// <summary>A tap has moved what lay here.</summary>
    public void NoteTaken(Vector2 at) => (lastTap, taken, quietUntil) = (null, (at, Level.Now), Level.Now + ClickGapMs);

    /// <summary>
    /// The press is the second of two taps that moved a part, or comes after two that turned the device over, and doesn't mean what lies there
    /// now.
    /// </summary>
    public bool IsSecondOfTwo => Follows(taken) || Follows(turned);

    bool Follows((Vector2 at, double upAt) tap) => level.Hands.g.t - tap.upAt < (Input.ByMouse ? ClickGapMs : DoubleGapMs) + BenchHands.StallMs
        && Vector2.Distance(tap.at, level.Hands.g.Start) <= Input.ClickSlop(DoubleReach);

    bool Moves(Part part) => part.busy || level.Lock.HandsOff;

    void TapSeated(Part part, Vector2 at)
    {
        if (level.Hands.g.glowed is { } hidden)
        {
            _ = level.View.LookInto(hidden, 0.6f);
            return;
        }
        bool free = level.Order.MayComeOut(part);
        // Whoever is learning to flip may be about to tap once more. A tap on another part is no second one.
        if (!free || level.View.FlipLessonUp)
        {
            if (heldTap is (var other, _, _, true) && other != part)
                Take(other);
            heldTap = (part, Level.Now, (hud.headline.Count, level.time), free || level.Order.ComesFree(part));
            return;
        }
        NoteTaken(at);
        Take(part);
    }

    /// <summary>Takes it out, or says why not, as soon as what holds it has come to rest.</summary>
    void Take(Part part) =>
        level.Errands.Run(part, () => Moves(part) || level.Order.ComesFree(part), () => level.Moves.TryRemove(part));

    public void TickWrongTap()
    {
        // What has come out can't be left where it was when the second click comes.
        if (heldTap is not var (part, tappedAt, asked, takes) || level.Hands.g.mode == Mode.Pending
            || Level.Now - tappedAt < (takes && Input.ByMouse ? ClickGapMs : RefusalDelayMs) + BenchHands.StallMs)
            return;
        heldTap = null;
        // The player may have asked for something else since.
        if (level.phase != Phase.Work || level.lost || level.Errands.Waiting)
            return;
        if (takes)
            Take(part);
        // What has been taken out of its way meanwhile was asked for by itself.
        else if (!level.Order.NoBlocker(part))
            level.Moves.TryRemove(part, asked);
    }

    /// <summary>Tells a player who taps a screw how it is turned.</summary>
    public void HoldTip(Part screw)
    {
        const float Again = 2;
        if (level.time - holdTipAt < Again)
        {
            level.Cues.FlashGold(screw);
            return;
        }
        holdTipAt = level.time;
        level.Hints.onDriverTip?.Invoke([screw], Refusals.TipSeconds);
        hud.Headline(level.driver is { Shown: true }
            ? Lang.T("Bench/HOLD_The_Screw_Or", "HOLD the screw, or use the SCREWDRIVER") : Lang.T("Bench/Hold_To_Unscrew", "Hold to unscrew"), 1.6f);
        // Whoever has just turned one out knows.
        level.Refusals.SaidUntil(static moved => moved.screw);
    }

    /// <summary>Notes a tap, and when it is the second on one thing, turns that over. True when no more is to come of it.</summary>
    public bool DoubleTap(Vector2 at, double upT)
    {
        // Nor is a third one meant for what lies there now.
        if (Follows(taken))
        {
            (lastTap, taken.upAt) = (null, Math.Min(Level.Now, quietUntil));
            return true;
        }
        var (before, downT, aim) = (lastTap, level.Hands.g.t, level.Hands.g.aim);
        // Some windows stamp a press only when the frame asks for it.
        bool quick = upT - downT < DoublePressMs + BenchHands.StallMs;
        var target = quick ? FlipTarget(at) : null;
        lastTap = target == null ? null : (upT, at, target.Value, aim.part);

        // What still turns may have slipped away from under the second of two taps.
        if (!quick || before is not { } first || (target ?? first.target) != first.target)
            return false;
        float reach = Input.ByMouse && first.target.kind == "bench" ? DabReach : Input.ClickSlop(DoubleReach);
        if (downT - first.upAt is var pause && (pause < 0 || pause > (Input.ByMouse ? ClickGapMs : DoubleGapMs) + BenchHands.StallMs)
            || Vector2.Distance(first.at, at) > reach)
            return false;
        lastTap = null;
        // Who had just missed a part that may come, and now has it, wants that.
        bool putRight = Input.ByMouse && aim is (Touched.Seated, { } free, _) && free != first.meant && level.Order.MayComeOut(free);
        return !putRight && Flip(first.target);
    }

    bool Flip((string kind, Part? part) target)
    {
        switch (target)
        {
            // Each of the two asks for the repair bench.
            case ("mat", { } part) when Level.HasIssue(part) && (level.Order.tearDone || level.Order.TornAll):
                return false;
            case ("mat", { } part) when CanFlip:
                level.Errands.Run(part, () => Moves(part) || ThingsMove, () => _ = level.Moves.FlipOnMat(part));
                break;
            case ("bench", _) when level.Cleaning.On && !level.RepairBench.taskOpen && !level.lost:
                level.RepairBench.FlipBenchPart();
                break;
            case ("device", _) when CanFlip:
                turned = (level.Hands.g.Start, Level.Now);
                level.Leaning.Forget();
                level.Errands.Run(null, () => ThingsMove, () => level.View.FlipNext(level.View.LessonFlipFace()));
                break;
            default:
                return false;
        }
        heldTap = null;
        return true;
    }

    /// <summary>Two taps on the bare mat tidy it.</summary>
    public bool BareMatDoubleTap(Vector2 at, double t)
    {
        if (level.RepairBench.benchPart != null || PartAt(at) != null)
            return false;
        bool second = t - bare.upAt < BareGapMs + BenchHands.StallMs && Vector2.Distance(bare.at, at) <= BareReach;
        bare = (at, second ? float.NegativeInfinity : t);
        if (second)
            level.Mat.RetidyMat();
        return second;
    }

    bool CanFlip => level is { phase: Phase.Work, lost: false, RepairBench.taskOpen: false, Carrying.dragging: null, Unscrewing.hold: null }
        && !level.Screwdriver.drv.on;

    /// <summary>Nothing is turned over while a part comes out of the device or goes in, or something turns already.</summary>
    bool ThingsMove => level.Lock.InputLocked || level.RepairBench.benchBusy
        || level.parts.Exists(part => part.busy && (part.inDevice || part.obj.Parent == level.inner));

    /// <summary>A cursor means what it was on as it landed. That may have dipped or slipped away, or been just missed.</summary>
    Part? PartAt(Vector2 at) =>
        Input.ByMouse && level.Hands.g.aim is (Touched.Loose or Touched.Seated, { } meant, _) ? meant : level.Picking.PickPart(at);

    /// <summary>The hand that shows how a part is turned over may point into a hole of it.</summary>
    Part? RoundCursor(Vector2 at) =>
        Input.ByMouse && level.RepairBench.benchPart is { } part && level.Picking.OnOrNear(near => near == part, at) ? part : null;

    /// <summary>"mat" with the part that lies there, "device", or "bench". Null where there is nothing to turn over.</summary>
    (string kind, Part? part)? FlipTarget(Vector2 at)
    {
        if (level.phase != Phase.Work || level.lost || (PartAt(at) ?? RoundCursor(at)) is not { } part)
            return null;
        // A tap on a part that is still on its way there meant something else.
        if (part == level.RepairBench.benchPart)
            return level.RepairBench.benchBusy ? null : ("bench", null);
        if (part.inDevice)
            return level.RepairBench.benchPart == null && level.device.Active ? ("device", null) : null;
        return part is { screw: false, spot: not null } && part != level.Carrying.dragging ? ("mat", part) : null;
    }
}
