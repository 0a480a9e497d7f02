namespace Velmora.Look;

/// <summary>Where mud lies on a part: in broad cakes that leave bays and islands free, the more of it the lower down, and in splashes.</summary>
sealed class MudCakes(double seed, Bounds part)
{
    public static readonly Vector3 Colour = Engine.Colour.FromBytes(122, 101, 78).Rgb;

    /// <summary>Above this much of the noise there is mud.</summary>
    const float Shore = 0.32f;

    readonly uint seed = PlaceNoise.SeedOf(seed);
    readonly float size = MathF.Max(part.Size.Largest, 1e-5f);

    /// <summary>0 on bare ground, 1 in mud.</summary>
    /// <param name="faces">How far the surface looks the muddy way.</param>
    public float At(Vector3 place, float faces = 1)
    {
        var at = (place - part.Min) / size;
        float ground = 0.68f * Noise(0.2f, 1) + 0.26f * Noise(0.09f, 2) + 0.06f * Noise(0.035f, 3);
        float height = at.Y * size / MathF.Max(part.Size.Y, 1e-5f);
        // It ends in a shore of its own also where the surface turns away.
        float leans = 0.6f * (1 - TexelMath.Smooth(0.25f, 0.55f, faces));
        float cake = TexelMath.Smooth(Shore - 0.015f, Shore + 0.015f, ground + 0.1f * (0.5f - height) - leans);
        return leans > 0.3f ? cake : MathF.Max(cake, MathF.Max(Drop(at / 0.13f, 4), Drop(at / 0.07f, 5)));

        float Noise(float apart, uint salt) => PlaceNoise.Noise3(at / apart, seed + salt);
    }

    // One splash at most in a cell, and never over its border.
    float Drop(Vector3 at, uint salt)
    {
        var (x, y, z) = (TexelMath.Floor(at.X), TexelMath.Floor(at.Y), TexelMath.Floor(at.Z));
        float luck = Luck(0);
        if (luck < 0.6f)
            return 0;
        var centre = new Vector3(x, y, z) + new Vector3(0.25f) + 0.5f * new Vector3(Luck(11), Luck(23), Luck(37));
        float radius = 0.1f + 0.15f * (luck - 0.6f) / 0.4f;
        return TexelMath.Smooth(radius + 0.03f, radius - 0.03f, Vector3.Distance(at, centre));

        float Luck(uint more) => Math.Clamp(PlaceNoise.Hash3(x, y, z, seed + 101 * salt + more), 0, 1);
    }
}
