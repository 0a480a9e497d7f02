using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>Full in the middle, a little weaker at 0.55 of its radius, and nothing at the rim.</summary>
readonly record struct RoundStamp(Vector2 Centre, float Radius, float AtCentre, float AtShoulder) : IStamp
{
    const float Shoulder = 0.55f;

    public Rect Box => new(Centre - new Vector2(Radius), new Vector2(2 * Radius));

    /// <summary>One that falls evenly all the way.</summary>
    public static RoundStamp Cone(Vector2 centre, float radius, float strength) => new(centre, radius, strength, strength * (1 - Shoulder));

    public float StrengthAt(float x, float y) => StrengthAt(Vector128.CreateScalar(x), y).ToScalar();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector128<float> StrengthAt(Vector128<float> x, float y)
    {
        x -= Vector128.Create(Centre.X);
        y -= Centre.Y;
        return Profile(Vector128.Sqrt(x * x + Vector128.Create(y * y)) / MathF.Max(Radius, 1e-4f));
    }

    /// <summary>At this share of the radius.</summary>
    public float Profile(float share) => Profile(Vector128.CreateScalar(share)).ToScalar();

    /// <inheritdoc cref="Profile(float)"/>
    public Vector128<float> Profile(Vector128<float> share) => Vector128.ConditionalSelect(
        Vector128.LessThanOrEqual(share, Vector128.Create(Shoulder)),
        Vector128.Create(AtCentre) + (AtShoulder - AtCentre) / Shoulder * share,
        Vector128.MaxNative(Vector128<float>.Zero, Vector128<float>.One - share) * (AtShoulder / (1 - Shoulder)));
}
