namespace Velmora.Bench;

/// <summary>
/// One short message at a time, just above the dock or the foot of the device; on a wide stage at its top, where nothing is worked on.
/// </summary>
public sealed class BenchToast
{
    const int Order = 11;
    const float Css = 21, LineHeight = 25.2f, Padding = 14, IconS = 24, IconGap = 5, FadeSeconds = 0.25f, Rise = 6, UnderLine = 5;

    /// <summary>A height that is asked for is ignored.</summary>
    public static bool OldPlace;

    /// <summary>The dock that it keeps clear of.</summary>
    public BenchUi? Bench;

    /// <summary>The line at the top of a wide stage, under which it hangs.</summary>
    public HeadlinePill? Headline;

    /// <summary>The stage y of the device's foot; 0 while nobody has said.</summary>
    public float DeviceBottom;

    /// <summary>What it must not lie under, on the stage's left.</summary>
    public Rect? Spare;

    readonly BenchWorld world;
    readonly StylePen pen;
    readonly UiLayer layer;
    readonly CanvasRect box;
    readonly OpacityGroup group;
    readonly Picture pill, icon;
    readonly Label text;
    float secondsLeft, sinceChange = FadeSeconds;
    float? atTop;
    Vector2 laidFor;
    bool overCard;

    static BenchToast() => App.Stopped += () => OldPlace = false;

    public BenchToast(Node? canvasParent, BenchWorld world, StyleArt? art = null)
    {
        this.world = world;
        pen = new StylePen(art ?? StyleArt.Instance);
        layer = new UiLayer("Toast", Order, canvasParent);
        box = UiKit.Place(UiKit.NewRect("note", layer.stage), 0, 0, 0, 0);
        box.Pivot = new Vector2(0.5f, 1);
        group = box.Node.Add(new OpacityGroup { Opacity = 0 });
        var plate = pen.P("toast")?.sprite;
        pill = UiKit.Rect("pill", box, plate != null ? Colour.White : UiKit.Rgba(20, 16, 14, 0.55f), 0, 0, 0, 0, plate);
        text = StyleKit.Txt(box, "", Css, Colour.Hex(0xF6EAD2), TextAnchor.MiddleCentre, 0, 0, 10, 10, stroke: false);
        icon = UiKit.Img("icon", box, null, 0, 0, IconS, IconS);
        icon.KeepAspect = true;
        box.Node.Active = false;
    }

    public bool Toasting { get; private set; }
    public float Top { get; private set; }

    /// <summary>What it says, or said last.</summary>
    public string Words { get; private set; } = "";

    Vector2 Stage => new(world.w, BenchWorld.StageH);

    /// <param name="overCard">It shows even while the style card is up.</param>
    public void Show(string message, float ms, float? atTop = null, bool overCard = false)
    {
        this.overCard = overCard;
        (Words, icon.Sprite) = EmojiIcons.Split(message, atEndToo: true);
        this.atTop = atTop;
        Lay();

        if (!Toasting)
            sinceChange = 0;
        (Toasting, secondsLeft, box.Node.Active) = (true, ms / 1000, true);
        Place();
    }

    public void Hide()
    {
        if (Toasting)
            (Toasting, sinceChange) = (false, 0);
    }

    public void Layout() => UiKit.Layout(layer);

    /// <summary>Has a camera draw the toast into its picture; none puts it back over the screen.</summary>
    public void DrawWith(Camera? cam) => layer.DrawWith(cam);

    public void Dispose() => layer.Destroy();

    public void Tick(float dt)
    {
        Layout();
        if (!box.Node.Active)
            return;
        sinceChange += dt;
        secondsLeft -= dt;
        if (secondsLeft <= 0)
            Hide();
        if (laidFor != Stage)
            Lay();
        Place();
    }

    void Lay()
    {
        laidFor = Stage;
        Fit();
        float foot = DeviceBottom > 0 ? DeviceBottom : BenchWorld.StageH - 110;
        if (Bench is { DockShown: true })
            foot = MathF.Min(foot, Bench.DockTop);
        Top = world.Wide ? 0 : MathF.Max(world.topInset + 4, atTop is { } asked && !OldPlace ? asked : foot - box.Size.Y - 26);
    }

    void Fit()
    {
        float iconRoom = icon.Sprite != null ? IconS + IconGap : 0;
        float widest = MathF.Min(world.w - 40, world.Wide ? 560 : 330) - iconRoom - 2 * Padding, natural = StyleKit.Width(Words, Css);
        float width = MathF.Min(natural, widest);
        TextKit.Words(text, Words);
        text.Wrap = natural > widest;
        TextKit.LineAdvance(text, LineHeight);
        if (text.Wrap)
            width = TextKit.Snug(text, Words, width);
        float lines = LineHeight * (text.Wrap ? TextKit.Lines(text, Words, width + 1) : 1);
        UiKit.Place(text, Padding, 6, width + 1, lines);

        box.Size = new Vector2(width + 2 * Padding + iconRoom, lines + 13);
        icon.Node.Active = icon.Sprite != null;
        UiKit.Place(icon, Padding + width + IconGap, (box.Size.Y - IconS) / 2, IconS, IconS);
        pen.Cover(pill, "toast", 0, 0, box.Size.X, box.Size.Y);
    }

    /// <summary>Of the stage, or further right where it would lie under something.</summary>
    float Middle
    {
        get
        {
            const float Edge = 8;
            float half = box.Size.X / 2;
            return Spare is { } spare && Top < spare.YMax && Top + box.Size.Y > spare.Y
                ? MathF.Max(world.w / 2, MathF.Min(spare.XMax + half, world.w - Edge - half))
                : world.w / 2;
        }
    }

    /// <summary>The first row under what hangs at the top of a wide stage.</summary>
    float FreeRow()
    {
        float row = world.safeTop + HeadlinePill.FromTop;
        if (Bench?.GoalRect is { } goal)
            row = MathF.Max(row, goal.YMax + UnderLine);
        return Headline is { Shown: true } line ? MathF.Max(row, line.Area.YMax + UnderLine) : row;
    }

    void Place()
    {
        // It makes way for a line that comes, and stays where it is when that goes.
        if (world.Wide)
            Top = MathF.Max(Top, FreeRow());
        float eased = StyleKit.Ease(sinceChange / FadeSeconds), presence = Toasting ? eased : 1 - eased;
        group.Opacity = Bench is { StyleStepShown: true } && !overCard ? 0 : presence;
        box.Position = new Vector2(Middle, -Top - (1 - presence) * Rise);
        box.Node.Active = Toasting || sinceChange <= FadeSeconds;
    }
}
