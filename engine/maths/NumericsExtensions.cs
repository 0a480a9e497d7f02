namespace Engine;

/// <summary>Lets the System.Numerics types read as the game speaks of them.</summary>
public static class NumericsExtensions
{
    extension(Vector2 vector)
    {
        /// <summary>Of length 1; zero when it has no direction.</summary>
        public Vector2 Normalised => vector.Length() is > Maths.NoLength and var length ? vector / length : Vector2.Zero;
    }

    extension(Vector3 vector)
    {
        public static Vector3 Right => Vector3.UnitX;
        public static Vector3 Left => new(-1, 0, 0);
        public static Vector3 Up => Vector3.UnitY;
        public static Vector3 Down => new(0, -1, 0);
        public static Vector3 Forward => Vector3.UnitZ;
        public static Vector3 Back => new(0, 0, -1);

        /// <summary>Of length 1; zero when it has no direction.</summary>
        public Vector3 Normalised => vector.Length() is > Maths.NoLength and var length ? vector / length : Vector3.Zero;

        public Vector2 XY => new(vector.X, vector.Y);
        public Vector2 XZ => new(vector.X, vector.Z);
        public float Largest => MathF.Max(vector.X, MathF.Max(vector.Y, vector.Z));
        public float Smallest => MathF.Min(vector.X, MathF.Min(vector.Y, vector.Z));
    }

    extension(Quaternion rotation)
    {
        /// <summary>Of length 1; no turn when it is zero.</summary>
        public Quaternion Normalised => rotation.LengthSquared() > 1e-20f ? Quaternion.Normalize(rotation) : Quaternion.Identity;

        /// <summary>The turn back.</summary>
        public Quaternion Inverted => Quaternion.Conjugate(rotation);

        /// <summary>The vector turned. In (a * b) * v, b turns it first.</summary>
        public static Vector3 operator *(Quaternion turn, Vector3 turned) => Vector3.Transform(turned, turn);
    }

    extension(Matrix4x4 matrix)
    {
        /// <summary>All zero when there is no inverse.</summary>
        public Matrix4x4 Inverted => Matrix4x4.Invert(matrix, out var inverse) ? inverse : default;

        /// <summary>Carries normals, also under uneven scale; they need normalising afterwards.</summary>
        public Matrix4x4 ForNormals => Matrix4x4.Transpose(matrix.Inverted);
    }
}
