/*
 * Runs the paper that slides out from behind the ticket with the job's steps and parts. SetJob
 * resets it for a job, and Tick then does the work frame by frame: it follows a held pointer,
 * moves yNow, places the paper, fades the shade and refreshes the contents. Taps and pulls come in
 * through the handlers that the constructor registers and end in SetOpen, which sets the goals
 * that later ticks move towards. SheetRows does the writing and PartIcons the pictures, the latter
 * timed by the sheet's own clock.
 */
namespace Velmora.Shop;

/// <summary>
/// The paper under the ticket that lists a job's steps and parts. A tap on the ticket or a pull brings it out. It stays hidden unless
/// <see cref="Enabled"/>; its questions before a restart or a return are asked in any case.
/// </summary>
public sealed partial class JobSheet
{
    const int ShadeOrder = 18, Order = 19, TicketOrder = 21;
    /// <summary>
    /// Hidden lies a hundredth beyond -1, so that a paper at rest fails the test yNow &gt; -1 and
    /// takes no presses.
    /// </summary>
    const float Hidden = -1.01f, SlideSeconds = 0.4f, ShadeSeconds = 0.3f, ShadeAlpha = 0.35f, DragStart = 6;

    /// <summary>Any narrower, and the smallest letters of the game would not fit a step's line.</summary>
    const float LeastWidth = 236;

    const string Taught = "mendry.sheetTaught";

    public static bool Enabled;

    /// <summary>Whether the lessons leave room for the sheet's own.</summary>
    public static Func<bool>? LessonCalm;

    readonly BenchGame game;
    readonly UiLayer shadeLayer, layer;
    readonly Picture shade;
    readonly CanvasRect clip, paper;
    readonly SheetRows rows;
    readonly PartIcons icons;
    readonly CanvasRect? ticket;
    string? drawnKey;
    float clock;
    int iconTick;

    /// <summary>The paper's place in its own heights: 0 is all the way out.</summary>
    float yNow = Hidden, yFrom = Hidden, yTo = Hidden, yT = 1;

    float shadeNow, shadeFrom, shadeTo, shadeT = 1;
    /// <summary>
    /// With grabTap, a release without travel toggles the sheet. It is false for a press on the
    /// ticket, whose own tap handler does that.
    /// </summary>
    bool grabbing, grabTap, moved;
    /// <summary>
    /// strayed keeps the farthest travel of the press, so a pull that comes back to its start is
    /// still no tap.
    /// </summary>
    float grabY0, grabFrom, strayed;

    static JobSheet() => App.Stopped += () => (Enabled, LessonCalm) = (false, null);

    public JobSheet(BenchGame game)
    {
        this.game = game;
        shadeLayer = new UiLayer("Job Sheet Shade", ShadeOrder, game.Node) { Shown = false };
        shade = UiKit.Veil("shade", shadeLayer, Colour.Hex(0x0A0E18, ShadeAlpha));
        UiInput.Add(shadeLayer, shade, null, _ => SetOpen(false), () => IsOpen, everywhere: true, closes: true);

        layer = new UiLayer("Job Sheet", Order, game.Node) { Shown = Enabled };
        clip = UiKit.NewRect("clip", layer.stage);
        clip.Node.Add(new RectClip { Softness = new Vector2(0, SheetArt.Inset) });
        paper = UiKit.Place(UiKit.NewRect("paper", clip), 0, 0, LeastWidth, 200);
        icons = new PartIcons(game, () => clock);
        rows = new SheetRows(layer, paper, icons);
        UiInput.Add(layer, paper, null, PaperDown, () => Shown && (IsOpen || peeking || yNow > -1), sub: 5);

        ticket = game.Hud?.Piece("ticket");
        if (ticket != null)
            UiInput.Add(layer, ticket, TapTicket, at => Grab(at.Y, tap: false), () => Shown && Enabled, sub: 10);
        Place();
    }

    public bool IsOpen { get; private set; }
    public bool LessonDue { get; set; }

    /// <summary>Hiding it closes it.</summary>
    public bool Shown
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            layer.Shown = value && Enabled;
            if (!value)
                SetOpen(false);
        }
    } = true;

    public Rect? ListStageRect => rows.List is { } list ? UiInput.StageRect(layer, list.Window) : null;
    public CanvasRect? ListContent => rows.List?.Content;
    public float ScrollNow => rows.List?.Scroll ?? 0;
    public float ScrollMax => rows.List?.Max ?? 0;

    bool Dragged => grabbing && moved;

    public bool IconMade(Part part) => icons.Made(part);

    public Texture IconNow(Part part) => icons.Of(part);

    /// <summary>Its picture came out empty, and a token stands in.</summary>
    public bool IconMissed(Part part) => icons.Missed(part);

    public void ForgetIcons() => icons.Clear();

    public void SetJob(int index)
    {
        (slips, drawnKey) = (0, null);
        icons.Clear();
        var job = JobInfo.At(index);
        rows.FaceCast = job?.cast is { Length: > 0 } cast ? cast : Counter.CastId(job?.who);
        // SetOpen starts a slide towards Hidden and TuckAway cuts it short, so the old job's paper
        // is gone at once while the shade still fades.
        SetOpen(false);
        TuckAway();
        rows.Clear();
    }

    public void SetOpen(bool on)
    {
        if (on && !Enabled)
            return;
        EndPeek();
        IsOpen = on;
        if (on)
        {
            if (!Save.Tip(Taught))
                Save.SetTip(Taught);
            (LessonDue, slips) = (false, 0);
            // Drawn right away, because TickContents leaves the contents alone until the slide is
            // over.
            Draw(Read(game.Level));
        }
        Slide(on ? 0 : Hidden);
        (shadeFrom, shadeTo, shadeT) = (shadeNow, on ? 1 : 0, 0);
    }

    public void TapTicket()
    {
        if (!Enabled || (grabbing && strayed > Input.ClickSlop(DragStart)))
            return;
        // Ends the grab here, or TickDrag could settle the same press again.
        grabbing = moved = false;
        GameAudio.Play("tap");
        SetOpen(!IsOpen);
        UiInput.Settle(layer);
    }

    public void Tick(float dt)
    {
        clock += dt;
        LessonDue = false;
        if (!Enabled)
        {
            layer.Shown = shadeLayer.Shown = false;
            return;
        }
        rows.PaintPaper();
        Shown = game.Flow is { Cinematic: false, Paused: false, StyleUp: false } && !CheatView.UiHidden
            && (game.Level == null || Script20.SheetShown(game.JobIndex));
        // The setter returns early on an unchanged value, so it would not bring the layer back
        // when the sheet has just been switched on.
        layer.Shown = Shown;
        // The paper comes out from under the ticket.
        if (ticket != null && ticket.Node.Get<Canvas>() == null)
            ticket.Node.Add(new Canvas { SortOrder = TicketOrder });

        // Comes before the slide, which stands aside while a drag, a nudge or a bob has hold of
        // yNow.
        TickDrag();
        if (!Dragged && !Nudging && bobAt == null)
        {
            yT = MathF.Min(yT + dt / SlideSeconds, 1);
            yNow = yFrom + (yTo - yFrom) * UiKit.Bezier(0.2f, 0.9f, 0.25f, 1.04f, yT);
        }
        TickPrompts();
        Place();
        TickShade(dt);
        TickContents(dt);
        rows.List?.Tick(dt, IsOpen);
    }

    void Slide(float to) => (yFrom, yTo, yT) = (yNow, to, 0);

    void TuckAway() => yNow = yFrom = yTo = Hidden;

    void Draw(Sheet sheet)
    {
        drawnKey = Key(sheet);
        rows.Draw(sheet, clip.Size.Y);
    }

    void Place()
    {
        if (ticket == null)
            return;
        // The ticket's Y points up and the clip's down, hence the sign. A ticket 300 wide gives a
        // paper of 280; one 240 wide gives 236 and not 220.
        Vector2 size = ticket.Size, corner = new Vector2(ticket.Position.X, -ticket.Position.Y) + size / 2;
        float width = MathF.Max(size.X - 20, LeastWidth), top = corner.Y - 8;
        UiKit.Place(clip, corner.X - width, top, width, MathF.Max(layer.H - top - 16, 200));
        paper.Size = paper.Size with { X = width };
        paper.Scale = squash;
        // With yNow at -0.5 a paper 400 high sits 200 above the clip's top edge, so its lower half
        // shows. A squashed paper is shifted sideways to stay centred.
        paper.Position = new Vector2((1 - squash.X) * width / 2, -yNow * paper.Size.Y);
    }

    void PaperDown(Vector2 at)
    {
        // The list has first claim. It refuses a press beside it or when nothing scrolls, and then
        // the paper itself is dragged.
        if (IsOpen && rows.List?.Press(at) == true)
            return;
        if (IsOpen || peeking)
            Grab(at.Y, tap: true);
    }

    void Grab(float y, bool tap)
    {
        if (!Shown)
            return;
        EndPeek();
        if (!IsOpen)
        {
            // The closed paper may hold a single line or an old state, and TickDrag measures the
            // pull in paper heights, so the whole sheet is drawn first.
            Draw(Read(game.Level));
            Slide(Hidden);
        }
        (grabbing, grabTap, moved, strayed, grabY0, grabFrom) = (true, tap, false, 0, y, IsOpen ? 0 : -1);
    }

    /// <summary>A fifth of the paper's height decides either way.</summary>
    void TickDrag()
    {
        if (!grabbing)
            return;
        if (MetaKit.PointerStage(out var at))
        {
            strayed = MathF.Max(strayed, MathF.Abs(at.Y - grabY0));
            moved = strayed > DragStart;
            // Pulled down by 100, a closed paper 400 high goes from -1 to -0.75, which is past
            // -0.8, and opens on release. An open one pushed up as far reaches -0.25, which is
            // past -0.2, and closes.
            if (moved)
                yNow = Math.Clamp(grabFrom + (at.Y - grabY0) / paper.Size.Y, -1, 0);
            return;
        }
        grabbing = false;
        if (grabTap && strayed <= Input.ClickSlop(DragStart))
            SetOpen(!IsOpen);
        else if (moved)
            SetOpen(yNow > (IsOpen ? -0.2f : -0.8f));
        moved = false;
    }

    void TickShade(float dt)
    {
        shadeT = MathF.Min(shadeT + dt / ShadeSeconds, 1);
        shadeNow = float.Lerp(shadeFrom, shadeTo, Maths.Clamp01(UiKit.EaseCss(shadeT)));
        shade.Colour = shade.Colour.WithAlpha(ShadeAlpha * shadeNow);
        shadeLayer.Shown = Shown && shadeNow > 0.001f;
    }

    /// <summary>Open, it follows the job four times a second. Closed, it draws one part's picture in every fourth frame.</summary>
    void TickContents(float dt)
    {
        if (game.Level is not { } level)
            return;
        if (IsOpen)
        {
            // The whole part of four times the clock changes once in a quarter second: from 0.74
            // to 0.76 it goes from 2 to 3. Nothing is redrawn during a slide or a drag, as that
            // could change the height they are measured in.
            if (yT < 1 || Dragged || (int)(4 * clock) == (int)(4 * (clock - dt)))
                return;
            if (Read(level) is var sheet && Key(sheet) != drawnKey)
                Draw(sheet);
        }
        else if (!game.Flow.StepReady || ++iconTick % 4 != 0 || !icons.WarmOne(level))
        {
            return;
        }
        rows.RefreshIcons();
    }
}
