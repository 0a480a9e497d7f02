/*
 * Walks a byte array with one cursor: the reads take their bytes through Next, which moves
 * Position on, so they must come in the order in which the values were written. Numbers are
 * little-endian on any machine.
 */
using System.Buffers.Binary;
using System.Text;

namespace Tarvik.Services.Network;

/// <summary>Reads what <see cref="ZBinaryWriter"/> writes. Reading past the end throws.</summary>
public sealed class ZBinaryReader(byte[] bytes)
{
    public int Position { get; private set; }

    public void Reset() => Position = 0;

    public int ReadInt() => BinaryPrimitives.ReadInt32LittleEndian(Next(sizeof(int)));

    public long ReadLong() => BinaryPrimitives.ReadInt64LittleEndian(Next(sizeof(long)));

    public ushort ReadUShort() => BinaryPrimitives.ReadUInt16LittleEndian(Next(sizeof(ushort)));

    public float ReadFloat() => BinaryPrimitives.ReadSingleLittleEndian(Next(sizeof(float)));

    public bool ReadBool() => Next(1)[0] != 0;

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    /// <summary>
    /// The length before it counts UTF-8 bytes, not characters: "é" has 2.
    /// </summary>
    public string ReadString() => Encoding.UTF8.GetString(Next(ReadUShort()));

    /// <summary>
    /// A negative length reads as an empty array.
    /// </summary>
    public byte[] ReadBytes() => Next(Math.Max(0, ReadInt())).ToArray();

    ReadOnlySpan<byte> Next(int count)
    {
        var next = bytes.AsSpan(Position, count);
        Position += count;
        return next;
    }
}
