namespace Velmora.Bench;

/// <summary>
/// The job's side of all guidance: which part comes next, and showing it. The lessons and the hint button say when. This file holds the
/// target, the outline and the idle hints.
/// </summary>
public sealed partial class Hints(Level level) : Topic(level)
{
    /// <summary>Seconds of calm before an idle hint, and before an idle blink.</summary>
    public const float IDLE_HINT = 7, IDLE_BLINK = 40;

    /// <summary>Idle hints are given in jobs below this index.</summary>
    public const int FreeHintsUntil = 3;

    /// <summary>Seconds of one pulse.</summary>
    const float PulseSeconds = 1.6f;

    const float OutlineFadeSeconds = 0.12f;

    /// <summary>Seconds of calm after which whoever works in vain is shown the next part.</summary>
    const float LookSeconds = 2.5f;

    /// <summary>Set by the lessons: shows the parts that are in the way, for so many seconds.</summary>
    public Action<IReadOnlyList<Part>, float>? onDriverTip;

    readonly Xray xray = new();
    readonly HintSweep idleSweep = new(level), nextSweep = new(level);
    readonly List<Part> outlineWaiting = [], outlined = [];

    /// <summary>What glows along with the hinted part: all that the answer to a wrong move is about.</summary>
    public readonly List<Part> alsoHinted = [];

    (Part? part, (Phase, bool, int, int) state, float at)? hintMemo;
    float idleSweepAt;

    public Glints Glints { get; } = new(level);
    public SeatGhosts Ghosts { get; } = new(level);

    public Part? idleHinted { get; private set; }

    /// <summary>The idle hint shows the screw's hole, not the screw.</summary>
    public bool idleHintGhost { get; private set; }

    /// <summary>Seconds of calm without any input.</summary>
    public float hintIdle { get; private set; }
    public float idleHintAt { get; private set; }
    public float idleBlinkUntil { get; private set; } = -1;

    /// <summary>
    /// The player's busy seconds since a part last came or went, or was shown. A mouse looks round and clicks about without cease, so the calm that
    /// a blink waits for would never come.
    /// </summary>
    float inVain;

    /// <summary>The blink is for who has worked on in vain: plain to see, and longer.</summary>
    bool blinksPlainly;

    /// <summary>The player has long done nothing, or has long done nothing that helped and now looks.</summary>
    public bool BlinkDue => hintIdle >= IDLE_BLINK || (hintIdle >= LookSeconds && InVain);

    bool InVain => Input.ByMouse && inVain >= IDLE_BLINK;

    /// <summary>The part glows as the answer to a wrong move: at full strength, and whatever the player holds meanwhile.</summary>
    public bool answering { get; private set; }

    (IReadOnlyList<Part> parts, float until) pointedOut = ([], -1);

    /// <summary>Set by lessons and probes: the device doesn't sway, and no part is taken back.</summary>
    public bool lessonHoldStill { get; set; }
    public float sheetTipUntil { get; private set; } = -99;

    public float ScrewBlinkSeconds => MathF.Max(0, level.plan?.screwBlink ?? 0);

    public bool HintCalm =>
        level is { AtDevice: true, RepairBench.benchBusy: false, RepairBench.taskOpen: false, Hands.Touching: false }
        && level is { Carrying.dragging: null, Unscrewing.hold: null, Screwdriver.DriverOn: false, Hands.toolHeld: false };

    /// <summary>The target of all hints. Many ask in every frame, so the answer holds for a moment while no part comes or goes.</summary>
    public Part? HintPart()
    {
        var (taken, busy) = (0, 0);
        foreach (var part in level.parts)
            (taken, busy) = (taken + (part.inDevice ? 0 : 1), busy + (part.busy ? 1 : 0));
        var state = (level.phase, level.Order.tearDone, taken, busy);
        if (hintMemo is not { } memo || memo.state != state || level.time - memo.at >= 0.25f)
            hintMemo = memo = (FindHintPart(), state, level.time);
        return memo.part;
    }

    public Part? PartToOutline() =>
        level.Carrying.dragging ?? (level.Hands.g.aim is (Touched.Loose, { } touched, _) ? touched : null)
            ?? (level.RepairBench.benchPart is { HasDirt: false, HasRefinish: false } ? level.RepairBench.benchPart : null)
            ?? (idleHintGhost ? null : idleHinted) ?? ButtonHintOutlined;

    /// <summary>Outlines that part; if it is the button's, then all the button's parts. An outline fades in and out.</summary>
    public void OutlineStep(Part? sel, float dt)
    {
        outlineWaiting.Clear();
        foreach (var hint in btnHints)
        {
            if (!hint.p.busy)
                outlineWaiting.Add(hint.p);
        }
        xray.Show(outlineWaiting);

        if (sel != ButtonHintOutlined)
        {
            outlineWaiting.Clear();
            if (sel != null)
                outlineWaiting.Add(sel);
            foreach (var part in alsoHinted)
            {
                if (sel == idleHinted && !part.busy)
                    outlineWaiting.Add(part);
            }
            // Through the device, a screw's outline would lie beside its well, or on the wrong side.
            for (int i = outlineWaiting.Count - 1; i >= 0; i--)
            {
                if (outlineWaiting[i] is { screw: true, inDevice: true } hidden && !level.Sight.ScrewSeen(hidden))
                    outlineWaiting.RemoveAt(i);
            }
        }
        bool any = outlineWaiting.Count > 0;
        Outlines.HintShare = Maths.MoveTowards(Outlines.HintShare, any ? 1 : 0, dt / OutlineFadeSeconds);
        // What fades out keeps the brightness that it had.
        if (any && idleHinted == null && !ButtonHintOn)
            Outlines.HintGain = 1;
        if (outlineWaiting.SequenceEqual(outlined) || (!any && Outlines.HintShare > 0))
            return;
        outlined.Clear();
        outlined.AddRange(outlineWaiting);
        Outlines.SetHint(outlined.SelectMany(static part => part.renderers));
    }

    public void StartIdleHint()
    {
        if (level.index >= FreeHintsUntil || IdleTarget() is not var (part, byGhost) || Level.HasIssue(part)
            || (byGhost && level.index < 2))
            return;
        (idleHinted, idleHintGhost, idleHintAt) = (part, byGhost, level.time);
        PointPart(part);
    }

    /// <summary>What is hinted comes out whichever way it is pulled.</summary>
    void PointPart(Part part)
    {
        if (part is { inDevice: true, screw: false })
            level.Hands.PointPart(part, 5);
    }

    /// <summary>One pulse, and no sweep. Who has worked in vain gets three, and a light that runs over the part.</summary>
    public void StartIdleBlink()
    {
        if (IdleTarget() is not var (part, byGhost) || (Level.HasIssue(part) && !part.inDevice))
            return;
        (idleHinted, idleHintGhost, idleHintAt, blinksPlainly) = (part, byGhost, level.time, InVain);
        (idleSweepAt, idleBlinkUntil) = (level.time + (blinksPlainly ? 0 : 99), level.time + PulseSeconds * (blinksPlainly ? 3 : 1));
        inVain = 0;
        // From here the device may look finished: then a hand shows which way to turn it.
        if (blinksPlainly && level.Sight.IsHidden(part))
            level.Refusals.Sought = part;
    }

    /// <summary>A screw that is to go back is shown by its hole.</summary>
    (Part part, bool byGhost)? IdleTarget()
    {
        if (idleHinted != null || ButtonHintOn || !HintCalm || level.AnyBusy || HintPart() is not { } part)
            return null;
        bool byGhost = level.Assembling && part is { screw: true, inDevice: false };
        return !byGhost || level.Marks.Ghosts.HoleShown(part) ? (part, byGhost) : null;
    }

    public void StopIdleHint()
    {
        if (idleHinted is not { } part)
            return;
        ShowPulse(part, 0, 0);
        foreach (var other in alsoHinted)
            ShowPulse(other, 0, 0);
        alsoHinted.Clear();
        (idleHinted, idleHintGhost, idleBlinkUntil, blinksPlainly, answering) = (null, false, -1, false, false);
        pointedOut.until = MathF.Min(pointedOut.until, level.time);
    }

    public void NoteInput()
    {
        hintIdle = 0;
        StopIdleHint();
    }

    public void TickIdleHint(float dt)
    {
        bool calm = HintCalm && !level.AnyBusy;
        idleSweep.Tick(calm);
        nextSweep.Tick(calm);
        if (!level.AtDevice)
            inVain = 0;
        else if (hintIdle < LookSeconds && !level.Lock.InputLocked)
            inVain += View.HandTime(dt);
        if (!(calm || answering) || (idleBlinkUntil > 0 && level.time >= idleBlinkUntil))
        {
            NoteInput();
            return;
        }
        if (!level.Lock.InputLocked)
            hintIdle += View.HandTime(dt);
        // What the player looks for may lie behind the enlarged device.
        if (hintIdle > IDLE_HINT && level.View.LooksClosely && HintPart() is { } sought)
            level.View.StepBackFor(sought);
        if (idleHinted is not { } part)
            return;

        bool waits = part.inDevice != level.Assembling || (answering && !part.inDevice);
        if (idleHintGhost ? !part.inDevice && level.Marks.Ghosts.HoleShown(part) : waits && !part.busy)
            PulseIdleHint(part);
        else
            StopIdleHint();
    }

    void PulseIdleHint(Part part)
    {
        var (pulse, strength) = (PulseSince(idleHintAt, PulseSeconds), ButtonHintOn || answering || blinksPlainly ? 1 : 0.4f);
        // What is read of now must be found now.
        if (answering)
            pulse = MathF.Max(pulse, 0.5f);
        Outlines.HintGain = (0.35f + 0.65f * pulse) * strength;
        if (!idleHintGhost && level.time >= idleSweepAt)
        {
            idleSweepAt = level.time + 3;
            idleSweep.Run(part, PulseSeconds);
        }
        ShowPulse(part, pulse, strength);
        foreach (var other in alsoHinted)
            ShowPulse(other, pulse, strength);
    }

    /// <summary>One moment of the glow, or of the hole that grows; a strength of 0 ends it.</summary>
    void ShowPulse(Part part, float pulse, float strength)
    {
        if (idleHintGhost)
        {
            ScaleGhost(part, 1 + 0.35f * pulse);
            return;
        }
        Cues.Glow(part, Cues.Gold, (0.12f + 0.22f * pulse) * strength);
        level.Marks.Ghosts.RingWell(part, strength > 0 && level.Marks.Ghosts.ShowsWellOnly(part) ? (0.4f + 0.6f * pulse) * strength : null);
    }

    float PulseSince(float start, float period) => MathF.Pow(MathF.Sin((level.time - start) * MathF.PI / period), 2);

    void ScaleGhost(Part screw, float by) =>
        level.Marks.Ghosts.ghosts.GetValueOrDefault(screw).node?.LocalScale = new Vector3(by * HoleGhosts.GhostScale(screw));

    /// <summary>One sweep of light and a flash; a screw is small, and flashes harder.</summary>
    public void SweepHint(Part? part)
    {
        if (part is { busy: false, obj.Alive: true })
            nextSweep.Run(part, PulseSeconds, part.screw ? new(1.8f, 3, 1.1f) : new(0.9f, 1, 0.12f));
    }

    /// <summary>
    /// Shows parts that are in the way: they glow and are outlined, and since a screw is too small for that to be seen, a ring circles the
    /// first. A screw that is to go back is shown by the holes that wait.
    /// </summary>
    public void PointOut(IReadOnlyList<Part> parts, float seconds)
    {
        StopIdleHint();
        var part = parts[0];
        idleHintGhost = part is { screw: true, inDevice: false };
        alsoHinted.AddRange(idleHintGhost ? level.Screwdriver.HolesToFill().Select(static hole => hole.part).Where(screw => screw != part)
            : parts.Skip(1));
        (idleHinted, idleHintAt, idleSweepAt, idleBlinkUntil, answering) = (part, level.time, level.time, level.time + seconds, true);
        pointedOut = ([part, .. alsoHinted], idleBlinkUntil);
        if (!part.screw || idleHintGhost)
            return;
        Circle(part, MathF.Min(seconds, 1.2f));
    }

    /// <summary>This part glows as the answer to what the hand asked for, or has until the press that is just being handled.</summary>
    public bool PointsOut(Part part) => level.time <= pointedOut.until && pointedOut.parts.Contains(part);

    /// <summary>A ring closes round a screw, as long as that can be seen.</summary>
    void Circle(Part screw, float seconds) => tw.Run(seconds, k =>
    {
        var at = world.Project(screw.obj.Position);
        if (level.Screwdriver.drv.ghost == null)
            hud.Ring(at.X, at.Y, k < 1 && screw.inDevice && level.Sight.ScrewSeen(screw) ? MathF.Min(3 * k, 1) : null);
    }, Ease.Linear);

    /// <summary>
    /// A part that hangs on a cord is jerked out; the cord's end, a node of that name, stays plugged in and then springs after it.
    /// </summary>
    public async TweenTask Tug(Part part, string holdName)
    {
        var (from, keep) = (part.obj.LocalPosition, part.obj.FindDeep(holdName));
        var (plugged, rest) = (level.inner.PointToLocal(keep?.Position ?? default), keep?.LocalPosition ?? default);
        GameAudio.Play("lift");
        await tw.Run(0.75f, k =>
        {
            part.obj.LocalPosition = from + part.outDir * (0.5f * MathF.Pow(k, 1.4f) + 0.07f * k * MathF.Sin(14 * MathF.PI * k));
            keep?.Position = level.inner.PointToWorld(plugged);
        }, Ease.Linear);
        if (!level.alive)
            return;

        GameAudio.Play("pop");
        HapticUtility.Play(HapticCode.H3);
        if (keep == null)
            return;
        var off = keep.LocalPosition - rest;
        await tw.Run(0.25f, k => keep.LocalPosition = rest + off * (1 - k) * (1 - k) * MathF.Cos(2.5f * MathF.PI * k), Ease.Linear);
    }

    public void SheetOpened() => sheetTipUntil = -99;

    public void Dispose()
    {
        StopButtonHint();
        Outlines.SetHint(null);
        (Outlines.HintGain, Outlines.HintShare) = (1, 1);
        Outlines.SetIssue(null);
    }
}
