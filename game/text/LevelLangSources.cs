namespace Velmora.Text;

/// <summary>Where the language tables of devices come from.</summary>
public static class LevelLangSources
{
    public static void Ensure()
    {
        if (LevelLang.Sources.Count > 0)
            return;
        LevelLang.Forget();
        LevelLang.Sources.Add(App);
    }

    /// <summary>The table that ships with the game.</summary>
    public static string? App(string device) => Resources.Text($"Lang/{device}.json");
}
