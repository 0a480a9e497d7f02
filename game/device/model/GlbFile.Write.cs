/*
 * Writes an engine model as the bytes of a .glb file. Write makes the textures first, then the
 * materials that refer to them by index, then the nodes, building each mesh when a node first
 * needs it. Geometry holds the vertex and index data, which meshes with the same vertex array
 * share. Positions, normals and rotations are mirrored, triangle corners are reordered and v is
 * flipped; these changes belong together, and altering one alone would break the model.
 */
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;
using Gltf = SharpGLTF.Schema2;

namespace Velmora.Device;

// The way back: from the engine's conventions to those of .glb files.
public static partial class GlbFile
{
    /// <exception cref="Exception">The model breaks a rule of the format.</exception>
    public static byte[] Write(QE_ModelData model)
    {
        var file = Gltf.ModelRoot.CreateModel();
        Gltf.Texture[] textures = [.. model.textures.Select(texture => Texture(file, texture))];
        Gltf.Material[] materials = [.. model.materials.Select(material => Material(file, material, textures))];
        // Nodes with the same part share one mesh, and parts with the same vertex array share one
        // Geometry. Arrays are compared by reference, so equal numbers in two arrays are written
        // twice.
        var meshes = new Dictionary<QE_ModelPart, Gltf.Mesh?>();
        var geometries = new Dictionary<float[], Geometry>();
        var nodes = new List<Gltf.Node>();
        var scene = file.UseScene(model.name ?? "");
        foreach (var source in model.nodes)
        {
            // A negative parent means a root. Any other is an index into the nodes made so far, so
            // parents must come before their children in the model.
            var node = source.parent < 0 ? scene.CreateNode(source.name) : nodes[source.parent].CreateNode(source.name);
            nodes.Add(node);
            // Every node is mirrored in its own local frame, so parents and children still fit
            // together. The scale needs no change.
            node.LocalTransform = new SharpGLTF.Transforms.AffineTransform(new Vector3(source.scale),
                Maths.Mirror(new Vector4(source.rotation).AsQuaternion()), Maths.Mirror(new Vector3(source.position)));
            if (source.mesh == null)
                continue;
            // A null result is kept too, so an empty mesh is examined once.
            if (!meshes.TryGetValue(source.mesh, out var mesh))
                meshes[source.mesh] = mesh = Mesh(file, source.mesh, materials, geometries);
            if (mesh != null)
                node.Mesh = mesh;
        }
        // Images go inside the file and all buffers are merged into one, as a .glb carries a
        // single binary chunk. Strict validation makes a broken model throw here.
        return [.. file.WriteGLB(new Gltf.WriteSettings
        {
            ImageWriting = ResourceWriteMode.BufferView,
            MergeBuffers = true,
            Validation = ValidationMode.Strict,
        })];
    }

    /// <summary>Null for a mesh that shows nothing, which the format doesn't know.</summary>
    static Gltf.Mesh? Mesh(Gltf.ModelRoot file, QE_ModelPart part, Gltf.Material[] materials, Dictionary<float[], Geometry> known)
    {
        // A part without submeshes also counts as empty, since TrueForAll is true for an empty
        // list.
        if (part.vertices == null || part.submeshes.TrueForAll(submesh => submesh.indices.Length == 0))
            return null;
        // Only the first part's data is read. Parts that share a vertex array must therefore also
        // agree in normals, texture coordinates, colours and triangles.
        if (!known.TryGetValue(part.vertices, out var geometry))
            known[part.vertices] = geometry = new Geometry(file, part);
        var mesh = file.CreateMesh(part.name);
        // Submeshes and index lists are paired by position, which is why Triangles holds a null
        // for an empty submesh instead of leaving it out.
        foreach ((var submesh, var triangles) in part.submeshes.Zip(geometry.Triangles))
        {
            if (triangles == null)
                continue;
            var primitive = mesh.CreatePrimitive();
            primitive.Material = materials[submesh.materialIndex];
            primitive.SetIndexAccessor(triangles);
            // Each primitive refers to the streams of the whole mesh; its indices alone pick out
            // its vertices.
            foreach ((string attribute, var stream) in geometry.Streams)
                primitive.SetVertexAccessor(attribute, stream);
        }
        return mesh;
    }

    /// <summary>What meshes share that differ in their materials alone.</summary>
    sealed class Geometry
    {
        public readonly Dictionary<string, Gltf.Accessor> Streams = [];

        /// <summary>One for each submesh; none for an empty one.</summary>
        public readonly List<Gltf.Accessor?> Triangles;

        readonly Gltf.ModelRoot file;

        public Geometry(Gltf.ModelRoot file, QE_ModelPart part)
        {
            // Must come first, because Add and TrianglesOf reach the file through this field.
            this.file = file;
            Add("POSITION", Turned<Vector3>(part.vertices, Maths.Mirror), new AttributeFormat(DimensionType.VEC3));
            Add("NORMAL", Turned<Vector3>(part.normals, UnitNormal), new AttributeFormat(DimensionType.VEC3));
            Add("TEXCOORD_0", Turned<Vector2>(part.uv0, FromTheTop), new AttributeFormat(DimensionType.VEC2));
            Add("TEXCOORD_1", Turned<Vector2>(part.uv1, FromTheTop), new AttributeFormat(DimensionType.VEC2));
            // Four bytes for each vertex, written unchanged; the format reads 0 to 255 as 0 to 1.
            Add("COLOR_0", part.colors, new AttributeFormat(DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true));
            // With 65,534 vertices the highest index is 65,533 and two bytes do; from 65,535
            // vertices on, four are used. The index 65,535 is thus never written in two bytes,
            // where the format reserves it.
            bool small = part.VertexCount < ushort.MaxValue;
            Triangles = part.submeshes.ConvertAll(submesh => submesh.indices.Length == 0 ? null : TrianglesOf(submesh.indices, small));

            void Add(string attribute, byte[]? bytes, AttributeFormat format)
            {
                if (bytes == null)
                    return;
                Streams[attribute] = file.CreateAccessor();
                Streams[attribute].SetVertexData(View(bytes, BufferMode.ARRAY_BUFFER), 0, part.VertexCount, format);
            }
        }

        /// <param name="small">Two bytes are enough for an index.</param>
        Gltf.Accessor TrianglesOf(int[] corners, bool small)
        {
            // Mirroring turns triangles inside out, so the last two corners swap: 0, 1, 2 becomes
            // 0, 2, 1. The number of indices must be a multiple of three, or the last chunk is too
            // short and this throws.
            int[] turned = [.. corners.Chunk(3).SelectMany(corner => new[] { corner[0], corner[2], corner[1] })];
            byte[] bytes = small ? MemoryMarshal.AsBytes<ushort>(Array.ConvertAll(turned, index => (ushort)index)).ToArray()
                : MemoryMarshal.AsBytes<int>(turned).ToArray();
            var triangles = file.CreateAccessor();
            triangles.SetIndexData(View(bytes, BufferMode.ELEMENT_ARRAY_BUFFER), 0, turned.Length,
                small ? IndexEncodingType.UNSIGNED_SHORT : IndexEncodingType.UNSIGNED_INT);
            return triangles;
        }

        Gltf.BufferView View(byte[] bytes, BufferMode use) => file.UseBufferView(bytes, 0, null, 0, use);
    }

    /// <summary>
    /// Views the floats as vectors, so six floats make two Vector3, and turns each one in a copy;
    /// the model's own array stays as it was.
    /// </summary>
    static byte[]? Turned<T>(float[]? values, Func<T, T> turn) where T : unmanaged =>
        values == null ? null : MemoryMarshal.AsBytes<T>([.. MemoryMarshal.Cast<float, T>(values).ToArray().Select(turn)]).ToArray();

    /// <summary>
    /// The format wants normals of length 1. One too short to normalise becomes straight up, which
    /// keeps strict validation from refusing the model.
    /// </summary>
    static Vector3 UnitNormal(Vector3 normal) => normal.Length() > 1e-5f ? Maths.Mirror(Vector3.Normalize(normal)) : Vector3.UnitY;

    /// <summary>And back again: files count v from the top.</summary>
    static Vector2 FromTheTop(Vector2 uv) => new(uv.X, 1 - uv.Y);

    static Gltf.Material Material(Gltf.ModelRoot file, QE_ModelMaterial source, Gltf.Texture[] textures)
    {
        var material = file.CreateMaterial(source.name);
        bool unlit = source.shader == QE_ModelShader.Unlit;
        // The clear coat channels are made only when there is a coat. Without them the two Set
        // calls for it below do nothing.
        if (unlit)
            material.InitializeUnlit();
        else
            material.InitializePBRMetallicRoughness(source.clearcoat > 0 ? ["ClearCoat", "ClearCoatRoughness"] : []);
        material.DoubleSided = source.cull == (byte)Cull.Off;
        material.Alpha = source.alphaMode switch
        {
            QE_ModelAlpha.Blend => AlphaMode.BLEND,
            QE_ModelAlpha.Mask => AlphaMode.MASK,
            _ => AlphaMode.OPAQUE,
        };
        if (material.Alpha == AlphaMode.MASK)
            material.AlphaCutoff = source.alphaCutoff;

        Set("BaseColor", channel =>
        {
            channel.Color = new Vector4(source.baseColor);
            Show(channel, source.baseColorTexture, textures);
        });
        // An unlit material has only its base colour, so the rest is skipped.
        if (unlit)
            return material;
        Set("MetallicRoughness", channel =>
        {
            channel.SetFactor("MetallicFactor", source.metallic);
            channel.SetFactor("RoughnessFactor", source.roughness);
        });
        Set("ClearCoat", channel => channel.SetFactor("ClearCoatFactor", source.clearcoat));
        Set("ClearCoatRoughness", channel => channel.SetFactor("RoughnessFactor", source.clearcoatRoughness));
        Set("Emissive", channel =>
        {
            // What is brighter than white is white, so many times.
            Vector3 glow = new(source.emissive);
            // The format keeps the emissive colour within 0 to 1 and the excess in a separate
            // strength. A glow of (2, 1, 0.5) becomes (1, 0.5, 0.25) with strength 2, while (0.5,
            // 0, 0) stays as it is with strength 1.
            float strength = MathF.Max(1, glow.Largest);
            channel.Color = new Vector4(glow / strength, 1);
            if (strength > 1)
                channel.SetFactor("EmissiveStrength", strength);
            Show(channel, source.emissiveTexture, textures);
        });
        return material;

        void Set(string name, Action<MaterialChannel> set)
        {
            if (material.FindChannel(name) is { } channel)
                set(channel);
        }
    }

    static void Show(MaterialChannel channel, QE_ModelTextureSlot? slot, Gltf.Texture[] textures)
    {
        if (slot == null)
            return;
        channel.SetTexture(slot.texCoord, textures[slot.texture]);
        // st holds the scale in x and y, then the offset in x and y. With v counted from the top,
        // v * s + o becomes v * s + (1 - o - s): a scale of 0.5 with offset 0 gets offset 0.5.
        var (scale, offset) = (new Vector2(slot.st[0], slot.st[1]), new Vector2(slot.st[2], 1 - slot.st[3] - slot.st[1]));
        if (scale != Vector2.One || offset != Vector2.Zero)
            channel.SetTransform(offset, scale);
    }

    static Gltf.Texture Texture(Gltf.ModelRoot file, QE_ModelTexture source)
    {
        var image = file.CreateImage(source.name);
        image.Content = new MemoryImage(source.bytes);
        // Point filtering keeps hard pixels and uses no mipmaps; every other filter is written as
        // smooth with blended mipmaps.
        bool blocky = source.filter == (byte)TextureFilter.Point;
        return file.UseTexture(image, file.UseTextureSampler(WrapOf(source.wrapU), WrapOf(source.wrapV),
            blocky ? TextureMipMapFilter.NEAREST : TextureMipMapFilter.LINEAR_MIPMAP_LINEAR,
            blocky ? TextureInterpolationFilter.NEAREST : TextureInterpolationFilter.LINEAR));
    }

    /// <summary>
    /// Any value but Clamp and Repeat is written as mirrored repeat.
    /// </summary>
    static TextureWrapMode WrapOf(byte wrap) => (TextureWrap)wrap switch
    {
        TextureWrap.Clamp => TextureWrapMode.CLAMP_TO_EDGE,
        TextureWrap.Repeat => TextureWrapMode.REPEAT,
        _ => TextureWrapMode.MIRRORED_REPEAT,
    };
}
