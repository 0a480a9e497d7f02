/*
 * Builds the laser puzzle's board file by running the game's generator on chosen seeds.
 * BoardTables.Makers calls Make under the key "laser", and Make hands the rows to BoardTables to
 * be written.
 */
using Velmora.MiniGames.LaserMirror;

namespace Workshop.LaserMirror;

/// <summary>Makes the laser puzzle's table: what its generator gives for these seeds.</summary>
public static class LaserTable
{
    /// <summary>A row for each tier.</summary>
    static readonly int[][] Seeds =
    [
        [168, 94, 78, 60, 69, 117, 24, 173, 152, 114, 68, 70, 32, 163, 170, 154, 38, 18, 58, 82, 46, 129, 16, 86, 57, 42, 100, 153],
        [16, 31, 41, 79, 137, 69, 24, 100, 144, 49, 23, 122, 134, 25, 103, 80, 22, 47, 18, 39, 124, 45, 71, 34, 121, 133, 123, 119],
        [150, 59, 57, 143, 105, 176, 168, 116, 60, 45, 14, 98, 83, 111, 151, 122, 124, 138, 128, 113, 85, 2, 48, 99, 96, 130, 108, 34],
        [132, 8, 113, 91, 30, 65, 80, 53, 143, 31, 23, 75, 22, 2, 83, 109, 52, 74, 164, 47, 76, 101, 56, 70, 38, 40, 108, 49],
        [79, 36, 163, 128, 43, 120, 87, 38, 111, 6, 97, 99, 166, 39, 76, 27, 150, 168, 86, 145, 71, 46, 23, 17, 130, 37, 83, 35],
    ];

    /// <summary>
    /// Nothing is generated until the rows are read. The 28 seeds of tier 0 come first, beginning
    /// with Generate(0, 168).
    /// </summary>
    public static IEnumerable<string> Rows() =>
        BoardTables.FromSeeds(Seeds, (tier, seed) => LaserMirrorGame.Encode(LaserMirrorGame.Generate(tier, seed)!));

    /// <summary>
    /// All rows are generated before the file is opened, so a generator that throws leaves the old
    /// table.
    /// </summary>
    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
