/*
 * Covers the static registries and gates that settle which ad units exist, who owns them and when
 * adverts may start: units collected ahead of initialisation, claims, a takeover, the
 * configuration gate, the extra sources and the ladder's rows. Tests that touch this shared state
 * do so inside Rig.Run, and those that need the running layer call Layer.Start before anything
 * else. Receive delivers rows as a server message by way of OnData, and Row builds one of them.
 */
using Tarvik.Ads;
using Tarvik.Analytics;
using Tarvik.Services.RemoteConfigCms;

namespace SdkTests;

public class AdRegistryTests
{
    [Fact]
    public void UnitsAreCollectedOnceAndAFaultyModuleHoldsNobodyUp() => Rig.Run(() =>
    {
        // The module "bad" throws from both of its callbacks, and its log line is announced before
        // either of them runs.
        Rig.ExpectLog("bad couldn't tell");
        Assert.True(MaxPreInitAdUnits.IsReady);
        bool known = false;
        MaxPreInitAdUnits.Register("bad", () => throw new InvalidOperationException(), (_, _) => throw new InvalidOperationException());
        // This module holds readiness back until known turns true. Its " a " and "a" are trimmed
        // to one unit and the empty one is dropped.
        MaxPreInitAdUnits.Register("pool", () => known, (inter, rewarded) =>
        {
            inter.Add(" a ");
            inter.Add("a");
            inter.Add("");
            rewarded.Add("b");
            // Registering from within a collecting callback must not upset the collection under
            // way. The unit "c" stays out of All, even after the second Lock.
            MaxPreInitAdUnits.Register("late", null, (late, _) => late.Add("c"));
        });
        MaxPreInitAdUnits.Register("none", null, null);
        Assert.False(MaxPreInitAdUnits.IsReady);
        known = true;
        // A check that throws and a check that is null both count as ready, so "pool" alone
        // decided the answer.
        Assert.True(MaxPreInitAdUnits.IsReady);
        MaxPreInitAdUnits.Lock();
        MaxPreInitAdUnits.Lock();
        Assert.Equal(["a", "b"], MaxPreInitAdUnits.All);
        // The lookup trims as the collection does, keeps the two formats apart and finds nothing
        // for a blank unit.
        Assert.True(MaxPreInitAdUnits.IsRegistered(" a", rewarded: false));
        Assert.False(MaxPreInitAdUnits.IsRegistered("a", rewarded: true) || MaxPreInitAdUnits.IsRegistered(" ", rewarded: false));
    });

    [Fact]
    public void AClaimedUnitIsExternalUntilItIsReleased() => Rig.Run(() =>
    {
        ExternalMaxAdUnits.Claim("a");
        ExternalMaxAdUnits.Claim("");
        Assert.True(ExternalMaxAdUnits.IsExternal("a"));
        // Unlike the registry above, claims are compared as they stand: " a" isn't "a", and
        // claiming an empty unit has no effect.
        Assert.False(ExternalMaxAdUnits.IsExternal(" a") || ExternalMaxAdUnits.IsExternal(""));
        ExternalMaxAdUnits.Release("a");
        Assert.False(ExternalMaxAdUnits.IsExternal("a"));
    });

    [Fact]
    public void ATakeoverIsToldWhenItChanges() => Rig.Run(() =>
    {
        int told = 0;
        AdmobTakeover.OnChanged += () => told++;
        // As long as nobody has announced a takeover, the matter counts as decided.
        Assert.True(AdmobTakeover.IsDecided);
        AdmobTakeover.Expect();
        Assert.False(AdmobTakeover.IsDecided);
        AdmobTakeover.Resolve(true, false);
        AdmobTakeover.Resolve(true, false);
        // Expect and the two equal calls of Resolve raise one event in all; only a different
        // outcome, as below, raises the second.
        Assert.Equal((1, true), (told, AdmobTakeover.IsDecided));
        Assert.True(AdmobTakeover.IsClaimed(rewarded: false) && !AdmobTakeover.IsClaimed(rewarded: true));
        AdmobTakeover.Resolve(true, true);
        Assert.Equal(2, told);
    });

    [Fact]
    public void TheGateWaitsForTheServersValuesOrItsTime() => Rig.Run(() =>
    {
        Layer.Start();
        Assert.Equal((false, false), (AdsConfigGate.IsReady, AdsConfigGate.IsCmsFirstReady(cmsHasAllKeys: true)));
        double start = Clock.Real;
        var waiting = Routines.Start(AdsConfigGate.WaitUntilReady(15));
        Rig.Until(() => waiting.Done);
        // Without any values from the server the wait runs its full 15 seconds before it gives up.
        Assert.Equal(15, Clock.Real - start, 0.05);

        waiting = Routines.Start(AdsConfigGate.WaitUntilReady(15));
        // An empty object under the key is enough to end the second wait within two frames, long
        // before its 15 seconds.
        new SCRemoteConfigs { configs = new() { [AdsConfigGate.ADMOB_META_CONFIG_KEY] = "{}" } }.OnData();
        Rig.Frames(2);
        Assert.True(waiting.Done && AdsConfigGate.IsReady && AdsConfigGate.IsAdmobConfigReady);
        // The gateway hasn't settled, and would be needed.
        Assert.Equal(AdsConfigGate.IsGameConfigSettled, AdsConfigGate.IsCmsFirstReady(cmsHasAllKeys: false));
    });

    [Fact]
    public void TheExtraSourcesAreTriedFromTheBestDown() => Rig.Run(() =>
    {
        Rig.ExpectLog("FakeSource failed");
        // The worths are chosen so that the highest, 1, belongs to the source that throws, while
        // -1 stands for having no advert.
        FakeSource first = Source(0.003), second = Source(0.004), broken = Source(1), empty = Source(-1);
        Assert.False(SecondaryAdSource.HasSource || SecondaryAdSource.IsReady(AdType.Reward) || Show());
        Assert.Equal(-1, SecondaryAdSource.BestRevenue(AdType.Reward));
        broken.Throws = true;
        SecondaryAdSource.Current = first;
        foreach (var source in new[] { broken, empty, second, second, first })
            SecondaryAdSource.Register(source);
        // The current source leads although it is registered last, and the repeated ones are
        // listed once, in the order of their first registration.
        Assert.Equal([first, broken, empty, second], SecondaryAdSource.All());
        Assert.Equal(0.004, SecondaryAdSource.BestRevenue(AdType.Reward));
        second.Refuses = true;
        Assert.True(Show());
        // The source worth 0.004 is asked first and refuses, which still counts as an attempt, so
        // the one worth 0.003 shows its advert. The faulty and the empty source aren't asked at
        // all.
        Assert.Equal((1, 1, 0, 0), (second.Shown.Count, first.Shown.Count, broken.Shown.Count, empty.Shown.Count));
        // Both are now worth 0.003, and the tie goes to the source that stands earlier in the
        // list.
        second.Worth[AdType.Reward] = 0.003;
        Assert.Same(first, SecondaryAdSource.Best(AdType.Reward));

        static FakeSource Source(double worth) => new() { Worth = { [AdType.Reward] = worth } };
        static bool Show() => SecondaryAdSource.Show(AdType.Reward, "x", null, null, null, null);
    });

    [Fact]
    public void RowsAreKeptForTheLadderThatUsesThem() => Rig.Run(() =>
    {
        Layer.Start();
        // This row comes before there is a mediation. It doesn't set the flag, and "x" turns up in
        // none of the lists below.
        Receive(Row("x", 0));
        Assert.False(MultiCall.Instance.getListAdBidFloorFromServer);
        _ = new FakeMediation();
        // Rows are sorted by multiplier: a 0, c 1.5, b 2, a 9. The null row, the one without a
        // unit and the "ca-app-pub" one are left out, while the repeated "a" stays. "b" names
        // ladder 1 and appears for 1 and 3, but not for 0 or 4.
        Receive(Row("b", 2, [1]), Row("a", 0, [5]), Row("c", 1.5f), Row("ca-app-pub-1/2", 1), Row(null, 1), null, Row("a", 9));
        Assert.Equal("a c a", Units(0));
        Assert.Equal("a c b a", Units(1));
        Assert.Equal("a c b a", Units(3));
        Assert.Equal("a c a", Units(4));

        // Without new rows, those of before hold, over a restart too.
        Receive();
        Assert.True(MultiCall.Instance.getListAdBidFloorFromServer);
        Rig.Restart();
        Layer.Start();
        Assert.Equal("a c a", Units(0));
        // The rows survive the restart but the flag doesn't: it tells whether this run has heard
        // from the server.
        Assert.False(MultiCall.Instance.getListAdBidFloorFromServer);
        MultiCall.Instance.ProcessAdUnitId();
        // The rungs are keyed by unit, so the second "a" adds none and the indexes run 0, 1.
        Assert.Equal([("a", 0), ("c", 1)], MultiCall.Instance.dictionaryInterstitial.Values.Select(rung => (rung.adUnitId, rung.index)));
        // Row writes "5,x, 10": the part that is no number is skipped and the space is ignored.
        Assert.Equal([5, 10], MultiCall.Instance.dictionaryInterstitial["c"].listTimeRetry);

        static string Units(int ladder)
        {
            Ladders.Push(ladder);
            return string.Join(' ', MultiCall.Instance.ListAdBidFloors.Select(row => row.adUnitId));
        }
    });

    /// <summary>
    /// A known name wins over the unit, whatever its case and outer spaces. Without one, a unit
    /// that begins with "ca-app-pub" means admob, and everything else falls back to max.
    /// </summary>
    [Theory]
    [InlineData(" MAX ", "ca-app-pub-1", "max")]
    [InlineData("admob", "x", "admob")]
    [InlineData(null, " ca-app-pub-1", "admob")]
    [InlineData("other", null, "max")]
    public void ARowsNetworkIsNamedOrToldByItsUnit(string? mediation, string? unit, string kind) =>
        Assert.Equal(kind, AdBidFloor.ResolveMediation(mediation, unit));

    [Fact]
    public void TheMediationStartsWithAllUnits() => Rig.Run(() =>
    {
        Layer.Start();
        var mediation = new FakeMediation();
        Receive(Row("a", 0), Row("b", 1), new() { adUnitId = "b", rewarded = true }, new() { adUnitId = "c", rewarded = true });
        var ladders = MultiCall.Instance;
        ladders.SetIdBanner("d");
        ladders.SetIdInterstitialRewarded();
        ladders.AddExtraRewardedIds([" ", "e"]);
        // "b" serves both formats but is named once, the blank extra unit is dropped, and the
        // banner comes last.
        Assert.Equal(["a", "b", "c", "e", "d"], ladders.GetInitParams());
        ladders.CallBeforeInit();
        ladders.CallAfterInit();
        // The joined list leaves out the banner "d". Five extras fit that list plus one retry
        // switch for each of its four units.
        Assert.Equal(("a,b,c,e", "true", 5),
            (mediation.Extras["disable_b2b_ad_unit_ids"], mediation.Extras["e disable_auto_retries"], mediation.Extras.Count));
    });

    [Fact]
    public void TheDeviceMustBeUpToALadder() => Rig.Run(() =>
    {
        Layer.Start();
        var network = new Ladders.Network();
        DeviceSignals.Source = network;
        Assert.False(MultiCall.Instance.IsUseMobileData || MultiCall.Instance.IsLowEndDevice);
        Ladders.Push(0, new { blockMulticallFromMobileData = true, minRamMultiCall = 1_000_000 });
        // Known since the first question.
        Assert.False(MultiCall.Instance.IsUseMobileData || MultiCall.Instance.IsLowEndDevice);
        // Just the reachability changes here, so the answer about mobile data follows the network
        // instead of being kept.
        network.Reachability = NetworkReachability.Carrier;
        Assert.True(MultiCall.Instance.IsUseMobileData);
    });

    /// <summary>
    /// Called without arguments it sends an empty list, which must leave the rows already held in
    /// place.
    /// </summary>
    static void Receive(params AdBidFloor?[] rows) => new SCAdBidFloor { adBidFloors = [.. rows] }.OnData();

    static AdBidFloor Row(string? unit, float multiplier, List<int>? ladders = null) =>
        new() { adUnitId = unit, multiplier = multiplier, algorithmIds = ladders, timeConfig = "5,x, 10" };
}
