/*
 * Computes the RGBA bytes of two tiling textures, row by row. WearBytes fills one float plane per
 * channel and packs them; PaintBytes sums bumps and strokes into two planes and scales them by
 * their own spread. Each method runs its random marks from a single generator, so a throw added,
 * removed or moved changes every later mark. Positions are wrapped at the borders, so a mark that
 * leaves on one side comes in on the other.
 */
namespace Velmora.Look;

// The pixels of the wear and paint textures.
public static partial class LookTextures
{
    /// <summary>
    /// The drawing code also writes 512 and 128 as plain numbers, and Blotches needs 512 to be 4
    /// times 128, so a size cannot be changed here alone.
    /// </summary>
    const int WearSize = 512, PaintSize = 128;

    public static byte[] WearBytes()
    {
        float[] r = Blotches(), g = new float[r.Length], b = new float[r.Length], a = new float[r.Length];
        // A faint grain below 0.4 lies under the specks, which replace it where they are brighter.
        for (int i = 0; i < b.Length; i++)
            b[i] = (float)(VNoise(i % WearSize / 512.0, i / WearSize / 512.0, 96, 23) * 0.4);
        Func<double> dice = new XorShift(97).Next;
        Specks(b, dice);
        Scratches(g, dice);
        Swirls(a, dice);
        Streaks(a, dice);

        byte[] bytes = new byte[4 * r.Length];
        for (int i = 0; i < r.Length; i++)
            (bytes[4 * i], bytes[4 * i + 1], bytes[4 * i + 2], bytes[4 * i + 3]) = (ByteOf(r[i]), ByteOf(g[i]), ByteOf(b[i]), ByteOf(a[i]));
        return bytes;

        // Needs no lower limit, since the planes start at zero or above and Put does not lower a
        // pixel.
        static byte ByteOf(float value) => (byte)JsRound(MathF.Min(1, value) * 255.0);
    }

    public static byte[] PaintBytes()
    {
        Func<double> dice = new XorShift(12345).Next;
        float[] bumps = new float[PaintSize * PaintSize], strokes = new float[bumps.Length];
        for (int n = 0; n < 40; n++)
        {
            double cx = dice() * 128, cy = dice() * 128, radius = dice() * 22 + 8, height = 2 * (dice() - 0.5);
            for (double dy = -radius; dy <= radius; dy++)
            {
                for (double dx = -radius; dx <= radius; dx++)
                {
                    // q is the squared distance over the squared radius, so the bump flattens out
                    // at its rim: halfway out q is 0.25 and 0.5625 of the height is left.
                    if ((dy * dy + dx * dx) / (radius * radius) is <= 1 and var q)
                        Add(bumps, cx + dx, cy + dy, (1 - q) * (height * (1 - q)));
                }
            }
        }
        for (int n = 0; n < 420; n++)
        {
            double cx = dice() * 128, cy = dice() * 128, angle = (dice() < 0.5 ? 0.5 : 2.1) + (dice() - 0.5) * 0.5;
            double length = dice() * 10 + 6, width = dice() * 1.4 + 1.2, height = 2 * (dice() - 0.5) * 0.08;
            double cos = Math.Cos(angle), sin = Math.Sin(angle);
            // Steps of 0.7 leave no point of the stroke more than 0.495 from a sample, under half
            // a pixel, so rounding leaves no holes at any angle.
            for (double s = -length; s <= length; s += 0.7)
            {
                for (double w = -2 * width; w <= 2 * width; w += 0.7)
                {
                    double rise = (1 - Math.Abs(s) / length) * (height * Math.Exp(-(w * w) / (width * width)));
                    Add(strokes, cx + cos * s - sin * w, cy + sin * s + cos * w, rise);
                }
            }
        }

        // Full scale is 2.2 times the root mean square, and Slope clips what lies beyond. The 1e-9
        // keeps an all-zero plane from dividing by zero.
        double bumpsNorm = Norm(bumps), strokesNorm = Norm(strokes);
        return [.. Enumerable.Range(0, bumps.Length).SelectMany(i =>
            new byte[] { Slope(bumps[i] / bumpsNorm), Slope(strokes[i] / strokesNorm), 128, 255 })];

        static void Add(float[] plane, double x, double y, double value)
        {
            // Rounds before wrapping, so the index is whole: x = -3.2 becomes -3 and lands in
            // column 125.
            ref float pixel = ref plane[(int)(Wrap(JsRound(y), PaintSize) * PaintSize + Wrap(JsRound(x), PaintSize))];
            pixel = (float)(pixel + value);
        }

        static double Norm(float[] plane) =>
            Math.Sqrt(plane.Aggregate(1e-9, (sum, value) => sum + (double)value * value) / plane.Length) * 2.2;
        // Maps -1, 0 and 1 to 0, 128 and 255.
        static byte Slope(double value) => (byte)JsRound(Math.Clamp(value, -1, 1) * 127.5 + 127.5);
    }

    static float[] Blotches()
    {
        float[] low = new float[128 * 128], plane = new float[WearSize * WearSize];
        for (int i = 0; i < low.Length; i++)
            low[i] = (float)Fbm(i % 128 / 128.0, i / 128 / 128.0, 8, 4, 11);
        for (int i = 0; i < plane.Length; i++)
        {
            // Enlarges the small noise plane four times by blending between its cells; column 5
            // lies a quarter of the way from cell 1 to cell 2.
            int x = i % WearSize / 4, y = i / WearSize / 4;
            double tx = i % 4 / 4.0, ty = i / WearSize % 4 / 4.0;
            double v = (1 - ty) * ((1 - tx) * Low(x, y) + tx * Low(x + 1, y)) + ty * ((1 - tx) * Low(x, y + 1) + tx * Low(x + 1, y + 1));
            // Raises the contrast: 0.25 and below turn to 0, 0.75 and above to 1.
            plane[i] = (float)Math.Clamp(2 * (v - 0.25), 0, 1);
        }
        return plane;

        // Wraps the index, so the last cell blends into the first and the tile shows no seam.
        double Low(int x, int y) => low[y % 128 * 128 + x % 128];
    }

    static void Specks(float[] plane, Func<double> dice)
    {
        for (int n = 0; n < 1800; n++)
        {
            // Multiplying two throws makes small specks the commonest. The radius stays within
            // 2.7, so the 7 by 7 block holds the whole speck.
            double x = dice() * 512, y = dice() * 512, radius = dice() * dice() * 2.2 + 0.5, strength = dice() * 0.45 + 0.55;
            for (int i = 0; i < 49; i++)
            {
                int dx = i % 7 - 3, dy = i / 7 - 3;
                if (Hypot(dx, dy) / radius is < 1 and var q)
                    Splat(plane, x + dx, y + dy, strength * (1 - q * q));
            }
        }
    }

    static void Scratches(float[] plane, Func<double> dice)
    {
        for (int cluster = 0; cluster < 11; cluster++)
        {
            double cx = dice() * 512, cy = dice() * 512, angle = dice() * Math.PI;
            // A cluster has 8 to 23 nearly parallel lines, each turned by at most 0.175 radians.
            for (double n = Math.Floor(dice() * 16) + 8; n > 0; n--)
            {
                Line(plane, cx + (dice() - 0.5) * 120, cy + (dice() - 0.5) * 120, angle + (dice() - 0.5) * 0.35,
                    dice() * 90 + 18, dice() * 0.65 + 0.35, (dice() - 0.5) * 0.2);
            }
        }
        for (int n = 0; n < 60; n++)
            Line(plane, dice() * 512, dice() * 512, dice() * Math.PI * 2, dice() * 50 + 8, dice() * 0.5 + 0.3, (dice() - 0.5) * 0.6);
    }

    static void Swirls(float[] plane, Func<double> dice)
    {
        for (int n = 0; n < 16; n++)
        {
            double cx = dice() * 512, cy = dice() * 512, narrow = dice() * 14 + 16, wide = narrow * (dice() * 0.2 + 1.25);
            double turn = dice() * Math.PI, strength = dice() * 0.45 + 0.5, rings = 2 * dice() + 5.5;
            double reach = Math.Ceiling(wide) + 1, sin = Math.Sin(turn), cos = Math.Cos(turn);
            for (double dy = -reach; dy <= reach; dy++)
            {
                for (double dx = -reach; dx <= reach; dx++)
                {
                    // d is the distance from the centre of a turned ellipse, with 1 at its rim.
                    double w = (cos * dy - sin * dx) / wide, d = Hypot((sin * dy + cos * dx) / narrow, w);
                    if (d >= 1)
                        continue;
                    // The rings follow d; w shifts them to one side and the noise makes them
                    // waver.
                    double ring = Math.Sin((w * 0.6 + (rings * d + VNoise((cx + dx) / 512, (cy + dy) / 512, 48, 5) * 0.9)) * Math.PI * 2);
                    Put(plane, JsRound(cx + dx), JsRound(cy + dy),
                        ((ring * 0.5 + 0.5) * 0.65 + 0.35) * (strength * Math.Pow(1 - d * d, 0.8)));
                }
            }
        }
    }

    static void Streaks(float[] plane, Func<double> dice)
    {
        for (int n = 0; n < 9; n++)
        {
            double x = dice() * 512, y = dice() * 512, angle = dice() * Math.PI * 2, length = dice() * 90 + 50;
            double width = dice() * 9 + 6, bend = (dice() - 0.5) * 1.2, strength = dice() * 0.25 + 0.25;
            for (double t = 0; t <= length; t++)
            {
                double heading = angle + bend * (t / length), swell = Math.Sin(t / length * Math.PI);
                for (double s = -1.5 * width; s <= 1.5 * width; s++)
                {
                    // The noise changes over 5 pixels along the streak but 1.25 across it, which
                    // gives a grain that runs lengthwise.
                    Splat(plane,
                        x + t * Math.Cos(heading) + Math.Cos(heading + Math.PI / 2) * s,
                        y + t * Math.Sin(heading) + Math.Sin(heading + Math.PI / 2) * s,
                        swell * (strength * Math.Exp(-(s * s) / (width * width))) * (VNoise(t / 40, s / 10, 8, 3) * 0.3 + 0.7));
                }
            }
        }
    }

    static void Line(float[] plane, double x0, double y0, double ang, double len, double a, double bend)
    {
        double steps = Math.Ceiling(len + len), dx = Math.Cos(ang) * len, dy = Math.Sin(ang) * len;
        for (int i = 0; i <= steps; i++)
        {
            // The bow is zero at both ends, so a bend moves the middle alone: length 100 and bend
            // 0.1 shift it by 1.5 pixels. The strength fades with it.
            double t = i / steps, across = (t - 0.5) * bend + ang + Math.PI / 2, bow = Math.Sin(t * Math.PI);
            Splat(plane, dx * t + x0 + bow * (Math.Cos(across) * bend * len * 0.15),
                dy * t + y0 + bow * (Math.Sin(across) * bend * len * 0.15),
                Math.Pow(bow, 0.6) * a);
        }
    }

    /// <summary>
    /// Shares a mark among four pixels by closeness: at x = 10.25 and a whole y, column 10 gets
    /// 0.75 of it and column 11 gets 0.25.
    /// </summary>
    static void Splat(float[] plane, double x, double y, double a)
    {
        double left = Math.Floor(x), low = Math.Floor(y), fx = x - left, fy = y - low;
        Put(plane, left, low, a * ((1 - fx) * (1 - fy)));
        Put(plane, left + 1, low, a * (fx * (1 - fy)));
        Put(plane, left, low + 1, a * ((1 - fx) * fy));
        Put(plane, left + 1, low + 1, a * (fx * fy));
    }

    /// <summary>
    /// Keeps the brighter value, so crossing marks do not add up. Both coordinates must be whole: a
    /// y of 1.5 would land 256 columns off in row 1.
    /// </summary>
    static void Put(float[] plane, double x, double y, double value)
    {
        ref float pixel = ref plane[(int)(Wrap(x, WearSize) + Wrap(y, WearSize) * WearSize)];
        pixel = (float)Math.Max(pixel, value);
    }
}
