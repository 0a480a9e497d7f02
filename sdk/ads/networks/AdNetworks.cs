namespace Tarvik.Ads;

/// <summary>
/// The advert networks of this run, filled at the start when the settings name one. While <see cref="Mediation"/> is none, nothing of the
/// advertising starts, loads or costs time.
/// <para>Whatever a network tells arrives on the main thread, in a later frame than the call that caused it.</para>
/// </summary>
public static class AdNetworks
{
    static AdNetworks() => App.Stopped += () => (Mediation, MobileAds, Consent, Pool, MakeNativeAd) = (null, null, null, null, null);

    /// <summary>The settings name a network.</summary>
    public static bool Present => Mediation != null;

    public static IAdMediation? Mediation { get; set; }
    public static IMobileAds? MobileAds { get; set; }
    public static IConsent? Consent { get; set; }
    public static IAdPoolPlugin? Pool { get; set; }

    /// <summary>Each load of a native advert has an object of its own.</summary>
    public static Func<INativeAdPlugin>? MakeNativeAd { get; set; }
}
