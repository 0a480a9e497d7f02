/*
 * Measures a distance or an angle and throws when it is over the tolerance, with both values in
 * the message.
 */
namespace Testing;

/// <summary>Assertions for vectors and rotations, which are never exactly equal.</summary>
public static class Near
{
    public static void Equal(Vector2 expected, Vector2 actual, float tolerance = 1e-3f) =>
        Check(Vector2.Distance(expected, actual) <= tolerance, expected, actual);

    public static void Equal(Vector3 expected, Vector3 actual, float tolerance = 1e-3f) =>
        Check(Vector3.Distance(expected, actual) <= tolerance, expected, actual);

    public static void Equal(Quaternion expected, Quaternion actual, float degrees = 0.2f) =>
        Check(Maths.Angle(expected, actual) <= degrees, expected, actual);

    /// <summary>
    /// A NaN in either vector makes the distance NaN and the comparison false, so broken numbers
    /// fail too.
    /// </summary>
    static void Check(bool holds, object expected, object actual)
    {
        if (!holds)
            throw new InvalidOperationException($"Expected about {expected}, but it is {actual}.");
    }
}
