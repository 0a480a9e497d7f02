using System.Text;
using Newtonsoft.Json;
using Velmora.MiniGames;

namespace Velmora.Device;

/// <summary>
/// Levels that come after the game was shipped: one pack a level, named by a signed catalogue, fetched a little ahead of the player. What is
/// installed stays playable until something newer is whole on the disk.
/// </summary>
public static partial class LevelPacks
{
    const string CatalogFile = "levels.json";
    const string SignatureFile = "levels.json.sig";
    const string LevelFile = "level.txt";
    const string StampFile = ".sha256";
    const string WorkFolder = ".tmp-";

    static readonly Dictionary<string, string> stamps = [];
    static LevelCatalog? catalog;
    static bool read;

    static LevelPacks() => App.Stopped += Forget;

    public static string Root => Files.InData("levels");

    /// <summary>What is known to exist; none before the first one has come.</summary>
    public static LevelCatalog? Current
    {
        get
        {
            if (read)
                return catalog;
            read = true;
            if (Config.modulus == "")
                return null;
            WebPack.Mend(Root);
            return catalog = Stored.Read(Parse);
        }
        internal set => (catalog, read) = (value, true);
    }

    /// <summary>In the order of their numbers.</summary>
    public static IReadOnlyList<LevelPackEntry> Installed => Current is { } known ? [.. known.levels!.Where(Has).OrderBy(entry => entry.n)] : [];

    static SignedFile Stored => new(Root, CatalogFile, SignatureFile);

    /// <summary>None when the signature doesn't fit, or anything in it is wrong.</summary>
    public static LevelCatalog? Parse(byte[] text, byte[] signature)
    {
        if (!WebPack.Signed(text, signature))
            return null;
        try
        {
            var parsed = JsonConvert.DeserializeObject<LevelCatalog>(Encoding.UTF8.GetString(text));
            return parsed is { format: LevelCatalog.Format, levels: not null } && parsed.levels.TrueForAll(IsSound) ? parsed : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static bool Has(LevelPackEntry entry) => File.Exists(InPack(entry, LevelFile));

    /// <summary>What is installed is what the catalogue names.</summary>
    public static bool Fresh(LevelPackEntry entry)
    {
        if (!stamps.TryGetValue(entry.key, out string? stamp))
            stamps[entry.key] = stamp = TextIn(entry, StampFile);
        return stamp == entry.sha256;
    }

    /// <summary>Empty when it can't be read.</summary>
    public static string TextOf(LevelPackEntry entry) => TextIn(entry, LevelFile);

    /// <summary>The file of that model and ending in an installed pack.</summary>
    public static string? ModelPath(string? model, string ext) => string.IsNullOrEmpty(model)
        ? null
        : Installed.Where(entry => entry.model == model).Select(entry => InPack(entry, model + ext)).FirstOrDefault(File.Exists);

    /// <summary>Throws with the reason, and then what was installed still plays.</summary>
    public static void Install(string root, LevelPackEntry entry, byte[] zip) => PutInPlace(root, entry, Unpack(root, entry, zip));

    /// <summary>For a worker: the finished folder beside the one that is played.</summary>
    static string Unpack(string root, LevelPackEntry entry, byte[] zip)
    {
        if (WebPack.Sha256(zip) != entry.sha256)
            throw new InvalidDataException(entry.key + ": the hash does not fit the catalog");
        string work = Path.Join(root, WorkFolder + entry.key);
        if (Directory.Exists(work))
            Directory.Delete(work, recursive: true);
        Directory.CreateDirectory(work);
        WebPack.Unzip(zip, work);
        if (!File.Exists(Path.Join(work, LevelFile)))
            throw new InvalidDataException($"{entry.key}: no {LevelFile}");
        File.WriteAllText(Path.Join(work, StampFile), entry.sha256);
        return work;
    }

    /// <summary>On the main thread, so that nobody who reads a pack finds half of the old one and half of the new.</summary>
    static void PutInPlace(string root, LevelPackEntry entry, string made)
    {
        WebPack.PutInPlace(made, Path.Join(root, entry.key));
        LevelLang.Forget();
    }

    /// <summary>A developer's way back to the game as it was shipped.</summary>
    public static void Clear()
    {
        if (Directory.Exists(Root))
            Directory.Delete(Root, recursive: true);
        (catalog, read, reach) = (null, false, 0);
        wanted.Clear();
        stamps.Clear();
        GameLevels.Reload();
        GameLevels.Tell();
    }

    static bool IsSound(LevelPackEntry? entry) =>
        entry != null && WebPack.PlainName(entry.key) && WebPack.PlainName(entry.model) && WebPack.PlainName(entry.zip);

    static string TextIn(LevelPackEntry entry, string file) =>
        Files.Read(InPack(entry, file), static bytes => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF')) ?? "";

    static string InPack(LevelPackEntry entry, string file) => Path.Join(Root, entry.key, file);

    static void Forget()
    {
        (catalog, read, extras) = (null, false, default);
        stamps.Clear();
        ForgetDownloads();
    }
}
