using System.Security.Cryptography;
using System.Text;

namespace Tarvik.Services;

/// <summary>An entry on the disk: version byte, nonce, tag, AES-GCM body. Damage or another password fails; it never gives garbage.</summary>
sealed class EntryCipher(string password)
{
    const byte Version = 1;
    const int NonceBytes = 12;
    const int TagBytes = 16;
    const int HeaderBytes = 1 + NonceBytes + TagBytes;

    // The password ships with the game, so more rounds would only slow its start.
    const int Rounds = 1000;

    readonly byte[] key = Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), "store"u8, Rounds, HashAlgorithmName.SHA256, 32);

    public string Password => password;

    /// <summary>The identifier is sealed in, so that one entry's file can't pass for another's.</summary>
    public byte[] Seal(string identifier, string text)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text);
        byte[] entry = new byte[HeaderBytes + plain.Length];
        entry[0] = Version;
        RandomNumberGenerator.Fill(Nonce(entry));
        using var aes = new AesGcm(key, TagBytes);
        aes.Encrypt(Nonce(entry), plain, entry.AsSpan(HeaderBytes), Tag(entry), Encoding.UTF8.GetBytes(identifier));
        return entry;
    }

    public string Open(string identifier, byte[] entry)
    {
        if (entry.Length < HeaderBytes || entry[0] != Version)
            throw new InvalidDataException("It is no store entry.");
        byte[] plain = new byte[entry.Length - HeaderBytes];
        using var aes = new AesGcm(key, TagBytes);
        aes.Decrypt(Nonce(entry), entry.AsSpan(HeaderBytes), Tag(entry), plain, Encoding.UTF8.GetBytes(identifier));
        return Encoding.UTF8.GetString(plain);
    }

    static Span<byte> Nonce(byte[] entry) => entry.AsSpan(1, NonceBytes);

    static Span<byte> Tag(byte[] entry) => entry.AsSpan(1 + NonceBytes, TagBytes);
}
