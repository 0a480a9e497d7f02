/*
 * Keeps one JSON table per device, nested as language, English text, translation, in step with the
 * texts handed in. Update rewrites the tables and Faults only reads them; both take the names from
 * Devices and the contents from Load, so Faults after Update judges what Update wrote. An empty
 * string marks a place still to be filled, and TextOf reads it as no translation, so it goes on
 * counting as missing.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Velmora.Base;

namespace TermCheck;

/// <summary>The language tables of devices, DEVICE.json in one folder, held against the texts that the devices carry.</summary>
public sealed class DeviceTables(string folder, IReadOnlyDictionary<string, List<string>> texts, IEnumerable<string> languages)
{
    /// <summary>Vietnamese and English stand in the devices' own records.</summary>
    readonly string[] languages = [.. languages.Except(["en", "vi"]).Order(StringComparer.Ordinal)];

    public static string Shipped => Path.Join(Engine.Resources.ContentFolder, "Lang");

    /// <summary>
    /// Leaves an empty place in every table for each text that has no translation, or fills it with the one that another device
    /// has for the same words. With <paramref name="prune"/> it drops what no device says any more.
    /// </summary>
    public void Update(bool prune)
    {
        Directory.CreateDirectory(folder);
        var tables = Devices().ToDictionary(device => device, Load);
        // Gathered from all tables before one is rewritten or deleted, so a device that is about
        // to go can still lend its translations. Where two devices differ on the same words, the
        // first one met wins; without DistinctBy the second would make ToDictionary throw.
        var known = languages.ToDictionary(language => language, language => tables.Values
            .SelectMany(table => In(table, language).Properties().Where(entry => TextOf(entry) != null))
            .DistinctBy(entry => entry.Name).ToDictionary(entry => entry.Name, TextOf));

        foreach (var (device, table) in tables)
        {
            if (prune && !texts.ContainsKey(device))
            {
                File.Delete(FileOf(device));
                continue;
            }
            var wanted = texts.GetValueOrDefault(device) ?? [];
            foreach (string language in languages)
            {
                JObject old = In(table, language), entries = [];
                foreach (string text in wanted)
                    entries[text] = TextOf(old.Property(text)) ?? known[language].GetValueOrDefault(text) ?? "";
                // Pruning is just not copying these. Otherwise they keep their raw value, even an
                // empty one.
                foreach (var stray in old.Properties().Where(entry => !prune && !wanted.Contains(entry.Name)))
                    entries[stray.Name] = stray.Value;
                table[language] = entries;
            }
            File.WriteAllText(FileOf(device), new JObject(table.Properties().OrderBy(entry => entry.Name, StringComparer.Ordinal)) + "\n");
        }
    }

    public List<string> Faults()
    {
        var faults = new List<string>();
        foreach (string device in Devices())
        {
            var (table, wanted) = (Load(device), texts.GetValueOrDefault(device) ?? []);
            foreach (string language in languages)
            {
                var entries = In(table, language);
                faults.AddRange(wanted.Select(text => Fault(text, TextOf(entries.Property(text)))).OfType<string>()
                    .Concat(entries.Properties().Where(entry => !wanted.Contains(entry.Name)).Select(entry => $"unused {entry.Name}"))
                    .Select(fault => $"{language}, {device}: {fault}"));
            }
        }
        return faults;
    }

    /// <summary>
    /// Compares sets, so order and repeats don't matter: "{[p0]} of {[p1]}" may become "{[p1]}:
    /// {[p0]}", but not lose either.
    /// </summary>
    static string? Fault(string english, string? translation) =>
        translation == null ? $"missing {english}"
        : !Tables.Marks(translation).SetEquals(Tables.Marks(english)) ? $"other placeholders than in {english}"
        : null;

    static string? TextOf(JProperty? entry) => entry?.Value is JValue { Value: string { Length: > 0 } text } ? text : null;

    static JObject In(JObject table, string language) => table[language] as JObject ?? [];

    IEnumerable<string> Devices()
    {
        // Without the folder there are simply no files, so Faults can run before Update has
        // created it.
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json").Select(Path.GetFileNameWithoutExtension) : [];
        return texts.Keys.Union(files.OfType<string>()).Order(StringComparer.Ordinal);
    }

    JObject Load(string device)
    {
        string file = FileOf(device);
        if (!File.Exists(file))
            return [];
        // Update loads every table before it writes one, so a broken file stops it while the
        // device tables are still untouched.
        return LangPack.Unpack(File.ReadAllText(file)) is { } text && LangPack.Read(text) is JObject table
            ? table
            : throw new JsonException($"{file} is no language table.");
    }

    string FileOf(string device) => Path.Join(folder, device + ".json");
}
