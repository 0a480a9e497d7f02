/*
 * Answers both services' calls without touching the device: readings are empty, Refresh does
 * nothing, and no change is logged.
 */
namespace Tarvik.Analytics;

public sealed class BatteryLogService : MySingleton<BatteryLogService>
{
    public BatteryReading? Last => null;

    public BatteryReading ReadNow() => default;
}

public sealed class DeviceSignalService : MySingleton<DeviceSignalService>
{
    public bool Enabled => true;
    public AudioReading? LastAudio => null;

    public void Refresh() { }

    public AudioReading? ReadAudioNow() => null;
}
