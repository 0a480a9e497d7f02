namespace Velmora.MiniGames;

/// <summary>
/// One play of one game: starting and restarting it, the solution demo, the pause after a win, and which touches are the game's.
/// The view feeds it stage points and time; it holds nothing of the engine.
/// </summary>
public sealed partial class MiniSession : IDisposable
{
    public const float STAGE_H = 844;

    /// <summary>The width of the area that a game sees, whatever the stage's.</summary>
    public const float GameW = 390;

    public const float WinJingleAt = 0.6f;

    const float WinPause = 1.6f;
    const float TapEndsWinAfter = 0.4f;
    const float FlashFor = 2.4f, FlashFades = 0.5f;
    const float TitleBand = 72;

    static readonly Box NoBox = new(-100, -100, 0, 0);

    /// <summary>Room that the host keeps free at the right of the title.</summary>
    public static float ExtraRight;

    public readonly MiniGame Game;

    /// <summary>The puzzle number.</summary>
    public int Job;

    /// <summary>The repair job's number, which prices a skip.</summary>
    public readonly int PriceJob;

    public readonly int Variant;

    /// <summary>Called once, when the play is over, with whether it was bought.</summary>
    public Action<bool>? OnNext;

    /// <summary>The player leaves the game unsolved; without it there is no button for that.</summary>
    public Action? OnLeave;

    // The stage, as the view lays it out. OffY is the margin above and below it on a tall screen.
    public float StageW = GameW;
    public float OffY;
    public float SafeTop;
    public float SafeBottom;

    /// <summary>0 to 1. The bar comes when the host's own buttons, which lie in the same place, have gone out of focus.</summary>
    public float BarShown = 1;

    readonly Func<string> _title;
    float _t;
    bool _winShown;
    float _winT;
    float _shineT;
    bool _winDone;
    (float K, float Length)? _demo;
    float _barK;
    float _hintFade;
    string _flashMsg = "";
    float _flashT;
    bool _reDown, _leaveDown;
    bool _disposed;

    Pt _pressedAt;

    /// <summary>Where the press that belongs to the game was last seen.</summary>
    Pt? _gamePress;

    public MiniSession(MiniGame game, int job, int priceJob, int variant, Func<string> title)
    {
        Game = game;
        Job = job;
        PriceJob = priceJob;
        Variant = variant;
        _title = title;
        game.Flash = Flash;
        Begin();
    }

    /// <summary>The left edge of the game area on the stage.</summary>
    public float OffX => (StageW - GameW) / 2;

    /// <summary>How far the title bar keeps from the stage's sides: on a wide one it stands at the board.</summary>
    public float BarAside => MathF.Max(0, OffX - 5);

    public bool Won => Game.Won;

    public bool DemoRuns => _demo != null;

    /// <summary>The message on show, if any.</summary>
    public string? Message => _flashT > 0 ? _flashMsg : null;

    /// <summary>The restart button on the stage, as last drawn.</summary>
    public Box RestartBox { get; private set; } = NoBox;

    /// <summary>The button that leaves the game, likewise.</summary>
    public Box LeaveBox { get; private set; } = NoBox;

    public static bool In(Box box, Pt p) => box.Holds(p);

    public Pt ToGame(Pt p) => new(p.x - OffX, p.y);

    public void Begin()
    {
        Game.Start(Job, Variant);
        _winShown = false;
        _winT = 0;
        _winDone = false;
        Bought = false;
        _flashT = 0;
        _demo = null;
        _barK = 0;
        _hintFade = Game.CardUp ? 0 : 1;
        _skipFade = Game.CardUp ? 0 : _skipFade;
    }

    public void Restart(int job)
    {
        Job = job;
        Begin();
    }

    /// <param name="dt">The game's step, which a slow frame can't stretch far.</param>
    /// <param name="real">The time that really passed: demos, messages and the win go by it.</param>
    /// <param name="t">Seconds since the view opened.</param>
    public void Update(float dt, float real, float t)
    {
        _t = t;
        if (MiniGames.Paused)
            return;
        StepDemo(real);
        RuleCard.LeftOut = real - dt;
        Game.Tick(dt, t);
        RuleCard.LeftOut = 0;
        Game.Card?.Fade(real);
        _hintFade = Math.Clamp(_hintFade + (Game.CardUp ? -4 : 4) * real, 0, 1);
        _flashT = MathF.Max(0, _flashT - real);
        if (Game.HasProgress)
            _barK = Board.Ease(_barK, Won ? 1 : Game.Progress(), dt, 10);
        StepWin(real);
        StepSkipRow(real);
    }

    public void Flash(string msg, bool soft)
    {
        _flashMsg = msg;
        _flashT = FlashFor;
        MiniAudio.Play(soft ? "tap" : "error");
    }

    /// <summary>Plays the solution without buying it, for automatic players.</summary>
    public void AutoSolve()
    {
        if (!Won && !DemoRuns)
            StartDemo();
    }

    public void FinishWin()
    {
        if (_winDone)
            return;
        _winDone = true;
        OnNext?.Invoke(Bought);
    }

    public void PointerDown(Pt p)
    {
        if (MiniGames.Paused)
            return;
        _pressedAt = p;
        if (p.y < SafeTop + TitleBand)
        {
            _reDown = !Game.NoRestart && In(RestartBox, p);
            _leaveDown = In(LeaveBox, p);
            return;
        }
        if (PressSkipButton(p))
            return;

        if (_demo is { } demo)
        {
            Game.Dissolve();
            _demo = (1, demo.Length);
        }
        else if (Won)
        {
            if (_winT > TapEndsWinAfter)
                FinishWin();
        }
        else if (_gamePress == null)
        {
            _gamePress = p;
            Game.Down(ToGame(p));
        }
    }

    /// <summary>A press of the mouse's right button.</summary>
    public void PointerBack(Pt p)
    {
        if (TakesPress(p))
            Game.TurnBack(ToGame(p));
    }

    public void PointerScroll(Pt p, int notches)
    {
        if (TakesPress(p))
            Game.Scroll(ToGame(p), notches);
    }

    public void PointerMove(Pt p)
    {
        if (_gamePress == null || MiniGames.Paused)
            return;
        _gamePress = p;
        Game.Move(ToGame(p));
    }

    public void PointerUp(Pt p)
    {
        if (_reDown)
        {
            _reDown = false;
            if (Clicks(RestartBox, p) && !Won && !DemoRuns)
            {
                Game.Dissolve();
                Begin();
            }
        }
        else if (_leaveDown)
        {
            _leaveDown = false;
            if (Clicks(LeaveBox, p) && !Won && !DemoRuns)
            {
                MiniAudio.Play("tap");
                OnLeave?.Invoke();
            }
        }
        else if (!ReleaseSkipButton(p))
        {
            EndGamePress(p);
        }
    }

    /// <summary>No button acts, and the game takes it for no move.</summary>
    public void PointerCancel(Pt p)
    {
        DropButtonPress();
        if (_gamePress == null)
            return;
        _gamePress = null;
        Game.Cancel(ToGame(p));
    }

    /// <summary>Forgets a held button, so that letting go does nothing.</summary>
    public void DropButtonPress()
    {
        _reDown = _leaveDown = false;
        _skipDown = NoButton;
    }

    /// <summary>The play is over: an advert that comes back after this changes nothing.</summary>
    public void Dispose() => _disposed = true;

    /// <summary>The press on that button is let go there, or as near as a click may end.</summary>
    bool Clicks(Box button, Pt p) => In(button, p) || p.DistanceTo(_pressedAt) <= Input.ClickSlop(0);

    bool TakesPress(Pt p) => !MiniGames.Paused && !DemoRuns && !Won && _gamePress == null && p.y >= SafeTop + TitleBand;

    void EndGamePress(Pt p)
    {
        if (_gamePress == null)
            return;
        _gamePress = null;
        Game.Up(ToGame(p));
    }

    void StartDemo()
    {
        // A finger may be down when an advert returns; lifted during the demo, it would undo the demo's moves.
        if (_gamePress is { } press)
            EndGamePress(press);
        Game.Dissolve();
        _demo = (0, Game.DemoStart());
    }

    void StepDemo(float real)
    {
        if (_demo is not { } demo)
            return;
        float k = demo.Length > 0 ? MathF.Min(1, demo.K + real / demo.Length) : 1;
        _demo = (k, demo.Length);
        Game.Demo(k);
        if (k < 1)
            return;
        _demo = null;
        Game.Won = true;
    }

    void StepWin(float real)
    {
        _shineT = Won ? _shineT + real : 0;
        // Some games count as won before their demo is over.
        if (!Won || DemoRuns)
            return;
        // What was still being said is about the play, and would lie over the win.
        if (_winT == 0)
            _flashT = MathF.Min(_flashT, FlashFades);
        _winT += real;
        if (_winShown)
        {
            if (_winT > Game.WinExtra + WinPause)
                FinishWin();
        }
        else if (_winT > WinJingleAt)
        {
            _winShown = true;
            MiniAudio.Play("win");
            MiniHaptics.VibratePattern(30, 40, 30);
        }
    }
}
