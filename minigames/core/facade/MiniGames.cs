namespace Velmora.MiniGames;

/// <summary>
/// The door through which the repair game reaches the mini-games. They never call back into it: the host fills the hooks at
/// start-up, and without them every game still runs.
/// </summary>
public static partial class MiniGames
{
    /// <summary>Jobs up to this one take their puzzle from the job itself.</summary>
    public const int TeachingJobs = 5;

    /// <summary>Called each time a native game opens.</summary>
    public static Action? Opened;

    /// <summary>Called when one has ended, and its picture fades out.</summary>
    public static Action? Closed;

    // The last native opening's request, for the game to read in Start.
    public static int Meeting;
    public static int Board;
    public static int Tier = -1;
    public static string? RuleLesson, Print, WiresTo;
    public static int MaxSolderLines;
    public static bool Heats;

    /// <summary>The device under repair, set by the caller before it opens a game.</summary>
    public static string? DeviceKey;

    /// <summary>Freezes every session: no steps, no input, no sound.</summary>
    public static bool Paused;

    /// <summary>True: a job's board follows from the job alone. False: boards are drawn at random and remembered.</summary>
    public static bool DeterministicPuzzles = true;

    /// <summary>Offers native games to the web host too, before playing them here.</summary>
    public static bool WebFirst;

    public static bool IsOpen => MiniGameView.Current != null || WebIsOpen?.Invoke() == true;

    public static bool Vietnamese
    {
        get => L.Vi;
        set => L.Vi = value;
    }

    public static string Language
    {
        get => L.Id;
        set => L.Id = value;
    }

    /// <summary>Opens a game. Its result reaches the request's <see cref="MiniGameRequest.Done"/>.</summary>
    public static void Open(MiniGameRequest request)
    {
        TakeHostLanguage();
        if (request.Alive?.Invoke() == false)
        {
            request.Done?.Invoke(MiniGameResult.Cancelled);
            return;
        }

        if (!IsNative(request.Game))
        {
            if (WebTakes(request))
                return;
            string fallback = IsNative(request.Fallback) ? request.Fallback : DefaultKey;
            Show(fallback, ChoosePuzzle(fallback, request), request);
            return;
        }

        string key = request.Game;
        int puzzle = request.Puzzle > 0 ? request.Puzzle : ChoosePuzzle(key, request);
        if (WebFirst && !request.WebFailed)
        {
            request.Fallback = key;
            request.Puzzle = Math.Max(request.Board, 0);
            if (WebTakes(request))
                return;
        }
        Show(key, puzzle, request);
    }

    /// <summary>Opens a game by its key; done is told whether the part is mended.</summary>
    public static void Open(string game, int tier, int seed, string? faultText, Action<bool>? done) => Open(new MiniGameRequest
    {
        Game = game,
        Tier = tier,
        Job = Math.Max(seed, 1),
        Title = faultText ?? "",
        Done = result => done?.Invoke(result != MiniGameResult.Cancelled),
    });

    /// <summary>Closes whatever is open. It reports Cancelled, or Bought when the player has paid already.</summary>
    public static void Close()
    {
        MiniGameView.Current?.Cancel();
        WebCancel?.Invoke();
    }

    internal static void TakeHostLanguage()
    {
        if (HostLanguage != null)
            L.Id = HostLanguage();
    }

    static bool WebTakes(MiniGameRequest request) => !request.WebFailed && WebOpen?.Invoke(request) == true;

    static int ChoosePuzzle(string key, MiniGameRequest request) => request.Job switch
    {
        < Tiers.TEACH => Tiers.PuzzleFor(request.Job, -1),
        <= TeachingJobs => Tiers.PuzzleFor(request.Job, request.Tier),
        _ when DeterministicPuzzles => Tiers.BoardFor(key, request.Job, request.Tier),
        _ => NextPuzzle(key, request.Job, request.Tier),
    };

    static void Show(string key, int puzzle, MiniGameRequest request)
    {
        try
        {
            var game = Make(key);
            MaxSolderLines = request.MaxSolderLines;
            (RuleLesson, Print, WiresTo) = (request.RuleLesson, request.Print, request.WiresTo);
            Heats = request.Heats;
            Meeting = request.Meeting;
            Board = request.Board;
            Tier = request.Tier;
            Opened?.Invoke();
            MiniGameView.Show(game, puzzle, request.Job, TitleOf(request), request.Done, request.Alive, request.Left);
        }
        catch (Exception e)
        {
            // The bench waits for an answer and does nothing else meanwhile.
            Log.Error($"[MiniGames] {key} could not open", e);
            request.Done?.Invoke(MiniGameResult.Cancelled);
        }
    }

    /// <summary>The title is asked for in every frame, so it is put together only when the language or the part changes.</summary>
    static Func<string> TitleOf(MiniGameRequest request)
    {
        (string Language, string Part)? madeFor = null;
        string title = "";
        return () =>
        {
            if (madeFor != (L.Id, request.Title))
                title = L.T("Mini/Fix_Title", "Fix {[p0]}", request.Title);
            madeFor = (L.Id, request.Title);
            return title;
        };
    }
}
