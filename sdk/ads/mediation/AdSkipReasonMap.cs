/*
 * Translates the verdict on a place's rules into the reason that analytics records for a skipped
 * advert. Both day limits become DailyCap; a verdict without a case here, Active included, becomes
 * Other.
 */
using Tarvik.Analytics;

namespace Tarvik.Ads;

public static class AdSkipReasonMap
{
    public static AdSkipReason From(StatusShowAds verdict) => verdict switch
    {
        StatusShowAds.LevelLimit => AdSkipReason.LevelCap,
        StatusShowAds.IntervalTime => AdSkipReason.Cooldown,
        StatusShowAds.IntervalLevel => AdSkipReason.LevelInterval,
        StatusShowAds.IntervalBetweenIv => AdSkipReason.PostAdGrace,
        StatusShowAds.DayLimit or StatusShowAds.DayLimitGroup => AdSkipReason.DailyCap,
        StatusShowAds.SessionLimit => AdSkipReason.SessionCap,
        StatusShowAds.LevelUnlock => AdSkipReason.LevelGate,
        StatusShowAds.DeActive => AdSkipReason.Disabled,
        _ => AdSkipReason.Other,
    };
}
