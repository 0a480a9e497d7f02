using SkiaSharp;

namespace Velmora.Shop;

/// <summary>Words that are part of a painted picture.</summary>
static class Lettering
{
    /// <summary>In the hand-lettered face, centred on x.</summary>
    public static void Letters(this Easel easel, string word, float x, float baseline, float size, string hex)
    {
        Glyph[] glyphs = [.. word.Select(letter => Fonts.Hand.Glyph(letter, Font.ExtraBold)).OfType<Glyph>()];
        x -= glyphs.Sum(glyph => glyph.Advance * size) / 2;
        foreach (var glyph in glyphs)
        {
            using var outline = glyph.Outline(size);
            easel.Fill(outline, hex, 1, x, baseline);
            x += glyph.Advance * size;
        }
    }
}
