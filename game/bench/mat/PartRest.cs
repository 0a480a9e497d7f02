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

    /// <summary>It has made way for the device once.</summary>
    public bool hopped;

    /// <summary>It is drawn so much smaller than its spot, to look no larger than a longer part that had to lie short.</summary>
    public float modesty = 1;

    /// <summary>A place on the stage where it lay until the given time of the job, or flew past then.</summary>
    public readonly record struct Seen(ScrBox Box, float At, bool InAir);

    /// <summary>Where a hand may have seen it that aims at it now, since it has hopped aside.</summary>
    public readonly List<Seen> hops = [];

    /// <summary>Its vertices as it sits in its seat; null until the mat needs them.</summary>
    public List<Vector3>? verts;
}
