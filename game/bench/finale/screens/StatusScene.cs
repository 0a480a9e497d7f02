/*
 * Draws a small status display afresh on each call: a gradient, a pulsing heart, five bars and a
 * battery, with a blinking ornament last. Everything follows from the time passed in, so no state
 * is kept between frames.
 */
namespace Velmora.Bench;

/// <summary>A beating heart, five level bars and a battery that charges.</summary>
public sealed class StatusScene() : ScreenScene(48, blocky: true)
{
    static readonly Pixel[] BarCols = [(255, 90, 90), (255, 170, 60), (255, 225, 70), (90, 220, 120), (80, 170, 255)];

    public override Pixel Backdrop => (26, 28, 64);

    public override void Draw(PixelScreen s, float t)
    {
        // The share of purple is above zero only in the bottom seven rows, where it climbs to 7/8.
        for (int y = 0; y < s.h; y++)
            s.Row(y).Fill(Pixel.Mix(Backdrop, (70, 40, 110), (y - s.h + 8) / 8f));

        // The sixth power keeps the heart at rest for most of its cycle and makes each beat short,
        // from 6.5 up to 8.125.
        float size = 6.5f * (1 + 0.25f * MathF.Pow(MathF.Max(0, MathF.Sin(7 * t)), 6));
        for (int y = -8; y <= 8; y++)
        {
            for (int x = -9; x <= 9; x++)
            {
                if (PixelScreen.InHeart(x / size, -(y + 1.5f) / size))
                    s.Px(10 + x, s.h / 2 + y, y <= -3 && x <= -3 ? (255, 170, 190) : (255, 72, 110));
            }
        }

        for (int bar = 0; bar < BarCols.Length; bar++)
        {
            int height = Math.Max(2, Round((0.35f + 0.65f * MathF.Abs(MathF.Sin(1.3f * bar + (0.9f * bar + 3.1f) * t))) * (s.h - 12)));
            for (int up = 0; up < height; up += 2)
                s.Rect(21 + 5 * bar, s.h - 6 - up, 4, 1, BarCols[bar]);
        }

        s.Rect(s.w - 10, 2, 8, 5, (230, 235, 255));
        s.Rect(s.w - 2, 3, 1, 3, (230, 235, 255));
        s.Rect(s.w - 9, 3, 6, 3, Backdrop);
        // Runs from 1 to 6 columns and starts over every 2.4 s; at 2 s it is full.
        s.Rect(s.w - 9, 3, (int)(2.5f * t % 6) + 1, 3, (110, 240, 120));
        // This return skips only the ornament, so whatever must show in every frame belongs above
        // it.
        if (MathF.Sin(5 * t) <= -0.3f)
            return;
        s.Sprite8([0x40, 0xA0, 0x40], 2, 2, (255, 210, 90));
        s.Px(3, 3, (255, 240, 160));
    }
}
