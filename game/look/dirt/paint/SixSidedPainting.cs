using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>
/// A picture for each way that a part can be seen, thrown onto its surface. Painted straight into the cells they would break off at
/// every seam of the layout; here each texel mixes the pictures that its normal looks along, at its own place on the part.
/// </summary>
sealed class SixSidedPainting(Dirt dirt)
{
    readonly (CanvasImage Image, Rect Area)?[] pictures = new (CanvasImage, Rect)?[DirtCells.Count];

    /// <summary>Hand-painted dust and the older dust are made for the cells as they are.</summary>
    public static bool Suits(Dirt dirt) => dirt is { atlas: true, HasHandDust: false, OldDustMeasure: false };

    /// <summary>How far a face belongs to the dirty sides, 0 to 1: what the cells decide at a stroke, with a seam.</summary>
    public static float HeldBy(int[] sides, Vector3 normal) => Hold(DirtCells.Facing(normal, sides));

    /// <summary>A clear picture for a cell: with as many pixels as that has, in the proportions of the part.</summary>
    public Canvas2D Begin(int cell)
    {
        Vector2 span = DirtCells.SpanOf(cell, dirt.Layout.atlasSize), room = dirt.Cells.CellPx(cell).Size;
        var size = Vector2.Clamp(span * MathF.Sqrt(room.X * room.Y / (span.X * span.Y)), new Vector2(8), new Vector2(1024));
        var canvas = new Canvas2D(Maths.RoundEven(size.X), Maths.RoundEven(size.Y));
        Use(cell, canvas.img, new Rect(0, 0, canvas.W, canvas.H));
        return canvas;
    }

    public void Use(int cell, CanvasImage image, Rect area) => pictures[cell] = (image, area);

    /// <summary>Fills a canvas of the layer's size, which must be clear.</summary>
    public void LayOn(Canvas2D canvas)
    {
        var positions = dirt.EnsurePosMap();
        Parallel.ForEach(positions.Placed, texel =>
        {
            var normal = positions.Way3(texel) is var way && way != default ? way : DirtCells.OutwardOf(dirt.Cells.CellOfTexel(texel));
            canvas.img.Pixels[texel] = At(dirt.Layout.InBox(positions.posMap[texel]), normal);
        });
        TexelRings.Grow(canvas.Px, positions.PlacedFlags(), dirt.S, [new Rect(0, 0, dirt.S, dirt.S)], TexelRings.Four, rounds: 8);
        canvas.TouchAll();
    }

    // A dirty side holds on to a face until it is steeply slanted.
    static float Hold(float faces) => TexelMath.Smooth(0.15f, 0.85f, faces);

    // The other sides share what the dirty ones leave.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Vector4 At(Vector3 inBox, Vector3 normal)
    {
        Vector4 ofSides = default, ofOthers = default;
        float held = 0, shared = 0;
        for (int cell = 0; cell < DirtCells.Count; cell++)
        {
            float faces = Vector3.Dot(normal, DirtCells.OutwardOf(cell));
            if (faces <= 0)
                continue;
            bool isSide = dirt.sides?.Contains(cell) == true;
            float weight = isSide ? Hold(faces) : faces * faces * faces * faces;
            (isSide ? ref ofSides : ref ofOthers) += weight * Sample(cell, DirtCells.Project(cell, inBox));
            (isSide ? ref held : ref shared) += weight;
        }
        return held >= 1 ? ofSides / held : ofSides + ofOthers * ((1 - held) / MathF.Max(shared, 1e-6f));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Vector4 Sample(int cell, Vector2 unit)
    {
        if (pictures[cell] is not var (image, area))
            return default;
        var at = area.Min + Vector2.Clamp(unit, default, Vector2.One) * (area.Size - Vector2.One);
        int left = Math.Min((int)at.X, image.W - 2), top = Math.Min((int)at.Y, image.H - 2);
        Span<Vector4> upper = image.Row(top), lower = image.Row(top + 1);
        return Vector4.Lerp(
            Vector4.Lerp(upper[left], upper[left + 1], at.X - left), Vector4.Lerp(lower[left], lower[left + 1], at.X - left), at.Y - top);
    }
}
