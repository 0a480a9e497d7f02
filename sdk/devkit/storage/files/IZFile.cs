namespace Tarvik.Devkit;

/// <summary>A file, perhaps behind wrappers. Errors reach the caller; no handle stays open between calls.</summary>
public interface IZFile
{
    const int DefaultBufferSize = 4096;

    bool Exists();

    /// <summary>The whole stream becomes the file's content.</summary>
    Task SaveAsync(Stream data, int bufferSize = DefaultBufferSize, CancellationToken token = default);

    /// <summary>Adds the stream from where it stands.</summary>
    Task AppendAsync(Stream data, int bufferSize = DefaultBufferSize, CancellationToken token = default);

    /// <summary>The caller closes the stream.</summary>
    Task<Stream> LoadAsync(CancellationToken token = default);

    void Delete();

    DateTime CreatedTimeUtc();

    DateTime LastWriteTimeUtc();
}
