/*
 * Opens the bench for one kind of work and taps the hint button before anything is done. Except
 * for stickers, it then does some of the work and asks again, and a last tap ends the strip. That
 * makes seven pictures, one row, or four for stickers.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>"guide-work-…": what the magnifier shows of some work, begun or not, and that it does it for who asks again.</summary>
sealed class WorkHintScene(string work) : Exhibit
{
    public WorkHintScene() : this("clean") { }

    public override string Name => $"guide-work-{work}";

    public override IEnumerable<Exhibit> Variants => new[] { "clean", "refinish", "paint", "stickers" }.Select(each => new WorkHintScene(each));

    protected override int StripColumns => 7;

    protected override void Show()
    {
        Boosters.Give(5, "scene", null);
        var level = work switch
        {
            "clean" => CleanBench.Open(7),
            "refinish" => FinishBench.WithRefinish(13, "lid"),
            "paint" => StyleBench.Open(StyleBench.PaintJob),
            _ => StyleBench.Open(StyleBench.StickerJob),
        };
        if (work == "clean")
            level.Fetch();
        // Fetch does more than answer the question: it is called for the refinish bench even if
        // the lid turns out to have no dirt.
        if (work == "refinish" && level.Fetch("lid").HasDirt)
        {
            level.Cleaning.AutoCleanUp();
            Rig.Seconds(2);
        }
        Rig.Seconds(3);
        Ask();
        if (work != "stickers")
        {
            var hand = work == "paint" ? level.Dip() : level.TakeTool();
            for (int row = 0; row < 8; row++)
            {
                // The sweeps zigzag between x = -0.8 and 0.3 while y climbs from -0.8 to 0.25, so
                // the work is begun but a margin is left.
                var (x, y) = (row % 2 == 0 ? -0.8f : 0.3f, 0.15f * row - 0.8f);
                hand.Sweep(work == "paint" ? level.OnStylePart(x, y) : level.OnPart(x, y), 12);
            }
            hand.LetGo();
            Rig.Seconds(0.5);
            Ask();
        }
        Rig.Seconds(1);
        UiInput.Tap(GameFlow.Instance!.hint.Centre!.Value);
        Rig.Seconds(2);
        AddToStrip();
    }

    void Ask()
    {
        UiInput.Tap(GameFlow.Instance!.hint.Centre!.Value);
        // Pictures at 1.2, 1.7 and 2.6 seconds after the tap.
        foreach (double seconds in (double[])[1.2, 0.5, 0.9])
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
    }
}
