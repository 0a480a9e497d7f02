/*
 * Paints the two textures of the aged look in code. AddPainters only registers a painter for each
 * path; the painting happens when one of them is called, and PaintedOnce hands over the pixels.
 * PaintColours fills one layer for each kind of wear, mixing the shared noises of Fields with
 * marks drawn beforehand for scratches, water and dust, while PaintMask fills the volume. The
 * seeds are fixed, so the result repeats, and coordinates wrap round at the borders so that the
 * pictures tile.
 */
namespace Velmora.Look;

/// <summary>
/// The art of the aged look. For each kind of wear, a tiling picture: its colour, and in alpha the order in which places fall to it
/// (or, for scratches, cracks and stains, the marks themselves). And a tiling volume of noise, which needs no seams.
/// </summary>
public static class WearPictures
{
    public const string ColoursPath = "Look/Old/OldColors", MaskPath = "Look/Old/OldMask";

    /// <summary>
    /// Kinds equals the number of the last kind, since None has no layer: kind k lies in layer k -
    /// 1. A kind added after Dust has to take its place here. Size must stay a power of two for
    /// IndexOf.
    /// </summary>
    const int Size = 256, MaskSize = 32, Kinds = (int)WearKind.Dust;

    static readonly PaintedOnce<byte> ColourPixels = new(PaintColours), MaskPixels = new(PaintMask);

    public static void AddPainters()
    {
        Resources.AddPainter(ColoursPath, () =>
            Filled(new Texture(TextureShape.Array, Size, Size, Kinds, TextureFormat.Srgb, mips: true) { Name = "OldColors" },
                ColourPixels));
        Resources.AddPainter(MaskPath, () =>
            Filled(new Texture(TextureShape.Volume, MaskSize, MaskSize, MaskSize, TextureFormat.Rgba8) { Name = "OldMask" }, MaskPixels));

        static Texture Filled(Texture texture, PaintedOnce<byte> pixels)
        {
            texture.DropsPixels = true;
            texture.Write<byte>(pixels.Take());
            return texture;
        }
    }

    static byte[] PaintColours()
    {
        byte[] bytes = new byte[Size * Size * Kinds * 4];
        var noise = new Fields();
        // Layers can be painted side by side, because each writes only its own stretch of bytes
        // and the noises are only read once they are built.
        Parallel.For(0, Kinds, layer =>
        {
            var kind = (WearKind)(layer + 1);
            // Only these three kinds have marks; for the others the array is empty, and reading
            // marks[i] in their arms of Paint would throw.
            float[] marks = kind switch
            {
                WearKind.Scratched => Scratches(),
                WearKind.Water => Rings(noise),
                WearKind.Dust => Fluff(),
                _ =>
                []
            };
            for (int i = 0; i < Size * Size; i++)
            {
                var colour = Paint(kind, i, noise, marks);
                for (int channel = 0; channel < 4; channel++)
                    bytes[(layer * Size * Size + i) * 4 + channel] = Colour.ToByte(colour.Rgba[channel]);
            }
        });
        return bytes;
    }

    static Colour Paint(WearKind kind, int i, Fields noise, float[] marks)
    {
        float cloud = noise.Cloud[i], mottle = noise.Mottle[i], grain = noise.Grain[i];
        // Shifts the point by at most 0.011 of the picture, about 3 pixels, each way, so that the
        // borders of cells waver. The noises tile, so the shifted pattern does too.
        var warped = new Vector2(i % Size, i / Size) / Size + new Vector2(mottle - 0.5f, noise.Warp[i] - 0.5f) * 0.022f;
        return kind switch
        {
            WearKind.Rust => Mix(0x5A2A14, 0xC4681F, 0.6f * noise.Warp[i] + 0.5f * grain, 0.6f * mottle + 0.2f * grain + 0.2f * cloud),
            WearKind.Chipped => Mix(0xD8D2C8, 0xFFFFFF, grain, 0.5f * Cells(warped, 26).Value + 0.4f * mottle),
            WearKind.Faded => Mix(0xF4EEE2, 0xFFFFFF, mottle, 0.75f * cloud + 0.25f * mottle),
            WearKind.Yellowed => Mix(0xE0AE55, 0xF0D088, mottle, 0.8f * cloud + 0.2f * mottle),
            WearKind.Scratched => Mix(0xE8E2D6, 0xFFFDF6, grain, marks[i] * (0.7f + 0.5f * grain)),
            WearKind.Cracked => Mix(0x4A3A2C, 0x60503E, grain, Crack(warped, 7, 0.045f) + 0.55f * cloud * Crack(warped, 17, 0.08f)),
            WearKind.Burnt => Mix(0x1A1412, 0x3A2C24, grain, 0.55f * cloud + 0.35f * mottle + 0.1f * grain),
            WearKind.Water => Mix(0xD9D2BE, 0xF2EEE0, grain, marks[i]),
            WearKind.Verdigris => Mix(0x3C8F7C, 0x9AD6BA, 0.5f * noise.Warp[i] + 0.5f * grain, 0.5f * mottle + 0.2f * grain + 0.3f * cloud),
            WearKind.Grime => Mix(0x3E2E1C, 0x6E5632, mottle, 0.4f * cloud + 0.4f * noise.Warp[i] + 0.2f * grain),
            _ => Mix(0xA79E90, 0xCFC8BA, 0.6f * grain + marks[i], 0.45f * cloud + 0.2f * mottle + 0.25f * grain + 0.5f * marks[i]),
        };

        static Colour Mix(int dark, int light, float t, float alpha) =>
            Colour.Lerp(Colour.Hex(dark), Colour.Hex(light), t).WithAlpha(alpha);
        // Full up to 0.4 widths from a cell's border and gone at 1.4. With 7 cells and width 0.045
        // that is 0.063 of a cell, or about 2 pixels.
        static float Crack(Vector2 at, int count, float width) => Maths.Clamp01(1.4f - Cells(at, count).ToBorder / width);
    }

    /// <summary>Of a tiling pattern of irregular cells: a number for the cell that a point is in, and the way to its border.</summary>
    static (float Value, float ToBorder) Cells(Vector2 at, int count)
    {
        at *= count;
        float nearest = 9, second = 9, value = 0;
        for (int i = 0; i < 9; i++)
        {
            int x = (int)MathF.Floor(at.X) + i % 3 - 1, y = (int)MathF.Floor(at.Y) + i / 3 - 1;
            // The hash takes the wrapped cell, while the distance uses the unwrapped one, so a
            // cell past the border repeats the one from the far side in its right place. Adding
            // count first keeps the remainder from being negative: -1 of 26 becomes 25.
            int wrappedX = (x + count) % count, wrappedY = (y + count) % count;
            float Throw(int seed) => (float)LookTextures.Hash(wrappedX, wrappedY, seed);
            float distance = Vector2.Distance(at, new Vector2(x + Throw(1), y + Throw(2)));
            if (distance < nearest)
                (nearest, second, value) = (distance, nearest, Throw(3));
            else
                second = MathF.Min(second, distance);
        }
        // Zero where two points are equally near, which is the border, and growing inwards; it is
        // a measure of nearness, not the exact distance.
        return (value, second - nearest);
    }

    // A key or a ring scratches several lines at once.
    static float[] Scratches()
    {
        float[] plane = new float[Size * Size];
        // Every stroke draws from this one sequence, so one more or one fewer draw changes all the
        // scratches after it.
        var dice = new XorShift(5150);
        for (int scuff = 0; scuff < 34; scuff++)
        {
            var start = new Vector2(dice.Between(0, Size), dice.Between(0, Size));
            float heading = dice.Between(0, MathF.Tau), length = dice.Between(14, 70), curl = dice.Between(-0.012f, 0.012f);
            // The cast cuts off the fraction, giving 1 to 4 lines, which share the scuff's curl
            // and nearly its heading.
            for (int line = (int)dice.Between(1, 4.5f); line > 0; line--)
            {
                var beside = start + new Vector2(dice.Between(-7, 7), dice.Between(-7, 7));
                Stroke(plane, beside, heading + dice.Between(-0.06f, 0.06f), length * dice.Between(0.4f, 1), curl,
                    dice.Between(0.6f, 1.3f));
            }
        }
        return plane;
    }

    static float[] Fluff()
    {
        float[] plane = new float[Size * Size];
        var dice = new XorShift(8086);
        for (int hair = 0; hair < 150; hair++)
        {
            var start = new Vector2(dice.Between(0, Size), dice.Between(0, Size));
            // The first 30 are curled hairs, the other 120 mere specks 2 pixels long.
            Stroke(plane, start, dice.Between(0, MathF.Tau), hair < 30 ? dice.Between(6, 14) : 2, dice.Between(-0.3f, 0.3f),
                dice.Between(0.5f, 1));
        }
        return plane;
    }

    // A drop dries from its rim, and leaves its lime there.
    static float[] Rings(Fields noise)
    {
        float[] plane = new float[Size * Size];
        var dice = new XorShift(4004);
        for (int drop = 0; drop < 26; drop++)
        {
            int cx = (int)dice.Between(0, Size), cy = (int)dice.Between(0, Size);
            float radius = drop < 5 ? dice.Between(22, 40) : dice.Between(4, 12);
            // The noise can push the rim out to 1.2 radii, so the square has to reach further:
            // radius 25 has its rim within 30 and a reach of 35.
            int reach = (int)(radius * 1.3f) + 3, side = 2 * reach + 1;
            for (int n = 0; n < side * side; n++)
            {
                int dx = n % side - reach, dy = n / side - reach, i = IndexOf(cx + dx, cy + dy);
                // The way to the uneven rim, positive within the drop and negative outside.
                float inside = radius * (0.78f + 0.3f * noise.Cloud[i] + 0.12f * noise.Mottle[i]) - MathF.Sqrt(dx * dx + dy * dy);
                float rim = MathF.Exp(-inside * inside / 2.2f) * (0.6f + 0.6f * noise.Warp[i]);
                // The rim is strongest where inside is 0. The stain behind it fades from 0.52
                // towards 0.22, and is about 0.33 at 5 pixels in. The larger value wins where
                // drops overlap, so they don't add up.
                plane[i] = MathF.Max(plane[i], MathF.Max(rim, inside > 0 ? 0.22f + 0.3f * MathF.Exp(-inside / 5) : 0));
            }
        }
        return plane;
    }

    static void Stroke(float[] plane, Vector2 at, float heading, float length, float curl, float strength)
    {
        // Steps of half a pixel leave no gaps in the line.
        for (float along = 0; along < length; along += 0.5f)
        {
            at += new Vector2(MathF.Cos(heading + curl * along), MathF.Sin(heading + curl * along)) / 2;
            // Tapers the stroke: nothing at its start, full strength halfway and fading again to
            // the end.
            float depth = strength * MathF.Sqrt(MathF.Sin(MathF.PI * along / length));
            for (int i = 0; i < 4; i++)
            {
                int x = (int)MathF.Floor(at.X) + (i & 1), y = (int)MathF.Floor(at.Y) + (i >> 1);
                ref float pixel = ref plane[IndexOf(x, y)];
                // Spreads each step over the four pixels around it by nearness. A pixel more than
                // 1 away gives a negative value, which Max drops, and the close steps don't pile
                // up.
                pixel = MathF.Max(pixel, depth * (1 - Vector2.Distance(at, new Vector2(x, y))));
            }
        }
    }

    /// <summary>
    /// Wraps both ways, so strokes run on at the far side: -1 becomes 255 and 256 becomes 0. The
    /// mask works only for a power of two.
    /// </summary>
    static int IndexOf(int x, int y) => (y & Size - 1) * Size + (x & Size - 1);

    static byte[] PaintMask()
    {
        byte[] bytes = new byte[MaskSize * MaskSize * MaskSize * 4];
        for (int i = 0; i < bytes.Length; i++)
        {
            // Each channel is a noise of its own, with seeds 100 apart. Solid adds up to 15 to the
            // seed for its slices, so the steps of 20 between octaves keep them from sharing any.
            int cell = i / 4, seed = 100 * (i % 4);
            var at = new Vector3(cell % MaskSize, cell / MaskSize % MaskSize, cell / MaskSize / MaskSize) / MaskSize;
            float sum = 0.55f * Solid(at, 4, seed) + 0.3f * Solid(at, 8, seed + 20) + 0.15f * Solid(at, 16, seed + 40);
            // Summed noise crowds around the middle, so it is spread out: 0.7 becomes 0.88.
            bytes[i] = Colour.ToByte(0.5f + (sum - 0.5f) * 1.9f);
        }
        return bytes;

        static float Solid(Vector3 at, int period, int seed)
        {
            // Blends two flat noises to get depth. The last slice goes over into slice 0, which
            // makes the volume tile along Z: with period 4, a Z of 0.875 lies halfway between
            // slices 3 and 0.
            int slice = (int)(at.Z * period);
            double below = LookTextures.VNoise(at.X, at.Y, period, seed + slice);
            double above = LookTextures.VNoise(at.X, at.Y, period, seed + (slice + 1) % period);
            return float.Lerp((float)below, (float)above, Maths.Smooth(at.Z * period - slice));
        }
    }

    /// <summary>Noises from broad to fine that the kinds share, each spread over about 0 to 1.</summary>
    sealed class Fields
    {
        public float[] Cloud { get; } = Of(4, 3, 301);
        public float[] Mottle { get; } = Of(14, 3, 402);
        public float[] Warp { get; } = Of(20, 2, 503);
        public float[] Grain { get; } = Of(96, 1, 604);

        static float[] Of(int period, int octaves, int seed)
        {
            float[] plane = new float[Size * Size];
            for (int i = 0; i < plane.Length; i++)
            {
                double value = LookTextures.Fbm(i % Size / (double)Size, i / Size / (double)Size, period, octaves, seed);
                // More octaves get a stronger stretch away from the middle: with three the factor
                // is 1.75, so 0.7 becomes 0.85. What goes past 0 or 1 is cut off.
                plane[i] = Maths.Clamp01(0.5f + (float)(value - 0.5) * (0.7f + 0.35f * octaves));
            }
            return plane;
        }
    }
}
