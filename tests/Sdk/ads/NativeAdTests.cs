/*
 * Checks the native adverts of KvnAdManager: how their units and price floors are chosen, when
 * they load, and how a show comes to its end. Started puts a FakeNativeAds in the plug-in's place,
 * delivers the server's settings and starts the manager, after which the first unit has been
 * requested. Tests answer the requests recorded in Made, in the order they were made, and use
 * Shown to ask for an advert and learn whether its caller was answered. Time moves when the test
 * calls Rig.Seconds or Rig.Frames, so the timeouts are reached without waiting.
 */
using Tarvik.Ads;
using Tarvik.Services.RemoteConfigCms;

namespace SdkTests;

public class NativeAdTests
{
    /// <summary>For interstitials alone: d, and above it f1 and f2.</summary>
    internal const string Units =
        """{"interstitial":{"isEnable":true,"adIds":["d","f1","f2"],"adMultipliers":["0","1.5","3"],"ratioTemplate":null}}""";

    static KvnAdManager Manager => KvnAdManager.Instance;

    /// <summary>
    /// Ids and multipliers are paired by position, and the result is sorted by multiplier. In the
    /// first row the empty id uses up the 2, so c has no multiplier and is dropped. In the second c
    /// is dropped as another 0, d as negative and e as no number. A multiplier as large as 1e60 is
    /// dropped too.
    /// </summary>
    [Theory]
    [InlineData("a, b ,,c", "0,1.5,2", "a 0,b 1.5")]
    [InlineData("a,b,c,d,e", "2,0,0,-1,x", "b 0,a 2")]
    [InlineData("a,b", "1e-1,1;5", "a 0.1")]
    [InlineData("a", "1e60", "")]
    public void TheLadderIsReadEntryByEntry(string ids, string multipliers, string ladder)
    {
        var config = new KvnAdUnitConfig { adIds = [.. ids.Split(',')], adMultipliers = [.. multipliers.Split(',')] };
        Assert.Equal(ladder, string.Join(',', config.BuildLadder().Select(entry => $"{entry.adUnitId} {entry.multiplier}")));
    }

    [Fact]
    public void TheCloseButtonLiesApartFromTheOneToTheStore() => Rig.Run(() =>
    {
        // When no index has a weight, the first one that isn't excluded is taken.
        Assert.Equal((0, 1, 0), (Drawn([0, 0]), Drawn([0, 0], excluded: 0), Drawn([0, 0], excluded: 1)));
        // The draw is random, hence the repetition. Zero and negative weights must never be drawn,
        // an excluded one not even at the greatest weight, and two weights of int.MaxValue must
        // not spoil the draw by overflowing their sum.
        for (int i = 0; i < 50; i++)
        {
            Assert.Equal(2, Drawn([0, -5, 3, 0]));
            Assert.Equal(1, Drawn([0, 1, int.MaxValue, 0], excluded: 2));
            Assert.InRange(Drawn([int.MaxValue, int.MaxValue, 0, 0]), 0, 1);
        }

        static int Drawn(int[] weights, int excluded = -1) => KvnAdLayout.GetRandomWeightedIndex(weights, excluded);
    });

    /// <summary>
    /// With the filter on, nothing is requested until a campaign id arrives that equals an entry of
    /// the list split at the semicolons. The leading space in the second row is enough to miss.
    /// </summary>
    [Theory]
    [InlineData("222", true)]
    [InlineData(" 222", false)]
    [InlineData("", false)]
    public void ACampaignsPlayersAloneSeeThem(string campaign, bool loads) => Rig.Run(() =>
    {
        var ads = Started(new() { ["moMulEnableCampaignFilter"] = true, ["moMulListCampaignIdsConfigs"] = "111;222" });
        Assert.Empty(ads.Made);
        GameEvent<string?>.Emit(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, campaign);
        Assert.Equal(loads, ads.Made.Count > 0);
    });

    [Fact]
    public void WithoutSettingsNothingLoads() => Rig.Run(() =>
    {
        var ads = new FakeNativeAds();
        Layer.Start();
        Manager.InitKvnAd();
        Rig.Seconds(61);
        Assert.Empty(ads.Made);
        Assert.False(Manager.IsNativeReady(KvnAdType.Interstitial));
    });

    /// <summary>
    /// The first unit has multiplier 0 and is requested without a floor. Its 0.002 for one
    /// impression is 2 for a thousand, or 200 in hundredths; times 1.5 and 3 this gives the floors
    /// 300 and 600. Until it is filled there is nothing to multiply, so f1 and f2 wait for it.
    /// </summary>
    [Fact]
    public void FloorsAreMultiplesOfWhatTheFirstUnitEarns() => Rig.Run(() =>
    {
        var ads = Started();
        Assert.Equal(("d", null), (ads.Made.Single().Unit, ads.Made[0].Floor));
        ads.Made[0].Fill(0.002);
        Assert.Equal(["d", "f1"], ads.Made.Select(ad => ad.Unit));
        Rig.Seconds(0.2);
        Assert.Equal([null, "300", "600"], ads.Made.Select(ad => ad.Floor));
        // The units above the first are requested about a tenth of a second apart, not together.
        Assert.InRange(ads.Made[2].LoadedAt - ads.Made[1].LoadedAt, 0.1, 0.12);

        // The best is shown, though it came last, and whatever is gone is loaded again.
        ads.Made[1].Fill(0.004);
        ads.Made[2].Fill(0.009);
        Assert.True(Shown(out var done));
        Assert.True(ads.Made[2].Shown);
        // While one advert is up, a second show isn't started and its caller is answered within
        // the call.
        Assert.False(Shown(out var second) || !second());
        ads.Made[2].Close();
        Assert.True(done() && ads.Made[2].Destroyed);
    });

    /// <summary>
    /// Multiples of zero would be no floors, so f1 and f2 aren't requested at all.
    /// </summary>
    [Fact]
    public void AUnitOfUnknownWorthHasNoFloorsAboveIt() => Rig.Run(() =>
    {
        var ads = Started();
        ads.Made[0].Fill(0);
        Rig.Seconds(1);
        Assert.Single(ads.Made);
    });

    [Fact]
    public void ALoadWithoutAnAnswerHasFailedAfterAMinute() => Rig.Run(() =>
    {
        var ads = Started();
        int failed = 0;
        Manager.OnNativeAdLoadFailed += _ => failed++;
        Rig.Seconds(59);
        // Asking for a show while the load is pending must not start another load, which the count
        // below confirms.
        Assert.False(Shown(out _));
        Assert.Equal((0, 1), (failed, ads.Made.Count));
        Rig.Seconds(2);
        Assert.Equal(1, failed);
        // The answer comes after the load was given up, so the advert must not become ready.
        ads.Made[0].Fill(1);
        Assert.False(Manager.IsNativeReady(KvnAdType.Interstitial));
        Assert.False(Shown(out _));
        Assert.Equal(2, ads.Made.Count);
    });

    [Fact]
    public void AnAdvertThatNeverEndsIsTakenDown() => Rig.Run(() =>
    {
        var ads = Started();
        ads.Made[0].Fill(0.001);
        Shown(out var done);
        Rig.Seconds(61);
        // After a minute the advert is hidden first, and the caller is answered within the next
        // two seconds.
        Assert.Equal((true, false), (ads.Made[0].Hidden, done()));
        Rig.Seconds(2);
        Assert.True(done());
        // A close that comes this late must not cause yet another request: d was requested once at
        // the start and once as a replacement.
        ads.Made[0].Close();
        Assert.Equal(2, ads.Of("d").Length);
    });

    [Fact]
    public void AnImpressionIsReportedWhereItsCurrencyCounts() => Rig.Run(() =>
    {
        using var platform = new FakePlatform();
        var ads = Started();
        ads.Made[0].Fill(0.001);
        // The interstitial given here reports its end at once, so the native advert follows
        // directly. That is why the record below says after_interstitial.
        Manager.ShowInterstitialThenNative(callbacks => callbacks.OnHidden(), null, null, "win");
        // Two million millionths make 2. The currency is matched without regard to case, while the
        // euros further down are logged and left out of the sum.
        ads.Made[0].Pay(2_000_000, "usd");
        Rig.Frames();
        var earned = GameData4AdInfo.Instance.adTypeToInfo![AdType.Native];
        Assert.Equal((2, 1), (earned.ltv, earned.count));
        var record = platform.Flushed("ads_data").Single();
        Assert.Equal(("win", "after_interstitial", "AdMob", 2.0),
            ((string?)record["adWhere"], (string?)record["adWhen"], (string?)record["adNetwork"], (double)record["adRev"]!));

        Rig.ExpectLog("Native paid bằng EUR");
        ads.Made[0].Pay(1_000_000, "EUR");
        Rig.Frames();
        Assert.Equal(2, earned.ltv);
    });

    [Fact]
    public void APluginThatThrowsEndsItsShow() => Rig.Run(() =>
    {
        Rig.ExpectLog("the native advert plug-in failed");
        var ads = Started();
        // Set after the first request, so that one goes out normally and the failures begin with
        // the floors.
        ads.Broken = true;
        ads.Made[0].Fill(0.001);
        // Asked once more, without the floor.
        Assert.True(ads.Made[1] is { Floor: null, LoadedAt: > 0 });
        ads.Made[1].Fill(0.002);
        // The show counts as begun although the plug-in throws, since its caller hears of the end
        // in a later frame, not within the call.
        Assert.True(Shown(out var done));
        Rig.Frames();
        Assert.True(done());
    });

    [Fact]
    public void ALostAdvertEndsWhenThePlayerIsBack() => Rig.Run(() =>
    {
        var ads = Started();
        ads.Made[0].Fill(0.001);
        Manager.SetNativeShowCompletionTimeout(0);
        Shown(out var done);
        Return();
        // Coming back doesn't end the show at once. Half a second is left in which the advert
        // could still report its own close.
        Assert.False(done());
        Rig.Seconds(0.5);
        Assert.True(done());

        // Somebody else's advert is gone, and the black screen with it. Otherwise that is left to whoever put it up.
        Manager.ShowKvnOverlaySafely();
        Return();
        Assert.True(KvnAdOverlay.Instance.Node.Active);
        // Marks the coming absence as caused by a native advert; without this call the overlay
        // stayed up through the same return.
        Manager.BeginNativePause();
        Return();
        Assert.False(KvnAdOverlay.Instance.Node.Active);

        // Leaves the game and comes back, with a few frames on either side so that both changes
        // are noticed.
        static void Return()
        {
            App.SetPaused(true);
            Rig.Frames(5);
            App.SetPaused(false);
            Rig.Frames(5);
        }
    });

    /// <summary>The server's settings are there, and the first load is under way.</summary>
    internal static FakeNativeAds Started(Dictionary<string, object?>? more = null)
    {
        // The fake has to be in place before the manager starts, and the settings must have
        // arrived before InitKvnAd. Entries of more replace the defaults of the same key, as the
        // campaign test does to switch the filter on.
        var ads = new FakeNativeAds();
        Layer.Start();
        Dictionary<string, object?> values = new()
        {
            ["moMulKvnAdsConfigsVer2"] = Units,
            ["moMulEnableCampaignFilter"] = false,
        };
        foreach (var (key, value) in more ?? [])
            values[key] = value;
        new SCRemoteConfigs { configs = values }.OnData();
        Manager.InitKvnAd();
        Rig.Frames();
        return ads;
    }

    /// <summary>Whether a native advert came up, and whether its caller has been answered since.</summary>
    static bool Shown(out Func<bool> done)
    {
        bool over = false;
        // Read before the call, because showing uses the advert up. The result is false as well if
        // the caller was answered during the call, so true means that a show is still open; done
        // can be asked again later.
        bool ready = Manager.IsNativeReady(KvnAdType.Interstitial);
        Manager.ShowTrackedNativeByType(KvnAdType.Interstitial, () => over = true);
        done = () => over;
        return ready && !over;
    }
}
