namespace Velmora.Look;

/// <summary>
/// Which texels of the measuring grid lie side by side on the part, wherever they lie on the layer. So a patch of dirt stays or goes
/// as one thing, along the soft edge that the tool has left it. Asking allocates nothing.
/// </summary>
sealed class DirtPatches
{
    /// <summary>How far a texel's neighbours may be away, in widths of its own.</summary>
    const float Near = 1.75f;

    /// <summary>Of each texel in turn; one that lies nowhere on the part has none, not even itself.</summary>
    readonly int[] starts = new int[DirtMeasures.Count + 1];

    readonly Vector3[] places = new Vector3[DirtMeasures.Count], normals = new Vector3[DirtMeasures.Count];
    readonly int[] neighbours, patch = new int[DirtMeasures.Count];

    /// <param name="texels">In their order.</param>
    /// <param name="width">What a texel usually measures on the part.</param>
    public DirtPatches(List<(int Texel, Vector3 Place, Vector3 Normal, float Width)> texels, float width)
    {
        var grid = new PlaceGrid([.. texels.Select((texel, i) => (i, texel.Place))], 2 * width);
        var found = new List<int>(10 * texels.Count);
        foreach (var (texel, place, normal, own) in texels)
        {
            foreach (var (other, _) in grid.Near(place, Near * MathF.Max(own, width)))
            {
                // The other face of a sheet is near, but no neighbour.
                if (Vector3.Dot(normal, texels[other].Normal) >= 0)
                    found.Add(texels[other].Texel);
            }
            (starts[texel + 1], places[texel], normals[texel]) = (found.Count, place, normal);
        }
        for (int texel = 0; texel < DirtMeasures.Count; texel++)
            starts[texel + 1] = Math.Max(starts[texel + 1], starts[texel]);
        neighbours = [.. found];
    }

    /// <summary>In the part's own frame.</summary>
    public Vector3 PlaceOf(int texel) => places[texel];

    /// <inheritdoc cref="PlaceOf"/>
    public Vector3 NormalOf(int texel) => normals[texel];

    public bool LiesOnThePart(int texel) => starts[texel] < starts[texel + 1];

    /// <summary>The texels that hang together with this one where there is any; good until it is asked again.</summary>
    /// <param name="met">Those of earlier patches; gets this one's.</param>
    public ReadOnlySpan<int> PatchFrom(int texel, float[] shown, bool[] met)
    {
        (met[texel], patch[0]) = (true, texel);
        int count = 1;
        for (int next = 0; next < count; next++)
        {
            foreach (int beside in Beside(patch[next]))
            {
                if (met[beside] || shown[beside] <= 0)
                    continue;
                met[beside] = true;
                patch[count++] = beside;
            }
        }
        return patch.AsSpan(0, count);
    }

    public ReadOnlySpan<int> Beside(int texel) => neighbours.AsSpan(starts[texel], starts[texel + 1] - starts[texel]);
}
