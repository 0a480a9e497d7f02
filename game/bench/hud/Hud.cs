namespace Velmora.Bench;

/// <summary>What lies over the bench during a job: the ticket, the cash, the headline, the badges, and the marks at the finger.</summary>
public sealed class Hud
{
    public enum Check { Todo, On, Done }

    public const int Order = 10;

    const int ShadeOrder = 18;
    const int CleanStep = 1;

    static readonly string[] TopPieces = ["ticket", "album", "shop", "lcd", "cash"], Buttons = ["ticket", "shop"];

    public readonly UiLayer layer;
    public readonly Ticket ticket;
    public readonly CashCounter cash;
    public readonly TaskBadges badges;
    public readonly HeadlinePill headline;

    /// <summary>The job has begun: from now on a finished step chimes.</summary>
    public bool stepReady;
    public bool BadgeBlink;

    /// <summary>Hears the number of each step as it is finished.</summary>
    public Action<int>? onStepDone;

    readonly BenchWorld world;
    readonly HudTiles tiles;
    readonly FingerMarks marks;
    readonly Canvas bannerShade;
    readonly CanvasRect band;
    bool styleHidden;

    public Hud(BenchWorld world, BenchAssets assets, Node? parent)
    {
        this.world = world;
        layer = new UiLayer("HUD", Order, parent);
        bannerShade = Canvas.Create("Banner shade", ShadeOrder, parent);
        band = UiKit.Rect("band", bannerShade, Colour.Black, 0, 0, 0, 0).Rect;
        (band.AnchorMin, band.AnchorMax, band.Pivot) = (Vector2.Zero, Vector2.UnitX, new Vector2(0.5f, 0));
        bannerShade.Node.Active = false;
        var layout = HudLayout.Read(assets.bench, world.pcStage);
        BootMarks.Mark("hud: canvases, layout json");

        ticket = new Ticket(layer, layout, world.pcStage);
        tiles = new HudTiles(layer, layout.Lcd);
        cash = new CashCounter(layer, layout);
        headline = new HeadlinePill(layer, world, ticket, tiles);
        marks = new FingerMarks(layer);
        BootMarks.Mark("hud: built");

        badges = new TaskBadges(layer, world, assets.badges);
        BootMarks.Mark("hud: badge art");
        Layout();
    }

    public bool HeadlineShown => headline.Shown;
    public bool TutLineOn => headline.Lesson != null && headline.Shown;

    /// <summary>The gear's tap area.</summary>
    public CanvasRect SettingsHit => ticket.SettingsHit;

    public CanvasRect AlbumTab => ticket.AlbumTab;

    /// <summary>The album's tab shows only once a panel answers it, and says so here.</summary>
    public bool AlbumOffered
    {
        get => AlbumTab.Node.Active;
        set => AlbumTab.Node.Active = value;
    }

    /// <summary>Likewise the shop's tile.</summary>
    public bool ShopOffered
    {
        get => tiles.ShopOffered;
        set => tiles.ShopOffered = value;
    }

    public bool TicketShown => layer.canvas.Enabled && ticket.Shown;

    /// <summary>The stage y of the tilted ticket's lowest corner.</summary>
    public float TicketBottom => ticket.Root.Alive ? ticket.Bottom : world.topInset + 140;

    /// <summary>The first row of the stage that is free between two columns. On a wide stage the HUD takes only the corners, and the headline.</summary>
    public float FreeFrom(float left, float right)
    {
        const float Air = 8;
        bool between = world.Wide && left > tiles.Right + Air && right < ticket.Left - Air;
        if (!between)
            return world.topInset;
        bool underLine = left < world.w / 2 + HeadlinePill.Reach && right > world.w / 2 - HeadlinePill.Reach;
        return world.safeTop + (underLine ? HeadlinePill.Bottom : Air);
    }

    public (float gear, float sparkle, float dot) MarkTops => ticket.MarkTops;

    /// <summary>The room that a badge takes, in stage units.</summary>
    public static float TaskBadgeSize(string icon) => icon switch { "sponge" => 74, "brush" => 71, _ => 72 };

    public static string CashWords(int n) => FormattableString.Invariant($"${n:#,0}");

    /// <summary>"ticket", "lcd", "cash", "shop" or "album".</summary>
    public CanvasRect? Piece(string name) => layer.stage.Node.Find(name)?.Get<CanvasRect>();

    public void Layout()
    {
        UiKit.LayoutAll();
        ticket.Layout(world.safeTop);
        cash.Layout(world.safeTop);
        tiles.Layout(ticket.Left, world.safeTop);
    }

    public void Tick(float dt)
    {
        Layout();
        badges.Tick(dt);
        tiles.Tick(dt);
        headline.Tick(dt);
        ticket.Tick(dt);
        cash.Tick(dt);
    }

    public void SetJob(string name)
    {
        stepReady = false;
        ticket.Begin(name);
        badges.Clear();
        Ring(0, 0, null);
        PryBar(0, 0, null, 0);
    }

    public void SetName(string name) => ticket.SetName(name);

    public (float width, float box, float size, bool over, bool stillOver) MeasureName(string name) => ticket.MeasureName(name);

    public void SetCheck(int step, Check state, int done, int total, bool hidden)
    {
        bool finished = state == Check.Done && ticket.StateOf(step) != Check.Done && !hidden;
        ticket.SetCheck(step, (state, done, total, hidden));
        if (!finished || !stepReady)
            return;
        if (step != CleanStep)
            GameAudio.Play("phase");
        else if (!GameAudio.PlayedWithin("sparkle", 1))
            GameAudio.PlayCollection("sparkle");
        onStepDone?.Invoke(step);
    }

    /// <summary>While a wish for paint or stickers is open, the step line leaves room for its mark.</summary>
    public void SetWant(bool open, bool sticker, Colour? paint) => ticket.SetWant(paint);

    public void SettingsPress(bool on) => ticket.PressGear(on);

    public void PopButton(string name) => tiles.Pop(name);

    public void SetCash(int amount) => cash.Set(amount);

    public void CountCash(int amount) => cash.CountTo(amount);

    /// <param name="holds">It goes at once when this answers false.</param>
    public void Headline(string? text, float seconds, Func<bool>? holds = null) => headline.Show(text, seconds, lesson: false, holds);

    /// <summary>The player has gone on to something else, and what was said before goes.</summary>
    public void MoveOn() => headline.MoveOn();

    /// <summary>Whoever has just done something is answered at once, whatever is being announced.</summary>
    public void Answer(string text, float seconds) => headline.Answer(text, seconds);

    /// <summary>A headline that no other and no lesson's line may replace.</summary>
    public void Announce(string? text, float seconds) => headline.Announce(text, seconds);

    /// <summary>A lesson's line, with its gestures coloured. It always stands at the top.</summary>
    public void TutLine(string text, float seconds, float top) => headline.Show(text, seconds, lesson: true);

    public void TutLineAt(float top) { }

    /// <summary>Keeps this line up for at least so much longer; false when it isn't up.</summary>
    public bool TutLineKeep(string text, float seconds)
    {
        bool up = TutLineOn && headline.Lesson == text;
        if (up)
            headline.Keep(seconds);
        return up;
    }

    /// <summary>Takes this line off, or without a text whichever is up.</summary>
    public void TutLineOff(string? text)
    {
        if (TutLineOn && (text == null || text == headline.Lesson))
            headline.Hide();
    }

    /// <summary>The ring of a press-and-hold, filled to k; no k hides it.</summary>
    public void Ring(float x, float y, float? k) => marks.Ring(x, y, k);

    /// <summary>The bar beside a prying screwdriver, filled to k; no k hides it.</summary>
    public void PryBar(float x, float y, float? k, float rock) => marks.PryBar(x, y, k, rock);

    /// <summary>Badges that aren't drawn between this and <see cref="EndBadges"/> are hidden.</summary>
    public void BeginBadges() => badges.Begin();

    public void Badge(string key, float x, float y, string icon, string? kind, Vector2? anchor, List<string>? more) =>
        badges.Draw(key, new Vector2(x, y), icon, kind, anchor, more);

    public void EndBadges() => badges.End();

    /// <summary>The black band behind a banner at the bottom of the screen.</summary>
    public void BannerShade(bool on)
    {
        float pixels = on && !world.pcStage ? world.safeBottom * world.pxPerStage : 0;
        bannerShade.Node.Active = pixels > 0;
        if (pixels > 0)
            band.Size = new Vector2(0, pixels);
    }

    /// <summary>What the pieces at the top cover of the screen, shadows and all, in pixels.</summary>
    public IEnumerable<Rect> Corners => TopPieces.Select(Piece).OfType<CanvasRect>().Where(piece => piece.Node.ActiveInScene || !layer.canvas.Enabled)
        .Select(piece => piece.ScreenBox.Grown(12 * world.pxPerStage));

    /// <summary>Clears the top of the stage while the player styles the device.</summary>
    public void StyleHide(bool on)
    {
        if (on == styleHidden)
            return;
        styleHidden = on;
        Dissolve.Within([.. Corners]);
        foreach (string name in TopPieces)
            Piece(name)?.Node.GetOrAdd<OpacityGroup>().Opacity = on ? 0 : 1;
    }

    /// <summary>While nothing there can be pressed, only the cash stays.</summary>
    public void HideButtons(bool on)
    {
        foreach (string name in styleHidden ? [] : Buttons)
            Piece(name)?.Node.GetOrAdd<OpacityGroup>().Opacity = on ? 0 : 1;
    }
}
