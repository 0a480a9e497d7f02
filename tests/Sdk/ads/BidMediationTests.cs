/*
 * Plays the second ad network against the primary mediation, from the rows that name its units to
 * the reports of lost and paid bids, with fakes for both networks and a test server for the
 * reports. Rows hands units to MultiCall, Begin installs the bridge and announces the primary
 * mediation, and network.Start then lets the loads begin. Run sets up the fakes and points the
 * settings at the server, and Pings reads back what arrived there. Tests may swap Rows and Begin,
 * since the network waits for both.
 */
using Server;
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The second network beside the primary mediation, from its ad units to its reports.</summary>
public sealed class BidMediationTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test case, so the server is started before
    /// each one and disposed of after it.
    /// </summary>
    readonly TestServer server = TestServer.StartAfresh();

    public void Dispose() => server.Dispose();

    [Fact]
    public void TheRowsOfTheLadderNameItsUnits() => Run((network, _) =>
    {
        // " P/1 " is trimmed and, having no multiplier, becomes the default. The second "P/2" is
        // dropped and "m1" belongs to the other network. At equal multipliers the number in the
        // type decides, read as a number and regardless of case: floor1 comes before floor10, and
        // Default2 before default10.
        Rows(
        [
            new() { adUnitId = " P/1 " },
            new() { adUnitId = "P/2", multiplier = 1.5f, adUnitIdType = "floor2" },
            new() { adUnitId = "P/3", multiplier = 1.2f, adUnitIdType = "floor1" },
            new() { adUnitId = "P/2", multiplier = 9 },
            new() { adUnitId = "P/5", multiplier = 1.2f, adUnitIdType = "floor10" },
            new() { adUnitId = "m1", mediation = "max", multiplier = 2 },
            new() { adUnitId = "R/9", rewarded = true, multiplier = 3, adUnitIdType = "default10" },
            new() { adUnitId = "R/8", rewarded = true, multiplier = 3, adUnitIdType = "Default2" },
        ]);
        Begin();
        var (inter, rewarded) = (Units(AdmobAdFormat.Interstitial), Units(AdmobAdFormat.Rewarded));
        // These units come from rows and not from levels, so even tier 7 gets the whole list.
        Assert.Equal(("P/1", "P/3 1.2,P/5 1.2,P/2 1.5"),
            (inter.defaultAdId, string.Join(',', inter.BuildFloorVariants(7).Select(unit => $"{unit.adUnitId} {unit.multiplier}"))));
        Assert.Equal(("R/8", "P", 0), (rewarded.defaultAdId, AdmobRemoteConfigStore.PublisherId, rewarded.adIds.Count));

        // Another module takes the rewarded format over.
        AdmobTakeover.Resolve(interstitial: false, rewarded: true);
        Rig.Frames();
        // The takeover empties the units of the rewarded format alone; the interstitial keeps its
        // own.
        Assert.Equal(("P/1", ""), (Units(AdmobAdFormat.Interstitial).defaultAdId, Units(AdmobAdFormat.Rewarded).defaultAdId));
    });

    [Fact]
    public void ATierHasUnitsOfItsOwnWhereTheSettingsSaySo()
    {
        var config = AdmobRemoteConfigStore.Parse(
            """{"rewarded":{"adIds":["S"],"levels":[{"adIds":["A",""],"multiplier":0},{"adIds":["B"],"multiplier":2}]}}""");
        // A multiplier of 0 is read as 1, and the empty unit is left out.
        Assert.Equal([new("A", 1)], config.rewarded.BuildFloorVariants(0));
        Assert.Equal([new("B", 2)], config.rewarded.BuildFloorVariants(1));
        // A tier beyond the last level gets no units; it doesn't borrow those of another.
        Assert.Empty(config.rewarded.BuildFloorVariants(5));
        Assert.False(config.interstitial.HasFloorAdUnits);
        // The publisher is the text before the slash, so neither a unit that begins with one nor a
        // unit without any has a publisher.
        Assert.Equal("", AdmobRemoteConfigStore.PublisherOf("/7") + AdmobRemoteConfigStore.PublisherOf("7"));
    }

    [Fact]
    public void ItStartsWhenThereAreUnitsAndBidsAboveWhatTheOtherHas() => Run((network, mediation) =>
    {
        Begin();
        // The primary mediation is ready, but as long as no row has named a unit the network isn't
        // even asked to start.
        Assert.False(network.Asked || AdmobRemoteConfigStore.HasConfig);
        Rows([new() { adUnitId = "P/1" }, new() { adUnitId = "P/2", multiplier = 1.5f }]);
        Rig.Frames();
        Assert.True(network.Asked);
        // Before it is ready, the better of two adverts counts.
        mediation.Fill(AdType.Interstitial, "m2", 0.01);
        mediation.Fill(AdType.Interstitial, "m1", 0.002);
        // A claimed unit belongs to another module, so its 5 must not raise the floor.
        ExternalMaxAdUnits.Claim("foreign");
        mediation.Fill(AdType.Interstitial, "foreign", 5);
        network.Start();
        // The default unit loads without a floor. The other asks for the best advert's 0.01 times
        // its multiplier 1.5, written in cents per thousand views: 0.015 * 1000 * 100 = 1500.
        Assert.Equal(["P/1 ", "P/2 1500"], network.Loads.Select(load => $"{load.Unit} {load.Floor}"));

        var source = SecondaryAdSource.Current!;
        // Until a load is filled the source isn't ready, and its revenue is -1.
        Assert.Equal((false, -1), (source.IsReady(AdType.Interstitial), source.BestRevenue(AdType.Interstitial)));
        network.Loads[0].Fill("0.001", id: "a b");
        network.Loads[1].Fill("0.016", id: "c");
        Assert.Equal((0.016, "P/2", "net"),
            (source.BestRevenue(AdType.Interstitial), source.BestAdUnitId(AdType.Interstitial), source.BestNetwork(AdType.Interstitial)));

        // The other mediation's advert was shown: both bids have lost, and are told so once.
        mediation.Precision = "exact";
        // The bid of 0.016 is above the 0.01 that was shown and has lost all the same, as what was
        // played decides. The second play finds no bid left to report.
        mediation.Play(AdType.Interstitial, "m2");
        mediation.Play(AdType.Interstitial, "m1");
        Assert.Equal(
        [
            "auction&response_id=a%20b&wp=P&hob=0", "auction&response_id=c&wp=P&hob=0",
            "impression&response_id=a%20b,c&wp=P&piv=0.01&pip=3",
        ], Pings(3));
    });

    [Fact]
    public void AFaultOfOneListenerIsItsOwn() => Run((network, mediation) =>
    {
        Rig.ExpectLog("whoever waited for an advert failed");
        Rows([new() { adUnitId = "P/1" }, new() { adUnitId = "P/2", multiplier = 2 }]);
        Begin();
        // There are two faults: a listener that throws ahead of a good one, and a network that is
        // broken when the next advert is filled. The listeners noted here must be reached in spite
        // of them.
        bool heard = false, started = false;
        AdmobMediation.AddOnSdkInitialized(() => throw new InvalidOperationException());
        AdmobMediation.AddOnSdkInitialized(() => started = true);
        network.Start();
        mediation.Loaded += (_, _, _) => heard = true;
        network.Broken = true;
        mediation.Fill(AdType.Interstitial, "m1", 0.01);
        Assert.True(heard && started);
    });

    [Fact]
    public void AShowIsReportedAndPaid() => Run((network, _) =>
    {
        Rows([new() { adUnitId = "P/1", rewarded = true }]);
        Begin();
        network.Start();
        var ad = network.Loads[0].Fill("0.004", id: "r");
        List<string> heard = [];
        // Rewarded is the one format with a unit, so an interstitial can't be shown, and the
        // refused show must not leave the guard set.
        Assert.False(Show(AdType.Interstitial));
        Assert.False(AdFlowGuard.ShouldSuppressAppOpen(0));
        Assert.True(Show(AdType.Reward));
        // The guard holds from the show itself, before the advert has opened, until it is closed.
        Assert.True(AdFlowGuard.ShouldSuppressAppOpen(0));
        ad.Open();
        // Payments come in millionths of a dollar: 4000 is 0.004. The caller hears of the first
        // one, whereas the ledger below adds up both, to 0.008 and a count of 2.
        ad.Pay(4000);
        ad.Pay(4000);
        ad.Reward();
        ad.Close();
        Assert.Equal(["paid Admob net 0.004", "reward", "hidden"], heard);
        Assert.False(AdFlowGuard.ShouldSuppressAppOpen(0));
        var earned = GameData4AdInfo.Instance.adTypeToInfo![AdType.Reward];
        Assert.Equal((0.008, 2), (earned.ltv, earned.count));
        // Pings sorts its lines, so the auction stands at 0 and the impression at 1.
        Assert.Equal("impression&response_id=r&wp=P&piv=0.004&pip=3", Pings(2)[1]);

        bool Show(AdType type) => SecondaryAdSource.Show(type, "hint", () => heard.Add("reward"), () => heard.Add("hidden"),
            () => heard.Add("failed"), (mediation, source, revenue) => heard.Add($"paid {mediation} {source} {revenue}"));
    });

    [Fact]
    public void TheBetterBidIsShownAndANativeAdvertFollows() => Adverts.Prepare(Adverts.Units, ads =>
    {
        var (network, native) = (new FakeMobileAds(), new FakeNativeAds());
        Rows([new() { adUnitId = "P/1" }]);
        ads.StartNetwork();
        // Both sides must have got going before either can be filled, hence the wait for the two
        // together.
        Rig.Until(() => network.Asked && native.Made.Count > 0, 70);
        network.Start();
        native.Made[0].Fill(0.001);
        // The primary mediation has 0.01 against a bid of 0.02, so the bid is the one to be shown.
        ads.Fill(AdType.Interstitial, 0.01);
        var bid = network.Loads[0].Fill("0.02");

        ads.Interstitial();
        Assert.True(bid.Shown);
        Assert.Empty(ads.Mediation.Shown);
        bid.Open();
        bid.Close();
        Assert.True(native.Made[0].Shown);
        // The native advert belongs to the same show: the caller gets its answer when that one
        // closes, not when the bid does.
        Assert.Empty(ads.Answers);
        native.Made[0].Close();
        Assert.Equal(["closed"], ads.Answers);

        // Nobody bids any more.
        ads.Interstitial();
        Assert.Equal(["inter win"], ads.Mediation.Shown);
    }, new { moMulKvnAdsConfigsVer2 = NativeAdTests.Units, moMulEnableCampaignFilter = false });

    [Fact]
    public void ATakeoverIsAwaitedForAMinute() => Run((network, _) =>
    {
        Rows([new() { adUnitId = "P/1" }]);
        AdmobTakeover.Expect();
        Begin();
        // The takeover is expected but never resolved. The wait runs out between 64.5 and 65.5
        // seconds after Begin, and the network then starts without an answer.
        Rig.Seconds(64.5);
        Assert.False(network.Asked);
        Rig.Seconds(1);
        Assert.True(network.Asked);
    });

    /// <summary>
    /// Known sources are translated, an unknown one is passed on unchanged, and an empty one counts
    /// as organic.
    /// </summary>
    [Theory]
    [InlineData("googleadwords_int", "google_ads")]
    [InlineData("Facebook Ads", "meta")]
    [InlineData("Apple Search Ads", "apple_search_ads")]
    [InlineData("TikTok_int", "TikTok_int")]
    [InlineData("", "organic")]
    public void TheNetworkKnowsAPlayersOriginByItsOwnWord(string source, string channel) =>
        Assert.Equal(channel, AdmobMultiPlatformUtils.UserAcquisitionChannel.FromNetwork(source));

    /// <summary>
    /// The whole days that have passed are counted from one: 0.1 gives 0 + 1, and 3.5 gives 3 + 1.
    /// </summary>
    [Theory]
    [InlineData(0.1, 1)]
    [InlineData(3.5, 4)]
    public void TheDayOfTheInstallationIsTheFirst(double ago, int day) => Run((network, _) =>
    {
        GameData4Appsflyer.Instance.installTime = MyTime.UtcNow.AddDays(-ago).ToString("yyyy-MM-dd HH:mm:ss.fff");
        Rows([new() { adUnitId = "P/1" }]);
        Begin();
        network.Start();
        Assert.Equal($"{day}", network.Loads[0].Extras["days_since_install"]);
    });

    [Fact]
    public void AnAdvertThatIsGoneBeforeItsShowHasFailed() => Run((network, _) =>
    {
        Rows([new() { adUnitId = "P/1" }]);
        Begin();
        network.Start();
        network.Loads[0].Fill("0.004", id: "r");
        // The hook disposes of the interstitial after the show has been accepted but before the
        // advert appears, which is the gap this test is about.
        AdmobMediationHooks.onAdFlowBegin += () => AdmobMediation.Interstitial!.Dispose();
        List<string> heard = [];
        AdmobMediation.Interstitial!.Show("win", () => heard.Add("completed"), () => heard.Add("failed"));
        Assert.Equal(["failed"], heard);
        // The flow that had begun must be ended on the failing path too, or the guard would go on
        // holding app open adverts back.
        Assert.False(AdFlowGuard.ShouldSuppressAppOpen(0));
    });

    [Fact]
    public void AFlowThatIsNeverEndedBlocksNothingForEver() => Rig.Run(() =>
    {
        AdFlowGuard.BeginAdFlow();
        AdFlowGuard.BeginAdFlow();
        AdFlowGuard.EndAdFlow();
        // Two flows began and one has ended, so one is still open. It is given up between 599 and
        // 601 seconds.
        Clock.Skip(599);
        Assert.True(AdFlowGuard.ShouldSuppressAppOpen(30));
        Clock.Skip(2);
        Assert.False(AdFlowGuard.ShouldSuppressAppOpen(30));
        // The end that comes late after all still starts the 30 seconds in which app open adverts
        // are held back.
        AdFlowGuard.EndAdFlow();
        Assert.True(AdFlowGuard.ShouldSuppressAppOpen(30));
    });

    [Fact]
    public void ThePoolsAdvertsWinAndLoseToo() => Run((_, mediation) =>
    {
        var pool = new FakePool();
        Ladders.Push(0, new
        {
            moMulDfPoolConfig = """
                { "customNetworkName": "NET", "interstitial": { "maxSlotIds": ["s1"], "targets": [
                    { "adUnitId": "pub/a" }, { "adUnitId": "pub/b" }, { "adUnitId": "pub/c" }, { "adUnitId": "none" }] } }
                """,
        });
        DFPoolMediation.Bootstrap();
        MaxPreInitAdUnits.Lock();
        MaxPreInitAdUnits.MarkAfterInitDone();
        Rig.Seconds(61);
        mediation.Fill(AdType.Interstitial, "own", 0.001);
        // "pub/c" is filled only after the show has begun, so its response "rc" is missing from
        // the first report and appears in the second.
        pool.Fill("pub/a", 0.003, "ra");
        pool.Fill("pub/b", 0.002, "rb");
        pool.Fill("none", 0.001, "rn");
        // The slot has to be claimed from the pool before the mediation's fill of "s1".
        pool.States["s1"] = PoolSlotState.Claimed;
        mediation.Fill(AdType.Interstitial, "s1", 0.003);
        Rig.Seconds(1);

        // What was there when the show began has lost to it; what came later loses to the mediation's next impression. Each does so once.
        Assert.True(SecondaryAdSource.Show(AdType.Interstitial, "win", null, null, null, null));
        Rig.Seconds(1);
        pool.Fill("pub/c", 0.001, "rc");
        pool.Pay("s1", 1500);
        mediation.Play(AdType.Interstitial, "s1");
        mediation.Precision = "publisher_defined";
        // The second round plays the same unit again and must add no ping, as "rc" has been
        // reported by then.
        for (int i = 0; i < 2; i++)
        {
            mediation.Fill(AdType.Interstitial, "own", 1e-6);
            mediation.Play(AdType.Interstitial, "own");
        }
        Assert.Equal(
            [
                "auction&response_id=ra&wp=pub&hob=0", "auction&response_id=rb&wp=pub&hob=0", "auction&response_id=rc&wp=pub&hob=0",
                "impression&response_id=ra,rb,rn&wp=pub&piv=0.0015&pip=3", "impression&response_id=rc&wp=pub&piv=0.000001&pip=2",
            ],
            Pings(5));
    });

    static AdmobMetaAdsUnitConfig Units(AdmobAdFormat format) => AdmobRemoteConfigStore.GetConfig(format);

    static void Rows(List<AdBidFloor> rows)
    {
        // Rows that name no network are made admob's, so a test spells out just the exceptions.
        // They go straight to MultiCall, without a server message.
        rows.ForEach(row => row.mediation ??= "admob");
        MultiCall.Instance.OnBidFloors(rows);
    }

    /// <summary>The primary mediation has started, with ladders.</summary>
    static void Begin()
    {
        // The bridge has to be there before it is told that the primary mediation is ready. Two
        // frames then pass before a test looks at the outcome.
        AdmobMediationTarvikBridge.InstallAndInitialize(new(), null);
        LuaAdMonetize.LockMode();
        AdmobMediationTarvikBridge.NotifyMaxInitialized();
        Rig.Frames(2);
    }

    void Run(Action<FakeMobileAds, FakeMediation> test) => Rig.Run(() =>
    {
        // The primary fake exists before the layer starts; the second network's is made only
        // afterwards.
        var mediation = new FakeMediation();
        Layer.Start();
        test(new FakeMobileAds(), mediation);
    }, "-settings", server.SettingsFile);

    /// <summary>What the network has heard of its bids. They may arrive in any order.</summary>
    string[] Pings(int count)
    {
        const string Path = "GET /pagead/gen_204/?id=ampm&type=";
        // It waits for at least this many but returns everything received by then, so a surplus
        // ping that has arrived spoils the comparison too.
        Rig.UntilWorkersDo(() => server.Received.Of(Path).Length >= count);
        var told = server.Received.All.Select(arrival => arrival.What).Where(what => what.StartsWith(Path));
        return [.. told.Select(what => what[Path.Length..]).Order()];
    }
}
