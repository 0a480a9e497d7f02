/*
 * Examines one slot of the second network and the pool that arranges several of them, on a fake
 * network whose loads each test fills or fails by hand. WithSlot hands over a single rewarded
 * slot, while Pool gives an interstitial pool the factory by which it makes its slots. Listen ties
 * the static hooks to the lists heard and results, so that a show can be compared as a sequence of
 * words.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The second network's slots, and the pool that has them bid against another mediation.</summary>
public class BidTests
{
    readonly List<string> heard = [];
    readonly List<AdmobLoadResult> results = [];

    [Fact]
    public void TheDefaultSlotTriesAgainEverMoreSeldom() => WithSlot(isDefault: true, (network, slot) =>
    {
        slot.Request(0, null, 0);
        // The wait doubles after each failure and stays at 64 seconds. Each round looks shortly
        // before and shortly after the moment it is due.
        foreach (double wait in new double[] { 1, 2, 4, 8, 16, 32, 64, 64 })
        {
            int before = network.Loads.Count;
            network.Loads[^1].Fail();
            Rig.Seconds(wait - 0.1);
            Assert.Equal(before, network.Loads.Count);
            Rig.Seconds(0.2);
            Assert.Equal(before + 1, network.Loads.Count);
        }
        // A filled load resets the wait, so the next failure is retried after 1 second. That makes
        // 11 loads: the first, eight retries, the new request and its retry.
        network.Loads[^1].Fill();
        slot.Request(0, null, 0);
        network.Loads[^1].Fail();
        Rig.Seconds(1.1);
        Assert.Equal(11, network.Loads.Count);
        Assert.Equal(("3", "no fill", false), (results[0].errorCode, results[0].errorMessage, results[0].success));
    });

    [Fact]
    public void AFloorSlotLoadsWhatItIsAskedFor() => WithSlot(isDefault: false, (network, slot) =>
    {
        List<(int, bool)> finished = [];
        slot.loadFinished = (_, id, success) => finished.Add((id, success));
        AdmobMediationHooks.uaChannelProvider = () => "Facebook Ads";
        AdmobMediationHooks.daysSinceInstallProvider = () => 4;
        slot.Request(0.0125, 1.5, 7);
        // While load 7 runs, just the latest request is kept: 9 replaces 8, which is never loaded
        // or reported as finished.
        slot.Request(0.1, 2, 8);
        slot.Request(0.00001, 3, 9);
        // The channel is translated to the network's word, and the floor of 0.0125 is sent as
        // 0.0125 * 100000 = 1250. The multiplier 1.5 is merely reported, not applied here.
        Assert.Equal("parallel meta 4 1250", string.Join(' ', network.Loads.Single().Extras.Values));
        network.Loads[0].Fill("0.02");
        Assert.Equal(("1", (7, true)), (network.Loads[1].Floor, finished.Single()));
        network.Loads[1].Fail();
        // A floor slot doesn't retry by itself: long after the failure there are still two loads.
        Rig.Seconds(70);
        Assert.Equal([(7, true), (9, false)], finished);
        Assert.Equal(2, network.Loads.Count);
        // The results are given per thousand views: 0.0125 becomes 12.5 and 0.02 becomes 20.
        Assert.Equal((12.5, 1.5, 20.0, "net"),
            (results[0].floorEcpmUsd!.Value, results[0].multiplier!.Value, results[0].estimatedEcpmUsd!.Value, results[0].network));

        // 0.00000004 * 100000 = 0.004, too little for a whole unit, so no floor is sent at all.
        slot.Request(0.00000004, null, 0);
        Assert.Null(network.Loads[2].Floor);
        slot.Dispose();
        // An advert that arrives after the slot was disposed of is destroyed at once, as nobody
        // would own it.
        Assert.True(network.Loads[2].Fill("1").Destroyed);
    });

    /// <summary>
    /// The currency's case doesn't matter and a missing one is taken for dollars. Another currency,
    /// or a value that is unreadable, negative or infinite, makes the advert worth 0, but it can
    /// still be shown.
    /// </summary>
    [Theory]
    [InlineData("0.0042", "usd", 0.0042)]
    [InlineData("0.0042", "", 0.0042)]
    [InlineData("0.0042", "EUR", 0)]
    [InlineData("abc", "USD", 0)]
    [InlineData("-1", "USD", 0)]
    [InlineData("Infinity", "USD", 0)]
    public void AnAdvertIsWorthWhatItsResponseSaysInDollars(string value, string currency, double revenue) =>
        WithSlot(isDefault: false, (network, slot) =>
        {
            slot.Request(0, null, 1);
            network.Loads[0].Fill(value, currency);
            Assert.Equal((true, revenue), (slot.IsReady, slot.Revenue));
        });

    [Fact]
    public void TheBestAdvertIsShownAndTheExpiredAreGone() => WithSlot(isDefault: false, (network, slot) =>
    {
        var ads = new[] { "0.1", "0.3", "0.3", "0.9" }.Select((usd, index) =>
        {
            slot.Request(0, null, 1);
            return network.Loads[^1].Fill(usd, id: $"r{index}");
        }).ToArray();
        // The dearest advert can no longer be shown. Asking for the count is enough to have it
        // destroyed, and 0.3 becomes the best.
        ads[3].CanShow = false;
        Assert.Equal((3, 0.3, true), (slot.StoredAdCount, slot.Revenue, ads[3].Destroyed));

        List<string> lost = [];
        // No advert was loaded before -1, so none may be claimed as lost yet.
        slot.ClaimLostResponseIds(lost, loadedBefore: -1);
        Assert.Empty(lost);
        Show(slot);
        // Two adverts are worth 0.3, and the one loaded first is shown.
        Assert.True(ads[1].Shown && !ads[2].Shown);
        slot.ClaimLostResponseIds(lost, null);
        // A response is handed out once: the second call adds nothing. The shown "r1" and the
        // expired "r3" aren't among the lost.
        slot.ClaimLostResponseIds(lost, null);
        Assert.Equal(["r0", "r2"], lost);
        slot.Dispose();
        Assert.All(ads, ad => Assert.True(ad.Destroyed));
    });

    /// <summary>
    /// A reward may follow the close by a moment and still count, but not after the 1.1 seconds of
    /// "wait". Once the end has been told, later notices change nothing. An open advert may stay
    /// for 90 seconds without being given up.
    /// </summary>
    [Theory]
    [InlineData("open pay reward close", "displayed,impression 0.002 hint,reward,closed True,hidden")]
    [InlineData("open close reward", "displayed,reward,closed True,hidden")]
    [InlineData("open close wait reward close", "displayed,closed False,fail")]
    [InlineData("pay fail close", "impression 0.002 hint,show failed 1,fail")]
    [InlineData("open linger reward close", "displayed,reward,closed True,hidden")]
    public void ARewardedShowHasOneEnd(string notices, string expected) => WithSlot(isDefault: true, (network, slot) =>
    {
        slot.Request(0, null, 0);
        var ad = network.Loads[0].Fill("0.001");
        Show(slot);
        foreach (string notice in notices.Split(' '))
            Tell(ad, notice);
        Rig.Frames();
        Assert.Equal(expected.Split(','), heard);
        Assert.True(ad.Destroyed);
        // It loads the next one by itself.
        Assert.Equal(2, network.Loads.Count);
        // The next load is still running, so there is nothing to show and the caller is told of
        // the failure.
        Show(slot);
        Assert.Equal("fail", heard[^1]);
    });

    [Fact]
    public void ASilentShowFreesTheSlot() => WithSlot(isDefault: true, (network, slot) =>
    {
        Rig.ExpectLog("[KVN][Rewarded]");
        slot.Request(0, null, 0);
        network.Loads[0].Fill();
        Show(slot);
        // Without any notice that the advert has opened, the show is given up within 8.1 seconds
        // and the default slot loads again.
        Rig.Seconds(8.1);
        Assert.Equal("fail", heard[^1]);
        Assert.Equal(2, network.Loads.Count);
    });

    [Fact]
    public void ACascadeGoesFromTheHighestFloorDown() => Rig.Run(() =>
    {
        var (network, pool) = Pool();
        // The order of the list doesn't matter, as the highest multiplier goes first. The variant
        // without a unit is dropped in spite of its 9.
        AdmobFloorVariant[] variants = [new("A", 1.2f), new("B", 1.5f), new("C", 1), new("", 9)];
        pool.RequestFloor(0, 0.01, variants);
        network.Loads[0].Fail();
        network.Loads[1].Fail();
        network.Loads[2].Fail();
        // The pool applies the multiplier: 0.01 * 1.5 * 100000 = 1500 for "B".
        Assert.Equal(["B 1500", "A 1200", "C 1000"], network.Loads.Select(load => $"{load.Unit} {load.Floor}"));
        Assert.Equal(1.2, results[1].multiplier);

        // A newer advert elsewhere: the running load's answer no longer counts.
        pool.RequestFloor(0, 0.01, variants);
        pool.RequestFloor(0, 0.02, variants);
        network.Loads[3].Fail();
        // The old load's failure doesn't lead on to "A"; the cascade starts over at "B" with 0.02
        // * 1.5 * 100000 = 3000.
        Assert.Equal(("B", "3000", 5), (network.Loads[4].Unit, network.Loads[4].Floor, network.Loads.Count));
        network.Loads[4].Fill("0.04");
        // A filled load ends the cascade, so the lower floors aren't asked for.
        Assert.Equal(5, network.Loads.Count);
        Assert.Equal(("B", 0.04), (pool.Best!.AdUnitId, pool.Best.Revenue));

        // With fewer units, the slots beyond them go, and their adverts with them.
        pool.RequestFloor(0, 0.01, [new("A", 1)]);
        Assert.Null(pool.Best);
    });

    [Fact]
    public void OfEqualAdvertsTheFirstSlotsIsTheBest() => Rig.Run(() =>
    {
        var (network, pool) = Pool();
        pool.LoadDefault("D");
        pool.RequestFloor(1, 0.01, [new("A", 1)]);
        Assert.Null(pool.Best);
        // The floor slot is filled first, which shows that at equal worth the slot's place decides
        // and not the time of arrival.
        network.Loads[1].Fill("0.004");
        network.Loads[0].Fill("0.004");
        Assert.Equal("D", pool.Best!.AdUnitId);
        pool.RequestFloor(1, 0.01, [new("A", 1)]);
        network.Loads[2].Fill("0.005");
        Assert.Equal("A", pool.Best.AdUnitId);
        // Another default unit takes the idle slot's place.
        pool.LoadDefault("E");
        Assert.Equal("E", network.Units[^1]);
    });

    void WithSlot(bool isDefault, Action<FakeMobileAds, AdmobBidAd> test) => Rig.Run(() =>
    {
        var network = new FakeMobileAds();
        Listen();
        var settings = new AdmobBidSettings(AdmobAdFormat.Rewarded, new(), (_, _) => { });
        test(network, new AdmobBidRewardedAd(MainGameObj.Instance, "unit", "key", isDefault, settings));
    });

    (FakeMobileAds, AdmobBidPool) Pool()
    {
        Listen();
        var settings = new AdmobBidSettings(AdmobAdFormat.Interstitial, new(), (_, _) => { });
        var runner = MainGameObj.Instance;
        return (new FakeMobileAds(), new((key, unit, isDefault) => new AdmobBidInterstitialAd(runner, unit, key, isDefault, settings)));
    }

    /// <summary>
    /// The hooks are static and are assigned, not added to, so they report to this instance's lists
    /// alone.
    /// </summary>
    void Listen()
    {
        AdmobMediationHooks.onLoadResult = results.Add;
        AdmobMediationHooks.onAdDisplayed = _ => heard.Add("displayed");
        AdmobMediationHooks.onImpression = info => heard.Add($"impression {info.revenue} {info.where}");
        AdmobMediationHooks.onAdShowFailed = info => heard.Add($"show failed {info.errorCode}");
        AdmobMediationHooks.onAdClosed = (_, completed) => heard.Add($"closed {completed}");
    }

    void Show(AdmobBidAd slot) => slot.Show("hint", () => heard.Add("reward"), () => heard.Add("hidden"), () => heard.Add("fail"));

    static void Tell(FakeMobileAds.Advert ad, string notice)
    {
        // "wait" and "linger" tell the advert nothing and just let time pass. Any word without an
        // arm of its own, "fail" among them, makes the show fail.
        Action tell = notice switch
        {
            "open" => ad.Open,
            "pay" => () => ad.Pay(2000),
            "reward" => ad.Reward,
            "close" => ad.Close,
            "wait" => () => Rig.Seconds(1.1),
            "linger" => () => Rig.Seconds(90),
            _ => ad.Fail,
        };
        tell();
    }
}
