using System.Diagnostics;

namespace Velmora.Look;

/// <summary>The pictures of the mats that have no print of their own: the blue print in other colours, and the shop's swatches.</summary>
public static class MatArt
{
    public const int SwatchWidth = 160, SwatchHeight = 120;

    /// <summary>The pixels of a whole mat, in which its patterns are measured. Without a card its print has fewer.</summary>
    const int PatternHeight = 2048;

    /// <summary>A card shows its mat as the lamp on the bench does. Without that light, orange would be brown.</summary>
    internal static readonly Vector3 Lamplight = new(1.4f, 1.3f, 1.15f);

    static readonly Dictionary<string, Texture> swatches = [];
    static PrintLayers? layers;
    static (string Key, Texture? Picture) built;

    static MatArt() => App.Stopped += () =>
    {
        foreach (var picture in swatches.Values.Append(built.Picture))
            picture?.Destroy();
        swatches.Clear();
        (layers, built) = (null, default);
    };

    /// <summary>The mat for the bench, with the grid and the shading of the print. Drawing one destroys the one before.</summary>
    public static Texture? Bench(Cosmetics.Mat? mat, Texture? print)
    {
        if (mat is null || (built.Key == mat.key && built.Picture.Exists()))
            return mat is null ? null : built.Picture;
        if ((layers ??= print is null ? null : new PrintLayers(print)) is not { } parts)
            return null;

        var watch = Stopwatch.StartNew();
        var pattern = new MatPatterns(mat);
        float patternPixels = (float)PatternHeight / parts.Height;
        var picture = Draw("Mat " + mat.key, parts.Width, parts.Height, mips: true, (x, y) =>
        {
            var fill = pattern.Fill((x + 0.5f) / parts.Width, (y + 0.5f) / parts.Height, x * patternPixels, y * patternPixels);
            var (line, shade) = parts.At(x, parts.Height - 1 - y);
            // Brighter than the print's middle adds light, so that a dark mat shows it too.
            var ground = shade <= 1 ? fill * shade : fill + new Vector3((shade - 1) * parts.Reference);
            return Lined(pattern, fill, ground, line);
        });
        picture.Anisotropy = 4;
        built.Picture?.Destroy();
        built = (mat.key, picture);
        Log.Info($"[mat] {mat.key} drawn ({mat.style}) in {watch.ElapsedMilliseconds} ms");
        return picture;
    }

    /// <summary>The mat's picture on its card in the shop.</summary>
    public static Texture Swatch(Cosmetics.Mat mat)
    {
        if (swatches.GetValueOrDefault(mat.key) is { Alive: true } known)
            return known;
        var card = mat.print ? MatPrints.Load("Card/" + mat.key) : null;
        return swatches[mat.key] = card ?? DrawSwatch(mat);
    }

    /// <summary>As the four bytes of an opaque pixel.</summary>
    internal static uint Packed(Vector3 colour) =>
        Colour.ToByte(colour.X) | (uint)Colour.ToByte(colour.Y) << 8 | (uint)Colour.ToByte(colour.Z) << 16 | 0xFF000000;

    static Texture DrawSwatch(Cosmetics.Mat mat)
    {
        const float PatternPixels = 3.75f;
        var pattern = new MatPatterns(mat);
        return Draw("Swatch " + mat.key, SwatchWidth, SwatchHeight, mips: false, (x, y) =>
        {
            var fill = pattern.Fill((x + 0.5f) / SwatchWidth, (y + 0.5f) / SwatchHeight, x * PatternPixels, y * PatternPixels) * Lamplight;
            float lamp = MathF.Exp(-4 * new Vector2((x - 128f) / SwatchWidth, (y - 66f) / SwatchHeight).LengthSquared()) * 0.22f;
            return Lined(pattern, fill, fill + new Vector3(lamp * 0.3f), SwatchLine(x, y));
        });
    }

    static float SwatchLine(int x, int y)
    {
        const int Frame = 4;
        const float Major = 61.2f, Minor = Major / 5;
        if (x is Frame or SwatchWidth - 1 - Frame || y is Frame or SwatchHeight - 1 - Frame)
            return 0.55f;
        var place = new Vector2(x - SwatchWidth / 2, y - SwatchHeight / 2) + new Vector2(0.5f + 4 * Major);
        return On(Major) ? 0.42f : On(Minor) ? 0.14f : 0;

        bool On(float every) => Maths.Repeat(place.X, every) < 1 || Maths.Repeat(place.Y, every) < 1;
    }

    static Vector3 Lined(MatPatterns pattern, Vector3 fill, Vector3 ground, float line) => pattern.DarkLines
        ? Vector3.Lerp(ground, fill * 0.38f, line * 0.8f)
        : Vector3.Lerp(ground, Vector3.Lerp(fill, Vector3.One, 0.85f), line);

    /// <param name="colourAt">Counts from the top left, and is asked on several threads.</param>
    static Texture Draw(string name, int width, int height, bool mips, Func<int, int, Vector3> colourAt)
    {
        uint[] pixels = new uint[width * height];
        Parallel.For(0, height, y =>
        {
            for (int x = 0; x < width; x++)
                pixels[(height - 1 - y) * width + x] = Packed(colourAt(x, y));
        });
        var picture = new Texture(width, height, TextureFormat.Srgb, mips) { Name = name, Wrap = TextureWrap.Clamp, DropsPixels = true };
        picture.Write<uint>(pixels);
        return picture;
    }
}
