namespace Velmora.Bench;

// Where a finger really takes a part, for lessons and automatic players.
public sealed partial class Picking
{
    static readonly Vector2[] GrabMargin = [new(10, 0), new(-10, 0), new(0, 10), new(0, -10)];
    // The last search for a grab point, with the poses of the part and the camera at that time.
    Part? grabFor;
    Vector2 grabAt;
    float grabT;
    Matrix4x4 grabPose, grabCam;
    bool grabNone;

    /// <summary>A stage point at which a finger really takes this part; its middle when there is none.</summary>
    public Vector2 GrabPoint(Part part)
    {
        var middle = world.Project(level.PartCentre(part));
        if (Takes(part, middle))
            return middle;
        if (GrabStillHolds(part))
            return grabAt;

        var found = SafestGrab(part, middle);
        (grabFor, grabNone, grabAt, grabT) = (part, found == null, found ?? middle, level.time);
        (grabPose, grabCam) = (part.obj.LocalToWorld, world.cam.Node.LocalToWorld);
        return grabAt;
    }

    /// <summary>A grab beside a loose part finds it too, but not where the finger is on the device.</summary>
    bool Takes(Part part, Vector2 at) =>
        (part.inDevice || PickPart(at) is { inDevice: true } ? PickPart(at) : MatGrabAt(at.X, at.Y)) == part
            && !TakesDriver(at.X, at.Y);

    bool GrabStillHolds(Part part)
    {
        if (part != grabFor)
            return false;
        if (level.time - grabT < 1.5f)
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
        var outline = level.StageRectOf(Level.WorldBounds(part));
        return
        [
            world.Project(part.obj.Position),
            .. Enumerable.Range(1, 3).SelectMany(ring => Ring(middle, (8 * ring, 8, 0))),
            .. Enumerable.Range(0, 36).Select(i => outline.Min + outline.Size * new Vector2(1 + i / 6, 1 + i % 6) / 7),
        ];
    }

    /// <summary>Where to let a part go so that it is fitted: at its seat, or the nearest place inwards that is on the device.</summary>
    public Vector2 InstallTarget(Part part)
    {
        const int Steps = 24;
        var others = level.SeatedBounds(flyingToo: false, except: part);
        if (others.IsEmpty)
            return world.Project(level.device.Position);
        var (seat, middle) = (world.Project(level.SeatCentre(part)), world.Project(others.Centre));
        if (OnDevice(seat))
            return seat;

        for (int i = 1; i <= Steps; i++)
        {
            var edge = Vector2.Lerp(seat, middle, i / (float)Steps);
            if (!OnDevice(edge))
                continue;
            var inside = edge + (middle - edge).Normalised * MathF.Min(18, Vector2.Distance(edge, middle));
            return OnDevice(inside) ? inside : edge;
        }
        return middle;

        bool OnDevice(Vector2 at) => DeviceHit(at.X, at.Y) is { } hit && hit.part != part;
    }
}
