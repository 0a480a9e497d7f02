/*
 * Works out which stage of a job the player is in and since when, and adds that to the analytics
 * extras. Tick stores the stage and the job's clock whenever the stage changes; Where compares a
 * freshly worked out stage with that record to get its length. Where is reached from
 * FillTurnParams while a turn is open, and from LevelLog when a turn is left. The record and the
 * reason for leaving are static, so instances share them, and App.Stopped clears both.
 */
using Tarvik.Analytics;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Flow;

/// <summary>Knows what the player is at in the open turn, for when it is interrupted: the stage, how long, what is left of it.</summary>
public sealed class TurnLog : ILevelTurnParamsProvider
{
    const string Tear = "tear", Clean = "clean", Repair = "repair", Build = "build", Style = "style", Bill = "bill";

    /// <summary>The stage that the open turn is in, and since when.</summary>
    static (Level Level, string Stage, float From)? tracked;

    static string? leaving;

    static TurnLog() => App.Stopped += () => (tracked, leaving) = (null, null);

    public static void Tick(Level? level)
    {
        if (level == null || !LevelLog.Open)
        {
            // LevelLog.Left closes the turn before it calls Where, which can still give the
            // stage's length because the record stays until a later tick drops it here.
            tracked = null;
            return;
        }
        string now = Stage(level);
        if (Since(level, now) == null)
            tracked = (level, now, level.time);
    }

    public static string Stage(Level level)
    {
        if (level.phase != Phase.Work)
            return level.phase == Phase.Done ? Bill : Style;
        if (!level.Order.tearDone)
            return Tear;
        if (Puzzles.IsOpen)
            return Repair;
        // The part on the bench decides before the rest of the device: if it has an issue and is
        // both dirty and broken, the stage is clean, though the counts below put repair first.
        if (level.RepairBench.benchPart is { } part && Level.HasIssue(part))
            return NeedsCleaning(part) ? Clean : Repair;
        return Count(level, static part => part.broken) > 0 ? Repair : Count(level, NeedsCleaning) > 0 ? Clean : Build;
    }

    /// <summary>The parts that the stage has left; -1 where it has none to count.</summary>
    public static int Left(Level level, string stage) => stage switch
    {
        Tear => Math.Max(0, level.Order.TearCount - Count(level, static part => !part.inDevice)),
        Clean => Count(level, NeedsCleaning),
        Repair => Count(level, static part => part.broken),
        Build => Count(level, static part => !part.inDevice),
        _ => -1,
    };

    /// <summary>What the player looks at.</summary>
    public static string View(Level level)
    {
        if (leaving != null)
            return leaving;
        if (Ads.Busy)
            return "ad";
        if (PlayerLogin.Busy)
            return "login";
        if (Puzzles.IsOpen)
            return "mini";
        if (GameFlow.Instance is { OverlayOpen: true } or { Paused: true })
            return "popup";
        return level.phase == Phase.Style
            ? Style : level.phase == Phase.Done ? Bill : level.RepairBench.benchPart != null ? "bench" : "mat";
    }

    public static void Where(Level level, Dictionary<string, object?> extras)
    {
        string now = Stage(level);
        int left = Left(level, now);
        extras["level_key"] = level.data.key;
        extras["stage"] = now;
        extras["view"] = View(level);
        // Left out when Tick has not yet recorded this stage for this level. From 12.4 to 20.0 on
        // the job's clock gives 8.
        PutOrRemove("stage_sec", Since(level, now) is { } from ? (int)Math.Max(0, MathF.Round(level.time - from)) : null);
        PutOrRemove("stage_left", left >= 0 ? left : null);

        // The dictionary may already hold entries, so a key without a value is removed rather than
        // left stale.
        void PutOrRemove(string key, int? value)
        {
            if (value is { } number)
                extras[key] = number;
            else
                extras.Remove(key);
        }
    }

    /// <summary>While it sends, the view is the reason for leaving.</summary>
    public static void Leaving(string why, Action send)
    {
        leaving = why;
        try
        {
            send();
        }
        finally
        {
            // Needed even when the callback throws, or View would go on giving the old reason.
            // Work that the callback puts off until later no longer sees it.
            leaving = null;
        }
    }

    public bool FillTurnParams(LevelHeartBeatParamV2 param)
    {
        if (!LevelLog.Open || GameFlow.Instance?.Level is not { } level)
            return false;
        // Whole-number division rounds down, so 7 of 9 steps give 77. With no steps the field
        // keeps its value and nothing is divided by zero.
        if (level.Steps.total > 0)
            param.levelProgress = Math.Clamp(level.Steps.done * 100 / level.Steps.total, 0, 100);
        param.score = level.Steps.done;
        param.duration = TimeSpan.FromSeconds(Math.Max(0, level.time));
        param.boostersUsed = LevelLog.Boosters(level);
        Where(level, param.extraMeta ??= []);
        return true;
    }

    /// <summary>Null when the level is not known to be in that stage.</summary>
    static float? Since(Level level, string stage) =>
        tracked is var (at, known, from) && at == level && known == stage ? from : null;

    static bool NeedsCleaning(Part part) => part.HasDirt || part.HasRefinish;

    static int Count(Level level, Predicate<Part> wanted)
    {
        int count = 0;
        foreach (var part in level.parts)
            count += wanted(part) ? 1 : 0;
        return count;
    }
}
