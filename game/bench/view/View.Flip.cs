namespace Velmora.Bench;

// A double tap turns the device so that its next broad face shows, squarely. With a mouse, that is its other side first.
public sealed partial class View
{
    /// <summary>The job whose lesson teaches the double tap.</summary>
    public const int FlipLessonAt = 1;

    const float DeviceFlipSeconds = 0.35f;

    public static readonly Vector3[] WorldAxes = [Vector3.Right, Vector3.Left, Vector3.Up, Vector3.Down, Vector3.Forward, Vector3.Back];

    /// <summary>The job's time of the device's last flip, and of the last showing of the lesson's tapping hand.</summary>
    public float flipAt = -99, DblHandAt = -99;

    /// <summary>The hand is showing the double tap: nobody who follows it takes anything out.</summary>
    public bool FlipLessonUp;

    /// <summary>The device's own sides that were in view as it was turned over in vain: no part has come or gone since, and none was named.</summary>
    readonly List<Vector3> seenSides = [];
    int seatedThen;

    static bool OldFlip => Switches.Has("-oldflip");

    /// <summary>Shows the given one of the device's own sides, or the one that follows among its broad faces, and the right way up.</summary>
    public void FlipNext(Vector3? face)
    {
        if (!level.AnyInDevice)
            return;
        int seated = level.parts.Count(static part => part.inDevice);
        if (face != null || seated != seatedThen)
            seenSides.Clear();
        seatedThen = seated;
        if (face == null)
            seenSides.Add(MainSideInView());
        var from = level.device.LocalRotation;
        var (side, (toPlayer, upScreen)) = (face ?? (Input.ByMouse ? OtherSide() : NextFace(NearestCleanView(from))), ScreenAxes());
        var edge = UpperEdge(side);
        var goal = CleanViews.MaxBy(view => 2 * Vector3.Dot(view * side, toPlayer) + Vector3.Dot(view * edge, upScreen));

        GameAudio.Play("tap");
        HapticUtility.Play(HapticCode.H1);
        TakeOverTurn(DeviceFlipSeconds);
        flipAt = level.time;
        var (mine, scale) = (underWay = new object(), level.device.LocalScale.X);
        tw.Run(DeviceFlipSeconds, k =>
        {
            level.device.LocalScale = new Vector3(k < 1 ? scale * (1 + 0.05f * MathF.Sin(MathF.PI * k)) : baseScale * zoom);
            if (underWay != mine)
                return;
            float overshooting = 1 + 2.2f * MathF.Pow(k - 1, 3) + 1.2f * MathF.Pow(k - 1, 2);
            level.device.LocalRotation = k < 1 ? Maths.SlerpUnclamped(from, goal, overshooting) : goal;
            if (k < 1)
                return;
            underWay = null;
            ClearMat();
        }, Ease.Linear);
    }

    /// <summary>Whoever has turned it over in vain is shown the sides that haven't been in view yet.</summary>
    Vector3 OtherSide()
    {
        var (faces, seen) = (BroadFaces(), seenSides[^1]);
        int at = Array.IndexOf(faces, seen);
        Vector3[] next = [.. faces[(at + 1)..], .. faces[..(at + 1)]];
        return at >= 0 && seenSides.Count == 1 ? -seen : next.MinBy(seenSides.LastIndexOf);
    }

    /// <summary>The side that the player would say is before him: of a flat device a broad one, though its edge may face him more.</summary>
    Vector3 MainSideInView()
    {
        const float Shows = 0.45f;
        var toCamera = level.device.DirectionToLocal(level.ToCamera(level.device.Position));
        var broad = BroadFaces().MaxBy(face => Vector3.Dot(face, toCamera));
        return Vector3.Dot(broad, toCamera) > Shows ? broad : SideInView;
    }

    Vector3 NextFace(Quaternion view)
    {
        var (faces, toCamera) = (BroadFaces(), view.Inverted * level.ToCamera(level.device.Position));
        int shown = Array.IndexOf(faces, faces.MaxBy(face => Vector3.Dot(face, toCamera)));
        return Vector3.Dot(faces[shown], toCamera) > 0.5f ? faces[(shown + 1) % faces.Length] : faces[0];
    }

    /// <summary>The largest first. The thin sides of a flat device are left out.</summary>
    Vector3[] BroadFaces()
    {
        const float Broad = 0.45f;
        var size = OwnSize();
        (Vector3 axis, float area)[] sides = [(Vector3.Up, size.Z * size.X), (Vector3.Right, size.Z * size.Y), (Vector3.Forward, size.Y * size.X)];
        float largest = sides.Max(static side => side.area);
        return [.. sides.Where(side => side.area >= Broad * largest).OrderByDescending(static side => side.area)
            .SelectMany(static side => (Vector3[])[side.axis, -side.axis])];
    }

    /// <summary>Along the device's own axes.</summary>
    Vector3 OwnSize() => Standing(Quaternion.Identity, level.device.Position, () => level.SeatedBounds(flyingToo: true).Size);

    /// <summary>The axes of the world that point most at the player and, of the others, up the screen.</summary>
    (Vector3 toPlayer, Vector3 upScreen) ScreenAxes()
    {
        var toCamera = level.ToCamera(level.device.Position);
        var toPlayer = WorldAxes.MaxBy(axis => Vector3.Dot(axis, toCamera));
        var screenUp = Maths.ProjectOnPlane(world.cam.Node.Up, toCamera);
        return (toPlayer, WorldAxes.Where(axis => MathF.Abs(Vector3.Dot(axis, toPlayer)) < 0.5f).MaxBy(axis => Vector3.Dot(axis, screenUp)));
    }

    /// <summary>
    /// The side of what a mouse was told of and can't see from here, or in the flip lesson, the one on which the next work waits.
    /// </summary>
    public Vector3? LessonFlipFace()
    {
        if (Input.ByMouse && level.Refusals.Sought is { } sought && level.Sight.IsHidden(sought) && SideOf(sought) != SideInView)
            return SideOf(sought);
        if (level.index != FlipLessonAt)
            return null;
        if (OldFlip)
            return OldBatcoverFace();
        if (level.Rebuilding)
            return level.Hints.HintPart() is { inDevice: false } due && SideOf(due) != SideInView ? SideOf(due) : null;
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
    }

    Vector3? OldBatcoverFace() =>
        level.byId.GetValueOrDefault("batcover") is { inDevice: true } cover && level.Order.Blockers(cover).Exists(part => part.screw)
        && Vector3.Dot(WayOut(cover), level.ToCamera(level.device.Position)) <= 0.7f
            ? DeviceAxis(WayOut(cover))
            : null;

    Vector3 SideOf(Part part) => DeviceAxis(WayOut(part));

    Vector3 SideInView => DeviceAxis(level.ToCamera(level.device.Position));

    public Vector3 WayOut(Part part) => level.inner.DirectionToWorld(part.outDir).Normalised;

    /// <summary>The device's own axis that lies nearest to a direction of the world.</summary>
    Vector3 DeviceAxis(Vector3 direction)
    {
        var own = level.device.DirectionToLocal(direction);
        return WorldAxes.MaxBy(axis => Vector3.Dot(axis, own));
    }

    public float FlipAt => flipAt;
}
