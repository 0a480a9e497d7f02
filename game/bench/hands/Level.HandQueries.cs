namespace Velmora.Bench;

// What lessons, panels and automatic players may ask about the hands.
public sealed partial class Level
{
    static readonly Vector2[] GrabMargin = [new(10, 0), new(-10, 0), new(0, 10), new(0, -10)];

    // The last search for a grab point, with the poses of the part and the camera at that time.
    Part? grabFor;
    bool grabNone;
    Vector2 grabAt;
    float grabT;
    Matrix4x4 grabPose, grabCam;

    public bool Dragging => dragging != null;
    public bool DragNearNow => Dragging && dragNear;
    public bool Holding => hold != null;
    public bool HoldingSomething => drv.on || toolHeld || Styling.stickerDrag != null || Dragging || taskOpen;
    public bool HandsBusy => Touching || HoldingSomething;
    public int Fingers => ptrs.Count;
    public bool GestureOn => g.mode != Mode.None;
    public bool Pinching => g.mode == Mode.Pinch;
    public bool Rotating => g.mode == Mode.Rotate || turnId == TurnButtonId;
    public bool Scrubbing => scrubMode;

    public float Zoom => zoom;
    public float Untouched => untouched;
    public float Idle => idle;
    public float InputLockedUntil => inputLockedUntil;
    public float FlipAt => flipAt;
    public float SheetTipUntil => Hints.sheetTipUntil;
    public int LessonDowns => lessonDowns;
    public int Refits => refits;
    public bool Lost => lost;
    public bool Alive => alive;
    public bool Assembling2 => Assembling;
    public Node BenchTransform => Bench();
    public Part? Hint => Hints.HintPart();
    public Part? LastIssue => LastWithIssue();

    /// <summary>The width, depth and opacity of the shadow patch under the device; zero while it doesn't show.</summary>
    public Vector3 ContactNow => contact.Active ? contact.LocalScale with { Z = contactMat.Colour.A } : Vector3.Zero;

    public string? Need(Part part) => NextNeed(part);
    public Vector2? OutDirOnScreen(Part part) => OutOnScreen(part);
    public bool CanInstallNow(Part part) => CanInstall(part);
    public Part? PickAt(float x, float y) => PickPart(x, y);

    /// <summary>From the carried part to its seat, on the stage.</summary>
    public Vector2 DragOffHome(Part part) => part == dragging ? world.Project(SeatCentre(part)) - CarriedCentre(part) : Vector2.Zero;

    public Vector3 PartCentre(Part part) => ShapeCentre(part, new Xf(part.obj.Position, part.obj.Rotation, part.obj.WorldScale.X));

    /// <summary>A stage point at which a finger really takes this part; its middle when there is none.</summary>
    public Vector2 GrabPoint(Part part)
    {
        var middle = world.Project(PartCentre(part));
        if (Takes(part, middle))
            return middle;
        if (GrabStillHolds(part))
            return grabAt;

        var found = SafestGrab(part, middle);
        (grabFor, grabNone, grabAt, grabT) = (part, found == null, found ?? middle, time);
        (grabPose, grabCam) = (part.obj.LocalToWorld, world.cam.Node.LocalToWorld);
        return grabAt;
    }

    /// <summary>There is a point at which a finger takes this part.</summary>
    public bool CanGrab(Part part) => Takes(part, GrabPoint(part));

    bool Takes(Part part, Vector2 at) =>
        (part.inDevice ? PickPart(at) : MatGrabAt(at.X, at.Y)) == part && !TakesDriver(at.X, at.Y) && !PullsAnother(part, at);

    /// <summary>A grab beside a loose part finds it too, but not where it would pull a part out of the device.</summary>
    bool PullsAnother(Part part, Vector2 at) =>
        !part.inDevice && PickPart(at) is { inDevice: true } seated && (ReadyToPull(seated) || (Assembling && CanTakeBack(seated)));

    bool GrabStillHolds(Part part)
    {
        if (part != grabFor)
            return false;
        if (time - grabT < 1.5f)
            return grabNone || Takes(part, grabAt);
        return !grabNone && Same(grabPose, part.obj.LocalToWorld) && Same(grabCam, world.cam.Node.LocalToWorld) && Takes(part, grabAt);

        static bool Same(Matrix4x4 a, Matrix4x4 b) => Enumerable.Range(0, 4).All(row => Vector4.DistanceSquared(a[row], b[row]) < 1e-10f);
    }

    /// <summary>The point with the most room for a miss, and of those the nearest to the middle.</summary>
    Vector2? SafestGrab(Part part, Vector2 middle)
    {
        Vector2? best = null;
        var (bestRoom, bestDistance) = (-1, 0f);
        foreach (var at in GrabCandidates(part, middle))
        {
            float distance = Vector2.DistanceSquared(at, middle);
            if ((bestRoom == GrabMargin.Length && distance >= bestDistance) || !Takes(part, at))
                continue;
            int room = GrabMargin.Count(miss => Takes(part, at + miss));
            if (room > bestRoom || (room == bestRoom && distance < bestDistance))
                (best, bestRoom, bestDistance) = (at, room, distance);
        }
        return best;
    }

    IEnumerable<Vector2> GrabCandidates(Part part, Vector2 middle)
    {
        var outline = StageRectOf(WorldBounds(part));
        return
        [
            world.Project(part.obj.Position),
            .. Enumerable.Range(1, 3).SelectMany(ring => Ring(middle, (8 * ring, 8, 0))),
            .. Enumerable.Range(0, 36).Select(i => outline.Min + outline.Size * new Vector2(1 + i / 6, 1 + i % 6) / 7),
        ];
    }

    /// <summary>What of the bench must not be in the album's photo.</summary>
    public IEnumerable<Node> PhotoHide() =>
        Cleaning.Tools.AllRigs().Select(rig => rig?.outer)
            .Concat(ghosts.Values.Select(ghost => ghost.node))
            .Concat(Hints.btnHints.Select(hint => hint.ghost))
            .Append(Styling.stickerDrag)
            .OfType<Node>().Where(node => node.Alive);
}
