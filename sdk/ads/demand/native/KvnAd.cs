namespace Tarvik.Ads;

/// <summary>
/// One native advert of the plug-in, from its load to its end. No fault of the plug-in reaches the caller, and what it tells comes on the
/// main thread, in a later frame.
/// </summary>
public sealed class KvnAd : INativeAdListener
{
    readonly KvnAdLayout layout;
    readonly Action<int> loaded;
    readonly Action<KvnAdPaid> paid;
    INativeAdPlugin? plugin;

    /// <param name="loaded">Hears once how the load went: 0 when the advert is there.</param>
    public KvnAd(string adUnitId, KvnAdLayout layout, KvnAdUnitConfig config, Action<int> loaded, Action<KvnAdPaid> paid)
    {
        (this.layout, this.loaded, this.paid) = (layout, loaded, paid);
        Try(() => plugin = AdNetworks.MakeNativeAd?.Invoke());
        Try(() => plugin?.InitNative(Type, Ratio, adUnitId, config.timeShowCloseButton, config.delayTimeForCountdown));
        Try(() => plugin?.SetNativeListener(this));
    }

    int Type => (int)layout.Type;
    int Ratio => (int)layout.Ratio;

    /// <param name="floorUsd">What it must earn for one impression; 0 for any.</param>
    public void LoadNativeAd(double floorUsd)
    {
        string? floor = AdmobBidAd.FormatBidFloor(floorUsd);
        if (!Try(() => plugin?.LoadNativeAd(Type, Ratio, floor)) && floor != null)
            Try(() => plugin?.LoadNativeAd(Type, Ratio, null));
    }

    /// <param name="done">Once, when the advert was closed or couldn't be shown.</param>
    public void ShowNativeAd(int[] closePositionWeights, Action done)
    {
        var (open, close) = ((int)layout.OpenStorePosition, (int)layout.ClosePosition);
        if (plugin == null || !Try(() => plugin.ShowNativeAd(Type, layout.Style, open, close, closePositionWeights, _ => Over())))
            Over();

        void Over() => MainThread.Post(done);
    }

    public void HideNativeAd() => Try(() => plugin?.HideNativeAd(Type));

    public bool IsNativeAdReady()
    {
        bool ready = false;
        Try(() => ready = plugin?.IsNativeAdReady(Type) ?? false);
        return ready;
    }

    /// <summary>US dollars for one impression; 0 when it isn't known.</summary>
    public double GetLoadedRevenue()
    {
        double revenue = 0;
        Try(() => revenue = plugin?.GetLoadedRevenue(Type) ?? 0);
        return double.IsFinite(revenue) ? Math.Max(0, revenue) : 0;
    }

    /// <summary>From now on it isn't ready, and a show is over at once.</summary>
    public void Destroy()
    {
        Try(() => plugin?.DestroyNativeAd());
        plugin = null;
    }

    void INativeAdListener.OnLoadingCompleted(int code, string message) => MainThread.Post(() => loaded(code));

    void INativeAdListener.OnAdPaid(string source, string unit, long micros, string currency) =>
        MainThread.Post(() => paid(new(source, unit, micros, currency)));

    static bool Try(Action call)
    {
        try
        {
            call();
            return true;
        }
        catch (Exception fault)
        {
            Log.ErrorOnce("[KVN] the native advert plug-in failed", fault);
            return false;
        }
    }
}

/// <param name="Micros">Millionths of the currency, for one impression.</param>
public readonly record struct KvnAdPaid(string? Source, string? Unit, long Micros, string? Currency);
