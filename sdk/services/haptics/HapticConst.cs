namespace Tarvik.Services;

/// <summary>The haptic module's names on the event bus.</summary>
public static class HapticConst
{
    public const string EVENT_PLAY_DEFAULT = "tarvik.modules.haptic.event_play";
    public const string EVENT_PLAY_PRESET = "tarvik.modules.haptic.event_play_preset";
    public const string EVENT_GET_STATE = "tarvik.modules.haptic.event_get_state";
    public const string UI_SETTINGS_EVENT_GET = "tarvik.modules.ui.settings_get_media";
    public const string UI_SETTINGS_EVENT_SAVE = "tarvik.modules.ui.settings_media_save";

    /// <summary>The preset's number in <see cref="Vibrator"/>.</summary>
    public static int Convert(HapticPatternType type) => (int)type;
}
