using System.Security.Cryptography;

namespace Tarvik.Services.Cdn;

/// <summary>
/// Passes a download on, and throws at its end when it isn't what was announced. A save that reads it then leaves the old file as it was.
/// </summary>
sealed class DigestCheckedStream(Stream inner, string md5) : ForwardStream
{
    readonly IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
    bool ended;

    public override long Length => inner.Length;

    public override long Position
    {
        get => inner.Position;
        set => throw new NotSupportedException();
    }

    public override int Read(byte[] buffer, int offset, int count) => Seen(buffer.AsSpan(offset, count), inner.Read(buffer, offset, count));

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken token = default)
    {
        int read = await inner.ReadAsync(buffer, token).ConfigureAwait(false);
        return Seen(buffer.Span, read);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            inner.Dispose();
            hash.Dispose();
        }
        base.Dispose(disposing);
    }

    int Seen(Span<byte> buffer, int read)
    {
        if (read > 0 || buffer.IsEmpty)
        {
            hash.AppendData(buffer[..read]);
            return read;
        }
        if (!ended && !Convert.ToHexString(hash.GetHashAndReset()).Equals(md5, StringComparison.OrdinalIgnoreCase))
            throw new HttpRequestException("The file that came isn't the one that was announced.");
        ended = true;
        return 0;
    }
}
