namespace Velmora.Bench;

// Turning the device so that a part, a screw or a hole shows.
public sealed partial class View
{
    /// <summary>A direction with a greater cosine to the camera is seen well enough.</summary>
    const float FacingEnough = 0.85f;

    /// <summary>A lesson needs the device to stand still.</summary>
    public bool TurnLocked;

    /// <summary>Raising it ends a turn that is under way.</summary>
    int turnToken;

    /// <summary>The job's time at which the last turn ends that the device makes by itself.</summary>
    float turnsUntil = float.NegativeInfinity;

    /// <summary>The device may have come to hide something on the mat.</summary>
    bool clearDue;

    /// <summary>How many parts had been put back when it was last found out whether the device turns to the next seat, and the answer.</summary>
    (int refits, bool turns) nextSeat = (-1, false);

    /// <summary>The job's time at which the last turn that shows something to the player ends.</summary>
    float showingUntil = float.NegativeInfinity;

    /// <summary>Where such a turn leads.</summary>
    Quaternion shownAs;

    /// <summary>Such a turn is no reason to refuse the screwdriver: it gives way when the tip catches a screw.</summary>
    public bool LockedOnlyToShow => level.Lock.InputLocked && level.Lock.inputLockedUntil <= showingUntil;

    /// <summary>Whatever else was turning the device stops, and the fingers wait.</summary>
    public int TakeOverTurn(float seconds)
    {
        StopSpin();
        ComeHome();
        rotPending = Vector2.Zero;
        level.Lock.LockInput(this, seconds);
        turnsUntil = level.time + seconds;
        return ++turnToken;
    }

    /// <summary>The hand has taken what it wants: the device stops where it is.</summary>
    public void StopShowing()
    {
        if (!LockedOnlyToShow)
            return;
        turnToken++;
        showingUntil = turnsUntil = level.time;
        if (former is { } seen)
            former = seen with { until = level.time };
        level.Lock.Unlock(this);
    }

    /// <summary>
    /// Turns a direction of the inner frame to the camera, with the device's top up. It stops for good when a screw is caught meanwhile.
    /// </summary>
    public TweenTask TurnOutToCam(Vector3 dirDevice, float seconds, float enough) =>
        TurnLocked || level.Screwdriver.DriverCaught || TurnedTo((dirDevice, enough)) is not { } turn
            ? TweenTask.Done() : ShowAt(turn, seconds);

    /// <summary>The turn in which that direction of the inner frame is seen well enough; null if it is so already.</summary>
    Quaternion? TurnedTo((Vector3 direction, float enough) way)
    {
        var (from, to) = (level.inner.DirectionToWorld(way.direction).Normalised, level.ToCamera(level.device.Position));
        return Vector3.Dot(from, to) > way.enough ? null : TurnedOut(from, to);
    }

    /// <summary>Shows the device as it stood when the job began.</summary>
    public TweenTask TurnToStart(float seconds) =>
        TurnLocked || level.Screwdriver.DriverCaught ? TweenTask.Done() : ShowAt(startQuat, seconds);

    TweenTask ShowAt(Quaternion turn, float seconds)
    {
        var before = level.device.LocalRotation;
        TakeOverTurn(seconds);
        (showingUntil, halfTurnedAt, shownAs) = (level.time + seconds, level.time + seconds / 2, turn);
        (former, turnedAfter) = ((before, level.device.Position, showingUntil), level.Moves.refits);
        return TurnUnless(() => level.Screwdriver.DriverCaught, turn, seconds, ClearMat);
    }

    /// <summary>Turns the device until another turn begins, or the hand wants it to stop.</summary>
    TweenTask TurnUnless(Func<bool> stopped, Quaternion goal, float seconds, Action? turned = null)
    {
        var (from, token) = (level.device.LocalRotation, turnToken);
        return tw.Run(seconds, k =>
        {
            if (token != turnToken)
                return;
            if (stopped())
                turnToken++;
            else
                level.device.LocalRotation = Maths.Slerp(from, goal, k);
            if (k >= 1)
                turned?.Invoke();
        }, Ease.InOutCubic);
    }

    Quaternion TurnedOut(Vector3 from, Vector3 to) => StoodUp(Across(from, to) * level.device.LocalRotation);

    /// <summary>Asks of the device as it would stand after <see cref="TurnOutToCam"/>.</summary>
    public T AsTurned<T>(Vector3 dirDevice, Func<T> ask) =>
        Standing(TurnedOut(level.inner.DirectionToWorld(dirDevice).Normalised, level.ToCamera(level.device.Position)),
            level.device.Position, ask);

    public T AsAtStart<T>(Func<T> ask) => Standing(startQuat, level.device.Position, ask);

    /// <summary>What looks away from the player is turned round like a door, or the device would come to stand on its head.</summary>
    Quaternion Across(Vector3 from, Vector3 to)
    {
        if (Vector3.Dot(from, to) > -0.8f)
            return Level.ThreeFromTo(from, to);
        var up = world.cam.Node.Up;
        var round = Maths.AngleAxis(Maths.SignedAngle(Maths.ProjectOnPlane(from, up), Maths.ProjectOnPlane(to, up), up), up);
        return Level.ThreeFromTo(round * from, to) * round;
    }

    /// <summary>Takes back what has been turned.</summary>
    public void TurnBack(Quaternion to, float seconds)
    {
        var (from, token) = (level.device.LocalRotation, TakeOverTurn(seconds));
        (showingUntil, shownAs) = (level.time + seconds, to);
        tw.Run(seconds, k =>
        {
            if (token != turnToken)
                return;
            level.device.LocalRotation = Maths.Slerp(from, to, k);
            if (k >= 1)
                ClearMat();
        }, Ease.OutCubic);
    }

    /// <summary>A device that is looked at closely may hide the next part. It steps back for a player who doesn't go on.</summary>
    public void TickCover()
    {
        const float Searches = 4;
        TickToFind();
        if (LooksClosely && level.idle > Searches && !Aiming && !level.AnyBusy && level.phase == Phase.Work && level.AtDevice
            && level.Hints.HintPart() is { inDevice: false, screw: false } next && level.Mat.Hides(next))
            SetZoom(1, soft: false);
    }

    /// <summary>What the device has come to hide on the mat hops clear, once, as soon as the device stands as it will stay.</summary>
    public void ClearMat() => clearDue = level.AtDevice;

    void TickClear()
    {
        if (!clearDue || comesHome || level.time < turnsUntil || level.Carrying.dragging != null || level.Moves.waitsForTurn != null
            || TurnsToNextSeat())
            return;
        clearDue = false;
        if (level.AtDevice)
            level.Mat.Unhide();
    }

    /// <summary>As soon as the hand rests, the device will turn to where the next part goes in.</summary>
    bool TurnsToNextSeat()
    {
        int refits = level.Moves.refits;
        if (!level.Rebuilding || seatShownAfter == refits)
            return false;
        if (nextSeat.refits != refits)
            nextSeat = (refits, level.Hints.HintPart() is { inDevice: false, screw: false } next
                && (!level.Sight.FitFacing(next) || ComesBackFor(next)));
        return nextSeat.turns;
    }

    /// <summary>Shows the part's best face, or a lesser one. The first job is never turned this way.</summary>
    public TweenTask TurnToFace(Part part, float seconds, int nth)
    {
        if (level.index == 0)
            return TweenTask.Done();
        var faces = level.Sight.FaceOrder(part).directions;
        return TurnOutToCam(faces[nth % faces.Count], seconds, FacingEnough);
    }

    /// <summary>A hole or a seat behind another part is shown aslant, and so is one for which the device's script asks that.</summary>
    (Vector3 direction, float enough) WayToShow(Part part) =>
        !part.inDevice && PlannedWay(part) is { } planned ? planned
            : part is { screw: false, inDevice: false } && !level.Sight.FitFacing(part)
                ? (level.Sight.SeatShows(part) ? AsAtStart(() => level.inner.DirectionToLocal(level.ToCamera(level.device.Position)))
                    : level.Sight.WayToWatch(part), 0.98f)
            : !part.screw || part.inDevice ? (part.outDir, FacingEnough)
            : (level.Sight.OpenWay(part), level.Marks.Ghosts.HoleInView(part) ? FacingEnough : 0.98f);

    (Vector3 direction, float enough)? PlannedWay(Part part) =>
        level.Script.ShownFrom(part) is { } degrees ? (Raised(degrees), 0.98f) : null;

    public TweenTask TurnToHole(Part part, float seconds)
    {
        var way = WayToShow(part);
        if (!TurnLocked && !level.Screwdriver.DriverCaught && TurnedTo(way) != null)
            turnedForScrew = part is { screw: true, inDevice: false };
        return TurnOutToCam(way.direction, seconds, way.enough);
    }

    /// <summary>The side that the player saw first, looked at from so far above.</summary>
    Vector3 Raised(float degrees)
    {
        var front = Maths.ProjectOnPlane(startQuat.Inverted * level.ToCamera(level.device.Position), Top).Normalised;
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegToRad);
        return cos * front + sin * Top;
    }

    /// <summary>How the device will stand while that part goes back in, if it stands so before.</summary>
    public Quaternion TurnToFit(Part part, Quaternion before) => Standing(before, Home, () =>
        level.Sight.SeatFaces(part) ? before : TurnedTo(PlannedWay(part) ?? (part.outDir, FacingEnough)) ?? before);

    public TweenTask AutoTurnToFace(Part part, float seconds) =>
        part is { screw: false, inDevice: true } ? TurnToFace(part, seconds, 0) : TurnToHole(part, seconds);

    public TweenTask FaceForFit(Part? part)
    {
        if (part == null || level.Sight.FitFacing(part))
            return TweenTask.Done();
        return part.inDevice ? TurnToFace(part, 0.7f, 0) : TurnToHole(part, 0.7f);
    }
}
