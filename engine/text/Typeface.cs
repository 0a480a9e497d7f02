using System.Collections.Concurrent;
using System.Security.Cryptography;
using SkiaSharp;
using HB = HarfBuzzSharp;

namespace Engine;

/// <summary>One face of one font file: its glyphs, their outlines and its shaping rules. Open for the whole run; safe on any thread.</summary>
public sealed class Typeface
{
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<(string Path, int Index), Typeface?> opened = new();

    [ThreadStatic] static HB.Buffer? buffer;

    /// <summary>The file, mapped into memory once for the shaper and the painter.</summary>
    readonly SKData file;
    readonly HB.Font shaper;
    readonly SKFont outlines;
    readonly ConcurrentDictionary<int, Glyph> glyphs = new();

    Typeface(SKData file, int index, SKTypeface face)
    {
        this.file = file;
        Name = face.FamilyName;
        Weight = face.FontWeight;
        UnitsPerEm = face.UnitsPerEm;
        GlyphCount = face.GlyphCount;
        outlines = new SKFont(face, UnitsPerEm) { Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true };
        shaper = new HB.Font(new HB.Face(new HB.Blob(file.Data, (int)file.Size, HB.MemoryMode.ReadOnly), index));
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
    }

    public string Name { get; }
    public int Weight { get; }
    public int UnitsPerEm { get; }
    public int GlyphCount { get; }

    /// <summary>Sixteen hex digits that change with the file: glyph numbers mean something only for one id.</summary>
    public string Id => field ??= Convert.ToHexStringLower(SHA256.HashData(file.Span), 0, 8);

    /// <summary>The face in a file, or null (and one warning) when it cannot be read.</summary>
    public static Typeface? Open(string path, int index = 0) => opened.GetOrAdd((path, index), static key =>
    {
        if (SKData.Create(key.Path) is { } file && SKTypeface.FromData(file, key.Index) is { GlyphCount: > 0, UnitsPerEm: > 0 } face)
            return new Typeface(file, key.Index, face);
        Log.Warn($"[text] {key.Path} is no readable font");
        return null;
    });

    public bool Has(int codePoint) => shaper.TryGetNominalGlyph(codePoint, out _);

    /// <summary>The glyph of a character, or null when the face lacks it.</summary>
    public Glyph? GlyphOf(int codePoint) => shaper.TryGetNominalGlyph(codePoint, out uint id) ? GlyphAt((int)id) : null;

    /// <summary>A glyph by its number in the file.</summary>
    public Glyph GlyphAt(int id) => glyphs.GetOrAdd(id, static (id, face) => face.ReadGlyph(id), this);

    /// <summary>Shapes a run of one script. The glyphs come from left to right.</summary>
    public ShapedGlyph[] Shape(ReadOnlySpan<char> run)
    {
        var shaped = new List<ShapedGlyph>();
        Shape(run, 0, run.Length, null, [], shaped);
        return [.. shaped];
    }

    /// <summary>Shapes a part of a text; what stands around it still decides how its first and last letters join.</summary>
    internal void Shape(ReadOnlySpan<char> text, int start, int length, bool? rightToLeft, HB.Feature[] features, List<ShapedGlyph> into)
    {
        buffer ??= new HB.Buffer();
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        if (rightToLeft is { } backwards)
            buffer.Direction = backwards ? HB.Direction.RightToLeft : HB.Direction.LeftToRight;
        shaper.Shape(buffer, features);

        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (int i = 0; i < infos.Length; i++)
        {
            var place = places[i];
            int kerning = place.XAdvance - shaper.GetHorizontalGlyphAdvance(infos[i].Codepoint);
            into.Add(new ShapedGlyph((int)infos[i].Codepoint, (int)infos[i].Cluster, place.XOffset, place.YOffset, place.XAdvance, kerning));
        }
    }

    /// <summary>A glyph's outline in font units, y down.</summary>
    internal SKPath Outline(int id)
    {
        lock (outlines)
            return outlines.GetGlyphPath((ushort)id) ?? new SKPath();
    }

    Glyph ReadGlyph(int id)
    {
        using var outline = Outline(id);
        var ink = outline.IsEmpty ? SKRect.Empty : outline.TightBounds;
        float em = UnitsPerEm;
        var box = new Rect(ink.Left / em, -ink.Bottom / em, ink.Width / em, ink.Height / em);
        return new Glyph(this, id, shaper.GetHorizontalGlyphAdvance((uint)id) / em, box);
    }
}

/// <summary>A glyph as the shaper placed it, in font units with y up.</summary>
/// <param name="Cluster">The index of the first character that it stands for.</param>
/// <param name="Kerning">How much <paramref name="Advance"/> differs from the glyph's own width.</param>
public readonly record struct ShapedGlyph(int Id, int Cluster, int OffsetX, int OffsetY, int Advance, int Kerning);
