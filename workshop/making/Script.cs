using System.Text.RegularExpressions;

namespace Workshop.Making;

public enum ScriptKind
{
    /// <summary>Becomes a level and a line in each shared list, with a model file and a record or with a recipe and its meshes.</summary>
    Device,

    /// <summary>A device's recipe that was written by hand; it needs no modelling program.</summary>
    Recipe,

    /// <summary>Becomes a model file that the game loads by name.</summary>
    Prop,

    /// <summary>Stays a .glb file, for the scenes of tests/Look.</summary>
    Look,
}

/// <summary>The modelling script of one thing, or a recipe without one.</summary>
public sealed partial record Script(string Name, ScriptKind Kind, string File, string ModelsFolder)
{
    static readonly (string folder, ScriptKind kind)[] Kinds =
        [("devices", ScriptKind.Device), ("props", ScriptKind.Prop), ("look", ScriptKind.Look)];

    [GeneratedRegex(@"^[ \t]*(?:from[ \t]+(?<from>[\w.]+)[ \t]+)?import[ \t]+(?:\((?<names>[^)]*)\)|(?<names>.*))", RegexOptions.Multiline)]
    private static partial Regex Import { get; }

    /// <summary>Files whose names begin with '_' are what several scripts share.</summary>
    public static List<Script> All(Folders folders) => [.. Modelled(folders), .. Recipes(folders)];

    /// <summary>It needs the modelling program.</summary>
    public bool IsModelled => Kind != ScriptKind.Recipe;

    public bool IsDevice => Kind is ScriptKind.Device or ScriptKind.Recipe;

    static List<Script> Modelled(Folders folders) =>
    [
        .. from each in Kinds
           let folder = Path.Join(folders.Models, each.folder)
           where Directory.Exists(folder)
           from file in Directory.GetFiles(folder, "*.py").Order(StringComparer.Ordinal)
           let name = Path.GetFileNameWithoutExtension(file)
           where !name.StartsWith('_')
           select new Script(name, each.kind, file, folders.Models),
    ];

    // A recipe that a script has made goes with its script.
    static IEnumerable<Script> Recipes(Folders folders) =>
        from file in Directory.Exists(folders.Recipes) ? Directory.GetFiles(folders.Recipes, "*.json") : []
        orderby file
        let name = Path.GetFileNameWithoutExtension(file)
        where !Receipt.All(folders).Exists(receipt => receipt.Files.ContainsKey(RecipeFiles.PathOf(name)))
        select new Script(name, ScriptKind.Recipe, file, folders.Recipes);

    /// <summary>The script and every file of ours that it imports, at first hand or not.</summary>
    public List<string> Sources()
    {
        List<string> sources = [File];
        for (int i = 0; i < sources.Count; i++)
            sources.AddRange([.. ImportsOf(sources[i]).Except(sources)]);
        return sources;
    }

    public string SourceHash() => RecipeStore.TextHash(string.Concat(
        Sources().Select(file => Path.GetRelativePath(ModelsFolder, file).Replace('\\', '/')).Order(StringComparer.Ordinal)
            .Select(file => $"{file}\n{System.IO.File.ReadAllText(Path.Join(ModelsFolder, file))}\n")));

    IEnumerable<string> ImportsOf(string file) =>
        from Match import in Import.Matches(System.IO.File.ReadAllText(file))
        let package = import.Groups["from"].Value
        from name in import.Groups["names"].Value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        from source in FilesOf(RootOf(package, file), $"{package}.{name.Split(' ')[0]}")
        select source;

    // Each leading dot after the first climbs one folder.
    string RootOf(string package, string importer)
    {
        int dots = package.Length - package.TrimStart('.').Length;
        return dots == 0 ? ModelsFolder : Enumerable.Range(0, dots).Aggregate(importer, (path, _) => Path.GetDirectoryName(path)!);
    }

    /// <summary>The modules and packages that Python runs on its way along a dotted name.</summary>
    static IEnumerable<string> FilesOf(string root, string dottedName)
    {
        var files = new List<string> { Path.Join(root, "__init__.py") };
        foreach (string step in dottedName.Split('.', StringSplitOptions.RemoveEmptyEntries))
        {
            root = Path.Join(root, step);
            files.AddRange(root + ".py", Path.Join(root, "__init__.py"));
        }
        return files.Where(System.IO.File.Exists);
    }
}
