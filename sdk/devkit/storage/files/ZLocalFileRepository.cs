namespace Tarvik.Devkit;

/// <summary>
/// Turns names into files under the data folder or the temporary folder; it creates nothing.
/// An absolute name is used as it stands, so a name that comes from a server must be checked first.
/// </summary>
public class ZLocalFileRepository : IMySingleton
{
    readonly string _persistentDataPath;
    readonly string? _tempPath;

    public ZLocalFileRepository() : this(Files.DataFolder, Files.TempFolder)
    {
    }

    internal ZLocalFileRepository(string? persistentDataPath, string? tempPath)
    {
        if (string.IsNullOrEmpty(persistentDataPath))
            throw new IOException("ZFileRepository: _persistentDataPath is null or empty. This might be a problem with the engine's paths.");
        _persistentDataPath = persistentDataPath;
        _tempPath = tempPath;
    }

    string TempRoot => string.IsNullOrEmpty(_tempPath) ? _persistentDataPath : _tempPath;

    public string GetFolder(string folder) => Resolve(_persistentDataPath, folder);

    public ZLocalFile GetFile(string fileName) => new(Resolve(_persistentDataPath, fileName));

    public ZLocalFile GetTempFile(string fileName) => new(Resolve(TempRoot, fileName));

    /// <summary>Subfolders too.</summary>
    public IEnumerable<ZLocalFile> ListFilesUsingFolderPrefix(string folderPrefix) =>
        List(GetFolder(folderPrefix), SearchOption.AllDirectories);

    public IEnumerable<ZLocalFile> ListFilesAtFolderExact(string folderPrefix) => List(GetFolder(folderPrefix), SearchOption.TopDirectoryOnly);

    public IEnumerable<ZLocalFile> ListTempFilesUsingFolderPrefix(string folder) => ListTemp(folder, SearchOption.AllDirectories);

    public IEnumerable<ZLocalFile> ListTempFilesAtFolderExact(string folder) => ListTemp(folder, SearchOption.TopDirectoryOnly);

    static string Resolve(string root, string name) => name.StartsWith(root, StringComparison.Ordinal) ? name : Path.Combine(root, name);

    static IEnumerable<ZLocalFile> List(string folder, SearchOption depth)
    {
        if (!Directory.Exists(folder))
            return [];
        return Directory.EnumerateFiles(folder, "*", depth)
            .Where(path => !path.EndsWith(ZLocalFile.UnfinishedEnding, StringComparison.Ordinal))
            .Select(path => new ZLocalFile(path));
    }

    IEnumerable<ZLocalFile> ListTemp(string folder, SearchOption depth) => _tempPath is null ? [] : List(Resolve(TempRoot, folder), depth);
}
