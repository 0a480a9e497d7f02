/*
 * Takes the viewer as it opens, then tilts its pivot by 55 degrees, explodes the device and waits
 * a second before the next picture.
 */
using Testing;

namespace Look;

/// <summary>The developers' viewer, assembled and exploded.</summary>
sealed class DeviceViewerScene : Exhibit
{
    public override string Name => "viewer";

    protected override void Show()
    {
        var viewer = Velmora.Tools.ViewerScene.Open();
        Rig.Frames(2);
        AddToStrip();
        viewer.Pivot.Rotation = Maths.Euler(0, 0, 55);
        viewer.ToggleExplode();
        Rig.Seconds(1);
        AddToStrip();
    }
}
