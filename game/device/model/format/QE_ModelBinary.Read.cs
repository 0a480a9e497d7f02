/*
 * Unpacks a blob into a model. OpenStreams checks magic and version and cuts the rest into one
 * reader per stream; Read then takes header values, textures, materials and nodes, in that order,
 * mostly from the structure stream. The readers are shared and only move forward, so reads must
 * follow the order of the data. Later sections also lean on earlier ones: texture slots are
 * checked against the texture table, submeshes against the material table, and a shared mesh is
 * looked up among the nodes already read. Broken rules end in the exception that Bad makes.
 */
namespace Velmora.Device;

// Reading the container: header, texture table, material table, nodes.
public static partial class QE_ModelBinary
{
    /// <summary>The model in an uncompressed blob.</summary>
    /// <exception cref="FormatException">Anything is wrong with the blob.</exception>
    public static QE_ModelData Read(byte[] blob)
    {
        var streams = OpenStreams(blob);
        var structure = streams[StreamStructure];
        var model = new QE_ModelData { name = structure.Text(MaxNameLength) };
        int normalBits = structure.Byte();
        // Checked before any mesh is read, because the normal code shifts by this number.
        if (normalBits is < MinNormalBits or > MaxNormalBits)
            throw Bad($"wrong normalBits {normalBits}.");
        float uvStep = structure.Float();
        ReadTextures(streams, model);
        ReadMaterials(structure, model);
        ReadNodes(streams, model, normalBits, uvStep);
        // A reader with bytes left means that the data and the steps above disagree, even if each
        // single read succeeded.
        return streams.All(stream => stream.AtEnd) ? model : throw Bad("a stream has bytes left.");
    }

    /// <summary>
    /// Gives each stream its own window on the same blob. The windows lie back to back: lengths 5
    /// and 7 starting at byte 10 give 10 to 15 and 15 to 22, ends excluded.
    /// </summary>
    static Reader[] OpenStreams(byte[] blob)
    {
        if (!IsBinary(blob))
            throw Bad("wrong magic.");
        // Byte 3 holds the version, and the stream count and lengths begin at byte 4.
        if (blob[3] != Version)
            throw Bad($"cannot read version {blob[3]} (this reader is version {Version}): encode the model again.");

        var header = new Reader(blob, 4, blob.Length);
        if (header.Var() != StreamCount)
            throw Bad("wrong stream count.");
        // The spread runs the query at once, so all lengths have been consumed when
        // header.Position is taken below as the start of the first stream.
        int[] lengths = [.. Enumerable.Range(0, StreamCount).Select(_ => header.Var())];

        var streams = new Reader[StreamCount];
        int at = header.Position;
        for (int i = 0; i < StreamCount; i++)
        {
            // Compared with what is left instead of adding to at, so a huge length cannot overflow
            // the sum.
            if (lengths[i] > blob.Length - at)
                throw Bad("stream past the end of the blob.");
            streams[i] = new Reader(blob, at, at + lengths[i]);
            at += lengths[i];
        }
        // The last stream has to end exactly where the blob does.
        return at == blob.Length ? streams : throw Bad("extra bytes at the end of the blob.");
    }

    static void ReadTextures(Reader[] streams, QE_ModelData model)
    {
        var structure = streams[StreamStructure];
        for (int left = structure.Count(MaxListCount); left > 0; left--)
        {
            string name = structure.Text(MaxNameLength);
            var format = (QE_ModelImageFormat)structure.Byte();
            int flags = structure.Byte();
            // Initialisers run from top to bottom, so the order of these members is the order of
            // the bytes; moving one shifts all that follow. The length of the image comes from the
            // structure stream, its bytes from the texture stream.
            model.textures.Add(new QE_ModelTexture
            {
                name = name,
                format = format,
                linear = Has(flags, TextureLinear),
                mipmaps = Has(flags, TextureMipmaps),
                wrapU = structure.Byte(),
                wrapV = structure.Byte(),
                filter = structure.Byte(),
                aniso = structure.Byte(),
                width = structure.Count(MaxTextureSide),
                height = structure.Count(MaxTextureSide),
                bytes = streams[StreamTextures].Bytes(structure.Count(MaxTextureBytes)),
            });
        }
    }

    /// <summary>
    /// Needs the finished texture table, since ReadSlot checks its indices against
    /// model.textures.Count.
    /// </summary>
    static void ReadMaterials(Reader structure, QE_ModelData model)
    {
        for (int left = structure.Count(MaxListCount); left > 0; left--)
        {
            string name = structure.Text(MaxNameLength);
            int shader = structure.Byte();
            if (shader > (int)QE_ModelShader.Clearcoat)
                throw Bad($"unknown shader {shader}.");
            int flags = structure.Byte();
            int alphaMode = structure.Byte();
            if (alphaMode > (int)QE_ModelAlpha.Blend)
                throw Bad($"unknown alpha mode {alphaMode}.");
            // Here too the member order is the byte order. Members taken from flags consume
            // nothing, and a slot has bytes only when its flag is set, the base colour slot before
            // the emissive one.
            model.materials.Add(new QE_ModelMaterial
            {
                name = name,
                shader = (QE_ModelShader)shader,
                hasMetallicRoughness = Has(flags, MaterialHasMetallicRoughness),
                textureTransform = Has(flags, MaterialTextureTransform),
                alphaMode = (QE_ModelAlpha)alphaMode,
                alphaCutoff = structure.Float(),
                cull = structure.Byte(),
                baseColor = structure.Floats(4),
                metallic = structure.Float(),
                roughness = structure.Float(),
                clearcoat = structure.Float(),
                clearcoatRoughness = structure.Float(),
                emissive = structure.Floats(3),
                baseColorTexture = Has(flags, MaterialHasBaseColorTexture) ? ReadSlot(structure, model.textures.Count) : null,
                emissiveTexture = Has(flags, MaterialHasEmissiveTexture) ? ReadSlot(structure, model.textures.Count) : null,
            });
        }
    }

    /// <summary>
    /// The index is tested before the rest of the slot is read, so an empty texture table refuses
    /// even index 0.
    /// </summary>
    static QE_ModelTextureSlot ReadSlot(Reader structure, int textureCount)
    {
        int texture = structure.Var();
        if (texture >= textureCount)
            throw Bad("texture outside the table.");
        return new() { texture = texture, texCoord = structure.Byte(), st = structure.Floats(4), rotation = structure.Floats(2) };
    }

    static void ReadNodes(Reader[] streams, QE_ModelData model, int normalBits, float uvStep)
    {
        var structure = streams[StreamStructure];
        // One library serves all nodes, so a mesh can be stored as a copy of one from an earlier
        // node. Shared meshes are not added to it.
        var library = new MeshLibrary();
        int count = structure.Count(MaxListCount);
        for (int i = 0; i < count; i++)
        {
            var node = ReadNodeHead(structure, i, out int flags);
            // Tested first because a shared mesh carries NodeHasMesh as well, which ReadShare
            // insists on.
            if (Has(flags, NodeMeshShared))
            {
                node.mesh = ReadShare(structure, model, i, flags);
            }
            else if (Has(flags, NodeHasMesh))
            {
                // Without its own name a mesh takes that of the node. The text stands before the
                // mesh data in the structure stream, so it is read first.
                string? meshName = Has(flags, NodeMeshNamed) ? structure.Text(MaxNameLength) : node.name;
                node.mesh = ReadMesh(streams, library, normalBits, uvStep, model.materials.Count);
                node.mesh.name = meshName;
                // Tangents are only a flag here and have no data in the streams.
                node.mesh.tangents = Has(flags, NodeMeshTangents);
            }
            // Added after its mesh is read, so while node i is being read the list holds exactly
            // the i nodes before it.
            model.nodes.Add(node);
        }
    }

    static QE_ModelNode ReadNodeHead(Reader structure, int index, out int flags)
    {
        // The parent is stored one higher so that -1 fits: 0 gives -1 and 5 gives node 4.
        var node = new QE_ModelNode { name = structure.Text(MaxNameLength), parent = structure.Var() - 1 };
        if (!IsParentInOrder(index, node.parent))
            throw Bad($"node {index} has a wrong parent.");
        flags = structure.Byte();
        node.active = !Has(flags, NodeInactive);
        // A transform part whose flag is clear takes no bytes and keeps the default of
        // QE_ModelNode.
        if (Has(flags, NodeHasPosition))
            node.position = structure.Floats(3);
        if (Has(flags, NodeHasRotation))
            node.rotation = structure.Floats(4);
        if (Has(flags, NodeHasScale))
            node.scale = structure.Floats(3);
        return node;
    }

    /// <summary>
    /// Finds the source by counting back from this node: at node 7, a back of 3 means node 4. The
    /// range 1 to index is tested before the lookup, which keeps it among earlier nodes, and a
    /// source without a mesh is refused.
    /// </summary>
    static QE_ModelPart ReadShare(Reader structure, QE_ModelData model, int index, int flags)
    {
        int back = structure.Var();
        if (!Has(flags, NodeHasMesh) || back < 1 || back > index || model.nodes[index - back].mesh is not { } source)
            throw Bad($"node {index} shares a mesh that is not there.");
        // Only the material indices are stored for the sharing node, one for each submesh of the
        // source.
        return source.SharedWith(ReadMaterialIndices(structure, source.submeshes.Count, model.materials.Count));
    }

    /// <summary>
    /// The count is not in the stream; it comes from the source mesh.
    /// </summary>
    static int[] ReadMaterialIndices(Reader structure, int count, int materialCount)
    {
        int[] materials = new int[count];
        for (int i = 0; i < count; i++)
            materials[i] = ReadMaterialIndex(structure, materialCount);
        return materials;
    }

    static int ReadMaterialIndex(Reader structure, int materialCount)
    {
        int index = structure.Var();
        return index < materialCount ? index : throw Bad("material outside the table.");
    }
}
