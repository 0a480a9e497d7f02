using GameTests;
using Testing;

namespace Look;

/// <summary>"used-KEY": the mat when all is fixed, before the rebuild. What nobody had to clean looks used there, not dirty.</summary>
sealed class UsedScene() : DeviceExhibit<UsedScene>("used")
{
    protected override void Show()
    {
        var level = MatBench.Open(Key, (int)(1280 * Scale), (int)(800 * Scale));
        _ = level.Shortcuts.CheatSkipTear();
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy && !level.Shortcuts.SkippingTear, seconds: 120);
        foreach (var part in level.parts.Where(Level.HasIssue))
        {
            level.Cleaning.RecallClean(part);
            (part.broken, part.refinished) = (false, part.refinish);
            DeviceLook.Renew(part.obj);
            Damage.Remove(part.obj);
        }
        Rig.Seconds(2);
    }
}
