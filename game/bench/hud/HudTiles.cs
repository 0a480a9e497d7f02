/*
 * Lays out two rects on the HUD layer and animates the shop's art. Layout puts the album's rect
 * beside the cash display, and the shop on the same spot or below the display, depending on how
 * far left the ticket reaches. Pop only restarts a timer, which Tick runs out while scaling the
 * art.
 */
namespace Velmora.Bench;

/// <summary>The shop's tile, beside the cash display or below it, and the album's anchor. Their panels take the taps.</summary>
sealed class HudTiles
{
    public const float TileW = 72, TileH = 78;

    const float LcdW = 148, LcdH = 79, TileGap = 8, PopSeconds = 0.3f;

    readonly CanvasRect album, shop, art;
    readonly Vector2 lcdAt;
    float popped = PopSeconds;

    public HudTiles(UiLayer layer, Rect lcd)
    {
        lcdAt = lcd.Min;
        album = UiKit.NewRect("album", layer.stage);
        shop = UiKit.NewRect("shop", layer.stage);
        art = UiKit.Img("art", shop, UiKit.Load("Hud2d/shop"), 36, 34, TileW, TileH).Rect;
        art.Pivot = new Vector2(0.5f, 44 / TileH);
    }

    public bool ShopOffered { get; set; }

    /// <summary>Of the tile beside the cash.</summary>
    public float Right => lcdAt.X - HudArt.ButtonFace.Min.X + LcdW + TileW;

    public void Layout(float ticketLeft, float safeTop)
    {
        var corner = lcdAt + new Vector2(0, safeTop) - HudArt.ButtonFace.Min;
        Vector2 beside = corner + new Vector2(LcdW, 14), below = corner + new Vector2(12, LcdH + TileGap);
        var shopAt = ticketLeft - 6 >= lcdAt.X + LcdW + HudArt.ButtonFace.Width ? beside : below;
        UiKit.Place(album, beside.X, beside.Y, TileW, TileH);
        UiKit.Place(shop, shopAt.X, shopAt.Y, TileW, TileH);
        // The shop also follows the album rect's node, so switching that off hides both.
        shop.Node.Active = ShopOffered && album.Node.Active;
    }

    public void Pop(string name)
    {
        if (name == shop.Node.Name)
            popped = 0;
    }

    /// <summary>A quick squash, then a little too large.</summary>
    public void Tick(float dt)
    {
        popped = MathF.Min(PopSeconds, popped + dt);
        float u = popped / PopSeconds, swing = u < 1 ? MathF.Sin(MathF.PI * u) : 0;
        // Below 1 while u < 2/3, as 0.12 * (1 - u) then outweighs 0.04, and above 1 after: about
        // 0.965 at u = 0.25 and 1.009 at u = 0.9.
        art.Scale = new Vector2(1 + 0.04f * swing - 0.12f * (1 - u) * swing);
    }
}
