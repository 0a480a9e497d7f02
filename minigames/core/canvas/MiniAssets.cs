/*
 * Supplies the canvas with its shaders and two repeating textures, which are painted in code. The
 * static constructor registers a painter under one resource path, and C# runs it before Load can
 * ask for that path. Building the instance fetches the shaders and sends each pattern's paint
 * method through Tile, which rasterises it with Skia and uploads the pixels. The random seeds are
 * fixed, so an added or reordered dice call changes all that is drawn after it.
 */
using SkiaSharp;

namespace Velmora.MiniGames;

/// <summary>The shaders and the two pattern textures of the canvas, made once in a run.</summary>
public sealed class MiniAssets : IDisposable
{
    const string Path = "MiniGameAssets";

    public readonly Shader vectorShader = Shader.Get("Hidden/Velmora/MiniGameVector");
    public readonly Shader displayShader = Shader.Get("Hidden/Velmora/MiniGameDisplay");
    public readonly Shader blurShader = Shader.Get("Hidden/Velmora/MiniGameBlur");

    /// <summary>The glass weave under a circuit board's lacquer.</summary>
    public readonly Texture pcbGrain = Tile("Board grain", 192, PaintWeave);

    /// <summary>The specks and fibres on the buttons.</summary>
    public readonly Texture crayon = Tile("Crayon", 320, PaintFibres);

    static MiniAssets() => Resources.AddPainter(Path, () => new MiniAssets());

    public static MiniAssets Load() => Resources.Load<MiniAssets>(Path) ?? throw new InvalidOperationException("The canvas has no assets.");

    /// <summary>
    /// Destroys just the textures, which this instance made itself; the shaders came from
    /// Shader.Get and are left alone.
    /// </summary>
    public void Dispose()
    {
        pcbGrain.Destroy();
        crayon.Destroy();
    }

    /// <summary>A repeating picture of premultiplied sRGB numbers, which is how the canvas blends.</summary>
    static Texture Tile(string name, int side, Action<SKCanvas, int> painter)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        // Cleared to transparent because the painters lay down faint, translucent marks that blend
        // with what is already there.
        canvas.Clear();
        painter(canvas, side);
        var texture = new Texture(side, side, TextureFormat.Rgba8, mips: true) { Name = name, Filter = TextureFilter.Trilinear };
        texture.Write<byte>(bitmap.GetPixelSpan());
        return texture;
    }

    static void PaintWeave(SKCanvas canvas, int side)
    {
        const int Thread = 3;
        var dice = new Random(5);
        using var paint = new SKPaint();
        // At side 192 this gives 64 cells each way. The number must be even, or two cells of the
        // same kind would meet where the tile repeats.
        for (int row = 0; row < side / Thread; row++)
        {
            for (int column = 0; column < side / Thread; column++)
            {
                bool onTop = (row + column) % 2 == 0;
                paint.Color = onTop ? new SKColor(200, 255, 225, (byte)dice.Next(3, 10)) : new SKColor(0, 10, 6, (byte)dice.Next(8, 24));
                canvas.DrawRect(column * Thread, row * Thread, Thread, Thread, paint);
            }
        }
    }

    static void PaintFibres(SKCanvas canvas, int side)
    {
        var brown = new SKColor(0x7A, 0x58, 0x2C);
        var cream = new SKColor(0xFF, 0xFC, 0xF0);
        var dice = new Random(7);
        using var paint = new SKPaint();
        for (int y = 0; y < side; y += 2)
        {
            for (int x = 0; x < side; x += 2)
            {
                paint.Color = (dice.Next(2) == 0 ? brown : cream).WithAlpha((byte)dice.Next(14));
                canvas.DrawRect(x, y, 2, 2, paint);
            }
        }

        paint.IsAntialias = true;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        for (int hair = 0; hair < 120; hair++)
        {
            // A hair is a short piece of a circle, kept clear of the edges so that the tile repeats without cut ends.
            float radius = dice.Next(12, 30);
            // The root is the hair's midpoint: the circle is placed so that its point at this
            // angle falls there, and half the sweep goes to either side.
            float start = dice.Next(360);
            var root = new SKPoint(dice.Next(12, side - 12), dice.Next(12, side - 12));
            (float sin, float cos) = MathF.SinCos(start * Maths.DegToRad);
            var circle = SKRect.Create(root.X - radius * (cos + 1), root.Y - radius * (sin + 1), 2 * radius, 2 * radius);
            // Arc length over radius gives radians, then degrees: 10 pixels at radius 20 is 0.5,
            // about 28.6 degrees. At most 17 pixels long, a hair reaches 8.5 from its root plus
            // 0.6 for the round cap, within the margin of 12.
            float sweep = dice.Next(5, 18) / radius * Maths.RadToDeg;
            paint.Color = hair % 2 == 0 ? brown.WithAlpha((byte)dice.Next(8, 23)) : cream.WithAlpha((byte)dice.Next(35, 85));
            paint.StrokeWidth = 0.6f + 0.6f * dice.NextSingle();
            canvas.DrawArc(circle, start - sweep / 2, sweep, false, paint);
        }
    }
}
