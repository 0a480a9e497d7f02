namespace Tarvik.Analytics;

/// <summary>The records of a breakdown, ready but for what broke down. It never changes.</summary>
public sealed record EmergencySnapshot
{
    /// <summary>The turn that <see cref="Heartbeat"/> tells of.</summary>
    public string? TurnId { get; init; }

    public long BuiltAtMs { get; init; }
    public FieldMap? Heartbeat { get; init; }
    public required FieldMap IssueTemplate { get; init; }

    /// <summary>Under which key of the heartbeat the time goes on, and whether also under that of speed.</summary>
    public string? RunningLedgerKey { get; init; }

    public bool SpeedRunning { get; init; }
    public string? Screen { get; init; }
    public required string HeartbeatEvent { get; init; }
    public required string IssueEvent { get; init; }
    public required string PackageName { get; init; }
    public required string Platform { get; init; }
    public bool SendDisabled { get; init; }
}

/// <summary>Keeps the snapshot fresh while the game runs, so that a breakdown has no work left to do.</summary>
public sealed class EmergencySnapshotService(
    LevelHeartbeatService heartbeat, TurnLedgerService ledger, LogDecorService decor, IZAppInfoRepository app, AnalyticConfigService config)
    : MySingleton<EmergencySnapshotService>
{
    const long MIN_REBUILD_MS = 1000;
    const long MAX_AGE_MS = 5000;

    volatile EmergencySnapshot? _current;
    (string? turn, string? screen, int ledger, int figures) _built;
    long? _builtAt;

    /// <summary>For any thread.</summary>
    public EmergencySnapshot? Current => _current;

    public void Tick(string? openTurnId, string? screen)
    {
        try
        {
            bool refreshed = heartbeat.TryRefresh(eligible: screen != "ad");
            long now = MonotonicClock.ElapsedMillis;
            var state = (openTurnId, screen, ledger.Version, heartbeat.Version);
            if (!refreshed && _built.turn == openTurnId && now - _builtAt is { } age and < MAX_AGE_MS
                && (age < MIN_REBUILD_MS || state == _built))
                return;
            (_built, _builtAt) = (state, now);
            _current = Build(now, screen);
        }
        catch (Exception)
        {
            // The last one still serves.
        }
    }

    static FieldMap Frozen(ATarvikLog log) => log.ToDictionary().ToJson().JsonToObj<FieldMap>()!;

    EmergencySnapshot Build(long now, string? screen)
    {
        var issue = new ZAppIssueLog { kind = AppIssueKind.FreezeLong };
        decor.DecorPreview(issue);
        var snapshot = new EmergencySnapshot
        {
            BuiltAtMs = now,
            Screen = screen,
            IssueTemplate = Frozen(issue),
            IssueEvent = issue.Event,
            HeartbeatEvent = new ZLevelLog().Event,
            PackageName = app.PackageName,
            Platform = app.Platform,
            SendDisabled = config.ShouldNotSendLogToServer,
        };
        return heartbeat.BuildForSnapshot() is { } param ? WithTurn(snapshot, param) : snapshot;
    }

    EmergencySnapshot WithTurn(EmergencySnapshot snapshot, LevelHeartBeatParamV2 param)
    {
        var log = new ZLevelLog(param);
        decor.DecorPreview(log);
        var time = ledger.SnapshotFor(param.playTurnId);
        log.turnLedger = time?.wire;
        return snapshot with
        {
            TurnId = param.playTurnId,
            Heartbeat = Frozen(log),
            RunningLedgerKey = time?.runningKey,
            SpeedRunning = time?.speedRunning ?? false,
        };
    }
}
