using System.Text;

namespace Tarvik.Services.Cdn;

/// <summary>A file of the mirror, and the ways to read it. Pictures and sprites belong to the main thread.</summary>
public readonly struct CdnFile(ZLocalFile file, string fileName, string[]? folderSegments)
{
    public readonly string fileName = fileName;
    public readonly string[]? folderSegments = folderSegments;

    readonly ZLocalFile file = file;

    public CdnFile(ZLocalFile file, CdnItem item) : this(file, item.fileName, item.FolderSegments)
    {
    }

    public string FilePath => file.FilePath;

    /// <summary>The caller closes it.</summary>
    public Task<Stream> GetStream(CancellationToken token = default) => file.LoadAsync(token);

    public Task<byte[]> GetBytes(CancellationToken token = default) => file.LoadBytesAsync(token);

    public Task<string> GetString(Encoding? encoding = null, CancellationToken token = default) => file.LoadStringAsync(encoding, token);

    public Task<T?> GetJson<T>(Encoding? encoding = null, CancellationToken token = default) => file.LoadJsonAsync<T>(encoding, token);

    /// <summary>A chequer, when the file is no picture.</summary>
    public async Task<Texture> GetTexture(CancellationToken token = default)
    {
        string path = FilePath;
        return Texture.Decode(await GetBytes(token), path);
    }

    /// <summary>The whole picture with its pivot in the middle, unless told.</summary>
    public async Task<Sprite> GetSprite(
        float pixelsPerUnit = Sprite.PlainDensity, Vector2? pivot = null, Rect? rect = null, CancellationToken token = default)
    {
        var texture = await GetTexture(token);
        return new Sprite(texture)
        {
            Region = rect ?? new Rect(0, 0, texture.Width, texture.Height),
            Pivot = pivot ?? new Vector2(0.5f),
            Density = pixelsPerUnit,
        };
    }

    public async Task<Clip> GetAudioClip(CancellationToken token = default)
    {
        string path = FilePath;
        return Wave.Decode(await GetBytes(token).ConfigureAwait(false), path) ?? throw new IOException($"{path} is no sound that can be read.");
    }

    public async Task<AssetArchive> GetAssetBundle(CancellationToken token = default)
    {
        string path = FilePath;
        return AssetArchive.Open(await GetBytes(token)) ?? throw new IOException($"{path} is no asset archive.");
    }

    public async Task<T> GetAssetFromBundle<T>(string assetName, CancellationToken token = default) where T : class
    {
        string path = FilePath;
        using var archive = await GetAssetBundle(token);
        return archive.Load(assetName, typeof(T)) as T ?? throw new IOException($"There is no {typeof(T).Name} '{assetName}' in {path}.");
    }
}
