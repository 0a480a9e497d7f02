namespace Velmora.Bench;

// From where the seat of the next part is shown: the way in has to be open to the player, and the device still to look like one.
public sealed partial class View
{
    /// <summary>Degrees above the device's side from which a way in from above is shown: as low as the seat can be seen.</summary>
    static readonly float[] Aslant = [45, 60];

    /// <summary>What is left of the device is flat and turns its edge to the player, so that its rim hides where anything goes.</summary>
    bool EdgeOn => IsEdgeOn(ToPlayer);

    /// <summary>In the device's frame.</summary>
    Vector3 ToPlayer => level.device.DirectionToLocal(level.ToCamera(level.device.Position)).Normalised;

    bool IsEdgeOn(Vector3 from)
    {
        const float LeastShare = 0.65f;
        var sides = SidesLeft();
        return Vector3.Dot(sides, Vector3.Abs(from)) < LeastShare * sides.Length();
    }

    /// <summary>What the box round the parts in the device covers, seen along each of its axes.</summary>
    Vector3 SidesLeft()
    {
        var size = level.SeatsBox(static part => part.inDevice)?.Size ?? Vector3.One;
        return new Vector3(size.Y * size.Z, size.X * size.Z, size.X * size.Y);
    }

    /// <summary>
    /// In the device's frame, the side from which a part's seat is shown: straight along the way in, or aslant if that leads down into the
    /// device or would show no more than its edge.
    /// </summary>
    Vector3 SeatView(Part part)
    {
        var (way, top) = (part.outDir.Normalised, Top);
        if (Vector3.Dot(way, top) > 0.8f)
        {
            var aslant = Array.ConvertAll(Aslant, degrees => Raised(degrees * Maths.DegToRad, top));
            return aslant.FirstOrDefault(side => level.Sight.SeatShowsFrom(part, side), way);
        }
        if (!IsEdgeOn(way))
            return way;
        var (sides, now) = (SidesLeft(), ToPlayer + top);
        var broad = WorldAxes.Where(axis => Vector3.Dot(axis, now) >= 0).MaxBy(axis => Vector3.Dot(sides, Vector3.Abs(axis)));
        return (way + broad).Normalised;
    }

    /// <summary>The side that the player sees, or the front if that is the device's top, looked at from so far above.</summary>
    Vector3 Raised(float angle, Vector3 top)
    {
        var side = Maths.ProjectOnPlane(ToPlayer, top);
        if (side.Length() < 0.3f)
            side = Maths.ProjectOnPlane(startQuat.Inverted * level.ToCamera(level.device.Position), top);
        return MathF.Cos(angle) * side.Normalised + MathF.Sin(angle) * top;
    }
}
