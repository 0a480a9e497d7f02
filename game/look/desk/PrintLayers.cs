using System.Diagnostics;

namespace Velmora.Look;

/// <summary>A mat's print taken apart into its light grid lines and the shading of the ground between them.</summary>
sealed class PrintLayers
{
    /// <summary>No line is wider than twice this, so the darkest pixel that near is ground.</summary>
    const int Reach = 2;

    readonly byte[] lineA, shade;

    public PrintLayers(Texture print)
    {
        var watch = Stopwatch.StartNew();
        (Width, Height) = (print.Width, print.Height);
        var pixels = print.Pixels;
        byte[] brightness = new byte[Width * Height];
        for (int i = 0; i < brightness.Length; i++)
            brightness[i] = (byte)((pixels[4 * i] * 54 + pixels[4 * i + 1] * 183 + pixels[4 * i + 2] * 19) >> 8);
        byte[] ground = Darkest(Darkest(brightness, across: true), across: false);

        Reference = MathF.Max(MeanOfMiddle(ground), 8) / 255;
        (lineA, shade) = (new byte[ground.Length], new byte[ground.Length]);
        for (int i = 0; i < ground.Length; i++)
        {
            lineA[i] = (byte)((brightness[i] - ground[i]) * 255 / Math.Max(255 - ground[i], 1));
            shade[i] = (byte)Math.Min(255, Maths.RoundEven(ground[i] * 100 / (Reference * 255)));
        }
        string middle = print.GetPixel(Width / 3, Height / 2).ToString().ToLowerInvariant();
        Log.Info($"[mat] print taken apart: {Width}x{Height}, middle brightness {Reference:0.000} (a middle pixel " +
            $"{middle}; the blue print reads ~#2b547c), {watch.ElapsedMilliseconds} ms");
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>The ground's brightness in the middle of the print, 0 to 1.</summary>
    public float Reference { get; }

    /// <summary>How much of a pixel is line, and its ground's brightness over the reference. Row 0 is the bottom.</summary>
    public (float line, float shade) At(int x, int row) => (lineA[row * Width + x] / 255f, shade[row * Width + x] * 0.01f);

    byte[] Darkest(byte[] values, bool across)
    {
        byte[] least = new byte[values.Length];
        var (stride, count) = across ? (1, Width) : (Width, Height);
        Parallel.For(0, Height, y =>
        {
            for (int x = 0; x < Width; x++)
            {
                int place = across ? x : y, here = y * Width + x;
                byte darkest = byte.MaxValue;
                for (int step = Math.Max(-Reach, -place); step <= Math.Min(Reach, count - 1 - place); step++)
                    darkest = Math.Min(darkest, values[here + step * stride]);
                least[here] = darkest;
            }
        });
        return least;
    }

    float MeanOfMiddle(byte[] ground)
    {
        var (sum, count) = (0L, 0);
        for (int y = Height / 5; y < 4 * Height / 5; y += 4)
        {
            for (int x = Width / 5; x < 4 * Width / 5; x += 4)
                (sum, count) = (sum + ground[y * Width + x], count + 1);
        }
        return (float)sum / Math.Max(count, 1);
    }
}
