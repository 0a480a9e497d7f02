namespace Velmora.Bench;

// A double tap turns a thing over: the device, the part on the repair bench, or a part on the mat.
public sealed partial class View
{
    /// <summary>The job whose lesson teaches the double tap.</summary>
    public const int FlipLessonAt = 1;

    const float DeviceFlipSeconds = 0.35f;

    /// <summary>Degrees from which a device lies on its side or its head, and isn't only a little crooked.</summary>
    const float LiesFrom = 50;

    public static readonly Vector3[] WorldAxes = [Vector3.Right, Vector3.Left, Vector3.Up, Vector3.Down, Vector3.Forward, Vector3.Back];

    /// <summary>The job's time of the device's last flip, and of the last showing of the lesson's tapping hand.</summary>
    public float flipAt = -99, DblHandAt = -99;

    /// <summary>The hand is showing the double tap: it turns the device wherever it lands, and takes nothing out.</summary>
    public bool FlipLessonUp;

    static bool OldFlip => Switches.Has("-oldflip");

    /// <summary>
    /// Shows the given one of the device's own sides, or the one on which work waits out of sight. Without any, it shows its other side, and
    /// one that lies on its side or its head stands as it did at the start.
    /// </summary>
    public void FlipNext(Vector3? face)
    {
        if (!level.AnyInDevice)
            return;
        var from = level.device.LocalRotation;
        bool lies = MathF.Abs(Lean(from) ?? 0) > LiesFrom && !StandsAsAtStart(from);
        face ??= SideOfWork(from, lies);
        // In the lesson the player's own tilt stays, so that nothing but the flip is seen to happen.
        var goal = FlipLessonUp ? TurnedOver(from, face ?? OtherSide(from)) : face == null && lies ? startQuat : Facing(face ?? OtherSide(from));

        GameAudio.Play("tap");
        HapticUtility.Play(HapticCode.H1);
        TakeOverTurn(DeviceFlipSeconds);
        TurnedByHand();
        (flipAt, workShown) = (level.time, true);
        float scale = level.device.LocalScale.X;
        tw.Run(DeviceFlipSeconds, k =>
        {
            float overshooting = 1 + 2.2f * MathF.Pow(k - 1, 3) + 1.2f * MathF.Pow(k - 1, 2);
            level.device.LocalRotation = k < 1 ? Maths.SlerpUnclamped(from, goal, overshooting) : goal;
            level.device.LocalScale = new Vector3(k < 1 ? scale * (1 + 0.05f * MathF.Sin(MathF.PI * k)) : baseScale * zoom);
            if (k >= 1)
                ClearMat();
        }, Ease.Linear);
    }

    /// <summary>
    /// The player wants to see another side than this. If the device has turned one up since, or is about to, that stays; a turn that would
    /// only bring the same side a little nearer gives way.
    /// </summary>
    public bool AnswersFlip(Quaternion seen)
    {
        var shown = level.time < showingUntil ? shownAs : level.device.LocalRotation;
        if (Maths.Angle(seen, shown) < LiesFrom || SideSeen(seen) == SideSeen(shown))
        {
            if (!level.AnyBusy)
                StopShowing();
            return false;
        }
        KeepSide();
        return workShown = true;
    }

    /// <summary>The device's own axis that pointed up the screen when the job began.</summary>
    Vector3 Top => WorldAxes.MaxBy(axis => Vector3.Dot(startQuat * axis, world.cam.Node.Up));

    /// <summary>The side on which it shows most of its height when the job begins, aslant from above or straight.</summary>
    Vector3 Front
    {
        get
        {
            var (top, toCamera) = (Top, level.ToCamera(level.device.Position));
            return WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, top)) < 0.5f).MaxBy(axis => Vector3.Dot(startQuat * axis, toCamera));
        }
    }

    /// <summary>
    /// The edge that belongs up the screen when one looks at the device from right above or below: there nothing stands, and it lies as if it
    /// had been tipped towards the player, or away.
    /// </summary>
    Vector3 UpperEdge(bool fromAbove) => fromAbove ? -Front : Front;

    /// <summary>
    /// The device with that side to the player, whatever it was before: turned round on its foot, as it stood when the job began, or tipped so
    /// that its top or its underside shows squarely.
    /// </summary>
    Quaternion Facing(Vector3 side)
    {
        var (top, front) = (Top, Front);
        if (MathF.Abs(Vector3.Dot(side, top)) < 0.5f)
            return (startQuat * (Vector3.Dot(side, front) < -0.5f ? Maths.AngleAxis(180, top) : Level.ThreeFromTo(side, front))).Normalised;
        var (toPlayer, upScreen) = ScreenAxes();
        var edge = UpperEdge(fromAbove: Vector3.Dot(side, top) > 0);
        return CleanViews.MaxBy(view => Vector3.Dot(view * side, toPlayer) + Vector3.Dot(view * edge, upScreen));
    }

    /// <summary>From the front the back, and from there the front.</summary>
    Vector3 OtherSide(Quaternion turn) => SideShown(startQuat) is var front && SideSeen(turn) == front ? -front : front;

    /// <summary>The side on which work waits out of sight. What shows as soon as a device that lies stands up needs no other.</summary>
    Vector3? SideOfWork(Quaternion turn, bool lies)
    {
        Part?[] work = [level.Hints.HintPart(), .. level.Screwdriver.HolesToFill().Select(static hole => hole.part)];
        foreach (var next in work)
        {
            if (next != null && !InSight(next) && !(lies && AsAtStart(() => InSight(next))) && DeviceAxis(WayOut(next)) is var side
                && side != SideSeen(turn))
                return side;
        }
        return null;
    }

    /// <summary>Tilted a little, it may show most of another side, and is still seen from the front.</summary>
    Vector3 SideSeen(Quaternion turn) => SideShown(StandsAsAtStart(turn) ? startQuat : turn);

    bool StandsAsAtStart(Quaternion turn) => Maths.Angle(turn, startQuat) < LiesFrom;

    /// <summary>The device's own axis that points most at the player.</summary>
    Vector3 SideShown(Quaternion turn)
    {
        var toCamera = level.ToCamera(level.device.Position);
        return WorldAxes.MaxBy(axis => Vector3.Dot(turn * axis, toCamera));
    }

    /// <summary>Along the device's own axes.</summary>
    Vector3 OwnSize()
    {
        var turn = level.device.LocalRotation;
        level.device.LocalRotation = Quaternion.Identity;
        var size = level.SeatedBounds(flyingToo: true).Size;
        level.device.LocalRotation = turn;
        return size;
    }

    /// <summary>The axes of the world that point most at the player and, of the others, up the screen.</summary>
    (Vector3 toPlayer, Vector3 upScreen) ScreenAxes()
    {
        var toCamera = level.ToCamera(level.device.Position);
        var toPlayer = WorldAxes.MaxBy(axis => Vector3.Dot(axis, toCamera));
        var screenUp = Maths.ProjectOnPlane(world.cam.Node.Up, toCamera);
        return (toPlayer, WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, toPlayer)) < 0.5f).MaxBy(axis => Vector3.Dot(axis, screenUp)));
    }

    /// <summary>That side of the device comes to the player by a quarter or a half turn. What stands is tipped over to show its underside.</summary>
    Quaternion TurnedOver(Quaternion from, Vector3 side)
    {
        var view = NearestCleanView(from);
        var (way, (toPlayer, upScreen)) = ((view * side).Normalised, ScreenAxes());
        var turn = Vector3.Dot(toPlayer, way) >= -0.95f ? Level.ThreeFromTo(way, toPlayer)
            : Maths.AngleAxis(180, MathF.Abs(Vector3.Dot(side, Top)) > 0.5f ? Vector3.Cross(toPlayer, upScreen) : upScreen);
        return (from * view.Inverted * turn * view).Normalised;
    }

    /// <summary>In the flip lesson, the side on which the next work waits.</summary>
    public Vector3? LessonFlipFace()
    {
        if (level.index != FlipLessonAt)
            return null;
        if (OldFlip)
            return OldBatcoverFace();
        if (level.Assembling || (level.time - DblHandAt > 1.5f && flipAt >= 0))
            return null;

        if (level.Hints.HintPart() is { } next && FacesAway(next))
        {
            Log.Info($"[flip] lesson double tap turns {next.Id} to the player");
            return SideOf(next);
        }
        if (level.parts.Where(part => part.screw && FacesAway(part)).GroupBy(SideOf).MaxBy(side => side.Count()) is not { } screws)
            return null;
        Log.Info($"[flip] lesson double tap turns the side of {screws.First().Id} ({screws.Count()} screws) to the player");
        return screws.Key;

        bool FacesAway(Part part) => part.inDevice && part.outDir.LengthSquared() >= 0.5f && !level.Sight.FacesCamera(part);
        Vector3 SideOf(Part part) => DeviceAxis(WayOut(part));
    }

    Vector3? OldBatcoverFace() =>
        level.byId.GetValueOrDefault("batcover") is { inDevice: true } cover && level.Order.Blockers(cover).Exists(part => part.screw)
        && Vector3.Dot(WayOut(cover), level.ToCamera(level.device.Position)) <= 0.7f
            ? DeviceAxis(WayOut(cover))
            : null;

    public Vector3 WayOut(Part part) => level.inner.DirectionToWorld(part.outDir).Normalised;

    /// <summary>The device's own axis that lies nearest to a direction of the world.</summary>
    Vector3 DeviceAxis(Vector3 direction)
    {
        var own = level.device.DirectionToLocal(direction);
        return WorldAxes.MaxBy(axis => Vector3.Dot(axis, own));
    }

    public float FlipAt => flipAt;
}
