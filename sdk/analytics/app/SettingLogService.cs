namespace Tarvik.Analytics;

/// <summary>The player's switches and language.</summary>
public sealed class ZSettingApi(SettingLogService service)
{
    public void DeclareDefaults(bool sound, bool music, bool haptic) => service.DeclareDefaults(sound, music, haptic);

    /// <summary>Tells the values as they stand, without a change by the player.</summary>
    public void Sync(bool? sound, bool? music, bool? haptic, string? language) => service.Sync(sound, music, haptic, language);

    public void Set(ZSetting setting, bool value, MuteReason? muteReason = null) => service.Set(setting, value, muteReason);

    public void SetLanguage(string? code) => service.SetLanguage(code);
}

public sealed class SettingLogService : MySingleton<SettingLogService>
{
    public SettingState Snapshot => new();

    public void DeclareDefaults(bool sound, bool music, bool haptic) { }

    public void Sync(bool? sound, bool? music, bool? haptic, string? language) { }

    public void Set(ZSetting setting, bool value, MuteReason? muteReason) { }

    public void SetLanguage(string? code) { }
}
