using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>A level as it is shipped or downloaded: a JSON envelope round its packed recipe, with a hash that shows damage.</summary>
public static class LevelTxt
{
    public const string Format = "velmora.level/1";
    public const string Ext = ".txt";

    public const int MostBytes = 8 << 20;

    public sealed class Header
    {
        public string format = Format;
        public string? key;

        /// <summary>The hash of the recipe as its author wrote it.</summary>
        public string? src;

        /// <summary>The hash of the recipe as the level holds it.</summary>
        public string? hash;

        public int ver = 1;
    }

    /// <exception cref="JsonException">The recipe is no JSON object.</exception>
    public static string Encode(string recipeJson, string? src = null)
    {
        var recipe = ParseVerbatim(recipeJson);
        recipe.Remove("$schema");
        string lean = Lean(recipe).ToString(Formatting.None);
        return new JObject
        {
            ["format"] = Format,
            ["key"] = (string?)recipe["key"],
            ["ver"] = (int?)recipe["version"] ?? 1,
            ["src"] = src ?? RecipeStore.TextHash(recipeJson),
            ["hash"] = Hash16(lean),
            ["data"] = Convert.ToBase64String(Packing.Gzip(Encoding.UTF8.GetBytes(lean), CompressionLevel.SmallestSize)),
        }.ToString(Formatting.None);
    }

    /// <summary>Null, in silence, for anything but a level text.</summary>
    public static Header? ReadHeader(string? text)
    {
        try
        {
            return HeaderOf(ParseVerbatim(text));
        }
        catch (Exception)
        {
            return null;
        }
    }

    public static Header? HeaderOf(JObject envelope) => (string?)envelope["format"] != Format ? null : new Header
    {
        key = (string?)envelope["key"],
        src = (string?)envelope["src"],
        hash = (string?)envelope["hash"],
        ver = (int?)envelope["ver"] ?? 1,
    };

    /// <summary>The recipe's text; null when the level is damaged or of another format.</summary>
    public static string? Decode(string? text, out Header? h)
    {
        h = null;
        try
        {
            var envelope = ParseVerbatim(text);
            h = HeaderOf(envelope);
            if (h == null)
                return null;
            byte[] packed = Convert.FromBase64String((string?)envelope["data"] ?? "");
            string recipe = Packing.Text(Packing.Gunzip(packed, MostBytes));
            if (string.IsNullOrEmpty(h.hash) || Hash16(recipe) == h.hash)
                return recipe;
            Log.Warn($"[Studio] level {h.key}: its .txt is damaged (the hash does not match)");
        }
        catch (Exception fault)
        {
            Log.Warn($"[Studio] level {h?.key ?? "?"}: its .txt is unreadable: {fault.Message}");
        }
        return null;
    }

    /// <summary>A copy without null members and with fractions rounded to four places.</summary>
    public static JToken Lean(JToken token) => token switch
    {
        JObject members => new JObject(members.Properties()
            .Where(member => member.Value.Type != JTokenType.Null)
            .Select(member => new JProperty(member.Name, Lean(member.Value)))),
        JArray items => new JArray(items.Select(Lean)),
        { Type: JTokenType.Float } => LeanNumber((double)token),
        _ => token.DeepClone(),
    };

    public static string Hash16(string s) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(s)))[..16];

    static JValue LeanNumber(double number)
    {
        if (!double.IsFinite(number) || Math.Abs(number) >= 1e15)
            return new JValue(number);
        double rounded = Math.Round(number * 1e4) / 1e4;
        return double.IsInteger(rounded) ? new JValue((long)rounded) : new JValue(rounded);
    }

    /// <summary>A reader would otherwise rewrite a text that happens to look like a date.</summary>
    internal static JsonSerializerSettings Verbatim { get; } = new() { DateParseHandling = DateParseHandling.None };

    static JObject ParseVerbatim(string? text) =>
        JsonConvert.DeserializeObject<JToken>((text ?? "").TrimStart('\uFEFF'), Verbatim) as JObject
        ?? throw new JsonReaderException("not a JSON object");
}
