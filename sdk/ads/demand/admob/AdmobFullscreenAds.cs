using System.Globalization;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// The second network's adverts of one full-screen format. Its default unit stays loaded; and whenever the competing mediation has loaded
/// an advert, the floor units are asked for one that is worth more.
/// </summary>
public sealed class AdmobFullscreenAds
{
    const double NoAd = -1;

    readonly AdmobAdFormat _format;
    readonly AdmobMediationConfig _config;
    readonly AdmobBidPool _pool;

    /// <summary>What the competing mediation had loaded before this network was ready: the best revenue of each tier.</summary>
    readonly Dictionary<int, double> _pendingTiers = [];

    bool _sdkReady;
    string _loadedDefaultAdUnitId = "";

    public AdmobFullscreenAds(Component runner, AdmobAdFormat format, AdmobMediationConfig config)
    {
        (_format, _config) = (format, config);
        var settings = new AdmobBidSettings(format, config, (into, loadedBefore) => _pool!.ClaimLostResponseIds(into, loadedBefore));
        _pool = new((key, adUnitId, isDefault) => format == AdmobAdFormat.Interstitial
            ? new AdmobBidInterstitialAd(runner, adUnitId, key, isDefault, settings)
            : new AdmobBidRewardedAd(runner, adUnitId, key, isDefault, settings));
    }

    public bool IsReady => Best != null;

    /// <summary>US dollars for one impression; -1 without an advert.</summary>
    public double BestAvailableRevenue => Best?.Revenue ?? NoAd;

    public string? BestAdUnitId => Best?.AdUnitId;
    public string? BestNetwork => Best?.BestNetwork;

    AdmobMetaAdsUnitConfig Units => AdmobRemoteConfigStore.GetConfig(_format);
    bool LoadsDefault => _config.enableBidding && Units.HasDefaultAdUnit;
    bool LoadsFloors => _config.enableBidding && Units.HasFloorAdUnits;
    AdmobBidAd? Best => LoadsDefault || LoadsFloors ? _pool.Best : null;

    /// <summary>False without an advert; otherwise exactly one of <paramref name="onHidden"/> and <paramref name="onFail"/> follows.</summary>
    public bool ShowBest(string? where, Action? onReward, Action? onHidden, Action? onFail)
    {
        if (Best is not { } best)
            return false;
        best.Show(where, onReward, onHidden, onFail);
        return true;
    }

    /// <summary>Shows the best advert apart from the primary mediation. A rewarded one is completed when its reward was earned.</summary>
    public void Show(string? where, Action? onCompleted, Action? onFailed)
    {
        if (!IsReady)
        {
            onFailed?.Invoke();
            return;
        }
        AdmobMediationHooks.BeginAdFlow();
        if (ShowBest(where, onReward: null, () => Finish(onCompleted), () => Finish(onFailed)))
            AdmobMediationHooks.Track(_format == AdmobAdFormat.Rewarded ? TarvikMmpLog.MMP_REWARDED_SHOW : TarvikMmpLog.MMP_INTERS_SHOW);
        else
            Finish(onFailed);

        static void Finish(Action? answer)
        {
            AdmobMediationHooks.EndAdFlow();
            answer?.Invoke();
        }
    }

    public void OnSdkInitialized()
    {
        _sdkReady = true;
        StartWhenReady();
    }

    public void OnRemoteConfigUpdated()
    {
        if (_sdkReady)
            StartWhenReady();
    }

    /// <summary>The competing mediation has loaded an advert, and from now on this network's must be worth more.</summary>
    /// <param name="revenue">US dollars for one impression.</param>
    public void OnExternalAdLoaded(string externalAdUnitId, double revenue)
    {
        if (!_config.enableBidding || revenue <= 0)
            return;
        int tier = AdmobMediationHooks.ExternalTier(_format, externalAdUnitId);
        if (_sdkReady && LoadsFloors)
            RequestFloorGroup(tier, revenue);
        else
            _pendingTiers[tier] = Math.Max(revenue, _pendingTiers.GetValueOrDefault(tier));
    }

    /// <summary>The competing mediation was paid for an impression, so all that waits here has lost against it.</summary>
    public void OnExternalImpression(double revenueUsd, int precision)
    {
        if (!(LoadsDefault || LoadsFloors) || !double.IsFinite(revenueUsd) || revenueUsd < 0)
            return;
        List<string> lost = [];
        _pool.ClaimLostResponseIds(lost, loadedBefore: null);
        AdmobMultiPlatformUtils.RecordImpressionEvent(
            _config.ResolvePublisherId(), lost, AdmobBidAd.FormatUsd(revenueUsd), precision.ToString(CultureInfo.InvariantCulture));
    }

    public void Dispose() => _pool.Dispose();

    void StartWhenReady()
    {
        if (LoadsDefault && Units.defaultAdId != _loadedDefaultAdUnitId)
            _pool.LoadDefault(_loadedDefaultAdUnitId = Units.defaultAdId);
        if (!LoadsFloors)
            return;
        foreach (var (tier, revenue) in _pendingTiers)
            RequestFloorGroup(tier, revenue);
        _pendingTiers.Clear();
    }

    void RequestFloorGroup(int tier, double revenue)
    {
        if (Units.BuildFloorVariants(tier) is { Length: > 0 } variants)
            _pool.RequestFloor(tier, revenue, variants);
    }
}
