/*
 * Runs a pop-up card from opening to removal, while subclasses supply what is on it. Present opens
 * or turns the card and calls Build, which makes the layer anew and then calls Compose; there the
 * block helpers, such as Title, Cat and GreenButton, each return the y for the next. Tick moves
 * everything by three timers: openT, bumpT and awayT. Leave only starts awayT, and Tick calls
 * Teardown once that has run out. The timers outlive a rebuild, so an animation carries on through
 * it.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.UIKit;

/// <summary>
/// A card on which the cat has something to say. It pops in, breathes and twinkles, and leaves. Its page is a column of blocks: each
/// starts at a y and gives the y of the next.
/// </summary>
public abstract class PaperCard(Node home, string name, int order)
{
    protected static readonly Colour Orange = Colour.Hex(0xE0742A), Cream = Colour.Hex(0xFFF4E2);
    protected static readonly Colour Gold = Colour.Hex(0xF2B233), PaleGold = Colour.Hex(0xF6CF6A);

    /// <summary>
    /// Side picks an end of the title's text, and At.X counts from there. With 200 of text on a
    /// page 390 wide, the first star is at 195 - 100 - 18 = 77.
    /// </summary>
    static readonly (float Size, Colour Tone, float Phase, int Side, Vector2 At)[] TitleStars =
        [(16, Gold, 0, -1, new(-18, 14)), (11, Gold, 1.3f, 1, new(16, 26)), (8, PaleGold, 2.1f, 1, new(28, 8))];

    protected UiLayer? layer;
    protected CanvasRect page = null!;

    /// <summary>The picture that breathes, and the button that pulses.</summary>
    protected CanvasRect? pic, primary;

    /// <summary>
    /// Seconds since opening, but turning a page lifts it to at least 0.5, past the 0.42 given to
    /// Pop and the 0.25 that Leave waits for.
    /// </summary>
    protected float openT;

    /// <summary>Seconds since the page was turned, and into the leaving; -1 when that isn't going on.</summary>
    protected float bumpT = -1, awayT = -1;

    readonly List<(CanvasRect Rect, float Phase)> stars = [];
    Picture veil = null!;
    CanvasRect book = null!;
    Vector4 room;
    bool byTouch;

    public bool IsOpen => layer != null;
    public bool Leaving => awayT >= 0;

    /// <summary>The page's width.</summary>
    protected float Pw => page.Size.X;

    public virtual void Tick(float dt)
    {
        if (layer == null)
            return;
        if (PanelKit.Room(layer) != room || UiKit.Misworded(byTouch))
            Build();
        openT += dt;
        // Stays 0 until Leave sets awayT, then reaches 1 in 0.22 seconds; at 0.11 the veil has
        // half its strength.
        float away = awayT < 0 ? 0 : Maths.Clamp01((awayT += dt) / 0.22f);
        Fade(veil, VeilAlpha(openT) * (1 - away));
        MoveBook(dt, away);
        if (away >= 1)
        {
            Teardown();
            return;
        }

        pic?.Rotation = 2.2f * MathF.Sin(1.7f * openT);
        pic?.Scale = new Vector2(1 + 0.012f * MathF.Sin(3.4f * openT + 1), 1 - 0.018f * MathF.Sin(3.4f * openT));
        // Waits out the opening and any bump. Counting from 0.6 starts the sine at 0, so the
        // button sets off from its plain size.
        if (openT > 0.6f && bumpT < 0)
            primary?.Scale = new Vector2(1 + 0.025f * MathF.Sin(3.2f * (openT - 0.6f)));
        foreach (var (star, phase) in stars)
        {
            star.Scale = new Vector2(0.65f + 0.35f * MathF.Sin(2.3f * phase + 2.6f * openT));
            star.Rotation = 12 * MathF.Sin(0.9f * openT + phase);
        }
    }

    /// <summary>Lays out the page, and gives the card's height.</summary>
    protected abstract float Compose();

    /// <summary>Opens the card, or on an open one turns to what <see cref="Compose"/> now lays out.</summary>
    protected void Present()
    {
        if (IsOpen)
        {
            (bumpT, awayT, openT) = (0, -1, MathF.Max(openT, 0.5f));
        }
        else
        {
            GameAudio.PanelOpen();
            openT = 0;
        }
        Build();
        Tick(0);
    }

    /// <summary>
    /// Does nothing in the first 0.25 seconds, nor while the card is already leaving, so a second
    /// tap can't restart the timer.
    /// </summary>
    protected virtual void Leave()
    {
        if (awayT >= 0 || openT < 0.25f)
            return;
        GameAudio.PanelClose();
        awayT = 0;
    }

    /// <summary>
    /// Clearing layer is what makes IsOpen false and Tick idle, so an override has to call this
    /// one.
    /// </summary>
    protected virtual void Teardown()
    {
        layer?.Destroy();
        (layer, bumpT, awayT) = (null, -1, -1);
    }

    /// <summary>Lets a button's tap through, or not.</summary>
    protected virtual void Tapped(Action action) => action();

    protected float Title(float y, string words)
    {
        var title = Heavy(Line("title", page, words, 26, Ink, new Rect(48, y, Pw - 96, 42), least: 15));
        foreach (var (size, tone, phase, side, at) in TitleStars)
        {
            float x = Pw / 2 + side * title.Layout.Width / 2 + at.X;
            stars.Add((Sign("star", page, PanelSprites.StarSprite, x, y + at.Y, size, size, tone).Rect, phase));
        }
        return y + 46;
    }

    protected float Greeting(float y, bool heart = false) => Pill(y, Lang.T("NoticePanel/To_You_A_Friend_Of", "Dear friend"), heart);

    /// <summary>
    /// The text is laid out in the widest room it may have, then the pill is fitted to it. With 100
    /// of text the width is 13 + 100 + 13 = 126; a heart adds a gap of 4 and its own 11, giving
    /// 141.
    /// </summary>
    protected float Pill(float y, string words, bool heart = false)
    {
        var pill = Rimmed("pill", new Rect(0, y, 0, 24), corner: 12, rim: 1.5f, alpha: 0.45f);
        var label = Line("t", pill, words, 14, Orange, new Rect(0, 0, Pw - 60, 24));
        float text = label.Layout.Width, width = text + (heart ? 41 : 26);
        UiKit.Place(pill, (Pw - width) / 2, y, width, 24);
        UiKit.Place(label, 13, 0, text, 24);
        if (heart)
            Sign("heart", pill, UiKit.Load("Panels/heart"), 13 + text + 9.5f, 12.5f, 11, 11, Colour.Hex(0xF2777A));
        return y + 36;
    }

    /// <param name="over">By how much it should be lower, down to <paramref name="least"/>.</param>
    protected float Cat(float y, string path, float width, float over = 0, float least = 0)
    {
        var sprite = UiKit.Load(path);
        float aspect = sprite == null ? 1 : sprite.Size.Y / sprite.Size.X;
        // Lowered by over, but not below least nor above the full height. With 200 in full and a
        // least of 120, an over of 50 gives 150, and one of 100 gives 120.
        float height = MathF.Min(width * aspect, MathF.Max(least, width * aspect - over));
        var cat =
            Sign("cat", page, sprite, Pw / 2, y + height / 2, height / aspect, height, sprite == null ? Colour.Clear : Colour.White);
        pic = Pivoted(cat, new Vector2(0.5f, 0.06f));
        return y + height + 10;
    }

    /// <summary>The size and the height that serve each of these messages.</summary>
    protected (float Size, float Height) Measure(params string[] messages)
    {
        var probe = Lines("probe", page, "", 18, Ink, 0, 0, 0, 25);
        float size = 18;
        // One size serves all the messages: it drops by halves from 18 until the widest fits on
        // one line, or stops at 15 and lets them wrap. Max throws on an empty list, so pass at
        // least one.
        while (size > 15 && messages.Max(words => UiKit.Width(probe, words)) > Pw - 46)
            UiKit.SetSize(probe, size -= 0.5f);
        int lines = messages.Max(words => TextKit.Lines(probe, words, Pw - 40));
        probe.Node.DestroyNow();
        // Two lines at size 15 take 2 * 15 * 25 / 18 + 4, about 45.7. Empty text still gets the
        // height of one line.
        return (size, Math.Max(1, lines) * size * 25 / 18 + 4);
    }

    protected float Message(float y, string words) => Message(y, words, Measure(words));

    protected float Message(float y, string words, (float Size, float Height) measure)
    {
        Lines("message", page, words, measure.Size, Ink, 20, y, Pw - 40, measure.Size * 25 / 18);
        return y + measure.Height + 8;
    }

    protected float GreenButton(float y, string id, string words, Action action, float? width = null, float css = 22)
    {
        float w = width ?? Pw - 44;
        // The plate reaches 8 beyond the button all round, which the returned y leaves out. With
        // Pw at 390 the button is 346 wide and its plate 362.
        primary = Pivoted(Plate(id, page, "Shop/btn_buy", (Pw - w) / 2 - 8, y - 8, w + 16, 70), new Vector2(0.5f));
        Caption(primary, words, css, GreenLip, new Rect(18, 5, w - 20, 54), least: 13);
        Button(layer!, primary, 8, () => Tapped(action), sub: 2);
        return y + 54;
    }

    protected float CreamButton(float y, string id, string words, Action action)
    {
        float w = MathF.Min(Pw - 52, 240);
        var button = Rimmed(id, new Rect((Pw - w) / 2, y, w, 44), corner: 16, rim: 2, alpha: 0.5f, thickness: 3);
        Line("t", button, words, 19, Ink, new Rect(8, 0, w - 16, 44));
        Button(layer!, button, 0, () => Tapped(action), sub: 2);
        return y + 44;
    }

    /// <summary>One of two large answers side by side; the green one pulses. What is on it is for the caller to add.</summary>
    protected CanvasRect Choice(string id, Rect box, bool green, Action action)
    {
        var card =
            green ? Box(id, page, box.X, box.Y, box.Width, box.Height) : Rimmed(id, box, corner: 14, rim: 2, alpha: 0.55f, thickness: 3);
        if (green)
            Plate("bg", primary = card, "Shop/btn_buy", -8, -8, box.Width + 16, box.Height + 19);
        Button(layer!, Pivoted(card, new Vector2(0.5f)), 0, () => Tapped(action), sub: 2);
        return card;
    }

    protected static Label ChoiceLine(CanvasRect card, bool green, string words, float css, float y, float h)
    {
        var box = new Rect(8, y, card.Size.X - 16, h);
        return green ? Caption(card, words, css, GreenLip, box) : Line("t", card, words, css, Ink, box);
    }

    CanvasRect Rimmed(string id, Rect box, float corner, float rim, float alpha, float thickness = 0)
    {
        var rect = Box(id, page, box.X, box.Y, box.Width, box.Height);
        var edge = UiKit.Rect("rim", rect, Orange.WithAlpha(UiKit.DarkAlpha(alpha)), 0, 0, 0, 0, UiKit.Round(corner + rim));
        // Negative insets let the rim stick out from under the paper, by thickness more on the
        // last side.
        UiKit.Fill(edge, -rim, -rim, -rim, -rim - thickness);
        UiKit.Fill(UiKit.Rect("paper", rect, Cream, 0, 0, 0, 0, UiKit.Round(corner)));
        return rect;
    }

    /// <summary>
    /// Leaves the timers alone, as it also runs in mid-animation. Stars, pic and primary are
    /// cleared before Compose, which fills them again.
    /// </summary>
    void Build()
    {
        layer?.Destroy();
        stars.Clear();
        (layer, pic, primary) = (new UiLayer(name, order, home), null, null);
        (room, byTouch) = (PanelKit.Room(layer), Input.ByTouch);
        veil = Veil(layer, Dark);
        float width = MathF.Min(layer.W - 36, 410);
        book = Centred("book", layer.stage, layer.W / 2, layer.H / 2, width, 0);
        UiInput.Add(layer, book, null, sub: 1);
        var cover = Box("cover", book, 0, 0, width, 0);
        page = Box("page", book, 10, 10, width - 20, 0);

        // Only Compose can tell the height, so book, cover and page start without one. Its result
        // includes the page's margins of 10 above and below.
        float height = Compose();
        (book.Size, page.Size) = (new Vector2(width, height), new Vector2(width - 20, height - 20));
        ShopPictures.Frame(cover, width, height);
        // Stays at least 70 from the stage's right edge: a stage of 375 and a card of 339 give 287
        // instead of 299.
        CloseButton(layer, book, MathF.Min(width - 40, (layer.W + width) / 2 - 70), -22, Leave);
    }

    void MoveBook(float dt, float away)
    {
        var group = book.Node.GetOrAdd<OpacityGroup>();
        MetaKit.Pop(book, new Vector2(layer!.W, -layer.H) / 2, group, openT, 0.42f, 26, 0.84f);
        if (awayT >= 0)
        {
            (book.Scale, group.Opacity) = (new Vector2(1 - 0.14f * UiKit.EaseInCss(away)), 1 - away);
        }
        else if (bumpT >= 0)
        {
            // The ease is given 4 * 0.25 = 1 as the bump ends.
            book.Scale = new Vector2(0.94f + 0.06f * BackOut(4 * (bumpT += dt)));
            bumpT = bumpT < 0.25f ? bumpT : -1;
        }
        // Comes last, on top of the scale chosen above, so that a tall card fits the stage: 800
        // high on a stage of 700 is shrunk to 640 / 800 = 0.8.
        book.Scale *= MathF.Min(1, (layer.H - 60) / book.Size.Y);
    }
}
