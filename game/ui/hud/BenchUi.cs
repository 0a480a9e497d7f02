namespace Velmora.UI;

/// <summary>The dock above the tool tray. For now it holds only the meter, and takes no touches.</summary>
public sealed class BenchUi
{
    const int Order = 9;
    const float MeterWidth = 250, MeterHeight = 49;

    static readonly string[] Percent = [.. Enumerable.Range(0, 101).Select(percent => percent + "%")];

    readonly UiLayer layer;
    readonly CanvasRect meter;
    readonly Picture icon;
    readonly Bar bar;
    readonly Label figure;
    float dockBottom, hideIn = float.PositiveInfinity;

    public BenchUi(Node? parent)
    {
        layer = new UiLayer("Bench UI", Order, parent);
        meter = HudPieces.Meter.Put("meter", layer.stage, 0, 0, MeterWidth, MeterHeight);
        icon = UiKit.Img("icon", meter, null, 15, 7, 35, 35);
        UiKit.Rect("track", meter, Colour.Hex(0x66564A), 57, 19.5f, 133, 10, UiKit.Round(5));
        bar = new Bar(meter, HudPieces.GreenBar, 57, 19.5f, 133, 10);
        figure = UiKit.Txt("figure", meter, 17, Colour.Hex(0xF6EAD2), TextAnchor.MiddleRight, 190, 0, 46, MeterHeight);
        meter.Node.Active = false;
    }

    public bool MeterShown => meter.Node.Active;
    public bool StyleStepShown => false;
    public Rect? GoalRect => null;

    /// <summary>The stage y of the dock's upper edge.</summary>
    public float DockTop => layer.H - (MeterShown ? dockBottom + MeterHeight : 200);

    /// <summary>Whether the dock takes this finger.</summary>
    public bool Down(int id, float x, float y) => false;

    public void Move(int id, float x, float y) { }

    public void Up(int id, float x, float y) { }

    public void Layout() => UiKit.Place(meter, (layer.W - MeterWidth) / 2, layer.H - dockBottom - MeterHeight, MeterWidth, MeterHeight);

    /// <summary>How far above the stage's bottom the dock ends.</summary>
    public void SetDockBottom(float bottom)
    {
        dockBottom = bottom;
        Layout();
    }

    /// <summary>Shows how far the work with a tool has come; no tool hides the meter.</summary>
    public void SetMeter(string? tool, float share)
    {
        if (!MeterShown)
            bar.Jump(share);
        meter.Node.Active = tool != null;
        hideIn = float.PositiveInfinity;
        bar.Target = share;
        if (tool != null)
            icon.Sprite = TaskIcons.Of(tool);
    }

    public void HideMeterIn(float seconds) => hideIn = seconds;

    public void ShowCleanTools(bool active, Action<string>? onPick, Action? onFlip) { }

    public void HideAll() => SetMeter(null, 0);

    public void Tick(float dt)
    {
        if ((hideIn -= dt) <= 0)
            HideAll();
        bar.Tick(dt);
        figure.Text = Percent[(int)(100 * bar.Shown)];
    }
}
