using Velmora.MiniGames.SafeLock;

namespace Workshop.SafeLock;

/// <summary>Makes the safe's table: what its generator gives for these seeds.</summary>
public static class SafeLockTable
{
    /// <summary>A line for each tier; boards that more simulated players win come first.</summary>
    static readonly int[][] Seeds =
    [
        [29, 21, 13, 23, 27, 26, 28, 14, 10, 22, 11, 9, 7, 25, 5, 15, 19, 3, 17, 8, 24, 18, 4, 6, 30, 12, 16, 20],
        [9, 5, 28, 30, 18, 14, 15, 10, 25, 8, 26, 11, 6, 13, 12, 22, 19, 24, 21, 3, 23, 27, 29, 4, 17, 20, 7, 16],
        [18, 5, 28, 10, 12, 25, 14, 3, 16, 30, 8, 24, 7, 9, 15, 6, 29, 13, 19, 4, 26, 11, 23, 20, 22, 27, 21, 17],
        [8, 14, 9, 28, 18, 23, 24, 10, 7, 3, 5, 11, 19, 15, 25, 12, 16, 6, 13, 22, 4, 30, 27, 29, 26, 20, 21, 17],
        [15, 8, 5, 24, 22, 10, 30, 7, 18, 4, 25, 6, 13, 28, 14, 19, 29, 3, 9, 21, 16, 23, 20, 12, 11, 26, 17, 27],
    ];

    public static IEnumerable<string> Rows() =>
        BoardTables.FromSeeds(Seeds, (tier, seed) => SafeLockGame.Encode(SafeLockGame.Generate(tier, seed)!));

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
