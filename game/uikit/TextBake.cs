using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>Lettering as a mask, for things in the scene that carry words.</summary>
public static class TextBake
{
    /// <summary>Lets <paramref name="build"/> fill a board of W by H, and returns how bright each pixel is, bottom row first.</summary>
    public static float[] Coverage(int W, int H, Action<CanvasRect> build)
    {
        var sheet = UiKit.Place(UiKit.NewRect("text bake", null), 0, 0, W, H);
        try
        {
            build(UiKit.Place(UiKit.NewRect("board", sheet), 0, 0, W, H));
            using var print = CanvasPrint.Of(sheet, W, H, Colour.Black);
            return Brightness(print);
        }
        finally
        {
            sheet.Node.DestroyNow();
        }
    }

    static float[] Brightness(SKBitmap print)
    {
        var pixels = print.Pixels;
        int width = print.Width, height = print.Height;
        float[] brightness = new float[pixels.Length];
        for (int i = 0; i < brightness.Length; i++)
        {
            var pixel = pixels[(height - 1 - i / width) * width + i % width];
            brightness[i] = Math.Max(pixel.Red, Math.Max(pixel.Green, pixel.Blue)) / 255f;
        }
        return brightness;
    }
}
