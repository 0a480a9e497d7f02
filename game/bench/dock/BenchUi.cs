namespace Velmora.Bench;

/// <summary>
/// The dock above the tool tray. From the bottom up: the style card, the row of cleaning tools, the meter; each is there or not. On a wide
/// stage the card stands beside the device, with the meter over it. The dock has a hit list of its own, and the level asks it before it
/// handles a finger itself.
/// </summary>
public sealed class BenchUi
{
    /// <summary>One area that can be tapped or dragged.</summary>
    public sealed class Hit
    {
        public required string kind;
        public int i;
        public string? key;

        /// <summary>From the corner of the card, or of the tools row.</summary>
        public Rect r;
        public bool inCard;

        /// <summary>While it is held it shows <see cref="pressed"/>; without that, it sinks.</summary>
        public Picture? img;
        public Sprite? normal, pressed;

        /// <summary>A release inside the area.</summary>
        public Action? Tapped;

        /// <summary>For what is dragged. A cancelled hold is released far off the stage.</summary>
        public Action<Vector2>? Grabbed, Dragged, Released;
    }

    public const float GoalH = 43, CardDrop = 22;

    /// <summary>Where a cancelled hold is released.</summary>
    public const float Nowhere = -9999;

    const int Order = 9;
    /// <summary>
    /// Of the card beside the device: its inner width, how far from the stage's middle it begins, the room that is left to the stage's edge,
    /// and where on the stage's height its middle is.
    /// </summary>
    const float BesideW = 300, BesideStart = 325, BesideMargin = 24, BesideMiddle = 0.56f;

    const float Gap = 6, ToolW = 64, ToolH = 52, ToolStep = 70, Sink = 2.5f;

    readonly BenchWorld world;
    readonly UiLayer layer;
    readonly DockMeter meter;
    readonly StyleCard card;
    readonly CanvasRect toolsRt;
    readonly OpacityGroup goalShade;
    readonly List<Hit> hits = [];
    CleanTool? toolActive;
    Action<CleanTool>? toolPick;
    Action? toolFlip;
    Hit? held;
    int holder;
    float dockBottom, builtW = -1, hideMeterIn = float.PositiveInfinity;

    public BenchUi(Node? canvasParent, BenchWorld world, float dockBottom, StyleArt? art = null)
    {
        (this.world, this.dockBottom) = (world, dockBottom);
        Pen = new StylePen(art ?? StyleArt.Instance);
        layer = new UiLayer("Bench UI", Order, canvasParent);
        meter = new DockMeter(UiKit.NewRect("meter", layer.stage), Pen);
        toolsRt = UiKit.NewRect("tools", layer.stage);
        Card = UiKit.Place(UiKit.NewRect("card", layer.stage), 0, 0, 0, 0);
        Ghost = UiKit.Place(UiKit.NewRect("ghost", layer.stage), 0, 0, 0, 0);
        Goal = UiKit.Place(UiKit.NewRect("goal", layer.stage), 0, 0, 0, GoalH);
        goalShade = Goal.Node.Add(new OpacityGroup());
        meter.Root.Node.Active = Card.Node.Active = Goal.Node.Active = Ghost.Node.Active = false;
        card = new StyleCard(this);
        Layout();
    }

    public event Action<bool>? StyleStepChanged;

    public StylePen Pen { get; }
    public Canvas Canvas => layer.canvas;

    /// <summary>The style card's groups. It gives the card its height and the goal its width; the dock places them.</summary>
    public CanvasRect Card { get; }
    public CanvasRect Goal { get; }
    public CanvasRect Ghost { get; }

    /// <summary>A card with something on its tab is up.</summary>
    public bool StyleStepShown
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            StyleStepChanged?.Invoke(value);
        }
    }

    /// <summary>A lesson is saying what the goal's banner says.</summary>
    public bool GoalSaid
    {
        get => goalShade.Opacity == 0;
        set => goalShade.Opacity = value ? 0 : 1;
    }

    public bool DraggingSticker => card.Dragging;
    public bool CardOn => Card.Node.Active;
    public bool MeterOn => meter.Label != null;
    public bool ToolsOn => toolActive != null;
    public bool DockShown => CardOn || MeterOn || ToolsOn;
    public bool DockVisible => DockShown;
    public float ShownMeter => meter.Shown;

    public float StageW => world.w;
    public bool CardBeside => CardOn && world.Wide;
    public float DockW => CardBeside ? BesideW : MathF.Min(world.w - 48, 400);
    public float CardW => DockW + 32;
    public float CardX => CardBeside ? MathF.Min(world.w / 2 + BesideStart, world.w - BesideMargin - CardW) : (world.w - CardW) / 2;
    public float CardY => CardBeside ? BesideMiddle * BenchWorld.StageH - Card.Size.Y / 2 : Bottom - Card.Size.Y;
    public float Bottom => BenchWorld.StageH - (CardOn ? MathF.Max(world.safeBottom + 46, dockBottom - CardDrop) : dockBottom);
    public float ToolsH => ToolsOn ? ToolH : 0;
    public float ToolsY => (CardOn ? CardY - Gap : Bottom) - ToolsH;
    public float MeterY => ToolsY - Gap - DockMeter.Height;

    /// <summary>Where what lies under the device begins.</summary>
    public float DockTop => !DockShown ? BenchWorld.StageH - 200
        : CardBeside ? BenchWorld.StageH - world.safeBottom - BesideMargin : MeterOn ? MeterY : ToolsY;
    public float? MeterTop => MeterOn ? MeterY : null;
    public Rect? CardRect => CardOn ? new Rect(CardX, CardY, CardW, Card.Size.Y) : null;
    public Rect? HintLine => CardOn && card.HintLine is { } line ? new Rect(line.Min + new Vector2(CardX, CardY), line.Size) : null;

    /// <summary>The row that sets the stickers' size.</summary>
    public Rect? ScaleRow => Centre(hit => hit.kind == "slider") is { } middle ? new Rect(CardX, middle.Y - 13, CardW, 26) : null;
    public Rect? GoalRect => Goal.Node.Active ? new Rect((world.w - Goal.Size.X) / 2, GoalY, Goal.Size.X, GoalH) : null;

    /// <summary>The goal's banner rests just above the mat's far edge.</summary>
    public float GoalY
    {
        get
        {
            float lowest = world.safeTop + 50;
            if (!world.cam.Exists() || world.matD <= 0)
                return lowest;
            float edge = world.Project(-world.matPos.X, DeskLight.DeskTop, world.matPos.Z - world.matD / 2).Y;
            return Math.Clamp(edge - Gap - GoalH, world.safeTop + Gap, lowest);
        }
    }

    public Vector2? DoneCentre => Centre(hit => hit.kind is "paintDone" or "stickerDone");
    public Vector2? MoreCentre => Centre(hit => hit.kind == "more");

    float ToolsX => (world.w - DockW) / 2;

    public Vector2? SwatchCentre(int i) => Centre("swatch", i);

    /// <summary>The rows of colours below that of this one. A hand that points at it from above covers none of them.</summary>
    public Rect? RowsBelow(Vector2 swatch)
    {
        Rect? rows = null;
        foreach (var hit in hits)
        {
            if (hit.kind == "swatch" && Live(hit) && AreaOf(hit) is var area && area.Y > swatch.Y)
                rows = rows?.With(area) ?? area;
        }
        return rows;
    }

    public Vector2? StickerCentre(int i) => Centre("sticker", i);

    public Vector2? StickerCentre(string id) => Centre(hit => hit.kind == "sticker" && hit.key == id);

    /// <summary>The pack's tab is scrolled into view first.</summary>
    public Vector2? PackCentre(string key) => card.Tabs.CentreOf(key);

    public Vector2? SliderPoint(float pct) => card.Slider.PointOf(pct);

    public Vector2? ToolCentre(CleanTool tool) => Centre(hit => hit.kind == "tool" && hit.i == (int)tool);

    public Vector2? Centre(Predicate<Hit> wanted) => hits.Find(hit => Live(hit) && wanted(hit)) is { } found ? AreaOf(found).Centre : null;

    /// <summary>The lessons ask in every frame, so it allocates nothing.</summary>
    Vector2? Centre(string kind, int i)
    {
        foreach (var hit in hits)
        {
            if (hit.kind == kind && hit.i == i && Live(hit))
                return AreaOf(hit).Centre;
        }
        return null;
    }

    public void Layout()
    {
        UiKit.Layout(layer);
        if (MathF.Abs(builtW - world.w) > 0.01f)
        {
            builtW = world.w;
            card.Build();
            BuildTools();
        }
        Place();
    }

    /// <summary>Has a camera draw the dock into its picture; none puts it back over the screen.</summary>
    public void DrawWith(Camera? cam) => layer.DrawWith(cam);

    /// <summary>How far above the stage's bottom the dock ends.</summary>
    public void SetDockBottom(float bottom)
    {
        dockBottom = bottom;
        Place();
    }

    /// <param name="label">A tool's emoji, or "skin:" and a skin's id; none hides the meter.</param>
    public void SetMeter(string? label, float k)
    {
        hideMeterIn = float.PositiveInfinity;
        meter.Set(label, k);
        Place();
    }

    /// <summary>Unless it is set again before.</summary>
    public void HideMeterIn(float seconds) => hideMeterIn = MeterOn ? seconds : float.PositiveInfinity;

    /// <summary>No active tool takes the row away; without <paramref name="onFlip"/> it has no third button.</summary>
    public void ShowCleanTools(CleanTool? active, Action<CleanTool>? onPick, Action? onFlip)
    {
        (toolActive, toolPick, toolFlip) = (active, onPick, onFlip);
        BuildTools();
        Place();
    }

    public void HideAll()
    {
        Cancel(holder);
        SetMeter(null, 0);
        // Nothing may tick the dock from here on, as while the device is handed back: the meter has no time to fade.
        meter.Tick(1);
        ShowCleanTools(null, null, null);
        ShowStyle(null, null);
    }

    /// <summary>Builds the style card anew; without either, takes it away.</summary>
    public void ShowStyle(StyleOptions? o, StyleCallbacks? cb)
    {
        card.Show(o, cb);
        Place();
        StyleStepShown = card.HasContent;
    }

    /// <summary>Shows a sticker that was taken off the device in the air above the finger; null for none.</summary>
    public void HoldSticker(string? id, Vector2 finger) => card.HoldSticker(id, finger);

    public void ShakeCard() => card.Shake();

    /// <summary>The picture of a dragged sticker, which gives way while the device shows its own.</summary>
    public void GhostVisible(bool on) => card.GhostVisible(on);

    public void Dispose()
    {
        StyleStepShown = false;
        layer.Destroy();
    }

    public void Tick(float dt)
    {
        hideMeterIn -= dt;
        if (hideMeterIn <= 0)
            SetMeter(null, 0);
        Layout();
        meter.Tick(dt);
        card.Tick(dt);
    }

    /// <summary>Later areas lie above earlier ones.</summary>
    public void AddHit(Hit hit) => hits.Add(hit);

    /// <summary>A device that is looked at closely reaches under the card, and isn't touched through its paper.</summary>
    public void CoverCard(float height) =>
        hits.Insert(0, new Hit { kind = "paper", r = new Rect(0, 0, CardW, height), inCard = true });

    public void ForgetCardHits() => hits.RemoveAll(hit => hit.inCard);

    public bool Blocks(float x, float y) => HitAt(x, y) != null;

    /// <summary>Whether a press here is for the dock.</summary>
    public bool Takes(int id, float x, float y) => (held != null && id == holder) || Blocks(x, y);

    /// <summary>Whether the dock takes this finger. While one holds an area, a second can press none.</summary>
    public bool Down(int id, float x, float y)
    {
        if (!Takes(id, x, y))
            return false;
        if (held == null && HitAt(x, y) is { } hit)
        {
            (held, holder) = (hit, id);
            ShowHeld(hit, true);
            hit.Grabbed?.Invoke(new Vector2(x, y));
        }
        return true;
    }

    public bool Move(int id, float x, float y)
    {
        if (held == null || id != holder)
            return false;
        held.Dragged?.Invoke(new Vector2(x, y));
        return true;
    }

    public bool Up(int id, float x, float y)
    {
        if (held is not { } hit || id != holder)
            return false;
        held = null;
        ShowHeld(hit, false);
        hit.Released?.Invoke(new Vector2(x, y));
        if (Covers(hit, x, y))
            hit.Tapped?.Invoke();
        return true;
    }

    public bool Cancel(int id) => Up(id, Nowhere, Nowhere);

    static void ShowHeld(Hit hit, bool down)
    {
        if (hit.img is not { Alive: true } picture)
            return;
        if (hit.pressed != null)
            picture.Sprite = down ? hit.pressed : hit.normal ?? picture.Sprite;
        else if (hit.Tapped != null)
            picture.Rect.Position += new Vector2(0, down ? -Sink : Sink);
    }

    bool Live(Hit hit) => hit.inCard ? CardOn : ToolsOn;

    Rect AreaOf(Hit hit)
    {
        var corner = hit.inCard ? new Vector2(CardX, CardY) : new Vector2(ToolsX, ToolsY);
        return new Rect(hit.r.Min + corner, hit.r.Size);
    }

    bool Covers(Hit hit, float x, float y) => AreaOf(hit) is var area && x >= area.X && x < area.XMax && y >= area.Y && y < area.YMax;

    Hit? HitAt(float x, float y)
    {
        for (int i = hits.Count - 1; i >= 0; i--)
        {
            if (Live(hits[i]) && Covers(hits[i], x, y))
                return hits[i];
        }
        return null;
    }

    void Place()
    {
        if (GoalRect is { } goal)
            UiKit.Place(Goal, goal.X, goal.Y, goal.Width, GoalH);
        UiKit.Place(Card, CardX, CardY, CardW, Card.Size.Y);
        UiKit.Place(toolsRt, ToolsX, ToolsY, DockW, ToolsH);
        float middle = CardBeside ? CardX + CardW / 2 : world.w / 2;
        // It fades where it was.
        if (MeterOn)
            UiKit.Place(meter.Root, middle - DockMeter.Width / 2, MeterY, DockMeter.Width, DockMeter.Height);
    }

    void BuildTools()
    {
        StyleKit.Clear(toolsRt);
        hits.RemoveAll(static hit => !hit.inCard);
        if (!ToolsOn)
            return;
        float left = (DockW - ToolW - ToolStep * (toolFlip != null ? 2 : 1)) / 2;
        AddTool(CleanTool.Brush, "tool_brush", left);
        AddTool(CleanTool.Sponge, "tool_sponge", left);
        if (toolFlip != null)
            AddButton("flip", 2, "tool_flip", left, () => toolFlip?.Invoke());
    }

    void AddTool(CleanTool tool, string piece, float left) =>
        AddButton("tool", (int)tool, tool == toolActive ? piece + "_on" : piece, left, () => toolPick?.Invoke(tool));

    void AddButton(string kind, int i, string piece, float left, Action tapped)
    {
        var area = new Rect(left + ToolStep * i, 0, ToolW, ToolH);
        AddHit(new Hit { kind = kind, i = i, r = area, img = Pen.Piece(toolsRt, piece, area.X, 0), Tapped = tapped });
    }
}
