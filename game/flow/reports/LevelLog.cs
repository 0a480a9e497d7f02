using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;
using Tarvik.Devkit;
using Tarvik.Services;

namespace Velmora.Flow;

/// <summary>
/// Reports each of the player's own jobs as one play turn: ready, started, and won or left. A turn that the end of a run interrupts goes
/// on with the job's memory. No fault in a report reaches the player.
/// </summary>
public static class LevelLog
{
    const string TurnInMemory = "turn";
    const int MilestoneStep = 5;

    // Ready: reported, and not begun yet. Open: a turn is running.
    static bool ready;

    static LevelLog() => App.Stopped += () => (ready, Open) = (false, false);

    public static bool Open { get; private set; }

    /// <summary>The job that the servers' level counter follows, from 1; 0 before the first.</summary>
    public static int Level
    {
        get => LevelCms.Played;
        private set => LevelCms.Played = value;
    }

    public static void Follow(int job)
    {
        Level = job;
        Try(() =>
        {
            if (LevelData.Instance.level == job)
                return;
            LevelData.Instance.level = job;
            LevelData.Instance.UpdateToServer();
        });
    }

    /// <summary>After the server's copy was taken, or wasn't needed.</summary>
    public static void Resync()
    {
        if (Level > 0)
            Follow(Level);
    }

    /// <summary>A job has been built; <paramref name="kept"/> is the memory from which it is resumed.</summary>
    public static void Ready(JObject? kept, bool playerRun)
    {
        ready = Open = false;
        if (!playerRun)
            return;
        Try(() =>
        {
            ZLevelManager.Instance.OnLevelReady();
            if (TurnIn(kept) is not { } turn)
            {
                ready = true;
                return;
            }
            TarvikBigDataController.Level.OnResume(turn);
            Open = true;
        });
    }

    public static void Start(Level? level)
    {
        if (!ready || level == null)
            return;
        (ready, Open) = (false, true);
        Try(() => ZLevelManager.Instance.OnLevelStart(extraMeta: Meta(level)));
    }

    /// <summary>Puts the open turn into the memory that is being written.</summary>
    public static void Keep(JObject kept)
    {
        if (!Open)
            return;
        Try(() =>
        {
            if (TarvikBigDataController.Level.CurrentTurn is { } turn)
                kept[TurnInMemory] = JObject.FromObject(turn);
        });
    }

    public static void Won(Level level, int pay)
    {
        if (!Open)
            return;
        Open = false;
        Try(() => ZLevelManager.Instance.OnLevelResult(
            win: true,
            time: (int)level.stats.seconds,
            booster2Number: Boosters(level),
            score: level.Steps.total,
            totalScore: level.Steps.total,
            info: "",
            extraMeta: Meta(level).Put("pay", pay).Put("mistakes", level.stats.mistakes)));
        Try(() => Milestone(Level));
    }

    /// <param name="level">None when there was no job in hand.</param>
    /// <param name="why">"retry" or "return".</param>
    public static void Left(Level? level, string why)
    {
        ready = false;
        if (!Open || level == null)
            return;
        Open = false;
        Try(() =>
        {
            var extras = Meta(level).Put("mistakes", level.stats.mistakes);
            TurnLog.Where(level, extras);
            ZLevelManager.Instance.OnLevelResult(
                win: false,
                time: (int)level.time,
                booster2Number: Boosters(level),
                score: level.Steps.done,
                totalScore: level.Steps.total,
                info: why,
                failReason: LevelFailReason.Quit,
                extraMeta: extras);
        });
    }

    /// <summary>The player leaves the job for a replay, and comes back to it.</summary>
    public static void Pause()
    {
        ready = false;
        if (Open)
            Try(() => TurnLog.Leaving("replay", () => TarvikBigDataController.Level.OnPauseExit()));
        Open = false;
    }

    /// <summary>Null when there is none that can be read: then the job begins a new one.</summary>
    static LevelTurnSnapshot? TurnIn(JObject? kept)
    {
        try
        {
            return kept?[TurnInMemory]?.ToObject<LevelTurnSnapshot>() is { playTurnId.Length: > 0 } turn ? turn : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static Dictionary<string, int> Boosters(Level level) =>
        new() { ["hint"] = level.Hints.HintsUsed, ["replaced"] = level.stats.replaced };

    static Dictionary<string, object?> Meta(Level level) => new Dictionary<string, object?>
    {
        ["level_key"] = level.data.key,
        ["level_source"] = GameLevels.SourceOf(level.data.key),
    }.PutIfNotNull("level_role", LevelPlan.For(level.data.key)?.role);

    /// <summary>Tells the attribution service of every fifth job, once in an installation.</summary>
    static void Milestone(int job)
    {
        string name = $"level_completed_{job}", sent = "af_sent_" + name;
        if (job < 1 || job % MilestoneStep != 0 || Preferences.GetInt(sent) == 1)
            return;
        TarvikMmpLog.LogEvent(name, new() { [TarvikMmpLog.MMP_LEVEL] = $"{job}" });
        Preferences.Set(sent, 1);
        Preferences.Flush();
    }

    static void Try(Action report)
    {
        try
        {
            report();
        }
        catch (IOException) when (Files.Homeless)
        {
            // That nothing is saved in this run has been said.
        }
        catch (Exception fault)
        {
            Log.Warn("[levels] log: " + fault.Message);
        }
    }
}
