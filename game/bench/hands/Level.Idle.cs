namespace Velmora.Bench;

// What the device does by itself: it casts its patch of shadow, invites the first moves, and stirs when it is left alone.
public sealed partial class Level
{
    const float NudgeEvery = 3.2f, NudgeStagger = 0.06f;

    /// <summary>How far the device swings to either side, and how long to and fro takes.</summary>
    const float SwingDegrees = 4, SwingSeconds = 9;

    /// <summary>Seconds without a touch and without motion.</summary>
    public float untouched;

    /// <summary>The device's own axis about which it stirs while left alone.</summary>
    public Vector3? swayAxis;

    /// <summary>The view about which it swings, where the swing has brought it, the axis, and the seconds so far.</summary>
    Quaternion swingView, swungTo;
    Vector3 swingAxis;
    float swingFor;

    /// <summary>The job's time at which the mouse last moved over the stage.</summary>
    float hoveredAt = float.NegativeInfinity;

    float nudgeIn = 2.5f;
    double nudgeUntil;

    /// <summary>The parts of the last nudge, and the seconds since it began.</summary>
    readonly List<Part> nudged = [];
    float nudgedFor;

    public bool Nudging => Engine.Clock.UnscaledTime < nudgeUntil;
    public static bool OldContact => Switches.Has("-oldcontact");

    void TickContact()
    {
        var box = LookScene.Bare || !device.Active || phase == Phase.Style ? Bounds.Empty : SeatedBounds(flyingToo: OldContact);
        contact.Active = !box.IsEmpty;
        if (box.IsEmpty)
            return;
        float lifted = MathF.Max(0, box.Min.Y - BenchWorld.DeskTop) / (0.8f * world.radius);
        contact.Position = box.Centre with { Y = 0.14f };
        contact.LocalScale = new Vector3(1.25f * box.Size.XZ + new Vector2(0.1f * world.radius), 1);
        contactMat.Colour = Colour.White.WithAlpha(0.42f * Maths.Clamp01(1 - lifted));
    }

    void TickNudge(float dt)
    {
        HopNudged(dt);
        if (!GuidesOn || Finale.explodeOn || !AtDevice || Assembling || dragging != null || hold != null || drv.on || Touching)
        {
            nudgeIn = 2.5f;
            return;
        }
        nudgeIn -= dt;
        if (nudgeIn > 0)
            return;
        nudgeIn = NudgeEvery;

        nudged.Clear();
        nudgedFor = 0;
        foreach (var part in parts)
        {
            if (CanRemove(part) && FacesCamera(part) && (!part.screw || ScrewVisible(part)))
                nudged.Add(part);
        }
        if (nudged.Count > 0)
            nudgeUntil = Engine.Clock.UnscaledTime + 0.45f + NudgeStagger * nudged.Count;
    }

    /// <summary>One after another the parts hop a little along their way out. No tweens: an idle bench allocates nothing.</summary>
    void HopNudged(float dt)
    {
        const float HopSeconds = 0.42f;
        for (int i = 0; i < nudged.Count; i++)
        {
            var (part, begun) = (nudged[i], nudgedFor - NudgeStagger * i);
            float k = Ease.OutCubic(Maths.Clamp01((begun + dt) / HopSeconds));
            if (k <= 0 || begun >= HopSeconds || Finale.explodeOn || !part.inDevice || InHand(part) || (dragging != null && k < 1))
                continue;
            float height = part.screw ? 0.12f : part.dist == 0 ? 0.2f : Maths.Clamp(0.08f * MathF.Abs(part.dist), 0.1f, 0.4f);
            float hop = k < 1 ? (1 - 0.35f * k) * MathF.Sin(MathF.PI * k) : 0;
            part.obj.LocalPosition = part.homePos + part.outDir * hop * height;
        }
        nudgedFor += dt;
    }

    /// <summary>A player who moves the mouse is aiming, so the device keeps still. Hints and reminders still come.</summary>
    public void NoteHover() => hoveredAt = time;

    void IdleSway(float dt)
    {
        bool calm = phase != Phase.Style && !lost && benchPart == null && dragging == null && hold == null && !Touching && !AnyBusy
            && !InputLocked && device.Active && !Finale.ShowingOff
            && !IFlow.Now.Cinematic;
        if (index == 0 && phase != Phase.Done)
        {
            // The first job keeps still, but the screwdriver's reminder waits for this too.
            untouched = calm ? untouched + dt : 0;
            return;
        }
        if (Hints.lessonHoldStill || TurnLocked || Hints.idleHinted != null || Hints.ButtonHintOn)
        {
            // The lesson that locks the turning waits for a player who rests.
            if (TurnLocked)
                untouched = calm ? untouched + dt : 0;
            swayAxis = null;
            return;
        }

        untouched = calm ? untouched + dt : 0;
        float swaying = MathF.Min(untouched, time - hoveredAt) - (phase == Phase.Done ? 2 : 4);
        if (swaying <= 0)
            swayAxis = null;
        else if (phase == Phase.Done)
            device.LocalRotation = (device.LocalRotation
                * Radians(MathF.Min(swaying / 1.5f, 1) * 0.25f * dt, swayAxis ??= ChooseSwayAxis())).Normalised;
        else
            Swing(dt);
    }

    /// <summary>
    /// While the job goes on, the device only swings about the view that the player left: what is to be done next stays in sight.
    /// </summary>
    void Swing(float dt)
    {
        // After a touch that turned nothing it swings on where it stopped, or each pause would add a few degrees.
        if (swayAxis == null && device.LocalRotation != swungTo)
            (swingView, swingAxis, swingFor) = (device.LocalRotation, ChooseSwayAxis(), 0);
        swayAxis = swingAxis;
        swingFor += dt;
        float degrees = SwingDegrees * MathF.Min(swingFor / SwingSeconds, 1) * MathF.Sin(MathF.Tau * swingFor / SwingSeconds);
        device.LocalRotation = swungTo = (swingView * Maths.AngleAxis(degrees, swingAxis)).Normalised;
    }

    /// <summary>Unless the plan says otherwise, the axis that stands most upright on the screen.</summary>
    Vector3 ChooseSwayAxis()
    {
        return plan?.doneSpin switch
        {
            null or "" => Upness(Vector3.Forward) >= Upness(Vector3.Right) ? Vector3.Forward : Vector3.Right,
            "x" => Vector3.Right,
            "y" => Vector3.Up,
            _ => Vector3.Forward,
        };

        float Upness(Vector3 axis) =>
            MathF.Abs((world.Project(device.Position + device.Rotation * axis * world.radius) - world.Project(device.Position))
                .Normalised.Y);
    }
}
