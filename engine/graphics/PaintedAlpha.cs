namespace Engine;

/// <summary>
/// A painter blends sRGB numbers, the card blends light: taken over as they are, painted shadows come out too faint and pale veils
/// too strong. So each see-through pixel gets the colour and alpha that give the painter's result over a dark and a light ground.
/// </summary>
static class PaintedAlpha
{
    const float DarkGround = 0.3f, LightGround = 0.9f;
    const int Steps = 4095;

    static readonly float[] Decoded = [.. Enumerable.Range(0, Steps + 1).Select(i => Colour.ToLinear((float)i / Steps))];
    static readonly byte[] Encoded = [.. Enumerable.Range(0, Steps + 1).Select(i => Colour.ToByte(Colour.ToSrgb((float)i / Steps)))];

    /// <param name="pixels">RGBA, premultiplied as sRGB numbers; afterwards premultiplied light, stored as sRGB.</param>
    public static void ToLinearLight(Span<byte> pixels)
    {
        var brightness = new Vector3(0.3f, 0.55f, 0.15f);
        Vector3 dark = Decode(new Vector3(DarkGround)), light = Decode(new Vector3(LightGround));
        for (int i = 0; i < pixels.Length; i += 4)
        {
            if (pixels[i + 3] is 0 or 255)
                continue;
            Vector3 paint = new Vector3(pixels[i], pixels[i + 1], pixels[i + 2]) / 255;
            float through = 1 - pixels[i + 3] / 255f;
            Vector3 overDark = Decode(paint + new Vector3(through * DarkGround));
            Vector3 overLight = Decode(paint + new Vector3(through * LightGround));

            float lightThrough = Math.Clamp(Vector3.Dot((overLight - overDark) / (light - dark), brightness), 0, 1);
            Vector3 own = Vector3.Lerp(overDark - dark * lightThrough, overLight - light * lightThrough, 0.08f);
            pixels[i] = Encoded[Step(own.X)];
            pixels[i + 1] = Encoded[Step(own.Y)];
            pixels[i + 2] = Encoded[Step(own.Z)];
            pixels[i + 3] = Colour.ToByte(1 - lightThrough);
        }
    }

    static Vector3 Decode(Vector3 srgb) => new(Decoded[Step(srgb.X)], Decoded[Step(srgb.Y)], Decoded[Step(srgb.Z)]);

    static int Step(float value) => Math.Clamp((int)(value * Steps + 0.5f), 0, Steps);
}
