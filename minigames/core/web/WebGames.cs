using System.Diagnostics;
using System.Globalization;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames;

/// <summary>
/// Which mini-games can be played as web pages. The program carries some; once a run, a newer signed index may bring others. Everything but
/// installing happens on the main thread.
/// </summary>
public static class WebGames
{
    const string Carried = "WebGames/";
    const int FetchFor = 30;

    static string fetchError = "", lastUpdate = "";
    static WebIndex? carried;

    static WebGames() => App.Stopped += Forget;

    /// <summary>Where the files are, when nobody need be asked.</summary>
    public static string CdnUrl { get; set; } = "";

    /// <summary>Finds a file's address now; none when it can't.</summary>
    public static Func<string, Task<string?>>? Address { get; set; }

    /// <summary>Fetches an address within so many seconds, or throws. Without it, nothing is downloaded.</summary>
    public static Func<string, int, Task<byte[]>>? Download { get; set; }

    /// <summary>Whether this machine can show a page. A test's own answer lasts for the run.</summary>
    internal static Func<bool> HasWebView { get; set; } = HasBrowser;

    /// <summary>Told of every change of <see cref="LastUpdate"/>, and of every game that was fetched.</summary>
    public static Action<string>? Note { get; set; }

    public static WebIndex? Index { get; internal set; }

    public static string LastUpdate
    {
        get => lastUpdate;
        private set
        {
            lastUpdate = value;
            Log.Info("[webgames] CDN: " + value);
            Note?.Invoke(value);
        }
    }

    public static string Root => Files.InData("webgames");

    public static IReadOnlyList<WebGameEntry> Known => (carried ??= ReadCarried())?.games ?? [];

    /// <summary>Begins to look for games, where they could be shown.</summary>
    public static void Spawn() => _ = Guarded(async () =>
    {
        if (!Files.Homeless && await Task.Run(HasWebView))
            await Prepare();
    });

    public static string? Name(string key, bool vi)
    {
        var game = Index?.Find(key) ?? Known.FirstOrDefault(known => known.key == key);
        return vi ? game?.nameVi : game?.nameEn;
    }

    public static bool Playable(string key) => Index?.Find(key) is { } game && HasWebView() && WebPack.Has(Root, game);

    public static IReadOnlyList<(int Number, int Tier)> PuzzlesOf(string key) =>
        Playable(key) ? Pairs(ReadPuzzles(Index!.Find(key)!)) : [];

    /// <summary>The board for a request; none when the file has none. Throws when the file can't be read.</summary>
    public static JObject? PuzzleFor(WebGameEntry g, MiniGameRequest r, int tier)
    {
        var puzzles = ReadPuzzles(g);
        var memory = MiniGames.UsedPuzzles();
        var used = memory.TryGetValue(g.key!, out var played) ? played : memory[g.key!] = [];
        int number = WebPack.Pick(Pairs(puzzles), r.Puzzle, tier, r.Job, MiniGames.DeterministicPuzzles || r.Job < 6, used, Random.Shared.Next);
        MiniGames.SaveUsed(memory);
        return puzzles.OfType<JObject>().FirstOrDefault(puzzle => (int)puzzle["number"]! == number);
    }

    public static byte[]? Bytes(string name) => Resources.Bytes(Carried + name);

    public static WebIndex? ReadCarried() => WebPack.Parse(Bytes("index"));

    public static WebIndex? ReadStored(string root) => Stored(root).Read(WebPack.Read);

    internal static async Task Prepare()
    {
        string root = Root;
        if (await Task.Run(() => Choose(root)) is not { } index)
        {
            if (WebPack.PublicKey.Modulus != "")
                Log.Warn("[webgames] no index the signature fits");
            return;
        }
        Index = index;
        if (Download != null && WebPack.PublicKey.Modulus != "" && (CdnUrl != "" || Address != null))
            await Update(root);
        else
            LastUpdate = "no CDN";
    }

    internal static async Task Update(string root)
    {
        byte[]? data = await Get(WebPack.IndexFile);
        byte[]? signature = await Get(WebPack.SignatureFile);
        if (data == null || signature == null)
        {
            LastUpdate = "no answer";
            return;
        }
        if (WebPack.Read(data, signature) is not { } index)
        {
            LastUpdate = "the signature does not fit";
            return;
        }
        if (index.serial <= Index!.serial)
        {
            LastUpdate = "nothing newer";
            return;
        }
        foreach (var game in index.games!.Where(game => !WebPack.Has(root, game)))
        {
            if (await Fetch(root, game) is { } problem)
            {
                LastUpdate = problem;
                return;
            }
        }
        Stored(root).Write(data, signature);
        Index = index;
        LastUpdate = $"updated to {index.serial}";
    }

    /// <summary>For a worker: the newest index that there is, with what it needs in place and nothing else left.</summary>
    static WebIndex? Choose(string root)
    {
        Directory.CreateDirectory(root);
        var shipped = carried ??= ReadCarried();
        var stored = ReadStored(root);
        var index = shipped != null && (stored == null || stored.serial <= shipped.serial) ? shipped : stored;
        if (index == null)
            return null;
        WebPack.Clean(root, index);
        if (index == shipped)
            InstallCarried(root, index);
        return index;
    }

    static SignedFile Stored(string root) => new(root, WebPack.IndexFile, WebPack.SignatureFile);

    static void InstallCarried(string root, WebIndex index)
    {
        foreach (var game in index.games!.Where(game => !WebPack.Has(root, game)))
        {
            byte[]? zip = Bytes(Path.GetFileNameWithoutExtension(game.zip!));
            byte[]? puzzles = Bytes(Path.GetFileNameWithoutExtension(game.puzzles!.file!));
            try
            {
                WebPack.Install(root, game, zip!, puzzles!);
            }
            catch (Exception fault)
            {
                Log.Warn($"[webgames] {game.key}: {fault.GetBaseException().Message}");
            }
        }
    }

    /// <summary>Downloads and installs one game; what went wrong, if anything did.</summary>
    static async Task<string?> Fetch(string root, WebGameEntry game)
    {
        long began = Stopwatch.GetTimestamp();
        byte[]? zip = await Get(game.zip!);
        byte[]? puzzles = await Get(game.puzzles!.file!);
        if (zip == null || puzzles == null)
            return $"no answer for {game.key}: {fetchError}";
        if (await Off(() => WebPack.Install(root, game, zip, puzzles)) is { } fault)
        {
            Log.Warn("[webgames] update: " + fault.Message);
            return fault.Message;
        }
        double seconds = Stopwatch.GetElapsedTime(began).TotalSeconds;
        Note?.Invoke(string.Create(CultureInfo.InvariantCulture, $"{game.key} v{game.version}: {zip.Length / 1024} KB in {seconds:0.0} s"));
        return null;
    }

    static async Task<byte[]?> Get(string name)
    {
        string? address = CdnUrl != "" ? $"{CdnUrl.TrimEnd('/')}/bridge{WebPack.Bridge}/{name}" : await Address!(name);
        if (string.IsNullOrEmpty(address))
        {
            fetchError = "no address";
            return null;
        }
        try
        {
            byte[] bytes = await Download!(address, FetchFor);
            fetchError = "";
            return bytes;
        }
        catch (Exception fault)
        {
            fetchError = $"{(int?)(fault as HttpRequestException)?.StatusCode ?? 0} {fault.Message}";
            return null;
        }
    }

    /// <summary>On a worker; the fault that ended it, if one did.</summary>
    static async Task<Exception?> Off(Action work)
    {
        try
        {
            await Task.Run(work);
            return null;
        }
        catch (Exception fault)
        {
            return fault.GetBaseException();
        }
    }

    static async Task Guarded(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception fault)
        {
            Log.Warn("[webgames] " + fault.Message);
        }
    }

    static JArray ReadPuzzles(WebGameEntry g) => JArray.Parse(File.ReadAllText(WebPack.PuzzlePath(Root, g), Encoding.UTF8));

    static List<(int, int)> Pairs(JArray puzzles) => [.. puzzles.Select(puzzle => ((int)puzzle["number"]!, (int)puzzle["tier"]!))];

    static bool HasBrowser() => BrowserView.Exists;

    static void Forget()
    {
        (CdnUrl, Address, Download, HasWebView, Note) = ("", null, null, HasBrowser, null);
        (Index, carried, fetchError, lastUpdate) = (null, null, "", "");
        WebPack.PublicKey = ("", "AQAB");
    }
}
