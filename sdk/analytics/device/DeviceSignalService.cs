namespace Tarvik.Analytics;

/// <summary>The sound was muted or unmuted, or goes another way.</summary>
public sealed class ZDeviceAudioChangeLog(AudioReading reading) : ATarvikLog
{
    [ZKey(RemoveIfNull = true)] public int? deviceMediaVolumePct = reading.VolumePct;
    [ZKey(RemoveIfNull = true)] public string? deviceRingerMode = reading.Ringer;
    [ZKey(RemoveIfNull = true)] public string? audioOutput = reading.Output;

    public override string Event => "z_sdk_device_audio_change";
}

/// <summary>Reads the device's state every ten seconds of play, and when the player comes back. Main thread only.</summary>
public sealed class DeviceSignalService(
    LogScheduleService schedule, PerfPackRepository packs, PermissionAutoReadService permissions, AnalyticConfigService config)
    : MySingleton<DeviceSignalService>
{
    const float POLL_SEC = 10;

    float _sinceLastPollSec = POLL_SEC;

    public bool Enabled => config.DeviceSignalsEnabled;
    public AudioReading? LastAudio { get; private set; }

    public void Poll(float seconds)
    {
        _sinceLastPollSec += seconds;
        if (_sinceLastPollSec >= POLL_SEC)
            Refresh();
    }

    public void Refresh()
    {
        _sinceLastPollSec = 0;
        if (!Enabled || !DataPlatform.IsSet)
            return;
        packs.SetDeviceState(DeviceSignals.ThermalOrdinal, DeviceSignals.LowPowerMode);
        ReadAudioNow();
        permissions.ReadNow();
    }

    public AudioReading? ReadAudioNow()
    {
        if (!Enabled || DeviceSignals.Audio is not { } reading)
            return null;
        var before = LastAudio;
        LastAudio = reading;
        if (before is { } old && IsChange(old, reading))
            schedule.Enqueue(new ZDeviceAudioChangeLog(reading));
        return reading;
    }

    /// <summary>A value that isn't known never differs; of the volume only silence counts.</summary>
    static bool IsChange(AudioReading old, AudioReading now) =>
        (old.VolumePct is { } before && now.VolumePct is { } after && (before == 0) != (after == 0))
        || Differ(old.Ringer, now.Ringer) || Differ(old.Output, now.Output);

    static bool Differ(string? old, string? now) => old is not null && now is not null && old != now;
}
