/*
 * Fills the device's screen with random greys on each frame while a hiss of the same 1.1 seconds
 * sounds, then restores the screen and chimes. Without a screen it ends after the first wait.
 */
namespace Velmora.Bench;

/// <summary>Snow and a hiss, then the picture and a chime.</summary>
public sealed class TealTvShow(Level level) : DeviceShow(level)
{
    protected override async TweenTask Play()
    {
        await Wait(0.25f);
        if (ShowScreenOf() is not { } screen)
            return;
        // One buffer, a pixel for each on the screen, is refilled throughout.
        var snow = new Pixel[screen.W * screen.H];
        Synth20.Noise(1.1f, 3000, 0.3f, 0.06f);
        await ShowLoop(1.1f, (_, _, _) =>
        {
            foreach (ref var flake in snow.AsSpan())
            {
                int grey = Chance.Below(256);
                flake = (grey, grey, grey);
            }
            screen.Pixels(snow);
        });
        screen.Restore();
        Synth20.Tune(0.12f, "triangle", 0.05f, 1.5f, 0, (72, 1), (77, 1), (81, 1), (84, 3));
    }
}
