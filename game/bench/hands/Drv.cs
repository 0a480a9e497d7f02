namespace Velmora.Bench;

/// <summary>The screwdriver as the hand holds it. Points are stage points.</summary>
public sealed class Drv
{
    public bool on;

    /// <summary>The finger that holds it.</summary>
    public Vector2 Finger { get; set; }

    /// <summary>Where the tip was in the last frame.</summary>
    public Vector2 lastTip;

    /// <summary>The height of the device's top when the tool was picked up; the tip hovers there.</summary>
    public float top;

    /// <summary>
    /// The part on whose empty seat the tip rests, and for how many seconds; -1 while the device turns to show that seat.
    /// </summary>
    public Part? ghost;
    public float gt;

    /// <summary>The screw or the seam under the tip, and the seconds that the tip has rested there.</summary>
    public Part? cand;
    public float candT;

    /// <summary>Seconds for which the tool only hovers, after a piece of work.</summary>
    public float rest;

    /// <summary>The screw that it is driving in.</summary>
    public Part? fit;

    /// <summary>The screw on which it was let go; it stays there while that turns out by itself.</summary>
    public Part? alone;

    public Pry? pry;

    /// <summary>Where the tip was when <see cref="pry"/> began.</summary>
    public Vector2 pryFrom;

    /// <summary>
    /// Where it last did its work. The tip must leave there before it pries, or the last screw would take its cover along.
    /// </summary>
    public Vector2? pried;

    /// <summary>It has done something since it was taken.</summary>
    public bool worked;

    public Follow? follow;

    /// <summary>Where a mouse took it, and from there to its tip; both zero for a finger.</summary>
    public Vector2 taken, toTip;
}

/// <summary>A clipped part with the blade in its seam.</summary>
/// <param name="at">The seam, on the part's top, in the world.</param>
/// <param name="outward">Level, from the part's middle to the seam.</param>
/// <param name="box">The part's world bounds before it moved.</param>
public sealed record Pry(Part p, Vector3 at, Vector3 outward, Bounds box)
{
    /// <summary>Seconds of levering so far.</summary>
    public float t;
}

/// <summary>The tool stays for a moment with a part that it has just loosened.</summary>
public sealed record Follow(Part p, Vector3 at, Vector3 axis)
{
    /// <summary>Seconds left.</summary>
    public float t = 0.22f;
}
