namespace Tarvik.Devkit;

/// <summary>Passes everything on to another file; a subclass overrides what it changes.</summary>
public abstract class ZFileWrapper : IZFile
{
    public abstract IZFile BaseFile { get; }

    public virtual bool Exists() => BaseFile.Exists();

    public virtual Task SaveAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default) =>
        BaseFile.SaveAsync(data, bufferSize, token);

    public virtual Task AppendAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default) =>
        BaseFile.AppendAsync(data, bufferSize, token);

    public virtual Task<Stream> LoadAsync(CancellationToken token = default) => BaseFile.LoadAsync(token);

    public virtual void Delete() => BaseFile.Delete();

    public virtual DateTime CreatedTimeUtc() => BaseFile.CreatedTimeUtc();

    public virtual DateTime LastWriteTimeUtc() => BaseFile.LastWriteTimeUtc();
}

/// <summary>Deletes its file when it is disposed.</summary>
public class ZTempFile(IZFile file) : ZFileWrapper, IDisposable
{
    public override IZFile BaseFile => file;

    public virtual void Dispose()
    {
        if (Exists())
            Delete();
    }
}

public static class ZTempFileExtensions
{
    public static ZTempFile AsTempFile(this IZFile file) => new(file);
}
