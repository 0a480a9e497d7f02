/*
 * Walks one styling job from its opening wish to its end and adds a picture to the strip after
 * each stage. Show plays the brush stages when the level opens on the paint tab; a job that opens
 * elsewhere goes straight to the finish. The sticker picture at the end is added only when a part
 * needs stickers and the paint tab is still open.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>
/// The card beside the device in a wide window: as a wish comes up, with the brush at rest, at work, with little left and done; then the
/// next wish.
/// </summary>
sealed class StyleWideScene(int job, int width, int height) : Exhibit
{
    public StyleWideScene() : this(StyleBench.PaintJob, 1280, 800) { }

    /// <summary>
    /// The job counts from one here, and widths other than 1280 are appended so that a job's
    /// variants differ: job 0 gives style-wide1, then style-wide1-1024.
    /// </summary>
    public override string Name => width == 1280 ? $"style-wide{job + 1}" : $"style-wide{job + 1}-{width}";
    public override IEnumerable<Exhibit> Variants =>
        StyleBench.JobsWithWishes().SelectMany(each => new[] { (1280, 800), (1024, 768), (1366, 768), (1920, 1080), (3440, 1440) }
            .Select(screen => new StyleWideScene(each, screen.Item1, screen.Item2)));
    public override (int Width, int Height) Size => (width, height);
    protected override int StripColumns => 2;

    protected override void Show()
    {
        var level = StyleBench.Open(job);
        AddToStrip();
        if (level.Styling.styleTab == Styling.PaintTab)
        {
            StyleBench.Click(Dock.ui!.SwatchCentre(level.Styling.paintWantIx));
            Rig.Seconds(1.5);
            AddToStrip();
            var hand = level.Dip();
            // The sweeps alternate sides while the second coordinate climbs in steps of 0.3, from
            // -0.8 to 0.4.
            for (int row = 0; row < 5; row++)
                hand.Sweep(level.OnStylePart(row % 2 == 0 ? -0.8f : 0.8f, 0.3f * row - 0.8f), 14);
            AddToStrip();
            hand.Release();
            Rig.Seconds(2.5);
            AddToStrip();
            level.PlayUntil(() => level.Styling.stylePart!.style.coat!.Coverage() > 0.93f);
            Rig.Seconds(1.5);
            AddToStrip();
        }
        level.PlayUntil(() => level.Styling.paintCanDone || level.Styling.Sticking.StickerCanFinish());
        Rig.Seconds(1.5);
        AddToStrip();
        if (level.parts.Exists(Styling.NeedsStickers) && level.Styling.styleTab == Styling.PaintTab)
        {
            level.PlayUntil(() => level.Styling.styleTab == Styling.StickerTab);
            Rig.Seconds(1.5);
            AddToStrip();
        }
    }
}
