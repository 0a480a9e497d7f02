namespace Velmora.UIKit;

/// <summary>Under the finger its cap sinks onto its side; let go, it springs up a little too far and settles.</summary>
public sealed class ThickButton : Component
{
    const float SideLeftWhenDown = 2;
    const float Overshoot = 1;
    const float SinkSeconds = 0.05f, RiseSeconds = 0.09f, SettleSeconds = 0.16f;
    const float ShadeDrop = 2;
    const float IconGap = 6;

    /// <summary>The side of an icon, as a share of the caption's CSS size.</summary>
    const float IconShare = 1.05f;

    ButtonShape shape = ButtonShape.Small;
    CanvasRect shadow = null!;
    Picture? icon;
    bool sinking, iconFirst;
    float sinceRelease;

    public CanvasRect Rect { get; private set; } = null!;
    public CanvasRect Cap { get; private set; } = null!;
    public Label Caption { get; private set; } = null!;
    public UiInput.Target Target { get; private set; } = null!;

    /// <summary>How far the cap lies below its rest.</summary>
    public float Depth { get; private set; }

    float Travel => shape.Side - SideLeftWhenDown;

    /// <summary>A button whose cap has its top left corner at (x, y). Its icon stands after the words, unless it comes first.</summary>
    public static ThickButton Make(
        string name, UiLayer layer, CanvasPart parent, ButtonShape shape, ButtonTones tones, float x, float y, float w, Action? click,
        string words = "", Piece? icon = null, bool iconFirst = false)
    {
        var rect = UiKit.Place(UiKit.NewRect(name, parent), x, y, w, shape.Height + shape.Side);
        var button = rect.Node.Add(new ThickButton { Rect = rect, shape = shape, iconFirst = iconFirst, Enabled = false });
        button.Build(tones, w, icon);
        button.SetWords(words);
        button.Target = UiInput.Add(layer, rect, click, down: _ => button.sinking = button.Enabled = true);
        return button;
    }

    /// <summary>Words and icon are centred together, by their ink; long words shrink, and then end in "…".</summary>
    public void SetWords(string words)
    {
        float iconSide = icon == null ? 0 : shape.WordSize * IconShare;
        float iconRoom = icon == null || words == "" ? iconSide : iconSide + IconGap;
        float room = MathF.Max(Cap.Size.X - 2 * shape.Corner - iconRoom, 1);
        TextKit.Words(Caption, words);
        UiKit.Place(Caption, 0, 0, room, shape.Height);

        float width = Caption.Layout.Width;
        float left = (Cap.Size.X - width - iconRoom) / 2;
        float middle = (shape.Height - ShadeDrop / 2) / 2;
        bool iconLeft = iconFirst != Caption.RightToLeft;
        float wordsLeft = iconLeft ? left + iconRoom : left;
        UiKit.Place(Caption, wordsLeft - (room - width) / 2, 0, room, shape.Height);
        WordArt.CentreGlyphs(Caption, middle);
        if (icon != null)
            UiKit.Place(icon, iconLeft ? left : left + width + iconRoom - iconSide, middle - iconSide / 2, iconSide, iconSide);
    }

    protected override void OnTick()
    {
        // However short the tap, the cap goes all the way down before it comes back.
        if (sinking)
        {
            Show(MathF.Min(Travel, Depth + Travel * Clock.UnscaledDelta / SinkSeconds));
            (sinking, sinceRelease) = (Depth < Travel || UiInput.pressed == Target, 0);
            return;
        }
        sinceRelease += Clock.UnscaledDelta;
        Show(sinceRelease < RiseSeconds
            ? float.Lerp(Travel, -Overshoot, UiKit.EaseOutCss(sinceRelease / RiseSeconds))
            : float.Lerp(-Overshoot, 0, UiKit.EaseInOutCss((sinceRelease - RiseSeconds) / SettleSeconds)));
        Enabled = sinceRelease < RiseSeconds + SettleSeconds;
    }

    /// <summary>A button that its own click hides must not come back still pressed.</summary>
    protected override void OnDisabled()
    {
        (sinking, sinceRelease) = (false, RiseSeconds + SettleSeconds);
        Show(0);
    }

    protected override void OnDestroyed() => UiInput.Remove(Target);

    void Build(ButtonTones tones, float w, Piece? sign)
    {
        var layers = shape.Layers(tones);
        var shade = UiKit.Hex(tones.Shade);
        shadow = layers.Shadow.Put("shadow", Rect, 0, 0, w, shape.Height);
        layers.Side.Put("side", Rect, 0, 0, w, shape.Height);
        Cap = layers.Cap.Put("cap", Rect, 0, 0, w, shape.Height);

        Caption = UiKit.Txt("t", Cap, shape.WordSize, Colour.White, TextAnchor.MiddleCentre, 0, 0, w, shape.Height);
        (Caption.ShrinkTo, Caption.Ellipsis) = (Caption.Size / 2, true);
        UiKit.TextShadow(Caption, shade, 0, ShadeDrop);
        if (sign == null)
            return;
        icon = UiKit.Img("icon", Cap, sign.Cut(Icons.Size, Icons.Size), 0, 0, Icons.Size, Icons.Size);
        UiKit.PictureShadow(icon, shade, 0, ShadeDrop);
    }

    void Show(float depth)
    {
        Depth = depth;
        Cap.Position = new Vector2(0, -depth);
        // Nearer to the table, the button throws half the shadow.
        float down = Maths.Clamp01(depth / Travel);
        shadow.Position = new Vector2(0, down * Travel / 2);
        shadow.Node.GetOrAdd<OpacityGroup>().Opacity = 1 - down / 2;
    }
}
