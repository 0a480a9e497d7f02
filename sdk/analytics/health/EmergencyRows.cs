namespace Tarvik.Analytics;

/// <summary>Makes the records of a breakdown from the snapshot. It works on copies, so several threads may at once.</summary>
public static class EmergencyRows
{
    const string TOTAL_SEC = "t_total_sec";
    const string SPEED_ON_SEC = "t_speed_on_sec";
    const string SINCE_LAST_ACTION_SEC = "sec_since_last_action";
    const string PlayTurnId = "playTurnId";

    /// <param name="snapshot">What was kept ready.</param>
    /// <param name="openTurnId">The turn that is played now, perhaps another than the snapshot's.</param>
    /// <param name="issueFields">What broke down; a null takes the key away.</param>
    /// <param name="claimHeartbeat">Whether this breakdown may tell of the turn: only the first one does.</param>
    /// <param name="now">By the monotonic clock.</param>
    /// <param name="localDate">Today's.</param>
    public static List<(string @event, FieldMap row)> Compose(
        EmergencySnapshot snapshot, string? openTurnId, FieldMap issueFields, Func<bool> claimHeartbeat, long now, string localDate)
    {
        var issue = Stamp(snapshot.IssueTemplate, localDate);
        foreach (var (key, value) in issueFields.Append(new(PlayTurnId, openTurnId)))
        {
            if (value is null)
                issue.Remove(key);
            else
                issue[key] = value;
        }

        List<(string, FieldMap)> rows = [(snapshot.IssueEvent, issue)];
        if (openTurnId is null)
            return rows;
        if (snapshot.Heartbeat is null || snapshot.TurnId != openTurnId)
        {
            issue["heartbeatSkipped"] = true;
            return rows;
        }
        if (claimHeartbeat())
        {
            var heartbeat = Stamp(snapshot.Heartbeat, localDate);
            AccrueLedger(heartbeat, now - snapshot.BuiltAtMs, snapshot.RunningLedgerKey, snapshot.SpeedRunning);
            rows.Add((snapshot.HeartbeatEvent, heartbeat));
        }
        return rows;
    }

    static FieldMap Stamp(FieldMap template, string localDate) => new FieldMap(template)
        .Put("uuid", Guid.NewGuid().ToString())
        .Put("createdDateLocal", localDate)
        .RemoveKey("logTypeCreateId")
        .RemoveKey("logTypeSendId");

    /// <summary>The time since the snapshot was spent on what ran then.</summary>
    static void AccrueLedger(FieldMap row, long elapsedMs, string? runningKey, bool speedRunning)
    {
        if (elapsedMs <= 0 || runningKey is null)
            return;
        foreach (string? key in (string?[])[TOTAL_SEC, runningKey, speedRunning ? SPEED_ON_SEC : null, SINCE_LAST_ACTION_SEC])
        {
            if (key is not null && row.TryGetValue(key, out object? seconds) && seconds is not null)
                row[key] = Math.Round(Convert.ToDouble(seconds) + elapsedMs / 1000.0, 2);
        }
    }
}
