namespace Tarvik.Ads;

/// <summary>
/// Follows one of two ladders. Until the country is known, only a show that finds nothing has it load, by the rules of elsewhere.
/// </summary>
public sealed class CountryLadder(MultiCallMaxProvider3 provider, AdType type) : FormatLadder(provider, type)
{
    readonly BatchLadder unitedStates = new(provider, type, BatchRules.Usual);
    readonly StepUpLadder elsewhere = new(provider, type);
    bool isStarted;

    FormatLadder Current => provider.IsUs ? unitedStates : elsewhere;

    public override void Start()
    {
        if (isStarted)
        {
            Current.Start();
            return;
        }
        isStarted = true;
        provider.WhenCountryIsKnown(Start);
    }

    public override double? PrepareRequest(AdTypeMultiCall rung) => Current.PrepareRequest(rung);

    public override void OnLoaded(AdTypeMultiCall rung) => Current.OnLoaded(rung);

    public override void OnLoadFailed(AdTypeMultiCall rung) => Current.OnLoadFailed(rung);

    public override void OnClosed(AdTypeMultiCall rung) => Current.OnClosed(rung);

    public override void OnTwinClosed(AdTypeMultiCall rung) => Current.OnTwinClosed(rung);
}
