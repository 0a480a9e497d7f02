using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A glyph at its place: <paramref name="Position"/> is its pen on the baseline.</summary>
/// <param name="Colour">From a colour tag; null for the text's own.</param>
/// <param name="Index">The place of its character in the text without tags.</param>
public readonly record struct PlacedGlyph(Glyph Glyph, Vector2 Position, Colour? Colour, bool Italic, int Index, int Line)
{
    /// <summary>By how much it is to be thickened on each side, because its face is lighter than the weight that was asked for.</summary>
    public float Growth { get; init; }

    /// <summary>From a gradient tag, over any colour.</summary>
    public TextGradient? Gradient { get; init; }
}

/// <summary>
/// Sets a text: reads its tags, splits directions, shapes, wraps and aligns. Drawing and measuring both use this,
/// so they cannot disagree. One layout can set text after text without allocating.
/// </summary>
public sealed class TextLayout
{
    /// <summary>How far an italic glyph leans, per unit of height.</summary>
    public const float Slant = 0.2f;

    /// <summary>In em. Signs like ✓ and ↻ come in one thin weight only, and must not look lost beside bold words.</summary>
    const float GrowthPerWeight = 0.00008f;

    // A text that was measured and given exactly its width must not wrap over a rounding error.
    const float Tolerance = 0.01f;

    readonly Markup markup = new();
    readonly RunShaper shaper = new();
    readonly List<Letter> letters = [];
    readonly List<Piece> pieces = [];
    readonly List<PlacedGlyph> glyphs = [];
    readonly List<float> lineWidths = [];
    TextStyle style;

    /// <summary>The glyphs that have ink, line by line and from the left.</summary>
    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    /// <summary>At least one, even for an empty text.</summary>
    public int Lines => lineWidths.Count;

    /// <summary>The width of the widest line, without spaces at its end.</summary>
    public float Width { get; private set; }

    public float Height => Lines == 0 ? 0 : style.Font.LineHeight * style.Em + (Lines - 1) * style.LineAdvance;

    /// <summary>The em at which the glyphs are to be drawn.</summary>
    public float Em => style.Em;

    /// <summary>The number of characters without tags.</summary>
    public int Characters => letters.Count(letter => letter.Value != Letter.Gap);

    /// <summary>Sets a text for measuring, wrapped at <paramref name="width"/> if the style wraps.</summary>
    public TextLayout Set(string text, in TextStyle style, float width = float.PositiveInfinity) =>
        Set(text, style, new Rect(0, 0, width, 0), TextAnchor.UpperLeft);

    /// <summary>Sets a text in a box (y up). What does not fit stands over the edge.</summary>
    /// <param name="cutAfter">A text with more characters than this ends there in "…".</param>
    public TextLayout Set(string text, in TextStyle style, Rect box, TextAnchor anchor, int cutAfter = int.MaxValue)
    {
        this.style = style;
        letters.Clear();
        glyphs.Clear();
        lineWidths.Clear();
        Width = 0;
        markup.Read(text, style.Tags, letters);
        if (cutAfter < letters.Count)
            Cut(cutAfter);

        var all = CollectionsMarshal.AsSpan(letters);
        for (int start = 0, i = 0; i <= all.Length; i++)
        {
            if (i < all.Length && all[i].Value != '\n')
                continue;
            SetParagraph(all[start..i], style.Wrap ? box.Width : float.PositiveInfinity);
            start = i + 1;
        }
        Align(box, anchor);
        return this;
    }

    /// <summary>The box around the ink of the first <paramref name="characters"/>; null when there is none.</summary>
    public Rect? Ink(int characters = int.MaxValue)
    {
        var low = new Vector2(float.PositiveInfinity);
        var high = new Vector2(float.NegativeInfinity);
        foreach (ref readonly var placed in Glyphs)
        {
            if (placed.Index >= characters)
                continue;
            var ink = placed.Glyph.Ink;
            float slant = placed.Italic ? Slant : 0;
            low = Vector2.Min(low, placed.Position + new Vector2(ink.X + slant * ink.Y, ink.Y) * Em);
            high = Vector2.Max(high, placed.Position + new Vector2(ink.XMax + slant * ink.YMax, ink.YMax) * Em);
        }
        return high.X > low.X ? Rect.FromCorners(low, high) : null;
    }

    void Cut(int kept)
    {
        // Shaped Arabic that is stored from the left has its end in front.
        if (style is { Shaped: true, RightToLeft: false } && Directions.AnyRightToLeft(CollectionsMarshal.AsSpan(letters)))
        {
            letters.RemoveRange(0, letters.Count - kept - 1);
            letters[0] = letters[0] with { Value = '…' };
            return;
        }
        int end = letters.Count - 1;
        while (end > 0 && (letters[end].Index > kept || letters[end - 1].Value is ' ' or '\n' || char.IsLowSurrogate(letters[end].Value)))
            end--;
        letters.RemoveRange(end + 1, letters.Count - end - 1);
        letters[end] = letters[end] with { Value = '…', Raise = 0 };
    }

    void SetParagraph(Span<Letter> paragraph, float width)
    {
        Directions.Resolve(paragraph, style);
        pieces.Clear();
        shaper.Shape(paragraph, style, pieces);

        var rest = CollectionsMarshal.AsSpan(pieces);
        do
        {
            int count = CountFitting(paragraph, rest, width);
            SetLine(paragraph, rest[..count]);
            rest = rest[count..];
        }
        while (!rest.IsEmpty);
    }

    /// <summary>How many pieces the next line takes. A word wider than the line is cut between two letters.</summary>
    static int CountFitting(Span<Letter> paragraph, Span<Piece> rest, float width)
    {
        int wordStart = 0;
        int letterStart = 0;
        float pen = 0;
        for (int i = 0; i < rest.Length; i++)
        {
            int cluster = rest[i].Cluster;
            char letter = paragraph[cluster].Value;
            if (i > 0 && cluster != rest[i - 1].Cluster)
            {
                if (LineBreaks.Between(paragraph[cluster - 1].Value, letter, cluster + 1 < paragraph.Length ? paragraph[cluster + 1].Value : default))
                    wordStart = i;
                if (rest[i].Glyph is { Advance: > 0 })
                    letterStart = i;
            }
            pen += rest[i].Advance;

            // A gap may take back room that the glyph before it seemed to need.
            bool settled = i + 1 == rest.Length || paragraph[rest[i + 1].Cluster].GapWidth >= 0;
            if (pen > width + Tolerance && settled && !LineBreaks.IsSpace(letter) && wordStart + letterStart > 0)
                return wordStart > 0 ? wordStart : letterStart;
        }
        return rest.Length;
    }

    void SetLine(Span<Letter> paragraph, Span<Piece> line)
    {
        while (!line.IsEmpty && LineBreaks.IsSpace(paragraph[line[^1].Cluster].Value))
            line = line[..^1];
        TurnRuns(paragraph, line, level: 2);
        TurnRuns(paragraph, line, level: 1);

        var pen = new Vector2(0, -Lines * style.LineAdvance);
        foreach (var piece in line)
        {
            var letter = paragraph[piece.Cluster];
            var position = pen + piece.Offset + new Vector2(0, letter.Raise * Em);
            if (piece.Glyph is { HasInk: true })
                Place(piece.Glyph, position, letter);
            pen.X += piece.Advance;
        }
        lineWidths.Add(pen.X);
        Width = MathF.Max(Width, pen.X);
    }

    void Place(Glyph glyph, Vector2 position, in Letter letter)
    {
        float growth = Math.Max(letter.WeightIn(style) - glyph.Face.Weight, 0) * GrowthPerWeight * Em;
        glyphs.Add(new PlacedGlyph(glyph, position, letter.Colour, letter.Italic || style.Italic, letter.Index, Lines)
        {
            Growth = growth,
            Gradient = letter.Gradient,
        });
    }

    /// <summary>Reverses every stretch of pieces whose level is at least <paramref name="level"/>.</summary>
    static void TurnRuns(Span<Letter> paragraph, Span<Piece> line, int level)
    {
        for (int start = 0, i = 0; i <= line.Length; i++)
        {
            if (i < line.Length && paragraph[line[i].Cluster].Level >= level)
                continue;
            line[start..i].Reverse();
            start = i + 1;
        }
    }

    void Align(Rect box, TextAnchor anchor)
    {
        float across = (int)anchor % 3 / 2f;
        float down = (int)anchor / 3 / 2f;
        float top = box.YMax - (box.Height - Height) * down;
        float firstBaseline = top - (style.Font.LineHeight / 2 + style.Font.BaselineDrop) * Em;
        foreach (ref var placed in CollectionsMarshal.AsSpan(glyphs))
        {
            // Lines that are read from the right begin under one another, though the whole text may stand at the left.
            float indent = style.RightToLeft ? Width - lineWidths[placed.Line] : 0;
            float left = across == 0 ? box.X + indent : box.X + (box.Width - lineWidths[placed.Line]) * across;
            placed = placed with { Position = placed.Position + new Vector2(left, firstBaseline) };
        }
    }
}
