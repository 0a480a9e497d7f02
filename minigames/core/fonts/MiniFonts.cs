namespace Velmora.MiniGames;

/// <summary>
/// Sets the canvas's texts in the engine's fonts, with its shaping and its fallbacks for other scripts. A text is set once, at no
/// particular size, and kept: widths don't depend on the zoom, and a frame of known texts allocates nothing.
/// </summary>
public sealed class MiniFonts
{
    /// <summary>A glyph of a line: where its pen stands, in em from the start of the baseline (y up), and its spacing step.</summary>
    public readonly record struct SetGlyph(Glyph Glyph, Vector2 Pen, int Index);

    /// <summary>A text on one line, with its glyphs that have ink. The width is in em.</summary>
    public sealed record Line(SetGlyph[] Glyphs, float Width);

    const float HandEnlarged = 1.2847966f;
    const int HandWeight = 600;

    /// <summary>Makes hand lettering as wide as the plain face of the same size.</summary>
    const float LabelEnlarged = 1.387f;

    const int MostKept = 512;

    /// <summary>Any size would do that lies above the fonts' smallest.</summary>
    const float SetAt = 100;

    readonly Dictionary<(string Text, FontFace Face, int Weight), Line> _lines = [];
    readonly TextLayout _layout = new();

    /// <summary>The size that the interface would name for the same lettering.</summary>
    public static float EffectiveSize(FontSpec spec) => spec.Size * spec switch
    {
        { Face: FontFace.SysUI } => LabelEnlarged,
        { Face: FontFace.Hand, Raw: false } => HandEnlarged,
        _ => 1,
    };

    /// <summary>The em that is drawn: the effective size in the face's own scale.</summary>
    public static float Em(FontSpec spec) => EffectiveSize(spec) * Resolve(spec.Face, spec.Weight).Font.Scale;

    /// <summary>All words are lettered by hand. Titles and hints have one weight; the rest are regular or bold.</summary>
    public static (Font Font, int Weight) Resolve(FontFace face, int weight) => face switch
    {
        FontFace.Hand => (Engine.Fonts.Hand, HandWeight),
        FontFace.Sans => (Engine.Fonts.Sans, RegularOrBold(weight, 600)),
        FontFace.Mono => (Engine.Fonts.Mono, RegularOrBold(weight, 600)),
        _ => (Engine.Fonts.Hand, weight < 700 ? HandWeight : Font.Bold),
    };

    /// <summary>From the middle of the letters down to their baseline.</summary>
    public float MiddleOffset(FontSpec spec) => Em(spec) * (spec.Face, OperatingSystem.IsWindows()) switch
    {
        (FontFace.Hand or FontFace.SysUI, _) => 0.38f,
        (FontFace.Mono, true) => 0.243f,
        (FontFace.Mono, false) => 0.38f,
        (FontFace.Sans, true) => 0.3465f,
        _ => 0.342f,
    };

    /// <summary>How far the pen moves, without letter spacing.</summary>
    public float Measure(string? s, FontSpec spec) => string.IsNullOrEmpty(s) ? 0 : Layout(s, spec).Width * Em(spec);

    /// <summary>How often letter spacing is added: after every character, but only once for a word whose letters join.</summary>
    public int SpacingCount(string? s) => string.IsNullOrEmpty(s) ? 0 : StepOf(s, s.Length - 1) + 1;

    public Line Layout(string s, FontSpec spec)
    {
        (var font, int weight) = Resolve(spec.Face, spec.Weight);
        if (_lines.TryGetValue((s, spec.Face, weight), out var line))
            return line;
        if (_lines.Count > MostKept)
            _lines.Clear();
        return _lines[(s, spec.Face, weight)] = Set(s, new TextStyle(font, SetAt) { Weight = weight, Tags = false, Shaped = true });
    }

    static int RegularOrBold(int weight, int boldFrom) => weight >= boldFrom ? Font.Bold : Font.Regular;

    Line Set(string s, TextStyle style)
    {
        // The middle of this box lies so that the baseline comes to y = 0.
        var box = new Rect(0, style.Font.BaselineDrop * style.Em, 0, 0);
        var placed = _layout.Set(s.Replace('\n', ' '), style, box, TextAnchor.MiddleLeft).Glyphs;

        // The engine drops the spaces at the end of a line; here the next part of a hint goes on after them. Arabic ends at the left.
        bool turned = Terms.HasRightToLeft(s);
        int spaces = s.Length - (turned ? s.AsSpan().TrimStart(' ') : s.AsSpan().TrimEnd(' ')).Length;
        float dropped = spaces * (style.Font.Glyph(' ', style.Weight)?.Advance ?? 0);
        var start = new Vector2(turned ? dropped : 0, 0);

        var glyphs = new SetGlyph[placed.Length];
        for (int i = 0; i < glyphs.Length; i++)
            glyphs[i] = new SetGlyph(placed[i].Glyph, start + placed[i].Position / style.Em, StepOf(s, placed[i].Index));
        return new Line(glyphs, _layout.Width / style.Em + dropped);
    }

    static int StepOf(string s, int index)
    {
        int step = 0;
        for (int i = 1; i <= index; i++)
        {
            if (!(Joins(s[i - 1]) && Joins(s[i])))
                step++;
        }
        return step;
    }

    /// <summary>Devanagari letters, joined Arabic letters, and the joiners between them.</summary>
    static bool Joins(char c) => c is (>= '\u0900' and <= '\u0963') or (>= '\u0970' and <= '\u097F') or (>= '\uA8E0' and <= '\uA8FF')
        or (>= '\uFE70' and <= '\uFEFC') or '\u200C' or '\u200D';
}
