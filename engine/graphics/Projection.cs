namespace Engine;

/// <summary>From a view space with x right, y up and z ahead to the card's cube, whose depth runs from -1 (near) to 1 (far).</summary>
public static class Projection
{
    /// <param name="fieldOfView">From the bottom edge to the top edge, in degrees.</param>
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        float zoom = 1 / MathF.Tan(fieldOfView * Maths.DegToRad / 2);
        return new Matrix4x4(
            zoom / aspect, 0, 0, 0,
            0, zoom, 0, 0,
            0, 0, (far + near) / (far - near), 1,
            0, 0, -2 * far * near / (far - near), 0);
    }

    public static Matrix4x4 Orthographic(float left, float right, float bottom, float top, float near, float far)
    {
        Vector3 least = new(left, bottom, near), most = new(right, top, far);
        return Matrix4x4.CreateTranslation(-(least + most) / 2) * Matrix4x4.CreateScale(new Vector3(2) / (most - least));
    }

    /// <summary>From the world to the view space of something that looks along its node's forward axis; scale is left out.</summary>
    public static Matrix4x4 ViewFrom(Node node) =>
        Matrix4x4.CreateTranslation(-node.Position) * Matrix4x4.CreateFromQuaternion(node.Rotation.Inverted);

    /// <summary>The share of the picture, from the bottom left, that a box may cover; all of it if that reaches behind the eye.</summary>
    public static Rect ShareOf(Bounds bounds, in Matrix4x4 worldToClip)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            var clip = Vector4.Transform(bounds.Corner(corner), worldToClip);
            if (clip.W <= 1e-3f)
                return new Rect(0, 0, 1, 1);
            var place = (clip.AsVector2() / clip.W + Vector2.One) / 2;
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        }
        return Rect.FromCorners(min, max).Within(new Rect(0, 0, 1, 1));
    }
}
