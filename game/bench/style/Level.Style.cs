using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

// Paint and stickers. There is nothing to paint with yet, so every wish counts as fulfilled.
public sealed partial class Level
{
    public static Paint[] PAINTS => palette;

    /// <summary>Places in the palette: the paint that the customer wants and the one that the player picked; -1 for none.</summary>
    public int paintWantIx = -1, paintPick = -1;

    /// <summary>The wanted colour's name when the coat came out in another.</summary>
    public string wrongPaint = "";
    public Economy.Ask paintAsk, stickerAsk;

    public Part? stylePart;
    public bool paintHasP, coatFinishing;

    /// <summary>The sticker under the finger.</summary>
    public Node? stickerDrag;

    public int PlacedStickers => 0;

    TweenTask StyleStep()
    {
        phase = Phase.Style;
        GrantStyleWishes();
        paintAsk = parts.Exists(part => part.paintWant) ? Economy.Ask.Right : Economy.Ask.None;
        stickerAsk = parts.Exists(part => part.stickerWant) ? Economy.Ask.Right : Economy.Ask.None;
        return Finish();
    }

    void TickPaint(float dt) { }

    public bool PaintLoaded() => false;

    public void PaintPath(float x, float y) { }

    public void PaintFlush() { }

    public void PaintLiftFinish() { }

    public void PeelAt(float x, float y) { }

    JArray SavePaint() => [];

    void LoadPaint(JToken all) { }

    JArray SaveStickers() => [];

    void LoadStickers(JToken all) { }
}
