/*
 * Keeps the card's copy of a texture in step with its bytes in memory. Bind and Send both go
 * through BindStorage, which creates and fills the card's texture the first time and later uploads
 * only the stale rectangle. An upload leaves the mips stale; Bind then rebuilds them and applies
 * the sampling settings if they changed. When DropsPixels lets go of the bytes in memory,
 * MakeStorage can fetch them back, on the main thread only. Uploading and fetching both change
 * what is bound to the active unit.
 */
using Silk.NET.OpenGL;

namespace Engine;

// The card's copy of a texture.
public unsafe partial class Texture
{
    const GLEnum MaxAnisotropy = (GLEnum)0x84FE, MirrorClampToEdge = (GLEnum)0x8743;

    /// <summary>
    /// Null until the texture is first bound; that is how BindStorage knows that everything must be
    /// sent.
    /// </summary>
    GlObject? card;
    bool onCardOnly;
    (TextureFilter, TextureWrap, TextureWrap, int, float, int)? appliedSampling;

    private protected bool MipsAreStale { get; set; }

    private protected bool HasPixels => pixels is not null;

    /// <summary>
    /// The largest mip that may be sampled. Without mips there is nothing to fall back on, so it
    /// stays 0.
    /// </summary>
    int FirstMip => HasMips && !KeepsAllMips ? SkippedMips : 0;

    // Anisotropic textures are those of the scene; the interface keeps its smooth mips.
    TextureFilter CardFilter => RenderQuality.Frugal && Anisotropy > 1 && Filter == TextureFilter.Trilinear ? TextureFilter.Bilinear : Filter;

    int CardAnisotropy => RenderQuality.Frugal ? 1 : Math.Clamp(Anisotropy, 1, Gpu.HighestAnisotropy);

    private protected uint CardName => card!.Name;

    private protected GLEnum CardKind => Shape switch
    {
        TextureShape.Array => GLEnum.Texture2DArray,
        TextureShape.Volume => GLEnum.Texture3D,
        _ => GLEnum.Texture2D,
    };

    /// <summary>
    /// Fetch reads back with the same channels and type that the uploads use, so bytes make the
    /// round trip in one layout. Any format not named here is treated as depth with stencil.
    /// </summary>
    internal (GLEnum Stored, GLEnum Channels, GLEnum Type) CardFormat => Format switch
    {
        TextureFormat.Srgb => (GLEnum.Srgb8Alpha8, GLEnum.Rgba, GLEnum.UnsignedByte),
        TextureFormat.Rgba8 => (GLEnum.Rgba8, GLEnum.Rgba, GLEnum.UnsignedByte),
        TextureFormat.R8 => (GLEnum.R8, GLEnum.Red, GLEnum.UnsignedByte),
        TextureFormat.Rg8 => (GLEnum.RG8, GLEnum.RG, GLEnum.UnsignedByte),
        TextureFormat.RHalf => (GLEnum.R16f, GLEnum.Red, GLEnum.HalfFloat),
        TextureFormat.RgbaHalf => (GLEnum.Rgba16f, GLEnum.Rgba, GLEnum.HalfFloat),
        TextureFormat.RFloat => (GLEnum.R32f, GLEnum.Red, GLEnum.Float),
        TextureFormat.RgbaFloat => (GLEnum.Rgba32f, GLEnum.Rgba, GLEnum.Float),
        TextureFormat.PackedHdr => (GLEnum.R11fG11fB10f, GLEnum.Rgb, GLEnum.UnsignedInt10f11f11fRev),
        _ => (GLEnum.Depth24Stencil8, GLEnum.DepthStencil, GLEnum.UnsignedInt248),
    };

    /// <summary>
    /// Sends what was edited now, not at the next draw, so that rectangles far apart don't travel as the box round them. A texture
    /// that was never drawn goes whole when it first is.
    /// </summary>
    public void Send()
    {
        if (card is not null && Alive)
            BindStorage(Gpu.Gl);
    }

    /// <summary>Waits for the card and returns what it holds, laid out as <see cref="Pixels"/>; those, if it was never drawn.</summary>
    public byte[] ReadBack()
    {
        // Spread into a new array, so that the caller can't change the texture through it.
        if (card is null || !Alive)
            return [.. Pixels];
        // Edits still waiting go first, or the card would return the picture from before them.
        Send();
        return Fetch(new byte[Width * Height * Depth * BytesPerPixel]);
    }

    /// <summary>Brings the card's copy up to date and binds it to the active unit.</summary>
    internal virtual void Bind(GL gl)
    {
        BindStorage(gl);
        // Must follow BindStorage, which binds the texture and may have just made the mips stale.
        if (MipsAreStale && HasMips)
            gl.GenerateMipmap(CardKind);
        MipsAreStale = false;

        var sampling = (CardFilter, WrapU, WrapV, CardAnisotropy, MipBias + SharedMipBias, FirstMip);
        // Starts as null, so the first Bind applies the settings; later ones do so only when a
        // value in the tuple differs.
        if (appliedSampling != sampling)
            ApplySampling(gl);
        appliedSampling = sampling;
    }

    private protected void BindStorage(GL gl)
    {
        bool isNew = card is null;
        card ??= new GlObject(ObjectIdentifier.Texture, gl.GenTexture());
        gl.BindTexture(CardKind, card.Name);
        // A right edge of 0 stands for "nothing edited": it is what the reset to default below
        // leaves.
        if (!isNew && stale.Right == 0)
            return;

        if (isNew)
            UploadAll(gl);
        else
            UploadStale(gl);
        stale = default;
        MipsAreStale = true;
        // From here on the card holds the only copy, and onCardOnly sends MakeStorage there.
        if (DropsPixels)
            (pixels, onCardOnly) = (null, true);
    }

    /// <summary>
    /// Takes the bytes from one of three places: from later, unless the pixels were dropped; from
    /// the card, if they were dropped and the texture is alive; otherwise a new array of zeros. A
    /// flat 256 by 256 texture with 4 bytes per pixel needs 262144.
    /// </summary>
    byte[] MakeStorage()
    {
        if (later is not null && !onCardOnly)
            return later();
        byte[] storage = new byte[Width * Height * Depth * BytesPerPixel];
        if (!onCardOnly || !Alive)
            return storage;
        if (!MainThread.IsCurrent)
            throw new InvalidOperationException($"{this} has dropped its pixels: only the main thread can fetch them back.");
        return Fetch(storage);
    }

    byte[] Fetch(byte[] storage)
    {
        Gpu.Gl.BindTexture(CardKind, CardName);
        // Gpu.Adopt sets the pack alignment to 1, so rows come without padding: a row of 3 pixels
        // in R8 fills 3 bytes, not 4. Only mip 0 is read.
        fixed (byte* target = storage)
            Gpu.Gl.GetTexImage(CardKind, 0, CardFormat.Channels, CardFormat.Type, target);
        return storage;
    }

    private protected override void Release() => card?.Free();

    void UploadAll(GL gl)
    {
        var (stored, channels, type) = CardFormat;
        // Or the driver sets memory aside for mips that never come.
        if (!HasMips)
            gl.TexParameter(CardKind, GLEnum.TextureMaxLevel, 0);
        // A render target may have no pixels; the pointer is then null, and the driver sets memory
        // aside without filling it.
        fixed (byte* source = this is RenderTarget ? pixels : Storage)
        {
            if (Shape == TextureShape.Flat)
                gl.TexImage2D(CardKind, 0, (int)stored, (uint)Width, (uint)Height, 0, channels, type, source);
            else
                gl.TexImage3D(CardKind, 0, (int)stored, (uint)Width, (uint)Height, (uint)Depth, 0, channels, type, source);
        }
    }

    void UploadStale(GL gl)
    {
        var (_, channels, type) = CardFormat;
        // Right and Top lie just outside the box: from 10 to 42 is 32 pixels.
        uint width = (uint)(stale.Right - stale.Left), height = (uint)(stale.Top - stale.Bottom);
        if (width == 0 || height == 0)
            return;
        // The source is the full picture, so the driver must be told how far apart its rows and
        // layers lie. For a box 32 wide in a texture 256 wide, it reads 32 pixels and skips 224 to
        // reach the next row.
        gl.PixelStore(GLEnum.UnpackRowLength, Width);
        gl.PixelStore(GLEnum.UnpackImageHeight, Height);
        fixed (byte* source = &Storage[Offset(stale.Left, stale.Bottom, 0)])
        {
            if (Shape == TextureShape.Flat)
                gl.TexSubImage2D(CardKind, 0, stale.Left, stale.Bottom, width, height, channels, type, source);
            else
                gl.TexSubImage3D(CardKind, 0, stale.Left, stale.Bottom, 0, width, height, (uint)Depth, channels, type, source);
        }
        // This state belongs to the context, not to the texture; left set, it would skew the next
        // upload of another size.
        gl.PixelStore(GLEnum.UnpackRowLength, 0);
        gl.PixelStore(GLEnum.UnpackImageHeight, 0);
    }

    void ApplySampling(GL gl)
    {
        var magnified = Filter == TextureFilter.Point ? GLEnum.Nearest : GLEnum.Linear;
        // Only the shrinking filter may use mips. Without them it must be a plain one, or the
        // texture would be incomplete.
        var shrunk = !HasMips ? magnified : CardFilter switch
        {
            TextureFilter.Point => GLEnum.NearestMipmapNearest,
            TextureFilter.Bilinear => GLEnum.LinearMipmapNearest,
            _ => GLEnum.LinearMipmapLinear,
        };
        gl.TexParameter(CardKind, GLEnum.TextureMagFilter, (int)magnified);
        gl.TexParameter(CardKind, GLEnum.TextureMinFilter, (int)shrunk);
        gl.TexParameter(CardKind, GLEnum.TextureWrapS, (int)CardWrap(WrapU));
        gl.TexParameter(CardKind, GLEnum.TextureWrapT, (int)CardWrap(WrapV));
        // The third axis has no setting of its own and follows WrapU.
        gl.TexParameter(CardKind, GLEnum.TextureWrapR, (int)CardWrap(WrapU));
        gl.TexParameter(CardKind, GLEnum.TextureLodBias, MipBias + SharedMipBias);
        // With FirstMip 2, levels 0 and 1 are never sampled; -1000 is OpenGL's default and sets no
        // limit.
        gl.TexParameter(CardKind, GLEnum.TextureMinLod, FirstMip > 0 ? FirstMip : -1000f);
        // The parameter exists only with the extension, and Gpu.Adopt leaves HighestAnisotropy at
        // 1 where that is missing.
        if (Gpu.HighestAnisotropy > 1)
            gl.TexParameter(CardKind, MaxAnisotropy, (float)CardAnisotropy);
    }

    /// <summary>
    /// Without the extension, MirrorOnce becomes a repeating mirror, which looks the same for
    /// coordinates from -1 to 1 and differs only beyond.
    /// </summary>
    static GLEnum CardWrap(TextureWrap wrap) => wrap switch
    {
        TextureWrap.Repeat => GLEnum.Repeat,
        TextureWrap.Clamp => GLEnum.ClampToEdge,
        TextureWrap.MirrorOnce when Gpu.CanMirrorOnce => MirrorClampToEdge,
        _ => GLEnum.MirroredRepeat,
    };
}
