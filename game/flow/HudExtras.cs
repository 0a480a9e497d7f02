/*
 * Draws its own layer of buttons and a fading note over the bench's HUD. Nothing is made until
 * Warm first runs; after that, Warm rebuilds the whole layer when the language, the safe area or
 * the layer's size changes, and Build carries over what was showing. WaitDone shows Done and
 * returns the task of a signal, which DoneTapped fires, while Next and Retry call the two
 * callbacks. Tick has to run each frame: it advances the clock that ends a note, fades the note,
 * and keeps Done clear of the screw dish.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

/// <summary>What the flow adds to the HUD round the end of a job: Done, Next and Retry, a note, and clearing it all for a scene.</summary>
public sealed class HudExtras(BenchGame game)
{
    public const int Order = 22;

    /// <summary>
    /// ModelWidth is the stage width that the layout's x values are centred for; Build shifts them
    /// by half of what the layer has beyond it.
    /// </summary>
    const float ModelWidth = 475, NoteCss = 21, LineHeight = 25.2f, Padding = 14, FadeSeconds = 0.25f;

    /// <summary>What a button needs beside its words: the icon and both ends.</summary>
    const float ButtonEnds = 84;

    static readonly string[] HiddenInScenes = ["ticket", "lcd", "cash", "album"];

    public Action? onNext, onRetry;

    readonly UiLayer layer = new("HUD Extras", Order);
    readonly JToken lay = UiKit.Json("Buttons/layout")?["en"] ?? new JObject();
    /// <summary>
    /// It doubles as the mark that Build has run, so the null-forgiven fields below may be used
    /// only once this is set.
    /// </summary>
    ThickButton? done;
    Node next = null!, retry = null!, lost = null!;
    OpacityGroup note = null!;
    Label noteText = null!;
    /// <summary>
    /// Set while Done is waited for. Build shows Done again by this, so a rebuild doesn't lose the
    /// waiting task.
    /// </summary>
    Signal? doneSig;
    string lastNote = "";
    /// <summary>
    /// Note times are in the seconds that Tick has added up. The clock starts at 0, so a noteUntil
    /// of -1 means no note.
    /// </summary>
    float clock, noteUntil = -1, noteShown;
    (string Language, float SafeBottom, float W, float H) builtFor;

    public bool Built => done != null;
    public bool DoneShown => done?.Node.Active == true;
    public bool Toasting => noteUntil > clock;

    /// <summary>What Done covers of the stage while it is there.</summary>
    public Rect? DoneArea => DoneShown ? UiInput.StageRect(layer, done!.Rect) : null;

    public Vector2 DoneCentre
    {
        get
        {
            Warm();
            return UiInput.Centre(layer, done!.Rect);
        }
    }

    /// <summary>Builds the controls, unless they are built for this language and this stage.</summary>
    public void Warm()
    {
        var wanted = (Lang.Id, game.World?.safeBottom ?? 0, layer.W, layer.H);
        if (wanted == builtFor)
            return;
        // Set before building, because Build reads the safe bottom from it.
        builtFor = wanted;
        Build();
    }

    /// <returns>Resolves when Done is tapped; never, when it is hidden before.</returns>
    public TweenTask WaitDone()
    {
        Warm();
        ClearDish();
        done!.Node.Active = true;
        UiInput.ComesUp(done.Target);
        GameAudio.Play("complete");
        doneSig = new Signal();
        // Comes after Done is made active, since the note only makes room for a Done that shows.
        PlaceNote();
        return doneSig.task;
    }

    public void HideDone()
    {
        done?.Node.Active = false;
        doneSig = null;
    }

    /// <summary>The flow goes on by itself and only hides it, as it does with Retry.</summary>
    public void ShowNext(bool on)
    {
        if (on)
            Warm();
        next?.Active = on;
    }

    /// <summary>With its banner.</summary>
    public void ShowRetry(bool on)
    {
        if (on)
            Warm();
        // Before the first build there is nothing to hide, and retry and lost are still null.
        if (Built)
            retry.Active = lost.Active = on;
    }

    public void Toast(string msg, float seconds)
    {
        Warm();
        (lastNote, noteUntil) = (msg, clock + seconds);
        FitNote();
    }

    /// <summary>
    /// Only the deadline goes; the note then fades out over the next ticks instead of vanishing.
    /// </summary>
    public void HideToast() => noteUntil = -1;

    /// <param name="boxWait">The scene waits for the player to open the parcel, so hints must still be seen.</param>
    public void Cinematic(bool cine, bool boxWait)
    {
        if (game.Hud is not { } hud)
            return;
        Dissolve.Within([.. hud.Corners]);
        // While a scene waits for the parcel both layers stay, but the pieces named below are
        // hidden all the same.
        hud.layer.canvas.Enabled = layer.Shown = boxWait || !cine;
        foreach (string name in HiddenInScenes)
            hud.Piece(name)?.Node.Active = !cine;
    }

    public void Tick(float dt)
    {
        clock += dt;
        if (!Built)
            return;
        Warm();
        if (DoneShown)
            ClearDish();
        // A note held back here still uses up its time, so it may run out unseen.
        bool wanted = Toasting && GameFlow.Instance?.StyleUp != true && !CheatView.UiHidden;
        noteShown = Maths.MoveTowards(noteShown, wanted ? 1 : 0, dt / FadeSeconds);
        note.Node.Active = noteShown > 0;
        note.Opacity = UiKit.EaseCss(noteShown);
        noteText.Rect.Position = new Vector2(Padding, -6 - 6 * (1 - note.Opacity));
    }

    void Build()
    {
        // Read before the layer is cleared, while the old nodes still hold their state.
        var (nextWas, retryWas) = (Built && next.Active, Built && retry.Active);
        StyleKit.Clear(layer.stage);
        UiInput.RemoveAll(layer);

        // With a layer 515 wide, x moves by (515 - 475) / 2 = 20. A larger safe bottom lifts the
        // buttons.
        var shift = new Vector2((layer.W - ModelWidth) / 2, BenchWorld.StageExtra - builtFor.SafeBottom);
        done = Button("done", shift, ButtonTones.Go, Lang.T("Art/Done", "Done"), Icons.Tick, DoneTapped);
        next = Button("next", shift, ButtonTones.Choose, Lang.T("Art/Next", "Next"), Icons.Play, () => Once(next, onNext)).Node;
        var banner = UiKit.Box(lay["lostShot"]);
        lost = WordArt.Draw("lost", layer.stage, "Buttons/lost", Lang.T("Art/No_Hearts", "No hearts!"), "No hearts!",
            banner.X + shift.X, banner.Y + shift.Y, banner.Height, stretch: false).Node;
        retry = Button("retry", shift, ButtonTones.Choose, Lang.T("Art/Retry", "Retry"), Icons.Again, () => Once(retry, onRetry)).Node;
        (done.Node.Active, next.Active, retry.Active, lost.Active) = (doneSig != null, nextWas, retryWas, retryWas);

        note = UiKit.NewRect("note", layer.stage).Node.Add(new OpacityGroup { Opacity = 0 });
        var margin = UiKit.Box(lay["note"]).Min - UiKit.Box(lay["noteShot"]).Min;
        UiKit.Fill(
            UiKit.Img("pill", note, UiKit.Load("Buttons/note"), 0, 0, 0, 0, sliced: true), -margin.X, -margin.Y, -margin.X, -margin.Y);
        noteText = UiKit.Txt("text", note, NoteCss, Colour.Hex(0xF6EAD2), TextAnchor.MiddleCentre, Padding, 6, 10, 10, stroke: false);
        noteText.Wrap = true;
        UiKit.LineHeight(noteText, LineHeight);
        FitNote();
    }

    /// <summary>It grows round its middle to take a long word.</summary>
    ThickButton Button(string key, Vector2 shift, ButtonTones tones, string words, Piece icon, Action action)
    {
        var box = UiKit.Box(lay[key]);
        // Words 150 wide need 150 + 84 = 234, so a box of 200 grows to 234, but never past the
        // layer's width less 40.
        float needed = TextKit.Width(words, ButtonShape.Large.WordSize * UiKit.Adjust) + ButtonEnds;
        float width = MathF.Min(MathF.Max(box.Width, needed), layer.W - 40);
        var button = ThickButton.Make(
            key, layer, layer.stage, ButtonShape.Large, tones, box.Centre.X + shift.X - width / 2, box.Y + shift.Y, width, Tapped, words,
            icon, iconFirst: icon == Icons.Again);
        UiKit.TextShadow(button.Caption, UiKit.Hex(tones.Shade), 0, 3);
        return button;

        void Tapped()
        {
            GameAudio.Play("tap");
            action();
        }
    }

    /// <summary>The button goes before it acts, so that a double click can't start two jobs.</summary>
    static void Once(Node button, Action? action)
    {
        button.Active = false;
        action?.Invoke();
    }

    internal void DoneTapped()
    {
        // Taken before HideDone clears it, and fired last, so whoever waited finds Done gone and
        // may wait for it anew. A second tap finds no signal and does nothing.
        var waiting = doneSig;
        HideDone();
        waiting?.Fire();
    }

    void FitNote()
    {
        TextKit.Words(noteText, lastNote);
        // On a layer 475 wide the text gets at most 330 - 28 = 302; only a longer message is
        // wrapped.
        float widest = MathF.Min(layer.W - 40, 330) - 2 * Padding, natural = UiKit.Width(noteText, lastNote) + 1;
        float width = natural > widest ? TextKit.Snug(noteText, lastNote, widest) : natural;
        float height = MathF.Max(UiKit.Height(noteText, lastNote, width), LineHeight);
        noteText.Rect.Size = new Vector2(width, height);
        note.Rect.Size = new Vector2(width + 2 * Padding, height + 13);
        PlaceNote();
    }

    /// <summary>Done stands above the screw dish where it would lie over it.</summary>
    void ClearDish()
    {
        const float Gap = 10;
        if (game.World is not { } world || game.Level is not { } level)
            return;
        var dish = world.screwBox;
        var shown = level.StageRectOf(new Bounds(
            new Vector3(dish.minX, BenchWorld.DeskTop, dish.minZ), new Vector3(dish.maxX, BenchWorld.DeskTop, dish.maxZ)));
        // Positions in the layer count y upwards from the top, stage rectangles downwards, hence
        // the flipped sign here and below.
        var at = done!.Rect.Position * new Vector2(1, -1);
        if (!shown.Grown(Gap).Overlaps(new Rect(at, done.Rect.Size)))
            return;
        // This only ever lifts Done; a rebuild puts it back at its place in the layout. A dish
        // whose top is at 700 puts an 80 high button at 610, ending 10 above it.
        done.Rect.Position = new Vector2(at.X, -(shown.Y - Gap - done.Rect.Size.Y));
        PlaceNote();
    }

    void PlaceNote()
    {
        float bottom = BenchWorld.StageH - 110;
        if (DoneShown)
            bottom = MathF.Min(bottom, -done!.Rect.Position.Y);
        if (next.Active)
            bottom = MathF.Min(bottom, -next.Get<CanvasRect>()!.Position.Y);
        var size = note.Rect.Size;
        // Above a button whose top is at 600, a note 60 high starts at 600 - 60 - 26 = 514. The
        // top inset wins when there is too little room.
        UiKit.Place(note, (layer.W - size.X) / 2, MathF.Max((game.World?.topInset ?? 0) + 4, bottom - size.Y - 26), size.X, size.Y);
    }
}
