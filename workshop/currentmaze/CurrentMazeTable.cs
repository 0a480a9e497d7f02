/*
 * Turns a fixed list of seeds into a file of encoded mazes. BoardTables.Makers holds Make under
 * "currentmaze" and calls it with the file's path. Rows pairs each seed with its tier and runs the
 * game's own generator on it.
 */
using Velmora.MiniGames.CurrentMaze;

namespace Workshop.CurrentMaze;

/// <summary>Makes the current maze's table: what its generator gives for these seeds.</summary>
public static class CurrentMazeTable
{
    /// <summary>By tier.</summary>
    static readonly int[][] Seeds =
    [
        [46, 287, 165, 21, 72, 248, 381, 280, 217, 139, 29, 313, 363, 288, 28, 331, 120, 366, 185, 211, 218, 189, 90, 59, 342, 68, 339,
        135],
        [397, 385, 309, 387, 245, 45, 184, 330, 86, 351, 350, 21, 208, 23, 343, 190, 380, 58, 237, 195, 354, 358, 85, 79, 333, 132, 304,
        73],
        [343, 43, 121, 401, 63, 135, 146, 336, 363, 317, 79, 184, 125, 247, 59, 155, 202, 376, 249, 387, 223, 36, 322, 258, 16, 119, 160,
        369],
        [236, 578, 178, 254, 506, 521, 301, 568, 96, 85, 163, 66, 288, 146, 60, 405, 522, 572, 79, 501, 225, 200, 544, 562, 127, 561, 306,
        337],
        [210, 363, 196, 167, 104, 387, 106, 29, 225, 59, 341, 293, 156, 159, 251, 192, 200, 323, 282, 136, 212, 324, 81, 393, 158, 361, 351,
        96],
    ];

    /// <summary>
    /// The tier is a seed list's index in Seeds, so the first row comes from Generate(0, 46).
    /// Reordering seeds reorders the boards.
    /// </summary>
    public static IEnumerable<string> Rows() =>
        BoardTables.FromSeeds(Seeds, (tier, seed) => CurrentMazeGame.Encode(CurrentMazeGame.Generate(tier, seed)!));

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
