namespace Tarvik.Ads;

/// <summary>
/// Full-screen adverts in the publisher's own frames. Notices may come on any thread. One object loads one advert. Types, ratios, styles and
/// positions are the numbers of the bridge's enumerations.
/// </summary>
public interface INativeAdPlugin
{
    void InitNative(int type, int ratio, string unit, int closeDelaySec, long countdownDelay);
    void SetNativeListener(INativeAdListener listener);

    /// <param name="floor">US cents for 1000 impressions, or none.</param>
    void LoadNativeAd(int type, int ratio, string? floor);

    /// <param name="closeWeights">How often the close button lies in each of its four places, where known.</param>
    /// <param name="done">Once, when the advert was closed or couldn't be shown.</param>
    void ShowNativeAd(int type, int style, int openPosition, int closePosition, IReadOnlyList<int>? closeWeights, Action<string> done);

    void HideNativeAd(int type);
    bool IsNativeAdReady(int type);

    /// <summary>US dollars for one impression.</summary>
    double GetLoadedRevenue(int type);

    void DestroyNativeAd();
}

public interface INativeAdListener
{
    /// <param name="code">0 when the advert is there.</param>
    void OnLoadingCompleted(int code, string message);

    void OnAdPaid(string source, string unit, long micros, string currency);
}
