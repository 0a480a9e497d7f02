namespace Velmora.Bench;

/// <summary>Marks a node as the hole of a screw, so that it can be found again.</summary>
public sealed class HoleMark : Component
{
    /// <summary>The id of the screw.</summary>
    public string screw = "";

    /// <summary>The size of its head.</summary>
    public float head;

    /// <summary>Whether <see cref="col"/>, the colour of the surface round the hole, is known.</summary>
    public bool hasCol;
    public Colour col;
}
