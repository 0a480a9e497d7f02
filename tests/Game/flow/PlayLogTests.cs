/*
 * Plays jobs against a FakePlatform and reads back the records it received. A turn starts when the
 * job reaches the bench, gets an id, and ends as Pass or Fail; that id is kept in the job's memory
 * and so outlives a restart. The tests follow this from whole scripted jobs down to direct calls
 * on LevelLog, which go in the order Follow, Ready, Start, Won. LevelLog and the analytics
 * controller are static, so each test runs within its own Rig.Run.
 */
using Newtonsoft.Json.Linq;
using SdkTests;
using Tarvik.Analytics;
using Tarvik.Core;
using Tarvik.Devkit;
using Tarvik.Services;

namespace GameTests;

/// <summary>What a data platform hears of a player.</summary>
public class PlayLogTests
{
    /// <summary>
    /// Each job's pay is measured as the growth of the cash from the bench to the paid bill, and
    /// both the cash record and the Pass must name that same sum. A record sent twice or out of
    /// order breaks the comparison of the whole story.
    /// </summary>
    [Fact]
    public void ThreeJobsTellTheirStoryInOrderAndOnce() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        var flow = Shop.Start();
        var keeper = new ScriptedShopkeeper(flow);
        int[] earned = new int[3];
        for (int job = 0; job < 3; job++)
        {
            Shop.Play(keeper.ToTheBench());
            int cash = Economy.Cash;
            Shop.Play(new ScriptedPlayer(flow.Level!).Play());
            Shop.Play(keeper.ThroughTheBill());
            earned[job] = Economy.Cash - cash;
        }
        // The log is read after the game has stopped, and the game is started again at the end of
        // the body.
        App.Stop();

        // A turn begins at the bench; the pay is booked when the customer has the device, and that ends it.
        string[] story = [.. platform.Log.Records.Where(IsStory).Select(Told)];
        Assert.Equal(
            ["open cold", .. Enumerable.Range(0, 3)
                .SelectMany(job => new[] { $"Start {job + 1}", $"cash {earned[job]} job_pay {job + 1}", $"Pass {job + 1} {earned[job]}" })],
            story);
        Assert.Distinct(platform.Log.Records.Select(record => (string?)record["uuid"]));

        var levels = platform.Log.Of("level_data");
        // The story above leaves just a Start and a Pass for each job, so job 2 has records 4 and
        // 5.
        for (int job = 0; job < 3; job++)
        {
            var (start, pass) = (levels[2 * job], levels[2 * job + 1]);
            Assert.Equal((string?)start["playTurnId"], (string?)pass["playTurnId"]);
            Assert.Equal((GameLevels.KeyAt(job), "app", 100),
                ((string?)pass["level_key"], (string?)pass["level_source"], (int)pass["levelProgress"]!));
            Assert.True((int)pass["duration"]! > 0 && pass.ContainsKey("mistakes") && pass.ContainsKey("t_total_sec")
                && pass["boostersUsed"]!["hint"] != null);
        }
        App.Start(App.Host);
    }, "-fresh");

    /// <summary>
    /// An automatic run reports neither turn nor cash. A player's run without the story has no turn
    /// either, but its pay is still one cash record.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void AnAutomaticRunReportsNoTurnAndNoCash(bool auto, bool storyOff) => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        WhoPlays.AutoRun = auto;
        App.RunSteps(storyOff ? Startup.Steps : Startup.WithStory);
        Shop.ToTheBench();
        int cash = Economy.Cash;
        Shop.Win();
        Shop.Until(() => Economy.Cash > cash);
        Rig.Seconds(2);
        platform.Flushed("");
        Assert.Empty(platform.Log.Of("level_data"));
        Assert.Equal(auto ? 0 : 1, platform.Log.Of("resource_data").Length);
    });

    /// <summary>
    /// A turn is carried over a restart, then given up by a retry, which must close the old id
    /// before a new turn starts. Leaving that new turn for a replay sends a HeartBeat and no Fail,
    /// and the replay itself opens no turn.
    /// </summary>
    [Fact]
    public void AJobThatIsLeftHalfwayKeepsItsTurn() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        var flow = Shop.Open(job: 4);
        string turn = TarvikBigDataController.Level.CurrentTurnId!;
        TakeOneOut(flow.Level!);
        Rig.Seconds(12.5);
        // Written down just before the restart, so that the next launch finds the job with its
        // turn.
        flow.Level!.Memory.Remember();
        Rig.Restart();

        using var next = new FakePlatform();
        flow = Shop.Open();
        Assert.Equal(turn, TarvikBigDataController.Level.CurrentTurnId);
        flow.Breaks.Retry();
        Shop.ToTheBench();
        flow.ReplayJob(0);
        next.Flushed("");
        // Of the second launch, the first record is the old turn's Fail and the last is the
        // HeartBeat sent on leaving for the replay.
        JObject beat = platform.Log.Of("level_data")[^1], lost = next.Log.Of("level_data")[0], left = next.Log.Of("level_data")[^1];
        Assert.Equal(("HeartBeat", turn, "tear", "mat"),
            ((string?)beat["status"], (string?)beat["playTurnId"], (string?)beat["stage"], (string?)beat["view"]));
        // The 12.5 seconds waited above, with some room for the frames around them.
        Assert.InRange((int)beat["stage_sec"]!, 12, 14);
        Assert.Equal(flow.Level!.Steps.total > 0, beat.ContainsKey("levelProgress"));
        Assert.Equal(("Fail", turn, "quit", "retry"),
            ((string?)lost["status"], (string?)lost["playTurnId"], (string?)lost["failReason"], (string?)lost["info"]));
        Assert.Equal(["Fail", "Start", "HeartBeat"], next.Log.Of("level_data").Select(record => (string?)record["status"]));
        Assert.Equal("replay", (string?)left["view"]);
        Assert.Null(TarvikBigDataController.Level.CurrentTurnId);
    });

    /// <summary>
    /// Only a turn with a non-empty id is resumed. Text in place of the object, or an empty id,
    /// must not throw and leads to a fresh turn.
    /// </summary>
    [Theory]
    [InlineData("""{"turn":"damaged"}""", false)]
    [InlineData("""{"turn":{"playTurnId":"","currentLevel":3}}""", false)]
    [InlineData("""{"turn":{"playTurnId":"t","currentLevel":3}}""", true)]
    public void AMemoryWithoutAReadableTurnBeginsANewOne(string kept, bool resumed) => Rig.Run(() =>
    {
        var level = Shop.Open(job: 4).Level!;
        // Shop.Open has already begun a turn, so Ready must also drop that one when the memory
        // holds none.
        LevelLog.Ready(JObject.Parse(kept), playerRun: true);
        Assert.Equal(resumed, LevelLog.Open);
        LevelLog.Start(level);
        Assert.Equal((true, resumed), (LevelLog.Open, TarvikBigDataController.Level.CurrentTurnId == "t"));
    });

    /// <summary>
    /// Notes the events sent to it and ignores the other calls.
    /// </summary>
    sealed class Attribution : IAttributionSdk
    {
        public List<string> Sent { get; } = [];

        /// <summary>
        /// The lookup throws if an event brings values without "af_level", so such an event can't
        /// pass unnoticed.
        /// </summary>
        public void SendEvent(string name, IReadOnlyDictionary<string, string>? values) => Sent.Add($"{name} {values?["af_level"]}");

        public void Init(string devKey, string appId, Action<string> onData, Action<string> onFail) { }

        public void SetCustomerUserId(string id) { }

        public void SetConsent(bool? agreed) { }

        public void Start() { }

        public string? GetId() => null;

        public void LogAdRevenue(AdRevenue revenue) { }
    }

    /// <summary>
    /// Jobs 4, 5, 5 and 10 are won in turn: 4 is no multiple of five, the second 5 has been told
    /// already, and so two events remain. The level object stays the same, as the number comes from
    /// Follow.
    /// </summary>
    [Fact]
    public void EveryFifthJobIsAMilestoneOnce() => Rig.Run(() =>
    {
        var service = new Attribution();
        TarvikAppsflyerService.Sdk = service;
        var flow = Shop.Open(job: 4);
        var level = flow.Level!;
        foreach (int job in new[] { 4, 5, 5, 10 })
        {
            LevelLog.Follow(job);
            LevelLog.Ready(null, playerRun: true);
            LevelLog.Start(level);
            LevelLog.Won(level, 0);
        }
        Assert.Equal(["level_completed_5 5", "level_completed_10 10"], service.Sent.Where(line => line.StartsWith("level_completed")));
    });

    /// <summary>With nothing in the settings, the memory of a job still knows its turn, and no record is kept anywhere.</summary>
    [Fact]
    public void WithoutAPlatformTheGameHasItsTurnsAllTheSame() => Rig.Run(() =>
    {
        // Jobs are counted from 0 in the save and from 1 in the log, so job 4 is level 5.
        var flow = Shop.Open(job: 4);
        var kept = new JObject();
        LevelLog.Keep(kept);
        Assert.Equal(TarvikBigDataController.Level.CurrentTurnId, (string?)kept["turn"]!["playTurnId"]);
        Assert.Equal(5, LevelData.Instance.level);
        Rig.Restart();
        Assert.Empty(Directory.GetFileSystemEntries(Files.DataFolder, "*bigdata*"));
    });

    /// <summary>
    /// Leaves a job half done: the scripted player is stopped as soon as one part is out.
    /// </summary>
    static void TakeOneOut(Level level)
    {
        var playing = Routines.Start(new ScriptedPlayer(level).Play());
        Rig.Until(() => level.Order.TornOut > 0);
        playing.Stop();
    }

    static bool IsStory(JObject record) => (string?)record["event"] is "z_sdk_app_open_data" or "z_sdk_level_data" or "z_sdk_resource_data";

    /// <summary>
    /// Boils a record down to one line. Only a Pass has pay to show, so the trim turns "Start 1 "
    /// into "Start 1".
    /// </summary>
    static string Told(JObject record) => (string?)record["event"] switch
    {
        "z_sdk_app_open_data" => $"open {record["launchType"]}",
        "z_sdk_resource_data" => $"cash {record["amount"]} {record["resourceWhere"]} {record["currentLevel"]}",
        _ => $"{record["status"]} {record["currentLevel"]} {record["pay"]}".TrimEnd(),
    };
}
