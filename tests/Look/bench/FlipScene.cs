using GameTests;
using Testing;

namespace Look;

/// <summary>"flips-KEY", for every device: how two taps leave it, from the start, and each time that the player has turned it some other way.</summary>
sealed class FlipScene() : DeviceExhibit<FlipScene>("flips")
{
    static readonly Vector3[] Turns = [new(50, 0, 0), new(-60, 30, 0), new(0, 0, 50), new(0, 130, 0), new(100, 0, 40), new(20, 60, 90)];

    protected override int StripColumns => 8;

    protected override void Show()
    {
        var level = MatBench.Open(Key, (int)(475 * Scale), (int)(844 * Scale));
        Rig.Seconds(3);
        AddToStrip();
        FlipTwice();
        foreach (var turn in Turns)
        {
            level.device.LocalRotation = Maths.Euler(turn.X, turn.Y, turn.Z) * level.View.startQuat;
            Rig.Frames();
            AddToStrip();
            FlipTwice();
        }

        void FlipTwice()
        {
            for (int flip = 0; flip < 2; flip++)
            {
                level.View.FlipNext(null);
                Rig.Seconds(1);
                AddToStrip();
            }
        }
    }
}
