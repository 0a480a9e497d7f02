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

    /// <summary>
    /// Under a cursor the tip comes to it as the hand moves off. At once, it would draw the tool out of the picture, since the
    /// handle lies at its lower edge.
    /// </summary>
    public Vector2 Tip
    {
        get
        {
            float comes = View.Smooth(Vector2.Distance(drv.Finger, drv.taken), 0, MathF.Max(1, drv.toTip.Length()));
            return drv.Finger - DriverTipOffset + (1 - comes) * drv.toTip;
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
    /// Where the tip would be if it had kept its distance from the cursor: whoever took the tool by its handle and reckoned with that meant
    /// what lies there.
    /// </summary>
    Part? AimedByHandle(List<(Part part, Vector3 at)> work) =>
        drv.toTip == Vector2.Zero ? null : level.Picking.Nearest(drv.x + drv.toTip.X, drv.y + drv.toTip.Y, work, 30);

    /// <summary>A player who aims with the finger instead of the tip is understood too.</summary>
    Part? Aimed(List<(Part part, Vector3 at)> work, float byTip, float byHand) =>
        level.Picking.Nearest(Tip.X, Tip.Y, work, byTip) ?? level.Picking.Nearest(drv.x, drv.y, work, byHand);
}
