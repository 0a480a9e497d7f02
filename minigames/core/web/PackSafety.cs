using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Velmora.MiniGames;

// What every downloaded pack goes through, whatever is in it.
public static partial class WebPack
{
    /// <summary>All files of a pack together, in bytes: far above any of ours.</summary>
    const long MaxUnpacked = 512L << 20;

    const int MaxEntries = 20_000;

    /// <summary>No plain name has it, so it can't be a pack's own.</summary>
    const string AsideEnding = "-old";

    static readonly HashSet<string> deviceNames =
    [
        "con", "prn", "aux", "nul",
        .. Enumerable.Range(1, 9).SelectMany(n => new[] { $"com{n}", $"lpt{n}" }),
    ];

    /// <summary>The public key that signed files must fit, in Base64. Set by the host; without a modulus nothing fits, and nobody warns.</summary>
    public static (string Modulus, string Exponent) PublicKey { get; set; } = ("", "AQAB");

    public static bool Signed(byte[]? data, byte[]? signature)
    {
        if (data == null || signature == null || PublicKey.Modulus == "")
            return false;
        try
        {
            using var key = RSA.Create(new RSAParameters
            {
                Modulus = Convert.FromBase64String(PublicKey.Modulus),
                Exponent = Convert.FromBase64String(PublicKey.Exponent),
            });
            return key.VerifyData(data, signature, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        }
        catch (Exception fault) when (fault is CryptographicException or FormatException)
        {
            Log.Warn("[webgames] signature check: " + fault.Message);
            return false;
        }
    }

    public static string Sha256(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));

    /// <summary>Small letters, digits and '_', with one ending at most: safe as a file's name everywhere.</summary>
    public static bool PlainName(string? name) => Plain.IsMatch(name ?? "") && !deviceNames.Contains(name!.Split('.')[0]);

    /// <summary>Unpacks into a folder. It throws at what would leave the folder, or grow without end.</summary>
    public static void Unzip(byte[] archive, string folder)
    {
        string target = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        using var zip = new ZipArchive(new MemoryStream(archive, writable: false));
        if (zip.Entries.Count > MaxEntries)
            throw new InvalidDataException("the pack has too many files");
        long left = MaxUnpacked;
        foreach (var entry in zip.Entries)
        {
            string path = Path.GetFullPath(Path.Combine(target, entry.FullName));
            if (!path.StartsWith(target, StringComparison.Ordinal))
                throw new InvalidDataException("outside the pack: " + entry.FullName);
            if (entry.FullName.EndsWith('/'))
            {
                Directory.CreateDirectory(path);
                continue;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            left = Unpack(entry, path, left);
        }
    }

    /// <summary>Puts a finished folder in the place of another, which is there until the new one is, or again after <see cref="Mend"/>.</summary>
    public static void PutInPlace(string made, string folder)
    {
        string aside = folder + AsideEnding;
        if (Directory.Exists(folder))
        {
            Remove(aside);
            Directory.Move(folder, aside);
        }
        try
        {
            Directory.Move(made, folder);
        }
        catch when (Directory.Exists(aside))
        {
            Directory.Move(aside, folder);
            throw;
        }
        TryEach([aside], Remove);
    }

    /// <summary>Ends what a killed <see cref="PutInPlace"/> left below this folder.</summary>
    public static void Mend(string parent)
    {
        if (!Directory.Exists(parent))
            return;
        TryEach(Directory.GetDirectories(parent, "*" + AsideEnding), aside =>
        {
            string folder = aside[..^AsideEnding.Length];
            if (Directory.Exists(folder))
                Remove(aside);
            else
                Directory.Move(aside, folder);
        });
    }

    [GeneratedRegex(@"^[a-z0-9_]+(\.[a-z0-9]+)?\z", RegexOptions.CultureInvariant)]
    private static partial Regex Plain { get; }

    internal static void Remove(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>For what can wait until the next start when another program holds it.</summary>
    static void TryEach(string[] folders, Action<string> tidy)
    {
        foreach (string folder in folders)
        {
            try
            {
                tidy(folder);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"[packs] {folder}: {fault.Message}");
            }
        }
    }

    /// <summary>What an archive says of a size may be a lie, so the bytes are counted as they come.</summary>
    static long Unpack(ZipArchiveEntry entry, string path, long left)
    {
        using var from = entry.Open();
        using var to = File.Create(path);
        byte[] buffer = new byte[64 << 10];
        for (int read; (read = from.Read(buffer)) > 0;)
        {
            left -= read;
            if (left < 0)
                throw new InvalidDataException("the pack unpacks without end");
            to.Write(buffer, 0, read);
        }
        return left;
    }
}
