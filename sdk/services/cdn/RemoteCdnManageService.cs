namespace Tarvik.Services.Cdn;

/// <summary>Asks the gateway which files there are. The files themselves lie where its records say.</summary>
public sealed class RemoteCdnManageService(
    IZAppInfoRepository appInfoRepository, ZCentralUserParamService paramService, CdnSetting setting) : IMySingleton
{
    const string Path = "api/v1/cdn/client/dev-src/packages/";

    string kCdnDomain => new Uri(setting.Host ?? throw new InvalidOperationException("No host for content delivery is set."), Path).ToString();

    public Task<List<CdnItemResponse>> GetAll(CancellationToken cancellationToken = default, string? key = null) =>
        List("/files", paramService.GetUserParams(), cancellationToken, key);

    public Task<List<CdnItemResponse>> GetByFolderExact(
        string[] folderSegments, CancellationToken cancellationToken = default, string? key = null) =>
        List("/folders/query-exact/" + string.Join('/', folderSegments), paramService.GetUserParams(), cancellationToken, key);

    public Task<List<CdnItemResponse>> GetByFolderPrefix(
        string[] folderSegments, CancellationToken cancellationToken = default, string? key = null) =>
        List("/folders/query-prefix/" + string.Join('/', folderSegments), paramService.GetUserParams(), cancellationToken, key);

    public Task<List<CdnItemResponse>> GetByLocations(List<CdnItem> ids, CancellationToken cancellationToken = default, string? key = null) =>
        List("/files/by-locations", ids, cancellationToken, key);

    public async Task<CdnItemResponse> GetByLocation(
        string fileName, string[]? folderSegments = null, CancellationToken cancellationToken = default, string? key = null)
    {
        var request = BaseRequest(HttpMethod.Get, $"/files/{string.Join('/', folderSegments ?? [])}/{fileName}", key);
        var response = await request.Execute(cancellationToken).ConfigureAwait(false);
        return await response.SuccessObj<CdnItemResponse>().ConfigureAwait(false) ?? throw new InvalidDataException("The gateway has no record of the file.");
    }

    /// <summary>One record a line.</summary>
    static async Task<List<CdnItemResponse>> ReadStream(Stream stream)
    {
        using var reader = new StreamReader(stream);
        var records = new List<CdnItemResponse>();
        while (await reader.ReadLineAsync().ConfigureAwait(false) is { } line)
        {
            if (!string.IsNullOrWhiteSpace(line) && line.JsonToObj<CdnItemResponse>() is { } record)
                records.Add(record);
        }
        return records;
    }

    async Task<List<CdnItemResponse>> List(string postPath, object body, CancellationToken cancellationToken, string? key)
    {
        var request = BaseRequest(HttpMethod.Post, postPath, key).SetJsonBody(body);
        var response = await request.Execute(cancellationToken).ConfigureAwait(false);
        return await ReadStream(await response.SuccessStreamBody().ConfigureAwait(false)).ConfigureAwait(false);
    }

    HttpRequest BaseRequest(HttpMethod method, string postPath, string? key) =>
        new GeneralHttpRequest(kCdnDomain + appInfoRepository.PackageName + postPath, method).AddHeader("Key", CheckKey(key));

    string CheckKey(string? key) => key ?? setting.GetKey;
}
