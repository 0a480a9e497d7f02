using System.Security.Cryptography;

namespace Tarvik.Services.Cdn;

/// <summary>The local mirror: a folder below the data folder. A name that would lead out of it has no place in it.</summary>
public sealed class LocalCdnRepository(ZLocalFileRepository localFileRepository) : IMySingleton
{
    const string kCdnFolder = "TarvikCdn";

    readonly ZLocalFileRepository _localFileRepository = localFileRepository;

    string Root => _localFileRepository.GetFolder(kCdnFolder);

    /// <summary>The file's place, whether it is there or not.</summary>
    public ZLocalFile GetFileShell(CdnItem item)
    {
        if (string.IsNullOrEmpty(item.fileName))
            throw new ArgumentException("A file of the store needs a name.");
        return new ZLocalFile(PathOf([.. item.FolderSegments, item.fileName]));
    }

    public bool TryGetFile(CdnItem item, out ZLocalFile file)
    {
        file = GetFileShell(item);
        return file.Exists();
    }

    /// <summary>The files directly in the folder.</summary>
    public Dictionary<CdnItem, ZLocalFile> ListFilesAtFolderExact(string[] folderSegments) =>
        ByItem(_localFileRepository.ListFilesAtFolderExact(PathOf(folderSegments)));

    /// <summary>Those in its subfolders too.</summary>
    public Dictionary<CdnItem, ZLocalFile> ListFilesUsingFolderPrefix(string[] folderSegments) =>
        ByItem(_localFileRepository.ListFilesUsingFolderPrefix(PathOf(folderSegments)));

    public string[] ExtractRelativeFolder(string path) =>
        Path.GetRelativePath(Root, Path.GetDirectoryName(path)!).Split(['/', '\\'], StringSplitOptions.RemoveEmptyEntries) is var parts
        && parts is ["."] ? [] : parts;

    public static void CleanUpEmptyFolders() => DeleteEmptySubdirectories(Path.Join(Files.DataFolder, kCdnFolder));

    /// <summary>From the innermost out; the folder itself stays.</summary>
    public static void DeleteEmptySubdirectories(string parentDirectory)
    {
        if (!Directory.Exists(parentDirectory))
            return;
        foreach (string folder in Directory.GetDirectories(parentDirectory))
        {
            try
            {
                DeleteEmptySubdirectories(folder);
                if (!Directory.EnumerateFileSystemEntries(folder).Any())
                    Directory.Delete(folder);
            }
            catch (IOException fault)
            {
                Log.Warn($"Could not delete directory {folder}: {fault.Message}");
            }
            catch (UnauthorizedAccessException fault)
            {
                Log.Warn($"Access denied to delete directory {folder}: {fault.Message}");
            }
        }
    }

    Dictionary<CdnItem, ZLocalFile> ByItem(IEnumerable<ZLocalFile> files) =>
        files.ToDictionary(file => new CdnItem(Path.GetFileName(file.FilePath), ExtractRelativeFolder(file.FilePath)));

    string PathOf(string[] parts)
    {
        if (Array.Exists(parts, part => part == null || Path.IsPathRooted(part) || part.Split('/', '\\').Contains("..")))
            throw new ArgumentException("A file of the store can't lie outside it.");
        return Path.Join([Root, .. parts]);
    }
}

/// <summary>The digest by which the gateway knows a file, kept beside the file so that a sync needn't read it all.</summary>
public static class LocalFileHashRepository
{
    const string kSaveLoadEntryPrefix = "Z_Cdn_md5_";
    const string DefaultEmpty = "";

    public static void SaveFileHash(ZLocalFile file, string hash) => SaveLoadHandler.Save(KeyOf(file), hash);

    public static string GetFileHash(ZLocalFile file) =>
        SaveLoadHandler.Load(KeyOf(file), DefaultEmpty) is { Length: > 0 } hash ? hash : CalculateMD5Hash(file.FilePath);

    public static string CalculateMD5Hash(string filePath)
    {
        using var stream = File.OpenRead(filePath);
        return Convert.ToHexStringLower(MD5.HashData(stream));
    }

    public static void DeleteFileHash(ZLocalFile file) => SaveLoadHandler.DeleteKey(KeyOf(file));

    static string KeyOf(ZLocalFile file) => kSaveLoadEntryPrefix + Path.GetFullPath(file.FilePath);
}
