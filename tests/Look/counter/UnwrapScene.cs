using Testing;

namespace Look;

/// <summary>A mended device comes out of its box on the counter.</summary>
sealed class UnwrapScene(int job) : Exhibit
{
    const int Frames = 30;

    public UnwrapScene() : this(0) { }

    public override string Name => $"unwrap-{job + 1}";
    public override IEnumerable<Exhibit> Variants => Enumerable.Range(0, 36).Select(static job => new UnwrapScene(job));
    public override (int Width, int Height) Size => (285, 506);

    protected override int StripColumns => 10;

    protected override void Show()
    {
        ThanksScene.HandBack(job);
        Rig.Until(() => GameFlow.Instance!.counter.root.Find("showpiece").Exists());
        for (int frame = 0; frame < Frames; frame++)
        {
            AddToStrip();
            Rig.Seconds(0.08);
        }
    }
}
