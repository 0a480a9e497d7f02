/*
 * Computes a failing screen pixel by pixel from noise, with a flat height map to go with it. Make
 * draws all random values first, then fills the rows in parallel; Pixel only reads those values
 * and each row writes its own stretch of the array, so the threads share nothing they change.
 * Within Pixel, Lay puts one layer over another, so their order shows.
 */
namespace Velmora.Look;

/// <summary>A failing screen: a dead region with a rainbow fringe, blots, a bleached patch and three line faults.</summary>
public static class LcdFade
{
    public const int PX = 512;

    public static void Make(out Texture map, out Texture bump)
    {
        var dice = Seeded.Rng(9137);
        float[] seeds = [.. Enumerable.Range(0, 8).Select(_ => 100 * dice())];
        Vector3[] blots = [.. Enumerable.Range(0, 7).Select(_ =>
            new Vector3((0.34f + 0.18f * dice()) * PX, (0.1f + 0.8f * dice()) * PX, 5 + 13 * dice()))];
        int darkColumn = Line(0.58f), brightColumn = Line(0.74f), darkRow = Line(0.18f);

        var pixels = new Colour32[PX * PX];
        Parallel.For(0, PX, y =>
        {
            // The dead region's edge for this row; fine noise then shifts it by up to about 13
            // pixels. Places left of it get a positive depth.
            float wander = (0.18f + 0.24f * Coarse(0, y, 0)) * PX;
            for (int x = 0; x < PX; x++)
                pixels[y * PX + x] = Pixel(x, y, wander + 26 * (Fine(x, y) - 0.5f) - x);
        });
        map = ToTex(pixels, linear: false, "glitch_map (drawn)");
        Array.Fill(pixels, new Colour32(128, 128, 128, 255));
        bump = ToTex(pixels, linear: true, "glitch_bump (drawn)");

        int Line(float from) => (int)((from + 0.1f * dice()) * PX);
        float Coarse(float x, float y, int seed) => Noise.Perlin(0.011f * x + seeds[seed], 0.011f * y + seeds[seed + 1]);
        float Fine(float x, float y) => Noise.Perlin(0.045f * x + seeds[2], 0.045f * y + seeds[3]);

        // dead: how many pixels deep in the dead region.
        Colour32 Pixel(int x, int y, float dead)
        {
            Vector3 colour = default;
            float cover = 0;
            if (dead > -14)
            {
                colour = Colour.FromHsv(Maths.Repeat((dead + 13) / 30 + 0.72f, 1), 0.7f, 0.85f).Rgb;
                // The fringe peaks at 0.55 where dead is -4 and is gone at -13 and 5, while the
                // dark grows from -4 to full at 14.
                cover = 0.55f * Maths.Clamp01(1 - MathF.Abs(dead + 4) / 9);
                float dark = Maths.Clamp01((dead + 4) / 18);
                Lay(new Vector3(0.05f, 0.03f, 0.09f) + new Vector3(0.08f, 0.05f, 0.11f) * Fine(1.7f * x, 1.7f * y), dark, 0.93f * dark);
            }
            foreach (var blot in blots)
            {
                // The rim is 3 pixels soft: with radius 10, a pixel 8.5 away gets 0.5.
                float inside = Maths.Clamp01((blot.Z - Vector2.Distance(blot.XY, new Vector2(x, y))) / 3);
                Lay(new Vector3(0.06f, 0.04f, 0.10f), inside, 0.85f * inside);
            }
            // Bleaching skips what is already well covered, and grows from the middle to full
            // strength about 77 pixels further right.
            if (x > 256 && cover < 0.5f)
            {
                float bleach = Maths.Clamp01((x - 256) / 76.8f) * Maths.Clamp01((Coarse(x, y, 4) - 0.52f) * 4);
                Lay(new Vector3(0.93f, 0.92f, 0.86f), bleach, 0.55f * bleach);
            }
            if (Math.Abs(x - darkColumn) <= 2)
                Lay(new Vector3(0.08f, 0.06f, 0.12f), 0.9f, 0.75f);
            if (Math.Abs(x - brightColumn) <= 1)
                Lay(new Vector3(0.95f, 0.95f, 0.90f), 0.9f, 0.5f);
            if (Math.Abs(y - darkRow) <= 1 && dead < 0)
                Lay(new Vector3(0.10f, 0.08f, 0.14f), 0.9f, 0.6f);
            // Fades to nothing over the outer 10 pixels, so the border itself is clear.
            return MarkPicture.Truncated(colour, cover * Maths.Clamp01(Math.Min(Math.Min(x, PX - 1 - x), Math.Min(y, PX - 1 - y)) / 10f));

            // Mixes the colour by share, but only ever raises the cover: a line asking for 0.75
            // leaves 0.93 as it is.
            void Lay(Vector3 over, float share, float least) =>
                (colour, cover) = (Vector3.Lerp(colour, over, share), MathF.Max(cover, least));
        }
    }

    public static Texture ToTex(Colour32[] px, bool linear, string name) => MarkPicture.From(px, linear, name);
}
