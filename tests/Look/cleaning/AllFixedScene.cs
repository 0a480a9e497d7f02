/*
 * Marks all parts but one as fixed, then sends that last one through the bench, so that the
 * cleaning's end starts the rebuild in view of the camera.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>The band of light that makes all new on the mat and in the device when all is fixed.</summary>
sealed class AllFixedScene(int job) : Exhibit
{
    public AllFixedScene() : this(2) { }

    public override string Name => $"all-fixed-{job}";
    public override IEnumerable<Exhibit> Variants => new[] { 2, 3, 8, 17, 20, 30 }.Select(static each => new AllFixedScene(each));

    public override (int Width, int Height) Size => (1280, 800);

    protected override int StripColumns => 3;

    protected override void Show()
    {
        // The name counts jobs from one: all-fixed-2 opens job 1.
        var level = CleanBench.Open(job - 1);
        // Must be a part with dirt, as the bench has to have something to clean.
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
        // Nine pictures, 0.24 seconds apart, cover about two seconds.
        for (int frame = 0; frame < 9; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.24);
        }
    }
}
