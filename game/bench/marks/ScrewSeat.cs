namespace Velmora.Bench;

/// <summary>Where a screw sits in the world, its way out, and the width of its head there.</summary>
public readonly record struct ScrewSeat(Vector3 Seat, Vector3 Axis, float Head)
{
    /// <summary>None for a part without a ghost.</summary>
    public static ScrewSeat? Of(Level level, Part screw)
    {
        if (!level.Marks.Ghosts.ghosts.TryGetValue(screw, out var ghost))
            return null;
        var axis = Vector3.Dot(level.device.Rotation * screw.outDir, ghost.node.Up) < 0 ? -ghost.node.Up : ghost.node.Up;
        // By the seat and the resting size: the screw may be turning, and its ghost may be pulsing.
        float head = HoleGhosts.GhostHead * HoleGhosts.GhostScale(screw) * MathF.Abs(level.inner.WorldScale.X);
        return new ScrewSeat(level.inner.PointToWorld(screw.homePos), axis, head);
    }

    /// <summary>A surface that is tilted far from the axis gets a mark that still faces along it.</summary>
    public static Vector3 NormalOf(RayHit hit, Vector3 axis) => Vector3.Dot(hit.Normal, axis) > 0.3f ? hit.Normal : axis;

    /// <summary>Down the axis, from so many head widths above the seat.</summary>
    public Ray From(float heads) => new(Seat + Axis * heads * Head, -Axis);

    /// <summary>One of eight directions square to the axis.</summary>
    public Vector3 Radial(int k)
    {
        var u = Vector3.Cross(Axis, MathF.Abs(Axis.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var (sin, cos) = MathF.SinCos(k * MathF.Tau / 8);
        return u * cos + Vector3.Cross(Axis, u) * sin;
    }
}
