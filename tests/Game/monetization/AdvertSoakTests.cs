using System.Collections;
using Newtonsoft.Json.Linq;
using Tarvik;
using Tarvik.Ads;
using Tarvik.Devkit;
using Velmora.Flow;
using Velmora.Meta;
using Velmora.Monetization;
using Velmora.Monetization.Providers;

namespace GameTests;

/// <summary>The whole road of an advert, from the game's wish to the network, on a network that misbehaves in every way.</summary>
public class AdvertSoakTests : IAdStage
{
    const int Wishes = 10000;

    readonly Random chance = new(7);

    /// <summary>The player has watched a rewarded advert to its end since the last wish.</summary>
    bool earned;

    [Fact]
    public void EveryWishIsAnsweredOnceAndTheCurtainLifts() => Run(() => { });

    [Fact]
    public void WithALadderToo() => Run(() => MultiCall.Instance.OnBidFloors(
    [
        .. from rewarded in (bool[])[false, true]
           from multiplier in (float[])[0, 1, 1.5f, 2]
           select new AdBidFloor { adUnitId = $"{rewarded} {multiplier}", rewarded = rewarded, multiplier = multiplier, timeConfig = "1,2,4" },
    ]));

    void IAdStage.Show(LocalAdvert advert, double watchSeconds, Action clicked, Action<bool> closed)
    {
        bool patient = chance.Next(5) > 0;
        if (chance.Next(3) == 0)
            clicked();
        Routines.Start(Watch());

        IEnumerator Watch()
        {
            yield return Wait.RealSeconds(patient ? watchSeconds : watchSeconds / 2);
            earned |= patient && advert.Format == AdType.Reward;
            closed(patient);
        }
    }

    void IAdStage.ShowBanner(LocalAdvert? advert, float height) { }

    void IAdStage.AskConsent(Action<bool> answered) => answered(true);

    void IAdStage.ShowPage(string title, IReadOnlyList<string> lines, Action closed) => closed();

    /// <summary>True when a reward was given.</summary>
    bool Wish(int number)
    {
        bool forReward = chance.Next(2) == 0, watched = false;
        int answers = 0;
        earned = false;
        if (forReward)
            Ads.ShowRewarded("hint", done => (answers, watched) = (answers + 1, done));
        else
            Ads.ShowInterstitial("InterstitialWin", () => answers++);

        // The player may leave in the middle, for half a second.
        int leaves = chance.Next(600);
        for (int frame = 0; answers == 0; frame++)
        {
            Assert.True(frame < 60 * 60, $"wish {number} has no answer");
            if (frame == leaves || frame == leaves + 30)
                App.SetPaused(frame == leaves);
            Rig.Frames();
        }
        App.SetPaused(false);
        Assert.Equal((number, forReward && earned), (number, watched));
        Rig.Seconds(0.5 + 2 * chance.NextDouble());
        Assert.Equal((1, false, null), (answers, Ads.Busy, Scene.Find("Ad curtain")));
        return watched;
    }

    void Run(Action configure)
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, JObject.FromObject(new
        {
            ads = new
            {
                network = LocalAdNetwork.Name,
                script = new LocalAdScript
                {
                    minLatency = 0.05, maxLatency = 0.5, fillRate = 0.8, expiresAfter = 20, watchSeconds = 0.5, lateReward = 0.2,
                    showFails = 0.1, silent = 0.05, silentSeconds = 17,
                },
            },
            SOMediationSetting = new
            {
                useMax = true,
                interstitialIdMaxAndroid = "0123456789abcde1",
                rewardedIdMaxAndroid = "0123456789abcde2",
                AppOpenIdMaxAndroid = "0123456789abcde3",
            },
        }).ToString());
        Rig.Run(() =>
        {
            Rig.ExpectLog("Ad toàn màn không trả callback nào");
            App.RunSteps(
            [
                .. ServiceLayer.Earliest, .. AdsLayer.Earliest, .. ServiceLayer.BeforeScene, new("facade", MonetizationHooks.Connect),
                .. ServiceLayer.AfterScene, .. AdsLayer.AfterScene, new("provider", TarvikMonetization.Connect),
                new("curtain", () => AdCurtain.Install(new Node("Interface"))),
            ]);
            LocalAdNetwork.Current!.Stage = this;
            configure();
            Rig.Until(() => Ads.Ready);
            int given = Enumerable.Range(0, Wishes).Count(Wish);
            Assert.InRange(given, Wishes / 10, Wishes / 2);
        }, Settings.Switch, file);
        File.Delete(file);
    }
}
