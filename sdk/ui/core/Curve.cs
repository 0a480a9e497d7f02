namespace Tarvik.UI;

/// <summary>A point of a <see cref="Curve"/> with the slopes at which the curve comes and goes.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0)
{
    const float Plain = 1 / 3f;

    /// <summary>How far the slope reaches, as a share of the way to the neighbour.</summary>
    public float InWeight { get; init; } = Plain;

    /// <inheritdoc cref="InWeight"/>
    public float OutWeight { get; init; } = Plain;
}

/// <summary>A line that a designer drew through some keys, in the order of their times. Beyond its ends it stays level.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    const int Halvings = 20;

    /// <summary>From 0 to 1 with a gentle start and end.</summary>
    public static Curve EaseInOut { get; } = new(new(0, 0), new(1, 1));

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        int next = Array.FindIndex(keys, key => key.Time > time);
        if (next <= 0)
            return keys[next < 0 ? ^1 : 0].Value;

        CurveKey from = keys[next - 1], to = keys[next];
        float span = to.Time - from.Time, share = (time - from.Time) / span;
        // With plain weights the way along the curve is the time itself.
        bool weighted = from.OutWeight != to.InWeight || from.OutWeight != new CurveKey(0, 0).OutWeight;
        float along = weighted ? Find(share, from.OutWeight, 1 - to.InWeight) : share;
        return Bezier(along, from.Value, from.Value + from.Out * from.OutWeight * span, to.Value - to.In * to.InWeight * span, to.Value);
    }

    static float Find(float time, float first, float second)
    {
        float low = 0, high = 1;
        for (int i = 0; i < Halvings; i++)
        {
            float middle = (low + high) / 2;
            if (Bezier(middle, 0, first, second, 1) < time)
                low = middle;
            else
                high = middle;
        }
        return (low + high) / 2;
    }

    static float Bezier(float t, float a, float b, float c, float d)
    {
        float u = 1 - t;
        return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d;
    }
}
