using Testing;

namespace Look;

/// <summary>Every paper screen and state on one sheet, for each window: "screens-phone", "screens-wide".</summary>
sealed class ScreensScene((string Name, int Width, int Height) window) : Exhibit
{
    public ScreensScene() : this(ScreenStates.Windows[0]) { }

    public override string Name => $"screens-{window.Name}";

    public override (int Width, int Height) Size => (window.Width, window.Height);

    public override IEnumerable<Exhibit> Variants => ScreenStates.Windows.Select(shape => new ScreensScene(shape));

    protected override int StripColumns => 7;

    protected override void Show()
    {
        foreach (string _ in ScreenStates.All(ScreenStates.Boot(Lang.Id, withDesk: true)))
            AddToStrip();
    }
}

/// <summary>Each of them as a picture of its own, for any "-size W H".</summary>
sealed class ScreensApartScene : Exhibit
{
    protected override void Show()
    {
        foreach (string state in ScreenStates.All(ScreenStates.Boot(Lang.Id, withDesk: true)))
            Shoot(state);
    }
}

/// <summary>The bill, for a mouse, at rest; then its lines arrive, the stamp falls, the cash counts up, and it leaves.</summary>
sealed class BillScene : Exhibit
{
    protected override void Show()
    {
        var bench = ScreenStates.Boot("en", withDesk: true);
        var bill = new Invoice(bench.tw);
        bench.onFrame = bill.Tick;
        Input.ReportMouseMove(new Vector2(1, 1));
        Economy.Set(391);
        bench.Hud.SetCash(Economy.Cash - 51);
        bill.Show(ScreenStates.SampleBill(), 51, returned: false, arrived: () => bench.Hud.CountCash(Economy.Cash));
        Film(0.1, 0.65, 0.7, 0.7, 0.68, 0.06, 0.06, 0.3, 0.3, 0.3, 0.3, 0.3, 0.3);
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
