/*
 * Filters a layer's dirt as a whole: thinning it by a share per texel, blurring its alpha or a
 * field of values, or levelling it to one coat. Both blurs run BlurLine over the rows into a
 * scratch array and then over the columns back again, which adds up to a square box. Colours are
 * premultiplied, so a change of alpha has to scale red, green and blue by the same factor.
 */
namespace Velmora.Look;

static class DirtFilters
{
    public static float[] AlphaOf(CanvasImage image)
    {
        float[] alpha = new float[image.W * image.H];
        for (int pixel = 0; pixel < alpha.Length; pixel++)
            alpha[pixel] = image.px[4 * pixel + 3];
        return alpha;
    }

    /// <summary>Leaves each placed texel its share; the padding follows its neighbours, eight rings deep.</summary>
    public static void Keep(Canvas2D layer, PositionMap positions, float[] shares, ReadOnlySpan<(int X, int Y)> neighbours)
    {
        TexelRings.Grow(shares, positions.PlacedFlags(), layer.W, [new Rect(0, 0, layer.W, layer.H)], neighbours, rounds: 8);
        var texels = layer.img.Pixels;
        for (int texel = 0; texel < shares.Length; texel++)
            texels[texel] *= shares[texel];
        layer.TouchAll();
    }

    /// <summary>Blurs the alpha with a box; each pixel keeps its own colour.</summary>
    public static void BlurAlpha(CanvasImage image, int radius)
    {
        float[] alpha = AlphaOf(image), across = new float[alpha.Length];
        Parallel.For(0, image.H, row => BlurLine(alpha, across, row * image.W, 1, image.W, radius));
        Parallel.For(0, image.W, column => BlurLine(across, alpha, column, image.W, image.H, radius));

        var pixels = image.Pixels;
        for (int pixel = 0; pixel < alpha.Length; pixel++)
        {
            // Halving an alpha of 0.5 to 0.25 halves the colour too. A pixel with practically no
            // alpha has no colour to scale, so it gets zero whatever alpha flows in.
            float blurred = MathF.Max(0, alpha[pixel]), before = pixels[pixel].W;
            pixels[pixel] = new Vector4(before > 1e-5f ? pixels[pixel].AsVector3() * (blurred / before) : default, blurred);
        }
    }

    /// <summary>Blurs the values of the placed texels with a box, without those that aren't.</summary>
    public static void Blur(float[] values, bool[] placed, int size, int radius)
    {
        // Unplaced entries must come in as zero, since they are summed like the rest. Dividing by
        // the equally blurred counts then takes them out of the mean: along a row of 4, 2 and an
        // unplaced 0, radius 1 gives the middle 2 / (2/3) = 3.
        float[] counts = Array.ConvertAll(placed, static one => one ? 1f : 0), across = new float[values.Length];
        foreach (float[] field in (float[][])[values, counts])
        {
            Parallel.For(0, size, row => BlurLine(field, across, row * size, 1, size, radius));
            Parallel.For(0, size, column => BlurLine(across, field, column, size, size, radius));
        }
        for (int texel = 0; texel < values.Length; texel++)
            values[texel] = placed[texel] ? values[texel] / counts[texel] : 0;
    }

    /// <summary>Every pixel becomes the mean of the visible ones, a little stronger and slightly varied.</summary>
    public static void EvenCoat(CanvasImage image)
    {
        var visible = Array.FindAll(image.Pixels.ToArray(), pixel => pixel.W >= 0.02f);
        if (visible.Length == 0)
            return;
        var mean = visible.Aggregate(Vector4.Zero, (sum, pixel) => sum + pixel / visible.Length);
        // A mean alpha of 0.4 becomes 0.46, and the variation below spreads it from about 0.41 to
        // 0.51. The visibility threshold keeps the divisor above zero.
        var coat = mean * (Maths.Clamp01(1.15f * mean.W) / mean.W);
        var random = Dirt.Rng(7);
        foreach (ref var pixel in image.Pixels)
        {
            pixel = coat * (0.9f + 0.2f * random());
            pixel.W = Maths.Clamp01(pixel.W);
        }
    }

    /// <summary>
    /// Slides a running sum along, so the cost per pixel doesn't grow with the radius. Ends are
    /// repeated outwards: 3, 0, 0 with radius 1 gives 2, 1, 0. The two arrays must differ, because
    /// values already passed are read again when they leave the window.
    /// </summary>
    static void BlurLine(float[] from, float[] to, int first, int stride, int count, int radius)
    {
        float sum = 0;
        for (int i = -radius; i <= radius; i++)
            sum += At(i);
        for (int i = 0; i < count; i++)
        {
            to[first + i * stride] = sum / (2 * radius + 1);
            sum += At(i + radius + 1) - At(i - radius);
        }

        float At(int place) => from[first + Math.Clamp(place, 0, count - 1) * stride];
    }
}
