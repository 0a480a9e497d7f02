/*
 * Builds a table in the constructor with one rounded face normal for each texel of a square map,
 * and hands the normals out again through the indexer. A first pass walks the surfaces' faces and
 * the texels they cover; a second asks the position map about placed texels that are still empty.
 * Two values are marks and not directions: all zeros for a texel with no known way, and Apart for
 * one whose faces disagree. The indexer returns zero for both.
 */
using System.Diagnostics;

namespace Velmora.DirtLayers;

/// <summary>For every texel, the way that its face looks, in three bytes.</summary>
sealed class FaceWays
{
    /// <summary>
    /// No unit normal times 127 can round to this: its length is about 180, while the even diagonal
    /// between X and Y gives (90, 90, 0).
    /// </summary>
    static readonly (sbyte X, sbyte Y, sbyte Z) Apart = (127, 127, 0);

    readonly (sbyte X, sbyte Y, sbyte Z)[] wipeWay;

    public FaceWays(Dirt dirt)
    {
        var watch = Stopwatch.StartNew();
        wipeWay = new (sbyte, sbyte, sbyte)[dirt.S * dirt.S];
        int stored = 0, apart = 0;
        foreach (var surface in dirt.Layout.Surfaces.Where(surface => surface.HasUvs))
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                Vector3 way = Vector3.Round(127 * Dirt.T3(surface.Normal(face)));
                // A way that rounds to zero would look like an empty texel, so such a face stores
                // nothing.
                if (way == default)
                    continue;
                foreach (var (x, y, _) in surface.TexelsOf(face, dirt.S))
                {
                    ref var known = ref wipeWay[TexelMath.Wrapped(x, y, dirt.S)];
                    // The first face to reach a texel sets its way, and later ones only test it. A
                    // negative dot product means more than a right angle between them: (0, 0, 127)
                    // against (0, 0, -127) gives -16129 and turns the texel to Apart, which then
                    // stays.
                    if (known == default)
                        (known, stored) = (((sbyte)way.X, (sbyte)way.Y, (sbyte)way.Z), stored + 1);
                    else if (known != Apart && Vector3.Dot(new Vector3(known.X, known.Y, known.Z), way) < 0)
                        (known, apart) = (Apart, apart + 1);
                }
            }
        }
        // Faces too small to cover a texel have their ways too.
        foreach (int texel in dirt.EnsurePosMap().Placed.Where(texel => wipeWay[texel] == default))
        {
            Vector3 way = Vector3.Round(127 * Dirt.T3(dirt.Positions!.FaceNormal(texel)));
            wipeWay[texel] = ((sbyte)way.X, (sbyte)way.Y, (sbyte)way.Z);
        }
        dirt.Say($"the texels' face ways for the touch round the corner, {stored} texels ({apart} under faces looking apart), "
            + $"{watch.ElapsedMilliseconds} ms");
    }

    /// <summary>Zero without a face, and under faces that look apart.</summary>
    public Vector3 this[int texel] => wipeWay[texel] is var way && way != Apart ? new Vector3(way.X, way.Y, way.Z) * (1f / 127) : default;
}
