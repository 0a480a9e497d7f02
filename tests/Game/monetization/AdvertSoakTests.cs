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
public class AdvertSoakTests
{
    const string Interstitial = "0123456789abcde1", Reward = "0123456789abcde2", AppOpen = "0123456789abcde3";

    readonly Random chance = new(7);
    readonly Dictionary<AdType, string> loaded = [];
    readonly HashSet<string> rewarded = [];

    [Fact]
    public void EveryWishIsAnsweredOnceAndTheCurtainLifts() => Run(() =>
    {
        int watched = 0;
        for (int i = 0; i < 1000; i++)
            watched += Wish(i) ? 1 : 0;
        Assert.InRange(watched, 100, 400);
    });

    /// <summary>True when a reward was given.</summary>
    static void D(string t) => File.AppendAllText("/tmp/n/ads2/soak.txt", $"{Clock.Real:0.00} {t}\n");

    bool Wish(int number)
    {
        D($"wish {number}");
        bool forReward = chance.Next(2) == 0, watched = false;
        loaded.Remove(forReward ? AdType.Reward : AdType.Interstitial, out string? advert);
        int answers = 0;
        if (forReward)
            Ads.ShowRewarded("hint", done => (answers, watched) = (answers + 1, done));
        else
            Ads.ShowInterstitial("InterstitialWin", () => answers++);

        for (int frame = 0; answers == 0; frame++)
        {
            Assert.True(frame < 60 * 60, $"wish {number} has no answer");
            if (chance.Next(500) == 0)
                App.SetPaused(!App.Paused);
            Rig.Frames();
        }
        D($"answered {watched} {advert} {forReward}");
        App.SetPaused(false);
        Assert.Equal((number, forReward && advert != null && rewarded.Contains(advert)), (number, watched));
        Rig.Seconds(0.5 + chance.NextDouble());
        Assert.Equal((1, false, null), (answers, Ads.Busy, Scene.Find("Ad curtain")));
        return watched;
    }

    void Run(Action test)
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(file, JObject.FromObject(new
        {
            ads = new
            {
                network = LocalAdNetwork.Name,
                script = new LocalAdScript
                {
                    minLatency = 0.05, maxLatency = 0.5, fillRate = 0.8, expiresAfter = 20, watchSeconds = 0.5, closedEarly = 0.2,
                    lateReward = 0.2, showFails = 0.1, silent = 0.03, silentSeconds = 9,
                },
            },
            SOMediationSetting = new
            {
                useMax = true,
                interstitialIdMaxAndroid = Interstitial,
                rewardedIdMaxAndroid = Reward,
                AppOpenIdMaxAndroid = AppOpen,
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
            var mediation = LocalAdNetwork.Current!.Mediation;
            mediation.Loaded += (t, u, i) => D($"loaded {t} {i.CreativeId}");
            mediation.LoadFailed += (t, u, i) => D($"load failed {t}");
            mediation.Displayed += (t, u, i) => D($"displayed {t} {i.CreativeId}");
            mediation.DisplayFailed += (t, u, e, i) => D($"display failed {t} {i.CreativeId} {e.Code}");
            mediation.Hidden += (t, u, i) => D($"hidden {t} {i.CreativeId}");
            mediation.RewardReceived += (t, u, i) => D($"rewarded {t} {i.CreativeId}");
            mediation.Loaded += (type, _, info) => loaded[type] = info.CreativeId;
            mediation.Displayed += (type, _, _) => loaded.Remove(type);
            mediation.RewardReceived += (_, _, info) => rewarded.Add(info.CreativeId);
            Rig.Until(() => Ads.Ready);
            test();
        }, Settings.Switch, file);
        File.Delete(file);
    }
}
