using System.Globalization;

namespace Velmora.Device;

/// <summary>
/// The look of a kit piece's surface. Surfaces of equal <see cref="Key"/> are one material, however many pieces made them.
/// </summary>
public sealed class KitMat
{
    /// <summary>The surface takes the colour and finish that the recipe gives the part.</summary>
    public static readonly KitMat Slot = new() { slot = true };

    public bool slot;

    /// <summary>Without meaning where there is a texture.</summary>
    public Colour color = Colour.White;

    public float rough = 0.55f;
    public float metal;
    public float alpha = 1;
    public Texture? tex;

    /// <summary>Whether there was a texture at the start: it may be destroyed since.</summary>
    public bool hasTex;

    public bool twoSided;

    bool? gaps;

    /// <summary>Whether one can see through some of its texture. A shape is used again long after the pixels have left for the card.</summary>
    public bool HasGaps => gaps ??= tex.Exists() && ShowsThrough(tex.Pixels);

    public string Key => slot ? "slot" : string.Create(CultureInfo.InvariantCulture,
        $"{RecipeBuilder.Hex(color)}|{rough:0.###}|{metal:0.###}|{alpha:0.###}|{(hasTex ? tex?.Id : 0)}|{twoSided}");

    public static KitMat Mat(int hex, float rough = 0.55f, float metal = 0) => Mat(Colour.Hex(hex), rough, metal);

    public static KitMat Mat(Colour c, float rough = 0.55f, float metal = 0) => new() { color = c, rough = rough, metal = metal };

    public static KitMat Plastic(int hex) => Mat(hex, 0.45f);
    public static KitMat Metal(int hex = 0xC4C9D0, float rough = 0.3f) => Mat(hex, rough, 0.85f);
    public static KitMat Rubber(int hex = 0x55595F) => Mat(hex, 0.85f);
    public static KitMat Alu(int hex = 0xB9BEC5, float rough = 0.38f) => Mat(hex, rough, 0.9f);
    public static KitMat Chrome(int hex = 0xE6E9EC) => Mat(hex, 0.12f, 1);
    public static KitMat Copper() => Mat(0xC77B45, 0.32f, 0.9f);

    /// <summary>Even the clearest glass stays visible.</summary>
    public static KitMat Glass(int tint = 0x9FB8C8, float opacity = 0.3f) =>
        new() { color = Colour.Hex(tint), rough = 0.02f, alpha = MathF.Max(0.18f, opacity * 0.85f) };

    public static KitMat Tex(Texture? t, float rough = 0.6f) => new() { rough = rough, tex = t, hasTex = t.Exists() };

    static bool ShowsThrough(ReadOnlySpan<byte> pixels)
    {
        for (int alpha = 3; alpha < pixels.Length; alpha += 4)
        {
            if (pixels[alpha] < byte.MaxValue)
                return true;
        }
        return false;
    }
}
