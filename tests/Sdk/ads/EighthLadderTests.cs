/*
 * Runs the eighth ladder against a fake mediation and checks how its server settings steer it:
 * delays between units without a floor, rests after failures, the number of cached adverts and the
 * network check. Tuned wraps a settings text and starts the ladder with it; the tests then answer
 * loads with Fill and Refuse and compare what LoadsIn hears next, written "unit@seconds$floor".
 * The last two tests skip the loads and look at the parsed settings themselves.
 */
using Tarvik.Ads;
using Tarvik.Analytics;
using static SdkTests.Ladders;

namespace SdkTests;

public class EighthLadderTests
{
    /// <summary>
    /// The position is the unit's number, so r0 has no floor and r3 asks for twice the base value.
    /// </summary>
    static readonly float[] Rewarded = [0, 1.2f, 1.5f, 2, 3];

    [Fact]
    public void UnitsWithoutAFloorComeOneAfterAnotherOrAsTheServerSays() => Rig.Run(() =>
    {
        // All three units are without a floor. The null entry must be skipped, r1 takes its own
        // two seconds from the list, and r2, which isn't listed, comes at ten.
        var ladders = Tuned("""{"defaultLoadDelayByAdUnit":[null,{"adUnitId":"r1","delaySeconds":2}]}""", [0, 0, 0]);
        Assert.Equal("r0@0.0$0, r1@2.0$0, r2@10.0$0", ladders.LoadsIn(12));
        ladders.Fill("r0", 0.01);
        ladders.Fill("r1", 0.01);
        ladders.Fill("r2", 0.01);
        ladders.Play("r1");
        ladders.Play("r2");
        // Both a second after the close; the second in line waits its turn, and the first needn't load.
        Assert.Equal("r1@3.0$0, r2@1.0$0", string.Join(", ", ladders.LoadsIn(12).Split(", ").Order()));
    });

    [Fact]
    public void AFloorRestsAfterItsLastFailureUntilThereIsANewBase() => Rig.Run(() =>
    {
        // One floor loads at a time and rests after two failures, while r2's own 0 sets it no such
        // end.
        var ladders = Tuned("""{"maxFails":2,"maxConcurrentFloor":1,"maxFailsByAdUnit":[{"adUnitId":"r2","maxFails":0}]}""", Rewarded);
        Rig.Seconds(1);
        // A worth of 0.004 makes a base of 4 per thousand shows, so r1 asks for 4 × 1.2 = 4.8. The
        // odd digits expected below come from 1.2f being widened to a double.
        ladders.Fill("r0", 0.004);
        ladders.Refuse("r1");
        Assert.Equal("r1@5.0$4.800000190734863", ladders.LoadsIn(6));
        ladders.Refuse("r1");
        // The second failure sends r1 to rest, and its place goes to r2 at once, with a floor of 4
        // × 1.5 = 6. Nothing else is asked for in the whole minute.
        Assert.Equal("r2@0.0$6", ladders.LoadsIn(60));
        for (int i = 0; i < 6; i++)
        {
            ladders.Refuse("r2");
            // Longer than the longest delay seen here, so that r2 is waiting for an answer again
            // when the next refusal comes.
            Rig.Seconds(31);
        }
        // Six failures in a row lower the multiplier by one step of 0.1.
        Assert.Equal(1.4f, Rung("r2").multiplier);

        // An answer from before the new base neither counts nor lowers anything.
        ladders.Play("r0");
        // A unit loads again one second after its advert closes, so r0 has a load to fill by now.
        Rig.Seconds(2);
        ladders.Fill("r0", 0.006);
        ladders.Refuse("r2");
        // The new base has put the multiplier back from 1.4 to 1.5 and the count to 0, and the
        // refusal of the older load changes neither.
        Assert.Equal((1.5f, 0), (Rung("r2").multiplier, Rung("r2").countLoadAttempt));
        // The rest of r1 ends with the new base: 6 × 1.2 = 7.2.
        Assert.Equal("r1@0.0$7.200000286102295", ladders.LoadsIn(1));
    });

    [Fact]
    public void EnoughAdvertsAreEnough() => Rig.Run(() =>
    {
        var ladders = Tuned("""{"maxCached":2}""", Rewarded);
        Rig.Seconds(1);
        ladders.Fill("r0", 0.004);
        ladders.Fill("r1", 0.005);
        // r0 and r1 hold the two adverts allowed, so these refusals bring no further try.
        ladders.Refuse("r2");
        ladders.Refuse("r3");
        Assert.Equal("", ladders.LoadsIn(60));
        ladders.Play("r0");
        Assert.Equal(["r1"], MultiCall.Instance.dictionaryRewarded.Values.Where(rung => rung.HoldsAd).Select(rung => rung.adUnitId));
        // With one place free, only the unit just played loads again, after its usual second.
        Assert.Equal("r0@1.0$0", ladders.LoadsIn(3));
    });

    [Fact]
    public void NothingIsAskedForOfflineAndAllWhenTheNetworkIsBack() => Rig.Run(() =>
    {
        // The interval is raised to half a second where it is used, so a return of the network is
        // noticed within the one second that the test listens.
        var ladders = Tuned("""{"networkCheckIntervalSeconds":0.1}""", Rewarded);
        var network = (Network)DeviceSignals.Source;
        Rig.Seconds(1);
        network.Reachability = NetworkReachability.None;
        ladders.Refuse("r0");
        // A refusal while offline says nothing about the floor, so it doesn't count as a failure.
        Assert.Equal(0, Rung("r0").countLoadAttempt);
        Assert.Equal("", ladders.LoadsIn(60));
        network.Reachability = NetworkReachability.Carrier;
        // Only the start is compared, because the exact tenth depends on where the network check
        // stands in its beat.
        Assert.StartsWith("r0@0.", ladders.LoadsIn(1));

        // However short it was away.
        network.Reachability = NetworkReachability.None;
        ladders.Refuse("r0");
        network.Reachability = NetworkReachability.Carrier;
        Assert.StartsWith("r0@0.", ladders.LoadsIn(1));
    });

    /// <summary>
    /// The numbers are the check interval, the floors at a time, the load delay and the failures
    /// allowed. Missing or null parts fall back to 2, 3, 5 and 0; of the values out of range, 0.1
    /// becomes 0.5, no floors become 1 and a delay of -2 becomes 0.
    /// </summary>
    [Theory]
    [InlineData("", 2, 3, 5, 0)]
    [InlineData("null", 2, 3, 5, 0)]
    [InlineData("""{"networkCheckIntervalSeconds":0.1,"rewarded":null}""", 0.5, 3, 5, 0)]
    [InlineData("""{"interstitial":{"maxConcurrentFloor":0,"defaultLoadDelaySeconds":-2}}""", 2, 1, 0, 0)]
    [InlineData("""{"interstitial":{"maxFails":3,"maxFailsByAdUnit":null}}""", 2, 3, 5, 3)]
    public void SettingsAreClampedWhereTheyAreUsed(string json, float check, int concurrent, float delay, int fails) => Rig.Run(() =>
    {
        var settings = MultiCallMaxProvider8Settings.Parse(json);
        var format = settings.For(isRewarded: false);
        Assert.Equal((check, concurrent, delay, fails),
            (settings.NetworkCheckInterval, format.MaxConcurrentFloor, format.DefaultLoadDelay("u", 1), format.MaxFails("u")));
        // The rewarded format keeps its default whatever the interstitial part says.
        Assert.Equal(3, settings.For(isRewarded: true).MaxConcurrentFloor);
    });

    [Fact]
    public void ABrokenTextGivesTheDefaultsAndANewOneCountsAtOnce() => Rig.Run(() =>
    {
        Layer.Start();
        // The text breaks off after the comma, so it isn't valid JSON. The interval must be the
        // default 2, not the 9 that could still be read from it.
        Push(8, new { moMulMaxProvider8Config = """{"networkCheckIntervalSeconds":9,""" });
        Assert.Equal(2, MultiCallMaxProvider8Config.Current.NetworkCheckInterval);
        Assert.Equal(1, Rig.CountLogged("the eighth ladder's settings can't be read"));
        Push(8, new { moMulMaxProvider8Config = """{"networkCheckIntervalSeconds":9}""" });
        Assert.Equal(9, MultiCallMaxProvider8Config.Current.NetworkCheckInterval);
        // Two reads give the same object, so the text isn't parsed anew each time a ladder asks.
        Assert.Same(MultiCallMaxProvider8Config.Current, MultiCallMaxProvider8Config.Current);
    });

    /// <summary>
    /// Most tests give only the rewarded part, which is wrapped here. A text with "networkCheck" in
    /// it is taken for the whole settings, since that key stands beside the formats and not inside
    /// one.
    /// </summary>
    static Ladders Tuned(string rewarded, float[] multipliers)
    {
        string json = rewarded.Contains("networkCheck") ? rewarded : $$"""{"rewarded":{{rewarded}}}""";
        return Start(8, rewarded: multipliers, config: new { moMulMaxProvider8Config = json });
    }
}
