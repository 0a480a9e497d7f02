namespace Velmora.Look;

/// <summary>The further looks, which only a plan can ask for: heavy, on a flat base, and two of them with pictures of rust.</summary>
public static class WebDirtLooks
{
    static CanvasImage? coarse, metal;
    static bool loaded;

    static WebDirtLooks() => App.Stopped += () => (coarse, metal, loaded) = (null, null, false);

    public static bool Own(DirtLook? l) => l is > DirtLook.Debris and < DirtLook.Dust3D;

    /// <summary>Fetches the pictures, once, on the main thread. What is painted before goes without them.</summary>
    public static void Preload()
    {
        if (!loaded)
            (loaded, coarse, metal) = (true, Photo("rust_coarse"), Photo("rusty_metal"));
    }

    /// <summary>A picture file in the folder "Dirt", or else the one that is made by code. None when the file is broken.</summary>
    public static CanvasImage? Photo(string name)
    {
        if (Resources.Bytes($"Dirt/{name}") is not { } file)
            return RustPictures.Make(name);
        if (Texture.TryDecode(file) is not { } picture)
            return null;
        var image = new CanvasImage(picture.Width, picture.Height);
        for (int y = 0; y < image.H; y++)
        {
            for (int x = 0; x < image.W; x++)
                image.Row(y)[x] = picture.GetPixel(x, image.H - 1 - y).WithAlpha(1).Rgba;
        }
        picture.Destroy();
        return image;
    }

    public static void Paint(DirtLook look, Canvas2D c, Func<float> r, Rect q, float k) =>
        new FurtherRecipes(c, r, q, k, coarse, metal).Paint(look);

    /// <summary>A window of a picture as n × n pixels, each the nearest one. Outside the picture its border goes on.</summary>
    public static CanvasImage Crop(CanvasImage img, float sx, float sy, float sw, float sh, int n)
    {
        var window = new CanvasImage(n, n);
        for (int y = 0; y < n; y++)
        {
            Span<Vector4> from = img.Row(Math.Clamp((int)((y + 0.5f) / n * sh + sy), 0, img.H - 1)), to = window.Row(y);
            for (int x = 0; x < n; x++)
                to[x] = from[Math.Clamp((int)((x + 0.5f) / n * sw + sx), 0, img.W - 1)];
        }
        return window;
    }
}
