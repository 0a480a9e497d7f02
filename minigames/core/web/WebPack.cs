using System.Globalization;
using System.Text;
using Newtonsoft.Json;

namespace Velmora.MiniGames;

/// <summary>Web games on the disk: a folder a game, with its unpacked pages by version and its puzzle file.</summary>
public static partial class WebPack
{
    /// <summary>The version of what a page and the game say to one another.</summary>
    public const int Bridge = 1;

    public const string Format = "velmora.webgames/1";
    public const string IndexFile = "index.json";
    public const string SignatureFile = "index.json.sig";
    public const string Page = "index.html";

    const string WorkFolder = ".tmp-";

    /// <summary>None when the signature doesn't fit, or anything in it is wrong.</summary>
    public static WebIndex? Read(byte[]? index, byte[]? signature) => Signed(index, signature) ? Parse(index!) : null;

    /// <summary>For an index that came with the program, and is as trustworthy as the program.</summary>
    public static WebIndex? Parse(byte[]? index)
    {
        try
        {
            var read = index == null ? null : JsonConvert.DeserializeObject<WebIndex>(Encoding.UTF8.GetString(index));
            return read is { format: Format, games: not null } && read.games.TrueForAll(IsSound) ? read : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static string GameDir(string root, WebGameEntry g) => Path.Join(root, g.key, g.version.ToString(CultureInfo.InvariantCulture));

    public static string PuzzlePath(string root, WebGameEntry g) =>
        Path.Join(root, g.key, string.Create(CultureInfo.InvariantCulture, $"puzzles-{g.puzzles!.version}.json"));

    /// <summary>The game is there whole, so that it can be played.</summary>
    public static bool Has(string root, WebGameEntry g)
    {
        string puzzles = PuzzlePath(root, g);
        return File.Exists(Path.Join(GameDir(root, g), Page)) && File.Exists(puzzles) && Sha256(File.ReadAllBytes(puzzles)) == g.puzzles!.sha256;
    }

    /// <summary>For a worker. It throws with the reason, and then every installed version still plays.</summary>
    public static void Install(string root, WebGameEntry g, byte[] zip, byte[] puzzles)
    {
        if (Sha256(zip) != g.sha256 || Sha256(puzzles) != g.puzzles!.sha256)
            throw new InvalidDataException(g.key + ": the hash does not fit the index");
        string work = Path.Join(root, WorkFolder + g.key);
        Remove(work);
        Directory.CreateDirectory(work);
        Unzip(zip, work);
        if (!File.Exists(Path.Join(work, Page)))
            throw new InvalidDataException(g.key + ": no " + Page);

        Directory.CreateDirectory(Path.Join(root, g.key));
        PutInPlace(work, GameDir(root, g));
        Files.Write(PuzzlePath(root, g), puzzles);
    }

    /// <summary>Deletes what the index no longer names.</summary>
    public static void Clean(string root, WebIndex index)
    {
        foreach (string folder in Directory.GetDirectories(root))
        {
            if (index.Find(Path.GetFileName(folder)) is not { } game)
            {
                Remove(folder);
                continue;
            }
            Mend(folder);
            Array.ForEach([.. Directory.GetDirectories(folder).Where(version => version != GameDir(root, game))], Remove);
            Array.ForEach([.. Directory.GetFiles(folder).Where(file => file != PuzzlePath(root, game))], File.Delete);
        }
    }

    /// <summary>
    /// Chooses a board: the one that is asked for, or else one of the nearest tier that has any, by the job when it must be repeatable, or by
    /// chance among those that weren't played yet.
    /// </summary>
    public static int Pick(
        IReadOnlyList<(int Number, int Tier)> pairs, int number, int tier, int job, bool settled, List<int> used, Func<int, int> random)
    {
        if (pairs.Any(pair => pair.Number == number))
            return number;
        if (pairs.Count == 0)
            return 0;

        int[] candidates = [];
        for (int distance = 0; distance <= 3 && candidates.Length == 0; distance++)
            candidates = [.. pairs.Where(pair => Math.Abs(pair.Tier - tier) == distance).Select(pair => pair.Number)];
        if (candidates.Length == 0)
            candidates = [.. pairs.Select(pair => pair.Number)];
        if (settled)
            return candidates[Math.Max(0, job) % candidates.Length];

        int[] fresh = [.. candidates.Where(candidate => !used.Contains(candidate))];
        if (fresh.Length == 0)
        {
            used.RemoveAll(candidates.Contains);
            fresh = candidates;
        }
        int chosen = fresh[random(fresh.Length)];
        used.Add(chosen);
        return chosen;
    }

    static bool IsSound(WebGameEntry game) =>
        game is { puzzles: not null } && PlainName(game.key) && PlainName(game.zip) && PlainName(game.puzzles.file);
}
