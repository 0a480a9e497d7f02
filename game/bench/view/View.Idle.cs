namespace Velmora.Bench;

// What the device does by itself: it casts its patch of shadow, invites the first moves, and stirs when it is left alone.
public sealed partial class View
{
    /// <summary>Seconds without a touch and without motion.</summary>
    public float untouched { get; private set; }

    /// <summary>The device's own axis about which it stirs while left alone.</summary>
    public Vector3? swayAxis { get; private set; }

    /// <summary>The view about which it swings, where the swing has brought it, the axis, and the seconds so far.</summary>
    Quaternion swingView, swungTo;
    Vector3 swingAxis;
    float swingFor;

    /// <summary>The job's time at which the mouse last moved over the stage.</summary>
    float hoveredAt = float.NegativeInfinity;

    /// <summary>Where the mouse then was.</summary>
    Vector2? hoveredPoint;

    /// <summary>A player who moves the mouse is aiming, so the device keeps still. Hints and reminders still come.</summary>
    public void NoteHover(Vector2 at) => (hoveredAt, hoveredPoint) = (level.time, at);

    /// <summary>Seconds since the cursor moved here.</summary>
    public float SinceHover => level.time - hoveredAt;

    /// <summary>The mouse has just moved, most likely towards something: nothing turns away from it that it hasn't asked to turn.</summary>
    public bool HandComes => SinceHover < 1.5f;

    public void IdleSway(float dt)
    {
        bool calm = level.phase != Phase.Style && !level.lost && level.RepairBench.benchPart == null && level.Carrying.dragging == null
            && level.Unscrewing.hold == null && !level.Hands.Touching && !level.AnyBusy
            && !level.Lock.InputLocked && level.device.Active && !level.Finale.ShowingOff && !IFlow.Now.Cinematic;
        untouched = calm ? untouched + dt : 0;
        if ((level.index == 0 && level.phase != Phase.Done) || TurnLocked || level.Hints.lessonHoldStill
            || level.Hints.idleHinted != null || level.Hints.ButtonHintOn)
        {
            swayAxis = null;
            return;
        }
        if (level.phase == Phase.Done)
        {
            WaitOnStand(dt);
            return;
        }
        // Without a card, what stands still is drawn much finer than what moves.
        if (MathF.Min(untouched, level.time - hoveredAt) <= 4 || Pointer.Teaching || Quality.WithoutCard)
            swayAxis = null;
        else
            Swing(dt);
    }

    /// <summary>
    /// While the job goes on, the device only swings about the view that the player left: what is to be done next stays in sight.
    /// </summary>
    void Swing(float dt)
    {
        const float Degrees = 4, ToAndFroSeconds = 9;
        // After a touch that turned nothing it swings on where it stopped, or each pause would add a few degrees.
        if (swayAxis == null && level.device.LocalRotation != swungTo)
            (swingView, swingAxis, swingFor) = (level.device.LocalRotation, ChooseSwayAxis(), 0);
        swayAxis = swingAxis;
        swingFor += dt;
        float degrees = Degrees * MathF.Min(swingFor / ToAndFroSeconds, 1) * MathF.Sin(MathF.Tau * swingFor / ToAndFroSeconds);
        level.device.LocalRotation = swungTo = (swingView * Maths.AngleAxis(degrees, swingAxis)).Normalised;
    }

    Vector3? PlannedAxis => level.plan?.doneSpin switch
    {
        null or "" => null,
        "x" => Vector3.Right,
        "y" => Vector3.Up,
        _ => Vector3.Forward,
    };

    /// <summary>Unless the plan says otherwise, the axis that stands most upright on the screen.</summary>
    Vector3 ChooseSwayAxis()
    {
        return PlannedAxis ?? (Upness(Vector3.Forward) >= Upness(Vector3.Right) ? Vector3.Forward : Vector3.Right);

        float Upness(Vector3 axis) =>
            MathF.Abs((world.Project(level.device.Position
                + level.device.Rotation * axis * world.radius) - world.Project(level.device.Position))
                .Normalised.Y);
    }

    public float Untouched => untouched;

    /// <summary>The player is there: nothing stirs by itself for a while.</summary>
    public void NoteTouch()
    {
        untouched = 0;
        level.Hints.NoteInput();
    }
}
