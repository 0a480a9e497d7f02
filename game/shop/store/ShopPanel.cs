using static Velmora.Player.Cosmetics;

namespace Velmora.Shop;

/// <summary>
/// The shop: its opening and closing, and what a tap on a card does. As the collection it shows only what the player owns. Whenever
/// something changes, the <see cref="ShopScreen"/> is built anew.
/// </summary>
public sealed class ShopPanel(BenchGame game)
{
    public const int Order = 50;

    /// <summary>What wears a NEW tag on the tab that is open, or wore one when it was opened.</summary>
    internal readonly HashSet<string> newShown = [];

    ShopScreen? screen;
    Action? whenLeft;
    Queue<Action>? toPaint;

    public bool IsOpen => screen != null;

    /// <summary>The key of the tab, which is kept while the shop is closed.</summary>
    public string View { get; private set; } = "mats";

    public bool Collection { get; private set; }

    public bool ScrollLocked
    {
        set => screen?.List.Locked = value;
    }

    public Rect? ListStageRect => screen == null ? null : UiInput.StageRect(screen.Layer, screen.List.view);
    public float ScrollNow => screen?.List.scroll ?? 0;
    public float ScrollMax => screen?.List.max ?? 0;
    public Vector2? CloseCentre => PanelKit.CentreOf(screen?.Layer, PanelKit.Child(screen?.Book, "x"));

    public Vector2? TabCentre(string key) => PanelKit.CentreOf(screen?.Layer, PanelKit.Child(screen?.Page, "tab " + key));

    /// <summary>Scrolls to a card of this tab, and gives the middle of its first button.</summary>
    public Vector2? CardButton(string key)
    {
        string kind = View is "mats" or "paints" or "props" or "kits" ? View[..^1] : "pack";
        return PanelKit.CentreOf(screen?.Layer, ButtonOf($"{kind} {key}", reveal: true));
    }

    /// <summary>The first button of a mat's card, or on any other tab of a pack's.</summary>
    public CanvasRect? CardButtonPiece(string key, bool reveal) => ButtonOf((View == "mats" ? "mat " : "pack ") + key, reveal);

    /// <summary>Opens on the tab that was open last.</summary>
    public void TapOpen()
    {
        if (game.Level is not { Hands.HoldingSomething: true })
            Open(null);
    }

    /// <param name="tab">None for the one that was open last.</param>
    public void Open(string? tab) => Open(tab, collection: false);

    /// <param name="left">What the player comes back to.</param>
    public void OpenCollection(Action? left = null)
    {
        if (IsOpen)
            return;
        Open(null, collection: true);
        whenLeft = left;
    }

    /// <summary>Opens a tab at the first thing that is new there.</summary>
    public void OpenNew(string tab)
    {
        if (IsOpen)
            return;
        Open(tab);
        screen!.RevealFirstNew();
    }

    public void ViewNext(string? tab) => View = IsOpen ? View : tab ?? View;

    public void Close()
    {
        if (screen == null)
            return;
        GameAudio.PanelClose();
        Dissolve.Begin();
        SeeNew();
        screen.Layer.Destroy();
        (screen, whenLeft) = (null, null);
    }

    /// <summary>As the player closes it.</summary>
    internal void Leave()
    {
        var left = whenLeft;
        Close();
        left?.Invoke();
    }

    /// <summary>Has the first tabs' pictures painted, one a frame, so that the first opening needn't.</summary>
    public void Preload()
    {
        if (App.Unseen)
            return;
        string[] pieces = ["book", "card", "cash", "on", "pkcard", "x", "tab_on", "tab_off", .. Packs.Select(pack => "ic_" + pack.key)];
        toPaint ??= new Queue<Action>(
        [
            .. pieces.Select(Later<string>(name => UiKit.Load("Shop/" + name))),
            .. ShopPictures.Tiles.Select(tile => tile.Path).Select(Later<string>(path => Resources.Load<Texture>(path))),
            .. Mats.Select(Later<Cosmetics.Mat>(MatArt.Swatch)),
            .. Paints.Select(Later<Paint>(ShopCards.Swatch)),
            () => UiKit.Load("Album/book"),
            () => ShopArt.Play(),
        ]);

        static Func<T, Action> Later<T>(Func<T, object?> paint) => thing => () => paint(thing);
    }

    public void Tick(float dt)
    {
        if (screen is { Outgrown: true })
            Rebuild(sameView: true);
        if (screen != null)
            screen.Tick(dt);
        else if (toPaint is { Count: > 0 } && game.Level is not { Hands.HandsBusy: true })
            toPaint.Dequeue()();
    }

    internal void Switch(string tab)
    {
        SeeNew();
        View = tab;
        Rebuild(sameView: false);
        screen!.RevealFirstNew();
    }

    internal void BuyCash(CanvasRect card, Item item) => Sold(card, BuyWithCash(item), GotText(item), hasAd: Ads.Offered && item.ads > 0);

    internal void BuyCash(CanvasRect card, Pack pack) =>
        Sold(card, BuyPack(pack.key), Lang.T("Shop/Added_To_Your_Stickers", "\"{[p0]}\" added to your stickers!", pack.Word), hasAd: false);

    internal void WatchAd(Item item)
    {
        if (Ads.Busy)
            return;
        Cosmetics.WatchAd(item, (watched, owned) =>
        {
            if (screen == null)
                return;
            int seen = AdsSeen(item);
            if (!watched)
                Refuse(Ads.NoAdToShow ? Ads.NoAdText : Lang.T("Shop/The_Ad_Didn_T_Finish", "The ad didn't finish, so it didn't count"));
            else if (owned)
                Answer("sparkle", GotText(item));
            else
                Answer("tick", Lang.T("Shop/Ad_Watched_To_Go", "Ad {[p0]}/{[p1]} watched · {[p2]} to go", seen, item.ads, item.ads - seen));
        });
    }

    internal void Use(Item item)
    {
        (var choose, string tip) = item switch
        {
            Cosmetics.Mat => ((Action<string>)SetMatColor, Lang.T("Shop/New_Mat_Laid_Out", "New mat laid out!")),
            Kit => (SetKit, Lang.T("Shop/New_Tool_Kit_On_The", "New tool kit on the bench!")),
            _ => (SetPropSkin, Lang.T("Shop/New_Colours_On_The_Desk", "New colours on the desk!")),
        };
        choose(item.key);
        Answer("place", tip);
    }

    string GotText(Item item) => item switch
    {
        Cosmetics.Mat => Lang.T("Shop/Mat_Bought", "{[p0]} mat bought!", item.Word),
        Paint when game.Level is { phase: Phase.Style, Styling.PaintIsAsked: true } =>
            Lang.T("Shop/Is_On_Your_Palette", "\"{[p0]}\" is on your palette!", item.Word),
        Paint => Lang.T("Shop/Ready_For_Your_Next_Paint", "\"{[p0]}\" is ready for your next paint job!", item.Word),
        PropSkin skin => Lang.T("Shop/Text", "{[p0]}: {[p1]}!", PropWord(skin.prop), item.Word),
        Kit => Lang.T("Shop/Tool_Kit_On_The_Bench", "\"{[p0]}\" tool kit on the bench!", item.Word),
        _ => item.Name,
    };

    void Open(string? tab, bool collection)
    {
        if (IsOpen)
            return;
        (Collection, View) = (collection, tab ?? View);
        GameAudio.PanelOpen();
        screen = new ShopScreen(this, game.Node, openT: 0);
        UiInput.Settle(screen.Layer);
    }

    void Sold(CanvasRect card, bool paid, string tip, bool hasAd)
    {
        if (!paid)
        {
            string tooDear = hasAd
                ? Lang.T("Shop/Not_Enough_Cash_Or_Watch", "Not enough cash · or watch an ad")
                : Lang.T("Shop/Not_Enough_Cash", "Not enough cash");
            Refuse(tooDear, card);
            return;
        }
        Answer("sparkle", tip);
        game.Hud.SetCash(Economy.Cash);
        screen!.BlinkCash();
    }

    public void Refuse(string tip, CanvasRect? card = null)
    {
        GameAudio.Play("error");
        if (card != null)
            screen!.Shake(card);
        screen!.Tip(tip);
    }

    void Answer(string sound, string tip)
    {
        GameAudio.Play(sound);
        Rebuild(sameView: true);
        screen!.Tip(tip);
        // Another button may now lie where the second half of a double click comes down.
        UiInput.Settle(screen.Layer);
    }

    void Rebuild(bool sameView)
    {
        float scroll = sameView ? ScrollNow : 0;
        Dissolve.Begin();
        screen!.Layer.Destroy();
        screen = new ShopScreen(this, game.Node, openT: 1, scroll);
    }

    void SeeNew()
    {
        MarkNewSeen(newShown);
        newShown.Clear();
    }

    CanvasRect? ButtonOf(string cardName, bool reveal)
    {
        if (PanelKit.Child(screen?.List.content, cardName) is not { } card || card.Node.FindDeep(ShopCards.LockedName) != null
            || card.Node.FindDeep("hit")?.Get<CanvasRect>() is not { } hit)
            return null;
        if (reveal)
            screen!.Reveal(card);
        return hit;
    }
}
