/*
 * Runs the attribution service over a scripted SDK that writes its calls to Layer.Diary and lets
 * the test decide when campaign data arrives. Start installs the SDK and the listeners, starts the
 * layer and then touches the service. The tests follow campaign data from the callback into the
 * saved record and the events, and level and advert reports from the game to the SDK.
 */
using Newtonsoft.Json.Linq;

namespace SdkTests;

public class AttributionTests
{
    sealed class Sdk : IAttributionSdk
    {
        /// <summary>
        /// Kept from Init, so that a test can deliver the data later, as a network answer would
        /// come.
        /// </summary>
        public Action<string>? OnData;
        public readonly List<AdRevenue> Revenues = [];

        public void Init(string devKey, string appId, Action<string> onData, Action<string> onFail) => OnData = onData;

        public void SetCustomerUserId(string id) { }

        public void SetConsent(bool? agreed) => Layer.Diary.Add($"consent {agreed}");

        public void Start() => Layer.Diary.Add("start");

        public string GetId() => "af-1";

        public void SendEvent(string name, IReadOnlyDictionary<string, string>? values) =>
            Layer.Diary.Add($"{name} {(values == null ? "-" : string.Join(' ', values.Values))}");

        public void LogAdRevenue(AdRevenue revenue) => Revenues.Add(revenue);
    }

    [Fact]
    public void WhereThePlayerCameFromIsKeptToldAndApplied() => Rig.Run(() =>
    {
        var sdk = new Sdk();
        Start(sdk);
        // An unanswered consent is null and formats as nothing, hence the trailing space. No
        // "start" has been written at this point.
        Assert.Equal(["af_login -", "consent "], Layer.Diary);
        // "yes" is not a boolean, so isFirstLaunch is expected to be false while the other fields
        // are still read.
        sdk.OnData!("""{"campaign_id":"123","campaign":"spring","is_first_launch":"yes","cost_cents_USD":2.5}""");
        Rig.Frames();
        var record = GameData4Appsflyer.Instance;
        Assert.Equal(("123", "spring", false, 2.5), (record.campaignID, record.campaignName, record.isFirstLaunch, record.costCentsUsd));
        Assert.Equal(["af_login -", "consent ", "campaign 123", "mmp started"], Layer.Diary);

        GameEvent<bool>.Emit(Const.UMP_COMPLETE_EVENT, true);
        Assert.Equal("af-1", MySingletonService.Instance<AppsFlyerInfoService>().GetInfo()["appsflyer_id"]);
        Rig.Restart();
        // The new SDK delivers no data, so "spring" must come from what was kept before the
        // restart.
        Start(new Sdk());
        Assert.Contains("campaign 123", Layer.Diary);
        Assert.Equal("spring", MySingletonService.Instance<AppsFlyerInfoService>().GetInfo()["appsflyer_campaign"]);
    });

    [Fact]
    public void LevelsAndAdvertsAreReported() => Rig.Run(() =>
    {
        var sdk = new Sdk();
        Start(sdk);
        Layer.Diary.Clear();
        GameEvent<(string, string, int)>.Emit(ZLevelManager.EVENT_BUS_LEVEL_COMPLETE, ("7", "60", 120));
        TarvikMmpLog.LogEvent("plain");
        // Of the event's three items only "7" and 120 are reported; "60" is left out.
        Assert.Equal([$"af_level_achieved 7 120 {SystemInformation.Device.DeviceUUID}", "plain -"], Layer.Diary);

        TarvikMmpLog.LogKvn("native", null, null, 1_500_000, null, null);
        TarvikMmpLog.LogRevenue("net", "inter", 0.5, null, "shop");
        // The native amount is in millionths: 1,500,000 becomes 1.5. The missing network and
        // currency become "admob" and "USD".
        Assert.Equal(("admob", "USD", 1.5), (sdk.Revenues[0].MonetizationNetwork, sdk.Revenues[0].Currency, sdk.Revenues[0].Revenue));
        Assert.Equal(["ad_format"], sdk.Revenues[1].Extras.Keys);
    });

    [Fact]
    public void WithoutAServiceNothingIsMade() => Rig.Run(() =>
    {
        Layer.Start();
        TarvikMmpLog.LogEvent("none");
        Assert.True(TarvikAppsflyerService.IsNull && FirebaseInit.IsNull && GooglePlayGamesController.IsNull);
    });

    static void Start(Sdk sdk)
    {
        // The SDK and listeners go in before the service is touched, so that events raised while
        // it comes up reach the diary.
        TarvikAppsflyerService.Sdk = sdk;
        GameEvent<string?>.Register(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, id => Layer.Diary.Add("campaign " + id));
        GameEvent.Register("tarvik_mmp_started", () => Layer.Diary.Add("mmp started"));
        Layer.Start();
        _ = TarvikAppsflyerService.Instance;
    }
}
