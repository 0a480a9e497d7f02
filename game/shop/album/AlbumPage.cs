using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// The open page of the album: a print of each photo, in rows that scroll. It owns the photos' pictures, and reads each from the disk
/// when it is first needed.
/// </summary>
sealed class AlbumPage
{
    const float GridTop = 80;

    static readonly Colour PicWait = Colour.Hex(0xE6DCCB);

    readonly Texture?[] pics;
    readonly List<CanvasRect> prints = [];
    ScrollList? list;

    public AlbumPage(List<Photo> photos) => (Photos, pics) = (photos, new Texture?[photos.Count]);

    public List<Photo> Photos { get; }

    public float Scroll => list?.scroll ?? 0;

    /// <param name="view">Asked to show a photo large.</param>
    public void Build(UiLayer layer, CanvasRect page, Action<int> view, float scroll)
    {
        prints.Clear();
        if (Photos.Count == 0)
        {
            BuildEmpty(page);
            return;
        }

        list = new ScrollList(layer, page, 0, GridTop, page.Size.X, page.Size.Y - GridTop, barX: page.Size.X - 6);
        float w = (page.Size.X - 56) / 2, picW = w - 14, picH = picW * 4 / 3, h = picH + 39, top = 0;
        foreach (var (i, photo) in Photos.Index())
        {
            top = 10 + i / 2 * (h + 22);
            var print = Centred($"pol {photo.job}", list.content, 20 + w / 2 + i % 2 * (w + 16), top + h / 2, w, h);
            print.Rotation = (photo.job % 9 * 37 % 9 - 4) * -0.6f;
            Plate("bg", print, "Album/pol", -14, -14, w + 28, h + 28);
            UiKit.Rect("pic", print, PicWait, 7, 7, picW, picH);
            Line("name", print, AlbumViewer.Title(photo), 15, Ink, new Rect(2, picH + 12, w - 4, 22), least: 10);
            list.Item(print, () => view(i));
            prints.Add(print);
            Show(i);
        }
        list.SetContentHeight(top + h + 24);
        list.scroll = scroll;
    }

    public void Tick(bool locked)
    {
        list?.Locked = locked;
        list?.Tick();
    }

    /// <summary>One picture a frame, from the middle of the window outwards.</summary>
    public void LoadNearest()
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

    /// <summary>Read on first use. A picture that can't be read is a blank one.</summary>
    public Texture? Pic(int i)
    {
        if (i < 0 || i >= pics.Length)
            return null;
        if (pics[i] == null)
        {
            pics[i] = Read(Photos[i].job);
            Show(i);
        }
        return pics[i];
    }

    public CanvasRect? Print(int i) => prints.ElementAtOrDefault(i);

    /// <summary>That job's print, else the last one.</summary>
    public CanvasRect? PrintOf(int job, bool reveal)
    {
        var print = Child(list?.content, $"pol {job}") ?? prints.LastOrDefault();
        if (reveal && print != null)
            list!.Reveal(-print.Position.Y - print.Size.Y / 2 - 10, print.Size.Y + 20);
        return print;
    }

    public void DropPictures() => Array.ForEach(pics, picture => picture?.Destroy());

    void Show(int i)
    {
        if (pics[i] != null && Child(prints[i], "pic")?.Node.Get<Picture>() is { } slot)
            (slot.Texture, slot.Colour) = (pics[i], Colour.White);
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
