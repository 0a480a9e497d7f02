namespace Velmora.Bench;

// Where the tip is while a hand holds the screwdriver, on the stage, and what it aims at.
public sealed partial class Screwdriver
{
    /// <summary>From the screwdriver's tip to a finger on its handle, in stage units.</summary>
    static readonly Vector2 DriverGrip = new(58, 118);

    /// <summary>Stage units a second, smoothed.</summary>
    float tipSpeed;

    /// <summary>From the screwdriver's tip to the pointer that holds it.</summary>
    public static Vector2 DriverTipOffset => Input.Lift(DriverGrip);

    /// <summary>The tip as it lay when a mouse took the tool.</summary>
    Vector2 TipAsTaken => drv.Finger + drv.toTip;

    /// <summary>
    /// Under a cursor the tip comes to it as the hand moves off. At once, it would draw the tool out of the picture, since the
    /// handle lies at its lower edge.
    /// </summary>
    public Vector2 Tip
    {
        get
        {
            if (drv.byHandle == true && drv.toTip != Vector2.Zero)
                return TipAsTaken;
            float still = 1 - Vector2.Distance(drv.Finger, drv.taken) / MathF.Max(1, 1.5f * drv.toTip.Length());
            return drv.Finger - DriverTipOffset + MathF.Max(0, still) * drv.toTip;
        }
    }

    /// <summary>Gives the tip's speed in this frame.</summary>
    float TrackTip(float dt)
    {
        float speed = Vector2.Distance(Tip, new Vector2(drv.lx, drv.ly)) / MathF.Max(dt, 0.001f);
        tipSpeed = Maths.Lerp(tipSpeed, speed, MathF.Min(12 * dt, 1));
        (drv.lx, drv.ly) = (Tip.X, Tip.Y);
        return speed;
    }

    /// <summary>
    /// A player who aims with the finger instead of the tip is understood too, and so is one who holds the handle and aims the tip as it
    /// lay: before the first work the hand must rest there, or a cursor on its way would be taken for that.
    /// </summary>
    Part? Aimed(List<(Part part, Vector3 at)> work, float byTip, float byHand)
    {
        var part = level.Picking.Nearest(Tip.X, Tip.Y, work, byTip) ?? level.Picking.Nearest(drv.x, drv.y, work, byHand);
        if (part != null || drv.toTip == Vector2.Zero || drv.byHandle != null || (drv.on && tipSpeed >= PRY_STILL))
            return part;
        return level.Picking.Nearest(TipAsTaken.X, TipAsTaken.Y, work, byHand);
    }

    /// <summary>From now on the tool lies in the hand as that has just aimed it.</summary>
    void LearnGrip(Vector3 work)
    {
        var at = world.Project(work);
        if (drv.toTip != Vector2.Zero)
            drv.byHandle = Vector2.Distance(TipAsTaken, at) < Vector2.Distance(drv.Finger, at);
    }
}
