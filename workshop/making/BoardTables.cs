using Newtonsoft.Json;

namespace Workshop.Making;

/// <summary>The puzzles' board tables that the workshop makes, each always the same.</summary>
public static class BoardTables
{
    /// <summary>By the puzzle's key: writes its table to the given file.</summary>
    public static readonly Dictionary<string, Action<string>> Makers = new()
    {
        ["battery"] = Battery.BatteryTable.Make,
        ["currentmaze"] = CurrentMaze.CurrentMazeTable.Make,
        ["laser"] = LaserMirror.LaserTable.Make,
        ["lightboard"] = LightBoard.LightBoardTable.Make,
        ["manifold"] = Manifold.ManifoldTable.Make,
        ["plugmatch"] = PlugMatch.PlugMatchTable.Make,
        ["rewire"] = Rewire.RewireTable.Make,
        ["rotate"] = Rotate.RotateTable.Make,
        ["safelock"] = SafeLock.SafeLockTable.Make,
        ["simon"] = Simon.SimonTable.Make,
        ["slidecircuit"] = SlideCircuit.SlideCircuitTable.Make,
        ["solder"] = Solder.SolderTable.Make,
        ["tape"] = Tape.TapeTable.Make,
        ["traces"] = Traces.TracesTable.Make,
        ["untangle"] = Untangle.UntangleTable.Make,
    };

    /// <summary>The key that a word such as "tape-boards" names; null for any other word.</summary>
    public static string? KeyIn(string word) => Makers.Keys.FirstOrDefault(key => word == $"{key}-boards");

    public static void Make(string key) => Makers[key](Path.Join(Resources.ContentFolder, "boards", $"{key}.json"));

    /// <summary>Writes a board a line, unless the game's own check has found faults in them.</summary>
    public static void Write(string file, IEnumerable<object?[]> rows, List<string> faults)
    {
        if (faults.Count > 0)
            throw new WorkshopException(string.Join('\n', faults));
        string[] lines = [.. rows.Select(row => JsonConvert.SerializeObject(row))];
        File.WriteAllText(file, $"[\n{string.Join(",\n", lines)}\n]\n");
        Console.WriteLine($"{file}: {lines.Length} boards");
    }

    /// <summary>A row for each seed, tier after tier.</summary>
    public static IEnumerable<T> FromSeeds<T>(int[][] seedsByTier, Func<int, int, T> rowOf) =>
        seedsByTier.SelectMany((seeds, tier) => seeds.Select(seed => rowOf(tier, seed)));

    /// <summary>For a table whose rows are one text each.</summary>
    public static void WriteTexts(string file, IEnumerable<string> rows) => Write(file, rows.Select(row => new object[] { row }), []);
}
