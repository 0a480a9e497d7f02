namespace Velmora.Look;

/// <summary>The two pictures of rust that the further looks are cut from, made of noise.</summary>
static class RustPictures
{
    const int Side = 384;

    static readonly Colour[] Scale = [.. new[] { 0x2A140A, 0x5A2810, 0x8C4018, 0xB4602A, 0xD08A48 }.Select(rgb => Colour.Hex(rgb))];
    static readonly Colour DarkSteel = Colour.Hex(0x4A4640), PaleSteel = Colour.Hex(0x9A9488), Stain = Colour.Hex(0x8A5A30);

    public static CanvasImage? Make(string name) => name switch
    {
        "rust_coarse" => Paint(Coarse),
        "rusty_metal" => Paint(RustyMetal),
        _ => null,
    };

    static CanvasImage Paint(Func<Vector2, Colour> colourAt)
    {
        var image = new CanvasImage(Side, Side);
        Parallel.For(0, Side, y =>
        {
            var row = image.Row(y);
            for (int x = 0; x < Side; x++)
                row[x] = colourAt(new Vector2(x, y) / Side).Rgba;
        });
        return image;
    }

    /// <summary>Scales of rust, lit from above, with pits between them.</summary>
    static Colour Coarse(Vector2 at)
    {
        float crust = Clouds(at * 28, 3);
        float slope = crust - Clouds(at * 28 - new Vector2(0.12f, 0.16f), 3);
        float tone = 0.5f + 1.1f * (Clouds(at * 7 + new Vector2(31), 3) - 0.5f) + 0.9f * (crust - 0.5f) + 1.6f * slope;
        float pit = Maths.InverseLerp(0.24f, 0.12f, Bumps(at * 110));
        return Shade(tone * (1 - 0.8f * pit));
    }

    /// <summary>Dull steel, eaten in patches, with stains that have run down from them.</summary>
    static Colour RustyMetal(Vector2 at)
    {
        float eaten = Clouds(at * 5 + new Vector2(7), 5);
        float runs = Clouds(at * new Vector2(46, 3), 2);
        var steel = Colour.Lerp(DarkSteel, PaleSteel, Clouds(at * new Vector2(9, 40), 3));
        var stained = Colour.Lerp(steel, Stain, Maths.InverseLerp(0.4f, 0.62f, 0.55f * eaten + 0.45f * runs));
        return Colour.Lerp(stained, Coarse(at), Maths.InverseLerp(0.5f, 0.56f, eaten));
    }

    static Colour Shade(float tone)
    {
        float place = Maths.Clamp01(tone) * (Scale.Length - 1);
        int below = Math.Min((int)place, Scale.Length - 2);
        return Colour.Lerp(Scale[below], Scale[below + 1], place - below);
    }

    static float Clouds(Vector2 at, int octaves)
    {
        float sum = 0, weight = 1, weights = 0;
        for (int i = 0; i < octaves; i++)
        {
            sum += weight * Bumps(at);
            weights += weight;
            weight *= 0.58f;
            // Each octave is turned against the last, so that their grids don't line up.
            at = new Vector2(1.66f * at.X + 1.2f * at.Y + 17, 1.66f * at.Y - 1.2f * at.X + 5);
        }
        return sum / weights;
    }

    /// <summary>Value noise: several times faster than the engine's, and these pictures ask millions of times.</summary>
    static float Bumps(Vector2 at)
    {
        int x = (int)MathF.Floor(at.X), y = (int)MathF.Floor(at.Y);
        float across = Maths.Smooth(at.X - x), down = Maths.Smooth(at.Y - y);
        return float.Lerp(float.Lerp(Hash(x, y), Hash(x + 1, y), across), float.Lerp(Hash(x, y + 1), Hash(x + 1, y + 1), across), down);
    }

    static float Hash(int x, int y)
    {
        uint hash = (uint)x * 0x9E3779B1 ^ (uint)y * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0xC2B2AE3D;
        return (hash >> 16) / 65535f;
    }
}
