/*
 * Paints a thin film, specks and scratches into the cells without dirt and returns them as bytes.
 * The cells are painted flat first; where SixSidedPainting suits the layer, they are then laid
 * onto a second canvas, which replaces the first. The draws come from the dirt's own random
 * generator, so running this earlier or later shifts what others draw from it.
 */
namespace Velmora.Look;

/// <summary>A faint dullness with specks and hair scratches on the sides that carry no dirt. It is not wiped, and not measured.</summary>
static class DirtHaze
{
    /// <returns>Premultiplied, row by row from the top.</returns>
    public static Colour32[] Paint(Dirt dirt)
    {
        var haze = new Canvas2D(ImagePool.Rent(dirt.S)) { roundCap = true };
        var painting = new SixSidedPainting(dirt);
        var random = dirt.rand;
        var colour = DirtStyle.StyleOf(dirt.MainLook).haze;
        // The sides must be set by now. After a one-side repack the partner of a dirty cell is
        // left out too: with 4 dirty, 5 gets no haze.
        foreach (int cell in DirtCells.All.Except(dirt.sides!).Where(cell => !dirt.OneSideRepack || !dirt.sides!.Contains(cell ^ 1)))
        {
            var rect = dirt.Cells.CellPx(cell);
            DirtCoat.Fill(haze, rect, colour.WithAlpha(Maths.Clamp01(colour.A * (dirt.Layout.cellLum[cell] < 0.35f ? 1.9f : 1))));
            for (int speck = 0; speck < 30; speck++)
            {
                haze.Fill(CanvasPaint.Rgba(150, 138, 114, random() * 0.2f + 0.18f));
                haze.FillRect(rect.X + rect.Width * random(), rect.Y + rect.Height * random(), random() + 1, random() + 1);
            }
            for (int streak = 0; streak < 7; streak++)
                Streak(haze, rect, random);
            painting.Use(cell, haze.img, rect.Grown(-1));
        }
        if (SixSidedPainting.Suits(dirt))
        {
            // The painted cells are held until LayOn has read them, and only then go back to the
            // pool.
            var cells = haze.img;
            painting.LayOn(haze = new Canvas2D(ImagePool.Rent(dirt.S)));
            ImagePool.Give(cells);
        }
        TexelMath.ClearDeadSpot(haze);
        var texels = new Colour32[dirt.S * dirt.S];
        for (int i = 0; i < texels.Length; i++)
            texels[i] = DirtStampBurst.Bytes(haze.img.Pixels[i]);
        ImagePool.Give(haze.img);
        return texels;
    }

    static void Streak(Canvas2D haze, Rect rect, Func<float> random)
    {
        var from = rect.Min + rect.Size * new Vector2(random(), random());
        // Half a turn covers every slant, as a line looks the same from either end. In a cell 100
        // pixels wide a streak is 6 to 18 long.
        var (sin, cos) = MathF.SinCos(random() * MathF.PI);
        var to = from + new Vector2(cos, sin) * rect.Width * (random() * 0.12f + 0.06f);
        haze.Stroke(Colour.White.WithAlpha(random() * 0.14f + 0.12f));
        haze.lineWidth = random() * 0.6f + 0.5f;
        haze.BeginPath();
        haze.MoveTo(from.X, from.Y);
        haze.LineTo(to.X, to.Y);
        haze.StrokePath();
    }
}
