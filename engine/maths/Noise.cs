/*
 * Hashes the four whole-number corners around a point into unit gradients and blends their slopes,
 * so equal coordinates give equal noise without any stored table.
 */
namespace Engine;

public static class Noise
{
    /// <summary>Smooth gradient noise, 0 to 1, with about one bump a unit; 0.5 on whole coordinates.</summary>
    public static float Perlin(float x, float y)
    {
        // Floor, as a bare cast would take -0.3 to 0 and not -1.
        int left = (int)MathF.Floor(x);
        int bottom = (int)MathF.Floor(y);
        float across = Fade(x - left);
        float lower = float.Lerp(Slope(left, bottom), Slope(left + 1, bottom), across);
        float upper = float.Lerp(Slope(left, bottom + 1), Slope(left + 1, bottom + 1), across);
        // The blend stays within ±0.707, which the root brings to ±0.5.
        return Maths.Clamp01(0.5f + float.Lerp(lower, upper, Fade(y - bottom)) / MathF.Sqrt(2));

        float Slope(int cornerX, int cornerY)
        {
            uint hash = (uint)cornerX * 0x9E3779B1 ^ (uint)cornerY * 0x85EBCA77;
            hash = (hash ^ hash >> 15) * 0xC2B2AE3D;
            var (sin, cos) = MathF.SinCos((hash >> 16) * (MathF.Tau / 65536));
            return cos * (x - cornerX) + sin * (y - cornerY);
        }
    }

    /// <summary>
    /// Flat at 0 and 1, so neighbouring cells join without a crease.
    /// </summary>
    static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);
}
