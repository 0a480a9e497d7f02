using Tarvik.Ads;

namespace Velmora.Player;

/// <summary>The banner along the lower edge of the screen, in the room that the stage keeps free for it.</summary>
sealed class BannerStrip
{
    /// <summary>Over the game's own panels, under popups.</summary>
    const int Order = ComponentHost.PopupOrder - 10;

    readonly UiLayer layer = new("Banner", Order);
    readonly CanvasRect strip;
    readonly Label words;

    public BannerStrip()
    {
        strip = UiKit.NewRect("strip", layer.canvas);
        (strip.AnchorMin, strip.AnchorMax, strip.Pivot) = (Vector2.Zero, Vector2.UnitX, Vector2.Zero);
        UiKit.Fill(UiKit.Rect("paper", strip, Colour.Hex(0xFBF3E1), 0, 0, 0, 0));
        var edge = UiKit.Rect("edge", strip, Colour.Hex(0xE3D3B4), 0, 0, 0, 2);
        (edge.Rect.AnchorMin, edge.Rect.AnchorMax) = (Vector2.UnitY, Vector2.One);
        words = UiKit.Txt("words", strip, 16, Paper.TitleInk, TextAnchor.MiddleCentre, 0, 0, 0, 0);
        UiKit.Fill(words, 16, 0, 16, 0);
        UiInput.Add(layer, strip, null);
    }

    public void Show(LocalAdvert advert, float pixels)
    {
        strip.Size = new Vector2(0, pixels / layer.canvas.ScaleFactor);
        UiKit.Fitted(words, $"Test banner · Bristle & Sons, soft brushes · ${advert.Cpm:0.00}");
        layer.Shown = true;
    }

    public void Hide() => layer.Shown = false;
}
