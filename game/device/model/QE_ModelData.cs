namespace Velmora.Device;

/// <summary>A model in memory: a tree of nodes in engine space, with the materials and textures that its meshes name by index.</summary>
public sealed class QE_ModelData
{
    public string? name;

    /// <summary>Node 0 is the root, and a parent always comes before its children.</summary>
    public List<QE_ModelNode> nodes = [];

    public List<QE_ModelMaterial> materials = [];
    public List<QE_ModelTexture> textures = [];

    public IEnumerable<QE_ModelNode> MeshNodes => nodes.Where(node => node.mesh != null);

    public int MeshCount => MeshNodes.Count();

    /// <summary>A mesh that several nodes share counts once for each.</summary>
    public int VertexCount => MeshNodes.Sum(node => node.mesh!.VertexCount);

    public int TriangleCount => MeshNodes.Sum(node => node.mesh!.submeshes.Sum(submesh => submesh.indices.Length / 3));

    public long TextureBytes => textures.Sum(texture => (long)(texture.bytes?.Length ?? 0));
}

public sealed class QE_ModelNode
{
    public string? name;
    public int parent = -1;
    public float[] position = [0, 0, 0];
    public float[] rotation = [0, 0, 0, 1];
    public float[] scale = [1, 1, 1];
    public bool active = true;

    /// <summary>Nodes whose parts hold the same vertex array show one mesh.</summary>
    public QE_ModelPart? mesh;
}

/// <summary>One mesh, as flat arrays.</summary>
public sealed class QE_ModelPart
{
    public string? name;
    public float[]? vertices;
    public float[]? normals;
    public float[]? uv0;
    public float[]? uv1;

    /// <summary>Red, green, blue and alpha of each vertex.</summary>
    public byte[]? colors;

    /// <summary>Tangents are not stored: the build works them out again.</summary>
    public bool tangents;

    public List<QE_ModelSubmesh> submeshes = [];

    public int VertexCount => (vertices?.Length ?? 0) / 3;

    /// <summary>The same geometry, sharing every array, with one other material index for each submesh.</summary>
    public QE_ModelPart WithMaterials(IReadOnlyList<int> materials)
    {
        var copy = (QE_ModelPart)MemberwiseClone();
        copy.submeshes = [.. submeshes.Select((own, i) => new QE_ModelSubmesh { materialIndex = materials[i], indices = own.indices })];
        return copy;
    }

    /// <summary>This very part when it has these materials already.</summary>
    internal QE_ModelPart SharedWith(IReadOnlyList<int> materials) =>
        submeshes.Select(submesh => submesh.materialIndex).SequenceEqual(materials) ? this : WithMaterials(materials);
}

public sealed class QE_ModelSubmesh
{
    public int materialIndex;
    public int[] indices = [];
}
