namespace Tarvik.Analytics;

/// <summary>What the run says of itself in a file, for the next one to find when this one can't tell its own end.</summary>
public sealed class LifecycleMark
{
    public string? sessionUid;
    public string? playTurnId;
    public long lastAliveAt;
    public bool backgrounded;
    public bool clean;
    public bool freezeLong;

    /// <summary>0 where the platform has none.</summary>
    public int pid;

    /// <summary>0 in the foreground.</summary>
    public long backgroundAt;

    public string? fatalExceptionType;
    public string? fatalExceptionTopFrame;
    public string? fatalExceptionHash;

    internal bool HasFatal => !string.IsNullOrEmpty(fatalExceptionHash);

    /// <summary>What the mark alone says of how that run ended; null for nothing bad.</summary>
    internal static PrevEndType? Decide(LifecycleMark? previous)
    {
        if (previous is null || string.IsNullOrEmpty(previous.sessionUid) || previous.clean)
            return null;
        return previous.HasFatal || !previous.backgrounded ? PrevEndType.Abnormal : null;
    }
}

/// <summary>Puts together what the last run left and what the system says of its end.</summary>
public static class PrevExitDecision
{
    const long LongestLead = 60_000;
    const long SoonAfterLeaving = 300_000;

    /// <summary>The system's newest record of that process which wasn't used before.</summary>
    public static ExitRecord? Match(IEnumerable<ExitRecord>? records, LifecycleMark? previous, long lastReportedMs)
    {
        if (records is null || previous is null)
            return null;
        ExitRecord? newest = null;
        foreach (var record in records)
        {
            bool isOurs = previous.pid >= 1 ? record.Pid == previous.pid : record.TimestampMs >= previous.lastAliveAt;
            if (isOurs && record.TimestampMs > lastReportedMs && !(record.TimestampMs <= newest?.TimestampMs))
                newest = record;
        }
        return newest;
    }

    public static string Reason(ExitRecord record) => record.Reason switch
    {
        3 => record.Importance <= 200 ? "low_memory_foreground" : "low_memory_background",
        4 => "crash",
        5 => "crash_native",
        6 => "anr",
        _ => "other",
    };

    public static string? IosReason(IosDiagnostic? diagnostic, LifecycleMark? previous, long lastReportedMs) =>
        diagnostic is { } found && previous is not null
        && found.TimestampMs > lastReportedMs && previous.lastAliveAt - found.TimestampMs <= LongestLead ? found.Kind : null;

    public static PrevEndType? EndType(LifecycleMark? previous, string? reason, long? exitAt)
    {
        if (LifecycleMark.Decide(previous) is { } known)
            return known;
        if (previous is null || string.IsNullOrEmpty(previous.sessionUid) || previous.clean)
            return null;
        bool wasKilled = reason switch
        {
            "crash" or "crash_native" or "anr" or "low_memory_foreground" or "hang" => true,
            "low_memory_background" => previous.backgroundAt > 0 && exitAt - previous.backgroundAt <= SoonAfterLeaving,
            _ => false,
        };
        return wasKilled ? PrevEndType.BackgroundThenKilled : null;
    }
}
