using System.Text.RegularExpressions;

namespace Velmora.Device;

// Where the files of mesh pieces lie, and what is in them.
public static partial class RecipeMeshes
{
    const string Quoted = "\"mesh\"";

    static bool scanned;

    /// <summary>For tools: further folders to search, by the device's key.</summary>
    public static Func<string, IEnumerable<string>>? MoreDirs { get; set; }

    /// <summary>What a modelling program adds to a name that is taken.</summary>
    [GeneratedRegex(@"\.\d{3}$")]
    private static partial Regex Dup { get; }

    /// <summary>Nothing that leads out of a folder.</summary>
    public static bool SafeName(string? file) =>
        !string.IsNullOrEmpty(file) && !file.Contains("..") && !file.Contains(':') && !Path.IsPathRooted(file) && !file.StartsWith('\\');

    /// <summary>The folders that may hold a device's mesh pieces: drafts, the saved ones, those that ship with the game.</summary>
    public static List<string> Dirs(string? key)
    {
        if (!PlainName.IsKey(key))
            return [];
        List<string> dirs = [StudioDir.Of("drafts", key), Path.Join(RecipeStore.OfficialDir, key)];
        dirs.AddRange(Packaged(key));
        try
        {
            dirs.AddRange(MoreDirs?.Invoke(key) ?? []);
        }
        catch (Exception fault)
        {
            Log.Warn($"[Studio] more folders of {key}: {fault.Message}");
        }
        return dirs;
    }

    /// <summary>The first file with the right content, which may also be an older version that the editing tool has kept.</summary>
    public static string? Find(string? key, string? file, string? hash)
    {
        if (!SafeName(file) || Dirs(key) is not [var drafts, var official, ..] dirs)
            return null;
        List<string> candidates = [.. dirs.Select(dir => Path.Join(dir, file))];
        string version = Path.Join(".v", Short(hash) + ".glb");
        if (hash != null)
            candidates.InsertRange(1, [Path.Join(drafts, "blender", version), Path.Join(official, version)]);
        return candidates.Find(path => Holds(path, hash));
    }

    /// <summary>Once in a run: begins to load the mesh pieces of all recipes that were saved or packed on their own.</summary>
    public static void PreloadSaved()
    {
        if (scanned || !App.Running)
            return;
        scanned = true;
        string? source = RecipeStore.LastSource;
        List<Recipe> recipes = [.. Packaged().Prepend(RecipeStore.OfficialDir).Where(Directory.Exists).SelectMany(WithMeshes)];
        RecipeStore.LastSource = source;
        if (recipes.Count > 0)
            _ = PreloadAll(recipes);
    }

    /// <summary>Takes the numbers off names that a modelling program gave twice.</summary>
    public static void Tidy(Node root)
    {
        foreach (var node in root.Tree().Where(node => node != root))
            node.Name = Plain(node.Name)!;
        foreach (var material in RenderersOf(root).SelectMany(renderer => renderer.Materials).OfType<Material>())
            material.Name = Plain(material.Name)!;
    }

    public static string? Plain(string? name) => name == null ? null : Dup.Replace(name, "");

    public static int Tris(Node? root) =>
        (int)Math.Min(int.MaxValue, RenderersOf(root).Sum(renderer => (long)(renderer.Mesh?.TriangleCount ?? 0)));

    /// <summary>The longest side of any picture on it.</summary>
    public static int MaxTexture(Node? root) =>
        RenderersOf(root).SelectMany(renderer => renderer.Materials).OfType<Material>()
            .SelectMany(material => material.Shader.Properties.Select(property => material.GetTexture(property.Id))).OfType<Texture>()
            .Select(texture => Math.Max(texture.Width, texture.Height)).Append(0).Max();

    static List<MeshRenderer> RenderersOf(Node? root) => root?.AllUnder<MeshRenderer>(inactiveToo: true) ?? [];

    static IEnumerable<string> Packaged(string key = "") =>
        Resources.Folders.Select(folder => Path.Join(folder, RecipeStore.PackagedDir, key));

    static async Task PreloadAll(List<Recipe> recipes)
    {
        foreach (var recipe in recipes)
        {
            ahead.UnionWith(Files(recipe).Select(file => file.hash).OfType<string>());
            await Preload(recipe, null);
        }
        Log.Info($"[Studio] mesh pieces of {recipes.Count} saved levels loaded");
    }

    static IEnumerable<Recipe> WithMeshes(string folder)
    {
        foreach (string file in Directory.GetFiles(folder, "*.json").Concat(Directory.GetFiles(folder, "*" + LevelTxt.Ext)))
        {
            string? text = RecipeStore.ReadFile(file, "saved");
            if (text != null && file.EndsWith(LevelTxt.Ext))
                text = LevelTxt.Decode(text, out _);
            if (text?.Contains(Quoted) == true && RecipeStore.ParseFound(Path.GetFileNameWithoutExtension(file), text) is { } recipe)
                yield return recipe;
        }
    }

    static byte[]? Read(string? key, string? file, string? hash)
    {
        if (Find(key, file, hash) is not { } path)
            return null;
        byte[] bytes = File.ReadAllBytes(path);
        return hash == null || Hash(bytes) == hash ? bytes : null;
    }

    static bool Holds(string path, string? hash)
    {
        try
        {
            return File.Exists(path) && new FileInfo(path).Length <= GlbFile.MostBytes
                && (hash == null || Hash(File.ReadAllBytes(path)) == hash);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"[Studio] mesh {path}: {fault.Message}");
            return false;
        }
    }
}
