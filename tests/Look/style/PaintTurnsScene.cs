/*
 * Paints a job view by view, as the game itself leads through it. After one stroke in two sweeps,
 * Show repeats a pass with BrushOver and a turn with AutoTurnToDry until paintCanDone holds or
 * five views are done. Each row of two pictures holds a before and an after.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>One stroke, a second later, and then each side after a calm pass, before the next and as it is turned up.</summary>
sealed class PaintTurnsScene(int job) : Exhibit
{
    public PaintTurnsScene() : this(StyleBench.PaintJob) { }

    public override string Name => $"paint-turns{job + 1}";
    public override IEnumerable<Exhibit> Variants => StyleBench.JobsWithWishes(stickersToo: false).Select(each => new PaintTurnsScene(each));
    public override (int Width, int Height) Size => (1280, 800);
    protected override int StripColumns => 2;

    protected override void Show()
    {
        const int MostViews = 5;
        var level = StyleBench.Open(job);
        var hand = level.Dip();
        hand.Sweep(level.OnStylePart(-0.6f, 0.2f), 14);
        hand.Sweep(level.OnStylePart(0.6f, 0.2f), 14);
        hand.Release();
        AddToStrip();
        Rig.Seconds(1.5);
        AddToStrip();
        for (int view = 0; view < MostViews && !level.Styling.paintCanDone; view++)
        {
            level.BrushOver();
            Rig.Seconds(1);
            AddToStrip();
            // Asked again after the pass, because that pass may have finished the coat; then there
            // is no further turn to show.
            if (level.Styling.paintCanDone)
                break;
            level.Styling.AutoTurnToDry();
            Rig.Seconds(1.5);
            AddToStrip();
        }
    }
}
