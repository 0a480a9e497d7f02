using System.Globalization;
using System.Text;

namespace Velmora.Base;

/// <summary>Shapes the runs that a glyph table lacks.</summary>
public interface IDevaShaper
{
    string FontId { get; }

    DevaGlyph[]? Shape(string run);
}

/// <summary>Rewrites the Devanagari of a text as its glyphs: U+E000 + glyph id, moved into place by space and offset tags.</summary>
public sealed class DevaText
{
    const char FirstGlyph = '\uE000';

    /// <summary>A shift of fewer em than this gets no tag of its own.</summary>
    const float LeastShift = 0.002f;

    readonly int upem;
    readonly IDevaShaper? live;
    readonly HashSet<string> missed = [];

    public DevaText(DevaTable table, int upem, IDevaShaper? live = null)
    {
        ArgumentNullException.ThrowIfNull(table);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(upem);
        Table = table;
        this.upem = upem;
        this.live = live?.FontId == table.FontId ? live : null;
    }

    /// <summary>Raised once for each run that can't be shaped for want of a table entry and a live shaper.</summary>
    public event Action<string>? Missed;

    public DevaTable Table { get; }

    /// <summary>The em scale at which the renderer draws the face.</summary>
    public float Scale { get; set; } = 1;

    public string Shape(string text, bool tags) => Shape(text, tags, Scale);

    public string Shape(string text, bool tags, float scale)
    {
        if (!DevaRuns.Has(text))
            return text;

        var shaped = new StringBuilder(text.Length * 2 + 16);
        int copied = 0;
        foreach (var (start, length) in DevaRuns.Of(text))
        {
            if (GlyphsOf(text.Substring(start, length)) is not { } glyphs)
                continue;
            shaped.Append(text, copied, start - copied);
            if (tags)
                WritePlaced(shaped, glyphs, scale);
            else
                WriteBare(shaped, glyphs);
            copied = start + length;
        }
        return shaped.Append(text, copied, text.Length - copied).ToString();
    }

    public DevaGlyph[]? GlyphsOf(string run)
    {
        if (Table.TryGet(run) is { } known)
            return known;
        if (live == null)
        {
            if (missed.Add(run))
                Missed?.Invoke(run);
            return null;
        }

        var glyphs = live.Shape(run);
        if (glyphs is { Length: > 0 })
            Table.Set(run, glyphs);
        return glyphs;
    }

    static void WriteBare(StringBuilder shaped, DevaGlyph[] glyphs)
    {
        foreach (var glyph in glyphs)
            shaped.Append(Character(glyph));
    }

    void WritePlaced(StringBuilder shaped, DevaGlyph[] glyphs, float scale)
    {
        float carry = 0;
        foreach (var glyph in glyphs)
        {
            carry = WriteSpace(shaped, carry + scale * glyph.dx / upem);
            float rise = scale * glyph.dy / upem;
            if (MathF.Abs(rise) >= LeastShift)
                shaped.Append(CultureInfo.InvariantCulture, $"<voffset={rise:0.###}em>{Character(glyph)}</voffset>");
            else
                shaped.Append(Character(glyph));
            carry += scale * (glyph.advance - glyph.dx) / upem;
        }
        WriteSpace(shaped, carry);
    }

    /// <summary>Gives what is left pending.</summary>
    static float WriteSpace(StringBuilder shaped, float em)
    {
        if (MathF.Abs(em) < LeastShift)
            return em;
        shaped.Append(CultureInfo.InvariantCulture, $"<space={em:0.###}em>");
        return 0;
    }

    static char Character(DevaGlyph glyph) => (char)(FirstGlyph + glyph.id);
}
