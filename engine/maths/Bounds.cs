namespace Engine;

/// <summary>A box along the axes, from its least corner to its greatest.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// <summary>Holds nothing: the start for <see cref="With(Vector3)"/>.</summary>
    public static Bounds Empty { get; } = new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public bool IsEmpty => Min.X > Max.X;
    public Vector3 Centre => IsEmpty ? Vector3.Zero : (Min + Max) / 2;
    public Vector3 Size => IsEmpty ? Vector3.Zero : Max - Min;

    /// <summary>Half the size.</summary>
    public Vector3 Extents => Size / 2;

    public static Bounds Around(Vector3 centre, Vector3 size) => new(centre - size / 2, centre + size / 2);

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        var bounds = Empty;
        foreach (var point in points)
            bounds = bounds.With(point);
        return bounds;
    }

    public Bounds With(Vector3 point) => new(Vector3.MinNative(Min, point), Vector3.MaxNative(Max, point));
    public Bounds With(Bounds other) => new(Vector3.MinNative(Min, other.Min), Vector3.MaxNative(Max, other.Max));

    /// <summary>Wider by the margin on every side.</summary>
    public Bounds Grown(float margin) => new(Min - new Vector3(margin), Max + new Vector3(margin));

    /// <summary>One of the eight: bit 0 chooses the greater x, bit 1 y, bit 2 z.</summary>
    public Vector3 Corner(int index) => new((index & 1) == 0 ? Min.X : Max.X, (index & 2) == 0 ? Min.Y : Max.Y, (index & 4) == 0 ? Min.Z : Max.Z);

    public bool Contains(Vector3 point) => Overlaps(new Bounds(point, point));

    /// <summary>Touching counts.</summary>
    public bool Overlaps(Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);

    public Vector3 ClosestPoint(Vector3 point) => Vector3.MinNative(Vector3.MaxNative(point, Min), Max);

    /// <summary>The box along the new axes that holds this one.</summary>
    public Bounds Transformed(in Matrix4x4 m)
    {
        if (IsEmpty)
            return this;
        var half = Extents;
        var reach = Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * half.X
            + Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * half.Y
            + Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * half.Z;
        var centre = Vector3.Transform(Centre, m);
        return new Bounds(centre - reach, centre + reach);
    }

    /// <summary>The distance is where the ray enters; 0 from inside.</summary>
    public bool IsHitBy(Ray ray, out float distance)
    {
        distance = 0;
        float leaves = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            float from = ray.Origin[axis];
            float step = ray.Direction[axis];
            if (step == 0)
            {
                if (from < Min[axis] || from > Max[axis])
                    return false;
                continue;
            }
            distance = MathF.Max(distance, ((step > 0 ? Min : Max)[axis] - from) / step);
            leaves = MathF.Min(leaves, ((step > 0 ? Max : Min)[axis] - from) / step);
        }
        return distance <= leaves;
    }
}
