/*
 * Draws each face's normal into a grid of texels, then packs the result into one int a texel,
 * which the Unpacked methods turn back into vectors. The first face to cover a texel sets its way,
 * and a later one that looks more than 90 degrees away marks it as apart for good. Build it while
 * the position map still has its normals, since small faces are filled in from there.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>For every texel, the way that its face looks, a byte an axis.</summary>
sealed class FaceWays
{
    /// <summary>
    /// A mark, not a way: a unit normal times 127 cannot have two axes at 127.
    /// </summary>
    static readonly (sbyte X, sbyte Y, sbyte Z) Apart = (127, 127, 0);

    public FaceWays(Dirt dirt)
    {
        var watch = Stopwatch.StartNew();
        var wipeWay = new (sbyte X, sbyte Y, sbyte Z)[dirt.S * dirt.S];
        int stored = 0, apart = 0;
        foreach (var surface in dirt.Layout.Surfaces.Where(surface => surface.HasUvs))
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                // A zero normal is skipped, because zero in the grid means that no face has come
                // yet.
                var way = Vector3.Round(127 * Dirt.T3(surface.Normal(face)));
                if (way == default)
                    continue;
                foreach (var (x, y, _) in surface.TexelsOf(face, dirt.S))
                {
                    ref var known = ref wipeWay[TexelMath.Wrapped(x, y, dirt.S)];
                    if (known == default)
                        (known, stored) = (((sbyte)way.X, (sbyte)way.Y, (sbyte)way.Z), stored + 1);
                    else if (known != Apart && Vector3.Dot(new Vector3(known.X, known.Y, known.Z), way) < 0)
                        (known, apart) = (Apart, apart + 1);
                }
            }
        }
        // Faces too small to cover a texel have their ways too.
        var positions = dirt.EnsurePosMap();
        int[] packed = new int[wipeWay.Length];
        foreach (int texel in positions.Placed.Where(positions.IsSingle))
        {
            var way = wipeWay[texel];
            if (way == default)
            {
                var normal = Vector3.Round(127 * Dirt.T3(positions.FaceNormal(texel)));
                way = ((sbyte)normal.X, (sbyte)normal.Y, (sbyte)normal.Z);
            }
            // The byte casts stop a negative axis from spilling its sign into the bytes above: (0,
            // -127, 0) packs as 129 << 8 = 33024.
            if (way != Apart)
                packed[texel] = (byte)way.X | (byte)way.Y << 8 | (byte)way.Z << 16;
        }
        Packed = packed;
        dirt.Say($"the texels' face ways for the touch round the corner, {stored} texels ({apart} under faces looking apart), "
            + $"{watch.ElapsedMilliseconds} ms");
    }

    /// <summary>The same for texels that look the same way. Zero without a single face, and under faces that look apart.</summary>
    public int[] Packed { get; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 Unpacked(int way) => new Vector3((sbyte)way, (sbyte)(way >> 8), (sbyte)(way >> 16)) * (1f / 127);

    /// <summary>Four of them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static (Vector128<float> X, Vector128<float> Y, Vector128<float> Z) Unpacked(Vector128<int> ways) =>
        (Axis(ways << 24), Axis(ways << 16), Axis(ways << 8));

    /// <summary>
    /// The signed shift down from the top byte restores the sign: 129 comes back as -127, and so as
    /// -1.
    /// </summary>
    static Vector128<float> Axis(Vector128<int> topByte) => Vector128.ConvertToSingle(topByte >> 24) * (1f / 127);
}
