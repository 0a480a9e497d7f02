using System.Globalization;

namespace Velmora.Base;

/// <summary>One glyph of a shaped run: its id in the face, its offsets and its advance in font units.</summary>
public readonly record struct DevaGlyph(int id, int dx = 0, int dy = 0, int advance = 0)
{
    /// <summary>Glyphs travel as private-use characters, of which there are 6,400.</summary>
    public const int LastId = 6399;

    /// <summary>Reads a code such as "1f4 a:12:-3": hexadecimal ids, each with up to three decimal fields. Null if any is bad.</summary>
    public static DevaGlyph[]? Parse(string? code)
    {
        if (string.IsNullOrWhiteSpace(code))
            return null;
        string[] words = code.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var glyphs = new DevaGlyph[words.Length];
        for (int i = 0; i < words.Length; i++)
        {
            if (ParseOne(words[i]) is not { } glyph)
                return null;
            glyphs[i] = glyph;
        }
        return glyphs;
    }

    public static string Code(IEnumerable<DevaGlyph> glyphs) => string.Join(' ', glyphs);

    public override string ToString()
    {
        int[] fields = [dx, dy, advance];
        var written = fields.Take(Array.FindLastIndex(fields, field => field != 0) + 1);
        return id.ToString("x") + string.Concat(written.Select(field => ":" + field.ToString(CultureInfo.InvariantCulture)));
    }

    public override int GetHashCode() => unchecked(((id * 397 ^ dx) * 397 ^ dy) * 397 ^ advance);

    static DevaGlyph? ParseOne(string word)
    {
        string[] fields = word.Split(':');
        if (fields.Length > 4 || !uint.TryParse(fields[0], NumberStyles.AllowHexSpecifier, null, out uint id) || id > LastId)
            return null;
        Span<int> numbers = stackalloc int[3];
        for (int i = 1; i < fields.Length; i++)
        {
            if (!int.TryParse(fields[i], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out numbers[i - 1]))
                return null;
        }
        return new DevaGlyph((int)id, numbers[0], numbers[1], numbers[2]);
    }
}
