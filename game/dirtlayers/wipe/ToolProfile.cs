using System.Runtime.CompilerServices;

namespace Velmora.DirtLayers;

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
        perStreak = MathF.Tau / MathF.Max(half.X / 7, 3.5f * texel);
    }

    public float Feather { get; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float StrengthAt(Vector2 place)
    {
        Vector2 beyond = Vector2.Abs(place) - half + new Vector2(corner);
        float farther = float.MaxNative(beyond.X, beyond.Y);
        if (farther - corner >= Feather)
            return 0;
        float outside = Vector2.MaxNative(beyond, default).Length() + float.MinNative(farther, 0) - corner;
        float cover = Maths.Smooth(0.5f - outside / (2 * Feather)) * strength;
        return streaks > 0 ? cover * (1 - streaks * (0.5f * MathF.Sin(place.X * perStreak) + 0.5f)) : cover;
    }
}
