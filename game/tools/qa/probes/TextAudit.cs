using System.Globalization;
using System.Text;

namespace Velmora.Tools;

/// <summary>Finds texts that stand over the edge of their boxes, are cut short, or have letters that no font draws.</summary>
public static class TextAudit
{
    /// <summary>Canvas units by which a text may pass its box before anybody sees it.</summary>
    const float SideSlack = 2, HeightSlack = 4;

    const float FaintestSeen = 0.05f;

    /// <summary>Asks for the coloured form of the sign before it.</summary>
    const int VariationSelector = 0xFE0F;

    /// <summary>The texts that a player can see now, each with the canvas that draws it.</summary>
    public static IEnumerable<(Canvas canvas, Label text)> Shown()
    {
        foreach (var canvas in Canvas.All)
        {
            if (!canvas.Active)
                continue;
            foreach (var text in canvas.Graphics.OfType<Label>())
            {
                if (text.Active && text.Text.Length > 0 && text.Colour.A >= FaintestSeen)
                    yield return (canvas, text);
            }
        }
    }

    /// <summary>What is wrong with a text, in capitals; "" when nothing is.</summary>
    public static string Finding(Label text)
    {
        var (box, found) = (text.Rect.Size, new List<string>());
        // The letters count, not the room that a font keeps above and below them.
        var (width, height) = (text.Layout.Width, text.Ink?.Height ?? 0);
        // A text that was put at a point has no box to leave.
        bool boxed = box.X > 0;
        if (boxed && text.Wrap && height > box.Y + HeightSlack)
            found.Add($"SPILLS-Y {height:0}>{box.Y:0}");
        if (boxed && !text.Wrap && width > box.X + SideSlack)
            found.Add($"SPILLS-X {width:0}>{box.X:0}");
        if (text.Text.EndsWith('…'))
            found.Add("ELLIPSIS");
        if (IsCut(text))
            found.Add("CUT");
        string missing = string.Concat(Missing(text.Text, text.Font));
        if (missing.Length > 0)
            found.Add($"MISSING {missing}");
        return string.Join(' ', found);
    }

    /// <summary>Its box was too small for it even at its smallest size, so it ends in a "…" of the engine's.</summary>
    public static bool IsCut(Label text) =>
        !text.Text.Contains('…') && text.Layout.Glyphs is [.., var last] && last.Glyph == text.Font.Glyph('…', text.Weight);

    /// <summary>The characters that would leave a gap.</summary>
    public static IEnumerable<Rune> Missing(string text, Font font) =>
        text.EnumerateRunes().Where(rune => !IsSilent(rune) && !font.Has(rune.Value)).Distinct();

    static bool IsSilent(Rune rune) =>
        Rune.GetUnicodeCategory(rune) is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator
        || rune.Value is VariationSelector;
}
