using GameTests;
using Testing;

namespace Look;

/// <summary>The band of light that crosses the mat when all is fixed.</summary>
sealed class RebuildSweepScene : Exhibit
{
    protected override void Show()
    {
        var level = CleanBench.Open(1);
        Rig.Seconds(1);
        _ = level.Shortcuts.CheatSkipStep();
        Rig.Until(() => level.root.FindDeep("sweep twin") != null);
        Rig.Frames(14);
        for (int frame = 0; frame < 5; frame++)
        {
            Rig.Frames(7);
            AddToStrip();
        }
    }
}
