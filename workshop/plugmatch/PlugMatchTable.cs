/*
 * Turns fixed seeds into a table of encoded boards: Rows hands each tier's seeds to
 * BoardTables.FromSeeds with the step that generates and encodes a board, and Make writes the
 * texts.
 */
using Velmora.MiniGames.PlugMatch;

namespace Workshop.PlugMatch;

/// <summary>Makes the plug match's table: what its generator gives for these seeds.</summary>
public static class PlugMatchTable
{
    /// <summary>By tier.</summary>
    static readonly int[][] Seeds =
    [
        [9, 10, 4, 11, 18, 27, 39, 3, 6, 7, 8, 12, 13, 28, 46, 20, 40, 31, 43, 17, 30, 5, 14, 21, 32, 36, 37, 38],
        [9, 10, 15, 8, 16, 17, 19, 28, 24, 23, 13, 22, 1, 3, 4, 6, 27, 2, 5, 7, 11, 12, 20, 25, 26, 14, 21, 29],
        [28, 17, 13, 24, 33, 34, 2, 5, 14, 3, 7, 18, 10, 25, 8, 11, 16, 29, 35, 4, 6, 12, 15, 20, 22, 23, 9, 1],
        [47, 28, 34, 27, 26, 41, 66, 45, 58, 60, 38, 70, 49, 63, 18, 25, 44, 69, 57, 8, 13, 65, 59, 11, 46, 55, 50, 30],
        [9, 19, 34, 15, 2, 35, 7, 12, 20, 21, 28, 37, 17, 13, 6, 1, 32, 16, 25, 29, 11, 14, 18, 23, 24, 33, 4, 30],
    ];

    /// <summary>
    /// The ! relies on each seed giving a board at its tier, so a change to the generator means
    /// checking the seeds again.
    /// </summary>
    public static IEnumerable<string> Rows() =>
        BoardTables.FromSeeds(Seeds, (tier, seed) => PlugMatchGame.Encode(PlugMatchGame.Generate(tier, seed)!));

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
