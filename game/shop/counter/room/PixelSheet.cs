using System.Runtime.InteropServices;

namespace Velmora.Shop;

/// <summary>A picture that is put together pixel by pixel. Its rows run from the bottom up, and its alpha is straight.</summary>
public sealed record PixelSheet(int W, int H, Colour32[] Pixels)
{
    public PixelSheet(int w, int h) : this(w, h, new Colour32[w * h]) { }

    /// <summary>A copy of a shipped picture, to draw on.</summary>
    public static PixelSheet? Load(string path) => CounterArt.Load(path) is { } picture
        ? new PixelSheet(picture.Width, picture.Height, MemoryMarshal.Cast<byte, Colour32>(picture.Pixels).ToArray())
        : null;

    /// <summary>Lays a cell of another sheet, as high as this one, on it at a column. Nothing, if the cell leaves its sheet.</summary>
    public void Blit(PixelSheet? src, int cellX, int cellW, int x, int srcY0)
    {
        if (src == null || cellX < 0 || srcY0 < 0 || cellX + cellW > src.W || H + srcY0 > src.H)
            return;
        for (int y = 0; y < H; y++)
        {
            for (int column = Math.Max(0, -x); column < Math.Min(cellW, W - x); column++)
            {
                var ink = src.Pixels[(srcY0 + y) * src.W + cellX + column];
                if (ink.A == 0)
                    continue;
                ref var under = ref Pixels[y * W + x + column];
                float share = ink.A / 255f;
                under = Mixed(under, new Vector3(ink.R, ink.G, ink.B), share);
                under.A = (byte)Math.Min(255, ink.A + (1 - share) * under.A);
            }
        }
    }

    /// <summary>Blends a colour into one pixel, whose alpha stays.</summary>
    public void Lay(int i, Colour c, float a) => Pixels[i] = Mixed(Pixels[i], c.Rgb * 255, a);

    /// <summary>Gives the faces of clock and calendar their picture. They count rows from the top, so it goes in upside down.</summary>
    public void ShowOn(MeshRenderer face, ref Texture? texture, string name)
    {
        if (texture == null)
        {
            texture = new Texture(W, H, mips: true) { Name = name, Wrap = TextureWrap.Clamp };
            CounterRoom.SetPicture(face, texture);
        }
        texture.Write<Colour32>(Pixels);
        texture.FlipRows();
    }

    static Colour32 Mixed(Colour32 under, Vector3 over, float share)
    {
        var mixed = over * share + new Vector3(under.R, under.G, under.B) * (1 - share) + new Vector3(0.5f);
        return new Colour32((byte)mixed.X, (byte)mixed.Y, (byte)mixed.Z, under.A);
    }
}
