/*
 * Holds at most one native advert for one unit: LoadNativeAd fetches it, and ShowNativeAd takes it
 * out and gives it to the network. InitNative has to come before the load, which uses its unit,
 * and the listener has to be set before a result arrives, or nobody hears of it.
 */
using System.Globalization;

namespace Tarvik.Ads;

/// <summary>A native advert of the local network. It looks like all its others, whatever type and style it is asked for.</summary>
sealed class LocalNativeAd(LocalAdNetwork network) : INativeAdPlugin
{
    INativeAdListener? listener;
    LocalAdvert? advert;
    string unit = "";
    bool destroyed;

    public void InitNative(int type, int ratio, string unit, int closeDelaySec, long countdownDelay) => this.unit = unit;

    public void SetNativeListener(INativeAdListener listener) => this.listener = listener;

    public void LoadNativeAd(int type, int ratio, string? floor)
    {
        // The floor comes in cents: "150" asks for 1.5 dollars, and null or unreadable text for 0.
        double dollars = double.TryParse(floor, CultureInfo.InvariantCulture, out double cents) ? cents / 100 : 0;
        network.Fetch(AdType.Native, unit, dollars, (found, error) =>
        {
            // A result that arrives after DestroyNativeAd is dropped, and the listener isn't told.
            if (destroyed)
                return;
            // A failed load keeps the advert from before, though the listener gets the error's
            // code; success is told as 0.
            advert = found ?? advert;
            listener?.OnLoadingCompleted((int)(error?.Code ?? 0), error?.Message ?? "");
        });
    }

    public void ShowNativeAd(
        int type, int style, int openPosition, int closePosition, IReadOnlyList<int>? closeWeights, Action<string> done)
    {
        LocalAdvert? shown = advert;
        // Cleared before the show, so the advert can't be shown twice and a load during the show
        // can fill the field again.
        advert = null;
        network.Show(shown, new ShowNotices
        {
            Opened = () => { },
            Paid = () => listener?.OnAdPaid(shown!.Network, unit, shown.Micros, "USD"),
            Closed = () => done(""),
            Failed = code => done(code.ToString()),
        });
    }

    /// <summary>What is up goes when the player closes it.</summary>
    public void HideNativeAd(int type)
    {
    }

    public bool IsNativeAdReady(int type) => advert is { Fresh: true };

    public double GetLoadedRevenue(int type) => advert?.Revenue ?? 0;

    public void DestroyNativeAd() => (destroyed, advert) = (true, null);
}
