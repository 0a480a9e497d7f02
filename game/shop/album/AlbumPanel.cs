using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// The photo album: its book with a photo of each finished job. It owns the HUD's taps, the viewer and the photo's flight.
/// </summary>
public sealed class AlbumPanel
{
    public const int Order = 50;

    const float GridTop = 80;

    static readonly Colour PicWait = Colour.Hex(0xE6DCCB);

    readonly BenchGame game;
    readonly ShopPanel shop;
    readonly AlbumTabs tabs;
    readonly PhotoFlight flight;
    readonly List<CanvasRect> prints = [];
    List<Photo> photos = [];
    Texture?[] pics = [];
    UiLayer? layer;
    ScrollList? list;
    AlbumViewer? viewer;
    Picture veil = null!;
    CanvasRect book = null!;
    Vector2 bookAt;
    Vector4 room;
    float openT;

    public AlbumPanel(BenchGame game, ShopPanel shop) =>
        (this.game, this.shop, tabs, flight) = (game, shop, new AlbumTabs(game, shop, this), new PhotoFlight(game));

    /// <summary>Asked to play a photo's job again.</summary>
    public Action<int>? onReplay;

    public bool IsOpen => layer != null;
    public int Count => photos.Count;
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

    /// <summary>The name that the device had on its ticket, else as it was stored.</summary>
    public static string NameOf(Photo p) => JobInfo.All.Find(job => job.key == p.key)?.TicketName ?? p.name ?? "";

    public static bool CanReplay(Photo p) => GameLevels.Playable(JobOf(p));

    /// <summary>Between the win and the pay a replay would lose the pay.</summary>
    public bool OffersReplay(Photo p) => CanReplay(p) && !game.Flow.PayDue;

    public Vector2? PhotoCentre(int i) => CentreOf(layer, prints.ElementAtOrDefault(i));

    /// <summary>That job's photo on the open page, else the last one.</summary>
    public CanvasRect? PhotoPiece(int job, bool reveal)
    {
        var print = Child(list?.content, $"pol {job}") ?? prints.LastOrDefault();
        if (reveal && print != null)
            list!.Reveal(-print.Position.Y - print.Size.Y / 2 - 10, print.Size.Y + 20);
        return print;
    }

    /// <summary>Read on first use. A picture that can't be read is a blank one.</summary>
    public Texture? Pic(int i)
    {
        if (i < 0 || i >= Count)
            return null;
        if (pics[i] == null)
        {
            pics[i] = Read(photos[i].job);
            Show(i);
        }
        return pics[i];
    }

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
        photos = AlbumStore.All();
        (pics, openT) = (new Texture?[Count], 0);
        Build();
        UiInput.Settle(layer!);
        TickBook(0);
    }

    public void Close()
    {
        if (layer == null)
            return;
        GameAudio.PanelClose();
        layer.Destroy();
        Array.ForEach(pics, picture => picture?.Destroy());
        (layer, list, viewer, pics, photos) = (null, null, null, [], []);
        prints.Clear();
    }

    /// <summary>Shows that photo large.</summary>
    public void View(int i)
    {
        if (layer == null || i < 0 || i >= Count)
            return;
        bool swapping = Viewing;
        Unview();
        viewer = new AlbumViewer(this, layer, photos[i], i, swapping);
        if (!swapping)
            UiInput.Settle(layer);
    }

    public void Unview()
    {
        viewer?.Remove();
        viewer = null;
    }

    public void Replay(int i)
    {
        if (photos.ElementAtOrDefault(i) is not { } photo || JobOf(photo) is not (>= 0 and var index))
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
        if (PanelKit.Room(layer) != room)
            Rebuild();
        TickBook(dt);
    }

    static int JobOf(Photo p) => JobInfo.All.FindIndex(job => job.key == p.key);

    static Texture Read(int job)
    {
        Texture? picture = null;
        try
        {
            picture = Texture.TryDecode(File.ReadAllBytes(AlbumStore.PicPath(job)), mips: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[album] the photo of job {job} can't be read: {fault.Message}");
        }
        if (picture == null)
        {
            picture = new Texture(1, 1);
            picture.SetPixel(0, 0, PicWait);
        }
        (picture.Name, picture.Wrap, picture.DropsPixels) = ($"album {job}", TextureWrap.Clamp, true);
        return picture;
    }

    void TickBook(float dt)
    {
        openT += dt;
        Fade(veil, VeilAlpha(openT));
        MetaKit.Pop(book, bookAt, book.Node.GetOrAdd<OpacityGroup>(), openT, 0.32f, 18, 0.92f);
        list?.Locked = Viewing;
        list?.Tick();
        if (openT > dt)
            LoadNearest();
        viewer?.Tick(dt);
    }

    /// <summary>One picture a frame, from the middle of the window outwards.</summary>
    void LoadNearest()
    {
        var (nearest, least) = (-1, float.MaxValue);
        for (int i = 0; i < prints.Count; i++)
        {
            float distance = MathF.Abs(-prints[i].Position.Y - (list!.scroll + list.view.Size.Y / 2));
            if (pics[i] == null && distance < least)
                (nearest, least) = (i, distance);
        }
        Pic(nearest);
    }

    void Show(int i)
    {
        if (pics[i] != null && Child(prints[i], "pic")?.Node.Get<Picture>() is { } slot)
            (slot.Texture, slot.Colour) = (pics[i], Colour.White);
    }

    void Rebuild()
    {
        var (scroll, viewed) = (list?.scroll ?? 0, viewer?.Index ?? -1);
        layer!.Destroy();
        viewer = null;
        Build();
        list?.scroll = scroll;
        View(viewed);
    }

    void Build()
    {
        layer = new UiLayer("Album", Order, game.Node);
        room = PanelKit.Room(layer);
        veil = Veil(layer, Dark, Close);
        float w = layer.W, bw = MathF.Min(w - 20, 560), bh = MathF.Min(layer.H - 14 - SafeTop - SafeBottom - 90, 780);
        book = Centred("book", layer.stage, w / 2, MathF.Max(SafeTop + 14, (layer.H - bh) / 2) + bh / 2, bw, bh);
        bookAt = book.Position;
        UiInput.Add(layer, book, null, sub: 1);
        Plate("frame", book, "Album/book", -10, -14, bw + 20, bh + 38);
        ShopPictures.Tiled("fibre", book, "Shop/fibre", 14, 14, bw - 28, bh - 28);

        var page = Box("page", book, 10, 10, bw - 20, bh - 20);
        Heavy(Line("h2", page, Lang.T("Album/Photo_Album", "Photo album"), 26, Ink, new Rect(76, 12, page.Size.X - 152, 45)));
        prints.Clear();
        if (Count > 0)
            BuildGrid(page);
        else
            BuildEmpty(page);

        CloseButton(layer, book, MathF.Min(bw - 40, w - 70 - (w - bw) / 2), -22, Close);
        var collection = Plate("collection", page, "Shop/tab_on", 4, 6, 72, 62);
        Sign("icon", collection, UiKit.Load("Studio/Icons/wrench"), 36, 30, 34, 34);
        Button(layer, collection, 4, ToCollection, sub: 3);
    }

    void ToCollection()
    {
        Close();
        shop.OpenCollection();
    }

    void BuildGrid(CanvasRect page)
    {
        list = new ScrollList(layer!, page, 0, GridTop, page.Size.X, page.Size.Y - GridTop, barX: page.Size.X - 6);
        float w = (page.Size.X - 56) / 2, picW = w - 14, picH = picW * 4 / 3, h = picH + 39, top = 0;
        foreach (var (i, photo) in photos.Index())
        {
            top = 10 + i / 2 * (h + 22);
            var print = Centred($"pol {photo.job}", list.content, 20 + w / 2 + i % 2 * (w + 16), top + h / 2, w, h);
            print.Rotation = (photo.job % 9 * 37 % 9 - 4) * -0.6f;
            Plate("bg", print, "Album/pol", -14, -14, w + 28, h + 28);
            UiKit.Rect("pic", print, PicWait, 7, 7, picW, picH);
            Line("name", print, AlbumViewer.Title(photo), 15, Ink, new Rect(7, picH + 12, picW, 22), least: 10);
            list.Item(print, () => View(i));
            prints.Add(print);
            Show(i);
        }
        list.SetContentHeight(top + h + 24);
    }

    static void BuildEmpty(CanvasRect page)
    {
        string words = Lang.T("Album/Fix_Your_First_Device_And", "Fix your first device and its photo lands here.");
        var message = Lines("empty", page, words, 18, Sub, 0, 0, MathF.Min(page.Size.X - 100, 260), 23.4f).Rect;
        float top = (page.Size.Y - GridTop - 34 - (message.Size.Y + 134 + 40)) / 2 + 90;
        UiKit.Img("dashed", page, UiKit.Load("Album/empty"), page.Size.X / 2 - 57, top - 4.5f, 114, 132.55f);
        message.Position = new Vector2((page.Size.X - message.Size.X) / 2, -(top + 134));
    }
}
