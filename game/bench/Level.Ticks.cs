/*
 * Steps the smaller effects of a job by one frame: mount marks, bubbles, the lift of a pressed
 * part, the dock's layout, turning and pulsing nodes, and idle hints. Tick calls the steps in a
 * fixed order, and they remember their state between frames in fields, often as a deadline or as a
 * flag that lets something happen once. Two clocks are in use: time counts the job's seconds,
 * while Now is measured against spans in milliseconds. PartToOutline gives Tick the part to
 * outline, and TickIdleHint drives the pulse that the outline's gain, a ghost's size or Glow makes
 * visible.
 */
namespace Velmora.Bench;

// The small steps of the tick that tie other topics together. Their order is in Level.cs.
public sealed partial class Level
{
    /// <summary>Milliseconds for which a fitted part must be pressed before it can be taken back out.</summary>
    const float BackDwellMs = 450;

    /// <summary>The dock at the foot of the stage and the toast; they outlive a job, and either may be absent.</summary>
    public static BenchUi? ui;
    public static BenchToast? toast;

    /// <summary>Nodes that turn (radians a second) and nodes that pulse in height, once the device runs.</summary>
    public readonly List<(Node node, Vector3 axis, float speed)> spinners = [];
    public readonly List<Node> pulsers = [];
    /// <summary>
    /// Height scale of a pulser at rest. TickLook multiplies this and not the current scale, or the
    /// pulse would compound from frame to frame.
    /// </summary>
    public readonly Dictionary<Node, float> pulseBase = [];
    public float spinMult = 1;

    public bool bubbleShow;
    float bubbleNext;

    public bool mountMarksBuilt;
    bool rebuildSwept;
    /// <summary>
    /// The stage size last laid out; -1 matches no real size, so the first tick with a dock lays it
    /// out.
    /// </summary>
    float uiW = -1, uiH = -1;

    /// <summary>
    /// Null while a ghost carries the hint, so that PartToOutline doesn't pick the part itself.
    /// </summary>
    public Part? IdleHintOutlined => idleHintGhost ? null : idleHinted;

    void TickFirstZoom()
    {
        // Zero or less means that no deadline is set.
        if (firstZoomWheelAt > 0 && Now > firstZoomWheelAt)
            EndFirstZoom();
    }

    void TickMountMarks()
    {
        if (!MountMarksOn)
            return;
        if (!mountMarksBuilt && time >= 0.3f && phase == Phase.Work && dirtWork == null && AllHomeStill)
        {
            // Set before the builds, so a build that throws isn't tried again in the next frame.
            // Each has its own TryBuild, so failing marks don't cost the slots.
            mountMarksBuilt = true;
            TryBuild("marks", BuildMountMarks);
            TryBuild("slots", BuildSlots);
        }
        foreach (var mark in mountMarks)
        {
            if (!mark.go.Exists())
                continue;
            // A mark shows while its part is out of the device or still moving, and hides once the
            // part rests in place.
            mark.go.Active = (!mark.part.inDevice || mark.part.busy) && !mark.gone;
            // However often the pixels change within a frame, the texture is written once here; a
            // mark without texture or pixels stays dirty.
            if (mark is not { dirty: true, tex: { } texture, px: { } pixels })
                continue;
            texture.Write<byte>(pixels);
            mark.dirty = false;
        }
    }

    /// <summary>For decoration that a job can do without.</summary>
    void TryBuild(string tag, Action build)
    {
        try
        {
            build();
        }
        catch (Exception fault)
        {
            Log.Warn($"[{tag}] {data.key}: {fault.Message}");
        }
    }

    void TickBubbleShow(float dt)
    {
        if (!bubbleShow || !alive)
            return;
        bubbleNext -= dt;
        if (bubbleNext > 0)
            return;
        bubbleNext = Chance.Between(0.07f, 0.15f);

        var source = (ShowFind("wheel") ?? device).Position;
        // Flattened, so bubbles leave sideways from the device. Without a wheel the source is the
        // device itself and the difference is zero, which can't be normalised; hence the fixed
        // direction.
        var away = (source - device.Position) with { Y = 0 };
        away = away.Length() > 0.001f ? away.Normalised : Vector3.Forward;
        // One or two bubbles a burst; the first that BlowBubble can't make ends it, and then no
        // tone sounds for it.
        for (var left = Chance.Value < 0.5f ? 2 : 1; left > 0 && BlowBubble(source, away); left--)
        {
            if (Chance.Value < 0.08f)
                Tone(Chance.Between(1400, 2000), 0.05f, "sine", 0.02f, attack: 0.005f);
        }
    }

    bool BlowBubble(Vector3 source, Vector3 away)
    {
        var unit = world.radius;
        var side = Vector3.Cross(Vector3.Up, away);
        // One draw decides the class: 15% large, 45% small, 40% medium.
        var size = Chance.Value switch
        {
            < 0.15f => Chance.Between(0.17f, 0.24f),
            < 0.6f => Chance.Between(0.06f, 0.1f),
            _ => Chance.Between(0.09f, 0.14f),
        };
        // A random angle on a ring that stands across the away direction, so bubbles start round
        // the source and not from one point.
        var (sin, cos) = MathF.SinCos(MathF.Tau * Chance.Value);
        var at = source + unit * (0.04f * away + 0.12f * (side * cos + Vector3.Up * sin));
        var drift = Chance.Between(-0.25f, 0.25f) * side + Chance.Between(0.05f, 0.25f) * Vector3.Up;
        var velocity = unit * (Chance.Between(1.6f, 2.7f) * away + drift);
        return WorldFx.Bubble(at, unit * size, velocity, life: Chance.Between(2.2f, 3.6f),
            rise: unit * Chance.Between(0.04f, 0.12f), wobble: unit * Chance.Between(0.02f, 0.05f), drag: 1.5f);
    }

    /// <summary>A fitted part that is pressed lifts a little, trembles, and ticks when it is ready to be taken back out.</summary>
    void TickBack()
    {
        if (backPart is not { } part)
            return;
        // Anything but one finger still pending on a seated, resting part cancels the press.
        if (g.mode != Mode.Pending || !part.inDevice || part.busy || Fingers != 1)
        {
            ClearBack();
            return;
        }

        var pressed = Maths.Clamp01((Now - backSince) / BackDwellMs);
        // The lift counts from 0.2 of the dwell, 90 ms. At 270 ms pressed is 0.6 and lifted 0.5;
        // the tremble grows from lifted 0.6, which is 306 ms, and stops once the part is armed.
        var lifted = Maths.InverseLerp(0.2f, 1, pressed);
        var tremble = backArmed ? 0 : Maths.InverseLerp(0.6f, 1, lifted) * world.radius * 0.0025f * MathF.Sin(0.09f * Now);
        var travel = Ease.OutCubic(lifted) * (0.06f * MathF.Abs(part.dist) + 0.01f * world.radius);
        // Set from homePos and not added to the current position, so the tremble can't make the
        // part drift.
        part.obj.LocalPosition = part.homePos + (travel + tremble) * part.outDir;
        SoftGlow(part, 0.8f * lifted);

        // backArmed works as a latch: tick and haptic come once, though the finger may stay down
        // for many more frames.
        if (backArmed || pressed < 1)
            return;
        backArmed = true;
        GameAudio.Play("tick", 1, 1.2f);
        HapticUtility.Play(HapticCode.H2);
    }

    void TickTools(float dt)
    {
        // The dock outlives the job but this size belongs to the level, so a new level lays the
        // dock out again even when the stage hasn't changed.
        if (ui != null && (uiW, uiH) != (world.w, world.h))
        {
            (uiW, uiH) = (world.w, world.h);
            ui.Layout();
            toast?.Layout();
            ui.SetDockBottom(MathF.Max(8, world.h - world.toolRect.y + 4));
        }
        TickClean(dt);
        TickPaint(dt);
        TickBrush(dt);
        TickRefinish(dt);
        ui?.Tick(dt);
        toast?.Tick(dt);
    }

    void TickRebuildSweep()
    {
        // Waits until the tear-down is done and at least one part other than a screw is still out,
        // then sweeps once.
        if (rebuildSwept || phase != Phase.Work || !tearDone || lost || !Assembling || !parts.Exists(part => !part.screw && !part.inDevice))
            return;
        rebuildSwept = true;
        RebuildSweep();
    }

    /// <summary>
    /// A dragged part goes first, then the gesture's, then a bench part with neither dirt nor
    /// refinishing left. A bench part that still has such work is passed over in favour of the
    /// hints.
    /// </summary>
    Part? PartToOutline() =>
        dragging ?? g.dragPart ?? (benchPart is { HasDirt: false, HasRefinish: false } ? benchPart : IdleHintOutlined ?? ButtonHintOutlined);

    void TickLook(float dt)
    {
        foreach (var (node, axis, speed) in spinners)
        {
            // Normalising after each small turn keeps rounding errors from building up in the
            // rotation.
            if (node.Alive)
                node.LocalRotation = (node.LocalRotation * Maths.AngleAxis(speed * spinMult * dt * Maths.RadToDeg, axis)).Normalised;
        }
        foreach (var node in pulsers)
        {
            if (node.Alive)
                node.LocalScale = node.LocalScale with { Y = pulseBase.GetValueOrDefault(node, 1) * (1 + 0.08f * MathF.Sin(14 * time)) };
        }
        PolishOptics();
        TickFound(dt);
        TickShowcase(dt);
        TickExplode(dt);
        TickFinale(dt);
        TickTune(dt);
    }

    void TickScript20(float dt)
    {
        switch (data.AssetKey)
        {
            case "bellclock":
                TickClock(dt);
                break;
            case "oldlamp":
                TickLampSwitch(dt);
                TickLamp();
                break;
        }
    }

    void TickTeach20(float dt)
    {
        TickDirtyUp();
        TickBrushDemo(dt);
        TickSeatGhost();
        hud.BadgeBlink = false;
        if (hud.TutLineOn)
            hud.TutLineAt(tutLineTopNow ?? TutLineTop);
    }

    void TickIdleHint(float dt)
    {
        // An idleBlinkUntil of zero or less sets no end to the hint. Stopping also clears
        // hintIdle, so the wait for the next hint starts over.
        if (AnyBusy || !HintCalm || (idleHinted != null && idleBlinkUntil > 0 && time >= idleBlinkUntil))
        {
            hintIdle = 0;
            StopIdleHint();
            return;
        }
        // Seconds under an input lock don't count as the player's idling.
        if (time >= inputLockedUntil)
            hintIdle += dt;
        if (idleHinted is not { } part)
            return;

        // A ghost hint holds while its part is out and the hole shows. A hint on a part holds for
        // a seated part during tear-down and for a part that is out during assembly; once the part
        // has changed sides, the hint ends.
        if (idleHintGhost ? !part.inDevice && HoleShown(part) : part.inDevice != Assembling)
            PulseIdleHint(part);
        else
            StopIdleHint();
    }

    void PulseIdleHint(Part part)
    {
        // The squared sine rises from 0 to 1 and back in 1.6 s, peaking at 0.8 s. With no button
        // hints the strength is 0.4, so the gain runs from 0.14 to 0.4.
        var pulse = MathF.Pow(MathF.Sin((time - idleHintAt) * MathF.PI / 1.6f), 2);
        var strength = btnHints.Count > 0 ? 1 : 0.4f;
        Outlines.HintGain = (0.35f + 0.65f * pulse) * strength;
        if (idleHintGhost && ghosts.TryGetValue(part, out var ghost))
        {
            ghost.node.LocalScale = new Vector3((1 + 0.35f * pulse) * GhostScale(part));
            return;
        }
        if (time >= idleSweepAt)
        {
            idleSweepAt = time + 3;
            SweepOver(part.obj, 1.6f, 40);
        }
        Glow(part, Gold, (0.12f + 0.22f * pulse) * strength);
    }

    /// <summary>Makes all of a part shine in a colour, without touching its materials; a strength of 0 ends that.</summary>
    public static void Glow(Part part, Colour colour, float strength)
    {
        foreach (var renderer in part.renderers)
        {
            // At zero the override is removed and not set to black, so the material's own emission
            // shows again.
            if (strength > 0)
                renderer.Overrides.Set(EmissiveId, colour.Linear.Rgb * strength);
            else
                renderer.Overrides.Remove(EmissiveId);
        }
    }
}
