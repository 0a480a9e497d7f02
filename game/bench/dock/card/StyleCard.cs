/*
 * Builds the dock's card for painting or for stickers, and animates it. Show stores options and
 * callbacks and calls Build, which empties the body, drops the old hits and lays the rows from top
 * to bottom; each row method takes a y and most return the y below them, from which the card's
 * height follows. Tick then runs the shake, the pop of the Done button and the tiles. The fields
 * doneShownOn and foot outlive a rebuild, so that one does not replay the pop or restart the wait
 * for clicks.
 */
namespace Velmora.Bench;

/// <summary>The dock's card in the style step: paints or stickers, and Done. Places on it count from its top left.</summary>
sealed class StyleCard
{
    /// <summary>Where the contents begin.</summary>
    public const float Left = 16;

    const float FootW = 120, FootH = 44, MoreH = 30, MotionSeconds = 0.35f;

    static readonly Colour TextInk = Colour.Hex(0x6B604F), HintInk = Colour.Hex(0xA8703F);
    static readonly float[] ShakeKeys = [0, -5, 5, -3, 0];

    readonly BenchUi dock;
    readonly CanvasRect body;
    readonly StickerTiles tiles;
    StyleOptions? opts;
    StyleCallbacks cbs = new();

    /// <summary>The tab whose Done has popped in; it does so only once.</summary>
    string? doneShownOn;

    /// <summary>
    /// The tab whose button stands at the foot, and until when that takes no click: it has just come, or clicks follow one another so quickly
    /// that they were meant for the one before it.
    /// </summary>
    (string? Tab, double DeafUntil) foot;

    OpacityGroup? popping;
    /// <summary>
    /// Starting at MotionSeconds means that the shake is already over; Shake sets it to zero to
    /// begin one.
    /// </summary>
    float sincePop, sinceShake = MotionSeconds;
    bool byTouch;

    public StyleCard(BenchUi dock)
    {
        this.dock = dock;
        // The shake moves this body and not dock.Card, whose size Build sets. Build clears the
        // body's contents but keeps the body, so the parts made here can hold on to it.
        body = UiKit.Place(UiKit.NewRect("body", dock.Card), 0, 0, 1, 1);
        tiles = new StickerTiles(dock, body);
        Tabs = new PackTabs(dock, body);
        Slider = new ScaleSlider(dock, body);
    }

    public PackTabs Tabs { get; }
    public ScaleSlider Slider { get; }
    public bool Dragging => tiles.Dragging;

    /// <summary>The line that names the wished colour.</summary>
    public Rect? HintLine { get; private set; }

    public bool HasContent => opts?.PaintShown != null || opts?.StickersShown != null;

    StylePen Pen => dock.Pen;
    float Width => dock.DockW;

    /// <summary>
    /// Without callbacks the options are dropped too and the card folds up. cbs is never null, so
    /// the handlers need to check just the single callback.
    /// </summary>
    public void Show(StyleOptions? options, StyleCallbacks? callbacks)
    {
        (opts, cbs) = (callbacks != null ? options : null, callbacks ?? new StyleCallbacks());
        Build();
    }

    public void Shake() => sinceShake = 0;

    public void HoldSticker(string? id, Vector2 finger) => tiles.Hold(id, finger);

    /// <summary>
    /// Asking for the ghost has no effect unless a sticker is held.
    /// </summary>
    public void GhostVisible(bool on) => dock.Ghost.Node.Active = on && Dragging;

    /// <summary>From scratch, as after every change.</summary>
    public void Build()
    {
        StyleKit.Clear(body);
        // The hits belong to the nodes just cleared; kept, they would still take clicks beside the
        // new ones.
        dock.ForgetCardHits();
        (popping, HintLine, byTouch) = (null, null, Input.ByTouch);
        dock.Card.Node.Active = opts != null;
        GoalBanner.Build(dock, opts);
        if (opts == null)
        {
            // Forgetting both lets Done pop in again, and wait again before it takes clicks, when
            // the card next opens.
            doneShownOn = foot.Tab = null;
            dock.Card.Size = dock.Card.Size with { Y = 0 };
            return;
        }

        const float Top = 14;
        // The paper is made before the contents so that it lies beneath them, but it can be placed
        // only when their height is known.
        var paper = UiKit.NewRect("bg", body);
        float height = 20 + (opts.PaintShown is { } paint ? BuildPaint(paint, Top)
            : opts.StickersShown is { } st ? BuildSticker(st, Top) : Top);
        Pen.Sliced(UiKit.Place(paper, 0, 0, dock.CardW, height), "card", 0, 0, dock.CardW, height);
        if (dock.CardBeside)
            dock.CoverCard(height);
        dock.Card.Size = new Vector2(dock.CardW, height);
    }

    public void Tick(float dt)
    {
        // The hints are worded for the kind of input that Build noted in byTouch; when that no
        // longer suits, the card is built again.
        if (UiKit.Misworded(byTouch))
            Build();
        TickPop(dt);
        sinceShake = MathF.Min(sinceShake + dt, MotionSeconds);
        float keys = sinceShake / MotionSeconds * (ShakeKeys.Length - 1);
        // Four stretches join the five keys. At 0.13125 s keys is 1.5, so the body is on its way
        // from -5 to 5. At rest keys is 4, and the cap at 3 keeps key + 1 inside the array.
        int key = Math.Min((int)keys, ShakeKeys.Length - 2);
        body.Position = new Vector2(Maths.Lerp(ShakeKeys[key], ShakeKeys[key + 1], StyleKit.Ease(keys - key)), 0);
        tiles.Tick(dt);
    }

    /// <summary>
    /// The first case that fits wins. The wish comes before "Pick a colour": with nothing selected,
    /// ElementAtOrDefault(-1) gives null, which counts as not the asked colour. It also comes back
    /// after the right colour is picked, as long as isOff holds.
    /// </summary>
    static string HintOf(PaintOptions p) =>
        p is { want: >= 0, wantName: not "" } && (p.isOff || p.swatches.ElementAtOrDefault(p.selected) is not { isAsked: true }) ? Lang.T("Bench/They_Asked_For", "They asked for {[p0]} ★", p.wantName)
        : p.selected < 0 ? Lang.T("Bench/Pick_A_Colour", "Pick a colour")
        : p.face == "" ? Lang.T("Bench/Brush_It_On", "Brush it on")
        : p is { canDone: true, onePart: true } ? Lang.T("Bench/All_Painted", "All painted! Tap Done to let it dry")
        : p.canDone ? Lang.T("Bench/Paint_More_If_You_Like", "Paint more if you like, then tap Done")
        : Lang.T("Bench/Brush_It_All_Over_The", "Brush it all over the {[p0]}", p.face);

    void TickPop(float dt)
    {
        const float Peak = 0.7f;
        if (popping == null)
            return;
        sincePop += dt;
        float progress = sincePop / MotionSeconds;
        // The scale climbs from 0.6 to 1.08 at Peak, 0.245 s in, then sinks to 0.6 + 0.48 - 0.08 =
        // 1, so the final step to exactly 1 makes no jump.
        var (risen, settled) = (StyleKit.EaseOut(progress / Peak), StyleKit.EaseOut((progress - Peak) / (1 - Peak)));
        popping.Rect.Scale = new Vector2(progress >= 1 ? 1 : 0.6f + 0.48f * risen - 0.08f * settled);
        popping.Opacity = progress >= Peak ? 1 : risen;
        popping = progress >= 1 ? null : popping;
    }

    /// <returns>The y below its last row.</returns>
    float BuildPaint(PaintOptions p, float y)
    {
        if (p.face == "")
            PutTitle(y);
        y += p.face == "" ? 36 : 4;
        // In rows, what lies under a colour is hidden by the hand that points at it: so the words stand over them.
        y = dock.CardBeside ? PutSwatches(p, PutHeading(HintOf(p), y - 4)) + 4 : PutHint(HintOf(p), PutSwatches(p, y) + 2) + 6;

        // Without a face there is nothing to finish, so no Done stands there, though More still
        // may. Both share one row, which is why FootH is added once.
        bool hasDone = cbs.PaintDone != null && p.face != "";
        bool hasMore = cbs.BuyMore != null && Cosmetics.Paints.Any(static paint => Cosmetics.IsOpen(paint) && !Cosmetics.Owns(paint));
        if (hasDone)
            PutFoot("paintDone", p.canDone ? "done_paint" : p.started ? "done_off" : "skip_paint", p.canDone, y, hasMore, () => cbs.PaintDone?.Invoke());
        if (hasMore)
            PutMore(y);
        return y + (hasDone || hasMore ? FootH : 0);
    }

    float BuildSticker(StickerOptions st, float y)
    {
        // The slider changes its own pieces while it is dragged, so the card is not rebuilt here.
        Slider.Build(y, st.scale, TextInk, percent =>
        {
            // A window that changes its width builds the card again from these options.
            st.scale = percent;
            cbs.StickerScale?.Invoke(percent);
        });
        y += 29;
        if (st.packs.Count > 1)
            y += Tabs.Build(st, y, key => cbs.PickPack?.Invoke(key)) + 6;
        y = tiles.Build(st.Ids, y, () => cbs) + 6;

        // A count above zero is enough to turn the skip button into Done, even when canDone is
        // false.
        bool ready = st.count > 0 || st.canDone;
        PutFoot("stickerDone", ready ? "done_on" : "skip", ready, y, st.more, () => cbs.StickerDone?.Invoke());
        if (st.more)
            PutMore(y);
        return y + FootH;
    }

    void PutTitle(float y)
    {
        const float Css = 18;
        string title = Lang.T("Bench/Repaint", " Repaint");
        // The translated title may begin with a space, which is measured as part of the words, so
        // sign and words are centred as one line.
        var (sign, words) = (StylePen.GlyphWidth("🎨", Css), StyleKit.Width(title, Css));
        float x = Left + (Width - sign - words) / 2;
        Pen.Glyph(body, "🎨", Css, x, y + 16.5f - Css * StyleKit.GlyphH / 2);
        StyleKit.Txt(body, title, Css, TextInk, TextAnchor.MiddleLeft, x + sign, y + 1, words + 6, 31, stroke: true);
    }

    float PutSwatches(PaintOptions p, float top)
    {
        var (count, room) = (p.swatches.Count, Width - 24);
        // In rows, up to nine colours share one line, and Max guards the division when there are
        // none. From ten on, 34 is a pot of 30 and a gap of 4: a room of 300 gives (int)(304 / 34)
        // = 8, raised to 9 columns, and the pots shrink to 29.
        var (columns, largest) = dock.CardBeside ? (count <= 10 ? 5 : 7, 44f)
            : (Math.Max(1, count < 10 ? count : Math.Min(count, Math.Max(9, (int)((room + 4) / 34)))), 36);
        float size = MathF.Min(largest, MathF.Floor((room - 4 * (columns - 1)) / columns));
        var step = new Vector2(columns > 1 ? (room - size) / (columns - 1) : 0, size + 6);
        foreach (var (i, swatch) in p.swatches.Index())
        {
            var at = new Vector2(28, top) + step * new Vector2(i % columns, i / columns);
            var pot = PutSwatch(swatch, at, size, chosen: i == p.selected);
            if (swatch.isAsked)
                Pen.Piece(body, "star", at.X + size - 36, at.Y);
            var area = new Rect(at, new Vector2(size));
            dock.AddHit(
                new BenchUi.Hit { kind = "swatch", i = i, r = area, inCard = true, img = pot, Tapped = () => cbs.PickColor?.Invoke(i) });
        }
        // The count of rows is rounded up: twelve colours in nine columns give (12 + 8) / 9 = 2
        // rows.
        return top + (count + columns - 1) / columns * step.Y;
    }

    Picture PutSwatch(Swatch swatch, Vector2 at, float size, bool chosen)
    {
        // The ring is a piece of its own, or a paint that isn't built in would tint it too.
        if (chosen)
            Pen.Piece(body, "swatch_ring", at.X, at.Y, size);
        // A base paint has art of its own, found by its place in BasePaints; another colour tints
        // the plain pot.
        int builtIn = Array.FindIndex(Styling.BasePaints, paint => paint.css.Equals(swatch.css, StringComparison.OrdinalIgnoreCase));
        var pot = Pen.Piece(body, builtIn >= 0 ? $"swatch_{builtIn}" : "swatch_plain", at.X, at.Y, size);
        if (builtIn < 0)
            pot.Colour = StyleKit.Css(swatch.css);
        // The pot's picture can differ in size from the swatch, so finish and gleam are centred on
        // the picture's real width.
        float inset = (pot.Rect.Size.X - 0.92f * size) / 2;
        if (swatch.fx > 0)
            UiKit.Img("finish", pot, null, inset, inset, 0.92f * size, 0.92f * size).Texture =
                ShopArt.Ball(swatch.css, (ShopArt.Finish)swatch.fx, disc: true);
        else
            Pen.Piece(pot, "swatch_gleam", (pot.Rect.Size.X - size) / 2, (pot.Rect.Size.X - size) / 2, size);
        return pot;
    }

    /// <summary>The colours below stay where they are when one line gives way to two.</summary>
    float PutHeading(string hint, float y)
    {
        const float OneLine = 27, TwoLines = 40, Gap = 6;
        // One line of 27 starts 6.5 lower and ends at y + 33.5, two lines end at y + 40; Max
        // brings both to y + 40, and the colours begin at y + 46. Three lines would still push
        // them down.
        return MathF.Max(PutHint(hint, y + (TakesLines(hint) ? 0 : (TwoLines - OneLine) / 2)), y + TwoLines) + Gap;
    }

    /// <summary>On the narrow card, a long line without a star takes two.</summary>
    bool TakesLines(string hint)
    {
        const float LeastOfOneLine = 15;
        // A hint with a star stays on one line, because the star is a separate picture that
        // wrapped text could not carry along.
        return dock.CardBeside && !hint.Contains('★') && StyleKit.Width(hint, LeastOfOneLine) > Width - 8;
    }

    /// <summary>One centred line, in which a star is a picture, or the lines that it takes.</summary>
    float PutHint(string hint, float y)
    {
        // The picture fills its box, and a space alone is narrow. In Arabic the star comes first, and the gap after it.
        const float StarGap = 0.25f;
        string[] halves = hint.Split('★', 2);
        bool leads = halves[0].Trim() == "";
        if (TakesLines(hint))
            return PutLongHint(hint, y);
        float css = 18f;
        // Span reads css afresh, so each step of 0.5 is measured again. At 13 the shrinking stops,
        // even if the line is still too wide.
        while (css > 13 && Span() > Width - 8)
            css -= 0.5f;
        var (x, height) = (Left + (Width - Span()) / 2, 1.5f * css);
        HintLine = new Rect(x, y, Span(), height);
        foreach (var (i, half) in halves.Index())
        {
            // The star stands between the two halves, so it is put before the second one; a hint
            // without a star has one half and skips this.
            if (i > 0)
                x += PutStar();
            StyleKit.Txt(body, half, css, HintInk, TextAnchor.MiddleLeft, x, y, StyleKit.Width(half, css) + 6, height, stroke: true);
            x += StyleKit.Width(half, css);
        }
        return y + height;

        float Span() => halves.Sum(half => StyleKit.Width(half, css)) + (halves.Length - 1) * StarSpan();

        float StarSpan() => StarGap * css + StylePen.GlyphWidth("★", css);

        float PutStar()
        {
            float left = leads ? x : x + StarGap * css;
            Pen.Piece(body, "glyph_hintstar", left, y + (height - css * StyleKit.GlyphH) / 2, StylePen.GlyphWidth("★", css));
            return StarSpan();
        }
    }

    float PutLongHint(string hint, float y)
    {
        const float Css = 16, LineHeight = 20;
        var text = StyleKit.Txt(body, hint, Css, HintInk, TextAnchor.MiddleCentre, Left, y, Width, LineHeight, stroke: true);
        text.Wrap = true;
        TextKit.LineAdvance(text, LineHeight);
        // The text is first set at full width, then measured for the narrowest box that holds it.
        // The spare 1 is in both the line count and the final box; if they differed, the text
        // could wrap into more lines than the height allows.
        float width = TextKit.Snug(text, hint, Width), height = LineHeight * TextKit.Lines(text, hint, width + 1);
        var lines = new Rect(Left + (Width - width - 1) / 2, y, width + 1, height);
        UiKit.Place(text, lines.X, lines.Y, lines.Width, lines.Height);
        HintLine = lines;
        return y + height;
    }

    /// <param name="hasMore">More stands to its right, for which the narrow card has little room.</param>
    void PutFoot(string kind, string piece, bool ready, float y, bool hasMore, Action tapped)
    {
        const float GivesWay = 22;
        var area = new Rect(Left + (Width - FootW) / 2 - (hasMore && dock.CardBeside ? GivesWay : 0), y, FootW, FootH);
        // Opacity and scale go on this holder, so the button and its words pop in as one.
        var holder = UiKit.PlaceCentre(UiKit.NewRect(piece + " holder", body), area.Centre.X, area.Centre.Y, FootW, FootH);
        var button = Pen.Piece(holder, piece, 0, 0, FootW);
        Pen.Words(button, piece);
        dock.AddHit(new BenchUi.Hit { kind = kind, r = area, inCard = true, img = button, Tapped = Tapped });
        // A rebuild on the same tab keeps the old limit, even when the piece changes from skip to
        // done. Another kind of button starts a new wait.
        if (foot.Tab != kind)
            foot = (kind, Clock.Real + UiInput.SeenAfter);
        if (ready && doneShownOn != kind)
        {
            (popping, sincePop) = (holder.Node.Add(new OpacityGroup()), 0);
            // Sets the first look of the pop now, or the button would show at full size until the
            // next Tick.
            TickPop(0);
        }
        // When the tab is no longer ready this falls back to null, so becoming ready again brings
        // a new pop.
        doneShownOn = ready ? kind : null;

        void Tapped()
        {
            // The last frame's length is taken off, so a long frame does not use up the wait. If
            // the limit is 10.3 and a click arrives at 10.35 after a frame of 0.1, it counts as
            // 10.25 and is ignored.
            bool deaf = Clock.Real - Clock.UnscaledDelta < foot.DeafUntil;
            // Ignored clicks push the limit on too, so a quick series stays without effect until
            // there is a pause. The limit is set before tapped runs, because the callback may
            // rebuild the card and set a new one.
            foot.DeafUntil = Clock.Real + UiInput.SeenAfter;
            if (!deaf)
                tapped();
        }
    }

    void PutMore(float y)
    {
        float width = Pen.P("more")?.bw ?? 67.75f;
        // Right-aligned, and 7 down so that its height of 30 sits in the middle of the foot's 44.
        var area = new Rect(Left + Width - width, y + 7, width, MoreH);
        var button = Pen.Piece(body, "more", area.X, area.Y);
        Pen.Words(button, "more");
        dock.AddHit(new BenchUi.Hit { kind = "more", r = area, inCard = true, img = button, Tapped = () => cbs.BuyMore?.Invoke() });
    }
}
