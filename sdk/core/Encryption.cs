using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Tarvik.Core;

/// <summary>Digests of a text's UTF-8 bytes in lower-case hexadecimal. They name things; they protect nothing.</summary>
public static class Encryption
{
    // Store keys are hashed at every save and load, and there are only a few of them.
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<string, string> kCacheMD5 = new();

    public static string MD5(string inputString) => kCacheMD5.GetOrAdd(inputString, HashWithMD5);

    public static string SHA1Hash(string inputString) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(inputString)));

    static string HashWithMD5(string text) =>
        Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
