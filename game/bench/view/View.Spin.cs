namespace Velmora.Bench;

// Turning the device by hand: the drag, the fling that follows it, and the snap to a square view.
public sealed partial class View
{
    /// <summary>The fling in stage units a second (x and y), and the milliseconds of its last sample.</summary>
    public Vector3 spin { get; private set; }
    double spinAt;

    /// <summary>Stage units of turn that the device has yet to follow, as soon as it no longer turns by itself.</summary>
    public Vector2 rotPending { get; private set; }

    /// <summary>Stage units by which the hand has turned the device since it landed.</summary>
    Vector2 turnedByHand;

    /// <summary>The device's own axis about which a mouse turns it, for as long as the button is down.</summary>
    Vector3? spindle;

    /// <summary>Its top points up the screen by at least this much while it turns on its foot.</summary>
    const float StandsOnItsFoot = 0.3f;

    /// <summary>How it stood as the hand landed.</summary>
    Quaternion? pressedAt;

    /// <summary>Snap once the turn has come to rest.</summary>
    bool snapPending;

    /// <summary>The last turn by which the device came to stand upright again.</summary>
    object? righting;

    public static readonly Quaternion[] CleanViews = BuildCleanViews();

    /// <summary>The device, or the repair bench as soon as a part is on its way to it.</summary>
    public Node OnStage => level.RepairBench.benchPart == null ? level.device : level.RepairBench.Bench();

    /// <summary>Nothing turns while a part flies to or from the repair bench.</summary>
    public Node? RotateTarget => level.RepairBench.benchPart is { busy: true } ? null : OnStage;

    /// <summary>The share of the way to its goal that a value covers in a frame, whatever the frame rate.</summary>
    public static float Closing(float rate, float dt) => 1 - MathF.Exp(-rate * dt);

    /// <summary>Snaps to a square view once the turn has come to rest.</summary>
    public void SnapSoon() => snapPending = true;

    /// <summary>A turn flies on at the speed at which the finger left it, unless that had paused.</summary>
    public void LetGo(double t, bool turned)
    {
        const float LongestPause = 110, MousePause = 40;
        if (!turned || t - spinAt > (Input.ByMouse ? MousePause : LongestPause))
            spin = Vector3.Zero;
    }

    /// <summary>A touch holds what still spins or snaps, and a swipe that still waits gives way to it.</summary>
    /// <param name="turnsOn">The hand has only gone for a part, a screw or the screwdriver, and the device goes on turning to where that goes.</param>
    public void StopSpin(bool turnsOn = false)
    {
        if (underWay != null && underWay == unasked)
        {
            level.Lock.Unlock(this);
            ClearMat();
        }
        if (underWay != null || level.Lock.InputLocked)
            rotPending = Vector2.Zero;
        // What was about to stand upright does so after this press.
        bool leans = underWay != null && underWay == righting;
        (spin, spinAt, snapPending, turnedByHand, spindle, pressedAt) = (Vector3.Zero, Level.Now, leans, Vector2.Zero, null, RotateTarget?.LocalRotation);
        if (!level.Lock.InputLocked && !turnsOn)
            underWay = null;
    }

    public void AddTurn(Vector2 step)
    {
        (comesHome, stoodSo) = (true, null);
        if (!level.Lock.InputLocked)
            level.Cleaning.Turning.StopTurning();
        float dt = MathF.Max((float)(Level.Now - spinAt) / 1000, 0.008f);
        spinAt = Level.Now;
        spin = Maths.Lerp(spin, new Vector3(step / dt, 0), 18 * dt);
        var way = Straight(step);
        (rotPending, turnedByHand) = (rotPending + way, turnedByHand + way);
    }

    /// <summary>The hand didn't mean to turn anything.</summary>
    public void TurnBack() => (rotPending, turnedByHand) = (rotPending - turnedByHand, Vector2.Zero);

    /// <summary>
    /// No hand moves a mouse quite straight across, or up, and what it slants so it can't twist back: a way that is nearly straight counts as such.
    /// </summary>
    Vector2 Straight(Vector2 way)
    {
        const float Slope = 0.36f;
        var towards = Vector2.Abs(spin.XY);
        return !Input.ByMouse ? way : towards.Y < Slope * towards.X ? way with { Y = 0 } : towards.X < Slope * towards.Y ? way with { X = 0 } : way;
    }

    /// <summary>Where pictures take long, the bench's own clock falls behind the hand.</summary>
    public static float HandTime(float dt)
    {
        const float LongestPicture = 0.35f;
        return MathF.Max(dt, MathF.Min(Engine.Clock.UnscaledDelta, LongestPicture));
    }

    public void TickSpin(float dt)
    {
        const float Quickest = 2400;
        dt = HandTime(dt);
        if (rotPending != Vector2.Zero && underWay == null && !level.Lock.InputLocked)
        {
            float share = Closing(26, dt);
            var take = rotPending * new Vector2(MathF.Abs(rotPending.X) < 0.3f ? 1 : share, MathF.Abs(rotPending.Y) < 0.3f ? 1 : share);
            // What has waited comes as a quick hand would turn it, and not at a jump.
            take *= MathF.Min(1, Quickest * dt / MathF.Max(take.Length(), 1e-3f));
            RotateBy(take.X, take.Y);
            rotPending -= take;
        }

        if (spin.XY != Vector2.Zero)
        {
            TickFling(dt);
        }
        else if (snapPending && !level.Hands.Touching && rotPending == Vector2.Zero && underWay == null && !level.Lock.InputLocked)
        {
            snapPending = false;
            SnapView();
            ClearMat();
        }
    }

    void TickFling(float dt)
    {
        const float FingerBrake = 2.6f, MouseBrake = 45, Slowest = 18;
        // The finger that turns is still gathering the speed with which it will let go.
        if (!level.Lock.InputLocked && (level.Hands.g.mode == Mode.Rotate || level.Hands.turnId != -1))
            return;
        if (level.Hands.Touching || level.Carrying.dragging != null || level.Lock.InputLocked)
        {
            spin = Vector3.Zero;
            return;
        }
        // A mouse is let go as it still moves, and must end a turn about where the hand does.
        float brake = Input.ByMouse ? MouseBrake : FingerBrake;
        // As far as the braked turn comes in this time, or it would fly on farther the slower the frames are.
        var way = Straight(spin.XY) * (Closing(brake, dt) / brake);
        RotateBy(way.X, way.Y);
        spin *= MathF.Exp(-brake * dt);
        if (spin.Length() < Slowest)
            spin = Vector3.Zero;
    }

    /// <summary>The hand turns what is on the stage, or that still moves on from it.</summary>
    public bool TurnsByHand => level.Hands.Rotating || level.Hands.turnId != -1 || rotPending != Vector2.Zero || spin.XY != Vector2.Zero;

    /// <summary>What a stage unit of the hand's way turns: a near side that stands larger has farther to go to keep up with the hand.</summary>
    public float RadiansPerUnit => 0.0105f / world.Growth;

    /// <summary>Turns as if the side that faces the player were pushed by this many stage units.</summary>
    public void RotateBy(float dx, float dy)
    {
        if (RotateTarget is not { } target)
            return;
        var (across, down) = (-dx * RadiansPerUnit, -dy * RadiansPerUnit);
        var camera = world.cam.Node;
        if (target == level.device && LaysOnItsBack(down))
            down = 0;
        var turn = target == level.device && level.Script.TurnsAbout is { } foot ? Radians(across, foot)
            : Radians(down, camera.Right) * Radians(across, target == level.device && Input.ByMouse ? Spindle : camera.Up);
        target.Rotation = (turn * target.Rotation).Normalised;
    }

    /// <summary>
    /// A long drag past a device that is painted or gets stickers only tips it until its underside shows aslant, or it would lie on its back. One that is
    /// flat shows its other face that way.
    /// </summary>
    bool LaysOnItsBack(float tip)
    {
        const float Aslant = -0.75f, Rounding = 0.02f, FlatShare = 0.45f;
        if (tip == 0 || !Input.ByMouse || level.phase != Phase.Style)
            return false;
        var (eye, top) = (level.ToCamera(level.device.Position), level.device.Rotation * Top);
        float after = Vector3.Dot(Radians(tip, world.cam.Node.Right) * top, eye);
        // What lies so already, after a drag across, leads back either way.
        return after < MathF.Min(Vector3.Dot(top, eye), Aslant) && Vector3.Dot(top, eye) > Aslant - Rounding
            && OwnSize() is var size && Vector3.Dot(Vector3.Abs(Front), size) > FlatShare * Vector3.Dot(Vector3.Abs(Top), size);
    }

    /// <summary>
    /// A mouse that goes across turns the device as on a turntable: about the axis on which it stands as it arrives, while that still points
    /// up a little, else about the one that stands most upright on the screen. The device is seen from above, and about the screen's own
    /// axis it would tip over, which no mouse rolls back.
    /// </summary>
    Vector3 Spindle
    {
        get
        {
            // Two axes may stand alike, and the turn keeps to one of them.
            const float Stands = 0.55f;
            var up = world.cam.Node.Up;
            var foot = Top;
            if (spindle is not { } axis || Vector3.Dot(level.device.Rotation * axis, up) < (axis == foot ? StandsOnItsFoot : Stands))
            {
                spindle = axis = Vector3.Dot(level.device.Rotation * foot, up) >= StandsOnItsFoot ? foot
                    : WorldAxes.MaxBy(own => Vector3.Dot(level.device.Rotation * own, up));
            }
            return level.device.Rotation * axis;
        }
    }

    public static Quaternion Radians(float angle, Vector3 axis) => Maths.AngleAxis(angle * Maths.RadToDeg, axis);

    static Quaternion NearestCleanView(Quaternion turn) => CleanViews.MinBy(view => Maths.Angle(turn, view));

    void SnapView()
    {
        // Who aims with a mouse does so at once, and what still moves then is missed.
        const float SnapWithin = 9, SquareWithin = 0.01f * Maths.RadToDeg, FingerSeconds = 0.7f, MouseSeconds = 0.25f, RightingSeconds = 0.4f;
        if (Input.ByMouse && level.phase == Phase.Style && Righted(level.device.LocalRotation) is var upright && upright != level.device.LocalRotation)
        {
            Turn(level.device, upright, RightingSeconds);
            righting = underWay;
            return;
        }
        // A small turn with a mouse was meant, and would only be undone.
        if (RotateTarget is { } target && NearestCleanView(target.LocalRotation) is var square
            && !(Input.ByMouse && pressedAt is { } before && Maths.Angle(before, square) < SnapWithin)
            && Maths.Angle(target.LocalRotation, square) is >= SquareWithin and < SnapWithin)
            Turn(target, square, Input.ByMouse ? MouseSeconds : FingerSeconds);
    }

    /// <summary>The 24 turns that put a cube's axes on the world's; the first is no turn.</summary>
    static Quaternion[] BuildCleanViews()
    {
        var views = new List<Quaternion>();
        for (int i = 0; i < 4 * 4 * 4; i++)
        {
            var view = Maths.Euler(90 * (i / 16), 0, 0) * Maths.Euler(0, 90 * (i / 4 % 4), 0) * Maths.Euler(0, 0, 90 * (i % 4));
            if (!views.Exists(known => MathF.Abs(Quaternion.Dot(known, view)) > 0.999f))
                views.Add(view);
        }
        return [.. views];
    }
}
