/*
 * Packs values one after another into a byte array: each write claims its bytes through Next,
 * which moves Position and hands back the span to fill. Texts and byte arrays go behind their
 * length, so that a reader can tell where they end; the other values have a fixed size. What has
 * been written is the part of Buffer before Position.
 */
using System.Buffers.Binary;
using System.Text;

namespace Tarvik.Services.Network;

/// <summary>Writes the server's binary values, little-endian, into a buffer that grows.</summary>
public sealed class ZBinaryWriter(byte[] buffer)
{
    public ZBinaryWriter(int capacity) : this(new byte[capacity])
    {
    }

    public byte[] Buffer { get; private set; } = buffer;
    public int Position { get; private set; }

    /// <summary>
    /// Keeps the array with its old bytes, which the next values overwrite.
    /// </summary>
    public void Reset() => Position = 0;

    public byte[] ToArray() => Buffer[..Position];

    public void WriteInt(int value) => BinaryPrimitives.WriteInt32LittleEndian(Next(sizeof(int)), value);

    public void WriteLong(long value) => BinaryPrimitives.WriteInt64LittleEndian(Next(sizeof(long)), value);

    public void WriteUShort(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Next(sizeof(ushort)), value);

    public void WriteFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(Next(sizeof(float)), value);

    public void WriteBool(bool value) => Next(1)[0] = value ? (byte)1 : (byte)0;

    public void WriteVector3(Vector3 value)
    {
        WriteFloat(value.X);
        WriteFloat(value.Y);
        WriteFloat(value.Z);
    }

    /// <summary>Throws for a text that its count of two bytes can't tell.</summary>
    public void WriteString(string? text)
    {
        text ??= "";
        int count = Encoding.UTF8.GetByteCount(text);
        // 65,535 bytes of UTF-8 still fit; one more throws an OverflowException here, before
        // anything is claimed.
        WriteUShort(checked((ushort)count));
        Encoding.UTF8.GetBytes(text, Next(count));
    }

    public void WriteBytes(byte[]? bytes)
    {
        bytes ??= [];
        WriteInt(bytes.Length);
        bytes.CopyTo(Next(bytes.Length));
    }

    Span<byte> Next(int count)
    {
        if (Position + count > Buffer.Length)
        {
            // Doubling keeps copies rare, and the exact need wins where that is too little: with 4
            // bytes full, a long gets max(8, 12) = 12. An array taken from Buffer earlier no
            // longer sees what is written.
            byte[] larger = new byte[Math.Max(Buffer.Length * 2, Position + count)];
            Buffer.CopyTo(larger, 0);
            Buffer = larger;
        }
        Position += count;
        return Buffer.AsSpan(Position - count, count);
    }
}
