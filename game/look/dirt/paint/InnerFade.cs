/*
 * Clears one side of a hollow part texel by texel, judging by whether the normal points away from
 * the layout's middle or towards it. Apply does nothing without a position map; otherwise the
 * constructor gives the placed texels their side, and Fade collects the turns, where neighbours
 * differ, before KeptAt measures the distance to them. Near a turn the dirt fades; elsewhere it
 * stays or goes outright.
 */
namespace Velmora.Look;

/// <summary>Keeps the dirt on the inner or the outer faces of a hollow part, and blends the two where they meet.</summary>
sealed class InnerFade
{
    readonly Dirt dirt;
    readonly PositionMap positions;

    // 1 where the dirt stays, -1 where it goes, 0 without a normal.
    readonly sbyte[] side;
    /// <summary>
    /// Item is the index of the turn's normal in turnNormals, so the two lists must grow in step.
    /// </summary>
    readonly List<(int Item, Vector3 Place)> turns = [];
    readonly List<Vector3> turnNormals = [];

    InnerFade(Dirt dirt, PositionMap positions)
    {
        (this.dirt, this.positions, side) = (dirt, positions, new sbyte[positions.Count]);
        float sign = dirt.Layout.innerKeepsInward ? -1 : 1;
        foreach (int texel in positions.Placed)
        {
            if (NormalOf(texel) is var normal && normal != default)
                side[texel] = (sbyte)(sign * Vector3.Dot(normal, positions.posMap[texel] - dirt.Layout.Middle) >= 0 ? 1 : -1);
        }
    }

    public static void Apply(Dirt dirt)
    {
        if (dirt.Positions is { } positions)
            new InnerFade(dirt, positions).Fade();
    }

    // The smooth normal, unless it strays from the face's, as it does beside a sharp edge.
    Vector3 NormalOf(int texel)
    {
        // A cosine of 0.94 lets the two differ by about 20 degrees.
        Vector3 face = positions.FaceNormal(texel), smooth = positions.SmoothNormal(texel);
        return face == default || Vector3.Dot(face, smooth) > 0.94f ? smooth : face;
    }

    void Fade()
    {
        float size = dirt.Layout.atlasSize.Length();
        var spacings = positions.Spacings(positions.Every(7), texel => side[texel] != 0, 4000);
        float spacing = MathF.Max(spacings.Count > 0 ? TexelMath.Median(spacings) : size / dirt.S, 1e-6f);
        // With size 2 and spacing 0.01 the band is 0.1, or 10 texels.
        float band = MathF.Max(3 * spacing, 0.05f * size);
        FindTurns(spacing);

        var grid = new PlaceGrid(turns, band);
        float[] kept = new float[positions.Count];
        Array.Fill(kept, 1);
        // Each texel writes only its own slot, and the turns no longer change by now.
        Parallel.ForEach(positions.Placed, texel => kept[texel] = KeptAt(texel, grid, band));
        int cleared = kept.Count(share => share <= 0.001f), faded = kept.Count(share => share is > 0.001f and < 0.999f);

        DirtFilters.Keep(dirt.layer, positions, kept, TexelRings.Four);
        dirt.Say($"the inner side texel by texel: {cleared} texels cleared, {faded} faded round {turns.Count} points "
            + $"where the answer turns (band {band / spacing:0} texels)");
    }

    void FindTurns(float spacing)
    {
        foreach (int texel in positions.Placed)
        {
            foreach (var step in (ReadOnlySpan<(int, int)>)[(1, 0), (0, 1)])
            {
                int other = TexelRings.Beside(texel, step, dirt.S);
                if (other < 0 || side[other] * side[texel] >= 0)
                    continue;
                Vector3 here = positions.posMap[texel], there = positions.posMap[other];
                // Neighbours in the picture may lie far apart on the part; and where the normals
                // differ by more than 60 degrees, the cut stays sharp.
                if (Vector3.Distance(here, there) > 4 * spacing || Vector3.Dot(NormalOf(texel), NormalOf(other)) < 0.5f)
                    continue;
                turns.Add((turnNormals.Count, (here + there) / 2));
                turnNormals.Add((NormalOf(texel) + NormalOf(other)).Normalised);
            }
        }
    }

    float KeptAt(int texel, PlaceGrid grid, float band)
    {
        if (side[texel] == 0)
            return 1;
        Vector3 place = positions.posMap[texel], normal = NormalOf(texel);
        // Starting from the full band, a texel with no turn near it comes out at 1 or 0 before
        // smoothing; right on a turn it comes out at a half.
        float nearest = band * band;
        foreach (var (turn, at) in grid.Near(place, band))
        {
            // Leaves out turns on a wall that faces another way, such as the back of a thin one.
            if (Vector3.Dot(turnNormals[turn], normal) >= 0.3f)
                nearest = MathF.Min(nearest, Vector3.DistanceSquared(at, place));
        }
        return Maths.Smooth(0.5f + 0.5f * side[texel] * MathF.Sqrt(nearest) / band);
    }
}
