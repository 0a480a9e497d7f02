using System.Globalization;
using HB = HarfBuzzSharp;

namespace Engine;

/// <summary>A shaped glyph before it has a line: measures in the text's units. A gap has no glyph.</summary>
/// <param name="Cluster">The first letter of the paragraph that it stands for; a line never ends inside a cluster.</param>
internal readonly record struct Piece(Glyph? Glyph, int Cluster, Vector2 Offset, float Advance);

/// <summary>Cuts a paragraph into runs of one face, script and direction, and shapes each.</summary>
internal sealed class RunShaper
{
    static readonly HB.Feature[] noLigatures = [HB.Feature.Parse("-liga"), HB.Feature.Parse("-clig")];

    readonly List<ShapedGlyph> shaped = [];
    char[] text = new char[64];

    /// <summary>Appends the paragraph's pieces in reading order.</summary>
    public void Shape(ReadOnlySpan<Letter> letters, in TextStyle style, List<Piece> into)
    {
        if (text.Length < letters.Length)
            text = new char[letters.Length * 2];
        for (int i = 0; i < letters.Length; i++)
            text[i] = letters[i].Value;

        for (int start = 0; start < letters.Length;)
        {
            int codePoint = CodePointAt(letters, start, out int length);
            var glyph = codePoint == Letter.Gap ? null : style.Font.Glyph(codePoint, letters[start].WeightIn(style));
            if (glyph == null || StandsAlone(codePoint, glyph.Face))
            {
                // A character that no font has takes no room.
                into.Add(new Piece(glyph, start, default, (glyph?.Advance ?? letters[start].GapWidth) * style.Em));
                start += length;
                continue;
            }
            int end = EndOfRun(letters, start, glyph.Face, style, out var script);
            ShapeRun(letters, start, end, glyph.Face, script, style, into);
            start = end;
        }
    }

    static int EndOfRun(ReadOnlySpan<Letter> letters, int start, Typeface face, in TextStyle style, out HB.Script script)
    {
        script = HB.Script.Common;
        for (int i = start, length; i < letters.Length; i += length)
        {
            int codePoint = CodePointAt(letters, i, out length);
            bool sameFace = !StandsAlone(codePoint, face) && style.Font.Glyph(codePoint, letters[i].WeightIn(style))?.Face == face;
            if (letters[i].Level != letters[start].Level || !(sameFace || ClingsTo(face, codePoint)))
                return i;

            var own = HB.UnicodeFunctions.Default.GetScript(codePoint);
            if (own == HB.Script.Common || own == HB.Script.Inherited)
                continue;
            if (script != HB.Script.Common && own != script)
                return i;
            script = own;
        }
        return letters.Length;
    }

    /// <summary>Gaps, glyph codes and stand-ins are nothing that the shaper could look up.</summary>
    static bool StandsAlone(int codePoint, Typeface face) => codePoint == Letter.Gap || Font.IsGlyphCode(codePoint) || !face.Has(codePoint);

    /// <summary>Accents and joiners stay with the face of their letter.</summary>
    static bool ClingsTo(Typeface face, int codePoint) => CharUnicodeInfo.GetUnicodeCategory(codePoint) switch
    {
        UnicodeCategory.Format => true,
        UnicodeCategory.NonSpacingMark => face.Has(codePoint) || codePoint is >= 0xFE00 and <= 0xFE0F,
        _ => false,
    };

    void ShapeRun(ReadOnlySpan<Letter> letters, int start, int end, Typeface face, HB.Script script, in TextStyle style, List<Piece> into)
    {
        bool rightToLeft = letters[start].Level % 2 == 1;
        bool joins = script == HB.Script.Arabic || script == HB.Script.Devanagari;
        float spacing = joins ? 0 : style.LetterSpacing * style.Size / 100;
        shaped.Clear();
        face.Shape(text.AsSpan(0, letters.Length), start, end - start, rightToLeft, spacing == 0 ? [] : noLigatures, shaped);
        if (rightToLeft)
            shaped.Reverse();

        float unit = style.Em / face.UnitsPerEm;
        for (int i = 0; i < shaped.Count; i++)
        {
            var glyph = shaped[i];
            bool endsCluster = i + 1 == shaped.Count || shaped[i + 1].Cluster != glyph.Cluster;
            float advance = glyph.Advance * unit + (endsCluster && text[glyph.Cluster] != '\u200B' ? spacing : 0);
            if (text[glyph.Cluster] == ' ')
                advance += style.WordSpacing * style.Size / 100;
            into.Add(new Piece(face.GlyphAt(glyph.Id), glyph.Cluster, new Vector2(glyph.OffsetX, glyph.OffsetY) * unit, advance));
        }
    }

    static int CodePointAt(ReadOnlySpan<Letter> letters, int i, out int length)
    {
        bool pair = i + 1 < letters.Length && char.IsSurrogatePair(letters[i].Value, letters[i + 1].Value);
        length = pair ? 2 : 1;
        return pair ? char.ConvertToUtf32(letters[i].Value, letters[i + 1].Value) : letters[i].Value;
    }
}
