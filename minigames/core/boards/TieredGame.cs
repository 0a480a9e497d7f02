namespace Velmora.MiniGames;

/// <summary>
/// A game whose boards are numbered from the easiest tier: two a tier that jobs play, of which the very first teaches, then a table of
/// those that a plan can ask for by number.
/// </summary>
public abstract class TieredGame : MiniGame
{
    /// <summary>How many of each tier the table holds.</summary>
    public const int MORE_PER_TIER = 28;

    public const int BoardCount = 2 * (Tiers.MAX + 1);

    public const int BoardTotal = BoardCount + MORE_PER_TIER * (Tiers.MAX + 1);

    public static int TierOfBoard(int b)
    {
        b = Math.Clamp(b, 1, BoardTotal);
        return b <= BoardCount ? (b - 1) / 2 : (b - BoardCount - 1) / MORE_PER_TIER;
    }

    /// <summary>Those that jobs play.</summary>
    public static int[] BoardsOf(int tier) => [.. BoardsOfTier(tier).Where(b => b <= BoardCount)];

    public static int[] BoardsOfTier(int tier) =>
        [.. Enumerable.Range(1, BoardTotal).Where(b => TierOfBoard(b) == Math.Clamp(tier, 0, Tiers.MAX))];

    /// <summary>The board that a starting game plays.</summary>
    public static int BoardFor(int job, int variant)
    {
        if (MiniGames.Board >= 1)
            return Math.Min(MiniGames.Board, BoardTotal);
        return job == Tiers.TEACH ? 1 : Tiers.Dealt(BoardsOf(Tiers.Asked(job, variant)), job, variant);
    }
}
