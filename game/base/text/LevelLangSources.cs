namespace Velmora.Base;

/// <summary>Where the language tables of devices come from.</summary>
public static class LevelLangSources
{
    /// <summary>The table's file in the pack that brought a device.</summary>
    public static Func<string, string?> PackFile = _ => null;

    public static void Ensure()
    {
        if (LevelLang.Sources.Count > 0)
            return;
        LevelLang.Forget();
        LevelLang.Sources.AddRange([Zip, App]);
    }

    /// <summary>The table of the level pack that brought the device.</summary>
    public static string? Zip(string device) => PackFile(device) is { } file ? File.ReadAllText(file) : null;

    /// <summary>The table that ships with the game.</summary>
    public static string? App(string device) => Resources.Text($"Lang/{device}.json");
}
