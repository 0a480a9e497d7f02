/*
 * Makes 200 adverts wishes in a row against a local network that fails, stays silent or answers
 * late, and checks that each wish is answered exactly once and the curtain goes away. Run writes
 * the settings, starts the service and advert layers and calls Wish for each number. The class is
 * itself the stage on which the network shows adverts, so Show plays the viewer and leaves in
 * earned what Wish compares with the answer.
 */
using System.Collections;
using Newtonsoft.Json.Linq;
using Tarvik;
using Tarvik.Ads;
using Tarvik.Devkit;
using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfigCms;
using Velmora.Flow;
using Velmora.Meta;
using Velmora.Monetization;
using Velmora.Monetization.Providers;

namespace GameTests;

/// <summary>The whole road of an advert, from the game's wish to the network, on a network that misbehaves in every way.</summary>
public class AdvertSoakTests : IAdStage
{
    const int Wishes = 200;

    /// <summary>
    /// A fixed seed makes the draws repeatable. Viewer and wishes share it, so one more or one less
    /// draw anywhere shifts all that follow.
    /// </summary>
    readonly Random chance = new(7);

    /// <summary>The player has watched a rewarded advert to its end since the last wish.</summary>
    bool earned;

    public enum Server { Silent, SendsFloors, SendsAScript, ChoosesTheSecondNetwork }

    [Theory]
    [InlineData(Server.Silent)]
    [InlineData(Server.SendsFloors)]
    [InlineData(Server.SendsAScript)]
    [InlineData(Server.ChoosesTheSecondNetwork)]
    public void EveryWishIsAnsweredOnceAndTheCurtainLifts(Server server) => Run(() =>
    {
        if (server == Server.ChoosesTheSecondNetwork)
            new SCRemoteConfigs { configs = new() { [nameof(MediationConfig.mediationDefault)] = 2 } }.OnData();
        else if (server != Server.Silent)
            SendSamples(withScript: server == Server.SendsAScript);
    });

    void IAdStage.Show(LocalAdvert advert, double watchSeconds, Action clicked, Action<bool> closed)
    {
        // Four viewers in five watch to the end. The others leave halfway and earn nothing.
        bool patient = chance.Next(5) > 0;
        if (chance.Next(3) == 0)
            clicked();
        Routines.Start(Watch());

        IEnumerator Watch()
        {
            yield return Wait.RealSeconds(patient ? watchSeconds : watchSeconds / 2);
            // Set before closed is called, because that call may already answer the wish that
            // compares it.
            earned |= patient && advert.Format == AdType.Reward;
            closed(patient);
        }
    }

    void IAdStage.ShowBanner(LocalAdvert? advert, float height) { }

    /// <summary>
    /// Consent and pages are answered at once, so that nothing waits for a person.
    /// </summary>
    void IAdStage.AskConsent(Action<bool> answered) => answered(true);

    void IAdStage.ShowPage(string title, IReadOnlyList<string> lines, Action closed) => closed();

    /// <summary>True when a reward was given.</summary>
    bool Wish(int number)
    {
        bool forReward = chance.Next(2) == 0, watched = false;
        // Counts the calls instead of keeping a flag, so a second answer to the same wish is
        // noticed.
        int answers = 0;
        earned = false;
        if (forReward)
            Ads.ShowRewarded("hint", done => (answers, watched) = (answers + 1, done));
        else
            Ads.ShowInterstitial("InterstitialWin", () => answers++);

        // The player may leave in the middle, for half a second.
        int leaves = chance.Next(600);
        int frame = 0;
        for (; answers == 0; frame++)
        {
            // 80 seconds at 60 frames a second, far beyond the 17 silent seconds of the script, so
            // reaching it means that the answer is lost.
            Assert.True(frame < 80 * 60, $"wish {number} has no answer");
            if (frame == leaves || frame == leaves + 30)
                App.SetPaused(frame == leaves);
            Rig.Frames();
        }
        // The answer may have come during the pause, and the next wish must not start in it.
        App.SetPaused(false);
        // A silent advert that was still waited for may have told its reward after all.
        if (frame < 10 * 60)
            Assert.Equal((number, forReward && earned), (number, watched));
        // Between 0.5 and 2.5 seconds pass so that a late second answer or a curtain left hanging
        // can show itself in the check below.
        Rig.Seconds(0.5 + 2 * chance.NextDouble());
        Assert.Equal((1, false, null), (answers, Ads.Busy, Scene.Find("Ad curtain")));
        return watched;
    }

    /// <summary>What the test server sends, but for the limits.</summary>
    static void SendSamples(bool withScript)
    {
        var samples = JObject.Parse(Sample("adverts.json"));
        var values = (JObject)samples["values"]!;
        // Each value is sent as text, whatever its type in the sample.
        new SCRemoteConfigs { configs = values.Properties().ToDictionary(value => value.Name, value => (object?)value.Value.ToString()) }.OnData();
        var messages = (JObject)samples["messages"]!;
        messages.Remove("sc_ads_mo_config_v3");
        // The script message is sent in either case; without a script it carries an empty text.
        messages["sc_ad_monetize_lua_script"] = new JObject { ["luaScript"] = withScript ? Sample("adverts.lua") : "" };
        foreach (var message in messages.Properties())
            ZNetManager.Instance.Read(message.Name, message.Value.ToString())!.OnData();
    }

    static string Sample(string name)
    {
        // The global prefix is needed because the nested enum Server hides the namespace of that
        // name. A name that is not embedded gives a null stream, on which the reader throws.
        using var reader = new StreamReader(typeof(global::Server.TestServer).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }

    void Run(Action configure)
    {
        string file = Path.GetTempFileName();
        // The file has to exist before Rig.Run, which gets its path as a start argument. Its 17
        // silent seconds are longer than the ten in which Wish still compares the reward.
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
                interstitialIdGAAndroid = "ca-app-pub-1/1",
                rewardedIdGAAndroid = "ca-app-pub-1/2",
            },
        }).ToString());
        Rig.Run(() =>
        {
            // The text says that a full-screen advert returned no callback, which the silent share
            // of 0.05 provokes.
            Rig.ExpectLog("Ad toàn màn không trả callback nào");
            App.RunSteps(
            [
                .. ServiceLayer.Earliest, .. AdsLayer.Earliest, .. ServiceLayer.BeforeScene, new("facade", MonetizationHooks.Connect),
                .. ServiceLayer.AfterScene, .. AdsLayer.AfterScene, new("provider", TarvikMonetization.Connect),
                new("curtain", () => AdCurtain.Install(new Node("Interface"))),
            ]);
            // Current exists only after the steps have run, and the stage must be set before the
            // first advert is shown.
            LocalAdNetwork.Current!.Stage = this;
            configure();
            Rig.Until(() => Ads.Ready);
            int given = Enumerable.Range(0, Wishes).Count(Wish);
            // About 100 wishes ask for a reward and four viewers in five stay, so some 80 could
            // succeed before failures. The bounds are 20 and 100.
            Assert.InRange(given, Wishes / 10, Wishes / 2);
        }, Settings.Switch, file);
        File.Delete(file);
    }
}
