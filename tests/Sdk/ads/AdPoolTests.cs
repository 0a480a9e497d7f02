/*
 * Drives the advert pool through a fake mediation and a fake second network, and checks what it
 * loads, binds to slots, shows and destroys. Start pushes the settings, boots the pool and tells
 * it that the mediation is ready. After that Offer answers a load of the pool, Claim lets the
 * mediation fill a slot with the advert lent to it, and Show records the answers a caller gets.
 * Prices are in dollars for one show, while load floors are for a thousand.
 */
using Tarvik.Ads;
using Tarvik.Analytics;

namespace SdkTests;

/// <summary>The pool of the second network's adverts that are shown through the mediation's slots.</summary>
public class AdPoolTests
{
    /// <summary>
    /// Start makes both anew, after the service layer is up. A lambda that uses them may be written
    /// before that, as long as it runs later.
    /// </summary>
    FakeMediation mediation = null!;
    FakePool pool = null!;

    [Fact]
    public void ItAsksForAdvertsAsDearAsTheMediations() => Rig.Run(() =>
    {
        AdmobMediationHooks.uaChannelProvider = () => "Facebook Ads";
        AdmobMediationHooks.daysSinceInstallProvider = () => 3;
        Start("""{ "maxSlotIds": ["s1"], "defaultAdId": "d", "targets": [{ "adUnitId": "x", "multiplier": 2 }, { "adUnitId": "y", "multiplier": 0 }, {}] }""",
            before: () => mediation.Fill(AdType.Interstitial, "own", 0.001));
        Assert.Equal(TestFlagInfoRepository.IsTestBuild, pool.IsTalkative);
        // 0.001 a show is 1 per thousand, which x's multiplier doubles to 2. A multiplier of 0
        // counts as 1, the target without a unit is skipped, and the default unit comes last,
        // without a floor.
        Assert.Equal(["x 2 meta 3", "y 1 meta 3", "d 0 meta 3"], pool.Loads.Select(load => $"{load.Unit} {load.Floor} {load.Channel} {load.Days}"));

        // A unit has one load at a time, and isn't asked again for what it has given.
        mediation.Fill(AdType.Interstitial, "own", 0.003);
        pool.Fill("x", 0.0021);
        // The floor for x would be 2 again, and x has just given 2.1, so there is nothing to gain
        // from a load.
        mediation.Fill(AdType.Interstitial, "own", 0.001);
        Assert.Equal(3, pool.Loads.Count);
        // Now the floor is 2 * 2 = 4, more than the 2.1 that x gave, so x is asked again.
        mediation.Fill(AdType.Interstitial, "own", 0.002);
        Assert.Equal(("x", 4), (pool.Loads[^1].Unit, pool.Loads[^1].Floor));

        // Not everybody's adverts say what one is worth.
        ExternalMaxAdUnits.Claim("foreign");
        // The refusal leaves x free to load, so if the count stays at 4 it is because of the
        // prices: one from a claimed unit, one of zero and one of another format.
        pool.Refuse("x");
        mediation.Fill(AdType.Interstitial, "foreign", 0.005);
        mediation.Fill(AdType.Interstitial, "own", 0);
        mediation.Fill(AdType.AppOpen, "own", 0.005);
        Assert.Equal(4, pool.Loads.Count);
        ExternalMaxAdUnits.MarkPriceAnchor("foreign");
        mediation.Fill(AdType.Interstitial, "foreign", 0.005);
        Assert.Equal(5, pool.Loads.Count);
    });

    /// <summary>
    /// The wait doubles with each refusal from 5 s and stops at 120 s instead of reaching 160. Each
    /// round looks half a second before the load is due and about a second after it.
    /// </summary>
    [Fact]
    public void TheDefaultUnitIsTriedEverMoreSeldom() => Rig.Run(() =>
    {
        Start("""{ "maxSlotIds": ["s1"], "defaultAdId": "d" }""");
        foreach (double wait in new double[] { 5, 10, 20, 40, 80, 120, 120 })
        {
            int before = pool.Loads.Count;
            pool.Refuse("d");
            Rig.Seconds(wait - 0.5);
            Assert.Equal(before, pool.Loads.Count);
            Rig.Seconds(1.6);
            Assert.Equal(before + 1, pool.Loads.Count);
        }

        // An answer that never comes is given up after 90 s. When it comes all the same, nobody needs it.
        int asked = pool.Loads.Count;
        // The new load comes soon after the old one is given up, without the 120 s that follow a
        // refusal.
        Rig.Seconds(92);
        Assert.Equal(asked + 1, pool.Loads.Count);
        // The last load before the wait is the one that was given up. Its advert must be
        // destroyed, or it would be held for nothing.
        int late = pool.Loads[asked - 1].Handle;
        pool.Fill(late, 0.5);
        Assert.Equal([late], pool.Destroyed);
    });

    [Fact]
    public void TheBestAdvertsLieInTheSlots() => Rig.Run(() =>
    {
        Start(Units("s1", "s2"));
        int a = Offer("a", 0.001), b = Offer("b", 0.003);
        Assert.Equal((a, b), (pool.Bound["s1"], pool.Bound["s2"]));
        Assert.Equal(["s1", "s2"], mediation.Loads.Select(load => load.Unit));

        // A better one takes the cheapest one's place while that may still be changed, and only for a clear gain.
        Offer("c", 0.00104);
        Assert.Equal(a, pool.Bound["s1"]);
        int d = Offer("d", 0.002);
        Assert.Equal(d, pool.Bound["s1"]);
        // From here a bound slot can't be given another advert, so e has to wait although it is
        // worth more than both.
        pool.RefusesRebind = true;
        int e = Offer("e", 0.004);
        Assert.Equal(d, pool.Bound["s1"]);

        // The only one that is ready stays. With another, the slot is emptied by a show that shows nothing, and loaded anew.
        Claim("s1", 0.002);
        Assert.Empty(mediation.Shown);
        Claim("s2", 0.003);
        Assert.Equal(["s1 dfpool_flush"], mediation.Shown);
        // The failed show is what the emptying amounts to: s1 is free again and takes e, the best
        // advert that waits.
        mediation.FailShow(AdType.Interstitial, "s1");
        Rig.Frames(2);
        Assert.Equal(e, pool.Bound["s1"]);
    });

    /// <summary>
    /// After the first refusal the slot rests for 2 s and tries the same advert again; after the
    /// second it rests for 4 s and takes the next best, b.
    /// </summary>
    [Fact]
    public void WhatTheMediationRefusesTwiceIsGone() => Rig.Run(() =>
    {
        Start(Units("s1"));
        int a = Offer("a", 0.005), b = Offer("b", 0.001);
        foreach (double wait in new double[] { 2, 4 })
        {
            Assert.Equal(a, pool.Bound["s1"]);
            mediation.Refuse(AdType.Interstitial, "s1");
            Rig.Seconds(wait - 0.5);
            Assert.Empty(pool.Bound);
            Rig.Seconds(1.6);
        }
        Assert.Equal(b, pool.Bound["s1"]);
    });

    [Fact]
    public void AdvertsExpireAndTheCheapestMakeRoom() => Rig.Run(() =>
    {
        Start(Units("s1"), """ "poolCap": 2, "ttlMinutes": 4, """);
        int a = Offer("a", 0.003), b = Offer("b", 0.001);
        Claim("s1", 0.003);
        int asked = pool.Loads.Count;
        // With both places of the pool taken, this price starts no load.
        mediation.Fill(AdType.Interstitial, "own", 0.0005);
        Assert.Equal(asked, pool.Loads.Count);
        // The advert in the slot counts towards the cap of 2, so a third one drives out b, the
        // cheapest.
        int c = Offer("c", 0.002);
        Assert.Equal([b], pool.Destroyed);
        Assert.Equal(0.003, SecondaryAdSource.BestRevenue(AdType.Interstitial));

        // Just over the 4 minutes of ttlMinutes. Even the advert that the mediation holds expires,
        // and its slot is emptied although no other is ready.
        Rig.Seconds(242);
        Assert.Equal([b, a, c], pool.Destroyed);
        Assert.False(SecondaryAdSource.IsReady(AdType.Interstitial));
        Assert.Equal(["s1 dfpool_flush"], mediation.Shown);
    });

    [Fact]
    public void ASlotThatTheMediationHasEmptiedIsLoadedAnew() => Rig.Run(() =>
    {
        Start(Units("s1"));
        int a = Offer("a", 0.003);
        Claim("s1", 0.003);
        // The mediation drops the slot and the binding is gone, but the advert itself is still
        // good: a is bound again, with one more load and no further ones.
        mediation.Expire(AdType.Interstitial, "s1");
        pool.Bound.Clear();
        Rig.Seconds(1.1);
        Assert.Equal((a, 2), (pool.Bound["s1"], mediation.Loads.Count(load => load.Unit == "s1")));
        Rig.Seconds(5);
        Assert.Equal(2, mediation.Loads.Count);
    });

    [Fact]
    public void ASlotShowsItsAdvertAndLoadsTheNext() => Rig.Run(() =>
    {
        Start(Units("s1"), reward: true);
        int a = Offer("a", 0.003), b = Offer("b", 0.001);
        Claim("s1", 0.003);
        Assert.Equal(("a", "AdMob"), (SecondaryAdSource.BestAdUnitId(AdType.Reward), SecondaryAdSource.BestNetwork(AdType.Reward)));

        var heard = Show();
        Assert.Equal(["s1 hint"], mediation.Shown);
        // The amount is in millionths, so 1500 is 0.0015. The second report of the same show must
        // not be paid again.
        pool.Pay("s1", 1500);
        pool.Pay("s1", 1500);
        // The reward comes after the closing here, and the caller must get it all the same.
        mediation.Play(AdType.Reward, "s1", rewardFirst: false);
        Rig.Frames(2);
        Assert.Equal(["paid Admob 0.0015", "hidden", "reward"], heard);
        Assert.Equal((a, b), (pool.Destroyed.Single(), pool.Bound["s1"]));

        // Another network's advert in the slot is worth what the mediation says, and is paid by it.
        pool.States["s1"] = PoolSlotState.None;
        mediation.Fill(AdType.Reward, "s1", 0.009);
        Assert.Equal(("s1", 0.009), (SecondaryAdSource.BestAdUnitId(AdType.Reward), SecondaryAdSource.BestRevenue(AdType.Reward)));
        heard = Show();
        pool.States["s1"] = PoolSlotState.None;
        mediation.Play(AdType.Reward, "s1", rewarded: false);
        Assert.Equal(["paid Max 0.009", "hidden"], heard);
    });

    [Fact]
    public void EmptyingASlotEarnsNoReward() => Rig.Run(() =>
    {
        Start(Units("s1"), reward: true);
        Offer("a", 0.003);
        Offer("b", 0.001);
        Claim("s1", 0.003);
        var heard = Show();
        mediation.Play(AdType.Reward, "s1", rewarded: false);
        Rig.Frames(2);

        // The mediation has loaded the slot without an advert in it.
        pool.States["s1"] = PoolSlotState.HollowClaimed;
        mediation.Fill(AdType.Reward, "s1", 0.001);
        Rig.Frames(2);
        Assert.Equal(["s1 hint", "s1 dfpool_flush"], mediation.Shown);
        // This plays the emptying show to its end. Its reward and its closing must not reach the
        // caller of the earlier show.
        mediation.Play(AdType.Reward, "s1");
        Assert.Equal(["hidden"], heard);
    });

    [Fact]
    public void AShowThatFailsOrKeepsSilentEndsOnce() => Rig.Run(() =>
    {
        Start(Units("s1"), reward: true);
        Offer("a", 0.003);
        int b = Offer("b", 0.002);
        Claim("s1", 0.003);
        var heard = Show();
        mediation.FailShow(AdType.Reward, "s1");
        Assert.Equal(["failed"], heard);
        Assert.False(DFPoolMediation.IsAnyFullscreenShowing);

        Rig.Frames(2);
        Assert.Equal(b, pool.Bound["s1"]);
        Claim("s1", 0.002);
        heard = Show();
        // The slot expires under the running show, so no answer comes. Within 11 s the caller is
        // told that it failed, and a late play adds nothing.
        mediation.Expire(AdType.Reward, "s1");
        Rig.Seconds(11);
        Assert.Equal(["failed"], heard);
        mediation.Play(AdType.Reward, "s1");
        Assert.Equal(["failed"], heard);
    });

    /// <summary>
    /// Only time with the game in focus counts: 50 s and 12 s together pass the limit, while the
    /// 100 s away don't.
    /// </summary>
    [Fact]
    public void AnAdvertThatNeverClosesGivesItsSlotBack() => Rig.Run(() =>
    {
        Start(Units("s1"), reward: true);
        Offer("a", 0.003);
        int b = Offer("b", 0.002);
        Claim("s1", 0.003);
        var heard = Show();
        mediation.Display(AdType.Reward, "s1");
        Rig.Seconds(50);
        // While the player is away, it may be the advert that they look at.
        App.SetFocus(false);
        Rig.Seconds(100);
        App.SetFocus(true);
        Assert.Empty(heard);
        Rig.Seconds(12);
        Assert.Equal(["failed"], heard);
        Assert.False(DFPoolMediation.IsAnyFullscreenShowing);
        Assert.Equal(b, pool.Bound["s1"]);
    });

    [Fact]
    public void AFaultInItsCallersAnswerStaysWithIt() => Rig.Run(() =>
    {
        Rig.ExpectLog("a show failed");
        Start(Units("s1"), reward: true);
        Offer("a", 0.003);
        Claim("s1", 0.003);
        int heard = 0;
        // Added after the pool's own listener, so an exception that escaped from the pool would
        // keep this one from being called.
        mediation.Hidden += (_, _, _) => heard++;
        SecondaryAdSource.Show(AdType.Reward, "hint", null, () => throw new InvalidOperationException("no"), null, null);
        mediation.Play(AdType.Reward, "s1");
        Assert.Equal(1, heard);
    });

    [Fact]
    public void OnlySlotsThatTheMediationKnewAreUsed() => Rig.Run(() =>
    {
        // The log says that a slot is declared in both formats. The ids are trimmed, and empty,
        // null and repeated ones are dropped, which leaves one s1.
        Rig.ExpectLog("khai trùng giữa hai format");
        string format = """{ "maxSlotIds": [" s1 ", "s1", "", null], "defaultAdId": "d" }""";
        Start(format, $""" "rewarded": {format}, """);
        Assert.Equal(["s1"], MaxPreInitAdUnits.All);
        Assert.True(AdmobTakeover.IsDecided);
        Assert.True(AdmobTakeover.IsClaimed(rewarded: false));

        // Settings that come only after the mediation's start name no slot that it knows.
        Rig.Restart();
        // The log says that the slot was not declared before the mediation's start. The list was
        // locked without s1, so the later settings can't start the pool, yet the takeover counts
        // as decided.
        Rig.ExpectLog("KHÔNG được khai trước MAX init");
        Start("{}");
        Assert.False(DFPoolMediation.IsRunning);
        Ladders.Push(0, new { moMulDfPoolConfig = $$"""{ "interstitial": {{format}} }""" });
        Rig.Frames(2);
        Assert.False(DFPoolMediation.IsRunning);
        Assert.Equal((true, false), (AdmobTakeover.IsDecided, AdmobTakeover.IsClaimed(rewarded: false)));
    });

    [Fact]
    public void OnAMoodyNetworkEveryShowIsAnsweredOnce() => Rig.Run(() =>
    {
        Layer.Start();
        var network = LocalAdNetwork.Start(new()
        {
            hollow = 0.1,
            fillRate = 0.7,
            showFails = 0.1,
            silent = 0.05,
            lateReward = 0.3,
            closedEarly = 0.2,
            expiresAfter = 600,
            watchSeconds = 1,
        });
        // Only the last brace is cut, since a bracket stands before it, so that defaultAdId can be
        // added inside the format.
        string format = Units("s1", "s2").Trim().TrimEnd('}');
        Ladders.Push(0, new { moMulDfPoolConfig = $$"""{ "ttlMinutes": 10, "rewarded": {{format}}, "defaultAdId": "x" } }""" });
        DFPoolMediation.Bootstrap();
        MaxPreInitAdUnits.Lock();
        MaxPreInitAdUnits.MarkAfterInitDone();
        // The same end is passed for hidden and for failed, so either answer ends a wish.
        Wishes.AreAnsweredOnce(
            leastShown: 110,
            wait: i =>
            {
                network.Mediation.Load(AdType.Reward, $"own{i % 3}");
                Rig.Seconds(15);
            },
            (reward, end) => SecondaryAdSource.Show(AdType.Reward, "hint", reward, end, end, null));
    });

    /// <summary>
    /// A format needs a slot id that isn't blank and a unit to load, as a target or as the default.
    /// Broken JSON gives null, and an unknown key does no harm.
    /// </summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("no JSON", false)]
    [InlineData("""{ "interstitial": { "maxSlotIds": ["s"] } }""", false)]
    [InlineData("""{ "interstitial": { "maxSlotIds": [" "], "defaultAdId": "d" } }""", false)]
    [InlineData("""{ "interstitial": { "maxSlotIds": ["s"], "targets": [{ "adUnitId": "" }] } }""", false)]
    [InlineData("""{ "rewarded": { "maxSlotIds": ["s"], "targets": [{ "adUnitId": "x" }] }, "other": 1 }""", true)]
    public void SettingsWithoutAFormatAreNone(string json, bool usable) => Rig.Run(() =>
    {
        Assert.Equal(usable, DFPoolConfigReader.Parse(json) != null);
        var odd = DFPoolConfigReader.Parse("""
            { "interstitial": { "maxSlotIds": ["s"], "defaultAdId": "d" }, "poolCap": 0, "ttlMinutes": -5, "minBindSeconds": -1, "upgradeMinGain": -1 }
            """)!;
        // A cap of 0 becomes 1 and the negative waits and gains become 0, but a negative lifetime
        // falls back to 55 minutes.
        Assert.Equal((1, 55, 0, 0), (odd.poolCap, odd.ttlMinutes, odd.minBindSeconds, odd.upgradeMinGain));
    });

    /// <summary>
    /// Five targets without multipliers and no default unit, so that a test can offer up to five
    /// adverts by name.
    /// </summary>
    static string Units(params string[] slots) => $$"""
        { "maxSlotIds": ["{{string.Join("\",\"", slots)}}"], "targets": [
            { "adUnitId": "a" }, { "adUnitId": "b" }, { "adUnitId": "c" }, { "adUnitId": "d" }, { "adUnitId": "e" }] }
        """;

    static List<string> Show()
    {
        List<string> heard = [];
        Assert.True(SecondaryAdSource.Show(
            AdType.Reward, "hint", () => heard.Add("reward"), () => heard.Add("hidden"), () => heard.Add("failed"),
            (network, _, revenue) => heard.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"paid {network} {revenue}"))));
        // The list is still filled after this returns, as the answers come in while the test plays
        // the show.
        return heard;
    }

    /// <param name="before">Once the mediation runs, and the pool doesn't yet.</param>
    void Start(string format, string more = "", bool reward = false, Action? before = null)
    {
        Layer.Start();
        (mediation, pool) = (new(), new());
        // Pushed before Bootstrap and Lock, because slots that are named after the lock are not
        // used.
        Ladders.Push(0, new { moMulDfPoolConfig = $$"""{ {{more}} "customNetworkName": "NET", "{{(reward ? "rewarded" : "interstitial")}}": {{format}} }""" });
        DFPoolMediation.Bootstrap();
        MaxPreInitAdUnits.Lock();
        before?.Invoke();
        MaxPreInitAdUnits.MarkAfterInitDone();
        Rig.Seconds(61);
    }

    /// <summary>The second network has an advert for the pool.</summary>
    int Offer(string unit, double usd)
    {
        // An advert can only answer a load. If the unit was never asked, a tiny price from the
        // mediation makes the pool ask, with a floor low enough for any offer here. The format is
        // the one that Start has set up.
        if (pool.Loads.All(load => load.Unit != unit))
            mediation.Fill(DFPoolMediation.Format(AdType.Reward) == null ? AdType.Interstitial : AdType.Reward, "own", 1e-6);
        return pool.Fill(unit, usd);
    }

    /// <summary>The mediation has filled the slot with what the pool has lent it.</summary>
    void Claim(string slot, double usd)
    {
        // Set before the fill, since the state tells whether the slot holds the pool's advert or
        // another network's.
        pool.States[slot] = PoolSlotState.Claimed;
        mediation.Fill(DFPoolMediation.Format(AdType.Reward) == null ? AdType.Interstitial : AdType.Reward, slot, usd);
        Rig.Frames(2);
    }
}
