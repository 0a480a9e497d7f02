namespace Tarvik.Services.Cdn;

/// <summary>The door to content delivery. A folder may be given as its segments or as one text.</summary>
public sealed class CdnController(ICdnService service) : MySingleton<CdnController>
{
    readonly ICdnService _service = service;

    public event Action? OnInitComplete
    {
        add => _service.OnInitComplete += value;
        remove => _service.OnInitComplete -= value;
    }

    public Task<CdnFile> LoadFile(string fileName, string? folder = null, CancellationToken token = default, string? key = null) =>
        CdnServiceExtensions.LoadFile(_service, fileName, folder, token, key);

    public Task<CdnFile> LoadFile(string fileName, string[]? folderSegments, CancellationToken token = default, string? key = null) =>
        _service.LoadFile(fileName, folderSegments, token, key);

    public Task PrepareAll(CancellationToken token = default, string? key = null) => _service.PrepareAll(token, key);

    public Task PrepareFolderExact(string? folder, CancellationToken token = default, string? key = null) =>
        CdnServiceExtensions.PrepareFolderExact(_service, folder, token, key);

    public Task PrepareFolderExact(string[] folderSegments, CancellationToken token = default, string? key = null) =>
        _service.PrepareFolderExact(folderSegments, token, key);

    public Task PrepareFolderPrefix(string? folder, CancellationToken token = default, string? key = null) =>
        CdnServiceExtensions.PrepareFolderPrefix(_service, folder, token, key);

    public Task PrepareFolderPrefix(string[] folderSegments, CancellationToken token = default, string? key = null) =>
        _service.PrepareFolderPrefix(folderSegments, token, key);

    public Task PrepareExact(ICollection<string> itemNames, CancellationToken token = default, string? key = null) =>
        _service.PrepareExact(itemNames, token, key);

    public Task<IEnumerable<CdnItemResponse>> GetRemoteItems(CancellationToken token = default, string? key = null) =>
        _service.GetRemoteItems(token, key);
}
