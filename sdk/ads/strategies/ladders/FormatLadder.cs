namespace Tarvik.Ads;

/// <summary>How a ladder loads one format.</summary>
public abstract class FormatLadder(MultiCallProvider provider, AdType type)
{
    public const double ReloadDelay = 1;

    /// <summary>Between the first loads.</summary>
    protected const double Stagger = 5;

    /// <summary>Between the loads that follow from one that succeeded.</summary>
    protected const double BatchStagger = 0.1;

    /// <summary>By which a rung sinks that keeps failing.</summary>
    protected const float MultiplierStep = 0.1f;

    /// <summary>However the server sets the delays, a unit that fails isn't asked again at once.</summary>
    const int ShortestRetry = 1;

    int floorlessCount;
    double floorlessRevenue;

    /// <summary>A rung is passed over while a better one holds an advert.</summary>
    public virtual bool SkipLoadWhenHigherTierLoaded => true;

    protected AdType Type => type;
    protected MultiCallProvider Provider => provider;

    /// <summary>From the lowest floor up; a rung's index is its place here.</summary>
    protected IList<AdTypeMultiCall> Rungs => MultiCall.Instance.Entries(type).Values;

    protected ref double BaseValue => ref MultiCall.Instance.BaseValue(type);

    public abstract void Start();

    public virtual bool CanLoad(AdTypeMultiCall rung) => true;

    /// <summary>The floor of the load that is about to go out, in US dollars for 1000 impressions; none to send none.</summary>
    public virtual double? PrepareRequest(AdTypeMultiCall rung) => BaseValue * rung.multiplier * MultiCall.MULTIPLIER;

    public virtual void OnLoaded(AdTypeMultiCall rung)
    {
    }

    /// <summary>The rung still counts as loading.</summary>
    public virtual void OnLoadFailed(AdTypeMultiCall rung) => LoadAfter(rung, RetryDelay(rung));

    public virtual void OnClosed(AdTypeMultiCall rung) => LoadAfter(rung, ReloadDelay);

    /// <summary>A rewarded advert of a unit that serves this format too was closed.</summary>
    public virtual void OnTwinClosed(AdTypeMultiCall rung)
    {
    }

    /// <summary>A rung has one load ahead of it: of all that are asked for, the earliest.</summary>
    public void LoadAfter(AdTypeMultiCall rung, double seconds)
    {
        if (!(rung.plannedLoad <= Clock.Real + seconds))
            PlanLoad(rung, seconds);
    }

    /// <summary>In place of the load that was ahead of it.</summary>
    protected void PlanLoad(AdTypeMultiCall rung, double seconds)
    {
        double due = Clock.Real + seconds;
        rung.plannedLoad = due;
        MultiCall.DelayCall(seconds, () =>
        {
            if (rung.plannedLoad != due)
                return;
            rung.plannedLoad = null;
            OnLoadDue(rung);
        });
    }

    protected virtual void OnLoadDue(AdTypeMultiCall rung) => provider.LoadAd(type, rung);

    /// <summary>The base value is the mean of what all adverts without a floor would have earned.</summary>
    protected void AverageBaseValue(AdTypeMultiCall rung)
    {
        if (rung.multiplier == 0)
            BaseValue = (floorlessRevenue += rung.eCpm) / ++floorlessCount;
    }

    /// <summary>By the number of failures; the last delay goes on.</summary>
    protected static int RetryDelay(AdTypeMultiCall rung)
    {
        var delays = rung.listTimeRetry;
        if (delays.Count == 0)
            return ShortestRetry;
        return Math.Max(ShortestRetry, delays[Math.Clamp(rung.countLoadAttempt - 1, 0, delays.Count - 1)]);
    }
}
