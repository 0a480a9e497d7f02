using Tarvik.UI;

namespace Velmora.Player;

/// <summary>
/// A card that covers the whole game, the advert curtain and mini-games too, and takes every press before them. It is built anew when the
/// window changes.
/// </summary>
abstract class AdSheet : Component
{
    public const int SortOrder = AdCurtain.SortOrder + 500;

    const float Widest = 380, Edge = 28;

    static readonly Colour Dusk = Colour.Hex(0x2A2018);

    Vector4 room;

    protected UiLayer Layer { get; private set; } = null!;
    protected CanvasRect Card { get; private set; } = null!;
    protected float Width { get; private set; }

    protected virtual int LayerOrder => SortOrder;

    /// <summary>Fills the card, and gives its height.</summary>
    protected abstract float Compose();

    protected override void OnCreated() => Build();

    protected override void OnTick()
    {
        if (PanelKit.Room(Layer) != room)
            Build();
    }

    protected override void OnDestroyed() => Layer.Destroy();

    protected Label Words(string name, string words, float css, Colour ink, float y, float lineHeight) =>
        PanelKit.Lines(name, Card, words, css, ink, Edge, y, Width - 2 * Edge, lineHeight);

    protected ThickButton Button(string name, string words, ButtonTones tones, float x, float y, float width, Action click) =>
        ThickButton.Make(name, Layer, Card, ButtonShape.Small, tones, x, y, width, click, words);

    void Build()
    {
        Layer?.Destroy();
        Layer = new UiLayer(GetType().Name, LayerOrder, Node);
        room = PanelKit.Room(Layer);
        TakePresses();
        UiKit.Fill(UiKit.Rect("dusk", Layer.canvas, Dusk, 0, 0, 0, 0)).Node.SiblingIndex = 0;
        PanelKit.Veil(Layer, Colour.Clear);
        Width = MathF.Min(Layer.W - 2 * Edge, Widest);
        Card = PanelKit.Box("card", Layer.stage, 0, 0, Width, 0);
        float height = Compose();
        Paper.Card.Put("paper", Card, 0, 0, Width, height).Node.SiblingIndex = 0;
        UiKit.Place(Card, (Layer.W - Width) / 2, (Layer.H - height) / 2, Width, height);
    }

    /// <summary>A mini-game reads the pointer by itself, and asks only the kit whether a press is somebody else's.</summary>
    void TakePresses()
    {
        var whole = UiKit.Fill(Canvas.Create("presses", LayerOrder + 1, Layer.root)).Node.Add<PointerTarget>();
        whole.Pressed += static at => UiInput.Down(UiKit.World?.ToStage(at) ?? at);
        whole.Released += static at => UiInput.Up(UiKit.World?.ToStage(at) ?? at);
    }
}
