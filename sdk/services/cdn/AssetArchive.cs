using System.IO.Compression;

namespace Tarvik.Services.Cdn;

/// <summary>Things in a zip file, by their path in it: pictures, sprites, wave files, texts and bytes.</summary>
public sealed class AssetArchive : IDisposable
{
    const int MaxAssetBytes = 64 << 20;

    readonly ZipArchive zip;

    AssetArchive(ZipArchive zip) => this.zip = zip;

    /// <summary>None when the bytes are no archive.</summary>
    public static AssetArchive? Open(byte[] file)
    {
        try
        {
            return new AssetArchive(new ZipArchive(new MemoryStream(file, writable: false)));
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>None when it isn't there, can't be read as what is asked for, or is larger than anything that we ship.</summary>
    public object? Load(string assetName, Type type)
    {
        if (Bytes(assetName) is not { } bytes)
            return null;
        if (type == typeof(Texture))
            return Texture.TryDecode(bytes, mips: true);
        if (type == typeof(Sprite))
            return Texture.TryDecode(bytes, mips: true) is { } picture ? new Sprite(picture) { Name = assetName } : null;
        if (type == typeof(Clip))
            return Wave.Decode(bytes, assetName);
        if (type == typeof(string))
            return System.Text.Encoding.UTF8.GetString(bytes);
        return type == typeof(byte[]) ? bytes : null;
    }

    public void Dispose() => zip.Dispose();

    byte[]? Bytes(string assetName)
    {
        // What the archive says of a size may be a lie, so reading stops there too.
        if (zip.GetEntry(assetName) is not { Length: <= MaxAssetBytes } entry)
            return null;
        try
        {
            using var stream = entry.Open();
            byte[] bytes = new byte[entry.Length];
            stream.ReadExactly(bytes);
            return bytes;
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException)
        {
            return null;
        }
    }
}
