/*
 * Finds the layer texels that show places lying well apart on the part, and measures how much of
 * the dirt falls on them. Of walks the texels of all faces twice: the first walk notes which place
 * claims each texel first, the second compares the places with that note. MeanSpacing turns the
 * finished notes into the distance limit between the walks, so their order matters.
 */
namespace Velmora.Look;

/// <summary>How well a layer's layout keeps the part's faces apart: the texels that two places on the part both show.</summary>
public sealed class SharedTexels
{
    /// <summary>
    /// Each texel counts once, however many faces use it: shared and dusty are subsets of placed,
    /// and sharedDusty is where those two overlap.
    /// </summary>
    public int placed, shared, dusty, sharedDusty, size;

    /// <summary>Of all the dirt, what lies on shared texels.</summary>
    public float dustShare;

    /// <summary>Places so many texels' widths apart count as two.</summary>
    public float sepSteps;

    public bool repacked;

    /// <summary>Why the layout was not packed, where that is known.</summary>
    public string noRepack = "";

    /// <summary>The four pairs of meshes that share most.</summary>
    public List<(string name, int count)> pairs = [];

    public float PlacedShare => placed < 1 ? 0 : shared / (float)placed;
    public float DustyShare => dusty < 1 ? 0 : sharedDusty / (float)dusty;

    internal static SharedTexels Of(Dirt dirt)
    {
        var found = new SharedTexels { size = dirt.S, sepSteps = Dirt.SharedSepSteps, repacked = dirt.Layout.packedCells != 0 };
        // The first matching arm wins, so a layer without an atlas is reported as such even if it
        // also has hand dust.
        found.noRepack = dirt switch
        {
            { atlas: false } => "không dùng layout riêng (UV của model)",
            { HasHandDust: true } => "bụi vẽ tay",
            { depthSplit: true } => "depthSplit",
            _ => Dirt.OldDustArg ? "-olddust" : "",
        };

        var first = new (Vector3 Place, int Mesh)?[dirt.S * dirt.S];
        Walk(dirt, (texel, place, mesh) => first[texel] ??= (place, mesh));
        // Were sepSteps 3 and the mean step 0.01, places up to 0.03 apart would pass as one.
        float apart = found.sepSteps * MeanSpacing(first, dirt.S);
        var pairOf = new (int Low, int High)?[first.Length];
        Walk(dirt, (texel, place, mesh) =>
        {
            // A texel keeps the first distant pair it meets, lower mesh index first, so meshes 5
            // and 2 are tallied together with 2 and 5.
            if (first[texel] is var (known, owner) && Vector3.Distance(known, place) > apart)
                pairOf[texel] ??= (Math.Min(mesh, owner), Math.Max(mesh, owner));
        });

        float all = 0, onShared = 0;
        foreach (int texel in Enumerable.Range(0, first.Length).Where(texel => first[texel] != null))
        {
            float alpha = dirt.layer?.Px[4 * texel + 3] ?? 0;
            int isDusty = alpha > 0.02f ? 1 : 0;
            (found.placed, found.dusty, all) = (found.placed + 1, found.dusty + isDusty, all + alpha);
            if (pairOf[texel] != null)
                (found.shared, found.sharedDusty, onShared) = (found.shared + 1, found.sharedDusty + isDusty, onShared + alpha);
        }
        found.dustShare = all > 0.0001f ? onShared / all : 0;
        found.pairs = [.. pairOf.OfType<(int, int)>().CountBy(pair => pair).OrderByDescending(pair => pair.Value).Take(4).Select(Named)];
        return found;

        (string, int) Named(KeyValuePair<(int Low, int High), int> pair)
        {
            string low = dirt.Layout.Surfaces[pair.Key.Low].Name, high = dirt.Layout.Surfaces[pair.Key.High].Name;
            return (pair.Key.Low == pair.Key.High ? $"{low} (tự chồng)" : $"{low} × {high}", pair.Value);
        }
    }

    static void Walk(Dirt dirt, Action<int, Vector3, int> visit)
    {
        foreach (var (mesh, surface) in dirt.Layout.Surfaces.Index())
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                var (a, b, c) = surface.Corners(face);
                foreach (var (x, y, weights) in surface.TexelsOf(face, dirt.S))
                    visit(TexelMath.Wrapped(x, y, dirt.S), TriangleCover.Mix(weights, a, b, c), mesh);
            }
        }
    }

    /// <summary>
    /// Samples every seventh texel and its right-hand neighbour, skipping the last column, where
    /// the next index starts another row. At most 6000 non-zero distances are averaged; with none,
    /// 0.01 stands in.
    /// </summary>
    static float MeanSpacing((Vector3 Place, int Mesh)?[] first, int size) => Enumerable.Range(0, first.Length / 7).Select(step => 7 * step)
        .Where(texel => texel % size < size - 1 && first[texel] != null && first[texel + 1] != null)
        .Select(texel => Vector3.Distance(first[texel]!.Value.Place, first[texel + 1]!.Value.Place))
        .Where(distance => distance > 0).Take(6000).DefaultIfEmpty(0.01f).Average();
}
