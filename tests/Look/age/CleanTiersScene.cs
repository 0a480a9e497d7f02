using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "clean-tiers-KEY": what a device is built on, clean, from both sides, with its parts round it: in the high and the medium tier, and as
/// a software driver shows it.
/// </summary>
sealed class CleanTiersScene() : DeviceExhibit<CleanTiersScene>("clean-tiers")
{
    protected override int StripColumns => 3;

    protected override void Show()
    {
        var level = MatBench.Open(Key, Screen.Width, Screen.Height);
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        Rig.Seconds(3);
        BenchGame.Instance!.Enabled = false;
        for (int side = 0; side < 2; side++)
        {
            foreach (string tier in (string[])["high", "medium", "low"])
            {
                Quality.WithoutCard = tier == "low";
                Quality.Apply(tier);
                Rig.Frames();
                AddToStrip(BeforeAfterScene.AroundDevice(level));
            }
            level.device.Rotation = Maths.AngleAxis(180, BenchGame.Instance.cam.Node.Up) * level.device.Rotation;
        }
    }
}
