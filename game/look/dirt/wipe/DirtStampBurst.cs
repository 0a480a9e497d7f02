/*
 * Holds the inner loops that DirtWiping runs for a stamp, and the conversion of the layer to
 * bytes. Erase scales texels down and Wear lays white over them; both clip the stamp's box to the
 * canvas, weigh each texel by stamp strength, reach and covered share, and report what they
 * touched. Neither looks at the way a texel faces, so DirtWiping must not call Erase while
 * wrapFacing is set. Compose is separate: it passes each texel through Shown and then Bytes.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>The loops over every texel under a tool, four floats at a time. "-noburst" leaves the work to plainer ones.</summary>
static class DirtStampBurst
{
    public static bool Enabled = true;

    /// <summary>Takes the dirt away under a round or a shaped stamp, as far as the tool reaches.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Erase<T>(Canvas2D canvas, in T stamp, ToolReach reach) where T : struct, IStamp
    {
        var rect = stamp.Box;
        var box = TexelMath.BoxOf(rect, canvas.Clip);
        var changed = new ChangedTexels();
        var film = Vector128.Create(reach.LeastLeft);
        for (int y = box.YMin; y < box.YMax; y++)
        {
            var row = canvas.img.Row(y);
            // Border rows count only by the part inside: for a rect from 2.25 down to 5, row 2
            // counts 0.75 and row 4 counts 1.
            float down = Covered(y, rect.Y, rect.YMax) * canvas.globalAlpha;
            // A layer's side can be divided by four.
            for (int first = box.XMin & ~3; first < box.XMax; first += 4)
            {
                var x = Vector128.Create((float)first) + Vector128.Create(0f, 1, 2, 3);
                // Starting at a multiple of four can take in texels beside the box; their strength
                // is masked to zero.
                var isInBox = Vector128.GreaterThanOrEqual(x, Vector128.Create((float)box.XMin))
                    & Vector128.LessThan(x, Vector128.Create((float)box.XMax));
                var strength = isInBox & stamp.StrengthAt(x + Vector128.Create(0.5f), y + 0.5f);
                if (!Vector128.GreaterThanAny(strength, Vector128<float>.Zero))
                    continue;

                var four = row.Slice(first, 4);
                var alpha = Vector128.Create(four[0].W, four[1].W, four[2].W, four[3].W);
                if (alpha == Vector128<float>.Zero)
                    continue;
                // Negative for texels outside the rect, which does no harm as their strength is
                // already zero.
                var across = Vector128.MinNative(Vector128.Create(rect.XMax), x + Vector128<float>.One)
                    - Vector128.MaxNative(Vector128.Create(rect.X), x);
                var taken = down * across * (strength * reach.ReachOfFour(first + y * canvas.W));
                var isTaken = Vector128.GreaterThan(taken, Vector128<float>.Zero) & Vector128.GreaterThan(alpha, Vector128<float>.Zero);
                if (isTaken == Vector128<float>.Zero)
                    continue;
                var kept = Vector128<float>.One - taken;
                // The film rule of TexelMath.Taken: with alpha 0.02, taken 0.7 and a film of 0.01,
                // 0.006 would stay, so kept becomes 0. This also zeroes thin texels that the stamp
                // misses, so the select that puts 1 back for them must come after it.
                kept = Vector128.AndNot(kept, Vector128.LessThan(alpha * kept, film));
                kept = Vector128.ConditionalSelect(isTaken, kept, Vector128<float>.One);
                four[0] *= kept[0];
                four[1] *= kept[1];
                four[2] *= kept[2];
                four[3] *= kept[3];
                // One bit a texel, the lowest for the first. The outermost two are enough for a
                // box: bits 0110 add first + 1 and first + 2.
                uint which = isTaken.ExtractMostSignificantBits();
                changed.Add(first + BitOperations.TrailingZeroCount(which), y);
                changed.Add(first + BitOperations.Log2(which), y);
            }
        }
        changed.MarkOn(canvas);
    }

    /// <summary>Lays white under a round stamp, on a canvas of half the layer's size.</summary>
    public static void Wear(Canvas2D canvas, in RoundStamp stamp, ToolReach reach)
    {
        var rect = stamp.Box;
        var box = TexelMath.BoxOf(rect, canvas.Clip);
        for (int y = box.YMin; y < box.YMax; y++)
        {
            var row = canvas.img.Row(y);
            float down = Covered(y, rect.Y, rect.YMax) * canvas.globalAlpha;
            for (int x = box.XMin; x < box.XMax; x++)
            {
                // Texels that are white already, or that the stamp does not reach, are left alone.
                if (row[x].X > 0.999f || stamp.StrengthAt(x + 0.5f, y + 0.5f) is not (> 0 and var strength))
                    continue;
                // Reach is asked on the layer, twice as wide: on a canvas 256 wide, texel (3, 2)
                // asks for column 7 of row 5, which is 7 + 5 * 512.
                strength *= reach.ReachK(2 * x + 1 + (2 * y + 1) * 2 * canvas.W);
                TexelMath.Lay(ref row[x], Vector3.One, down * Covered(x, rect.X, rect.XMax) * strength);
            }
        }
        canvas.Touch(box.XMin, box.YMin, box.XMax, box.YMax);
    }

    /// <summary>Writes a region of the layer as it is shown into bytes whose rows run from the bottom.</summary>
    public static void Compose(CanvasImage layer, Colour32[]? haze, RectInt region, Vector4 tint, float gain, Span<Colour32> into)
    {
        for (int y = region.YMin; y < region.YMax; y++)
        {
            // Haze is indexed like the layer. The target spans the whole layer too, not just the
            // region, with the top row written last.
            var dirt = layer.Row(y).Slice(region.X, region.Width);
            ReadOnlySpan<Colour32> under = haze == null ? [] : haze.AsSpan(region.X + y * layer.W, region.Width);
            var row = into.Slice(region.X + (layer.H - 1 - y) * layer.W, region.Width);
            for (int x = 0; x < dirt.Length; x++)
                row[x] = Bytes(Shown(dirt[x], under.IsEmpty ? default : Floats(under[x]), tint, gain));
        }
    }

    /// <summary>A texel tinted, scaled and laid over its haze. All are premultiplied.</summary>
    public static Vector4 Shown(Vector4 dirt, Vector4 haze, Vector4 tint, float gain)
    {
        // The tint shifts the colour but not the alpha, since dirt.W * (1 - tint.W) + tint.W *
        // dirt.W is dirt.W; only the gain changes that.
        var shown = (dirt * (1 - tint.W) + tint * dirt.W) * gain;
        return shown + haze * (1 - shown.W);
    }

    /// <summary>How much of a texel lies between two edges.</summary>
    public static float Covered(int texel, float from, float to) => MathF.Min(to, texel + 1) - MathF.Max(from, texel);

    public static Vector4 Floats(Colour32 colour) => new Vector4(colour.R, colour.G, colour.B, colour.A) / 255;

    public static Colour32 Bytes(Vector4 colour)
    {
        // Clamped first, so that each level fits a byte and the narrowing below loses nothing.
        var levels = Vector128.Round(Vector128.Clamp(colour.AsVector128(), default, Vector128<float>.One) * 255);
        var words = Vector128.ConvertToInt32Native(levels).AsUInt32();
        // Narrowing takes two vectors, so each is given twice and only the lowest four bytes are
        // read. They fall into Colour32 in the order X, Y, Z, W.
        var shorts = Vector128.Narrow(words, words);
        return Unsafe.BitCast<uint, Colour32>(Vector128.Narrow(shorts, shorts).AsUInt32().ToScalar());
    }
}
