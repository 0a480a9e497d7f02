using System.Text;
using Newtonsoft.Json;
using Velmora.MiniGames;

namespace Workshop.Packs;

/// <summary>The web games that ship with the program: each folder of content/webgames as the pack that the game unpacks.</summary>
static class CarriedGames
{
    const string Puzzles = "puzzles.json";

    /// <summary>The files of content/made/WebGames, by name. The same sources always give the same bytes.</summary>
    public static Dictionary<string, byte[]> Make(string folder)
    {
        var list = JsonConvert.DeserializeObject<WebIndex>(File.ReadAllText(Path.Join(folder, "games.json")))!;
        list.format = WebPack.Format;
        var made = new Dictionary<string, byte[]>();
        foreach (var game in list.games!)
        {
            string source = Path.Join(folder, game.key);
            byte[] zip = PackShelf.Zip(PageOf(source)), puzzles = PuzzlesOf(source);
            game.zip = game.key + ".zip";
            game.sha256 = WebPack.Sha256(zip);
            game.size = zip.Length;
            game.version = VersionOf(game.sha256);
            string puzzleHash = WebPack.Sha256(puzzles);
            game.puzzles = new() { version = VersionOf(puzzleHash), file = game.key + "_puzzles.json", sha256 = puzzleHash, size = puzzles.Length };
            made[game.key + ".bytes"] = zip;
            made[game.puzzles.file] = puzzles;
        }
        made["index.json"] = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(list, Formatting.Indented) + "\n");
        return made;
    }

    public static void Write(string folder, string target)
    {
        Directory.CreateDirectory(target);
        foreach (var (name, bytes) in Make(folder))
            File.WriteAllBytes(Path.Join(target, name), bytes);
    }

    /// <summary>The page with all that it loads.</summary>
    public static (string Name, byte[] Bytes)[] PageOf(string source) =>
        [.. Directory.GetFiles(source).Order(StringComparer.Ordinal)
            .Where(file => Path.GetFileName(file) != Puzzles).Select(file => (Path.GetFileName(file), File.ReadAllBytes(file)))];

    public static byte[] PuzzlesOf(string source) => File.ReadAllBytes(Path.Join(source, Puzzles));

    /// <summary>Another one for other bytes, so that nobody has to count.</summary>
    static int VersionOf(string hash) => Convert.ToInt32(hash[..7], 16);
}
