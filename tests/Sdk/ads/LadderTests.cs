/*
 * Pins down when each ladder asks for which unit, and at what floor. Start sets up a ladder by its
 * number with multipliers per unit, the tests answer its loads with Fill, Refuse and Play, and
 * LoadsIn tells what was asked for in the time that follows. A unit with multiplier 0 loads
 * without a floor; its worth becomes the base value, and a tier's floor is that base for a
 * thousand shows times its multiplier. The last test runs all ladders with nothing but failures.
 */
using Tarvik.Ads;
using static SdkTests.Ladders;

namespace SdkTests;

// Expected loads read "unit@seconds$floor".
public class LadderTests
{
    /// <summary>
    /// r0 and r1 have no floor, and r2 to r6 are tiers. Some ladders replace these multipliers with
    /// their own.
    /// </summary>
    static readonly float[] Batch = [0, 0, 1.2f, 2, 3, 4, 5];

    [Fact]
    public void TheRetryLadderAsksForAllAtOnceAndWaitsLongerEachTime() => Rig.Run(() =>
    {
        var ladders = Start(0, rewarded: [0, 1.5f]);
        Assert.Equal("r0@0.0, r1@0.0", ladders.LoadsIn(1));
        ladders.Fill("r0", 0.01);
        // The delays grow through 5, 10 and 30 seconds, and the last one repeats.
        foreach (string delay in new[] { "r1@5.0", "r1@10.0", "r1@30.0", "r1@30.0" })
        {
            ladders.Refuse("r1");
            Assert.Equal(delay, ladders.LoadsIn(31));
        }
        ladders.Play("r0");
        // r1 isn't listed because its last load is still waiting for an answer.
        Assert.Equal("r0@1.0", ladders.LoadsIn(5));
    });

    [Fact]
    public void TheStepUpLadderTriesThreeAboveWhatHasLoaded() => Rig.Run(() =>
    {
        var ladders = Start(1, rewarded: [0, 1.25f, 1.5f, 2, 3], interstitial: [0, 0, 2]);
        // Tiers wait for a base value, so only units without a floor load, the second of them five
        // seconds after the first.
        Assert.Equal("i0@0.0, r0@0.0, i1@5.0", ladders.LoadsIn(12));
        ladders.Fill("r0", 0.004);
        // The base is 4, so the floors are 4 × 1.25 = 5, 4 × 1.5 = 6 and 4 × 2 = 8, a tenth of a
        // second apart. r4 would be the fourth and has to wait.
        Assert.Equal("r1@0.0$5, r2@0.1$6, r3@0.2$8", ladders.LoadsIn(1));
        ladders.Fill("r2", 0.007);
        Assert.Equal("r4@0.1$12", ladders.LoadsIn(1));
        // A better advert is there already.
        ladders.Refuse("r1");
        Assert.Equal("", ladders.LoadsIn(40));
        ladders.Fill("i1", 0.002);
        // The interstitials have a base of their own: 2 × 2 = 4.
        Assert.Equal("i2@0.0$4", ladders.LoadsIn(1));
    });

    [Fact]
    public void TheAveragingLadderTriesAsManyAsTheServerSays() => Rig.Run(() =>
    {
        var ladders = Start(4, rewarded: [0, 0, 1.5f, 2, 3, 4]);
        Assert.Equal("r0@0.0, r1@5.0", ladders.LoadsIn(6));
        ladders.Fill("r0", 0.004);
        Assert.Equal("r2@0.0$6, r3@0.1$8, r4@0.2$12", ladders.LoadsIn(1));
        ladders.Fill("r1", 0.006);
        // The base is the average of both units without a floor, (0.004 + 0.006) / 2.
        Assert.Equal(0.005, MultiCall.Instance.valueDefaultRewarded, 9);
        ladders.Fill("r3", 0.02);
        // An advert loaded with a floor doesn't move the base, though it is worth far more.
        Assert.Equal(0.005, MultiCall.Instance.valueDefaultRewarded, 9);
        // The new average is already in use: 5 × 4 = 20.
        Assert.Equal("r5@0.1$20", ladders.LoadsIn(1));
    });

    /// <summary>
    /// A number of 0 still leaves one tier, and 5 is more than there are, so all four load.
    /// </summary>
    [Theory]
    [InlineData(5, "r2@0.0$6, r3@0.1$8, r4@0.2$12, r5@0.3$16")]
    [InlineData(0, "r2@0.0$6")]
    public void ANewNumberHoldsFromTheNextStartOn(int number, string loads) => Rig.Run(() =>
    {
        var ladders = Start(4, rewarded: [0, 0, 1.5f, 2, 3, 4]);
        Rig.Seconds(6);
        Push(4, new { numberAdsToLoadNext = number });
        // It finds nothing, and so asks for all and starts the format again.
        MultiCall.Instance.ShowRewardedVideo("x", null, null);
        // The show above made these units load. They must be answered first, as a unit that is
        // waiting isn't asked again.
        foreach (string unit in new[] { "r2", "r3", "r4", "r5" })
            ladders.Refuse(unit);
        ladders.Fill("r0", 0.004);
        Assert.Equal(loads, ladders.LoadsIn(1));
    });

    /// <summary>
    /// The four multipliers are r2 as set, r2 after its fifth failure, then the lowest that r2 and
    /// r3 reach. Ladder 5 differs from 2 in averaging the base, and ladder 6 never lowers its
    /// multipliers.
    /// </summary>
    [Theory]
    [InlineData(2, "r2@0.0$6, r3@0.1$8, r4@0.2$10", 0.004, new[] { 1.5f, 1.4f, 1.1f, 1.2f })]
    [InlineData(5, "r2@0.0$6, r3@0.1$8, r4@0.2$10", 0.005, new[] { 1.5f, 1.4f, 1.1f, 1.2f })]
    [InlineData(6, "r2@0.0$4, r3@0.1$6, r4@0.2$8", 0.004, new[] { 1, 1, 1, 1f })]
    public void ABatchLadderSetsItsOwnFloors(int index, string firstBatch, double baseValue, float[] multipliers) => Rig.Run(() =>
    {
        // The 1.2, 2 and 3 given for r2 to r4 don't count: with a base of 4, the floors 6, 8 and
        // 10 come from 1.5, 2 and 2.5, and ladder 6's 4, 6 and 8 from 1, 1.5 and 2.
        var ladders = Start(index, rewarded: Batch);
        Assert.Equal("r0@0.0$0, r1@5.0$0", ladders.LoadsIn(6));
        ladders.Fill("r0", 0.004);
        Assert.Equal(firstBatch, ladders.LoadsIn(1));
        // The first batch runs, and one unit alone sets the base value, or all without a floor do.
        ladders.Fill("r1", 0.006);
        Assert.Equal("", ladders.LoadsIn(1));
        Assert.Equal(baseValue, MultiCall.Instance.valueDefaultRewarded, 9);

        // As set, after the fifth failure, and the lowest that the first two tiers sink to.
        List<float> seen = [Rung("r2").multiplier];
        for (int i = 1; i <= 60; i++)
        {
            ladders.Refuse("r2");
            ladders.Refuse("r3");
            if (i == 5)
                seen.Add(Rung("r2").multiplier);
            // Outlasts the delay before the next try, so each refusal answers a new load.
            Rig.Seconds(31);
        }
        // Steps of 0.1 in single precision add up to small errors, hence the rounding.
        seen.AddRange([Rung("r2").multiplier, MathF.Round(Rung("r3").multiplier, 4)]);
        Assert.Equal(multipliers, seen);
        ladders.Fill("r2", 0.01);
        ladders.Play("r2");
        // A shown advert proves the unit's worth, so its multiplier goes back to where it began.
        Assert.Equal(multipliers[0], Rung("r2").multiplier);
    });

    [Fact]
    public void ABatchLadderClimbsFromTheHighestThatHoldsAnAdvert() => Rig.Run(() =>
    {
        var ladders = Start(2, rewarded: Batch, config: new { periodDecreaseFloor = 0 });
        Rig.Seconds(6);
        ladders.Fill("r0", 0.004);
        Rig.Seconds(1);
        ladders.Fill("r3", 0.009);
        // r4 is still loading from the first batch, so the climb goes on with the two above it: 4
        // × 3 = 12 and 4 × 3.5 = 14.
        Assert.Equal("r5@0.1$12, r6@0.2$14", ladders.LoadsIn(1));
        ladders.Fill("r2", 0.007);
        // r2 lies below r3, which already holds an advert, so nothing new starts. After r6 there
        // is no higher tier left.
        Assert.Equal("", ladders.LoadsIn(1));
        ladders.Fill("r6", 0.02);
        Assert.Equal("", ladders.LoadsIn(1));
        for (int i = 0; i < 12; i++)
            ladders.Refuse("r4");
        // A period of 0 turns the lowering off: twelve failures leave the multiplier as set.
        Assert.Equal(2.5f, Rung("r4").multiplier);
    });

    [Fact]
    public void AUnitOfBothFormatsRisesInBothWhenItsRewardedAdvertCloses() => Rig.Run(() =>
    {
        var ladders = Start(2, rewarded: Batch, interstitial: Batch);
        Rig.Seconds(6);
        var twin = Rung("i2");
        // Puts the interstitial rung under the rewarded unit's name, as when one unit serves both
        // formats.
        MultiCall.Instance.dictionaryInterstitial["r2"] = twin;
        twin.multiplier = Rung("r2").multiplier = 1.1f;
        ladders.Fill("r2", 0.01);
        ladders.Play("r2");
        Assert.Equal((1.5f, 1.5f), (Rung("r2").multiplier, twin.multiplier));
        // Both load a second after the close, in no fixed order, so the text is sorted before it
        // is compared.
        Assert.StartsWith("i2@1.0$0, r2@1.0$0", string.Join(", ", ladders.LoadsIn(2).Split(", ").Order()));
    });

    /// <summary>It comes before those without a floor, of which the ladder takes as many as there are, from the lowest up.</summary>
    [Theory]
    [InlineData(2, "r1", "r2")]
    [InlineData(7, "r2")]
    [InlineData(8, "r2")]
    public void ANegativeMultiplierBreaksNoLadder(int index, params string[] tiers) => Rig.Run(() =>
    {
        // There is one unit without a floor, so the ladder takes one from the bottom, and that is
        // r0 with its -1. Ladder 2 then treats r1 as a tier, while 7 and 8 go straight to r2.
        var ladders = Start(index, rewarded: [-1, 0, 1.5f]);
        Assert.Equal("r0@0.0$0", ladders.LoadsIn(6));
        ladders.Fill("r0", 0.004);
        Rig.Seconds(1);
        Assert.Equal(["r0", .. tiers], ladders.Mediation.Loads.Select(load => load.Unit));
    });

    /// <summary>
    /// 1.1f widened to a double would read 1.100000023841858, so the tier must be rounded back to
    /// 1.1. Zero and below mean no floor and give no tier.
    /// </summary>
    [Theory]
    [InlineData(1.1f, 1.1)]
    [InlineData(0, null)]
    [InlineData(-1, null)]
    public void ATierIsTheNumberThatTheServerMeant(float multiplier, double? tier) =>
        Assert.Equal(tier, MultiCallMaxProviderParent.ToTier(multiplier));

    [Theory]
    [InlineData("""{"countryCode":"US"}""", "i0@0.0$0, r0@0.0$0, r1@5.0$0", 1.5f)]
    [InlineData("""{"countryCode":"vn"}""", "i0@0.0, r0@0.0, r1@5.0", 1.2f)]
    // No answer counts as one after five seconds, by the socket's own beat.
    [InlineData(null, "i0@4.0, r0@4.0, r1@9.0", 1.2f)]
    public void TheCountryPicksTheLadder(string? answer, string loads, float multiplier) => Rig.Run(() =>
    {
        Layer.Start();
        var server = new FakeServer();
        server.LogIn();
        var ladders = Ladders.Begin(3, rewarded: Batch, interstitial: [0]);
        // Nothing may load before the country is known, since it decides which ladder runs.
        Assert.Empty(ladders.Mediation.Loads);
        Assert.Single(server.Of("cs_country_code_req"));
        if (answer != null)
            server.Answer("cs_country_code_req", "sc_country_code_rsp", answer);
        Assert.Equal(loads, ladders.LoadsIn(12));
        // With "US" the batch ladder sets its own 1.5; otherwise the 1.2 from the list stays, and
        // the loads carry no floor.
        Assert.Equal(multiplier, Rung("r2").multiplier);
        Assert.Single(server.Of("cs_country_code_req"));
    });

    /// <summary>
    /// Nobody can answer, so the loads start at once instead of waiting out the time limit.
    /// </summary>
    [Fact]
    public void WithoutAServerTheCountryIsAnyOther() => Rig.Run(() =>
        Assert.Equal("r0@0.0, r1@5.0", Start(3, rewarded: Batch).LoadsIn(6)));

    [Fact]
    public void TheFloorQueueKeepsTheLowestThreeBusy() => Rig.Run(() =>
    {
        var ladders = Start(7, rewarded: [0, 1.25f, 1.5f, 2, 3]);
        Assert.Equal("r0@0.0$0", ladders.LoadsIn(6));
        ladders.Fill("r0", 0.004);
        Assert.Equal(["r1", "r2", "r3"], ladders.Mediation.Loads.Skip(1).Select(load => load.Unit));
        // Its place goes to the next.
        ladders.Mark();
        ladders.Fill("r1", 0.006);
        // The base is still r0's, so r4 asks for 4 × 3 = 12, although r1 has loaded at a higher
        // worth.
        Assert.Equal(("r4", "12"), (ladders.Mediation.Loads.Single().Unit, ladders.Mediation.Loads.Single().Floor));

        // A lower tier is empty again, so the highest loses its place and doesn't try again.
        ladders.Refuse("r4");
        ladders.Play("r1");
        Assert.Equal("r1", ladders.Mediation.Loads[^1].Unit);
        // r1, r2 and r3 take up the three places and are all waiting, so r4 gets no further try.
        Assert.Equal("", ladders.LoadsIn(40));
    });

    [Fact]
    public void AQueuedFloorSinksToTheOneBeneathUntilItsAdvertWasSeen() => Rig.Run(() =>
    {
        var ladders = Start(7, rewarded: [0, 1.2f, 1.5f, 2]);
        Rig.Seconds(1);
        ladders.Fill("r0", 0.004);
        List<float> seen = [];
        for (int i = 1; i <= 60; i++)
        {
            ladders.Refuse("r3");
            ladders.Refuse("r1");
            if (i % 5 == 0)
                seen.Add(MathF.Round(Rung("r3").multiplier, 3));
            Rig.Seconds(31);
        }
        // r3 loses 0.1 with each fifth failure, from 2 down to r2's 1.5, and stays there. r1 has
        // no tier beneath it and stops at 1.
        Assert.Equal([1.9f, 1.8f, 1.7f, 1.6f, 1.5f, 1.5f], seen[..6]);
        Assert.Equal(1, Rung("r1").multiplier);
        ladders.Fill("r3", 0.01);
        ladders.Play("r3");
        Assert.Equal(2, Rung("r3").multiplier);
    });

    [Theory]
    [MemberData(nameof(Ladders.All), MemberType = typeof(Ladders))]
    public void NoLadderStormsWhileAllLoadsFail(int index) => Rig.Run(() =>
    {
        // Without delays, a unit is asked once a second at most.
        var ladders = Start(index, rewarded: Batch, interstitial: Batch, delays: "0");
        // Each load now fails by itself after a twentieth of a second, so only the ladder's own
        // pacing holds it back.
        ladders.Mediation.FailsAfter = 0.05;
        // The lower bound matters as well: a ladder that gives up after a few failures would not
        // storm, but it would not recover either.
        Assert.InRange(LoadsOfEach(60), 10, 60);

        // However often the player has asked for an advert, each unit keeps to its own delay.
        foreach (var rung in MultiCall.Instance.dictionaryRewarded.Values)
            rung.listTimeRetry = [5, 10, 30];
        for (int i = 0; i < 40; i++)
        {
            MultiCall.Instance.ShowRewardedVideo("x", null, null, allowInterstitial: true);
            Rig.Seconds(0.5);
        }
        // Lets the delays that were running during the twenty seconds of wishes come to their end
        // before counting.
        Rig.Seconds(40);
        ladders.Mark();
        // At thirty seconds between tries, 300 seconds have room for ten loads of a unit.
        Assert.InRange(LoadsOfEach(300, "r"), 5, 10);

        // Gives the count of the unit that was asked most often. Max throws on an empty list, so a
        // ladder that asks for nothing fails as well.
        int LoadsOfEach(double seconds, string format = "")
        {
            ladders.Mark();
            Rig.Seconds(seconds);
            return ladders.Mediation.Loads.Where(load => load.Unit.StartsWith(format)).CountBy(load => load.Unit).Max(unit => unit.Value);
        }
    });
}
