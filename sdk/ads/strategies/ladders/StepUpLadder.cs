namespace Tarvik.Ads;

/// <summary>Begins with the units without a floor. Each advert that loads has the next ones above it tried.</summary>
/// <param name="numberAdsToLoad">How many above; three unless it says otherwise.</param>
/// <param name="averagesBase">The base value is the mean of the adverts without a floor; otherwise the first advert's, for good.</param>
public sealed class StepUpLadder(MultiCallProvider provider, AdType type, Func<int>? numberAdsToLoad = null, bool averagesBase = false)
    : FormatLadder(provider, type)
{
    const int UsualCount = 3;

    public override void Start()
    {
        foreach (var rung in Rungs)
        {
            if (rung.multiplier == 0)
                LoadAfter(rung, Stagger * rung.index);
        }
    }

    public override double? PrepareRequest(AdTypeMultiCall rung) => rung.multiplier == 0 ? null : base.PrepareRequest(rung);

    public override void OnLoaded(AdTypeMultiCall rung)
    {
        if (averagesBase)
            AverageBaseValue(rung);
        else if (BaseValue == 0)
            BaseValue = rung.eCpm;

        // One at least, whatever the server says.
        int count = Math.Max(1, numberAdsToLoad?.Invoke() ?? UsualCount), next = 0;
        foreach (var above in Rungs)
        {
            if (above.multiplier > rung.multiplier && next < count)
                LoadAfter(above, BatchStagger * next++);
        }
    }
}
