namespace Engine;

/// <summary>Where a ray meets a collider, in the world.</summary>
/// <param name="Normal">The triangle's own, as it winds: on a face met from behind it points along the ray.</param>
/// <param name="Triangle">Counted through the whole mesh.</param>
/// <param name="Weights">Of the triangle's three corners.</param>
/// <param name="Uv">From UV set 0; zero when the mesh has none.</param>
public readonly record struct RayHit(
    MeshCollider Collider, float Distance, Vector3 Point, Vector3 Normal, int Triangle, Vector3 Weights, Vector2 Uv)
{
    public Node Node => Collider.Node;
}

[Flags]
public enum RayOptions
{
    /// <summary>Each collider's nearest face, however it winds, triggers included.</summary>
    None = 0,

    NoTriggers = 1,

    /// <summary>Every face that the ray crosses, on the way out too.</summary>
    EveryFace = 2,
}
