namespace Velmora.Device;

/// <summary>Everything that one build made besides its nodes, so that its owner can destroy it in one call.</summary>
public sealed class QE_ModelResources
{
    public readonly List<Mesh> meshes = [];
    public readonly List<Material> materials = [];
    public readonly List<Texture> textures = [];

    public static void DestroyAny(Asset? asset) => asset?.Destroy();

    public void Destroy()
    {
        meshes.ForEach(DestroyAny);
        materials.ForEach(DestroyAny);
        textures.ForEach(DestroyAny);
        meshes.Clear();
        materials.Clear();
        textures.Clear();
    }
}
