namespace Velmora.Player;

/// <summary>
/// The game's door to the mediation. It asks a placement's limits before each full-screen advert, puts the curtain round one that is ready,
/// and answers every request exactly once.
/// </summary>
public static class AdsWrapper
{
    const string BannerPlacement = "Banner";

    static IAdsProvider provider = new NoAdsProvider();

    static AdsWrapper() => App.Stopped += () =>
        (provider, EnableAds, Curtain, CurtainOff, Noted) = (new NoAdsProvider(), true, null, null, null);

    /// <summary>While it is off nothing shows, and every reward is given.</summary>
    public static bool EnableAds { get; set; } = true;

    /// <summary>Covers the screen, and then runs what it is given.</summary>
    public static Action<Action>? Curtain { get; set; }

    public static Action? CurtainOff { get; set; }

    /// <summary>For developers: hears what becomes of each request, and whether that is a failure or a refusal.</summary>
    public static Action<string, bool>? Noted { get; set; }

    public static bool IsShowBanner => EnableAds;
    public static float BannerHeightInPixels => IsShowBanner ? provider.BannerHeightInPixels : 0;
    public static bool IsBannerAvailable => IsShowBanner && provider.BannerShows(BannerPlacement);

    /// <summary>None for one that serves nothing.</summary>
    public static void Use(IAdsProvider? adsProvider) => provider = adsProvider ?? new NoAdsProvider();

    public static void SetLevel(int level) => provider.SetLevel(level);

    public static void ShowBanner()
    {
        if (!IsShowBanner)
            return;
        provider.ShowBanner(BannerPlacement);
        Noted?.Invoke("banner: hiện", false);
    }

    public static void HideBanner()
    {
        provider.HideBanner();
        Noted?.Invoke("banner: ẩn", false);
    }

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
            Noted?.Invoke($"interstitial '{placement}': bỏ qua, {WhyNoInterstitial(placement)}", false);
            onDone?.Invoke();
            return;
        }
        var answer = new Answer("interstitial", placement);
        Action closed = answer.Once(onDone, "đã đóng", bad: false), failed = answer.Once(onDone, "không hiện được", bad: true);
        Run(() => provider.ShowInterstitial(placement, closed, failed), provider.IsInterstitialReady, failed);
    }

    /// <summary>One of the two callbacks is called.</summary>
    public static void ShowRewardedVideo(string placement, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead)
    {
        if (!EnableAds)
        {
            Noted?.Invoke($"rewarded '{placement}': ads đang tắt, trả thưởng luôn", false);
            onRewardedComplete?.Invoke();
            return;
        }
        var status = GetAdStatus(placement, rewarded: true);
        if (status != AdStatus.Available)
        {
            Noted?.Invoke($"rewarded '{placement}': giới hạn chặn, {status}", true);
            onFail?.Invoke();
            return;
        }
        bool ready = provider.IsRewardedReady;
        Noted?.Invoke($"rewarded '{placement}': {(ready ? "mở quảng cáo" : "chưa có quảng cáo sẵn sàng")}", !ready);
        var answer = new Answer("rewarded", placement);
        var rewarded = answer.Once(onRewardedComplete, "đã nhận thưởng", bad: false);
        var failed = answer.Once(onFail, "không có thưởng", bad: true);
        Run(() => provider.ShowRewarded(placement, rewarded, failed, showInterstitialInstead), ready, failed);
    }

    static string WhyNoInterstitial(string placement) =>
        EnableAds ? $"giới hạn: {GetAdStatus(placement, rewarded: false)}" : "ads đang tắt";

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
    sealed class Answer(string kind, string placement)
    {
        bool finished;

        public Action Once(Action? callback, string end, bool bad) => () =>
        {
            if (finished)
                return;
            finished = true;
            Noted?.Invoke($"{kind} '{placement}': {end}", bad);
            CurtainOff?.Invoke();
            callback?.Invoke();
        };
    }
}
