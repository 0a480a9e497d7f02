/*
 * Takes the handset off the telephone, then turns the device to face three of its parts in turn
 * and once more by hand, with a picture each time.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>"cord": the telephone without its handset, as the player may turn it.</summary>
sealed class CordScene : Exhibit
{
    public override string Name => "cord";

    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = MatBench.Open("yellowphone", (int)(475 * Scale), (int)(844 * Scale));
        _ = level.Moves.Remove(level.byId["handset"]);
        // The removal was only started above; it must end before the views begin.
        Rig.Until(() => !level.AnyBusy);
        foreach (string id in (string[])["wheel", "s0", "cord"])
        {
            _ = level.View.AutoTurnToFace(level.byId[id], 0.6f);
            Rig.Seconds(2);
            AddToStrip();
        }
        // Multiplied from the left, so the quarter turn is about the parent's upright axis, not
        // the device's own.
        level.device.LocalRotation = Maths.AngleAxis(90, Vector3.Up) * level.device.LocalRotation;
        Rig.Seconds(2);
        AddToStrip();
    }
}
