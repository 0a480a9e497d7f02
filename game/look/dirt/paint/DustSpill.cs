using System.Diagnostics;

namespace Velmora.Look;

/// <summary>Dry dust spills from a picked face over its rounded edges, with a ragged border.</summary>
sealed class DustSpill(Dirt dirt)
{
    /// <summary>How far, as a share of the part's size, and how thickly at most.</summary>
    const float SpillReach = 0.12f, SpillMax = 0.6f;

    /// <summary>
    /// The share of the dust that lies on a face which looks so squarely the dirty way. Walls and undersides get none: the part would have to be
    /// turned for their sake.
    /// </summary>
    /// <param name="oldFrom">With the older dust, the range of facings over which it thickens.</param>
    public static float OnSlant(float facing, float oldFrom, float oldTo) =>
        Dirt.OldDustArg ? TexelMath.Smooth(oldFrom, oldTo, facing) : TexelMath.Smooth(0.3f, 0.7f, facing);

    public static bool DryLook(DirtLook look) =>
        look is DirtLook.Dust or DirtLook.Sand or DirtLook.Lint or DirtLook.Packed or DirtLook.Dust3D;

    public static bool Spills(Dirt dirt) => !Dirt.NoSpill && DryLook(dirt.MainLook)
        && dirt is { atlas: true, sides: not null, HasPickedFace: true, HasHandDust: false, Coat.Dust.laidByWays: false };

    public void Spill()
    {
        try
        {
            if (Spills(dirt))
                SpillBody(dirt.EnsurePosMap(), dirt.sides!);
        }
        catch (Exception fault)
        {
            dirt.Warn($"the dust over the edge failed, left without it: {fault}");
        }
    }

    void SpillBody(PositionMap positions, int[] sides)
    {
        var watch = Stopwatch.StartNew();
        var cells = dirt.Cells;
        int[] single = Array.FindAll(positions.Placed, positions.IsSingle);
        List<Vector3> seeds =
            [.. single.Where(texel => sides.Contains(cells.CellOfTexel(texel)) && dirt.Texels[texel].W > 0.15f)
                .Select(texel => positions.posMap[texel])];
        if (seeds.Count == 0)
            return;
        float reach = MathF.Max(SpillReach * positions.Box.Size.Length(), 0.00001f);
        var voxels = new VoxelFlood(positions.Box, seeds, reach / 4, 2_000_000, 1.25f);
        voxels.Flood(reach: 1.3f * reach + 2 * voxels.Edge);

        var coat = PaintCoat(sides);
        bool[] spilt = new bool[positions.Count];
        foreach (int texel in single.Where(texel => positions.Way3(texel) != default))
        {
            var normal = positions.Way3(texel);
            int cell = cells.CellOfTexel(texel);
            float share = SpillMax * OnSlant(DirtCells.Facing(normal, sides), -0.4f, 0.35f);
            // On the dirty face itself it makes up for what the slant of a rounded edge has lost.
            if (dirt.Coat.IsSixSided)
                share = share * LeftAt(positions.posMap[texel], voxels, reach) - SixSidedPainting.HeldBy(sides, normal);
            else if (sides.Contains(cell))
                share -= TexelMath.Smooth(dirt.Coat.Dust.smooth3D ? 0.3f : 0.15f, 0.85f, MathF.Abs(normal[DirtCells.AxisOf(cell)]));
            else
                share *= LeftAt(positions.posMap[texel], voxels, reach);
            var dust = coat.Pixels[texel] * share;
            if (share < 0.004f || dust.W <= 0)
                continue;
            dirt.Texels[texel] = dust + dirt.Texels[texel] * (1 - dust.W);
            spilt[texel] = true;
        }
        int count = spilt.Count(true);
        Pad(positions, spilt);
        Pad(positions, spilt);
        ImagePool.Give(coat);
        dirt.layer.TouchAll();
        dirt.Say($"dust spilt over the plan face's edge onto {count} texels, from {seeds.Count} dusty ones, reach {reach:0.###}, "
            + $"{voxels.Count} voxels ({watch.ElapsedMilliseconds} ms)");
    }

    float LeftAt(Vector3 place, VoxelFlood voxels, float reach)
    {
        if (voxels.OwnerAt(place) is not { } source)
            return 0;
        float ragged = PlaceNoise.Ragged(place, 0.3f * reach, 0.12f * reach, PlaceNoise.SeedOf(dirt.seed * 977), 0x9E3779B9);
        return 1 - TexelMath.Smooth(0.2f, 1, Vector3.Distance(place, source) / reach + 0.45f * ragged);
    }

    // What would lie on each face if it were dirty too.
    CanvasImage PaintCoat(int[] sides)
    {
        var canvas = new Canvas2D(ImagePool.Rent(dirt.S));
        var random = Dirt.Rng(dirt.seed * 11 + 5);
        DirtLooks.PaintDensity = DirtCoat.DensityFor(dirt.S);
        var cells = DirtCells.All.Where(cell => dirt.Layout.Has(cell) && sides.Any(side => side != (cell ^ 1)));
        if (dirt.Coat.IsSixSided)
        {
            var painting = new SixSidedPainting(dirt);
            foreach (var side in cells.Select(painting.Begin))
                DirtLooks.Paint(dirt.MainLook, side, random, new Rect(0, 0, side.W, side.H), 1);
            painting.LayOn(canvas);
            return canvas.img;
        }
        foreach (int cell in cells)
        {
            var rect = dirt.Cells.CellPx(cell);
            DirtCoat.Within(canvas, rect, () =>
            {
                if (dirt.Coat.Dust.uniformDust)
                    DirtCoat.Fill(canvas, rect, Colour.From(SurfaceDust.FlatDust, dirt.Coat.Dust.dustAmount));
                else if (sides.Contains(cell))
                    DirtLooks.Paint(dirt.MainLook, canvas, random, rect, 1);
                else
                    dirt.Coat.PaintInProportion(canvas, cell, random);
            });
        }
        return canvas.img;
    }

    // One ring of the padding follows the spill, within each cell.
    void Pad(PositionMap positions, bool[] spilt)
    {
        var ring = new List<(int Texel, Vector4 Mean)>();
        var texels = dirt.Texels;
        for (int texel = 0; texel < spilt.Length; texel++)
        {
            if (positions.IsPlaced(texel) || spilt[texel])
                continue;
            var (sum, count) = (Vector4.Zero, 0);
            foreach (var step in TexelRings.Eight)
            {
                int other = TexelRings.Beside(texel, step, dirt.S);
                if (other >= 0 && spilt[other] && dirt.Cells.CellOfTexel(other) == dirt.Cells.CellOfTexel(texel))
                    (sum, count) = (sum + texels[other], count + 1);
            }
            if (count > 0 && sum.W / count > texels[texel].W)
                ring.Add((texel, sum / count));
        }
        foreach (var (texel, mean) in ring)
            (texels[texel], spilt[texel]) = (mean, true);
    }
}
