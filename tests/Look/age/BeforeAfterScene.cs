/*
 * Opens a device's job, pictures it in two poses, then cleans, renews and mends its parts in place
 * and pictures the same poses again. AroundDevice crops the screen to a square as wide as the
 * screen, and CleanTiersScene uses it too. BenchGame is disabled before the device is posed by
 * hand.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>"before-after-KEY": a device as its job brings it and as it leaves, from the front and as it is first met.</summary>
sealed class BeforeAfterScene() : DeviceExhibit<BeforeAfterScene>("before-after")
{
    protected override int StripColumns => 2;

    /// <summary>The square of the screen that the device stands in.</summary>
    public static Texture AroundDevice(Level level)
    {
        var screen = Rig.Picture();
        int side = screen.Width, middle = (int)level.world.ToScreen(level.world.Project(level.device.Position)).Y;
        // Keeps the square on the screen, which must be at least as high as it is wide: at 400 by
        // 800 with the device at 700, 500 is clamped to 400.
        int bottom = Math.Clamp(middle - side / 2, 0, screen.Height - side);
        var square = new Texture(side, side);
        square.Write(screen.Pixels.Slice(bottom * side * 4, side * side * 4));
        return square;
    }

    protected override void Show()
    {
        var level = MatBench.Open(Key, Screen.Width, Screen.Height);
        Rig.Seconds(3);
        var start = level.device.LocalRotation;
        var front = level.data.finishRot is [var x, var y, var z, var w] ? new Quaternion(x, y, z, w) : Maths.Euler(0, 0, 180);
        BenchGame.Instance!.Enabled = false;

        Texture[] before = [Posed(front), Posed(start)];
        foreach (var part in level.parts)
        {
            level.Cleaning.DirtOf(part)?.Finish(1);
            level.Cleaning.DirtOf(part)?.Update();
            DeviceLook.Renew(part.obj);
            Damage.Remove(part.obj);
        }
        // Each row of two holds one pose, before on the left and after on the right.
        Array.ForEach([before[0], Posed(front), before[1], Posed(start)], AddToStrip);

        Texture Posed(Quaternion turn)
        {
            level.device.LocalRotation = turn;
            return AroundDevice(level);
        }
    }
}
