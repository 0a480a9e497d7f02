/*
 * Once listening, asks the game server for its time at each session start and hands the answer to
 * onTimeServerUpdated, through which TimeUtils resets its clock.
 */
using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>Where the trusted clock gets its base.</summary>
public static class AntiTimeCheatUtils
{
    const int ReplySeconds = 5;

    public static Action<DateTime>? onTimeServerUpdated;

    public static DateTime GetDateTimeUTC() => MyTime.UtcNow;

    public static void ListenToUpdateTimeFromServer() => ZNetManager.OnSessionStartedEvent += UpdateFollowTimeServer;

    public static void UpdateFollowTimeServer() =>
        new ZTimePing().AddSCListener<ZTimePong>(OnReply, ReplySeconds).Send();

    static void OnReply(ZTimePong? reply, bool timeout, bool success)
    {
        // The server counts milliseconds from the Unix epoch: 1,500 means 1.5 seconds after it.
        if (success && reply != null)
            onTimeServerUpdated?.Invoke(DateTime.UnixEpoch.AddMilliseconds(reply.timeServer));
    }
}
