using System.IO.Compression;

namespace Velmora.Device;

/// <summary>
/// A zip file of assets by path: texts, and models that were turned into model files when it was packed.
/// It owns whatever is loaded from it.
/// </summary>
public sealed class DeviceBundle
{
    const int MaxAssetBytes = 32 << 20;

    readonly ZipArchive zip;
    readonly List<(Node root, QE_ModelResources resources)> models = [];

    DeviceBundle(ZipArchive zip) => this.zip = zip;

    /// <summary>Null when the file is no bundle.</summary>
    public static DeviceBundle? Open(string path)
    {
        try
        {
            return new DeviceBundle(ZipFile.OpenRead(path));
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public string? LoadText(string path) => Bytes(path) is { } bytes ? Packing.Text(bytes) : null;

    public Node? LoadModel(string path, Node holder)
    {
        if (Bytes(path) is not { } bytes)
            return null;
        var root = ModelTxtCodec.DecodeToTemplate(bytes, holder, out var resources);
        root.Active = true;
        models.Add((root, resources));
        return root;
    }

    public void Unload()
    {
        foreach ((var root, var resources) in models)
        {
            root.Destroy();
            resources.Destroy();
        }
        models.Clear();
        zip.Dispose();
    }

    byte[]? Bytes(string path)
    {
        using var asset = zip.GetEntry(path)?.Open();
        return asset == null ? null : Packing.ReadAll(asset, MaxAssetBytes, expected: 0);
    }
}
