namespace Tarvik.Analytics;

/// <summary>Hears every frame, and passes it on to all that measure or watch the app. Without a data platform it sleeps.</summary>
[NoLazy]
public sealed class PerfSampleService : MonoSingleton<PerfSampleService>, IPostConstruct
{
    readonly PerfSampleState _session = new();
    bool _paused;
    bool _seenFrame;

    [Inject] PerfPackRepository _packs = null!;
    [Inject] BatteryLogService _battery = null!;
    [Inject] DeviceSignalService _device = null!;
    [Inject] AppIssueLogService _issues = null!;
    [Inject] LoadStepLogService _loadSteps = null!;

    public void OnPostConstruct() => Enabled = DataPlatform.IsSet;

    /// <summary>Since it was last taken.</summary>
    public PerfSummary TakeSummary() => _session.TakeAndReset();

    protected override void OnEnabled() => DeviceSignals.LowMemory += OnLowMemory;

    protected override void OnDisabled() => DeviceSignals.LowMemory -= OnLowMemory;

    protected override void OnTick()
    {
        if (!_seenFrame)
            _loadSteps.FirstFrame();
        _seenFrame = true;
        // A minimised game draws nothing that could run smoothly or freeze.
        if (_paused)
            return;

        float dt = Clock.UnscaledDelta;
        _session.AddFrame(dt);
        _packs.AddFrame(dt);
        _battery.Poll(dt);
        _device.Poll(dt);
        _issues.Tick(dt);
    }

    protected override void OnPause(bool paused)
    {
        bool resumed = _paused && !paused;
        _paused = paused;
        if (!resumed)
            return;
        _session.MarkResumed();
        _packs.MarkResumed();
        _device.Refresh();
    }

    protected override void OnFocus(bool focused)
    {
        _issues.OnFocusChanged(focused);
        if (focused)
            _device.Refresh();
    }

    protected override void OnQuit() => _issues.MarkClean();

    void OnLowMemory()
    {
        _session.AddMemoryWarning();
        _packs.AddMemoryWarning();
        _issues.OnLowMemory();
    }
}
