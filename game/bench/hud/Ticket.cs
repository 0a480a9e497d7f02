/*
 * Builds the ticket once, in coordinates relative to its own box, and from then on changes only
 * its position, words and bar. Begin, GoBlank and SetCheck change the state and call UpdateStep,
 * which picks the step line from the checks and sets the share that the bar should reach. Tick
 * moves the visible bar towards that share and rewrites the line when the language changes. Layout
 * has to run again whenever the layer's width or the safe top changes, as the ticket hangs from
 * the right edge.
 */
using StepCheck = (Velmora.Bench.Hud.Check state, int done, int total, bool hidden);

namespace Velmora.Bench;

/// <summary>The paper at the top right that names the device and the step at hand, and carries the gear and the album's tab.</summary>
public sealed class Ticket
{
    const float Tilt = 1.5f, SecondsToFill = 0.35f;
    const float Gear = 30, GearScale = 1.3f, GearBoxW = 40, GearBoxH = 42, GearX = 20, GearY = 19.5f;

    static readonly Colour StepOn = Colour.Hex(0xC2611F), StepDone = Colour.Hex(0x6D9A23), AlbumInk = Colour.Hex(0xE88F45);

    static readonly (string term, string english)[] Steps =
    [
        ("Hud/Take_Apart", "Take apart"), ("Hud/Clean", "Clean"), ("Hud/Repair", "Repair"), ("Hud/Rebuild", "Rebuild"),
        ("Hud/Style", "Style"),
    ];

    public readonly Label name, step, album;

    readonly UiLayer layer;
    /// <summary>
    /// Runs parallel to Steps, so an index means the same step in both and must lie within 0 to 4.
    /// </summary>
    readonly StepCheck[] checks = new StepCheck[Steps.Length];
    readonly Picture paper, fill, gear, wishColour;
    readonly CanvasRect wishSparkle, wishDot;
    readonly string paperPath;
    readonly Vector2 barSize;
    /// <summary>
    /// Widening is part of fromRight, so the ticket grows to the left and its right edge stays put.
    /// The value gearBottom counts down from the ticket's own top, not the stage's.
    /// </summary>
    readonly float top, fromRight, gearBottom;
    float targetFill;
    /// <summary>
    /// The language in which the step line was last written; Tick compares it with the current one.
    /// </summary>
    string? shownIn;
    bool blank;

    public Ticket(UiLayer layer, HudLayout layout, bool pc)
    {
        this.layer = layer;
        float wider = layout.Widening(layer.W, pc);
        // Moves a box from the stage into the ticket and widens it. A layout measured at 375 on a
        // stage 390 wide gives 192 - 177 = 15 more; on a narrower stage the figure can be
        // negative.
        Rect Inside(Rect box) => new(box.Min - layout.Ticket.Min, box.Size + new Vector2(wider, 0));
        var (sheet, nameBox, stepLine) = (Inside(layout.Paper), Inside(layout.Name), Inside(layout.Step));
        (top, fromRight) = (layout.Ticket.Y, layout.StageWidth - layout.Ticket.X + wider);

        Root = UiKit.PlaceCentre(UiKit.NewRect("ticket", layer.stage), 0, 0, layout.Ticket.Width + wider, layout.Ticket.Height);
        Root.Rotation = Tilt;
        paperPath = pc ? "Hud2d/ticket_pc" : "Hud2d/ticket_phone";
        paper = UiKit.Shot("paper", Root, Stretchy(UiKit.Load(paperPath)), sheet);
        paper.Sliced = wider != 0;

        var share = HudArt.BarShare(pc);
        // The share is applied to the paper's unwidened size, because its ends don't stretch: the
        // bar keeps its left margin and takes up the whole widening.
        var barAt = sheet.Min + share.Min * layout.Paper.Size;
        barSize = share.Size * layout.Paper.Size + new Vector2(wider, 0);
        fill = UiKit.Img("fill", Root, HudPieces.OrangeBar.Cut(barSize.X, barSize.Y), barAt.X, barAt.Y, 0, barSize.Y, sliced: true);

        var gearAt = new Vector2(nameBox.XMax + 1 - Gear / 2, nameBox.Centre.Y - 1.25f);
        // The name stops 4 units before the gear's unscaled edge, which is 33 units short of its
        // box's right side.
        name = Line("name", Paper.TitleInk, nameBox with { Width = gearAt.X - Gear / 2 - 4 - nameBox.X });
        name.Weight = TextKit.TitleWeight;
        HudLayout.Calibrate(name, layout.Texts?["name"], 22, 12);
        step = Line("step", StepOn, stepLine);
        HudLayout.Calibrate(step, layout.Texts?["sname"], 19, 11);
        float left = MathF.Min(nameBox.X, stepLine.X);
        // These words take the bar's place, so their box is the bar's with 4 units of room above
        // and below.
        album = Line("album", AlbumInk, new Rect(left, barAt.Y - 4, barAt.X + barSize.X - left, barSize.Y + 8));
        HudLayout.Calibrate(album, null, 15, 11);

        gear = UiKit.Img("settings", Root, UiKit.Load("Hud2d/settings_btn"), gearAt.X, gearAt.Y, GearBoxW, GearBoxH);
        (gear.Rect.Pivot, gear.Rect.Scale) = (new Vector2(GearX / GearBoxW, 1 - GearY / GearBoxH), new Vector2(GearScale));
        // As a child of the gear the tap area is scaled with it, to about 61 by 62 units.
        SettingsHit = UiKit.Place(UiKit.NewRect("hit", gear), -4, -3, 47, 47.5f);
        gearBottom = gearAt.Y + Gear / 2 + 2.2f;
        AlbumTab = BuildAlbumTab(sheet);

        wishSparkle = UiKit.Img(
            "want", Root, UiKit.Load("Hud2d/want_sparkle"), stepLine.XMax - 50.85f, stepLine.Y - 0.19f, 54.96f, 37.1f).Rect;
        wishDot = UiKit.Place(UiKit.NewRect("want dot", Root), stepLine.XMax - 32, stepLine.Y + 3, 30, 30);
        UiKit.Rect("shadow", wishDot, UiKit.Rgba(60, 30, 10, 0.35f), -1.5f, 0.5f, 33, 33, UiKit.Circle());
        UiKit.Rect("rim", wishDot, Colour.White, 0, 0, 30, 30, UiKit.Circle());
        wishColour = UiKit.Rect("colour", wishDot, Colour.White, 3, 3, 24, 24, UiKit.Circle());
        wishSparkle.Node.Active = wishDot.Node.Active = false;
        // Comes last, because it writes to the labels, the paper and the bar made above.
        Begin("");
    }

    public CanvasRect Root { get; }
    /// <summary>
    /// A missing opacity group counts as fully visible. Hud.StyleHide sets the opacity to 0 and
    /// leaves the node active, so both have to be checked.
    /// </summary>
    public bool Shown => Root.Node.ActiveInScene && Root.Node.Get<OpacityGroup>() is null or { Opacity: > 0.01f };
    public CanvasRect SettingsHit { get; }
    public CanvasRect AlbumTab { get; }

    /// <summary>The share of the bar that shows just now.</summary>
    public float ShownFill { get; private set; }

    public float Left => layer.W - fromRight;

    public Vector2 Centre => Root.Position * new Vector2(1, -1);

    /// <summary>The tilt lowers the left corner.</summary>
    public float Bottom => MathF.Max(0, -Root.PointIn(layer.stage, Root.Area.Min).Y);

    public (float gear, float sparkle, float dot) MarkTops => (gearBottom, 5 - wishSparkle.Position.Y, -wishDot.Position.Y);

    public Hud.Check StateOf(int index) => checks[index].state;

    /// <summary>
    /// The root is placed by its centre, with y counted upwards.
    /// </summary>
    public void Layout(float safeTop) => Root.Position = new Vector2(Left + Root.Size.X / 2, -(top + safeTop + Root.Size.Y / 2));

    public void Tick(float dt)
    {
        if (shownIn != Lang.Id)
            UpdateStep();
        ShownFill = Maths.MoveTowards(ShownFill, targetFill, dt / SecondsToFill);
        fill.Node.Active = ShownFill > 0.001f && !album.Node.Active;
        // A started bar is at least as wide as it is high, so that its sliced ends keep their
        // shape: on a bar of 100 by 10, a share of 0.05 still shows 10 units.
        fill.Rect.Size = barSize with { X = ShownFill > 0.001f ? MathF.Max(barSize.Y, ShownFill * barSize.X) : 0 };
    }

    /// <summary>
    /// Hides all checks, which leaves the first step's name and a target of 0. ShownFill isn't
    /// reset, so a bar left from the last job runs down over the next frames; Tick(0) only applies
    /// the present state.
    /// </summary>
    public void Begin(string device)
    {
        blank = false;
        SetName(device);
        Array.Fill(checks, (Hud.Check.Todo, 0, 0, true));
        UpdateStep();
        Tick(0);
    }

    /// <summary>Nobody has brought anything.</summary>
    public void GoBlank()
    {
        Begin("");
        // Set after Begin, which clears it; the second UpdateStep then replaces the first step's
        // name with nothing.
        blank = true;
        UpdateStep();
    }

    public void SetName(string device) => TextKit.Words(name, device);

    /// <summary>
    /// A trial that leaves the label as it is. It takes the size down by half units until the name
    /// fits, with 0.5 units of tolerance, or the label's lower limit is reached. The result over
    /// speaks of the full size, stillOver of the reduced one.
    /// </summary>
    public (float width, float box, float size, bool over, bool stillOver) MeasureName(string device)
    {
        float box = name.Rect.Size.X, size = name.Size;
        bool Over() => TextKit.Width(name, device, size) > box + 0.5f;

        bool over = Over();
        while (size > name.ShrinkTo && Over())
            size -= 0.5f;
        return (TextKit.Width(name, device), box, size, over, Over());
    }

    public void SetCheck(int index, StepCheck check)
    {
        // An equal check is dropped, so repeating the same state costs no new text.
        if (checks[index] == check)
            return;
        checks[index] = check;
        UpdateStep();
    }

    /// <summary>The wish's marks stay hidden, so the step keeps its whole line: beside them "Take apart (0/17)" has no room.</summary>
    public void SetWant(Colour? paint) => wishColour.Colour = paint ?? wishColour.Colour;

    public void PressGear(bool down) => gear.Sprite = UiKit.Load(down ? "Hud2d/settings_btn_press" : "Hud2d/settings_btn") ?? gear.Sprite;

    /// <summary>The paper stretches between its two ends.</summary>
    static Sprite? Stretchy(Sprite? sprite)
    {
        if (sprite == null || sprite.Border != default)
            return sprite;
        // Each end takes 30% of the width, at most 150: 120 of a sprite 400 wide, 150 of one 600
        // wide. At least 40% is left to stretch.
        float end = MathF.Min(0.3f * sprite.Region.Width, 150);
        return sprite.With(new Border(end, 0, end, 0));
    }

    static string NameOf(int step) => Lang.Word(Steps[step].term, Steps[step].english);

    Label Line(string title, Colour ink, Rect box) =>
        UiKit.Txt(title, Root, 19, ink, TextAnchor.MiddleLeft, box.X, box.Y, box.Width, box.Height);

    CanvasRect BuildAlbumTab(Rect sheet)
    {
        // The tab is sized by the paper's height and not its width, so widening doesn't distort
        // it. A sheet 200 high gives a tab of 53.2 by 28.
        float height = MathF.Max(0.14f * sheet.Height, 20);
        float x = sheet.Centre.X + 0.01f * sheet.Height - 0.95f * height;
        var tab = UiKit.Place(UiKit.NewRect("album tab", Root), x, sheet.Y + 0.742f * sheet.Height, 1.9f * height, height);
        UiKit.Fill(UiKit.Img("art", tab, UiKit.Load("Hud2d/album_tab"), 0, 0, 0, 0), -5, -1, -5, -11);
        tab.Node.Active = false;
        return tab;
    }

    /// <summary>
    /// Decides in a fixed order: blank, the first visible step that is on, all done, and else the
    /// last finished step, or the first step's name when there is none. With Clean on at 3 of 17
    /// the line reads "Clean (3/17)" and the bar goes to 0.18; a step without a total fills it.
    /// </summary>
    void UpdateStep()
    {
        shownIn = Lang.Id;
        int open = Array.FindIndex(checks, check => check is { hidden: false, state: Hud.Check.On });
        int last = Array.FindLastIndex(checks, check => check is { hidden: false, state: Hud.Check.Done });
        // The test for last is needed because TrueForAll also holds when every check is hidden, as
        // it is right after Begin.
        bool finished = last >= 0 && Array.TrueForAll(checks, check => check.hidden || check.state == Hud.Check.Done);
        ShowDone(finished || blank);
        if (blank)
        {
            Show("", StepOn, 0);
            TextKit.Words(album, "");
        }
        else if (open >= 0)
        {
            var (_, done, total, _) = checks[open];
            Show(total > 0 ? $"{NameOf(open)} ({done}/{total})" : NameOf(open), StepOn, total > 0 ? (float)done / total : 1);
        }
        else if (finished)
        {
            Show(Lang.Word("Hud/Done", "✓ Done"), StepDone, 1);
            TextKit.Words(album, Lang.T("Hud/Added_To_The_Album", "Added to the album"));
        }
        else
        {
            Show(last < 0 ? NameOf(0) : "✓ " + NameOf(last), StepOn, last < 0 ? 0 : 1);
        }
    }

    /// <summary>The checks arrive one by one, so a job that is taken up again looks finished for a moment.</summary>
    void ShowDone(bool done)
    {
        if (done == album.Node.Active)
            return;
        album.Node.Active = done;
        // Without a separate paper for the finished state, the usual one stays.
        paper.Sprite = Stretchy((done ? UiKit.Load(paperPath + "_nobar") : null) ?? UiKit.Load(paperPath));
    }

    /// <summary>The line is put together in reading order, and turned as a whole for a right-to-left script.</summary>
    void Show(string words, Colour ink, float share)
    {
        TextKit.Words(step, RtlText.Fix(words));
        step.Colour = ink;
        // Clamped, since a step may report more done than its total.
        targetFill = Maths.Clamp01(share);
    }
}
