using GameTests;
using Testing;

namespace Look;

/// <summary>The band of light that crosses the mat when all is fixed.</summary>
sealed class AllFixedScene(int job) : Exhibit
{
    public AllFixedScene() : this(1) { }

    public override string Name => $"all-fixed-{job}";
    public override IEnumerable<Exhibit> Variants => new[] { 1, 3, 13, 20, 30 }.Select(static each => new AllFixedScene(each));

    protected override int StripColumns => 8;

    protected override void Show()
    {
        var level = CleanBench.Open(job - 1);
        var last = level.parts.FindLast(static part => part.HasDirt)!;
        foreach (var part in level.parts.Where(part => part != last && Level.HasIssue(part)))
        {
            (part.broken, part.refinished) = (false, part.refinish);
            if (part.HasDirt)
                level.Cleaning.RecallClean(part);
        }
        (last.broken, last.refinished) = (false, last.refinish);
        _ = level.RepairBench.ToBench(last);
        Rig.Until(() => level.Cleaning.On);
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Assembling);
        for (int frame = 0; frame < 8; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.24);
        }
    }
}
