/*
 * Turns model data into live nodes and meshes, either node for node in BuildHierarchy or flattened
 * into one mesh in BuildCombined. Both first resolve the materials into an array that runs
 * parallel to model.materials, so that submeshes can index it, and both make meshes through
 * BuildPartMesh. The combined way also works out each node's matrix to the root, joins the vertex
 * channels and groups triangles by material. Both need at least one node, and parents listed
 * before their children. No state is kept between calls.
 */
using System.Runtime.InteropServices;

namespace Velmora.Device;

/// <summary>Between model data and a tree of nodes with meshes, in both directions.</summary>
public static partial class QE_ModelMeshBuilder
{
    public const string MetallicShaderName = Shader.LitName;
    public const string ClearcoatShaderName = Shader.ClearCoatName;
    public const string SpecularShaderName = "Shader Graphs/glTF-pbrSpecularGlossiness";
    public const string UnlitShaderName = Shader.UnlitName;

    /// <summary>A node for each node of the model, and one mesh for each vertex array, however many nodes show it.</summary>
    public static Node BuildHierarchy(
        QE_ModelData model, Node? parent, Func<QE_ModelMaterial, Material?>? resolveMaterial, List<Mesh>? createdMeshes)
    {
        // Done before a node exists, so a resolver that throws leaves no nodes to remove.
        var materials = ResolveMaterials(model, resolveMaterial);
        // Arrays are compared by reference as keys, so parts with equal numbers in separate arrays
        // still get separate meshes.
        var meshOf = new Dictionary<object, Mesh>();
        var nodes = new List<Node>(model.nodes.Count);
        try
        {
            foreach (var source in model.nodes)
            {
                // The parent index looks into the nodes made so far, so a child listed before its
                // parent would throw. The root goes under the caller's parent.
                var node = new Node(source.name ?? "", source.parent < 0 ? parent : nodes[source.parent]) { Active = source.active };
                nodes.Add(node);
                ApplyTransform(source, node);
                if (source.mesh is { } part)
                    Show(node, MeshOf(part, source), part.submeshes.Select(each => materials[each.materialIndex]));
            }
            return nodes[0];
        }
        catch
        {
            // Takes down the unfinished tree from its root. Meshes finished by then are not
            // destroyed here; they stay in createdMeshes for the caller.
            nodes.FirstOrDefault()?.DestroyNow();
            throw;
        }

        Mesh MeshOf(QE_ModelPart part, QE_ModelNode owner)
        {
            // A part without vertices stands as its own key, because null can't be one.
            object geometry = (object?)part.vertices ?? part;
            if (meshOf.TryGetValue(geometry, out var mesh))
                return mesh;
            mesh = meshOf[geometry] = BuildPartMesh(part, part.name ?? owner.name);
            createdMeshes?.Add(mesh);
            return mesh;
        }
    }

    public static Mesh BuildPartMesh(QE_ModelPart part, string? name)
    {
        var mesh = new Mesh(name ?? "");
        mesh.SetPositions(Groups<Vector3>(part.vertices));
        if (part.uv0 != null)
            mesh.SetUvs(0, Groups<Vector2>(part.uv0));
        if (part.uv1 != null)
            mesh.SetUvs(1, Groups<Vector2>(part.uv1));
        if (part.colors != null)
            mesh.SetColours(ColoursOf(part.colors));
        // Submeshes go in before normals are computed, since that needs the triangles. Tangents
        // come last, as they build on normals and UV0; without UV0 the flag has no effect.
        foreach (var submesh in part.submeshes)
            mesh.AddSubmesh(submesh.indices);
        if (part.normals != null)
            mesh.SetNormals(Groups<Vector3>(part.normals));
        else
            mesh.ComputeNormals();
        if (part.tangents && part.uv0 != null)
            mesh.ComputeTangents();
        return mesh;
    }

    /// <summary>The whole model as one node with one mesh.</summary>
    public static Node BuildCombined(QE_ModelData model, Node? parent, Func<QE_ModelMaterial, Material?>? resolveMaterial, out Mesh mesh)
    {
        var materials = ResolveMaterials(model, resolveMaterial);
        mesh = BuildCombinedMesh(model, out int[] materialOfSubmesh);
        var node = new Node(model.nodes[0].name ?? "", parent);
        // The root's transform goes on the node and is left out of the vertices, where it would
        // otherwise apply twice.
        ApplyTransform(model.nodes[0], node);
        Show(node, mesh, materialOfSubmesh.Select(index => materials[index]));
        return node;
    }

    /// <summary>All meshes in the root's space, with a submesh for each material that is used.</summary>
    public static Mesh BuildCombinedMesh(QE_ModelData model, out int[] materialOfSubmesh)
    {
        // These are in node order, the order in which the loop below advances firstVertex. The
        // joined channels line up with the positions because of that.
        QE_ModelPart[] parts = [.. model.MeshNodes.Select(node => node.mesh!)];
        // If one part lacks normals, they are left out for the whole and BuildPartMesh computes
        // them all. Missing UVs are filled with 0 and missing colours with 255, opaque white. The
        // tangents flag stays false, so the combined mesh gets none.
        var whole = new QE_ModelPart
        {
            vertices = new float[3 * model.VertexCount],
            normals = parts.All(part => part.normals != null) ? new float[3 * model.VertexCount] : null,
            uv0 = Joined(parts, part => part.uv0, 2, 0),
            uv1 = Joined(parts, part => part.uv1, 2, 0),
            colors = Joined(parts, part => part.colors, 4, byte.MaxValue),
        };

        // Sorted, so that keys and values come out in the same fixed order: if materials 4 and 1
        // are used, submesh 0 belongs to 1 and submesh 1 to 4.
        var triangles = new SortedDictionary<int, List<int>>();
        var toRoot = new Matrix4x4[model.nodes.Count];
        int firstVertex = 0;
        foreach ((int i, var node) in model.nodes.Index())
        {
            var local = Maths.Trs(new Vector3(node.position), RotationOf(node), new Vector3(node.scale));
            // Vectors are multiplied from the left, so the node's own transform comes first and
            // its parent's after. The parent's matrix is ready because parents precede children.
            toRoot[i] = node.parent < 0 ? Matrix4x4.Identity : local * toRoot[node.parent];
            if (node.mesh == null)
                continue;
            PlaceVertices(node.mesh, toRoot[i], whole, firstVertex);
            // A negative determinant, as from a scale of (-1, 1, 1), means that the node mirrors
            // its mesh.
            AddTriangles(node.mesh, firstVertex, mirrored: toRoot[i].GetDeterminant() < 0, triangles);
            firstVertex += node.mesh.VertexCount;
        }

        materialOfSubmesh = [.. triangles.Keys];
        whole.submeshes = [.. triangles.Values.Select(corners => new QE_ModelSubmesh { indices = [.. corners] })];
        return BuildPartMesh(whole, model.name);
    }

    /// <summary>
    /// Keeps a place for each material, null where there is no resolver or it returns null, so
    /// material indices stay valid.
    /// </summary>
    public static Material?[] ResolveMaterials(QE_ModelData model, Func<QE_ModelMaterial, Material?>? resolveMaterial) =>
        [.. model.materials.Select(material => resolveMaterial?.Invoke(material))];

    /// <summary>Whether the property takes linear light instead of an sRGB colour.</summary>
    public static bool IsHdr(Material material, string property) => material.Shader.IsHdr(property);

    public static void ApplyTransform(QE_ModelNode node, Node target)
    {
        target.LocalPosition = new Vector3(node.position);
        target.LocalRotation = RotationOf(node);
        target.LocalScale = new Vector3(node.scale);
    }

    static Quaternion RotationOf(QE_ModelNode node) => new Vector4(node.rotation).AsQuaternion();

    static void Show(Node node, Mesh mesh, IEnumerable<Material?> materials) =>
        node.Add(new MeshRenderer { Mesh = mesh, Materials = [.. materials] });

    /// <summary>
    /// A view of the same memory, not a copy: PlaceVertices fills the whole's arrays by writing
    /// through it. Null gives an empty span.
    /// </summary>
    static Span<T> Groups<T>(float[]? numbers) where T : struct => MemoryMarshal.Cast<float, T>(numbers.AsSpan());

    static Colour[] ColoursOf(byte[] bytes)
    {
        var colours = new Colour[bytes.Length / 4];
        for (int i = 0; i < colours.Length; i++)
            colours[i] = Colour.FromBytes(bytes[4 * i], bytes[4 * i + 1], bytes[4 * i + 2], bytes[4 * i + 3]);
        return colours;
    }

    /// <summary>One channel of all parts end to end; null when none has it.</summary>
    static T[]? Joined<T>(QE_ModelPart[] parts, Func<QE_ModelPart, T[]?> channel, int width, T filler) =>
        parts.All(part => channel(part) == null)
            ? null
            : [.. parts.SelectMany(part => channel(part) ?? Enumerable.Repeat(filler, width * part.VertexCount))];

    static void PlaceVertices(QE_ModelPart part, Matrix4x4 toRoot, QE_ModelPart whole, int firstVertex)
    {
        // Normals need the inverse transpose to stay at right angles to the surface under uneven
        // scale: a scale of (2, 1, 1) turns (1, 1, 0) into (0.5, 1, 0) before normalising. A
        // matrix flattened by a zero scale has no inverse, and the zero matrix takes its place.
        var forNormals = Matrix4x4.Invert(toRoot, out var inverse) ? Matrix4x4.Transpose(inverse) : default;
        for (int i = 0; i < part.VertexCount; i++)
        {
            Groups<Vector3>(whole.vertices)[firstVertex + i] = Vector3.Transform(Groups<Vector3>(part.vertices)[i], toRoot);
            if (whole.normals == null)
                continue;
            var normal = Vector3.TransformNormal(Groups<Vector3>(part.normals)[i], forNormals);
            Groups<Vector3>(whole.normals)[firstVertex + i] = normal.Normalised;
        }
    }

    static void AddTriangles(QE_ModelPart part, int firstVertex, bool mirrored, SortedDictionary<int, List<int>> byMaterial)
    {
        foreach (var submesh in part.submeshes)
        {
            // The lists carry over from part to part, so submeshes of different nodes with one
            // material end up together.
            if (!byMaterial.TryGetValue(submesh.materialIndex, out var corners))
                byMaterial[submesh.materialIndex] = corners = [];
            // Leftover indices that make no full triangle are skipped: seven give two triangles.
            for (int at = 0; at + 2 < submesh.indices.Length; at += 3)
            {
                corners.Add(firstVertex + submesh.indices[at]);
                // Mirroring reverses the winding, so the last two corners swap: (0, 1, 2) becomes
                // (0, 2, 1), and the front stays the front when back faces are culled.
                corners.Add(firstVertex + submesh.indices[at + (mirrored ? 2 : 1)]);
                corners.Add(firstVertex + submesh.indices[at + (mirrored ? 1 : 2)]);
            }
        }
    }
}
