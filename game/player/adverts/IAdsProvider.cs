namespace Velmora.Player;

/// <summary>Whoever serves the adverts of <see cref="AdsWrapper"/>. Every show ends with one of its two callbacks.</summary>
public interface IAdsProvider
{
    /// <summary>Of the advert that shows, in screen pixels.</summary>
    float BannerHeightInPixels { get; }

    bool IsRewardedReady { get; }
    bool IsInterstitialReady { get; }

    /// <param name="level">The number of the job that is being played.</param>
    void SetLevel(int level);

    void ShowBanner(string placement);
    void HideBanner();
    void ShowInterstitial(string placement, Action closed, Action failed);

    /// <param name="interstitialInstead">An interstitial may earn the reward where there is no rewarded advert.</param>
    void ShowRewarded(string placement, Action rewarded, Action failed, bool interstitialInstead);

    AdStatus Status(string placement, bool rewarded);

    /// <summary>The job from which the placement has adverts; none where no rule says so.</summary>
    int? LevelUnlock(string placement);

    bool BannerShows(string placement);
}
