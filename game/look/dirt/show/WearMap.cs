using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>
/// Where the part looks clean, at half the layer's size: black is dirty. The part's own shader shows its wear, and is dull, only there.
/// </summary>
sealed class WearMap
{
    // One byte a texel is read as it is, four are read as sRGB: the table gives the shader the same light either way.
    static readonly byte[] WearLut = [.. Enumerable.Range(0, 256).Select(level => Colour.ToByte(Colour.ToLinear(level / 255f)))];

    /// <summary>
    /// From so many unseen films on, dirt leaves the wear as it is. With fewer, a faint step in thin dirt would be a line in the wear.
    /// </summary>
    const float Plain = 9;

    readonly List<RectInt> rects = new(64);

    public WearMap(int side)
    {
        Canvas = new Canvas2D(side, side);
        Canvas.FillRect(0, 0, side, side);
        Texture = Dirt.OldWearUpload
            ? DirtPicture.NewTex(side, "dirt wear wipe", TextureFormat.Srgb)
            : new Texture(side, side, TextureFormat.R8) { Name = "dirt wear wipe" };
        Upload();
    }

    public Canvas2D Canvas { get; }
    public Texture Texture { get; }
    public long Bytes => 4L * Canvas.Px.Length + Texture.Pixels.Length;

    public void Whiten(float share)
    {
        foreach (ref var texel in Canvas.img.Pixels)
            TexelMath.Lay(ref texel, Vector3.One, share);
        Canvas.TouchAll();
    }

    /// <summary>Whitens what carries no dirt, and the more of the rest the thinner that lies.</summary>
    /// <param name="region">In the layer's texels.</param>
    public void WhitenBare(Canvas2D layer, RectInt region, float film)
    {
        var changed = new ChangedTexels();
        for (int y = region.YMin / 2; y < (region.YMax + 1) / 2; y++)
        {
            Span<Vector4> row = Canvas.img.Row(y), above = layer.img.Row(2 * y), below = layer.img.Row(2 * y + 1);
            for (int x = region.XMin / 2; x < (region.XMax + 1) / 2; x++)
            {
                float dirt = MathF.Max(MathF.Max(above[2 * x].W, above[2 * x + 1].W), MathF.Max(below[2 * x].W, below[2 * x + 1].W));
                // About what the shader reads as the share that is clean.
                float white = MathF.Sqrt(Maths.InverseLerp(Plain * film, film, dirt));
                if (white <= row[x].X + 0.002f)
                    continue;
                row[x] = new Vector4(new Vector3(white), 1);
                changed.Add(x, y);
            }
        }
        changed.MarkOn(Canvas);
    }

    public void Upload()
    {
        if (Canvas.Dirty.IsEmpty)
            return;
        long start = Stopwatch.GetTimestamp();
        if (Dirt.OldWipeUpload)
            Canvas.TouchAll();
        Canvas.DirtyRects(rects);
        Canvas.ResetDirty();
        foreach (var rect in rects)
        {
            var into = Texture.Edit(rect.X, Canvas.H - rect.YMax, rect.Width, rect.Height);
            if (Texture.Format == TextureFormat.R8)
                WearBytes(rect, into);
            else
                Canvas.ToColors(MemoryMarshal.Cast<byte, Colour32>(into), rect, flipY: true, premultiplied: false);
            Texture.Send();
            Dirt.UploadBytes += rect.Width * rect.Height * Texture.BytesPerPixel;
        }
        Dirt.UploadMs += Dirt.MsSince(start);
    }

    public float[] AsLight() =>
    [
        .. Enumerable.Range(0, Canvas.W * Canvas.H).Select(texel => Texture.Pixels[texel * Texture.BytesPerPixel] / 255f)
            .Select(level => Texture.Format == TextureFormat.R8 ? level : Colour.ToLinear(level)),
    ];

    public void Dispose() => Texture.Destroy();

    void WearBytes(RectInt rect, Span<byte> into)
    {
        for (int y = rect.YMin; y < rect.YMax; y++)
        {
            var row = Canvas.img.Row(y);
            for (int x = rect.XMin; x < rect.XMax; x++)
                into[x + Canvas.W * (Canvas.H - 1 - y)] = WearLut[Colour.ToByte(row[x].X)];
        }
    }
}
