/*
 * Replays short histories of adverts, levels and restarts against the rules of MediationMOProvider
 * and checks its verdicts. Run puts a fake clock in place, starts the layer and sets level 5. A
 * test then hands over rules with Receive, reports views with AdsClosed, lets time pass and asks
 * for the status. Counts and level live in shared singletons, so the order of these steps decides
 * the answer.
 */
using Newtonsoft.Json;
using Tarvik.Ads;
using static Tarvik.Ads.SOAdsMOSetting;

namespace SdkTests;

/// <summary>The limits of placements, on a clock that the test sets.</summary>
public class LimitTests
{
    static MediationMOProvider Rules => MediationMOProvider.Instance;

    /// <summary>
    /// A verdict is the status, the attempts left (-1 where nothing is counted) and the seconds to
    /// wait, if any. With a session limit of 5 and a level limit of 2, one view leaves 4 and 1, and
    /// the smaller is told. An interstitial waits 60 seconds after a rewarded advert, so after 20
    /// seconds 40 are left.
    /// </summary>
    [Theory]
    [InlineData("{}", "", true, "Active -1")]
    [InlineData("{isActive: false}", "", true, "DeActive -1")]
    [InlineData("{levelUnlock: 6}", "", true, "LevelUnlock -1")]
    [InlineData("{levelUnlock: 5}", "", true, "Active -1")]
    [InlineData("{sessionLimit: 5, levelLimit: 2}", "R10", true, "Active 1")]
    [InlineData("{sessionLimit: 1}", "R10", true, "SessionLimit 0")]
    [InlineData("{sessionLimit: 1}", "R10 restart", true, "Active 1")]
    [InlineData("{dayLimit: 2}", "R10 R10", true, "DayLimit 0")]
    [InlineData("{dayLimit: 2}", "R10 R10 restart", true, "DayLimit 0")]
    [InlineData("{dayLimit: 2}", "R10 R86400", true, "Active 2")]
    [InlineData("{levelLimit: 1}", "R10", true, "LevelLimit 0")]
    [InlineData("{levelLimit: 1}", "R10 ready", true, "Active 1")]
    [InlineData("{levelLimit: 1}", "R10 next", true, "Active 1")]
    [InlineData("{intervalLevel: 2}", "R10 next", true, "IntervalLevel -1")]
    [InlineData("{intervalLevel: 2}", "R10 next next", true, "Active -1")]
    [InlineData("{intervalTime: 30}", "I10", false, "IntervalTime -1 20")]
    [InlineData("{intervalTime: 30}", "I30", false, "Active -1")]
    [InlineData("{}", "R20", false, "IntervalBetweenIv -1 40")]
    [InlineData("{}", "R20", true, "Active -1")]
    [InlineData("{}", "R20 restart", false, "IntervalBetweenIv -1 40")]
    [InlineData("{intervalTime: 30}", "other10", false, "IntervalTime -1 20")]
    public void ARuleSaysWhetherAnAdvertMayShow(string rule, string history, bool rewarded, string verdict) => Run(time =>
    {
        // The group's own limit is -1, which is none, so only the placement's rule can decide.
        Receive("{own: {group: 'own', maxTotalAds: -1, configAds: {place: " + rule + ", other: {}}}}");
        foreach (string step in history.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Live(step, time);
        var status = Rules.GetStatusAdsFromPlacement("place", rewarded);
        string left = status.remainingTime > 0 ? $" {status.remainingTime:0}" : "";
        Assert.Equal(verdict, $"{status.statusShowAds} {status.remainingAttempts}{left}");
    });

    /// <summary>
    /// One view of each placement makes two for the group, its maximum, though neither placement
    /// has a limit. The wait runs to the end of the day, 12 hours off on the fake clock.
    /// </summary>
    [Fact]
    public void AGroupHasADaysWorthOfAdverts() => Run(time =>
    {
        Receive("{g: {group: 'g', maxTotalAds: 2, configAds: {a: {}, b: {}}}, none: {group: 'none', configAds: {c: {}}}}");
        Rules.AdsClosed(AdType.Reward, "a");
        Rules.AdsClosed(AdType.Reward, "b");
        var status = Rules.GetStatusAdsFromPlacement("a", isRewarded: true);
        Assert.Equal((StatusShowAds.DayLimitGroup, 12 * 3600), (status.statusShowAds, (int)status.remainingTimeForGroup));
        Assert.Equal((2, 2), (Rules.GetMaxViewByGroupId("g"), Rules.GetViewCountByGroupId("g")));
        Assert.Equal((-1, -1), (Rules.GetMaxViewByGroupId("x"), Rules.GetViewCountByGroupId("x")));
        // Whoever leaves the day's number out allows none.
        Assert.Equal(StatusShowAds.DayLimitGroup, Rules.GetStatusAdsFromPlacement("c", isRewarded: true).statusShowAds);
        time.Pass(86400);
        Assert.Equal(StatusShowAds.Active, Rules.GetStatusAdsFromPlacement("a", isRewarded: true).statusShowAds);
    });

    /// <summary>
    /// A delivery adds to the rules and leaves the counts alone. The last one doesn't mention group
    /// g, yet a keeps its rule and its one view, hence DayLimit. A placement that no rule names is
    /// Active.
    /// </summary>
    [Fact]
    public void NewRulesKeepWhatWasCounted() => Run(_ =>
    {
        const string group = "{g: {group: 'g', maxTotalAds: -1, configAds: {a: {dayLimit: 1}}}}";
        Receive(group);
        Rules.AdsClosed(AdType.Reward, "a");
        Receive("{g: {group: 'g', maxTotalAds: -1, configAds: {a: {dayLimit: 1}, b: {dayLimit: 1}}}}");
        Receive("{h: {group: 'h', maxTotalAds: -1}}");
        Assert.Equal("DayLimit Active Active", string.Join(' ', new[] { "a", "b", "unknown" }.Select(Verdict)));
        Assert.Equal(-1, Rules.GetMaxViewByGroupId("h"));
    });

    /// <summary>
    /// A view counts for the group that holds the placement when the advert closes. The 9 views
    /// carry another date and are ignored, so the new group's limit of 1 is still free. The next
    /// view uses it up, and the old group stays at 1.
    /// </summary>
    [Fact]
    public void ViewsCountWhereTheRuleIsAndOnTheirOwnDay() => Run(_ =>
    {
        Receive("{old: {group: 'old', maxTotalAds: -1, configAds: {a: {}}}}");
        Rules.AdsClosed(AdType.Reward, "a");
        // The player's record came from another device, where yesterday's views used the group up.
        GameData4MOInfo.Instance.viewCountInfo!["new"] = new AdsMoInfo { group = "new", dateTime = "2001-02-03", viewCount = 9 };
        Receive("{old: {group: 'old', maxTotalAds: -1, configAds: {}}, new: {group: 'new', maxTotalAds: 1, configAds: {a: {}}}}");
        Assert.Equal("Active", Verdict("a"));
        Rules.AdsClosed(AdType.Reward, "a");
        Assert.Equal(("DayLimitGroup", 1), (Verdict("a"), Rules.GetViewCountByGroupId("old")));
    });

    /// <summary>
    /// The reward is looked up for the views so far plus one: after 2 views it is view 3, so B.
    /// After 9 it is view 10, past the last range, and the last reward still holds.
    /// </summary>
    [Theory]
    [InlineData(0, "A")]
    [InlineData(2, "B")]
    [InlineData(9, "B")]
    public void TheNextViewOfAGroupHasItsReward(int views, string reward) => Run(_ =>
    {
        Receive("{g: {group: 'g', maxTotalAds: -1, configAds: {a: {}}, adsRewards: ["
            + "{fromViewCount: 1, toViewCount: 1, rewards: [{name: 'A'}]}, {fromViewCount: 2, toViewCount: 3, rewards: [{name: 'B'}]}]}}");
        for (int i = 0; i < views; i++)
            Rules.AdsClosed(AdType.Reward, "a");
        Assert.Equal([reward], Rules.GetRewardedCallbackFromGroupId("g").listReward.Select(given => given.name));
        Assert.Empty(Rules.GetRewardedCallbackFromGroupId("x").listReward);
    });

    /// <summary>
    /// Entries that are null or have no placementId are dropped. Of the two entries for a, the
    /// later one stands with its limit of 3, so a duplicate must not throw.
    /// </summary>
    [Fact]
    public void SlipsInABuildsOwnRulesStopNothing()
    {
        const string entry = "{group: 'g', configAds: [null, {placementId: 'a'}, {placementId: 'a', adsConfigV3: {dayLimit: 3}}, {placementId: null}]}";
        var group = JsonConvert.DeserializeObject<ListAdsGroupConfigDto>(entry)!.ToGroup();
        Assert.Equal(3, Assert.Single(group.configAds!).Value!.dayLimit);
    }

    /// <summary>
    /// The last advert now lies an hour in the future. A plain subtraction gives -3600 seconds,
    /// less than the interval of 60, and would block the placement for over an hour.
    /// </summary>
    [Fact]
    public void AClockThatWasSetBackBlocksNothing() => Run(time =>
    {
        Receive("{g: {group: 'g', maxTotalAds: -1, configAds: {a: {intervalTime: 60}}}}");
        time.Pass(3600);
        Rules.AdsClosed(AdType.Interstitial, "a");
        TimeUtils.OnTimeServerUpdated(TimeUtils.UTCNow.AddHours(-1));
        Assert.Equal(StatusShowAds.Active, Rules.GetStatusAdsFromPlacement("a", isRewarded: false).statusShowAds);
    });

    static string Verdict(string placement) => $"{Rules.GetStatusAdsFromPlacement(placement, isRewarded: true).statusShowAds}";

    /// <summary>
    /// The clock is faked before Begin, so that the layer starts on it. The level is set here and
    /// not in Begin, so a restart has to bring it back from what was saved.
    /// </summary>
    static void Run(Action<FakeTime> test) => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Begin();
        (LevelData.Instance.level, LevelData.Instance.startCurrentLevel) = (5, true);
        test(time);
    });

    static void Begin()
    {
        Layer.Start();
        Rules.InitFromManager();
    }

    static void Receive(string groups) =>
        new SCAdsMoConfigV3 { adsGroupConfigs = JsonConvert.DeserializeObject<Dictionary<string, AdsGroupConfig?>>(groups) }.OnData();

    /// <summary>"R10" is a rewarded advert and 10 seconds, "I10" an interstitial.</summary>
    static void Live(string step, FakeTime time)
    {
        switch (step)
        {
            // The level is saved first, as Begin doesn't set it. The rules aren't received again,
            // so the verdict rests on what outlived the restart.
            case "restart":
                LevelData.Instance.Save();
                Rig.Restart();
                Begin();
                break;
            case "ready":
                GameEvent<int>.Emit(ZLevelManager.EVENT_BUS_LEVEL_READY, 5);
                break;
            case "next":
                LevelData.Instance.level++;
                break;
            case "other10":
                Rules.AdsClosed(AdType.Interstitial, "other");
                time.Pass(10);
                break;
            // The first letter picks the kind and the rest is seconds, so R86400 is a rewarded
            // advert and a day. A new word needs its own case, or int.Parse throws.
            default:
                Rules.AdsClosed(step[0] == 'R' ? AdType.Reward : AdType.Interstitial, "place");
                time.Pass(int.Parse(step[1..]));
                break;
        }
    }
}
