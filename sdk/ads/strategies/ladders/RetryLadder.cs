namespace Tarvik.Ads;

/// <summary>Loads all units at once, without a floor.</summary>
public sealed class RetryLadder(MultiCallProvider provider, AdType type) : FormatLadder(provider, type)
{
    public override void Start()
    {
        foreach (var rung in Rungs)
            LoadAfter(rung, 0);
    }

    public override double? PrepareRequest(AdTypeMultiCall rung) => null;
}
