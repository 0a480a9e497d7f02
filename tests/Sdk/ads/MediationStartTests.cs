/*
 * Checks which advert network the game starts with, when it starts, and what it is told
 * beforehand. The choice rests on the settings, the campaign that brought the player and the
 * server's values, so each test puts these in place before StartNetwork, after which the choice
 * stands. Adverts.Prepare sets up the settings and leaves that call to the test. Later tests cover
 * a start held back by the game, a campaign name fetched over HTTP, refused writes to disk and
 * units declared by other modules.
 */
using Tarvik.Ads;

namespace SdkTests;

public class MediationStartTests
{
    static readonly object both = new { useMax = true, useIronSource = true };

    /// <summary>
    /// Each row holds a label, the settings, the campaign's id and name, the server's values and
    /// the expected network. The campaign goes before the server: "x_and_ap_y_ios_is_" leads to Max
    /// although mediationDefault is 1, while "summer" has no mark and follows the 1 to LevelPlay.
    /// The id list is split at semicolons without trimming, so "99; 123" holds " 123", which isn't
    /// "123".
    /// </summary>
    public static TheoryData<string, object, string?, string?, object?, MediationType> Choices => new()
    {
        { "the first mediation alone", new { useMax = true }, null, null, null, MediationType.Max },
        { "the second network by the server's word", new { useMax = true }, null, null, new { mediationDefault = 2 }, MediationType.Admob },
        { "the second mediation alone", new { useIronSource = true }, null, null, null, MediationType.LevelPlay },
        { "no campaign", both, null, null, null, MediationType.Max },
        { "no campaign, by the server's word", both, null, null, new { mediationDefault = 1 }, MediationType.LevelPlay },
        { "a listed campaign", both, "123", null, new { appsflyerCampaignIdsForIronSource = "99;123" }, MediationType.LevelPlay },
        { "a blank is part of the id", both, "123", null, new { appsflyerCampaignIdsForIronSource = "99; 123" }, MediationType.Max },
        { "a name, in any letters", both, null, "Summer_AND_IS_Test", null, MediationType.LevelPlay },
        { "a name with both marks", both, null, "x_and_ap_y_ios_is_", new { mediationDefault = 1 }, MediationType.Max },
        { "a name without a mark", both, null, "summer", new { mediationDefault = 1 }, MediationType.LevelPlay },
    };

    [Theory]
    [MemberData(nameof(Choices))]
    public void TheCampaignOrTheServerChoosesTheNetwork(
        string _, object settings, string? id, string? name, object? values, MediationType expected) =>
        Adverts.Prepare(settings, ads =>
        {
            Tell(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, id);
            Tell(TarvikAppsflyerService.CAMPAIGN_NAME_EVENT, name);
            // A second name must not replace the first; the expected network belongs to the first
            // one.
            Tell(TarvikAppsflyerService.CAMPAIGN_NAME_EVENT, name == null ? null : "later");
            ads.StartNetwork();
            Assert.Equal(expected, Adverts.Hub.CurrentMediationType);
            // The server's later word changes nothing: another network's service was never started.
            Ladders.Push(0, new { mediationDefault = 2 });
            var services = new Dictionary<MediationType, Type>
            {
                [MediationType.Max] = typeof(TarvikMaxService),
                [MediationType.LevelPlay] = typeof(TarvikIronSourceService),
                [MediationType.Admob] = typeof(TarvikGmaService),
            };
            // IsType accepts the exact class alone, so a wrong service fails here even if it
            // shares a base class.
            Assert.IsType(services[expected], Adverts.Hub.GetAdsService());
            Assert.Equal(expected == MediationType.Max, TarvikMaxService.Current != null);
        }, values);

    [Fact]
    public void NothingStartsBeforeThePlayersConsentOrWithoutANetwork()
    {
        Adverts.Prepare(new { useMax = true }, _ =>
        {
            // StartNetwork is not called here: time alone must not start the service.
            Rig.Seconds(20);
            Assert.Null(TarvikMaxService.Current);
        });
        Adverts.Prepare(null, ads =>
        {
            bool started = false;
            Adverts.Hub.onInitialized = () => started = true;
            ads.StartNetwork();
            Assert.False(started);
        });
    }

    [Fact]
    public void TheGameMayHoldTheStartBack() => Adverts.Prepare(new { useMax = true, manualInit = true }, ads =>
    {
        int started = 0;
        Adverts.Hub.onInitialized = () => started++;
        ads.StartNetwork();
        Assert.Null(TarvikMaxService.Current);
        Adverts.Hub.InitMediation();
        // The second call must change nothing, or onInitialized would be counted twice.
        Adverts.Hub.InitMediation();
        Assert.Equal(1, started);
    });

    /// <summary>
    /// Only a reply of 200 with readable JSON counts. A page of HTML, or status 500 with a good
    /// body, leaves the name unknown, and with both networks on and no word from the server that
    /// means Max.
    /// </summary>
    [Theory]
    [InlineData(200, """{"campName":"x_and_is_1","firstDataTime":"2024-03-09"}""", MediationType.LevelPlay)]
    [InlineData(200, "<html>", MediationType.Max)]
    [InlineData(500, """{"campName":"x_and_is_1"}""", MediationType.Max)]
    [InlineData(null, "", MediationType.Max)]
    public async Task ThePublisherKnowsTheCampaignsName(int? status, string body, MediationType expected)
    {
        using var publisher = new OneReply(status, body);
        Adverts.Prepare(both, ads =>
        {
            // Just the id is told, so the name has to be fetched. The slash in it shows the
            // escaping: it must arrive as %2F, or it would split the path.
            Tell(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, "a/b");
            ads.StartNetwork();
            // The reply comes in on a worker thread. A LevelPlay outcome shows in the type, a Max
            // outcome in its running service, so the wait ends on either.
            Rig.UntilWorkersDo(() => Adverts.Hub.CurrentMediationType == MediationType.LevelPlay || TarvikMaxService.Current != null);
            Assert.Equal(expected, Adverts.Hub.CurrentMediationType);
        }, ads: new { campaignHost = publisher.Address, campaignKey = "key" });
        if (status != null)
        {
            string request = await publisher.Request;
            Assert.StartsWith("GET /api/v1/client/appsflyer-camp-cpi/a%2Fb?packageName=com.tarvik.velmora&platform=android ", request);
            Assert.Contains("Client-Key: key", request);
        }
    }

    [Fact]
    public void ANewCampaignIsToldOnce() => Adverts.Prepare(Adverts.Units, ads =>
    {
        GameData4Appsflyer.Instance.campaignID = "123";
        ads.StartNetwork();
        Assert.Equal($"{TarvikMaxService.EncodeStringToInt("123")}", ads.Mediation.Extras["segment 1"]);
        // The campaign is saved once told, which lets a later start see that it isn't new.
        Assert.Equal("123", SaveLoadHandler.Load("key_for_segment_max", ""));
        Assert.Null(ads.Mediation.Declared);
    });

    [Fact]
    public void AFullDiskKeepsNoAdvertBack() => Adverts.Prepare(Adverts.Units, ads =>
    {
        string[] keys = ["key_for_segment_max", "TARVIK_LIST_AD_BID_FLOORS", TarvikUMP.TARVIK_UMP_IS_IN_EUROPE];
        // Writes are refused before anything is saved, and stay so through consent, start and the
        // arrival of the bid floors.
        List<IDisposable> refusals = [.. keys.Select(key => Rig.RefuseWrites(SaveLoadHandler.PathOf(key)))];
        GameData4Appsflyer.Instance.campaignID = "123";
        LocalAdNetwork.Start(new LocalAdScript { consentRequired = true });
        // Assigned after LocalAdNetwork.Start, so that the fake whose Loads are read below is the
        // one in use.
        AdNetworks.Mediation = ads.Mediation;
        TarvikUMP.AutoCreate();
        Rig.Seconds(1);
        ads.StartNetwork();
        Assert.Contains("inter", ads.Mediation.Loads.Select(load => load.Unit));
        Ladders.Receive(rewarded: [0], interstitial: null);

        refusals.ForEach(refusal => refusal.Dispose());
        // Nothing is told or received again: the failed writes must be repeated by themselves once
        // the disk accepts them.
        Rig.Seconds(6);
        Assert.All(keys, key => Assert.True(SaveLoadHandler.ExistsKey(key)));
    });

    [Fact]
    public void OtherModulesUnitsAreDeclaredWithTheOwn() => Adverts.Prepare(Adverts.Units, ads =>
    {
        // Has to come before StartNetwork, which gathers the units. The others' come first,
        // trimmed and without doubles: " extra " becomes "extra", and "reward", also the game's
        // own, is listed once. The banner and open units are declared but stay out of
        // disable_b2b_ad_unit_ids.
        MaxPreInitAdUnits.Register("test", null, (inter, reward) =>
        {
            inter.Add(" extra ");
            reward.Add("reward");
        });
        ads.StartNetwork();
        Assert.Equal(["extra", "reward", "inter", "banner", "open"], ads.Mediation.Declared);
        Assert.Equal("extra,reward,inter", ads.Mediation.Extras["disable_b2b_ad_unit_ids"]);
        Assert.Equal("true", ads.Mediation.Extras["extra disable_auto_retries"]);
        Assert.True(MaxPreInitAdUnits.IsAfterInitDone);
    });

    static void Tell(string name, string? value)
    {
        // A null in a row means the event is not sent at all, which differs from sending it with
        // an empty value.
        if (value != null)
            GameEvent<string?>.Emit(name, value);
    }
}
