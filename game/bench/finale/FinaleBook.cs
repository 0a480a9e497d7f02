using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The hand-written files of the finale, each an object by device key. One that is missing or unreadable is empty.</summary>
public static class FinaleBook
{
    static readonly Dictionary<string, JObject> read = [];

    static FinaleBook() => App.Stopped += read.Clear;

    public static JObject? FinaleRecipe(string? key) => Entry("finale", key);

    public static JObject? ReviveEntry(string? key) => Entry("revive", key);

    public static JArray ScreenItems(string key) => (File("Screens/screens", "screens")[key] as JObject)?["items"] as JArray ?? [];

    /// <summary>What a downloaded level brings wins.</summary>
    static JObject? Entry(string name, string? key) =>
        key == null ? null : LevelPacks.Extra(key, name) as JObject ?? File($"Finale/{name}", name)[key] as JObject;

    static JObject File(string path, string name)
    {
        if (read.TryGetValue(path, out var known))
            return known;
        try
        {
            return read[path] = UiKit.Json(path) ?? [];
        }
        catch (JsonException fault)
        {
            Log.Warn($"[{name}] {name}.json: {fault.Message}");
            return read[path] = [];
        }
    }
}
