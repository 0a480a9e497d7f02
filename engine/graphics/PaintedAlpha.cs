using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A painter blends sRGB numbers, the card blends light: taken over as they are, painted shadows come out too faint and pale veils
/// too strong. So each see-through pixel gets the colour and alpha that come closest to the painter's result on any ground.
/// </summary>
static class PaintedAlpha
{
    const int Steps = 4095, Remembered = 1 << 11;

    static readonly float[] Grounds = [0.2f, 0.55f, 0.92f];
    static readonly float[] Decoded = [.. Enumerable.Range(0, Steps + 1).Select(i => Colour.ToLinear((float)i / Steps))];
    static readonly byte[] Encoded = [.. Enumerable.Range(0, Steps + 1).Select(i => Colour.ToByte(Colour.ToSrgb((float)i / Steps)))];

    /// <param name="pixels">RGBA, premultiplied as sRGB numbers; afterwards premultiplied light, stored as sRGB.</param>
    public static void ToLinearLight(Span<byte> pixels)
    {
        // Soft shadows and edges come back to the same few values again and again.
        Span<(uint Painted, uint Matched)> known = stackalloc (uint, uint)[Remembered];
        known.Clear();
        foreach (ref uint pixel in MemoryMarshal.Cast<byte, uint>(pixels))
        {
            if (pixel >> 24 is 0 or 255)
                continue;
            ref var match = ref known[(int)(pixel * 2654435761 >> 21)];
            if (match.Painted != pixel)
                match = (pixel, Match(pixel));
            pixel = match.Matched;
        }
    }

    // The result is a straight line over the ground's light: one slope (1 - alpha) for all channels, and an offset (the colour) for
    // each. It is fitted by least squares, weighted as the eye sees errors: more in the dark.
    static uint Match(uint pixel)
    {
        var paint = new Vector3(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255) / 255;
        float through = 1 - (pixel >> 24) / 255f;
        Vector3 weights = default, grounds = default, results = default, groundSquares = default, products = default;
        foreach (float painted in Grounds)
        {
            float ground = Decoded[Step(painted)];
            Vector3 result = Decode(paint + new Vector3(through * painted)), weight = Vector3.One / (result + new Vector3(0.02f));
            weights += weight;
            grounds += weight * ground;
            results += weight * result;
            groundSquares += weight * ground * ground;
            products += weight * ground * result;
        }

        float slope = Vector3.Sum(products - grounds * results / weights) / Vector3.Sum(groundSquares - grounds * grounds / weights);
        // No colour may exceed its alpha: that would be a paint whiter than white.
        slope = Math.Min(slope, 1 - ((results - grounds) / (weights - grounds)).Largest);
        var own = (results - grounds * slope) / weights;
        return (uint)(Encode(own.X) | Encode(own.Y) << 8 | Encode(own.Z) << 16 | Colour.ToByte(1 - slope) << 24);
    }

    /// <summary>The byte that stores so much light.</summary>
    public static byte Encode(float light) => Encoded[Step(light)];

    static Vector3 Decode(Vector3 srgb) => new(Decoded[Step(srgb.X)], Decoded[Step(srgb.Y)], Decoded[Step(srgb.Z)]);

    static int Step(float value) => Math.Clamp((int)(value * Steps + 0.5f), 0, Steps);
}
