/*
 * Keeps one LocalBanner for each unit and passes its notices on to the mediation's events. Showing
 * or hiding a unit that was never created does nothing.
 */
namespace Tarvik.Ads;

// The banner. It loads and renews itself, and keeps what it shows while nothing new comes.
public sealed partial class LocalMediation
{
    readonly Dictionary<string, LocalBanner> banners = [];

    public void CreateBanner(string unit)
    {
        if (banners.ContainsKey(unit))
            return;
        banners[unit] = new LocalBanner(network, unit)
        {
            Loaded = advert => Tell(Loaded, advert),
            LoadFailed = error => LoadFailed?.Invoke(AdType.Banner, unit, error),
            Paid = advert => Tell(RevenuePaid, advert),
        };
        banners[unit].Load();
    }

    public void ShowBanner(string unit) => banners.GetValueOrDefault(unit)?.Show();

    public void HideBanner(string unit) => banners.GetValueOrDefault(unit)?.Hide();

    /// <summary>
    /// Turns pixels into dp, of which there are 160 to the inch: 100 pixels at 320 dpi are 50 dp.
    /// </summary>
    public float AdaptiveBannerHeightDp(float? widthDp = null) => LocalBanner.Pixels * 160 / Screen.Dpi;
}
