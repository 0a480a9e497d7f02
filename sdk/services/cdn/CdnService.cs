using System.Collections.Concurrent;

namespace Tarvik.Services.Cdn;

/// <summary>
/// Keeps the mirror. One party at a time downloads a file; whoever else wants it waits. When the gateway can't be reached, what lies on
/// the disk serves as it is.
/// </summary>
public sealed class CdnService(LocalCdnRepository local, RemoteCdnManageService remote, CdnSetting setting) : ICdnService, IInit
{
    readonly ConcurrentDictionary<CdnItem, (ExecState state, ZLocalFile? file)> _fileStates = new();
    readonly LocalCdnRepository _local = local;
    readonly RemoteCdnManageService _remote = remote;
    readonly CdnSetting _setting = setting;

    public event Action? OnInitComplete;

    /// <summary>Nobody waits for the sync.</summary>
    public Task Init(CancellationToken cancellationToken)
    {
        if (_setting.SyncAllFilesAutomatically)
            Task.Run(() => PrepareAll(), CancellationToken.None).ContinueWith(_ => OnInitComplete?.Invoke(), TaskScheduler.Default);
        return Task.CompletedTask;
    }

    public async Task<CdnFile> LoadFile(string fileName, string[]? folderSegments = null, CancellationToken token = default, string? key = null)
    {
        var item = new CdnItem(fileName, folderSegments);
        while (true)
        {
            token.ThrowIfCancellationRequested();
            if (TryStart(item))
                return await LoadFileInternal(item, token, key).ConfigureAwait(false);
            if (_fileStates[item] is { state: ExecState.Succeed, file: { } file })
                return new CdnFile(file, fileName, folderSegments);
            await Task.Delay(5, token).ConfigureAwait(false);
        }
    }

    public Task PrepareAll(CancellationToken token = default, string? key = null) =>
        Sync(() => _local.ListFilesUsingFolderPrefix([]), () => _remote.GetAll(token, key), null, token);

    public Task PrepareFolderExact(string[] folderSegments, CancellationToken token = default, string? key = null) =>
        Sync(() => _local.ListFilesAtFolderExact(folderSegments), () => _remote.GetByFolderExact(folderSegments, token, key), null, token);

    public Task PrepareFolderPrefix(string[] folderSegments, CancellationToken token = default, string? key = null) =>
        Sync(() => _local.ListFilesUsingFolderPrefix(folderSegments), () => _remote.GetByFolderPrefix(folderSegments, token, key), null, token);

    public Task PrepareExact(ICollection<string> itemNames, CancellationToken token = default, string? key = null) =>
        Sync(() => _local.ListFilesUsingFolderPrefix([]), () => _remote.GetAll(token, key), itemNames, token);

    public async Task<IEnumerable<CdnItemResponse>> GetRemoteItems(CancellationToken token = default, string? key = null) =>
        await RetryUtils.RetryTask(() => _remote.GetAll(token, key), _setting.RetryAttempts, token).ConfigureAwait(false);

    async Task Sync(
        Func<Dictionary<CdnItem, ZLocalFile>> listLocal, Func<Task<List<CdnItemResponse>>> listRemote, ICollection<string>? names,
        CancellationToken token)
    {
        LocalCdnRepository.CleanUpEmptyFolders();
        var localFiles = listLocal();
        List<CdnItemResponse> responses;
        try
        {
            responses = await RetryUtils.RetryTask(listRemote, _setting.RetryAttempts, token).ConfigureAwait(false);
        }
        catch (HttpRequestException)
        {
            foreach (var (item, file) in localFiles)
                Serve(item, file);
            return;
        }
        foreach (var response in names == null
            ? CheckLocalFilesForUpdates(responses, localFiles)
            : CheckLocalFilesForUpdates(names, responses, localFiles))
            await TryUpdateItem(response, token).ConfigureAwait(false);
    }

    IEnumerable<CdnItemResponse> CheckLocalFilesForUpdates(
        ICollection<string> filteredItemNames, IEnumerable<CdnItemResponse> responses, Dictionary<CdnItem, ZLocalFile> localFiles) =>
        CheckLocalFilesForUpdates(
            responses.Where(response => filteredItemNames.Contains(response.fileName)),
            localFiles.Where(pair => filteredItemNames.Contains(pair.Key.fileName)).ToDictionary());

    /// <summary>Yields what must be downloaded, and at the end deletes the files that are no longer listed.</summary>
    IEnumerable<CdnItemResponse> CheckLocalFilesForUpdates(IEnumerable<CdnItemResponse> responses, Dictionary<CdnItem, ZLocalFile> localFiles)
    {
        foreach (var response in responses)
        {
            if (localFiles.Remove(response.CdnItem, out var file) && LocalFileHashRepository.GetFileHash(file) == response.fileHash)
                _fileStates[response.CdnItem] = (ExecState.Succeed, file);
            else if (_fileStates.TryAdd(response.CdnItem, (ExecState.NotStarted, null)))
                yield return response;
        }
        foreach (var file in localFiles.Values)
        {
            try
            {
                file.Delete();
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                // It is tried again at the next sync.
            }
        }
    }

    async Task TryUpdateItem(CdnItemResponse response, CancellationToken cancellationToken)
    {
        if (!TryStart(response.CdnItem))
            return;
        try
        {
            _fileStates[response.CdnItem] = (ExecState.Succeed, await Download(response, cancellationToken).ConfigureAwait(false));
        }
        catch (Exception)
        {
            // Whoever asks for the file tries again, and hears why it can't be had.
            _fileStates[response.CdnItem] = (ExecState.Failed, null);
        }
    }

    async Task<CdnFile> LoadFileInternal(CdnItem item, CancellationToken token, string? key)
    {
        try
        {
            var record = await RetryUtils.RetryTask(
                () => _remote.GetByLocation(item.fileName, item.FolderSegments, token, key), _setting.RetryAttempts, token).ConfigureAwait(false);
            // The place is what was asked for, whatever the record calls itself.
            (record.fileName, record.folderSegments) = (item.fileName, item.FolderSegments);
            var file = await Download(record, token).ConfigureAwait(false);
            _fileStates[item] = (ExecState.Succeed, file);
            return new CdnFile(file, item);
        }
        catch (HttpRequestException) when (OnDisk(item) is not null)
        {
            return new CdnFile(Serve(item, OnDisk(item)!), item);
        }
        catch
        {
            _fileStates[item] = (ExecState.Failed, null);
            throw;
        }
    }

    Task<ZLocalFile> Download(CdnItemResponse response, CancellationToken token) =>
        RetryUtils.RetryTask(() => UpdateItem(response, token), _setting.RetryAttempts, token);

    async Task<ZLocalFile> UpdateItem(CdnItemResponse response, CancellationToken cancellationToken)
    {
        var shell = _local.GetFileShell(response.CdnItem);
        var reply = await new GetRequest(response.url).Execute(cancellationToken).ConfigureAwait(false);
        using var content = new DigestCheckedStream(await reply.SuccessStreamBody().ConfigureAwait(false), response.fileHash);
        await shell.SaveAsync(content, token: cancellationToken).ConfigureAwait(false);
        LocalFileHashRepository.SaveFileHash(shell, response.fileHash);
        return shell;
    }

    /// <summary>True for the one caller that may now download the file.</summary>
    bool TryStart(CdnItem item)
    {
        while (true)
        {
            if (!_fileStates.TryGetValue(item, out var now))
            {
                if (_fileStates.TryAdd(item, (ExecState.Processing, null)))
                    return true;
            }
            else if (!now.state.CanStart())
                return false;
            else if (_fileStates.TryUpdate(item, (ExecState.Processing, null), now))
                return true;
        }
    }

    /// <summary>Hands out the copy on the disk, unless a better one is known.</summary>
    ZLocalFile Serve(CdnItem item, ZLocalFile file) =>
        _fileStates.AddOrUpdate(item, (ExecState.Succeed, file), (_, now) => now.state.IsSuccess() ? now : (ExecState.Succeed, file)).file!;

    ZLocalFile? OnDisk(CdnItem item)
    {
        try
        {
            return _local.TryGetFile(item, out var file) ? file : null;
        }
        catch (ArgumentException)
        {
            return null;
        }
    }
}
