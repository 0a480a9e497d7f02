namespace Velmora.Look;

/// <summary>
/// Which texels of the measuring grid lie side by side on the part, wherever they lie on the layer. So a patch of dirt stays or goes
/// as one thing, along the soft edge that the tool has left it. Asking allocates nothing.
/// </summary>
sealed class DirtPatches
{
    /// <summary>How far a texel's neighbours may be away, in widths of its own.</summary>
    const float Beside = 1.75f;

    /// <summary>Of each texel in turn; one that lies nowhere on the part has none, not even itself.</summary>
    readonly int[] starts = new int[DirtMeasures.Count + 1];

    readonly int[] neighbours, spreading = new int[DirtMeasures.Count];
    readonly bool[] kept = new bool[DirtMeasures.Count];
    int spreadingCount;

    /// <param name="texels">In their order.</param>
    /// <param name="width">What a texel usually measures on the part.</param>
    public DirtPatches(List<(int Texel, Vector3 Place, Vector3 Normal, float Width)> texels, float width)
    {
        var grid = new PlaceGrid([.. texels.Select((texel, i) => (i, texel.Place))], 2 * width);
        var found = new List<int>(10 * texels.Count);
        foreach (var (texel, place, normal, own) in texels)
        {
            foreach (var (other, _) in grid.Near(place, Beside * MathF.Max(own, width)))
            {
                // The other face of a sheet is near, but no neighbour.
                if (Vector3.Dot(normal, texels[other].Normal) >= 0)
                    found.Add(texels[other].Texel);
            }
            starts[texel + 1] = found.Count;
        }
        for (int texel = 0; texel < DirtMeasures.Count; texel++)
            starts[texel + 1] = Math.Max(starts[texel + 1], starts[texel]);
        neighbours = [.. found];
    }

    public void KeepNone()
    {
        Array.Clear(kept);
        spreadingCount = 0;
    }

    public void Keep(int texel)
    {
        if (kept[texel])
            return;
        kept[texel] = true;
        spreading[spreadingCount++] = texel;
    }

    /// <summary>What hangs together with kept dirt is kept too.</summary>
    public void KeepWhole(float[] alpha)
    {
        while (spreadingCount > 0)
        {
            int texel = spreading[--spreadingCount];
            for (int i = starts[texel]; i < starts[texel + 1]; i++)
            {
                if (alpha[neighbours[i]] > 0)
                    Keep(neighbours[i]);
            }
        }
    }

    /// <summary>What lies nowhere on the part pads the texels beside it, and goes with them.</summary>
    public bool MayGo(int texel) => !kept[texel] && starts[texel] < starts[texel + 1];
}
