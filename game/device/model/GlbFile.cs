/*
 * Turns the bytes of a .glb file into a QE_ModelData, which QE_ModelBuild then makes into nodes.
 * SharpGLTF parses the container, LimitSize weighs the meshes before a vertex is unpacked, and
 * then textures, materials, parts and nodes are made in that order. They refer to each other by
 * position: a slot holds a texture's index, a submesh a material's, and a node takes its part by
 * the index of its mesh. So the lists must keep the file's own order. No state outlives a call.
 */
using System.Runtime.InteropServices;
using SharpGLTF.Validation;
using Gltf = SharpGLTF.Schema2;

namespace Velmora.Device;

/// <summary>
/// Reads .glb files. This is the one place where their conventions become the engine's: x is mirrored (and with it rotations and
/// winding), and v runs up instead of down. A file may come from anywhere: it can name no other file, and all that it makes this
/// program hold is limited.
/// </summary>
public static partial class GlbFile
{
    const byte Anisotropy = 4;
    /// <summary>
    /// 64 &lt;&lt; 20 is 67,108,864 bytes. A file of just that size still passes.
    /// </summary>
    public const int MostBytes = 64 << 20;

    /// <summary>
    /// The added root counts as a node too. DeepestNode stays under the 128 levels that
    /// QE_ModelBuild allows, even with one more level for that root.
    /// </summary>
    const int MostNodes = 20_000, DeepestNode = 100;

    // Many meshes may lie on the same few bytes, so their sum counts.
    const long MostVertices = 4_000_000, MostIndices = 12_000_000;

    // Beyond this, squares of distances leave the range of a float.
    const float Farthest = 1e6f;

    /// <summary>The file's scene as nodes, switched on. The root is its one top node, or a new one round several.</summary>
    public static Node Load(string path, Node? parent = null)
    {
        var root = QE_ModelBuild.Build(Read(path), parent, out _, texturesReadable: true);
        // Build hands its tree over switched off.
        root.Active = true;
        return root;
    }

    public static QE_ModelData Read(string path) => Read(File.ReadAllBytes(path), Path.GetFileNameWithoutExtension(path));

    /// <exception cref="FormatException">Anything is wrong with the file.</exception>
    public static QE_ModelData Read(byte[] bytes, string name)
    {
        // Checked before parsing, so that an oversized array costs no further memory.
        if (bytes.Length > MostBytes)
            throw new FormatException($"it has more than {MostBytes >> 20} MB");
        try
        {
            // Skip turns the library's own validation off, so the checks on sizes, indices and
            // numbers in this class must stand by themselves.
            return ModelOf(Gltf.ModelRoot.ParseGLB(bytes, new Gltf.ReadSettings { Validation = ValidationMode.Skip }), name);
        }
        catch (Exception fault) when (fault is not (FormatException or OutOfMemoryException))
        {
            // A null met on the way, such as a primitive without POSITION, ends up here too.
            // FormatExceptions from below keep their own message, and running out of memory isn't
            // blamed on the file.
            throw new FormatException("it is no sound .glb file: " + fault.Message, fault);
        }
    }

    static QE_ModelData ModelOf(Gltf.ModelRoot file, string name)
    {
        if (file.LogicalSkins.Count > 0)
            throw new FormatException("skinned meshes are not supported");
        // This must come before PartsOf, which copies every vertex into new arrays.
        LimitSize(file);
        var model = new QE_ModelData
        {
            name = name,
            textures = [.. file.LogicalTextures.Select(TextureOf)],

            materials = [.. file.LogicalMaterials.Select(MaterialOf)],
        };
        // The index one past the last material stands for "no material". With 3 materials it is 3,
        // and the plain one is added at that place only if a submesh uses it; otherwise the list
        // stays as it was.
        var parts = PartsOf(file, plainMaterial: model.materials.Count);
        if (parts.Any(part => part.submeshes.Exists(submesh => submesh.materialIndex == model.materials.Count)))
            model.materials.Add(new QE_ModelMaterial { name = "plain", metallic = 0 });

        Gltf.Node[] tops = [.. file.DefaultScene.VisualChildren];
        // A scene with no top node gets this root as well, so a model has at least one node, which
        // ValidateTree insists on. The root must be added first, since the tops name it as parent
        // 0.
        if (tops.Length != 1)
            model.nodes.Add(new QE_ModelNode { name = model.name });
        foreach (var top in tops)
            AddNode(model, top, tops.Length == 1 ? -1 : 0, parts, depth: 0);
        return model;
    }

    static void LimitSize(Gltf.ModelRoot file)
    {
        Gltf.MeshPrimitive[] primitives = [.. file.LogicalMeshes.SelectMany(mesh => mesh.Primitives)];
        // Added up as long, because int counts from many primitives could overflow.
        long vertices = primitives.Sum(primitive => (long)VertexCount(primitive));
        // A primitive without indices draws its vertices in order, so it counts as having one
        // index for each.
        long indices = primitives.Sum(primitive => (long)(primitive.IndexAccessor?.Count ?? VertexCount(primitive)));
        if (vertices > MostVertices || indices > MostIndices)
            throw new FormatException("its meshes are too large");

        // A stream without bytes would be all zeros, and as long as it likes.
        if (primitives.Any(primitive => primitive.VertexAccessors.Values.Any(stream => !IsFull(stream, VertexCount(primitive)))))
            throw new FormatException("its meshes lack data");

        // Equal counts matter because Channel lays primitives end to end: a normal stream one
        // short would shift the normals of all later primitives against their positions.
        static bool IsFull(Gltf.Accessor stream, int count) => stream.Count == count && stream.TryGetBufferView(out _);
    }

    // Nothing in the format keeps a node from lying under itself.
    static void AddNode(QE_ModelData model, Gltf.Node node, int parent, QE_ModelPart[] parts, int depth)
    {
        // Checked before the node is added, so a node that lies under itself ends here when the
        // depth reaches 101, instead of exhausting the stack.
        if (depth > DeepestNode || model.nodes.Count >= MostNodes)
            throw new FormatException("it has too many nodes");
        var pose = node.LocalTransform.GetDecomposed();
        // Taken before the children are added, so a parent has a smaller index than its children.
        // NodeToRoot and ValidateTree go through the list once and rely on that.
        int index = model.nodes.Count;
        // The scale needs no mirroring: flipping x before and after a scale along the axes cancels
        // out. Nodes that show the same mesh share one part.
        model.nodes.Add(new QE_ModelNode
        {
            name = node.Name,
            parent = parent,
            position = Floats([Maths.Mirror(pose.Translation)]),
            rotation = Floats([Maths.Mirror(pose.Rotation)]),
            scale = Floats([pose.Scale]),
            mesh = node.Mesh == null ? null : parts[node.Mesh.LogicalIndex],
        });
        foreach (var child in node.VisualChildren)
            AddNode(model, child, index, parts, depth + 1);
    }

    /// <summary>
    /// Gives one part for each logical mesh, in the file's order, so that AddNode can look it up by
    /// LogicalIndex.
    /// </summary>
    static QE_ModelPart[] PartsOf(Gltf.ModelRoot file, int plainMaterial)
    {
        // The key lists accessor indices, with the index accessor last: streams 0 and 1 with
        // indices 2 give "0,1,2", and without indices "0,1,". A semicolon parts the primitives.
        var known = new Dictionary<string, QE_ModelPart>();
        return [.. file.LogicalMeshes.Select(mesh =>
        {
            // Meshes that differ in their materials alone stay one.
            string geometry = string.Join(';', mesh.Primitives.Select(primitive => string.Join(',',
                primitive.VertexAccessors.Values.Append(primitive.IndexAccessor).Select(stream => stream?.LogicalIndex))));
            // The materials are listed one for each primitive, in order, with the same fallback as
            // in PartOf.
            return known.TryGetValue(geometry, out var part)
                ? part.WithMaterials([.. mesh.Primitives.Select(primitive => primitive.Material?.LogicalIndex ?? plainMaterial)])
                : known[geometry] = PartOf(mesh, plainMaterial);
        })];
    }

    static QE_ModelPart PartOf(Gltf.Mesh mesh, int plainMaterial)
    {
        // A channel that no primitive has stays null. For tangents only their presence is noted,
        // not their values.
        var part = new QE_ModelPart
        {
            name = mesh.Name,
            vertices = Channel(mesh, "POSITION", data => data.AsVector3Array().Select(Maths.Mirror), Vector3.Zero),
            normals = Channel(mesh, "NORMAL", data => data.AsVector3Array().Select(Maths.Mirror), Vector3.UnitY),
            uv0 = Channel(mesh, "TEXCOORD_0", Uvs, Vector2.Zero),
            uv1 = Channel(mesh, "TEXCOORD_1", Uvs, Vector2.Zero),
            colors = Channel(mesh, "COLOR_0", data => data.AsColorArray(), Vector4.One)?.Select(Colour.ToByte).ToArray(),
            tangents = mesh.Primitives.Any(primitive => primitive.GetVertexAccessor("TANGENT") != null),
        };
        int first = 0;
        foreach (var primitive in mesh.Primitives)
        {
            // Corners B and C change places because mirroring x turns a triangle's front to the
            // back. With first at 100, the triangle 0, 1, 2 becomes 100, 102, 101.
            part.submeshes.Add(new QE_ModelSubmesh
            {
                materialIndex = primitive.Material?.LogicalIndex ?? plainMaterial,
                indices = [.. primitive.GetTriangleIndices().SelectMany(each => new[] { first + each.A, first + each.C, first + each.B })],
            });
            // Shared vertices are stored once, so the indices of every primitive then count from
            // 0. This must agree with what Channel stores.
            if (!SharesVertices(mesh))
                first += VertexCount(primitive);
        }
        int last = part.VertexCount;
        // As uint, a negative index becomes huge, so one comparison catches both ends: -1 turns
        // into 4,294,967,295.
        if (part.submeshes.Exists(submesh => submesh.indices.Any(index => (uint)index >= last)))
            throw new FormatException("a triangle lacks corners");
        return part;

        static IEnumerable<Vector2> Uvs(Gltf.Accessor data) => data.AsVector2Array().Select(FromTheTop);
    }

    /// <summary>
    /// True when all primitives use the very same accessors in the same order, as when one mesh is
    /// split by material only. A single primitive counts as sharing.
    /// </summary>
    static bool SharesVertices(Gltf.Mesh mesh) =>
        mesh.Primitives.All(primitive => primitive.VertexAccessors.Values.SequenceEqual(mesh.Primitives[0].VertexAccessors.Values));

    /// <summary>One attribute of all primitives end to end, or what they have in common; null when none has it.</summary>
    static float[]? Channel<T>(Gltf.Mesh mesh, string attribute, Func<Gltf.Accessor, IEnumerable<T>> read, T filler) where T : struct
    {
        if (mesh.Primitives.All(primitive => primitive.GetVertexAccessor(attribute) == null))
            return null;
        // The filler keeps channels equally long. If primitives have 100 and 50 vertices and only
        // the second has colours, 100 white ones come first, and 150 colours make 600 floats.
        return Floats([.. mesh.Primitives.Take(SharesVertices(mesh) ? 1 : int.MaxValue).SelectMany(primitive =>
            primitive.GetVertexAccessor(attribute) is { } data ? read(data) : Enumerable.Repeat(filler, VertexCount(primitive)))]);
    }

    static int VertexCount(Gltf.MeshPrimitive primitive) => primitive.GetVertexAccessor("POSITION").Count;

    static float[] Floats<T>(ReadOnlySpan<T> values) where T : struct
    {
        float[] floats = MemoryMarshal.Cast<T, float>(values).ToArray();
        // The comparison is written so that NaN fails it, as does infinity. Exactly 1e6 passes.
        return floats.All(value => MathF.Abs(value) <= Farthest) ? floats : throw new FormatException("it has numbers without measure");
    }

    static QE_ModelMaterial MaterialOf(Gltf.Material source)
    {
        float Factor(string channel, string name, float otherwise) => source.FindChannel(channel)?.GetFactor(name) ?? otherwise;
        // Strength can lift the glow above 1: a colour of (1, 0.5, 0) with strength 4 gives (4, 2,
        // 0). Without an emissive channel it is black.
        var glow = (source.FindChannel("Emissive")?.Color ?? default).AsVector3() * Factor("Emissive", "EmissiveStrength", 1);
        float coat = Factor("ClearCoat", "ClearCoatFactor", 0);
        // Unlit wins over a clear coat, and a coat of 0 leaves the metallic shader.
        return new QE_ModelMaterial
        {
            name = source.Name,
            shader = source.Unlit ? QE_ModelShader.Unlit : coat > 0 ? QE_ModelShader.Clearcoat : QE_ModelShader.Metallic,
            baseColor = Floats([source.FindChannel("BaseColor")?.Color ?? Vector4.One]),
            metallic = Factor("MetallicRoughness", "MetallicFactor", 1),
            roughness = Factor("MetallicRoughness", "RoughnessFactor", 1),
            clearcoat = coat,
            clearcoatRoughness = Factor("ClearCoatRoughness", "RoughnessFactor", 0),
            emissive = Floats([glow]),
            alphaMode = source.Alpha switch
            {
                Gltf.AlphaMode.BLEND => QE_ModelAlpha.Blend,
                Gltf.AlphaMode.MASK => QE_ModelAlpha.Mask,
                _ => QE_ModelAlpha.Opaque,
            },
            alphaCutoff = source.AlphaCutoff,
            cull = (byte)(source.DoubleSided ? Cull.Off : Cull.Back),
            hasMetallicRoughness = source.FindChannel("MetallicRoughness")?.Texture != null,
            textureTransform = source.Channels.Any(channel => channel.TextureTransform != null),
            baseColorTexture = SlotOf(source.FindChannel("BaseColor")),
            emissiveTexture = SlotOf(source.FindChannel("Emissive")),
        };
    }

    static QE_ModelTextureSlot? SlotOf(Gltf.MaterialChannel? channel)
    {
        if (channel is not { Texture: { } texture } used)
            return null;
        // The slot made below carries only scale and offset, so a rotation would be lost silently.
        if (used.TextureTransform is { Rotation: not 0 })
            throw new FormatException("a picture is turned by its material: turn its UVs instead");
        (var scale, var offset) = (used.TextureTransform?.Scale ?? Vector2.One, used.TextureTransform?.Offset ?? Vector2.Zero);
        // With v flipped, 1 - ((1 - v) * scale + offset) is v * scale + (1 - offset - scale). For
        // scale 0.5 and offset 0.25 the new offset is 0.25: the file's v of 0 is 1 here and gives
        // 0.75, which is the file's 0.25 seen from below.
        return new QE_ModelTextureSlot
        {
            texture = texture.LogicalIndex,
            texCoord = (byte)used.TextureCoordinate,
            st = [scale.X, scale.Y, offset.X, 1 - offset.Y - scale.Y],
        };
    }

    /// <summary>See-through layers are seen from the edge all round, where a software driver takes minutes over the fine filter.</summary>
    static bool IsVeil(Gltf.Texture source) => source.LogicalParent.LogicalMaterials.Any(material =>
        material.Alpha == Gltf.AlphaMode.BLEND && material.FindChannel("BaseColor")?.Texture == source);

    static QE_ModelTexture TextureOf(Gltf.Texture source)
    {
        var image = source.PrimaryImage;
        // Only the magnifying filter decides. Without a sampler the texture is trilinear.
        bool blocky = source.Sampler?.MagFilter == Gltf.TextureInterpolationFilter.NEAREST;
        var texture = new QE_ModelTexture
        {
            name = image.Name ?? $"image_{image.LogicalIndex}",
            bytes = image.Content.Content.ToArray(),
            wrapU = WrapOf(source.Sampler?.WrapS),
            wrapV = WrapOf(source.Sampler?.WrapT),
            filter = (byte)(blocky ? TextureFilter.Point : TextureFilter.Trilinear),
            aniso = IsVeil(source) ? (byte)1 : Anisotropy,
        };
        // The format is found from the picture's bytes, not from the type that the file declares.
        texture.format = QE_ModelGlb.FormatOf(texture.bytes);
        // A picture whose size can't be read isn't refused here. QE_ModelBuild measures the bytes
        // again and shows a small white texture instead.
        QE_ModelGlb.SizeOf(texture.bytes, out texture.width, out texture.height);
        return texture;
    }

    /// <summary>
    /// A missing sampler means repeat, which is also glTF's default.
    /// </summary>
    static byte WrapOf(Gltf.TextureWrapMode? mode) => (byte)(mode switch
    {
        Gltf.TextureWrapMode.CLAMP_TO_EDGE => TextureWrap.Clamp,
        Gltf.TextureWrapMode.MIRRORED_REPEAT => TextureWrap.Mirror,
        _ => TextureWrap.Repeat,
    });
}
