namespace Engine;

public enum TextureFormat
{
    /// <summary>Four bytes that hold a colour as a picture file does; a shader reads linear light.</summary>
    Srgb,

    /// <summary>Four bytes that a shader reads as they are.</summary>
    Rgba8,
    R8,
    Rg8,
    RHalf,
    RgbaHalf,
    RFloat,
    RgbaFloat,

    /// <summary>Light above 1 in four bytes, without alpha. For render targets.</summary>
    PackedHdr,

    /// <summary>Depth alone, which a shader reads. For render targets.</summary>
    Depth,
}

public enum TextureShape { Flat, Array, Volume }

public enum TextureWrap { Repeat, Clamp, Mirror, MirrorOnce }

public enum TextureFilter { Point, Bilinear, Trilinear }
