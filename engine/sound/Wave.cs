/*
 * Turns the bytes of a RIFF wave file into a Clip of float samples. Decode walks the chunks and
 * remembers the format chunk; the first data chunk ends the walk and goes with it to Read, which
 * checks both and converts the samples through Sample. A file whose data comes before its format
 * gives null, as does a sample form that Read does not list.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reads wave files with whole samples of 8, 16, 24 or 32 bits, or float ones.</summary>
public static class Wave
{
    const int Whole = 1, Float = 3, Extensible = 0xFFFE;

    /// <summary>None when the bytes are no such file, or are cut within a sample.</summary>
    public static Clip? Decode(ReadOnlySpan<byte> file, string name)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
            return null;
        ReadOnlySpan<byte> format = default;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]);
            // 8L makes the sum a long, so that a size near 4 GB cannot wrap round. A chunk that
            // claims more than is left is cut to the rest.
            var chunk = rest[8..(int)Math.Min(rest.Length, 8L + size)];
            if (rest[..4].SequenceEqual("fmt "u8))
                format = chunk;
            else if (rest[..4].SequenceEqual("data"u8))
                return Read(format, chunk, name);
            // Chunks start at even offsets: one of 5 bytes takes 8 + 5 + 1 = 14.
            rest = rest[(int)Math.Min(rest.Length, 8L + size + (size & 1))..];
        }
        return null;
    }

    static Clip? Read(ReadOnlySpan<byte> format, ReadOnlySpan<byte> data, string name)
    {
        if (format.Length < 16)
            return null;
        int kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        int channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        int rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        int bits = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]);
        // The extensible form keeps its real kind at offset 24. In a shorter chunk the kind stays
        // 0xFFFE and is refused below.
        if (kind == Extensible && format.Length >= 26)
            kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);
        if (channels == 0 || rate <= 0 || (kind, bits) is not ((Whole, 8 or 16 or 24 or 32) or (Float, 32)))
            return null;

        int bytes = bits / 8;
        // The data must hold whole frames: 16-bit stereo needs a multiple of 4 bytes. Empty data
        // passes and gives a clip without samples.
        if (data.Length % (bytes * channels) != 0)
            return null;
        float[] samples = new float[data.Length / bytes];
        if (kind == Float)
            data.CopyTo(MemoryMarshal.AsBytes(samples.AsSpan()));
        else
        {
            for (int i = 0; i < samples.Length; i++)
                samples[i] = Sample(data.Slice(i * bytes, bytes));
        }
        return new Clip(name, samples, channels, rate);
    }

    /// <summary>
    /// Samples of 8 bits are unsigned around 128, so 0 gives -1 and 255 gives 127/128. With 24 bits
    /// the top byte is cast to sbyte to carry the sign: FF FF FF is -1, not 16777215.
    /// </summary>
    static float Sample(ReadOnlySpan<byte> at) => at.Length switch
    {
        1 => (at[0] - 128) / 128f,
        2 => BinaryPrimitives.ReadInt16LittleEndian(at) / 32768f,
        3 => ((sbyte)at[2] << 16 | at[1] << 8 | at[0]) / 8388608f,
        _ => BinaryPrimitives.ReadInt32LittleEndian(at) / 2147483648f,
    };
}
