using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;
using Velmora.MiniGames;

namespace Workshop.Packs;

/// <summary>A folder of packs as a server publishes it: the archives, and the signed list of them. Adding a pack anew replaces it.</summary>
sealed class PackShelf(string folder, SigningKey key)
{
    /// <summary>The public half of the key, for the settings of a game that shall trust the shelf.</summary>
    public const string PublicKeyFile = "modulus.txt";

    /// <summary>Adds a level with its model's files, which are named by the model and an ending.</summary>
    public void AddLevel(int n, string levelText, string? model = null, params (string Name, byte[] Bytes)[] files)
    {
        string levelKey = LevelTxt.ReadHeader(levelText)?.key ?? throw new WorkshopException("That is no level text.");
        var catalog = Read<LevelCatalog>("levels.json") ?? new() { format = LevelCatalog.Format, levels = [] };
        byte[] zip = Zip([("level.txt", Encoding.UTF8.GetBytes(levelText)), .. files]);
        var entry = new LevelPackEntry
        {
            n = n,
            key = levelKey,
            model = model ?? levelKey,
            zip = levelKey + ".zip",
            sha256 = WebPack.Sha256(zip),
            size = zip.Length,
        };
        catalog.levels!.RemoveAll(old => old.n == n || old.key == levelKey);
        catalog.levels.Add(entry);
        catalog.levels.Sort((one, other) => one.n.CompareTo(other.n));
        catalog.serial++;
        Write(entry.zip, zip);
        Publish("levels.json", catalog);
    }

    /// <summary>Adds a web game: its page with all that it loads, and its boards.</summary>
    public void AddGame(string gameKey, (string En, string Vi) name, string fallback, byte[] puzzles, params (string Name, byte[] Bytes)[] files)
    {
        var index = Read<WebIndex>(WebPack.IndexFile) ?? CarriedIndex();
        byte[] zip = Zip(files);
        int version = (index.Find(gameKey)?.version ?? 0) + 1;
        var entry = new WebGameEntry
        {
            key = gameKey,
            version = version,
            zip = gameKey + ".zip",
            sha256 = WebPack.Sha256(zip),
            size = zip.Length,
            nameEn = name.En,
            nameVi = name.Vi,
            fallback = fallback,
            puzzles = new() { version = version, file = gameKey + "_puzzles.json", sha256 = WebPack.Sha256(puzzles), size = puzzles.Length },
        };
        index.games!.RemoveAll(old => old.key == gameKey);
        index.games.Add(entry);
        index.serial++;
        Write(entry.zip, zip);
        Write(entry.puzzles.file, puzzles);
        Publish(WebPack.IndexFile, index);
    }

    /// <summary>A game that takes the list drops what isn't on it, so a new shelf begins with the games that ship with the program.</summary>
    WebIndex CarriedIndex()
    {
        var index = WebGames.ReadCarried() ?? new() { format = WebPack.Format };
        foreach (string file in index.games!.SelectMany(game => new[] { game.zip!, game.puzzles!.file! }))
            Write(file, WebGames.Bytes(Path.GetFileNameWithoutExtension(file)) ?? throw new WorkshopException($"{file} doesn't ship: run workshop/make webgames"));
        return index;
    }

    /// <summary>The same bytes for the same files, whenever they are packed.</summary>
    internal static byte[] Zip((string Name, byte[] Bytes)[] files)
    {
        using var packed = new MemoryStream();
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, bytes) in files)
            {
                var entry = zip.CreateEntry(name, CompressionLevel.SmallestSize);
                entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return packed.ToArray();
    }

    T? Read<T>(string name) where T : class
    {
        string file = Path.Join(folder, name);
        return File.Exists(file) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(file)) : null;
    }

    void Publish(string name, object list)
    {
        byte[] text = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(list, Formatting.Indented));
        Write(name + ".sig", key.Sign(text));
        Write(name, text);
        Write(PublicKeyFile, Encoding.ASCII.GetBytes(key.Modulus));
    }

    void Write(string name, byte[] bytes)
    {
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Join(folder, name), bytes);
    }
}
