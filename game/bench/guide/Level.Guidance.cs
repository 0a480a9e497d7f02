namespace Velmora.Bench;

// What the bench and the hands ask of hints, lessons and the marks of holes and mounts. None of them shows yet.
public sealed partial class Level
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

    /// <summary>The trace that a part leaves on the one that it sat on; <c>px</c> goes to <c>tex</c> when <c>dirty</c>.</summary>
    public sealed class MountMark(Part part)
    {
        public readonly Part part = part;
        public Node? go;
        public bool gone, dirty;
        public Texture? tex;
        public byte[]? px;
    }

    // The idle hint: the tick pulses it, once somebody starts it.
    public Part? idleHinted;
    public bool idleHintGhost;
    public float hintIdle, idleHintAt, idleSweepAt, idleBlinkUntil = -1;

    public readonly List<ButtonHint> btnHints = [];
    public readonly List<MountMark> mountMarks = [];
    public bool holesBuilt;

    /// <summary>The first part back has had its polish.</summary>
    public bool oldFirstBack;

    // Lessons.
    public readonly Demo demo = new();
    public Action<Part, float>? onDriverTip;
    public bool lessonHoldStill;
    public float sheetTipUntil = -99;

    public Part? ButtonHintOutlined => null;
    public float TutLineTop => world.topInset + 10;

    public bool HintCalm =>
        phase == Phase.Work && !lost && benchPart == null && !benchBusy && !taskOpen && Fingers == 0 && dragging == null && hold == null
        && !toolHeld;

    bool AllHomeStill => parts.TrueForAll(part => part.inDevice && !part.busy);

    public Part? HintPart() => FindHintPart();

    public bool HoleShown(Part part) => ghosts.TryGetValue(part, out var ghost) && ghost.node.Active;

    public void StopIdleHint() => idleHinted = null;

    /// <summary>Stands in for the lessons' hand: the part flashes, and since a screw is too small for that to be seen, a ring circles it.</summary>
    public void PointOut(Part part, float seconds)
    {
        FlashGold(part);
        if (part is not { screw: true, inDevice: true })
            return;
        tw.Run(MathF.Min(seconds, 1.2f), k =>
        {
            var at = world.Project(part.obj.Position);
            if (drv.ghost == null)
                hud.Ring(at.X, at.Y, k < 1 && part.inDevice && ScrewSeen(part) ? MathF.Min(3 * k, 1) : null);
        }, Ease.Linear);
    }

    public void StopButtonHint() { }

    void TickButtonHint() { }

    void OutlineStep(Part? part) { }

    void TickDirtyUp() { }

    void TickBrushDemo(float dt) { }

    void TickSeatGhost() { }

    void RefreshHoles() { }

    void RefreshMounts() { }

    void BuildMountMarks() { }

    void BuildSlots() { }

    static Colour? SurfaceColour(MeshCollider collider, Part host, Vector2? uv) => collider.Node.Get<MeshRenderer>()?.Material?.Colour;

    public void OldPolish(Part part) { }

    public void OldSeated(Part part) { }

    public void ScrewSparkle(Part part) { }

    public void RetidyMat() { }

    public TweenTask Tug(Part part, string hold) => TweenTask.Done();
}
