using SkiaSharp;

namespace Engine;

// Picture files and painted pictures. Both have their top row first, which is turned over here and nowhere else.
public unsafe partial class Texture
{
    const int LargestSide = 16384;

    static Texture() => Resources.SetReader(path => Resources.Bytes(path) is { } file ? Decode(file, path, mips: true) : null);

    /// <summary>Reads a PNG or JPEG exactly as stored, alpha not multiplied in. Null when it is no whole picture, or too large a one.</summary>
    public static Texture? TryDecode(ReadOnlySpan<byte> file, bool srgb = true, bool mips = false, int largestSide = LargestSide)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = file.IsEmpty ? null : SKCodec.Create(data);
        if (codec is null || Math.Max(codec.Info.Width, codec.Info.Height) > largestSide)
            return null;

        var texture = new Texture(codec.Info.Width, codec.Info.Height, srgb ? TextureFormat.Srgb : TextureFormat.Rgba8, mips);
        if (sound.Find(file) is { } known)
        {
            texture.later = () => DecodeAgain(known);
            return texture;
        }
        if (!texture.TakePixels(codec))
            return null;
        if (App.Unseen)
            sound.Keep(file, file.ToArray());
        return texture;
    }

    /// <summary>As <see cref="TryDecode"/>, but a broken picture gives one line in the log and a grey chequer.</summary>
    public static Texture Decode(ReadOnlySpan<byte> file, string name, bool srgb = true, bool mips = false)
    {
        var texture = TryDecode(file, srgb, mips);
        if (texture is null)
        {
            Log.Warn($"[graphics] the picture \"{name}\" can't be read: a chequer stands in");
            texture = new Texture(2, 2) { Filter = TextureFilter.Point };
            texture.Write<uint>([0xFFB0B0B0, 0xFF808080, 0xFF808080, 0xFFB0B0B0]);
        }
        texture.Name = name;
        return texture;
    }

    /// <summary>Lets <paramref name="painter"/> paint on a clear canvas (origin top left); see <see cref="FromPainting"/>.</summary>
    public static Texture Paint(int width, int height, Action<SKCanvas> painter, bool mips = false)
    {
        using var bitmap = new SKBitmap(Math.Max(width, 1), Math.Max(height, 1), SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            painter(canvas);
        }
        return FromPainting(bitmap, mips);
    }

    /// <summary>
    /// The one road from a painted picture to the card: premultiplied in linear light, with see-through pixels weighed so that soft
    /// edges and shadows look as they did to the painter. Clamped at its edges.
    /// </summary>
    public static Texture FromPainting(SKBitmap painting, bool mips = false)
    {
        var texture = new Texture(painting.Width, painting.Height, TextureFormat.Srgb, mips) { Wrap = TextureWrap.Clamp };
        using var source = painting.PeekPixels();
        fixed (byte* target = texture.Edit())
            source.ReadPixels(texture.Layout(SKAlphaType.Premul), (nint)target, texture.Width * 4);
        PaintedAlpha.ToLinearLight(texture.Edit());
        texture.Premultiplied = true;
        texture.FlipRows();
        return texture;
    }

    /// <summary>Four-byte pixels come back from <see cref="TryDecode"/> bit for bit, unless their alpha is left out as <paramref name="opaque"/>.</summary>
    public byte[] EncodePng(bool opaque = false) =>
        Encode(ToBitmap(), Png, opaque);

    /// <summary>Takes the picture as it is now; encoding it is left to whoever calls that, on any thread.</summary>
    public Func<byte[]> PngOfNow()
    {
        var (bitmap, png) = (ToBitmap(), (byte[]?)null);
        // Whoever writes it may have to try again.
        return () => png ??= Encode(bitmap, Png);
    }

    static SKData? Png(SKPixmap pixmap) => pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 3));

    public byte[] EncodeJpeg(int quality = 90) => Encode(ToBitmap(), pixmap => pixmap.Encode(SKEncodedImageFormat.Jpeg, quality));

    /// <summary>The stored numbers as a bitmap for a painter, who disposes it.</summary>
    public SKBitmap ToBitmap()
    {
        var bitmap = new SKBitmap(Layout(SKAlphaType.Unpremul));
        var target = bitmap.GetPixelSpan();
        var source = Format is TextureFormat.Srgb or TextureFormat.Rgba8 ? this : Resized(Width, Height);
        for (int y = 0; y < Height; y++)
            source.Pixels.Slice(y * Width * 4, Width * 4).CopyTo(target[((Height - 1 - y) * Width * 4)..]);
        return bitmap;
    }

    /// <summary>A four-byte copy in another size, made without the card; each new pixel is the mean of what it covers.</summary>
    public Texture Resized(int width, int height)
    {
        var format = Format == TextureFormat.Srgb ? Format : TextureFormat.Rgba8;
        var copy = new Texture(width, height, format, HasMips) { Name = Name, WrapU = WrapU, WrapV = WrapV, Premultiplied = Premultiplied };
        int across = (Width + copy.Width - 1) / copy.Width, up = (Height + copy.Height - 1) / copy.Height;
        // Each row of samples is blended once from the two rows that it lies between, then along itself.
        var (columns, rows) = (Between(copy.Width * across, Width, WrapU), Between(copy.Height * up, Height, WrapV));
        var (blended, sums) = (new Vector4[Width], new Vector4[copy.Width]);
        for (int row = 0; row < rows.Length; row++)
        {
            var (below, above, share) = rows[row];
            for (int x = 0; x < Width; x++)
                blended[x] = Vector4.Lerp(GetPixel(x, below).Rgba, GetPixel(x, above).Rgba, share);
            for (int column = 0; column < columns.Length; column++)
            {
                var (left, right, along) = columns[column];
                sums[column / across] += Vector4.Lerp(blended[left], blended[right], along);
            }
            if (row % up != up - 1)
                continue;
            for (int x = 0; x < copy.Width; x++)
                copy.SetPixel(x, row / up, Colour.From(sums[x] / (across * up)));
            Array.Clear(sums);
        }
        return copy;
    }

    /// <summary>An sRGB picture's first mip as a texture of its own, blended as light as the card does it.</summary>
    public Texture Halved()
    {
        var copy = new Texture(Width / 2, Height / 2, Format, HasMips)
        {
            Name = Name,
            WrapU = WrapU,
            WrapV = WrapV,
            Filter = Filter,
            Anisotropy = Anisotropy,
            Premultiplied = Premultiplied,
            DropsPixels = DropsPixels,
        };
        float[] light = [.. Enumerable.Range(0, 256).Select(level => Colour.ToLinear(level / 255f) / 4)];
        var from = Pixels;
        var into = copy.Edit();
        int up = Height > 1 ? Width * 4 : 0, across = Width > 1 ? 4 : 0;
        for (int y = 0; y < copy.Height; y++)
        {
            int source = y * 2 * Width * 4, target = y * copy.Width * 4;
            for (int x = 0; x < copy.Width; x++, source += 8, target += 4)
            {
                for (int channel = 0; channel < 3; channel++)
                {
                    int at = source + channel;
                    into[target + channel] = PaintedAlpha.Encode(light[from[at]] + light[from[at + across]] + light[from[at + up]]
                        + light[from[at + up + across]]);
                }
                int alpha = source + 3;
                into[target + 3] = (byte)((from[alpha] + from[alpha + across] + from[alpha + up] + from[alpha + up + across] + 2) / 4);
            }
        }
        return copy;
    }

    /// <summary>For so many even samples along an axis: the pixels that each lies between, and how far it is from the first.</summary>
    static (int First, int Second, float Share)[] Between(int samples, int size, TextureWrap wrap)
    {
        var between = new (int, int, float)[samples];
        for (int i = 0; i < samples; i++)
        {
            float at = (i + 0.5f) / samples * size - 0.5f;
            int first = (int)MathF.Floor(at);
            between[i] = (Wrapped(first, size, wrap), Wrapped(first + 1, size, wrap), at - first);
        }
        return between;
    }

    static byte[] Encode(SKBitmap picture, Func<SKPixmap, SKData?> encoder, bool opaque = false)
    {
        using var bitmap = picture;
        using var whole = bitmap.PeekPixels();
        using var pixmap = opaque ? whole.WithAlphaType(SKAlphaType.Opaque) : whole;
        using var data = encoder(pixmap) ?? throw new InvalidOperationException("The picture can't be encoded.");
        return data.ToArray();
    }

    static byte[] DecodeAgain(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        var whole = new Texture(codec.Info.Width, codec.Info.Height);
        whole.TakePixels(codec);
        return whole.Storage;
    }

    bool TakePixels(SKCodec codec)
    {
        fixed (byte* target = Edit())
        {
            if (codec.GetPixels(Layout(SKAlphaType.Unpremul), (nint)target) != SKCodecResult.Success)
                return false;
        }
        FlipRows();
        return true;
    }

    SKImageInfo Layout(SKAlphaType alpha) => new(Width, Height, SKColorType.Rgba8888, alpha);
}
