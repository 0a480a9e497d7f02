/*
 * Follows a show from the choice of the advert to the records it leaves. Ready sets up the retry
 * ladder with one unit per format, fills those that are worth something and registers a FakeSource
 * as a rival outside the mediation; the tests then ask MultiCall for a show, play the notices and
 * read what was shown, answered and sent to the server. Others look at loading around a show:
 * expiry, low memory, units of other modules. A few go through the hub or the second mediation
 * instead.
 */
using Newtonsoft.Json.Linq;
using Tarvik.Ads;
using Tarvik.Analytics;
using static SdkTests.Ladders;

namespace SdkTests;

public class LadderShowTests
{
    // What the mediation's and the extra source's rewarded adverts are worth, then the interstitials; -1 for none.
    [Theory]
    [InlineData(0.010, -1, 0.012, -1, true, "i0")]
    [InlineData(0.010, -1, 0.012, -1, false, "r0 door")]
    [InlineData(0.010, 0.010, -1, -1, true, "r0 door")]
    [InlineData(0.010, 0.011, -1, -1, true, "extra Reward door")]
    [InlineData(-1, -1, 0.010, 0.011, true, "extra Interstitial door")]
    [InlineData(-1, -1, 0.010, 0.011, false, "failed")]
    [InlineData(-1, -1, -1, -1, true, "failed")]
    [InlineData(0, -1, -1, -1, true, "r0 door")]
    public void TheBestIsShown(double own, double extra, double ownInter, double extraInter, bool allow, string shown) => Rig.Run(() =>
    {
        // The worths are per show. With 0.010 for r0 and 0.012 for i0, the interstitial wins if
        // allowed, and r0 if not; on a tie the mediation's own advert goes before the extra one.
        var (ladders, source) = Ready(own, extra, ownInter, extraInter);
        List<string> answers = [];
        MultiCall.Instance.ShowRewardedVideo("door", () => answers.Add("done"), () => answers.Add("failed"), allow);
        // All three lists are joined, so a second show or an early answer would fail the row too.
        // An advert on the screen has no answer yet, which is why only rows without a show end in
        // "failed".
        Assert.Equal([shown], [.. ladders.Mediation.Shown, .. source.Shown.Select(show => "extra " + show), .. answers]);
    });

    /// <summary>
    /// The columns are whether a reward is given, whether it comes before the close, and the
    /// answer. A reward that follows the close still makes a success.
    /// </summary>
    [Theory]
    [InlineData(true, true, "done")]
    [InlineData(true, false, "done")]
    [InlineData(false, false, "failed")]
    public void TheServerHearsOfAShowOnceAndTheCallerToo(bool rewarded, bool rewardFirst, string answer) => Rig.Run(() =>
    {
        Layer.Start();
        var server = new FakeServer();
        // The messages checked below need a player who is logged in, so this comes before the
        // show.
        server.LogIn();
        var (ladders, _) = Ready(0.01, -1, -1, -1);
        List<string> answers = [];
        // A blank place is reported as "unknown" in all three messages.
        MultiCall.Instance.ShowRewardedVideo(" ", () => answers.Add("done"), () => answers.Add("failed"));
        Assert.Equal(AdTypeMultiCall.NO_AD, MultiCall.Instance.BestMaxRevenue(AdType.Interstitial));
        Rig.Seconds(1);
        ladders.Mediation.Play(AdType.Reward, "r0", rewarded, rewardFirst);
        // A repeated close, this time without a reward, must neither change the answer nor send a
        // second finish.
        ladders.Mediation.Play(AdType.Reward, "r0", rewarded: false);
        Rig.Seconds(10);
        Assert.Equal([answer], answers);

        // The mediation is spelt "Max" in the start message and "MAX" in the other two. Single
        // also proves that the start was told only once.
        Assert.Equal("unknown Reward net Max r0",
            Told(server.Of("cs_ad_start").Single(), "adWhere", "adType", "adNetwork", "adMediation", "adUnitId"));
        Assert.Equal("unknown Reward net MAX 0.01",
            Told(server.Of("cs_ad_info")[0], "adPlacement", "adType", "adNetwork", "adMediation", "adLtv"));
        Assert.Equal("unknown Reward net MAX r0 0.01",
            Told(server.Of("cs_ad_finish").Single(), "adWhere", "adType", "adNetwork", "adMediation", "adUnitId", "adRev"));
    });

    [Fact]
    public void AnExtraAdvertIsRecordedWhenItCloses() => Rig.Run(() =>
    {
        Layer.Start();
        var server = new FakeServer();
        server.LogIn();
        // The extra interstitial is worth twice the unit's own, so it is the one chosen.
        var (_, source) = Ready(-1, -1, 0.01, 0.02);
        List<string> answers = [];
        GameEvent.Register(FullScreenShow.INTERSTITIAL_DISPLAYED, () => answers.Add("displayed"));
        GameEvent.Register(FullScreenShow.INTERSTITIAL_CLOSED, () => answers.Add("closed"));
        var next = MultiCall.Instance.PeekInterstitial()!;
        // The worth of 0.02 for one show is 20 for a thousand.
        Assert.Equal(("Admob", 20), (next.adMediation, next.estimatedEcpm));
        MultiCall.Instance.ShowInterstitial("level", () => answers.Add("done"), () => answers.Add("failed"));
        // The payment names its own network and amount. The info message carries these, while the
        // finish message keeps the source's name and its estimate of 0.02.
        source.Answers.Paid!("Max", "payer", 0.03);
        // Being paid isn't enough: the show counts only once the advert has closed.
        Assert.Equal(0, MediationManager.Instance.NumberShowInterstitial);
        source.Answers.Hidden!();
        // The second close must leave one "closed", one "done" and a count of 1.
        source.Answers.Hidden!();
        Rig.Seconds(1);
        Assert.Equal(["displayed", "closed", "done"], answers);
        Assert.Equal(1, MediationManager.Instance.NumberShowInterstitial);
        Assert.Equal("level payer Max 0.03", Told(server.Of("cs_ad_info").Single(), "adPlacement", "adNetwork", "adMediation", "adLtv"));
        Assert.Equal("level extra Admob extra Interstitial 0.02",
            Told(server.Of("cs_ad_finish").Single(), "adWhere", "adNetwork", "adMediation", "adUnitId", "adRev"));
    });

    [Fact]
    public void ASourceThatRefusesFailsTheShow() => Rig.Run(() =>
    {
        var (_, source) = Ready(-1, 0.01, -1, -1);
        // The source still claims to have an advert and only refuses when asked to show it, so the
        // failure comes after the choice was made.
        source.Refuses = true;
        List<string> answers = [];
        MultiCall.Instance.ShowRewardedVideo("x", () => answers.Add("done"), () => answers.Add("failed"));
        Rig.Seconds(1);
        Assert.Equal(["failed"], answers);
    });

    [Fact]
    public void AnAdvertThatExpiredIsntShownButLoadedAnew() => Rig.Run(() =>
    {
        var ladders = Start(0, interstitial: [0, 1]);
        Rig.Seconds(1);
        ladders.Fill("i0", 0.01);
        ladders.Fill("i1", 0.02);
        // i1 was the better one, so without a check for expiry it would be chosen.
        ladders.Mediation.Expire(AdType.Interstitial, "i1");
        Assert.Equal("i0", MultiCall.Instance.PeekInterstitial()!.adUnitId);
        // Starts the list of loads afresh, so that Single below sees only what the show sets off.
        ladders.Mark();
        MultiCall.Instance.ShowInterstitial("x", null);
        Assert.Equal(("i0", "i1"), (ladders.Mediation.Shown.Single(), ladders.Mediation.Loads.Single().Unit));

        // Also when nobody asks for one.
        ladders.Play("i0");
        ladders.Fill("i1", 0.02);
        ladders.Mediation.Expire(AdType.Interstitial, "i1");
        // Nobody asks for an advert here, so the ladder itself must notice the expiry within this
        // time.
        Rig.Seconds(31);
        // The last load is taken because i0, just played, has loaded again as well.
        Assert.Equal("i1", ladders.Mediation.Loads[^1].Unit);
        Assert.True(Rung("i1").isWaiting);
    });

    [Fact]
    public void AShowThatFailsIsAnsweredAndTheUnitLoadsAgain() => Rig.Run(() =>
    {
        var (ladders, _) = Ready(0.01, -1, -1, -1);
        List<string> answers = [];
        MultiCall.Instance.ShowRewardedVideo("x", () => answers.Add("done"), () => answers.Add("failed"));
        ladders.Mediation.FailShow(AdType.Reward, "r0");
        // The failed show frees the unit, which loads again a second later just as after a close.
        Assert.Equal("r0@1.0", ladders.LoadsIn(2));
        Assert.Equal(["failed"], answers);
    });

    [Fact]
    public void WithLittleMemoryOnlyTheLowestUnitsLoad() => Rig.Run(() =>
    {
        // This ladder otherwise asks for all its units at once. Memory runs low before the first
        // loads go out, so the higher ones must be missing for the whole minute.
        var ladders = Start(0, rewarded: [0, 1, 2], interstitial: [0, 1]);
        ((Network)DeviceSignals.Source).RunLow();
        Assert.Equal("i0@0.0, r0@0.0", ladders.LoadsIn(60));
    });

    [Fact]
    public void AnotherModulesUnitIsLeftAlone() => Rig.Run(() =>
    {
        var ladders = Start(0, rewarded: [0]);
        Rig.Seconds(1);
        // Once claimed, the unit's notices belong to another module. The rung must go on waiting
        // although a fill for the same name arrives.
        ExternalMaxAdUnits.Claim("r0");
        ladders.Fill("r0", 0.01);
        Assert.True(Rung("r0").isWaiting);
    });

    [Fact]
    public void TheHubHandsItsWishesToTheLadder() => Adverts.Prepare(Adverts.Units, ads =>
    {
        // Chooses the ladder that loads tiers only above a base value. That is why r1 is missing
        // from the first loads and appears once r0 is filled.
        Push(1);
        Receive(rewarded: [0, 1.5f], interstitial: [0]);
        ads.StartNetwork();
        Rig.Seconds(1);
        Assert.Equal(["open", "i0", "r0"], ads.Mediation.Loads.Select(load => load.Unit));
        ads.Mediation.Fill(AdType.Reward, "r0", 0.01);
        Rig.Seconds(1);
        ads.Mediation.Fill(AdType.Reward, "r1", 0.02);
        ads.Mediation.Fill(AdType.Interstitial, "i0", 0.01);
        // r1 is worth 0.02 against 0.01 for both r0 and i0, so the hub's wish must end at r1.
        ads.Rewarded();
        ads.Mediation.Play(AdType.Reward, "r1");
        Rig.Seconds(2);
        ads.Interstitial();
        ads.Mediation.Play(AdType.Interstitial, "i0");
        Rig.Seconds(2);
        Assert.Equal(["r1 hint", "i0"], ads.Mediation.Shown);
        Assert.Equal(["rewarded", "closed"], ads.Answers);
        Assert.Equal(["Reward hint", "Interstitial win"], ads.Rules.Closed);
        // The rewarded show doesn't count here, only the interstitial.
        Assert.Equal(1, Adverts.Hub.NumberShowInterstitial);
    });

    /// <summary>
    /// The gain is what the extra advert brings beyond the mediation's own: 0.02 - 0.01 = 0.01, or
    /// the full 0.02 when there was none of its own.
    /// </summary>
    [Theory]
    [InlineData(0.01, 0.01)]
    [InlineData(-1, 0.02)]
    public void WhatAnExtraAdvertHasGainedIsToldEvenWhenTheLimitsFail(double own, double gain) => Adverts.Prepare(null, ads =>
    {
        Rig.ExpectLog("a show couldn't be recorded");
        var source = new FakeSource { Worth = { [AdType.Interstitial] = 0.02 } };
        SecondaryAdSource.Register(source);
        // Recording the show now throws. The gain must be written all the same.
        ads.Rules.Fails = true;
        SecondaryAdShow.Start(AdType.Interstitial, "x", own, forRewarded: false, null, null);
        source.Answers.Hidden!();
        // The number is formatted without regard to the machine's culture, or a decimal comma
        // would break the comparison.
        Assert.Contains(FormattableString.Invariant($"meta_mediation_admob_impression {gain}"), Layer.Diary);
    });

    [Fact]
    public void ALoadIsRecordedWithTheFloorItWasAskedForAndGivenUpWhenAllDelaysAreSpent() => Adverts.Prepare(null, ads =>
    {
        var ladders = Begin(1, rewarded: [0, 2.5f], delays: "5,10");
        Rig.Seconds(1);
        ladders.Fill("r0", 0.004);
        Rig.Seconds(1);
        // Changed while the load is still out. The record must keep the tier 2.5 and the floor 4 ×
        // 2.5 = 10 that were asked for, not follow the new value.
        Rung("r1").multiplier = 2.4f;
        ladders.Refuse("r1");
        Assert.Equal(["r0 - - True", "r1 2.5 10 False"], ads.Records("ad_load", "adUnitId", "tier", "ecpmFloor", "success"));

        // The lowest unit still holds one.
        Rig.Seconds(6);
        // The first delay of five seconds has passed, so this answers the second try. No load
        // error is told yet, because r0 can still be shown.
        ladders.Refuse("r1");
        Assert.Empty(ads.Records("ad_view_label"));
        ladders.Mediation.Expire(AdType.Reward, "r0");
        // Outlasts the second and last delay of ten seconds. With r0 expired and r1 refused again,
        // nothing is left and the error is told.
        Rig.Seconds(11);
        ladders.Refuse("r1");
        Assert.Equal(["load_error NoFill"], ads.Records("ad_view_label", "labelKey", "labelValue"));
    }, records: true);

    [Fact]
    public void AShowOfAUnitWithoutARungCountsToo() => Rig.Run(() =>
    {
        var ladders = Start(0, interstitial: [0]);
        Assert.True(AdViewRequestGate.Open(AdType.Reward, "Max", "x"));
        // Neither name belongs to a rung, so the count and the gate must not depend on finding
        // one.
        ladders.Mediation.Play(AdType.Interstitial, "other");
        ladders.Mediation.Play(AdType.Reward, "other");
        Assert.Equal(1, MediationManager.Instance.NumberShowInterstitial);
        // The gate was opened for a rewarded advert above and must open again once such an advert
        // has played.
        Assert.True(AdViewRequestGate.Open(AdType.Reward, "Max", "x"));
    });

    /// <summary>Nothing registers it. Without a network of its own, it lives on the extra sources.</summary>
    [Fact]
    public void TheSecondMediationsLadderShowsWhatOthersHave() => Adverts.Prepare(new { useIronSource = true }, ads =>
    {
        ads.StartNetwork();
        var source = new FakeSource { Worth = { [AdType.Reward] = 0.01 } };
        SecondaryAdSource.Register(source);
        // The source has an advert, but without a registered ladder nobody offers it.
        Assert.False(MultiCall.Instance.IsRewardedVideoReady);
        MultiCall.Instance.Register(new MultiCallIronSourceProvider0());
        MultiCall.Instance.OnMediationInitCompleted();
        Assert.True(MultiCall.Instance is { IsRewardedVideoReady: true, IsInterstitialReady: false });
        MultiCall.Instance.ShowRewardedVideo("x", null, null);
        Assert.Equal(["Reward x"], source.Shown);
    });

    /// <summary>
    /// A field that is missing throws and fails the test, rather than leaving a gap in the text.
    /// </summary>
    static string Told(JObject message, params string[] fields) => string.Join(' ', fields.Select(field => message[field]!.ToString()));

    /// <summary>
    /// A worth below zero leaves the unit unfilled, while 0 still fills it. The second of waiting
    /// is needed because a fill answers a load that was asked for. The source is registered last
    /// and takes its two worths as they are, -1 included.
    /// </summary>
    static (Ladders, FakeSource) Ready(double own, double extra, double ownInter, double extraInter)
    {
        Layer.Start();
        var ladders = Begin(0, rewarded: [0], interstitial: [0]);
        Rig.Seconds(1);
        if (own >= 0)
            ladders.Fill("r0", own);
        if (ownInter >= 0)
            ladders.Fill("i0", ownInter);
        var source = new FakeSource { Worth = { [AdType.Reward] = extra, [AdType.Interstitial] = extraInter } };
        SecondaryAdSource.Register(source);
        return (ladders, source);
    }
}
