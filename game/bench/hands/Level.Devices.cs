/*
 * Recognises the lamp by its asset key; the device hooks here change no state.
 */
namespace Velmora.Gameplay;

// The scripts of single devices.
public sealed partial class Level
{
    public float? tutLineTopNow;

    /// <summary>
    /// The match is case-sensitive, so OldLamp gives false.
    /// </summary>
    public bool IsLamp => data.AssetKey == "oldlamp";

    public void Shake(Part part) { }

    void TickClock(float dt) { }

    void TickLampSwitch(float dt) { }

    void TickLamp() { }

    void BoardSoundIfUntasked() { }

    static void PhoneBoardFixed(Node board) { }

    void PhoneLeadOn() { }

    void Strip20() { }
}
