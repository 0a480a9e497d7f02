using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "used-KEY": the mat when all is fixed, before and after the band of light. What nobody had to clean looks used first, not dirty, and
/// no more than gleams afterwards.
/// </summary>
sealed class UsedScene() : DeviceExhibit<UsedScene>("used")
{
    protected override int StripColumns => 2;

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
        level.UpdateProgress();
        Rig.Frames();
        AddToStrip();
        Rig.Seconds(4);
        AddToStrip();
    }
}
