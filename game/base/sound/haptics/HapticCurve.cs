/*
 * Finds the first key later than the asked time and eases towards it from the key before, so keys
 * must be given in rising time.
 */
namespace Velmora.Base;

/// <summary>A value over the time 0 to 1, easing from key to key.</summary>
public sealed class HapticCurve(params (float Time, float Value)[] keys)
{
    public static HapticCurve Constant(float value) => new((0, value), (1, value));

    public float At(float time)
    {
        for (int i = 1; i < keys.Length; i++)
        {
            var (from, to) = (keys[i - 1], keys[i]);
            if (time < to.Time)
                return float.Lerp(from.Value, to.Value, Maths.Smooth(Maths.InverseLerp(from.Time, to.Time, time)));
        }
        // From the last key's time on its value holds; without keys the curve is 0.
        return keys.Length > 0 ? keys[^1].Value : 0;
    }
}
