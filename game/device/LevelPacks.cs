using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>Levels downloaded after the game was shipped. Nothing downloads any yet, so none is ever installed.</summary>
public static class LevelPacks
{
    static LevelPacks() => App.Stopped += () => Installed = [];

    /// <summary>In the order of their numbers.</summary>
    public static IReadOnlyList<LevelPackEntry> Installed { get; internal set; } = [];

    /// <summary>The player has come to the job of this number, so the packs after it are wanted.</summary>
    public static void Reach(int job) { }

    public static string TextOf(LevelPackEntry entry) => entry.text;

    /// <summary>A member of the extra record that a pack holds for a model.</summary>
    public static JToken? Extra(string? model, string field) => null;

    /// <summary>The file of that model and ending in an installed pack.</summary>
    public static string? ModelPath(string? model, string ext) => null;
}

public sealed record LevelPackEntry(int n, string key, string text);
