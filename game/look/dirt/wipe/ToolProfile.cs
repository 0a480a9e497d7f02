using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>A rounded rectangle with a soft edge, and streaks that run along its short way; in its own axes.</summary>
readonly struct ToolProfile
{
    readonly Vector2 half;
    readonly float corner, streaks, perStreak, strength;

    /// <param name="half">Half its two sides.</param>
    /// <param name="texel">The width of a texel, in the same unit.</param>
    public ToolProfile(Vector2 half, in ToolFace face, float texel, float strength)
    {
        (this.half, streaks, this.strength) = (half, face.Streaks, strength);
        corner = half.Y * Maths.Clamp01(face.Round);
        Feather = MathF.Max(texel, half.Y * face.Feather);
        perStreak = 1 / MathF.Max(half.X / 7, 3.5f * texel);
    }

    public float Feather { get; }

    public float StrengthAt(Vector2 place) =>
        StrengthAt(Vector128.CreateScalar(place.X), Vector128.CreateScalar(place.Y)).ToScalar();

    /// <summary>At four places at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector128<float> StrengthAt(Vector128<float> x, Vector128<float> y)
    {
        Vector128<float> none = Vector128<float>.Zero, one = Vector128<float>.One;
        var beyondX = Vector128.Abs(x) - Vector128.Create(half.X - corner);
        var beyondY = Vector128.Abs(y) - Vector128.Create(half.Y - corner);
        var farther = Vector128.MaxNative(beyondX, beyondY);
        if (Vector128.GreaterThanOrEqualAll(farther, Vector128.Create(corner + Feather)))
            return none;

        (beyondX, beyondY) = (Vector128.MaxNative(beyondX, none), Vector128.MaxNative(beyondY, none));
        var outside = Vector128.Sqrt(beyondX * beyondX + beyondY * beyondY) + Vector128.MinNative(farther, none)
            - Vector128.Create(corner);
        var t = Vector128.ClampNative(Vector128.Create(0.5f) - outside / (2 * Feather), none, one);
        var cover = t * t * (Vector128.Create(3f) - (t + t)) * strength;
        return streaks > 0 ? cover * (one - streaks * (0.5f * Wave(x * perStreak) + Vector128.Create(0.5f))) : cover;
    }

    /// <summary>The sine of so many whole turns, to a thousandth: a parabola on each half turn, pulled a little towards it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<float> Wave(Vector128<float> turns)
    {
        turns -= Vector128.Round(turns);
        var arch = 8 * turns - 16 * turns * Vector128.Abs(turns);
        return arch + 0.225f * (arch * Vector128.Abs(arch) - arch);
    }
}
