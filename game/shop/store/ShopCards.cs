/*
 * Builds the cards in the scroll list of one shop screen and looks after them while it stands. A
 * card's height is worked out first, with ItemCardH or PackCardH, and the card is then built in a
 * box of that height and the same width; both steps share their measuring helpers. What the player
 * owns, uses, has open or can pay for picks the marks and the button, and taps go to the
 * ShopPanel, which builds the screen anew after a change. Building also fills two waiting lists,
 * unpainted and unseen, which Tick works off frame by frame.
 */
using static Velmora.Player.Cosmetics;
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>The cards on one screen of the shop: picture, name, and the button or mark that the thing's state calls for.</summary>
sealed class ShopCards(ShopPanel shop, ScrollList list)
{
    /// <summary>The plate with the price of what hasn't opened yet.</summary>
    public const string LockedName = "locked";

    const float NameLine = 17.6f, NameGap = 12, ButtonH = 40, KitPicAspect = 0.625f, WellTop = 52.08f, TagAspect = 0.4375f;

    static readonly Colour OwnInk = Colour.Hex(0x689830), LockGrey = UiKit.Rgba(134, 130, 123), ShortLip = new(0.43f, 0.47f, 0.36f);

    [Lasts(As.Cache)] static Material? greyMat;

    /// <summary>Affordable cards that the player has yet to see.</summary>
    readonly List<(CanvasRect Card, string Id)> unseen = [];

    /// <summary>Pictures that take a while to make, with the card that waits for each.</summary>
    readonly List<(CanvasRect Card, Action Paint)> unpainted = [];

    /// <summary>The first card that wears a NEW tag.</summary>
    public CanvasRect? FirstNew { get; private set; }

    static Material GreyMat => greyMat = greyMat.IfAlive() ?? new Material("Velmora/ShopGrey") { Name = "shop grey" };

    /// <summary>
    /// The cast carries fx over by number, so it and ShopArt.Finish must keep the same numbering.
    /// ShopPanel.Preload calls this too, ahead of the first opening.
    /// </summary>
    public static Texture Swatch(Paint paint) => ShopArt.Ball(paint.css, (ShopArt.Finish)paint.fx, disc: false);

    /// <summary>Its ribbon grows to the left, and so upwards, where the word is long.</summary>
    public static void NewTag(CanvasPart parent, float cx, float cy, float w)
    {
        float h = TagAspect * w, most = 1.4f * w;
        var tag = Sign("new", parent, UiKit.Load("Shop/new_tag"), cx, cy, w, h);
        tag.KeepAspect = false;
        tag.Rect.Rotation = -15;
        UiKit.PictureShadow(tag, Colour.Black.WithAlpha(0.25f), 0, 2);
        var word = Heavy(Line("t", tag, Lang.T("Shop/New", "NEW"), w * 0.34f, Colour.White, new Rect(2, 0, most - 4, h), least: 8));
        float wide = Math.Clamp(word.Layout.Width + 8, w, most), longer = (wide - w) / 2;
        // With w 44 and a word 48 wide the ribbon becomes 56 wide, and longer is 6. The middle
        // moves 6 to the left and 1.6 up, 0.27 being about the slope of the 15 degree tilt, so the
        // right end stays put.
        UiKit.PlaceCentre(tag.Rect, cx - longer, cy - 0.27f * longer, wide, h);
        UiKit.Place(word, 2, 0, wide - 4, h);
        WordArt.CentreGlyphs(word, h / 2 - 0.6f);
    }

    public float ItemCardH(Item item, float w)
    {
        // A throwaway label: the same NameText that the card will use is laid out, measured and
        // destroyed at once, so that it doesn't stay in the list.
        var name = NameText(list.content, item, 0, w);
        float nameH = name.Rect.Size.Y;
        name.Node.DestroyNow();
        // Must add up to what ItemCard lays out: the name at picture height + 14, then the gap,
        // then the button, ending 10 above the bottom. For a mat's card 176 wide with a name 20
        // high that is 120 + 14 + 20 + 12 + 40 + 10 = 216.
        return PictureBox(item, w).Height + 14 + nameH + NameGap + ButtonH + 10;
    }

    public void ItemCard(Item item, Rect box)
    {
        var card = Card($"{item.Kind} {item.key}", "Shop/card", box);
        var picture = PictureBox(item, box.Width);
        bool owned = Owns(item), locked = !owned && !IsOpen(item), isNew = !shop.Collection && IsNew(item);
        if (item is Cosmetics.Mat mat)
            MatPicture(card, mat, picture);
        else
            TrayPicture(card, item, picture);

        // LockedPicture greys the pictures that exist by now, so it runs after the picture and
        // before the bow, the pill and the buttons, which keep their colours.
        if (locked)
            LockedPicture(card, picture);
        if (!owned && item.coins < 1 && !Ads.Offered)
            Bow(card);
        if (InUse(item))
            Pill(card, Lang.T("Shop/In_Use", "In use"), Colour.Hex(0x4F8A25), atRight: true);
        else if (Ads.Offered && !locked && !owned && item is { ads: > 1, coins: < 1 })
            Pill(card, Lang.T("Shop/Rare", "Rare"), Colour.Hex(0x8A4FC0), atRight: false);

        NameText(card, item, picture.Height + 14, box.Width);
        // The buttons of a row stand level, however many lines each name takes.
        CardButtons(card, item, new Rect(8, box.Height - ButtonH - 10, picture.Width, ButtonH));
        Marks(card, item.Id, Affordable(item), isNew);
    }

    public float PackCardH(Pack pack, float w) => Well(StickerArt.PackIds(pack.key).Count, w - 24).Height + WellTop + 6 + ButtonH + 12;

    public void PackCard(Pack pack, Rect box)
    {
        var card = Card("pack " + pack.key, "Shop/pkcard", box);
        string name = pack.Name;
        bool turned = RtlText.Has(name);
        UiKit.Img("ic", card, UiKit.Load("Shop/ic_" + pack.key), turned ? box.Width - 60.875f : 9, 12.04f, 51.875f, 32);
        Line("nm", card, name, 19, Ink, new Rect(turned ? 12 : 67.88f, 12, box.Width - 79.88f, 32),
            anchor: TextKit.FromStart(name, TextAnchor.MiddleLeft));
        var well = Stickers(card, StickerArt.PackIds(pack.key), box.Width - 24);

        var row = new Rect(12, well.YMax + 6, well.Width, ButtonH);
        if (OwnsPack(pack.key))
        {
            Own(card, pack.price > 0 ? Lang.T("Art/Owned", "Owned") : Lang.T("Art/Included", "Included"), row, centred: false);
        }
        else if (IsOpen(pack))
        {
            BuyButton(card, FormattableString.Invariant($"${pack.price}"), pack.price, row, () => shop.BuyCash(card, pack));
        }
        else
        {
            // Stickers not yet painted are on the card already as clear pictures, so they get the
            // grey material now and keep it when Show fills them in.
            LockedPicture(card, well);
            Locked(card, pack.opens, pack.price, row);
        }
        Marks(card, PackId(pack.key), AffordablePack(pack), !shop.Collection && IsNew(pack));
    }

    public void Tick(bool mayBeSeen)
    {
        PaintNearest();
        List<string>? seen = null;
        // Backwards, so that RemoveAt doesn't shift a card that is still to be checked.
        for (int i = unseen.Count - 1; mayBeSeen && i >= 0; i--)
        {
            var (card, id) = unseen[i];
            // Seen means 0.6 of the card's height in the window, or of the window's height if that
            // is less: a card 200 high in a window of 600 needs 120.
            if (InWindow(card) < 0.6f * MathF.Min(card.Size.Y, list.view.Size.Y))
                continue;
            (seen ??= []).Add(id);
            unseen.RemoveAt(i);
        }
        if (seen != null)
            MarkSeen(seen);
    }

    static bool InUse(Item item) => item switch
    {
        Cosmetics.Mat => item.key == MatColor,
        PropSkin skin => skin == PropSkinNow(skin.prop),
        _ => item == KitNow,
    };

    static string Count(Item item) => $"{AdsSeen(item)}/{item.ads}";

    static Rect PictureBox(Item item, float w) => new(8, 8, w - 16, (w - 16) * (item is Kit ? KitPicAspect : 0.75f));

    static Label NameText(CanvasPart parent, Item item, float y, float w) =>
        Lines("nm", parent, item.Name, 16, Ink, 8, y, w - 16, NameLine);

    /// <summary>How much of a card's height shows; below 0, how far outside the window it lies.</summary>
    float InWindow(CanvasRect card) =>
        MathF.Min(card.Size.Y - card.Position.Y, list.scroll + list.view.Size.Y) - MathF.Max(list.scroll, -card.Position.Y);

    /// <summary>One card a frame, from the window outwards and no further than a window's height.</summary>
    void PaintNearest()
    {
        int nearest = -1;
        for (int i = 0; i < unpainted.Count; i++)
        {
            // Until a candidate is found the bar is minus one window height, so cards further away
            // wait until the player scrolls nearer.
            if (InWindow(unpainted[i].Card) > (nearest < 0 ? -list.view.Size.Y : InWindow(unpainted[nearest].Card)))
                nearest = i;
        }
        if (nearest < 0)
            return;
        var paint = unpainted[nearest].Paint;
        unpainted.RemoveAt(nearest);
        paint();
    }

    CanvasRect Card(string name, string paper, Rect box)
    {
        var card = Box(name, list.content, box.X, box.Y, box.Width, box.Height);
        // The name bg is what LockedPicture goes by to leave the paper ungreyed. The plate reaches
        // 14 past the card on every side.
        Plate("bg", card, paper, -14, -14, box.Width + 28, box.Height + 28);
        return card;
    }

    static void MatPicture(CanvasRect card, Cosmetics.Mat mat, Rect box)
    {
        var (x, y, w, h) = box;
        UiKit.Rect("swatch shadow", card, new Colour(0.35f, 0.24f, 0.12f, 0.18f), x - 2, y + 2, w + 4, h + 4, UiKit.Round(11));
        UiKit.Rect("swatch rim", card, Colour.Hex(0xE6D3B3), x - 3, y - 3, w + 6, h + 6, UiKit.Round(11));
        var picture = Raw("mat", Mask("swatch", card, box, 8), MatArt.Swatch(mat), 0, 0, w, h);
        if (mat.art == "" || Resources.Load<Texture>("Mats/" + mat.art) is not { } art)
            return;
        // The share of the art's height that fills the box without distortion, for art of 1024 by
        // 1712: a box with h / w of 0.75 shows the middle 0.45.
        float band = MathF.Min(1, h / w * 1024 / 1712);
        (picture.Texture, picture.Uv) = (art, new Rect(0, 0.5f - band / 2, 1, band));
    }

    void TrayPicture(CanvasRect card, Item item, Rect box)
    {
        Paper.Well.PutStretchy("tray", card, box.X, box.Y, box.Width, box.Height);
        // The lens arm must stand before the general PropSkin arm. The name chosen here also
        // steers the shift, the shadow and the painting below.
        var (name, grown) = item switch
        {
            Kit => ("kit", 1),
            PropSkin { prop: "lens" } => ("lens", 1.08f),
            PropSkin => ("prop", 1),
            _ => ("ball", 1.05f),
        };
        var picture = Sign(name, card, null, box.Centre.X, box.Centre.Y, box.Width, box.Height * grown, Colour.Clear);
        // The magnifier lies in the upper part of its picture.
        if (name == "lens")
            picture.Rect.Position -= new Vector2(0, 0.1f * picture.Rect.Size.Y);
        if (name != "kit")
            UiKit.PictureShadow(picture, Colour.Hex(0x462A10, 0.3f), 1, 2);
        // Paints, lenses and thumbnails that are made already show at once; the rest wait for
        // PaintNearest.
        if (item is Paint || (item is PropSkin skin && (name == "lens" || PropThumbs.Made(skin))))
            Show();
        else
            unpainted.Add((card, Show));

        void Show() => (picture.Texture, picture.Colour) = (PictureOf(item), Colour.White);
    }

    static Texture? PictureOf(Item item) => item switch
    {
        Paint paint => Swatch(paint),
        Kit kit => UiKit.Load(kit.Picture)?.Texture,
        PropSkin { prop: "lens" } skin => Resources.Load<Sprite>(LensSprite(skin))?.Texture ?? PropBall(skin),
        PropSkin skin => PropThumbs.Get(skin) ?? PropBall(skin),
        _ => null,
    };

    /// <summary>
    /// The original skin takes its colour from PropPaint by prop, the others from their own css.
    /// Carbon is drawn with the gloss finish.
    /// </summary>
    static Texture PropBall(PropSkin skin) => ShopArt.Ball(skin.Original ? PropPaint.OriginalCss(skin.prop) : skin.css, skin.fx switch
    {
        PropFx.Metallic => ShopArt.Finish.Metallic,
        PropFx.Pearl => ShopArt.Finish.Pearl,
        PropFx.Gloss or PropFx.Carbon => ShopArt.Finish.Gloss,
        _ => ShopArt.Finish.None,
    }, disc: false);

    static Picture Mask(string name, CanvasRect card, Rect box, float corner)
    {
        // The shape itself isn't drawn; it clips what is put beneath it, so the picture must be a
        // child of the returned mask.
        var mask = UiKit.Rect(name, card, Colour.White, box.X, box.Y, box.Width, box.Height, UiKit.Round(corner));
        mask.Node.Add(new ShapeClip { ShowsShape = false });
        return mask;
    }

    static (int Columns, float Cell, float Side, float Height) Well(int stickers, float w)
    {
        // Five stickers in a width of 200 get 3 columns (196 / 62) and 2 rows, a cell of 61.3 and
        // a side of 59.3, hence a height of 134.7. The lower limit of 1 column keeps an empty pack
        // from dividing by zero.
        int columns = Math.Max(1, Math.Min(stickers, (int)((w - 4) / 62))), rows = Math.Max(1, (stickers + columns - 1) / columns);
        float cell = (w - 8 - 4 * (columns - 1)) / columns, side = Math.Clamp(cell - 2, 56, 92);
        return (columns, cell, side, side * rows + 4 * (rows - 1) + 12);
    }

    /// <summary>Gives the box of their well.</summary>
    Rect Stickers(CanvasRect card, List<string> ids, float w)
    {
        var (columns, cell, side, height) = Well(ids.Count, w);
        var well = new Rect(12, WellTop, w, height);
        ShopPictures.Tiled("stripes", Mask("stks", card, well, 10), "Shop/stripes", 0, 0, w, height);
        List<Picture> stickers = [];
        foreach (var (i, id) in ids.Index())
        {
            // 16 is the well's left edge at 12 plus 4 inside; the 6 on top is half of the 12 that
            // Well adds to the height.
            float cx = 16 + (cell + 4) * (i % columns) + cell / 2, cy = WellTop + 6 + (side + 4) * (i / columns) + side / 2;
            stickers.Add(Sign(id, card, null, cx, cy, side, side, Colour.Clear));
        }
        if (ids.Exists(id => StyleArt.Instance?.GetSticker(id) is { Painted: false }))
            unpainted.Add((card, Show));
        else
            Show();
        return well;

        // All at once, or the card would look half empty.
        void Show()
        {
            StickerArt.PaintAhead(ids);
            foreach (var (sticker, id) in stickers.Zip(ids))
                sticker.Colour = (sticker.Sprite = StickerArt.Icon(id)) == null ? Colour.Clear : Colour.White;
        }
    }

    void CardButtons(CanvasRect card, Item item, Rect row)
    {
        bool byAds = item.ads > 0 && Ads.Offered;
        if (InUse(item))
        {
            Own(card, Lang.T("Art/On_The_Bench", "On the bench"), row, centred: true);
        }
        else if (Owns(item) && item is Paint)
        {
            // An owned paint must be caught before the general owned case: ShopPanel.Use has no
            // arm for paints and would take it for a prop skin.
            Own(card, Lang.T("Art/Owned", "Owned"), row, centred: true);
        }
        else if (Owns(item))
        {
            Button(card, "use", Lang.T("Shop/Use", "Use"), row, () => shop.Use(item));
        }
        else if (!IsOpen(item))
        {
            Locked(card, item.opens, item.coins, row);
        }
        else if (item.coins > 0)
        {
            // Cash and adverts share the row: at 160 wide each button gets 77, with 6 between
            // them.
            var first = byAds ? row with { Width = (row.Width - 6) / 2 } : row;
            BuyButton(card, Hud.CashWords(item.coins), item.coins, first, () => shop.BuyCash(card, item));
            if (byAds)
                AdButton(card, item, Count(item), first with { X = first.XMax + 6 });
        }
        else if (byAds)
        {
            AdButton(card, item, Lang.T("Shop/Watch_Ad", "Watch ad {[p0]}", Count(item)), row);
        }
        else
        {
            // Here there is neither a price nor an advert to offer, yet the tap goes through
            // WatchAd, whose callback in ShopPanel gives the tip and rebuilds the cards.
            Button(card, "get", Lang.T("Shop/Get", "Get it free"), row, () => shop.WatchAd(item));
        }
    }

    Label Button(CanvasRect card, string kind, string words, Rect box, Action tap, string plate = "Shop/btn_use", float iconRoom = 0)
    {
        var button = Plate("btn " + kind, card, plate, box.X - 8, box.Y - 8, box.Width + 16, ButtonH + 16);
        Sinking.With(button, list.Item(Face(button, 8), tap));
        return Caption(button, words, 18, BlueLip, new Rect(13 + iconRoom, 6, box.Width - 10 - iconRoom, ButtonH), least: 11);
    }

    void BuyButton(CanvasRect card, string words, int price, Rect box, Action tap)
    {
        // With too little cash the button looks different but still takes the tap; the shop then
        // refuses and says why.
        bool tooDear = Economy.Cash < price;
        Savings(card, price, box);
        var label = Button(card, "buy", words, box, tap, tooDear ? "Shop/btn_short" : "Shop/btn_buy");
        label.Colour = tooDear ? new Colour(0.95f, 0.95f, 0.95f) : Colour.White;
        UiKit.TextShadow(label, tooDear ? ShortLip : GreenLip, 0, 2);
    }

    void AdButton(CanvasRect card, Item item, string words, Rect box)
    {
        const float iconRoom = 21;
        var label = Button(card, "ad", words, box, () => shop.WatchAd(item), iconRoom: iconRoom);
        // In a narrow card the count says more than the beginning of the words.
        if (UiKit.Width(label, words) > label.Rect.Size.X)
        {
            UiKit.SetSize(label, 18);
            TextKit.Words(label, Count(item));
        }
        // Icon and words are centred as one, after any change of words. The 8 converts from the
        // box to the plate, which begins 8 further left: a box of 77 and text of 30 give 21.
        float left = (box.Width - label.Layout.Width - iconRoom) / 2 + 8;
        UiKit.PictureShadow(UiKit.Img("play", label.Rect.Parent!, ShopArt.Play(), left, 18, 16, 16), BlueLip, 0, 2);
    }

    static void Own(CanvasRect card, string words, Rect row, bool centred)
    {
        const float tickRoom = 21;
        var label = Line("own", card, words, 20, OwnInk, row with { Width = row.Width - tickRoom }, anchor: TextAnchor.MiddleLeft);
        // Tick and words count as one block: centred in a row of 160, words 79 wide put the block
        // 30 from the row's left and the words at 51.
        float left = row.X + (centred ? (row.Width - label.Layout.Width - tickRoom) / 2 : 0);
        label.Rect.Position = label.Rect.Position with { X = left + tickRoom };
        Sign("tick", card, UiKit.Load("Icons/tick"), left + 9, row.Centre.Y, 19, 19, OwnInk);
    }

    /// <summary>
    /// What it will cost stands over the words, so that the player knows what to save for, or that it will be a gift. One that adverts unlock
    /// has no price.
    /// </summary>
    void Locked(CanvasRect card, int opens, int price, Rect row)
    {
        const float PriceH = 21;
        // ShopPanel.ButtonOf looks for this name and gives no button for a card that has it.
        var plate = UiKit.Rect(LockedName, card, Colour.Hex(0xDCD8D1), row.X, row.Y, row.Width, row.Height, UiKit.Round(12));
        string words = Lang.T("Shop/After_Level", "After job {[p0]}", opens);
        // The whole card takes the tap, not just the plate, and the refusal repeats when the thing
        // will open.
        list.Item(card, () => shop.Refuse(words, card));
        var (ink, room) = (Colour.Hex(0x6F6A62), new Rect(7, 0, row.Width - 14, row.Height));
        string? cost = price > 0 ? Hud.CashWords(price) : Ads.Offered ? null : Lang.T("Shop/Free", "Free");
        if (cost == null)
        {
            Line("t", plate, words, 16, ink, room, least: 10);
            return;
        }
        if (price > 0)
            Savings(card, price, row);
        Line("price", plate, cost, 18, Ink, room with { Y = 2, Height = PriceH });
        Line("t", plate, words, 13, ink, room with { Y = PriceH, Height = row.Height - PriceH - 2 }, least: 10);
    }

    /// <param name="atRight">On the picture's edge, where a thing that isn't owned yet may wear its NEW tag.</param>
    static void Pill(CanvasRect card, string words, Colour ink, bool atRight)
    {
        var pill = Plate("on", card, "Shop/on", 0, 0, 0, 0);
        var ring = UiKit.Rect("ring", pill, ink.WithAlpha(0.55f), 0, 0, 0, 0, Paper.PillRing.Cut(52, 24));
        var label = Line("t", pill, words, 12, ink, new Rect(0, 0, card.Size.X - 44, 23));
        float w = UiKit.Width(label, words) + 16;
        // On a card 176 wide, words of 44 give w 60: the right-hand pill starts at 99 and, being
        // 66 wide, ends 11 from the edge.
        UiKit.Place(pill, atRight ? card.Size.X - w - 17 : 1, atRight ? 11 : 1, w + 6, 30);
        UiKit.Fill(ring);
        UiKit.Place(label, 3, 3, w, 23);
    }

    /// <summary>Over the button of what the player can't pay for yet: how much of its price is saved.</summary>
    static void Savings(CanvasRect card, int price, Rect row)
    {
        const float H = 4, Inset = 6;
        // Cast before dividing, or whole numbers would give 0 for every sum short of the price. 30
        // of 120 is 0.25, which in a row 160 wide fills 37 of the 148.
        float share = (float)Economy.Cash / price, wide = row.Width - 2 * Inset;
        if (share is <= 0 or >= 1)
            return;
        var rail = UiKit.Rect("savings", card, Colour.Hex(0xDCD2BE), row.X + Inset, row.Y - H - 2.5f, wide, H, UiKit.Round(H / 2));
        UiKit.Rect("saved", rail, OwnInk, 0, 0, MathF.Max(H, share * wide), H, UiKit.Round(H / 2));
    }

    /// <summary>On a gift, so that nobody takes it for goods at a better price than those beside it.</summary>
    static void Bow(CanvasRect card)
    {
        var bow = Sign("bow", card, UiKit.Load("Shop/bow"), 18, 11, 44, 34);
        bow.Rect.Rotation = 14;
        UiKit.PictureShadow(bow, Colour.Black.WithAlpha(0.25f), 0, 2);
    }

    /// <summary>All that the card shows so far, but for its paper and its words, turns grey under a padlock.</summary>
    static void LockedPicture(CanvasRect card, Rect box)
    {
        foreach (var picture in card.Node.AllUnder<Picture>(inactiveToo: true).Where(picture => picture.Node.Name != "bg"))
            picture.Material = GreyMat;
        // The padlock is added after the loop, so it keeps its own colour.
        float side = 0.55f * MathF.Min(box.Width, box.Height);
        var padlock = Sign("padlock", card, UiKit.Load("Shop/padlock"), box.Centre.X, box.Centre.Y, side, side, LockGrey);
        padlock.Outline = new Rim(Colour.White.WithAlpha(0.45f), 1.2f);
    }

    void Marks(CanvasRect card, string id, bool affordable, bool isNew)
    {
        // Being built isn't being seen: the id waits here until Tick finds enough of the card in
        // the window.
        if (affordable && Unseen(id))
            unseen.Add((card, id));
        if (!isNew)
            return;
        NewTag(card, card.Size.X - 13, 6.625f, 44);
        // ShopPanel.SeeNew passes these to MarkNewSeen when the player changes tab or the shop
        // closes, not when a purchase rebuilds the screen.
        shop.newShown.Add(id);
        // Keeps the first one, so the cards must be built in the order in which they stand.
        FirstNew ??= card;
    }
}
