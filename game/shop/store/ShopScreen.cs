/*
 * Builds the shop's book in the constructor for the tab that shop.View names, then lets Tick move
 * it on with the seconds passed in. ShopShelves lays out the cards and gives the y at which they
 * end, from which the list's height is set. Shake, Tip and BlinkCash only start a movement; Tick
 * plays it out. A tap on another tab goes to shop.Switch, and since cards and tabs are made only
 * in the constructor, another tab needs a new screen, as does a window for which Outgrown is true.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>The shop's book as it stands for one tab: title, cash, tabs and the list of cards, and all that moves on it.</summary>
sealed class ShopScreen
{
    /// <summary>
    /// A tip's opacity climbs for TipFades, holds, and falls for as long before TipSeconds: it is
    /// half visible at 0.075 s and again at 1.625 s.
    /// </summary>
    const float ShakeSeconds = 0.4f, TipSeconds = 1.7f, TipFades = 0.15f;

    static readonly Colour LcdBlink = Colour.Hex(0x4C6630);
    /// <summary>
    /// Six stops make five stretches of 0.08 s each; TickShakes counts on that number. The first
    /// and last are 0, so that a card starts and ends at its resting x.
    /// </summary>
    static readonly float[] ShakeOffsets = [0, -6, 6, -4, 3, 0];

    /// <summary>
    /// The names are functions so that each is looked up in the language current when a tab is
    /// drawn, not once at start-up. The keys are also what shop.View holds and what
    /// ShopShelves.Fill chooses by.
    /// </summary>
    static readonly (string Key, Func<string> Name)[] Tabs =
    [
        ("mats", () => Lang.T("Shop/Tab/mats", "Repair Mats")),
        ("paints", () => Lang.T("Shop/Tab/paints", "Paints")),
        ("props", () => Lang.T("Shop/Tab/props", "Tools")),
        ("kits", () => Lang.T("Shop/Tab/kits", "Cleaning Kits")),
        ("packs", () => Lang.T("Shop/Tab/packs", "Stickers")),
    ];

    readonly ShopPanel shop;
    readonly ShopCards cards;
    readonly ShopShelves shelves;
    readonly Picture veil;
    readonly Label cashText;
    readonly OpacityGroup bookGroup;
    readonly Vector2 bookAt;
    readonly Vector4 room;
    /// <summary>
    /// At most one entry for a card. Since is a reading of openT, not a running time of its own.
    /// </summary>
    readonly List<(CanvasRect Card, float RestX, float Since)> shakes = [];
    OpacityGroup? tip;
    /// <summary>
    /// cashBlinkT is below zero while the cash isn't blinking.
    /// </summary>
    float openT, tipT, cashBlinkT = -1;

    public ShopScreen(ShopPanel shop, Node parent, float openT, float scroll = 0)
    {
        (this.shop, this.openT) = (shop, openT);
        Layer = new UiLayer("Shop", ShopPanel.Order, parent);
        room = PanelKit.Room(Layer);
        veil = Veil(Layer, Dark, shop.Leave);

        float tall = Layer.H - SafeTop - SafeBottom, bw = MathF.Min(Layer.W - 60, 860), bh = MathF.Min(tall - 96, 900);
        Book = Centred("book", Layer.stage, Layer.W / 2, SafeTop + tall / 2, bw, bh);
        (bookAt, bookGroup) = (Book.Position, Book.Node.Add<OpacityGroup>());
        UiInput.Add(Layer, Book, null, sub: 1);
        ShopPictures.Frame(Book, bw, bh);

        // For a page 840 wide the cash begins at 696 and the title takes 200 from x 16. Read from
        // the right, the title moves to 606 and the cash to 14.
        float pageW = bw - 20, pageH = bh - 20, cashX = pageW - 144;
        Page = Box("page", Book, 10, 10, pageW, pageH);
        string title = shop.Collection ? Lang.T("Shop/Collection", "Collection") : Lang.T("Shop/Shop", "Shop");
        float titleX = 16, titleW = MathF.Min(200, cashX - 24);
        // What is read from the right begins there, beside the close button.
        if (RtlText.Has(title))
            (titleX, cashX) = (pageW - 34 - titleW, 14);
        Heavy(Line("h2", Page, title, 26, Ink, new Rect(titleX, 13, titleW, 45), anchor: TextKit.FromStart(title, TextAnchor.MiddleLeft)));
        Plate("cash", Page, "Shop/cash", cashX - 8, 4, 146, 63);
        cashText = Line(
            "cash $", Page, Hud.CashWords(Economy.Cash), 20, CashDisplay.Digits, new Rect(cashX + 12, 16, 104, 38), 10,
            TextAnchor.MiddleRight);

        // The five tabs stand in one row, or in rows of three and two on a page narrower than 620.
        // The list then begins at 127 or 177.
        string[][] rows = [.. Tabs.Select(tab => tab.Key).Chunk(pageW >= 620 ? 5 : 3)];
        float listTop = 50 * rows.Length + 77;
        List = new ScrollList(Layer, Page, 0, listTop, pageW, pageH - listTop, barX: pageW - 6);
        cards = new ShopCards(shop, List);
        shelves = new ShopShelves(shop, cards, List.content, pageW - 40);
        List.SetContentHeight(shelves.Fill() + 22);
        List.scroll = scroll;
        // After the cards, so that a button that is half scrolled out doesn't take a tab's taps.
        foreach (var (row, keys) in rows.Index())
            TabRow(keys, 61 + 50 * row);
        CloseButton(Layer, Book, bw - 40, -22, shop.Leave);
        Tick(0);
    }

    public UiLayer Layer { get; }
    public CanvasRect Book { get; }
    public CanvasRect Page { get; }
    public ScrollList List { get; }

    /// <summary>The window has changed since it was built.</summary>
    public bool Outgrown => PanelKit.Room(Layer) != room;

    public void Reveal(CanvasRect card) => List.Reveal(-card.Position.Y, card.Size.Y);

    /// <summary>If it lies further down, its shelf begins at the top, heading and all.</summary>
    public void RevealFirstNew()
    {
        // NewShelf is set only by the tab with several headings, so elsewhere the card is merely
        // brought into view.
        if (cards.FirstNew is not { } card)
            return;
        Reveal(card);
        // If the list still stands at its top after the first Reveal, it stays there with the
        // first heading in sight.
        if (List.scroll <= 0 || shelves.NewShelf is not { } top)
            return;
        List.scroll = top - 10;
        // A long shelf may have pushed the card out of view again when its heading was brought to
        // the top.
        Reveal(card);
    }

    public void BlinkCash() => cashBlinkT = 0;

    public void Shake(CanvasRect card)
    {
        // A card that is already shaking stands off its place, so its resting x comes from the
        // running shake; otherwise repeated taps would make it drift. Find gives a null Card when
        // there is none.
        float restX = shakes.Find(shake => shake.Card == card) is { Card: not null } running ? running.RestX : card.Position.X;
        shakes.RemoveAll(shake => shake.Card == card);
        shakes.Add((card, restX, openT));
    }

    /// <summary>Across the book's lower edge, where no button lies.</summary>
    public void Tip(string text)
    {
        const float Height = 47, OnBook = 9;
        Level.Kill(tip?.Node);
        var plate = UiKit.Rect("tip", Book, UiKit.Rgba(40, 22, 8, UiKit.DarkAlpha(0.88f)), 0, 0, 0, 0, UiKit.Round(12));
        var words = UiKit.Txt("t", plate, 17, Colour.Hex(0xFFF3DF), TextAnchor.MiddleCentre, 0, 0, 0, 0);
        // A text 300 wide gets a plate of 332. A longer one stops 16 short of the book's width and
        // has to wrap or shrink.
        float width = MathF.Min(UiKit.Width(words, text) + 32, Book.Size.X - 16);
        UiKit.Place(plate, (Book.Size.X - width) / 2, Book.Size.Y - OnBook, width, Height);
        UiKit.Place(words, 8, 0, width - 16, Height);
        (words.Wrap, words.ShrinkTo) = (true, 0.6f * words.Size);
        TextKit.Words(words, text);
        (tip, tipT) = (plate.Node.Add(new OpacityGroup { Opacity = 0 }), 0);
    }

    public void Tick(float dt)
    {
        openT += dt;
        Fade(veil, VeilAlpha(openT));
        MetaKit.Pop(Book, bookAt, bookGroup, openT, 0.32f, 18, 0.92f);
        List.Tick();
        cards.Tick(mayBeSeen: openT >= 0.3f);
        TickTip(dt);
        TickShakes();
        if (cashBlinkT < 0)
            return;
        // The blink lasts one second. The tick that ends it still goes on to set the colour, and
        // so leaves the digits in their usual one.
        cashBlinkT = cashBlinkT + dt < 1 ? cashBlinkT + dt : -1;
        // Eight steps a second, in rounds of four, mix in 0, a half, all and a half of LcdBlink:
        // two blinks in all. At 0.3 s the step is 2, the full LcdBlink.
        int step = cashBlinkT < 0 ? 0 : (int)(cashBlinkT * 8) % 4;
        cashText.Colour = Colour.Lerp(CashDisplay.Digits, LcdBlink, Math.Min(step, 4 - step) / 2f);
    }

    void TickTip(float dt)
    {
        if (tip == null)
            return;
        tipT += dt;
        tip.Opacity = Maths.Clamp01(MathF.Min(tipT, TipSeconds - tipT) / TipFades);
        if (tipT < TipSeconds)
            return;
        Level.Kill(tip.Node);
        tip = null;
    }

    void TickShakes()
    {
        // Backwards, because finished shakes are removed on the way.
        for (int i = shakes.Count - 1; i >= 0; i--)
        {
            var (card, restX, since) = shakes[i];
            float k = 5 * Maths.Clamp01((openT - since) / ShakeSeconds);
            // Held at 4 so that key + 1 stays within the offsets when k reaches 5. At 0.2 s k is
            // 2.5, which lies between the offsets 6 and -4.
            int key = Math.Min((int)k, 4);
            card.Position = card.Position with { X = restX + Maths.Lerp(ShakeOffsets[key], ShakeOffsets[key + 1], UiKit.EaseCss(k - key)) };
            if (k >= 5)
                shakes.RemoveAt(i);
        }
    }

    /// <summary>Of one width, so that nothing moves when another is chosen.</summary>
    void TabRow(string[] keys, float y)
    {
        const float Gap = 8, Margin = 14;
        // Five tabs on a page of 840 are 156 wide each: with four gaps of 8 they fill the 812
        // between the margins. A row of two shares the same space and so has wider tabs.
        float x = Margin, w = (Page.Size.X - 2 * Margin + Gap) / keys.Length - Gap;
        List<(CanvasRect Tab, string Key)> row = [];
        foreach (string key in keys)
        {
            bool on = key == shop.View;
            var tab = Plate("tab " + key, Page, on ? "Shop/tab_on" : "Shop/tab_off", x - 8, y, w + 16, 60);
            TabLabel(tab, key, w, on);
            UiInput.Add(Layer, Box("face", tab, 4, 5, w + 8, 50), on ? null : () => shop.Switch(key), sub: 2);
            row.Add((tab.Rect, key));
            x += w + Gap;
        }

        // The open tab carries no mark, nor does any in the collection. The tag for new things
        // goes before the dot, so a tab never has both.
        foreach (var (tab, key) in row.Where(tab => tab.Key != shop.View && !shop.Collection))
        {
            if (Cosmetics.TabNew(key))
                ShopCards.NewTag(tab, w - 10, 11.3125f, 38);
            else if (Cosmetics.TabDot(key))
                UiKit.Img("dot", tab, UiKit.Load("Album/dot"), w - 8, 5, 16, 16);
        }
    }

    static void TabLabel(Picture tab, string key, float w, bool on)
    {
        string word = Array.Find(Tabs, row => row.Key == key).Name();
        var box = new Rect(14, on ? 7 : 6.5f, w - 12, 44);
        var label = on ? Caption(tab, word, 18, BlueLip, box) : Line("t", tab, word, 18, Ink, box);
        // A word too long for one line is wrapped, with its lines set closer to fit the tab.
        if (UiKit.Width(label, word) <= box.Width)
            return;
        label.Wrap = true;
        UiKit.LineHeight(label, 15);
        TextKit.Words(label, word);
    }
}
