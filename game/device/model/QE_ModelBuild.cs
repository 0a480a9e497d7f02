namespace Velmora.Device;

/// <summary>Turns model data into nodes, meshes, materials and textures.</summary>
public static partial class QE_ModelBuild
{
    // A picture file can be thousands of times smaller than its pixels, so one model gets only so many. Nor is more than some times
    // that decoded for it, only to be made smaller.
    public const long MaxPixels = 2 * 4096 * 4096;
    const long MaxDecoded = 8 * MaxPixels;

    // The scene walks its trees by recursion.
    const int MaxDepth = 128;

    // A node costs a file three bytes, and may show a mesh that is there already.
    public const int MaxTriangles = 4_000_000;
    const int MaxThings = 20_000;

    /// <summary>Asked first for the shader of a shading model.</summary>
    public static Func<QE_ModelShader, Shader?>? ShaderResolver;

    static readonly Dictionary<string, Shader> kept = [];
    [Lasts(As.Cache)] static readonly Dictionary<QE_ModelShader, Shader> found = [];

    public static Texture MetallicRoughnessStandIn => Texture.White;

    public static Node Build(QE_ModelData model) => Build(model, null, out _);

    /// <summary>The root of the built tree, switched off. When the build fails, nothing of it is left.</summary>
    public static Node Build(QE_ModelData model, Node? parent, out QE_ModelResources resources, bool texturesReadable = false)
    {
        ArgumentNullException.ThrowIfNull(model);
        return Build(model, BuildTextures(model, texturesReadable), parent, out resources);
    }

    /// <summary>The slow half of a build, which any thread may do.</summary>
    internal static List<Texture> BuildTextures(QE_ModelData model, bool readable)
    {
        ValidateTree(model);
        long decoded = 0;
        var shown = model.textures.ConvertAll(texture => PixelsIn(texture) is > 0 and var pixels && (decoded += pixels) <= MaxDecoded);
        long wanted = model.textures.Zip(shown).Sum(texture => texture.Second ? PixelsIn(texture.First) : 0);
        float size = MathF.Min(1, MathF.Sqrt(MaxPixels / (float)Math.Max(wanted, 1)));
        return [.. model.textures.Zip(shown, (texture, fits) => BuildTexture(texture, readable, fits ? size : 0))];
    }

    internal static Node Build(QE_ModelData model, List<Texture> textures, Node? parent, out QE_ModelResources resources)
    {
        resources = new QE_ModelResources();
        resources.textures.AddRange(textures);
        try
        {
            var built = new Dictionary<QE_ModelMaterial, Material>();
            foreach (var material in model.materials.Distinct())
                resources.materials.Add(built[material] = BuildMaterial(material, resources.textures));

            var root = QE_ModelMeshBuilder.BuildHierarchy(model, parent, material => built[material], resources.meshes);
            root.Active = false;
            return root;
        }
        catch
        {
            resources.Destroy();
            throw;
        }
    }

    public static void KeepShaders(IEnumerable<Shader?> shaders)
    {
        foreach (var shader in shaders.OfType<Shader>())
            kept[shader.Name] = shader;
        found.Clear();
    }

    public static string ShaderName(QE_ModelShader kind) => kind switch
    {
        QE_ModelShader.Specular => QE_ModelMeshBuilder.SpecularShaderName,
        QE_ModelShader.Unlit => QE_ModelMeshBuilder.UnlitShaderName,
        QE_ModelShader.Clearcoat => QE_ModelMeshBuilder.ClearcoatShaderName,
        _ => QE_ModelMeshBuilder.MetallicShaderName,
    };

    public static Shader? FindShader(QE_ModelShader kind)
    {
        if ((ShaderResolver?.Invoke(kind) ?? found.GetValueOrDefault(kind)) is { } known)
            return known;
        var shader = kept.GetValueOrDefault(ShaderName(kind)) ?? Shader.Find(ShaderName(kind));
        if (shader == null && kind == QE_ModelShader.Clearcoat)
            shader = FindShader(QE_ModelShader.Metallic);
        return shader == null ? null : found[kind] = shader;
    }

    /// <summary>A picture that can't be read gives a warning and a small white texture.</summary>
    public static Texture BuildTexture(QE_ModelTexture texture, bool readable) =>
        BuildTexture(texture, readable, PixelsIn(texture) > 0 ? 1 : 0);

    /// <summary>0 for a picture that can't be read, or that alone has more than a model may.</summary>
    static long PixelsIn(QE_ModelTexture texture) =>
        QE_ModelGlb.SizeOf(texture.bytes, out int width, out int height) && width > 0 && height > 0 && (long)width * height <= MaxPixels
            ? (long)width * height : 0;

    /// <param name="size">Of its own width and height; 0 when it isn't to be decoded at all.</param>
    static Texture BuildTexture(QE_ModelTexture source, bool readable, float size)
    {
        var texture = size > 0 ? Texture.TryDecode(source.bytes, srgb: !source.linear, source.mipmaps) : null;
        if (size < 1 && texture is { } full)
        {
            texture = full.Resized(Math.Max(1, (int)(size * full.Width)), Math.Max(1, (int)(size * full.Height)));
            full.Destroy();
        }
        if (texture == null)
        {
            Log.Warn($"[ModelTxt] texture '{source.name}': image could not be read ({source.format}, {source.bytes?.Length ?? 0} bytes)");
            texture = new Texture(4, 4, source.linear ? TextureFormat.Rgba8 : TextureFormat.Srgb, source.mipmaps);
            texture.Edit().Fill(byte.MaxValue);
        }
        texture.Name = source.name ?? "";
        texture.Anisotropy = source.aniso;
        texture.DropsPixels = !readable;
        texture.WrapU = (TextureWrap)Math.Min(source.wrapU, (byte)TextureWrap.MirrorOnce);
        texture.WrapV = (TextureWrap)Math.Min(source.wrapV, (byte)TextureWrap.MirrorOnce);
        texture.Filter = (TextureFilter)Math.Min(source.filter, (byte)TextureFilter.Trilinear);
        return texture;
    }

    static void ValidateTree(QE_ModelData model)
    {
        if (model.nodes.Count == 0)
            throw new InvalidOperationException("QE_ModelBuild: the model has no node.");
        if (model.nodes.Count + model.materials.Count + model.textures.Count > MaxThings || model.TriangleCount > MaxTriangles)
            throw new InvalidOperationException("QE_ModelBuild: the model is too large to show.");

        int[] depths = new int[model.nodes.Count];
        foreach ((int i, var node) in model.nodes.Index())
        {
            depths[i] = node.parent < 0 ? 0 : depths[node.parent] + 1;
            if (depths[i] > MaxDepth)
                throw new InvalidOperationException($"QE_ModelBuild: nodes lie more than {MaxDepth} deep.");
            if (!node.position.Concat(node.rotation).Concat(node.scale).All(float.IsFinite))
                throw new InvalidOperationException($"QE_ModelBuild: the pose of node {i} is not finite.");
        }
    }
}
