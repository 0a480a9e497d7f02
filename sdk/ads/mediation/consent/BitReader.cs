namespace Tarvik.Ads;

/// <summary>Reads numbers of any width from bytes, the highest bit first.</summary>
public sealed class BitReader(byte[] _data)
{
    int _bitPos;

    /// <summary>Throws behind the end.</summary>
    public uint ReadBits(int count)
    {
        uint value = 0;
        for (; count > 0; count--)
            value = (value << 1) | (ReadBool() ? 1u : 0);
        return value;
    }

    public int ReadInt(int bitCount) => (int)ReadBits(bitCount);

    public bool ReadBool()
    {
        bool bit = (_data[_bitPos / 8] & (0x80 >> (_bitPos % 8))) != 0;
        _bitPos++;
        return bit;
    }

    /// <summary>Skips them: nobody needs the letters of six bits each.</summary>
    public void ReadString6x2(int totalBits) => _bitPos += totalBits;
}
