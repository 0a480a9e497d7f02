using System.Buffers.Binary;

namespace Tarvik.Devkit;

/// <summary>
/// Keeps a file from being plain text; it keeps no secret, because the key travels in it.
/// The file is the key's length (32 bits, little-endian), the key, the IV and the AES-CBC body. One caller at a time.
/// </summary>
public class ZAesSimpleFile(IZFile baseFile) : ZFileWrapper
{
    const string Corrupted = "The data is corrupted.";

    byte[]? _encryptKey;

    public override IZFile BaseFile => baseFile;

    public override Task SaveAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default) =>
        baseFile.SaveAsync(Encrypt(data), bufferSize, token);

    public override async Task<Stream> LoadAsync(CancellationToken token = default)
    {
        var stored = await baseFile.LoadAsync(token).ConfigureAwait(false);
        try
        {
            return Decrypt(stored);
        }
        catch
        {
            stored.Dispose();
            throw;
        }
    }

    /// <summary>Rewrites the whole file, which must exist, and closes <paramref name="data"/>.</summary>
    public override async Task AppendAsync(Stream data, int bufferSize = IZFile.DefaultBufferSize, CancellationToken token = default)
    {
        using var whole = new MemoryStream();
        using (var both = (await LoadAsync(token).ConfigureAwait(false)).Concat(data))
            await both.CopyToAsync(whole, bufferSize, token).ConfigureAwait(false);
        whole.Position = 0;
        await SaveAsync(whole, bufferSize, token).ConfigureAwait(false);
    }

    Stream Encrypt(Stream data)
    {
        _encryptKey ??= AesService.GenerateAesKey();
        byte[] length = new byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, _encryptKey.Length);
        return new MemoryStream(length).Concat(new MemoryStream(_encryptKey), AesService.Encrypt(_encryptKey, data).Concat());
    }

    Stream Decrypt(Stream stored)
    {
        if (stored.Length == 0)
        {
            stored.Dispose();
            return new MemoryStream();
        }
        int keyLength = BinaryPrimitives.ReadInt32LittleEndian(stored.ReadOrFail(sizeof(int), Corrupted));
        if (keyLength < 0 || keyLength > stored.Length)
            throw new IOException(Corrupted);

        byte[] key = stored.ReadOrFail(keyLength, Corrupted);
        var plain = AesService.Decrypt(key, new AesEncrypted(stored));
        // Only now: a damaged file's unusable key would make every later save fail.
        _encryptKey = key;
        return plain;
    }
}

public static class ZAesSimpleFileExtensions
{
    public static ZAesSimpleFile AesSimpleEncrypt(this IZFile file) => new(file);
}
