/*
 * Checks the records that follow a player's way through the game: feature steps, the first
 * tutorial, funnels, labels, timed events and load steps. Most tests get a platform from Started,
 * call the members of TarvikBigDataController, flush one kind of record and compare the arrived
 * rows as short texts, in which a missing field leaves a gap. Where distances in play time count,
 * a FakeTime is made before Started. Rig.Restart keeps what was stored, so the part after it shows
 * what is told once per installation; services are fetched anew there.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace SdkTests;

public class JourneyTests
{
    [Fact]
    public void FeatureStepsTellTheirUsualEffect() => Rig.Run(() =>
    {
        using var platform = Started();
        var features = TarvikBigDataController.Feature;
        // The extra named feature must not replace "guild", and the null extra must not arrive at
        // all.
        Assert.True(features.Step("guild", "join", extraMeta: new() { ["feature"] = "x", ["size"] = 4, ["none"] = null }));
        Assert.True(features.Step("guild", "join", effect: "custom"));
        Assert.True(features.State("daily_gift", null, joinedTs: 5));
        // Without a feature name nothing is sent, unlike the blank step below, which still goes
        // out as "Unknown" and has no usual effect.
        Assert.False(features.Step("", "join") || features.Step(null));
        Rig.ExpectLog("featureStep of FeatureParam must be non-blank");
        features.Step("guild", " ", stage: 2);

        var logs = platform.Flushed("feature");
        Assert.Equal(["guild join enter", "guild join custom", "daily_gift state sync", "guild Unknown "],
            logs.Select(log => $"{log["feature"]} {log["featureStep"]} {log["featureEffect"]}"));
        Assert.Equal((4, 5, 2), ((int)logs[0]["size"]!, (int)logs[2]["featureJoinedTs"]!, (int)logs[3]["featureStage"]!));
        Assert.False(logs[0].ContainsKey("none") || logs[0].ContainsKey("featureStage") || logs[0].ContainsKey("liveOpsEvent"));
    });

    [Fact]
    public void AFirstTimePlayersStepsAreToldOnceInAnInstallation() => Rig.Run(() =>
    {
        using var platform = Started();
        var ftue = TarvikBigDataController.Ftue;
        ftue.OnFirstScreen();
        ftue.OnFirstScreen();
        // No tutorial has begun yet, so this step goes out without a tutorialId.
        ftue.OnTutorialStep(3);
        // A blank name still begins a tutorial; its record just lacks the id.
        ftue.OnTutorialStart(" ");
        ftue.OnTutorialStart("hands");
        // Of these, 2 and 1 are told: 0 and -2 are no valid steps, and the last 2 is a repetition
        // even though 1 came between. A step may be lower than the one before.
        foreach (int step in new[] { 0, -2, 2, 1, 2 })
            ftue.OnTutorialStep(step, "turn");
        // Carries 2 as the last step, although 1 was the step told last. The tutorial is over with
        // this, so the completion that follows sends nothing; for "paint" the same holds the other
        // way round.
        ftue.OnTutorialSkip();
        ftue.OnTutorialComplete();
        ftue.OnTutorialStart("paint");
        ftue.OnTutorialComplete();
        ftue.OnTutorialSkip();
        // Called only to send what waits; the records have different events, so they are read from
        // the whole log below.
        platform.Flushed("");
        Assert.Equal(
            ["first_screen", "tutorial_step 3", "tutorial_start", "tutorial_start hands", "tutorial_step hands 2", "tutorial_step hands 1",
                "tutorial_skip hands 2", "tutorial_start paint", "tutorial_complete paint"],
            from log in platform.Log.Records
            let step = log["event"]!.ToString()["z_sdk_ftue_".Length..]
            let parts = new[] { step, log["tutorialId"], log["stepIndex"], log["lastStepIndex"] }
            select string.Join(' ', parts.Where(part => part != null)));

        Rig.Restart();
        using var next = Started();
        ftue = TarvikBigDataController.Ftue;
        ftue.OnFirstScreen();
        ftue.OnTutorialStart("hands");
        // The start and end of "hands" were told in the run before, and that memory is stored, so
        // neither goes out again.
        ftue.OnTutorialComplete();
        Assert.Empty(next.Flushed("ftue_first_screen"));
        Assert.Empty(next.Log.Records);
    });

    [Fact]
    public void AFunnelTakesEachStepAsItsShapeSays() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Started();
        var funnel = TarvikBigDataController.Funnel;
        Rig.ExpectLog("This device already joined the funnel ftue of the priority 1");
        Rig.ExpectLog("Funnel ftue not created in order in this device instance");
        Rig.ExpectLog("Funnel event_fair already logged 'join' at priority 0 in cycle 'c1'");
        // This funnel takes each priority once and without gaps: 0 and 1 pass, the second 1 is a
        // repetition, and 3 is refused because 2 is missing. Refused steps leave CurrentPriority
        // at 1.
        foreach (int priority in new[] { 0, 1, 1, 3 })
        {
            funnel.OnStep("ftue", "scene_enter", priority);
            time.Pass(100.5);
            ZPlayerInfoService.Instance.General.MaxPassedLevel = priority * 2;
        }
        Assert.Equal((1, true, false), (funnel.CurrentPriority("ftue"), funnel.HasPassed("ftue", 1), funnel.HasPassed("ftue", 3)));
        // A repetition is refused only within its cycle: the second "c1" is dropped and "c2" is
        // taken. The calls pass no shape, so it follows from the funnel's name.
        foreach (string cycle in new[] { "c1", "c1", "c2" })
            funnel.OnStep("event_fair", "join", cycleId: cycle);
        funnel.OnStep("battle_pass", "claim");
        funnel.OnStep("battle_pass", "claim");

        var logs = platform.Flushed("funnel_data");
        Assert.Equal(
            ["ftue 0 once_ordered", "ftue 1 once_ordered", "event_fair 0 once_per_cycle", "event_fair 0 once_per_cycle",
                "battle_pass 0 repeatable", "battle_pass 0 repeatable"],
            logs.Select(log => $"{log["funnelName"]} {log["priority"]} {log["funnelShape"]}"));
        // The first step has no previous one, so those two fields are missing. The second comes
        // 100.5 seconds later, told as 100 whole seconds; the passed level was still 0 then, since
        // the loop raises it only after the step.
        Assert.Equal(("0  0 ", "100 100 0 0"), (Distances(logs[0]), Distances(logs[1])));
        Assert.Equal("2024-03-09", (string?)logs[2]["funnelDay"]);
        Assert.Equal(time.Wall.LocalDateTime.Date, funnel.LastJoinDay("event_fair")!.Value.Date);

        static string Distances(JObject log) =>
            $"{log["playSecSinceEnter"]} {log["playSecSincePrevStep"]} {log["levelsSinceEnter"]} {log["levelsSincePrevStep"]}";
    });

    [Fact]
    public void LabelsKeepTheirLimits() => Rig.Run(() =>
    {
        using var platform = Started();
        var labels = TarvikBigDataController.Label;
        labels.User("mood", 1200);
        // The repeated value isn't sent again, but the null after it is, as a JSON null that
        // clears the label.
        labels.User("mood", 1200);
        labels.User("mood", null);
        for (int i = 0; i < 22; i++)
            labels.User($"k{i}", true);
        // A blank key and names that the platform's own records use are refused.
        foreach (string refused in new[] { "", "currentLevel", "ad_view_id" })
            labels.Session(refused, 1);
        labels.Session("long", new string('x', 65));
        labels.Session("long", new string('x', 64));
        labels.Session("long", new string('x', 64));
        // A field of the adverts' own records is none of the platform's keys.
        labels.Session("ram", 4);
        // A label of a turn or an advert needs one to belong to; before a level starts this sends
        // nothing, and the same call after OnStart goes out.
        labels.LevelPlayTurn("no turn", 1);
        labels.AdView(AdType.Interstitial, "no advert", 1);
        TarvikBigDataController.Level.OnStart(1, "1");
        labels.LevelPlayTurn("note", 1);

        var users = platform.Flushed("user_label");
        // Two records are those of "mood"; the other 20 come from the 22 keys of the loop, so two
        // keys are over the limit.
        Assert.Equal(22, users.Length);
        Assert.Equal(("1200", JTokenType.Null), (users[0]["labelValue"]!.ToString(), users[1]["labelValue"]!.Type));
        Assert.Equal((3, 1, 0),
            (platform.Log.Of("session_label").Length, platform.Log.Of("turn_label").Length, platform.Log.Of("ad_view_label").Length));
    });

    [Fact]
    public void ALevelsLabelsAreKeptWithinTheirRoom() => Rig.Run(() =>
    {
        Layer.Start();
        var service = EntityLabelService.Instance;
        TarvikBigDataController.Label.Level(12, "theme", "clocks");
        // The limit is on the level's labels together: 200 characters are too many, while 170 fit
        // beside "theme" and still leave room for moves_limit.
        Assert.Equal(EntityLabelSet.BundleTooBig, service.Set(LabelEntityKind.Level, "12", "much", new string('x', 200)));
        Assert.Equal(EntityLabelSet.Ok, service.Set(LabelEntityKind.Level, "12", "much", new string('x', 170)));
        Assert.Equal(EntityLabelSet.Ok, service.SetRegistered(LabelEntityKind.Level, "12", "moves_limit", 30));
        Assert.Equal(EntityLabelSet.BlankKey, service.Set(LabelEntityKind.Level, "12", "", 1));

        Rig.Restart();
        Layer.Start();
        service = EntityLabelService.Instance;
        Assert.Equal(["moves_limit", "much", "theme"], service.BundleFor(LabelEntityKind.Level, "12")!.Keys.Order());
        // Null removes a label. With the last one gone the stored entry must go too, instead of
        // staying behind as an empty bundle.
        foreach (string key in new[] { "moves_limit", "much", "theme" })
            service.Set(LabelEntityKind.Level, "12", key, null);
        Assert.Null(service.BundleFor(LabelEntityKind.Level, "12"));
        Assert.False(Layer.Get<IDataPool>().HasKey("Analytic_EntityLabels_Level_12"));
    });

    [Fact]
    public void TimedEventsMeasureEachCycleFromItsFirstStep() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Started();
        var events = TarvikBigDataController.LiveOps;
        events.DeclareCycle("fair", "c7", 7, 100, 200);
        Assert.True(events.OnStep("fair", "join"));
        // Joining counts once in a cycle, and a blank or missing event name is refused; the caller
        // learns both from false.
        Assert.False(events.OnStep("fair", "join") || events.OnStep("", "join") || events.OnStep(null));
        time.Pass(60);
        var start = new LevelStartParamV2 { currentLevel = 1, difficulty = "1" };
        events.Stamp(start, "fair");
        TarvikBigDataController.Level.OnStart(start);
        // The first milestone shows 60 seconds and 1 level attempt since both the joining and the
        // previous step. The next two follow at once, so their distance to the previous step is 0
        // while that to the joining stays 60. Stages may come in any order.
        foreach (int stage in new[] { 2, 1, 3 })
            events.OnStep("fair", "milestone", stage, roundId: "r1");
        Assert.Equal(("c7", "r1", 3), (events.CurrentCycleId("fair"), events.CurrentRoundId("fair"), events.CurrentStage("fair")));

        // A new cycle runs, and the player still claims the last one's prize; two cycles on, that way is forgotten.
        events.DeclareCycle("fair", "c8", 8);
        events.OnStep("fair", "join");
        time.Pass(40);
        // Measured against its own cycle, not the running one: c7 was joined 60 + 40 = 100 seconds
        // ago, and its last step was 40 seconds ago. It also keeps its index 7 and its start and
        // end.
        events.OnStep("fair", "claim", cycleId: "c7");
        events.DeclareCycle("fair", "c9");
        events.OnStep("fair", "join");
        // Still sent, since the player did claim, but without index, distances or time of entry,
        // because nothing is known of c7 any more.
        events.OnStep("fair", "claim", 2, cycleId: "c7");

        var logs = platform.Flushed("live_ops_data");
        Assert.Equal(
            ["join c7 7 0  0 ", "milestone c7 7 60 60 1 1", "milestone c7 7 60 0 1 0", "milestone c7 7 60 0 1 0", "join c8 8 0  0 ",
                "claim c7 7 100 40 1 0", "join c9  0  0 ", "claim c7     "],
            logs.Select(log =>
                $"{log["action"]} {log["liveOpsCycleId"]} {log["cycleIndex"]} {log["playSecSinceEnter"]} {log["playSecSincePrevStep"]} "
                + $"{log["levelAttemptsSinceEnter"]} {log["levelAttemptsSincePrevStep"]}"));
        Assert.Equal((1, 100, 200),
            ((int)logs[1]["liveOpsLevelAttemptsSinceEnter"]!, (int)logs[5]["cycleStartTs"]!, (int)logs[5]["cycleEndTs"]!));
        Assert.False(logs[0].ContainsKey("liveOpsLevelAttemptsSinceEnter") || logs[7].ContainsKey("liveOpsEnterTs"));
    });

    /// <summary>The app's own steps are those of the very first launch; a level's go on until one was ready.</summary>
    [Fact]
    public void LoadStepsAreThoseOfANewInstallation() => Rig.Run(() =>
    {
        using var platform = Started();
        // The services tell load_start and first_frame by themselves, so they must be ready before
        // the test adds its own steps, or the expected order would not hold.
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone());
        var ftue = TarvikBigDataController.Ftue;
        // Fields that don't suit a step are dropped: the error code here, and the size of the
        // assets with the level's step below. The same step a second time sends nothing.
        ftue.OnLoadStep(LoadKind.App, LoadStep.AssetDownloadDone, assetBytes: 1048576, errorCode: "x");
        ftue.OnLoadStep(LoadKind.App, LoadStep.AssetDownloadDone);
        ftue.OnLoadStep(LoadKind.Level, LoadStep.LevelLoadStart, assetBytes: 5);
        platform.Configure(new AnalyticConfig());
        // Only the first arrival of values is a step; the list below has a single config_ready.
        platform.Configure(new AnalyticConfig());
        var logs = platform.Flushed("ftue_load_step");
        Assert.Equal(["app load_start", "app first_frame", "app asset_download_done", "level level_load_start", "app config_ready"],
            logs.Select(log => $"{log["loadKind"]} {log["step"]}"));
        Assert.True((long)logs[0]["msSinceProcessStart"]! > 0);
        Assert.Equal(1048576, (long)logs[2]["assetBytes"]!);
        Assert.False(logs[2].ContainsKey("errorCode") || logs[3].ContainsKey("assetBytes") || logs[3].ContainsKey("wentBackground"));

        Rig.Restart();
        using var next = Started();
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone());
        ftue = TarvikBigDataController.Ftue;
        ftue.OnLoadStep(LoadKind.App, LoadStep.ConsentShown);
        // No level was ready in the first run, so this step still goes out. It ends the level's
        // steps, which is why the error after it is not told, and the app's step above belongs to
        // the first launch alone.
        ftue.OnLoadStep(LoadKind.Level, LoadStep.LevelReady, errorCode: "x");
        ftue.OnLoadStep(LoadKind.Level, LoadStep.LoadError, errorCode: "x");
        Assert.Equal("level_ready", (string?)next.Flushed("ftue_load_step").Single()["step"]);
    });

    [Fact]
    public void TheFirstValuesAreAStepHoweverEarlyTheyCome() => Rig.Run(() =>
    {
        using var platform = Started();
        platform.Configure(new AnalyticConfig());
        // No frame has passed, so the service is started by hand, after the values have come. It
        // must notice that they are there already and not wait for an arrival that is over.
        Layer.Get<LoadStepLogService>().Init(CancellationToken.None);
        Assert.Contains("config_ready", platform.Flushed("ftue_load_step").Select(log => (string?)log["step"]));
    });

    /// <summary>
    /// The platform comes first because its constructor writes the host into the settings, which
    /// then hold it when the layer starts.
    /// </summary>
    static FakePlatform Started()
    {
        var platform = new FakePlatform();
        Layer.Start();
        return platform;
    }
}
