/*
 * Holds the advert unit ids and switches of a build, read by Load from the settings under the
 * class's own name. The fields keep separate ids for Android and iOS. The Use properties turn the
 * Android ids into yes or no through Given, and the properties with setters are further names for
 * the same fields.
 */
namespace Tarvik.Ads;

/// <summary>The advert units of a build. Ships empty: then no network starts. An id of blanks is none.</summary>
public sealed class SOMediationSetting
{
    /// <summary>
    /// One pair serves all the networks: the six AdmobId properties below read and write these two
    /// fields.
    /// </summary>
    public string admobAppIdAndroid = "", admobAppIdIOS = "";
    public string collapsibleBannerIdGmaAndroid = "", collapsibleBannerIdGmaIOS = "";
    public string nativeIdGmaAndroid = "", nativeIdGmaIOS = "";

    /// <summary>Switches the second network's app-open adverts on; <see cref="appOpenIdGAAndroid"/> is the unit that loads.</summary>
    public string appOpenIdGmaAndroid = "", appOpenIdGmaIOS = "";

    /// <summary>
    /// The Use properties look at the ids alone, not at this flag, useMax or useGma. A caller that
    /// needs both must ask both.
    /// </summary>
    public bool useIronSource;
    public string ironSourceAppKeyAndroid = "", ironSourceAppKeyIOS = "";
    public string interstitialIdAndroid = "", interstitialIdIOS = "";
    public string rewardedIdAndroid = "", rewardedIdIOS = "";
    public string bannerIdAndroid = "", bannerIdIOS = "";
    public string mrecIdAndroid = "", mrecIdIOS = "";
    public bool installAdapterIrs;

    public bool useMax;
    public string appLovinSdkKey = "";
    public string interstitialIdMaxAndroid = "", interstitialIdMaxIOS = "";
    public string rewardedIdMaxAndroid = "", rewardedIdMaxIOS = "";
    public string AppOpenIdMaxAndroid = "", AppOpenIdMaxIOS = "";

    /// <summary>Seconds between two app-open adverts.</summary>
    public float cooldownTimeMax = 60;

    /// <summary>No app-open advert before this level.</summary>
    public int minLevelShowAoaMax;

    /// <summary>
    /// The Android id alone decides UseBannerMax, and with it whether TarvikMaxService loads a
    /// banner.
    /// </summary>
    public string bannerIdMaxAndroid = "", bannerIdMaxIOS = "";
    public bool useButtonCloseBanner;
    public string appIdAmazonMaxAndroid = "", appIdAmazonMaxIOS = "", bannerIdAmazonMaxAndroid = "", bannerIdAmazonMaxIOS = "";
    public string mrecAdsIdMaxAndroid = "", mrecAdsIdMaxIOS = "";
    public string mrecAdsIdAmazonMaxAndroid = "", mrecAdsIdAmazonMaxIOS = "";
    public bool installAdapterMax;

    public bool useGma;
    public string interstitialIdGAAndroid = "", interstitialIdGAIOS = "";
    /// <summary>
    /// UseInterstitialGa doesn't look at these: with an id here and none in interstitialIdGAAndroid
    /// it stays false.
    /// </summary>
    public string interstitialIdMultiCallGAAndroid = "", interstitialIdMultiCallGAIOS = "";
    public string rewardedIdGAAndroid = "", rewardedIdGAIOS = "";
    /// <summary>
    /// Likewise left out of UseRewardedGa, which asks for rewardedIdGAAndroid.
    /// </summary>
    public string rewardedIdMultiCallGAAndroid = "", rewardedIdMultiCallGAIOS = "";
    public string appOpenIdGAAndroid = "", appOpenIdGAIOS = "";

    /// <inheritdoc cref="cooldownTimeMax"/>
    public float cooldownTimeGa = 60;

    public string bannerIdGAAndroid = "", bannerIdGAIOS = "";
    public string mrecAdsGAAndroid = "", mrecAdsGAIOS = "";
    public bool installAdapterGma;

    /// <summary>The chosen network waits for <see cref="MediationManager.InitMediation"/>.</summary>
    public bool manualInit;

    /// <summary>
    /// True once the Android id has a character that isn't blank; the iOS id takes no part, in this
    /// switch and in those that follow.
    /// </summary>
    public bool UseBannerIrs => Given(bannerIdAndroid);
    public bool UseMrecIrs => Given(mrecIdAndroid);
    public bool UseInterstitialIrs => Given(interstitialIdAndroid);
    public bool UseRewardedIrs => Given(rewardedIdAndroid);
    /// <summary>
    /// Rests on the Gma field, while UseAppOpenGa rests on appOpenIdGAAndroid, so one can be true
    /// and the other false.
    /// </summary>
    public bool UseAppOpenIrs => Given(appOpenIdGmaAndroid);

    public bool UseBannerMax => Given(bannerIdMaxAndroid);
    public bool UseMrecMax => Given(mrecAdsIdMaxAndroid);
    public bool UseInterstitialMax => Given(interstitialIdMaxAndroid);
    public bool UseRewardedMax => Given(rewardedIdMaxAndroid);
    /// <summary>
    /// TarvikMaxService asks this twice: before the start, to give the ladder the unit, and after
    /// it, to begin the app-open adverts.
    /// </summary>
    public bool UseAppOpenMax => Given(AppOpenIdMaxAndroid);

    public bool UseBannerGa => Given(bannerIdGAAndroid);
    public bool UseCollapsibleBannerGa => Given(collapsibleBannerIdGmaAndroid);
    public bool UseNativeAdsGa => Given(nativeIdGmaAndroid);
    public bool UseMrecAdsGa => Given(mrecAdsGAAndroid);
    public bool UseInterstitialGa => Given(interstitialIdGAAndroid);
    public bool UseRewardedGa => Given(rewardedIdGAAndroid);
    public bool UseAppOpenGa => Given(appOpenIdGAAndroid);

    /// <summary>
    /// Three names for one field: setting AdmobIdMaxAndroid to "a" makes AdmobIdAndroid and
    /// AdmobIdGmaAndroid read "a" as well.
    /// </summary>
    public string AdmobIdAndroid { get => admobAppIdAndroid; set => admobAppIdAndroid = value; }
    public string AdmobIdMaxAndroid { get => admobAppIdAndroid; set => admobAppIdAndroid = value; }
    public string AdmobIdGmaAndroid { get => admobAppIdAndroid; set => admobAppIdAndroid = value; }
    public string AdmobIdIOS { get => admobAppIdIOS; set => admobAppIdIOS = value; }
    public string AdmobIdMaxIOS { get => admobAppIdIOS; set => admobAppIdIOS = value; }
    public string AdmobIdGmaIOS { get => admobAppIdIOS; set => admobAppIdIOS = value; }
    /// <summary>
    /// Setting this changes UseCollapsibleBannerGa too, as both rest on the same field.
    /// </summary>
    public string CollapsibleBannerIdAndroid { get => collapsibleBannerIdGmaAndroid; set => collapsibleBannerIdGmaAndroid = value; }
    public string CollapsibleBannerIdIOS { get => collapsibleBannerIdGmaIOS; set => collapsibleBannerIdGmaIOS = value; }
    /// <summary>
    /// The same holds for UseNativeAdsGa.
    /// </summary>
    public string NativeIdAndroid { get => nativeIdGmaAndroid; set => nativeIdGmaAndroid = value; }
    public string NativeIdIOS { get => nativeIdGmaIOS; set => nativeIdGmaIOS = value; }

    /// <summary>
    /// Can be null. TarvikMaxService then takes a fresh object, whose empty ids leave the Use
    /// switches false.
    /// </summary>
    public static SOMediationSetting? Load() => Settings.Read<SOMediationSetting>(nameof(SOMediationSetting));

    /// <summary>
    /// Null, an empty text and blanks alike count as no id, so "  " switches nothing on.
    /// </summary>
    static bool Given(string? id) => !string.IsNullOrWhiteSpace(id);
}
