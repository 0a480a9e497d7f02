/*
 * Passes screen changes to PerfPackRepository and makes records of the segments that this closes.
 * Enter and Exit change the surface first, then tell the turn ledger which kind of popup is on top
 * and queue the drained records. On an app pause the running segment is closed too, and its
 * records go back to the caller instead of into the queue.
 */
namespace Tarvik.Analytics;

/// <summary>Which screen the player sees. A name that begins with "popup:" lies over the last one.</summary>
public sealed class ZSurfaceApi(PerfScreenLogService service)
{
    public void Enter(string? name, PopupKind? kind = null) => service.Enter(name, kind);

    public void Exit() => service.Exit();
}

/// <summary>Tells how smoothly each screen ran, once the player has left it.</summary>
public sealed class PerfScreenLogService(
    PerfPackRepository repository, LogScheduleService schedule, TurnLedgerService turnLedger, BatteryLogService battery)
    : MySingleton<PerfScreenLogService>, IAppPauseLogGenerator
{
    /// <summary>
    /// Null until NoteTargetFpsAtOpen is called; until then no record carries a target.
    /// </summary>
    int? _lastSentTargetFps;

    public void Enter(string? name, PopupKind? kind)
    {
        if (string.IsNullOrEmpty(name))
            return;
        repository.Enter(name, kind);
        TellOfChange();
    }

    public void Exit()
    {
        repository.Exit();
        TellOfChange();
    }

    public void NoteTargetFpsAtOpen(int targetFps) => _lastSentTargetFps = targetFps;

    public IEnumerable<IDataLog> GetLogsOnAppPause()
    {
        repository.CloseForBackground();
        return Drain();
    }

    void TellOfChange()
    {
        turnLedger.OnPopupChanged(repository.CurrentPopupKind);
        schedule.EnqueueAll(Drain());
    }

    List<ZPerfScreenLog> Drain()
    {
        var closed = repository.DrainClosed();
        // Leaving here keeps the old target, so a change waits for a record that can carry it.
        if (closed.Count == 0)
            return [];
        int target = App.FrameRateTarget;
        // With 60 sent last and a target of 30 now, the first record carries 30; later ones carry
        // null until the target changes again.
        int? changed = _lastSentTargetFps is { } sent && sent != target ? target : null;
        _lastSentTargetFps = changed ?? _lastSentTargetFps;
        var reading = battery.Last;
        return [.. closed.Select((segment, index) => ZPerfScreenLog.From(segment, index == 0 ? changed : null, reading))];
    }
}
