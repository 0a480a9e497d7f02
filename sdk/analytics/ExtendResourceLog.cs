namespace Tarvik.Analytics;

public enum FlowType
{
    Source,
    Sink,
}

/// <summary>The context that a caller gives to an analytics record.</summary>
public abstract class ZParam;

public class ResourceParam : ZParam
{
    public string resourceWhere = "Unknown";
}

/// <summary>One change of a counted resource, for analytics.</summary>
public sealed record ExtendResourceLog(
    FlowType flowType,
    string itemType,
    string currency,
    string itemId,
    long amount,
    long valueBefore,
    long valueAfter,
    int? currentLevel,
    Dictionary<string, object?>? detail,
    ZParam? param)
{
    static ExtendResourceLog() => App.Stopped += () => Sent = null;

    /// <summary>Where analytics takes the records. Listeners last for the run.</summary>
    public static event Action<ExtendResourceLog>? Sent;

    public void Send() => Sent?.Invoke(this);
}
