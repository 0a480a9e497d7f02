/*
 * Builds the large card of one photo, with its buttons, on the layer it is given, and animates it
 * until it is removed. The constructor lays everything out once from the layer's size; Tick then
 * has to run on each frame, both for the animation and to follow the pointer. A viewer keeps the
 * Index it was made with: its buttons and swipes only ask the album to view another index, to
 * replay the job or to leave. Remove takes back its input targets and kills its nodes.
 */
using System.Globalization;
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>One photo shown large over the album, with the ways to its neighbours and to playing its job again.</summary>
sealed class AlbumViewer
{
    const int DimOrder = 10, ButtonOrder = 11;
    /// <summary>
    /// In stage units. A drag of up to this length still counts as a tap.
    /// </summary>
    const float LeastSwipe = 40;

    readonly AlbumPanel album;
    readonly UiLayer layer;
    readonly CanvasRect big;
    readonly CanvasRect? again;
    readonly Vector2 bigAt;
    readonly List<UiInput.Target> targets = [];

    /// <summary>It took another photo's place, so it doesn't fade in.</summary>
    readonly bool swapping;

    /// <summary>
    /// The release handler gets no position, so the press stores where it began in pressX and Tick
    /// keeps the latest x in pointerX.
    /// </summary>
    float viewT, pressX, pointerX;

    public AlbumViewer(AlbumPanel album, UiLayer layer, Photo photo, int index, bool swapping)
    {
        (this.album, this.layer, Index, this.swapping) = (album, layer, index, swapping);
        float w = layer.W, h = layer.H;
        Root = Box("view", layer.stage, 0, 0, w, h);
        var dim = UiKit.Rect("dim", Root, Dark.WithAlpha(UiKit.DarkAlpha(0.78f)), 0, 0, w, h);
        targets.Add(
            UiInput.Add(layer, dim, DimReleased, point => pressX = pointerX = point.X, sub: DimOrder, everywhere: true, closes: true));

        // The card takes nine tenths of the tightest of three limits: the stage's width, the
        // height left over at the picture's 3:4 shape, and 640. Where 640 is the tightest, the
        // card is 576 wide and its picture 556 by about 741.
        float bigW = 0.9f * MathF.Min(MathF.Min(w - 20, (h - 230 - SafeTop - SafeBottom) * 0.75f + 20), 640);
        float picW = bigW - 20, picH = picW * 4 / 3, nameY = picH + 17, bigH = nameY + 55.97f, top = (h - (bigH + 18 + 62)) / 2;
        big = Centred("big", Root, w / 2, top + bigH / 2, bigW, bigH);
        (bigAt, big.Rotation) = (big.Position, 0.6f);
        Plate("bg", big, "Album/big", -30, -30, bigW + 60, bigH + 60);
        Raw("pic", big, album.Pic(index), 10, 10, picW, picH);
        Line("name", big, Title(photo), 20, Ink, new Rect(10, nameY, picW, 25));
        Line("sub", big, Subtitle(photo), 13, Sub, new Rect(10, nameY + 28, picW, 18));

        float rowY = top + bigH + 18;
        // 168 is two arrows of 70 and two gaps of 14, so the widest row still leaves 20 of the
        // stage's width free.
        again = album.OffersReplay(photo) ? AgainButton(most: w - 20 - 168) : null;
        // The plate reaches 10 beyond its place in the row on either side, which the sum takes
        // off. With a plate of 200 the row is 154 + 200 - 20 + 14 = 348 wide; without one, two
        // arrows and a gap make 154.
        float rowW = again == null ? 154 : 154 + again.Size.X - 20 + 14, left = (w - rowW) / 2;
        // Node positions grow upwards while this layout counts down from the top, hence the minus.
        again?.Position = new Vector2(left + 74 + again.Size.X / 2, -(rowY - 10 + again.Size.Y / 2));
        NavButton("prev", -1, left, rowY);
        NavButton("next", +1, left + rowW - 70, rowY);
        var (backX, backY) = OpenBook.Fits(layer) ? (MathF.Max(6, left - 24 - 82), rowY - 10) : (6, h - SafeBottom - 90);
        var back = UiKit.Img("back", Root, UiKit.Load("Album/back"), backX, backY, 92, 82);
        targets.Add(Button(layer, back, 10, album.LeavePhoto, ButtonOrder));
        // Sets the opening state at once, so that a card that fades in isn't seen at full opacity
        // before its first frame.
        Tick(0);
    }

    public CanvasRect Root { get; }
    public int Index { get; }

    /// <summary>A name that reads from the right comes turned already, so what goes before it is put at its end.</summary>
    public static string Title(Photo photo)
    {
        string name = AlbumPanel.NameOf(photo);
        return RtlText.Has(name) ? $"{name} .{photo.job}" : $"{photo.job}. {name}";
    }

    public void Tick(float dt)
    {
        viewT += dt;
        if (MetaKit.PointerStage(out var point))
            pointerX = point.X;
        Root.Node.GetOrAdd<OpacityGroup>().Opacity = swapping ? 1 : Maths.Clamp01(UiKit.EaseOutCss(viewT / 0.18f));
        MetaKit.Pop(big, bigAt, big.Node.GetOrAdd<OpacityGroup>(), viewT, 0.25f, 18, 0.92f);
        // It starts 0.08 s late and is done at 0.38 s. The curve overshoots 1 on its way, which
        // the scale shows as a small bounce; the opacity is clamped.
        float grown = UiKit.Bezier(0.2f, 1.3f, 0.4f, 1, swapping ? 1 : Maths.Clamp01((viewT - 0.08f) / 0.3f));
        again?.Scale = new Vector2(0.92f + 0.08f * grown);
        again?.Node.GetOrAdd<OpacityGroup>().Opacity = Maths.Clamp01(grown);
    }

    public void Remove()
    {
        targets.ForEach(UiInput.Remove);
        Dissolve.Begin();
        Root.Node.Active = false;
        Level.Kill(Root.Node);
    }

    static string Subtitle(Photo photo)
    {
        // This is the job's day in the game's calendar, not the time in photo.date. Jobs count
        // from 1 and days from 0, so job 1 asks for day 0.
        string date = WallCalendar.Date(JobInfo.DayOf(photo.job - 1));
        return string.IsNullOrEmpty(photo.customer) ? date : $"{photo.customer} · {date}";
    }

    /// <param name="most">The width that the row has room for.</param>
    CanvasRect AgainButton(float most)
    {
        const float iconRoom = 28, sides = 36;
        var button = Plate("again", Root, "Album/again", 0, 0, 0, 0);
        var words = Caption(button, Lang.T("Art/Play_Again", "Play again"), 24, GreenLip, new Rect(0, 0, most - sides - iconRoom, 56));
        // The plate is made without a size and gets it only here, since its width follows from the
        // measured words.
        float width = words.Layout.Width + iconRoom + sides;
        UiKit.PlaceCentre(button, 0, 0, width + 20, 82);
        UiKit.Place(words, 10 + sides / 2 + iconRoom, 9, words.Layout.Width, 56);
        UiKit.PictureShadow(Sign("sign", button, UiKit.Load("Icons/again"), 10 + sides / 2 + 10, 37, 24, 24), GreenLip, 0, 2);
        targets.Add(Button(layer, button, 10, () => album.Replay(Index), ButtonOrder));
        return button.Rect;
    }

    /// <summary>One that leads nowhere takes no taps.</summary>
    void NavButton(string name, int step, float x, float y)
    {
        bool off = !Has(step);
        var button = UiKit.Img(name, Root, UiKit.Load($"Album/{name}{(off ? "_off" : "")}"), x - 10, y - 10, 90, 82);
        if (!off)
            targets.Add(Button(layer, button, 10, () => album.View(Index + step), ButtonOrder));
    }

    bool Has(int step) => Index + step >= 0 && Index + step < album.Count;

    void DimReleased()
    {
        float swipe = pointerX - pressX;
        int step = swipe < 0 ? 1 : -1;
        // A swipe past either end does nothing, without even a sound, where a tap would have
        // closed the photo.
        if (MathF.Abs(swipe) > LeastSwipe && !Has(step))
            return;
        GameAudio.Play("tap", 1);
        if (MathF.Abs(swipe) > LeastSwipe)
            album.View(Index + step);
        else
            album.LeavePhoto();
    }
}
