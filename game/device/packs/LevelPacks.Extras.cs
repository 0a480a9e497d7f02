using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// What a pack may add to a model's look: its paint plan, materials, alpha maps, finale and revival.
public static partial class LevelPacks
{
    const string ExtraExt = ".extra.json";

    /// <summary>The models of levels up to this one have all that in the game itself.</summary>
    const int AppData = 150;

    static (string Path, DateTime Time, JObject? Rows) extras;

    public static JToken? Extra(string? model, string field)
    {
        if (string.IsNullOrEmpty(model) || Current?.levels!.Exists(entry => entry.model == model && entry.n > AppData) != true)
            return null;
        return ModelPath(model, ExtraExt) is { } path ? ExtraIn(path, field) : null;
    }

    public static JToken? ExtraIn(string path, string field)
    {
        var time = File.GetLastWriteTimeUtc(path);
        if (extras.Path != path || extras.Time != time)
            extras = (path, time, ReadExtras(path));
        return extras.Rows?[field];
    }

    static JObject? ReadExtras(string path)
    {
        try
        {
            return JObject.Parse(File.ReadAllText(path));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warn($"[levels] {path}: {fault.Message}");
            return null;
        }
    }
}
