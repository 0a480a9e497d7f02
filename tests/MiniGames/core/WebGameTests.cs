/*
 * Opens the web game with "lightboard" as its fallback and checks the result, the view that ends
 * up open and the reason kept in LastFall. WithBrowser installs the pack and sets the start limit
 * before a test runs, and returns early where no browser exists. Open wraps MakeView so that a Spy
 * stands between the web view and its owner, passing on what it hears. Pages and browsers work
 * outside the frame loop, so the tests wait with UntilWorkersDo between steps.
 */
using System.Diagnostics;
using Newtonsoft.Json.Linq;

namespace MiniGameTests;

/// <summary>The web game that ships, in the browser of this machine; where there is none, its native stand-in.</summary>
public class WebGameTests
{
    const string Key = "glowboard";

    [Fact]
    public void ThePageIsWonByPointerAndTheGameIsTold() => WithBrowser(() =>
    {
        var (result, spy) = Open();
        // The wait also ends when the view is gone, so that the next line can show why the page
        // fell.
        Rig.UntilWorkersDo(() => WebGameView.Current == null || WebGameView.Current.Started);
        Assert.True(WebGameView.LastFall == "", WebGameView.LastFall);
        Rig.UntilWorkersDo(() => spy.View.Picture != null);

        // Where a person would see the lamps, and which of them to press.
        spy.View.Run("""
            miniPost('where', JSON.stringify({ at: solution().map(cell => document.querySelectorAll('.lamp')[cell].getBoundingClientRect())
                .map(box => [box.x + box.width / 2, box.y + box.height / 2]) }))
            """);
        Rig.UntilWorkersDo(() => spy.Where != null);
        foreach (var at in spy.Where!)
        {
            // The page measures y from the top and the touch screen from the bottom: at a height
            // of 960, a lamp at 200 is pressed at 760.
            var finger = TouchScreen.Press(new Vector2((float)at[0]!, Screen.Height - (float)at[1]!));
            Rig.Frames(2);
            finger.Lift();
            Rig.Frames(2);
        }
        Rig.UntilWorkersDo(() => result() != null);
        Assert.Equal((MiniGameResult.Fixed, false), (result(), MiniGames.IsOpen));
    });

    [Fact]
    public void APaidSkipCountsEvenWhenTheBrowserDies() => WithBrowser(() =>
    {
        MiniGames.CashSkipAllowed = () => true;
        var (result, spy) = Open();
        Rig.UntilWorkersDo(() => WebGameView.Current == null || WebGameView.Current.Started);
        Assert.True(WebGameView.LastFall == "", WebGameView.LastFall);
        // With win emptied the page cannot report a win, so the result has to come from the
        // purchase.
        spy.View.Run("miniPost('buy', JSON.stringify({ session: init.session })); win = () => {}");
        // The drop in the wallet shows that the purchase has gone through; only then may the
        // process be reported as ended.
        Rig.UntilWorkersDo(() => MiniGames.TestWallet < 250);
        spy.Owner.OnProcessEnded();
        Assert.Equal(MiniGameResult.Bought, result());
    });

    [Theory]
    [InlineData("a page that throws", "throw 1")]
    [InlineData("a page that sends rubbish", "miniPost('ready', '[')")]
    [InlineData("a page that wants the network", "fetch('https://example.org').catch(() => miniPost('error', '{}'))")]
    public void ABadPageGivesWayToTheNativeGame(string what, string script) => WithBrowser(() =>
    {
        // The script must be replaced after Prepare has installed it and before Open loads it. The
        // listener put in front turns an uncaught throw into an error message to the game.
        File.WriteAllText(Path.Join(WebPack.GameDir(WebGames.Root, WebGames.Index!.Find(Key)!), "game.js"),
            "addEventListener('error', () => miniPost('error', '{}'));" + script);
        var (result, _) = Open();
        Rig.UntilWorkersDo(() => MiniGameView.Current != null);
        // Falling back is no result: the caller hears nothing while the native game takes over.
        Assert.True(MiniGameView.Current!.Session.Game.Key == "lightboard" && result() == null, what);
    });

    [Fact]
    public void ABrowserThatDiesGivesWayToTheNativeGame() => WithBrowser(() =>
    {
        if (!OperatingSystem.IsLinux())
            return;
        var (result, _) = Open();
        Rig.UntilWorkersDo(() => WebGameView.Current == null || WebGameView.Current.Started);
        // Single also checks that the game has started exactly one browser process of its own.
        Assert.Single(Browsers()).Kill();
        Rig.UntilWorkersDo(() => MiniGameView.Current != null);
        Assert.Equal(("lightboard", null, "the web process ended"), (MiniGameView.Current!.Session.Game.Key, result(), WebGameView.LastFall));
    });

    [Fact]
    public void APageThatHangsLeavesNoBrowserBehind() => WithBrowser(() =>
    {
        if (!OperatingSystem.IsLinux())
            return;
        // The endless loop keeps the page from ever reporting its start, so the limit of 10
        // seconds has to end it.
        File.WriteAllText(Path.Join(WebPack.GameDir(WebGames.Root, WebGames.Index!.Find(Key)!), "game.js"), "for (;;) ;");
        Open();
        // A browser must be seen first, or the last wait could pass before one had started.
        Rig.UntilWorkersDo(() => Browsers().Length > 0);
        Rig.UntilWorkersDo(() => MiniGameView.Current != null);
        Rig.UntilWorkersDo(() => Browsers().Length == 0);
    }, startFor: 10);

    [Fact]
    public void ASilentPageIsGivenTenSeconds() => Rig.Run(() =>
    {
        // Claims a web view so that the test runs without a browser. It uses Rig.Run directly,
        // since WithBrowser would replace the start limit that is measured here.
        WebGames.HasWebView = () => true;
        Prepare();
        WebGameView.MakeView = (_, _, _, owner) => new Spy(owner, new Silence());
        Open();
        long began = Stopwatch.GetTimestamp();
        Rig.UntilWorkersDo(() => MiniGameView.Current != null);
        Assert.True(Stopwatch.GetElapsedTime(began).TotalSeconds > 9);
        Assert.Equal("the page did not start", WebGameView.LastFall);
    });

    /// <summary>Those that this process itself has started.</summary>
    static Process[] Browsers() => [.. Process.GetProcesses().Where(process =>
    {
        try
        {
            // The name in brackets may hold spaces, so the text is cut after the last bracket:
            // "812 (chrome) S 640" leaves the state S and the parent 640. State Z is a process
            // that has ended but is not yet reaped.
            string[] facts = File.ReadAllText($"/proc/{process.Id}/stat").Split(") ")[^1].Split(' ');
            return facts[0] != "Z" && facts[1] == $"{Environment.ProcessId}" && process.ProcessName.Contains("chrom");
        }
        catch (Exception fault) when (fault is IOException or InvalidOperationException)
        {
            // A process can end between being listed and being read; it then counts as no browser.
            return false;
        }
    })];

    static void Prepare()
    {
        var preparing = WebGames.Prepare();
        Rig.UntilWorkersDo(() => preparing.IsCompleted);
        // A failed task is completed too, so this check is what notices a failed preparation.
        Assert.True(WebGames.Playable(Key));
    }

    /// <param name="startFor">On a busy machine a browser may take its time.</param>
    static void WithBrowser(Action test, float startFor = 240) => Rig.Run(540, 960, () =>
    {
        if (!WebGames.HasWebView())
        {
            Log.Warn("No browser is installed: this test has nothing to look at.");
            return;
        }
        Prepare();
        WebGameView.StartFor = startFor;
        test();
    });

    static (Func<MiniGameResult?> Result, Spy Spy) Open()
    {
        MiniGameResult? result = null;
        Spy? spy = null;
        var make = WebGameView.MakeView;
        // The real maker gets the spy as its owner, while the caller gets the real view. MakeView
        // has to run inside MiniGames.Open, because spy is read as soon as that returns; the
        // result is read later, through the delegate.
        WebGameView.MakeView = (folder, width, height, owner) =>
        {
            spy = new Spy(owner);
            return spy.View = make(folder, width, height, spy);
        };
        MiniGames.Open(new MiniGameRequest { Game = Key, Fallback = "lightboard", Job = 9, Title = "lamp", Done = answer => result = answer });
        return (() => result, spy!);
    }

    /// <summary>Hears what the page says to the game.</summary>
    sealed class Spy(IWebViewOwner owner, IWebView? view = null) : IWebViewOwner, IWebView
    {
        public IWebView View { get; set; } = view!;
        public IWebViewOwner Owner => owner;
        public JArray? Where { get; private set; }
        public Texture? Picture => View.Picture;

        public void OnMessage(string action, string? data)
        {
            // The owner gets this message as well, like all others.
            if (action == "where")
                Where = (JArray)JObject.Parse(data!)["at"]!;
            owner.OnMessage(action, data);
        }

        public void OnLoadError(string code, string message) => owner.OnLoadError(code, message);

        public void OnProcessEnded() => owner.OnProcessEnded();

        public void Resize(int width, int height) => View.Resize(width, height);

        public void Run(string script) => View.Run(script);

        public void Point(Vector2 at, PointerAct act) => View.Point(at, act);

        public void Dispose() => View.Dispose();
    }

    sealed class Silence : IWebView
    {
        public Texture? Picture => null;

        public void Resize(int width, int height) { }

        public void Run(string script) { }

        public void Point(Vector2 at, PointerAct act) { }

        public void Dispose() { }
    }
}
