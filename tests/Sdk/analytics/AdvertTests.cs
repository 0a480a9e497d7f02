/*
 * Checks what the advert part of the analytics sends to the data platform. Each test starts the
 * services on a fake platform, reports steps of an advert's life through the Ad API, and then
 * reads the logs that were flushed. Between them they cover the id that joins the logs of one
 * view, skipped and failed shows, and the banner impressions and load results that are summed up
 * before they are sent. The logs pile up during a test, so later checks pick the newest ones or
 * count the earlier ones in.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Analytics;

namespace SdkTests;

public class AdvertTests
{
    static ZAdApi Ads => TarvikBigDataController.Ad;

    /// <summary>
    /// Follows one interstitial through six kinds of log, which must share the id given at its
    /// request.
    /// </summary>
    [Fact]
    public void OneAdvertHasOneIdFromItsRequestToItsClose() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = Started();
        Ads.OnRequested(AdType.Interstitial, "finish", "Max", ZAdWhen.LevelWin);
        string first = Ads.CurrentViewId(AdType.Interstitial)!;
        Ads.OnLoadResult(new AdLoadResultParam
        {
            adType = AdType.Interstitial,
            success = true,
            adUnitId = "u1",
            networkName = "net",
            tier = 0.8,
            floor = 2,
            adCandidateId = "c1",
            ecpmFloor = 3
        });
        // These four seconds lie between the request and both the show and the impression, and so
        // give requestToShowMs and fillLatencyMs of 4000.
        time.Pass(4);
        // "Unknown" must not replace what the request said: the attempt is still logged with
        // level_win.
        Ads.OnShowAttempt(AdType.Interstitial, "finish", adAvailable: true, adWhen: "Unknown");
        Ads.OnShown(AdType.Interstitial);
        Assert.Equal(("ad", true), (PerfPackRepository.Instance.CurrentScreen, FullscreenAdPresence.Instance.IsAdOnset()));
        Ads.OnImpression(new AdParam { type = AdType.Interstitial, adRev = 0.004, adUnitId = "u1" });
        Ads.OnClicked(AdType.Interstitial);
        // The next one is loaded while this one is still seen.
        Ads.OnRequested(AdType.Interstitial, "finish");
        // Just short of three seconds, to show that the duration is cut to whole seconds: 2.999 is
        // logged as 2.
        time.Pass(2.999);
        Ads.OnClosed(AdType.Interstitial);
        // The close clears the screen name that the show had set to "ad".
        Assert.Null(PerfPackRepository.Instance.CurrentScreen);

        // Called only to send what is waiting; the logs are then read by kind from the platform's
        // Log.
        platform.Flushed("");
        // There are two requests by now, and the first is the one that was shown.
        JObject request = platform.Log.Of("ad_request_data")[0], load = platform.Log.Of("ad_load").Single(),
            attempt = platform.Log.Of("ad_show_attempt").Single();
        JObject show = platform.Log.Of("ad_show_data").Single(), seen = platform.Log.Of("ads_data").Single(),
            close = platform.Log.Of("ad_close_data").Single();
        Assert.All(new[] { request, load, attempt, show, seen, close }, log => Assert.Equal(first, (string?)log["adViewId"]));
        Assert.Equal((1, 4000, "finish", "level_win", "Max"),
            ((int)show["type"]!, (int)show["requestToShowMs"]!, (string?)show["adWhere"], (string?)show["adWhen"],
            (string?)show["adMediation"]));
        Assert.Equal("level_win", (string?)attempt["adWhen"]);
        Assert.Equal((true, 2, "u1"), ((bool)close["hasClick"]!, (int)close["shownDurationSec"]!, (string?)close["adUnitId"]));
        Assert.Equal((1, 0.004, 4000, 1, "net", "c1", 3.0),
            ((int)seen["typeCount"]!, (double)seen["adLtv"]!, (int)seen["fillLatencyMs"]!, (int)seen["sessionAdImpressionIndex"]!,
            (string?)seen["adNetwork"], (string?)seen["adCandidateId"], (double)seen["ecpmFloor"]!));
    });

    /// <summary>
    /// A repeated impression of a rewarded advert gets a new view id and keeps the network, but
    /// loses the candidate and the fill latency. An MREC keeps its id through repeats, and a native
    /// advert that was never requested has none.
    /// </summary>
    [Fact]
    public void ASecondImpressionIsANewViewAndKnowsOnlyTheUnit() => Rig.Run(() =>
    {
        using var platform = Started();
        Ads.OnRequested(AdType.Reward, "skip");
        Ads.OnLoadResult(new AdLoadResultParam { adType = AdType.Reward, success = true, adUnitId = "u", networkName = "net", tier = 1 });
        Ads.OnShown(AdType.Reward, adWhen: ZAdWhen.Booster);
        // The first impression earns 0 and the second 1, which the load log further down relies
        // on.
        for (int i = 0; i < 2; i++)
            Ads.OnImpression(new AdParam { type = AdType.Reward, adRev = i, adUnitId = "u" });
        Ads.OnRequested(AdType.MREC, "menu");
        Ads.OnImpression(new AdParam { type = AdType.MREC, adRev = 1 });
        Ads.OnImpression(new AdParam { type = AdType.MREC, adRev = 1 });
        Ads.OnImpression(new AdParam { type = AdType.Native, adRev = 1 });

        var seen = platform.Flushed("ads_data");
        Assert.NotEqual((string?)seen[0]["adViewId"], (string?)seen[1]["adViewId"]);
        Assert.True(seen[0].ContainsKey("adCandidateId") && !seen[1].ContainsKey("adCandidateId") && !seen[1].ContainsKey("fillLatencyMs"));
        Assert.Equal("net", (string?)seen[1]["adNetwork"]);
        Assert.Equal((string?)seen[2]["adViewId"], (string?)seen[3]["adViewId"]);
        Assert.False(seen[4].ContainsKey("adViewId"));
        // The first full-screen advert earned nothing, and so the run's first worth stays unknown.
        Ads.OnLoadResult(new AdLoadResultParam { adType = AdType.Reward });
        var load = platform.Flushed("ad_load")[^1];
        // A revenue of 1 for one impression is an eCPM of 1000. The two rewarded impressions are
        // counted as shown before; the MREC and native ones are not.
        Assert.Equal((false, 1000.0, 2),
            (load.ContainsKey("firstAdEcpm"), (double)load["previousAdEcpm"]!, (int)load["sessionAdShownBefore"]!));
    });

    /// <summary>
    /// Four skips are reported and two are logged: a rewarded advert is left out, and so is a blank
    /// placement.
    /// </summary>
    [Fact]
    public void OnlyAnAdvertThatTheGameShowsByItselfIsSkipped() => Rig.Run(() =>
    {
        using var platform = Started();
        var ready = new AdReadyInfo { adNetwork = "net", adUnitId = " ", estimatedEcpm = double.PositiveInfinity };
        Ads.OnShowSkipped(AdType.Reward, "skip", AdSkipReason.Cooldown);
        Ads.OnShowSkipped(AdType.Interstitial, "  ", AdSkipReason.Cooldown);
        Ads.OnShowSkipped(AdType.Interstitial, "finish", AdSkipReason.SessionCap, adAvailable: true, readyAd: ready);
        Ads.OnShowSkipped(AdType.AppOpen, "open", AdSkipReason.LevelCap, readyAd: ready);
        var logs = platform.Flushed("ad_show_skipped");
        // The second log has no network although a ready advert was passed, because adAvailable
        // was not set with it.
        Assert.Equal(["1 session_cap net", "3 level_cap "], logs.Select(log => $"{log["type"]} {log["skipReason"]} {log["adNetwork"]}"));
        // A blank unit and an infinite estimate are left out of the log rather than sent.
        Assert.False(logs[0].ContainsKey("adUnitId") || logs[0].ContainsKey("estimatedEcpm"));

        string? failed = null;
        // The first handler throws to show that the second is told all the same, and that the
        // failure is still logged.
        ZBigDataHooks.AdShowFailed += _ => throw new InvalidOperationException();
        ZBigDataHooks.AdShowFailed += info => failed = info.errorCode;
        Ads.OnRequested(AdType.Interstitial, "finish");
        Ads.OnShowFailed(AdType.Interstitial, "no fill");
        Assert.Equal("no fill", failed);
        Assert.Equal(("show_error", "no fill"),
            ((string?)platform.Flushed("ad_view_label").Single()["labelKey"], (string?)platform.Log.Of("ad_view_label")[0]["labelValue"]));
    });

    /// <summary>
    /// Banner impressions are held back and stored, then sent as one sum for each level when the
    /// game is paused.
    /// </summary>
    [Fact]
    public void ABannersImpressionsAreSummedUpAndOutliveAKill() => Rig.Run(() =>
    {
        using var platform = Started();
        Ads.OnRequested(AdType.Banner, "bench");
        for (int i = 0; i < 10; i++)
            Show(level: 3);
        Show(level: 4);
        // A new request in the middle of level 4 gives its two impressions different views, so
        // that sum carries no view id, while level 3 keeps its own.
        Ads.OnRequested(AdType.Banner, "bench");
        Show(level: 4);
        Assert.Empty(platform.Flushed("ads_data"));
        // Copied while the sums are still stored, since sending them deletes the key; it serves
        // below as what a killed game leaves behind.
        string kept = Layer.Get<IDataPool>().GetOrDefault("Analytic_BannerClusters", "");

        App.SetPaused(true);
        var sums = platform.Flushed("ads_data");
        Assert.Equal(["10 3 True", "2 4 False"], sums.OrderBy(log => (int)log["currentLevel"]!)
            .Select(log => $"{log["impressionCount"]} {log["currentLevel"]} {log.ContainsKey("adViewId")}"));
        // Ten impressions at 0.1 each, compared to six decimals because adding such fractions is
        // not exact.
        Assert.Equal(1.0, (double)sums.First(log => (int)log["currentLevel"]! == 3)["adRev"]!, 6);
        Assert.False(Layer.Get<IDataPool>().HasKey("Analytic_BannerClusters"));

        // Text that can't be read must not stop the service from starting. The good copy then
        // sends its two sums again, which makes four with the two from before.
        foreach (string stored in new[] { "torn", kept })
        {
            Layer.Get<IDataPool>().Save("Analytic_BannerClusters", stored);
            BannerLogService.Instance.Init(default);
        }
        Assert.Equal(4, platform.Flushed("ads_data").Length);

        static void Show(int level) =>
            Ads.OnImpression(new AdParam { type = AdType.Banner, adWhere = "bench", adRev = 0.1, currentLevel = level });
    });

    /// <summary>
    /// With zAdLoadLogSplit off, load results are added up by unit, tier and floor instead of being
    /// logged one by one.
    /// </summary>
    [Fact]
    public void LoadsCanBeToldSummedUpByUnit() => Rig.Run(() =>
    {
        using var platform = Started();
        platform.Configure(new AnalyticConfig { zAdLoadLogSplit = false });
        // Both floors come to 1.0001 in the log, so this success and the failure after it share an
        // entry.
        Load("a", 0.8, floor: 1.00005, ok: true);
        Load("a", 0.8, floor: 1.00015, ok: false);
        // A tier and floor of 0 count the same as none: this load and the next make one entry with
        // two failures and 5 + 5 = 10 ms.
        Load("a", 0, floor: 0, ok: false);
        Load("a", null, floor: null, ok: false);
        App.SetPaused(true);
        var log = platform.Flushed("ad_load_stats").Single();
        Assert.Empty(platform.Log.Of("ad_load"));
        Assert.Equal(
            """[{"u":"a","tier":0.8,"floor":1.0001,"ok":1,"fail":1,"okMs":5,"failMs":5,"net":"net","err":"none"},"""
                + """{"u":"a","ok":0,"fail":2,"okMs":0,"failMs":10,"err":"none"}]""",
            log["units"]!.ToString(Newtonsoft.Json.Formatting.None));
        Assert.False(log.ContainsKey("perf_fps_avg_5s") || log.ContainsKey("playTurnId"));

        // No pause is needed here: 256 different units arrive as four logs of 64. The range below
        // skips the log already checked.
        for (int unit = 0; unit < 256; unit++)
            Load($"u{unit}", 1, 1, true);
        Assert.Equal([64, 64, 64, 64], platform.Flushed("ad_load_stats")[1..].Select(stats => stats["units"]!.Count()));

        static void Load(string unit, double? tier, double? floor, bool ok) => Ads.OnLoadResult(new AdLoadResultParam
        {
            adType = AdType.Reward,
            adUnitId = unit,
            tier = tier,
            floor = floor,
            success = ok,
            loadingMs = 5,
            networkName = ok ? "net" : null,
            errorMess = ok ? null : "none",
        });
    });

    /// <summary>
    /// The platform is made before the services start, and the caller must dispose of it.
    /// </summary>
    static FakePlatform Started()
    {
        var platform = new FakePlatform();
        Layer.Start();
        return platform;
    }
}
