/*
 * Draws sounds as pictures and measures their octaves, both from the same Fourier transform. Write
 * lays the sounds out in a grid and, for each pixel column, draws the peak and colours a spectrum
 * from Power. Octaves averages Power over whole windows instead. Power relies on the tables below,
 * which are filled once and only read afterwards.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Listening;

/// <summary>Sheets of sounds: each a waveform over a spectrogram from 50 Hz to 16 kHz, in octaves of equal height.</summary>
static class Spectrograms
{
    /// <summary>
    /// Window must be a power of two, since Power doubles its blocks until they reach it.
    /// </summary>
    const int Window = 1024, Wave = 30, Title = 14;

    /// <summary>
    /// Must stand above Places: static fields are set in the order of the text, and Turned would
    /// otherwise find 0 bits and send every sample to place 0.
    /// </summary>
    static readonly int WindowBits = BitOperations.Log2(Window);

    // A sheet has a hundred thousand spectra, so what is the same in each is worked out once.
    static readonly double[] Fades = [.. Enumerable.Range(0, Window).Select(i => (1 - Math.Cos(Math.Tau * i / Window)) * 2 / Window)];
    /// <summary>
    /// Half a circle is enough, as the other half is the same with the sign changed, which the
    /// subtraction in Power provides.
    /// </summary>
    static readonly Complex[] Turns = [.. Enumerable.Range(0, Window / 2).Select(i => Complex.FromPolarCoordinates(1, -Math.Tau * i / Window))];
    static readonly int[] Places = [.. Enumerable.Range(0, Window).Select(Turned)];

    public static void Write(string file, IReadOnlyList<Sound> sounds, int width, int height, int columns)
    {
        int pitch = Title + Wave + height + 4;
        // The rows are rounded up: 13 sounds in 12 columns give (13 + 11) / 12 = 2.
        using var sheet = new SKBitmap(
            columns * (width + 4), (sounds.Count + columns - 1) / columns * pitch, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(sheet);
        using var ink = new SKPaint { Color = new SKColor(0xFFFBF3E1) };
        string fonts = Path.Join(Resources.ContentFolder, "fonts");
        using var face = Directory.Exists(fonts) && Directory.GetFiles(fonts, "*.ttf") is [var ttf, ..] ? SKTypeface.FromFile(ttf) : null;
        using var font = new SKFont(face ?? SKTypeface.Default, 11);
        canvas.Clear(new SKColor(0xFF14100E));
        foreach (var (i, (_, name, clip, _)) in sounds.Index())
        {
            int left = i % columns * (width + 4), top = i / columns * pitch;
            canvas.DrawText($"{name} {clip.Seconds:0.##}", left, top + 11, SKTextAlign.Left, font, ink);
            // A long clip unpacks all of itself each time it is asked.
            float[] samples = clip.Samples;
            // Worked out for each clip because the rates may differ. At 48000 Hz the top row, 16
            // kHz, is bin 341.
            int[] bins = [.. Enumerable.Range(0, height).Select(y => BinAt((double)y / height, clip.Rate))];
            var pixels = MemoryMarshal.Cast<byte, uint>(sheet.GetPixelSpan());
            for (int x = 0; x < width; x++)
            {
                // In long, because a minute at 48000 Hz has 2,880,000 frames, and times 899 that
                // is beyond an int.
                int from = (int)((long)x * clip.Frames / width);
                float peak = Loudness.Peak(samples.AsSpan(from * clip.Channels, clip.Frames / width * clip.Channels));
                canvas.DrawRect(left + x, top + Title + Wave * (1 - peak) / 2, 1, Wave * peak, ink);
                // Centred on the column, so the first windows begin before the clip; Power leaves
                // those places at zero.
                double[] power = Power(samples, clip.Channels, from - Window / 2);
                for (int y = 0; y < height; y++)
                {
                    // Maps -85 dB to 0 and -10 dB to 1. The tiny addend keeps silence from giving
                    // the logarithm of 0, and rows above half the clip's rate stay dark.
                    double heat = bins[y] < power.Length ? Math.Clamp(1 + (10 * Math.Log10(power[bins[y]] + 1e-12) + 10) / 75, 0, 1) : 0;
                    pixels[(top + Title + Wave + y) * sheet.Width + left + x] =
                        (uint)new SKColor(Glow(heat, 0.1), Glow(heat, 0.4), Glow(heat, 0.7));
                }
            }
        }
        using var png = File.Create(file);
        sheet.Encode(png, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>The mean level in dB of each octave around 63 Hz, 125 Hz and so on.</summary>
    public static IEnumerable<(double Hz, double Db)> Octaves(Clip clip)
    {
        float[] samples = clip.Samples;
        // Windows don't overlap and an unfilled last one is dropped. A clip under 1024 frames
        // gives none, and Average then throws.
        double[][] spectra = [.. Enumerable.Range(0, clip.Frames / Window).Select(block => Power(samples, clip.Channels, block * Window))];
        for (double hz = 62.5; hz <= 16000; hz *= 2)
        {
            // Both edges round up and the upper one is left out, so no bin counts in two octaves.
            // At 48000 Hz, 1000 Hz takes bins 16 to 30.
            int from = (int)Math.Ceiling(hz / Math.Sqrt(2) * Window / clip.Rate);
            int to = Math.Min((int)Math.Ceiling(hz * Math.Sqrt(2) * Window / clip.Rate), Window / 2);
            // A full-scale sine on a bin also fills its neighbours: 1 + 0.25 + 0.25 = 1.5. A third
            // of that is 0.5, its mean square, or -3 dB.
            yield return (hz, 10 * Math.Log10(spectra.Average(power => power[from..to].Sum()) / 3 + 1e-12));
        }
    }

    /// <param name="down">From the picture's top, 0, to its bottom, 1.</param>
    static int BinAt(double down, int rate) => (int)Math.Round(16000 * Math.Pow(50 / 16000.0, down) * Window / rate);

    /// <summary>
    /// Rises from 0 at from to full 0.5 later, so red comes first, then green, then blue, which
    /// only reaches 0.6 of full at heat 1.
    /// </summary>
    static byte Glow(double heat, double from) => (byte)(255 * Math.Clamp((heat - from) / 0.5, 0, 1));

    /// <summary>Of the first channel; a sine at full scale gives 1.</summary>
    static double[] Power(float[] samples, int channels, int from)
    {
        var bins = new Complex[Window];
        for (int i = Math.Max(-from, 0); i < Math.Min(Window, samples.Length / channels - from); i++)
            bins[Places[i]] = samples[(from + i) * channels] * Fades[i];
        // Each round joins pairs of spectra of length half into one of twice the length, which
        // needs the samples in the bit-reversed order of Places.
        for (int half = 1; half < Window; half *= 2)
        {
            for (int k = 0; k < half; k++)
            {
                var turn = Turns[k * (Window / 2 / half)];
                for (int i = k; i < Window; i += 2 * half)
                {
                    var turned = turn * bins[i + half];
                    (bins[i], bins[i + half]) = (bins[i] + turned, bins[i] - turned);
                }
            }
        }
        // For real samples the upper half only mirrors the lower.
        return Array.ConvertAll(bins[..(Window / 2)], bin => bin.Real * bin.Real + bin.Imaginary * bin.Imaginary);
    }

    /// <summary>The number with its bits in reverse.</summary>
    static int Turned(int number)
    {
        // With 10 bits, 1 becomes 512 and 3 becomes 768.
        int turned = 0;
        for (int bit = 0; bit < WindowBits; bit++)
            turned = turned << 1 | (number >> bit & 1);
        return turned;
    }
}
