namespace Velmora.Bench;

/// <summary>What the bench and the hands ask of hints and lessons. None of them shows yet.</summary>
public sealed partial class Hints(Level level) : Topic(level)
{
    /// <summary>A hint that the player asked for with the button.</summary>
    public sealed class ButtonHint
    {
        public Node? ghost;
    }

    /// <summary>The hand that shows how the screwdriver is used.</summary>
    public sealed class Demo
    {
        public bool on, posed;
        public float x, y;
        public Part? onScrew;
    }

    // The idle hint: the tick pulses it, once somebody starts it.
    public Part? idleHinted { get; private set; }
    public bool idleHintGhost { get; private set; }
    public float hintIdle { get; private set; }
    public float idleHintAt { get; private set; }
    public float idleBlinkUntil { get; private set; } = -1;
    float idleSweepAt;

    public readonly List<ButtonHint> btnHints = [];

    // Lessons.
    public readonly Demo demo = new();
    public Action<Part, float>? onDriverTip;
    public bool lessonHoldStill { get; private set; }
    public float sheetTipUntil { get; private set; } = -99;

    public Part? ButtonHintOutlined => null;
    public float TutLineTop => world.topInset + 10;

    public bool HintCalm =>
        level.phase == Phase.Work && !level.lost && level.benchPart == null && !level.benchBusy && !level.taskOpen && level.Fingers == 0
        && level.dragging == null && level.hold == null
        && !level.toolHeld;
    public static bool OldTutRub => Switches.Has("-oldtutrub");

    public Part? IdleHintOutlined => idleHintGhost ? null : idleHinted;

    public Part? HintPart() => level.FindHintPart();

    public void StartIdleHint(Part part) => (idleHinted, idleHintAt) = (part, level.time);

    public void StopIdleHint() => idleHinted = null;

    /// <summary>
    /// Stands in for the lessons' hand: the part flashes, and since a screw is too small for that to be seen, a ring circles it.
    /// </summary>
    public void PointOut(Part part, float seconds)
    {
        level.FlashGold(part);
        if (part is not { screw: true, inDevice: true })
            return;
        tw.Run(MathF.Min(seconds, 1.2f), k =>
        {
            var at = world.Project(part.obj.Position);
            if (level.drv.ghost == null)
                hud.Ring(at.X, at.Y, k < 1 && part.inDevice && level.ScrewSeen(part) ? MathF.Min(3 * k, 1) : null);
        }, Ease.Linear);
    }

    public void StopButtonHint() { }

    public void TickButtonHint() { }

    public void OutlineStep(Part? part) { }

    void TickDirtyUp() { }

    void TickBrushDemo(float dt) { }

    void TickSeatGhost() { }

    public void ScrewSparkle(Part part) { }

    public TweenTask Tug(Part part, string hold) => TweenTask.Done();

    public void SheetOpened() => (level.misses, sheetTipUntil) = (0, -99);

    public void NoteInput()
    {
        hintIdle = 0;
        StopIdleHint();
    }

    public Part? PartToOutline() =>
        level.dragging ?? level.g.dragPart
            ?? (level.benchPart is { HasDirt: false, HasRefinish: false } ? level.benchPart : IdleHintOutlined ?? ButtonHintOutlined);

    public void TickTeach20(float dt)
    {
        TickDirtyUp();
        TickBrushDemo(dt);
        TickSeatGhost();
        hud.BadgeBlink = false;
        if (hud.TutLineOn)
            hud.TutLineAt(tutLineTopNow ?? TutLineTop);
    }

    public void TickIdleHint(float dt)
    {
        if (level.AnyBusy || !HintCalm || (idleHinted != null && idleBlinkUntil > 0 && level.time >= idleBlinkUntil))
        {
            hintIdle = 0;
            StopIdleHint();
            return;
        }
        if (level.time >= level.inputLockedUntil)
            hintIdle += dt;
        if (idleHinted is not { } part)
            return;

        if (idleHintGhost ? !part.inDevice && level.HoleShown(part) : part.inDevice != level.Assembling)
            PulseIdleHint(part);
        else
            StopIdleHint();
    }

    void PulseIdleHint(Part part)
    {
        var pulse = MathF.Pow(MathF.Sin((level.time - idleHintAt) * MathF.PI / 1.6f), 2);
        var strength = btnHints.Count > 0 ? 1 : 0.4f;
        Outlines.HintGain = (0.35f + 0.65f * pulse) * strength;
        if (idleHintGhost && level.ghosts.TryGetValue(part, out var ghost))
        {
            ghost.node.LocalScale = new Vector3((1 + 0.35f * pulse) * Level.GhostScale(part));
            return;
        }
        if (level.time >= idleSweepAt)
        {
            idleSweepAt = level.time + 3;
            level.Cleaning.Shine.SweepOver(part.obj, 1.6f, 40);
        }
        Level.Glow(part, Level.Gold, (0.12f + 0.22f * pulse) * strength);
    }

    public void Dispose()
    {
        StopButtonHint();
        Outlines.SetHint(null);
        Outlines.HintGain = 1;
        Outlines.SetIssue(null);
    }
}
