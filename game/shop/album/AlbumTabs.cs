using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// What a tap on the HUD does: the ticket and its tab open the album, the tile and the cash the shop, and during a replay a button leads
/// back. The areas lie on the HUD's pieces and move with them; a layer of their own switches them all.
/// </summary>
sealed class AlbumTabs
{
    const int TabOrder = 12;
    const float DotSeconds = 0.3f;

    readonly BenchGame game;
    readonly ShopPanel shop;
    readonly AlbumPanel album;
    readonly Picture shopDot;
    Action? onBack;
    float shopDotT;

    public AlbumTabs(BenchGame game, ShopPanel shop, AlbumPanel album)
    {
        (this.game, this.shop, this.album) = (game, shop, album);
        Layer = new UiLayer("Album tabs", TabOrder, game.Node);
        var hud = game.Hud;
        hud.AlbumOffered = hud.ShopOffered = true;

        // The new photo is on its way until Done shows.
        Func<bool> live = () => Live, albumLive = () => Live && (!game.Flow.PayDue || game.Flow.DoneShown);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("album ticket hit", hud.ticket.Root)), TapAlbum, active: albumLive, sub: 1);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("album tab hit", hud.AlbumTab), -10, -4, -10, -18), TapAlbum, active: albumLive, sub: 2);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("cash hit", hud.Piece("lcd")!), 8, 4), TapCash, active: () => Free, sub: 1);

        var tile = hud.Piece("shop")!;
        UiInput.Add(Layer, Box("shop tab", tile, 6, 4, 60, 65), TapShop, active: live, sub: 2);
        shopDot = UiKit.Rect("shop dot", tile, Colour.Hex(0x6E1712), 51, 7, 17, 17, UiKit.Circle());
        UiKit.Rect("dot", shopDot, Colour.Hex(0xF0362B), 1.5f, 1.5f, 14, 14, UiKit.Circle());

        Back = UiKit.Img("album back", tile, null, 74, -1.5f, 67, 70);
        Sinking.With(Back, UiInput.Add(Layer, Box("hit", Back, 9, 12, 46, 46), () => onBack?.Invoke(), active: BackLive, sub: 3));
        shopDot.Node.Active = Back.Node.Active = false;
    }

    public UiLayer Layer { get; }
    public Picture Back { get; }

    public bool Live => Free && game.Hud.TicketShown;

    /// <summary>Enough for the cash, which stays when a bill hides the buttons.</summary>
    bool Free =>
        game.Flow is { Cinematic: false, StyleUp: false, Talking: false, BillUp: false, SettingsOpen: false, OverlayOpen: false }
        && !CheatView.PickerOpen() && !MiniGames.MiniGames.IsOpen;

    public void OfferBack(Action? back)
    {
        (onBack, Back.Node.Active) = (back, back != null);
        if (back != null)
            Back.Sprite = UiKit.Load("Album/hudback");
    }

    public void Tick(float dt)
    {
        Layer.Shown = !game.Flow.Cinematic && !CheatView.UiHidden;
        if ((shopDotT -= dt) > 0)
            return;
        shopDotT = DotSeconds;
        shopDot.Node.Active = !shop.IsOpen && !game.Flow.BillUp && Cosmetics.ShopDot();
    }

    bool BackLive() => !game.Flow.Cinematic && !game.Flow.StyleUp && !album.IsOpen && game.Hud.TicketShown;

    void TapAlbum()
    {
        if (game.Level is not { Hands.HandsBusy: true })
            album.Open();
    }

    void TapShop()
    {
        game.Hud.PopButton("shop");
        shop.TapOpen();
    }

    void TapCash()
    {
        if (CheatAccess.On)
        {
            Economy.Add(10, Economy.Cheat, null);
            game.Hud.SetCash(Economy.Cash);
        }
        shop.TapOpen();
    }
}
