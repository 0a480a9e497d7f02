namespace Velmora.Look;

/// <summary>Its node only lies on a part: whoever measures the part's shape, or lays a light over it, passes it by.</summary>
public sealed class Decal : Component;
