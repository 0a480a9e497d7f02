namespace Velmora.Look;

/// <summary>Owns what a look has made for the things under its node, and frees it with the node.</summary>
public sealed class LookOwner : Component
{
    public List<Mesh> meshes = [];
    public List<Material> materials = [];
    public List<Texture> textures = [];

    // A copy of a dressed thing borrows its look.
    protected override void OnCopied() => (meshes, materials, textures) = ([], [], []);

    protected override void OnDestroyed()
    {
        meshes.ForEach(DeviceLook.Forget);
        meshes.ForEach(LookUtil.Kill);
        materials.ForEach(LookUtil.Kill);
        textures.ForEach(LookUtil.Kill);
    }
}
