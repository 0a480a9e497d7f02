/*
 * Loads, holds and shows adverts of the second network for the script's records. Load asks the
 * network, Take stores the advert under format and key, and Attach ties its events to the OnAd…
 * methods of LuaAdMonetize. An advert stays in held until it closes, fails to show or is replaced,
 * and is then destroyed. The network's callbacks touch nothing themselves but post their work, so
 * held needs no lock as long as Load, IsReady and Show are called on the main thread.
 */
using System.Globalization;

namespace Tarvik.Ads;

/// <summary>
/// The script's adverts of the second network. A record holds one at most, so a unit that is paired with two others holds two. The
/// network's notices may come on any thread: each is posted.
/// </summary>
sealed class LuaAdmobLoader(IMobileAds? network) : ILuaAdLoader
{
    const string _BID_FLOOR_KEY = "rusd";
    const string _AD_VALUE_KEY = "ad_value_string";
    const string _AD_VALUE_CURRENCY_KEY = "ad_value_currency";
    const string NoAd = "no_ad";
    const double Micros = 1_000_000;

    /// <summary>
    /// Owns its adverts: whatever leaves it must be destroyed, as Take and Drop do.
    /// </summary>
    readonly Dictionary<(AdType, string Key), IMobileAd> held = [];

    public string Mediation => LuaAdRecord.MEDIATION_ADMOB;

    public void Load(LuaAdRecord record)
    {
        if (network == null)
            throw new InvalidOperationException("there is no second network");
        // Noted now, because the answer comes later and must be matched to the request as it was
        // made.
        var (format, key, start) = (record.format, record.Key, AdClock.UtcNow);
        var extras = new Dictionary<string, string>();
        // A hundred times the floor, with at most two decimals and a point in any culture: 1.255
        // becomes "125.5". At a floor of 0 the entry is left out.
        if (record.floor > 0)
            extras[_BID_FLOOR_KEY] = (record.floor * 100).ToString("0.##", CultureInfo.InvariantCulture);

        if (format == AdType.Reward)
            network.LoadRewarded(record.adUnitId, extras, Done);
        else
            network.LoadInterstitial(record.adUnitId, extras, Done);

        // The time is read when the posted step runs, so the latency includes the wait for the
        // main thread.
        void Done(IMobileAd? ad, MobileAdError? error) =>
            LuaAdMonetize.Post(() => Take(format, key, ad, error, (long)(AdClock.UtcNow - start).TotalMilliseconds));
    }

    public bool IsReady(LuaAdRecord record) => held.TryGetValue((record.format, record.Key), out var ad) && ad.CanShow;

    public bool Show(LuaAdRecord record, string? where)
    {
        if (!IsReady(record))
            return false;
        string key = record.Key;
        var ad = held[(record.format, key)];
        // The reward may be posted after the close; LuaAdMonetize then still finds the show in
        // _closed.
        if (record.format == AdType.Reward)
            ad.Show((_, _) => LuaAdMonetize.Post(() => LuaAdMonetize.OnAdRewarded(AdType.Reward, key)));
        else
            ad.Show();
        return true;
    }

    /// <summary>US dollars for 1000 impressions; 0 where the response doesn't tell.</summary>
    internal static double ParseEcpm(MobileAdResponse? response)
    {
        string currency = response?.Extras.GetValueOrDefault(_AD_VALUE_CURRENCY_KEY) ?? "";
        bool known = double.TryParse(response?.Extras.GetValueOrDefault(_AD_VALUE_KEY), CultureInfo.InvariantCulture, out double value);
        // A missing currency passes as US dollars, another one gives 0. IsFinite also stops NaN,
        // which the comparison with 0 lets through.
        if (!known || value <= 0 || !double.IsFinite(value) || (currency != "" && !currency.Equals("USD", StringComparison.OrdinalIgnoreCase)))
            return 0;
        // From 1 upwards the value is read as millionths, below that as dollars for one
        // impression: "2500" and "0.0025" both give 2.5.
        return (value >= 1 ? value / Micros : value) * 1000;
    }

    void Take(AdType format, string key, IMobileAd? ad, MobileAdError? error, long latencyMs)
    {
        // An answer with neither advert nor error counts as a failure too, under NoAd.
        if (error != null || ad == null)
        {
            ad?.Destroy();
            LuaAdMonetize.OnAdLoadFailed(format, key, error == null ? NoAd : $"{error.Code} {error.Message}", latencyMs);
            return;
        }
        if (held.Remove((format, key), out var older))
            older.Destroy();
        held[(format, key)] = ad;
        // The events are tied before the load is announced, so an advert shown right after that
        // has its handlers.
        Attach(format, key, ad);
        string network = ad.Response.AdSourceName is { Length: > 0 } name ? name : "AdMob";
        LuaAdMonetize.OnAdLoaded(format, key, ParseEcpm(ad.Response), network, latencyMs);
    }

    void Attach(AdType format, string key, IMobileAd ad)
    {
        ad.Opened += () => LuaAdMonetize.Post(() => LuaAdMonetize.OnAdDisplayed(format, key));
        ad.Clicked += () => LuaAdMonetize.Post(() => LuaAdMonetize.OnAdClicked(format, key));
        // Dollars for this one impression, not for 1000: 2,500 micros become 0.0025.
        ad.Paid += value => LuaAdMonetize.Post(() => LuaAdMonetize.OnAdPaid(
            format, key, value.Micros / Micros, AdShowReporter.PrecisionName(value.Precision), null,
            new LuaPaidDetail { formatRaw = AdShowReporter.AdmobFormatRaw(format) }));
        // Dropped first, so that IsReady no longer finds the used advert when the notice and its
        // callbacks ask for the next one.
        ad.Closed += () => LuaAdMonetize.Post(() =>
        {
            Drop(format, key, ad);
            LuaAdMonetize.OnAdHidden(format, key);
        });
        // Dropped first here as well: OnAdShowFailed decides by what can still be shown whether
        // the record returns to Ready.
        ad.Failed += error => LuaAdMonetize.Post(() =>
        {
            Drop(format, key, ad);
            LuaAdMonetize.OnAdShowFailed(format, key, error.Code.ToString(CultureInfo.InvariantCulture));
        });
    }

    void Drop(AdType format, string key, IMobileAd ad)
    {
        // By now a newer advert may be held under the same key. That one stays, and only the
        // advert of this event is destroyed.
        if (held.GetValueOrDefault((format, key)) == ad)
            held.Remove((format, key));
        ad.Destroy();
    }
}
