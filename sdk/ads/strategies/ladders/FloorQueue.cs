namespace Tarvik.Ads;

/// <summary>
/// Units without a floor tell what an advert is worth. Above them, only the lowest few tiers that are empty may load; one that fails keeps
/// its place while it waits to try again.
/// </summary>
public class FloorQueue(MultiCallProvider provider, AdType type) : FormatLadder(provider, type)
{
    const int _GROUP_COUNT = 3;
    const float LowestMultiplier = 1;

    /// <summary>As the server set them, from the lowest tier up.</summary>
    readonly List<float> _configMultipliers = [];

    int _defaultCount;

    /// <summary>An advert without a floor has loaded, so there is a base value.</summary>
    bool started;

    public override bool SkipLoadWhenHigherTierLoaded => false;

    /// <summary>How many tiers may load or wait at once.</summary>
    protected virtual int MaxConcurrent => _GROUP_COUNT;

    /// <summary>So many failures in a row make a tier sink; below 1, none do.</summary>
    protected virtual int FailsToDecrease => Provider.PeriodDecreaseFloor;

    /// <summary>Nothing speaks against a request of whichever unit.</summary>
    protected virtual bool MayRequest => true;

    public override void Start()
    {
        if (_configMultipliers.Count == 0)
        {
            _defaultCount = Rungs.Count(IsDefault);
            _configMultipliers.AddRange(Rungs.Skip(_defaultCount).Select(rung => rung.multiplier));
            Provider.PeriodDecreaseFloor = MultiCall.Config.periodDecreaseFloor;
        }
        foreach (var rung in Rungs)
        {
            RestoreMultiplier(rung);
            if (rung.index < _defaultCount)
                StartDefault(rung);
        }
    }

    public override bool CanLoad(AdTypeMultiCall rung) =>
        MayRequest && (IsDefault(rung) || (started && TargetFloors().Contains(rung) && BusyCount(except: rung) < MaxConcurrent));

    public override void OnLoaded(AdTypeMultiCall rung)
    {
        if (IsDefault(rung))
        {
            BaseValue = rung.eCpm;
            started = true;
        }
        Refill();
    }

    public override void OnLoadFailed(AdTypeMultiCall rung)
    {
        if (IsDefault(rung))
        {
            base.OnLoadFailed(rung);
            return;
        }
        DecreaseMultiplier(rung);
        RetryFloor(rung);
    }

    public override void OnClosed(AdTypeMultiCall rung)
    {
        if (IsDefault(rung))
        {
            base.OnClosed(rung);
            return;
        }
        RestoreMultiplier(rung);
        Refill();
    }

    protected static bool IsDefault(AdTypeMultiCall rung) => rung.multiplier == 0;

    protected virtual void StartDefault(AdTypeMultiCall rung) => LoadAfter(rung, Stagger * rung.index);

    /// <summary>It takes no part until something frees it.</summary>
    protected virtual bool IsStopped(AdTypeMultiCall rung) => false;

    protected override void OnLoadDue(AdTypeMultiCall rung)
    {
        base.OnLoadDue(rung);
        if (!IsDefault(rung) && !rung.isWaiting)
            Refill();
    }

    /// <summary>Has the lowest empty tiers load, as far as there are places.</summary>
    protected void Refill()
    {
        if (!started)
            return;
        var target = TargetFloors();
        foreach (var rung in Rungs)
        {
            if (!IsDefault(rung) && !target.Contains(rung))
                rung.plannedLoad = null;
        }
        if (!MayRequest)
            return;
        int free = MaxConcurrent - BusyCount();
        foreach (var rung in target)
        {
            if (IsBusy(rung) || free < 1)
                continue;
            Provider.LoadAd(Type, rung);
            if (rung.isWaiting)
                free--;
        }
    }

    /// <summary>In a later frame, when a failed tier no longer counts as loading.</summary>
    protected void RefillSoon() => MultiCall.DelayCall(0, Refill);

    /// <summary>The tier keeps its place while it waits, unless another has taken it.</summary>
    protected void RetryFloor(AdTypeMultiCall rung)
    {
        if (TargetFloors().Contains(rung))
            PlanLoad(rung, RetryDelay(rung));
        else
            RefillSoon();
    }

    /// <summary>No lower than the tier beneath it was set.</summary>
    protected void DecreaseMultiplier(AdTypeMultiCall rung)
    {
        if (FailsToDecrease < 1 || rung.countLoadAttempt < 1 || rung.countLoadAttempt % FailsToDecrease != 0)
            return;
        int tier = rung.index - _defaultCount;
        float limit = tier == 0 ? LowestMultiplier : _configMultipliers[tier - 1];
        if (limit < rung.multiplier)
            rung.multiplier = MathF.Max(limit, rung.multiplier - MultiplierStep);
    }

    protected void RestoreMultiplier(AdTypeMultiCall rung) =>
        rung.multiplier = rung.index < _defaultCount ? 0 : _configMultipliers[rung.index - _defaultCount];

    static bool IsBusy(AdTypeMultiCall rung) => rung.isWaiting || rung.plannedLoad != null;

    AdTypeMultiCall[] TargetFloors() =>
        [.. Rungs.Where(rung => !IsDefault(rung) && !rung.HoldsAd && !IsStopped(rung)).Take(MaxConcurrent)];

    int BusyCount(AdTypeMultiCall? except = null) => Rungs.Count(rung => !IsDefault(rung) && rung != except && IsBusy(rung));
}
