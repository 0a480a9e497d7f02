/*
 * Feeds two measurements at once: a rolling five-second window whose figures go into other
 * records, and a surface tracker that cuts the session into one segment per screen. Frames, memory
 * warnings and resumes reach both; device state is kept here and noted in the tracker, while
 * screen and advert changes concern the tracker alone. PutPack and PeekPack write the current
 * figures into a record's map, and DrainClosed hands out the finished segments.
 */
namespace Tarvik.Analytics;

/// <summary>How smoothly the game runs, on which screen, on how warm a device. Any thread may ask.</summary>
public sealed class PerfPackRepository : MySingleton<PerfPackRepository>
{
    const string FPS_AVG_5S = "perf_fps_avg_5s";
    const string FRAME_WORST_MS_5S = "perf_frame_worst_ms_5s";
    const string FRAME_DROPS_SINCE_LAST = "perf_frame_drops_since_last";
    const string MEM_WARNINGS_SINCE_LAST = "perf_mem_warnings_since_last";
    const string SCREEN = "perf_screen";
    const string THERMAL_STATE = "perf_thermal_state";
    const string LOW_POWER = "perf_low_power";
    const int NotKnown = -1;

    /// <summary>
    /// Locks itself, so it is called outside _surfaceLock.
    /// </summary>
    readonly PerfWindowState _window = new();
    readonly SurfaceState _surface = new();
    /// <summary>
    /// Guards every access to _surface, whose popup stack and list of segments have no lock of
    /// their own.
    /// </summary>
    readonly Lock _surfaceLock = new();
    /// <summary>
    /// A nullable can't be volatile, so -1 means unknown, and readers need no lock.
    /// </summary>
    volatile int _thermal = NotKnown;
    volatile int _lowPower = NotKnown;

    public string? CurrentScreen
    {
        get
        {
            lock (_surfaceLock)
                return _surface.CurrentScreen;
        }
    }

    public PopupKind? CurrentPopupKind
    {
        get
        {
            lock (_surfaceLock)
                return _surface.CurrentPopupKind;
        }
    }

    public void AddFrame(float dt)
    {
        _window.AddFrame(dt);
        lock (_surfaceLock)
            _surface.AddFrame(dt);
    }

    public void AddMemoryWarning()
    {
        _window.AddMemoryWarning();
        lock (_surfaceLock)
            _surface.AddMemoryWarning();
    }

    public void MarkResumed()
    {
        _window.MarkResumed();
        lock (_surfaceLock)
            _surface.MarkResumed();
    }

    public void SetDeviceState(int? thermalOrdinal, bool? lowPower)
    {
        _thermal = thermalOrdinal ?? NotKnown;
        // True becomes 1, false 0 and null -1. The tracker gets the nullable values instead,
        // because it skips a null reading when it updates the running segment.
        _lowPower = lowPower is { } saving ? (saving ? 1 : 0) : NotKnown;
        lock (_surfaceLock)
            _surface.NoteDevice(thermalOrdinal, lowPower);
    }

    public void SetAdOverlay(bool showing)
    {
        lock (_surfaceLock)
            _surface.SetAdOverlay(showing);
    }

    public void Enter(string name, PopupKind? kind)
    {
        lock (_surfaceLock)
            _surface.Enter(name, kind);
    }

    public void Exit()
    {
        lock (_surfaceLock)
            _surface.Exit();
    }

    public void CloseForBackground()
    {
        lock (_surfaceLock)
            _surface.CloseForBackground();
    }

    public List<SurfaceSegment> DrainClosed()
    {
        lock (_surfaceLock)
            return _surface.DrainClosed();
    }

    /// <summary>For a record that is queued: what it counts since the last such record begins anew.</summary>
    public void PutPack(FieldMap pairs)
    {
        var pack = _window.TakePack();
        PutDevice(pairs);
        // With no frame in the window there is no rate, and the two counters are left out along
        // with it.
        if (!PutFrames(pairs, pack))
            return;
        pairs[FRAME_DROPS_SINCE_LAST] = pack.FrameDropsSinceLast;
        pairs[MEM_WARNINGS_SINCE_LAST] = pack.MemWarningsSinceLast;
    }

    /// <summary>For a record that is only looked at.</summary>
    public void PeekPack(FieldMap pairs)
    {
        PutDevice(pairs);
        // Peeking resets no counter, so a look in between doesn't change what the next PutPack
        // reports.
        PutFrames(pairs, _window.PeekPack());
    }

    public void PutScreen(FieldMap pairs) => pairs.PutIfNotNull(SCREEN, CurrentScreen);

    static bool PutFrames(FieldMap pairs, PerfPack pack)
    {
        if (pack.FpsAvg5s is not { } fps)
            return false;
        // Rounded as a double, since a float such as 59.9 would show stray digits once widened.
        // 300 frames in 5 seconds give 60.
        pairs[FPS_AVG_5S] = Math.Round((double)fps, 1);
        pairs.PutIfNotNull(FRAME_WORST_MS_5S, pack.FrameWorstMs5s);
        return true;
    }

    void PutDevice(FieldMap pairs)
    {
        PutScreen(pairs);
        pairs.PutIfNotNull(THERMAL_STATE, DeviceSignalMaps.ThermalName(_thermal));
        // Reads the volatile field once into a local, so that the check and the written value
        // can't come from two different states.
        if (_lowPower is var saving and not NotKnown)
            pairs[LOW_POWER] = saving == 1;
    }
}
