namespace Tarvik.Ads;

/// <summary>
/// A mediation of many advert networks. Units are told apart by format and id. Every show ends with exactly one of <see cref="Hidden"/> and
/// <see cref="DisplayFailed"/>, and a rewarded one comes as Displayed, Clicked (any number), RevenuePaid, RewardReceived, Hidden; some
/// networks tell the reward only after the close.
/// </summary>
public interface IAdMediation
{
    event Action? Initialized;

    event Action<AdType, string, AdInfo>? Loaded, Displayed, Clicked, Hidden, RevenuePaid, RewardReceived;
    event Action<AdType, string, AdError>? LoadFailed;
    event Action<AdType, string, AdError, AdInfo>? DisplayFailed;

    /// <summary>Of the player's country, in capitals; empty until <see cref="Initialized"/>.</summary>
    string CountryCode { get; }

    /// <summary>Part of the name under which it tells of adverts that no other network has filled.</summary>
    string OwnNetworkName => "";

    /// <summary>Once a run, with the units that will be asked for, or none. The answer may take seconds.</summary>
    void Initialize(IReadOnlyCollection<string>? unitIds);

    void SetUserId(string id);

    /// <summary>Before <see cref="Initialize"/>.</summary>
    void SetSegment(int key, int value);

    void SetExtra(string key, string value);

    /// <summary>"jC7Fp" is the price floor: US dollars for 1000 impressions, as an invariant number.</summary>
    void SetUnitExtra(AdType format, string unit, string key, string? value);

    /// <summary>For the network's own adapters on this device.</summary>
    void SetUnitLocalExtra(AdType format, string unit, string key, object? value);

    /// <summary>Interstitial, Reward or AppOpen.</summary>
    void Load(AdType format, string unit);

    bool IsReady(AdType format, string unit);
    void Show(AdType format, string unit, string? placement = null);

    /// <summary>At the bottom centre; it loads, and loads anew, by itself.</summary>
    void CreateBanner(string unit);

    void ShowBanner(string unit);
    void HideBanner(string unit);

    /// <summary>Without a width, for the whole screen's.</summary>
    float AdaptiveBannerHeightDp(float? widthDp = null);

    /// <summary>The network's own screen for developers; false while it isn't initialized.</summary>
    bool ShowDebugger();
}
