namespace Velmora.Shop;

/// <summary>
/// The picture story that opens the game: five frames on two pages. Frames follow by themselves; a page waits for a tap. In a wide window
/// both pages lie side by side in an open book, and the pictures are painted wider to fill them.
/// </summary>
public sealed class IntroComic(Tweens tw)
{
    public const int Order = 70;
    public const float AutoNext = 2.2f;

    const float Gap = 8, Side = 12, LockSeconds = 0.35f, FadeSeconds = 0.45f;

    static readonly Colour Ink = Paper.TitleInk;

    /// <summary>The ratio is the picture's height over its width.</summary>
    public static readonly (string Picture, int Page, float Ratio, string Sound)[] Frames =
    [
        .. ComicArt.Frames.Zip(
            [(0, "whoosh"), (0, "tap"), (1, "thud"), (1, "lampSwitch"), (1, "bell")],
            ((string Picture, float Ratio) art, (int Page, string Sound) turn) => (art.Picture, turn.Page, art.Ratio, turn.Sound)),
    ];

    readonly CanvasRect[] pages = new CanvasRect[2];
    readonly List<Texture> painted = [];
    UiLayer? layer;
    CanvasRect book = null!;
    Label hint = null!;
    bool hintByTouch;
    (int Day, bool Rainy, bool Afternoon) facts;
    TweenTask? arriving;
    int shown = -1, shownIn;
    double cameByItself = double.NegativeInfinity;
    bool locked;
    float pageX, pageW, captionY;

    /// <summary>How much wider than painted for a column each page's pictures are; none in a column.</summary>
    float[]? stretch;

    public bool Up => layer != null;
    public Node? Root => layer?.root;

    /// <summary>Nothing behind it can be seen.</summary>
    public bool Covers => layer?.root.Get<OpacityGroup>()!.Opacity >= 1;

    /// <summary>A picture is on its way in.</summary>
    public bool Arriving => Up && arriving is { IsCompleted: false };

    /// <summary>The reader has come to the end, or skipped. The comic stays up until it is lifted or dropped.</summary>
    public TweenTask Finished { get; private set; } = TweenTask.Done();

    public static float PageH(int page, float w) =>
        MathF.Max(0, Frames.Where(frame => frame.Page == page).Sum(frame => frame.Ratio * w + Gap) - Gap);

    public void Show(int day, bool rainy, bool afternoon)
    {
        Drop();
        (facts, Finished, shown, locked) = ((day, rainy, afternoon), new TweenTask(), -1, false);
        layer = new UiLayer("Intro comic", Order);
        layer.root.Add<OpacityGroup>();
        UiKit.Veil("ground", layer, Colour.Hex(0x5E4838));
        book = StageFit.Card("book", layer, layer.W, layer.H, margin: 0);

        if (OpenBook.Fits(layer))
            LaySpread(layer);
        else
            LayColumn(layer);
        WriteHint();
        UiInput.Add(layer, layer.stage, Tapped, everywhere: true);
        Next();
    }

    public void Tick()
    {
        if (Up && UiKit.Misworded(hintByTouch))
            WriteHint();
    }

    /// <summary>
    /// While the game still loads, two impatient taps come at once: nobody has seen the frame that the first has brought. And who taps for
    /// the next picture just as it comes by itself wants that one, not the next page.
    /// </summary>
    void Tapped()
    {
        const int Seen = 4;
        const double Glance = 0.6;
        if (Clock.Frame - shownIn >= Seen && Clock.Real - cameByItself >= Glance)
            Next();
    }

    public void Next()
    {
        if (!Up || locked || Finished.IsCompleted)
            return;
        int index = shown + 1;
        if (index >= Frames.Length)
        {
            Finish();
            return;
        }
        (shown, locked, shownIn) = (index, true, Clock.Frame);
        After(LockSeconds, () => locked = false);
        if (stretch == null && index > 0 && Frames[index].Page != Frames[index - 1].Page)
            Turn(pages[Frames[index - 1].Page], pages[Frames[index].Page]);
        AddFrame(index);
        GameAudio.Play(Frames[index].Sound);

        if (index == Frames.Length - 1)
            After(0.25f, Caption);
        else if (Frames[index + 1].Page == Frames[index].Page)
            GoOnByItself();
    }

    /// <summary>By the real clock: the game still loads, and its own clock lags behind.</summary>
    void GoOnByItself()
    {
        var (from, until) = ((layer, shown), Clock.Real + AutoNext);
        tw.Run(AutoNext + LockSeconds, _ =>
        {
            if ((layer, shown) != from || locked || Clock.Real < until)
                return;
            cameByItself = Clock.Real;
            Next();
        });
    }

    public void Finish() => Finished.Resolve();

    /// <summary>For automatic players.</summary>
    public void Skip()
    {
        Finish();
        Drop();
    }

    public void Drop()
    {
        layer?.Destroy();
        layer = null;
        painted.ForEach(picture => picture.Destroy());
        painted.Clear();
    }

    public async TweenTask Lift()
    {
        if (layer is not { } lifted)
            return;
        var group = lifted.root.Get<OpacityGroup>()!;
        await tw.Run(FadeSeconds, k => group.Opacity = 1 - k, Ease.InOutCubic);
        if (layer == lifted)
            Drop();
    }

    /// <summary>Unless the reader is at another frame, or in another showing, by then.</summary>
    void After(float seconds, Action action)
    {
        var then = (layer, shown);
        tw.Wait(seconds).OnCompleted(() =>
        {
            if ((layer, shown) == then)
                action();
        });
    }

    void WriteHint()
    {
        hintByTouch = Input.ByTouch;
        UiKit.Fitted(hint, Lang.T("Comic/Tap_To_Continue", "Tap to continue"));
    }

    void SkipTapped()
    {
        GameAudio.Play("tap");
        Finish();
    }

    void LayColumn(UiLayer layer)
    {
        stretch = null;
        layer.stage.Node.Add<RectClip>();
        float safeTop = UiKit.World?.safeTop ?? 0, hintY = layer.H - (UiKit.World?.safeBottom ?? 0) - 34;
        captionY = hintY - 74;
        LayPages(top: safeTop + 56, bottom: hintY - 10);
        SkipButton(layer, layer.W - 104, safeTop + 14, Colour.White.WithAlpha(0.16f), Colour.White);
        hint = UiKit.Txt("hint", book, 18, Colour.White.WithAlpha(0.6f), TextAnchor.MiddleCentre, Side, hintY, layer.W - 2 * Side, 26);
    }

    /// <summary>The words stand at the foot of the pages, the pictures fill the rest.</summary>
    void LaySpread(UiLayer layer)
    {
        const float Rim = 14, Outer = 22, Inner = 26, Top = 18, Foot = 74;
        float safeTop = UiKit.World?.safeTop ?? 0, safeBottom = UiKit.World?.safeBottom ?? 0;
        var cover = UiKit.Place(
            UiKit.NewRect("cover", book), Rim, safeTop + Rim, layer.W - 2 * Rim, layer.H - safeTop - safeBottom - 2 * Rim - 10);
        var (left, right) = OpenBook.Lay(cover);
        pageW = left.Size.X - Outer - Inner;
        float h = left.Size.Y - Top - Foot;
        pages[0] = UiKit.Place(UiKit.NewRect("page 1", left), Outer, Top, pageW, h);
        pages[1] = UiKit.Place(UiKit.NewRect("page 2", right), Inner, Top, pageW, h);
        stretch = [.. pages.Select((_, page) => MathF.Max(1, pageW * (PageH(page, 1) - PageH(page, 0)) / (h - PageH(page, 0))))];

        captionY = Top + h + 4;
        float middle = Top + h + Foot / 2;
        SkipButton(layer, right.Size.X - Outer - 86, middle - 15, Ink.WithAlpha(0.12f), Ink, right);
        hint = UiKit.Txt("hint", left, 18, Ink.WithAlpha(0.75f), TextAnchor.MiddleCentre, Outer, middle - 13, pageW, 26);
    }

    void SkipButton(UiLayer layer, float x, float y, Colour ground, Colour ink, CanvasRect? page = null)
    {
        var skip = UiKit.Rect("skip", page ?? book, ground, x, y, 86, 30, UiKit.Round(15));
        UiKit.Fitted(UiKit.Txt("t", skip, 14, ink, TextAnchor.MiddleCentre, 6, -1, 74, 30, false), Lang.T("Comic/Skip", "Skip ›"));
        Sinking.Add(layer, skip, margin: 0, SkipTapped, sub: 1);
    }

    /// <summary>As wide as lets the first page end above the hint and the second above the caption.</summary>
    void LayPages(float top, float bottom)
    {
        float Widest(int page, float end) => (end - top - PageH(page, 0)) / (PageH(page, 1) - PageH(page, 0));

        pageW = MathF.Min(book.Size.X - 2 * Side, MathF.Min(Widest(0, bottom), Widest(1, captionY - 10)));
        pageX = (book.Size.X - pageW) / 2;
        pages[0] = UiKit.Place(UiKit.NewRect("page 1", book), pageX, (top + bottom - PageH(0, pageW)) / 2, pageW, PageH(0, pageW));
        pages[1] = UiKit.Place(UiKit.NewRect("page 2", book), pageX, top, pageW, PageH(1, pageW));
        pages[1].Node.Active = false;
    }

    void Turn(CanvasRect old, CanvasRect next)
    {
        next.Node.Active = true;
        float way = pageX + pageW + 40;
        tw.Run(0.4f, k => old.Position = old.Position with { X = pageX - way * k }, Ease.InOutCubic)
            .OnCompleted(() => old.Node.IfAlive()?.Active = false);
    }

    void AddFrame(int index)
    {
        var (path, page, ratio, _) = Frames[index];
        float heights = pageW / (stretch?[page] ?? 1), h = ratio * heights;
        float y = Frames.Take(index).Where(frame => frame.Page == page).Sum(frame => frame.Ratio * heights + Gap);
        var picture = UiKit.Img($"frame {index + 1}", pages[page], null, 0, 0, 0, 0);
        picture.Texture = stretch == null ? Resources.Load<Texture>(path) : Stretched(index, stretch[page]);
        picture.Enabled = picture.Texture != null;
        var frame = UiKit.PlaceCentre(picture, pageW / 2, y + h / 2, pageW, h);
        var group = frame.Node.Add(new OpacityGroup { Opacity = 0 });
        float from = index % 2 == 1 ? 26 : -26, middle = pageW / 2;
        arriving = tw.Run(FadeSeconds, k =>
        {
            (group.Opacity, frame.Scale) = (k, new Vector2(0.96f + 0.04f * k));
            frame.Position = frame.Position with { X = middle + (1 - k) * from };
        });
    }

    /// <summary>Each is painted for this window and this showing.</summary>
    Texture Stretched(int index, float stretch)
    {
        var picture = ComicArt.Wide(index, stretch, pageW / stretch / ComicArt.Width * (UiKit.World?.pxPerStage ?? 1));
        painted.Add(picture);
        return picture;
    }

    void Caption()
    {
        CanvasRect caption;
        var words = DayWords.Of(facts.Day, facts.Rainy, facts.Afternoon);
        if (stretch == null)
        {
            float width = book.Size.X - pageX - Side;
            caption = UiKit.Place(UiKit.NewRect("caption", book), pageX + 4, captionY, width, 64);
            words.Put(caption, new Rect(0, 0, width, 38), new Rect(0, 46, 20, 20), new Rect(26, 44, width - 26, 24));
        }
        else
        {
            float width = pageW - 100;
            caption = UiKit.Place(UiKit.NewRect("caption", pages[1].Parent!), pages[1].Position.X + 4, captionY, width, 60);
            words.Put(caption, new Rect(0, -1, width, 34), new Rect(0, 40, 18, 18), new Rect(24, 38, width - 24, 22), Ink);
        }
        var group = caption.Node.Add(new OpacityGroup { Opacity = 0 });
        tw.Run(0.4f, k => group.Opacity = k);
    }
}
