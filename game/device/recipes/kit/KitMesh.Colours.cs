namespace Velmora.Device;

partial class KitMesh
{
    /// <summary>Numbers from 0 to 1, the same for the same seed on any machine.</summary>
    public static Func<float> Rng(double seed)
    {
        uint s = (uint)(long)(seed * 2654435761);
        if (s == 0)
            s = 1;
        return () =>
        {
            s ^= s << 13;
            s ^= s >> 17;
            s ^= s << 5;
            return (float)(s / 4294967296.0);
        };
    }

    /// <summary>Halves go up.</summary>
    public static int Round(float v) => Maths.RoundHalfUp(v);

    /// <summary>0xRRGGBB; the opacity is left out.</summary>
    public static int Hex(Colour colour) => Channel(colour.R) << 16 | Channel(colour.G) << 8 | Channel(colour.B);

    /// <summary>An opaque mixture of two colours' light.</summary>
    public static Colour Tone(Colour baseSrgb, Colour to, float f) => Colour.Lerp(baseSrgb.Linear, to.Linear, f).Srgb.WithAlpha(1);

    static int Channel(float value) => Maths.RoundEven(value * 255);
}
