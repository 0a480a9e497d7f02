/*
 * Paints a cat in a meadow and a camera's markings over it, all worked out from the time, with no
 * state between frames. Draw goes from back to front: meadow, tail, body, head, viewfinder. That
 * order matters, as each shape hides what lies beneath it. The body's place is counted from the
 * bottom of the screen, and the head and the frame take theirs from the body.
 */
namespace Velmora.Bench;

/// <summary>A cat in a meadow, seen through a viewfinder that records.</summary>
public sealed class CamCatScene() : ScreenScene(128, blocky: false)
{
    static readonly Pixel Outline = (80, 46, 40), Fur = (255, 160, 70), Cream = (255, 222, 170), Pink = (255, 140, 160);
    static readonly Pixel Bar = (30, 50, 80), Shadow = (20, 30, 50);

    public override void Draw(PixelScreen s, float t)
    {
        var (x, body) = (s.w / 2, s.h - 22);
        Meadow(s, t);
        for (int link = 0; link < 10; link++)
        {
            float along = link / 9f;
            // The sway grows with the distance along the tail, so the root stays fixed to the body
            // while the tip swings by 3 pixels, a little behind the rest.
            s.Blob(x + 17 + 10 * along + 3 * along * MathF.Sin(2.5f * t + 2.2f * along), body + 6 - 22 * along, 2.8f, 2.8f, Fur, Outline);
        }
        s.Blob(x, body, 18, 17, Fur, Outline);
        s.Ellipse(x, body + 3, 9, 11, Cream);
        s.Blob(x - 7, body + 15, 5, 3, Cream, Outline);
        s.Blob(x + 7, body + 15, 5, 3, Cream, Outline);
        Head(s, x, body - 25, blinks: t % 2.8f > 2.65f);
        Viewfinder(s, t, x, body - 51);
    }

    static void Meadow(PixelScreen s, float t)
    {
        int horizon = (int)(0.62f * s.h);
        for (int y = 0; y < horizon; y++)
            s.Row(y).Fill(Pixel.Mix((96, 182, 255), (200, 236, 255), (float)y / horizon));
        s.Ellipse(s.w - 22, 22, 9, 9, (255, 232, 120));
        for (int cloud = 0; cloud < 2; cloud++)
        {
            // The path is 30 pixels wider than the screen and starts 15 to the left of it. A cloud
            // reaches about 11 pixels from x, so it jumps back only while out of sight.
            var (x, y) = ((3 * t + 10 + 60 * cloud) % (s.w + 30) - 15, 20 + 8 * cloud);
            s.Ellipse(x, y, 10, 4, Pixel.White);
            s.Ellipse(x + 5, y - 3, 6, 4, Pixel.White);
        }
        for (int x = 0; x < s.w; x++)
        {
            // The hills rise 2 to 14 pixels above the horizon in a plain green. Below it, the
            // remainder test darkens one pixel in 11 of each row, which reads as grass.
            for (int y = horizon - (int)(8 + 6 * MathF.Sin(x / 17f + 1)); y < s.h; y++)
                s.Px(x, y, y < horizon ? (120, 200, 110) : (3 * y + 5 * x) % 11 == 0 ? (70, 160, 70) : (96, 186, 86));
        }
    }

    static void Head(PixelScreen s, int x, int y, bool blinks)
    {
        // The ears come before the skull, which covers their lower ends.
        for (int side = -1; side <= 1; side += 2)
            s.Ear(new(x + side * 13, y - 20), new(x + side * 19, y - 4), new(x + side * 4, y - 12), Fur, Pink, Outline);
        s.Blob(x, y, 19, 15, Fur, Outline);
        s.Ellipse(x, y + 6, 10, 6, Cream);
        s.Tri(new(x - 2, y + 3), new(x + 2, y + 3), new(x, y + 5), (255, 100, 120));
        for (int side = -1; side <= 1; side += 2)
        {
            int eye = x + side * 7;
            if (blinks)
            {
                s.Line(eye - 3, y - 1, eye + 3, y - 1, Outline);
            }
            else
            {
                s.Ellipse(eye, y - 1, 3.6f, 4.2f, (40, 30, 40));
                s.Ellipse(eye - 1, y - 2.6f, 1.3f, 1.3f, Pixel.White);
            }
            s.Ellipse(x + side * 12, y + 5, 3, 1.8f, Pink);
            s.Line(x + side * 10, y + 4, x + side * 18, y + 2, Outline);
            s.Line(x + side * 10, y + 6, x + side * 18, y + 7, Outline);
            s.Line(x, y + 5, x + side * 2, y + 7, Outline);
        }
    }

    static void Viewfinder(PixelScreen s, float t, int middle, int top)
    {
        for (int side = -1; side <= 1; side += 2)
        {
            int x = middle + side * 30;
            s.Line(x, top, x - side * 6, top, Pixel.White);
            s.Line(x, s.h - 4, x - side * 6, s.h - 4, Pixel.White);
            s.Rect(x, top, 1, 7, Pixel.White);
            s.Rect(x, s.h - 10, 1, 7, Pixel.White);
        }
        for (int y = 0; y < 10; y++)
            s.TintRow(y, Bar, 0.55f);
        if (t % 1 < 0.6f)
            s.Ellipse(6, 5, 2.6f, 2.6f, (255, 70, 70));
        // The clock starts at 12 seconds: at t = 50 it stands at 62, shown as 01 and 02. The
        // minutes wrap at 100 to stay within two digits.
        int seconds = (int)t + 12;
        s.Number(12, 3, seconds / 60 % 100, 2, Shadow);
        s.Px(20, 4, Pixel.White);
        s.Px(20, 6, Pixel.White);
        s.Number(22, 3, seconds % 60, 2, Shadow);
        s.Rect(s.w - 14, 3, 10, 5, Pixel.White);
        s.Rect(s.w - 4, 4, 1, 3, Pixel.White);
        // The bar's colour hollows out the white battery, then green fills 6 of the 8 pixels
        // inside.
        s.Rect(s.w - 13, 4, 8, 3, Bar);
        s.Rect(s.w - 13, 4, 6, 3, (120, 240, 130));
    }
}
