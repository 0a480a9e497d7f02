/*
 * Checks what the analytics layer records about level turns, from a start to a pass, a fail or a
 * pause exit, and about resources. Each test body runs inside Rig.Run, starts the services through
 * Started or Layer.Start, drives the public calls, and then reads the JSON that a FakePlatform has
 * flushed, or the ledger's own figures. Where durations matter, a FakeTime moves the clock by
 * hand, so they come out exact. Rig.Restart stands in for a new process, after which the services
 * must be started again.
 */
using Tarvik.Analytics;

namespace SdkTests;

public class TurnTests
{
    static ZLevelApi Levels => TarvikBigDataController.Level;

    [Fact]
    public void ATurnHasOneIdFromItsStartToItsEnd() => Rig.Run(() =>
    {
        using var platform = Started();
        Levels.OnStart(12, "3", movesLimit: 30);
        string turn = Levels.CurrentTurnId!;
        new ZPropertyLog("a", "b", 1, null).Send();
        Levels.OnFail(LevelFailReason.Quit, score: 4, duration: TimeSpan.FromSeconds(61.9));
        // A second fail with no start between is still recorded under the same turn id, and it
        // raises failCount to 2.
        Levels.OnFail(LevelFailReason.Quit);
        Assert.Equal((null, turn), (Levels.CurrentTurnId, Levels.LastEndedTurnId));
        Levels.OnStart(12, "3");
        Levels.OnPass(boostersUsed: new() { ["hint"] = 2 });
        Levels.OnStart(12, "3");

        var records = platform.Flushed("level_data");
        Assert.Equal(["Start", "Fail", "Fail", "Start", "Pass", "Start"], records.Select(record => (string?)record["status"]));
        Assert.All(records[..3], record => Assert.Equal(turn, (string?)record["playTurnId"]));
        Assert.Equal(turn, (string?)platform.Log.Of("property_data")[0]["playTurnId"]);
        Assert.Equal(3, records.Select(record => (string?)record["playTurnId"]).Distinct().Count());
        // 61.9 seconds are cut to 61, not rounded to 62.
        Assert.Equal((61, "quit", 4), ((int)records[1]["duration"]!, (string?)records[1]["failReason"], (int)records[1]["score"]!));
        // Each pair is playCount, then failCount. A start raises the first, a fail the second and
        // a pass neither, so the fails give 1 1 and 1 2, and the pass leaves 2 2.
        Assert.Equal("1 0, 1 1, 1 2, 2 2, 2 2, 3 2",
            string.Join(", ", records.Select(record => $"{record["playCount"]} {record["failCount"]}")));
        // Only a start after the level was passed is a comeback; the pass itself still says false.
        Assert.Equal([false, false, false, false, false, true], records.Select(record => (bool)record["comeBackAfterFirstPass"]!));
        Assert.Equal("""{"moves_limit":30}""", records[0]["levelLabels"]!.ToString(Newtonsoft.Json.Formatting.None));
        Assert.Equal((100, 2), ((int)records[4]["levelProgress"]!, (int)records[4]["boostersUsed"]!["hint"]!));
        Assert.All(records, record =>
            Assert.False(record.ContainsKey("param") || record.ContainsKey("extraMeta") || record.ContainsKey("turnLedger")));
        Assert.Equal(12, ZPlayerInfoService.Instance.General.MaxPassedLevel);
    });

    /// <summary>An end without its start, as after a restart, still has a turn; that of another level has another.</summary>
    [Fact]
    public void AnEndWithoutAStartHasATurnOfItsOwn() => Rig.Run(() =>
    {
        using var platform = Started();
        // The repeated fail shares the first one's turn, but the pass that follows gets a new one.
        // With the caller's own "mine", four records make three distinct ids.
        Levels.OnFail(new LevelFailParamV2 { currentLevel = 3, difficulty = "1" });
        Levels.OnFail(new LevelFailParamV2 { currentLevel = 3, difficulty = "1" });
        Levels.OnPass(new LevelPassParamV2 { currentLevel = 3, difficulty = "1" });
        Levels.OnPass(new LevelPassParamV2 { currentLevel = 4, difficulty = "1", playTurnId = "mine" });
        string?[] turns = [.. platform.Flushed("level_data").Select(record => (string?)record["playTurnId"])];
        Assert.Equal((turns[0], "mine"), (turns[1], turns[3]));
        Assert.Equal(3, turns.Distinct().Count());
        Assert.Equal("mine", Levels.LastEndedTurnId);
    });

    [Fact]
    public void ATurnThatIsLeftGoesOnAfterARestart() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Started();
        Assert.Null(Levels.OnPauseExit());
        Levels.OnStart(5, "2");
        Levels.OnHeartbeat(new LevelHeartBeatParamV2 { score = 3, levelProgress = 150 });
        time.Pass(20);
        // The snapshot goes through JSON and back, as it would have to in order to outlive a
        // process. It is taken before OnPauseExit, which clears the current turn.
        var kept = Levels.CurrentTurn!.ToJson().JsonToObj<LevelTurnSnapshot>()!;
        Rig.ExpectLog("levelProgress must be <=100");
        Assert.Equal(kept.playTurnId, Levels.OnPauseExit()!.playTurnId);
        Assert.Null(Levels.CurrentTurn);
        Assert.False(ZCentralUserParamService.Instance.GetUserParams().ContainsKey("playTurnId"));
        // Leaving sends a last heartbeat: it has the 20 seconds passed since OnHeartbeat, the
        // score given there, and the progress of 150 held to 100.
        var beat = platform.Flushed("level_data")[^1];
        Assert.Equal(("HeartBeat", 5, "2", 3, 100),
            ((string?)beat["status"], (int)beat["currentLevel"]!, (string?)beat["difficulty"], (int)beat["score"]!,
            (int)beat["levelProgress"]!));
        Assert.Equal((1, 20.0, 20.0), ((int)beat["turn_segment_no"]!, (double)beat["t_total_sec"]!, (double)beat["t_ready_sec"]!));

        Rig.Restart();
        using var next = Started();
        Levels.OnResume(kept);
        time.Pass(3);
        Levels.OnPass();
        // Single also shows that OnResume sends no record. The segment number goes from 1 to 2,
        // and the total holds only the 3 seconds since the resume, not 23.
        var pass = next.Flushed("level_data").Single();
        Assert.Equal((kept.playTurnId, 5, 2, 3.0),
            ((string?)pass["playTurnId"], (int)pass["currentLevel"]!, (int)pass["turn_segment_no"]!, (double)pass["t_total_sec"]!));
        Levels.OnResume(new LevelTurnSnapshot { playTurnId = "" });
        Assert.Null(Levels.CurrentTurnId);
    });

    /// <summary>
    /// The container makes the instance, so a test sets its answer through the static Fill.
    /// Returning true means that param was filled.
    /// </summary>
    public class Figures : ILevelTurnParamsProvider
    {
        public static Func<LevelHeartBeatParamV2, bool> Fill = _ => false;

        public bool FillTurnParams(LevelHeartBeatParamV2 param) => Fill(param);
    }

    [Fact]
    public void TheGameIsAskedForItsFiguresWhenATurnIsInterrupted() => Rig.Run(() =>
    {
        using var platform = Started(typeof(Figures));
        var heartbeat = LevelHeartbeatService.Instance;
        // Figures given before the start must not leak into the turn: the first heartbeat, whose
        // provider throws, is still sent but has no score.
        heartbeat.UpdateParams(new LevelHeartBeatParamV2 { score = 99 });
        Levels.OnStart(1, "1");
        Figures.Fill = _ => throw new InvalidOperationException();
        heartbeat.FireNow();
        Figures.Fill = param => (param.score = 7) == 7;
        heartbeat.FireNow();
        App.SetPaused(true);
        App.SetPaused(false);
        // The pause adds the last heartbeat, possibly from a worker, so the check is repeated
        // until the start and three heartbeats are there.
        Rig.UntilWorkersDo(() => platform.Flushed("level_data").Length == 4);
        var beats = platform.Log.Of("level_data");
        Assert.False(beats[1].ContainsKey("score") || beats[1].ContainsKey("paramsUpdatedAt"));
        Assert.Equal([7, 7], beats[2..].Select(beat => (int)beat["score"]!));
        Assert.True(beats[2].ContainsKey("paramsUpdatedAt"));

        // One slow answer, and it isn't asked again in play.
        Figures.Fill = _ => SpinWait.SpinUntil(() => false, 30) || true;
        // An ineligible refresh fails without using up the slow answer. The next one gets it and
        // succeeds, but its slowness switches refreshing off, so the third fails.
        Assert.False(heartbeat.TryRefresh(eligible: false));
        Assert.True(heartbeat.TryRefresh(eligible: true));
        Assert.False(heartbeat.TryRefresh(eligible: true));
        Assert.True(heartbeat.ApsRefreshDisabled);
        Assert.InRange(heartbeat.ApsRefreshMaxMs!.Value, 10, 2000);
    });

    /// <summary>
    /// Drives one turn through play, a busy spell, a popup, an ad and the background. The total is
    /// 12 + 40 + 10 + 4 + 2 + 30 + 300 = 398 seconds.
    /// </summary>
    [Fact]
    public void TheLedgerKnowsWhatTheTimeWasSpentOn() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Start();
        var ledger = TurnLedgerService.Instance;
        Levels.Declare(busy: true, actions: true, ineffectiveTap: true, speed: true, screen: true);
        ledger.Begin("turn", 1);
        time.Pass(12);
        Levels.OnPlayerAction();
        time.Pass(40);
        Levels.OnPlayerAction();
        time.Pass(10);
        Levels.OnPlayerAction();
        Levels.SetBusy(true);
        // Counted as a tap while busy; the same call after SetBusy(false) counts as an ineffective
        // tap, so both counters end at 1.
        Levels.OnIneffectiveTap();
        // Speed is not switched off again, yet t_speed_on_sec ends at 4, because the popup, ad and
        // background seconds don't count towards it.
        Levels.OnSpeedAction(SpeedAction.SpeedOn, AnimType.Gameplay);
        time.Pass(4);
        Levels.SetBusy(false);
        Levels.OnIneffectiveTap();
        ledger.OnPopupChanged(PopupKind.Offer);
        time.Pass(2);
        ledger.OnPopupChanged(null);

        // One that belongs to the turn, one between levels, and the player's time away, in which the process slept.
        ledger.OnFullscreenAdShown("revive", "turn");
        time.Pass(30);
        ledger.OnFullscreenAdEnded();
        // This ad names no turn, so its 1000 seconds are in neither the total nor t_ad_sec, which
        // stays at 30.
        ledger.OnFullscreenAdShown("home", null);
        time.Pass(1000);
        ledger.OnFullscreenAdEnded();
        ledger.OnPostStop();
        // Only the wall clock moves here, so the 300 background seconds have to be taken from it.
        time.Wall += TimeSpan.FromSeconds(300);
        ledger.OnPreContinue();

        var wire = ledger.WireFor("turn")!;
        Assert.Null(ledger.WireFor("another"));
        // Ready time is 12 + 40 + 10 = 62. A gap counts in full once it is longer than its limit:
        // 12 + 40 = 52 for ten seconds, with the gap of exactly 10 left out, and 40 for thirty.
        // The last action came at 62, and 398 - 62 = 336.
        Assert.Equal(
            "1 398 300 30 62 4 2 0 0 3 52 40 0 12 336 1 1 4",
            string.Join(' ', ("turn_segment_no t_total_sec t_background_sec t_ad_sec t_ready_sec t_busy_sec t_popup_offer_sec "
                + "t_popup_other_sec n_offer_shown n_actions t_ready_gap10_sec t_ready_gap30_sec t_ready_gap120_sec first_action_sec "
                + "sec_since_last_action n_taps_while_busy n_ineffective_taps t_speed_on_sec").Split(' ').Select(key => wire[key])));

        Rig.Restart();
        Layer.Start();
        Assert.True(TurnLedgerService.Instance.Caps!.busy);
    });

    [Fact]
    public void RevivesBoostersAndSpeedSayOnlyWhatIsKnown() => Rig.Run(() =>
    {
        using var platform = Started();
        Levels.OnStart(1, "1");
        // A value that is out of range or unknown, such as 150 percent or "barter", is left blank
        // while the rest of the record is kept.
        Levels.OnRevive(150, ZPayMethod.Ad);
        Levels.OnRevive(50, "barter", "heart");
        Levels.OnBooster(" ", 10);
        Levels.OnBooster("hint", 10, ZPayMethod.Free);
        // Of these three calls only the accepted revive makes a record; the accepted booster has
        // no id to report.
        Levels.OnAction("revive", 5, accepted: false);
        Levels.OnAction("booster", 5, accepted: true);
        Levels.OnAction("revive", 5, accepted: true);
        Levels.OnSpeedAction(SpeedAction.SkipAnim, AnimType.Chest, "", 2.5f);
        Levels.OnSpeedAction(SpeedAction.SkipAnim, AnimType.Chest, "lid", -1);

        Assert.Equal([" ad ", "50  heart", "5  "], platform.Flushed("level_action_revive")
            .Select(log => $"{log["progressPct"]} {log["payMethod"]} {log["reviveType"]}"));
        Assert.Equal(Levels.CurrentTurnId, (string?)platform.Log.Of("level_action_revive")[0]["playTurnId"]);
        Assert.Equal("hint", (string?)platform.Log.Of("level_action_booster").Single()["boosterId"]);
        Assert.Equal(["skip_anim chest  2.5", "skip_anim chest lid "], platform.Log.Of("speed_action")
            .Select(log => $"{log["action"]} {log["animType"]} {log["animName"]} {log["secIntoAnim"]}"));
    });

    [Fact]
    public void ResourcesTellWhatWasGainedSpentAndExchanged() => Rig.Run(() =>
    {
        using var platform = Started();
        var resources = TarvikBigDataController.Resource;
        resources.DeclareCurrency("Gold", "HARD");
        // Currency names match without regard to case and the first declaration stays, so gold
        // remains hard.
        resources.DeclareCurrency("gold", "soft");
        resources.DeclareCurrency("hearts", "unlimited");
        resources.DeclareCurrency("Unknown", "hard");
        Rig.ExpectLog("amount of ResourceParam must be non-negative");
        resources.OnEarned(new ResourceParam
        {
            currency = "gold",
            itemType = "bill",
            itemId = "clock",
            resourceWhen = "win",
            resourceWhere = "shop",
            amount = -5
        });
        resources.OnSpent(Of("hearts", 1));
        // The null entry is skipped. The others become two sinks and a source, tied together by
        // one exchangeId.
        resources.OnExchange([Of("gold", 3), null, Of("x", 1)], [Of("mat", 1)]);
        resources.OnExchange((ResourceParam?)null, null);
        resources.OnSpent(Of("Unknown", 1));

        var logs = platform.Flushed("resource_data");
        Assert.Equal(["Source gold 0 hard", "Sink hearts 1 unlimited", "Sink gold 3 hard", "Sink x 1 ", "Source mat 1 ", "Sink Unknown 1 "],
            logs.Select(log => $"{log["flowType"]} {log["currency"]} {log["amount"]} {log["currencyClass"]}"));
        // Of sets valueBefore to 10, but for an unlimited currency the balance is left out.
        Assert.False(logs[1].ContainsKey("valueBefore"));
        Assert.Single(logs[2..5].Select(log => (string?)log["exchangeId"]).Distinct());

        var context = new ResourceParam { resourceWhere = "till", resourceWhen = "pay", detail = new() { ["a"] = 1, ["b"] = 2 } };
        // The log's own detail is laid over that of the context: a stays 1, and b goes from 2 to
        // 3.
        new ExtendResourceLog(FlowType.Source, "bill", "gold", "clock", 10, 5, 15, 3, new() { ["b"] = 3 }, context).Send();
        var last = platform.Flushed("resource_data")[^1];
        Assert.Equal("""till pay {"a":1,"b":3} 5 15""",
            $"{last["resourceWhere"]} {last["resourceWhen"]} {last["detail"]!.ToString(Newtonsoft.Json.Formatting.None)} "
            + $"{last["valueBefore"]} {last["valueAfter"]}");
    });

    static ResourceParam Of(string currency, long amount) => new()
    {
        currency = currency,
        itemType = "t",
        itemId = "i",
        resourceWhere = "w",
        resourceWhen = "n",
        amount = amount,
        valueBefore = 10,
        valueAfter = 9,
    };

    /// <summary>
    /// The platform isn't passed to Layer.Start, so it is made first, to be in place when the
    /// services start. The caller must dispose it.
    /// </summary>
    static FakePlatform Started(params Type[] types)
    {
        var platform = new FakePlatform();
        Layer.Start(types);
        return platform;
    }
}
