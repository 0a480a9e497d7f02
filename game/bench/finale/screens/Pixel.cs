namespace Velmora.Bench;

/// <summary>A pixel of a device's screen, in sRGB bytes. Three numbers in brackets are one.</summary>
public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Pixel White = (255, 255, 255), Black = (0, 0, 0);

    public int Lum => R + G + B;

    public static implicit operator Pixel((int r, int g, int b) colour) => new((byte)colour.r, (byte)colour.g, (byte)colour.b);

    public static Pixel Mix(Pixel a, Pixel b, float k)
    {
        k = Maths.Clamp01(k);
        return new((byte)(a.R + k * (b.R - a.R)), (byte)(a.G + k * (b.G - a.G)), (byte)(a.B + k * (b.B - a.B)),
            (byte)(a.A + k * (b.A - a.A)));
    }
}
