using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Velmora.Device;

/// <summary>Gzip for model files and level texts. Both can come from outside, so unpacking always has a limit.</summary>
public static class Packing
{
    public static byte[] Gzip(byte[] bytes, CompressionLevel level)
    {
        var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, level))
            gzip.Write(bytes);
        return packed.ToArray();
    }

    public static byte[] Gunzip(byte[] bytes, long limit)
    {
        using var gzip = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress);
        byte[] unpacked = ReadAll(gzip, limit, expected: 4L * bytes.Length);

        // The decompressor simply stops where a file was cut. A whole one ends with the length of its content.
        bool whole = bytes.Length == 0 || (bytes.Length >= 4 && BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(^4)) == unpacked.Length);
        return whole ? unpacked : throw new InvalidDataException("it is cut short");
    }

    /// <summary>UTF-8, without the byte-order mark that an editor may have put in front.</summary>
    public static string Text(ReadOnlySpan<byte> bytes) => Encoding.UTF8.GetString(bytes is [0xEF, 0xBB, 0xBF, .. var rest] ? rest : bytes);

    /// <exception cref="InvalidDataException">The stream is damaged, or gives more than <paramref name="limit"/> bytes.</exception>
    public static byte[] ReadAll(Stream stream, long limit, long expected)
    {
        limit = Math.Min(limit, Array.MaxLength);
        var all = new MemoryStream((int)Math.Min(expected, limit));
        Span<byte> chunk = stackalloc byte[16384];
        for (int read; (read = stream.Read(chunk)) > 0;)
        {
            if (all.Length + read > limit)
                throw new InvalidDataException($"it unpacks to more than {limit} bytes");
            all.Write(chunk[..read]);
        }
        return all.ToArray();
    }
}
