namespace Velmora.Bench;

/// <summary>Reads the icon names of tools that wear a skin: "skin:id" or "skin:id:tool".</summary>
static class SkinIcons
{
    public static bool IsSkin(string icon) => icon.StartsWith("skin:", StringComparison.Ordinal);

    /// <summary>The tool under the skin; any other name stays as it is.</summary>
    public static string ToolOf(string icon) => IsSkin(icon) ? icon.Split(':').ElementAtOrDefault(2) ?? "brush" : icon;

    public static Sprite? Of(string icon) => IsSkin(icon) ? ToolSkinArt.Load(icon.Split(':')[1])?.icon : null;
}
