using System.Globalization;

namespace Engine;

/// <summary>Red, green, blue and opacity, 0 to 1. Coded as sRGB, as a designer writes it, unless its holder says linear.</summary>
public record struct Colour(float R, float G, float B, float A = 1)
{
    public static Colour White => new(1, 1, 1);
    public static Colour Black => new(0, 0, 0);
    public static Colour Clear => default;

    /// <summary>From sRGB to linear light; the opacity stays.</summary>
    public readonly Colour Linear => new(ToLinear(R), ToLinear(G), ToLinear(B), A);

    /// <summary>From linear light to sRGB; the opacity stays.</summary>
    public readonly Colour Srgb => new(ToSrgb(R), ToSrgb(G), ToSrgb(B), A);

    public readonly Vector3 Rgb => new(R, G, B);
    public readonly Vector4 Rgba => new(R, G, B, A);

    public static Colour From(Vector4 rgba) => new(rgba.X, rgba.Y, rgba.Z, rgba.W);
    public static Colour From(Vector3 rgb, float alpha = 1) => new(rgb.X, rgb.Y, rgb.Z, alpha);
    public static Colour FromBytes(int r, int g, int b, int a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>From 0xRRGGBB.</summary>
    public static Colour Hex(int rgb, float alpha = 1) => FromBytes(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255).WithAlpha(alpha);

    /// <summary>Like <see cref="TryParse"/>; what can't be read is clear.</summary>
    public static Colour Parse(string? text) => TryParse(text, out var colour) ? colour : Clear;

    /// <summary>Reads "#rgb", "#rgba", "#rrggbb", "#rrggbbaa" and the web's colour names.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        colour = Clear;
        if (text is not ['#', .. var digits])
        {
            var named = System.Drawing.Color.FromName(text.ToString());
            if (!named.IsKnownColor || named.IsSystemColor)
                return false;
            colour = FromBytes(named.R, named.G, named.B, named.A);
            return true;
        }
        if (digits.Length is not (3 or 4 or 6 or 8) || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, null, out uint bits))
            return false;

        int width = digits.Length <= 4 ? 4 : 8;
        uint full = (1u << width) - 1;
        if (digits.Length is 3 or 6)
            bits = bits << width | full;
        colour = From(new Vector4(bits >> 3 * width & full, bits >> 2 * width & full, bits >> width & full, bits & full) / full);
        return true;
    }

    /// <summary>Hue, saturation and value, each 0 to 1.</summary>
    public static Colour FromHsv(float hue, float saturation, float value, float alpha = 1)
    {
        return new Colour(Channel(5), Channel(3), Channel(1), alpha);

        float Channel(int offset)
        {
            float sector = Maths.Repeat(offset + hue * 6, 6);
            return value - value * saturation * Maths.Clamp01(MathF.Min(sector, 4 - sector));
        }
    }

    public static float ToLinear(float srgb) => srgb <= 0.04045f ? srgb / 12.92f : MathF.Pow((srgb + 0.055f) / 1.055f, 2.4f);
    public static float ToSrgb(float linear) => linear <= 0.0031308f ? linear * 12.92f : 1.055f * MathF.Pow(linear, 1 / 2.4f) - 0.055f;
    public static byte ToByte(float channel) => (byte)MathF.Round(Maths.Clamp01(channel) * 255);

    /// <summary>With t held to 0..1.</summary>
    public static Colour Lerp(Colour a, Colour b, float t) => From(Vector4.Lerp(a.Rgba, b.Rgba, Maths.Clamp01(t)));

    // The operators work on all four channels.
    public static Colour operator *(Colour a, Colour b) => From(a.Rgba * b.Rgba);
    public static Colour operator *(Colour colour, float factor) => From(colour.Rgba * factor);
    public static Colour operator +(Colour a, Colour b) => From(a.Rgba + b.Rgba);

    public readonly Colour WithAlpha(float alpha) => new(R, G, B, alpha);

    /// <summary>Brighter or darker; the opacity stays.</summary>
    public readonly Colour Scaled(float factor) => From(Rgb * factor, A);

    public readonly (float Hue, float Saturation, float Value) ToHsv()
    {
        float max = Rgb.Largest;
        float range = max - Rgb.Smallest;
        if (range <= 0)
            return (0, 0, max);
        float sector = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        return (Maths.Repeat(sector / 6, 1), range / max, max);
    }

    /// <summary>"#RRGGBB", and the opacity after it unless that is full.</summary>
    public override readonly string ToString() => $"#{ToByte(R):X2}{ToByte(G):X2}{ToByte(B):X2}{(ToByte(A) == 255 ? "" : $"{ToByte(A):X2}")}";
}
