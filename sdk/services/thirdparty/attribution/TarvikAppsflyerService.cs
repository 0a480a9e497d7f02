/*
 * Starts the attribution SDK when the settings hold a key, forwards events and advert revenue to
 * it, and copies its answers into the player's record. Creation runs OnCreated, which publishes
 * the conversion data already held, starts the SDK if the settings name it, then registers for the
 * consent and level events. The SDK's callbacks are posted to the main thread before they touch
 * shared data. Advert code goes through the static TarvikMmpLog, which reaches the service only
 * once Sdk is something other than NoAttributionSdk.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace Tarvik.Services;

/// <summary>Starts the attribution service, keeps what it says of the player, and tells it what the player does.</summary>
public sealed class TarvikAppsflyerService : AutoSingleton<TarvikAppsflyerService>
{
    public const string CAMPAIGN_ID_EVENT = "tarvik.modules.thirdparty.appsflyer.campaign_id";
    public const string CAMPAIGN_NAME_EVENT = "tarvik.modules.thirdparty.appsflyer.campaign_name";

    const string InEuropeKey = "tarvik_ump_is_in_europe";
    const string ConsentKey = "tarvik_ump_has_consent";
    const string Dollars = "USD";
    const double Micros = 1_000_000;

    /// <summary>
    /// Static state outlives a stopped app, so a later run in the same process must set its own SDK
    /// again.
    /// </summary>
    static TarvikAppsflyerService() => App.Stopped += () => Sdk = new NoAttributionSdk();

    /// <summary>A platform that has one sets it before the first scene; it lasts for the run.</summary>
    public static IAttributionSdk Sdk { get; set; } = new NoAttributionSdk();

    static AppsFlyerInfoService Info => MySingletonService.Instance<AppsFlyerInfoService>();

    static string DeviceId => MySingletonService.Instance<IZDeviceInfoRepository>().DeviceId;

    /// <summary>The start-up hook. Without a key nothing is made.</summary>
    public static void AutoCreate()
    {
        // The pattern needs both loaded settings and a devKey that isn't the empty string. Reading
        // Instance is what makes the service; its value isn't needed here.
        if (SOMmpSetting.Load() is { devKey: not "" })
            _ = Instance;
    }

    /// <summary>The player's id goes along with whatever values there are.</summary>
    public void LogEvent(string eventName, Dictionary<string, string>? values)
    {
        // This writes into the caller's own dictionary, and TryAdd keeps an id that is already
        // there. With null values the event goes out without the id.
        values?.TryAdd(TarvikMmpLog.MMP_CUSTOMER_USER_ID, DeviceId);
        Sdk.SendEvent(eventName, values);
    }

    public void LogRevenue(string network, string format, double value, string? instance)
    {
        var extras = new Dictionary<string, string> { ["ad_format"] = format };
        if (instance != null)
            extras["ad_unit_name"] = instance;
        // The value is passed on unchanged and labelled as US dollars, so callers must convert
        // before they call.
        Sdk.LogAdRevenue(new AdRevenue(network, "primary", Dollars, value, extras));
    }

    /// <summary>
    /// A micro is a millionth: 2,500,000 becomes 2.5, and dividing by a double keeps the fraction.
    /// </summary>
    public void LogRevenueKvn(string adFormat, string? adSource, string? adUnitId, long valueMicros, string? currencyCode, string? placement) =>
        Sdk.LogAdRevenue(new AdRevenue(adSource ?? "admob", "admob", currencyCode ?? Dollars, valueMicros / Micros, new Dictionary<string, string>
        {
            ["ad_unit"] = adUnitId ?? "",
            ["ad_type"] = adFormat,
            ["placement"] = placement ?? "",
        }));

    /// <summary>The player's answer on consent is known.</summary>
    public void StartSDK(bool _)
    {
        Sdk.Start();
        var record = GameData4Appsflyer.Instance;
        Info.AppsflyerID = record.appsflyerID = Sdk.GetId();
        record.Save();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // An instance that isn't the singleton stops here, so it neither starts the SDK again nor
        // registers the listeners twice.
        if (Instance != this)
            return;
        // Runs ahead of Init so that listeners get the data already held without waiting for the
        // SDK; OnData repeats it when an answer comes.
        UpdateConversionData();
        if (SOMmpSetting.Load() is { mmp: MmpType.Appsflyer } setting)
            Init(setting);
        GameEvent<bool>.Register(Const.UMP_COMPLETE_EVENT, StartSDK, this);
        GameEvent<(string level, string time, int score)>.Register(ZLevelManager.EVENT_BUS_LEVEL_COMPLETE, OnLevelComplete, this);
    }

    void Init(SOMmpSetting setting)
    {
        Sdk.Init(setting.devKey, setting.appId, json => MainThread.Post(() => OnData(json)), _ => MainThread.Post(EmitStarted));
        if (string.IsNullOrEmpty(DeviceId))
            new ZMmpWarningLog { deviceIdIsNull = true }.Send();
        Sdk.SetCustomerUserId(DeviceId);
        Sdk.SendEvent("af_login", null);
        // Null goes to the SDK when the saved region flag is false or missing; the saved answer is
        // looked up only for a player in Europe.
        Sdk.SetConsent(SaveLoadHandler.Load(InEuropeKey, false) ? SaveLoadHandler.Load(ConsentKey, true) : null);
    }

    static void EmitStarted() => GameEvent.Emit(RemoteConfig.ConfigRefetchAfterMmpService.TARVIK_MMP_STARTED);

    void OnData(string json)
    {
        // When no object comes out of the text, the data held and the record stay as they were.
        if (json.JsonToObj<JObject>() is not { } data)
            return;
        // Stored first, because UpdateConversionData reads it back from Info. The started signal
        // comes last, so its listeners find the record already updated.
        Info.ConversionData.Value = data;
        UpdateConversionData();
        EmitStarted();
    }

    static void UpdateConversionData()
    {
        var data = Info.ConversionData.Value;
        var record = GameData4Appsflyer.Instance;
        record.Take(data);
        // The key's presence decides, not its value, so listeners must accept null. What they hear
        // comes from the record, which is why Take runs first.
        if (data.ContainsKey("campaign_id"))
            GameEvent<string?>.Emit(CAMPAIGN_ID_EVENT, record.campaignID);
        if (data.ContainsKey("campaign"))
            GameEvent<string?>.Emit(CAMPAIGN_NAME_EVENT, record.campaignName);
        record.UpdateToServer();
    }

    /// <summary>
    /// The invariant culture keeps the score's text the same whatever the device's language.
    /// </summary>
    void OnLevelComplete((string level, string time, int score) won) => LogEvent(TarvikMmpLog.MMP_LEVEL_ACHIEVED, new()
    {
        [TarvikMmpLog.MMP_LEVEL] = won.level,
        [TarvikMmpLog.MMP_SCORE] = won.score.ToString(CultureInfo.InvariantCulture),
    });
}

/// <summary>The attribution service couldn't be told who the player is.</summary>
public sealed class ZMmpWarningLog : ATarvikLog
{
    public bool deviceIdIsNull;

    public override string Event => "z_sdk_mmp_warning_data";
}

/// <summary>The way to the attribution service for the adverts. Without one, nothing is made and nothing sent.</summary>
public static class TarvikMmpLog
{
    public const string MMP_INTERS_SHOW = "af_inters_show";
    public const string MMP_INTERS_DISPLAYED = "af_inters_displayed";
    public const string MMP_REWARDED_SHOW = "af_rewarded_show";
    public const string MMP_REWARDED_DISPLAYED = "af_rewarded_displayed";
    public const string MMP_LEVEL_ACHIEVED = "af_level_achieved";
    public const string MMP_CUSTOMER_USER_ID = "af_customer_user_id";
    public const string MMP_LEVEL = "af_level";
    public const string MMP_SCORE = "af_score";

    /// <summary>
    /// The type is checked before Instance is read, so an advert call can't create the service when
    /// there is no SDK. It is checked on each call, so an SDK set later is picked up.
    /// </summary>
    static TarvikAppsflyerService? Service => TarvikAppsflyerService.Sdk is NoAttributionSdk ? null : TarvikAppsflyerService.Instance;

    public static void LogEvent(string eventName, Dictionary<string, string>? values = null) => Service?.LogEvent(eventName, values);

    public static void LogRevenue(string network, string format, double value, string? instance, string? placement) =>
        Service?.LogRevenue(network, format, value, instance);

    public static void LogKvn(string adFormat, string? adSource, string? adUnitId, long valueMicros, string? currencyCode, string? placement) =>
        Service?.LogRevenueKvn(adFormat, adSource, adUnitId, valueMicros, currencyCode, placement);
}

/// <summary>The second bridge starts nothing and sends nothing.</summary>
public sealed class TarvikAdjustService : AutoSingleton<TarvikAdjustService>
{
    public void LogEvent(string eventName) { }

    public void LogRevenue(string network, double value, string? instance, string? placement) { }
}
