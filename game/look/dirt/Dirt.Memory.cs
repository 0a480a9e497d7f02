using System.Runtime.InteropServices;
using Image = Engine.Texture;

namespace Velmora.Look;

// Half-done cleaning as a picture: red is the dirt that is left on each texel, green how far its ageing has been rubbed off.
public sealed partial class Dirt
{
    /// <summary>Some of the dirt that counts has gone.</summary>
    public bool Rubbed => !clean && Amount() < 0.999f;

    /// <summary>Copies the layer as it is now; whoever calls that makes the picture, on any thread.</summary>
    public Func<byte[]> RubbedPng()
    {
        var (left, worn, png) = (Texels.ToArray(), Wear!.Canvas.img.Pixels.ToArray(), (byte[]?)null);
        // Whoever writes it may have to try again.
        return () => png ??= Png(left, worn);
    }

    byte[] Png(Vector4[] left, Vector4[] worn)
    {
        var picture = new Image(S, S, TextureFormat.Rgba8) { Name = "rubbed dirt" };
        var levels = MemoryMarshal.Cast<byte, Colour32>(picture.Edit());
        for (int texel = 0; texel < levels.Length; texel++)
            levels[texel] = new(Colour.ToByte(left[texel].W), Colour.ToByte(worn[InWear(texel)].X), 0, byte.MaxValue);
        byte[] file = picture.EncodePng();
        picture.Destroy();
        return file;
    }

    /// <summary>Rubs a fresh layer as far as the picture says. One that doesn't fit changes nothing.</summary>
    public void RecallRubbed(byte[]? png)
    {
        if (png == null || Image.TryDecode(png, srgb: false) is not { } picture)
            return;
        var levels = MemoryMarshal.Cast<byte, Colour32>(picture.Pixels);
        if (Fits(levels))
            RubTo(levels);
        picture.Destroy();
    }

    /// <summary>The dirt that it shows is where this layer has some. Another build may have laid the part's faces out otherwise.</summary>
    bool Fits(ReadOnlySpan<Colour32> levels)
    {
        if (levels.Length != S * S)
            return false;
        var (dirty, strange) = (0, 0);
        for (int texel = 0; texel < levels.Length; texel++)
        {
            dirty += levels[texel].R > 1 ? 1 : 0;
            strange += levels[texel].R > 1 && Texels[texel].W == 0 ? 1 : 0;
        }
        return strange <= dirty / 2;
    }

    void RubTo(ReadOnlySpan<Colour32> levels)
    {
        Measures.Rests.NoteFirst();
        for (int texel = 0; texel < levels.Length; texel++)
        {
            var (left, now) = (levels[texel].R / 255f, Texels[texel].W);
            // A level is kept to half a step, and dirt that nobody touched stays as it was painted.
            if (now - left > 0.5f / 255)
                Texels[texel] *= left / now;
            Wear!.Canvas.img.Pixels[InWear(texel)] = new Vector4(new Vector3(levels[texel].G / 255f), 1);
        }
        layer.TouchAll();
        Wear!.Canvas.TouchAll();
        AmountChanged();
        Update();
    }

    /// <summary>The wear map has half the layer's size.</summary>
    int InWear(int texel) => texel / S / 2 * (S / 2) + texel % S / 2;
}
