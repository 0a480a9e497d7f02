namespace Velmora.Base;

/// <summary>Devanagari runs with the glyphs that one particular face draws for them.</summary>
public sealed class DevaTable(string? fontId)
{
    public const string FontKey = "#font";

    readonly Dictionary<string, DevaGlyph[]> runs = [];

    public string FontId { get; } = fontId ?? "";

    public int Count => runs.Count;

    /// <summary>From pairs of run and glyph code; what holds no Devanagari or can't be read is left out.</summary>
    public static DevaTable FromCodes(string? fontId, IEnumerable<KeyValuePair<string, string>> pairs)
    {
        var table = new DevaTable(fontId);
        foreach (var (run, code) in pairs)
        {
            if (DevaRuns.Has(run))
                table.Set(run, DevaGlyph.Parse(code));
        }
        return table;
    }

    /// <summary>From a first line "#font ID" and then a run, a tab and its code on each line. Null without that first line.</summary>
    public static DevaTable? FromText(string? text)
    {
        const string Heading = FontKey + " ";
        string[] lines = (text ?? "").TrimStart('\uFEFF').Replace("\r", "").Split('\n');
        if (!lines[0].StartsWith(Heading, StringComparison.Ordinal))
            return null;
        var pairs = lines.Skip(1).Select(line => line.Split('\t', 2)).Where(cells => cells.Length == 2);
        return FromCodes(lines[0][Heading.Length..], pairs.Select(cells => KeyValuePair.Create(cells[0], cells[1])));
    }

    public DevaGlyph[]? TryGet(string run) => runs.GetValueOrDefault(run);

    public void Set(string? run, DevaGlyph[]? glyphs)
    {
        if (!string.IsNullOrEmpty(run) && glyphs != null)
            runs[run] = glyphs;
    }

    /// <summary>Takes over the other table's runs. False, and nothing taken, when it was made for another face.</summary>
    public bool Merge(DevaTable? other)
    {
        if (other == null || other == this)
            return true;
        if (other.FontId != FontId)
            return false;
        foreach (var (run, glyphs) in other.runs)
            runs[run] = glyphs;
        return true;
    }
}
