/*
 * Takes one part through the stages of refinishing and films it along the way. The refStage of the
 * bench's refinishing work steers the scene: sanding is played if the work starts there, then come
 * spraying, a drip and drying. WorkUntil carries the work on to a named stage between the strokes
 * that are scripted here.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>A worn part sanded and sprayed, a run of paint made and rubbed flat, and the coat drying.</summary>
sealed class RefinishScene(string name, int job, string part) : Exhibit
{
    public RefinishScene() : this("paint", 1, "shell") { }

    public override string Name => $"refinish-{name}";

    public override IEnumerable<Exhibit> Variants =>
        [this, new RefinishScene("plastic", 1, "handset"), new RefinishScene("varnish", 13, "lid"), new RefinishScene("job25", 24, "housing")];

    protected override int StripColumns => 5;

    protected override void Show()
    {
        // The chip has to be there before the level is opened with its refinish job.
        if (name == "paint")
            FinishBench.Chip(job, part);
        var level = FinishBench.WithRefinish(job, part);
        var work = level.Refinishing;
        // Dirt is cleaned off first, so that the pictures start with the refinishing.
        if (level.Fetch(part).HasDirt)
        {
            level.Cleaning.AutoCleanUp();
            Rig.Seconds(2);
        }
        Frame();
        if (work.refStage == "sand")
        {
            var block = level.TakeTool();
            // Strokes alternate between x -0.1 and -0.7 while y rises by 0.05, from -0.3 at the
            // first to 0.1 at the ninth.
            for (int stroke = 0; stroke < 9; stroke++)
                block.Sweep(level.OnPart(stroke % 2 == 0 ? -0.1f : -0.7f, 0.05f * stroke - 0.3f), 8);
            Frame();
            block.LetGo();
            level.WorkUntil(() => work.refStage == "spray");
            Rig.Seconds(1);
            Frame();
        }

        var can = level.TakeTool();
        can.Sweep(level.OnPart(-0.6f, -0.2f), 40);
        can.Sweep(level.WornNear(0.45f, -0.2f), 70);
        Frame();
        // The next sweep starts once a drip is live, so that it is caught in the picture.
        Rig.Until(() => work.LiveDrips > 0);
        can.Sweep(level.OnPart(-0.4f, 0.4f), 70);
        Frame();
        can.LetGo();
        level.WorkUntil(() => work.refStage == "drip");
        Rig.Seconds(0.6);
        Frame();
        level.WorkUntil(() => work.refStage == "dry");
        // These are waits between pictures, which fall 0.6, 1.4, 2.45 and 3.35 seconds into the
        // drying.
        foreach (double seconds in (double[])[0.6, 0.8, 1.05, 0.9])
        {
            Rig.Seconds(seconds);
            Frame();
        }
    }

    void Frame() => AddToStrip(CleaningScene.Middle(Scale));
}
