namespace Tarvik.Ads;

/// <summary>
/// The floor queue in generations: every advert without a floor that loads is a new base, with which the count of failures begins again.
/// Nothing is asked for while the device is offline or enough adverts are held.
/// </summary>
public sealed class MultiCallMaxProvider8Format(MultiCallMaxProvider8 provider, AdType type) : FloorQueue(provider, type)
{
    readonly Dictionary<AdTypeMultiCall, SlotState> _states = [];
    int _generation;

    protected override int MaxConcurrent => Config.MaxConcurrentFloor;
    protected override int FailsToDecrease => Config.failsToDecreaseMultiplier;
    protected override bool MayRequest => !provider.IsOffline() && !IsCacheFull;

    MultiCallMaxProvider8FormatSettings Config => MultiCallMaxProvider8Config.Current.For(Type == AdType.Reward);
    bool IsCacheFull => Config.maxCached is var most and >= 1 && Rungs.Count(rung => rung.HoldsAd) >= most;

    /// <summary>The request belongs to the current generation.</summary>
    public override double? PrepareRequest(AdTypeMultiCall rung)
    {
        State(rung).Generation = _generation;
        return base.PrepareRequest(rung);
    }

    public override void OnLoaded(AdTypeMultiCall rung)
    {
        if (IsDefault(rung))
            StartNewBase();
        else if (State(rung).Generation == _generation)
            State(rung).Fails = 0;
        else
            ResetSlot(rung);
        base.OnLoaded(rung);
    }

    public override void OnLoadFailed(AdTypeMultiCall rung)
    {
        // That says nothing of the unit, and the network's return starts everything again.
        if (provider.IsOffline())
        {
            rung.countLoadAttempt = Math.Max(0, rung.countLoadAttempt - 1);
            return;
        }
        if (IsDefault(rung))
        {
            PlanLoad(rung, RetryDelay(rung));
            return;
        }
        var state = State(rung);
        if (state.Generation != _generation)
        {
            ResetSlot(rung);
            RefillSoon();
            return;
        }
        state.Fails++;
        DecreaseMultiplier(rung);
        int limit = Config.MaxFails(rung.adUnitId);
        state.IsExhausted = limit >= 1 && state.Fails >= limit;
        RetryFloor(rung);
    }

    public override void OnClosed(AdTypeMultiCall rung)
    {
        RestoreMultiplier(rung);
        Resume(ReloadDelay, overridePendingRetry: false);
    }

    /// <summary>Has all load that is empty.</summary>
    public void Resume(double firstDelay, bool overridePendingRetry)
    {
        int order = 0;
        foreach (var rung in Rungs)
        {
            if (IsDefault(rung) && !rung.isWaiting && !rung.HoldsAd && (overridePendingRetry || rung.plannedLoad == null))
                PlanLoad(rung, firstDelay + Config.DefaultLoadDelay(rung.adUnitId, order++));
        }
        Refill();
    }

    protected override void StartDefault(AdTypeMultiCall rung) => PlanLoad(rung, Config.DefaultLoadDelay(rung.adUnitId, rung.index));

    protected override bool IsStopped(AdTypeMultiCall rung) => State(rung).IsExhausted;

    /// <summary>A rung that is loading finishes under the old base, and is reset when its answer comes.</summary>
    void StartNewBase()
    {
        _generation++;
        foreach (var rung in Rungs)
        {
            if (!IsDefault(rung))
                rung.plannedLoad = null;
            if (rung.isWaiting)
                continue;
            if (IsDefault(rung))
                rung.countLoadAttempt = 0;
            else
                ResetSlot(rung);
        }
    }

    void ResetSlot(AdTypeMultiCall rung)
    {
        RestoreMultiplier(rung);
        rung.countLoadAttempt = 0;
        _states[rung] = new() { Generation = _generation };
    }

    SlotState State(AdTypeMultiCall rung) =>
        _states.TryGetValue(rung, out var state) ? state : _states[rung] = new() { Generation = _generation };

    sealed class SlotState
    {
        /// <summary>To which the last request or reset belongs.</summary>
        public int Generation;

        /// <summary>In that generation.</summary>
        public int Fails;

        /// <summary>The tier rests until the next generation.</summary>
        public bool IsExhausted;
    }
}
