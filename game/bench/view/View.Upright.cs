namespace Velmora.Bench;

// Which way up the device stands, and turning to the next work when the player rests.
public sealed partial class View
{
    /// <summary>Since the last touch, the player has been shown the next work if it was out of sight.</summary>
    bool workShown;

    /// <summary>The rebuild has begun, and the device was stood up for it. One that is remembered stays as it was left.</summary>
    bool stoodForRebuild = true;

    /// <summary>How many parts had been put back when the device last turned to where the next one goes in.</summary>
    int seatShownAfter = -1;

    /// <summary>The device last turned to show where a screw goes in, and by itself.</summary>
    bool turnedForScrew;

    /// <summary>How many parts had come out when the device last turned to the next one, or the player turned it.</summary>
    int workShownAfter;

    /// <summary>
    /// The degrees by which the device's top leans from the screen's up; null where so little of its height shows that it lies no way in
    /// particular.
    /// </summary>
    float? Lean(Quaternion turn, float leastHeight = 0.6f)
    {
        var toCamera = level.ToCamera(level.device.Position);
        var top = Maths.ProjectOnPlane(turn * Top, toCamera);
        return top.Length() < leastHeight
            ? null : Maths.SignedAngle(Maths.ProjectOnPlane(world.cam.Node.Up, toCamera), top, toCamera);
    }

    /// <summary>Turned about the line of sight, so that the same side goes on showing.</summary>
    Quaternion Rolled(Quaternion turn, float degrees) =>
        (Maths.AngleAxis(degrees, level.ToCamera(level.device.Position)) * turn).Normalised;

    Quaternion StoodUp(Quaternion turn) => Rolled(turn, -(Lean(turn, leastHeight: 0.2f) ?? Aslant(turn)));

    /// <summary>Seen from right above or below, the degrees by which the edge that belongs there leans from the screen's up.</summary>
    float Aslant(Quaternion turn)
    {
        var toCamera = level.ToCamera(level.device.Position);
        var edge = turn * UpperEdge(fromAbove: Vector3.Dot(turn * Top, toCamera) > 0);
        return Maths.SignedAngle(Maths.ProjectOnPlane(world.cam.Node.Up, toCamera), Maths.ProjectOnPlane(edge, toCamera), toCamera);
    }

    /// <summary>The area that the device shows, by its own box.</summary>
    float ShownArea(Quaternion turn, Vector3 size) => Vector3.Dot(new Vector3(size.Y * size.Z, size.X * size.Z, size.X * size.Y),
        Vector3.Abs(turn.Inverted * level.ToCamera(level.device.Position)));

    /// <summary>The player can see where the next move is made.</summary>
    bool InSight(Part part) =>
        part is { screw: true, inDevice: false } ? level.Marks.Ghosts.HoleInView(part) : level.Sight.InView(part);

    /// <summary>Turned over, the device hides much of a seat that shows when it stands as it did at the start.</summary>
    public bool HidesSeat(Part part)
    {
        const float Plainly = 0.7f, More = 0.25f;
        return !StandsAsAtStart(level.device.LocalRotation) && level.Sight.ShownOnWay(part, 0) is var now && now < Plainly
            && AsAtStart(() => level.Sight.SeatShows(part) && level.Sight.ShownOnWay(part, 0) >= now + More);
    }

    /// <summary>However the device has been turned since all was out, it stands upright when the rebuild begins.</summary>
    public void TickRebuildStart()
    {
        if (!level.Rebuilding)
        {
            stoodForRebuild = false;
            return;
        }
        if (stoodForRebuild || !level.AtDevice || level.AnyBusy || Aiming || level.Lock.InputLocked)
            return;
        (stoodForRebuild, turnedForScrew) = (true, false);
        StandUp(RebuildTurn());
    }

    /// <summary>
    /// As soon as all is out, the device stands as the rebuild will begin, with the first part's seat in sight: the mat is laid out beside it
    /// for good.
    /// </summary>
    public void StandForRebuild() => StandUp(Standing(RebuildTurn(), level.device.Position, WithFirstSeatShown));

    void StandUp(Quaternion goal)
    {
        if (level.index > 0 && Maths.Angle(level.device.LocalRotation, goal) > 1)
            TurnBack(goal, 0.6f);
    }

    /// <summary>Upright, whatever the taking apart has left, and a flat base doesn't show as a mere line.</summary>
    public Quaternion RebuildTurn()
    {
        const float MereLine = 0.6f;
        var (now, size) = (level.device.LocalRotation, OwnSize());
        if (ShownArea(now, size) < MereLine * ShownArea(startQuat, size) || Lean(now) is not { } lean)
            return startQuat;
        return MathF.Abs(lean) > LiesFrom ? StoodUp(now) : now;
    }

    Quaternion WithFirstSeatShown()
    {
        var now = level.device.LocalRotation;
        if (TurnLocked || level.Hints.FindHintPart() is not { inDevice: false, screw: false } first)
            return now;
        seatShownAfter = level.Moves.refits;
        return level.Sight.FitFacing(first) ? now : TurnedTo(WayToShow(first)) ?? now;
    }

    /// <summary>
    /// While the hand is empty and rests, the device turns to where the next part goes in, once for each part that has been fitted.
    /// </summary>
    public void TickNextSeat()
    {
        const float Pause = 0.3f;
        if (!level.Rebuilding || seatShownAfter == level.Moves.refits || !level.AtDevice || level.AnyBusy || level.idle < Pause || Aiming
            || level.Lock.InputLocked || IFlow.Now.Cinematic || level.Hints.HintPart() is not { inDevice: false } next)
            return;
        seatShownAfter = level.Moves.refits;
        if (GrownOverEdge())
        {
            (former, turnedAfter) = ((level.device.LocalRotation, level.device.Position, level.time + HomeSeconds), level.Moves.refits);
            ComeHome();
        }
        if (next.screw)
        {
            { }
        }
        else if (ComesBackFor(next))
        {
            turnedForScrew = false;
            _ = TurnToStart(0.7f);
        }
        else
        {
            _ = FaceForFit(next);
        }
    }

    /// <summary>The device had turned only for its screws, and the next part is seen going in from where the job began, too.</summary>
    bool ComesBackFor(Part next)
    {
        const float Plainly = 0.5f;
        return turnedForScrew && !StandsAsAtStart(level.device.LocalRotation)
            && AsAtStart(() => level.Sight.FitFacing(next) && level.Sight.ShownOnWay(next, 0) >= Plainly);
    }

    /// <summary>
    /// Whoever rests may be looking for the next work: if it can't be seen from here, the device turns to it, once. That comes soon after a
    /// part has come out, and later for a player who has turned the device since. An answer has shown what it is about.
    /// </summary>
    bool TurnToWork()
    {
        const float Soon = 0.4f, LostAfter = 4, MouseRests = 1.5f;
        bool soon = !level.Order.tearDone && workShownAfter != PartsOut;
        if (workShown || untouched < (soon ? Soon : LostAfter) || level.time - hoveredAt < (soon ? Soon : MouseRests) || Pointer.Teaching
            || level.Hints.answering || !(level.Rebuilding || level.Script.TurningTaught))
            return false;
        (workShown, workShownAfter) = (!soon, PartsOut);
        return ShowWork(soon);
    }

    /// <summary>
    /// After the last screw on the side that shows, the device turns to the next work while that screw still flies: later, a hand would
    /// already reach for what it held.
    /// </summary>
    public void TurnAfterScrew()
    {
        if (level.phase == Phase.Work && level.index > 0 && !level.Order.tearDone && level.Script.TurningTaught && !TurnLocked
            && !Pointer.Teaching && !level.Hints.answering && level.Carrying.dragging == null
            && !level.parts.Exists(part => part.busy && part.obj.Parent != level.loose))
            ShowWork(soon: true);
    }

    bool ShowWork(bool soon)
    {
        if (level.Hints.HintPart() is not { busy: false } next || next.inDevice == level.Rebuilding || InSight(next)
            || ((soon || next != level.Script.FirstToTakeOut) && SomethingComesOffHere()))
            return false;
        if (next.inDevice && next != level.Script.FirstToTakeOut && false)
            level.Refusals.Guide([ComesFromBelow(next) ? NextFromTheSide() ?? next : next]);
        else if (soon)
            return false;
        else
            _ = AutoTurnToFace(next, 0.8f);
        return true;
    }

    /// <summary>The device had better turn round than stand on its head, as long as there is something to take out so.</summary>
    Part? NextFromTheSide() =>
        level.parts.Find(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part) && !ComesFromBelow(part));

    bool ComesFromBelow(Part part)
    {
        const float Steeply = -0.7f;
        return Vector3.Dot(level.inner.DirectionToWorld(part.outDir), level.device.DirectionToWorld(Top)) < Steeply;
    }

    int PartsOut => level.parts.Count(static part => !part.inDevice);

    /// <summary>Whoever is about to take that out, if only by its handle, must not have the device turned away.</summary>
    bool SomethingComesOffHere() =>
        level.parts.Exists(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part)
            && level.Sight.InView(part));
}
