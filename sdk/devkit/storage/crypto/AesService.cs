using System.Security.Cryptography;

namespace Tarvik.Devkit;

/// <summary>AES over streams. The work is done while the returned stream is read; closing it closes its source.</summary>
public static class AesService
{
    public const CipherMode kDefaultCipherMode = CipherMode.CBC;
    public const PaddingMode kDefaultPaddingMode = PaddingMode.PKCS7;

    const int KeyBytes = 32;

    public static byte[] GenerateAesKey() => RandomNumberGenerator.GetBytes(KeyBytes);

    public static string GenerateAesKeyStr() => Convert.ToBase64String(GenerateAesKey());

    public static AesEncrypted Encrypt(byte[] key, Stream content)
    {
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(content);
        using var aes = Create(key, RandomNumberGenerator.GetBytes(AesEncrypted.IvBytes));
        return new AesEncrypted(Through(aes.CreateEncryptor, content, "Encryption failed."), aes.IV);
    }

    /// <summary>A wrong key or damaged data shows only when the end is read.</summary>
    public static Stream Decrypt(byte[] key, AesEncrypted encrypted)
    {
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(encrypted);
        using var aes = Create(key, encrypted.Iv);
        return Through(aes.CreateDecryptor, encrypted.Data, "Decryption failed. Data may be corrupted or key/IV is incorrect.");
    }

    static Aes Create(byte[] key, byte[] iv)
    {
        var aes = Aes.Create();
        aes.Mode = kDefaultCipherMode;
        aes.Padding = kDefaultPaddingMode;
        aes.Key = key;
        aes.IV = iv;
        return aes;
    }

    static CryptoStream Through(Func<ICryptoTransform> transform, Stream source, string failure)
    {
        try
        {
            return new CryptoStream(source, transform(), CryptoStreamMode.Read);
        }
        catch (Exception cause)
        {
            throw new CryptographicException(failure, cause);
        }
    }
}

/// <summary>Enciphered data with its IV.</summary>
public sealed class AesEncrypted(Stream data, byte[] iv)
{
    internal const int IvBytes = 16;

    /// <summary>From a stream that begins with the IV.</summary>
    public AesEncrypted(Stream concat) : this(concat, concat.ReadOrFail(IvBytes, "Concat data corrupted"))
    {
    }

    public byte[] Iv => iv;
    public Stream Data => data;

    public Stream Concat() => new MemoryStream(iv).Concat(data);
}
