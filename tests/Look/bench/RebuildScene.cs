using GameTests;
using Testing;

namespace Look;

/// <summary>"rebuild-KEY", for every device: how it stands each time that the next part is to go in, as the magnifier shows it.</summary>
sealed class RebuildScene() : DeviceExhibit<RebuildScene>("rebuild")
{
    protected override int StripColumns => 6;

    protected override void Show()
    {
        var level = MatBench.Open(Key, (int)(475 * Scale), (int)(844 * Scale));
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        var shown = Quaternion.Identity;
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            _ = level.View.TurnToHole(next, 0.6f);
            Rig.Seconds(1.5);
            if (Maths.Angle(shown, level.device.LocalRotation) > 5 || !next.screw)
                AddToStrip();
            shown = level.device.LocalRotation;
            _ = level.Moves.Install(next);
            Rig.Until(() => !level.AnyBusy);
        }
    }
}
