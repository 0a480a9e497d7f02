namespace Velmora.Bench;

/// <summary>Where a part's node should be: world position and rotation, and a uniform local scale.</summary>
public struct Xf(Vector3 pos, Quaternion quat, float scale)
{
    public Vector3 pos = pos;
    public Quaternion quat = quat;
    public float scale = scale;

    /// <summary>The pose that a node has now.</summary>
    public static Xf Of(Node node) => new(node.Position, node.Rotation, node.LocalScale.X);
}
