namespace Tarvik.UI;

/// <summary>A point of a <see cref="Curve"/> with the slopes at which the curve comes and goes.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A line that a designer drew through some keys, in the order of their times. Beyond its ends it stays level.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    /// <summary>From 0 to 1 with a gentle start and end.</summary>
    public static Curve EaseInOut { get; } = new(new(0, 0), new(1, 1));

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        int next = Array.FindIndex(keys, key => key.Time > time);
        if (next <= 0)
            return keys[next < 0 ? ^1 : 0].Value;

        var (from, to) = (keys[next - 1], keys[next]);
        float span = to.Time - from.Time, t = (time - from.Time) / span;
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * span * from.Out
            + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * span * to.In;
    }
}
