namespace Tarvik.Services.Cdn;

/// <summary>The files that the gateway lists for this app, mirrored on the disk. Without a key, the configured one is used.</summary>
public interface ICdnService : IMySingleton
{
    /// <summary>The sync at the start has ended, well or badly. Raised on a worker thread.</summary>
    event Action? OnInitComplete;

    /// <summary>Downloads the file first when it isn't here.</summary>
    Task<CdnFile> LoadFile(string fileName, string[]? folderSegments = null, CancellationToken token = default, string? key = null);

    Task PrepareAll(CancellationToken token = default, string? key = null);

    Task PrepareFolderExact(string[] folderSegments, CancellationToken token = default, string? key = null);

    /// <summary>With its subfolders.</summary>
    Task PrepareFolderPrefix(string[] folderSegments, CancellationToken token = default, string? key = null);

    /// <summary>The files of these names, in any folder.</summary>
    Task PrepareExact(ICollection<string> itemNames, CancellationToken token = default, string? key = null);

    Task<IEnumerable<CdnItemResponse>> GetRemoteItems(CancellationToken token = default, string? key = null);
}

/// <summary>Folders as one text.</summary>
public static class CdnServiceExtensions
{
    public static Task<CdnFile> LoadFile(
        this ICdnService service, string fileName, string? folder = null, CancellationToken token = default, string? key = null) =>
        service.LoadFile(fileName, Split(folder, ',', '/', '\\'), token, key);

    public static Task PrepareFolderExact(this ICdnService service, string? folder, CancellationToken token = default, string? key = null) =>
        service.PrepareFolderExact(Split(folder, '/', '\\'), token, key);

    public static Task PrepareFolderPrefix(this ICdnService service, string? folder, CancellationToken token = default, string? key = null) =>
        service.PrepareFolderPrefix(Split(folder, '/', '\\'), token, key);

    static string[] Split(string? folder, params char[] separators) => (folder ?? "").Split(separators, StringSplitOptions.RemoveEmptyEntries);
}
