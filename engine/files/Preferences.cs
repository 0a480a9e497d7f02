using System.Text.Json.Nodes;

namespace Engine;

/// <summary>Small values by key, in one file of the data folder. They reach the disk with <see cref="Flush"/>, and when the game quits.</summary>
public static class Preferences
{
    const string DamagedKey = "preferences.damaged";

    static readonly Lock gate = new();
    static JsonObject? values;
    static bool changed;

    static string FilePath => Files.InData("preferences.json");
    static JsonObject Values => values ??= Load();

    /// <summary>Values were lost, so what is here is older or new. The mark is stored with them and stays until it is cleared.</summary>
    public static bool Damaged
    {
        get => GetInt(DamagedKey) == 1;
        set => Set(DamagedKey, value ? 1 : 0);
    }

    public static bool Has(string key)
    {
        lock (gate)
            return Values.ContainsKey(key);
    }

    // A value of another kind reads as missing.
    public static int GetInt(string key, int otherwise = 0) => Get(key, otherwise);
    public static float GetFloat(string key, float otherwise = 0) => Get(key, otherwise);
    public static string GetText(string key, string otherwise = "") => Get(key, otherwise);

    public static void Set(string key, int value) => Put(key, JsonValue.Create(value));
    public static void Set(string key, string value) => Put(key, JsonValue.Create(value));

    public static void Set(string key, float value)
    {
        if (!float.IsFinite(value))
            throw new ArgumentOutOfRangeException(nameof(value), value, "It could not be written, nor anything beside it.");
        Put(key, JsonValue.Create(value));
    }

    public static void Delete(string key)
    {
        lock (gate)
        {
            if (Values.Remove(key))
                changed = true;
        }
    }

    /// <summary>True once everything is on the disk. What the disk refuses is written when it can be (<see cref="Saving"/>).</summary>
    public static bool Flush() => Saving.Try("the preferences", Store);

    /// <summary>Forgets what is in memory, unflushed changes too, as a kill would.</summary>
    public static void Reload()
    {
        lock (gate)
            (values, changed) = (null, false);
    }

    static void Store()
    {
        lock (gate)
        {
            if (!changed)
                return;
            if (Values.Count == 0)
                Files.Delete(FilePath);
            else
                Files.Write(FilePath, Values.ToJsonString(), keepCopy: true);
            changed = false;
        }
    }

    static JsonObject Load()
    {
        var stored = Files.Read(FilePath, Parse, out bool damaged) ?? [];
        if (damaged)
            stored[DamagedKey] = 1;
        // Once nothing is left in the file's place, the next launch would take the loss for a first start.
        changed = damaged && !File.Exists(FilePath);
        return stored;
    }

    /// <summary>A file without a value is never written, so it is damaged.</summary>
    static JsonObject? Parse(byte[] bytes) =>
        JsonNode.Parse(bytes, documentOptions: new() { AllowDuplicateProperties = false }) is JsonObject { Count: > 0 } found ? found : null;

    static T Get<T>(string key, T otherwise)
    {
        lock (gate)
            return Values[key] is JsonValue stored && stored.TryGetValue(out T? value) ? value : otherwise;
    }

    static void Put(string key, JsonNode value)
    {
        lock (gate)
        {
            if (JsonNode.DeepEquals(Values[key], value))
                return;
            Values[key] = value;
            changed = true;
        }
    }
}
