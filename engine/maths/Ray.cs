namespace Engine;

public readonly struct Ray(Vector3 origin, Vector3 direction)
{
    public Vector3 Origin { get; } = origin;

    /// <summary>Of length 1, whatever was given.</summary>
    public Vector3 Direction { get; } = direction.Normalised;

    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Whether it meets the plane ahead of its origin, from either side.</summary>
    public bool HitsPlane(Vector3 point, Vector3 normal, out float distance)
    {
        float approach = Vector3.Dot(Direction, normal);
        distance = MathF.Abs(approach) < 1e-8f ? 0 : Vector3.Dot(point - Origin, normal) / approach;
        return distance > 0;
    }

    public override string ToString() => $"from {Origin} along {Direction}";
}
