namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider4 : MultiCallMaxProviderParent
{
    int _numberAdsToLoad = 3;

    public override int GetIndex => 4;

    /// <summary>The server's number holds for both formats from here on.</summary>
    public override void LoadRewarded()
    {
        _numberAdsToLoad = MultiCall.Config.numberAdsToLoadNext;
        base.LoadRewarded();
    }

    protected override FormatLadder MakeLadder(AdType type) => new StepUpLadder(this, type, () => _numberAdsToLoad, averagesBase: true);
}
