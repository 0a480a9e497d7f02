using Tarvik.Services;

namespace Velmora.Tools;

/// <summary>
/// Tidies the screen for a picture that the game server asks for: it shows the game as a player sees it, without a developer's overlays,
/// backdrop or graphics settings. The two calls come in pairs; a second one of a kind is ignored.
/// </summary>
public static class CmsShot
{
    static bool on, solid, hideUi;
    static Action? tuned;

    static CmsShot() => App.Stopped += () => (on, tuned) = (false, null);

    /// <summary>The start-up step.</summary>
    public static void Hook() => (PhoneUtil.BeforeCapture, PhoneUtil.AfterCapture) = (Begin, End);

    public static void Begin()
    {
        if (on)
            return;
        (on, solid, hideUi) = (true, CheatView.Solid, CheatView.HideUi);
        (CheatView.Shooting, CheatView.Solid, CheatView.HideUi) = (true, false, false);
        CheatBackdrop.Tick();
        if (GfxTune.Tier == null && !GfxTune.Tuned)
            return;
        tuned = GfxTune.Remember();
        GfxTune.Clear();
        SettingsPanel.ApplyGraphics();
    }

    public static void End()
    {
        if (!on)
            return;
        (on, CheatView.Shooting, CheatView.Solid, CheatView.HideUi) = (false, false, solid, hideUi);
        CheatBackdrop.Tick();
        if (tuned is not { } restore)
            return;
        tuned = null;
        restore();
        SettingsPanel.ApplyGraphics();
    }
}
