using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>A step that the player took, for the game server.</summary>
[ZAMessage("cs_action_log")]
public sealed class CSActionLog(string funnel_type, string action, Dictionary<string, string>? param = null) : CSMessageWaitLoginSuccess
{
    public string funnel_type = funnel_type;
    public string action = action;
    public Dictionary<string, string>? param = param;

    /// <summary>By the device's clock, in ticks of its local time.</summary>
    public long timestamp = MyTime.UtcNow.ToLocalTime().Ticks;
}
