/*
 * Walks a tree of nodes depth first and fills the lists of a new model. CaptureNode adds a node,
 * then resolves its renderer's materials and mesh before it goes on to the children. Materials and
 * textures are appended when first met, and dictionaries in CaptureContext give back their index
 * later, so the context serves a single capture. What a texture becomes is left to the callback
 * that the caller passes in. Exceptions are not caught here and end the capture.
 */
using System.Runtime.InteropServices;

namespace Velmora.Device;

// From a tree of nodes back to model data. Whatever can't be kept becomes a warning.
public static partial class QE_ModelMeshBuilder
{
    /// <summary>
    /// The callback may return null to drop a texture. Its answer is remembered, so a texture
    /// shared by several materials is captured once. The warnings list may be null.
    /// </summary>
    public static QE_ModelData Capture(Node root, string modelName, List<string>? warnings, Func<Texture, QE_ModelTexture?> captureTexture)
    {
        var model = new QE_ModelData { name = modelName };
        new CaptureContext(model, warnings, captureTexture).CaptureNode(root, -1);
        return model;
    }

    sealed class CaptureContext(QE_ModelData model, List<string>? warnings, Func<Texture, QE_ModelTexture?> captureTexture)
    {
        readonly Dictionary<Material, int> materials = [];
        readonly Dictionary<Texture, int> textures = [];
        readonly Dictionary<Mesh, QE_ModelPart> parts = [];
        int nullMaterial = -1;

        public void CaptureNode(Node node, int parent)
        {
            (var position, var rotation, var scale) = (node.LocalPosition, node.LocalRotation, node.LocalScale);
            var renderer = node.Get<MeshRenderer>();
            // Taken before the node is added, so it is the node's own place in the list. The
            // children get it as their parent index, which also keeps parents ahead of children.
            int index = model.nodes.Count;
            model.nodes.Add(new QE_ModelNode
            {
                name = node.Name,
                parent = parent,
                active = node.Active,
                position = [position.X, position.Y, position.Z],
                rotation = [rotation.X, rotation.Y, rotation.Z, rotation.W],
                scale = [scale.X, scale.Y, scale.Z],
                mesh = renderer?.Mesh is { } mesh ? PartOf(mesh, SubmeshMaterials(renderer, mesh)) : null,
            });
            foreach (var component in node.Components)
            {
                // A second MeshRenderer on the node is reported too, since just the one fetched
                // above is captured.
                if (component != renderer)
                    warnings?.Add($"'{node.Name}': {component.GetType().Name} is not kept");
            }
            foreach (var child in node.Children)
                CaptureNode(child, index);
        }

        /// <summary>
        /// Later uses of a mesh reuse the arrays of its first part, even when their materials
        /// differ. BuildHierarchy recognises the shared vertex array and makes one mesh again, so
        /// copying the arrays here would multiply meshes.
        /// </summary>
        QE_ModelPart PartOf(Mesh mesh, int[] materialIndices) =>
            parts.TryGetValue(mesh, out var earlier)
                ? earlier.SharedWith(materialIndices)
                : parts[mesh] = CapturePart(mesh, materialIndices);

        /// <summary>
        /// Normals and colours count as absent unless there is one for each vertex. The submeshes
        /// follow materialIndices, which has one entry for each submesh of the mesh.
        /// </summary>
        static QE_ModelPart CapturePart(Mesh mesh, int[] materialIndices) => new()
        {
            name = mesh.Name,
            vertices = Floats(mesh.Positions),
            normals = mesh.Normals.Length == mesh.VertexCount ? Floats(mesh.Normals) : null,
            uv0 = UvsOf(mesh, 0),
            uv1 = UvsOf(mesh, 1),
            colors = mesh.Colours.Length == mesh.VertexCount ? Array.ConvertAll(Floats(mesh.Colours), Colour.ToByte) : null,
            tangents = !mesh.Tangents.IsEmpty,
            submeshes =
                [.. materialIndices.Select((index, i) => new QE_ModelSubmesh { materialIndex = index, indices = [.. mesh.IndicesOf(i)] })],
        };

        /// <summary>
        /// Views the values as plain floats, so two Vector3 give six numbers, then copies them,
        /// which leaves the result independent of the mesh. T has to consist of floats alone.
        /// </summary>
        static float[] Floats<T>(ReadOnlySpan<T> values) where T : struct => MemoryMarshal.Cast<T, float>(values).ToArray();

        static float[]? UvsOf(Mesh mesh, int set) =>
            mesh.HasUvs(set) ? Floats<Vector2>([.. Enumerable.Range(0, mesh.VertexCount).Select(vertex => mesh.UvAt(set, vertex))]) : null;

        // Submeshes beyond the renderer's materials take its last.
        int[] SubmeshMaterials(MeshRenderer renderer, Mesh mesh)
        {
            // With two materials, three submeshes take 0, 1 and 1. With none, the index is -1,
            // ElementAtOrDefault gives null, and MaterialIndex supplies the nameless material.
            Material?[] own = [.. renderer.Materials];
            return [.. Enumerable.Range(0, mesh.SubmeshCount)
                .Select(i => MaterialIndex(own.ElementAtOrDefault(Math.Min(i, own.Length - 1))))];
        }

        int MaterialIndex(Material? material)
        {
            if (material == null)
                return nullMaterial >= 0 ? nullMaterial : nullMaterial = Append(model.materials, new() { name = "" });
            return materials.TryGetValue(material, out int index)
                ? index
                : materials[material] = Append(model.materials, CaptureMaterial(material));
        }

        static int Append<T>(List<T> list, T item)
        {
            list.Add(item);
            return list.Count - 1;
        }

        QE_ModelMaterial CaptureMaterial(Material material)
        {
            // A shader that ShadingOf doesn't recognise has other property names, so its values
            // are mapped separately.
            if (ShadingOf(material.Shader.Name) is not { } shading)
                return CaptureOtherMaterial(material);
            if (shading == QE_ModelShader.Specular)
                warnings?.Add($"material '{material.Name}': specular-glossiness keeps base colour, alpha and emissive only");
            // A property that the material doesn't hold takes the last argument as its value.
            // LinearColour gives four numbers, of which emissive drops the alpha.
            return new QE_ModelMaterial
            {
                name = material.Name,
                shader = shading,
                baseColor = LinearColour(material, "baseColorFactor", Colour.White),
                emissive = LinearColour(material, "emissiveFactor", Colour.Black)[..3],
                metallic = Number(material, "metallicFactor", 1),
                roughness = Number(material, "roughnessFactor", 1),
                clearcoat = Number(material, "clearcoatFactor", 0),
                clearcoatRoughness = Number(material, "clearcoatRoughnessFactor", 0),
                alphaMode = AlphaOf(material),
                alphaCutoff = Number(material, "alphaCutoff", 0),
                cull = CullOf(material),
                hasMetallicRoughness = material.GetTexture("metallicRoughnessTexture") != null,
                textureTransform = material.HasKeyword("_TEXTURE_TRANSFORM"),
                baseColorTexture = CaptureSlot(material, "baseColorTexture"),
                emissiveTexture = CaptureSlot(material, "emissiveTexture"),
            };
        }

        QE_ModelMaterial CaptureOtherMaterial(Material material)
        {
            warnings?.Add($"material '{material.Name}': the values of its shader '{material.Shader.Name}' were mapped");
            // The shader kind stays at its default, Metallic. Smoothness is the reverse of
            // roughness, so 0.8 becomes 0.2 and a missing value gives 0.5. The cutoff is kept
            // while clipping is on and is otherwise 0.
            return new QE_ModelMaterial
            {
                name = material.Name,
                baseColor = LinearColour(material, Holds(material, "_BaseColor") ? "_BaseColor" : "_Color", Colour.White),
                emissive = LinearColour(material, "_EmissionColor", Colour.Black)[..3],
                metallic = Number(material, "_Metallic", 0),
                roughness = 1 - Number(material, "_Smoothness", 0.5f),
                alphaMode = AlphaOf(material),
                alphaCutoff = Number(material, "_AlphaClip", 0) > 0.5f ? Number(material, "_Cutoff", 0.5f) : 0,
                cull = CullOf(material),
                baseColorTexture = CaptureSlot(material, Holds(material, "_BaseMap") ? "_BaseMap" : "_MainTex"),
                emissiveTexture = CaptureSlot(material, "_EmissionMap"),
            };
        }

        QE_ModelTextureSlot? CaptureSlot(Material material, string property)
        {
            // A texture that couldn't be captured has index -1. The slot is then null, so no slot
            // points outside model.textures.
            if (material.GetTexture(property) is not { } texture || TextureIndex(texture) is not (>= 0 and var index))
                return null;
            var rotation = material.GetVector(property + "_Rotation");
            // Rotation and UV set are read from properties named after the texture's own, such as
            // "baseColorTexture_texCoord". The set is rounded and held to 0 through 7.
            return new QE_ModelTextureSlot
            {
                texture = index,
                st = Floats([material.GetTiling(property)]),
                rotation = [rotation.X, rotation.Y],
                texCoord = Whole(Number(material, property + "_texCoord", 0), 7),
            };
        }

        int TextureIndex(Texture texture)
        {
            if (textures.TryGetValue(texture, out int index))
                return index;
            if (captureTexture(texture) is { } captured)
                return textures[texture] = Append(model.textures, captured);
            warnings?.Add($"texture '{texture.Name}': no image bytes, the slot is dropped");
            // The failure is stored as well, so further slots with this texture neither repeat the
            // capture nor the warning.
            return textures[texture] = -1;
        }

        /// <summary>
        /// Compares the part after the last slash, so "Shader Graphs/glTF-pbrSpecularGlossiness" is
        /// matched by "glTF-pbrSpecularGlossiness" whatever folder precedes it. The cast to a
        /// nullable kind matters: without it, no match would give Metallic, the enum's zero value,
        /// instead of null.
        /// </summary>
        static QE_ModelShader? ShadingOf(string shaderName) => Enum.GetValues<QE_ModelShader>().Cast<QE_ModelShader?>()
            .FirstOrDefault(kind => shaderName.EndsWith(QE_ModelBuild.ShaderName(kind!.Value).Split('/')[^1], StringComparison.Ordinal));

        /// <summary>
        /// Blend wins when both switches are on. They are stored as floats, hence the comparison
        /// with 0.5.
        /// </summary>
        static QE_ModelAlpha AlphaOf(Material material) =>
            Number(material, "_Surface", 0) > 0.5f ? QE_ModelAlpha.Blend
            : Number(material, "_AlphaClip", 0) > 0.5f ? QE_ModelAlpha.Mask
            : QE_ModelAlpha.Opaque;

        static byte CullOf(Material material) => Whole(Number(material, "_Cull", 2), 2);

        /// <summary>
        /// NaN and infinity become 0, and clamping comes before the cast so that the byte can't
        /// wrap: with a most of 7, 9.6 gives 7 and -1 gives 0.
        /// </summary>
        static byte Whole(float value, int most) => float.IsFinite(value) ? (byte)Math.Clamp(MathF.Round(value), 0, most) : (byte)0;

        static bool Holds(Material material, string property) => material.Has(property) || material.IsSet(property);

        static float Number(Material material, string property, float otherwise) =>
            Holds(material, property) ? material.GetFloat(property) : otherwise;

        static float[] LinearColour(Material material, string property, Colour otherwise)
        {
            var colour = Holds(material, property) ? material.GetColour(property) : otherwise;
            // An HDR property holds linear light already; converting it again would darken it.
            return Floats([IsHdr(material, property) ? colour : colour.Linear]);
        }
    }
}
