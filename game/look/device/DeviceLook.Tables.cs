using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Look;

// The look tables: the finer shader values and the alpha masks that model files can't hold.
public static partial class DeviceLook
{
    const string MaterialsTable = "Look/materials", AlphaTable = "Look/alphamaps";
    const float MatchLimit = 0.05f, AlphaMatchLimit = 0.06f, Mismatch = 10;

    static readonly string[] NumberMembers = ["r", "m", "cc", "ccr", "bump", "spec", "ior", "iri", "iriIor", "iriMax", "sheenR"];
    static readonly string[] FlagMembers = ["map", "mr", "blend", "wrap"];
    static readonly (string Member, int Length)[] LookArrays = [("c", 4), ("specC", 3), ("sheenC", 3)];
    static readonly (string Member, int Length)[] AlphaArrays = [("c", 3), ("repeat", 2), ("offset", 2)];

    static string? lastDeviceKey;
    static JArray? lastDevice, lastEntries;
    static JObject? matData, alphaData;
    static string alphaKey = "";

    /// <summary>
    /// The sound entries of a device (group "devices") or a prop ("props"); a level pack's own come before the shipped ones.
    /// </summary>
    public static JArray Entries(string group, string key)
    {
        if (group != "devices")
        {
            matData ??= ReadMaterials(group, null) as JObject ?? [];
            return Sound(matData[key], LookArrays, key);
        }
        if (LevelPacks.Extra(key, "materials") is JArray packed)
            return Sound(packed, LookArrays, key);
        if (key == lastDeviceKey && lastDevice != null)
            return lastDevice;
        if (ReadMaterials(group, key) is not JArray shipped)
            return [];
        lastDeviceKey = key;
        return lastDevice = Sound(shipped, LookArrays, key);
    }

    /// <summary>One member of the table, or a whole group, without building the rest.</summary>
    public static JToken? ReadMaterials(string group, string? key) => ReadTable(MaterialsTable, reader =>
        Enter(reader, group) && (key == null || Enter(reader, key)) ? JToken.ReadFrom(reader) : null);

    /// <summary>The entry that was written for a material of this finish, if any.</summary>
    public static JToken? Match(
        Material? src, JArray entries, Colour baseLin, float rough, float metal, float cc, float ccr, bool map, bool mr, bool blend)
    {
        return Best(entries, MatchLimit, entry => 4 * ColourGap(entry, baseLin, 4)
            + MathF.Abs(F(entry, "r", 1) - rough) + MathF.Abs(F(entry, "m", 1) - metal)
            + MathF.Abs(F(entry, "cc", 0) - cc) + MathF.Abs(F(entry, "ccr", 0) - ccr)
            + Differs(entry, "map", map) + Differs(entry, "mr", mr) + Differs(entry, "blend", blend));

        static float Differs(JToken entry, string flag, bool wanted) => ((bool?)entry[flag] == true) == wanted ? 0 : Mismatch;
    }

    /// <summary>Among the alpha masks of the device whose look was applied last.</summary>
    public static JToken? AlphaMapFor(Colour baseLin, float rough, float metal)
    {
        if (alphaKey == "")
            return null;
        alphaData ??= ReadTable(AlphaTable, JToken.ReadFrom) as JObject ?? [];
        var entries = Sound(LevelPacks.Extra(alphaKey, "alphamaps") ?? alphaData[alphaKey], AlphaArrays, alphaKey);
        return Best(entries, AlphaMatchLimit, entry =>
            MathF.Abs(F(entry, "r", 1) - rough) + MathF.Abs(F(entry, "m", 0) - metal) + ColourGap(entry, baseLin, 3));
    }

    public static float F(JToken? t, string k, float d) => t?[k] is { } member ? (float)member : d;

    public static float Get(Material m, PropertyId n, float d) => m.Has(n) ? m.GetFloat(n) : d;

    /// <summary>A colour property in linear light; the default is given back as it is.</summary>
    public static Colour Linear(Material m, PropertyId n, Colour d) =>
        !m.Has(n) ? d : m.Shader.IsHdr(n) ? m.GetColour(n) : m.GetColour(n).Linear;

    static JToken? ReadTable(string path, Func<JsonReader, JToken?> read)
    {
        if (Resources.Text(path) is not { } text)
            return null;
        try
        {
            using var reader = new JsonTextReader(new StringReader(text));
            return reader.Read() ? read(reader) : null;
        }
        catch (JsonException)
        {
            Log.WarnOnce($"[look] {path} is damaged: things keep the finish of their models");
            return null;
        }
    }

    /// <summary>From the start of an object to the start of one member's value.</summary>
    static bool Enter(JsonReader reader, string member)
    {
        if (reader.TokenType != JsonToken.StartObject)
            return false;
        while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
        {
            if ((string?)reader.Value == member)
                return reader.Read();
            reader.Skip();
        }
        return false;
    }

    /// <summary>Without the entries that can't be read, so that nothing after this needs to doubt one.</summary>
    static JArray Sound(JToken? list, (string Member, int Length)[] arrays, string key)
    {
        if (list is not JArray entries)
            return [];
        if (entries.All(IsSound))
            return entries;
        Log.WarnOnce($"[look] the look table of {key} has damaged entries: they are left out");
        return new JArray(entries.Where(IsSound));

        bool IsSound(JToken entry) => entry is JObject
            && NumberMembers.All(member => entry[member] is not { } value || IsNumber(value))
            && FlagMembers.All(member => entry[member]?.Type is null or JTokenType.Null or JTokenType.Boolean)
            && entry["tex"]?.Type is null or JTokenType.Null or JTokenType.String
            && arrays.All(array => entry[array.Member] is not JArray values || (values.Count >= array.Length && values.All(IsNumber)));

        static bool IsNumber(JToken value) => value is JValue { Value: long or double } && Math.Abs((double)value) < 1e6;
    }

    static JToken? Best(JArray entries, float limit, Func<JToken, float> scoreOf)
    {
        JToken? best = null;
        foreach (var entry in entries)
        {
            if (scoreOf(entry) is var score && score < limit)
                (best, limit) = (entry, score);
        }
        return best;
    }

    static float ColourGap(JToken entry, Colour colour, int channels) =>
        entry["c"] is JArray c ? Enumerable.Range(0, channels).Sum(i => MathF.Abs((float)c[i] - colour.Rgba[i])) : 0;

    static void ForgetTables() =>
        (lastDeviceKey, lastDevice, lastEntries, matData, alphaData, alphaKey) = (null, null, null, null, null, "");
}
