/*
 * Turns square pixel data, or a canvas drawn as such, into clamped, mipmapped textures, either
 * linear or sRGB.
 */
namespace Velmora.Look;

/// <summary>The square textures of damage marks.</summary>
static class MarkPicture
{
    /// <param name="linear">For a height map.</param>
    public static Texture From(Colour32[] pixels, bool linear, string name)
    {
        // The side comes from the count alone, so the pixels must form a square: 4096 of them give
        // 64 by 64.
        int side = (int)Math.Sqrt(pixels.Length);
        var texture = new Texture(side, side, linear ? TextureFormat.Rgba8 : TextureFormat.Srgb, mips: true)
        {
            Name = name,
            Wrap = TextureWrap.Clamp,
            Anisotropy = 4,
            DropsPixels = true,
        };
        texture.Write<Colour32>(pixels);
        return texture;
    }

    public static Texture From(Canvas2D canvas, bool linear, string name)
    {
        var pixels = new Colour32[canvas.W * canvas.H];
        canvas.ToColors(pixels, flipY: true, premultiplied: false);
        return From(pixels, linear, name);
    }

    /// <summary>
    /// The casts drop fractions, so 0.5 becomes 127. Only alpha is clamped; rgb must already lie in
    /// 0 to 1.
    /// </summary>
    public static Colour32 Truncated(Vector3 rgb, float alpha) =>
        new((byte)(rgb.X * 255), (byte)(rgb.Y * 255), (byte)(rgb.Z * 255), (byte)(Maths.Clamp01(alpha) * 255));
}
