namespace Velmora.Bench;

/// <summary>Where a loose part rests. Its top lies at <see cref="baseY"/> + <see cref="y"/> + <see cref="h"/>.</summary>
public sealed class Spot
{
    /// <summary>The centre on the desk, in world units.</summary>
    public float x, z;

    /// <summary>The turn about the vertical, in radians.</summary>
    public float yaw;

    /// <summary>The reach of the footprint.</summary>
    public float r;

    /// <summary>Half the footprint along its own axes.</summary>
    public float hx, hz;

    /// <summary>The height of the resting part.</summary>
    public float h;

    /// <summary>The lift above the surface: 0 on the bare mat, more on top of other parts.</summary>
    public float y;

    /// <summary>The height of that surface: the mat, or for a screw the floor of the dish.</summary>
    public float baseY;

    /// <summary>Below 1 for a part that lies smaller than usual, to fit the room that was left.</summary>
    public float Squeeze = 1;

    public Vector3 At => new(x, baseY, z);

    public Spot Clone() => (Spot)MemberwiseClone();
}

/// <summary>A turned rectangle on the desk.</summary>
public record struct Foot(float x, float z, float yaw, float hx, float hz)
{
    public static implicit operator Foot(Spot spot) => new(spot.x, spot.z, spot.yaw, spot.hx, spot.hz);
}
