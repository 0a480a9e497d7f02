namespace Velmora.Device;

/// <summary>A finished kit piece: a mesh, and the look of each of its submeshes in their order.</summary>
public sealed class KitShape
{
    public required Mesh mesh;
    public required List<KitMat> mats;

    /// <summary>What the maker could not do as asked, for the caller to report.</summary>
    public string? warning;

    /// <summary>False once the mesh or one of the textures is destroyed: the shape must then be made again.</summary>
    public bool Alive => mesh.Exists() && mats.All(mat => !mat.hasTex || mat.tex.Exists());
}
