namespace Velmora.Flow;

/// <summary>The pictures of a cleaning tool's skin. None is shipped yet.</summary>
public sealed class ToolSkinArt
{
    public Sprite? icon;

    public static ToolSkinArt? Load(string id) => Resources.Load<ToolSkinArt>("ToolSkins/" + id);
}
