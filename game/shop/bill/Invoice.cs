using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>
/// The bill at the end of a job: it rises over the dimmed shop, its lines arrive, the stamp falls, and what was paid flies into the cash. A
/// press while it prints only shows the rest at once; a later one sends it away. For a mouse it stays until then; else it sinks by itself,
/// once there was time to read it.
/// </summary>
public sealed class Invoice(Tweens tw)
{
    /// <summary>The veil lies under the HUD, so that the cash stays bright.</summary>
    public const int Order = 41, DimOrder = Hud.Order - 1;

    const float SlideSeconds = 0.9f, DimSeconds = 0.3f, RowEvery = 0.22f, FadeSeconds = 0.15f, LingerSeconds = 0.45f;

    /// <summary>From when the stamp begins to fall: until a press sends the bill away, and until it goes by itself.</summary>
    const float Glance = 1.2f, Reading = 3.6f;

    /// <summary>Until the words below it are fully there, and how far below it they stand.</summary>
    const float GoOnSeconds = 0.4f, GoOnGap = 14;

    /// <summary>From the stamp to the first note that leaves for the cash.</summary>
    const float PayAfter = 0.35f;

    /// <summary>The list that the flow's own waits on the bill run on.</summary>
    public readonly Tweens tw = tw;

    /// <summary>A panel darkens the shop with a veil of its own: under both, little would be left to see.</summary>
    public Func<bool>? veiled;

    UiLayer? layer, dimLayer;
    Picture dim = null!;
    Receipt receipt = null!;
    Label goOn = null!;
    PayFlight? pay;
    Action? arrived;
    Signal done = new();
    JToken? lay;
    float clock, arrivedAt, dimmed;
    bool stampHeard, stamped, payLeft;

    /// <summary>When it starts to sink; none until the close is decided.</summary>
    float? hideAt;

    /// <summary>When a press made all that was still missing come at once.</summary>
    float hurriedAt;

    public bool Up => layer != null;

    /// <summary>All of it is there, and it stays until it is pressed.</summary>
    public bool Waits => Covers && StaysUntilPressed && Stamping >= Glance;

    /// <summary>Once it sinks, the rest of the screen can be touched again.</summary>
    public bool Covers => Up && !(clock >= hideAt);

    /// <summary>Seconds for which the cash has been counting.</summary>
    public float SincePaid => Up && arrived == null ? clock - arrivedAt : 0;

    public float RestY => (BenchWorld.StageH - (Up ? receipt.Root.Size.Y * BillK : 0)) / 2;

    static bool StaysUntilPressed => Input.ByMouse && !WhoPlays.Program;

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

    /// <param name="arrived">Called once, as the pay reaches the cash; at the latest when the bill is half-way out.</param>
    /// <returns>Resolves when the bill is half-way out; never, when it is hidden before.</returns>
    public TweenTask Show(IReadOnlyList<BillLine> lines, int total, bool returned, int day = 1, Action? arrived = null)
    {
        Hide();
        dimLayer = new UiLayer("Bill Dim", DimOrder);
        dim = UiKit.Veil("dim", dimLayer, Colour.Hex(0x0C0703, 0));
        layer = new UiLayer("Bill", Order);
        layer.stage.Node.Add<RectClip>();
        receipt = new Receipt(layer, Layout, lines, total, returned, day);
        goOn = UiKit.Txt("go on", layer.stage, 18, Colour.Clear, TextAnchor.MiddleCentre, 0, 0, layer.W, 26);
        UiKit.Fitted(goOn, Lang.T("Comic/Tap_To_Continue", "Tap to continue"));
        pay = total > 0 && Till is { } till ? new PayFlight(layer, till, total) : null;
        (clock, arrivedAt, dimmed, hideAt, hurriedAt, done) = (0, 0, 0, null, float.PositiveInfinity, new Signal());
        this.arrived = arrived ?? (static () => { });
        stampHeard = stamped = payLeft = false;
        UiInput.Add(layer, layer.stage, null, down: _ => Pressed(), active: () => Covers, everywhere: true, closes: true);
        // Where a scene has hidden the buttons, they must not come only to go.
        if (StaysUntilPressed && BenchGame.Instance is { } game)
            Dissolve.Within([.. game.Hud.Corners]);
        Tick(0);
        return done.task;
    }

    /// <summary>The bill leaves; whatever has not arrived yet comes at once, and may be seen for a moment.</summary>
    public void Finish()
    {
        hideAt ??= clock + LingerSeconds;
        Hurry();
    }

    /// <summary>Also gives back light and buttons. The bill leaves without them, as mostly the next day comes straight after it.</summary>
    public void Hide()
    {
        if (dimLayer != null)
            BenchGame.Instance?.Hud.HideButtons(false);
        layer?.Destroy();
        dimLayer?.Destroy();
        layer = dimLayer = null;
    }

    public void Tick(float dt)
    {
        if (dimLayer == null)
            return;
        dimmed = Maths.MoveTowards(dimmed, veiled?.Invoke() == true ? 0 : 1, dt / DimSeconds);
        dim.Colour = dim.Colour.WithAlpha(UiKit.DarkAlpha(0.62f * dimmed));
        if (layer is not { } shown)
            return;
        clock += dt;
        if (Stamping >= Reading && !StaysUntilPressed)
            Finish();

        float leaving = clock - (hideAt ?? float.PositiveInfinity);
        float risen = leaving < 0 ? Slide(clock) : 1 - Slide(leaving);
        float below = BenchWorld.StageH - RestY + 20;
        receipt.Root.Scale = new Vector2(BillK);
        receipt.Root.Position = new Vector2((shown.W - receipt.Root.Size.X * BillK) / 2, -RestY - (1 - risen) * below);
        if (StaysUntilPressed)
            BenchGame.Instance?.Hud.HideButtons(true);
        for (int i = 0; i < receipt.Rows.Count; i++)
            receipt.Rows[i].Opacity = Maths.Clamp01(Since(0.7f + RowEvery * i) / FadeSeconds);
        TickStamp(Stamping);
        TickPay(dt);
        TickGoOn(shown, leaving);

        if (leaving >= SlideSeconds / 2)
        {
            Arrive();
            done.Fire();
        }
        // Whoever waited may have shown the next bill already.
        if (leaving >= SlideSeconds && layer == shown)
        {
            layer.Destroy();
            layer = null;
        }
    }

    static float Slide(float seconds) => UiKit.Bezier(0.2f, 0.9f, 0.25f, 1, seconds / SlideSeconds);

    float Since(float start) => clock - MathF.Min(start, hurriedAt);

    void Hurry() => hurriedAt = MathF.Min(hurriedAt, clock);

    void Pressed()
    {
        if (Stamping >= Glance)
            Finish();
        else
            Hurry();
    }

    static Rect? Till => BenchGame.Instance?.Hud.Piece("lcd") is { } lcd
        ? new Rect(lcd.Position * new Vector2(1, -1), lcd.Size) : null;

    /// <summary>The words that a press sends the bill away, from when it does.</summary>
    void TickGoOn(UiLayer shown, float leaving)
    {
        float k = StaysUntilPressed ? Maths.Clamp01((Stamping - Glance) / GoOnSeconds) : 0;
        goOn.Colour = Colour.White.WithAlpha(0.85f * k * (1 - Maths.Clamp01(leaving / DimSeconds)));
        goOn.Rect.Size = goOn.Rect.Size with { X = shown.W };
        goOn.Rect.Position = new Vector2(0, RestY - BenchWorld.StageH - GoOnGap);
    }

    void TickPay(float dt)
    {
        if (pay == null)
        {
            // A fine sends no notes.
            if (Stamping >= PayAfter)
                Arrive();
            return;
        }
        if (!payLeft && Stamping >= PayAfter)
        {
            payLeft = true;
            pay.Start(receipt.Root.Position * new Vector2(1, -1) + receipt.StampCentre * BillK);
        }
        if (pay.Tick(dt))
            Arrive();
    }

    void Arrive()
    {
        if (arrived is not { } heard)
            return;
        (arrived, arrivedAt) = (null, clock);
        heard();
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
