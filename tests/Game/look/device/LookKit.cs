/*
 * Builds a device of boxes under Inner and records each as a part in Data. Call Add before Apply,
 * which runs DeviceLook over both; Shown then reads the wear back from the meshes.
 */
using Testing;

namespace GameTests;

/// <summary>A device of plain boxes for the look's tests.</summary>
sealed class LookKit
{
    public Node Inner { get; } = new("inner");
    public DeviceData Data { get; } = new() { key = "kit", radius = 5 };

    /// <summary>
    /// Makes a new material at each read, so parts added without one don't share it.
    /// </summary>
    public static Material Enamel => Material.Lit(Colour.Hex(0x3366CC), roughness: 0.4f);

    public MeshRenderer Add(string id, Material? material = null, Action<PartData>? describe = null, Mesh? mesh = null)
    {
        var part = new PartData { id = id, name = id };
        describe?.Invoke(part);
        Data.parts.Add(part);
        return new Node(id, Inner).Add(new MeshRenderer(mesh ?? Primitives.Cube, material ?? Enamel));
    }

    public void Apply(int job = 0) => DeviceLook.Apply(Inner, Data, job);

    /// <summary>
    /// Lets the first vertex speak for the whole mesh.
    /// </summary>
    public static (float Worn, float Aged) Shown(MeshRenderer renderer) =>
        (renderer.Mesh!.Uvs<Vector4>(1)[0].W, renderer.Mesh.Uvs<Vector4>(2)[0].W);

    public static int Complaints => Rig.Lines.Count(line => line.Level > LogLevel.Info);
}
