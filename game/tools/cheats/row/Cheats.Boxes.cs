namespace Velmora.Tools;

// The pieces of the row and of the pickers. They are found again by their names.
public sealed partial class Cheats
{
    static readonly Colour Pill = Colour.Black.WithAlpha(UiKit.DarkAlpha(0.55f)), Edge = new(1, 1, 1, 0.22f);
    static readonly Colour Amber = new(1, 0.86f, 0.45f), Green = new(0.62f, 1, 0.6f), Blue = new(0.62f, 0.85f, 1);

    /// <summary>Marks what is chosen: the fill and the words on it.</summary>
    static readonly Colour Picked = new(0.98f, 0.76f, 0.30f), PickedInk = new(0.20f, 0.12f, 0.05f);

    /// <summary>The smallest letters that can be read in a small window.</summary>
    const float LeastSize = 8;

    /// <summary>A pill: its outline, which bears the name, in that "bg" and in that the text "t".</summary>
    public static Picture Box(string name, CanvasPart parent, float x, float y, float w, float h, string label, float size, out Label text)
    {
        var outline = UiKit.Rect(name, parent, Edge, x - 1, y - 1, w + 2, h + 2, UiKit.Round(h / 2 + 1));
        var bg = UiKit.Rect("bg", outline, Pill, 1, 1, w, h, UiKit.Round(h / 2));
        text = Txt("t", bg, size, Colour.White, TextAnchor.MiddleCentre, 4, -1, w - 8, h);
        text.Text = label;
        return outline;
    }

    /// <summary>
    /// A text in the system's plain face, which stays legible where the game's own would not. It shrinks to its box and then ends in "…".
    /// </summary>
    static Label Txt(
        string name, CanvasPart parent, float size, Colour colour, TextAnchor anchor, float x, float y, float w, float h, bool bold = true)
    {
        var text = TextKit.New(UiKit.Place(UiKit.NewRect(name, parent), x, y, w, h).Node, size, colour, anchor);
        (text.Font, text.Weight) = (Fonts.SystemUi, bold ? Font.Bold : Font.Regular);
        (text.ShrinkTo, text.Ellipsis) = (MathF.Min(size, LeastSize), true);
        return text;
    }

    static Picture Plate(string name, CanvasPart parent, Colour colour, float x, float y, float w, float h, float corner) =>
        UiKit.Rect(name, parent, colour, x, y, w, h, UiKit.Round(corner));
}
