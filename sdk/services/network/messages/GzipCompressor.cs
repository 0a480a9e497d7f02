using System.IO.Compression;
using System.Text;

namespace Tarvik.Services.Network;

public interface IMessageCompressor
{
    CSCompressedMessage Compress(CSMessage message);

    SCMessage Decompress(SCCompressedMessage message);
}

/// <summary>A long message as the Base64 text of its packed JSON.</summary>
public sealed class GzipCompressor : IMessageCompressor
{
    /// <summary>No message comes near this. A short text can be made that unpacks without end.</summary>
    internal const int LargestText = 32 * 1024 * 1024;

    public CSCompressedMessage Compress(CSMessage message)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
            gzip.Write(Encoding.UTF8.GetBytes(message.ToJson()));
        return new() { cs_event = ZAMessageAttribute.GetEventName(message), cs_data = Convert.ToBase64String(packed.GetBuffer(), 0, (int)packed.Length) };
    }

    /// <summary>Throws for what is no packed message, or one of a class that nobody knows.</summary>
    public SCMessage Decompress(SCCompressedMessage message)
    {
        var type = ZNetManager.Instance.getSCMessageType(message.sc_event ?? "") ?? throw new InvalidDataException("Its message is unknown.");
        using var packed = new GZipStream(new MemoryStream(Convert.FromBase64String(message.sc_data ?? "")), CompressionMode.Decompress);
        using var text = new MemoryStream();
        byte[] piece = new byte[16 * 1024];
        for (int count; (count = packed.Read(piece)) > 0;)
        {
            if (text.Length + count > LargestText)
                throw new InvalidDataException("It unpacks to more than any message holds.");
            text.Write(piece, 0, count);
        }
        return (SCMessage?)Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length).JsonToObj(type) ?? throw new InvalidDataException("It holds nothing.");
    }
}
