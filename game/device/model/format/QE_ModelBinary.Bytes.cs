/*
 * Writes numbers and texts into a growing buffer and reads them back from a bounded slice of one.
 * The larger items rest on the smaller: texts and zigzags start from Var, and Var from Byte.
 * Nothing in the bytes tells the type of a value, so the reader has to make the matching calls in
 * the order in which they were written. The helpers at the end handle a whole set of StreamCount
 * writers, matched by index.
 */
using System.Buffers.Binary;
using System.Text;

namespace Velmora.Device;

// The primitives that every stream is made of: bytes, varints, zigzags, floats and texts, all little-endian.
public static partial class QE_ModelBinary
{
    public sealed class Writer(int capacity)
    {
        /// <summary>
        /// Zigzag doubles a value, so -2^30 to 2^30 - 1 becomes 0 to 2^31 - 1, which is just what
        /// Var can take.
        /// </summary>
        const int ZigRange = 1 << 30;

        /// <summary>
        /// Need grows the buffer by doubling, which would never get anywhere from a length of zero.
        /// </summary>
        byte[] buffer = new byte[Math.Max(capacity, 16)];

        public int Length { get; private set; }

        public void Need(int extra)
        {
            long size = buffer.Length;
            while (size < (long)Length + extra)
                size *= 2;
            if (size > buffer.Length)
                Array.Resize(ref buffer, (int)Math.Min(size, Array.MaxLength));
        }

        public void Byte(int value)
        {
            Need(1);
            buffer[Length++] = (byte)value;
        }

        public void Var(int value)
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            // Seven bits go into each byte, the lowest first, and the high bit says that more
            // follow: 300 becomes AC 02.
            for (; value >= 0x80; value >>= 7)
                Byte(value | 0x80);
            Byte(value);
        }

        public void Zig(long value)
        {
            if (value is < -ZigRange or >= ZigRange)
                throw new ArgumentOutOfRangeException(nameof(value));
            // The sign moves to the lowest bit, so 0, -1, 1, -2 become 0, 1, 2, 3 and small values
            // of either sign take one byte.
            Var((int)(value << 1 ^ value >> 63));
        }

        public void Float(float value)
        {
            Need(4);
            BinaryPrimitives.WriteSingleLittleEndian(buffer.AsSpan(Length), value);
            Length += 4;
        }

        public void Floats(float[] values, int count)
        {
            for (int i = 0; i < count; i++)
                Float(values[i]);
        }

        public void Bytes(ReadOnlySpan<byte> bytes)
        {
            Need(bytes.Length);
            bytes.CopyTo(buffer.AsSpan(Length));
            Length += bytes.Length;
        }

        /// <summary>
        /// A null text is stored as length 0 and reads back as an empty string.
        /// </summary>
        public void Text(string? text)
        {
            byte[] bytes = Encoding.UTF8.GetBytes(text ?? "");
            Var(bytes.Length);
            Bytes(bytes);
        }

        public void Append(Writer other) => Bytes(other.buffer.AsSpan(0, other.Length));

        public byte[] ToArray() => buffer[..Length];
    }

    /// <summary>
    /// The parameter at is the moving cursor and end is exclusive, so a reader can cover one slice
    /// of a larger buffer.
    /// </summary>
    public sealed class Reader(byte[] buffer, int at, int end)
    {
        public bool AtEnd => at == end;

        public int Position => at;

        /// <summary>Refuses a count of values, each at least a byte long, before anything is allocated for them.</summary>
        public void Expect(long count)
        {
            if (count > end - at)
                throw Bad("read past the end.");
        }

        public byte Byte() => at < end ? buffer[at++] : throw Bad("read past the end.");

        public int Var()
        {
            int value = 0;
            // Five bytes are enough for 32 bits. A result with bit 31 set is refused, so callers
            // get zero or more.
            for (int shift = 0; shift < 35; shift += 7)
            {
                byte next = Byte();
                value |= (next & 0x7F) << shift;
                if (next < 0x80)
                    return value >= 0 ? value : throw Bad("negative varint.");
            }
            throw Bad("varint too long.");
        }

        public int Count(int limit)
        {
            int count = Var();
            return count <= limit ? count : throw Bad($"count {count} over {limit}.");
        }

        public int Zig()
        {
            int value = Var();
            return value >> 1 ^ -(value & 1);
        }

        public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Take(4, "float past the end."));

        public float[] Floats(int count)
        {
            float[] values = new float[count];
            for (int i = 0; i < count; i++)
                values[i] = Float();
            return values;
        }

        public byte[] Bytes(int size) => Take(size, "bytes past the end.").ToArray();

        /// <summary>
        /// The limit counts UTF-8 bytes, not characters.
        /// </summary>
        public string Text(int limit) => Encoding.UTF8.GetString(Take(Count(limit), "string past the end."));

        ReadOnlySpan<byte> Take(int size, string complaint)
        {
            // Comparing with what is left avoids the sum at + size, which could overflow for a
            // large size.
            if (size > end - at)
                throw Bad(complaint);
            at += size;
            return buffer.AsSpan(at - size, size);
        }
    }

    static Writer[] NewStreams(int capacity) => [.. Enumerable.Range(0, StreamCount).Select(_ => new Writer(capacity))];

    static long TotalLength(Writer[] streams) => streams.Sum(stream => (long)stream.Length);

    static void AppendAll(Writer[] streams, Writer[] parts)
    {
        for (int i = 0; i < StreamCount; i++)
            streams[i].Append(parts[i]);
    }
}
