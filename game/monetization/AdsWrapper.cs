namespace Velmora.Monetization;

/// <summary>
/// The game's door to the mediation. It asks a placement's limits before each full-screen advert, puts the curtain round one that is ready,
/// and answers every request exactly once.
/// </summary>
public static class AdsWrapper
{
    const string BannerPlacement = "Banner";

    static IAdsProvider provider = new NoAdsProvider();

    static AdsWrapper() => App.Stopped += () => (provider, EnableAds, Curtain, CurtainOff) = (new NoAdsProvider(), true, null, null);

    /// <summary>While it is off nothing shows, and every reward is given.</summary>
    public static bool EnableAds { get; set; } = true;

    /// <summary>Covers the screen, and then runs what it is given.</summary>
    public static Action<Action>? Curtain { get; set; }

    public static Action? CurtainOff { get; set; }

    public static bool IsShowBanner => EnableAds;
    public static float BannerHeightInPixels => IsShowBanner ? provider.BannerHeightInPixels : 0;
    public static bool IsBannerAvailable => IsShowBanner && provider.BannerShows(BannerPlacement);

    /// <summary>None for one that serves nothing.</summary>
    public static void Use(IAdsProvider? adsProvider) => provider = adsProvider ?? new NoAdsProvider();

    public static void SetLevel(int level) => provider.SetLevel(level);

    public static void ShowBanner()
    {
        if (IsShowBanner)
            provider.ShowBanner(BannerPlacement);
    }

    public static void HideBanner() => provider.HideBanner();

    public static AdStatus GetAdStatus(string placement, bool rewarded) => provider.Status(placement, rewarded);

    public static bool IsInterAdsAvailable(string placement) => GetAdStatus(placement, rewarded: false) == AdStatus.Available;

    public static bool IsRewardAdsAvailable(string placement) => GetAdStatus(placement, rewarded: true) == AdStatus.Available;

    public static bool IsRewardedVideoReady() => provider.IsRewardedReady;

    public static int? LevelUnlock(string placement) => provider.LevelUnlock(placement);

    public static bool CanShowInterstitial(string placement) => EnableAds && IsInterAdsAvailable(placement);

    public static void ShowInterstitial(string placement, Action? onDone)
    {
        if (!CanShowInterstitial(placement))
        {
            onDone?.Invoke();
            return;
        }
        var answer = new Answer();
        Action done = answer.Once(onDone);
        Run(() => provider.ShowInterstitial(placement, done, done), provider.IsInterstitialReady, done);
    }

    /// <summary>One of the two callbacks is called.</summary>
    public static void ShowRewardedVideo(string placement, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead)
    {
        if (!EnableAds)
        {
            onRewardedComplete?.Invoke();
            return;
        }
        if (!IsRewardAdsAvailable(placement))
        {
            onFail?.Invoke();
            return;
        }
        var answer = new Answer();
        Action rewarded = answer.Once(onRewardedComplete), failed = answer.Once(onFail);
        Run(() => provider.ShowRewarded(placement, rewarded, failed, showInterstitialInstead), provider.IsRewardedReady, failed);
    }

    /// <summary>Without an advert at hand the screen stays as it is: most likely none will come.</summary>
    static void Run(Action show, bool ready, Action failed)
    {
        if (ready && Curtain is { } curtain)
            curtain(Guarded);
        else
            Guarded();

        void Guarded()
        {
            try
            {
                show();
            }
            catch (Exception fault)
            {
                Log.Error("[ads] an advert could not be shown", fault);
                failed();
            }
        }
    }

    /// <summary>Whichever callback of a request comes first is its answer.</summary>
    sealed class Answer
    {
        bool finished;

        public Action Once(Action? callback) => () =>
        {
            if (finished)
                return;
            finished = true;
            CurtainOff?.Invoke();
            callback?.Invoke();
        };
    }
}
