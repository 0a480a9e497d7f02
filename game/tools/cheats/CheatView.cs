namespace Velmora.Tools;

/// <summary>The developer's view switches. Nothing sets them yet; each counts only while the cheats are on.</summary>
public static class CheatView
{
    public static bool UiHidden => false;

    public static bool FramesRest => false;
}
