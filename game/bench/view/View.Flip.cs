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

    /// <summary>Shows the device's other side, or the given one of its own axes. One that lies on its side or its head stands as it did at the start.</summary>
    public void FlipNext(Vector3? face)
    {
        if (!level.AnyInDevice)
            return;
        var from = level.device.LocalRotation;
        var view = NearestCleanView(from);
        Quaternion goal;
        if (face == null && !FlipLessonUp && MathF.Abs(Lean(from) ?? 0) > LiesFrom && !StandsAsAtStart(from))
        {
            goal = startQuat;
        }
        else
        {
            var turn = TurnToPlayer(view * (face ?? OtherSide(from)));
            // In the lesson the player's own tilt stays, so that nothing but the flip is seen to happen.
            goal = FlipLessonUp ? (from * view.Inverted * turn * view).Normalised : Upright((turn * view).Normalised, WorldAxes);
        }

        GameAudio.Play("tap");
        HapticUtility.Play(HapticCode.H1);
        TakeOverTurn(DeviceFlipSeconds);
        TurnedByHand();
        flipAt = level.time;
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

    /// <summary>The device's own axis that pointed up the screen when the job began.</summary>
    Vector3 Top => WorldAxes.MaxBy(axis => Vector3.Dot(startQuat * axis, world.cam.Node.Up));

    /// <summary>Of these sides the one that shows most, square to the player, with what was up at the job's start up again.</summary>
    Quaternion Upright(Quaternion turn, IEnumerable<Vector3> sides)
    {
        var (toCamera, screenUp) = (level.ToCamera(level.device.Position), world.cam.Node.Up);
        var side = sides.MaxBy(axis => Vector3.Dot(turn * axis, toCamera));
        var top = Top;
        var front = WorldAxes.MaxBy(axis => Vector3.Dot(axis, toCamera));
        var views = CleanViews.Where(view => Vector3.Dot(view * side, front) > 0.9f);
        // Seen from above or below, nothing can be up, but what stood broad must not stand on end.
        if (MathF.Abs(Vector3.Dot(side, top)) > 0.5f)
        {
            var (right, own) = (world.cam.Node.Right, WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, top)) < 0.5f));
            var across = own.MaxBy(axis => Vector3.Dot(startQuat * axis, right));
            return views.Where(view => MathF.Abs(Vector3.Dot(view * across, right)) > 0.5f).MinBy(view => Maths.Angle(view, turn));
        }
        var upright = views.MaxBy(view => Vector3.Dot(view * top, screenUp));
        // The view in which the job began shows most of its front.
        return Maths.Angle(upright, startQuat) < 50 ? startQuat : upright;
    }

    /// <summary>From the front the back and from there the front, unless the next work is out of sight on yet another side.</summary>
    Vector3 OtherSide(Quaternion turn)
    {
        var front = SideShown(startQuat);
        // Tilted a little, it may show most of another side, and is still seen from the front.
        var shown = StandsAsAtStart(turn) ? front : SideShown(turn);
        if (level.Hints.HintPart() is { } next && !InSight(next) && DeviceAxis(WayOut(next)) is var side && side != shown)
            return side;
        return shown == front ? -front : front;
    }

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

    /// <summary>The quarter or half turn that takes an axis of the world to the one that points most at the player.</summary>
    Quaternion TurnToPlayer(Vector3 axis)
    {
        var toCamera = level.ToCamera(level.device.Position);
        var front = WorldAxes.MaxBy(other => Vector3.Dot(other, toCamera));
        if (Vector3.Dot(front, axis.Normalised) >= -0.95f)
            return Level.ThreeFromTo(axis, front);

        var screenUp = Maths.ProjectOnPlane(world.cam.Node.Up, toCamera);
        var upright = WorldAxes.Where(other => MathF.Abs(Vector3.Dot(other, front)) < 0.5f).MaxBy(other => Vector3.Dot(other, screenUp));
        return Maths.AngleAxis(180, level.Script.TipsOver ? Vector3.Cross(front, upright) : upright);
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
