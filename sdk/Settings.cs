using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvik;

/// <summary>
/// What a deployment may set: content/settings/NAME.json, with the values that the file of "-settings FILE" has under NAME laid over it.
/// Any thread may read.
/// </summary>
public static class Settings
{
    public const string Switch = "-settings";

    static readonly JsonMergeSettings Over = new() { MergeArrayHandling = MergeArrayHandling.Replace };
    static readonly LazyVal<JObject> laid = new(ReadLaid);

    static Settings()
    {
        App.Stopped += laid.Reset;
        // A late worker of the run before may have read them since, while no file was named.
        App.Starting += laid.Reset;
    }

    /// <summary>None when neither has it.</summary>
    public static JObject? Read(string name)
    {
        var shipped = Resources.Text($"settings/{name}.json") is { } text ? JObject.Parse(text) : null;
        if (laid.Value[name] is not JObject over)
            return shipped;
        var both = shipped ?? [];
        both.Merge(over, Over);
        return both;
    }

    public static T? Read<T>(string name) where T : class => Read(name)?.ToObject<T>(JsonSerializer.Create(JsonExtensions.NormSettings));

    static JObject ReadLaid()
    {
        // In this order, since a late worker may ask just as a run ends.
        string? file = Switches.Value(Switch);
        if (file == null && !Switches.Has(Switch))
            return [];
        try
        {
            return JObject.Parse(File.ReadAllText(file ?? ""));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ArgumentException or JsonException)
        {
            // Only the kind of fault: a parser's message quotes the file, which may hold keys.
            Log.Error($"[settings] '{file}' can't be read ({fault.GetType().Name}): the shipped settings hold");
            return [];
        }
    }
}
