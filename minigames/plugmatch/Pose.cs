namespace Velmora.MiniGames.PlugMatch;

/// <summary>How a plug last came down. Reseat: back into its right socket, after a refused drop.</summary>
public enum Land { None, Right, Wrong, Plain, Reseat }

/// <summary>A plug's head above its point on the plate: how high, how stretched and turned, and how thick.</summary>
readonly record struct Pose(Pt at, float lift, Light led = default, float sx = 1, float sy = 1, float rot = 0, float thMul = 1)
{
    /// <summary>The lifts of a plug in its right socket, in any other, as it is let go, and in the hand.</summary>
    public const float SEATED = -1.5f, RAISED = 5, Landing = 7.5f, Held = 10;

    /// <summary>The seconds that a plug takes to drop into its right socket.</summary>
    public const float SEAT_DROP = 0.08f;

    /// <summary>Its height over the plate.</summary>
    public float PlugZ => lift - SEATED;

    /// <summary>t seconds after landing: a right plug drops in and bounces, another hovers, and shakes at a wrong colour.</summary>
    public static Pose RestPose(Pt at, Light led, bool right, Land kind, float t)
    {
        if (!right)
        {
            float shake = kind == Land.Wrong ? 0.075f * MathF.Sin(36 * t) * MathF.Exp(-7 * t) : 0;
            return new(at, RAISED + (Landing - RAISED) * MathF.Exp(-18 * t), led, rot: shake);
        }
        if (kind == Land.Right && t < SEAT_DROP)
            return new(at, float.Lerp(Landing, SEATED, t * t / (SEAT_DROP * SEAT_DROP)), led);
        float since = MathF.Max(0, t - SEAT_DROP);
        float w = MathF.Cos(26 * since) * MathF.Exp(-11 * since) * (kind == Land.Right ? 1 : kind == Land.Reseat ? 0.5f : 0);
        return MathF.Abs(w) < 0.003f ? new(at, SEATED, led) : new(at, SEATED - 0.8f * w, led, 1 + 0.1f * w, 1 + 0.03f * w, 0, 1 - 0.6f * w);
    }
}
