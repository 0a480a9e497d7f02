/*
 * Wraps one loaded advert as an object that can be shown a single time, and turns the network's
 * notices into its own events. Both Show and Destroy use it up.
 */
namespace Tarvik.Ads;

sealed class LocalMobileAd(LocalAdNetwork network, LocalAdvert advert) : IMobileAd
{
    bool used;

    public event Action<MobileAdValue>? Paid;
    public event Action? Opened, Closed, Clicked;
    public event Action<MobileAdError>? Failed;

    public MobileAdResponse Response { get; } = LocalMobileAds.Respond(advert);
    public bool CanShow => !used && advert.Fresh;

    public void Show(Action<double, string>? onReward = null)
    {
        // Read before used is set, so only the first Show hands the advert over; a later one, or
        // one after Destroy, passes null.
        var shown = used ? null : advert;
        used = true;
        network.Show(shown, new ShowNotices
        {
            Opened = () => Opened?.Invoke(),
            Clicked = () => Clicked?.Invoke(),
            Paid = () => Paid?.Invoke(new MobileAdValue(advert.Micros, "USD", Precision: 3)),
            Rewarded = () => onReward?.Invoke(1, "reward"),
            Closed = () => Closed?.Invoke(),
            Failed = code => Failed?.Invoke(new MobileAdError((int)code, code.ToString())),
        });
    }

    public void Destroy() => used = true;
}
