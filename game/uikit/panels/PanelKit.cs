namespace Velmora.UIKit;

/// <summary>The inks, measures and small pieces that the shop, the album and the paper cards have in common.</summary>
static class PanelKit
{
    public static readonly Colour Ink = Paper.TitleInk, Sub = Colour.Hex(0xA8703F), Dark = UiKit.Rgba(20, 11, 4, 0);

    /// <summary>Under the white words of a green and of a blue button.</summary>
    public static readonly Colour GreenLip = Colour.Hex(0x5F871C), BlueLip = Colour.Hex(0x2F6AA8);

    public static float SafeTop => UiKit.World?.safeTop ?? 0;
    public static float SafeBottom => UiKit.World?.safeBottom ?? 0;

    /// <summary>All that a panel's layout depends on: it is built anew when this changes.</summary>
    public static Vector4 Room(UiLayer layer) => new(layer.W, layer.H, SafeTop, SafeBottom);

    public static float VeilAlpha(float openT) => UiKit.DarkAlpha(0.62f) * Maths.Clamp01(UiKit.EaseOutCss(openT / 0.2f));

    /// <summary>Overshoots 1 and comes back to it.</summary>
    public static float BackOut(float k, float overshoot = 1.70158f) =>
        Maths.Clamp01(k) - 1 is var u ? 1 + (overshoot + 1) * u * u * u + overshoot * u * u : 0;

    public static void Fade(Graphic graphic, float alpha) => graphic.Colour = graphic.Colour.WithAlpha(alpha);

    /// <summary>Still clear; it takes every tap that nothing above it takes.</summary>
    /// <param name="close">What a tap beside the panel does; without it, nothing.</param>
    public static Picture Veil(UiLayer layer, Colour colour, Action? close = null)
    {
        var veil = UiKit.Veil("veil", layer, colour);
        UiInput.Add(layer, veil, close, everywhere: true, closes: close != null);
        return veil;
    }

    public static CanvasRect Box(string name, CanvasPart parent, float x, float y, float w, float h) =>
        UiKit.Place(UiKit.NewRect(name, parent), x, y, w, h);

    public static CanvasRect Centred(string name, CanvasPart parent, float cx, float cy, float w, float h) =>
        UiKit.PlaceCentre(UiKit.NewRect(name, parent), cx, cy, w, h);

    /// <summary>A picture that keeps its shape, and turns and grows about its middle.</summary>
    public static Picture Sign(string name, CanvasPart parent, Sprite? sprite, float cx, float cy, float w, float h, Colour? tint = null) =>
        Centred(name, parent, cx, cy, w, h).Node.Add(new Picture { Sprite = sprite, KeepAspect = true, Colour = tint ?? Colour.White });

    public static Picture Plate(string name, CanvasPart parent, string path, float x, float y, float w, float h) =>
        UiKit.Img(name, parent, ShopPictures.For(path, w, h), x, y, w, h, sliced: true);

    public static Picture Raw(string name, CanvasPart parent, Texture? texture, float x, float y, float w, float h) =>
        Box(name, parent, x, y, w, h).Node.Add(new Picture { Texture = texture });

    /// <summary>One line, which shrinks to <paramref name="least"/> CSS pixels where its box is too narrow.</summary>
    public static Label Line(
        string name, CanvasPart parent, string words, float css, Colour ink, Rect box, float least = 12,
        TextAnchor anchor = TextAnchor.MiddleCentre)
    {
        var label = UiKit.Txt(name, parent, css, ink, anchor, box.X, box.Y, box.Width, box.Height);
        while (css > least && UiKit.Width(label, words) > box.Width)
            UiKit.SetSize(label, --css);
        TextKit.Words(label, MetaKit.Ellipsis(label, words, box.Width + 0.5f));
        return label;
    }

    /// <summary>Wrapped words from a point down. Their box gets the height that they need.</summary>
    public static Label Lines(
        string name, CanvasPart parent, string words, float css, Colour ink, float x, float y, float w, float lineHeight,
        TextAnchor anchor = TextAnchor.UpperCentre)
    {
        var label = UiKit.Txt(name, parent, css, ink, anchor, x, y, w, 0);
        label.Wrap = true;
        UiKit.LineHeight(label, lineHeight);
        TextKit.Words(label, words);
        label.Rect.Size = new Vector2(w, lineHeight * Math.Max(1, TextKit.Lines(label, words, w)));
        return label;
    }

    /// <summary>Heavier letters are wider, so a line that just fitted gets a little smaller.</summary>
    public static Label Heavy(Label title)
    {
        title.Weight = TextKit.TitleWeight;
        title.Size *= MathF.Min(1, title.Rect.Size.X / MathF.Max(title.Layout.Width, 1));
        return title;
    }

    /// <summary>The white words of a coloured button.</summary>
    public static Label Caption(CanvasPart button, string words, float css, Colour lip, Rect box, float least = 12)
    {
        var label = Line("t", button, words, css, Colour.White, box, least);
        UiKit.TextShadow(label, lip, 0, 2);
        return label;
    }

    /// <summary>Makes a picture a button whose face, "hit", lies <paramref name="margin"/> inside it.</summary>
    public static UiInput.Target Button(UiLayer layer, CanvasPart picture, float margin, Action click, int sub) =>
        Sinking.With(picture, UiInput.Add(layer, Face(picture, margin), click, sub: sub));

    public static CanvasRect Face(CanvasPart picture, float margin) =>
        Box("hit", picture, margin, margin, picture.Rect.Size.X - 2 * margin, picture.Rect.Size.Y - 2 * margin);

    public static CanvasRect CloseButton(UiLayer layer, CanvasPart parent, float x, float y, Action click, float side = 62)
    {
        var button = UiKit.Img("x", parent, UiKit.Load("Shop/x"), x, y, side, side);
        Sinking.With(button, UiInput.Add(layer, button, click, sub: 3));
        return button.Rect;
    }

    /// <summary>Moves the point that a rectangle turns and grows about; the rectangle stays.</summary>
    public static CanvasRect Pivoted(CanvasPart part, Vector2 pivot)
    {
        var rect = part.Rect;
        (rect.Position, rect.Pivot) = (rect.Position + (pivot - rect.Pivot) * rect.Size, pivot);
        return rect;
    }

    public static CanvasRect? Child(CanvasPart? parent, string name) => parent.IfAlive()?.Node.Find(name)?.Get<CanvasRect>();

    public static Vector2? CentreOf(UiLayer? layer, CanvasPart? rect) =>
        layer != null && rect.Exists() && rect.Node.ActiveInScene ? UiInput.Centre(layer, rect) : null;
}
