/*
 * Drags the mouse over a paint job and takes a picture after each drag. Show makes eight runs,
 * four turns to the side by two ways up or down, and each run fills one row of five. Drag presses,
 * sweeps, lets go and waits 1.2 seconds, so the next drag starts from where the last one left the
 * device.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>What is painted, turned with the mouse: each way from each side, and on from there.</summary>
sealed class PaintDragsScene(int job) : Exhibit
{
    public PaintDragsScene() : this(StyleBench.PaintJob) { }

    public override string Name => $"paint-drags{job + 1}";
    public override IEnumerable<Exhibit> Variants => StyleBench.JobsWithWishes().Select(each => new PaintDragsScene(each));
    public override (int Width, int Height) Size => (1280, 800);
    protected override int StripColumns => 5;

    protected override void Show()
    {
        const float Far = 260;
        var level = StyleBench.Open(job);
        var shown = level.device.LocalRotation;
        foreach (float round in (float[])[0, 170, 340, -170])
        {
            foreach (var way in (Vector2[])[new(0, -Far), new(0, Far)])
            {
                // Each run starts from the pose in which the job opened, or its turns would add to
                // those of the run before.
                level.device.LocalRotation = shown;
                Drag(new Vector2(round, 0));
                AddToStrip();
                Drag(way);
                AddToStrip();
                Drag(way);
                AddToStrip();
                Drag(new Vector2(Far / 2, 0));
                AddToStrip();
                Drag(new Vector2(0, Far));
                AddToStrip();
            }
        }

        static void Drag(Vector2 way)
        {
            if (way == Vector2.Zero)
                return;
            // The path is centred on (160, 420): a way of (0, -260) runs from y = 550 to y = 290.
            var from = new Vector2(160, 420) - way / 2;
            var hand = StyleBench.Grab(from);
            hand.Sweep(from + way, 30);
            hand.Release();
            Rig.Seconds(1.2);
        }
    }
}
