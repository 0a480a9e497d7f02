namespace Tarvik.Devkit;

/// <summary>A file on the disk. A save replaces it whole or not at all.</summary>
public class ZLocalFile(string filePath) : IZFile
{
    /// <summary>The ending of a save that is under way or was killed.</summary>
    internal const string UnfinishedEnding = ".saving";

    // Writers of one path take turns. Paths share a fixed number of gates, as there is no end to their number.
    static readonly SemaphoreSlim[] gates = [.. Enumerable.Range(0, 16).Select(_ => new SemaphoreSlim(1))];

    public string FilePath => filePath;

    /// <summary>Where a save leaves the content that it replaces; without a path that content is dropped.</summary>
    public string? LastCopyPath { get; init; }

    SemaphoreSlim Gate => gates[(uint)Path.GetFullPath(filePath).GetHashCode() % gates.Length];

    public bool Exists() => File.Exists(filePath);

    public async Task SaveAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default)
    {
        string fresh = filePath + UnfinishedEnding;
        foreach (string? place in new[] { filePath, fresh, LastCopyPath })
        {
            if (place != null)
                Files.MakeRoomFor(Path.GetFullPath(place));
        }
        if (data.CanSeek)
            data.Position = 0;

        await Gate.WaitAsync(token).ConfigureAwait(false);
        try
        {
            await WriteToDisk(fresh, FileMode.Create, data, bufferSize, token).ConfigureAwait(false);
            Files.PutInPlace(fresh, filePath, LastCopyPath);
        }
        catch when (File.Exists(fresh))
        {
            File.Delete(fresh);
            throw;
        }
        finally
        {
            Gate.Release();
        }
    }

    public async Task AppendAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default)
    {
        await Gate.WaitAsync(token).ConfigureAwait(false);
        try
        {
            await WriteToDisk(filePath, FileMode.Append, data, bufferSize, token).ConfigureAwait(false);
        }
        finally
        {
            Gate.Release();
        }
    }

    public Task<Stream> LoadAsync(CancellationToken token = default) =>
        Task.FromResult<Stream>(new FileStream(filePath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));

    public void Delete() => File.Delete(filePath);

    public DateTime CreatedTimeUtc() => File.GetCreationTimeUtc(filePath);

    public DateTime LastWriteTimeUtc() => File.GetLastWriteTimeUtc(filePath);

    static async Task WriteToDisk(string path, FileMode mode, Stream data, int bufferSize, CancellationToken token)
    {
        using var file = new FileStream(path, mode, FileAccess.Write, FileShare.Read, bufferSize, useAsync: true);
        await data.CopyToAsync(file, bufferSize, token).ConfigureAwait(false);
        file.Flush(flushToDisk: !App.Unseen);
    }
}
