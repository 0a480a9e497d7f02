/*
 * Checks the analytics records about the app and its player: openings, playing time, frame rates,
 * battery and audio, settings, permissions, account links and offers. The tests play events
 * through TarvikBigDataController or a service, then mostly join chosen fields of the sent rows
 * into text, where a missing field shows as a blank. Those that move a FakeTime start through
 * Running, which waits until the layer has measured its clock. Rig.Restart within a test shows
 * what is kept from one run to the next.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace SdkTests;

public class AppRecordTests
{
    /// <summary>A device that knows more of itself than a desktop.</summary>
    sealed class Phone : IDeviceSignalSource
    {
        public int? ThermalOrdinal { get; set; }
        public bool? LowPowerMode { get; set; }
        public AudioReading? Audio { get; set; }
        public PushPermissionReading? PushPermission { get; set; }
        public float BatteryLevel { get; set; } = -1;
        public string BatteryStatus { get; set; } = "Unknown";
        public SystemResult? Answer { get; set; }
        public (string? Plug, float? TempC) Battery => ("usb", 30.5f);

        /// <summary>
        /// Answers before it returns, so a test may read the result on the next line.
        /// </summary>
        public void RequestPushPermission(Action<SystemResult?> answer) => answer(Answer);
    }

    /// <summary>
    /// Each getter here throws; the other signals fall to the interface's default members.
    /// </summary>
    sealed class BrokenPhone : IDeviceSignalSource
    {
        public int? ThermalOrdinal => throw new InvalidOperationException();
        public AudioReading? Audio => throw new InvalidOperationException();
        public PushPermissionReading? PushPermission => throw new InvalidOperationException();
        public string BatteryStatus => throw new InvalidOperationException();
    }

    [Fact]
    public void ADeviceThatFailsToAnswerCostsNoRecord() => Rig.Run(() =>
    {
        // Set before the start, so that the first readings already fail. The Refresh by hand must
        // not throw either.
        DeviceSignals.Source = new BrokenPhone();
        using var platform = Running();
        DeviceSignalService.Instance.Refresh();
        Assert.Single(platform.Flushed("app_open_data"));
    });

    [Fact]
    public void AnOpeningCountsOnlyAfterAWhileAway() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Running();
        var app = TarvikBigDataController.App;
        app.SetGraphicsQuality("high");
        app.ReportOpenSource(OpenSource.Push, "sale", new() { ["friend"] = 3 });
        // 29 seconds away is too short for a record, 30 is enough. The index still goes from 1 to
        // 3 in the rows, so the short stay raised it.
        Away(29);
        Away(30);
        // A source reported before the app is left doesn't stick to the next return: openSource is
        // blank in the hot rows.
        app.ReportOpenSource(OpenSource.Deeplink, "sale");
        Away(31);
        // A stop that an advert brings is none of the player's.
        FullscreenAdPresence.Instance.MarkShown(AdType.Interstitial);
        Away(500);

        var opens = platform.Flushed("app_open_data");
        Assert.Equal(["cold 1   ", "hot 3 30  ", "hot 4 31  "],
            opens.Select(log =>
                $"{log["launchType"]} {log["openIndex"]} {log["backgroundDurationSec"]} {log["openSource"]} {log["pushCampaignId"]}"));
        Assert.True(opens[0].ContainsKey("startupDurationMs") && !opens[1].ContainsKey("startupDurationMs"));
        // The test machine may have no network and any amount of free disk, so none passes for
        // wifi here and each storage bucket is accepted below.
        Assert.Equal(("high", 60, "wifi"),
            ((string?)opens[1]["graphicsQuality"], (int)opens[1]["perfTargetFps"]!,
            (string?)opens[1]["networkType"] == "none" ? "wifi" : (string?)opens[1]["networkType"]));
        Assert.Contains((string?)opens[0]["deviceStorageFreeBucket"], new[] { "lt_1gb", "1_5gb", "5_20gb", "gt_20gb" });

        // Reported after the return, the source does reach the next record, together with its
        // extra field. The missing duration shows that this is a new row and not the one of 31
        // seconds.
        app.ReportOpenSource(OpenSource.Push, "sale", new() { ["friend"] = 3 });
        FullscreenAdPresence.Instance.MarkEnded(AdType.Interstitial);
        AppOpenLogService.Instance.OnPreContinue();
        var last = platform.Flushed("app_open_data")[^1];
        Assert.Equal(("push", "sale", 3, false),
            ((string?)last["openSource"], (string?)last["pushCampaignId"], (int)last["friend"]!,
            last.ContainsKey("backgroundDurationSec")));

        // The clock has to move between pause and resume, as that span is the duration told.
        void Away(double seconds)
        {
            App.SetPaused(true);
            time.Pass(seconds);
            App.SetPaused(false);
        }
    });

    [Fact]
    public void PlayingTimeIsToldInGrowingSteps() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Running();
        var check = SessionCheckService.Instance;
        // Records fall at 1, 3, 7 and 15 minutes, each step twice the last: 60, 120, 240 and 480
        // seconds. The sixteenth minute is still untold when the loop ends.
        for (int minute = 0; minute < 16; minute++)
        {
            time.Pass(60);
            check.Tick();
        }
        // The untold minute and these 4 seconds make the 64 that the pause tells. The day spent in
        // the background adds no playing time, and the tick at its end tells no new day.
        time.Pass(4);
        App.SetPaused(true);
        time.Pass(24 * 3600);
        check.Tick();
        // Times are cut to whole seconds, 90.9 to 90. The mode's total runs on over both rows, 90
        // and then 100, while the rows of the session check have 0.
        new ZSessionLog("puzzle", TimeSpan.FromSeconds(90.9), null, new LabelParam { labelKey = "k" }).Send();
        new ZSessionLog("puzzle", TimeSpan.FromSeconds(10), null, null).Send();

        var logs = platform.Flushed("session_data");
        Assert.Equal(["60 0", "120 0", "240 0", "480 0", "64 0", "90 90", "10 100"],
            logs.Select(log => $"{log["sessionTime"]} {log["modeTotalTime"]}"));
        Assert.Equal("k", (string?)logs[5]["labelKey"]);
        Assert.Equal("2024-03-09", (string?)platform.Log.Of("retention_data").Single()["localDate"]);
        // The new day is told only once the app is in front again. Flushed gives the earlier row
        // as well, so the new one is at index 1.
        App.SetPaused(false);
        check.Tick();
        check.Tick();
        Assert.Equal("2024-03-10", (string?)platform.Flushed("retention_data")[1]["localDate"]);
    });

    [Fact]
    public void EachScreenTellsHowSmoothlyItRan() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        Layer.Start();
        var surface = TarvikBigDataController.Surface;
        var packs = PerfPackRepository.Instance;
        surface.Enter("shop");
        // Only the first two frames count: 2 / (0.0125 + 0.15) gives 12.3 a second, and the one of
        // 150 ms is both the worst and the single drop. The 2.5 second frame and the negative one
        // are left out.
        foreach (float frame in new[] { 0.0125f, 0.15f, 2.5f, -1 })
            packs.AddFrame(frame);
        // State 2 reads as serious, and the rows of later screens keep it though it isn't set
        // again.
        packs.SetDeviceState(2, false);
        // No kind is given, so it has to be worked out from the name.
        surface.Enter("popup:revive_offer");
        Assert.Equal(PopupKind.Offer, packs.CurrentPopupKind);
        surface.Enter("popup:help", PopupKind.Tutorial);
        // The overlay ends popup:help with a row and takes its place as a screen without a popup
        // kind.
        packs.SetAdOverlay(true);
        Assert.Equal(("ad", null), (packs.CurrentScreen, packs.CurrentPopupKind));
        // Coming back ends the advert's row and starts popup:help anew. The first frame after it,
        // half a second long, isn't counted; the second gives 50 a second.
        packs.MarkResumed();
        packs.AddFrame(0.5f);
        packs.AddFrame(0.02f);
        // Exit returns to the popup below, which gets a second row when bench is entered. The
        // pause is what sends the row of bench.
        surface.Exit();
        Assert.Equal("popup:revive_offer", packs.CurrentScreen);
        surface.Enter("bench");
        App.SetPaused(true);

        var logs = platform.Flushed("perf_screen");
        Assert.Equal(
            ["shop 12.3 150 1 serious", "popup:revive_offer    serious", "popup:help    serious", "ad    serious",
                "popup:help 50 20 0 serious", "popup:revive_offer    serious", "bench    serious"],
            logs.Select(log => $"{log["perfScreen"]} {log["fpsAvg"]} {log["frameWorstMs"]} {log["frameDrops"]} {log["thermalStateMax"]}"));
    });

    [Fact]
    public void ARecordCarriesTheLastFiveSecondsFrames() => Rig.Run(() =>
    {
        Layer.Start();
        var packs = PerfPackRepository.Instance;
        var pairs = new FieldMap();
        // Before the first frame nothing is put in, not even zeros.
        packs.PutPack(pairs);
        Assert.Empty(pairs);
        // The 400 frames after this one last about 5.5 seconds, so it has left the window and the
        // worst is 150 ms, not 1900. About 360 frames fit in the last five seconds, which gives
        // 72.1.
        packs.AddFrame(1.9f);
        for (int frame = 0; frame < 400; frame++)
            packs.AddFrame(frame == 100 ? 0.15f : 0.0135f);
        // Peek leaves out the drops since the last record and doesn't use them up: PutPack still
        // tells 2 afterwards, the 1.9 second frame among them.
        packs.PeekPack(pairs);
        Assert.Equal((72.1, 150, false),
            (pairs["perf_fps_avg_5s"], pairs["perf_frame_worst_ms_5s"], pairs.ContainsKey("perf_frame_drops_since_last")));
        packs.PutPack(pairs);
        Assert.Equal(2, pairs["perf_frame_drops_since_last"]);
        // Another 5.4 seconds of even frames push the slow one out: 1 / 0.0135 is 74.1, and 13.5
        // ms is told as 14. The drops are 0 because the PutPack before took them.
        for (int frame = 0; frame < 400; frame++)
            packs.AddFrame(0.0135f);
        packs.PutPack(pairs);
        Assert.Equal((74.1, 14, 0), (pairs["perf_fps_avg_5s"], pairs["perf_frame_worst_ms_5s"], pairs["perf_frame_drops_since_last"]));
    });

    [Fact]
    public void ChangesOfTheDevicesStateAreTold() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        var phone = new Phone { BatteryLevel = 0.125f, BatteryStatus = "Charging" };
        DeviceSignals.Source = phone;
        Layer.Start();
        var battery = BatteryLogService.Instance;
        // Charging to Full is no change, so the single row is that of Discharging. The return to
        // Charging shows in Last but sends no second row here.
        foreach (string status in new[] { "Charging", "Full", "Discharging", "Unknown", "Charging" })
        {
            phone.BatteryStatus = status;
            battery.Poll(9.9f);
            battery.Poll(0.1f);
        }
        // A level of 0.125 is told as 12 percent.
        Assert.Equal((12, true, "usb", 30.5f),
            (battery.Last!.Value.Pct, battery.Last.Value.Charging, battery.Last.Value.Plug, battery.Last.Value.TempC));
        Assert.False((bool)platform.Flushed("battery_charging_change").Single()["batteryCharging"]!);

        // Volume matters only as silent or not: 30 to 70 tells nothing, 70 to 0 does. The first
        // output known after an unknown one is no change, so 0 wired has no row, while 10 wired
        // has one for the sound coming back.
        foreach (var (volume, output) in new (int?, string?)[] { (30, "speaker"), (70, "speaker"), (0, "speaker"), (0, null), (0, "wired"),
            (10, "wired"), (10, "bluetooth") })
        {
            phone.Audio = new AudioReading(volume, "normal", output);
            DeviceSignalService.Instance.Refresh();
        }
        Assert.Equal(["0 speaker", "10 wired", "10 bluetooth"], platform.Flushed("device_audio_change")
            .Select(log => $"{log["deviceMediaVolumePct"]} {log["audioOutput"]}"));
    });

    [Fact]
    public void SettingsTellWhatWasBefore() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        Layer.Start();
        var settings = TarvikBigDataController.Setting;
        // Set before any defaults are declared, and told as a change from False.
        settings.Set(ZSetting.Music, true);
        settings.DeclareDefaults(true, true, false);
        settings.Set(ZSetting.Sound, false, MuteReason.Focus);
        // The same value again tells nothing. A reason goes only with a mute, so the row that
        // turns sound on has none.
        settings.Set(ZSetting.Sound, false, MuteReason.Focus);
        settings.Set(ZSetting.Sound, true, MuteReason.Focus);
        // Haptic is already off by its default, so this is no change and leaves no row.
        settings.Set(ZSetting.Haptic, false, MuteReason.PublicPlace);
        settings.SetLanguage("vi");
        settings.SetLanguage("vi");
        settings.SetLanguage("en");
        Assert.Equal(
            ["music False True ", "sound True False focus", "sound False True ", "language  vi ", "language vi en "],
            platform.Flushed("setting_change")
                .Select(log => $"{log["setting"]} {log["valueBefore"]} {log["valueAfter"]} {log["muteReason"]}"));

        Rig.Restart();
        Layer.Start();
        // Sound was turned on again, so the switches are back at their defaults; the language set
        // meanwhile doesn't count against that.
        Assert.True(SettingLogService.Instance.Snapshot.IsDefault);
        // A null leaves its setting alone: the language is still the one from before the restart.
        TarvikBigDataController.Setting.Sync(false, null, null, null);
        Assert.Equal((false, "en"), (SettingLogService.Instance.Snapshot.IsDefault, SettingLogService.Instance.Snapshot.language));
    });

    [Fact]
    public void APermissionIsToldWhenItChanges() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        var phone = new Phone { PushPermission = new(33, false, false, null, null), Answer = SystemResult.DeniedDontAskAgain };
        DeviceSignals.Source = phone;
        Layer.Start();
        var (app, consent, account) = (TarvikBigDataController.App, TarvikBigDataController.Consent, TarvikBigDataController.Account);
        // The same consent twice makes one row, and a level given with a change goes into its row.
        app.ReportAdsConsent(true);
        app.ReportAdsConsent(true);
        app.ReportAdsConsent(false, 4);
        // A soft result belongs to a soft prompt, so Accept is dropped from the row of this system
        // one.
        consent.OnPrompt(PromptPermission.AdsConsent, PromptKind.System, PromptTrigger.FirstOpen, SoftResult.Accept);
        consent.OnPrompt(PromptPermission.Push, PromptKind.Soft, PromptTrigger.Settings, SoftResult.Decline);
        // A permission that is off before the system has asked reads as null, not as denied. After
        // the refusal below, the same state of the phone reads as denied.
        Assert.Equal((null, null), PermissionAutoReadService.Instance.ReadNow());
        bool? answer = null;
        consent.RequestPush(PromptTrigger.Reward, given => answer = given);
        Assert.False(answer);
        Assert.Equal(("denied", null), PermissionAutoReadService.Instance.ReadNow());
        // The phone's prepared answer is still a refusal, but the permission is now on, so the
        // request gives true and records no second system prompt.
        phone.PushPermission = new(33, true, false, null, null);
        PermissionAutoReadService.Instance.ReadNow();
        consent.RequestPush(PromptTrigger.Reward, given => answer = given);
        Assert.True(answer);

        Assert.Equal(["granted ", "denied 4"], platform.Flushed("permission_ads_consent")
            .Select(log => $"{log["permissionValue"]} {log["currentLevel"]}"));
        Assert.Equal(["denied", "granted"], platform.Log.Of("permission_push").Select(log => (string?)log["permissionValue"]));
        Assert.Equal(
            ["ads_consent system first_open  ", "push soft settings decline ", "push system reward  denied_dont_ask_again"],
            platform.Log.Of("permission_prompt")
                .Select(log => $"{log["permission"]} {log["promptKind"]} {log["trigger"]} {log["softResult"]} {log["systemResult"]}"));

        // The conflict choice and the local level are dropped from a success; they are told with a
        // save conflict.
        account.OnLink(AccountProvider.GooglePlayGames, AccountLinkAction.Success, conflictChoice: SaveConflictChoice.KeepCloud,
            localLevel: 5);
        // A negative level is left out, so -2 shows as a blank while 7 stays.
        account.OnLink(AccountProvider.GooglePlayGames, AccountLinkAction.SaveConflict, conflictChoice: SaveConflictChoice.KeepCloud,
            localLevel: -2, cloudLevel: 7);
        // A provider given twice is kept once.
        account.SetLinkedProviders([AccountProvider.Google, AccountProvider.Apple, AccountProvider.Google]);
        Assert.Equal(["success   ", "save_conflict keep_cloud  7"], platform.Flushed("account_link")
            .Select(log => $"{log["action"]} {log["conflictChoice"]} {log["localLevel"]} {log["cloudLevel"]}"));
        Assert.Equal(["apple", "google"], ConsentAccountService.Instance.LinkedProvidersWire);
    });

    /// <summary>
    /// The first expected value says whether the state changed, the second whether the player is
    /// taken to have answered the system's question. The cases that count as answered go from
    /// not_determined to granted with no report, or one 12,000 ago; 3,000 ago is too recent. A step
    /// to provisional or from denied is only a change, and an unknown state now is none.
    /// </summary>
    [Theory]
    [InlineData("not_determined", "granted", true, null, true, true)]
    [InlineData("not_determined", "granted", true, 12_000L, true, true)]
    [InlineData("not_determined", "granted", true, 3_000L, true, false)]
    [InlineData("not_determined", "provisional", true, null, true, false)]
    [InlineData("denied", "granted", true, null, true, false)]
    [InlineData(null, "granted", false, null, true, false)]
    [InlineData("granted", "granted", true, null, false, false)]
    [InlineData("granted", null, true, null, false, false)]
    public void TheSystemsOwnQuestionIsSeenByItsAnswer(string? last, string? now, bool byItself, long? sinceReport, bool changed,
        bool answered) =>
        Assert.Equal((changed, answered), PermissionAutoRead.Decide(last, now, byItself, sinceReport));

    [Fact]
    public void SurfacesAreCountedAndOffersFollowedToTheirEnd() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        Layer.Start();
        var ui = TarvikBigDataController.Ui;
        // Impressions add up in a row without a button and clicks in a row for their button, hence
        // the expected 3 0 and buy 0 1.
        for (int i = 0; i < 3; i++)
            ui.OnImpression("reward_spin", trigger: "win");
        ui.OnClicked("reward_spin", "buy", trigger: "win");
        // No turn is running yet, so this click leaves no level_offer row.
        ui.OnClicked("revive_offer", "yes");
        TarvikBigDataController.Level.OnStart(4, "1");
        // Each surface counts its own showings within a turn: revive_offer gets 1 and 2,
        // booster_offer 1, and revive_offer starts at 1 again in the next turn.
        ui.OnImpressionAdNotReady("revive_offer");
        ui.OnImpression("revive_offer");
        ui.OnClicked("revive_offer", "yes");
        // Still unanswered when level 5 starts, so its row has no outcome.
        ui.OnImpression("booster_offer");
        TarvikBigDataController.Level.OnStart(5, "1");
        ui.OnImpression("revive_offer");
        Rig.Restart();

        // The last run's stop sent its counts, and kept the open offer for this one to end.
        using var next = new FakePlatform();
        Layer.Start();
        // The offer has already ended as app_exit, so dismissing it now adds no row.
        TarvikBigDataController.Ui.OnDismissed("revive_offer");
        next.Flushed("");
        // Rows of both runs are joined, the first run's in front, since the expected list also
        // fixes their order.
        JObject[] offers = [.. platform.Log.Of("level_offer"), .. next.Log.Of("level_offer")];
        Assert.Equal(["revive_offer  1 False ", "revive_offer accept 2  yes", "booster_offer  1  ", "revive_offer app_exit 1  "],
            offers.Select(log => $"{log["surfaceId"]} {log["offerOutcome"]} {log["offerIndexInTurn"]} {log["adReady"]} {log["button"]}"));
        JObject[] seen = [.. platform.Log.Of("ui_exposure"), .. next.Log.Of("ui_exposure")];
        Assert.Contains("reward_spin  3 0", seen.Select(Line));
        Assert.Contains("reward_spin buy 0 1", seen.Select(Line));
        // The run before was stopped in order, so no counts are reported as lost.
        Assert.Empty(next.Log.Of("ui_flush_lost"));

        ui = TarvikBigDataController.Ui;
        for (int surface = 0; surface < 31; surface++)
            ui.OnImpression($"s{surface}");
        // Taking the rows of other surfaces off the total leaves the 31 made here, and the added 1
        // gives 32. Each surface thus needs a row of its own.
        Assert.Equal(32, next.Flushed("ui_exposure").Length - next.Log.Of("ui_exposure")
            .Count(log => !((string?)log["surfaceId"])!.StartsWith('s')) + 1);

        // Killed with counts that were never told.
        ui.OnImpression("lost");
        // Counts not yet sent leave this key in the data pool, where a later start can find it.
        Assert.True(Layer.Get<IDataPool>().HasKey("ui_clusterOpenUnflushed"));

        static string Line(JObject log) => $"{log["surfaceId"]} {log["button"]} {log["impressionCount"]} {log["clickCount"]}";
    });

    /// <summary>With the services started, and what they sent of their own.</summary>
    static FakePlatform Running()
    {
        // The platform is in place before the layer starts, and the caller has to dispose of it.
        var platform = new FakePlatform();
        Layer.Start();
        // A clock that a test moves must not be measured at the same time.
        Rig.UntilWorkersDo(() => InitService.AllInitState.IsDone() && Layer.Get<ITimeRepository>().Measured.IsCompleted);
        return platform;
    }
}
