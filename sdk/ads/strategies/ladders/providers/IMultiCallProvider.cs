using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>A ladder: keeps full-screen adverts loaded from many units at once, and shows the one that earns most.</summary>
public interface IMultiCallProvider
{
    int GetIndex { get; }
    MediationType MediationType { get; }
    bool IsInterstitialReady { get; }
    bool IsRewardedVideoReady { get; }

    /// <summary>What would be shown now. Changes nothing.</summary>
    AdReadyInfo? PeekInterstitial();

    /// <summary>US dollars that the best ready advert earns for one impression; <see cref="AdTypeMultiCall.NO_AD"/> without one.</summary>
    double BestMaxRevenue(AdType type);

    /// <summary>Starts to load, once the mediation has started.</summary>
    void RegisterEvent();

    /// <summary>Ends in exactly one of the callbacks.</summary>
    /// <param name="showForRewarded">In place of a rewarded advert.</param>
    void ShowInterstitial(string? where, Action? onInterstitialClosed, Action? onFailed, bool showForRewarded);

    /// <summary>Ends in exactly one of the callbacks.</summary>
    /// <param name="allowInterstitial">An interstitial may take its place where it earns more.</param>
    void ShowRewardedVideo(string? where, Action? onRewardedComplete, Action? onFailed, bool allowInterstitial);
}
