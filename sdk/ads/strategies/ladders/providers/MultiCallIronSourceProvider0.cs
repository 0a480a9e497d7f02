/*
 * Pairs the second mediation with the ladder that asks for every unit at once.
 */
namespace Tarvik.Ads;

public sealed class MultiCallIronSourceProvider0 : MultiCallIronSourceProviderParent
{
    public override int GetIndex => 0;

    protected override FormatLadder MakeLadder(AdType type) => new RetryLadder(this, type);
}
