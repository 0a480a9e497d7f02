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

    readonly GameFlow flow;
    readonly AlbumPanel album;
    readonly Picture shopDot;
    Action? onBack;
    float shopDotT;

    public AlbumTabs(GameFlow flow, AlbumPanel album)
    {
        (this.flow, this.album) = (flow, album);
        Layer = new UiLayer("Album tabs", TabOrder, flow.game.Node);
        var hud = flow.game.Hud;
        hud.AlbumOffered = hud.ShopOffered = true;

        // The new photo is on its way until Done shows.
        Func<bool> live = () => Live, albumLive = () => Live && (!flow.JobEnd.PayDue || flow.extras.DoneShown);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("album ticket hit", hud.ticket.Root)), TapAlbum, active: albumLive, sub: 1);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("album tab hit", hud.AlbumTab), -10, -4, -10, -18), TapAlbum, active: albumLive, sub: 2);
        UiInput.Add(Layer, UiKit.Fill(UiKit.NewRect("cash hit", hud.Piece("lcd")!), 8, 4), TapCash, active: live, sub: 1);

        var tile = hud.Piece("shop")!;
        UiInput.Add(Layer, Box("shop tab", tile, 6, 4, 60, 65), TapShop, active: live, sub: 2);
        shopDot = UiKit.Rect("shop dot", tile, Colour.Hex(0x6E1712), 51, 7, 17, 17, UiKit.Circle());
        UiKit.Rect("dot", shopDot, Colour.Hex(0xF0362B), 1.5f, 1.5f, 14, 14, UiKit.Circle());

        Back = UiKit.Img("album back", tile, null, 5.5f, 63, 67, 70);
        Sinking.With(Back, UiInput.Add(Layer, Box("hit", Back, 9, 12, 46, 46), () => onBack?.Invoke(), active: BackLive, sub: 3));
        shopDot.Node.Active = Back.Node.Active = false;
    }

    public UiLayer Layer { get; }
    public Picture Back { get; }

    public bool Live =>
        flow is { Cinematic: false, StyleUp: false, Talking: false, bill.Up: false, settings.IsOpen: false, OverlayOpen: false }
        && !flow.cheats.PickerOpen && !MiniGames.MiniGames.IsOpen && flow.game.Hud.TicketShown;

    public void OfferBack(Action? back)
    {
        (onBack, Back.Node.Active) = (back, back != null);
        if (back != null)
            Back.Sprite = UiKit.Load("Album/hudback");
    }

    public void Tick(float dt)
    {
        Layer.Shown = !flow.Cinematic && !CheatView.UiHidden;
        if ((shopDotT -= dt) > 0)
            return;
        shopDotT = DotSeconds;
        shopDot.Node.Active = !flow.shop.IsOpen && Cosmetics.ShopDot();
    }

    bool BackLive() => !flow.Cinematic && !flow.StyleUp && !album.IsOpen;

    void TapAlbum()
    {
        if (flow.Level is not { HandsBusy: true })
            album.Open();
    }

    void TapShop()
    {
        flow.game.Hud.PopButton("shop");
        flow.shop.TapOpen();
    }

    void TapCash()
    {
        if (Cheats.On)
        {
            Economy.Add(10, Economy.Cheat, null);
            flow.game.Hud.SetCash(Economy.Cash);
        }
        flow.shop.TapOpen();
    }
}
