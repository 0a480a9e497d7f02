using Velmora.MiniGames.LightBoard;

namespace Workshop.LightBoard;

/// <summary>Makes the light board's table: what its generator gives for these seeds.</summary>
public static class LightBoardTable
{
    /// <summary>Within a tier, boards that need fewer presses come first. The easiest tier is widened by asking for 2, or for 4.</summary>
    static readonly (int Tier, int? Presses, int[] Seeds)[] Runs =
    [
        (0, 2, [25, 2, 12, 3, 1, 5]),
        (0, null, [3, 20, 16, 2, 4, 5, 7, 15, 18, 19, 28, 29, 64, 84]),
        (0, 4, [8, 1, 2, 4, 5, 6, 7, 9]),
        (1, null, [15, 19, 21, 12, 23, 10, 1, 2, 4, 5, 8, 14, 18, 20, 37, 7, 33, 38, 6, 13, 17, 36, 45, 16, 3, 22, 25, 42]),
        (2, null, [19, 4, 1, 13, 14, 2, 5, 9, 16, 18, 22, 23, 24, 28, 3, 6, 7, 8, 10, 11, 12, 15, 17, 21, 26, 35, 36, 38]),
        (3, null, [1, 3, 12, 20, 24, 27, 32, 5, 6, 8, 9, 10, 11, 21, 7, 28, 37, 46, 90, 118, 4, 2, 14, 15, 18, 33, 36, 49]),
        (4, null, [10, 22, 27, 3, 7, 32, 52, 2, 25, 47, 50, 59, 5, 65, 11, 13, 38, 70, 1, 6, 12, 8, 14, 4, 19, 21, 24, 30]),
    ];

    public static IEnumerable<string> Rows() =>
        from run in Runs
        from seed in run.Seeds
        select LightBoardGame.Encode(Leds.Generate(run.Tier, seed, spec => run.Presses is { } n ? spec with { Min = (n, n) } : spec)!);

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
