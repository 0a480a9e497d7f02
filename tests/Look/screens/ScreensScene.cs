using Testing;

namespace Look;

/// <summary>Every paper screen and state on one sheet, for each window and language: "screens-phone-en", "screens-wide-ar".</summary>
sealed class ScreensScene((string Name, int Width, int Height) window, string language) : Exhibit
{
    public ScreensScene() : this(ScreenStates.Windows[0], "en") { }

    public override string Name => $"screens-{window.Name}-{language}";

    public override (int Width, int Height) Size => (window.Width, window.Height);

    public override IEnumerable<Exhibit> Variants =>
        ScreenStates.Windows.SelectMany(shape => ScreenStates.Languages.Select(code => new ScreensScene(shape, code)));

    protected override int StripColumns => 7;

    protected override void Show()
    {
        // The desk is slow to draw, so only the first sheet of each window has it.
        foreach (string _ in ScreenStates.All(ScreenStates.Boot(language, withDesk: language == "en")))
            AddToStrip();
    }
}

/// <summary>The bill at rest; then its lines arrive, the stamp falls, it leaves, and the cash counts up.</summary>
sealed class BillScene : Exhibit
{
    protected override void Show()
    {
        BenchGame bench = ScreenStates.Boot("en", withDesk: true);
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        bill.Show(ScreenStates.SampleBill(), 51, returned: false).OnCompleted(() => bench.Hud.CountCash(391));
        Film(0.1, 0.65, 0.7, 0.7, 0.68, 0.06, 0.06, 0.4);
        Shoot();
        bill.Finish();
        Film(0.55, 0.45, 0.2, 0.8);
    }

    void Film(params double[] secondsBetweenPictures)
    {
        foreach (double seconds in secondsBetweenPictures)
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
    }
}
