/*
 * Defines the records for the first screen, the tutorial and the first loading, each with the
 * event name it goes out under. FtueLogService fills the screen and tutorial records, and they do
 * no checking of their own. The two enums tell what was loading and which point it reached.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>A new installation showed its first screen.</summary>
public sealed class ZFtueFirstScreenLog : ATarvikLog
{
    public override string Event => "z_sdk_ftue_first_screen";
}

public sealed class ZFtueTutorialStartLog : ATarvikLog
{
    [ZKey(RemoveIfNull = true)] public string? tutorialId;

    public override string Event => "z_sdk_ftue_tutorial_start";
}

public sealed class ZFtueTutorialStepLog : ATarvikLog
{
    [ZKey(RemoveIfNull = true)] public string? tutorialId;
    /// <summary>
    /// From 1 up, as FtueLogService drops lower numbers before it makes the record.
    /// </summary>
    public int stepIndex;
    [ZKey(RemoveIfNull = true)] public string? stepName;

    public override string Event => "z_sdk_ftue_tutorial_step";
}

public sealed class ZFtueTutorialCompleteLog : ATarvikLog
{
    /// <summary>
    /// Taken from the ledger, as the game gives no id on completion; null when no named tutorial
    /// was started.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? tutorialId;

    public override string Event => "z_sdk_ftue_tutorial_complete";
}

public sealed class ZFtueTutorialSkipLog : ATarvikLog
{
    [ZKey(RemoveIfNull = true)] public string? tutorialId;
    /// <summary>
    /// The highest step told, not the latest: after steps 1, 4 and 2 it is 4.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public int? lastStepIndex;

    public override string Event => "z_sdk_ftue_tutorial_skip";
}

/// <summary>
/// WireText writes the members as JSON, so check its output before renaming one.
/// </summary>
[JsonConverter(typeof(WireText))]
public enum LoadKind
{
    App,
    Level,
}

[JsonConverter(typeof(WireText))]
public enum LoadStep
{
    LoadStart,
    FirstFrame,
    ConsentShown,
    ConfigReady,
    AssetDownloadStart,
    AssetDownloadDone,
    LevelLoadStart,
    LevelReady,
    LoadError,
}

/// <summary>How far a new installation got in its first loading.</summary>
public sealed class ZFtueLoadStepLog : ATarvikLog
{
    public LoadKind loadKind;
    public LoadStep step;
    [ZKey(RemoveIfNull = true)] public bool? wentBackground;
    [ZKey(RemoveIfNull = true)] public NetworkType? networkType;
    [ZKey(RemoveIfNull = true)] public long? assetBytes;
    [ZKey(RemoveIfNull = true)] public string? errorCode;
    [ZKey(RemoveIfNull = true)] public long? msSinceProcessStart;

    public override string Event => "z_sdk_ftue_load_step";
}
