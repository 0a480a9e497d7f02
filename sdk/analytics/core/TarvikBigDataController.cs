/*
 * Builds one API object per topic from the services handed to the constructor. Each is offered as
 * an instance property and as a static shortcut that reads it through Instance; for the player it
 * is the service itself. Topic calls run in those objects and services, and this class holds no
 * records of its own. Records that a caller has made itself skip the topics: Send, SendAll and
 * SendNow hand them to LogScheduleService, which completes them and then queues or posts them.
 */
namespace Tarvik.Analytics;

/// <summary>The way in to analytics, by topic.</summary>
public sealed class TarvikBigDataController(
    LogScheduleService schedule,
    LevelLogService levelLog, LevelTurnService levelTurn, LevelReviveLogService levelRevive, LevelBoosterLogService levelBooster,
    LevelHeartbeatService levelHeartbeat, TurnLedgerService turnLedger,
    AdRequestService adRequest, ResourceExchangeService resourceExchange,
    FunnelLogService funnelLog, FunnelRegistry funnelRegistry, AppOpenLogService appOpen, PermissionLogService permissionLog,
    LabelLogService labelLog, EntityLabelService entityLabel, CommonParamRepository commonParam, UiExposureClusterService uiExposure,
    LiveOpsLogService liveOpsLog, FeatureLogService featureLog, FtueLogService ftueLog, LoadStepLogService loadStepLog,
    PerfScreenLogService perfScreen, SettingLogService settingLog, ConsentAccountService consentAccount,
    ZPlayerInfoService player) : MySingleton<TarvikBigDataController>
{
    public static ZLevelApi Level => Instance.LevelApi;
    public static ZAdApi Ad => Instance.AdApi;
    public static ZResourceApi Resource => Instance.ResourceApi;
    public static ZFunnelApi Funnel => Instance.FunnelApi;
    /// <summary>
    /// Inside this class the plain name App means this property, so the App class whose events
    /// other services use needs a qualified name here.
    /// </summary>
    public static ZAppApi App => Instance.AppApi;
    public static ZLabelApi Label => Instance.LabelApi;
    public static ZCommonApi Common => Instance.CommonApi;
    public static ZUiApi Ui => Instance.UiApi;
    public static ZLiveOpsApi LiveOps => Instance.LiveOpsApi;
    public static ZFeatureApi Feature => Instance.FeatureApi;
    public static ZFtueApi Ftue => Instance.FtueApi;
    public static ZSurfaceApi Surface => Instance.SurfaceApi;
    public static ZSettingApi Setting => Instance.SettingApi;
    public static ZConsentApi Consent => Instance.ConsentApi;
    public static ZAccountApi Account => Instance.AccountApi;
    public static ZPlayerInfoService Player => Instance.PlayerInfo;

    /// <summary>
    /// The initializers run once, while the controller is constructed, so later calls get the same
    /// object. labelLog goes to the ad and label topics too, and all three work on one service.
    /// </summary>
    public ZLevelApi LevelApi { get; } =
        new(levelLog, levelTurn, labelLog, levelRevive, levelBooster, levelHeartbeat, turnLedger);

    public ZAdApi AdApi { get; } = new(adRequest, labelLog);
    public ZResourceApi ResourceApi { get; } = new(resourceExchange);
    public ZFunnelApi FunnelApi { get; } = new(funnelLog, funnelRegistry);
    public ZAppApi AppApi { get; } = new(appOpen, permissionLog);
    public ZLabelApi LabelApi { get; } = new(labelLog, entityLabel);
    public ZCommonApi CommonApi { get; } = new(commonParam);
    public ZUiApi UiApi { get; } = new(uiExposure);
    public ZLiveOpsApi LiveOpsApi { get; } = new(liveOpsLog);
    public ZFeatureApi FeatureApi { get; } = new(featureLog);
    public ZFtueApi FtueApi { get; } = new(ftueLog, loadStepLog);
    public ZSurfaceApi SurfaceApi { get; } = new(perfScreen);
    public ZSettingApi SettingApi { get; } = new(settingLog);
    public ZConsentApi ConsentApi { get; } = new(consentAccount);
    /// <summary>
    /// Shares its service with ConsentApi, so both topics see the same state.
    /// </summary>
    public ZAccountApi AccountApi { get; } = new(consentAccount);
    public ZPlayerInfoService PlayerInfo => player;

    /// <summary>With the next batch.</summary>
    public void Send(IDataLog record) => schedule.Enqueue(record);

    /// <summary>
    /// The whole sequence is completed and wrapped before the store gets it in one call; records
    /// that aren't sendable drop out.
    /// </summary>
    public void SendAll(IEnumerable<IDataLog> records) => schedule.EnqueueAll(records);

    /// <summary>
    /// Returns before the outcome is known, since a worker does the posting. Any result but
    /// Accepted puts the envelope in the store.
    /// </summary>
    public void SendNow(IDataLog record) => schedule.SendNow(record);
}
