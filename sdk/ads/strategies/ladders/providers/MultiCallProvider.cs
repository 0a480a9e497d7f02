using System.Collections;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// What all ladders share: each load passes through <see cref="LoadAd"/>, and a show takes the advert that earns most. What to load when,
/// and under which floor, is up to the <see cref="FormatLadder"/> of each format; the network's part, to the classes between.
/// </summary>
public abstract partial class MultiCallProvider : IMultiCallProvider
{
    FormatLadder? _interstitial, _rewarded;

    /// <summary>Only the lowest rung of each format is loaded. For the rest of the run.</summary>
    bool throttled;

    public abstract int GetIndex { get; }
    public abstract MediationType MediationType { get; }

    public bool IsInterstitialReady => IsAnyReady(AdType.Interstitial);
    public bool IsRewardedVideoReady => IsAnyReady(AdType.Reward);

    public double BestMaxRevenue(AdType type) => Best(type, readyOnly: true)?.eCpm ?? AdTypeMultiCall.NO_AD;

    /// <summary>After each so many failed loads in a row, most ladders lower the rung's floor. Read when they set up their tiers.</summary>
    public int PeriodDecreaseFloor { get; set; }

    public virtual void RegisterEvent()
    {
        RegisterNotices();
        LoadInterstitial();
        LoadRewarded();
        DeviceSignals.LowMemory += OnLowMemory;
        MainGameObj.Instance.StartRoutine(WatchForLostAds());
    }

    /// <summary>Starts the format, or starts it again when a show found nothing.</summary>
    public virtual void LoadInterstitial() => Ladder(AdType.Interstitial).Start();

    /// <inheritdoc cref="LoadInterstitial"/>
    public virtual void LoadRewarded() => Ladder(AdType.Reward).Start();

    /// <summary>Loads the rung, unless it is busy or its advert wouldn't be worth it.</summary>
    public void LoadAd(AdType type, AdTypeMultiCall rung)
    {
        throttled |= MultiCall.Instance.IsUseMobileData;
        var ladder = Ladder(type);
        if (ladder.SkipLoadWhenHigherTierLoaded && IsOutbid(type, rung))
            return;
        if (IsReady(type, rung.adUnitId) || rung.isWaiting || !ladder.CanLoad(rung) || (throttled && rung.index != 0))
            return;

        Request(type, rung, ladder.PrepareRequest(rung));
        rung.timeLoad = TimeUtils.UTCNow;
        rung.isWaiting = true;
        rung.countLoadAttempt++;
        LogInstance.Instance.CountRequest(rung.adUnitId, type, $"client-{MultiCall.ProviderIndex}");
    }

    public FormatLadder Ladder(AdType type) =>
        type == AdType.Reward ? _rewarded ??= MakeLadder(type) : _interstitial ??= MakeLadder(type);

    protected abstract FormatLadder MakeLadder(AdType type);

    /// <summary>Has the network tell of its adverts.</summary>
    protected abstract void RegisterNotices();

    /// <summary>The network holds an advert of the unit.</summary>
    protected abstract bool IsReady(AdType type, string adUnitId);

    /// <param name="floor">US dollars for 1000 impressions; none leaves the unit's floor as it was.</param>
    protected abstract void Request(AdType type, AdTypeMultiCall rung, double? floor);

    protected abstract void Show(AdType type, string adUnitId, string where);

    protected bool IsAnyReady(AdType type)
    {
        foreach (var rung in Rungs(type))
        {
            if (IsReady(type, rung.adUnitId))
                return true;
        }
        return SecondaryAdSource.IsReady(type);
    }

    static IList<AdTypeMultiCall> Rungs(AdType type) => MultiCall.Instance.Entries(type).Values;

    /// <summary>A better rung holds an advert already; for a rewarded one, an equal rung does too.</summary>
    static bool IsOutbid(AdType type, AdTypeMultiCall rung)
    {
        if (rung.multiplier is 0 or -1)
            return false;
        foreach (var other in Rungs(type))
        {
            if (other.HoldsAd && (other.multiplier > rung.multiplier || (type == AdType.Reward && other.multiplier == rung.multiplier)))
                return true;
        }
        return false;
    }

    /// <summary>The rung whose advert earns most; the lowest of equal ones. Perhaps one that holds none.</summary>
    AdTypeMultiCall? Best(AdType type, bool readyOnly)
    {
        AdTypeMultiCall? best = null;
        foreach (var rung in Rungs(type))
        {
            if ((best == null || rung.eCpm > best.eCpm) && (!readyOnly || IsReady(type, rung.adUnitId)))
                best = rung;
        }
        return best;
    }

    /// <summary>An advert can be lost without a word: it expires, or its show never begins. Nothing else has the unit load again.</summary>
    IEnumerator WatchForLostAds()
    {
        while (true)
        {
            yield return Wait.RealSeconds(AdServiceHost.LostCheckSeconds);
            foreach (var type in new[] { AdType.Interstitial, AdType.Reward })
            {
                foreach (var rung in Rungs(type).Where(rung => rung.HoldsAd && !IsReady(type, rung.adUnitId)))
                {
                    rung.eCpm = AdTypeMultiCall.NO_AD;
                    Ladder(type).LoadAfter(rung, 0);
                }
            }
        }
    }

    void OnLowMemory()
    {
        Heap.GiveBack();
        if (throttled)
            return;
        throttled = true;
        int held = Rungs(AdType.Interstitial).Concat(Rungs(AdType.Reward)).Count(rung => rung.eCpm != AdTypeMultiCall.NO_AD);
        new MThrottledLog(Hardware.MemoryMegabytes / 1024f, held, GetIndex).Send();
    }
}
