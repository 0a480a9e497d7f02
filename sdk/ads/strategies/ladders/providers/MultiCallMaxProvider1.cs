/*
 * Starts with the floorless units, then tries three rungs above each loaded advert.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider1 : MultiCallMaxProviderParent
{
    public override int GetIndex => 1;

    protected override FormatLadder MakeLadder(AdType type) => new StepUpLadder(this, type);
}
