namespace Velmora.Bench;

/// <summary>Where a refinishing tool meets the part: in wear space, and in the world with the normal turned to the player.</summary>
/// <param name="perWorld">The length in wear space of one unit of the world.</param>
public readonly record struct RefPt(Vector3 wp, Vector3 wn, Vector3 world, Vector3 n, float perWorld);
