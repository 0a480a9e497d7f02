/*
 * Splits a glTF file into its JSON tree and its binary chunk, then finds picture bytes by image
 * index without decoding them. Load hands the file to Parse, which checks the container and calls
 * the private constructor. An image leads through a buffer view to a slice of a buffer, or through
 * its own address to ReadUri. Lookups that find nothing give null, while a malformed container
 * throws. FormatOf and SizeOf look at header bytes alone and need no instance.
 */
using System.Buffers.Binary;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>Fetches the picture files out of a glTF file, so that a model can keep them byte for byte.</summary>
public sealed class QE_ModelGlb
{
    public const uint GlbMagic = 0x46546C67, ChunkJson = 0x4E4F534A, ChunkBin = 0x004E4942;

    const int HeaderSize = 12, ChunkHeaderSize = 8;

    readonly JObject json;
    readonly ReadOnlyMemory<byte> bin;
    readonly string? directory;
    /// <summary>
    /// Holds buffers that have their own address. A failed read is kept as null, so it isn't tried
    /// again.
    /// </summary>
    readonly Dictionary<int, byte[]?> buffers = [];

    QE_ModelGlb(JObject json, ReadOnlyMemory<byte> bin, string? directory) => (this.json, this.bin, this.directory) = (json, bin, directory);

    public int ImageCount => (json["images"] as JArray)?.Count ?? 0;

    public static QE_ModelGlb Load(string path) => Parse(File.ReadAllBytes(path), Path.GetDirectoryName(Path.GetFullPath(path)));

    /// <summary>Reads the binary container or a plain glTF document. Relative addresses are looked for in the directory.</summary>
    public static QE_ModelGlb Parse(byte[]? bytes, string? directory)
    {
        if (bytes is not { Length: >= HeaderSize })
            throw Bad("not a glTF file.");
        // Without the magic word the input is taken as plain JSON. There is no binary chunk then,
        // so a buffer without an address yields nothing.
        if (Word(bytes, 0) != GlbMagic)
            return new(JObject.Parse(Packing.Text(bytes)), default, directory);

        JObject? json = null;
        ReadOnlyMemory<byte> bin = default;
        // Neither bytes after the declared length nor a declared length beyond the array are read.
        // The long arithmetic keeps a huge chunk length from wrapping round.
        long total = Math.Min(Word(bytes, 8), bytes.Length);
        for (long at = HeaderSize; at + ChunkHeaderSize <= total;)
        {
            long length = Word(bytes, (int)at);
            uint type = Word(bytes, (int)at + 4);
            at += ChunkHeaderSize;
            if (at + length > total)
                throw Bad("chunk past the end.");
            ReadOnlyMemory<byte> data = bytes.AsMemory((int)at, (int)length);
            if (type == ChunkJson)
                json ??= JObject.Parse(Packing.Text(data.Span));
            if (type == ChunkBin && bin.IsEmpty)
                bin = data;
            // Chunks start at multiples of four: a length of 5 moves on by 8.
            at += (length + 3) / 4 * 4;
        }
        return new(json ?? throw Bad("no JSON chunk."), bin, directory);
    }

    public string ImageName(int i) => (string?)Item("images", i)?["name"] ?? "";

    public string ImageMime(int i) => (string?)Item("images", i)?["mimeType"] ?? "";

    public byte[]? ImageBytes(int i)
    {
        var image = Item("images", i);
        if ((int?)image?["bufferView"] is { } view)
            return BufferView(view);
        return (string?)image?["uri"] is { Length: > 0 } uri ? ReadUri(uri) : null;
    }

    public static QE_ModelImageFormat FormatOf(byte[]? bytes) => bytes switch
    {
        [0xFF, 0xD8, 0xFF, _, ..] => QE_ModelImageFormat.Jpg,
        [0x89, 0x50, 0x4E, 0x47, ..] => QE_ModelImageFormat.Png,
        _ => QE_ModelImageFormat.Unknown,
    };

    /// <summary>Reads a picture's size from its header.</summary>
    public static bool SizeOf(byte[]? bytes, out int width, out int height)
    {
        // A PNG has 8 signature bytes, then a chunk length and type of 4 each, so width lies at 16
        // and height at 20.
        var size = FormatOf(bytes) switch
        {
            QE_ModelImageFormat.Png when bytes!.Length >= 24 =>
                (BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(16)), BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(20))),
            QE_ModelImageFormat.Jpg => JpegSize(bytes!),
            _ => null,
        };
        (width, height) = size ?? default;
        return size != null;
    }

    /// <summary>
    /// Hops from segment to segment until a frame header, which holds height at +5 and width at +7.
    /// A segment's length counts its own two bytes but not the marker, hence 2 + length. C4, C8 and
    /// CC lie in the frame range without being frame headers.
    /// </summary>
    static (int, int)? JpegSize(byte[] bytes)
    {
        int Short(int at) => BinaryPrimitives.ReadUInt16BigEndian(bytes.AsSpan(at));
        for (int at = 2; at + 9 < bytes.Length;)
        {
            byte marker = bytes[at + 1];

            // A marker may be padded with further FFs in front.
            if (bytes[at] != 0xFF || marker == 0xFF)
                at++;
            else if (marker is 0x00 or 0x01 or (>= 0xD0 and <= 0xD8))
                at += 2;
            else if (marker is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (Short(at + 7), Short(at + 5));
            else
                at += 2 + Short(at + 2);
        }
        return null;
    }

    JObject? Item(string list, int index) => (json[list] as JArray)?.ElementAtOrDefault(index) as JObject;

    byte[]? BufferView(int index)
    {
        if (Item("bufferViews", index) is not { } view)
            return null;
        (long offset, long length) = ((long?)view["byteOffset"] ?? 0, (long?)view["byteLength"] ?? 0);
        // Subtracting instead of adding offset and length avoids overflow; negative values are
        // ruled out first.
        if (Buffer((int?)view["buffer"] ?? 0) is not { } buffer || offset < 0 || length < 0 || length > buffer.Length - offset)
            return null;
        return buffer.Slice((int)offset, (int)length).ToArray();
    }

    /// <summary>
    /// A buffer without an address can be the binary chunk if its index is 0.
    /// </summary>
    ReadOnlyMemory<byte>? Buffer(int index)
    {
        if ((string?)Item("buffers", index)?["uri"] is not { Length: > 0 } uri)
            return index == 0 && !bin.IsEmpty ? bin : None;
        if (!buffers.TryGetValue(index, out byte[]? bytes))
            buffers[index] = bytes = ReadUri(uri);
        return bytes ?? None;
    }

    // A plain null would be converted to an empty buffer.
    static ReadOnlyMemory<byte>? None => null;

    byte[]? ReadUri(string uri)
    {
        if (uri.StartsWith("data:", StringComparison.Ordinal))
            return uri.Split(',', 2) is [_, var base64] ? Convert.FromBase64String(base64) : null;
        // Percent escapes are undone first: "my%20wood.png" is looked for as "my wood.png".
        string path = Path.Join(directory, Uri.UnescapeDataString(uri));
        return directory != null && File.Exists(path) ? File.ReadAllBytes(path) : null;
    }

    static uint Word(byte[] bytes, int at) => BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(at));

    static FormatException Bad(string what) => new("QE_ModelGlb: " + what);
}
