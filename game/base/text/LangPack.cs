using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Base;

/// <summary>The packed form of a device's language table: gzip in Base64, with a hash of the table's text.</summary>
public static class LangPack
{
    public const string Format = "velmora.devicelang/1";

    /// <summary>The pack object, or null when the text is something else.</summary>
    public static JObject? Packed(string? text)
    {
        if (text == null || !text.Contains(Format))
            return null;
        try
        {
            return Read(text) is JObject pack && pack["format"] is JValue { Value: Format } ? pack : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>The table's text: a plain table as it is, null for a pack that is damaged.</summary>
    public static string? Unpack(string? text)
    {
        if (Packed(text) is not { } pack)
            return text;
        try
        {
            byte[] packed = Convert.FromBase64String((string?)pack["data"] ?? "");
            using var gzip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
            var bytes = new MemoryStream();
            gzip.CopyTo(bytes);
            string table = Encoding.UTF8.GetString(bytes.ToArray());
            return Hash16(table) == (string?)pack["hash"] ? table : null;
        }
        catch (Exception e) when (e is FormatException or InvalidDataException or IOException or ArgumentException)
        {
            return null;
        }
    }

    public static string Hash16(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)), 0, 8);

    /// <summary>Reads JSON and leaves texts that look like dates alone: a customer may well say one.</summary>
    public static JToken Read(string json)
    {
        using var reader = new JsonTextReader(new StringReader(json.TrimStart('\uFEFF'))) { DateParseHandling = DateParseHandling.None };
        return JToken.ReadFrom(reader);
    }
}
