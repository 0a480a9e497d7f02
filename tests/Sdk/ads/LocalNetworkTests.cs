/*
 * Plays adverts on a local network and checks what its three faces tell: the mediation, the second
 * network's API and the pool. Each test starts the network with a script of prices and mishaps,
 * subscribes, loads, and moves time on with Rig. Events are gathered as short texts in one list,
 * so a comparison covers their order and number as well as their content.
 */
using Tarvik.Ads;

namespace SdkTests;

public class LocalNetworkTests
{
    const string Unit = "0123456789abcdef";

    static readonly Dictionary<string, string> NoExtras = [];

    /// <summary>
    /// Each name turns one share of the script fully on through the local function Share, and an
    /// empty name leaves them all at 0, which is the normal show. A silent show tells nothing,
    /// unless silentSeconds is set: then everything comes after 10 seconds, within the 12 that the
    /// test waits.
    /// </summary>
    [Theory]
    [InlineData("", "displayed, paid, reward, hidden")]
    [InlineData("late reward", "displayed, paid, hidden, reward")]
    [InlineData("closed early", "displayed, paid, hidden")]
    [InlineData("fails", "failed")]
    [InlineData("silent", "")]
    [InlineData("told late", "displayed, paid, reward, hidden")]
    public void AShowIsToldInItsOrder(string how, string expected) => Rig.Run(() =>
    {
        var mediation = LocalAdNetwork.Start(new LocalAdScript
        {
            lateReward = Share("late reward"),
            closedEarly = Share("closed early"),
            showFails = Share("fails"),
            silent = how is "silent" or "told late" ? 1 : 0,
            silentSeconds = 10 * Share("told late"),
        }).Mediation;
        List<string> heard = [], pauses = [];
        App.PauseChanged += paused => pauses.Add(paused ? "away" : "back");
        mediation.Displayed += (_, _, _) => heard.Add("displayed");
        mediation.RevenuePaid += (_, _, _) => heard.Add("paid");
        mediation.RewardReceived += (_, _, _) => heard.Add("reward");
        mediation.Hidden += (_, _, _) => heard.Add("hidden");
        mediation.DisplayFailed += (_, _, _, _) => heard.Add("failed");

        mediation.Load(AdType.Reward, Unit);
        Rig.Until(() => mediation.IsReady(AdType.Reward, Unit));
        mediation.Show(AdType.Reward, Unit, "hint");
        // Nothing may be told from inside Show itself; the events come once time moves on.
        Assert.Empty(heard);
        Rig.Seconds(12);
        Assert.Equal(expected, string.Join(", ", heard));
        Assert.Equal(how is "fails" or "silent" or "told late" ? [] : ["away", "back"], pauses);
        // A load is good for one show, even one that failed.
        Assert.False(mediation.IsReady(AdType.Reward, Unit));

        double Share(string name) => how == name ? 1 : 0;
    });

    /// <summary>
    /// The price is for a thousand shows, so the revenue of one is 0.008 and is multiplied back to
    /// 8. A floor of 8.01 is above it and gets the script's error, while a floor of 8 is met. After
    /// 61 seconds the advert has outlived its 60, and offline the answer is NoNetwork even without
    /// a floor.
    /// </summary>
    [Fact]
    public void ALoadAnswersByPriceConnectionAndAge() => Rig.Run(() =>
    {
        var network = LocalAdNetwork.Start(new LocalAdScript { prices = { [Unit] = 8 }, expiresAfter = 60, errors = ["NetworkTimeout"] });
        var mediation = network.Mediation;
        List<string> heard = [];
        mediation.Loaded += (_, _, info) => heard.Add($"{info.Revenue * 1000:0.##}");
        mediation.LoadFailed += (_, _, error) => heard.Add($"{error.Code}");
        Load(floor: "8.01");
        Load(floor: "8");
        Rig.Seconds(61);
        Assert.False(mediation.IsReady(AdType.Interstitial, Unit));
        network.Script.offline = true;
        Load(floor: null);
        Assert.Equal(["NetworkTimeout", "8", "NoNetwork"], heard);

        // The floor has to be set before Load, which compares it with the price; null stands for
        // no floor.
        void Load(string? floor)
        {
            mediation.SetUnitExtra(AdType.Interstitial, Unit, "jC7Fp", floor);
            mediation.Load(AdType.Interstitial, Unit);
            Rig.Seconds(2);
        }
    });

    /// <summary>
    /// The first load asks for 421, just above the price of 4.2 in hundredths, and is refused; the
    /// second has no floor. One show is worth 4.2 / 1000 = 0.0042, which is 4200 micros. Showing
    /// the same advert again only adds a failure, with no second payment or reward.
    /// </summary>
    [Fact]
    public void TheSecondNetworksAdvertIsShownOnce() => Rig.Run(() =>
    {
        var ads = LocalAdNetwork.Start(new LocalAdScript { prices = { ["ca-app-pub-1/2"] = 4.2 } }).MobileAds;
        IMobileAd? ad = null;
        MobileAdError? refused = null;
        ads.LoadRewarded("ca-app-pub-1/2", new Dictionary<string, string> { ["rusd"] = "421" }, (_, error) => refused = error);
        ads.LoadRewarded("ca-app-pub-1/2", NoExtras, (found, _) => ad = found);
        Rig.Seconds(2);
        Assert.NotNull(refused);
        Assert.Equal("0.0042", ad!.Response.Extras["ad_value_string"]);

        List<string> heard = [];
        ad.Opened += () => heard.Add("opened");
        ad.Paid += value => heard.Add($"{value.Micros}");
        ad.Closed += () => heard.Add("closed");
        ad.Failed += _ => heard.Add("failed");
        ad.Show((_, _) => heard.Add("reward"));
        Assert.False(ad.CanShow);
        Rig.Seconds(6);
        ad.Show();
        Rig.Frames(2);
        Assert.Equal(["opened", "4200", "reward", "closed", "failed"], heard);
    });

    /// <summary>
    /// The pool's advert wins when its price beats the mediation's own, 9 against 5 but not 3
    /// against 5. The slot is claimed by the asking, even where the pool then loses. A hollow
    /// advert wins the load and fails at the show, and so does one whose slot is released in
    /// between. The pool hears of 9000 micros only after a real show of its advert.
    /// </summary>
    [Theory]
    [InlineData(9, 5, 0, "DFPoolNetwork", PoolSlotState.Claimed)]
    [InlineData(9, 5, 0, "DFPoolNetwork", PoolSlotState.Claimed, true)]
    [InlineData(3, 5, 0, "Local", PoolSlotState.Claimed)]
    [InlineData(9, 5, 1, "DFPoolNetwork", PoolSlotState.HollowClaimed)]
    public void TheMediationAsksThePool(
        double pooled, double own, double hollow, string winner, PoolSlotState state, bool released = false) => Rig.Run(() =>
    {
        var network = LocalAdNetwork.Start(new LocalAdScript { prices = { ["pooled"] = pooled, [Unit] = own }, hollow = hollow });
        var listener = new PoolListener();
        network.Pool.Init(listener, debugLog: false, adValueInMicros: false);
        network.Pool.LoadAd(0, 7, "pooled", 1, "", "");
        Rig.Seconds(2);
        // The slot is bound to handle 7 before the mediation loads, because the load finds the
        // pooled advert through the slot's name.
        Assert.True(network.Pool.BindSlot("slot", 7));
        AdInfo? loaded = null;
        bool failed = false;
        network.Mediation.Loaded += (_, _, info) => loaded = info;
        network.Mediation.DisplayFailed += (_, _, _, _) => failed = true;
        network.Mediation.SetUnitLocalExtra(AdType.Interstitial, Unit, "dfpool_slot_id", "slot");
        network.Mediation.Load(AdType.Interstitial, Unit);
        Rig.Seconds(2);
        Assert.Equal((winner, state), (loaded!.NetworkName, network.Pool.GetSlotState("slot")));
        if (released)
            network.Pool.ReleaseSlot("slot");
        network.Mediation.Show(AdType.Interstitial, Unit);
        Rig.Seconds(6);
        Assert.Equal(hollow > 0 || released, failed);
        Assert.Equal(winner != "Local" && !failed ? ["loaded 7", "paid slot 7 9000"] : ["loaded 7"], listener.Heard);
    });

    /// <summary>
    /// Failures are noted too, so an unexpected one would upset the comparison.
    /// </summary>
    sealed class PoolListener : IAdPoolListener
    {
        public readonly List<string> Heard = [];

        public void OnAdLoaded(int handle, double valueUsd, string source, string responseId) => Heard.Add($"loaded {handle}");

        public void OnAdFailed(int handle, int code, string message, string responseId) => Heard.Add($"failed {handle}");

        public void OnAdPaid(string slotId, int handle, long micros, string currency, int precision, string source) =>
            Heard.Add($"paid {slotId} {handle} {micros}");
    }
}
