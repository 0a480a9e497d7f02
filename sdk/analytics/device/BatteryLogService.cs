/*
 * Polls the battery level, charging state, plug and temperature, and logs a record when charging
 * begins or ends. Poll adds up play time and calls ReadNow, which can also be called directly.
 * ReadNow swaps the new reading for the last one under the lock and compares the two outside it.
 */
namespace Tarvik.Analytics;

/// <summary>Charging began or ended.</summary>
public sealed class ZBatteryChargingChangeLog(BatteryReading reading) : ATarvikLog
{
    [ZKey(Ignore = true)] public BatteryReading reading = reading;

    public override string Event => "z_sdk_battery_charging_change";

    public override FieldMap ToDictionary() => base.ToDictionary()
        .PutIfNotNull("batteryPct", reading.Pct)
        .PutIfNotNull("batteryCharging", reading.Charging)
        .PutIfNotNull("batteryPlug", reading.Plug)
        .PutIfNotNull("batteryTempC", reading.TempC);
}

/// <summary>Reads the battery every ten seconds of play.</summary>
public sealed class BatteryLogService(LogScheduleService schedule, AnalyticConfigService config) : MySingleton<BatteryLogService>
{
    internal const float POLL_SEC = 10;

    readonly Lock _lock = new();
    BatteryReading? _last;
    float _sinceLastPollSec;

    public BatteryReading? Last
    {
        get
        {
            lock (_lock)
                return _last;
        }
    }

    public void Poll(float seconds)
    {
        // A direct ReadNow doesn't restart this count.
        _sinceLastPollSec += seconds;
        if (_sinceLastPollSec < POLL_SEC)
            return;
        _sinceLastPollSec = 0;
        ReadNow();
    }

    public BatteryReading ReadNow()
    {
        // With device signals disabled, plug and temperature stay null, while level and charging
        // state are still read.
        var (plug, temperature) = config.DeviceSignalsEnabled ? DeviceSignals.Battery : default;
        var reading = new BatteryReading(PercentOf(DeviceSignals.BatteryLevel), IsCharging(DeviceSignals.BatteryStatus), plug, temperature);
        BatteryReading? before;
        // Read and replaced in one step, so that two threads reading at once can't both compare
        // with the same earlier reading.
        lock (_lock)
            (before, _last) = (_last, reading);
        // The first reading, or an unknown state on either side, logs nothing.
        if (before?.Charging is { } was && reading.Charging is { } now && was != now)
            schedule.Enqueue(new ZBatteryChargingChangeLog(reading));
        return reading;
    }

    /// <summary>
    /// 0.87 gives 87; the -1 of a device without a battery gives null.
    /// </summary>
    static int? PercentOf(float level) => level is >= 0 and <= 1 ? (int)MathF.Round(level * 100) : null;

    /// <summary>
    /// "Full" counts as charging, so a battery that fills up on its plug is no change.
    /// </summary>
    static bool? IsCharging(string status) => status switch
    {
        "Charging" or "Full" => true,
        "Discharging" or "NotCharging" => false,
        _ => null,
    };
}
