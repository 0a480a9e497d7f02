namespace MiniGameTests;

/// <summary>Writes puzzle files into the player's folder, as a designer would.</summary>
static class CustomPuzzle
{
    public const int Number = 1001;

    /// <summary>Makes this the game's only custom puzzle. Without a number of its own it gets <see cref="Number"/>.</summary>
    public static void Store(string game, Puzzle puzzle)
    {
        puzzle.number = puzzle.number == 0 ? Number : puzzle.number;
        Write(game, Puzzles.ToJson(new PuzzleFile { game = game, puzzles = [puzzle] }));
    }

    public static void Write(string game, string json)
    {
        File.WriteAllText(Path.Join(Directory.CreateDirectory(Puzzles.UserDir).FullName, $"{game}.json"), json);
        Puzzles.Reload();
    }
}
