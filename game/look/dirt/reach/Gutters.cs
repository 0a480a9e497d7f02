/*
 * Grows rings of padding outwards from the placed texels, one texel a round, each new texel taking
 * the owner of the one that reached it. As a taken texel is not claimed again, islands that meet
 * share the gap between them. The result is one flat list, sorted by owner, of which Of returns a
 * slice.
 */
using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>The padding round the layout's islands, each texel of it filed under the placed texel that it must follow.</summary>
sealed class Gutters
{
    const int Width = 6;

    readonly int[] gutStart, gutList;

    public Gutters(PositionMap positions)
    {
        int[] owner = new int[positions.Count];
        Array.Fill(owner, -1);
        List<int> ring = [.. positions.Placed], padding = [];
        foreach (int texel in ring)
            owner[texel] = texel;
        for (int round = 0; round < Width; round++)
        {
            int first = padding.Count;
            foreach (int texel in ring)
            {
                foreach (var step in TexelRings.Four)
                {
                    if (TexelRings.Beside(texel, step, positions.S) is not (>= 0 and var other) || owner[other] >= 0)
                        continue;
                    owner[other] = owner[texel];
                    padding.Add(other);
                }
            }
            ring = padding[first..];
        }

        (gutStart, gutList) = (new int[owner.Length + 1], new int[padding.Count]);
        // Counts become ends, and filling backwards turns the ends into starts. With two texels
        // under owner 0 and one under owner 1, gutStart goes from 2, 1, 0 to 2, 3, 3 and then 0,
        // 2, 3. The extra last entry closes the last owner's slice.
        foreach (int texel in padding)
            gutStart[owner[texel]]++;
        for (int texel = 1; texel < gutStart.Length; texel++)
            gutStart[texel] += gutStart[texel - 1];
        foreach (int texel in padding)
            gutList[--gutStart[owner[texel]]] = texel;
    }

    public long Bytes => 4L * (gutStart.Length + gutList.Length);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ReadOnlySpan<int> Of(int texel) => gutList.AsSpan(gutStart[texel], gutStart[texel + 1] - gutStart[texel]);

    public bool PadDusty(ReadOnlySpan<Vector4> texels, int texel)
    {
        foreach (int pad in Of(texel))
        {
            if (texels[pad].W > 0)
                return true;
        }
        return false;
    }
}
