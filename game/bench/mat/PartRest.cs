namespace Velmora.Bench;

/// <summary>How a part lies on the mat, worked out once. Null until the mat needs it.</summary>
public sealed class PartRest
{
    /// <summary>The turn in which it rests on the mat and its box in that turn; null until worked out.</summary>
    public (Quaternion q, Bounds box)? lay;

    /// <summary>The turn in which it lands before it tips to rest, and the point that it tips over.</summary>
    public Quaternion? layPre;
    public Vector3 layPivot;

    /// <summary>The player has chosen its place: it stays there unless the device comes to hide it.</summary>
    public bool byHand;

    /// <summary>It is drawn so much smaller than its spot, to look no larger than a longer part that had to lie short.</summary>
    public float modesty = 1;

    /// <summary>Its vertices as it sits in its seat; null until the mat needs them.</summary>
    public List<Vector3>? verts;

    /// <summary>Some of them, for how far the part reaches.</summary>
    public List<Vector3>? sample;
}
