/*
 * Keeps the hands' state between frames; of the ticks here, only TickContact changes anything, by
 * switching the contact node off.
 */
namespace Velmora.Gameplay;

// What the hands do in each frame.
public sealed partial class Level
{
    public Hold? hold;
    public Vector3 spin;
    public Vector2 rotPending;
    public float zoom = 1, zoomShow = 1, zoomVel;
    public Vector3 reachOff;
    public Vector3? swayAxis;

    /// <summary>Whoever keeps the ratchet's sound going.</summary>
    readonly HashSet<object> turning = [];

    /// <summary>
    /// Stops at the first busy part; an empty list gives false.
    /// </summary>
    public bool AnyBusy => parts.Exists(part => part.busy);
    /// <summary>
    /// At index 0 guides are on whatever FreeGuides says; elsewhere it decides.
    /// </summary>
    public bool GuidesOn => index == 0 || FreeGuides;

    public void Turning(object who, bool on) { }

    public void SoftGlow(Part part, float k) { }

    void TickZoom(float dt) { }

    void TickReach(float dt) { }

    void TickHold() { }

    void TickDrag(float dt) { }

    void TickSpin(float dt) { }

    void TickContact() => contact.Active = false;

    void IdleSway(float dt) { }

    void TickNudge(float dt) { }
}
