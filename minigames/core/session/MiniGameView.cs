namespace Velmora.MiniGames;

/// <summary>
/// A running mini-game on the screen, above everything else: it steps the session, hands it the pointer, shows its picture, and
/// tells the caller the result. However the view ends, the caller is told once, and a skip that was paid for counts.
/// </summary>
public sealed partial class MiniGameView : Component
{
    const float FadeOutFor = 0.26f;
    const float FirstStep = 0.016f;

    /// <summary>The most time that one frame gives the game. A slower machine slows the game down.</summary>
    const float LongestStep = 0.05f;

    /// <summary>A phone steps about 32 times a second, to spare its battery.</summary>
    const double PhonePace = 0.031333335;

    /// <summary>Host hook: whether a press at this screen point belongs to a button of the host that lies over the game.</summary>
    public static Func<Vector2, bool>? PressClaimed;

    readonly MiniSession _s;
    readonly Func<bool>? _alive;
    Action<MiniGameResult>? _done;
    bool _finished;
    float _in;
    float _out;
    double _t0;
    double _last;
    bool _wasPressed;
    Vector2 _lastPos;

    /// <summary>The part of a notch that the mouse's wheel has turned since the last whole one.</summary>
    float _wheel;

    /// <summary>The press that is down now isn't the session's.</summary>
    bool _claimed;

    MiniGameView(MiniSession session, Action<MiniGameResult>? done, Func<bool>? alive)
    {
        _s = session;
        _done = done;
        _alive = alive;
        _draw = session.Draw;
        session.Game.Dissolve = Dissolve;
        session.OnNext = bought => Finish(bought ? MiniGameResult.Bought : MiniGameResult.Fixed, instant: false);
    }

    /// <summary>The view on show; none from its finish on, while it may still be fading out.</summary>
    public static MiniGameView? Current { get; private set; }

    public MiniSession Session => _s;

    /// <summary>Puts a game on the screen, in place of the one that is there.</summary>
    public static MiniGameView Show(
        MiniGame game, int puzzle, int priceJob, Func<string> title, Action<MiniGameResult>? done, Func<bool>? alive = null,
        Action? left = null)
    {
        while (Current != null)
            Current.Kill();
        var session = new MiniSession(game, puzzle, priceJob, 0, title);
        var view = Current = new Node($"MiniGame [{game.Key}]").Add(new MiniGameView(session, done, alive));
        if (left != null)
            session.OnLeave = () => view.Leave(left);
        view.Guarded(static view => view.Begin());
        return view;
    }

    /// <summary>From screen pixels, y up, to the stage.</summary>
    public Pt StagePoint(Vector2 screen) => StageFit.OfScreen.ToStage(screen);

    /// <summary>Where to touch the screen for a point of the stage, such as the middle of <see cref="MiniSession.CashBox"/>.</summary>
    public Vector2 ScreenPoint(Pt stage) => StageFit.OfScreen.ToScreen(stage);

    /// <summary>Where to touch the screen for the game to get this point.</summary>
    public Vector2 ScreenPointOfGame(Pt game) => ScreenPoint(new Pt(game.x + _s.OffX, game.y));

    /// <summary>The game's <see cref="MiniGame.NextPointer"/> for a frame as long as the last one.</summary>
    public (Pt At, bool Down)? NextPointer() => _s.Game.NextPointer(MathF.Min(Clock.Delta, LongestStep));

    public void Cancel() => Finish(MiniGameResult.Cancelled, instant: true);

    void Leave(Action left)
    {
        Finish(MiniGameResult.Cancelled, instant: false);
        left();
    }

    /// <summary>Closes without telling the caller, unless the player has won or paid.</summary>
    public void Kill()
    {
        if (!_s.Bought && !_s.Won)
            _done = null;
        Cancel();
    }

    /// <summary>Only the first call counts.</summary>
    public void Finish(MiniGameResult result, bool instant)
    {
        if (_finished)
            return;
        _finished = true;
        _s.Dispose();
        if (Current == this)
            Current = null;
        if (instant && Alive)
            Node.DestroyNow();
        MiniGames.Closed?.Invoke();
        // The solution demo plays between paying and the result, and the jingle between the win and it; closing in that time loses neither.
        _done?.Invoke(_s.Bought ? MiniGameResult.Bought : _s.Won ? MiniGameResult.Fixed : result);
    }

    protected override void OnTick()
    {
        FadeOld();
        if (_finished)
            FadeOut();
        else if (_alive?.Invoke() == false)
            Cancel();
        else
            Guarded(static view => view.Play());
    }

    protected override void OnFocus(bool focused)
    {
        if (focused || _finished)
            return;
        Guarded(static view => view.CancelPress());
    }

    protected override void OnQuit() => Cancel();

    protected override void OnDestroyed()
    {
        ReleasePicture();
        Cancel();
    }

    /// <summary>A game that throws can't be won or left, so it is closed and the caller goes on.</summary>
    void Guarded(Action<MiniGameView> work)
    {
        try
        {
            work(this);
        }
        catch (Exception fault)
        {
            Log.Error($"[MiniGames] {_s.Game.Key} failed", fault);
            Cancel();
        }
    }

    void Begin()
    {
        _t0 = _last = Clock.Real;
        // The finger that opened the game may happen to lie on a skip button.
        _claimed = Input.Primary.Button.Pressed;
        MakePicture();
        Layout();
        _s.Update(FirstStep, FirstStep, 0);
        Invalidate();
    }

    void Play()
    {
        Layout();
        ReadPointer();
        double now = Clock.Real;
        float passed = (float)(now - _last);
        if ((OperatingSystem.IsAndroid() || OperatingSystem.IsIOS()) && passed < PhonePace)
            return;
        _last = now;
        // What a minimised game shows, nobody sees.
        if (MiniGames.Paused || App.Paused)
            return;

        for (int step = 0; step < Math.Max(1, Speed.K) && !_finished; step++)
            _s.Update(MathF.Min(passed, LongestStep), MathF.Min(passed, 0.25f), (float)(now - _t0));
        if (_finished)
            return;
        if (_in < 1)
        {
            _in = MathF.Min(1, _in + 4 * MathF.Min(passed, 1f / 30));
            _s.Game.Card?.ComesWithPanel();
        }
        Invalidate();
    }

    void FadeOut()
    {
        _out += Clock.UnscaledDelta;
        if (_out > FadeOutFor)
            Node.Destroy();
    }

    void ReadPointer()
    {
        (var position, var button) = Input.Primary;
        if (MiniGames.Paused)
        {
            CancelPress();
        }
        else if (!button.Pressed)
        {
            _claimed = false;
            Release(position);
        }
        else if (_wasPressed)
        {
            Drag(position);
        }
        else if (!_claimed)
        {
            Press(position);
        }
        if (Input.Mouse(MouseButton.Right).WentDown)
            _s.PointerBack(StagePoint(Input.MousePosition));
        ReadWheel();
    }

    /// <summary>Fine wheels and touch pads turn by parts of a notch.</summary>
    void ReadWheel()
    {
        _wheel += Input.Notches;
        int notches = (int)_wheel;
        if (notches == 0)
            return;
        _wheel -= notches;
        _s.PointerScroll(StagePoint(Input.MousePosition), notches);
    }

    void Press(Vector2 position)
    {
        _claimed = PressClaimed?.Invoke(position) == true;
        if (_claimed)
            return;
        _wasPressed = true;
        _lastPos = position;
        _s.PointerDown(StagePoint(position));
    }

    void Drag(Vector2 position)
    {
        if (Vector2.DistanceSquared(position, _lastPos) <= 0.01f)
            return;
        _lastPos = position;
        _s.PointerMove(StagePoint(position));
    }

    void Release(Vector2 position)
    {
        if (!_wasPressed)
            return;
        // In a slow frame the pointer may have come a long way before it was let go.
        Drag(position);
        _wasPressed = false;
        _s.PointerUp(StagePoint(_lastPos));
    }

    /// <summary>A finger that stays down afterwards does nothing more until it is lifted.</summary>
    void CancelPress()
    {
        if (!_wasPressed)
            return;
        _wasPressed = false;
        _claimed = true;
        _s.PointerCancel(StagePoint(_lastPos));
    }
}
