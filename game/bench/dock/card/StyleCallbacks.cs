namespace Velmora.Bench;

/// <summary>What the style card reports. Points are stage points; a drag that is broken off ends far off the stage.</summary>
public sealed class StyleCallbacks
{
    public Action<int>? PickColor, PickSize;

    /// <summary>In percent.</summary>
    public Action<float>? StickerScale;

    /// <summary>The slider is let go.</summary>
    public Action? StickerScaled;
    public Action<string, float, float>? StickerStart;
    public Action<float, float>? StickerMove, StickerEnd;

    /// <summary>The handles of the sticker in hand on the device. It turns after the finger; true if the handle was only clicked.</summary>
    public Action? StickerPeel;
    public Action<Vector2>? StickerTurn;
    public Action<bool>? StickerTurned;
    public Action<string>? PickPack;
    public Action? StickerDone, PaintDone, BuyMore;
}
