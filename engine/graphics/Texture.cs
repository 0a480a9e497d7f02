using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Pixels that stay readable. Row 0 is the bottom row (v = 0). Writes are gathered and go to the card, mips remade, when the texture
/// is next drawn, so there is nothing to apply.
/// </summary>
public partial class Texture : Asset
{
    [Lasts(As.Cache)] static Texture? white, black, clear;

    byte[]? pixels;
    (int Left, int Bottom, int Right, int Top) stale;

    public Texture(int width, int height, TextureFormat format = TextureFormat.Srgb, bool mips = false)
        : this(TextureShape.Flat, width, height, 1, format, mips) { }

    /// <param name="depth">Layers of an array, slices of a volume.</param>
    public Texture(TextureShape shape, int width, int height, int depth, TextureFormat format, bool mips = false)
    {
        (Shape, Format, HasMips) = (shape, format, mips);
        (Width, Height, Depth) = (Math.Max(width, 1), Math.Max(height, 1), Math.Max(depth, 1));
        Filter = mips ? TextureFilter.Trilinear : TextureFilter.Bilinear;
    }

    public static Texture White => white is { Alive: true } ? white : white = Plain("White", 255, 255);
    public static Texture Black => black is { Alive: true } ? black : black = Plain("Black", 0, 255);
    public static Texture Clear => clear is { Alive: true } ? clear : clear = Plain("Clear", 0, 0);

    /// <summary>How many of the sharpest mips all textures go without, to spare a weak card.</summary>
    public static int SkippedMips { get; set; }

    /// <summary>Added to the <see cref="MipBias"/> of all textures.</summary>
    public static float SharedMipBias { get; set; }

    public TextureShape Shape { get; }
    public TextureFormat Format { get; }
    public int Width { get; }
    public int Height { get; }
    public int Depth { get; }
    public bool HasMips { get; }
    public TextureFilter Filter { get; set; }
    public TextureWrap WrapU { get; set; }
    public TextureWrap WrapV { get; set; }
    public int Anisotropy { get; set; } = 1;
    public float MipBias { get; set; }

    /// <summary>Stays sharp whatever <see cref="SkippedMips"/> says.</summary>
    public bool KeepsAllMips { get; set; }

    /// <summary>Both axes at once; repeat unless set.</summary>
    public TextureWrap Wrap
    {
        get => WrapU;
        set => WrapU = WrapV = value;
    }

    /// <summary>Whether the colours are already multiplied by alpha, as those of a painted picture are.</summary>
    public bool Premultiplied { get; set; }

    /// <summary>Frees the pixels once the card has them. Reading them after all fetches them back, on the main thread only.</summary>
    public bool DropsPixels { get; set; }

    /// <summary>How often its picture may have changed.</summary>
    internal int Changes { get; private protected set; }

    public int BytesPerPixel => Format switch
    {
        TextureFormat.R8 => 1,
        TextureFormat.Rg8 or TextureFormat.RHalf => 2,
        TextureFormat.RgbaHalf => 8,
        TextureFormat.RgbaFloat => 16,
        _ => 4,
    };

    /// <summary>Row after row from the bottom, layer after layer. A new texture is all zeros.</summary>
    public ReadOnlySpan<byte> Pixels => Storage;

    byte[] Storage => pixels ??= MakeStorage();

    /// <summary>Replaces all pixels; the values may be bytes, halves, floats or structs of them.</summary>
    public void Write<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        if (bytes.Length != Storage.Length)
            throw new ArgumentException($"{this} holds {Storage.Length} bytes, not {bytes.Length}.");
        bytes.CopyTo(Edit());
    }

    /// <summary>Replaces a rectangle by tightly packed rows, the bottom one first.</summary>
    public void Write<T>(int x, int y, int width, int height, ReadOnlySpan<T> values, int layer = 0) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        var all = Edit(x, y, width, height);
        int rowBytes = width * BytesPerPixel;
        for (int row = 0; row < height; row++)
            bytes.Slice(row * rowBytes, rowBytes).CopyTo(all[Offset(x, y + row, layer)..]);
    }

    /// <summary>All pixels, to be changed in place before the next frame is drawn.</summary>
    public Span<byte> Edit() => Edit(0, 0, Width, Height);

    /// <summary>All pixels, of which the caller will change only this rectangle: only that is sent to the card.</summary>
    public Span<byte> Edit(int x, int y, int width, int height)
    {
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height)
            throw new ArgumentException($"{width} x {height} at {x}, {y} lies outside {this}.");
        Changes++;
        stale = stale.Right == 0
            ? (x, y, x + width, y + height)
            : (Math.Min(stale.Left, x), Math.Min(stale.Bottom, y), Math.Max(stale.Right, x + width), Math.Max(stale.Top, y + height));
        return Storage;
    }

    /// <summary>The stored numbers, not converted; a place outside is wrapped as the texture says.</summary>
    public Colour GetPixel(int x, int y, int layer = 0)
    {
        ReadOnlySpan<byte> pixel = Storage.AsSpan(Offset(Wrapped(x, Width, WrapU), Wrapped(y, Height, WrapV), layer), BytesPerPixel);
        if (Format is TextureFormat.Srgb or TextureFormat.Rgba8)
            return Colour.FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
        Span<float> channels = [0, 0, 0, 1];
        for (int i = 0; i < BytesPerPixel / BytesPerChannel; i++)
        {
            channels[i] = BytesPerChannel switch
            {
                1 => pixel[i] / 255f,
                2 => (float)MemoryMarshal.Cast<byte, Half>(pixel)[i],
                _ => MemoryMarshal.Cast<byte, float>(pixel)[i],
            };
        }
        return new Colour(channels[0], channels[1], channels[2], channels[3]);
    }

    public void SetPixel(int x, int y, Colour colour, int layer = 0)
    {
        var pixel = Edit(x, y, 1, 1).Slice(Offset(x, y, layer), BytesPerPixel);
        if (Format is TextureFormat.Srgb or TextureFormat.Rgba8)
        {
            (pixel[0], pixel[1]) = (Colour.ToByte(colour.R), Colour.ToByte(colour.G));
            (pixel[2], pixel[3]) = (Colour.ToByte(colour.B), Colour.ToByte(colour.A));
            return;
        }
        ReadOnlySpan<float> channels = [colour.R, colour.G, colour.B, colour.A];
        for (int i = 0; i < BytesPerPixel / BytesPerChannel; i++)
        {
            if (BytesPerChannel == 1)
                pixel[i] = Colour.ToByte(channels[i]);
            else if (BytesPerChannel == 2)
                MemoryMarshal.Cast<byte, Half>(pixel)[i] = (Half)channels[i];
            else
                MemoryMarshal.Cast<byte, float>(pixel)[i] = channels[i];
        }
    }

    /// <summary>The stored numbers at a UV, blended from the four nearest pixels.</summary>
    public Colour Sample(Vector2 uv, int layer = 0)
    {
        float x = uv.X * Width - 0.5f, y = uv.Y * Height - 0.5f;
        int left = (int)MathF.Floor(x), bottom = (int)MathF.Floor(y);
        var below = Colour.Lerp(GetPixel(left, bottom, layer), GetPixel(left + 1, bottom, layer), x - left);
        var above = Colour.Lerp(GetPixel(left, bottom + 1, layer), GetPixel(left + 1, bottom + 1, layer), x - left);
        return Colour.Lerp(below, above, y - bottom);
    }

    /// <summary>Turns the picture upside down, for the few things that are stored top row first.</summary>
    public void FlipRows()
    {
        var all = Edit();
        byte[] spare = new byte[Width * BytesPerPixel];
        for (int layer = 0; layer < Depth; layer++)
        {
            for (int y = 0; y < Height / 2; y++)
            {
                var lower = all.Slice(Offset(0, y, layer), spare.Length);
                var upper = all.Slice(Offset(0, Height - 1 - y, layer), spare.Length);
                lower.CopyTo(spare);
                upper.CopyTo(lower);
                spare.CopyTo(upper);
            }
        }
    }

    int BytesPerChannel => Format switch
    {
        TextureFormat.RHalf or TextureFormat.RgbaHalf => 2,
        TextureFormat.RFloat or TextureFormat.RgbaFloat => 4,
        _ => 1,
    };

    int Offset(int x, int y, int layer) => ((layer * Height + y) * Width + x) * BytesPerPixel;

    static int Wrapped(int place, int size, TextureWrap wrap)
    {
        if ((uint)place < (uint)size)
            return place;
        int mirrored = place < 0 ? -1 - place : place;
        return wrap switch
        {
            TextureWrap.Repeat => (place % size + size) % size,
            TextureWrap.Mirror => mirrored / size % 2 == 0 ? mirrored % size : size - 1 - mirrored % size,
            TextureWrap.MirrorOnce => Math.Min(mirrored, size - 1),
            _ => Math.Clamp(place, 0, size - 1),
        };
    }

    static Texture Plain(string name, byte grey, byte alpha)
    {
        var texture = new Texture(1, 1) { Name = name, Premultiplied = true };
        texture.Write<byte>([grey, grey, grey, alpha]);
        return texture;
    }
}
