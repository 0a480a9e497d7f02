using Tarvik.UI;
using Velmora.MiniGames;

namespace Velmora.UIKit;

/// <summary>Gives the SDK's interface components their place among the game's own screens.</summary>
public static class ComponentHost
{
    /// <summary>Over every panel of the game, under a mini-game and an advert's curtain.</summary>
    public const int PopupOrder = 800;

    public static void Start()
    {
        PointerEvents.OrderBelow = OrderAt;
        UiInput.OverlayClaims += PointerEvents.Takes;
        var popups = new Node("Popups").Add<UIManager>();
        // The layer comes with the first popup: until then there is nothing to draw.
        popups.onUIPopupBeforeOpen += () => popups.rootStorePopup = popups.rootStorePopup.IfAlive() ?? MakeLayer();
    }

    static CanvasRect MakeLayer()
    {
        var room = UiKit.NewRect("popups", new UiLayer("Popups", PopupOrder).canvas);
        (room.AnchorMin, room.AnchorMax) = (Vector2.Zero, Vector2.One);
        room.SetOffsets(Vector2.Zero, Vector2.Zero);
        return room;
    }

    /// <summary>Of what a press there would meet in the game.</summary>
    static int OrderAt(Vector2 pixel)
    {
        if (Velmora.MiniGames.MiniGames.IsOpen)
            return MiniGameView.SortOrder;
        return UiKit.World is { } world && UiInput.Hit(world.ToStage(pixel)) is { } target ? target.layer.order : int.MinValue;
    }
}
