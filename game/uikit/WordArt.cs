using Newtonsoft.Json.Linq;

namespace Velmora.UIKit;

/// <summary>Plates with live lettering, whose ink fills the plate's band in every language.</summary>
public static class WordArt
{
    /// <summary>A plate's measures in its picture's pixels: l and r are the text's insets, top and bottom its rows.</summary>
    public readonly record struct Info(
        float w, float h, float l, float r, float top, float bottom, float left, float right, float pad, float alpha, Colour color);

    const float MeasuringSize = 40;
    const float PlainSize = 20;

    static readonly Info plain = new(w: 300, h: 100, l: 3, r: 3, top: 30, bottom: 70, left: 0, right: 0, pad: 0, alpha: 1, Colour.Black);
    static readonly Dictionary<string, JObject> folders = [];

    static WordArt() => App.Stopped += folders.Clear;

    /// <summary>From the file "plain" in the plate's folder.</summary>
    public static Info Of(string art)
    {
        int slash = art.LastIndexOf('/');
        string folder = art[..Math.Max(slash, 0)];
        if (!folders.TryGetValue(folder, out var plates))
            folders[folder] = plates = UiKit.Json(folder + "/plain") ?? [];
        if (plates[art[(slash + 1)..]] is not JObject plate)
        {
            Log.Warn("[ui] no plain art " + art);
            return plain;
        }

        float Number(string name, float otherwise = 0) => (float?)plate[name] ?? otherwise;
        return new Info(
            Number("w"), Number("h"), Number("l"), Number("r"), Number("top"), Number("bottom"), Number("left"), Number("right"),
            Number("pad"), Number("alpha", 1), UiKit.Hex((string?)plate["color"] ?? "#000000"));
    }

    /// <summary>The lowest and the highest ink of a text, in its own units with y up; false when it has none.</summary>
    public static bool Glyphs(Label t, out float lo, out float hi)
    {
        var ink = t.Ink ?? default;
        (lo, hi) = (ink.Y, ink.YMax);
        return hi > lo;
    }

    /// <summary>The CSS size at which the sample's ink is that tall. It leaves the sample in the text.</summary>
    public static float SizeFor(Label t, string sample, float glyphH)
    {
        UiKit.SetSize(t, MeasuringSize);
        t.Text = sample;
        return Glyphs(t, out float lo, out float hi) ? glyphH * MeasuringSize / (hi - lo) : PlainSize;
    }

    /// <summary>Moves a text so that the middle of its ink lies <paramref name="cy"/> below the top of its parent.</summary>
    public static void CentreGlyphs(Label t, float cy)
    {
        if (Glyphs(t, out float lo, out float hi))
            t.Rect.Position = t.Rect.Position with { Y = -cy - (lo + hi) / 2 };
    }

    /// <summary>A plate of height <paramref name="h"/> with the text "t" on it, as large as fills the band with the sample.</summary>
    /// <param name="anchorX">The share of the plate's width that stays where it is when the plate stretches.</param>
    /// <param name="stretch">The plate takes the width of its text; otherwise a long text shrinks.</param>
    public static Picture Draw(
        string name, CanvasPart parent, string art, string text, string sample, float x, float y, float h, float anchorX = 0.5f,
        bool stretch = true, Colour? col = null)
    {
        var info = Of(art);
        float scale = info.h > 0 ? h / info.h : 0;
        float ownWidth = info.w * scale;
        float left = info.l * scale, insets = left + info.r * scale;
        float room = MathF.Max(ownWidth - insets, 1);
        float bandTop = info.top * scale, bandBottom = (info.bottom + 1) * scale;

        var plate = UiKit.Img(name, parent, UiKit.Load(art), x, y, ownWidth, h, sliced: stretch);
        // The ends of a stretched plate grow with its height, as those of an unstretched one do.
        if (plate.Sprite != null && h > 0)
            plate.BorderDensity = plate.Sprite.Size.Y / h;

        var words = UiKit.Txt("t", plate, PlainSize, col ?? info.color, TextAnchor.MiddleCentre, left, 0, room, h);
        float css = SizeFor(words, sample, bandBottom - bandTop);
        UiKit.SetSize(words, css);
        words.Text = text;
        float width = stretch ? insets + UiKit.Width(words, text) + 2 : ownWidth;
        if (!stretch)
            Shrink(words, css, room);

        UiKit.Place(plate, x + (ownWidth - width) * anchorX, y, width, h);
        UiKit.Place(words, left, 0, MathF.Max(width - insets, 1) / words.Rect.Scale.X, h);
        CentreGlyphs(words, (bandTop + bandBottom) / 2);
        return plate;
    }

    /// <summary>Sizes are rounded, and letters have a smallest one: what is too wide even so is narrowed.</summary>
    static void Shrink(Label words, float css, float room)
    {
        float width = UiKit.Width(words, words.Text);
        if (width <= room)
            return;
        UiKit.SetSize(words, room * css / width);
        words.Rect.Scale = new Vector2(MathF.Min(1, room / UiKit.Width(words, words.Text)), 1);
    }
}
