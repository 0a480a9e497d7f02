/*
 * Runs a browser without a window and shows a page from it as a texture. Show starts Open on a
 * pool thread; it launches the browser, has Load wire up the page, and waits until Dispose cancels
 * closing, which ends the browser. Commands for the page go through Then, one at a time and in
 * order. Pictures come the other way: OnPicture keeps the newest frame in fresh, and the Picture
 * getter decodes it when asked. Load errors and the browser's end reach the owner through Tell, on
 * the main thread.
 */
using System.Text.Json;
using PuppeteerSharp;
using PuppeteerSharp.Input;

namespace Velmora.MiniGames;

/// <summary>
/// A page in a browser that the machine already has. It has no window of its own: its picture comes here, and the pointer goes there. It
/// asks for files under a made-up address, which are answered from the page's folder; everything else is refused, and the browser itself
/// is told that there is no network.
/// </summary>
sealed class BrowserView : IWebView
{
    /// <summary>
    /// The closing slash matters to the prefix test in FileFor: without it, a longer host name that
    /// begins the same would match.
    /// </summary>
    const string Site = "http://game.invalid/";

    /// <summary>How a page reaches the game: miniPost(action, text).</summary>
    const string Post = "miniPost";

    static readonly string[] programs =
        ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "microsoft-edge-stable", "microsoft-edge"];

    static readonly string[] macPrograms = ["Google Chrome", "Microsoft Edge", "Chromium"];

    /// <summary>Looked for once: it doesn't come or go while the game runs.</summary>
    static readonly Lazy<string?> program = new(FindProgram);

    readonly string folder;
    readonly IWebViewOwner owner;
    readonly CancellationTokenSource closing = new();
    readonly Lock ordering = new();
    Task queue = Task.CompletedTask;
    IPage? page;
    byte[]? fresh;
    (int Width, int Height) size;

    BrowserView(string folder, int width, int height, IWebViewOwner owner)
    {
        // Ends in a separator whether or not it came with one. FileFor compares prefixes, and
        // without the separator a sibling folder "web2" would pass for "web".
        this.folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        this.owner = owner;
        size = (width, height);
        Task.Run(Open);
    }

    public static bool Exists => program.Value != null;

    public Texture? Picture
    {
        get
        {
            // The exchange takes the newest frame and leaves null, so a frame is decoded at most
            // once, and one overwritten before the next read not at all. A new picture destroys
            // the old one, so a caller must ask again instead of keeping the texture.
            if (Interlocked.Exchange(ref fresh, null) is { } file && Texture.TryDecode(file) is { } picture)
            {
                field?.Destroy();
                field = picture;
            }
            return field;
        }
    }

    public static IWebView Show(string folder, int width, int height, IWebViewOwner owner) => new BrowserView(folder, width, height, owner);

    public void Resize(int width, int height)
    {
        size = (width, height);
        // Before there is a page this is dropped, but Load calls ShowInSize itself and reads the
        // size then.
        Then(ShowInSize);
    }

    public void Run(string script) => Then(page => page.EvaluateExpressionAsync(script));

    public void Point(Vector2 at, PointerAct act) => Then(async page =>
    {
        await page.Mouse.MoveAsync((decimal)at.X, (decimal)at.Y, new MoveOptions());
        if (act == PointerAct.Down)
            await page.Mouse.DownAsync();
        else if (act == PointerAct.Up)
            await page.Mouse.UpAsync();
    });

    public void Dispose()
    {
        closing.Cancel();
        Picture?.Destroy();
    }

    async Task Open()
    {
        string profile = Directory.CreateTempSubdirectory("velmora-page-").FullName;
        try
        {
            // Over a pipe, the browser ends when the game does, however that ends.
            await using var browser = await Puppeteer.LaunchAsync(new LaunchOptions
            {
                ExecutablePath = program.Value,
                Headless = true,
                Pipe = true,
                UserDataDir = profile,
                Args = Arguments(),
            });
            // A page that hangs must not keep its browser alive once the player has left it.
            await Load(browser).WaitAsync(closing.Token);
            // The continuation swallows the cancellation, so that an ordinary closing doesn't
            // reach the catch below as a fault.
            await Task.Delay(Timeout.Infinite, closing.Token).ContinueWith(_ => { }, TaskScheduler.Default);
        }
        catch (Exception fault)
        {
            // Leaving while the page still loads lands here too, but Tell drops the report once
            // closing is cancelled.
            Tell(() => owner.OnLoadError(fault.GetType().Name, fault.Message));
        }
        finally
        {
            Forget(profile);
        }
    }

    async Task Load(IBrowser browser)
    {
        var page = this.page = (await browser.PagesAsync())[0];
        browser.Disconnected += (_, _) => Tell(owner.OnProcessEnded);
        page.Error += (_, _) => Tell(owner.OnProcessEnded);
        page.Popup += (_, popup) => popup.PopupPage.CloseAsync();
        page.Request += (_, asked) => _ = Answer(asked.Request);
        // Interception, the handlers and miniPost must be in place before GoToAsync, or the page's
        // first requests and scripts would run without them.
        await page.SetRequestInterceptionAsync(true);
        await page.ExposeFunctionAsync<string, string, bool>(Post, Hear);
        page.Client.MessageReceived += OnPicture;
        await ShowInSize(page);
        await page.GoToAsync(Site + WebPack.Page, new NavigationOptions { Timeout = 0, WaitUntil = [WaitUntilNavigation.DOMContentLoaded] });
    }

    static string[] Arguments()
    {
        // Host names resolve to nothing, and connections are sent to a proxy on local port 9.
        // Loopback addresses normally bypass a proxy; <-loopback> takes that exception away.
        List<string> arguments =
        [
            "--disable-background-networking", "--disable-component-update", "--disable-sync", "--no-first-run", "--hide-scrollbars", "--mute-audio",
            "--disable-gpu", "--host-resolver-rules=\"MAP * ~NOTFOUND\"", "--proxy-server=127.0.0.1:9", "--proxy-bypass-list=\"<-loopback>\"",
            "--force-webrtc-ip-handling-policy=disable_non_proxied_udp",
        ];
        // The browser's own sandbox can't be set up by the superuser, for whom it doesn't start at all with it.
        if (OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess)
            arguments.Add("--no-sandbox");
        return [.. arguments];
    }

    static void Forget(string profile)
    {
        try
        {
            Directory.Delete(profile, recursive: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // The browser is still letting go of it; the system clears its temporary folder.
        }
    }

    static string TypeOf(string file) => Path.GetExtension(file) switch
    {
        ".html" => "text/html; charset=utf-8",
        ".js" => "text/javascript; charset=utf-8",
        ".css" => "text/css; charset=utf-8",
        ".json" => "application/json",
        ".svg" => "image/svg+xml",
        ".png" => "image/png",
        ".jpg" => "image/jpeg",
        ".woff2" => "font/woff2",
        _ => "application/octet-stream",
    };

    async Task Answer(IRequest request)
    {
        // Nobody awaits this task, so failures end here. An intercepted request must be answered
        // or aborted, or the page would go on waiting for it.
        try
        {
            if (FileFor(request.Url) is { } file)
                await request.RespondAsync(new ResponseData { ContentType = TypeOf(file), BodyData = await File.ReadAllBytesAsync(file) });
            else
                await request.AbortAsync();
        }
        catch (Exception)
        {
            // The page has gone meanwhile.
        }
    }

    string? FileFor(string url)
    {
        if (!url.StartsWith(Site, StringComparison.Ordinal))
            return null;
        string name = Uri.UnescapeDataString(new Uri(url).AbsolutePath).TrimStart('/');
        // The path is resolved before the test below, so a name whose ".." leads out of the folder
        // gives null, as does a missing file or a directory.
        string file = Path.GetFullPath(Path.Join(folder, name));
        return file.StartsWith(folder, StringComparison.Ordinal) && File.Exists(file) ? file : null;
    }

    bool Hear(string action, string data)
    {
        owner.OnMessage(action, data);
        return true;
    }

    async Task ShowInSize(IPage page)
    {
        var (width, height) = size;
        await page.SetViewportAsync(new ViewPortOptions { Width = width, Height = height });
        await page.Client.SendAsync("Page.startScreencast", new { format = "jpeg", quality = 90, maxWidth = width, maxHeight = height });
    }

    void OnPicture(object? sender, MessageEventArgs message)
    {
        if (message.MessageID != "Page.screencastFrame")
            return;
        var frame = message.MessageData;
        fresh = frame.GetProperty("data").GetBytesFromBase64();
        int number = frame.GetProperty("sessionId").GetInt32();
        // The browser holds back further frames until earlier ones are acknowledged. This waits
        // its turn behind other commands, so a busy page sends fewer pictures.
        Then(page => page.Client.SendAsync("Page.screencastFrameAck", new { sessionId = number }));
    }

    /// <summary>One after the other, and none once the page has gone.</summary>
    void Then(Func<IPage, Task> act)
    {
        // Page and closing are checked when the turn comes, not when the act is queued.
        // ContinueWith also runs after a failed command, so one bad script doesn't stop the rest,
        // and Unwrap makes the next wait for the end of act, not just its start.
        lock (ordering)
            queue = queue.ContinueWith(_ => page == null || closing.IsCancellationRequested ? Task.CompletedTask : act(page), TaskScheduler.Default).Unwrap();
    }

    /// <summary>
    /// The check is made on the main thread at delivery, so a report already posted is dropped if
    /// Dispose came first.
    /// </summary>
    void Tell(Action what) => MainThread.Post(() =>
    {
        if (!closing.IsCancellationRequested)
            what();
    });

    static string? FindProgram()
    {
        string[] folders = (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator);
        string[] roots = [.. new[] { "ProgramFiles", "ProgramFiles(x86)", "LocalAppData" }.Select(Environment.GetEnvironmentVariable).OfType<string>()];
        // The order is the preference: a name is tried in all the PATH folders before the next
        // name, then come the fixed places of macOS and Windows. With no match the result is null
        // and Exists is false.
        string[] places =
        [
            .. programs.SelectMany(name => folders.Select(folder => Path.Join(folder, name))),
            .. macPrograms.Select(name => $"/Applications/{name}.app/Contents/MacOS/{name}"),
            .. roots.SelectMany(root => new[] { $@"{root}\Google\Chrome\Application\chrome.exe", $@"{root}\Microsoft\Edge\Application\msedge.exe" }),
        ];
        return Array.Find(places, File.Exists);
    }
}
