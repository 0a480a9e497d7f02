/*
 * Loads every unit of the primary mediation at once, without floors.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider0 : MultiCallMaxProviderParent
{
    public override int GetIndex => 0;

    protected override FormatLadder MakeLadder(AdType type) => new RetryLadder(this, type);
}
