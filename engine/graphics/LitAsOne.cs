namespace Engine;

/// <summary>
/// All renderers under this node are one thing to <see cref="Room.HeldHeight"/>, so that they keep their shadows on each other. Of
/// several above each other, the outermost counts.
/// </summary>
public sealed class LitAsOne : Component
{
    /// <summary>It stands on the floor, however tall it is.</summary>
    public bool Stands { get; set; }

    /// <summary>
    /// In another thing it goes along with that, and doesn't count for how high that is held: a screw that comes out would sink the whole
    /// device, and its shadow with it.
    /// </summary>
    public bool GoesAlong { get; set; }
}
