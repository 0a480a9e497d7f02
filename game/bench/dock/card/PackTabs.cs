/*
 * Lays out one tab for each sticker pack and handles drags and taps on the row. Build computes
 * scale, inset and scroll range, draws the tabs and registers a single hit area for the whole row,
 * so LetGo has to work out from the finger's position which tab or chevron was meant. All
 * scrolling goes through ScrollTo, which keeps the offset in range and the chevrons in step with
 * it.
 */
namespace Velmora.Bench;

/// <summary>The style card's row of sticker packs. It scrolls when they don't all fit.</summary>
sealed class PackTabs(BenchUi dock, CanvasRect card)
{
    const float FullW = 60, FullH = 47, FullStep = 68, Fade = 14, Slop = 6, ChevronReach = 24;

    static readonly Colour ChevronInk = Colour.Hex(0xB77400), ChosenTile = Colour.Hex(0x5C9BE3), OtherTile = Colour.Hex(0xF3E6C9);
    static readonly string[] PackGlyphs = ["chat", "sodas", "pastel90", "neon90", "retro", "seacats", "tapes"];

    List<StickerPackOption> packs = [];
    CanvasRect row = null!;
    Node? chevL, chevR;
    /// <summary>
    /// The inset is the space before the first tab, and scroll runs from 0 to mostScroll. The last
    /// three belong to the current press: where it began, the scroll at that time and the farthest
    /// it has moved sideways.
    /// </summary>
    float scale, inset, scroll, mostScroll, downX, downScroll, strayed;

    float TabW => FullW * scale;
    float TabH => FullH * scale;
    float TabStep => FullStep * scale;
    /// <summary>
    /// Finger positions include the card's own offset, while tabs are counted from the row's left
    /// edge; this converts between them.
    /// </summary>
    float RowLeft => dock.CardX + StyleCard.Left;

    /// <returns>Its height.</returns>
    public float Build(StickerOptions st, float y, Action<string> picked)
    {
        var (width, left) = (dock.DockW, StyleCard.Left);
        packs = st.packs;
        // Fits the tabs to the width within limits. For 13 packs in a width of 600, 596 / 876 =
        // 0.68 is raised to 0.72; the row is then 630.7 long and can scroll by 630.7 + 28 - 600 =
        // 58.7.
        scale = Math.Clamp((width - 4) / (FullStep * (packs.Count - 1) + FullW), 0.72f, 0.85f);
        float length = TabStep * (packs.Count - 1) + TabW;
        bool overflows = length > width;
        (inset, mostScroll) = overflows ? (Fade, length + 2 * Fade - width) : ((width - length) / 2, 0);

        var window = UiKit.Place(UiKit.NewRect("chips", card), left, y - 6, width, TabH + 12);
        window.Node.Add(new RectClip { Softness = new Vector2(overflows ? Fade : 0, 0) });
        row = UiKit.Place(UiKit.NewRect("row", window), 0, 6, length + inset + Fade, TabH);
        foreach (var (i, pack) in packs.Index())
            PutTab(pack, inset + i * TabStep, chosen: pack.key == st.pack);
        chevL = overflows ? Chevron(right: false, left + 11, y + TabH / 2) : null;
        chevR = overflows ? Chevron(right: true, left + width - 11, y + TabH / 2) : null;
        // Comes after the chevrons are made, since ScrollTo switches them on or off. It also
        // brings a scroll kept from an earlier build into the new range.
        ShowTab(packs.FindIndex(pack => pack.key == st.pack));
        dock.AddHit(new BenchUi.Hit
        {
            kind = "chips",
            r = new Rect(left, y - 2, width, TabH + 4),
            inCard = true,
            Grabbed = finger => (downX, downScroll, strayed) = (finger.X, scroll, 0),
            Dragged = Drag,
            Released = finger => LetGo(finger.X, picked),
        });
        return TabH;
    }

    /// <summary>The tab is scrolled into view first.</summary>
    public Vector2? CentreOf(string key)
    {
        int i = packs.FindIndex(pack => pack.key == key);
        // The hit area gives only the height; the X is worked out from the tab's index after
        // scrolling.
        if (i < 0 || dock.Centre(hit => hit.kind == "chips") is not { } middle)
            return null;
        ShowTab(i);
        return middle with { X = RowLeft + inset + TabStep * i - scroll + TabW / 2 };
    }

    void PutTab(StickerPackOption pack, float x, bool chosen)
    {
        var faded = Colour.White.WithAlpha(chosen ? 1 : 0.85f);
        // Art is looked up by the pack's key first, then by its icon's glyph. Both the plain and
        // the chosen picture must exist, otherwise the tab becomes a tile with the pack's first
        // sticker.
        string?[] names = new[] { pack.key, PackGlyphs.FirstOrDefault(glyph => glyph == StyleKit.GlyphName(pack.icon)) };
        if (names.FirstOrDefault(name => dock.Pen.P($"pack_{name}") != null && dock.Pen.P($"pack_{name}_on") != null) is { } art)
        {
            dock.Pen.Piece(row, $"pack_{art}{(chosen ? "_on" : "")}", x, 0, TabW).Colour = faded;
            return;
        }
        var tile = UiKit.Rect("tile " + pack.key, row, (chosen ? ChosenTile : OtherTile) * faded, x, 0, TabW, TabH, UiKit.Round(12));
        if (StickerArt.Icon(pack.ids.FirstOrDefault()) is { } first)
            UiKit.Img("thumb", tile, first, (TabW - TabH + 8) / 2, 4, TabH - 8, TabH - 8).Colour = faded;
    }

    Node Chevron(bool right, float x, float y)
    {
        var plate = UiKit.Rect(
            right ? "more_r" : "more_l", card, CardArt.PillInk.WithAlpha(0.95f), x - 10, y - 15, 20, 30, UiKit.Round(10));
        // Two short bars, one above the middle and one below, tilt in opposite ways to form the
        // arrow; the direction swaps the tilts.
        foreach (int side in (int[])[-1, 1])
        {
            var bar = UiKit.Rect("bar", plate, ChevronInk, 0, 0, 0, 0, UiKit.Round(1.7f));
            UiKit.PlaceCentre(bar, 10, 15 + 3.4f * side, 10, 3.4f).Rotation = (right ? 45 : -45) * side;
        }
        return plate.Node;
    }

    void ShowTab(int i)
    {
        const float Margin = 22;
        float x = inset + i * TabStep;
        // Moves no farther than needed to show the tab with 22 to spare on either side. An index
        // of -1 keeps the scroll. In the example of 13 packs the last tab asks for 66.7, and
        // ScrollTo stops it at 58.7.
        ScrollTo(i < 0 ? scroll : Maths.Clamp(scroll, x + TabW + Margin - dock.DockW, x - Margin));
    }

    void ScrollTo(float offset)
    {
        scroll = Math.Clamp(offset, 0, mostScroll);
        row.Position = row.Position with { X = -scroll };
        chevL?.Active = scroll > 0.5f;
        chevR?.Active = scroll < mostScroll - 0.5f;
    }

    void Drag(Vector2 finger)
    {
        // Keeps the farthest distance, so a drag that returns to its start still doesn't count as
        // a tap.
        strayed = MathF.Max(strayed, MathF.Abs(finger.X - downX));
        if (strayed > Slop)
            ScrollTo(downScroll - (finger.X - downX));
    }

    void LetGo(float fingerX, Action<string> picked)
    {
        if (strayed > Input.ClickSlop(Slop) || fingerX <= BenchUi.Nowhere)
            return;
        // Undoes any small scroll during the tap, because the tab is looked up from where the
        // finger went down.
        ScrollTo(downScroll);
        float x = downX - RowLeft;
        // Each tab also owns half the gap on either side. At scale 0.72, unscrolled with an inset
        // of 14, x = 61 gives 49.88 / 48.96, so tab 1, though its picture starts at 62.96. Floor
        // gives -1 left of the first tab, where a plain cast could give 0.
        int i = (int)MathF.Floor((x + scroll - inset + (TabStep - TabW) / 2) / TabStep);
        // A visible chevron is tested before the tabs because it lies over them.
        if (chevR is { Active: true } && x > dock.DockW - ChevronReach)
            ScrollTo(scroll + 2 * TabStep);
        else if (chevL is { Active: true } && x < ChevronReach)
            ScrollTo(scroll - 2 * TabStep);
        else if (packs.ElementAtOrDefault(i) is { } pack)
            picked(pack.key);
    }
}
