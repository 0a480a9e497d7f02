using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>A record on its way: what is queued, stored and sent. Two of them are never equal.</summary>
[method: JsonConstructor]
public sealed class DataWrapper(string data, long clientSendTime, string @event, string packageName, string platform)
{
    public DataWrapper(FieldMap pairs, long clientSendTime, string @event, string packageName, string platform)
        : this(pairs.ToJson(), clientSendTime, @event, packageName, platform)
    {
    }

    public DataWrapper(IDataLog record, string packageName, string platform)
        : this(record.ToDictionary(), record.CreatedTime, record.Event, packageName, platform)
    {
    }

    /// <summary>The record's dictionary as JSON text.</summary>
    [JsonProperty(Order = 1)] public string data { get; } = data;

    /// <summary>When the record was made, also if it is sent much later.</summary>
    [JsonProperty(Order = 2)] public long clientSendTime { get; } = clientSendTime;

    [JsonProperty(Order = 3)] public string @event { get; } = @event;
    [JsonProperty(Order = 4)] public string packageName { get; } = packageName;
    [JsonProperty(Order = 5)] public string platform { get; } = platform;

    public static DataWrapper Quiet(string data, long clientSendTime, string @event, string packageName, string platform) =>
        new(data, clientSendTime, @event, packageName, platform);
}

/// <summary>The platform's answer to a batch.</summary>
public sealed class BatchProcessResponse
{
    public int successCount;
    public int failCount;
    public List<MessageProcessErrorInfo>? errors = [];
}

public sealed class MessageProcessErrorInfo
{
    public string? exception;
    public string? data;
}
