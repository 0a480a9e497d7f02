/*
 * Empties the dirt texels that fail a test of view, facing or mask, then fades the dirt left
 * beside them. The alpha is recorded when the object is created, so create it before the cuts:
 * SoftenCuts compares that record with the layer and takes a large loss for a cut. With no record,
 * for hard cuts and mud, it does nothing. PadFollowOwners goes by the alpha it finds, so it
 * follows only what was emptied before it runs.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>Takes away the dirt that no view shows, and thins what is left towards those cuts so that none ends in a hard line.</summary>
sealed class DirtCuts(Dirt dirt)
{
    /// <summary>The width of the thinning, in texels.</summary>
    const int CutFade = 7;

    // Mud ends in a shore, wherever that is.
    readonly float[]? cutPre = Dirt.HardCut || dirt.MainLook == DirtLook.Mud ? null : DirtFilters.AlphaOf(dirt.layer.img);

    /// <param name="visBits">For each texel, a bit for each view that shows it.</param>
    public void CutUnseen(int[] visBits, int views)
    {
        int[] placed = dirt.Positions!.Placed;
        var texels = dirt.Texels;
        int cut = 0;
        // A texel that the views show amid hidden ones goes, too: beside a wall, the pictures' pixels would leave teeth.
        float[] shown = Array.ConvertAll(visBits, bits => (bits & views) == 0 ? 0f : 1);
        // After the blur a value tells how much of the neighbourhood is shown, so a hidden texel
        // amid shown ones can stay. S / 128 is a whole division: 8 at a size of 1024, 0 below 128.
        DirtFilters.Blur(shown, dirt.Positions.PlacedFlags(), dirt.S, dirt.S / 128);
        foreach (int texel in placed)
        {
            if (shown[texel] < 0.2f && texels[texel].W > 0)
                (texels[texel], cut) = (default, cut + 1);
        }
        dirt.layer.TouchAll();
        dirt.Say($"the views see the dirt texel by texel: {cut} of {placed.Length} placed texels no view shows, cut");
    }

    /// <summary>Takes the stray dirt off the faces behind the dirty sides: nobody would look for it there.</summary>
    public void CutBehind(int[] sides)
    {
        var positions = dirt.Positions!;
        foreach (int texel in positions.Placed)
        {
            // A texel without a normal keeps its dirt, as nothing tells which way it looks.
            if (positions.Way3(texel) is var normal && normal != default && DirtCells.Facing(normal, sides) < -0.4f)
                dirt.Texels[texel] = default;
        }
        dirt.layer.TouchAll();
    }

    /// <summary>The coarser cut, by the texels of the measuring grid.</summary>
    public void CutOutside(bool[] mask)
    {
        var stencil = new CanvasImage(Dirt.M, Dirt.M);
        foreach (int texel in DirtMeasures.Listed(mask))
            stencil.Pixels[texel].W = 1;
        // DestinationIn keeps the layer only where the stretched stencil is opaque. Restore brings
        // the former op back, or later drawing would go on erasing.
        dirt.layer.Save();
        dirt.layer.op = Comp.DestinationIn;
        dirt.layer.DrawImage(stencil, 0, 0, dirt.S, dirt.S);
        dirt.layer.Restore();
    }

    public void SoftenCuts()
    {
        // Soften touches the layer only in its Keep call near the end, so a fault before that
        // leaves the cuts as they were.
        try
        {
            if (cutPre != null)
                Soften(dirt.EnsurePosMap(), cutPre);
        }
        catch (Exception fault)
        {
            dirt.Warn($"softening the cuts failed, left as cut: {fault}");
        }
    }

    /// <summary>Empties the padding of the texels that are empty.</summary>
    public void PadFollowOwners()
    {
        if (Dirt.OldPad || !dirt.atlas || dirt.Positions is not { } positions)
            return;
        var watch = Stopwatch.StartNew();
        var texels = dirt.Texels;
        int cleared = 0;
        foreach (int texel in positions.Placed)
        {
            foreach (int pad in texels[texel].W <= 0 ? dirt.Reach.Gutters.Of(texel) : [])
            {
                cleared += texels[pad].W > 0 ? 1 : 0;
                texels[pad] = default;
            }
        }
        dirt.layer.TouchAll();
        dirt.Say($"the padding of {cleared} texels under emptied texels cleared ({watch.ElapsedMilliseconds} ms)");
    }

    void Soften(PositionMap positions, float[] before)
    {
        var watch = Stopwatch.StartNew();
        bool[] isCut = new bool[positions.Count];
        foreach (int texel in positions.Placed)
            isCut[texel] = before[texel] > 0.02f && dirt.Texels[texel].W < 0.2f * before[texel];
        if (!isCut.Contains(true))
            return;
        // The fade is measured from the cut side. Only placed texels can be cut, so a cut one at
        // an island's border is an edge too, and the fade can cross the seam on the part.
        List<int> edge = [.. positions.Placed.Where(texel => isCut[texel] && HasFace(texel) && IsAtEdge(texel))];
        var spacings = positions.Spacings(positions.Every(7), positions.IsSingle, 6000);
        if (edge.Count == 0 || spacings.Count < 8)
            return;
        // The smaller limit wins, which spares small parts with a coarse layout: a spacing of 0.01
        // and a box diagonal of 0.5 give 0.04, not 0.07.
        float spacing = TexelMath.Median(spacings), reach = MathF.Min(CutFade * spacing, 0.08f * positions.Box.Size.Length());

        var grid = positions.GridOf(edge, reach);
        uint seed = PlaceNoise.SeedOf(dirt.seed * 613);
        float[] keep = new float[positions.Count];
        Array.Fill(keep, 1);
        Parallel.ForEach(positions.Placed, texel =>
        {
            if (!isCut[texel] && HasFace(texel) && dirt.Texels[texel].W >= 0.004f)
                keep[texel] = KeptNear(positions, grid, texel, reach, seed);
        });
        int thinned = keep.Count(share => share < 0.999f);

        DirtFilters.Keep(dirt.layer, positions, keep, TexelRings.Eight);
        dirt.Say($"the cuts' edges thinned over {thinned} texels ({isCut.Count(true)} cut, {edge.Count} edge texels, "
            + $"fade {reach:0.####} = {CutFade} texels of {spacing:0.####}) in {watch.ElapsedMilliseconds} ms");

        bool HasFace(int texel) => positions.IsSingle(texel) && positions.FaceNormal(texel) != default;

        bool IsAtEdge(int texel)
        {
            foreach (var step in TexelRings.Four)
            {
                if (TexelRings.Beside(texel, step, dirt.S) is var other && (other < 0 || !isCut[other]))
                    return true;
            }
            return false;
        }
    }

    /// <summary>
    /// Turns the distance to the nearest edge texel into the share of dirt to keep. Edges whose
    /// normals are over 60 degrees off are passed by, so a cut on the far side of a thin wall does
    /// not thin this one; with no edge left, all is kept.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float KeptNear(PositionMap positions, PlaceGrid edges, int texel, float reach, uint seed)
    {
        Vector3 place = positions.posMap[texel], normal = positions.FaceNormal(texel);
        float nearest = float.MaxValue;
        foreach (var (edge, at) in edges.Near(place, 1.25f * reach))
        {
            if (Vector3.Dot(positions.FaceNormal(edge), normal) >= 0.5f)
                nearest = MathF.Min(nearest, Vector3.DistanceSquared(at, place));
        }
        if (nearest == float.MaxValue)
            return 1;
        float ragged = PlaceNoise.Ragged(place, 0.45f * reach, 0.18f * reach, seed, 0x85EBCA6B);
        // The noise shifts the distance, so the fade's border wavers: half the reach with ragged
        // at 0.5 gives 0.5 + 0.2 = 0.7.
        return TexelMath.Smooth(0.1f, 1, MathF.Sqrt(nearest) / reach + 0.4f * ragged);
    }
}
