/*
 * Adapts a LocalBanner to the second network's banner interface: adverts become responses and paid
 * values in micros of a dollar, and errors become numeric codes. Showing, hiding and destroying go
 * straight to the strip.
 */
namespace Tarvik.Ads;

sealed class LocalMobileBanner : IMobileBanner
{
    readonly LocalBanner strip;

    public LocalMobileBanner(LocalAdNetwork network, string unit) => strip = new LocalBanner(network, unit)
    {
        Loaded = advert =>
        {
            // Set before Loaded is raised, so a listener can already read the new Response. A
            // failed load leaves the earlier one in place.
            Response = LocalMobileAds.Respond(advert);
            Loaded?.Invoke();
        },
        LoadFailed = error => LoadFailed?.Invoke(new MobileAdError((int)error.Code, error.Message)),
        Paid = advert => Paid?.Invoke(new MobileAdValue(advert.Micros, "USD", Precision: 3)),
    };

    public event Action? Loaded;
    public event Action<MobileAdError>? LoadFailed;
    public event Action<MobileAdValue>? Paid;

    // A test banner leads nowhere, so it neither opens nor closes anything.
    public event Action? Opened { add { } remove { } }
    public event Action? Closed { add { } remove { } }

    public float HeightInPixels => LocalBanner.Pixels;
    public MobileAdResponse? Response { get; private set; }

    public void Load(IReadOnlyDictionary<string, string> extras) => strip.Load(LocalMobileAds.FloorIn(extras));

    public void Show() => strip.Show();

    public void Hide() => strip.Hide();

    public void Destroy() => strip.Destroy();
}
