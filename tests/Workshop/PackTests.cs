/*
 * Publishes signed level packs and web games into a temporary folder, serves them from a test
 * server and checks what the game accepts, refuses and keeps. The constructor makes the key and
 * the shelf and publishes level "one", so a catalogue exists before a server starts. WithServer
 * starts the server and a first launch, and the test then waits with Fetch or relaunches with
 * Launch or AfterLaunch. Faults set on the server spoil single answers, and they stay until they
 * are cleared.
 */
using System.Text;
using Newtonsoft.Json.Linq;
using Server;
using Velmora.MiniGames;

namespace WorkshopTests;

/// <summary>Packs from the workshop, through a server, into the game.</summary>
public sealed class PackTests : IDisposable
{
    /// <summary>
    /// The level number of pack "one". Pack "two" goes to 501 and the wrongly signed "three" to
    /// 507.
    /// </summary>
    const int N = 500;

    readonly string folder = Directory.CreateTempSubdirectory("velmora-packs-").FullName;
    readonly SigningKey key;
    readonly PackShelf shelf;

    public PackTests()
    {
        // The folder is new and empty, so this relies on Open making a key where there is no file
        // yet.
        key = SigningKey.Open(Path.Join(folder, "key.pem"));
        shelf = new PackShelf(Path.Join(folder, "packs"), key);
        Publish("one", "first");
    }

    public void Dispose()
    {
        key.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// A spoilt download must leave the installed pack in use, and once the faults are gone the
    /// next launch must replace it.
    /// </summary>
    [Fact]
    public void ANewerPackTakesTheOldOnesPlaceOnlyWhenItIsWhole() => WithServer(server =>
    {
        Fetch();
        Assert.Equal(("first", true), (TipOf("one"), LevelPacks.Fresh(LevelPacks.Installed[0])));

        Publish("one", "second");
        foreach (var fault in new[] { Fault.Lie, Fault.Cut, Fault.Error })
        {
            server.Faults.Set("/packs/one.zip", fault);
            // Counted before the launch, so that the wait below ends on a new failure and not on
            // one logged for an earlier fault.
            int before = FailuresOf("one");
            Launch();
            Rig.UntilWorkersDo(() => FailuresOf("one") > before);
            Assert.Equal("first", TipOf("one"));
        }
        server.Faults.Clear();
        Launch();
        // Launch returns at once. Without this wait the tip could still be read from the old pack.
        Fetch();
        Assert.Equal("second", TipOf("one"));
    });

    [Fact]
    public void OnlyANewerCatalogueThatFitsTheKeyIsTaken() => WithServer(server =>
    {
        Fetch();
        string list = Path.Join(folder, "packs", "levels.json"), signature = list + ".sig";
        // Keeps the first catalogue with its true signature, to be served again after the second
        // has been taken.
        var (oldList, oldSignature) = (File.ReadAllBytes(list), File.ReadAllBytes(signature));

        Publish("two", "x");
        server.Faults.Set("/packs/levels.json", Fault.Lie);
        Assert.Equal("the signature does not fit", AfterLaunch());
        server.Faults.Clear();
        Assert.StartsWith("updated to 2", AfterLaunch());
        // An old pair that still fits the key is refused for its serial alone: 1 is offered while
        // 2 is held, so the game stays at 2.
        File.WriteAllBytes(list, oldList);
        File.WriteAllBytes(signature, oldSignature);
        Assert.Equal("nothing newer", AfterLaunch());
        Assert.Equal(2, LevelPacks.Current!.serial);

        using var thief = SigningKey.Open(Path.Join(folder, "other.pem"));
        // The other key signs the same folder anew, so this catalogue is whole and newer and fails
        // only because the game holds the first key.
        new PackShelf(Path.Join(folder, "packs"), thief).AddLevel(N + 7, Recipe("three", "x"));
        Assert.Equal("the signature does not fit", AfterLaunch());
    });

    /// <summary>
    /// Goes through the real startup steps instead of WithServer, to show that a served recipe is
    /// reached and played as a normal job.
    /// </summary>
    [Fact]
    public void AServedPackIsTheJobAfterTheLastAndIsPlayed()
    {
        // Takes the first fenced block of the recipe manual and cuts off its "json" label, so the
        // documented example itself is what gets played.
        string manual = File.ReadAllText(Path.Join(Resources.ContentFolder, "..", "docs", "recipes.md")).Split("```")[1]["json".Length..];
        int last = Resources.List("Levels").Length;
        // Replace does nothing when its text is not found. If the spacing in the manual changes,
        // the swap is skipped silently and the comparison of game and fallback below is what
        // fails.
        shelf.AddLevel(last + 1, LevelTxt.Encode(manual
            .Replace("\"fallback\": \"tape\"", "\"fallback\": \"lightboard\"").Replace("\"game\": \"tape\"", "\"game\": \"glowboard\"")));
        using var server = TestServer.Start(folder);
        Rig.Run(() =>
        {
            Save.Data.job = last;
            App.RunSteps(Startup.Steps);
            Rig.UntilWorkersDo(() => GameFlow.Instance!.Level != null);
            var level = GameFlow.Instance!.Level!;
            Rig.Until(() => GameFlow.Instance.StepReady);
            var request = level.RepairBench.RepairRequest(level.parts.Single(part => part.Id == "board"));
            Assert.Equal(("nightlight", "glowboard", "lightboard"), (level.data.key, request.Game, request.Fallback));
            level.Shortcuts.CheatWin();
            Rig.Until(() => GameFlow.Instance.extras.DoneShown);
        }, Tarvik.Settings.Switch, server.SettingsFile);
    }

    /// <summary>
    /// A fault in the signature, the index or the zip must leave the first page playable, and a
    /// look without faults must then bring the second.
    /// </summary>
    [Fact]
    public void AWebGameComesWhenItsListFitsAndAllOfItIsThere()
    {
        byte[] boards = """[{"number":1,"tier":0}]"""u8.ToArray();
        void AddGame(string page) => shelf.AddGame("marbles", ("Marbles", "Bi"), "tape", boards, ("index.html", Encoding.UTF8.GetBytes(page)));
        AddGame("first");
        WithServer(server =>
        {
            Assert.Equal("updated to 2", AfterLook());
            Assert.Equal((true, true, "Marbles"), (WebGames.Playable("marbles"), WebGames.Playable("glowboard"), WebGames.Name("marbles", vi: false)));

            AddGame("second");
            // Each row spoils one served file and gives the start of the message expected for it.
            // The index rows stop the update before the zip matters, while the zip rows name the
            // game.
            foreach (var (place, fault, outcome) in new[]
            {
                ("index.json.sig", Fault.Lie, "the signature does not fit"), ("index.json", Fault.Error, "no answer"),
                ("marbles.zip", Fault.Lie, "marbles: the hash does not fit the index"), ("marbles.zip", Fault.Error, "no answer for marbles"),
            })
            {
                server.Faults.Set("/packs/" + place, fault);
                Assert.StartsWith(outcome, AfterLook());
                Assert.Equal("first", Page());
                server.Faults.Clear();
            }
            Assert.Equal("updated to 3", AfterLook());
            Assert.Equal("second", Page());
            // A further look must find nothing to do and must not disturb the page just installed.
            Assert.Equal("nothing newer", AfterLook());
            Assert.Equal("second", Page());
        });

        static string Page() => File.ReadAllText(Path.Join(WebPack.GameDir(WebGames.Root, WebGames.Index!.Find("marbles")!), WebPack.Page));

        // HasWebView is set after the restart and before Spawn, so that the look runs as if a web
        // view were there. The wait needs LastUpdate to be empty after Rig.Restart, or it would
        // return the words of the look before.
        static string AfterLook()
        {
            Rig.Restart();
            WebGames.HasWebView = () => true;
            MiniGamesHost.Wire();
            LevelPacks.Spawn();
            WebGames.Spawn();
            Rig.UntilWorkersDo(() => WebGames.LastUpdate != "");
            return WebGames.LastUpdate;
        }
    }

    [Fact]
    public void AServiceThatIsDeadAtTheStartIsAskedAgain() => WithServer(server =>
    {
        Fetch();
        // Removes the installed pack so that there is something to fetch again; otherwise the last
        // wait could pass without a download.
        Directory.Delete(Path.Join(LevelPacks.Root, "one"), recursive: true);
        server.Faults.Set("/lookup", Fault.Error);
        Rig.Restart();
        // Shortens the wait between attempts to 50 milliseconds. It is set between Restart and
        // Spawn, so the first pause already uses it.
        LevelPacks.Pause = _ => Task.Delay(50);
        LevelPacks.Spawn();
        LevelPacks.Reach(N);
        Rig.UntilWorkersDo(() => LevelPacks.LastUpdate != "");
        Assert.Equal("no answer", LevelPacks.LastUpdate);
        server.Faults.Clear();
        // There is no new launch here, so the pack can only come from the run that got no answer,
        // asking again by itself.
        Fetch();
    });

    [Fact]
    public void AKillWhileACatalogueIsWrittenLeavesOneThatFits() => Rig.Run(() =>
    {
        WebPack.PublicKey = (key.Modulus, "AQAB");
        string stored = Files.InData("stored");
        var file = new SignedFile(stored, "list", "list.sig");
        byte[][] texts = ["old"u8.ToArray(), "new"u8.ToArray()];
        // Gives the text only when data and signature belong together, so a mixed pair counts as
        // not found.
        string? Found() => file.Read((data, signature) => WebPack.Signed(data, signature) ? System.Text.Encoding.UTF8.GetString(data) : null);

        // As the files lie after each step of the write: (list.new, list.sig.new, list, list.sig), 0 for the old, 1 for the new, 2 for half.
        foreach (var (freshList, freshSignature, list, signature, expected) in new[]
        {
            (-1, 2, 0, 0, "old"), (-1, 1, 0, 0, "old"), (2, 1, 0, 0, "old"), (1, 1, 0, 0, "new"), (-1, 1, 1, 0, "new"), (-1, -1, 1, 1, "new"),
        })
        {
            if (Directory.Exists(stored))
                Directory.Delete(stored, recursive: true);
            Directory.CreateDirectory(stored);
            Put("list.new", freshList, texts);
            Put("list.sig.new", freshSignature, [.. texts.Select(key.Sign)]);
            Put("list", list, texts);
            Put("list.sig", signature, [.. texts.Select(key.Sign)]);
            // Read twice, so that a read which tidies the files must still leave a pair that fits
            // for the next one.
            Assert.Equal((expected, expected), (Found(), Found()));
        }

        // Half a file is the new one without its last byte, so "new" becomes "ne".
        void Put(string name, int which, byte[][] of)
        {
            if (which >= 0)
                File.WriteAllBytes(Path.Join(stored, name), which == 2 ? of[1][..^1] : of[which]);
        }
    });

    [Fact]
    public void TheCarriedGamesAreNoOlderThanTheirSources()
    {
        // The comparison is byte for byte, so Make has to give the same bytes whenever the sources
        // are the same.
        foreach (var (name, bytes) in CarriedGames.Make(Path.Join(Resources.ContentFolder, "webgames")))
            Assert.True(bytes.AsSpan().SequenceEqual(Resources.Bytes("WebGames/" + name)), $"{name} is stale: run workshop/make webgames");
    }

    void Publish(string levelKey, string tip) => shelf.AddLevel(N + (levelKey == "two" ? 1 : 0), Recipe(levelKey, tip));

    static string Recipe(string levelKey, string tip) =>
        LevelTxt.Encode(new JObject { ["format"] = "velmora.recipe/1", ["key"] = levelKey, ["tip"] = tip }.ToString());

    /// <summary>
    /// Single throws unless exactly one installed pack has this key, so a replaced pack that stayed
    /// in the list would fail the test as well.
    /// </summary>
    static string? TipOf(string levelKey) =>
        (string?)JObject.Parse(LevelTxt.Decode(LevelPacks.TextOf(LevelPacks.Installed.Single(pack => pack.key == levelKey)), out _)!)["tip"];

    static void Launch()
    {
        Rig.Restart();
        LevelPacks.Spawn();
        LevelPacks.Reach(N);
    }

    static string AfterLaunch()
    {
        Rig.Restart();
        LevelPacks.Spawn();
        Rig.UntilWorkersDo(() => LevelPacks.LastUpdate != "");
        return LevelPacks.LastUpdate;
    }

    /// <summary>What was said last may be talked over at once by the catalogue's own answer, so the packs themselves are asked.</summary>
    static void Fetch() => Rig.UntilWorkersDo(() => LevelPacks.Current != null && !LevelPacks.Filling && LevelPacks.Next() == null);

    static int FailuresOf(string levelKey) =>
        Rig.Lines.Count(line => line.Text.StartsWith("[levels] CDN: ") && line.Text.Contains(levelKey));

    /// <summary>
    /// The server outlives Rig.Run, since it is disposed only when this method ends. The first
    /// launch is still under way when the test begins, so tests start with a wait or a relaunch.
    /// </summary>
    void WithServer(Action<TestServer> test)
    {
        using var server = TestServer.Start(folder);
        Rig.Run(() =>
        {
            LevelPacks.Spawn();
            LevelPacks.Reach(N);
            test(server);
        }, Tarvik.Settings.Switch, server.SettingsFile);
    }
}
