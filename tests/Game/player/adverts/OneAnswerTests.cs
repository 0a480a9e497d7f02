/*
 * Puts hundreds of random wishes to a network that is slow, silent, empty or fails to show, and
 * checks that each is answered once. The tests differ in what loads the adverts: a ladder, the
 * pool, a Lua script or the second network. All of them hand a start function to Wish, which runs
 * the shared loop, while Disturb sometimes upsets a show halfway. The dice have a fixed seed, so
 * the same wishes and disturbances come up in a repeated run.
 */
using Tarvik.Ads;
using Tarvik.Devkit;

namespace GameTests;

/// <summary>However badly a network behaves, each wish for an advert has exactly one answer, and the game goes on.</summary>
public class OneAnswerTests
{
    /// <summary>Thousands take minutes: "scripts/sweep adverts".</summary>
    static readonly int Shows = int.Parse(Environment.GetEnvironmentVariable("VELMORA_SHOWS") ?? "300");

    /// <summary>
    /// Becomes the network's script through AdvertRig.Run. A silence of 15 seconds outlasts the 8
    /// seconds named in the log message that Wish expects.
    /// </summary>
    static readonly object BadNetwork = new
    {
        fillRate = 0.8,
        minLatency = 0.1,
        maxLatency = 2.0,
        watchSeconds = 1.0,
        expiresAfter = 120.0,
        silent = 0.05,
        silentSeconds = 15.0,
        showFails = 0.1,
        lateReward = 0.3,
        closedEarly = 0.3,
    };

    /// <summary>
    /// The ladder is also the seed. Random takes the absolute value of a negative seed, so -1 and 1
    /// roll the same dice and differ only in what loads.
    /// </summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(8)]
    public void EveryWishHasOneAnswer(int ladder) => Wish(() => AdvertRig.Start(ladder), seed: ladder);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SoItHasWhereThePoolCompetes(bool byScript)
    {
        int fromPool = 0;
        Wish(() =>
        {
            string Format(int number) => $$"""
                { "maxSlotIds": ["a1b2c3d4e5f6007{{number}}", "a1b2c3d4e5f6008{{number}}"], "defaultAdId": "ca-app-pub-1/{{number}}", "targets": [{ "adUnitId": "ca-app-pub-2/{{number}}" }] }
                """;
            var values = new Dictionary<string, object?> { ["moMulDfPoolConfig"] = $$"""{ "interstitial": {{Format(1)}}, "rewarded": {{Format(2)}} }""" };
            var network = AdvertRig.Start(byScript: byScript, values: values);
            Rig.Until(() => DFPoolMediation.IsRunning);
            // The pool's slots end in 71, 72, 81 or 82, so the last digit but one tells them from
            // the other units in use here.
            network.Mediation.Displayed += (_, unit, _) => fromPool += unit[^2] is '7' or '8' ? 1 : 0;
            return network;
        }, seed: 3);
        // With 300 shows the pool must have won at least 30, or the test would pass without trying
        // it.
        Assert.InRange(fromPool, Shows / 10, Shows);
    }

    [Fact]
    public void SoItHasWhereAScriptLoads() => Wish(() =>
    {
        var network = AdvertRig.Start(byScript: true);
        // Makes sure that the script really does the loading, and not the usual way.
        Assert.True(LuaAdMonetize.IsLuaMode);
        return network;
    }, seed: 1);

    [Fact]
    public void AndOnTheSecondNetworkAlone() => Wish(() => AdvertRig.Start(network: MediationType.Admob), seed: 1);

    static void Wish(Func<LocalAdNetwork> start, int seed) => AdvertRig.Run(() =>
    {
        Rig.ExpectLog("sau 8s");
        var network = start();
        // Set only after the start; coarse steps keep hundreds of shows short.
        Clock.FixedStep = 0.1f;
        var dice = new Random(seed);
        int earned = 0, given = 0;
        network.Earned += _ => earned++;
        for (int show = 0; show < Shows; show++)
        {
            // Two wishes in three are for a reward.
            bool rewarded = dice.Next(3) > 0;
            int answers = 0, earnedBefore = earned;
            bool reward = false;
            if (rewarded)
                Ads.ShowRewarded("hint", watched => (answers, reward) = (answers + 1, watched));
            else
                Ads.ShowInterstitial("InterstitialWin", () => answers++);
            Disturb(dice.Next(12), network);
            Rig.Until(() => answers > 0, seconds: 60);
            // A failed show may go without a reward, but a reward needs a new Earned event from
            // the network since the wish.
            Assert.False(reward && earned == earnedBefore, $"show {show} gave a reward that nobody earned");
            given += reward ? 1 : 0;

            // Waits 1 to 19 seconds after the answer, so that a late second one would still be
            // counted.
            Rig.Seconds(dice.Next(1, 20));
            network.Script.offline = false;
            // The show's number stands on both sides only so that a failure names it.
            Assert.Equal((show, 1, false), (show, answers, Ads.Busy));
            Assert.DoesNotContain(UiLayer.all, layer => layer.root.Name == "Ad curtain");
        }
        // With 300 shows at least 37 rewards must arrive, and never more than the network counted
        // as earned.
        Assert.InRange(given, Shows / 8, earned);
        // The second network alone has no native adverts after its own.
        if (MediationManager.Instance.CurrentMediationType == MediationType.Max)
            Assert.InRange(GameData4AdInfo.Instance.adTypeToInfo![AdType.Native].count, Shows / 8, Shows);
    }, BadNetwork);

    /// <summary>
    /// Kinds 0 to 2 disturb the show, and 3 to 11 leave it alone, so about one show in four is
    /// upset.
    /// </summary>
    static void Disturb(int kind, LocalAdNetwork network)
    {
        if (kind == 0)
        {
            // The player puts the game away in the middle, for longer than any advert waits.
            Rig.Seconds(2);
            App.SetPaused(true);
            Rig.Seconds(20);
            App.SetPaused(false);
        }
        else if (kind == 1)
        {
            // Stays offline until Wish lifts it after the show.
            network.Script.offline = true;
        }
        else if (kind == 2)
        {
            // Jumps the clock by the whole lifetime of an advert, so that those already loaded are
            // out of date.
            Clock.Skip(network.Script.expiresAfter);
        }
    }
}
