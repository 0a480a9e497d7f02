using SkiaSharp;

namespace Listening;

/// <summary>Sheets of sounds: each a waveform over a spectrogram from 50 Hz to 16 kHz, in octaves of equal height.</summary>
static class Spectrograms
{
    const int Window = 1024, Wave = 30, Title = 14;

    public static void Write(string file, IReadOnlyList<Sound> sounds, int width, int height, int columns)
    {
        int pitch = Title + Wave + height + 4;
        using var sheet = new SKBitmap(columns * (width + 4), (sounds.Count + columns - 1) / columns * pitch);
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
            for (int x = 0; x < width; x++)
            {
                int from = (int)((long)x * clip.Frames / width);
                float peak = Loudness.Peak(clip.Samples.AsSpan(from * clip.Channels, clip.Frames / width * clip.Channels));
                canvas.DrawRect(left + x, top + Title + Wave * (1 - peak) / 2, 1, Wave * peak, ink);
                double[] power = Power(clip, from - Window / 2);
                for (int y = 0; y < height; y++)
                {
                    int bin = (int)Math.Round(16000 * Math.Pow(50 / 16000.0, (double)y / height) * Window / clip.Rate);
                    double heat = bin < power.Length ? Math.Clamp(1 + (10 * Math.Log10(power[bin] + 1e-12) + 10) / 75, 0, 1) : 0;
                    sheet.SetPixel(left + x, top + Title + Wave + y, new(Glow(heat, 0.1), Glow(heat, 0.4), Glow(heat, 0.7)));
                }
            }
        }
        using var png = File.Create(file);
        sheet.Encode(png, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>The mean level in dB of each octave around 63 Hz, 125 Hz and so on.</summary>
    public static IEnumerable<(double Hz, double Db)> Octaves(Clip clip)
    {
        double[][] spectra = [.. Enumerable.Range(0, clip.Frames / Window).Select(block => Power(clip, block * Window))];
        for (double hz = 62.5; hz <= 16000; hz *= 2)
        {
            int from = (int)Math.Ceiling(hz / Math.Sqrt(2) * Window / clip.Rate);
            int to = Math.Min((int)Math.Ceiling(hz * Math.Sqrt(2) * Window / clip.Rate), Window / 2);
            yield return (hz, 10 * Math.Log10(spectra.Average(power => power[from..to].Sum()) / 3 + 1e-12));
        }
    }

    static byte Glow(double heat, double from) => (byte)(255 * Math.Clamp((heat - from) / 0.5, 0, 1));

    /// <summary>Of the first channel; a sine at full scale gives 1.</summary>
    static double[] Power(Clip clip, int from)
    {
        var bins = new Complex[Window];
        for (int i = 0, turned = 0; i < Window; i++)
        {
            if ((uint)(from + i) < clip.Frames)
                bins[turned] = clip.Samples[(from + i) * clip.Channels] * (1 - Math.Cos(Math.Tau * i / Window)) * 2 / Window;
            int bit = Window / 2;
            for (; (turned & bit) != 0; bit /= 2)
                turned ^= bit;
            turned |= bit;
        }
        for (int half = 1; half < Window; half *= 2)
        {
            for (int k = 0; k < half; k++)
            {
                var turn = Complex.FromPolarCoordinates(1, -Math.PI * k / half);
                for (int i = k; i < Window; i += 2 * half)
                    (bins[i], bins[i + half]) = (bins[i] + turn * bins[i + half], bins[i] - turn * bins[i + half]);
            }
        }
        return Array.ConvertAll(bins[..(Window / 2)], bin => bin.Real * bin.Real + bin.Imaginary * bin.Imaginary);
    }
}
