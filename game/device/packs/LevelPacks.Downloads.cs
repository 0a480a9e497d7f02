using Tarvik;
using Tarvik.Devkit;
using Tarvik.Services.Cdn;
using Velmora.MiniGames;

namespace Velmora.Device;

// Fetching the catalogue and the packs, one at a time, in the background. No failure reaches the player.
public static partial class LevelPacks
{
    const string NoAnswer = "no answer";
    const int FetchFor = 60;
    const int ZipFor = 180;
    const float RetryFirst = 30;
    const float RetryLast = 300;

    /// <summary>How many levels before the player comes to it a pack is fetched.</summary>
    const int Ahead = 10;

    static readonly HashSet<string> wanted = [];
    static Source? config;
    static int reach;
    static string zipBase = "", fetchError = "", lastUpdate = "";
    static float retry = RetryFirst;
    static bool retrying;

    /// <summary>A download is under way.</summary>
    public static bool Filling { get; private set; }

    /// <summary>How the last attempt ended.</summary>
    public static string LastUpdate
    {
        get => lastUpdate;
        private set
        {
            lastUpdate = value;
            Log.Info("[levels] CDN: " + value);
        }
    }

    /// <summary>Lets so many seconds pass. A test's own lasts for the run.</summary>
    internal static Func<float, Task> Pause { get; set; } = Wait;

    static Source Config => config ??= ReadConfig();

    /// <summary>The key of the service that knows where files are.</summary>
    static string? Key => Resources.Text("cdn_key")?.Trim() ?? Settings.Read<SOCdnSettings>(nameof(SOCdnSettings))?.cdnKey;

    /// <summary>The settings name one, and the key that it must fit.</summary>
    public static bool HasCatalogue => Config.modulus != "" && (Config.catalog != "" || Config.lookup != "");

    /// <summary>Begins where a catalogue's address is set.</summary>
    public static void Spawn()
    {
        if (HasCatalogue)
            Guarded(Start);
    }

    /// <summary>The player has come to the job of this number, so the packs after it are wanted.</summary>
    public static void Reach(int level)
    {
        reach = Math.Max(reach, level + Ahead);
        Fill();
    }

    /// <summary>Asks for one level wherever it stands. False when the catalogue has no such level.</summary>
    public static bool Want(string key)
    {
        wanted.Add(key);
        Fill();
        return Current is not { } known || known.levels!.Exists(entry => entry.key == key);
    }

    /// <summary>The first pack that is wanted and not installed as the catalogue has it.</summary>
    public static LevelPackEntry? Next() =>
        Current?.levels!.Where(entry => entry.n <= reach || wanted.Contains(entry.key)).OrderBy(entry => entry.n).FirstOrDefault(entry => !Fresh(entry));

    /// <summary>Where a file of the web mini-games is now.</summary>
    public static Task<string?> GameFile(string name) => Config.games == "" ? Task.FromResult<string?>(null) : Find(Config.games, name);

    internal static async Task Update(string catalogUrl, string signatureUrl)
    {
        zipBase = catalogUrl[..(catalogUrl.LastIndexOf('/') + 1)];
        byte[]? text = await Fetch(catalogUrl, FetchFor);
        byte[]? signature = await Fetch(signatureUrl, FetchFor);
        if (text == null || signature == null)
            LastUpdate = NoAnswer;
        else if (Parse(text, signature) is not { } fetched)
            LastUpdate = "the signature does not fit";
        else if (Current is { } known && fetched.serial <= known.serial)
            LastUpdate = "nothing newer";
        else
        {
            Stored.Write(text, signature);
            Current = fetched;
            LastUpdate = $"updated to {fetched.serial}";
            TellGame();
        }
    }

    static Source ReadConfig()
    {
        var source = Settings.Read<Source>("LevelCdn") ?? new();
        WebPack.PublicKey = (source.modulus, source.exponent);
        return source;
    }

    static async Task Start()
    {
        for (float wait = RetryFirst; ; wait = Math.Min(2 * wait, RetryLast))
        {
            string? catalogUrl = Config.catalog, signatureUrl = Config.signature;
            if (Config.lookup != "")
            {
                catalogUrl = await Find(Config.lookup, CatalogFile);
                signatureUrl = await Find(Config.lookup, SignatureFile);
            }
            if (string.IsNullOrEmpty(catalogUrl) || string.IsNullOrEmpty(signatureUrl))
                LastUpdate = NoAnswer;
            else
                await Update(catalogUrl, signatureUrl);
            bool answered = LastUpdate != NoAnswer;
            Fill();
            if (answered)
                return;
            await Pause(wait);
        }
    }

    static void Fill()
    {
        // Until the catalogue's own address is known, so is no pack's that lies beside it.
        if (Filling || Config.modulus == "" || Next() is not { } next || (zipBase == "" && string.IsNullOrEmpty(next.url)))
            return;
        Filling = true;
        Guarded(FillUp);
    }

    static async Task FillUp()
    {
        string? failed = null;
        int fetched = 0;
        try
        {
            Directory.CreateDirectory(Root);
            while (failed == null && Next() is { } entry)
            {
                failed = await FetchPack(entry);
                if (failed == null)
                    fetched++;
            }
        }
        finally
        {
            Filling = false;
        }
        if (failed != null)
        {
            LastUpdate = failed;
            if (!retrying)
                Guarded(TryAgain);
        }
        else if (fetched > 0)
            LastUpdate = $"{fetched} levels fetched, {Installed.Count} of {Current!.levels!.Count} on disk";
    }

    /// <summary>What went wrong, if anything did.</summary>
    static async Task<string?> FetchPack(LevelPackEntry entry)
    {
        if (await Fetch(string.IsNullOrEmpty(entry.url) ? zipBase + entry.zip : entry.url, ZipFor) is not { } zip)
            return $"no answer for {entry.key}: {fetchError}";
        string root = Root;
        try
        {
            PutInPlace(root, entry, await Task.Run(() => Unpack(root, entry, zip)));
        }
        catch (Exception fault)
        {
            string problem = fault.GetBaseException().Message;
            Log.Warn("[levels] " + problem);
            return problem;
        }
        stamps[entry.key] = entry.sha256;
        retry = RetryFirst;
        TellGame();
        return null;
    }

    static async Task TryAgain()
    {
        retrying = true;
        await Pause(retry);
        retrying = false;
        retry = Math.Min(2 * retry, RetryLast);
        Fill();
    }

    static async Task<string?> Find(string lookup, string name)
    {
        if (Key is not { Length: > 0 } key)
            return null;
        try
        {
            var request = new GetRequest($"{lookup}/{name}") { Timeout = TimeSpan.FromSeconds(FetchFor) }.AddHeader("Key", key);
            return (await (await request.Execute()).SuccessObj<Found>())?.url;
        }
        catch (Exception)
        {
            return null;
        }
    }

    static async Task<byte[]?> Fetch(string url, int seconds)
    {
        try
        {
            byte[] bytes = await Download(url, seconds);
            fetchError = "";
            return bytes;
        }
        catch (Exception fault)
        {
            fetchError = $"{(int?)(fault as HttpRequestException)?.StatusCode ?? 0} {fault.Message}";
            return null;
        }
    }

    /// <summary>Throws for any answer but a good one.</summary>
    public static async Task<byte[]> Download(string url, int seconds) =>
        await (await new GetRequest(url) { Timeout = TimeSpan.FromSeconds(seconds) }.Execute()).SuccessBytesBody();

    static void TellGame()
    {
        GameLevels.Stale();
        GameLevels.Tell();
    }

    static async void Guarded(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception fault)
        {
            Log.Warn("[levels] " + fault.Message);
        }
    }

    static Task Wait(float seconds) => Task.Delay(TimeSpan.FromSeconds(seconds));

    static void ForgetDownloads()
    {
        wanted.Clear();
        (config, reach, retry, retrying, Filling, Pause) = (null, 0, RetryFirst, false, false, Wait);
        (zipBase, fetchError, lastUpdate) = ("", "", "");
    }

    /// <summary>Where a deployment keeps its packs, and the public key that they must fit.</summary>
    sealed class Source
    {
        public string catalog = "";
        public string signature = "";
        public string lookup = "";
        public string games = "";
        public string modulus = "";
        public string exponent = "AQAB";
    }

    sealed class Found
    {
        public string? url = null;
    }
}
