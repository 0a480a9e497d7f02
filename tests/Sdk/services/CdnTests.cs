/*
 * Runs the CDN client against a local TestServer and checks which files end up in its store on
 * disk. A test publishes files, WithStore performs the first sync, and SyncAgain restarts the
 * client for another one, with faults set on the server in between. Mirrored reads the folder
 * directly, so it shows what was stored rather than what the controller reports. The remaining
 * tests check folder texts, retries and archives without that server's files.
 */
using System.IO.Compression;
using Newtonsoft.Json.Linq;
using Server;
using Tarvik.Services.Cdn;

namespace SdkTests;

public sealed class CdnTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each starts with its own
    /// server and Dispose ends it.
    /// </summary>
    readonly TestServer server = TestServer.StartAfresh();

    CdnRoutes Cdn => server.Host<CdnRoutes>();
    static string Store => Path.Join(Files.DataFolder, "TarvikCdn");

    public void Dispose() => server.Dispose();

    [Fact]
    public void TheStoreFollowsTheGateway()
    {
        Cdn.Publish("a.txt", "one");
        Cdn.Publish("deep/er/b.txt", "two");
        WithStore(() =>
        {
            Assert.Equal(["a.txt=one", "deep/er/b.txt=two"], Mirrored());

            Cdn.Publish("a.txt", "changed");
            Cdn.Withdraw("deep/er/b.txt");
            SyncAgain();
            Assert.Equal(["a.txt=changed"], Mirrored());
            // GetString gives a task of its own, so ContinueWith yields a task within a task.
            // Unwrap flattens it, and Wait then waits for the text itself.
            Assert.Equal("changed", Wait(CdnController.Instance.LoadFile("a.txt", "").ContinueWith(load => load.Result.GetString()).Unwrap()));

            // A second sync finds no empty folder and downloads nothing again.
            int before = server.Received.Of("/cdn-files").Length;
            SyncAgain();
            Assert.False(Directory.Exists(Path.Join(Store, "deep")));
            Assert.Equal(before, server.Received.Of("/cdn-files").Length);
        });
    }

    [Theory]
    [InlineData(Fault.Error)]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Lie)]
    [InlineData(Fault.Rubbish)]
    public void ADownloadThatGoesWrongLeavesTheOldFile(Fault fault)
    {
        Cdn.Publish("a.txt", "the old one");
        WithStore(() =>
        {
            Cdn.Publish("a.txt", "the new one");
            // The fault covers only the path of the files. The old file must stay readable both on
            // disk and through the controller.
            server.Faults.Set("/cdn-files", fault);
            SyncAgain();
            Assert.Equal(["a.txt=the old one"], Mirrored());
            Assert.Equal("the old one", Wait(CdnController.Instance.LoadFile("a.txt", "").ContinueWith(load => load.Result.GetString()).Unwrap()));

            server.Faults.Clear();
            // This sync has to fetch the new text, which it could not if the failed download had
            // already been noted as done.
            SyncAgain();
            Assert.Equal(["a.txt=the new one"], Mirrored());
        });
    }

    [Fact]
    public void WithoutTheGatewayTheStoreServesAsItIs()
    {
        Cdn.Publish("a.txt", "one");
        WithStore(() =>
        {
            // SyncAgain returns only once initialization reports completion, so this also shows
            // that a failing gateway doesn't hold it up. A stored file is still served; one that
            // isn't stored ends in the request's error.
            server.Faults.Set("/api", Fault.Error);
            SyncAgain();
            Assert.Equal(["a.txt=one"], Mirrored());
            Assert.Equal("a.txt", Wait(CdnController.Instance.LoadFile("a.txt", "")).fileName);
            Assert.Throws<HttpRequestException>(() => Wait(CdnController.Instance.LoadFile("b.txt", "")));
        });
    }

    [Fact]
    public void ARecordCannotLeadOutOfTheStore()
    {
        // Four ways to climb out: a parent step as a segment, one in the file name, a rooted
        // segment, and several steps inside one segment. Their url names a published file, so
        // there is something to download for each.
        foreach (var (segments, name) in new[] { (new[] { ".." }, "x.txt"), ([], "../x.txt"), (["/tmp"], "x.txt"), (["a/../../.."], "x.txt") })
        {
            Cdn.Publish("good.txt", "x");
            Cdn.Invented.Add(new JObject
            {
                ["folderSegments"] = new JArray(segments),
                ["fileName"] = name,
                ["fileHash"] = "9dd4e461268c8034f5c8564e155c67a6",
                ["url"] = new Uri(server.Address, "cdn-files/good.txt").ToString(),
            });
        }
        WithStore(() =>
        {
            Assert.Equal(["good.txt=x"], Mirrored());
            // The search covers the whole data folder rather than the store, because one step up
            // from the store ends there.
            Assert.Empty(Directory.GetFiles(Files.DataFolder!, "x.txt", SearchOption.AllDirectories));
            Assert.Throws<ArgumentException>(() => Layer.Get<LocalCdnRepository>().GetFileShell(new("x.txt", [".."])));
        });
    }

    /// <summary>
    /// Comma, slash and backslash all separate folders, and empty pieces are dropped: "/a//b/"
    /// gives a and b. Null gives an empty array rather than null.
    /// </summary>
    [Theory]
    [InlineData("a,b/c\\d", new[] { "a", "b", "c", "d" })]
    [InlineData("/a//b/", new[] { "a", "b" })]
    [InlineData(null, new string[0])]
    public void AFolderMayBeOneText(string? text, string[] segments)
    {
        var service = new Asked();
        CdnServiceExtensions.LoadFile(service, "f", text);
        Assert.Equal(segments, service.Folder);
    }

    /// <summary>
    /// The number counts the tries after the first, so 3 makes 4 runs, and zero or less still makes
    /// one. Each run throws its own number, so the message proves that the last failure is the one
    /// passed on.
    /// </summary>
    [Theory]
    [InlineData(-3, 1)]
    [InlineData(0, 1)]
    [InlineData(3, 4)]
    public void TheLastFailureIsTold(int extra, int tries)
    {
        int run = 0;
        var fault = Assert.Throws<IOException>(() => RetryUtils.Retry(() => throw new IOException($"{++run}"), extra));
        Assert.Equal((tries, $"{tries}"), (run, fault.Message));
    }

    [Fact]
    public void AnArchiveHoldsSoundsAndTexts() => Rig.Run(() =>
    {
        // A small sound, which the test expects to read as one channel at 8000 with two samples.
        // The entry "cut" is the same without its last byte.
        byte[] wave = [.. "RIFF"u8, 0, 0, 0, 0, .. "WAVEfmt "u8, 16, 0, 0, 0, 1, 0, 1, 0, 0x40, 0x1F, 0, 0, 0, 0, 0, 0, 2, 0, 16, 0, .. "data"u8, 4, 0, 0, 0, 0, 0x40, 0, 0xC0];
        using var packed = new MemoryStream();
        // The archive writes its directory when it is disposed, so this block must end before
        // packed is read. Each entry is closed within its turn of the loop, because a zip being
        // created allows only one open entry.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, bytes) in new[] { ("beep", wave), ("cut", wave[..^1]), ("words", "hello"u8.ToArray()) })
            {
                using var entry = zip.CreateEntry(name).Open();
                entry.Write(bytes);
            }
        }
        var file = new ZLocalFile(Path.Join(Files.DataFolder, "pack"));
        file.Save(packed.ToArray());
        var pack = new CdnFile(file, new CdnItem("pack"));

        var clip = Wait(pack.GetAssetFromBundle<Clip>("beep"));
        Assert.Equal([0.5f, -0.5f], clip.Samples);
        Assert.Equal((1, 8000), (clip.Channels, clip.Rate));
        Assert.Equal("hello", Wait(pack.GetAssetFromBundle<string>("words")));
        // One entry is incomplete, one is text and one doesn't exist; as clips, they must all fail
        // with the same kind of exception.
        foreach (string missing in new[] { "cut", "words", "none" })
            Assert.Throws<IOException>(() => Wait(pack.GetAssetFromBundle<Clip>(missing)));
        Assert.Throws<IOException>(() => Wait(pack.GetAudioClip()));
    });

    /// <summary>
    /// Gives "path=content" lines, sorted and with forward slashes on every platform, so that one
    /// comparison covers names, folders and contents.
    /// </summary>
    static string[] Mirrored() =>
    [
        .. Directory.GetFiles(Store, "*", SearchOption.AllDirectories).Order()
            .Select(file => $"{Path.GetRelativePath(Store, file).Replace('\\', '/')}={File.ReadAllText(file)}"),
    ];

    static void SyncAgain()
    {
        Rig.Restart();
        Sync();
    }

    /// <summary>
    /// The handler is added after Layer.Start, so this relies on completion still reaching a
    /// handler that comes that late.
    /// </summary>
    static void Sync()
    {
        Layer.Start();
        bool done = false;
        CdnController.Instance.OnInitComplete += () => done = true;
        Rig.UntilWorkersDo(() => done);
    }

    /// <summary>
    /// GetResult rethrows the task's own exception instead of an AggregateException. Assert.Throws
    /// needs this, since it matches the exact type.
    /// </summary>
    static T Wait<T>(Task<T> task)
    {
        Rig.UntilWorkersDo(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>The test begins when the first sync is over.</summary>
    void WithStore(Action test) => Rig.Run(() =>
    {
        Sync();
        test();
    }, Settings.Switch, server.SettingsFile);

    /// <summary>
    /// Keeps the folder segments it was asked for, so that a test can see what the extension method
    /// made of a text.
    /// </summary>
    sealed class Asked : ICdnService
    {
        public event Action? OnInitComplete;

        public string[]? Folder { get; private set; }

        public Task<CdnFile> LoadFile(string fileName, string[]? folderSegments, CancellationToken token, string? key)
        {
            Folder = folderSegments;
            OnInitComplete?.Invoke();
            return Task.FromResult(default(CdnFile));
        }

        public Task PrepareAll(CancellationToken token, string? key) => Task.CompletedTask;

        public Task PrepareFolderExact(string[] folderSegments, CancellationToken token, string? key) => Task.CompletedTask;

        public Task PrepareFolderPrefix(string[] folderSegments, CancellationToken token, string? key) => Task.CompletedTask;

        public Task PrepareExact(ICollection<string> itemNames, CancellationToken token, string? key) => Task.CompletedTask;

        public Task<IEnumerable<CdnItemResponse>> GetRemoteItems(CancellationToken token, string? key) => Task.FromResult<IEnumerable<CdnItemResponse>>([]);
    }
}
