/*
 * Films the hand-back in two runs: from the moment the showpiece exists under the counter's root,
 * and from the start of the owner's walk off. Each run is 30 pictures, three rows of ten, over 2.4
 * seconds.
 */
using Testing;

namespace Look;

/// <summary>A mended device comes out of its box on the counter, and goes with its owner.</summary>
sealed class UnwrapScene(int job) : Exhibit
{
    public UnwrapScene() : this(0) { }

    public override string Name => $"unwrap-{job + 1}";
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new UnwrapScene(job));
    public override (int Width, int Height) Size => (285, 506);

    protected override int StripColumns => 10;

    protected override void Show()
    {
        ThanksScene.HandBack(job);
        var counter = GameFlow.Instance!.counter;
        Rig.Until(() => counter.root.Find("showpiece").Exists());
        Film(30);
        // Not awaited, since the filming below has to run during the walk.
        _ = counter.WalkOff();
        Film(30);
    }

    void Film(int frames)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.08);
        }
    }
}
