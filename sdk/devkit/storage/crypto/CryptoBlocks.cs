using System.Text;

namespace Tarvik.Devkit;

/// <summary>The bytes of a stream from where it stands. Reading them uses them up.</summary>
public class CryptoBlock(Stream stream)
{
    public CryptoBlock(byte[] bytes) : this(new MemoryStream(bytes))
    {
    }

    public CryptoBlock(string shortStr, Encoding? encoding = null) : this((encoding ?? Encoding.UTF8).GetBytes(shortStr))
    {
    }

    public Stream Stream => stream;

    public byte[] AsBytes() => stream.ReadToEnd();

    public string AsStr(Encoding? encoding = null) => (encoding ?? Encoding.UTF8).GetString(AsBytes());
}

public class CryptoBlocks(IEnumerable<CryptoBlock> collection) : List<CryptoBlock>(collection)
{
    public CryptoBlocks() : this(Enumerable.Empty<CryptoBlock>())
    {
    }

    /// <summary>The text's bytes cut into blocks of <paramref name="chunkSize"/>, which is at least 1.</summary>
    public CryptoBlocks(string longStr, Encoding encoding, int chunkSize)
        : this(encoding.GetBytes(longStr).Chunk(chunkSize).Select(chunk => new CryptoBlock(chunk)))
    {
    }

    public CryptoBlocks(string longStr, int chunkSize) : this(longStr, Encoding.UTF8, chunkSize)
    {
    }

    public CryptoBlocks(IEnumerable<string> shortStrings, Encoding? encoding = null)
        : this(shortStrings.Select(text => new CryptoBlock(text, encoding)))
    {
    }

    public Stream AsStream() => new ConcatenatedStream([.. this.Select(block => block.Stream)]);

    public byte[] AsBytes() => AsStream().ReadToEnd();

    public string AsStr(Encoding? encoding = null) => (encoding ?? Encoding.UTF8).GetString(AsBytes());

    public List<string> AsStringList(Encoding? encoding = null) => ConvertAll(block => block.AsStr(encoding));

    public List<byte[]> AsBytesList() => ConvertAll(block => block.AsBytes());
}
