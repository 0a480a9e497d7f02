using System.Collections.Concurrent;

namespace Engine;

/// <summary>What a text is set in: families in the order in which they are asked for a character, and the measures of a line.</summary>
public sealed class Font(string name, params FontFamily[] families)
{
    /// <summary>Shaped Devanagari is written as this plus the glyph's number in <see cref="Fonts.DevanagariFace"/>.</summary>
    public const int FirstGlyphCode = 0xE000;

    public const int LastGlyphCode = 0xF8FF;
    public const int Regular = 400;
    public const int Bold = 700;
    public const int ExtraBold = 800;

    // The sparkles exist only in colour fonts, which are not drawn.
    const int Sparkles = 0x2728, FourPointedStar = 0x2726;

    [Lasts(As.Cache)] readonly ConcurrentDictionary<(int CodePoint, int Weight), Glyph?> glyphs = new();

    public string Name => name;

    /// <summary>The em that is drawn, as a share of a text's size: a wide face is set smaller.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>The smallest em that is ever drawn.</summary>
    public float SmallestEm { get; init; }

    /// <summary>From one baseline to the next, in em.</summary>
    public float LineHeight { get; init; } = 1.36f;

    /// <summary>How far the baseline lies below the middle of a line, in em: half a capital.</summary>
    public float BaselineDrop { get; init; } = 0.365f;

    /// <summary>The em at which a text of this size is drawn and measured.</summary>
    public float Em(float size) => MathF.Max(size * Scale, SmallestEm);

    /// <summary>The face that sets plain Latin letters; null only on a machine without any font.</summary>
    public Typeface? Face(int weight = Regular) => Glyph('A', weight)?.Face;

    public bool Has(int codePoint) => Glyph(codePoint) != null;

    /// <summary>A character's glyph from the first family that has it, unshaped; null when none has.</summary>
    public Glyph? Glyph(int codePoint, int weight = Regular) =>
        glyphs.GetOrAdd((codePoint, weight), static (key, font) => font.Search(key.CodePoint, key.Weight), this);

    public static bool IsGlyphCode(int codePoint) => codePoint is >= FirstGlyphCode and <= LastGlyphCode;

    public override string ToString() => name;

    Glyph? Search(int codePoint, int weight)
    {
        if (IsGlyphCode(codePoint))
        {
            int id = codePoint - FirstGlyphCode;
            return Fonts.DevanagariFace is { } face && id < face.GlyphCount ? face.GlyphAt(id) : null;
        }
        foreach (var family in families)
        {
            if (family.Nearest(weight)?.GlyphOf(codePoint) is { } glyph)
                return glyph;
        }
        return codePoint == Sparkles ? Search(FourPointedStar, weight) : null;
    }
}
