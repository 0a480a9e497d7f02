using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Base;

/// <summary>One device's texts in the languages that its record doesn't carry, by language and English text.</summary>
public sealed class LangTable
{
    const string GlyphsKey = "~glyphs";

    public static readonly LangTable Empty = new();

    readonly Dictionary<string, Dictionary<string, string>> byLang = [];

    /// <summary>The shaped runs of the Hindi texts, when the table brings any.</summary>
    public DevaTable? Glyphs { get; private set; }

    /// <summary>The number of entries over all languages.</summary>
    public int Count { get; private set; }

    public IEnumerable<string> Languages => byLang.Keys;

    /// <summary>Reads a table, plain or packed; <see cref="Empty"/> when there is nothing usable in it.</summary>
    public static LangTable Parse(string? text)
    {
        if (ReadObject(LangPack.Unpack(text)) is not { } json)
            return Empty;

        var table = new LangTable();
        foreach (var (name, value) in json)
        {
            if (value is JObject entries)
                table.Add(name, TextsOf(entries));
        }
        return table.Count > 0 ? table : Empty;
    }

    public IEnumerable<KeyValuePair<string, string>> In(string? code) =>
        code != null && byLang.TryGetValue(code, out var texts) ? texts : [];

    void Add(string name, Dictionary<string, string> texts)
    {
        if (name == GlyphsKey)
        {
            var glyphs = DevaTable.FromCodes(texts.GetValueOrDefault(DevaTable.FontKey), texts);
            Glyphs = glyphs.Count > 0 ? glyphs : null;
        }
        else if (texts.Count > 0)
        {
            byLang[name] = texts;
            Count += texts.Count;
        }
    }

    static Dictionary<string, string> TextsOf(JObject entries)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in entries)
        {
            if (value is JValue { Value: string { Length: > 0 } text })
                texts[key] = text;
        }
        return texts;
    }

    static JObject? ReadObject(string? json)
    {
        try
        {
            return string.IsNullOrEmpty(json) ? null : LangPack.Read(json) as JObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
