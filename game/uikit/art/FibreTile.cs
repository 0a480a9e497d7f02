/*
 * Paints one square tile of faint specks and short hairs, once, and keeps it as a repeating shader
 * that Easel.Fibre lays over shapes. Speckle covers the tile in pixels at two grain sizes, then
 * the canvas is scaled and Hair works in units. One seeded Random runs through all of it, so
 * adding, removing or reordering a draw changes everything painted after it.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The grain and the hairs that lie over every paper and cardboard face; it repeats without a seam.</summary>
static class FibreTile
{
    const int Units = 256;
    const int Pixels = (int)(Units * Easel.PixelsPerUnit);
    const int Hairs = 300;
    const float StrongestSpeck = 0.1f;

    public static SKShader Shader { get; } = Paint();

    static SKShader Paint()
    {
        var random = new Random(11);
        using var surface = SKSurface.Create(new SKImageInfo(Pixels, Pixels));
        surface.Canvas.Clear();
        Speckle(surface.Canvas, random, cells: 320, strength: 0.75f);
        Speckle(surface.Canvas, random, cells: 80, strength: 0.3f);
        // Only now, because Speckle measures in pixels and Hair in units.
        surface.Canvas.Scale(Easel.PixelsPerUnit);
        for (int i = 0; i < Hairs; i++)
            Hair(new Easel(surface.Canvas), random, brown: i % 2 == 0);

        // The tile is 768 pixels wide but must cover 256 units, so the shader shrinks it by the
        // factor three.
        var toUnits = SKMatrix.CreateScale(1 / Easel.PixelsPerUnit, 1 / Easel.PixelsPerUnit);
        return surface.Snapshot().ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, SKSamplingOptions.Default, toUnits);
    }

    static void Speckle(SKCanvas canvas, Random random, int cells, float strength)
    {
        SKColor brown = Easel.Tone("#7A582C"), cream = Easel.Tone("#FFFCF0");
        var specks = new SKColor[cells * cells];
        for (int i = 0; i < specks.Length; i++)
        {
            float shade = random.NextSingle() - random.NextSingle();
            // Squaring makes the brown specks fainter than the cream ones: a shade of 0.5 gives
            // 0.25, one of -0.5 gives 0.5. At strength 0.75 these become alphas of 5 and 10 out of
            // 255.
            float amount = shade > 0 ? shade * shade : -shade;
            specks[i] = (shade > 0 ? brown : cream).WithAlpha((byte)MathF.Round(amount * strength * StrongestSpeck * 255));
        }
        using var grain = new SKBitmap(cells, cells) { Pixels = specks };
        // The cells stretch to fill the tile exactly, and repeating lets the smoothing blend
        // opposite edges, which hides the seam.
        var stretch = SKMatrix.CreateScale((float)Pixels / cells, (float)Pixels / cells);
        using var smooth = grain.ToShader(
            SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear), stretch);
        using var paint = new SKPaint { Shader = smooth };
        canvas.DrawPaint(paint);
    }

    static void Hair(Easel easel, Random random, bool brown)
    {
        float Between(float low, float high) => float.Lerp(low, high, random.NextSingle());

        var from = new Vector2(Between(0, Units), Between(0, Units));
        (float sin, float cos) = MathF.SinCos(Between(0, MathF.Tau));
        var along = new Vector2(cos, sin) * Between(2.5f, 9);
        var bend = from + along / 2 + new Vector2(-along.Y, along.X) * Between(-0.25f, 0.25f);
        using var builder = new SKPathBuilder();
        builder.MoveTo(from.X, from.Y);
        builder.QuadTo(bend.X, bend.Y, from.X + along.X, from.Y + along.Y);
        using var hair = builder.Detach();

        float alpha = brown ? Between(0.06f, 0.16f) : Between(0.25f, 0.6f);
        float width = Between(0.3f, 0.6f);
        // The hair is drawn in the tile and in its eight neighbours, so what sticks out at one
        // edge comes in at the opposite one. Copy 5, for example, is shifted by (256, 0).
        for (int copy = 0; copy < 9; copy++)
            easel.Line(hair, brown ? "#7A582C" : "#FFFFFF", alpha, width, (copy % 3 - 1) * Units, (copy / 3 - 1) * Units);
    }
}
