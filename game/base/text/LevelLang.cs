using System.Security.Cryptography;
using System.Text;

namespace Velmora.Base;

public enum NameCase { AsIs, FirstLower, Lower }

/// <summary>
/// The texts of devices. Vietnamese and English stand in a device's record; every other language comes from the device's own
/// table, shipped with the game or with a level pack. Whatever is wrong with a table, the record's text stands in.
/// </summary>
public static class LevelLang
{
    /// <summary>Asked in order for a device's table text; the first answer decides.</summary>
    public static readonly List<Func<string, string?>> Sources = [];

    static readonly Dictionary<string, LangTable> tables = [];
    static readonly HashSet<string> warned = [];
    static bool stale = true;

    static LevelLang() => App.Stopped += () =>
    {
        Sources.Clear();
        GlyphsRead = null;
        Forget();
    };

    /// <summary>Listeners are dropped when the run ends.</summary>
    public static event Action<DevaTable>? GlyphsRead;

    /// <summary>Has every table read again. Any thread may call it.</summary>
    public static void Forget() => Volatile.Write(ref stale, true);

    public static LangTable Table(string? device)
    {
        if (Interlocked.Exchange(ref stale, false))
        {
            tables.Clear();
            warned.Clear();
            LevelLangI2.Reset();
        }
        if (string.IsNullOrEmpty(device))
            return LangTable.Empty;
        if (tables.TryGetValue(device, out var cached))
            return cached;

        var table = LangTable.Parse(TableText(device));
        if (table.Glyphs != null)
            GlyphsRead?.Invoke(table.Glyphs);
        return tables[device] = table;
    }

    public static string Term(string device, string? en) =>
        $"Lv/{device}/{Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(en ?? "")), 0, 8)}";

    /// <summary>The translation of a device's English text, or null.</summary>
    public static string? Get(string? device, string? lang, string? en)
    {
        if (string.IsNullOrEmpty(device) || string.IsNullOrEmpty(lang) || string.IsNullOrEmpty(en))
            return null;
        var table = Table(device);
        if (table.Count == 0)
            return null;
        LevelLangI2.Ensure(device, table);
        return Terms.Find(Term(device, en), lang);
    }

    /// <summary>A device's text, ready to be shown.</summary>
    public static string Pick(string lang, string? device, string? vi, string? en)
    {
        if (lang is "vi" or "en")
            return (lang == "vi" ? vi : en) ?? "";
        string key = (string.IsNullOrEmpty(en) ? vi : en) ?? "";
        return Get(device, lang, key) is { } translation ? Rtl(lang, translation) : key;
    }

    public static string PartName(string lang, string? device, string? vi, string? en, NameCase viCase, NameCase enCase) =>
        PartWords(lang, device, vi, en, viCase, enCase).name;

    public static string PartNameShown(string lang, string? device, string? vi, string? en, NameCase viCase, NameCase enCase)
    {
        var (name, translated) = PartWords(lang, device, vi, en, viCase, enCase);
        return translated ? Rtl(lang, name) : name;
    }

    public static string Case(string? text, NameCase rule) => string.IsNullOrEmpty(text) ? "" : rule switch
    {
        NameCase.Lower => text.ToLowerInvariant(),
        NameCase.FirstLower => char.ToLowerInvariant(text[0]) + text[1..],
        _ => text,
    };

    /// <summary>The text in drawing order, if the language is written from the right.</summary>
    public static string Rtl(string lang, string text) => Terms.IsRightToLeft(lang) ? RtlText.Fix(text) : text;

    static (string name, bool translated) PartWords(
        string lang, string? device, string? vi, string? en, NameCase viCase, NameCase enCase)
    {
        if (lang == "vi")
            return (Case(string.IsNullOrEmpty(vi) ? en : vi, viCase), false);

        // A translation keeps its case: German nouns, for one, have their capital anywhere in a sentence.
        if (lang != "en" && Get(device, lang, en) is { } translation)
            return (translation, true);
        return (Case(en, enCase), false);
    }

    static string? TableText(string device)
    {
        foreach (var source in Sources)
        {
            try
            {
                if (source(device) is { } text)
                    return text;
            }
            catch (Exception e)
            {
                if (warned.Add(device))
                    Log.Warn($"[levels] language file of {device}: {e.Message}");
            }
        }
        return null;
    }
}
