namespace Tarvik.Devkit;

public interface ICryptographer
{
    CryptoBlock Encrypt(CryptoBlock block);

    CryptoBlocks Encrypt(CryptoBlocks blocks);

    CryptoBlock Decrypt(CryptoBlock block);

    CryptoBlocks Decrypt(CryptoBlocks blocks);
}

/// <summary>Enciphers under one key. A block is its IV followed by the AES-CBC body.</summary>
public class AesParser(byte[] key) : ICryptographer
{
    /// <summary>From a key in Base64.</summary>
    public AesParser(string key) : this(Convert.FromBase64String(key))
    {
    }

    public virtual CryptoBlock Encrypt(CryptoBlock block) => new(AesService.Encrypt(key, block.Stream).Concat());

    public virtual CryptoBlocks Encrypt(CryptoBlocks blocks) => new(blocks.Select(Encrypt));

    public virtual CryptoBlock Decrypt(CryptoBlock block) => new(AesService.Decrypt(key, new AesEncrypted(block.Stream)));

    public virtual CryptoBlocks Decrypt(CryptoBlocks blocks) => new(blocks.Select(Decrypt));
}

public class NoCrypto : ICryptographer
{
    public static readonly NoCrypto Instance = new();

    public virtual CryptoBlock Encrypt(CryptoBlock block) => block;

    public virtual CryptoBlocks Encrypt(CryptoBlocks blocks) => blocks;

    public virtual CryptoBlock Decrypt(CryptoBlock block) => block;

    public virtual CryptoBlocks Decrypt(CryptoBlocks blocks) => blocks;
}
