/*
 * Holds the analytics settings with their defaults and serves them to the rest of the module.
 * AnalyticConfigService gets an AnalyticConfig from the ZConfigController through a lazy value,
 * and its properties read from that. When the configuration is updated the lazy value is reset, so
 * later reads see the new settings.
 */
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Analytics;

/// <summary>The analytics values that the servers may override.</summary>
public sealed class AnalyticConfig : ITarvikConfig
{
    public bool zCoreAnalyticShouldNotSendLogToServer;
    public bool zCoreAnalyticTesting;
    /// <summary>
    /// Built from the host in the settings whenever an AnalyticConfig is made. Address trims a
    /// slash at the host's end, so the path's own slash is the only one between them.
    /// </summary>
    public string zCoreAnalyticTestingSingleUrl = DataPlatform.Address("/fake/event-log-v2");
    public string zCoreAnalyticTestingBatchUrl = DataPlatform.Address("/batch/fake/event-log-v2");
    public float zBatchLogSendSec = 15;
    public int zAppOpenMinBackgroundSec = 30;
    public bool zAdLoadLogSplit = true;
    public bool zAppIssueEmergencyEnabled;
    public bool zDeviceSignalsEnabled = true;
}

/// <summary>Those values as they stand, for any thread.</summary>
public sealed class AnalyticConfigService(ZConfigController values)
    : MySingleton<AnalyticConfigService>, IConfigUpdatedReact, IConfigCacheReset
{
    /// <summary>
    /// Each property reads this anew, so two reads may fall on either side of an update. Code that
    /// needs one value throughout should keep it in a local.
    /// </summary>
    readonly LazyVal<AnalyticConfig> current = new(values.Config<AnalyticConfig>);

    /// <summary>Records are dropped instead of being sent.</summary>
    public bool ShouldNotSendLogToServer => current.Value.zCoreAnalyticShouldNotSendLogToServer;

    /// <summary>Whatever was sent is sent again, to the testing addresses.</summary>
    public bool Testing => current.Value.zCoreAnalyticTesting;

    public string TestingSingleUrl => current.Value.zCoreAnalyticTestingSingleUrl;
    public string TestingBatchUrl => current.Value.zCoreAnalyticTestingBatchUrl;
    public float BatchLogSendSec => current.Value.zBatchLogSendSec;
    public int AppOpenMinBackgroundSec => current.Value.zAppOpenMinBackgroundSec;
    public bool AdLoadLogSplit => current.Value.zAdLoadLogSplit;
    public bool AppIssueEmergencyEnabled => current.Value.zAppIssueEmergencyEnabled;
    public bool DeviceSignalsEnabled => current.Value.zDeviceSignalsEnabled;

    public void OnConfigUpdated() => current.Reset();
}
