namespace Velmora.Look;

// What comes off in pieces: sanding dust, rust, a scraped coat, and the packing of a parcel.
public static partial class WorldFx
{
    /// <summary>From this many sprites on, the wire brush knocks off only a flake or two.</summary>
    const int CrowdedForFlakes = 111;

    static readonly int[] PeeledGlue = [0xC0392B, 0xE07A2E, 0xB8562A], PeeledCoffee = [0x6B4423, 0x8A5A33];
    static readonly int[] PeeledMould = [0x6F7A55, 0x8A9468], PeeledGrey = [0x8D8A83, 0xA8A49B];

    /// <param name="finish">The colour of what is sanded.</param>
    /// <param name="k">How hard, 0 to 1.</param>
    public static void SandDust(Vector3 at, Vector3 dir, float size, Colour finish, float k)
    {
        if (CleanFull)
            return;
        Load();
        var ahead = Flat(dir);
        var dust = Lin(Colour.Lerp(finish, new Colour(0.93f, 0.9f, 0.84f), 0.6f));
        for (int left = 2 + (int)(2 * k + 2 * R); left > 0; left--)
        {
            var v = ahead * ((0.4f + 0.8f * R) * (k + 0.6f)) + Scatter(0.4f, 0.25f + 0.35f * R);
            Puff(dust, 0.45f, at + Scatter(0.3f, 0.04f) * size, v * size, (0.12f + 0.12f * R) * size,
                life: 0.9f + 0.6f * R, grow: (0.3f + 0.3f * R) * size);
        }
        for (int left = k > 0.5f ? 2 : 1; left > 0; left--)
        {
            var v = ahead * (0.8f + 1.2f * R) + Scatter(1, 0.8f + R);
            Puff(Lin(finish * 0.85f), 1, at + Vector3.Up * (0.04f * size), v * size, (0.03f + 0.03f * R) * size,
                life: 0.45f + 0.3f * R, gravity: 8 * size);
        }
    }

    /// <summary>Rust under the wire brush, with a puff of dust and at times a hot spark.</summary>
    /// <param name="own">The dirt's own colour, which tints real flakes; without it they are plain specks.</param>
    public static void Flakes(Vector3 at, Vector3 dir, float size, float k = 1, Colour? own = null)
    {
        if (CleanFull)
            return;
        Load();
        var picked = own?.Linear;
        Vector3 ahead = Flat(dir) * size, up = Vector3.Up * size;
        int count = 6 + (int)(3 * k + 3 * R);
        for (int left = Count >= CrowdedForFlakes ? Math.Min(count, 2) : count; left > 0; left--)
        {
            var colour = picked is { } dirt ? FlakeTint(dirt) : Lin(Hex(R < 0.4f ? 0x9C4A1F : R < 0.7f ? 0xC8662A : 0x6E3A1E));
            var v = ahead * (1.8f + 2.4f * R) + Scatter(1.3f, 1 + 1.4f * R) * size;
            var flake = Puff(colour, 1, at + Scatter(0.3f, 0.05f) * size, v, 0, life: 1.4f + 0.9f * R, gravity: 26 * size);
            flake.scale0 = flake.scale = Oblong(0.2f + 0.14f * R, 0.8f + 0.6f * R) * size;
            (flake.floor, flake.spin) = (Floor, Off * 7);
            if (picked is not null)
                (flake.tex, flake.shrinkOut) = (RustTex(), true);
            AimHit(flake);
        }

        var dust = picked is { } dark ? Colour.Lerp(dark, Colour.White, 0.35f) : Bytes(201, 154, 116);
        Puff(dust, 0.4f, at + up * 0.05f, ahead * 0.6f + up * 0.4f, 0.28f * size, life: 0.7f, grow: 0.5f * size);
        if (R >= 0.25f + 0.25f * k)
            return;
        var hot = Puff(Bytes(255, 210, 122), 1, at + up * 0.08f, ahead * 2.2f + up * 1.4f, 0.16f * size, 0.18f + 0.1f * R, 6 * size);
        hot.tex = sparkTex.IfAlive() ?? puffTex;
    }

    /// <summary>Strips of a coat that curl off the scraper.</summary>
    public static void Peel(Vector3 at, Vector3 dir, float size, string? look = "", float k = 1)
    {
        if (CleanFull)
            return;
        Load();
        int[] palette = look switch { "glue" => PeeledGlue, "coffee" => PeeledCoffee, "mold" => PeeledMould, _ => PeeledGrey };
        var ahead = Flat(dir);
        for (int left = 1 + (int)(1.5f * k + 2 * R); left > 0; left--)
        {
            var v = ahead * ((0.9f + 1.2f * R) * (k + 0.6f)) + Scatter(0.6f, 0.8f + R);
            var strip = Puff(Lin(Hex(AnyOf(palette))), 1, at + Scatter(0.4f, 0.06f) * size, v * size, 0, 0.5f + 0.3f * R, 8 * size);
            strip.scale = new Vector2(0.09f + 0.07f * R, 0.05f + 0.03f * R) * size;
        }
    }

    /// <summary>A parcel's packing; it bursts out however many sprites there are.</summary>
    /// <param name="burst">1 or more.</param>
    public static void Peanuts(Vector3 at, float size, int n, float burst)
    {
        Load();
        for (int i = 0; i < n; i++)
        {
            var colour = Lin(Hex(R < 0.6f ? 0xF4F1E8 : R < 0.85f ? 0xE8E2D2 : 0xFFFFFF));
            var away = Heading(AnyAngle) * size;
            var v = away * ((0.5f + 0.9f * R) * burst) + Vector3.Up * ((1.6f + 1.4f * R) * size * MathF.Sqrt(burst));
            float life = (0.55f + 0.3f * R) * (burst > 1 ? 1.25f : 1);
            var peanut = Puff(colour, 1, at + away * (0.15f + 0.25f * R), v, 0, life, gravity: 7 * size);
            peanut.scale = new Vector2(1.45f, 0.85f) * ((0.05f + 0.04f * R) * size);
        }
    }

    /// <summary>A touch of the dirt's hue, and one of several shades, over the flake's own rust. Both colours are linear.</summary>
    static Colour FlakeTint(Colour dirt)
    {
        var hue = Vector3.Lerp(Vector3.One, dirt.Rgb / MathF.Max(dirt.Rgb.Largest, 0.05f), 0.15f);
        var shade = R switch
        {
            < 0.24f => Vector3.One,
            < 0.4f => new(1.3f, 1.45f, 1.2f),
            < 0.58f => new(1.08f, 0.78f, 0.72f),
            < 0.74f => new(0.58f, 0.52f, 0.5f),
            < 0.88f => new(1.35f, 1.25f, 0.9f),
            _ => new(0.34f, 0.32f, 0.34f),
        };
        return Colour.From(hue * shade * (0.9f + 0.25f * R));
    }
}
