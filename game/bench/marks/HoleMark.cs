namespace Velmora.Bench;

/// <summary>What a node that marks a hole knows of it.</summary>
public sealed class HoleMark : Component
{
    public static readonly Colour UnknownSurface = new(0.55f, 0.5f, 0.45f);

    /// <summary>The id by which the plan tunes it: of the screw, of a fake hole's part, or an added hole's own.</summary>
    public string screw = "";

    /// <summary>
    /// The width of the screw's head: in the world when the mark was made, and in its host's units, which no zoom changes.
    /// </summary>
    public float head, ownHead;

    /// <summary>Whether <see cref="col"/>, the colour of the surface round the hole, is known.</summary>
    public bool hasCol;
    public Colour col;
}
