namespace Tarvik.Devkit;

/// <summary>Reads several streams one after the other, forwards only. Closing it closes them.</summary>
public sealed class ConcatenatedStream : ForwardStream
{
    readonly Stream[] _streams;
    int _currentIndex;
    long _position;

    public ConcatenatedStream(params Stream[] streams)
    {
        ArgumentNullException.ThrowIfNull(streams);
        if (streams.Any(stream => stream is null))
            throw new ArgumentNullException(nameof(streams), "One of the streams is null");
        if (streams.Any(stream => !stream.CanRead))
            throw new ArgumentException("All streams must be readable", nameof(streams));
        _streams = streams;
    }

    public override long Position
    {
        get => _position;
        set => throw new NotSupportedException();
    }

    /// <summary>Fills the whole request unless every part has ended.</summary>
    public override int Read(byte[] buffer, int offset, int count)
    {
        ValidateBufferArguments(buffer, offset, count);
        int total = 0;
        while (total < count && _currentIndex < _streams.Length)
            total += Advance(_streams[_currentIndex].Read(buffer, offset + total, count - total));
        return total;
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken token = default)
    {
        int total = 0;
        while (total < buffer.Length && _currentIndex < _streams.Length)
            total += Advance(await _streams[_currentIndex].ReadAsync(buffer[total..], token).ConfigureAwait(false));
        return total;
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            Array.ForEach(_streams, stream => stream.Dispose());
        base.Dispose(disposing);
    }

    int Advance(int bytesRead)
    {
        if (bytesRead == 0)
            _currentIndex++;
        _position += bytesRead;
        return bytesRead;
    }
}

public static class StreamExtensions
{
    public static ConcatenatedStream Concat(this Stream one, params Stream[] others) => new([one, .. others]);

    internal static byte[] ReadOrFail(this Stream stream, int count, string failure)
    {
        byte[] bytes = new byte[count];
        return stream.ReadAtLeast(bytes, count, throwOnEndOfStream: false) == count ? bytes : throw new IOException(failure);
    }

    internal static byte[] ReadToEnd(this Stream stream)
    {
        using var buffer = new MemoryStream();
        stream.CopyTo(buffer);
        return buffer.ToArray();
    }
}
