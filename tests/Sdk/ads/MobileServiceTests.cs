/*
 * Checks the advert layer when the second network serves its adverts, with FakeMobileAds in the
 * network's place. Run builds the layer from the ids in units, starts the network and hands both
 * to the test. A test then finds a unit's request with Load, plays the network's part on it, lets
 * time pass with Rig.Seconds and compares what the caller heard in ads.Answers. Order matters: a
 * unit must have been requested before Load can find it, and filled before a show can use it.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The second network by itself.</summary>
public class MobileServiceTests
{
    /// <summary>
    /// The ids are plain words, so that a test can ask Load for inter, reward or open.
    /// </summary>
    static readonly object units = new
    {
        useMax = true,
        interstitialIdGAAndroid = "inter",
        rewardedIdGAAndroid = "reward",
        appOpenIdGmaAndroid = "on",
        appOpenIdGAAndroid = "open",
        cooldownTimeGa = 0,
    };

    /// <summary>
    /// In the second row the reward comes after the close, so the answer has to wait for it. In the
    /// third none comes, and the answer must still be there within the 1.5 seconds.
    /// </summary>
    [Theory]
    [InlineData(true, true, "rewarded")]
    [InlineData(true, false, "rewarded")]
    [InlineData(false, true, "not rewarded")]
    public void ARewardComesOnlyWhenItWasEarned(bool earned, bool toldBeforeTheClose, string answer) => Run((ads, network) =>
    {
        var advert = Load(network, "reward").Fill();
        ads.Rewarded();
        advert.Open();
        if (earned && toldBeforeTheClose)
            advert.Reward();
        advert.Pay(2000);
        advert.Close();
        if (earned && !toldBeforeTheClose)
            advert.Reward();
        Rig.Seconds(1.5);
        Assert.Equal([answer], ads.Answers);
        Assert.True(advert.Destroyed);
        // The first request and its replacement.
        Assert.Equal(2, network.Loads.Count(load => load.Unit == "reward"));
        // 2000 millionths are 0.002; the long tail comes from holding that number as a float and
        // printing it as a double.
        Assert.Contains("ad_impression 0.0020000000949949026", Layer.Diary);
    });

    /// <summary>
    /// Silence before the opening is given up within 9 seconds, an advert that opened and stays
    /// within 61. Both are closed late all the same, which must not add a second answer.
    /// </summary>
    [Theory]
    [InlineData("closes", "closed")]
    [InlineData("fails", "failed")]
    [InlineData("says nothing", "failed")]
    [InlineData("opens and stays", "failed")]
    public void AnInterstitialIsAnsweredOnce(string end, string answer) => Run((ads, network) =>
    {
        var advert = Load(network, "inter").Fill();
        ads.Interstitial();
        ads.Rewarded();
        Assert.Equal(["not rewarded"], ads.Answers);
        if (end == "says nothing")
        {
            Rig.ExpectLog("Ad toàn màn không trả callback nào");
            Rig.Seconds(9);
        }
        else if (end == "opens and stays")
        {
            Rig.ExpectLog("Ad toàn màn không trả callback nào");
            advert.Open();
            Rig.Seconds(61);
        }
        else if (end == "fails")
        {
            advert.Fail();
        }
        if (end != "fails")
            advert.Close();
        Rig.Seconds(1);
        Assert.Equal(["not rewarded", answer], ads.Answers);
    });

    /// <summary>
    /// Without the flag a filled interstitial is left alone. With it, the close counts as the
    /// reward, for the interstitial itself reports none.
    /// </summary>
    [Fact]
    public void AnInterstitialMayTakeAMissingRewardedAdvertsPlace() => Run((ads, network) =>
    {
        var advert = Load(network, "inter").Fill();
        ads.Rewarded();
        ads.Rewarded(interstitialInstead: true);
        Assert.True(advert.Shown);
        advert.Close();
        Assert.Equal(["not rewarded", "rewarded"], ads.Answers);
    });

    [Fact]
    public void AFailedStartAndFailedLoadsAreTriedAgain() => Run((ads, network) =>
    {
        foreach (int wait in (int[])[2, 4, 8])
        {
            int before = network.Loads.Count;
            Load(network, "inter").Fail();
            // For a wait of 4 the requests are counted after 3.9 and 4.1 seconds, so the retry has
            // to fall in between. Each failure doubles the wait.
            Rig.Seconds(wait - 0.1);
            Assert.Equal(before, network.Loads.Count);
            Rig.Seconds(0.2);
            Assert.Equal(before + 1, network.Loads.Count);
        }
    }, startFails: true);

    /// <summary>
    /// The network sends no callback here; CanShow merely turns false, and the layer must notice
    /// within 70 seconds. The count covers all units, so the other ones must not be requested again
    /// meanwhile.
    /// </summary>
    [Fact]
    public void AnAdvertThatExpiresIsReplaced() => Run((_, network) =>
    {
        Load(network, "reward").Fill().CanShow = false;
        int before = network.Loads.Count;
        Rig.Seconds(70);
        Assert.Equal(before + 1, network.Loads.Count);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLimitsCountAShowBeforeTheCallerGoesOn(bool limitsFail) => Run((ads, network) =>
    {
        var advert = Load(network, "inter").Fill();
        // Copied inside the callback, so it shows what had been counted by then. A callback that
        // never ran would leave null, which differs from the empty list expected when the rules
        // fail.
        string[]? counted = null;
        Adverts.Hub.ShowInterstitial("win", () => counted = [.. ads.Rules.Closed]);
        if (limitsFail)
            Rig.ExpectLog("a show failed");
        ads.Rules.Fails = limitsFail;
        advert.Close();
        Assert.Equal(limitsFail ? [] : ["Interstitial win"], counted);
    });

    /// <summary>
    /// An advert excuses one return to the game: the first is passed over and the second greeted.
    /// </summary>
    [Fact]
    public void AReturnIsGreetedUnlessItIsFromAnAdvert() => Run((ads, network) =>
    {
        var greeting = Load(network, "open").Fill();
        var advert = Load(network, "inter").Fill();
        ads.Interstitial();
        advert.Close();
        // The next job is built.
        Clock.Skip(2);
        Return();
        Assert.False(greeting.Shown);
        Return();
        Assert.True(greeting.Shown);
        greeting.Close();
        greeting = Load(network, "open").Fill();
        Return();
        // The greeting is an advert as well, so the return that follows its close isn't greeted
        // either.
        Assert.False(greeting.Shown);

        // An advert within the game sends nobody back, and must not be taken for the reason of a later return.
        ads.Interstitial();
        advert.Close();
        Rig.Seconds(60);
        Return();
        Assert.True(greeting.Shown);

        // Nor must one that never came.
        greeting.Fail();
        greeting = Load(network, "open").Fill();
        Rig.Seconds(60);
        Return();
        Assert.True(greeting.Shown);

        void Return()
        {
            network.Return();
            Rig.Seconds(0.3);
        }
    });

    /// <summary>
    /// Takes the latest request, since a unit is requested again after a failure or a show. Throws
    /// if there was none.
    /// </summary>
    static FakeMobileAds.Load Load(FakeMobileAds network, string unit) => network.Loads.Last(load => load.Unit == unit);

    /// <summary>
    /// The callback is set before the start, so that its call can't be missed. With startFails the
    /// first start is answered with null, and 0.6 seconds are left for another try; onInitialized
    /// must have come once by the end, for the start that worked.
    /// </summary>
    static void Run(Action<Adverts, FakeMobileAds> test, bool startFails = false) => Adverts.Prepare(units, ads =>
    {
        var network = new FakeMobileAds();
        int started = 0;
        Adverts.Hub.onInitialized = () => started++;
        ads.StartNetwork();
        if (startFails)
        {
            network.Start(null);
            Rig.Seconds(0.6);
        }
        network.Start();
        Assert.Equal(1, started);
        test(ads, network);
    }, new { mediationDefault = 2 });
}
