namespace Tarvik.Analytics;

/// <summary>The analytics values that the servers may override.</summary>
public sealed class AnalyticConfig
{
    public bool zCoreAnalyticShouldNotSendLogToServer;
    public bool zCoreAnalyticTesting;
    public string zCoreAnalyticTestingSingleUrl = DataPlatform.Address("/fake/event-log-v2");
    public string zCoreAnalyticTestingBatchUrl = DataPlatform.Address("/batch/fake/event-log-v2");
    public float zBatchLogSendSec = 15;
    public int zAppOpenMinBackgroundSec = 30;
    public bool zAdLoadLogSplit = true;
    public bool zAppIssueEmergencyEnabled;
    public bool zDeviceSignalsEnabled = true;
}
