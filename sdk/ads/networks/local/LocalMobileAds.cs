/*
 * Offers the local network through the interface of the second network, where each load hands its
 * caller an object instead of keeping the advert by unit. The three full-screen loads meet in
 * Load, which reads the floor from the extras and wraps the result in a LocalMobileAd. It also
 * turns the app's pauses into AppStateChanged, leaving out those that an advert causes.
 */
using System.Globalization;

namespace Tarvik.Ads;

/// <summary>The local network as the second network, whose adverts are objects.</summary>
public sealed class LocalMobileAds : IMobileAds
{
    /// <summary>
    /// The value under this key is in cents: FloorIn makes 2.5 dollars of "250", and 0 of a missing
    /// or unreadable one.
    /// </summary>
    const string FloorKey = "rusd";

    readonly LocalAdNetwork network;
    bool away;

    public LocalMobileAds(LocalAdNetwork network)
    {
        this.network = network;
        App.PauseChanged += Notice;
    }

    public event Action<bool>? AppStateChanged;

    public bool EventsOnMainThread { get; set; }

    public void Initialize(Action<string?> done) => network.Later(network.Script.initSeconds, () => done("Local: ready"));

    public void LoadInterstitial(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Load(AdType.Interstitial, unit, extras, done);

    public void LoadRewarded(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Load(AdType.Reward, unit, extras, done);

    public void LoadAppOpen(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Load(AdType.AppOpen, unit, extras, done);

    public IMobileBanner MakeBanner(string unit) => new LocalMobileBanner(network, unit);

    public void OpenInspector(string testDeviceId, Action<string?> closed)
    {
        if (network.Stage is { } stage)
            stage.ShowPage("Ad inspector", [$"device: {testDeviceId}", $"fill rate: {network.Script.fillRate:0%}"], () => closed(null));
        else
            network.Later(0, () => closed("there is no screen"));
    }

    /// <summary>
    /// The revenue is written with a decimal point in every language, without an exponent and with
    /// at most eight decimals: 0.0025 becomes "0.0025".
    /// </summary>
    internal static MobileAdResponse Respond(LocalAdvert advert) => new(advert.CreativeId, new Dictionary<string, string>
    {
        ["ad_value_string"] = advert.Revenue.ToString("0.########", CultureInfo.InvariantCulture),
        ["ad_value_currency"] = "USD",
    }, advert.Network, "test");

    /// <summary>US dollars, from the cents that were asked for.</summary>
    internal static double FloorIn(IReadOnlyDictionary<string, string> extras) =>
        double.TryParse(extras.GetValueOrDefault(FloorKey), CultureInfo.InvariantCulture, out double cents) ? cents / 100 : 0;

    void Load(AdType format, string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        network.Fetch(format, unit, FloorIn(extras), (advert, error) =>
        {
            if (advert != null)
                done(new LocalMobileAd(network, advert), null);
            else
                done(null, new MobileAdError((int)error!.Code, error.Message));
        });

    /// <summary>An advert that covers the game is no absence.</summary>
    void Notice(bool paused)
    {
        // A pause under an advert leaves away false, so the return from it equals away and is
        // dropped too. Were only the pause skipped, listeners would hear of a return without an
        // absence.
        if (paused == away || (paused && network.Showing))
            return;
        away = paused;
        // The sense is turned round: listeners get true when the app is back in front.
        network.Later(0, () => AppStateChanged?.Invoke(!paused));
    }
}
