using GameTests;
using Testing;

namespace Look;

/// <summary>
/// The telephone brushed from the front, with the hand that shows the way to the rest; the gap under the handset after some more strokes; and
/// the far side, before and after it is brushed.
/// </summary>
sealed class PaintReachScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        var pose = level.device.Rotation;
        Lean(35);
        Brush(-1, 1);
        Rig.Seconds(3);
        AddToStrip();
        Brush(-0.62f, -0.5f);
        Lean(-70);
        Lean(-50);
        Brush(-0.2f, 0.2f);

        void Lean(float degrees)
        {
            level.device.Rotation = Maths.AngleAxis(degrees, level.world.cam.Node.Right) * pose;
            Rig.Seconds(0.5);
            AddToStrip();
        }

        void Brush(float top, float bottom)
        {
            var hand = level.Dip();
            for (int row = 0; row < 12; row++)
                hand.Sweep(level.OnStylePart(row % 2 == 0 ? -1 : 1, float.Lerp(top, bottom, row / 11f)), 14);
            hand.Release();
            Rig.Seconds(0.5);
            AddToStrip();
        }
    }
}
