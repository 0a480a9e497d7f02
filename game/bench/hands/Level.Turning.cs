namespace Velmora.Bench;

// Turning the device so that a part, a screw or a hole shows.
public sealed partial class Level
{
    /// <summary>A direction with a greater cosine to the camera is seen well enough.</summary>
    const float FacingEnough = 0.85f;

    /// <summary>A lesson needs the device to stand still.</summary>
    public bool TurnLocked;

    /// <summary>Raising it ends a turn that is under way.</summary>
    int turnToken;

    /// <summary>The job's time at which the last turn that shows something to the player ends.</summary>
    float showingUntil;

    /// <summary>Such a turn is no reason to refuse the screwdriver: it gives way when the tip catches a screw.</summary>
    bool LockedOnlyToShow => InputLocked && inputLockedUntil <= showingUntil;

    /// <summary>Whatever else was turning the device stops, and the fingers wait.</summary>
    public int TakeOverTurn(float seconds)
    {
        StopSpin();
        rotPending = Vector2.Zero;
        LockInput(seconds);
        return ++turnToken;
    }

    /// <summary>Turns a direction of the inner frame to the camera. It stops for good when a screw is caught meanwhile.</summary>
    public TweenTask TurnOutToCam(Vector3 dirDevice, float seconds, float enough)
    {
        var (from, to) = (inner.DirectionToWorld(dirDevice).Normalised, ToCamera(device.Position));
        if (TurnLocked || DriverCaught || Vector3.Dot(from, to) > enough)
            return TweenTask.Done();

        var start = device.LocalRotation;
        var target = Across(from, to) * start;
        int token = TakeOverTurn(seconds);
        showingUntil = time + seconds;
        return tw.Run(seconds, k =>
        {
            if (token != turnToken)
                return;
            if (DriverCaught)
                turnToken++;
            else
                device.LocalRotation = Maths.Slerp(start, target, k);
            if (k >= 1)
                ClearMat();
        }, Ease.InOutCubic);
    }

    /// <summary>What looks away from the player is turned round like a door, or the device would come to stand on its head.</summary>
    Quaternion Across(Vector3 from, Vector3 to)
    {
        if (Vector3.Dot(from, to) > -0.8f)
            return ThreeFromTo(from, to);
        var up = world.cam.Node.Up;
        var round = Maths.AngleAxis(Maths.SignedAngle(Maths.ProjectOnPlane(from, up), Maths.ProjectOnPlane(to, up), up), up);
        return ThreeFromTo(round * from, to) * round;
    }

    /// <summary>Takes back what the player has turned.</summary>
    void TurnBack(Quaternion to, float seconds)
    {
        var (from, token) = (device.LocalRotation, TakeOverTurn(seconds));
        showingUntil = time + seconds;
        tw.Run(seconds, k => device.LocalRotation = token == turnToken ? Maths.Slerp(from, to, k) : device.LocalRotation, Ease.OutCubic);
    }

    /// <summary>What the turned device has come to hide on the mat hops clear.</summary>
    void ClearMat()
    {
        if (AtDevice && dragging == null)
            Mat.Unhide();
    }

    /// <summary>Shows the part's best face, or a lesser one. The first job is never turned this way.</summary>
    public TweenTask TurnToFace(Part part, float seconds, int nth)
    {
        if (index == 0)
            return TweenTask.Done();
        var faces = FaceOrder(part).directions;
        return TurnOutToCam(faces[nth % faces.Count], seconds, FacingEnough);
    }

    public TweenTask TurnToHole(Part part, float seconds) => TurnOutToCam(part.outDir, seconds, FacingEnough);

    public TweenTask AutoTurnToFace(Part part, float seconds) =>
        part is { screw: false, inDevice: true } ? TurnToFace(part, seconds, 0) : TurnToHole(part, seconds);

    public TweenTask LessonTurnToFace(Part part, float seconds) => TurnToFace(part, seconds, 0);

    public TweenTask FaceForFit(Part? part)
    {
        if (part == null || index == 0 || FitFacing(part))
            return TweenTask.Done();
        return part.inDevice ? TurnToFace(part, 0.7f, 0) : TurnToHole(part, 0.7f);
    }

    /// <summary>The share of sample points, its box's middle and then its corners, at which the part is seen.</summary>
    public float VisibleNow(Part part, int samples)
    {
        var box = WorldBounds(part);
        var onScreen = new Rect(0, 0, world.w, world.h).Grown(-8);
        int seen = Shows(box.Centre);
        for (int i = 0; i < samples; i++)
            seen += Shows(Vector3.Lerp(box.Centre, box.Corner(i), i < 8 ? 0.88f : 0.44f));
        return seen / (samples + 1f);

        int Shows(Vector3 point) => world.Project(point) is var at && onScreen.Contains(at) && PickPart(at) == part ? 1 : 0;
    }

    public bool HoleFaces(Part part) =>
        ghosts.TryGetValue(part, out var ghost) && Vector3.Dot(WayOut(part), ToCamera(ghost.node.Position)) > 0.2f;

    /// <summary>The player can see the screw's hole, and not only its side of the device.</summary>
    public bool HoleInView(Part part) => HoleFaces(part) && SeatInView(HoleAt(part));

    /// <summary>Whoever takes the screwdriver wants to see a hole for it.</summary>
    void ShowHoleToFill()
    {
        if (index > 0 && HolesToFill() is [var first, ..] holes && !holes.Exists(hole => HoleInView(hole.part)))
            _ = TurnToHole(first.part, 0.6f);
    }
}
