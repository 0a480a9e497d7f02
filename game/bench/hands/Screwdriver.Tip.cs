namespace Velmora.Bench;

// Where the tip is while a hand holds the screwdriver, on the stage.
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
        float speed = Vector2.Distance(Tip, drv.lastTip) / MathF.Max(dt, 0.001f);
        tipSpeed = Maths.Lerp(tipSpeed, speed, MathF.Min(12 * dt, 1));
        drv.lastTip = Tip;
        return speed;
    }
}
