/*
 * Turns a message into compact text and back; Peer packs what it sends when Compresses is set, and
 * GameHost unpacks what arrives wrapped.
 */
using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The packed form of a message: JSON, gzip, Base64.</summary>
static class Packing
{
    public static string Pack(JObject message)
    {
        using var packed = new MemoryStream();
        // The gzip stream must be closed before ToArray, or the end of the data would be missing.
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(message.ToString(Formatting.None)));
        return Convert.ToBase64String(packed.ToArray());
    }

    public static JToken Unpack(string packed)
    {
        using var text = new StreamReader(new GZipStream(new MemoryStream(Convert.FromBase64String(packed)), CompressionMode.Decompress), Encoding.UTF8);
        return Received.Parsed(text.ReadToEnd());
    }
}
