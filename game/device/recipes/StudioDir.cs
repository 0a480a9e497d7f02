namespace Velmora.Device;

/// <summary>Where edited recipes are kept.</summary>
public static class StudioDir
{
    const string ToolFolder = "Velmora Level Studio";

    static string? data;

    static StudioDir() => App.Stopped += () => data = null;

    public static string Data => data ?? Files.DataFolder;

    public static string Root => Path.Combine(Data, "Studio");

    /// <summary>The data folder of the level-editing tool, beside the game's.</summary>
    public static string LevelStudioData
    {
        get
        {
            string own = Path.TrimEndingDirectorySeparator(Files.DataFolder);
            return Path.GetFileName(own) == ToolFolder ? own : Path.Combine(Path.GetDirectoryName(own) ?? own, ToolFolder);
        }
    }

    public static string Of(params string[] parts) => Path.Combine([Root, .. parts]);

    /// <summary>From now on the game shares the editing tool's recipes.</summary>
    public static void UseLevelStudio() => data = LevelStudioData;
}
