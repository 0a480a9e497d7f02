namespace Engine;

// Runs for the rules alone follow one another in a process, each with the same pictures, and hardly ever ask for a pixel. So a picture
// that such a run has made in full is, in the next ones, made once somebody does ask.
public partial class Texture
{
    /// <summary>The picture files that were decoded without a fault.</summary>
    [Lasts(As.Cache)] static readonly Repeats<byte[]> sound = new(most: 2000);

    /// <summary>Makes the pixels when they are first asked for.</summary>
    Func<byte[]>? later;

    /// <summary>How to make textures with this one's measures and settings, whose pixels come from a painter.</summary>
    internal Func<Func<Texture>, Texture> Mould()
    {
        var (shape, width, height, depth, format, mips) = (Shape, Width, Height, Depth, Format, HasMips);
        var (name, filter, wrapU, wrapV, bias) = (Name, Filter, WrapU, WrapV, MipBias);
        var (anisotropy, keepsAllMips, premultiplied, dropsPixels) = (Anisotropy, KeepsAllMips, Premultiplied, DropsPixels);
        return paint => new Texture(shape, width, height, depth, format, mips)
        {
            Name = name,
            Filter = filter,
            WrapU = wrapU,
            WrapV = wrapV,
            MipBias = bias,
            Anisotropy = anisotropy,
            KeepsAllMips = keepsAllMips,
            Premultiplied = premultiplied,
            DropsPixels = dropsPixels,
            later = () => paint().Storage,
        };
    }
}
