/*
 * Keeps the last figures pushed for a turn and decides when the game should be asked for fresh
 * ones. Build lays the fillers' values over a copy of the kept figures, and Refresh pushes the
 * result back if a filler wrote something. ApsRefreshState limits how often that is done. Neither
 * class locks; LevelHeartbeatService calls both under its own lock.
 */
namespace Tarvik.Analytics;

/// <summary>The latest figures of one turn.</summary>
sealed class LevelTurnParamsState
{
    LevelHeartBeatParamV2? _pushed;
    string? _pushedTurnId;
    long _pushedAtMillis;

    /// <summary>
    /// Replaces the kept figures as a whole, with no merging. False means that nothing was stored
    /// and the earlier figures remain.
    /// </summary>
    public bool Push(LevelHeartBeatParamV2? param, string? openTurnId, long nowMillis)
    {
        if (param is null || string.IsNullOrEmpty(openTurnId))
            return false;
        (_pushed, _pushedTurnId, _pushedAtMillis) = (Copy(param), openTurnId, nowMillis);
        return true;
    }

    /// <summary>The kept figures, with what the fillers write over them. Null without a turn.</summary>
    public LevelHeartBeatParamV2? Build(string? openTurnId, IEnumerable<ITurnParamsFiller> fillers, long nowMillis)
    {
        if (string.IsNullOrEmpty(openTurnId))
            return null;
        // Figures pushed for another turn are not used; the new turn starts from an empty param.
        bool isKept = _pushed is not null && _pushedTurnId == openTurnId;
        var param = isKept ? Copy(_pushed!) : new LevelHeartBeatParamV2();
        // Tells the age of the figures. Pushed at 5000 and built at 9000, they keep 5000 unless a
        // filler returns true, which makes it 9000. With neither it is null.
        long? updatedAt = isKept ? _pushedAtMillis : null;
        foreach (var filler in fillers)
        {
            if (filler.FillTurnParams(param))
                updatedAt = nowMillis;
        }
        (param.playTurnId, param.paramsUpdatedAt) = (openTurnId, updatedAt);
        return param;
    }

    /// <summary>Builds, and keeps what the fillers gave.</summary>
    public void Refresh(string? openTurnId, IEnumerable<ITurnParamsFiller> fillers, long nowMillis)
    {
        // The time equals now when a filler wrote. Otherwise the kept figures and their older time
        // stay.
        if (Build(openTurnId, fillers, nowMillis) is { } built && built.paramsUpdatedAt == nowMillis)
            Push(built, openTurnId, nowMillis);
    }

    /// <summary>
    /// Gives the copy its own dictionaries, so fillers and callers can't change the kept figures
    /// through them. A field added to the param must be added here too, or it is lost.
    /// paramsUpdatedAt is left out because Build sets it.
    /// </summary>
    static LevelHeartBeatParamV2 Copy(LevelHeartBeatParamV2 source)
    {
        var copy = new LevelHeartBeatParamV2
        {
            playTurnId = source.playTurnId,
            currentLevel = source.currentLevel,
            currentLevelId = source.currentLevelId,
            levelDataId = source.levelDataId,
            difficulty = source.difficulty,
            score = source.score,
            movesUsed = source.movesUsed,
            duration = source.duration,
            levelProgress = source.levelProgress,
            boostersUsed = source.boostersUsed is { } boosters ? new(boosters) : null,
            extraMeta = source.extraMeta is { } extras ? new(extras) : null,
            comeBackAfterFirstPass = source.comeBackAfterFirstPass,
            autoCheckComeBackAfterFirstPass = source.autoCheckComeBackAfterFirstPass,
        };
        copy.CopyContextFrom(source);
        return copy;
    }
}

/// <summary>When the game is asked for its figures: every ten seconds, and never again once it took longer than a frame.</summary>
sealed class ApsRefreshState
{
    const long INTERVAL_MS = 10_000;
    const double MAX_CALL_MS = 16;

    long? _lastAt;

    /// <summary>
    /// Null until an answer is too slow, then true for good; nothing sets it to false.
    /// </summary>
    public bool? Disabled { get; private set; }

    /// <summary>The slowest answer so far.</summary>
    public int? MaxMs { get; private set; }

    /// <summary>
    /// Due at once the first time. After a call at 5000, 14,999 is too early and 15,000 is due.
    /// </summary>
    public bool Due(long nowMs, bool eligible) => eligible && Disabled != true && (_lastAt is null || nowMs - _lastAt >= INTERVAL_MS);

    public void Record(long nowMs, double slowestCallMs)
    {
        _lastAt = nowMs;
        // Rounds up, so 16.2 ms shows as 17. The limit below is held against the unrounded time:
        // 16.0 passes, 16.2 doesn't.
        MaxMs = Math.Max(MaxMs ?? 0, (int)Math.Ceiling(slowestCallMs));
        if (slowestCallMs > MAX_CALL_MS)
            Disabled = true;
    }
}
