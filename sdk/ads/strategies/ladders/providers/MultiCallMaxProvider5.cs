/*
 * Runs each format through a BatchLadder whose rules differ from the usual ones in setting
 * AveragesBase.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider5 : MultiCallMaxProviderParent
{
    public override int GetIndex => 5;

    protected override FormatLadder MakeLadder(AdType type) => new BatchLadder(this, type, BatchRules.Usual with { AveragesBase = true });
}
