using Newtonsoft.Json;

namespace Velmora.MiniGames;

/// <summary>The custom puzzles of one game.</summary>
public sealed class PuzzleFile
{
    public string? game;
    public List<Puzzle> puzzles = [];
}

/// <summary>
/// Designers' own puzzles for the traces, tape, rotate and solder games: those that ship, and over them those in the player's folder.
/// It writes nothing. What it hands out are its own records: <see cref="Clone"/> one before changing it.
/// </summary>
public static partial class Puzzles
{
    /// <summary>Numbers up to this one are the games' own boards.</summary>
    public const int CustomBase = 1000;

    public const string ResourceDir = "MiniGamePuzzles";

    static readonly Dictionary<string, PuzzleFile> cache = [];

    static Puzzles() => App.Stopped += Reload;

    public static string UserDir => Files.InData(ResourceDir);

    public static bool IsCustom(int number) => number > CustomBase;

    public static void Reload() => cache.Clear();

    public static PuzzleFile File(string game)
    {
        if (cache.TryGetValue(game, out var file))
            return file;
        file = new PuzzleFile { game = game };
        if (Resources.Text($"{ResourceDir}/{game}") is { } shipped)
            Merge(file, shipped, "Resources");
        try
        {
            string path = Path.Join(UserDir, game + ".json");
            if (System.IO.File.Exists(path))
                Merge(file, System.IO.File.ReadAllText(path), path);
        }
        catch (Exception fault)
        {
            Log.Warn($"[MiniGames] puzzles {game}: {fault.Message}");
        }
        file.puzzles = [.. file.puzzles.OrderBy(puzzle => puzzle.number)];
        return cache[game] = file;
    }

    /// <summary>Of two puzzles with one number, the later stands.</summary>
    /// <param name="where">Names the text in the warning, if it can't be read.</param>
    public static void Merge(PuzzleFile into, string json, string where)
    {
        try
        {
            foreach (var puzzle in (JsonConvert.DeserializeObject<PuzzleFile>(json)?.puzzles ?? []).OfType<Puzzle>())
            {
                into.puzzles.RemoveAll(other => other.number == puzzle.number);
                into.puzzles.Add(puzzle);
            }
        }
        catch (Exception fault)
        {
            Log.Warn($"[MiniGames] puzzles from {where}: {fault.Message}");
        }
    }

    public static Puzzle? Find(string game, int number) =>
        IsCustom(number) ? File(game).puzzles.Find(puzzle => puzzle.number == number) : null;

    public static int NextNumber(string game) => File(game).puzzles.Select(puzzle => puzzle.number).Append(CustomBase).Max() + 1;

    public static string ToJson(PuzzleFile file) => JsonConvert.SerializeObject(file, Formatting.Indented);

    public static Puzzle Clone(Puzzle puzzle) => JsonConvert.DeserializeObject<Puzzle>(JsonConvert.SerializeObject(puzzle))!;
}
