using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

// A part's pose on the desk, the fall to it, and the settling of parts that lie on each other.
public sealed partial class Mat
{
    /// <summary>The pose of a part at its spot; one that has none is given one.</summary>
    public Xf DeskXf(Part part)
    {
        var spot = part.spot ??= FindSpot(part);
        Places.lastSqueeze[part] = spot.Squeeze;
        var (turn, box) = DeskLay(part);
        return StandingOn(spot, part, turn, box);
    }

    /// <summary>The pose in which the part touches its spot, turned like that; the box is that of its shape in that turn.</summary>
    Xf StandingOn(Spot spot, Part part, Quaternion turn, Bounds box)
    {
        float scale = DeskScale(part);
        var yaw = Maths.AngleAxis(spot.yaw * Maths.RadToDeg, Vector3.Up);
        var underside = yaw * (box.Centre with { Y = box.Min.Y }) * scale;
        return new Xf(new Vector3(spot.x, spot.baseY + spot.y, spot.z) - underside, yaw * turn * part.homeQuat, scale);
    }

    (Quaternion q, Bounds box) DeskLay(Part part) => part.screw ? ScrewLay(part) : RestPoses.Lay(part);

    /// <summary>The height of the part's lowest point, were it in that pose.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float LowestPoint(Part part, Xf pose)
    {
        var up = (pose.quat * part.homeQuat.Inverted).Inverted * Vector3.Up;
        var verts = CollectionsMarshal.AsSpan(RestPoses.VertsOf(part));
        float lowest = verts.IsEmpty ? 0 : float.MaxValue;
        foreach (var point in verts)
            lowest = float.MinNative(lowest, Vector3.Dot(point, up));
        return pose.pos.Y + pose.scale * lowest;
    }

    /// <summary>The pose, lifted if need be until nothing of the part is under that height: a rocking part rides on its edge.</summary>
    public static Xf KeptAbove(Part part, Xf pose, float floorY)
    {
        pose.pos.Y += MathF.Max(0, floorY - LowestPoint(part, pose));
        return pose;
    }

    /// <summary>
    /// Lets a part fall to a pose. <paramref name="apex"/> is how high it is tossed first, <paramref name="tumble"/> a turn in radians
    /// that unwinds in the air, and <paramref name="bounce"/> the share of its speed that it keeps at each hop.
    /// </summary>
    public TweenTask Fall(Part part, Xf to, float apex, float tumble, float? bounce)
    {
        var fall = new PartFall(part, to, world.radius, apex, tumble, bounce);
        var (from, headingFor) = (Xf.Of(part.obj), part.spot);
        bool passesDevice = level.Moves.PassesDevice(part);
        var onItsWay = level.Moves.StraightWay(part, from, Target);
        Level.Snap(part, Before(from, 1));
        return tw.Run(fall.Total, k => fall.Show(fall.Total * k, Target(), InSight), Ease.Linear).Then(() => Level.Snap(part, Target()));

        Xf InSight(Xf pose, float across)
        {
            if (part.screw)
                return pose;
            // Near the eye it throws its shadow elsewhere: it comes down early enough for that to be seen to join it.
            const float Early = 8;
            float above = Maths.InverseLerp(Target().pos.Y, from.pos.Y, pose.pos.Y);
            // One that is tossed shows its arc.
            if (apex <= 0)
                pose = onItsWay(pose, across);
            return Before(level.Moves.KeptInSight(part, pose, level.Moves.FlightRoom(part, from, Target())), above / Early);
        }

        Xf Before(Xf pose, float apart) => passesDevice ? level.Moves.KeptBefore(part, pose, apart) : pose;

        // The dish may move while a screw is in the air, and a change of the window may give any part another spot.
        Xf Target() => part.spot != null && (part.screw || part.spot != headingFor) ? DeskXf(part) : to;
    }

    /// <summary>Brings every part to rest on those under it; one whose support has gone falls.</summary>
    public void Settle()
    {
        var placed = new List<Spot>();
        foreach (var part in deskOrder.Where(part => !part.inDevice && LyingAt(part) != null).OrderBy(part => part.spot!.y).ToList())
        {
            var spot = part.spot!;
            float top = placed.Where(under => under.baseY == spot.baseY && OverlapDepth(spot, under) > 0).Select(HeightOver).Append(0).Max();
            placed.Add(spot);
            if (part.busy || MathF.Abs(top - spot.y) < 0.001f)
                continue;
            spot.y = top;
            _ = FallToRest(part, spot);
        }
    }

    async TweenTask FallToRest(Part part, Spot spot)
    {
        using var lease = part.Take();
        await Fall(part, DeskXf(part), 0, 0, null);
        lease.Return();
        if (!level.alive)
            return;
        if (part.spot == spot && !part.inDevice && part != level.Carrying.dragging)
            Level.Snap(part, DeskXf(part));
        Settle();
    }
}
