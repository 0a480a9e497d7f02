/*
 * Opens and closes the photo album and keeps it fitted to the window. Open makes an AlbumPage from
 * the stored photos and builds a layer over the game; a layer that isn't null is what counts as
 * open. Tick is needed while the album is closed too, since it also drives the photo's flight and
 * the HUD's tabs. When the room on the screen changes, Tick rebuilds the layer around the same
 * page, so the pictures already read, the place and the viewed photo carry over. Close gives up
 * both the layer and the pictures.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// The photo album: the book, opened and closed. It owns the HUD's taps, the page with the photos, the viewer and the photo's flight.
/// </summary>
public sealed class AlbumPanel
{
    public const int Order = 50;

    const float CollectionW = 124;

    readonly BenchGame game;
    readonly ShopPanel shop;
    readonly AlbumTabs tabs;
    readonly PhotoFlight flight;
    UiLayer? layer;
    AlbumPage? page;
    AlbumViewer? viewer;
    Picture veil = null!;
    CanvasRect book = null!;
    /// <summary>
    /// The book's position as laid, kept because the opening animation is given it anew on each
    /// tick.
    /// </summary>
    Vector2 bookAt;
    /// <summary>
    /// The room that the present layout was made for; Tick compares it with the layer's to notice a
    /// change.
    /// </summary>
    Vector4 room;
    /// <summary>
    /// Time since Open. A rebuild leaves it alone, so the opening doesn't play again.
    /// </summary>
    float openT;

    public AlbumPanel(BenchGame game, ShopPanel shop) =>
        (this.game, this.shop, tabs, flight) = (game, shop, new AlbumTabs(game, shop, this), new PhotoFlight(game));

    /// <summary>Asked to play a photo's job again.</summary>
    public Action<int>? onReplay;

    public bool IsOpen => layer != null;
    public int Count => page?.Photos.Count ?? 0;
    /// <summary>
    /// Count is 0 for a closed album too, hence the test for an open one.
    /// </summary>
    public bool NoPhotos => IsOpen && Count == 0;
    public bool Viewing => viewer != null;

    public bool TabsShown => tabs.Layer.Shown;
    public bool TabsLive => tabs.Live;
    public CanvasRect TabPiece => game.Hud.AlbumTab;
    public bool TabLive => TabsShown && TabPiece.Node.ActiveInScene;
    public bool BackShown => tabs.Back.Node.Active;

    /// <summary>The number of the job that the way back leads to; 0 outside a replay.</summary>
    public int BackTo { get; private set; }

    public Vector2? TabCentre => CentreOf(tabs.Layer, TabPiece);
    public Vector2? CashCentre => CentreOf(tabs.Layer, game.Hud.Piece("lcd"));
    public Vector2? ShopButtonCentre => CentreOf(tabs.Layer, Child(game.Hud.Piece("shop"), "shop tab"));
    public Vector2? BackCentre => CentreOf(tabs.Layer, Child(tabs.Back, "hit"));
    public Vector2? AgainCentre => CentreOf(layer, Child(viewer?.Root, "again/hit"));
    public Vector2? ViewBackCentre => CentreOf(layer, Child(viewer?.Root, "back/hit"));

    /// <summary>The device's name as on its ticket, else the one that was stored.</summary>
    public static string NameOf(Photo p) => JobInfo.All.Find(job => job.key == p.key)?.TicketName is { Length: > 0 } name ? name : p.name ?? "";

    public static bool CanReplay(Photo p) => GameLevels.Playable(JobOf(p));

    /// <summary>Between the win and the pay a replay would lose the pay.</summary>
    public bool OffersReplay(Photo p) => CanReplay(p) && !game.Flow.PayDue;

    public Vector2? PhotoCentre(int i) => CentreOf(layer, page?.PrintAt(i));

    /// <summary>That job's photo on the open page, else the last one.</summary>
    public CanvasRect? PhotoPiece(int job, bool reveal) => page?.PrintOf(job, reveal);

    public Texture? Pic(int i) => page?.Pic(i);

    /// <param name="back">The number of the player's own job while a replay runs.</param>
    public void Replaying(int? back, Action? onBack)
    {
        BackTo = back ?? 0;
        tabs.OfferBack(back == null ? null : onBack);
    }

    /// <summary>Takes the photo of a finished job, files it, and shows that.</summary>
    public void Snap(Level? lv, int job, string? key, string? name, string customer)
    {
        long now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        flight.Snap(lv, new Photo { job = job, key = key, name = name, customer = customer, date = now });
    }

    public void FinishFly() => flight.Finish();

    public void Open()
    {
        if (IsOpen)
            return;
        GameAudio.PanelOpen();
        Save.Data.albumNew = false;
        Save.Write();
        (page, openT) = (new AlbumPage(AlbumStore.All()), 0);
        Build(page, scroll: 0);
        UiInput.Settle(layer!);
        // A pass with no time gone puts the veil and the book at the start of the opening before
        // the first Tick.
        TickBook(0);
    }

    public void Close()
    {
        if (layer == null)
            return;
        GameAudio.PanelClose();
        Dissolve.Begin();
        layer.Destroy();
        // The page holds the textures itself, so it must drop them before the reference to it is
        // cleared.
        page?.DropPictures();
        (layer, page, viewer) = (null, null, null);
    }

    /// <summary>Shows that photo large.</summary>
    public void View(int i)
    {
        // The bounds also catch the -1 that Rebuild passes when no photo was being viewed.
        if (layer == null || i < 0 || i >= Count)
            return;
        // Read before Unview clears the viewer, or a step from one photo to the next would pass
        // for a first opening and settle the input again.
        bool swapping = Viewing;
        Unview();
        page!.OpenAt(i);
        viewer = new AlbumViewer(this, layer, page.Photos[i], i, swapping);
        if (!swapping)
            UiInput.Settle(layer);
    }

    /// <summary>As the player leaves it.</summary>
    internal void LeavePhoto()
    {
        Unview();
        UiInput.Closed();
    }

    public void Unview()
    {
        viewer?.Remove();
        viewer = null;
    }

    public void Replay(int i)
    {
        // A photo whose key no job has ends here, with the album still open. The index is worked
        // out before Close clears the page, and it counts in JobInfo.All.
        if (page?.Photos.ElementAtOrDefault(i) is not { } photo || JobOf(photo) is not (>= 0 and var index))
            return;
        Close();
        onReplay?.Invoke(index);
    }

    public void Tick(float dt)
    {
        flight.Tick();
        tabs.Tick(dt);
        if (layer == null)
            return;
        // Comes before TickBook, which works on the very pieces that a rebuild replaces.
        if (PanelKit.Room(layer) != room)
            Rebuild();
        TickBook(dt);
    }

    /// <summary>
    /// Goes by the device's key and not by the photo's own job number; -1 when no job has that key.
    /// </summary>
    static int JobOf(Photo p) => JobInfo.All.FindIndex(job => job.key == p.key);

    void TickBook(float dt)
    {
        openT += dt;
        Fade(veil, VeilAlpha(openT));
        MetaKit.Pop(book, bookAt, book.Node.GetOrAdd<OpacityGroup>(), openT, 0.32f, 18, 0.92f);
        page!.Tick(locked: Viewing);
        // False on Open's own pass and on the first tick after it, when openT equals dt, so
        // reading pictures from the disk starts with the second tick.
        if (openT > dt)
            page.LoadNearest();
        viewer?.Tick(dt);
    }

    void Rebuild()
    {
        int viewed = viewer?.Index ?? -1;
        layer!.Destroy();
        // Dropped without Remove, since the layer it was built on is gone. With no viewer left,
        // View makes a new one that isn't taken for a swap.
        viewer = null;
        // Scroll is 0 while the book lies open at two pages; the page then works out its place
        // from the spread.
        Build(page!, page!.Scroll);
        View(viewed);
    }

    void Build(AlbumPage photos, float scroll)
    {
        layer = new UiLayer("Album", Order, game.Node);
        room = PanelKit.Room(layer);
        veil = Veil(layer, Dark, Close);
        if (OpenBook.Fits(layer))
            BuildSpread(layer, photos);
        else
            BuildPage(layer, photos, scroll);
    }

    void BuildPage(UiLayer layer, AlbumPage photos, float scroll)
    {
        // At most 560 by 780. A layer 400 wide gives a book of 380, with 10 free on either side.
        float w = layer.W, bw = MathF.Min(w - 20, 560), bh = MathF.Min(layer.H - 14 - SafeTop - SafeBottom - 90, 780);
        // Centred in height, except that the top stays at least 14 below the safe area's edge.
        LayBook(layer, MathF.Max(SafeTop + 14, (layer.H - bh) / 2) + bh / 2, bw, bh);
        UiInput.Add(layer, book, null, sub: 1);
        Plate("frame", book, "Album/book", -10, -14, bw + 20, bh + 38);
        ShopPictures.Tiled("fibre", book, "Shop/fibre", 14, 14, bw - 28, bh - 28);

        var paper = Box("page", book, 10, 10, bw - 20, bh - 20);
        // The collection button's width is left free on both sides, so the title stays in the
        // middle of the page.
        Title(paper, new Rect(CollectionW, 12, paper.Size.X - 2 * CollectionW, 45));
        photos.Build(layer, paper, View, scroll);

        // The second bound keeps the button's x at least 70 short of the layer's right edge. With
        // w 400 and bw 380 it gives 320 instead of 340, and the book's own offset of 10 makes that
        // 330 on the layer.
        CloseButton(layer, book, MathF.Min(bw - 40, w - 70 - (w - bw) / 2), -22, Close);
        CollectionButton(layer, paper, 0);
    }

    /// <summary>An open book, as high as the stage allows.</summary>
    void BuildSpread(UiLayer layer, AlbumPage photos)
    {
        const float Above = 32, Below = 26, WidestLeaf = 0.82f;
        // Neither leaf gets wider than 0.82 of the height: a height of 600 allows a book of 984,
        // even if the layer has more room.
        float bh = layer.H - SafeTop - SafeBottom - Above - Below, bw = MathF.Min(layer.W - 44, 2 * WidestLeaf * bh);
        LayBook(layer, SafeTop + Above + bh / 2, bw, bh);
        photos.BuildSpread(layer, book, View);
        Title(book, new Rect(10 + 30, 22, bw / 2 - 10 - 60, 45));
        CloseButton(layer, book, bw - 40, -22, Close);
        CollectionButton(layer, book, bw - 10 - 40 - CollectionW);
    }

    void LayBook(UiLayer layer, float centreY, float w, float h)
    {
        book = Centred("book", layer.stage, layer.W / 2, centreY, w, h);
        bookAt = book.Position;
    }

    static void Title(CanvasRect paper, Rect box) => Heavy(Line("h2", paper, Lang.T("Album/Photo_Album", "Photo album"), 26, Ink, box));

    void CollectionButton(UiLayer layer, CanvasRect paper, float x)
    {
        // The single page lies 10 inside the book, so 5 on the page and 15 on the book are the
        // same height.
        var collection = Plate("collection", paper, "Shop/tab_on", x, paper == book ? 15 : 5, CollectionW, 60);
        Caption(collection, Lang.T("Shop/Collection", "Collection"), 18, BlueLip, new Rect(14, 7, CollectionW - 28, 44));
        Button(layer, collection, 4, ToCollection, sub: 3);
    }

    void ToCollection()
    {
        // Must come first: Open, handed to the shop as a callback, returns at once while a layer
        // exists.
        Close();
        shop.OpenCollection(left: Open);
    }
}
