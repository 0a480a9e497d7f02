using System.Collections;
using System.Globalization;
using static Tarvik.Ads.AdmobMultiPlatformUtils;

namespace Tarvik.Ads;

/// <summary>
/// One ad unit of the second network, with the adverts that it has loaded. The default slot of a format asks for any advert, keeps itself
/// loaded and tries again after a failure; a floor slot loads what it is asked for, and no more.
/// </summary>
/// <param name="runner">Its routines run on this.</param>
/// <param name="key">Its name in the pool.</param>
public abstract partial class AdmobBidAd(Component runner, string adUnitId, string key, bool isDefaultSlot, AdmobBidSettings settings)
{
    const string _AdValueKey = "ad_value_string";
    const string _AdValueCurrencyKey = "ad_value_currency";
    const string _BidFloorKey = "rusd";
    const string _Usd = "USD";
    const double _MicrosPerUnit = 1_000_000;
    const double _ImpressionsPerEcpm = 1000;
    const double _CentsPerUsd = 100;
    const double _MinBidFloorCents = 0.005;
    const int LongestRetry = 6;

    readonly AdmobStoredAds _ads = new();
    Routine? _retryRoutine;
    int _retryAttempt;
    bool _disposed;
    double _loadStartedAt;
    BidRequest _request;
    BidRequest? _queued;

    /// <summary>Told after every load: the request's id, and whether it brought an advert.</summary>
    public Action<AdmobBidAd, int, bool>? loadFinished;

    public string Key => key;
    public string AdUnitId => adUnitId;
    public bool IsDefaultSlot => isDefaultSlot;

    /// <summary>US dollars for one impression that the latest load asks for; 0 for any.</summary>
    public double BidFloorUsd => _request.FloorUsd;

    public bool IsLoading { get; private set; }
    public bool IsReady => _ads.Count > 0;
    public int StoredAdCount => _ads.Count;

    /// <summary>US dollars for one impression of the best advert; 0 without one, and when the network didn't say.</summary>
    public double Revenue => _ads.Best?.Revenue ?? 0;

    public string? BestNetwork => _ads.Best is { } best ? AdmobRevenueReporter.ResolveAdSourceName(best.Response) : null;

    protected AdmobAdFormat Format => settings.Format;

    public static string FormatUsd(double revenue) => revenue.ToString("0.########", CultureInfo.InvariantCulture);

    /// <summary>
    /// A floor as the network wants it: US cents for 1000 impressions. None for one that is too low to matter.
    /// </summary>
    /// <param name="floorUsd">For one impression.</param>
    public static string? FormatBidFloor(double floorUsd)
    {
        double cents = floorUsd * _ImpressionsPerEcpm * _CentsPerUsd;
        return double.IsFinite(cents) && cents >= _MinBidFloorCents ? cents.ToString("0.##", CultureInfo.InvariantCulture) : null;
    }

    /// <summary>Loads one advert. During a load it waits, and takes the place of any other that waits.</summary>
    /// <param name="tier">By what the floor exceeds the competing advert's revenue.</param>
    /// <param name="requestId">For <see cref="loadFinished"/>; 0 for nobody in particular.</param>
    public void Request(double floorUsd, double? tier, int requestId)
    {
        if (_disposed || adUnitId == "")
            return;
        var request = new BidRequest(Math.Max(0, floorUsd), tier, requestId);
        if (IsLoading)
        {
            _queued = request;
            return;
        }
        _retryRoutine?.Stop();
        _retryRoutine = null;
        StartLoad(request);
    }

    public void ClaimLostResponseIds(List<string> into, double? loadedBefore) => _ads.ClaimLostResponseIds(into, loadedBefore);

    /// <summary>For good.</summary>
    public void Dispose()
    {
        _disposed = true;
        _retryRoutine?.Stop();
        _ads.ReleaseAllAds();
        _show?.Stored.Ad.Destroy();
        _show = null;
    }

    protected abstract void LoadAd(IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done);

    static double? EcpmOf(double revenue) => revenue > 0 ? revenue * _ImpressionsPerEcpm : null;

    static Dictionary<string, string> Extras(double floorUsd)
    {
        var extras = new Dictionary<string, string> { [AUCTION_CONTEXT_KEY] = AUCTION_CONTEXT_PARALLEL };
        if (AdmobMediationHooks.UaChannel() is { Length: > 0 } source)
            extras[USER_ACQUISITION_CHANNEL_KEY] = UserAcquisitionChannel.FromNetwork(source);
        if (AdmobMediationHooks.DaysSinceInstall() is { } days)
            extras[DAYS_SINCE_INSTALL_KEY] = days.ToString(CultureInfo.InvariantCulture);
        if (FormatBidFloor(floorUsd) is { } floor)
            extras[_BidFloorKey] = floor;
        return extras;
    }

    void StartLoad(BidRequest request)
    {
        (IsLoading, _request, _loadStartedAt) = (true, request, Clock.Real);
        AdmobMediationHooks.AdRequested(Format);
        LoadAd(Extras(request.FloorUsd), OnLoaded);
    }

    void OnLoaded(IMobileAd? ad, MobileAdError? error)
    {
        if (_disposed)
        {
            ad?.Destroy();
            return;
        }
        var response = ad?.Response ?? error?.Response;
        bool success = ad != null && error == null;
        double revenue = success ? ParseRevenue(response!) : 0;
        if (success)
            _ads.Add(new(ad!, revenue, BidFloorUsd, Clock.Real));
        else
            ad?.Destroy();
        RecordAuction(response);
        AdmobMediationHooks.LoadResult(new(Format, adUnitId, success)
        {
            floorEcpmUsd = EcpmOf(BidFloorUsd),
            multiplier = _request.Tier,
            estimatedEcpmUsd = EcpmOf(revenue),
            network = success ? AdmobRevenueReporter.ResolveAdSourceName(response) : null,
            errorCode = error?.Code.ToString(CultureInfo.InvariantCulture),
            errorMessage = error?.Message,
            loadingMs = (long)((Clock.Real - _loadStartedAt) * 1000),
        });
        FinishLoad(success);
    }

    void FinishLoad(bool success)
    {
        int served = _request.Id;
        IsLoading = false;
        _retryAttempt = success ? 0 : _retryAttempt;
        if (_queued is { } next)
        {
            _queued = null;
            StartLoad(next);
        }
        else if (!success && isDefaultSlot)
        {
            _retryRoutine = runner.StartRoutine(Retry());
        }
        KvnAdManager.SafeInvoke(() => loadFinished?.Invoke(this, served, success));
    }

    IEnumerator Retry()
    {
        yield return Wait.RealSeconds(1 << Math.Min(_retryAttempt++, LongestRetry));
        _retryRoutine = null;
        StartLoad(_request);
    }

    /// <summary>What the network announced for the advert. Whatever isn't in dollars loses against any real price.</summary>
    double ParseRevenue(MobileAdResponse response)
    {
        string? currency = response.Extras.GetValueOrDefault(_AdValueCurrencyKey);
        if (!string.IsNullOrEmpty(currency) && !currency.Equals(_Usd, StringComparison.OrdinalIgnoreCase))
            return 0;
        string? text = response.Extras.GetValueOrDefault(_AdValueKey);
        bool known = double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double value) && double.IsFinite(value);
        return known ? Math.Max(0, settings.AdValueInMicros ? value / _MicrosPerUnit : value) : 0;
    }

    /// <summary>Every response is reported with the best price elsewhere, won or lost.</summary>
    void RecordAuction(MobileAdResponse? response)
    {
        double other = AdmobMediationHooks.ExternalBestRevenue(Format);
        RecordAuctionEvent(settings.PublisherId, response?.ResponseId, double.IsFinite(other) && other > 0 ? FormatUsd(other) : "0");
    }

    readonly record struct BidRequest(double FloorUsd, double? Tier, int Id);
}
