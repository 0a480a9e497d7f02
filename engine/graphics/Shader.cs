namespace Engine;

/// <summary>
/// A file of content/shaders, found by the name on its <c>#shader</c> line; one name always gives the same object. What it declares
/// is known without a graphics card; each pass is compiled when first drawn, once for each set of keywords.
/// </summary>
public sealed partial class Shader
{
    public const string LitName = "Shader Graphs/glTF-pbrMetallicRoughness";
    public const string ClearCoatName = LitName + "-Clearcoat";
    public const string UnlitName = "Shader Graphs/glTF-unlit";
    public const string SpriteName = "Sprites/Default";

    // Plain grey that shows its form: for a shader that is missing, unreadable or refused by the driver.
    const string StandInText = """
        #property colour _Color = 0.7 0.7 0.7 1
        varying vec3 vNormal;
        #ifdef VERTEX
        void main() { vNormal = mat3(uNormalMatrix) * aNormal; gl_Position = uViewProjection * uModel * vec4(aPosition, 1); }
        #else
        void main() { oColour = vec4(_Color.rgb * (0.75 + 0.25 * vNormal.y / max(length(vNormal), 1e-6)), _Color.a); }
        #endif
        """;

    [Lasts(As.Cache)] static readonly Dictionary<string, Shader> Loaded = [];
    static readonly Lazy<Dictionary<string, string>> FileOfName = new(ListFiles);

    readonly Dictionary<int, ShaderProperty> properties = [];

    Shader(string name, ShaderSource source)
    {
        Name = name;
        Source = source;
        foreach (var property in source.Properties)
            properties[property.Id.Number] = property;
        MainColour = source.Properties.Find(property => property.Kind == PropertyKind.Colour)?.Id ?? "_Color";
        MainTexture = source.Properties.Find(property => property.Kind == PropertyKind.Texture)?.Id ?? "_MainTex";
    }

    /// <summary>Values and keywords for all shaders at once.</summary>
    public static ShaderValues Globals { get; } = new();

    /// <summary>The names of all shaders in content/shaders.</summary>
    public static IEnumerable<string> Names => FileOfName.Value.Keys;

    public string Name { get; }
    public int Queue => Source.Queue;
    public int PassCount => Source.Passes.Count;
    public IReadOnlyList<ShaderProperty> Properties => Source.Properties;

    /// <summary>The first colour property.</summary>
    public PropertyId MainColour { get; }

    /// <summary>The first texture property.</summary>
    public PropertyId MainTexture { get; }

    internal ShaderSource Source { get; }

    static string Folder => Path.Join(Resources.ContentFolder, "shaders");

    /// <summary>Null when no file has that name.</summary>
    public static Shader? Find(string name) => FileOfName.Value.ContainsKey(name) ? Get(name) : null;

    /// <summary>As <see cref="Find"/>, but an unknown name gives one line in the log and a plain stand-in.</summary>
    public static Shader Get(string name)
    {
        lock (Loaded)
        {
            if (!Loaded.TryGetValue(name, out var shader))
                Loaded[name] = shader = Load(name);
            return shader;
        }
    }

    /// <summary>A shader that has no file and can't be found by its name. It may include those of content/shaders.</summary>
    public static Shader FromText(string name, string text) => Parse(name, name, () => text);

    public bool Has(PropertyId id) => properties.ContainsKey(id.Number);

    /// <summary>Whether the property is a colour that is given in linear light and may exceed 1.</summary>
    public bool IsHdr(PropertyId id) => PropertyOf(id)?.Kind == PropertyKind.Hdr;

    public ShaderProperty? PropertyOf(PropertyId id) => properties.GetValueOrDefault(id.Number);

    /// <summary>-1 when the shader has no such pass. A camera draws pass 0.</summary>
    public int FindPass(string name)
    {
        for (int i = 0; i < Source.Passes.Count; i++)
        {
            if (Source.Passes[i].Name == name)
                return i;
        }
        return -1;
    }

    public override string ToString() => Name;

    static Shader Load(string name) => FileOfName.Value.TryGetValue(name, out string? file)
        ? Parse(name, file, () => ReadFile(file))
        : StandIn(name, "is in no file of content/shaders");

    static Shader Parse(string name, string file, Func<string> read)
    {
        try
        {
            return new Shader(name, new ShaderSource(file, read(), ReadFile));
        }
        catch (Exception fault) when (fault is FormatException or IOException or UnauthorizedAccessException)
        {
            return StandIn(name, $"can't be read ({fault.Message})");
        }
    }

    static Shader StandIn(string name, string why)
    {
        Log.Warn($"[graphics] the shader \"{name}\" {why}: a plain one stands in");
        return new Shader(name, StandInSource());
    }

    static ShaderSource StandInSource() => new("stand-in", StandInText, ReadFile);

    static string ReadFile(string file) => File.ReadAllText(Path.Combine(Folder, file));

    static Dictionary<string, string> ListFiles()
    {
        Dictionary<string, string> files = [];
        if (!Directory.Exists(Folder))
            return files;
        foreach (string path in Directory.EnumerateFiles(Folder, "*.glsl", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            foreach (string name in ShaderSource.NamesIn(File.ReadAllText(path)))
                files[name] = Path.GetRelativePath(Folder, path);
        }
        return files;
    }
}
