/*
 * Holds the data of one opening of the game and the log that carries it. AppOpenState creates the
 * parameter with launch type, index and source, AppOpenLogService fills in the rest, and
 * ZAppOpenLog corrects the values and flattens them into its own fields. A null field marked
 * RemoveIfNull is left out, so unknown can be told from false or 0.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

[JsonConverter(typeof(WireText))]
public enum LaunchType
{
    Cold,
    Warm,
    Hot,
}

[JsonConverter(typeof(WireText))]
public enum OpenSource
{
    Icon,
    Push,
    Deeplink,
    Widget,
    Other,
}

public class AppOpenParam : ZParam
{
    public LaunchType launchType;
    /// <summary>
    /// Stays null for a cold launch, and for a return without a noted pause.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? backgroundDurationSec;

    /// <summary>Counts the opens of this run, from 1.</summary>
    public int openIndex;

    [ZKey(RemoveIfNull = true)] public NetworkType? networkType;
    [ZKey(RemoveIfNull = true)] public OpenSource? openSource;
    /// <summary>
    /// AppOpenState keeps it only when the source is Push.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? pushCampaignId;
    /// <summary>
    /// Set only for a cold launch with no pause before it, since time spent away would be counted
    /// as startup.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? startupDurationMs;
    [ZKey(RemoveIfNull = true)] public int? perfTargetFps;
    [ZKey(RemoveIfNull = true)] public float? displayRefreshHz;
    [ZKey(RemoveIfNull = true)] public string? graphicsQuality;
    [ZKey(RemoveIfNull = true)] public int? batteryPct;
    [ZKey(RemoveIfNull = true)] public bool? batteryCharging;
    [ZKey(RemoveIfNull = true)] public string? batteryPlug;
    [ZKey(RemoveIfNull = true)] public float? batteryTempC;
    [ZKey(RemoveIfNull = true)] public int? deviceMediaVolumePct;
    [ZKey(RemoveIfNull = true)] public string? deviceRingerMode;
    [ZKey(RemoveIfNull = true)] public string? audioOutput;
    [ZKey(RemoveIfNull = true)] public float? deviceFontScale;
    [ZKey(RemoveIfNull = true)] public bool? deviceBoldText;
    [ZKey(RemoveIfNull = true)] public bool? deviceReduceMotion;
    [ZKey(RemoveIfNull = true)] public string? deviceStorageFreeBucket;
    [ZKey(RemoveIfNull = true)] public string? permPushStatus;
    [ZKey(RemoveIfNull = true)] public string? permAttStatus;
    [ZKey(RemoveIfNull = true)] public bool? settingSound;
    [ZKey(RemoveIfNull = true)] public bool? settingMusic;
    [ZKey(RemoveIfNull = true)] public bool? settingHaptic;
    [ZKey(RemoveIfNull = true)] public bool? settingIsDefault;
    [ZKey(RemoveIfNull = true)] public string? settingLanguage;
    /// <summary>
    /// Null means not known; an empty list means that the game reported none.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public List<string>? linkedProviders;
    [ZKey(RemoveIfNull = true)] public bool? capBusy;
    [ZKey(RemoveIfNull = true)] public bool? capActions;
    [ZKey(RemoveIfNull = true)] public bool? capIneffectiveTap;
    [ZKey(RemoveIfNull = true)] public bool? capSpeed;
    [ZKey(RemoveIfNull = true)] public bool? capScreen;
    [ZKey(RemoveIfNull = true)] public FieldMap? extraMeta;

    /// <summary>
    /// The extras go in beside the other fields: the nested map is taken out first, so they aren't
    /// sent twice.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);
}

/// <summary>The player opened the game, or came back to it after a while.</summary>
public sealed class ZAppOpenLog : ATarvikLog
{
    public AppOpenParam param;

    public ZAppOpenLog(AppOpenParam param)
    {
        // Corrects the caller's own object, not a copy, so values set after this point go out
        // uncorrected.
        param.CorrectValues();
        this.param = param;
    }

    public override string Event => "z_sdk_app_open_data";

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}
