/*
 * Logs an opening at start, from Init, and at each return that counts, from OnPreContinue.
 * OnPostStop notes when the player left and whether an advert caused it, and AppOpenState decides
 * from that whether the return is an open. The lock guards that state only; the description of
 * device and settings is gathered after it is released.
 */
namespace Tarvik.Analytics;

/// <summary>Tells of each opening of the game: on what device, in what state, with which settings.</summary>
public sealed class AppOpenLogService(
    LogScheduleService schedule, AnalyticConfigService config, FullscreenAdPresence adPresence, PerfScreenLogService perfScreen,
    IDataPool pool, TurnLedgerService turnLedger, BatteryLogService battery, DeviceSignalService device,
    SettingLogService settings, ConsentAccountService accounts, PermissionAutoReadService permissions)
    : MySingleton<AppOpenLogService>, IInit, ITerminal, IPioneer
{
    const string GRAPHICS_QUALITY_KEY = "tarvik.bigdata.app_open.graphics_quality";

    // It measures by the device's clock, since the server's may become known in between.
    readonly AppOpenState _state = new();
    readonly Lock _lock = new();

    public Task Init(CancellationToken cancellationToken)
    {
        LogOpen();
        return Task.CompletedTask;
    }

    public void OnPostStop()
    {
        // Asked before the lock is taken, so the lock of FullscreenAdPresence is never held inside
        // this one. A stop that an advert brought makes the next return not count.
        bool byAdvert = adPresence.IsAdOnset();
        lock (_lock)
            _state.MarkPause(MyTime.CurrentTimeMillis, byAdvert);
    }

    public void OnPreContinue() => LogOpen();

    /// <summary>
    /// Kept in the pool, not in a field, so that the open logged at start can carry what an earlier
    /// run was told.
    /// </summary>
    public void SetGraphicsQuality(string? quality) =>
        pool.Compute<string>(GRAPHICS_QUALITY_KEY, _ => string.IsNullOrEmpty(quality) ? null : quality);

    /// <summary>For the open that follows, or that has just been.</summary>
    public void ReportOpenSource(OpenSource source, string? pushCampaignId, FieldMap? extraMeta)
    {
        lock (_lock)
            _state.ReportSource(MyTime.CurrentTimeMillis, source, pushCampaignId, extraMeta);
    }

    void LogOpen()
    {
        // Leaves before TryOpen, so this open gets no number and the cold launch is still to come.
        if (!DataPlatform.IsSet)
            return;
        AppOpenParam? open;
        // With a minimum of 30, leaving at 100,000 and returning at 130,500 is 30 whole seconds
        // away and counts; returning at 129,900 is 29 and doesn't.
        lock (_lock)
            open = _state.TryOpen(MyTime.CurrentTimeMillis, config.AppOpenMinBackgroundSec, StartupClock.ElapsedMillis);
        if (open is null)
            return;

        open.networkType = NetworkTypeExtensions.Current;
        DescribeDisplay(open);
        DescribeDevice(open);
        DescribeSettings(open);
        // Comes last, since the log's constructor corrects the values that are in the parameter by
        // then.
        schedule.Enqueue(new ZAppOpenLog(open));
    }

    void DescribeDisplay(AppOpenParam open)
    {
        open.perfTargetFps = App.FrameRateTarget;
        perfScreen.NoteTargetFpsAtOpen(App.FrameRateTarget);
        // Zero, negative, infinite and NaN rates become null. A rate of 59.94 is reported as 59.9.
        open.displayRefreshHz = Screen.RefreshRate is > 0 and < float.PositiveInfinity ? MathF.Round(Screen.RefreshRate, 1) : null;
        open.graphicsQuality = pool.GetOrDefault<string?>(GRAPHICS_QUALITY_KEY, null);
    }

    void DescribeDevice(AppOpenParam open)
    {
        (open.batteryPct, open.batteryCharging, open.batteryPlug, open.batteryTempC) = battery.ReadNow();
        if (device.ReadAudioNow() is { } audio)
            (open.deviceMediaVolumePct, open.deviceRingerMode, open.audioOutput) = audio;
        // Battery and audio are read above and don't depend on this test. It holds back the
        // display signals, the free storage and the permissions.
        if (!device.Enabled)
            return;
        if (DeviceSignals.Display is { } display)
            (open.deviceFontScale, open.deviceBoldText, open.deviceReduceMotion, open.deviceStorageFreeBucket) = display;
        (open.permPushStatus, open.permAttStatus) = permissions.ReadNow();
    }

    void DescribeSettings(AppOpenParam open)
    {
        var state = settings.Snapshot;
        (open.settingSound, open.settingMusic, open.settingHaptic) = (state.CurrentSound, state.CurrentMusic, state.CurrentHaptic);
        (open.settingIsDefault, open.settingLanguage) = (state.IsDefault, state.language);
        open.linkedProviders = accounts.LinkedProvidersWire;
        // Without caps the five fields stay null and are left out, which differs from false.
        if (turnLedger.Caps is { } caps)
        {
            (open.capBusy, open.capActions, open.capIneffectiveTap) = (caps.busy, caps.actions, caps.ineffectiveTap);
            (open.capSpeed, open.capScreen) = (caps.speed, caps.screen);
        }
    }
}
