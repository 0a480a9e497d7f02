using Tarvik.Services.Network;

namespace Tarvik.Services;

[ZAMessage("cs_level_info_4_profile_req")]
public sealed class CSLevelInfo4ProfileReq : CSMessage
{
    public int code;
}

[ZAMessage("sc_level_info_4_profile_rsp")]
public sealed class SCLevelInfo4ProfileRsp : SCMessage
{
    public int code;
    public int max_level;
    public int one_time_shot;
    public int win_strike;

    public override void OnData() { }
}

/// <summary>Fetches a player's statistics for a profile screen: it asks by an event with the player's code, and is told by three.</summary>
public static class EventBus4ProfileStatistic
{
    public const string OnProfileClickEvent = "OnProfileClick";

    /// <summary>The beginning of the three events, each with (icon, label, value).</summary>
    public const string OnProfileStatisticUpdate = "OnProfileStatisticUpdate";

    const int ReplySeconds = 5;

    public static void Register() => GameEvent<int>.Register(OnProfileClickEvent, OnProfileClick);

    public static void OnProfileClick(int code) =>
        new CSLevelInfo4ProfileReq { code = code }.AddSCListener<SCLevelInfo4ProfileRsp>(OnReply, ReplySeconds).Send();

    static void OnReply(SCLevelInfo4ProfileRsp? reply, bool timeout, bool success)
    {
        if (!success || reply == null)
            return;
        Tell("highestlevel", "highest_level", "Level", reply.max_level);
        Tell("longeststreak", "longest_streak", "Streak", reply.win_strike);
        Tell("oneshotwin", "one_shot_win", "OneShot Win", reply.one_time_shot);
    }

    static void Tell(string statistic, string icon, string label, int value) => GameEvent<(Sprite?, string, int)>.Emit(
        $"{OnProfileStatisticUpdate}_{statistic}", (Resources.Load<Sprite>("tarvik_level4profile_" + icon), label, value));
}
