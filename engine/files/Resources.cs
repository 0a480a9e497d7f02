using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// What the game ships, by path: files under content/ and content/made/ (the ending may be left out), and things that code
/// paints when they are first asked for. Files may be read from any thread; <see cref="Load"/> belongs to the main thread.
/// </summary>
public static class Resources
{
    static readonly string[] endings = ["", ".txt", ".json", ".bytes", ".png", ".jpg"];
    [Lasts(As.Process)] static readonly ConcurrentDictionary<(Type, string), Func<object?>> painters = new();
    [Lasts(As.Process)] static readonly ConcurrentDictionary<Type, Func<string, object?>> readers = new();
    static readonly Dictionary<(Type, string), object?> loaded = [];

    /// <summary>The folder "content" beside the program, or the nearest one above it.</summary>
    public static string ContentFolder { get; } = FindContentFolder();

    /// <summary>Where files are looked for, in this order. A change lasts for the run.</summary>
    public static IReadOnlyList<string> Folders { get; set; } = ShippedFolders();

    /// <summary>The file of a resource; none when it is missing or the path leads out of the content.</summary>
    public static string? FileOf(string path)
    {
        if (LeadsOutside(path))
            return null;
        return Folders.SelectMany(folder => endings.Select(ending => Path.Join(folder, path + ending))).FirstOrDefault(File.Exists);
    }

    public static bool Has(string path) => FileOf(path) != null;

    /// <summary>None when it is missing: many resources are optional, so the caller says whether that is worth a log line.</summary>
    public static string? Text(string path) => ReadFile(path, File.ReadAllText);

    /// <inheritdoc cref="Text"/>
    public static byte[]? Bytes(string path) => ReadFile(path, File.ReadAllBytes);

    /// <summary>The paths, with their endings, of the files directly in a folder, sorted.</summary>
    public static string[] List(string folder)
    {
        if (LeadsOutside(folder))
            return [];
        var files = Folders.Select(root => Path.Join(root, folder)).Where(Directory.Exists).SelectMany(Directory.GetFiles);
        return [.. files.Select(file => $"{folder}/{Path.GetFileName(file)}").Distinct().Order(StringComparer.Ordinal)];
    }

    /// <summary>Names the code that makes the thing at a path. It stays for the life of the process.</summary>
    public static void AddPainter<T>(string path, Func<T?> paint) where T : class => painters[(typeof(T), path)] = paint;

    /// <summary>Says how a kind of thing is made from a path that has no painter; null is "missing". It stays for the life of the process.</summary>
    public static void SetReader<T>(Func<string, T?> read) where T : class => readers[typeof(T)] = read;

    /// <summary>The thing at a path, made once in a run and shared; none when it is missing or broken (which is logged).</summary>
    public static T? Load<T>(string path) where T : class
    {
        var key = (typeof(T), path);
        if (!loaded.TryGetValue(key, out object? thing) || thing is IAlive { Alive: false })
        {
            ForgetDestroyed();
            loaded[key] = thing = Make<T>(path);
        }
        return (T?)thing;
    }

    /// <summary>Like <see cref="Load"/> for what must be there: one log line and the stand-in when it isn't.</summary>
    public static T Need<T>(string path, T standIn) where T : class
    {
        if (Load<T>(path) is { } thing)
            return thing;
        Log.WarnOnce($"[resources] no {typeof(T).Name} at '{path}': a stand-in is used");
        return standIn;
    }

    internal static void Clear()
    {
        foreach (object? thing in loaded.Values.ToArray())
        {
            (thing as Asset)?.Destroy();
            (thing as IDisposable)?.Dispose();
        }
        loaded.Clear();
        Folders = ShippedFolders();
    }

    /// <summary>A destroyed picture keeps its pixels for as long as anybody holds it.</summary>
    static void ForgetDestroyed()
    {
        foreach (var (key, thing) in loaded)
        {
            if (thing is IAlive { Alive: false })
                loaded.Remove(key);
        }
    }

    static object? Make<T>(string path)
    {
        // A kind of thing sets its reader in its static constructor, which nobody may have caused to run yet.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(T).TypeHandle);
        try
        {
            return painters.TryGetValue((typeof(T), path), out var paint) ? Moulds.Make(paint) : readers.GetValueOrDefault(typeof(T))?.Invoke(path);
        }
        catch (Exception fault)
        {
            Log.Error($"[resources] the {typeof(T).Name} at '{path}' is broken", fault);
            return null;
        }
    }

    static T? ReadFile<T>(string path, Func<string, T> read) where T : class
    {
        try
        {
            return FileOf(path) is { } file ? read(file) : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.WarnOnce($"[resources] '{path}' can't be read: {fault.Message}");
            return null;
        }
    }

    static bool LeadsOutside(string path) => Path.IsPathRooted(path) || path.Split('/', '\\').Contains("..");

    static string[] ShippedFolders() => [ContentFolder, Path.Join(ContentFolder, "made")];

    static string FindContentFolder()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (Directory.Exists(Path.Join(folder.FullName, "content")))
                return Path.Join(folder.FullName, "content");
        }
        return Path.GetFullPath("content");
    }
}
