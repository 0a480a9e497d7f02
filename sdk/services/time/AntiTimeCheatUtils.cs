using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>Where the trusted clock gets its base.</summary>
public static class AntiTimeCheatUtils
{
    const float ReplySeconds = 5;

    public static Action<DateTime>? onTimeServerUpdated;

    public static DateTime GetDateTimeUTC() => MyTime.UtcNow;

    public static void ListenToUpdateTimeFromServer() => GameServer.Current.SessionStarted += UpdateFollowTimeServer;

    public static void UpdateFollowTimeServer() =>
        GameServer.Current.AskTime(ReplySeconds, millis => onTimeServerUpdated?.Invoke(DateTime.UnixEpoch.AddMilliseconds(millis)));
}
