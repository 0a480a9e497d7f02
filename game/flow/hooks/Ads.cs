namespace Velmora.Flow;

/// <summary>Adverts. There are none to show, so every reward is given at once, as when adverts are switched off.</summary>
public static class Ads
{
    static Ads() => App.Stopped += () => (Offered, BannerWanted, Asked) = (false, false, null);

    /// <summary>Forced adverts have been switched on or off.</summary>
    public static event Action? ForcedChanged;

    /// <summary>Names the placement of each interstitial that is asked for.</summary>
    public static event Action<string>? Asked;

    /// <summary>No advert is forced on this player.</summary>
    public static bool Off
    {
        get => Save.Data.adsOff;
        set
        {
            Save.Data.adsOff = value;
            Save.Write();
            ForcedChanged?.Invoke();
        }
    }

    public static bool BannerWanted { get; private set; }

    public static bool Ready => true;

    /// <summary>There is an advert network, so what an advert earns carries its sign.</summary>
    public static bool Offered { get; set; }

    /// <summary>The last request failed for want of an advert.</summary>
    public static bool NoAdToShow => false;

    /// <summary>Whether the limits of this placement leave room for one more.</summary>
    public static bool Allowed(string placement) => true;

    public static void ShowRewarded(string placement, Action<bool> done) => done(true);

    public static void ShowInterstitial(string placement, Action done)
    {
        Asked?.Invoke(placement);
        done();
    }

    /// <summary>The screen pixels to keep free for a banner in the job of this number.</summary>
    public static float BannerRoom(int job) => 0;

    public static void Banner(bool show) => BannerWanted = show;
}
