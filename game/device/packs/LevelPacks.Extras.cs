using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// What a pack may add to a model's look: its paint plan, materials, alpha maps, finale and revival.
public static partial class LevelPacks
{
    const string ExtraExt = ".extra.json";

    static (string Path, DateTime Time, JObject? Rows) extras;

    /// <summary>Nothing for the models of the game's own levels, which have all that in the game itself.</summary>
    public static JToken? Extra(string? model, string field)
    {
        if (string.IsNullOrEmpty(model) || Current?.levels!.Exists(entry => entry.model == model && entry.n > GameLevels.OwnCount) != true)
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
