/*
 * Turns bytes into text and back, four bytes to five digits, most significant first. Encode fills
 * up the last block with zero bytes and records their number in the second character; Decode uses
 * that number to cut them off again, so five bytes become "~3" and ten digits. Decode checks the
 * marker and the lengths, then hands each group to ValueOf; malformed text ends in a
 * FormatException.
 */
using System.Text;

namespace Velmora.Device;

/// <summary>The text form of a model file: a marker, the number of padding bytes, then Z85 groups.</summary>
public static class QE_ModelBase85
{
    public const char Marker = '~';
    public const string Alphabet = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ.-:+=^!/*?&<>()[]{}@%$#";

    /// <summary>
    /// The inverse of Alphabet, indexed by character code; -1 marks a character that is no digit.
    /// </summary>
    static readonly int[] Values = [.. Enumerable.Range(0, 128).Select(code => Alphabet.IndexOf((char)code))];

    public static bool IsEncoded(string? text) => !string.IsNullOrEmpty(text) && text[0] == Marker;

    public static string Encode(byte[] bytes)
    {
        int pad = (4 - bytes.Length % 4) % 4;
        var text = new StringBuilder().Append(Marker).Append(pad);
        Span<char> digits = stackalloc char[5];
        for (int at = 0; at < bytes.Length; at += 4)
        {
            uint value = 0;
            for (int i = at; i < at + 4; i++)
                value = value << 8 | (i < bytes.Length ? bytes[i] : 0u);
            for (int i = 4; i >= 0; i--, value /= 85)
                digits[i] = Alphabet[(int)(value % 85)];
            text.Append(digits);
        }
        return text.ToString();
    }

    public static byte[] Decode(string text)
    {
        if (!IsEncoded(text) || text.Length < 2)
            throw Bad("missing the leading marker.");
        int pad = text[1] - '0';
        int groups = (text.Length - 2) / 5;
        // Without the last test, "~3" with no groups would ask for an array of -3 bytes.
        if (pad is < 0 or > 3 || (text.Length - 2) % 5 != 0 || 4 * groups < pad)
            throw Bad("wrong length.");

        byte[] bytes = new byte[4 * groups - pad];
        for (int group = 0; group < groups; group++)
        {
            uint value = ValueOf(text.AsSpan(2 + 5 * group, 5));
            for (int i = 0; i < 4 && 4 * group + i < bytes.Length; i++)
                bytes[4 * group + i] = (byte)(value >> 24 - 8 * i);
        }
        return bytes;
    }

    static uint ValueOf(ReadOnlySpan<char> group)
    {
        // Five digits reach 85^5 - 1 = 4437053124, more than a uint holds, so the sum is kept in a
        // long and tested at the end.
        long value = 0;
        foreach (char digit in group)
        {
            if (digit >= Values.Length || Values[digit] < 0)
                throw Bad($"unexpected character '{digit}'.");
            value = value * 85 + Values[digit];
        }
        return value <= uint.MaxValue ? (uint)value : throw Bad("block over 32 bits.");
    }

    static FormatException Bad(string what) => new("QE_ModelBase85: " + what);
}
