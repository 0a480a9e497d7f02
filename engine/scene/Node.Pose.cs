namespace Engine;

// Where a node is. World values are worked out when somebody asks, and kept until it or a parent moves.
public sealed partial class Node
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 localToWorld;
    Matrix4x4 worldToLocal;
    Quaternion worldRotation;
    bool worldIsStale = true;
    bool inverseIsStale = true;

    public Vector3 LocalPosition
    {
        get => localPosition;
        set => Change(ref localPosition, value);
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        // Turns that are multiplied up frame after frame would drift away from unit length, and scale the node.
        set => Change(ref localRotation, MathF.Abs(value.LengthSquared() - 1) < 1e-6f ? value : value.Normalised);
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set => Change(ref localScale, value);
    }

    /// <summary>In the world.</summary>
    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent?.PointToLocal(value) ?? value;
    }

    /// <summary>In the world.</summary>
    public Quaternion Rotation
    {
        get
        {
            RefreshWorld();
            return worldRotation;
        }
        set => LocalRotation = Parent == null ? value : Parent.Rotation.Inverted * value;
    }

    /// <summary>The scale along its own axes in the world; the shear under a turned, unevenly scaled parent is left out.</summary>
    public Vector3 WorldScale => ScaleAlongAxes(LocalToWorld, Rotation);

    public Vector3 Right => Rotation * Vector3.Right;
    public Vector3 Up => Rotation * Vector3.Up;
    public Vector3 Forward => Rotation * Vector3.Forward;

    /// <summary>For row vectors, as everywhere in System.Numerics: a * b applies a first.</summary>
    public Matrix4x4 LocalToParent => Maths.Trs(localPosition, localRotation, localScale);

    /// <inheritdoc cref="LocalToParent"/>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            RefreshWorld();
            return localToWorld;
        }
    }

    /// <summary>All zero while a scale is zero.</summary>
    public Matrix4x4 WorldToLocal
    {
        get
        {
            RefreshWorld();
            if (inverseIsStale)
                (worldToLocal, inverseIsStale) = (localToWorld.Inverted, false);
            return worldToLocal;
        }
    }

    public Vector3 PointToWorld(Vector3 point) => Vector3.Transform(point, LocalToWorld);
    public Vector3 PointToLocal(Vector3 point) => Vector3.Transform(point, WorldToLocal);

    /// <summary>Turned and scaled.</summary>
    public Vector3 VectorToWorld(Vector3 vector) => Vector3.TransformNormal(vector, LocalToWorld);

    /// <summary>Turned and scaled.</summary>
    public Vector3 VectorToLocal(Vector3 vector) => Vector3.TransformNormal(vector, WorldToLocal);

    /// <summary>Only turned: it keeps its length.</summary>
    public Vector3 DirectionToWorld(Vector3 direction) => Rotation * direction;

    /// <summary>Only turned: it keeps its length.</summary>
    public Vector3 DirectionToLocal(Vector3 direction) => Rotation.Inverted * direction;

    /// <summary>Turns its forward axis (+z) to a point of the world.</summary>
    public void LookAt(Vector3 target, Vector3? up = null) => Rotation = Maths.LookRotation(target - Position, up ?? Vector3.Up);

    static Vector3 ScaleAlongAxes(Matrix4x4 matrix, Quaternion rotation)
    {
        var unturned = matrix * Matrix4x4.CreateFromQuaternion(rotation.Inverted);
        return new Vector3(unturned.M11, unturned.M22, unturned.M33);
    }

    void TakeWorldPose(Vector3 position, Quaternion rotation, Matrix4x4 world)
    {
        Position = position;
        Rotation = rotation;
        LocalScale = Vector3.One;
        var wanted = ScaleAlongAxes(world, rotation);
        var inherited = WorldScale;
        LocalScale = new Vector3(Share(wanted.X, inherited.X), Share(wanted.Y, inherited.Y), Share(wanted.Z, inherited.Z));

        static float Share(float a, float b) => b == 0 ? 0 : a / b;
    }

    void Change<T>(ref T stored, T value) where T : IEquatable<T>
    {
        if (stored.Equals(value))
            return;
        stored = value;
        MarkMoved();
    }

    void MarkMoved()
    {
        // Below a stale node everything is stale.
        if (worldIsStale)
            return;
        worldIsStale = true;
        foreach (var component in components)
            component.OnMoved();
        foreach (var child in children)
            child.MarkMoved();
    }

    void RefreshWorld()
    {
        if (!worldIsStale)
            return;
        localToWorld = Parent == null ? LocalToParent : LocalToParent * Parent.LocalToWorld;
        worldRotation = Parent == null ? localRotation : Parent.worldRotation * localRotation;
        worldIsStale = false;
        inverseIsStale = true;
    }
}
