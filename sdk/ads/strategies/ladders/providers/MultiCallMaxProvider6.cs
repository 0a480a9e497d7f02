/*
 * Runs each format through a BatchLadder with First and Bottom at 1, no gap and no averaging.
 */
namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider6 : MultiCallMaxProviderParent
{
    public override int GetIndex => 6;

    protected override FormatLadder MakeLadder(AdType type) =>
        new BatchLadder(this, type, new BatchRules(First: 1, Bottom: 1, Gap: 0, AveragesBase: false));
}
