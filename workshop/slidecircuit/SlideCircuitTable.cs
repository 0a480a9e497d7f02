using Velmora.MiniGames.SlideCircuit;

namespace Workshop.SlideCircuit;

/// <summary>Makes the slide circuit's table: what its generator gives for these seeds.</summary>
public static class SlideCircuitTable
{
    /// <summary>A line for each tier; boards that need fewer moves come first.</summary>
    static readonly int[][] Seeds =
    [
        [15, 7, 29, 3, 9, 28, 8, 23, 1, 11, 26, 13, 10, 19, 22, 5, 12, 6, 16, 18, 4, 2, 20, 21, 14, 17, 25, 27],
        [30, 27, 12, 26, 24, 9, 21, 11, 16, 8, 10, 29, 25, 13, 1, 18, 7, 14, 3, 28, 22, 6, 20, 2, 4, 15, 23, 5],
        [13, 12, 10, 4, 30, 8, 23, 19, 18, 11, 29, 3, 25, 28, 17, 9, 20, 22, 1, 21, 15, 5, 26, 16, 2, 14, 27, 24],
        [15, 25, 21, 28, 18, 9, 12, 10, 19, 16, 23, 14, 5, 30, 27, 3, 24, 4, 2, 17, 26, 6, 7, 22, 20, 11, 13, 8],
        [14, 26, 6, 1, 29, 4, 21, 15, 22, 12, 24, 30, 5, 27, 17, 19, 7, 18, 3, 20, 25, 11, 10, 9, 8, 13, 28, 23],
    ];

    public static IEnumerable<string> Rows() =>
        BoardTables.FromSeeds(Seeds, (tier, seed) => SlideCircuitGame.Encode(SlideCircuitGame.Generate(tier, seed)!));

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
