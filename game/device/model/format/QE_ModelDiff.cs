/*
 * Compares a model with its decoded copy, in two kinds of result. Differences in build (counts,
 * names, settings, transforms, sharing) must be nil, and the first one found ends the comparison
 * with a message. Losses in geometry are gathered as running maxima while MeasureNodes walks the
 * node pairs and MeasureMesh the index lists. After a failure the maxima therefore cover only what
 * was visited before it, so read sameTopology first.
 */
namespace Velmora.Device;

/// <summary>What a model lost on its way through the coding: the first difference in its build, and the largest errors.</summary>
public record struct QE_ModelDiff()
{
    /// <summary>
    /// The initializers run for new QE_ModelDiff(), but default(QE_ModelDiff) skips them and leaves
    /// this false.
    /// </summary>
    public bool sameTopology = true;
    public string? topologyIssue;

    /// <summary>The original's longest side.</summary>
    public double extent;

    /// <summary>In the root's space.</summary>
    public double positionError;

    public double normalDegrees;
    /// <summary>
    /// The largest difference along a single axis, over both UV sets, not a distance.
    /// </summary>
    public double uvError;
    public bool sameColors = true;

    /// <summary>The number of meshes whose vertex count changed.</summary>
    public int vertexCountChanged;

    /// <summary>
    /// With an extent of 2 and an error of 0.002 this is 0.999. A model without extent gives 1
    /// instead of dividing by zero, and an error larger than the extent gives a negative value.
    /// </summary>
    public readonly double PositionAccuracy => extent > 0 ? 1 - positionError / extent : 1;

    public static QE_ModelDiff Measure(QE_ModelData original, QE_ModelData decoded)
    {
        var diff = new QE_ModelDiff { extent = QE_ModelBinary.Extent(original) };
        // MeasureNodes runs only when the tables agree, and needs that: it indexes the decoded
        // nodes by the original's count. It changes this local struct in place, so the maxima are
        // in the value returned.
        if ((TablesIssue(original, decoded) ?? diff.MeasureNodes(original, decoded)) is { } issue)
            diff.Fail(issue);
        return diff;
    }

    /// <summary>
    /// Leaves the errors measured so far untouched.
    /// </summary>
    public void Fail(string issue) => (sameTopology, topologyIssue) = (false, issue);

    /// <summary>
    /// Each count is compared before its list is walked, since the loops index the second model by
    /// the first one's positions. Null means no difference.
    /// </summary>
    static string? TablesIssue(QE_ModelData a, QE_ModelData b)
    {
        if (a.nodes.Count != b.nodes.Count)
            return $"node count {a.nodes.Count} != {b.nodes.Count}";
        if (a.materials.Count != b.materials.Count)
            return $"material count {a.materials.Count} != {b.materials.Count}";
        foreach ((int i, var material) in a.materials.Index())
        {
            if (MaterialIssue(material, b.materials[i]) is { } issue)
                return $"material {i} '{material.name}': {issue}";
        }
        if (a.textures.Count != b.textures.Count)
            return $"texture count {a.textures.Count} != {b.textures.Count}";
        foreach ((int i, var texture) in a.textures.Index())
        {
            if (TextureIssue(texture, b.textures[i]) is { } issue)
                return $"texture {i} '{texture.name}': {issue}";
        }
        return null;
    }

    /// <summary>
    /// Material numbers get no tolerance: any change in a float is an issue.
    /// </summary>
    static string? MaterialIssue(QE_ModelMaterial a, QE_ModelMaterial b)
    {
        if (!Same(a.name, b.name))
            return $"name '{a.name}' != '{b.name}'";
        if (a.shader != b.shader)
            return $"shader {a.shader} != {b.shader}";
        if (!Same(a.baseColor, b.baseColor))
            return "baseColor";
        if (!Same([a.metallic, a.roughness], [b.metallic, b.roughness]))
            return "metallic / roughness";
        if (!Same([a.clearcoat, a.clearcoatRoughness], [b.clearcoat, b.clearcoatRoughness]))
            return "clearcoat";
        if (!Same(a.emissive, b.emissive))
            return "emissive";
        // Equals treats NaN as equal to NaN, where != would report a difference between two
        // identical values.
        if (a.alphaMode != b.alphaMode || !a.alphaCutoff.Equals(b.alphaCutoff))
            return "alpha";
        if (a.cull != b.cull)
            return "cull";
        if (a.hasMetallicRoughness != b.hasMetallicRoughness)
            return "metallic-roughness map";
        if (a.textureTransform != b.textureTransform)
            return "texture transform";
        return SlotIssue("baseColorTexture", a.baseColorTexture, b.baseColorTexture)
            ?? SlotIssue("emissiveTexture", a.emissiveTexture, b.emissiveTexture);
    }

    static string? SlotIssue(string name, QE_ModelTextureSlot? a, QE_ModelTextureSlot? b)
    {
        // With at least one side null, the two are equal only when both are.
        if (a == null || b == null)
            return a == b ? null : name + " lost / added";
        bool same = a.texture == b.texture && a.texCoord == b.texCoord && Same(a.st, b.st) && Same(a.rotation, b.rotation);
        return same ? null : name + " differs";
    }

    static string? TextureIssue(QE_ModelTexture a, QE_ModelTexture b)
    {
        if (!Same(a.name, b.name))
            return "name";
        if ((a.format, a.width, a.height) != (b.format, b.width, b.height))
            return "format / size";
        if ((a.linear, a.mipmaps, a.wrapU, a.wrapV, a.filter, a.aniso) != (b.linear, b.mipmaps, b.wrapU, b.wrapV, b.filter, b.aniso))
            return "settings";
        // AsSpan turns a null array into an empty span, so missing bytes equal an empty array,
        // which is how the writer stores them.
        if (a.bytes.AsSpan().Length != b.bytes.AsSpan().Length)
            return "byte count";
        return a.bytes.AsSpan().SequenceEqual(b.bytes) ? null : "bytes";
    }

    string? MeasureNodes(QE_ModelData original, QE_ModelData decoded)
    {
        (var toRootA, var toRootB) = (QE_ModelAffine.NodeToRoot(original), QE_ModelAffine.NodeToRoot(decoded));
        (int[] ownersA, int[] ownersB) = (MeshOwners(original), MeshOwners(decoded));
        for (int i = 0; i < original.nodes.Count; i++)
        {
            (var a, var b) = (original.nodes[i], decoded.nodes[i]);
            if (NodeIssue(i, a, b) is { } nodeIssue)
                return nodeIssue;
            // NodeIssue has already reported a mesh on one side only, so here both are missing.
            if (a.mesh == null || b.mesh == null)
                continue;
            // Sharing must survive too. If nodes 1 and 4 share an array in the original, node 4
            // has owner 1; separate arrays after decoding would give it owner 4.
            string? meshIssue = ownersA[i] != ownersB[i] ? "mesh sharing differs" : MeasureMesh(a.mesh, toRootA[i], b.mesh, toRootB[i]);
            if (meshIssue != null)
                return $"'{a.name}': {meshIssue}";
        }
        return null;
    }

    /// <summary>For each node, the first that holds the same vertex array.</summary>
    static int[] MeshOwners(QE_ModelData model)
    {
        var first = new Dictionary<float[], int>();
        // Depends on the nodes being visited in order, as TryAdd keeps the first index for each
        // array. Arrays are matched by reference, as in the writer.
        return [.. model.nodes.Select((node, i) => node.mesh?.vertices is { } vertices && !first.TryAdd(vertices, i) ? first[vertices] : i)];
    }

    static string? NodeIssue(int index, QE_ModelNode a, QE_ModelNode b)
    {
        if (!Same(a.name, b.name) || a.parent != b.parent)
            return $"node {index} '{a.name}': name / parent differ";
        if (a.active != b.active)
            return $"node '{a.name}': active flag differs";
        // Transforms are compared exactly, so a position error measured later comes from the
        // vertices.
        if (!Same(a.position, b.position) || !Same(a.rotation, b.rotation) || !Same(a.scale, b.scale))
            return $"node '{a.name}': transform differs";
        return (a.mesh == null) != (b.mesh == null) ? $"node '{a.name}': mesh lost / added" : null;
    }

    string? MeasureMesh(QE_ModelPart a, QE_ModelAffine toRootA, QE_ModelPart b, QE_ModelAffine toRootB)
    {
        if (!Same(a.name, b.name))
            return $"mesh name '{a.name}' != '{b.name}'";
        if (a.tangents != b.tangents)
            return "tangent flag differs";
        if (a.submeshes.Count != b.submeshes.Count)
            return "submesh count differs";
        // Counted and not failed, because an encoder that merges equal vertices may change the
        // number with the shape intact.
        if (a.VertexCount != b.VertexCount)
            vertexCountChanged++;

        (double[] pointA, double[] pointB) = (new double[3], new double[3]);
        foreach ((int i, (var first, var second)) in a.submeshes.Zip(b.submeshes).Index())
        {
            if (first.materialIndex != second.materialIndex)
                return $"submesh {i} material differs";
            // Zip stops at the shorter list, so without this check surplus indices would go
            // unnoticed.
            if (first.indices.Length != second.indices.Length)
                return $"submesh {i} index count differs";
            // Vertices are paired by their place in the index lists, not by number, so renumbering
            // does no harm: if a corner uses vertex 7 before and 5 after, those two are compared.
            // Vertices that no index uses are not measured.
            foreach ((int vertexA, int vertexB) in first.indices.Zip(second.indices))
            {
                // Three floats per vertex, so vertex 7 starts at 21. Each side goes through its
                // own node's transform, which puts both points in root space.
                toRootA.TransformPoint(a.vertices!, 3 * vertexA, pointA);
                toRootB.TransformPoint(b.vertices!, 3 * vertexB, pointB);
                (double x, double y, double z) = (pointA[0] - pointB[0], pointA[1] - pointB[1], pointA[2] - pointB[2]);
                // The straight distance: offsets of 0.003, 0.004 and 0 give 0.005. Math.Max passes
                // NaN on, so one NaN coordinate stays visible in the result.
                positionError = Math.Max(positionError, Math.Sqrt(x * x + y * y + z * z));
                MeasureChannels(a, vertexA, b, vertexB);
            }
        }
        return null;
    }

    /// <summary>
    /// A channel that either side lacks is skipped, since the encoder's settings can drop channels
    /// on purpose.
    /// </summary>
    void MeasureChannels(QE_ModelPart a, int i, QE_ModelPart b, int j)
    {
        if (a.normals != null && b.normals != null)
            normalDegrees = Math.Max(normalDegrees, Degrees(new Vector3(a.normals.AsSpan(3 * i)), new Vector3(b.normals.AsSpan(3 * j))));
        uvError = Math.Max(uvError, Math.Max(UvError(a.uv0, i, b.uv0, j), UvError(a.uv1, i, b.uv1, j)));
        // Four values per vertex, compared exactly; once false, the flag stays false.
        if (a.colors != null && b.colors != null)
            sameColors &= a.colors.AsSpan(4 * i, 4).SequenceEqual(b.colors.AsSpan(4 * j, 4));
    }

    /// <summary>
    /// A vector shorter than about 1e-6 (its square is tested) has no usable direction, so the pair
    /// counts as no error.
    /// </summary>
    static double Degrees(Vector3 a, Vector3 b) => a.LengthSquared() < 1e-12 || b.LengthSquared() < 1e-12 ? 0 : Maths.Angle(a, b);

    /// <summary>
    /// The cast makes the subtraction run in double. (0.5, 0.25) against (0.501, 0.253) gives about
    /// 0.003, the larger of the two.
    /// </summary>
    static double UvError(float[]? a, int i, float[]? b, int j) =>
        a == null || b == null ? 0 : Math.Max(Math.Abs((double)a[2 * i] - b[2 * j]), Math.Abs((double)a[2 * i + 1] - b[2 * j + 1]));

    /// <summary>The coding writes a missing name as an empty one.</summary>
    static bool Same(string? a, string? b) => (a ?? "") == (b ?? "");

    /// <summary>NaN equals NaN here.</summary>
    static bool Same(ReadOnlySpan<float> a, ReadOnlySpan<float> b) => a.SequenceEqual(b);
}
