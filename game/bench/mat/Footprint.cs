namespace Velmora.Bench;

/// <summary>
/// What a part covers at its size on the desk, before it has a place: half sizes along its own axes, height, reach, and a slight turn
/// of its own for whoever wants it askew.
/// </summary>
public sealed record Footprint(float r, float h, float yaw, float hx, float hz)
{
    /// <inheritdoc cref="Spot.Squeeze"/>
    public float Squeeze { get; private init; } = 1;

    /// <summary>A quarter turn would change nothing worth a second search.</summary>
    public bool NearlySquare => MathF.Abs(hx - hz) < 0.04f * MathF.Max(hx, hz);

    /// <summary>With so much room kept free all round.</summary>
    public Foot FootAt(float x, float z, float turn, float room = 0) => new(x, z, turn, hx + room, hz + room);

    public Spot SpotAt(float x, float z, float turn, float y = 0, float baseY = BenchWorld.DeskTop) =>
        new() { x = x, z = z, yaw = turn, r = r, hx = hx, hz = hz, h = h, y = y, baseY = baseY, Squeeze = Squeeze };

    public Footprint Squeezed(float by) => new(r * by, h * by, yaw, hx * by, hz * by) { Squeeze = Squeeze * by };
}
