namespace Velmora.Gameplay;

public enum Mode { None, Pending, Rotate, Pinch, Drag, Hold, Driver }

/// <summary>What the fingers on the bench are doing.</summary>
public sealed class Gesture
{
    public Mode mode;

    /// <summary>The loose part that this touch will drag once it moves.</summary>
    public Part? dragPart;
}

/// <summary>A screw that is being turned out by a held finger or by the screwdriver.</summary>
public sealed class Hold(Part p)
{
    public readonly Part p = p;
}
