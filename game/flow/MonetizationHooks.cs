using Tarvik.Ads;

namespace Velmora.Flow;

/// <summary>Leads every advert that the game asks for to the mediation, and the curtain to the mediation's door.</summary>
public static class MonetizationHooks
{
    public const string WinPlacement = "InterstitialWin", RetryPlacement = "InterstitialRetry";

    /// <summary>Of the screen's height.</summary>
    const float MaxBannerShare = 0.15f;

    /// <summary>The panels ask in every frame.</summary>
    const double ReadyKeep = 0.5;

    const bool InterstitialForRewarded = false;
    const string Shop = "shop";

    /// <summary>The number of the job in hand; 0 before there is one.</summary>
    public static int Job => GameFlow.Instance.IfAlive()?.JobIndex + 1 ?? 0;

    /// <summary>The pixels that the banner takes at the bottom.</summary>
    public static float BannerPx
    {
        get
        {
            float height = AdsWrapper.BannerHeightInPixels;
            // A surface that fills its panel is as wide, also before the panel of a resized window has been measured anew.
            float width = Quality.SurfaceShare < 1 ? Quality.Panel.w : Screen.Width;
            if (height > 0)
                height = AdaptiveHeight(width) ?? height;
            return MathF.Min(MathF.Floor(Screen.Width / width * height), MathF.Floor(Screen.Height * MaxBannerShare));
        }
    }

    /// <summary>Pixels to a density-independent one.</summary>
    public static float SystemDensity => Screen.Dpi / 160;

    public static void Connect()
    {
        var allowed = new Dictionary<string, (double At, bool Answer)>();
        (double At, bool Answer) ready = (double.NegativeInfinity, false);

        Ads.Provider = (placement, done) =>
        {
            TellJob();
            AdsWrapper.ShowRewardedVideo(Placement(placement), () => done(true), () => done(false), InterstitialForRewarded);
        };
        Ads.RewardedReady = placement => Allowed(placement) && AdsWrapper.IsRewardedVideoReady();
        Ads.RewardedAllowed = placement =>
        {
            if (!allowed.TryGetValue(placement, out var known) || !Fresh(known.At))
                allowed[placement] = known = (Clock.UnscaledTime, Allowed(placement));
            return known.Answer;
        };
        Ads.ReadyCheck = () =>
        {
            if (!Fresh(ready.At))
                ready = (Clock.UnscaledTime, AdsWrapper.IsRewardedVideoReady());
            return ready.Answer;
        };
        Ads.InterstitialProvider = (placement, done) =>
        {
            TellJob();
            AdsWrapper.ShowInterstitial(placement, done);
        };
        Ads.BannerProvider = show =>
        {
            TellJob();
            if (show)
                AdsWrapper.ShowBanner();
            else
                AdsWrapper.HideBanner();
        };
        Ads.BannerRoomProvider = job =>
        {
            AdsWrapper.SetLevel(job);
            return AdsWrapper.IsBannerAvailable ? BannerPx : 0;
        };
        Ads.Inspector = (device, closed) => AdNetworks.MobileAds?.OpenInspector(device, closed);
        Ads.MediationDebugger = () => AdNetworks.Mediation?.ShowDebugger() ?? false;

        AdsWrapper.Curtain = start => (Ads.Curtain ?? (static show => show()))(start);
        AdsWrapper.CurtainOff = () => Ads.CurtainOff?.Invoke();

        static bool Fresh(double at) => Clock.UnscaledTime - at is >= 0 and < ReadyKeep;
    }

    static void TellJob() => AdsWrapper.SetLevel(Job);

    static bool Allowed(string placement)
    {
        TellJob();
        return AdsWrapper.IsRewardAdsAvailable(Placement(placement));
    }

    /// <summary>All offers of the shop share one placement's limits.</summary>
    static string Placement(string placement) => placement.StartsWith(Shop + "_", StringComparison.Ordinal) ? Shop : placement;

    /// <summary>As the mediation lays its banner out for that many pixels; none when it can't say.</summary>
    static float? AdaptiveHeight(float width)
    {
        try
        {
            float density = SystemDensity;
            float? height = density > 0 ? AdNetworks.Mediation?.AdaptiveBannerHeightDp(MathF.Floor(width / density)) : null;
            return height > 0 ? MathF.Floor(density * height.Value) : null;
        }
        catch (Exception fault)
        {
            Log.Warn("[ads] banner height: " + fault.Message);
            return null;
        }
    }
}
