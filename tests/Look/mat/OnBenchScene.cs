using GameTests;
using Testing;

namespace Look;

/// <summary>"onbench-KEY", for every device: each part with a puzzle as it lies on the repair bench.</summary>
sealed class OnBenchScene() : DeviceExhibit<OnBenchScene>("onbench")
{
    protected override int StripColumns => 3;

    protected override void Show()
    {
        var level = MatBench.Open(Key, (int)(475 * Scale), (int)(844 * Scale));
        MatBench.PlayApart(level);
        Rig.Seconds(2);
        // Alone, the automatic hand lays a part on the bench and opens no puzzle.
        level.autoMode = true;
        foreach (var part in level.parts.Where(part => part.broken).ToList())
        {
            _ = level.RepairBench.ToBench(part);
            Rig.Seconds(1.5);
            AddToStrip();
            _ = level.RepairBench.FromBench();
            Rig.Seconds(1.5);
        }
    }
}
