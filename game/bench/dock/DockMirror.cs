namespace Velmora.Bench;

/// <summary>
/// A round mirror on the style card. It shows the side of the device that the player doesn't see; a tap brings that round.
/// </summary>
sealed class DockMirror
{
    const float Side = 84, Rim = 5, Sign = 32, Rock = 16, Margin = 12;

    static readonly Colour Shade = Colour.Hex(0x7A4A1C), Brass = Colour.Hex(0xE2B04C), Gleam = Colour.Hex(0xFFE9A8);

    readonly CanvasRect root, sign;
    readonly Picture glass;

    /// <summary>Its size in the room that there is, and the seconds since it came.</summary>
    float scale = 1, shown;
    Vector2 at;

    public DockMirror(UiLayer layer, StylePen pen, Action tapped)
    {
        root = UiKit.NewRect("mirror", layer.stage);
        Disc("shade", Shade, 0);
        Disc("brass", Brass, 1.5f);
        Disc("gleam", Gleam, 2.5f, drop: -0.8f);
        Disc("ring", Brass, 3.2f);
        var pane = Disc("pane", Shade, Rim);
        pane.Node.Add<ShapeClip>();
        float across = Side - 2 * Rim;
        glass = UiKit.Rect("glass", pane, Colour.White, 0, 0, across, across);

        sign = UiKit.PlaceCentre(UiKit.NewRect("sign", root), Side - Sign / 2 + 2, Side - Sign / 2 + 2, Sign, Sign);
        pen.Sliced(sign, "meter", 0, 0, Sign, Sign);
        pen.Piece(sign, "glyph_flip", 0.17f * Sign, 0.17f * Sign, 0.66f * Sign);
        root.Node.Active = false;
        UiInput.Add(layer, root, tapped, active: () => root.Node.ActiveInScene);

        Picture Disc(string name, Colour colour, float inset, float drop = 0) =>
            UiKit.Rect(name, root, colour, inset, inset + drop, Side - 2 * inset, Side - 2 * inset, UiKit.Circle());
    }

    public Vector2? Centre => On ? at : null;

    bool On => root.Node.Active;

    /// <summary>None puts the mirror away.</summary>
    public void Show(Texture? picture)
    {
        if (!On)
            shown = 0;
        (glass.Texture, root.Node.Active) = (picture, picture != null);
    }

    /// <summary>In the card's lower left corner, under its line of words if that reaches so far.</summary>
    public void Place(Rect card, Rect? words)
    {
        float top = words is not { } line ? card.Y : line.X < card.X + Margin + Side ? line.YMax : line.Y;
        float side = Math.Clamp(card.YMax - Margin - top, Side / 2, Side);
        (scale, at) = (side / Side, new Vector2(card.X + Margin, card.YMax - Margin) + side / 2 * new Vector2(1, -1));
        UiKit.PlaceCentre(root, at.X, at.Y, Side, Side);
    }

    public void Tick(float dt)
    {
        if (!On)
            return;
        shown += dt;
        root.Scale = new Vector2(scale * Ease.OutBack(Maths.Clamp01(3 * shown)));
        sign.Rotation = Rock * MathF.Sin(4 * shown);
    }
}
