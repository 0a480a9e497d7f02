using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>
/// The bill at the end of a job: it rises over the dimmed shop, its lines arrive, the stamp falls, and it stands until a tap sends it
/// away. With the stamp, the cash counts up beside it. An earlier tap, wherever it lands, only prints the rest at once; one that comes as it is just finished does nothing.
/// </summary>
public sealed class Invoice(Tweens tw)
{
    public const int Order = 41;

    const float SlideSeconds = 0.9f, DimSeconds = 0.3f, RowEvery = 0.22f, FadeSeconds = 0.15f, LingerSeconds = 0.45f;

    /// <summary>From when the stamp begins to fall: until a tap takes the bill away, and until a program has read it.</summary>
    const float PlayerReads = 1.2f, ProgramReads = 3;

    /// <summary>The list that the flow's own waits on the bill run on.</summary>
    public readonly Tweens tw = tw;

    UiLayer? layer;
    Picture dim = null!;
    Receipt receipt = null!;
    CashCounter? cash;
    Label goOn = null!;
    Signal done = new();
    JToken? lay;
    float clock;
    bool stampHeard, stamped, counted;

    /// <summary>When it starts to sink; none until the close is decided.</summary>
    float? hideAt;

    /// <summary>When a tap made all that was still missing come at once.</summary>
    float hurriedAt;

    public bool Up => layer != null;

    /// <summary>Who has just been paid may want to spend it, or to see the photo: their buttons show beside the bill, which then waits.</summary>
    public Action? onShop, onAlbum;
    public Func<bool>? looksElsewhere;

    /// <summary>Once it sinks, the rest of the screen can be touched again.</summary>
    public bool Covers => layer is { Shown: true } && !(clock >= hideAt);

    /// <summary>All is printed and stamped, and there was time to see it: the next tap takes it away.</summary>
    public bool Stands => Up && hideAt == null && Stamping >= PlayerReads;

    public float RestY => (BenchWorld.StageH - (Up ? receipt.Root.Size.Y * BillK : 0)) / 2;

    float Stamping => Since(0.8f + RowEvery * receipt.Rows.Count);

    float BillK => MathF.Min((layer!.W - 24) / receipt.Root.Size.X, 1.2f);

    JToken Layout => lay ??= UiKit.Json("Bill/layout")?["en"] ?? new JObject();

    public static string Money(int a) => FormattableString.Invariant($"{(a < 0 ? "-" : "")}${Math.Abs((long)a)}.00");

    /// <summary>Spacing would pull shaped Hindi apart.</summary>
    public static float Spacing(string s, float spacing) => HindiText.Has(s) ? 0 : spacing;

    /// <summary>Paints the pictures ahead of the frame in which they are shown.</summary>
    public void Preload()
    {
        _ = Layout;
        WordArt.Of("Bill/stamp");
        foreach (var (path, _) in BillArt.Paths)
            UiKit.Load(path);
    }

    /// <returns>Resolves when the bill is half-way out; never, when it is hidden before.</returns>
    public TweenTask Show(IReadOnlyList<BillLine> lines, int total, bool returned, int day = 1)
    {
        Hide();
        layer = new UiLayer("Bill", Order);
        layer.stage.Node.Add<RectClip>();
        dim = UiKit.Veil("dim", layer, Colour.Hex(0x0C0703, 0));
        cash = BenchGame.Instance?.Hud.cash.CopyOn(layer, UiKit.World?.safeTop ?? 0);
        receipt = new Receipt(layer, Layout, lines, total, returned, day);
        goOn = GoOnLine(layer);
        (clock, hideAt, hurriedAt, done) = (0, null, float.PositiveInfinity, new Signal());
        stampHeard = stamped = counted = false;
        UiInput.Add(layer, layer.stage, null, down: Tapped, active: () => Covers, everywhere: true);
        Tick(0);
        return done.task;
    }

    /// <summary>The bill leaves; whatever has not arrived yet comes at once, and may be seen for a moment.</summary>
    public void Finish()
    {
        hideAt ??= clock + (Stands ? 0 : LingerSeconds);
        Hurry();
    }

    public void Hide()
    {
        layer?.Destroy();
        layer = null;
    }

    public void Tick(float dt)
    {
        if (layer is not { } shown)
            return;
        if (Waits(shown))
            return;
        clock += dt;
        if (WhoPlays.Program && Stamping >= ProgramReads)
            Finish();

        float leaving = clock - (hideAt ?? float.PositiveInfinity);
        float risen = leaving < 0 ? Slide(clock) : 1 - Slide(leaving);
        float dimmed = leaving < 0 ? Maths.Clamp01(clock / DimSeconds) : 1 - Maths.Clamp01(leaving / DimSeconds);
        float below = BenchWorld.StageH - RestY + 20;
        receipt.Root.Scale = new Vector2(BillK);
        receipt.Root.Position = new Vector2((shown.W - receipt.Root.Size.X * BillK) / 2, -RestY - (1 - risen) * below);
        dim.Colour = dim.Colour.WithAlpha(UiKit.DarkAlpha(0.62f * dimmed));
        for (int i = 0; i < receipt.Rows.Count; i++)
            receipt.Rows[i].Opacity = Maths.Clamp01(Since(0.7f + RowEvery * i) / FadeSeconds);
        TickStamp(Stamping);
        TickCash(dt);
        goOn.Colour = goOn.Colour.WithAlpha(0.85f * Maths.Clamp01((Stamping - PlayerReads) / DimSeconds) * (leaving < 0 ? 1 : dimmed));

        if (leaving >= SlideSeconds / 2)
            done.Fire();
        // Whoever waited may have shown the next bill already.
        if (leaving >= SlideSeconds && layer == shown)
            Hide();
    }

    /// <summary>
    /// The shop or the album is open, and the bench's own display shows behind it what has been earned. What is spent there is counted
    /// when the bill comes back.
    /// </summary>
    bool Waits(UiLayer bill)
    {
        bool away = looksElsewhere?.Invoke() == true;
        if (away && bill.Shown)
            BenchGame.Instance?.Hud.SetCash(Economy.Cash);
        if (!away && !bill.Shown)
            cash?.CountTo(Economy.Cash);
        bill.Shown = !away;
        return away;
    }

    void TickCash(float dt)
    {
        const float AfterStamp = 0.35f;
        cash?.Tick(dt);
        if (counted || Stamping < AfterStamp)
            return;
        counted = true;
        if (receipt.Pays)
            GameAudio.Play("SFX_Cash");
        cash?.CountTo(Economy.Cash);
    }

    static float Slide(float seconds) => UiKit.Bezier(0.2f, 0.9f, 0.25f, 1, seconds / SlideSeconds);

    float Since(float start) => clock - MathF.Min(start, hurriedAt);

    /// <summary>Under the bill, or on its foot where there is no room.</summary>
    Label GoOnLine(UiLayer on)
    {
        float y = MathF.Min(BenchWorld.StageH - RestY + 14, BenchWorld.StageH - (UiKit.World?.safeBottom ?? 0) - 34);
        var line = UiKit.Txt("go on", on.stage, 18, Colour.White.WithAlpha(0), TextAnchor.MiddleCentre, 16, y, on.W - 32, 26);
        return UiKit.Fitted(line, Lang.T("Comic/Tap_To_Continue", "Tap to continue"));
    }

    void Hurry() => hurriedAt = MathF.Min(hurriedAt, clock);

    void Tapped(Vector2 at)
    {
        if (Stands && Beside(at) is { } open)
            open();
        else if (Stands)
            Finish();
        else
            Hurry();
    }

    Action? Beside(Vector2 at)
    {
        return On("shop") || On("lcd") ? onShop : On("ticket") ? onAlbum : null;

        bool On(string piece) => BenchGame.Instance?.Hud.Piece(piece) is { } shown && UiInput.Contains(shown, at);
    }

    void TickStamp(float since)
    {
        receipt.ShowStamp(Maths.Clamp01(since / FadeSeconds), scale: 1.8f - 0.8f * UiKit.EaseOutCss(since / 0.2f));
        if (since >= 0.13f && !stampHeard)
        {
            stampHeard = true;
            GameAudio.Play("SFX_Stamp");
            GameAudio.Play("stamp_thump");
        }
        if (since >= FadeSeconds && !stamped)
        {
            stamped = true;
            HapticUtility.Play(HapticCode.H5, HapticModifier.Once());
        }
    }
}
