/*
 * Sets up the local advert network for tests. Run writes a temporary settings file with the
 * network's name, its script, the unit ids and the limits, and runs the test with it. Start,
 * called inside that test, goes through the startup steps, plays the server's messages by calling
 * OnData on them, and waits until both a rewarded advert and an interstitial are ready. The
 * returned network lets a test change the script or listen to events while it runs.
 */
using Newtonsoft.Json.Linq;
using Tarvik;
using Tarvik.Ads;
using Tarvik.Services.RemoteConfigCms;

namespace GameTests;

/// <summary>The game's whole road to the local advert network, without the game.</summary>
static class AdvertRig
{
    public const string Interstitial = "a1b2c3d4e5f60001", Rewarded = "a1b2c3d4e5f60002", Banner = "a1b2c3d4e5f60003", AppOpen = "a1b2c3d4e5f60004";

    static readonly JObject Units = new()
    {
        ["useMax"] = true,
        ["interstitialIdMaxAndroid"] = Interstitial,
        ["rewardedIdMaxAndroid"] = Rewarded,
        ["bannerIdMaxAndroid"] = Banner,
        ["AppOpenIdMaxAndroid"] = AppOpen,
        ["interstitialIdGAAndroid"] = "ca-app-pub-1/1",
        ["rewardedIdGAAndroid"] = "ca-app-pub-1/2",
    };

    /// <summary>After each advert comes a native one, where one is ready.</summary>
    const string NativeUnits =
        """
        {
          "interstitial": { "isEnable": true, "adIds": ["n1", "n2"], "adMultipliers": ["0", "1.5"] },
          "rewarded": { "isEnable": true, "adIds": ["n3"], "adMultipliers": ["0"] }
        }
        """;

    /// <summary>Runs the test with the network in the settings.</summary>
    /// <param name="limits">By placement; without any, adverts come whenever they are asked for.</param>
    public static void Run(Action test, object? script = null, Dictionary<string, object>? limits = null)
    {
        string file = Path.GetTempFileName();
        // Without a script an empty object is written, since JObject.FromObject does not take
        // null. Without limits the list of groups stays empty.
        File.WriteAllText(file, new JObject
        {
            ["ads"] = new JObject { ["network"] = LocalAdNetwork.Name, ["script"] = JObject.FromObject(script ?? new object()) },
            [nameof(SOMediationSetting)] = Units,
            [SOAdsMOSetting.Name] = JObject.FromObject(new { list = limits == null ? [] : new[] { Group(limits) } }),
        }.ToString());
        try
        {
            Rig.Run(test, Settings.Switch, file);
        }
        finally
        {
            // The file goes even when the test fails.
            File.Delete(file);
        }
    }

    /// <summary>Until the first adverts are there.</summary>
    /// <param name="ladder">The ladder that loads, or -1 for the units of the settings.</param>
    /// <param name="byScript">The test server's advert script loads.</param>
    /// <param name="values">Others that the game server sends.</param>
    public static LocalAdNetwork Start(
        int ladder = -1, bool byScript = false, MediationType network = MediationType.Max, Dictionary<string, object?>? values = null)
    {
        // The order matters: both layers' earliest steps come first, and the hooks and the curtain
        // are in place before the advert layer's last steps run.
        App.RunSteps([.. ServiceLayer.Earliest, .. AdsLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene]);
        MonetizationHooks.Connect();
        AdCurtain.Install(new Node("Game"));
        App.RunSteps(AdsLayer.AfterScene);
        TarvikUMP.AutoCreate();
        TarvikMonetization.Connect();
        // The four entries below are set after the caller's values are copied, so they win over
        // equal keys in values.
        new SCRemoteConfigs
        {
            configs = new(values ?? [])
            {
                ["moMulProviderIndexMax"] = ladder,
                ["mediationDefault"] = (int)network,
                [nameof(KvnAdsConfig.moMulKvnAdsConfigsVer2)] = NativeUnits,
                [nameof(KvnAdsConfig.moMulEnableCampaignFilter)] = false,
            },
        }.OnData();
        // With ladder -1 only the second network's four bids are sent; otherwise the six floors of
        // the first network go ahead of them.
        new SCAdBidFloor { adBidFloors = [.. ladder < 0 ? [] : Floors(), .. Bids()] }.OnData();
        if (byScript)
            SendScript();
        // Ads.Ready alone is not enough, because tests also ask for interstitials straight away.
        Rig.Until(() => Ads.Ready && MediationManager.Instance.IsInterstitialReady, seconds: 60);
        return LocalAdNetwork.Current!;
    }

    /// <summary>The second network's.</summary>
    static List<AdBidFloor> Bids() =>
    [
        .. from rewarded in (bool[])[false, true]
           from multiplier in (float[])[0, 1.5f]
           select new AdBidFloor { adUnitId = $"ca-app-pub-1/{rewarded}{multiplier}", rewarded = rewarded, multiplier = multiplier },
    ];

    /// <summary>
    /// Sends two units for each format, one with the default multiplier and one with 1.5, and then
    /// the Lua script embedded in the test server's assembly. The units go first, so they are there
    /// when the script arrives.
    /// </summary>
    static void SendScript()
    {
        new SCAdBidFloorV2
        {
            adBidFloors =
            [
                new() { adUnitId = "a1b2c3d4e5f60041" }, new() { adUnitId = "a1b2c3d4e5f60042", multiplier = 1.5f },
                new() { adUnitId = "a1b2c3d4e5f60051", rewarded = true }, new() { adUnitId = "a1b2c3d4e5f60052", rewarded = true, multiplier = 1.5f },
            ],
        }.OnData();
        using var sample = new StreamReader(typeof(Server.TestServer).Assembly.GetManifestResourceStream("adverts.lua")!);
        new SCAdMonetizeLuaScript { luaScript = sample.ReadToEnd() }.OnData();
    }

    /// <summary>
    /// The property names become the JSON keys of the settings, so renaming one here changes what
    /// the game reads.
    /// </summary>
    static object Group(Dictionary<string, object> limits) => new
    {
        group = "test",
        maxTotalAds = -1,
        configAds = limits.Select(limit => new { placementId = limit.Key, adsConfigV3 = limit.Value }),
    };

    static List<AdBidFloor> Floors() =>
    [
        .. from rewarded in (bool[])[false, true]
           from multiplier in (float[])[0, 1.2f, 2]
           select new AdBidFloor
           {
               // The id is built from format and multiplier: rewarded at 1.2 gives 2 and 012, so
               // it ends in 2012, and an interstitial at 0 ends in 1000. That keeps the six ids
               // distinct.
               adUnitId = $"a1b2c3d4e5f6{(rewarded ? 2 : 1)}{multiplier * 10:000}",
               rewarded = rewarded,
               multiplier = multiplier,
               timeConfig = "2,5,10",
           },
    ];
}
