/*
 * Decides whether a placement may show an advert, and keeps the counts and times that this rests
 * on. GetStatusAdsFromPlacement checks the group's daily total first and then lets Judge go
 * through the placement's own rules. AdsClosed is the one place that counts a view: in the
 * placement's AdsValue, in the group's AdsMoInfo and in the last closing time of that advert type.
 * Counts of a past day or another level aren't cleared by a timer, but when they are next looked
 * at.
 */
using System.Globalization;
using Tarvik.Services;
using static Tarvik.Ads.SOAdsMOSetting;

namespace Tarvik.Ads;

// What was shown, and what the rules say to it.
public sealed partial class MediationMOProvider
{
    const string _FORMAT_DATE = "yyyy-MM-dd";
    const string _TIME_CLOSED_REWARDED = "tarvik_time_closed_rewarded";
    const string _TIME_CLOSED_INTERSTITIAL = "tarvik_time_closed_interstitial";
    const string _TIME_CLOSED_APP_OPEN = "tarvik_time_closed_app_open";

    /// <summary>
    /// A day back, so that before the first advert an interval shorter than a day blocks nothing.
    /// </summary>
    DateTime _timeRewardedClosed = LongAgo, _timeInterstitialClosed = LongAgo, _timeAppOpenClosed = LongAgo;

    static DateTime Now => TimeUtils.Now;

    /// <summary>Of no time zone, so that it stays the same day when it is read in another.</summary>
    static DateTime Day => DateTime.SpecifyKind(Now.Date, DateTimeKind.Unspecified);

    /// <summary>
    /// The invariant culture keeps the stored text comparable when the device's language changes.
    /// </summary>
    static string Today => Day.ToString(_FORMAT_DATE, CultureInfo.InvariantCulture);
    static DateTime LongAgo => TimeUtils.UTCNow.AddDays(-1);

    /// <summary>The one that is being played, or else the one before.</summary>
    static int Level => LevelData.Instance is { startCurrentLevel: false, level: var next } ? next - 1 : LevelData.Instance.level;

    public StatusAds GetStatusAdsFromPlacement(string placementId, bool isRewarded)
    {
        var status = new StatusAds { remainingTime = -1, remainingAttempts = -1 };
        // A placement in no group leaves here with the status that StatusAds starts with.
        if (GroupOf(placementId) is not { adsGroupConfig: { } group } manager)
            return status;
        var views = ViewInfo(manager.adsGroupValue.group!);
        // The old date stays, so the count is cleared at each look until AdsClosed writes today's
        // date with the next view.
        if (views.dateTime != Today)
            views.viewCount = 0;
        // A limit of 0 blocks from the start, since 0 views already reach it.
        if (group.maxTotalAds != -1 && views.viewCount >= group.maxTotalAds)
        {
            status.statusShowAds = StatusShowAds.DayLimitGroup;
            status.remainingTimeForGroup = SecondsLeftToday(manager.adsGroupValue.timeServer);
            return status;
        }

        // Neither can be null here: GroupOf picks only a group that has a rule for the placement.
        var rule = group.configAds![placementId]!;
        var seen = SeenAt(placementId);
        (status.statusShowAds, status.remainingTime) = Judge(rule, seen, isRewarded);
        // Comes after Judge, whose resets of the day and level counts, where it gets that far,
        // feed this subtraction.
        status.remainingAttempts = AttemptsLeft(rule, seen);
        return status;
    }

    public void AdsClosed(AdType adType, string placementId)
    {
        if (GroupOf(placementId) is not { } manager)
            return;
        var seen = SeenAt(placementId);
        // Both resets must come before the level is overwritten below. Afterwards seen.level would
        // equal Level, and the count of the earlier level would carry over.
        ForgetOtherDays(seen);
        ForgetOtherLevels(seen);
        (seen.level, seen.timeClosed) = (Level, TimeUtils.UTCNow);
        seen.dayCount++;
        seen.levelCount++;
        seen.sessionCount++;

        var views = ViewInfo(manager.adsGroupValue.group!);
        if (views.dateTime != Today)
            (views.viewCount, views.dateTime) = (0, Today);
        views.viewCount++;
        SaveViews();
        NoteClosed(adType);
        Saving.Try("the adverts' limits", () => SaveLoadHandler.Save(_ADS_LOAD_FROM_REMOTE_CONFIG, _dictionaryAdsManager));
    }

    /// <summary>
    /// Clears the counts even when the same level is played again, which ForgetOtherLevels can't
    /// notice because the number is unchanged.
    /// </summary>
    void OnStartSceneGame(int level)
    {
        foreach (var seen in _dictionaryAdsManager.Values.SelectMany(manager => manager.adsGroupValue.dictionaryAdsValue.Values))
            seen.levelCount = 0;
    }

    bool Allows(string placement, bool isRewarded) =>
        GetStatusAdsFromPlacement(placement, isRewarded).statusShowAds == StatusShowAds.Active;

    /// <summary>The first rule that forbids it, and the seconds until it no longer does, where that is known.</summary>
    (StatusShowAds, double) Judge(AdsConfigV3 rule, AdsValue seen, bool isRewarded)
    {
        if (!rule.isActive)
            return (StatusShowAds.DeActive, -1);
        if (Level < rule.levelUnlock)
            return (StatusShowAds.LevelUnlock, -1);
        if (Reached(rule.sessionLimit, seen.sessionCount))
            return (StatusShowAds.SessionLimit, -1);
        ForgetOtherDays(seen);
        if (Reached(rule.dayLimit, seen.dayCount))
            return (StatusShowAds.DayLimit, -1);
        // With an interval of 3 and the last advert in level 10, levels 11 and 12 are blocked and
        // 13 is free. A placement that has shown nothing has level 0, so levels 1 and 2 are
        // blocked as well.
        if (rule.intervalLevel != -1 && Math.Abs(Level - seen.level) < rule.intervalLevel)
            return (StatusShowAds.IntervalLevel, -1);
        // An interval of -1 needs no check of its own, because -1 less the time passed is never
        // above 0.
        if (SecondsLeft(seen.timeClosed, rule.intervalTime) is > 0 and var ownInterval)
            return (StatusShowAds.IntervalTime, ownInterval);
        ForgetOtherLevels(seen);
        if (Reached(rule.levelLimit, seen.levelCount))
            return (StatusShowAds.LevelLimit, -1);
        // The waits below hold for interstitials. App-open adverts skip them too, as
        // CanShowAppOpen asks with isRewarded set.
        if (isRewarded)
            return (StatusShowAds.Active, -1);
        if (SecondsLeft(_timeRewardedClosed, rule.intervalBetweenIv) is > 0 and var afterRewarded)
            return (StatusShowAds.IntervalBetweenIv, afterRewarded);
        // The placement's intervalTime is used a second time, now against the last interstitial in
        // any placement.
        return SecondsLeft(_timeInterstitialClosed, rule.intervalTime) is > 0 and var left
            ? (StatusShowAds.IntervalTime, left)
            : (StatusShowAds.Active, -1);
    }

    static bool Reached(int limit, int count) => limit != -1 && count >= limit;

    static int AttemptsLeft(AdsConfigV3 rule, AdsValue seen)
    {
        // No limit becomes int.MaxValue, so that Min passes over it. With 2 of 5 used in the
        // session, 9 of 10 in the day and no level limit, 1 is left.
        int least = Math.Min(
            Left(rule.sessionLimit, seen.sessionCount), Math.Min(Left(rule.dayLimit, seen.dayCount), Left(rule.levelLimit, seen.levelCount)));
        return least == int.MaxValue ? -1 : least;

        static int Left(int limit, int count) => limit == -1 ? int.MaxValue : limit - count;
    }

    /// <summary>A time that hasn't come yet was noted while the clock was wrong, and blocks nothing.</summary>
    static double SecondsLeft(DateTime since, double interval)
    {
        // With an interval of 60, an advert closed 45 seconds ago gives 15 and one closed 70
        // seconds ago gives -10. Callers take only what is above 0 as a wait.
        double passed = (TimeUtils.UTCNow - since).TotalSeconds;
        return passed < 0 ? 0 : interval - passed;
    }

    /// <summary>Whole seconds to the end of the day on which the rules came.</summary>
    static int SecondsLeftToday(DateTime rulesCame)
    {
        // Rules that came at 18:00 leave 21600 seconds; an hour later the answer is 18000, and
        // after midnight 0.
        double day = Math.Ceiling((rulesCame.Date.AddDays(1) - rulesCame).TotalSeconds);
        return (int)Math.Max(0, day - (Now - rulesCame).TotalSeconds);
    }

    static void ForgetOtherDays(AdsValue seen)
    {
        if (seen.currentDay != Day)
            (seen.dayCount, seen.currentDay) = (0, Day);
    }

    static void ForgetOtherLevels(AdsValue seen)
    {
        // The level itself isn't updated, since intervalLevel measures from the level of the last
        // advert.
        if (seen.level != Level)
            seen.levelCount = 0;
    }

    static AdsMoInfo ViewInfo(string group)
    {
        var all = GameData4MOInfo.Instance.viewCountInfo ??= [];
        if (!all.TryGetValue(group, out var info))
            all[group] = info = new AdsMoInfo { group = group };
        // Only a missing date is filled in. An old one must stay, because callers tell a new day
        // by it.
        info.dateTime ??= Today;
        return info;
    }

    static void SaveViews() => Saving.Try("the adverts' views", () => GameData4MOInfo.Instance.UpdateToServer());

    /// <summary>Counted in whatever group it was when it first showed.</summary>
    AdsValue SeenAt(string placement)
    {
        // Looks through every group, even one whose rules no longer name the placement, so that
        // moving it to another group doesn't wipe its counts.
        foreach (var manager in _dictionaryAdsManager.Values)
        {
            if (manager.adsGroupValue.dictionaryAdsValue.TryGetValue(placement, out var seen))
                return seen;
        }
        // Needs a placement that is in some group; both callers have checked that with GroupOf.
        return GroupOf(placement)!.adsGroupValue.dictionaryAdsValue[placement] = new AdsValue { currentDay = Day, timeClosed = LongAgo };
    }

    void NoteClosed(AdType adType)
    {
        var now = TimeUtils.UTCNow;
        if (adType == AdType.AppOpen)
            Keep(_TIME_CLOSED_APP_OPEN, _timeAppOpenClosed = now);
        else if (adType == AdType.Reward)
            Keep(_TIME_CLOSED_REWARDED, _timeRewardedClosed = now);
        else if (adType == AdType.Interstitial)
            Keep(_TIME_CLOSED_INTERSTITIAL, _timeInterstitialClosed = now);

        static void Keep(string key, DateTime time) => Saving.Try(key, () => SaveLoadHandler.Save(key, time));
    }

    void LoadCloseTimes()
    {
        // The present value is the fallback, so a key that was never saved leaves the field as it
        // is.
        _timeRewardedClosed = SaveLoadHandler.Load(_TIME_CLOSED_REWARDED, _timeRewardedClosed);
        _timeInterstitialClosed = SaveLoadHandler.Load(_TIME_CLOSED_INTERSTITIAL, _timeInterstitialClosed);
        _timeAppOpenClosed = SaveLoadHandler.Load(_TIME_CLOSED_APP_OPEN, _timeAppOpenClosed);
    }
}
