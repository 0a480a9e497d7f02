using System.IO.Compression;

namespace Velmora.Device;

/// <summary>
/// The QEM model format: "QEM", a version, the lengths of eleven streams, and the streams. Values of one kind share a stream,
/// which is what lets gzip shrink the whole. Files come from outside, so the reader trusts no count before it has seen the bytes.
/// </summary>
public static partial class QE_ModelBinary
{
    public const byte Magic0 = (byte)'Q', Magic1 = (byte)'E', Magic2 = (byte)'M';
    public const byte Version = 7;

    public const int StreamCount = 11;
    public const int StreamStructure = 0, StreamIndices = 1, StreamVertexPositions = 2, StreamTextures = 10;

    public const int MaxListCount = 1 << 20;
    public const int MaxNameLength = 4096;
    public const int MaxTextureSide = 32768;
    public const int MaxTextureBytes = 1 << 28;
    public const int MaxVertexCount = 1 << 24;
    public const int MaxIndexCount = 1 << 26;
    public const int MinNormalBits = 6, MaxNormalBits = 16;

    const int NodeHasPosition = 1, NodeHasRotation = 2, NodeHasScale = 4, NodeHasMesh = 8;
    const int NodeInactive = 16, NodeMeshTangents = 32, NodeMeshNamed = 64, NodeMeshShared = 128;
    const int MaterialHasMetallicRoughness = 1, MaterialHasBaseColorTexture = 2;
    const int MaterialHasEmissiveTexture = 4, MaterialTextureTransform = 8;
    const int TextureLinear = 1, TextureMipmaps = 2;
    const int HasNormals = 1, HasUv0 = 2, HasUv1 = 4, HasColors = 8, AllChannels = 15;
    const int ModePlain = 0, ModeCopy = 1;

    // A real model unpacks to a few times its size, a gzip bomb to a thousand.
    const int FreeUnpackedBytes = 512 << 10, MaxUnpackRatio = 32;

    // The stream of each component of a channel.
    static readonly int[] PositionStreams = [3, 4, 5];
    static readonly int[] NormalStreams = [6, 6];
    static readonly int[] Uv0Streams = [7, 7];
    static readonly int[] Uv1Streams = [8, 8];
    static readonly int[] ColorStreams = [9, 9, 9, 9];

    public static byte[] ToBytes(QE_ModelData model, QE_ModelQuantize? quantize = null) => Gzip(Write(model, quantize));

    public static string ToText(QE_ModelData model, QE_ModelQuantize? quantize = null) => QE_ModelBase85.Encode(ToBytes(model, quantize));

    public static QE_ModelData FromBytes(byte[]? compressed)
    {
        if (compressed is not { Length: > 0 })
            throw Bad("empty data.");
        return ReadPacked(() => compressed);
    }

    /// <summary>Reads the model text form, or plain Base64.</summary>
    public static QE_ModelData FromText(string? text)
    {
        if (string.IsNullOrEmpty(text))
            throw Bad("empty text.");
        string trimmed = text.Trim();
        return ReadPacked(() => QE_ModelBase85.IsEncoded(trimmed) ? QE_ModelBase85.Decode(trimmed) : Convert.FromBase64String(trimmed));
    }

    public static bool IsBinary(byte[]? bytes) => bytes is [Magic0, Magic1, Magic2, _, ..];

    public static byte[] Gzip(byte[] bytes) => Packing.Gzip(bytes, CompressionLevel.Optimal);

    public static byte[] Gunzip(byte[] bytes) => Packing.Gunzip(bytes, FreeUnpackedBytes + (long)MaxUnpackRatio * bytes.Length);

    static QE_ModelData ReadPacked(Func<byte[]> packed)
    {
        byte[] blob;
        try
        {
            blob = Gunzip(packed());
        }
        catch (Exception fault) when (fault is InvalidDataException or IOException or FormatException)
        {
            throw Bad($"cannot decompress ({fault.Message}).");
        }
        return IsBinary(blob) ? Read(blob) : throw Bad("not a QEM blob.");
    }

    static int FlagIf(bool condition, int flag) => condition ? flag : 0;

    static bool Has(int flags, int flag) => (flags & flag) != 0;

    static FormatException Bad(string what) => new("QE_ModelBinary: " + what);

    static InvalidOperationException Unwritable(string what) => new("QE_ModelBinary: " + what);
}
