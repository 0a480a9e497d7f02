/*
 * Gives each format its own FloorQueue on the primary mediation.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider7 : MultiCallMaxProviderParent
{
    public override int GetIndex => 7;

    protected override FormatLadder MakeLadder(AdType type) => new FloorQueue(this, type);
}
