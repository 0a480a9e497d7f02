/*
 * Runs one mini-game in a web page drawn on a canvas and reports its result through the request's
 * Done. Open chooses the puzzle, adds the component and calls Load, which starts the page; from
 * then on OnTick drives everything. Page messages may come on any thread, so they wait in _inbox
 * until Play handles them. A game ends through Finish, or through Fall, which hands the request to
 * the native game unless the skip is paid. Both go through Leave, which sets _finished and closes
 * the page.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames;

/// <summary>
/// A mini-game that is played as a web page. However the page behaves, the player gets on: when it can't be used, the native game takes its
/// place, and a skip that was paid for counts.
/// </summary>
public sealed partial class WebGameView : Component, IWebViewOwner
{
    const float UsualStart = 10;

    /// <summary>Seconds that the page has to begin.</summary>
    internal static float StartFor = UsualStart;

    const float FadeFor = 0.25f;

    /// <summary>A frame that hangs isn't the page's fault.</summary>
    const float LongestFrame = 0.1f;

    /// <summary>From this job on, the player is taught by the game itself.</summary>
    const int TeachingJob = 3;

    public static readonly Colour StageColor = new(15 / 255f, 13 / 255f, 11 / 255f);

    readonly ConcurrentQueue<(string Action, string? Data)> _inbox = new();
    readonly JToken _puzzle;
    readonly string _session = Guid.NewGuid().ToString("N")[..8];
    readonly int _tier;
    readonly int _price;
    MiniGameRequest _r;
    IWebView? _web;
    Picture _back = null!, _page = null!;
    long _lastFrame = Stopwatch.GetTimestamp();
    int _w, _h;
    float _waited;
    /// <summary>
    /// Seconds of fading so far; below zero while the game is still played.
    /// </summary>
    float _out = -1;
    bool _ready, _started, _paid, _finished, _paused, _skips, _adWait, _wasPressed;
    SkipOffer _offerSent;

    WebGameView(MiniGameRequest r, JToken puzzle, int tier)
    {
        (_r, _puzzle, _tier) = (r, puzzle, tier);
        _price = MiniGames.BuyPartPrice(r.Job - 1);
    }

    /// <summary>Shows a page from a folder, in so many pixels. A test may put its own here; it lasts for the run.</summary>
    internal static Func<string, int, int, IWebViewOwner, IWebView> MakeView { get; set; } = BrowserView.Show;

    public static WebGameView? Current { get; private set; }

    /// <summary>Why the last page wasn't played.</summary>
    public static string LastFall { get; private set; } = "";

    public bool Started => _started;
    public float StartedAfter { get; private set; }
    public string Game => _r.Game;

    static WebGameView() => App.Stopped += () => (MakeView, LastFall, StartFor) = (BrowserView.Show, "", UsualStart);

    /// <summary>False when there is no page to play.</summary>
    public static bool Open(MiniGameRequest r)
    {
        if (!WebGames.Playable(r.Game))
            return false;
        var g = WebGames.Index!.Find(r.Game)!;
        // A negative tier means the request leaves it to the job. Either way it is capped at 3, so
        // a request for 5 gets 3.
        int tier = Math.Min(r.Tier >= 0 ? r.Tier : Tiers.TierOf(Tiers.PuzzleJob(r.Job, 0)), 3);
        JToken? puzzle;
        try
        {
            puzzle = WebGames.PuzzleFor(g, r, tier);
        }
        catch (Exception fault)
        {
            LastFall = "puzzles: " + fault.Message;
            Log.Warn($"[webgames] {r.Game}: {LastFall}");
            return false;
        }
        if (puzzle == null)
            return false;
        if (r.Job == TeachingJob)
            puzzle["teach"] = true;

        // Set before Load, so that Current is already there when the page is made.
        Current = new Node($"WebGame [{r.Game}]").Add(new WebGameView(r, puzzle, tier));
        Current.Load(g);
        return true;
    }

    public void Cancel() => Finish(MiniGameResult.Cancelled, instant: true);

    /// <summary>Asks the page to solve itself.</summary>
    public void AutoSolve() => Send(new JObject { ["type"] = "auto" });

    /// <summary>
    /// The JSON goes in as a JavaScript object literal. The test before it keeps the script from
    /// failing while the page has no MiniBridge yet, and once the page is closed nothing is sent.
    /// </summary>
    public void Send(JObject m) => _web?.Run($"window.MiniBridge&&MiniBridge.receive({m.ToString(Formatting.None)})");

    void IWebViewOwner.OnMessage(string action, string? data) => _inbox.Enqueue((action, data));

    void IWebViewOwner.OnLoadError(string code, string message) => Fall($"load {code}: {message}");

    void IWebViewOwner.OnProcessEnded() => Fall("the web process ended");

    protected override void OnTick()
    {
        // A frame of 3 seconds adds only 0.1 to the wait for the page.
        float passed = MathF.Min((float)Stopwatch.GetElapsedTime(_lastFrame).TotalSeconds, LongestFrame);
        _lastFrame = Stopwatch.GetTimestamp();
        if (_out >= 0)
            FadeOut();
        else if (_r.Alive?.Invoke() == false)
            Cancel();
        else
            Play(passed);
    }

    protected override void OnQuit() => Cancel();

    protected override void OnDestroyed()
    {
        // Another game may have become the current one by now, and must stay so.
        if (Current == this)
            Current = null;
        CloseWeb();
    }

    void Load(WebGameEntry g)
    {
        var canvas = Canvas.Create("WebGame", MiniGameView.SortOrder, Node);
        _back = Whole(canvas.Node, "Backing");
        _back.Colour = StageColor;
        _page = Whole(canvas.Node, "Page");
        _page.Node.Active = false;
        (_w, _h) = (Screen.Width, Screen.Height);
        var (width, height) = Size;
        _web = MakeView(WebPack.GameDir(WebGames.Root, g), width, height, this);
    }

    static Picture Whole(Node parent, string name)
    {
        var rect = CanvasRect.Create(name, parent);
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        rect.SetOffsets(Vector2.Zero, Vector2.Zero);
        return rect.Node.Add<Picture>();
    }

    static (int Width, int Height) Size => MiniGames.Panel?.Invoke() ?? (Screen.Width, Screen.Height);

    void Play(float passed)
    {
        // A message can end the game, so _finished is checked before each one; those behind it are
        // left unread.
        while (!_finished && _inbox.TryDequeue(out var message))
            Handle(message.Action, message.Data);
        if (_finished)
            return;
        if (!_started)
        {
            _waited += passed;
            if (_waited > StartFor)
            {
                Fall("the page did not start");
                return;
            }
        }
        else
        {
            // Until "started" the player sees only the backing, and after it until the first
            // picture is there.
            _page.Texture = _web!.Picture;
            _page.Node.Active = _page.Texture != null;
            PassPointer();
        }
        if (MiniGames.Paused != _paused)
        {
            _paused = MiniGames.Paused;
            Send(new JObject { ["type"] = _paused ? "pause" : "resume" });
        }
        // SkipJson also stores the offer it sends, so each change is sent once and the next tick
        // finds them equal.
        if (_started && _skips && MiniGames.SkipNow != _offerSent)
            Send(new JObject(new JProperty("type", "skip"), SkipJson().Properties()));
        if ((_w, _h) != (Screen.Width, Screen.Height))
        {
            (_w, _h) = (Screen.Width, Screen.Height);
            _web!.Resize(Size.Width, Size.Height);
        }
    }

    void PassPointer()
    {
        (var at, var button) = Input.Primary;
        // A pause counts as letting go, so a press under way ends with an Up instead of staying
        // down in the page.
        bool pressed = button.Pressed && !_paused;
        if (!pressed && !_wasPressed)
            return;
        // No change while held is a Move; otherwise the new state tells Down from Up. Idle
        // movement has already returned above.
        var act = pressed == _wasPressed ? PointerAct.Move : pressed ? PointerAct.Down : PointerAct.Up;
        _wasPressed = pressed;
        // Input counts y from the bottom, the page from the top, and the page may have another
        // size than the screen. With a screen of 1000 x 2000 and a page of 500 x 1000, a touch at
        // (200, 1500) becomes (100, 250).
        _web!.Point(new Vector2(at.X * Size.Width / _w, (_h - at.Y) * Size.Height / _h), act);
    }

    void FadeOut()
    {
        _out += Clock.UnscaledDelta;
        // Reaches zero at 0.25 seconds, which is FadeFor; whoever changes one must change the 4 as
        // well.
        _back.Colour = StageColor.WithAlpha(Maths.Clamp01(1 - 4 * _out));
        if (_out > FadeFor)
            Node.Destroy();
    }

    /// <summary>Only the first call counts.</summary>
    void Finish(MiniGameResult result, bool instant)
    {
        if (_finished)
            return;
        // The page is closed and Current cleared before Done is called, so Done may open the next
        // game.
        Leave();
        if (instant)
            Node.DestroyNow();
        else
            _out = 0;
        // A paid skip survives a cancel: the player gets Bought even when the page never reported
        // it.
        _r.Done?.Invoke(_paid && result == MiniGameResult.Cancelled ? MiniGameResult.Bought : result);
    }

    /// <summary>The page can't be used: the player plays the native game instead, unless the skip is paid.</summary>
    void Fall(string why)
    {
        if (_finished)
            return;
        LastFall = why;
        Log.Warn($"[webgames] {Game}: {why}");
        if (_paid)
        {
            Finish(MiniGameResult.Bought, instant: false);
            return;
        }
        var request = _r;
        // From here the request, with its Done, belongs to the native game; this view keeps an
        // empty one and reports nothing.
        _r = new MiniGameRequest();
        Leave();
        Node.DestroyNow();
        // A puzzle number is only kept for the same game. This has to be compared before Game is
        // overwritten below.
        if (request.Game != request.Fallback)
            request.Puzzle = 0;
        request.Game = request.Fallback ?? "";
        request.WebFailed = true;
        MiniGames.Open(request);
    }

    void Leave()
    {
        _finished = true;
        if (Current == this)
            Current = null;
        _page.Node.Active = false;
        CloseWeb();
    }

    void CloseWeb()
    {
        // Runs again when the node is destroyed after Leave; the null makes the second call do
        // nothing.
        _web?.Dispose();
        _web = null;
    }
}
