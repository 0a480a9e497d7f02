using Newtonsoft.Json;

namespace Tarvik.Services.Cdn;

/// <summary>Which file of the store: its name and its folders, outermost first.</summary>
public readonly struct CdnItem(string fileName, string[]? folderSegments = null) : IEquatable<CdnItem>
{
    public readonly string fileName = fileName;
    public readonly string[]? folderSegments = folderSegments ?? [];

    [JsonIgnore]
    public string[] FolderSegments => folderSegments ?? [];

    public static bool operator ==(CdnItem one, CdnItem other) => one.Equals(other);

    public static bool operator !=(CdnItem one, CdnItem other) => !one.Equals(other);

    public bool Equals(CdnItem other) =>
        string.Equals(fileName, other.fileName, StringComparison.Ordinal) && FolderSegments.AsSpan().SequenceEqual(other.FolderSegments);

    public override bool Equals(object? other) => other is CdnItem item && Equals(item);

    public override int GetHashCode() =>
        FolderSegments.Aggregate(fileName?.GetHashCode() ?? 0, (hash, segment) => unchecked(hash * 397) ^ (segment?.GetHashCode() ?? 0));

    public override string ToString() => string.Join('/', [.. FolderSegments, fileName]);
}

/// <summary>A file as the gateway lists it.</summary>
public sealed class CdnItemResponse
{
    public string[]? folderSegments;
    public string fileName = "";
    public string? extension;

    /// <summary>The MD5 of its content, in small hexadecimal digits.</summary>
    public string fileHash = "";

    public string url = "";
    public DateTime lastUpdatedUtc;

    [JsonIgnore]
    public CdnItem CdnItem => new(fileName, folderSegments);
}

/// <summary>A reply that wraps what was asked for.</summary>
public sealed class ApiResponse<T>
{
    public T? body;
    public int code;
    public string? message;
    public string? status;

    public T? GetBodyEnsureSuccess() =>
        code is >= 200 and < 300 ? body : throw new HttpRequestException("Error getting CDN file: " + message);
}
