/*
 * Ties each tier's floor to what adverts without a floor earn, and climbs as loads succeed. Start
 * comes first: it records the default multipliers that later restores index by rung. OnLoaded then
 * updates the base value and opens higher tiers, while OnLoadFailed lowers a tier before the base
 * class plans its retry.
 */
namespace Tarvik.Ads;

/// <summary>
/// Units without a floor come first, then tiers whose multipliers the ladder sets itself. Three tiers at a time are tried above the highest
/// that holds an advert; one that keeps failing sinks.
/// </summary>
public sealed class BatchLadder(MultiCallProvider provider, AdType type, BatchRules rules) : FormatLadder(provider, type)
{
    const int _GROUP_COUNT = 3;
    const float TierStep = 0.5f;

    readonly List<float> _listMultiplierDefault = [];
    int _defaultCount;
    bool _isBatchRunning;

    public override void Start()
    {
        if (_listMultiplierDefault.Count == 0)
            SetUp();
        foreach (var rung in Rungs)
        {
            RestoreMultiplier(rung);
            // Tiers wait for OnLoaded, since their floors are multiples of the base value.
            if (rung.index < _defaultCount)
                LoadAfter(rung, Stagger * rung.index);
        }
    }

    public override void OnLoaded(AdTypeMultiCall rung)
    {
        if (rules.AveragesBase)
            AverageBaseValue(rung);
        else if (rung.index == 0)
            BaseValue = rung.eCpm;

        int tier = rung.index - _defaultCount, anchor = HighestHeldTier();
        // Once a batch has run, a unit without a floor opens no more; a tier does so only if none
        // above it holds an advert.
        if (tier < 0 ? _isBatchRunning : tier < anchor)
            return;
        _isBatchRunning = true;
        // With two floorless units and tier 1 the highest held, start is 4, so rungs 4 to 6 are
        // tried.
        int start = _defaultCount + Math.Max(tier, anchor) + 1;
        for (int i = start; i < Math.Min(start + _GROUP_COUNT, Rungs.Count); i++)
        {
            if (!Rungs[i].isWaiting)
                LoadAfter(Rungs[i], BatchStagger * (i - start));
        }
    }

    public override void OnLoadFailed(AdTypeMultiCall rung)
    {
        int period = Provider.PeriodDecreaseFloor;
        // A period of 0 turns sinking off and must be ruled out before the remainder is taken.
        if (rung.index >= _defaultCount && period != 0 && rung.countLoadAttempt % period == 0)
        {
            // By the usual rules the lowest tier sinks from 1.5 to no less than 1.1; above a
            // neighbour at 1.5, the limit is 1.6.
            float lowest = rung.index == _defaultCount ? rules.Bottom : Rungs[rung.index - 1].multiplier + rules.Gap;
            rung.multiplier = MathF.Max(rung.multiplier - MultiplierStep, lowest);
        }
        base.OnLoadFailed(rung);
    }

    /// <summary>An interstitial's tier keeps what it has sunk to.</summary>
    public override void OnClosed(AdTypeMultiCall rung)
    {
        if (Type == AdType.Reward)
            RestoreMultiplier(rung);
        base.OnClosed(rung);
    }

    public override void OnTwinClosed(AdTypeMultiCall rung)
    {
        // Unlike OnClosed, this resets an interstitial's tier too.
        RestoreMultiplier(rung);
        base.OnClosed(rung);
    }

    void SetUp()
    {
        // Counted before Start overwrites the multipliers; rungs are sorted by floor, so the count
        // is also the first tier's index.
        _defaultCount = Rungs.Count(rung => rung.multiplier == 0);
        for (int tier = 0; tier < Rungs.Count - _defaultCount; tier++)
            _listMultiplierDefault.Add(rules.First + TierStep * tier);

        // It holds for both formats.
        if (Type == AdType.Reward)
            Provider.PeriodDecreaseFloor = MultiCall.Config.periodDecreaseFloor;
    }

    void RestoreMultiplier(AdTypeMultiCall rung) =>
        rung.multiplier = rung.index < _defaultCount ? 0 : _listMultiplierDefault[rung.index - _defaultCount];

    /// <summary>-1 for none.</summary>
    int HighestHeldTier()
    {
        for (int i = Rungs.Count - 1; i >= _defaultCount; i--)
        {
            if (Rungs[i].HoldsAd)
                return i - _defaultCount;
        }
        return -1;
    }
}
