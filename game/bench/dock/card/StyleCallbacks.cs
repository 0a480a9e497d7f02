namespace Velmora.Bench;

/// <summary>What the style card reports. Points are stage points; a drag that is broken off ends far off the stage.</summary>
public sealed class StyleCallbacks
{
    public Action<int>? PickColor, PickSize;

    /// <summary>In percent.</summary>
    public Action<float>? StickerScale;

    public Action<string, float, float>? StickerStart;
    public Action<float, float>? StickerMove, StickerEnd;
    public Action<string>? PickPack;
    public Action? StickerDone, PaintDone, BuyMore;
}
