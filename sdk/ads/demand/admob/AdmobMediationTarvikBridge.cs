using System.Collections;
using CmsConfig = Tarvik.Services.RemoteConfigCms.ZConfig;
using GameConfig = Tarvik.Services.RemoteConfig.ZConfig;

namespace Tarvik.Ads;

/// <summary>Installs the second network beside the primary mediation: each hears what the other's adverts are worth.</summary>
public static partial class AdmobMediationTarvikBridge
{
    /// <summary>A takeover is decided within 60 s, or not at all.</summary>
    const float TakeoverPatienceSeconds = 60 + 5;

    static AdmobSecondaryAdSource? _source;
    static bool _maxInitialized, _refreshAsked;

    static AdmobMediationTarvikBridge() => App.Stopped += () =>
    {
        _maxInitialized = _refreshAsked = false;
        _source = null;
        _showWhereByFormat.Clear();
    };

    /// <summary>Once, before the primary mediation starts. The network itself starts when all that it competes with is known.</summary>
    public static void InstallAndInitialize(AdmobMediationConfig? config, Action? onInitialized)
    {
        Install();
        AdmobMediation.Runner.StartRoutine(WaitConfigThenInitialize(config, onInitialized));
    }

    /// <summary>The primary mediation has started, with ladders.</summary>
    public static void NotifyMaxInitialized() => _maxInitialized = true;

    /// <summary>New bid-floor rows have come: the ad units are read anew, once a frame at most. Any thread may call.</summary>
    public static void OnBidFloorsChanged()
    {
        if (_source == null || _refreshAsked)
            return;
        _refreshAsked = true;
        MainThread.Post(Refresh);
    }

    static void Install()
    {
        if (_source != null)
            return;
        SecondaryAdSource.Current = _source = new();
        InstallHooks();
        AdmobTakeover.OnChanged += OnBidFloorsChanged;
        GameConfig.OnUpdateFromNet += OnBidFloorsChanged;
        CmsConfig.OnUpdateFromNet += OnBidFloorsChanged;
        if (AdNetworks.Mediation is not { } mediation)
            return;
        // A fault here mustn't keep the notice from those who show the mediation's own adverts.
        mediation.Loaded += (format, unit, info) =>
            KvnAdManager.SafeInvoke(() => Layer(format, unit)?.OnExternalAdLoaded(unit, info.Revenue));
        mediation.RevenuePaid += (format, unit, info) => KvnAdManager.SafeInvoke(
            () => Layer(format, unit)?.OnExternalImpression(info.Revenue, ToAdmobPrecision(info.Precision)));
    }

    static void Refresh()
    {
        _refreshAsked = false;
        if (!LuaAdMonetize.IsLuaMode)
            AdmobMediation.RefreshRemoteConfig();
    }

    /// <summary>Where a script steers the loads, it asks this network itself.</summary>
    static IEnumerator WaitConfigThenInitialize(AdmobMediationConfig? config, Action? onInitialized)
    {
        while (!LuaAdMonetize.IsModeLocked)
            yield return null;
        if (LuaAdMonetize.IsLuaMode)
            yield break;
        while (!_maxInitialized)
            yield return null;
        double deadline = Clock.Real + TakeoverPatienceSeconds;
        while (!AdmobTakeover.IsDecided && Clock.Real < deadline)
            yield return null;
        AdmobMediation.Initialize(config, onInitialized);
    }

    static AdmobFullscreenAds? Layer(AdType format, string unit) =>
        ExternalMaxAdUnits.IsExternal(unit) ? null : AdmobMediation.Layer(format);

    static int ToAdmobPrecision(string maxPrecision) => maxPrecision switch
    {
        "exact" => 3,
        "publisher_defined" => 2,
        "estimated" => 1,
        _ => 0,
    };

    static double BestExternalRevenue(AdmobAdFormat format)
    {
        var type = ToTarvikAdType(format);
        if (LuaAdMonetize.IsLuaMode)
            return Math.Max(0, LuaAdMonetize.BestReadyRevenue(type, AdShowReporter.MEDIATION_MAX));
        if (TarvikMaxService.Current?.SingleUnitReadyRevenue(type) is > 0 and var single)
            return single;
        return MultiCall.Instance.Entries(type).Values.Max(entry => (double?)entry.eCpm) is > 0 and var ladder ? ladder : 0;
    }

    static int ExternalTier(AdmobAdFormat format, string adUnitId) =>
        MultiCall.Instance.Entries(ToTarvikAdType(format)).TryGetValue(adUnitId, out var entry) ? entry.index : 0;

    static AdType ToTarvikAdType(AdmobAdFormat format) => (AdType)format;
}
