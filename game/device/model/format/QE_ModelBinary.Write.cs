/*
 * Builds the uncompressed blob from a model. Write checks the node order, then fills a set of
 * streams: names, counts, flags and settings go to the structure stream, image bytes to the
 * texture stream, and geometry through WriteMesh. The structure stream has no field labels, so the
 * order of the writes is the format, and a flag byte must come before the optional fields it
 * announces. Assemble runs last, because it needs the final length of each stream. A model that
 * breaks a rule ends in an exception from Unwritable, and no blob is returned.
 */
namespace Velmora.Device;

// Writing the container: header, texture table, material table, nodes.
public static partial class QE_ModelBinary
{
    /// <summary>The uncompressed blob.</summary>
    public static byte[] Write(QE_ModelData model, QE_ModelQuantize? quantize = null)
    {
        ArgumentNullException.ThrowIfNull(model);
        quantize ??= new QE_ModelQuantize();
        ValidateNodes(model);

        // A request outside the range is bent, not refused: 3 becomes 6 and 20 becomes 16. The
        // clamped value is both stored and passed on to the meshes, so the two agree.
        int normalBits = Math.Clamp(quantize.normalBits, MinNormalBits, MaxNormalBits);
        float uvStep = UvStep(quantize.uvTolerance);
        var streams = NewStreams(4096);
        var structure = streams[StreamStructure];
        structure.Text(model.name);
        structure.Byte(normalBits);
        structure.Float(uvStep);
        WriteTextures(streams, model);
        WriteMaterials(structure, model);
        WriteNodes(streams, model, quantize, normalBits, uvStep);
        return Assemble(streams);
    }

    /// <summary>
    /// Runs before anything is written, because WriteNodeHead relies on a parent of at least -1.
    /// </summary>
    static void ValidateNodes(QE_ModelData model)
    {
        if (model.nodes.Count == 0)
            throw Unwritable("the model has no node.");
        for (int i = 0; i < model.nodes.Count; i++)
        {
            int parent = model.nodes[i].parent;
            if (!IsParentInOrder(i, parent))
                throw Unwritable($"node {i} has parent {parent} out of order (a parent comes before its children).");
        }
    }

    /// <summary>
    /// Allows exactly one root, at index 0. Node 3 may have parent 0, 1 or 2; a parent of -1, 3 or
    /// 5 fails.
    /// </summary>
    static bool IsParentInOrder(int node, int parent) => node == 0 ? parent == -1 : parent >= 0 && parent < node;

    static byte[] Assemble(Writer[] streams)
    {
        var blob = new Writer(65536);
        blob.Bytes([Magic0, Magic1, Magic2, Version]);
        blob.Var(StreamCount);
        // The lengths all precede the contents, so a stream's start is the sum of the lengths
        // before it: with lengths 10, 0 and 7, the third starts 10 bytes after the first.
        foreach (var stream in streams)
            blob.Var(stream.Length);
        foreach (var stream in streams)
            blob.Append(stream);
        return blob.ToArray();
    }

    static void WriteTextures(Writer[] streams, QE_ModelData model)
    {
        var structure = streams[StreamStructure];
        structure.Var(model.textures.Count);
        foreach (var texture in model.textures)
        {
            // A texture without bytes keeps its place in the table, with an image length of 0, so
            // the slots' indices stay right.
            byte[] image = texture.bytes ?? [];
            if (image.Length > MaxTextureBytes)
                throw Unwritable($"texture '{texture.name}' over {MaxTextureBytes} bytes.");
            structure.Text(texture.name);
            structure.Byte((int)texture.format);
            structure.Byte(FlagIf(texture.linear, TextureLinear) | FlagIf(texture.mipmaps, TextureMipmaps));
            structure.Bytes([texture.wrapU, texture.wrapV, texture.filter, texture.aniso]);
            // An outsized side is clamped without an error: 40000 is stored as 32768, and the
            // image bytes are left as they are.
            structure.Var(Math.Clamp(texture.width, 0, MaxTextureSide));
            structure.Var(Math.Clamp(texture.height, 0, MaxTextureSide));
            structure.Var(image.Length);
            // Images lie end to end in table order; the lengths in the structure stream are what
            // separates them.
            streams[StreamTextures].Bytes(image);
        }
    }

    static void WriteMaterials(Writer structure, QE_ModelData model)
    {
        structure.Var(model.materials.Count);
        foreach (var material in model.materials)
        {
            structure.Text(material.name);
            structure.Byte((int)material.shader);
            // WriteSlot leaves no trace of a null slot, so these bits alone tell which slots
            // follow. A metallic-roughness map with an emissive texture gives 1 + 4 = 5.
            structure.Byte(FlagIf(material.hasMetallicRoughness, MaterialHasMetallicRoughness)
                | FlagIf(material.baseColorTexture != null, MaterialHasBaseColorTexture)
                | FlagIf(material.emissiveTexture != null, MaterialHasEmissiveTexture)
                | FlagIf(material.textureTransform, MaterialTextureTransform));
            structure.Byte((int)material.alphaMode);
            structure.Float(material.alphaCutoff);
            structure.Byte(material.cull);
            structure.Floats(material.baseColor, 4);
            structure.Floats([material.metallic, material.roughness, material.clearcoat, material.clearcoatRoughness], 4);
            structure.Floats(material.emissive, 3);
            WriteSlot(structure, material.baseColorTexture, model.textures.Count);
            WriteSlot(structure, material.emissiveTexture, model.textures.Count);
        }
    }

    static void WriteSlot(Writer structure, QE_ModelTextureSlot? slot, int textureCount)
    {
        if (slot == null)
            return;
        // The cast turns -1 into 4294967295, so one comparison refuses both negative indices and
        // those past the end.
        if ((uint)slot.texture >= textureCount)
            throw Unwritable($"texture slot points at texture {slot.texture}, outside the table.");
        structure.Var(slot.texture);
        structure.Byte(slot.texCoord);
        structure.Floats(slot.st, 4);
        structure.Floats(slot.rotation, 2);
    }

    static void WriteNodes(Writer[] streams, QE_ModelData model, QE_ModelQuantize quantize, int normalBits, float uvStep)
    {
        var structure = streams[StreamStructure];
        double rootStep = RootStep(model, quantize.positionTolerance);
        var toRoot = QE_ModelAffine.NodeToRoot(model);
        var library = new MeshLibrary();
        // Arrays are keyed by reference: two arrays with equal contents count as different
        // geometry here.
        var writtenBy = new Dictionary<float[], int>();

        structure.Var(model.nodes.Count);
        for (int i = 0; i < model.nodes.Count; i++)
        {
            var node = model.nodes[i];
            // The first node to hold a vertex array registers it and owns it; for a later one
            // TryAdd fails and the lookup gives the owner. If nodes 1 and 4 hold one array, node 4
            // gets owner 1. A node with no mesh or no vertices owns itself.
            int owner = node.mesh?.vertices is { } vertices && !writtenBy.TryAdd(vertices, i) ? writtenBy[vertices] : i;
            int flags = FlagsOf(node, shared: owner != i);
            WriteNodeHead(structure, node, flags);
            if (node.mesh == null)
                continue;
            if (owner != i)
            {
                WriteShare(structure, model, i, owner);
                continue;
            }
            if (Has(flags, NodeMeshNamed))
                structure.Text(node.mesh.name);
            WriteMesh(streams, library, node.mesh, model, quantize, MeshStep(rootStep, toRoot[i]), normalBits, uvStep);
        }
    }

    /// <summary>
    /// A default transform sets no bit and so costs no floats. The eight bits fill one byte: an
    /// active node with a position and its own mesh of the same name gives 1 + 8 = 9.
    /// </summary>
    static int FlagsOf(QE_ModelNode node, bool shared) =>
        FlagIf(node.position is not [0, 0, 0], NodeHasPosition)
        | FlagIf(node.rotation is not [0, 0, 0, 1], NodeHasRotation)
        | FlagIf(node.scale is not [1, 1, 1], NodeHasScale)
        | FlagIf(node.mesh != null, NodeHasMesh)
        | FlagIf(!node.active, NodeInactive)
        | FlagIf(node.mesh is { tangents: true }, NodeMeshTangents)
        | FlagIf(node.mesh != null && !shared && node.mesh.name != node.name, NodeMeshNamed)
        | FlagIf(shared, NodeMeshShared);

    static void WriteNodeHead(Writer structure, QE_ModelNode node, int flags)
    {
        structure.Text(node.name);
        // Shifted by one so that the root's -1 becomes 0 and the number is never negative; parent
        // 4 is stored as 5.
        structure.Var(node.parent + 1);
        structure.Byte(flags);
        if (Has(flags, NodeHasPosition))
            structure.Floats(node.position, 3);
        if (Has(flags, NodeHasRotation))
            structure.Floats(node.rotation, 4);
        if (Has(flags, NodeHasScale))
            structure.Floats(node.scale, 3);
    }

    /// <summary>
    /// Stores only the distance back to the owner and this node's own materials, so a copy can be
    /// painted differently. The submesh count is not written, which is why it must equal the
    /// owner's.
    /// </summary>
    static void WriteShare(Writer structure, QE_ModelData model, int sharer, int owner)
    {
        var submeshes = model.nodes[sharer].mesh!.submeshes;
        if (submeshes.Count != model.nodes[owner].mesh!.submeshes.Count)
            throw Unwritable($"node {sharer} shares geometry with other submeshes.");
        // At least 1, since an owner comes earlier: node 4 sharing with node 1 stores 3.
        structure.Var(sharer - owner);
        foreach (var submesh in submeshes)
        {
            ValidateMaterialIndex(submesh, model);
            structure.Var(submesh.materialIndex);
        }
    }

    static void ValidateMaterialIndex(QE_ModelSubmesh submesh, QE_ModelData model)
    {
        // The same unsigned test as for texture slots; with an empty material table it refuses
        // every index.
        if ((uint)submesh.materialIndex >= model.materials.Count)
            throw Unwritable($"submesh points at material {submesh.materialIndex}, outside the table.");
    }
}
