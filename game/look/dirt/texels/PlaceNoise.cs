namespace Velmora.Look;

/// <summary>Seeded noise over places on a part, which knows nothing of the layout's seams.</summary>
static class PlaceNoise
{
    public static float Hash3(int x, int y, int z, uint seed)
    {
        uint hash = (uint)x * 73856093 ^ (uint)y * 19349663 ^ (uint)z * 83492791 ^ seed;
        hash = (hash ^ hash >> 13) * 0x5BD1E995;
        return (hash & 0xFFFFFF ^ hash >> 15) / 16777216f;
    }

    public static float Noise3(Vector3 place, uint seed)
    {
        var (x, y, z) = (TexelMath.Floor(place.X), TexelMath.Floor(place.Y), TexelMath.Floor(place.Z));
        float across = Maths.Smooth(place.X - x), up = Maths.Smooth(place.Y - y);
        return float.Lerp(Slice(z), Slice(z + 1), Maths.Smooth(place.Z - z));

        float Slice(int depth) => float.Lerp(Row(y, depth), Row(y + 1, depth), up);
        float Row(int height, int depth) => float.Lerp(Hash3(x, height, depth, seed), Hash3(x + 1, height, depth, seed), across);
    }

    /// <summary>A coarse and a fine noise together, from -0.5 to 0.5: for a ragged border.</summary>
    public static float Ragged(Vector3 place, float coarse, float fine, uint seed, uint salt) =>
        (Noise3(place / coarse, seed) + 0.5f * Noise3(place / fine, seed ^ salt)) / 1.5f - 0.5f;

    public static uint SeedOf(double number) => double.IsFinite(number) ? (uint)((long)number & 0xFFFFFF) : 0;
}
