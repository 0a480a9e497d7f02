/*
 * Paints each frame of a shooter's demo from the time alone and keeps nothing between frames. Draw
 * cuts time into shots of 0.8 seconds; the shot's number sets the target, the ship's goal and the
 * score, and the time since it began places the ship and its bullet. Later shapes cover earlier
 * ones, so the mask and the scanlines come last.
 */
namespace Velmora.Bench;

/// <summary>A space shooter that plays itself while it waits for a coin.</summary>
public sealed class AttractScene() : ScreenScene(96, blocky: true)
{
    const float ShotSeconds = 0.8f, HitAt = 0.35f;

    static readonly byte[] Invader = [0x24, 0x3C, 0x5A, 0xFF, 0xBD, 0xA5], Ship = [0x18, 0x3C, 0x7E, 0xFF];
    static readonly Pixel[] rowCols = [(255, 90, 140), (255, 200, 70), (90, 230, 140), (90, 190, 255)];

    public override void Draw(PixelScreen s, float t)
    {
        var (shot, since) = ((int)(t / ShotSeconds), t % ShotSeconds);
        s.Fill((10, 8, 30));
        for (int i = 0; i < 40; i++)
            s.Px((53 * i + 7) % s.w, (int)(((12 + 10 * (i % 3)) * t + 29 * i) % s.h), i % 3 == 0 ? Pixel.White : (120, 130, 200));

        var (left, top) = (Round(10 * MathF.Sin(1.6f * t)) + s.w / 2 - 42, 14 + (int)(2 * t) % 2);
        for (int i = 0; i < 12; i++)
        {
            var (row, column) = (i / 6, i % 6);
            var (x, y) = (left + 14 * column, top + 10 * row);
            // Shot 7, for instance, aims at row 1, column 1. The target stands until HitAt, bursts
            // until 0.6 and then stays away until the next shot picks another.
            if (row != shot % 2 || column != shot % 6 || since < HitAt)
                s.Sprite8(Invader, x, y, rowCols[(2 * row + column) % 4]);
            else if (since < 0.6f)
                Burst(s, x + 4, y + 3, Round((since - HitAt) * 24));
        }

        int ship = Round(Maths.Lerp(s.w / 2 - 4, left + 14 * (shot % 6), since / 0.2f));
        s.Sprite8(Ship, ship, s.h - 10, (120, 255, 200));
        // The flight takes the 0.2 seconds up to HitAt, so the bullet arrives just as the invader
        // gives way to the burst.
        if (since is > 0.15f and < HitAt)
            s.Rect(ship + 3, Round(Maths.Lerp(s.h - 12, 20 + 10 * (shot % 2), (since - 0.15f) / 0.2f)), 2, 3, (255, 255, 160));

        s.Number(3, 3, 120 + 50 * shot, 5, (60, 40, 120));
        if ((int)(2.5f * t) % 2 == 0)
        {
            s.Ellipse(s.w - 8, 5.5f, 3.2f, 3.2f, (255, 210, 60));
            s.Px(s.w - 8, 5, (255, 246, 180));
        }
        s.Rect(0, s.h - 4, s.w, 1, (90, 230, 140));
        s.CrtMask(t);
        s.Scanlines();
    }

    static void Burst(PixelScreen s, int x, int y, int far)
    {
        Pixel spark = (255, 240, 160);
        for (int side = -1; side <= 1; side++)
        {
            s.Px(x + side * far, y, spark);
            s.Px(x, y + side * far, spark);
            s.Px(x + side * far / 2, y + side * far / 2, spark);
        }
    }
}
