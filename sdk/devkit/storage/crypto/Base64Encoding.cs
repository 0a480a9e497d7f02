using System.Text;

namespace Tarvik.Devkit;

/// <summary>Stores text as the Base64 of its UTF-8 bytes. Text that is converted in pieces is encoded piece by piece.</summary>
public sealed class Base64Encoding : Encoding
{
    static readonly Encoding Inner = UTF8;

    public override byte[] GetBytes(string s)
    {
        ArgumentNullException.ThrowIfNull(s);
        return Inner.GetBytes(System.Convert.ToBase64String(Inner.GetBytes(s)));
    }

    public override string GetString(byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        return Inner.GetString(System.Convert.FromBase64String(Inner.GetString(bytes)));
    }

    public override int GetByteCount(char[] chars, int index, int count) => GetBytes(new string(chars, index, count)).Length;

    public override int GetCharCount(byte[] bytes, int index, int count) => GetString(bytes.SubArray(index, count)).Length;

    public override int GetBytes(char[] chars, int charIndex, int charCount, byte[] bytes, int byteIndex)
    {
        byte[] encoded = GetBytes(new string(chars, charIndex, charCount));
        encoded.CopyTo(bytes, byteIndex);
        return encoded.Length;
    }

    public override int GetChars(byte[] bytes, int byteIndex, int byteCount, char[] chars, int charIndex)
    {
        string decoded = GetString(bytes.SubArray(byteIndex, byteCount));
        decoded.CopyTo(chars.AsSpan(charIndex));
        return decoded.Length;
    }

    public override int GetMaxByteCount(int charCount)
    {
        long bound = (4L * Inner.GetMaxByteCount(charCount) + 2) / 3;
        return bound <= int.MaxValue ? (int)bound : throw new ArgumentOutOfRangeException(nameof(charCount));
    }

    public override int GetMaxCharCount(int byteCount) => Inner.GetMaxCharCount(byteCount);

    public override Encoder GetEncoder() => new Base64Encoder(this);

    public override Decoder GetDecoder() => new Base64Decoder(this);

    sealed class Base64Encoder(Base64Encoding enc) : Encoder
    {
        public override int GetByteCount(char[] chars, int index, int count, bool flush) => enc.GetByteCount(chars, index, count);

        public override int GetBytes(char[] chars, int charIndex, int charCount, byte[] bytes, int byteIndex, bool flush) =>
            enc.GetBytes(chars, charIndex, charCount, bytes, byteIndex);
    }

    sealed class Base64Decoder(Base64Encoding enc) : Decoder
    {
        public override int GetCharCount(byte[] bytes, int index, int count) => enc.GetCharCount(bytes, index, count);

        public override int GetChars(byte[] bytes, int byteIndex, int byteCount, char[] chars, int charIndex) =>
            enc.GetChars(bytes, byteIndex, byteCount, chars, charIndex);
    }
}
