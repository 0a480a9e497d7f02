using GameTests;
using Testing;

namespace Look;

/// <summary>"apart-KEY", for every device: how it stands for each part that comes out, as the magnifier shows it.</summary>
sealed class TakeApartScene() : DeviceExhibit<TakeApartScene>("apart")
{
    protected override int StripColumns => 6;

    protected override void Show()
    {
        var level = MatBench.Open(Key, (int)(475 * Scale), (int)(844 * Scale));
        Rig.Seconds(3);
        AddToStrip();
        var shown = level.device.LocalRotation;
        while (!level.Order.tearDone && level.Hints.HintPart() is { inDevice: true } next)
        {
            _ = level.View.AutoTurnToFace(next, 0.6f);
            Rig.Seconds(1);
            if (Maths.Angle(shown, level.device.LocalRotation) > 5)
                AddToStrip();
            shown = level.device.LocalRotation;
            var removal = level.Moves.Remove(next);
            Rig.Until(() =>
            {
                // A found item waits for a tap.
                if (level.FoundItems.foundShown != null)
                    TouchScreen.Tap(Screen.Size / 2);
                return removal.IsCompleted && !level.AnyBusy;
            });
        }
    }
}
