/*
 * Paints a dancing cat on a stage, with its pose taken from one angle that grows with time, so
 * that feet, head, tail and arms keep the same beat. Draw lays down the stage, the shadow, the
 * body, the head and the notes, then darkens the corners and adds the screen effects over
 * everything. Body and Head give their shapes in units from the feet or the head, and Blob and
 * Patch turn these into pixels with U, so the drawing scales with the width.
 */
namespace Velmora.Bench;

/// <summary>A cat in headphones dances under stage lights.</summary>
public sealed class CatDanceScene() : ScreenScene(192, blocky: false)
{
    static readonly Pixel Outline = (84, 44, 40), Fur = (255, 158, 64), Cream = (255, 222, 172), Pink = (255, 140, 160);
    static readonly Pixel[] Beams = [(255, 232, 130), (150, 232, 255), (255, 170, 225)];
    static readonly Pixel[] Confetti = [(255, 236, 120), (140, 230, 255), (255, 150, 200), (170, 255, 170)];

    /// <summary>Pixels to a unit of the drawing.</summary>
    float U => Width / 128f;

    public override void Draw(PixelScreen s, float t)
    {
        var (floor, angle) = (s.h - Round(14 * U), 2.2f * MathF.PI * t);
        // Without its sign the sine peaks twice in each sway, so the cat hops once to either side.
        float bounce = MathF.Abs(MathF.Sin(angle));
        var feet = new Vector2(s.w / 2, floor - 2.5f * U * bounce);
        // The head sinks 2 units towards the feet while they rise 2.5, so it gains only half a
        // unit at the top of a hop and the body seems to squash.
        var head = feet + U * new Vector2(7.2f * MathF.Sin(angle), 2 * bounce - 44);
        Stage(s, t, floor);
        s.Ellipse(feet.X, floor + 1.5f * U, (24 - 3 * bounce) * U, 3 * U, (200, 110, 70));
        Body(s, feet, angle);
        Head(s, head, MathF.Sin(angle));

        for (int note = 0; note < 4; note++)
        {
            // The four notes are a quarter of a cycle apart, so they rise in a steady stream and
            // each starts again by the head after about 1.8 seconds.
            var (risen, odd) = ((0.55f * t + 0.25f * note) % 1, note % 2 == 1);
            float aside = (odd ? 1 : -1) * (26 + 18 * risen) + 3 * MathF.Sin(6 * risen + note);
            s.NoteGlyph(Round(head.X + U * aside), Round(head.Y - U * (6 + 34 * risen)), odd ? (180, 245, 255) : (255, 245, 160));
        }
        for (int i = 0; i < s.buf.Length; i++)
        {
            var (across, down) = ((float)(i % s.w) / (s.w / 2) - 1, (float)(i / s.w) / (s.h / 2) - 1);
            // The darkening starts where the squared distance from the middle passes 0.55. In a
            // corner that distance is about 2, which gives a mix of (2 - 0.55) * 0.5, or roughly
            // 0.73.
            if (across * across + down * down - 0.55f is > 0 and var dark)
                s.buf[i] = Pixel.Mix(s.buf[i], (30, 16, 50), dark * 0.5f);
        }
        s.CrtMask(t);
        s.Scanlines();
    }

    void Stage(PixelScreen s, float t, int floor)
    {
        for (int y = 0; y < floor; y++)
        {
            var row = s.Row(y);
            var (wall, down) = (Pixel.Mix((70, 46, 150), (236, 104, 160), (float)y / floor), (y - 0.62f * floor) / (0.55f * floor));
            for (int x = 0; x < s.w; x++)
            {
                float across = (x - s.w / 2) / (0.32f * s.w);
                float glow = 1 - down * down - across * across;
                // Outside the ellipse glow is negative and its square would light the wall again,
                // hence the test.
                row[x] = glow > 0 ? Pixel.Mix(wall, (255, 220, 240), glow * glow * 0.55f) : wall;
            }
            for (int beam = 0; beam < Beams.Length; beam++)
            {
                // At the floor the beams rest at 18, 50 and 82 percent of the width. The outer two
                // lean away from the middle with height. The limits of the loop below keep a beam
                // that swings off the screen from writing outside the row.
                float middle = (floor - y) * 0.35f * (beam - 1) + s.w * (0.18f + 0.32f * beam + 0.16f * MathF.Sin(1.3f * t + 2.1f * beam));
                for (int x = Math.Max(0, (int)(middle - 7 * U)); x < Math.Min(s.w, middle + 7 * U); x++)
                    row[x] = Pixel.Mix(row[x], Beams[beam], (1 - MathF.Abs(x - middle) / (7 * U)) * 0.3f);
            }
        }
        for (int c = 0; c < 14; c++)
        {
            var (x, y) = (U * (((6 + c % 4) * t + 37 * c) % 128), ((14 + c % 5) * 1.3f * t + 23 * c) % 100 / 100 * floor);
            s.Rect(Round(x), Round(y), Math.Max(1, Round(1.5f * U)), Math.Max(1, Round(U)), Confetti[c % 4]);
        }
        for (int y = floor; y < s.h; y++)
        {
            // The sum is cut to a whole number only once, so the floor gets slanted bands rather
            // than squares. They move by one band a second.
            for (int x = 0; x < s.w; x++)
                s.Px(x, y, (int)((y - floor) / (4 * U) + t + x / (8 * U)) % 2 == 1 ? (250, 150, 90) : (255, 214, 120));
        }
    }

    void Body(PixelScreen s, Vector2 feet, float angle)
    {
        float sway = MathF.Sin(angle);
        for (int link = 0; link < 14; link++)
        {
            float along = link / 13f;
            Blob(s, feet, 18 + 15 * along + 5 * along * MathF.Sin(angle + 2.2f * along), -9 - 22 * along, 3.4f, 3.4f, link < 12
                ? Fur : Cream);
        }
        Blob(s, feet, 1.2f * sway, -15, 21, 17, Fur);
        Patch(s, feet, 1.2f * sway, -12, 12, 11, Cream);
        for (int side = -1; side <= 1; side += 2)
        {
            // Only one arm is up at a time: the left one while the sway is positive, the right one
            // while it is negative.
            float raised = MathF.Max(0, -side * sway);
            Blob(s, feet, side * 11, -2, 7, 3.6f, Cream);
            Blob(s, feet, side * (22 + 5 * raised), -22 - 17 * raised, 5.2f, 5.2f, Fur);
        }
    }

    void Head(PixelScreen s, Vector2 head, float sway)
    {
        for (int side = -1; side <= 1; side += 2)
            s.Ear(At(side * 15 + 3 * sway, -26), At(side * 21, -8), At(side * 5, -15), Fur, Pink, Outline);
        Blob(s, head, 0, 0, 22, 18, Fur);
        Patch(s, head, 0, 6, 13, 8, Cream);
        for (int stripe = -1; stripe <= 1; stripe++)
            Patch(s, head, 5 * stripe, -14 + 1.5f * Math.Abs(stripe), 1.2f, 3.6f - Math.Abs(stripe), (232, 118, 40));
        // The angles run from pi to 2 pi, where the sine is negative, so the dots form an arch
        // from ear to ear over the head. The cups drawn below cover its ends.
        for (int dot = 0; dot <= 64; dot++)
            Patch(s, head, 21 * float.CosPi(1 + dot / 64f), -4 + 19 * float.SinPi(1 + dot / 64f), 1.6f, 1.6f, (70, 70, 110));
        for (int side = -1; side <= 1; side += 2)
        {
            Blob(s, head, side * 21, -2, 4, 6, (120, 220, 255));
            Bend(At(side * 8 - 4, 0), At(side * 8, -3), At(side * 8 + 4, 0), U);
            Patch(s, head, side * 13, 5, 3.6f, 2.2f, Pink);
            Bend(At(side * 4, 6), At(side * 2, 8), At(0, 6), 0.8f * U);
        }
        Patch(s, head, 0, 3, 2.2f, 1.5f, (255, 110, 130));

        Vector2 At(float x, float y) => head + U * new Vector2(x, y);

        void Bend(Vector2 from, Vector2 over, Vector2 to, float thick)
        {
            // Thickness comes from repeating the stroke one pixel lower each time, with at least
            // one stroke on small screens.
            for (int row = 0; row < Math.Max(1, Round(thick)); row++)
            {
                s.Line(from.X, from.Y + row, over.X, over.Y + row, Outline);
                s.Line(over.X, over.Y + row, to.X, to.Y + row, Outline);
            }
        }
    }

    void Blob(PixelScreen s, Vector2 from, float x, float y, float rx, float ry, Pixel fill) =>
        s.Blob(from.X + x * U, from.Y + y * U, rx * U, ry * U, fill, Outline);

    void Patch(PixelScreen s, Vector2 from, float x, float y, float rx, float ry, Pixel fill) =>
        s.Ellipse(from.X + x * U, from.Y + y * U, rx * U, ry * U, fill);
}
