namespace Velmora.Look;

/// <summary>How a look shows on a part.</summary>
/// <param name="hex">The colour that it glows in, as 0xRRGGBB, so that it reads on dark parts.</param>
/// <param name="eBase">The glow on a light material.</param>
/// <param name="eDark">The glow added on a black one.</param>
/// <param name="rough">Added to the part's roughness while it is dirty.</param>
/// <param name="haze">Lies over the sides that carry no dirt.</param>
public readonly record struct DirtStyle(int hex, float eBase, float eDark, float bump, float rough, Colour tint, Colour haze)
{
    public static DirtStyle StyleOf(DirtLook l) => l switch
    {
        DirtLook.Sand or DirtLook.Lint or DirtLook.Debris =>
            new(0xC8A868, 0.05f, 0.3f, 3.6f, 0.25f, C(100, 80, 50, 0.3f), C(198, 188, 166, 0.1f)),
        DirtLook.Oil or DirtLook.Coffee or DirtLook.Mold =>
            new(0x6E5232, 0.1f, 0.3f, 1.4f, -0.12f, C(84, 60, 30, 0.35f), C(150, 128, 96, 0.14f)),
        DirtLook.Rust => new(0x8A4A1C, 0.06f, 0.2f, 3.2f, 0.45f, C(120, 56, 22, 0.45f), C(160, 100, 60, 0.14f)),
        DirtLook.Glue => new(0xD0A040, 0.08f, 0.25f, 3.8f, -0.2f, C(150, 104, 40, 0.3f), C(190, 170, 120, 0.1f)),
        DirtLook.Burnt => new(0x3A2410, 0.04f, 0, 2.4f, 0.08f, C(40, 28, 18, 0.5f), C(80, 50, 24, 0.35f)),
        DirtLook.Grime => new(0x6E6656, 0.08f, 0.25f, 1.6f, 0.12f, C(88, 78, 64, 0.35f), C(150, 140, 122, 0.14f)),
        DirtLook.Mud => new(0x8A6A48, 0.04f, 0.15f, 8, 0.35f, C(92, 68, 44, 0.4f), C(150, 128, 96, 0.1f)),
        DirtLook.Packed => new(0xC4C2BC, 0.08f, 0.5f, 3.4f, 0.4f, C(96, 94, 90, 0.3f), C(190, 188, 182, 0.16f)),
        _ => new(0xCFC4AC, 0.06f, 0.52f, 3, 0.35f, C(112, 98, 78, 0.62f), C(198, 188, 166, 0.16f)),
    };

    static Colour C(int r, int g, int b, float a) => CanvasPaint.Rgba(r, g, b, a);
}
