namespace Velmora.Look;

/// <summary>Which cells carry the dirt, by the area in each and by what the record and the plan ask.</summary>
sealed class SideChoice(Dirt dirt, float[] area)
{
    readonly int[] order = [.. DirtCells.All.OrderByDescending(cell => area[cell])];
    readonly float big = area.Max(), sum = area.Sum();

    bool IsLopsided => sum <= 0 || big / sum >= 0.34f;

    /// <summary>None means all.</summary>
    public int[]? Sides()
    {
        int[]? sides = ByArea();
        if (!dirt.OneSideRepack)
        {
            if (dirt.dirtAll || dirt.EvenWanted)
                sides = null;
            else if (dirt.dirtFront)
                sides = [area[0] >= 0.3f * big ? 0 : order[0]];
            if (dirt.faceCell >= 0)
                sides = [dirt.faceCell];
            if (dirt.faceCells is { Length: > 0 } picked)
                sides = picked;
        }
        bool isLeftToUs = !(dirt.oneSide || dirt.repack || dirt.dirtAll || dirt.dirtFront || dirt.HasPickedFace || dirt.EvenWanted);
        if (dirt.inside == "both" && isLeftToUs)
        {
            int pair = 2 * Enumerable.Range(0, 3).MaxBy(axis => area[2 * axis] + area[2 * axis + 1]);
            sides = [pair, pair + 1];
        }
        return sides == null ? null : [.. sides.Where(cell => area[cell] >= 0.22f * sides.Max(other => area[other]))];
    }

    /// <summary>The cell that gets most of the layer, because most of the dirt lies in it; else -1.</summary>
    public int BigCell(int[]? sides)
    {
        // Crumbs are small things with outlines, which want every texel.
        if (sides != null)
            return (dirt.OneSideRepack || dirt.MainLook == DirtLook.Debris) && sides is [var only] ? only : -1;
        return sum > 0 && big / sum >= 0.4f && area[order[0] ^ 1] < 0.5f * big ? order[0] : -1;
    }

    int[]? ByArea()
    {
        int[] broad = [.. order.Where(cell => area[cell] >= 0.45f * big)];
        int first = broad[TexelMath.Pick(dirt.rand, broad.Length)];
        if (!IsLopsided)
            return null;
        return dirt.oneSide || dirt.repack ? [order[0]] : [first, .. broad.Where(cell => cell != first).Take(1)];
    }
}
