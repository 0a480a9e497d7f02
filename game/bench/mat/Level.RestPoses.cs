namespace Velmora.Gameplay;

// The turn in which each part rests on the mat.
public sealed partial class Level
{
    public readonly HashSet<Part> rolledOnMat = [];

    public (Quaternion q, Bounds box) Lay(Part part) => part.lay ??= (Quaternion.Identity, part.box);

    public Bounds LayBox(Part part, Quaternion turn) => part.box.Transformed(Matrix4x4.CreateFromQuaternion(turn));

    void PrepareLay(float dt, bool busy) { }
}
