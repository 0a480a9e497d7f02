using Newtonsoft.Json;

namespace Tarvik.Analytics;

[JsonConverter(typeof(WireText))]
public enum ZSetting
{
    Sound,
    Music,
    Haptic,
    Language,
}

[JsonConverter(typeof(WireText))]
public enum MuteReason
{
    PublicPlace,
    Focus,
    DislikeSound,
    Skip,
}

/// <summary>The player's switches and language as analytics last knew them, and the game's defaults.</summary>
public sealed class SettingState
{
    public bool? defaultSound;
    public bool? defaultMusic;
    public bool? defaultHaptic;
    public bool? sound;
    public bool? music;
    public bool? haptic;
    public string? language;

    [JsonIgnore] public bool? CurrentSound => sound ?? defaultSound;
    [JsonIgnore] public bool? CurrentMusic => music ?? defaultMusic;
    [JsonIgnore] public bool? CurrentHaptic => haptic ?? defaultHaptic;

    /// <summary>Null until all defaults are known.</summary>
    [JsonIgnore]
    public bool? IsDefault => defaultSound is null || defaultMusic is null || defaultHaptic is null
        ? null
        : CurrentSound == defaultSound && CurrentMusic == defaultMusic && CurrentHaptic == defaultHaptic;
}

/// <summary>A bool before and after, or a language.</summary>
public readonly record struct SettingChange(ZSetting Setting, object? Before, object? After);

/// <summary>The player changed a setting.</summary>
public sealed class ZSettingChangeLog(SettingChange change) : ATarvikLog
{
    public ZSetting setting = change.Setting;
    [ZKey(RemoveIfNull = true)] public object? valueBefore = change.Before;
    [ZKey(RemoveIfNull = true)] public object? valueAfter = change.After;
    [ZKey(RemoveIfNull = true)] public MuteReason? muteReason;

    public override string Event => "z_sdk_setting_change";
}
