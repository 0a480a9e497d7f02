namespace Velmora.Look;

/// <summary>How squarely each face of a dirty side looks along it, as the alpha of an image: slanted faces carry less dirt.</summary>
static class FacingMask
{
    const int Bands = 16;

    /// <summary>Room for a face's outline and its smoothing, in texels.</summary>
    const float Outline = 2.75f;

    /// <summary>In bands of rows, which need no locks; a squarer face is drawn over a more slanted one.</summary>
    public static void DrawFacing(List<SlantedFace> facing, CanvasImage mask)
    {
        int size = mask.W;
        var faces = facing.OrderBy(face => face.Weight).Select(face =>
        {
            var (a, b, c) = face.Surface.UvsOf(face.Face);
            return (A: TexelMath.Flipped(a) * size, B: TexelMath.Flipped(b) * size, C: TexelMath.Flipped(c) * size, face.Weight);
        }).ToArray();

        Parallel.For(0, Bands, band =>
        {
            var rows = new RectInt(0, band * size / Bands, size, size / Bands);
            var ink = new SolidPaint(Colour.Black);
            var canvas = new Canvas2D(mask) { Clip = rows, lineWidth = 1.5f, fillStyle = ink, strokeStyle = ink };
            foreach (var (a, b, c, weight) in faces)
            {
                var heights = new Vector3(a.Y, b.Y, c.Y);
                if (heights.Largest + Outline < rows.YMin || heights.Smallest - Outline >= rows.YMax)
                    continue;
                ink.pm = new Vector4(0, 0, 0, weight);
                canvas.BeginPath();
                canvas.MoveTo(a.X, a.Y);
                canvas.LineTo(b.X, b.Y);
                canvas.LineTo(c.X, c.Y);
                canvas.ClosePath();
                canvas.FillPath();
                canvas.StrokePath();
            }
        });
        for (int pass = 0; pass < 2; pass++)
            DirtFilters.BlurAlpha(mask, Math.Max(2, size / 70));
    }
}
