using Testing;

namespace Look;

/// <summary>A cord under repair: torn, with a piece of tape on it, and mended.</summary>
sealed class TapeCordScene : TapeExhibit
{
    protected override void Show()
    {
        Open(5);
        AddToStrip();
        Lay(0);
        AddToStrip();
        Lay(1, 2, 3);
        Rig.Seconds(0.6);
        AddToStrip();
    }
}
