namespace Velmora.Bench;

// The hints that the button asks for. Each tap adds a target, and each hint ends by itself when its step is done.
public sealed partial class Hints
{
    /// <summary>Oldest first.</summary>
    public readonly List<BtnHint> btnHints = [];

    readonly List<Part> hinted = [];

    public int HintsUsed { get; private set; }
    public bool ButtonHintOn => btnHints.Count > 0;
    public Part? ButtonHinted => ButtonHintOn ? btnHints[^1].p : null;
    public Node? ButtonHintGhost => ButtonHintOn ? btnHints[^1].ghost : null;
    public IReadOnlyList<Part> ButtonHintedAll => hinted;
    public Part? ButtonHintOutlined
    {
        get
        {
            foreach (var part in hinted)
            {
                if (!part.busy)
                    return part;
            }
            return null;
        }
    }

    /// <summary>A tap now would give a hint.</summary>
    public bool ButtonHintReady => BenchHintCan() || (level.AtDevice && !level.AnyBusy && NextHintPart() != null);

    /// <summary>It changes whenever the job moves on.</summary>
    public int ProgressKey
    {
        get
        {
            var key = new HashCode();
            foreach (var part in level.parts)
                key.Add((part.inDevice, part.dirtClean, part.broken, part.refinished, part.style.painted, part.style.stuck));
            key.Add((level.phase, level.RepairBench.benchPart, Maths.RoundEven(10 * level.Cleaning.CleanLeft), level.Refinishing.refStage));
            key.Add(Maths.RoundEven(10 * (level.Styling.stylePart?.style.coat?.Coverage() ?? 0)));
            return key.ToHashCode();
        }
    }

    /// <summary>A ghost in its seat shows that the part belongs there.</summary>
    public bool ShowsSeatOf(Part part)
    {
        foreach (var hint in btnHints)
        {
            if (hint.p == part && hint.ghost != null)
                return true;
        }
        return Ghosts.Shows(part);
    }

    /// <summary>The button's action; false when there is no hint to give.</summary>
    public bool ButtonHint()
    {
        bool given = BenchHintFinish() || StartButtonHint();
        HintsUsed += given ? 1 : 0;
        return given;
    }

    /// <summary>The next target that has no hint yet. While something is still to come out, nothing is hinted to go in.</summary>
    public Part? NextHintPart()
    {
        if (!ButtonHintOn)
            return HintPart();
        var next = FindHintPart(skip: hinted);
        return next is { inDevice: false } && btnHints.Exists(static hint => hint.kind == HintKind.Out) ? null : next;
    }

    public bool StartButtonHint()
    {
        if (level.phase != Phase.Work || NextHintPart() is not { busy: false } part)
            return false;
        StopIdleHint();
        var hint = new BtnHint(part, part.inDevice ? HintKind.Out : Level.HasIssue(part) ? HintKind.Fix : HintKind.In, level.time);
        btnHints.Add(hint);
        hinted.Add(part);
        if (hint.kind == HintKind.In)
            hint.ghost = Ghosts.MakeHintGhost(part);
        PointPart(part);
        _ = BringIntoView(hint);
        return true;
    }

    /// <summary>For whoever asks while there is nothing more to hint: the player may have turned away from what is hinted.</summary>
    public void ShowButtonHintAgain()
    {
        if (!ButtonHintOn)
            return;
        StopIdleHint();
        var next = FindHintPart();
        var hint = btnHints.Find(hint => hint.p == next) ?? btnHints[0];
        hint.sweepAt = level.time;
        _ = BringIntoView(hint);
    }

    /// <summary>Whoever goes on with another part than the one that is hinted has no more use for the hint. Who has asked for several has a plan.</summary>
    public void NoteMove(Part part)
    {
        inVain = 0;
        if (hinted is [var one] && one != part)
            StopButtonHint();
    }

    async TweenTask BringIntoView(BtnHint hint)
    {
        // Seen squarely, a screw may lie behind another part.
        if (hint.kind != HintKind.Fix && !(hint.kind == HintKind.Out && hint.p.screw && level.Sight.InView(hint.p)))
            await (hint.kind == HintKind.In ? level.View.TurnToHole(hint.p, 0.6f) : level.View.AutoTurnToFace(hint.p, 0.6f));
        if (level.alive)
            level.View.StepBackFor(hint.p);
    }

    public void TickButtonHint()
    {
        for (int i = btnHints.Count - 1; i >= 0; i--)
        {
            if (level is not { phase: Phase.Work, lost: false, alive: true } || IsDone(btnHints[i]))
                StopOneHint(btnHints[i]);
        }
        if (!ButtonHintOn)
            return;

        float pulse = PulseSince(btnHints[0].at, PulseSeconds);
        if (outlined is [var first, ..] && hinted.Contains(first))
            Outlines.HintGain = 0.4f + 0.6f * pulse;
        else if (idleHinted == null)
            Outlines.HintGain = 1;
        Ghosts.Pulse(PulseSince(btnHints[0].at, 1.4f));
        foreach (var hint in btnHints)
            Show(hint, pulse);
    }

    void Show(BtnHint hint, float pulse)
    {
        var part = hint.p;
        // Twins swap seats while one of them is carried.
        if (hint.ghost is { } ghost)
            (ghost.LocalPosition, ghost.LocalRotation) = (part.homePos, part.homeQuat);
        if (part.busy)
            return;
        Cues.Glow(part, Cues.Gold, 0.1f + 0.22f * pulse);
        if (level.time < hint.sweepAt || part == level.Carrying.dragging)
            return;
        hint.sweepAt = level.time + 2.4f;
        level.Finale.SweepOver(part.obj, 0.8f);
        // A screw is too small for its glow to be noticed.
        if (hint.kind == HintKind.Out && part.screw)
            Circle(part, 1.2f);
    }

    bool IsDone(BtnHint hint) => hint.kind switch
    {
        HintKind.Out => !hint.p.inDevice,
        HintKind.In => hint.p.inDevice,
        _ => !Level.HasIssue(hint.p) || hint.p == level.RepairBench.benchPart,
    };

    public void StopButtonHint()
    {
        while (ButtonHintOn)
            StopOneHint(btnHints[^1]);
    }

    void StopOneHint(BtnHint hint)
    {
        btnHints.Remove(hint);
        hinted.Remove(hint.p);
        Cues.Glow(hint.p, Cues.Gold, 0);
        hint.ghost?.DestroyNow();
        if (!ButtonHintOn)
            Ghosts.DropHintMaterials();
    }
}
