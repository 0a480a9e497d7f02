namespace Velmora.MiniGames;

public sealed partial class MiniGameView
{
    /// <summary>Above every layer of the interface.</summary>
    public const int SortOrder = 30000;

    const int Samples = 4;
    const float DissolveFor = 0.15f;

    /// <summary>How many times the bench behind the game is coarser than the screen; it is out of focus.</summary>
    const int BehindShrunk = 4;

    static readonly PropertyId BehindId = "_Behind", OldId = "_Old", PictureId = "_Picture";

    /// <summary>One canvas serves every view of a run.</summary>
    static VCanvas? _sharedCtx;

    static int _warmStep;

    /// <summary>Set out, and to be drawn in the next frame: together they would make it a long one.</summary>
    static MiniSession? _warming;

    readonly CanvasSurface _surface = new();

    /// <summary>The picture that fades away over the new one, and how much of it is left.</summary>
    RenderTarget? _old;
    float _oldLeft;

    readonly Action<VCanvas> _draw;
    TutorialHand? _hand;
    Material? _disp;
    RenderTarget? _behind;
    bool _stale;

    static MiniGameView() => App.Stopped += () =>
    {
        _sharedCtx?.Dispose();
        (_sharedCtx, _warmStep, _warming) = (null, 0, null);
        PressClaimed = null;
        MiniSession.ExtraRight = 0;
    };

    static VCanvas SharedCanvas => _sharedCtx ??= new VCanvas(new MiniFonts());

    /// <summary>0 to 1 as the view fades in.</summary>
    float Arrived => 1 - (1 - _in) * (1 - _in);

    /// <summary>1 to 0 as it fades out.</summary>
    float Staying => Maths.Clamp01(1 - 4 * _out);

    /// <summary>Nothing under it shows any more.</summary>
    public bool Covers => Arrived * Staying >= 1;

    /// <summary>A target to draw a canvas into. It holds sRGB numbers, which are blended as they are, in a linear format.</summary>
    public static RenderTarget MakeTarget(int width, int height) =>
        new(width, height, TextureFormat.Rgba8, depth: true, Samples) { Name = "MiniGameRT", Wrap = TextureWrap.Clamp };

    /// <summary>
    /// Draws one of the core games unseen, so that its fonts and shaders are there before the player meets it. For the host to
    /// call in calm frames, until it answers true.
    /// </summary>
    public static bool Prewarm()
    {
        if (Current == null && _warming != null)
            DrawWarm();
        else if (Current == null && _warmStep < MiniGames.Keys.Length)
            SetOutWarm(MiniGames.Keys[_warmStep++]);
        return _warmStep == MiniGames.Keys.Length && _warming == null;
    }

    static void SetOutWarm(string key)
    {
        MiniAudio.Warm();
        MiniGames.TakeHostLanguage();
        MiniGames.Board = 0;
        if (MiniGames.Kinds.ContainsKey(key))
            _warming = new MiniSession(MiniGames.Make(key), 1, 1, 0, () => L.T("Mini/Fix_Part", "Fix part"));
    }

    static void DrawWarm()
    {
        using var session = _warming!;
        _warming = null;
        var fit = StageFit.OfScreen;
        fit.Apply(session, SharedCanvas, new Rect(0, 0, fit.Width, fit.Height));
        session.Update(FirstStep, FirstStep, 0);
        using var surface = new CanvasSurface();
        if (App.Headless)
            Rehearse(session);
        else
            surface.Render(SharedCanvas, fit.Width, fit.Height, session.Draw);
    }

    /// <summary>Draws without a picture. Drawing is what places the buttons, and sets the texts for later.</summary>
    static void Rehearse(MiniSession session)
    {
        SharedCanvas.Reset();
        SharedCanvas.Unseen = true;
        session.Draw(SharedCanvas);
    }

    void MakePicture()
    {
        Display.Preparing += Render;
        Display.AddOverlay(SortOrder, DrawOverlay, covers: () => Covers);
    }

    void ReleasePicture()
    {
        Display.Preparing -= Render;
        Display.RemoveOverlay(DrawOverlay);
        _surface.Dispose();
        _old?.Destroy();
        _behind?.Destroy();
        _disp?.Destroy();
    }

    void Layout() => StageFit.OfScreen.Apply(_s, SharedCanvas, Screen.SafeArea);

    /// <summary>The session has moved on. Its picture is made when a frame is really drawn, which without a window is seldom.</summary>
    void Invalidate()
    {
        _stale = true;
        if (App.Headless)
            Rehearse(_s);
    }

    void Render()
    {
        if (_stale)
            Guarded(static view => view.RenderSession());
        if (Alive)
            (_hand ??= new TutorialHand(Node)).Place(_s.HandStage, StageFit.OfScreen.Scale, Arrived * Staying);
    }

    void RenderSession()
    {
        _stale = false;
        _s.BarShown = Maths.Clamp01(4 * _in - 3);
        Layout();
        _surface.Render(SharedCanvas, StageFit.OfScreen.Width, StageFit.OfScreen.Height, _draw);
    }

    void DrawOverlay(RenderTarget screen)
    {
        _disp ??= new Material(MiniAssets.Load().displayShader);
        _disp.Texture = _surface.Target;
        _disp.Set(BehindId, _behind ??= OutOfFocus(screen));
        _disp.Set(OldId, _old);
        _disp.Set(PictureId, new Vector4(Arrived, 0.97f + 0.03f * Arrived, Staying, _old == null ? 0 : _oldLeft));
        Gpu.SetTarget(screen);
        Gpu.Fill(_disp);
    }

    void Dissolve()
    {
        if (_surface.Target is not { } shown)
            return;
        _old?.Destroy();
        (_old, _oldLeft) = (new RenderTarget(shown.Width, shown.Height, TextureFormat.Rgba8, depth: false), 1);
        Gpu.SetTarget(_old);
        Gpu.Copy(shown);
    }

    void FadeOld()
    {
        if (_old == null || (_oldLeft -= Clock.UnscaledDelta / DissolveFor) > 0)
            return;
        _old.Destroy();
        _old = null;
    }

    /// <summary>What the screen shows now, as one sees it with the eye on something nearer.</summary>
    static RenderTarget OutOfFocus(RenderTarget screen)
    {
        int width = Math.Max(screen.Width / BehindShrunk, 1), height = Math.Max(screen.Height / BehindShrunk, 1);
        var small = new RenderTarget(width, height, TextureFormat.Srgb, depth: false, mips: true);
        var blurred = new RenderTarget(width, height, TextureFormat.Srgb, depth: false) { Name = "Behind the mini-game" };
        var blur = new Material(MiniAssets.Load().blurShader) { Texture = small };
        Gpu.SetTarget(small);
        Gpu.Copy(screen);
        Gpu.SetTarget(blurred);
        Gpu.Fill(blur);
        blur.Destroy();
        small.Destroy();
        return blurred;
    }
}
