using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// What the album is open at: a page with a print of each photo, in rows that scroll, or in a wide window an <see cref="AlbumSpread"/>. It
/// owns the photos' pictures, and reads each from the disk when it is first needed.
/// </summary>
sealed class AlbumPage
{
    const float GridTop = 80, Rim = 7, Foot = 39, FadeSeconds = 0.15f;

    static readonly Colour PicWait = Colour.Hex(0xE6DCCB);

    readonly Texture?[] pics;
    readonly Dictionary<int, CanvasRect> prints = [];

    /// <summary>Pictures that have only just been read, and fade in.</summary>
    readonly List<Picture> coming = [];
    ScrollList? list;
    AlbumSpread? spread;
    int openAt;

    /// <summary>Where the page was scrolled to as it was laid; none once the player has scrolled on. And the height of a row.</summary>
    float? laidAt;
    float rowHeight;

    public AlbumPage(List<Photo> photos) => (Photos, pics) = (photos, new Texture?[photos.Count]);

    public List<Photo> Photos { get; }

    public float Scroll => list?.scroll ?? 0;

    public static float HeightOf(float printWidth) => (printWidth - 2 * Rim) * 4 / 3 + Foot;
    public static float WidthOf(float printHeight) => (printHeight - Foot) * 3 / 4 + 2 * Rim;

    /// <param name="view">Asked to show a photo large.</param>
    public void Build(UiLayer layer, CanvasRect page, Action<int> view, float scroll)
    {
        int? opened = spread == null ? null : AlbumSpread.Photos * openAt;
        (list, spread) = (null, null);
        prints.Clear();
        if (Photos.Count == 0)
        {
            BuildEmpty(page);
            return;
        }

        list = new ScrollList(layer, page, 0, GridTop, page.Size.X, page.Size.Y - GridTop, barX: page.Size.X - 6);
        float w = (page.Size.X - 56) / 2, h = HeightOf(w), top = 0;
        for (int i = 0; i < Photos.Count; i++)
        {
            int photo = i;
            top = 10 + i / 2 * (h + 22);
            list.Item(Print(i, list.content, 20 + w / 2 + i % 2 * (w + 16), top + h / 2, w), () => view(photo));
        }
        list.SetContentHeight(top + h + 24);
        list.scroll = scroll;
        // A window that grows higher than wide shows the photos that the book was open at.
        if (opened is { } first)
            list.scroll = first / 2 * (h + 22);
        (laidAt, rowHeight) = (list.scroll, h + 22);
    }

    public void BuildSpread(UiLayer layer, CanvasRect book, Action<int> view)
    {
        list = null;
        spread = new AlbumSpread(layer, book, this, view, openAt);
        if (Photos.Count == 0)
            BuildEmpty(Box("left", book, 10, 10, book.Size.X / 2 - 10, book.Size.Y - 20));
    }

    /// <summary>Puts a photo's print on a page.</summary>
    public CanvasRect Print(int i, CanvasPart parent, float cx, float cy, float w)
    {
        var photo = Photos[i];
        float h = HeightOf(w), picW = w - 2 * Rim, picH = picW * 4 / 3;
        var print = prints[i] = Centred($"pol {photo.job}", parent, cx, cy, w, h);
        print.Rotation = (photo.job % 9 * 37 % 9 - 4) * -0.6f;
        Plate("bg", print, "Album/pol", -14, -14, w + 28, h + 28);
        UiKit.Rect("wait", print, PicWait, Rim, Rim, picW, picH);
        UiKit.Rect("pic", print, Colour.Clear, Rim, Rim, picW, picH);
        Line("name", print, AlbumViewer.Title(photo), 15, Ink, new Rect(2, picH + 12, w - 4, 22), least: 10);
        Show(i);
        return print;
    }

    public void ForgetPrints() => prints.Clear();

    public void Tick(bool locked)
    {
        list?.Locked = locked;
        list?.Tick();
        spread?.Tick(locked);
        openAt = spread?.At ?? openAt;
        coming.RemoveAll(static slot =>
        {
            if (!slot.Alive)
                return true;
            slot.Colour = Colour.White.WithAlpha(MathF.Min(1, slot.Colour.A + Clock.UnscaledDelta / FadeSeconds));
            return slot.Colour.A == 1;
        });
        // A window that grows wider than high opens the book at the photos in the middle of the page.
        if (list is { } page && page.scroll != laidAt)
            (laidAt, openAt) = (null, 2 * (int)((page.scroll + page.view.Size.Y / 2) / rowHeight) / AlbumSpread.Photos);
    }

    /// <summary>One picture a frame, from the middle of the window outwards; in an open book from its first.</summary>
    public void LoadNearest()
    {
        var (nearest, least) = (-1, float.MaxValue);
        foreach (var (i, print) in prints)
        {
            float distance = list == null ? i : MathF.Abs(-print.Position.Y - (list.scroll + list.view.Size.Y / 2));
            if (pics[i] == null && distance < least)
                (nearest, least) = (i, distance);
        }
        Pic(nearest);
    }

    /// <summary>Turns an open book to that photo.</summary>
    public void OpenAt(int i)
    {
        if (spread != null && spread.At != i / AlbumSpread.Photos)
            spread.OpenAt(i / AlbumSpread.Photos);
    }

    /// <summary>Read on first use. A picture that can't be read is a blank one.</summary>
    public Texture? Pic(int i)
    {
        if (i < 0 || i >= pics.Length)
            return null;
        if (pics[i] == null)
        {
            pics[i] = Read(Photos[i].job);
            if (Show(i) is { } slot)
            {
                slot.Colour = Colour.White.WithAlpha(0);
                coming.Add(slot);
            }
        }
        return pics[i];
    }

    public CanvasRect? PrintAt(int i) => prints.GetValueOrDefault(i);

    /// <summary>That job's print, else the last one.</summary>
    public CanvasRect? PrintOf(int job, bool reveal)
    {
        int found = Photos.FindIndex(photo => photo.job == job), i = found < 0 ? Photos.Count - 1 : found;
        if (reveal)
            OpenAt(i);
        var print = PrintAt(i);
        if (reveal && print != null)
            list?.Reveal(-print.Position.Y - print.Size.Y / 2 - 10, print.Size.Y + 20);
        return print;
    }

    public void DropPictures() => Array.ForEach(pics, picture => picture?.Destroy());

    Picture? Show(int i)
    {
        if (pics[i] == null || Child(PrintAt(i), "pic")?.Node.Get<Picture>() is not { } slot)
            return null;
        (slot.Texture, slot.Colour) = (pics[i], Colour.White);
        return slot;
    }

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

    static void BuildEmpty(CanvasRect page)
    {
        string words = Lang.T("Album/Fix_Your_First_Device_And", "Fix your first device and its photo lands here.");
        var message = Lines("empty", page, words, 18, Sub, 0, 0, MathF.Min(page.Size.X - 100, 260), 23.4f).Rect;
        float top = (page.Size.Y - GridTop - 34 - (message.Size.Y + 134 + 40)) / 2 + 90;
        UiKit.Img("dashed", page, UiKit.Load("Album/empty"), page.Size.X / 2 - 57, top - 4.5f, 114, 132.55f);
        message.Position = new Vector2((page.Size.X - message.Size.X) / 2, -(top + 134));
    }
}
