namespace Velmora.Bench;

// Turning the device by hand: the drag, the fling that follows it, and the snap to a square view.
public sealed partial class Level
{
    const float RadiansPerUnit = -0.0105f;

    /// <summary>A turn that is let go after a longer pause than this doesn't fling.</summary>
    const float FlingMs = 110;

    /// <summary>Stage units a second below which a fling stops.</summary>
    const float SlowestSpin = 18;

    /// <summary>Degrees within which a view snaps square, and within which it is square already.</summary>
    const float SnapWithin = 9, SquareWithin = 0.01f * Maths.RadToDeg;

    /// <summary>Degrees from which a device looks put down crooked, rather than seen from a little aside.</summary>
    const float CrookedFrom = 20;

    /// <summary>The mouse's other button turns like a second finger, but is never counted as one.</summary>
    const int TurnButtonId = -2;

    /// <summary>The fling in stage units a second (x and y), and the milliseconds of its last sample.</summary>
    public Vector3 spin;
    public float spinAt;

    /// <summary>Stage units of turn that the device has yet to follow.</summary>
    public Vector2 rotPending;

    /// <summary>Snap once the turn has come to rest.</summary>
    public bool snapPending;

    /// <summary>Raising it stops a snap that is under way.</summary>
    public int snapToken;

    /// <summary>The second finger, which turns the part while the first one scrubs it; -1 for none.</summary>
    public int turnId = -1;
    Vector2 turnLast;

    /// <summary>Nothing turns while a part flies to or from the repair bench.</summary>
    public Node? RotateTarget => benchPart == null ? device : benchPart.busy ? null : Bench();
    public static bool NoTurn2 => Switches.Has("-noturn2");

    /// <summary>The share of the way to its goal that a value covers in a frame, whatever the frame rate.</summary>
    public static float Closing(float rate, float dt) => 1 - MathF.Exp(-rate * dt);

    void StopSpin()
    {
        spin = Vector3.Zero;
        spinAt = Now;
        snapPending = false;
        snapToken++;
    }

    void AddTurn(Vector2 step)
    {
        rotPending += step;
        float dt = MathF.Max((Now - spinAt) / 1000, 0.008f);
        spinAt = Now;
        spin = Maths.Lerp(spin, new Vector3(step / dt, 0), 18 * dt);
    }

    public bool TurnFingerDown(int id, float x, float y)
    {
        if (NoTurn2 || turnId != -1 || !scrubMode || !toolHeld || phase == Phase.Style)
            return false;
        BeginTurn(id, x, y);
        return true;
    }

    void BeginTurn(int id, float x, float y)
    {
        turnId = id;
        turnLast = new Vector2(x, y);
        StopSpin();
    }

    public void TurnFingerMove(float x, float y)
    {
        var step = new Vector2(x, y) - turnLast;
        turnLast = new Vector2(x, y);
        if (InputLocked || step == Vector2.Zero)
            return;
        Cleaning.Verdict.TurnedByPlayer();
        AddTurn(step);
    }

    void TurnFingerUp(float t)
    {
        turnId = -1;
        if (t - spinAt > FlingMs)
            spin = Vector3.Zero;
        snapPending = true;
    }

    /// <summary>
    /// The mouse's other button turns from anywhere, also while the first holds a part or a tool; it never takes anything.
    /// </summary>
    public void TurnButtonDown(float x, float y)
    {
        if (turnId != -1 || Hints.demo.on || g.mode is Mode.Rotate or Mode.Pinch || (scrubMode && phase == Phase.Style))
            return;
        untouched = 0;
        Hints.NoteInput();
        Script.TurnedByPlayer();
        BeginTurn(TurnButtonId, x, y);
    }

    public void TurnButtonMove(float x, float y)
    {
        if (turnId == TurnButtonId)
            TurnFingerMove(x, y);
    }

    public void TurnButtonUp(float t)
    {
        if (turnId == TurnButtonId)
            TurnFingerUp(t);
    }

    void TickSpin(float dt)
    {
        if (rotPending != Vector2.Zero)
        {
            float share = Closing(26, dt);
            var take = rotPending * new Vector2(MathF.Abs(rotPending.X) < 0.3f ? 1 : share, MathF.Abs(rotPending.Y) < 0.3f ? 1 : share);
            RotateBy(take.X, take.Y);
            rotPending -= take;
        }

        if (spin.XY != Vector2.Zero)
        {
            TickFling(dt);
        }
        else if (snapPending && !Touching && rotPending == Vector2.Zero)
        {
            snapPending = false;
            SnapView();
            ClearMat();
        }
    }

    void TickFling(float dt)
    {
        // The finger that turns is still gathering the speed with which it will let go.
        if (!InputLocked && (g.mode == Mode.Rotate || turnId != -1))
            return;
        if (Touching || dragging != null || InputLocked)
        {
            spin = Vector3.Zero;
            return;
        }
        RotateBy(spin.X * dt, spin.Y * dt);
        spin *= MathF.Exp(-2.6f * dt);
        if (spin.Length() < SlowestSpin)
            spin = Vector3.Zero;
    }

    /// <summary>Turns as if the side that faces the player were pushed by this many stage units.</summary>
    public void RotateBy(float dx, float dy)
    {
        if (RotateTarget is not { } target)
            return;
        var camera = world.cam.Node;
        var turn = Radians(dy * RadiansPerUnit, camera.Right) * Radians(dx * RadiansPerUnit, camera.Up);
        target.Rotation = (turn * target.Rotation).Normalised;
    }

    public static Quaternion Radians(float angle, Vector3 axis) => Maths.AngleAxis(angle * Maths.RadToDeg, axis);

    static Quaternion NearestCleanView(Quaternion turn) => CleanViews.MinBy(view => Maths.Angle(turn, view));

    public void SnapView()
    {
        if (RotateTarget is not { } target)
            return;
        var from = target.LocalRotation;
        var square = NearestCleanView(from);
        if (Maths.Angle(from, square) >= SnapWithin)
            square = target == device && Input.ByMouse ? Righted(from) : from;
        if (Maths.Angle(from, square) < SquareWithin)
            return;

        int token = ++snapToken;
        tw.Run(0.7f, k =>
        {
            if (token != snapToken)
                return;
            if (DriverCaught)
                snapToken++;
            else
                target.LocalRotation = Maths.Slerp(from, square, k);
        }, Ease.InOutCubic);
    }

    /// <summary>Tilted as the player left it, but no longer aslant on the screen.</summary>
    Quaternion Righted(Quaternion turn)
    {
        var toCamera = ToCamera(device.Position);
        var top = Maths.ProjectOnPlane(turn * Top, toCamera);
        // Seen nearly from above or below, it lies no way in particular.
        if (top.Length() < 0.6f)
            return turn;
        float aslant = Maths.SignedAngle(Maths.ProjectOnPlane(world.cam.Node.Up, toCamera), top, toCamera);
        float back = 90 * MathF.Round(aslant / 90) - aslant;
        return MathF.Abs(back) < CrookedFrom ? turn : (Maths.AngleAxis(back, toCamera) * turn).Normalised;
    }
}
