using System.Diagnostics;

namespace Tarvik.Analytics;

/// <summary>Tells how far the player is in the open turn.</summary>
public interface ITurnParamsFiller
{
    /// <summary>True when it wrote anything. It must not call analytics.</summary>
    bool FillTurnParams(LevelHeartBeatParamV2 param);
}

public interface ILevelTurnParamsProvider : ITurnParamsFiller, IMySingleton;

/// <summary>Keeps the open turn's latest figures, to be told when it is interrupted.</summary>
public sealed class LevelHeartbeatService(LevelTurnService turns, LogScheduleService schedule, ITimeRepository time)
    : MySingleton<LevelHeartbeatService>, IAppPauseLogGenerator
{
    readonly LevelTurnParamsState _state = new();
    readonly ApsRefreshState _refresh = new();
    readonly Lock _lock = new();
    ITurnParamsFiller[] _fillers = [];
    int _version;

    /// <summary>Whether asking the game was given up because it answered slowly.</summary>
    public bool? ApsRefreshDisabled
    {
        get
        {
            lock (_lock)
                return _refresh.Disabled;
        }
    }

    public int? ApsRefreshMaxMs
    {
        get
        {
            lock (_lock)
                return _refresh.MaxMs;
        }
    }

    /// <summary>Another number after each change.</summary>
    public int Version => Volatile.Read(ref _version);

    public void SetFillers(IEnumerable<ITurnParamsFiller> fillers)
    {
        lock (_lock)
            _fillers = [.. fillers];
    }

    public void UpdateParams(LevelHeartBeatParamV2? param)
    {
        bool stored;
        lock (_lock)
            stored = _state.Push(param, turns.OpenPlayTurnId, time.CurrentTimeMillis);
        if (stored)
            Interlocked.Increment(ref _version);
    }

    public LevelHeartBeatParamV2? Build()
    {
        lock (_lock)
            return _state.Build(turns.OpenPlayTurnId, _fillers.Select(filler => new GuardedFiller(filler)), time.CurrentTimeMillis);
    }

    /// <summary>Only what is kept: it asks nobody.</summary>
    public LevelHeartBeatParamV2? BuildForSnapshot()
    {
        lock (_lock)
            return _state.Build(turns.OpenPlayTurnId, [], time.CurrentTimeMillis);
    }

    public void FireNow()
    {
        if (Build() is { } param)
            schedule.Enqueue(new ZLevelLog(param));
    }

    public IEnumerable<IDataLog> GetLogsOnAppPause() => Build() is { } param ? [new ZLevelLog(param)] : [];

    /// <summary>Asks the game for its figures when that is due.</summary>
    public bool TryRefresh(bool eligible)
    {
        lock (_lock)
        {
            long now = MonotonicClock.ElapsedMillis;
            if (_fillers.Length == 0 || !_refresh.Due(now, eligible) || turns.OpenPlayTurnId is not { } turn)
                return false;
            var timed = Array.ConvertAll(_fillers, filler => new GuardedFiller(filler));
            _state.Refresh(turn, timed, time.CurrentTimeMillis);
            _refresh.Record(now, timed.Max(filler => filler.ElapsedMs));
        }
        Interlocked.Increment(ref _version);
        return true;
    }

    /// <summary>One that throws has written nothing.</summary>
    sealed class GuardedFiller(ITurnParamsFiller inner) : ITurnParamsFiller
    {
        public double ElapsedMs { get; private set; }

        public bool FillTurnParams(LevelHeartBeatParamV2 param)
        {
            long start = Stopwatch.GetTimestamp();
            try
            {
                return inner.FillTurnParams(param);
            }
            catch (Exception)
            {
                return false;
            }
            finally
            {
                ElapsedMs = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
        }
    }
}

/// <summary>Hands the game's providers to the heartbeat.</summary>
[NoLazy]
public sealed class LevelTurnParamsBinder : IMySingleton
{
    public LevelTurnParamsBinder(LevelHeartbeatService heartbeat, ILevelTurnParamsProvider[] providers) => heartbeat.SetFillers(providers);
}
