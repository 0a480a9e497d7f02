namespace Velmora.Bench;

// Turning the device so that a part, a screw or a hole shows: for whoever asks for help, or is stuck. Otherwise the player turns it.
public sealed partial class View
{
    /// <summary>A direction with a greater cosine to the camera is seen well enough.</summary>
    const float FacingEnough = 0.85f, Squarely = 0.999f;

    /// <summary>A lesson needs the device to stand still.</summary>
    public bool TurnLocked;

    /// <summary>The turn that is being made by itself. Another one takes its place, and so does a touch, unless the fingers wait.</summary>
    object? underWay;

    /// <summary>The last such turn that nobody had asked for. The fingers needn't wait for it.</summary>
    object? unasked;

    /// <summary>How the device stood before that turn.</summary>
    (Quaternion turn, Vector3 place)? stoodSo;

    /// <summary>The device may have come to hide something on the mat.</summary>
    bool clearDue;

    public bool TurnsByItself => underWay != null;

    /// <summary>Whatever else was turning stops, and the fingers wait.</summary>
    public void TakeOverTurn(float seconds)
    {
        StopSpin();
        ComeHome();
        (rotPending, underWay, stoodSo) = (Vector2.Zero, null, null);
        level.Lock.LockInput(this, seconds);
    }

    /// <summary>Turns a direction of the inner frame to the camera, with the device's top up.</summary>
    public TweenTask TurnOutToCam(Vector3 dirDevice, float seconds, float enough)
    {
        if (TurnLocked || level.Screwdriver.DriverCaught || TurnedTo(dirDevice, enough) is not { } goal)
            return TweenTask.Done();
        TakeOverTurn(seconds);
        return Turn(level.device, goal, seconds);
    }

    /// <summary>The turn in which that direction of the inner frame is seen well enough; null if it is so already.</summary>
    Quaternion? TurnedTo(Vector3 direction, float enough)
    {
        var (from, to) = (level.inner.DirectionToWorld(direction).Normalised, level.ToCamera(level.device.Position));
        return Vector3.Dot(from, to) > enough ? null : Upright(Level.ThreeFromTo(from, to) * level.device.LocalRotation);
    }

    /// <summary>The drag that brings a side of what is on the stage round to the player, in stage units.</summary>
    public Vector2 DragFor(Vector3 side)
    {
        float quarterTurn = MathF.PI / 2 / RadiansPerUnit;
        var eye = world.cam.Node;
        var away = new Vector2(-Vector3.Dot(side, eye.Right), Vector3.Dot(side, eye.Up));
        // It tips no farther that way.
        if (LaysOnItsBack(-MathF.Sign(away.Y) * RadiansPerUnit))
            away.Y = 0;
        // What lies at the very back comes round either way.
        return quarterTurn * (away.Length() < 0.3f ? -Vector2.UnitX : Vector2.Normalize(away));
    }

    /// <summary>It stops for good when a screw is caught meanwhile.</summary>
    TweenTask Turn(Node thing, Quaternion goal, float seconds)
    {
        var (from, mine) = (thing.LocalRotation, underWay = new object());
        return tw.Run(seconds, k =>
        {
            if (underWay != mine)
                return;
            bool caught = level.Screwdriver.DriverCaught;
            if (!caught)
                thing.LocalRotation = Maths.Slerp(from, goal, k);
            if (!caught && k < 1)
                return;
            underWay = null;
            ClearMat();
        }, Ease.InOutCubic);
    }

    /// <summary>
    /// The same side shows, but the right way up. By the shortest way to its back the device would come to stand on its head, and no hand
    /// easily rolls it back.
    /// </summary>
    Quaternion Upright(Quaternion turn) => Rolled(turn, Lean(turn, leastHeight: 0.2f));

    Quaternion Rolled(Quaternion turn, float lean) =>
        (Maths.AngleAxis(-lean, level.ToCamera(level.device.Position)) * turn).Normalised;

    /// <summary>Degrees by which it leans to a side on the screen.</summary>
    /// <param name="leastHeight">Of its top's height on the screen: below that it is seen from above or from below.</param>
    float Lean(Quaternion turn, float leastHeight)
    {
        var toCamera = level.ToCamera(level.device.Position);
        var top = turn * Top;
        var edge = Maths.ProjectOnPlane(top, toCamera).Length() >= leastHeight
            ? top : turn * UpperEdge(MathF.Sign(Vector3.Dot(top, toCamera)) * Top);
        return Maths.SignedAngle(Maths.ProjectOnPlane(world.cam.Node.Up, toCamera), Maths.ProjectOnPlane(edge, toCamera), toCamera);
    }

    /// <summary>However a mouse has turned what is painted, it stands upright in the end: no mouse rolls it back.</summary>
    Quaternion Righted(Quaternion turn)
    {
        const float LeastHeight = 0.45f, Straight = 2;
        turn = Squared(turn);
        float lean = Lean(turn, LeastHeight);
        return MathF.Abs(lean) < Straight || StandsUpright(turn) ? turn : Rolled(turn, lean);
    }

    /// <summary>It has turned on its foot, also if it is seen from high above: to roll it then would only turn it back.</summary>
    bool StandsUpright(Quaternion turn)
    {
        const float Straight = 2;
        return Vector3.Dot(turn * Top, world.cam.Node.Up) >= StandsOnItsFoot && MathF.Abs(Lean(turn, StandsOnItsFoot)) < Straight;
    }

    /// <summary>
    /// Seen from below, or steeply from above, what stands cornerwise looks as if it had fallen over, so it turns on until one of its
    /// sides is in front: another than before, if the hand meant to turn that away.
    /// </summary>
    Quaternion Squared(Quaternion turn)
    {
        const float FromBelow = -0.25f, Steep = 0.62f, RightAbove = 0.89f, Meant = 10, Square = 2;
        var (top, toCamera) = (Top, level.ToCamera(level.device.Position));
        if (Vector3.Dot(turn * top, toCamera) is < -RightAbove or (> FromBelow and < Steep) or > RightAbove && !StandsUpright(turn))
            return turn;
        Vector3[] sides = [.. WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, top)) < 0.5f)
            .OrderByDescending(axis => Vector3.Dot(turn * axis, toCamera))];
        float off = Off(turn, sides[0]);
        if (MathF.Abs(off) < Square)
            return turn;
        bool leaves = MathF.Abs(off) > Meant && pressedAt is { } before && MathF.Abs(Off(before, sides[0])) < Square;
        return turn * Maths.AngleAxis(leaves ? Off(turn, sides[1]) : off, top);

        float Off(Quaternion turn, Vector3 side) =>
            Maths.SignedAngle(side, Maths.ProjectOnPlane(turn.Inverted * toCamera, top), top);
    }

    /// <summary>
    /// What belongs up the screen when that side of the device shows. Seen from right above or below, it lies as if it had been tipped
    /// towards the player, or away.
    /// </summary>
    public Vector3 UpperEdge(Vector3 side) => Vector3.Dot(side, Top) switch { > 0.5f => -Front, < -0.5f => Front, _ => Top };

    /// <summary>The device's own axis that pointed up the screen when the job began.</summary>
    public Vector3 Top => WorldAxes.MaxBy(axis => Vector3.Dot(startQuat * axis, world.cam.Node.Up));

    /// <summary>The side on which it showed most of its height then.</summary>
    public Vector3 Front
    {
        get
        {
            var (top, toCamera) = (Top, level.ToCamera(level.device.Position));
            return WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, top)) < 0.5f).MaxBy(axis => Vector3.Dot(startQuat * axis, toCamera));
        }
    }

    /// <summary>Shows the part's best face, or a lesser one. The first job is never turned this way.</summary>
    public TweenTask TurnToFace(Part part, float seconds, int nth)
    {
        if (level.index == 0)
            return TweenTask.Done();
        var faces = level.Sight.FaceOrder(part).directions;
        return TurnOutToCam(faces[nth % faces.Count], seconds, FacingEnough);
    }

    /// <summary>Shows where a screw or a part goes in, or comes out.</summary>
    public TweenTask TurnToHole(Part part, float seconds) => TurnOutToCam(part.outDir, seconds, FacingEnough);

    /// <summary>Shows a screw that is hidden in its well from right in front.</summary>
    public TweenTask LookInto(Part screw, float seconds) => TurnOutToCam(screw.outDir, seconds, Squarely);

    public TweenTask AutoTurnToFace(Part part, float seconds) =>
        part is { screw: false, inDevice: true } ? TurnToFace(part, seconds, 0) : TurnToHole(part, seconds);

    /// <summary>
    /// Shows what is to be done next to a player who hasn't asked: only while nothing of that can be seen, and never from under a hand. The
    /// next press stops it.
    /// </summary>
    public TweenTask TurnUnasked(Part part, float seconds) => HandComes ? TweenTask.Done() : TurnForHandOff(part, seconds);

    TweenTask TurnForHandOff(Part part, float seconds)
    {
        const float AfterFlip = 0.8f;
        if (!level.AtDevice || level.Busy || level.Hands.HandsBusy || level.time - flipAt < AfterFlip || level.Sight.WorkShows)
            return TweenTask.Done();
        var stood = (level.device.LocalRotation, level.device.Position);
        // A screw or a hole that is hidden, though its side shows, is seen from right in front.
        var turn = part.screw ? LookInto(part, seconds) : AutoTurnToFace(part, seconds);
        (unasked, stoodSo) = (underWay, underWay == null ? stoodSo : stood);
        return turn;
    }

    /// <summary>Before a part goes back in. A mouse may still be moving: it has yet to fetch that part.</summary>
    public TweenTask FaceForFit(Part part) =>
        level.index == 0 ? TweenTask.Done() : TurnForHandOff(part, 0.7f * BenchGame.Instance!.TimeShare);

    /// <summary>The next part's place is where it shows, unless the device turns once more.</summary>
    public void ForgetHowItStood() => stoodSo = null;

    /// <summary>
    /// Whether that was so at any moment of the last turn that nobody asked for. Whoever had looked before, or meanwhile, aims at what they saw.
    /// </summary>
    public bool WasSo(Func<bool> ask)
    {
        const int Looks = 5;
        var (turn, place) = (level.device.LocalRotation, level.device.Position);
        return stoodSo is var (turnThen, placeThen) && Enumerable.Range(0, Looks).Any(look =>
            Standing(Maths.Slerp(turnThen, turn, look / (float)Looks), Vector3.Lerp(placeThen, place, look / (float)Looks), ask));
    }

    /// <summary>What the device has come to hide on the mat hops clear, once, as soon as the device stands as it will stay.</summary>
    public void ClearMat() => clearDue = level.AtDevice;

    void TickClear()
    {
        if (!clearDue || comesHome || underWay != null || level.Lock.InputLocked || level.Carrying.dragging != null
            || level.Moves.waitsForTurn != null)
            return;
        clearDue = false;
        if (level.AtDevice)
            level.Mat.Unhide();
    }

    /// <summary>A question is being answered as if the device stood otherwise.</summary>
    public bool Supposing { get; private set; }

    /// <summary>Asks of the device as it would stand.</summary>
    public T Standing<T>(Quaternion turn, Vector3 position, Func<T> ask)
    {
        // Through the world's frame, its place would come back with another rounding, and whoever watches it would think that it moved.
        var (turned, place, outer) = (level.device.LocalRotation, level.device.LocalPosition, Supposing);
        try
        {
            Supposing = true;
            (level.device.LocalRotation, level.device.Position) = (turn, position);
            return ask();
        }
        finally
        {
            (level.device.LocalRotation, level.device.LocalPosition, Supposing) = (turned, place, outer);
        }
    }
}
