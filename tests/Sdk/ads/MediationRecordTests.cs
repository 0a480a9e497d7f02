/*
 * Checks what is recorded and reported about an advert: why a show was skipped, the steps from
 * request to close, and what it earned. The tests drive a show through the fake mediation, or call
 * AdShowReporter and AdViewRequestGate directly, and compare what arrives in three places.
 * ads.Records gives the chosen fields of each record of one name as a line of text, Layer.Diary
 * holds what analytics and attribution were told, and FakeServer keeps the messages sent to the
 * game's server.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Ads;

namespace SdkTests;

public class MediationRecordTests
{
    [Fact]
    public void TheRulesOfAPlaceAnswerAtOnceAndAreRecorded() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Interstitial);
        // Active is the one verdict that lets an advert through. The other nine each give an
        // answer without any time passing, and the records below follow the order of the enum; two
        // verdicts share the reason daily_cap.
        foreach (var verdict in Enum.GetValues<StatusShowAds>().Except([StatusShowAds.Active]))
        {
            ads.Rules.Verdict = verdict;
            ads.Interstitial();
        }
        Assert.Equal(Enumerable.Repeat("closed", 9), ads.Answers);
        Assert.Empty(ads.Mediation.Shown);
        Assert.Equal(
            [
                "level_cap True inter 10", "cooldown True inter 10", "level_interval True inter 10", "post_ad_grace True inter 10",
                "daily_cap True inter 10", "session_cap True inter 10", "level_gate True inter 10", "disabled True inter 10",
                "daily_cap True inter 10",
            ],
            ads.Records("ad_show_skipped", "skipReason", "adAvailable", "adUnitId", "estimatedEcpm"));
        // The last refusing verdict is still set, so the answer is no although an advert is
        // loaded.
        Assert.False(Adverts.Hub.CanShowInterstitial("win"));
    }, records: true);

    [Fact]
    public void AShowIsRecordedFromItsRequestToItsClose() => Adverts.Run(ads =>
    {
        var server = new FakeServer();
        // The log-in and the frames after it come before the show, so that the messages read from
        // the server further down have a session to go out in.
        server.LogIn();
        Rig.Frames(5);
        ads.Fill(AdType.Reward, 0.02);
        Adverts.Hub.ShowRewardedVideo("hint", () => { }, () => { }, adWhen: "booster");
        Rig.Seconds(3.5);
        ads.Play(AdType.Reward);

        Assert.Equal("hint booster True", ads.Records("ad_show_attempt", "adWhere", "adWhen", "adAvailable")[^1]);
        Assert.Equal(["2 hint Max"], ads.Records("ads_called_data", "type", "adWhere", "adMediation"));
        Assert.Equal(["hint booster Max reward"], ads.Records("ad_show_data", "adWhere", "adWhen", "adMediation", "adUnitId"));
        Assert.Equal(["0.02 net Reward hint"], ads.Records("ads_data", "adRev", "adNetwork", "adFormatRaw", "adWhere"));
        Assert.Equal(["True True"], ads.Records("ad_close_data", "adCompleted", "hasClick"));
        string[] rewarded = ads.Records("ad_request_data", "type", "adAlgorithm");
        // The next advert is asked for when this one is over.
        Assert.Equal(2, rewarded.Count(request => request == "2 single"));

        JObject start = server.Of("cs_ad_start").Single(), info = server.Of("cs_ad_info").Single();
        var finish = server.Of("cs_ad_finish").Single();
        // One adId ties the start, the revenue and the finish of a show together. Single, used to
        // fetch each of them, also fails if a message is missing or sent twice.
        Assert.All(new[] { start, info, finish }, message => Assert.Equal(start["adId"], message["adId"]));
        Assert.Equal("Reward hint Max reward", $"{start["adType"]} {start["adWhere"]} {start["adMediation"]} {start["adUnitId"]}");
        Assert.Equal((0.02, 0.02), ((double)info["adLtv"]!, (double)finish["adRev"]!));
        // The player's running account per advert type: one show at 0.02 gives a sum of 0.02 and a
        // count of 1.
        var account = GameData4AdInfo.Instance.adTypeToInfo![AdType.Reward];
        Assert.Equal((0.02, 1), (account.ltv, account.count));
    }, records: true);

    [Fact]
    public void ANetworkWithoutANameIsNotTheSecondOne() => Adverts.Run(ads =>
    {
        // An empty network name has to be recorded as unknown and must not fall back to AdMob, the
        // name given to the second network's impressions.
        ads.Mediation.Network = "";
        ads.Fill(AdType.Reward);
        ads.Rewarded();
        ads.Play(AdType.Reward);
        Assert.Equal(["unknown"], ads.Records("ads_data", "adNetwork"));
    }, records: true);

    /// <summary>The second row: what the second network's advert has earned above the mediation's.</summary>
    [Theory]
    [InlineData(false, "Max", "MAX", null)]
    [InlineData(true, "Admob", "Admob", "meta_mediation_admob_impression 0.006")]
    public void AScriptsAdvertIsReportedUnderItsNetwork(bool second, string atStart, string later, string? uplift) => Adverts.Prepare(
        Adverts.Units,
        ads =>
        {
            const string unit = "aaaaaaaaaaaaaaa1";
            var network = new FakeMobileAds();
            var server = new FakeServer();
            server.LogIn();
            LuaAdMonetize.Bootstrap();
            // Lists the unit x under admob before the script, which loads it, is handed over.
            AdBidFloorsV2.Set([new() { adUnitId = "x", mediation = "admob" }]);
            // The script's functions run when a network reports its start, so it must be in place
            // before StartNetwork and network.Start.
            new SCAdMonetizeLuaScript
            {
                luaScript = $"""
                    function OnInitMaxSuccess() context.Max.LoadInterstitial("{unit}", 0, 0) end
                    function OnInitAdmobSuccess() context.Admob.LoadInterstitial("x", 0, 0) end
                    """,
            }.OnData();
            ads.StartNetwork();
            network.Start();
            Rig.Seconds(1);
            ads.Mediation.Fill(AdType.Interstitial, unit, 0.004);
            // In the second row both adverts are ready and the dearer one wins: 0.01 against
            // 0.004, which leaves the uplift of 0.006. In the first row the second network's load
            // stays unfilled, and the mediation's advert is shown.
            var advert = second ? network.Loads[0].Fill("0.01") : null;
            Rig.Frames(2);
            // Drops the lines written while loading, so the search for meta_mediation at the end
            // sees those of the show alone. Find gives null when there is none, as the first row
            // expects.
            Layer.Diary.Clear();

            ads.Interstitial();
            if (advert == null)
            {
                ads.Mediation.Play(AdType.Interstitial, unit);
            }
            else
            {
                advert.Open();
                // The amount is in millionths: 10,000 of them are 0.01.
                advert.Pay(10_000);
                advert.Close();
            }
            Rig.Seconds(1);
            Assert.Equal(["closed"], ads.Answers);
            Assert.Equal(["Interstitial win"], ads.Rules.Closed);
            Assert.Equal(
                [atStart, later, later],
                from name in (string[])["cs_ad_start", "cs_ad_info", "cs_ad_finish"] select $"{server.Of(name).Single()["adMediation"]}");
            Assert.Equal(uplift, Layer.Diary.Find(line => line.StartsWith("meta_mediation")));
        });

    [Fact]
    public void PartnersHearOfTheVeryFirstAdvertWhenItIsOver() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Interstitial, 0.03);
        ads.Interstitial();
        ads.Play(AdType.Interstitial);
        // Later in the diary means told later: the impression is held back until after the click,
        // which comes while the advert is on screen.
        Assert.True(Layer.Diary.IndexOf("ad_impression 0.03") > Layer.Diary.IndexOf("ad_inter_click"));
        Assert.True(GameData4AntiFraude.Instance.sendDataToAppsflyer);

        // Revenue of a unit shown elsewhere joins the same account and attribution: 0.03 + 0.04 =
        // 0.07, compared to nine decimals because binary fractions don't add up exactly.
        TarvikMaxService.Current!.LogExternalMaxRevenue(new AdInfo("other", "INTER") { Revenue = 0.04 }, AdType.Interstitial);
        Assert.Equal(["attribution 0.03", "attribution 0.04"], Layer.Diary.Where(line => line.StartsWith("attribution")));
        Assert.Equal(0.07, GameData4AdInfo.Instance.adTypeToInfo![AdType.Interstitial].ltv, 9);
    });

    [Fact]
    public void ARequestIsRecordedOnceUntilItsAdvertIsOver() => Adverts.Prepare(null, ads =>
    {
        Assert.True(AdViewRequestGate.Open(AdType.Reward, "Max", AdViewRequestGate.LuaAlgorithm(" v2 ")));
        // Still closed by the first request, although the algorithm differs: that name doesn't
        // make it another request. Closed, called below, opens the gate again, so two of the three
        // attempts are recorded.
        Assert.False(AdViewRequestGate.Open(AdType.Reward, "Max", "single"));
        AdShowReporter.Shown(AdType.Reward, " ", "Max", "");
        AdShowReporter.Closed(AdType.Reward, completed: true, "hint");
        Assert.True(AdViewRequestGate.Open(AdType.Reward, "Max", AdViewRequestGate.MultiCallAlgorithm(7)));
        Assert.Equal(["lua_v2", "multicall_7"], ads.Records("ad_request_data", "adAlgorithm"));
    }, records: true);

    [Fact]
    public void AnImpressionOfAnotherNetworkIsToldToEverybodyOrToThePlatformAlone() => Adverts.Prepare(null, ads =>
    {
        var info = new AdInfo("unit", "INTER") { CreativeId = "c", Waterfall = [new("a", 0), new("b", 1)] };
        AdShowReporter.Revenue(new AdShowReporter.Impression { type = AdType.Reward, mediation = "Admob", revenue = 0.5 });
        // With bigDataOnly the impression goes into ads_data but not to analytics or attribution,
        // hence just the 0.5 in the diary.
        AdShowReporter.Revenue(AdShowReporter.WithMax(
            new AdShowReporter.Impression { type = AdType.Interstitial, mediation = "Max", revenue = 0.25, bigDataOnly = true }, info));
        Assert.Equal(["ad_impression 0.5", "attribution 0.5"], Layer.Diary);
        // A dash marks a field the record lacks. WithMax brings in the format, the creative and
        // the waterfall, whose two entries give position 2, while adUnitId stays unknown.
        Assert.Equal(
            ["unknown AdMob Reward - -", "unknown unknown INTER 2 c"],
            ads.Records("ads_data", "adUnitId", "adNetwork", "adFormatRaw", "waterfallPosition", "creative_id"));
    }, records: true);
}
