/*
 * Runs each format on the primary mediation through a BatchLadder with the usual rules.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider2 : MultiCallMaxProviderParent
{
    public override int GetIndex => 2;

    protected override FormatLadder MakeLadder(AdType type) => new BatchLadder(this, type, BatchRules.Usual);
}
