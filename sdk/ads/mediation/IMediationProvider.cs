namespace Tarvik.Ads;

/// <summary>The rules of the places where adverts are shown. <see cref="MediationManager"/> asks the one of the highest priority.</summary>
public interface IMediationProvider
{
    int Priority { get; }
    string Name { get; }

    bool CanShowAppOpen(string placementId);

    /// <summary>Once a run, in the frame after the start-up.</summary>
    void InitFromManager();

    void ShowBanner(string placement);
    void ShowInterstitial(string placementId, Action? onInterstitialClosed, Action? onFail, bool needAdBreak);
    void AdsClosed(AdType adType, string placementId);
    void ShowRewardedVideo(string placementId, Action? onRewardedComplete, Action? onFail, bool showInterstitialInstead);
    StatusAds? GetStatusAdsFromPlacement(string placementId, bool isRewarded);
    RewardedCallback? GetRewardedCallbackFromGroupId(string groupId);
    int GetMaxViewByGroupId(string groupId);
    int GetViewCountByGroupId(string groupId);
}

/// <summary>Whether an advert may show at a place, or what forbids it.</summary>
public enum StatusShowAds
{
    Active,
    LevelLimit,
    IntervalTime,
    IntervalLevel,
    IntervalBetweenIv,
    DayLimit,
    SessionLimit,
    LevelUnlock,
    DeActive,
    DayLimitGroup,
}

public sealed class StatusAds
{
    public StatusShowAds statusShowAds;

    /// <summary>Seconds until the interval that forbids it is over; -1 for none.</summary>
    public double remainingTime;

    /// <summary>-1 without a limit.</summary>
    public int remainingAttempts;

    /// <summary>Seconds until the day's limit of the group begins anew.</summary>
    public double remainingTimeForGroup;
}

/// <summary>What the settings of a place promise for watching.</summary>
public sealed class RewardedCallback
{
    public List<Reward> listReward = [];
}

public sealed class Reward
{
    public string name = "";
    public int amount;
    public string data = "";
}
