namespace Velmora.Bench;

// Where a part's seat is: in the world, on the screen, and from the hand that carries the part.
public sealed partial class Level
{
    /// <summary>The part's pose in its seat; with <paramref name="approach"/>, where it starts to slide in.</summary>
    public Xf DeviceXf(Part part, bool approach)
    {
        var position = approach ? SwungPos(part) + part.outDir * part.dist : part.homePos;
        var turn = approach && part.swings ? part.swingQ * part.homeQuat : part.homeQuat;
        return new Xf(inner.PointToWorld(position), device.Rotation * turn, device.LocalScale.X * part.scale);
    }

    public Vector3 SeatCentre(Part part) => ShapeCentre(part, DeviceXf(part, approach: false));

    public Vector2 ScreenOf(float x, float y, float z) => world.Project(x, y, z);

    Vector2 CarriedCentre(Part part) => world.Project(ShapeCentre(part, CarryXf(part)));

    /// <summary>The carried part is near its seat on the screen; how near goes with its size.</summary>
    public bool OverHome(Part part, bool tight)
    {
        var size = part.box.Size;
        float width = size.X + size.Z > 0 ? (size.X + size.Z) / 2 : size.Length();
        var seat = SeatCentre(part);
        var shown = world.Project(seat);
        float half = MathF.Abs(world.Project(seat - Vector3.Right * width / 2 * HandScale(part)).X - shown.X);
        float limit = tight ? Maths.Clamp(0.9f * half, 64, 150) : Maths.Clamp(1.8f * half, 130, 260);
        return Vector2.Distance(shown, CarriedCentre(part)) < limit;
    }

    /// <summary>The player can get at the part's seat. In the first job that is so from any side.</summary>
    public bool FitFacing(Part part) => SeatFaces(part) || (!part.def.faceToFit && (index == 0 || SeatInView(SeatCentre(part))));

    /// <summary>Like <see cref="FacesCamera"/>, from the seat and not from wherever the part lies.</summary>
    bool SeatFaces(Part part) => Vector3.Dot(device.Rotation * part.outDir, ToCamera(SeatCentre(part))) > Facing;

    /// <summary>Nothing of the device lies much in front of this point.</summary>
    public bool SeatInView(Vector3 seat)
    {
        var at = world.Project(seat);
        var camera = world.cam.Node.Position;
        return FirstHit(at.X, at.Y, part => part.inDevice) is not { } hit
            || Vector3.Distance(camera, hit.Point) > Vector3.Distance(camera, seat) - 0.25f * world.radius;
    }

    /// <summary>The part's way out as a direction on the stage; null when it points too nearly at the camera or away from it.</summary>
    public Vector2? OutOnScreen(Part part)
    {
        var centre = WorldBounds(part).Centre;
        float step = 0.2f * world.radius;
        var shown = world.Project(centre + (device.Rotation * part.outDir).Normalised * step) - world.Project(centre);
        float halfView = MathF.Tan(world.cam.FieldOfView / 2 * Maths.DegToRad) * Vector3.Distance(world.cam.Node.Position, centre);
        float seenSquarely = step * world.h / 2 / halfView;
        return shown.Length() < 0.4f * seenSquarely ? null : shown.Normalised;
    }

    /// <summary>The carried part, or the one that belongs where the hand has brought it.</summary>
    Part MeantFor(Part carried)
    {
        if (carried.screw)
            return LikeScrewFor(carried);
        TwinSeat(carried);
        return carried;
    }

    /// <summary>A carried part takes the seat of a like part when that is clearly nearer than its own.</summary>
    public void TwinSeat(Part part)
    {
        if (!(IsBattery(part) || AnyTwins) || part.inDevice || !Assembling)
            return;
        var carried = CarriedCentre(part);
        Part? nearest = null;
        float least = 0.8f * DistanceToSeatOf(part);
        foreach (var twin in parts)
        {
            if (twin is { inDevice: false, busy: false } && Twins(part, twin) && DistanceToSeatOf(twin) is var distance && distance < least)
                (nearest, least) = (twin, distance);
        }
        if (nearest != null)
            SwapSeats(part, nearest);

        float DistanceToSeatOf(Part owner)
        {
            var seated = DeviceXf(owner, approach: false) with { scale = device.LocalScale.X * part.scale };
            return Vector2.Distance(carried, world.Project(ShapeCentre(part, seated)));
        }
    }

    /// <summary>Where to let a part go so that it is fitted: at its seat, or the nearest place inwards that is on the device.</summary>
    public Vector2 InstallTarget(Part part)
    {
        const int Steps = 24;
        var others = SeatedBounds(flyingToo: false, except: part);
        if (others.IsEmpty)
            return world.Project(device.Position);
        var (seat, middle) = (world.Project(SeatCentre(part)), world.Project(others.Centre));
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
