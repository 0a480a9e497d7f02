using System.Security.Cryptography;
using System.Text;

namespace Tarvik.Services;

/// <summary>Short fingerprints by which the server tells whether a text is its own.</summary>
public static class Md5Utils
{
    const int Length = 5;

    public static string GetMd5First5Char(string? text) =>
        Convert.ToBase64String(MD5.HashData(Encoding.UTF8.GetBytes(Normalize(text))))[..Length];

    /// <summary>What an editor may add or change without changing the content doesn't count.</summary>
    public static string Normalize(string? text) => (text ?? "").TrimStart('\uFEFF').Replace("\r\n", "\n");
}
