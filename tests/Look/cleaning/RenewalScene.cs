/*
 * Cleans the first dirty part of a job and films the mat, then settles the other parts without
 * filming until one with an issue is left. That one is cleaned on the bench if it has dirt, or
 * else mended by setting its state, and the mat is filmed again. Jobs count from one here, and
 * Show takes one off to open the level.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>The rings of light that spread from the first part to come clean, and from the last.</summary>
sealed class RenewalScene(int job) : Exhibit
{
    public RenewalScene() : this(1) { }

    public override string Name => $"renewal-{job}";
    public override IEnumerable<Exhibit> Variants => new[] { 1, 3, 13, 20, 30 }.Select(static each => new RenewalScene(each));

    protected override int StripColumns => 8;

    protected override void Show()
    {
        var level = CleanBench.Open(job - 1);
        Clean(level.parts.Find(static part => part.HasDirt)!);
        Film();
        // The list is asked for again on every pass, so Clean and Mend must take away a part's
        // issue or the loop would not end.
        while (level.parts.FindAll(Level.HasIssue) is [var next, .. var others])
        {
            if (others.Count == 0 && next.HasDirt)
                Clean(next);
            else
                Mend(next);
        }
        Film();

        void Mend(Part part)
        {
            (part.broken, part.refinished) = (false, part.refinish);
            if (part.HasDirt)
                level.Cleaning.RecallClean(part);
        }

        void Clean(Part part)
        {
            _ = level.RepairBench.ToBench(part);
            Rig.Until(() => level.Cleaning.On);
            level.Cleaning.AutoCleanUp();
        }

        void Film()
        {
            // Filming starts when the ring appears on the mat; eight pictures 0.24 seconds apart
            // follow it outwards.
            Rig.Until(() => BenchGame.Instance!.cuttingMat!.FindDeep("ring on the mat") != null, seconds: 20);
            for (int frame = 0; frame < 8; frame++)
            {
                AddToStrip();
                Rig.Seconds(0.24);
            }
        }
    }
}
