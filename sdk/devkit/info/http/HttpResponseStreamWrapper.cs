/*
 * Ties an HTTP reply to the stream of its body, so that a caller who holds only the stream can
 * release both. Reads, writes, seeks and length queries go straight to the inner stream, which
 * therefore decides what is supported. Closing ends in Dispose(bool), which releases the stream
 * first and then the reply.
 */
namespace Tarvik.Devkit;

/// <summary>A reply's body that releases the reply when it is closed.</summary>
public sealed class HttpResponseStreamWrapper(HttpResponseMessage response, Stream innerStream) : Stream
{
    readonly HttpResponseMessage response = response ?? throw new ArgumentNullException(nameof(response));
    readonly Stream inner = innerStream ?? throw new ArgumentNullException(nameof(innerStream));
    bool disposed;

    public override bool CanRead => inner.CanRead;
    public override bool CanSeek => inner.CanSeek;
    public override bool CanWrite => inner.CanWrite;
    public override long Length => inner.Length;

    public override long Position
    {
        get => inner.Position;
        set => inner.Position = value;
    }

    public override int Read(byte[] buffer, int offset, int count) => inner.Read(buffer, offset, count);

    /// <summary>
    /// Passed on explicitly, because the base class would otherwise run the blocking Read on a
    /// worker thread.
    /// </summary>
    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken token) =>
        inner.ReadAsync(buffer, offset, count, token);

    public override void Write(byte[] buffer, int offset, int count) => inner.Write(buffer, offset, count);

    public override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken token) =>
        inner.WriteAsync(buffer, offset, count, token);

    public override void Flush() => inner.Flush();

    public override Task FlushAsync(CancellationToken token) => inner.FlushAsync(token);

    public override long Seek(long offset, SeekOrigin origin) => inner.Seek(offset, origin);

    public override void SetLength(long value) => inner.SetLength(value);

    protected override void Dispose(bool disposing)
    {
        // The flag is set before anything is released, so a repeated close reaches neither the
        // stream nor the reply again.
        if (disposing && !disposed)
        {
            disposed = true;
            inner.Dispose();
            response.Dispose();
        }
        base.Dispose(disposing);
    }
}
