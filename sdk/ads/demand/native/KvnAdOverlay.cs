/*
 * Covers the screen in black while its node is active. Instance builds the canvas on first use,
 * and again once the old one is gone; Make leaves it inactive, so nothing is seen until Show.
 */
using Tarvik.UI;

namespace Tarvik.Ads;

/// <summary>The black screen that hides the game between a full-screen advert and the native one after it.</summary>
public sealed class KvnAdOverlay : Component
{
    const int SortingOrder = 990;

    static KvnAdOverlay? _instance;

    static KvnAdOverlay() => App.Stopped += () => _instance = null;

    public static KvnAdOverlay Instance => _instance.IfAlive() ?? (_instance = Make());

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    static KvnAdOverlay Make()
    {
        var canvas = Canvas.Create("KvnAdOverlay", SortingOrder);
        // Anchors from corner to corner with zero extra size stretch the panel over the canvas.
        var black = CanvasRect.Create("BlackPanel", canvas.Node);
        (black.AnchorMin, black.AnchorMax, black.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        black.Node.Add(new Picture { Colour = Colour.Black });
        black.Node.Add<PointerTarget>();
        canvas.Node.Active = false;
        return canvas.Node.Add<KvnAdOverlay>();
    }
}
