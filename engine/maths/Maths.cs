namespace Engine;

/// <summary>What System.Numerics lacks. The world is left-handed: x right, y up, z forward. Angles are degrees.</summary>
public static class Maths
{
    public const float DegToRad = MathF.PI / 180;
    public const float RadToDeg = 180 / MathF.PI;

    /// <summary>A vector no longer than this has no direction.</summary>
    public const float NoLength = 1e-5f;

    public static float Clamp01(float value) => value < 0 ? 0 : value > 1 ? 1 : value;

    /// <summary>Never throws: where the limits cross, the lower one is asked first.</summary>
    public static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <inheritdoc cref="Clamp(float, float, float)"/>
    public static int Clamp(int value, int min, int max) => value < min ? min : value > max ? max : value;

    /// <summary>With t held to 0..1; <c>float.Lerp</c> and <c>Vector3.Lerp</c> don't hold it.</summary>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);

    /// <inheritdoc cref="Lerp(float, float, float)"/>
    public static Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + (b - a) * Clamp01(t);

    /// <inheritdoc cref="Lerp(float, float, float)"/>
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Clamp01(t);

    /// <summary>Where the value lies between a and b, held to 0..1.</summary>
    public static float InverseLerp(float a, float b, float value) => a == b ? 0 : Clamp01((value - a) / (b - a));

    /// <summary>0 to 1 with a gentle start and end.</summary>
    public static float Smooth(float t)
    {
        t = Clamp01(t);
        return t * t * (3 - 2 * t);
    }

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.CopySign(step, to - from);

    /// <summary>The value wrapped into 0..length, also from below 0.</summary>
    public static float Repeat(float value, float length) => Clamp(value - MathF.Floor(value / length) * length, 0, length);

    /// <summary>The unit vector at so many radians from +x towards +y.</summary>
    public static Vector2 Direction(float radians) => new(MathF.Cos(radians), MathF.Sin(radians));

    /// <summary>Twice the area of a triangle: 0 on one line, and its sign tells the side on which c lies.</summary>
    public static float Side(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>Apart by no more than rounding.</summary>
    public static bool Alike(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    /// <summary>Halves go to the even neighbour.</summary>
    public static int RoundEven(double value) => (int)Math.Round(value);

    /// <summary>floor(x + 0.5), as prices, looks and boards are rounded.</summary>
    public static int RoundHalfUp(double value) => (int)Math.Floor(value + 0.5);

    /// <summary>0 to 180; 0 when one of them has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b) => MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b) + 0f) * RadToDeg;

    /// <summary>The angle, negative when the turn from a to b goes against the axis.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -Angle(a, b) : Angle(a, b);

    /// <summary>The part of a vector that lies along a direction of any length.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 onto)
    {
        float square = onto.LengthSquared();
        return square < float.Epsilon ? Vector3.Zero : onto * (Vector3.Dot(vector, onto) / square);
    }

    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) => vector - Project(vector, normal);

    /// <summary>Some unit vector at a right angle to this one.</summary>
    public static Vector3 Perpendicular(Vector3 vector)
    {
        vector = vector.Normalised;
        return Vector3.Cross(vector, MathF.Abs(vector.X) < 0.9f ? Vector3.Right : Vector3.Up).Normalised;
    }

    /// <summary>Turns about z, then x, then y.</summary>
    public static Quaternion Euler(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * DegToRad, x * DegToRad, z * DegToRad);

    /// <inheritdoc cref="Euler(float, float, float)"/>
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>The angles, each 0 to 360, from which <see cref="Euler(Vector3)"/> makes this rotation.</summary>
    public static Vector3 EulerAngles(Quaternion rotation)
    {
        var m = Matrix4x4.CreateFromQuaternion(rotation);
        float level = MathF.Sqrt(m.M31 * m.M31 + m.M33 * m.M33);
        float x = MathF.Atan2(-m.M32, level);
        // Looking straight up or down, y and z turn about the same axis: y takes it all.
        var (y, z) = level > 1e-4f ? (MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22)) : (MathF.Atan2(-m.M13, m.M11), 0);
        return new Vector3(Repeat(x * RadToDeg, 360), Repeat(y * RadToDeg, 360), Repeat(z * RadToDeg, 360));
    }

    /// <summary>About an axis of any length; no turn when it has none.</summary>
    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        axis = axis.Normalised;
        return axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, degrees * DegToRad);
    }

    /// <summary>The angle is 0 to 360; without a turn the axis is x.</summary>
    public static (float Degrees, Vector3 Axis) ToAngleAxis(Quaternion rotation)
    {
        var axis = new Vector3(rotation.X, rotation.Y, rotation.Z);
        float sine = axis.Length();
        return (2 * MathF.Atan2(sine, rotation.W) * RadToDeg, sine < 1e-7f ? Vector3.Right : axis / sine);
    }

    /// <summary>The shortest turn that takes one direction to the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        (from, to) = (from.Normalised, to.Normalised);
        if (from == Vector3.Zero || to == Vector3.Zero)
            return Quaternion.Identity;
        var halfway = (from + to).Normalised;
        return halfway == Vector3.Zero
            ? new Quaternion(Perpendicular(from), 0)
            : new Quaternion(Vector3.Cross(from, halfway), Vector3.Dot(from, halfway)).Normalised;
    }

    /// <summary>The unit direction that lies this share of the shortest turn from one direction to the other.</summary>
    public static Vector3 Towards(Vector3 from, Vector3 to, float t) => Slerp(Quaternion.Identity, FromTo(from, to), t) * from.Normalised;

    /// <summary>Takes +z to forward, and +y as near to up as it can.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        var z = forward.Normalised;
        var x = Vector3.Cross(up.Normalised, z).Normalised;
        if (x == Vector3.Zero)
            return FromTo(Vector3.Forward, z);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1))
            .Normalised;
    }

    /// <summary>The turn between two rotations, 0 to 180; those that rounding can't tell apart are 0 apart.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        float dot = MathF.Abs(Quaternion.Dot(a, b));
        return dot > 0.999999f ? 0 : 2 * MathF.Acos(dot) * RadToDeg;
    }

    /// <summary>The short way, with t held to 0..1.</summary>
    public static Quaternion Slerp(Quaternion a, Quaternion b, float t) => SlerpUnclamped(a, b, Clamp01(t));

    public static Quaternion SlerpUnclamped(Quaternion a, Quaternion b, float t) => Quaternion.Slerp(a, b, t).Normalised;

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        float angle = Angle(from, to);
        return angle <= degrees ? to : SlerpUnclamped(from, to, degrees / angle);
    }

    /// <summary>Scales, then turns, then moves.</summary>
    public static Matrix4x4 Trs(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
        matrix.Translation = position;
        return matrix;
    }

    /// <summary>A point or direction of a right-handed file in the engine's space, and back.</summary>
    public static Vector3 Mirror(Vector3 vector) => new(-vector.X, vector.Y, vector.Z);

    /// <summary>A rotation of a right-handed file in the engine's space, and back.</summary>
    public static Quaternion Mirror(Quaternion rotation) => new(rotation.X, -rotation.Y, -rotation.Z, rotation.W);
}
