using Tarvik.Analytics;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

public sealed class ZActionRemoteConfig : ITarvikConfig
{
    /// <summary>1 for yes.</summary>
    public int enableActionLog = 1;
}

/// <summary>A named step, for the data platform.</summary>
public sealed class ZActionLog(string action, Dictionary<string, string>? param) : ATarvikLog
{
    public string action = action;
    public Dictionary<string, string>? param = param;

    /// <inheritdoc cref="CSActionLog.timestamp"/>
    public long timestamp = MyTime.UtcNow.ToLocalTime().Ticks;

    public override string Event => "action_log";
}

public static class ZActionLogManager
{
    /// <summary>Unless the gateway has switched it off.</summary>
    public static void Log(string action, Dictionary<string, string>? param = null)
    {
        if (ZConfig.Config<ZActionRemoteConfig>().enableActionLog == 1)
            new ZActionLog(action, param).Send();
    }

    /// <summary>The start-up hook.</summary>
    public static void OnAppStart() => Log("app_start");
}
