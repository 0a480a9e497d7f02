/*
 * Holds the surface names, counters and records for interface exposure and level offers.
 * UiExposureClusterService adds UiTally values together and writes the sums into a ZUiExposureLog.
 * For offers, a LevelOfferRecord keeps the state at showing, a LevelOfferRow joins it with the
 * outcome, and ZLevelOfferLog spreads both into flat fields.
 */
namespace Tarvik.Analytics;

public static class ZUiSurface
{
    /// <summary>
    /// This and BoosterOffer are the two surfaces that LevelOfferService follows to a decision; the
    /// others are only counted.
    /// </summary>
    public const string ReviveOffer = "revive_offer";
    public const string BoosterOffer = "booster_offer";
    public const string EndLevelWin = "end_level_win";
    public const string EndLevelLose = "end_level_lose";
    public const string ExitLevelConfirm = "exit_level_confirm";
    public const string PauseMenu = "pause_menu";
    public const string ExitGameConfirm = "exit_game_confirm";
    public const string RewardX2EndLevel = "reward_x2_end_level";
    public const string RewardFreeCurrency = "reward_free_currency";
    public const string RewardDailyGift = "reward_daily_gift";
    public const string RewardSpin = "reward_spin";
    public const string RewardChest = "reward_chest";
}

/// <summary>What happened on a surface, counted.</summary>
public readonly record struct UiTally(int impressions, int clicks, int dismisses, int adNotReady, int timeouts)
{
    public static readonly UiTally Impression = new(1, 0, 0, 0, 0);
    /// <summary>
    /// Counts as an impression as well, so adNotReady is a part of the impressions: added to one
    /// plain Impression it gives 2 impressions, 1 of them without an ad.
    /// </summary>
    public static readonly UiTally ImpressionAdNotReady = new(1, 0, 0, 1, 0);
    public static readonly UiTally Click = new(0, 1, 0, 0, 0);
    public static readonly UiTally Dismiss = new(0, 0, 1, 0, 0);
    public static readonly UiTally Timeout = new(0, 0, 0, 0, 1);

    /// <summary>
    /// Adds field by field, and the default value is all zeros, so a new cluster can start from
    /// default: default + Impression + Click has one of each.
    /// </summary>
    public static UiTally operator +(UiTally a, UiTally b) => new(
        a.impressions + b.impressions, a.clicks + b.clicks, a.dismisses + b.dismisses, a.adNotReady + b.adNotReady, a.timeouts + b.timeouts);
}

/// <summary>What the player saw and did on one surface, summed up.</summary>
public sealed class ZUiExposureLog : ATarvikLog, IPerfPackCarrier
{
    public string surfaceId = "";
    public int impressionCount;
    public int clickCount;
    public int dismissCount;
    public int adNotReadyCount;
    public int timeoutCount;
    /// <summary>
    /// From here on a null field is left out of the log, while the counts above are sent even when
    /// they are 0.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public string? button;
    [ZKey(RemoveIfNull = true)] public string? trigger;
    [ZKey(RemoveIfNull = true)] public string? liveOpsEvent;
    [ZKey(RemoveIfNull = true)] public string? liveOpsCycleId;
    [ZKey(RemoveIfNull = true)] public string? liveOpsRoundId;
    [ZKey(RemoveIfNull = true)] public int? liveOpsStage;
    [ZKey(RemoveIfNull = true)] public string? feature;
    [ZKey(RemoveIfNull = true)] public string? featureInstanceId;
    [ZKey(RemoveIfNull = true)] public int? featureStage;
    /// <summary>
    /// Ignored as a field because ToDictionary merges its pairs into the log's own map.
    /// </summary>
    [ZKey(Ignore = true)] public FieldMap? extraMeta;

    public override string Event => "z_sdk_ui_exposure";

    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary(), extraMeta);
}

/// <summary>A run ended with such counts that were never sent.</summary>
public sealed class ZUiFlushLostLog : ATarvikLog
{
    /// <summary>
    /// Can't say how much was lost: the counts were only in memory, and the pool held just the
    /// marker.
    /// </summary>
    public override string Event => "z_sdk_ui_flush_lost";
}

/// <summary>
/// LevelOfferService derives the first three from a tally; AppExit isn't among the outcomes a tally
/// can give.
/// </summary>
public static class ZLevelOfferOutcome
{
    public const string Accept = "accept";
    public const string Dismiss = "dismiss";
    public const string Timeout = "timeout";
    public const string AppExit = "app_exit";
}

/// <summary>An offer to revive or to take a booster, as it was shown.</summary>
public sealed class LevelOfferRecord
{
    public string surfaceId = "";
    public string? trigger;
    /// <summary>
    /// The turn that was open at showing, null if there was none.
    /// </summary>
    public string? playTurnId;
    public int? currentLevel;
    public string? prevTurnStatus;
    /// <summary>
    /// LevelOfferService leaves this null when it creates the record.
    /// </summary>
    public int? offerIndexInTurn;
    /// <summary>
    /// LevelOfferService sets false when the tally counted an ad that wasn't ready; null means that
    /// nothing is known.
    /// </summary>
    public bool? adReady;
    /// <summary>
    /// Comes from the same clock as the decision time passed to the book, so the two can be
    /// subtracted: shown at 1000 and decided at 4500 is 3500 ms.
    /// </summary>
    public long shownAtMs;
    /// <summary>
    /// Stays inside the record; ZLevelOfferLog doesn't copy it.
    /// </summary>
    public string? lastEndedTurnIdAtShow;
}

/// <summary>An offer that is over, with the player's decision where there was one.</summary>
public readonly record struct LevelOfferRow(LevelOfferRecord Record, string? Outcome, string? Button = null, long? DecidedAtMs = null);

/// <summary>
/// Copies the values when it is created, so a later change to the LevelOfferRecord doesn't reach a
/// log that is already queued.
/// </summary>
public sealed class ZLevelOfferLog(LevelOfferRow row) : ATarvikLog
{
    public string surfaceId = row.Record.surfaceId;
    public long shownAtMs = row.Record.shownAtMs;
    [ZKey(RemoveIfNull = true)] public string? offerOutcome = row.Outcome;
    [ZKey(RemoveIfNull = true)] public string? button = row.Button;
    [ZKey(RemoveIfNull = true)] public string? trigger = row.Record.trigger;
    [ZKey(RemoveIfNull = true)] public string? playTurnId = row.Record.playTurnId;
    [ZKey(RemoveIfNull = true)] public string? prevTurnStatus = row.Record.prevTurnStatus;
    [ZKey(RemoveIfNull = true)] public bool? adReady = row.Record.adReady;
    [ZKey(RemoveIfNull = true)] public int? currentLevel = row.Record.currentLevel;
    [ZKey(RemoveIfNull = true)] public int? offerIndexInTurn = row.Record.offerIndexInTurn;
    /// <summary>
    /// Left out when the offer ended without a time of decision, which is the default of
    /// LevelOfferRow.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public long? decidedAtMs = row.DecidedAtMs;

    public override string Event => "z_sdk_level_offer";
}
