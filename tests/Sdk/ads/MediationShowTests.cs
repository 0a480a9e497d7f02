/*
 * Checks which advert answers a wish to show one, and what the game hears back. Fill makes an
 * advert ready, Interstitial and Rewarded ask for it as the game would, and Play carries it
 * through to its close. ads.Answers collects the callbacks to the game and ads.Rules.Closed the
 * shows reported to the rules. ExtraSource stands beside the mediation as a second supplier, to
 * test the choice between the two by revenue.
 */
using Tarvik.Ads;

namespace SdkTests;

public class MediationShowTests
{
    [Fact]
    public void AnInterstitialIsLoadedShownAndCounted() => Adverts.Run(ads =>
    {
        Assert.Contains(ads.Mediation.Loads, load => load.Unit == "inter");
        ads.Fill(AdType.Interstitial);
        ads.Mediation.Loads.Clear();
        ads.Interstitial();
        Assert.Equal(["inter win"], ads.Mediation.Shown);
        // The advert is still on screen; the answer waits for its close.
        Assert.Empty(ads.Answers);
        ads.Play(AdType.Interstitial);
        Assert.Equal(["closed"], ads.Answers);
        Assert.Equal(["Interstitial win"], ads.Rules.Closed);
        Assert.Equal(1, Adverts.Hub.NumberShowInterstitial);
        // Loads was cleared after the fill, so this one load is for the next advert, asked for
        // when the shown one was over.
        Assert.Equal("inter", ads.Mediation.Loads.Single().Unit);
    });

    [Theory]
    [InlineData(true, true, "rewarded")]
    [InlineData(true, false, "rewarded")]
    [InlineData(false, true, "not rewarded")]
    public void ARewardComesOnlyWhenItWasEarned(bool earned, bool toldBeforeTheClose, string answer) => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Reward);
        ads.Rewarded();
        ads.Play(AdType.Reward, earned, toldBeforeTheClose);
        Assert.Equal([answer], ads.Answers);
        Assert.Equal(earned ? ["Reward hint"] : [], ads.Rules.Closed);
    });

    [Fact]
    public void WithoutAnAdvertAWishFailsAndTheNextOneLoads() => Adverts.Run(ads =>
    {
        ads.Mediation.Loads.Clear();
        ads.Interstitial();
        ads.Rewarded();
        Assert.Equal(["failed", "not rewarded"], ads.Answers);
        // Each failed wish asks for its own type at once; no time passes in this test.
        Assert.Equal(["inter", "reward"], ads.Mediation.Loads.Select(load => load.Unit));
    });

    [Fact]
    public void AShowThatFailsIsAnsweredAndTheNextOneLoads() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Interstitial);
        ads.Interstitial();
        ads.Mediation.Loads.Clear();
        ads.Mediation.FailShow(AdType.Interstitial, "inter");
        // Well short of the 2 s that a refused load waits: a failed show doesn't go through that
        // delay.
        Rig.Seconds(0.6);
        Assert.Equal(["failed"], ads.Answers);
        Assert.Single(ads.Mediation.Loads);
    });

    [Fact]
    public void ASecondWishFailsWhileAnAdvertIsOn() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Interstitial);
        ads.Fill(AdType.Reward);
        ads.Interstitial();
        ads.Rewarded();
        Assert.Equal(["not rewarded"], ads.Answers);
        ads.Play(AdType.Interstitial);
        // The refused wish leaves the running advert alone, which still gives its own answer at
        // the close.
        Assert.Equal(["not rewarded", "closed"], ads.Answers);
    });

    /// <summary>
    /// The interstitial has to earn strictly more and be allowed: 0.02 against 0.01 replaces the
    /// rewarded advert, a tie at 0.01 does not. It keeps the place "hint", and its close counts as
    /// the reward.
    /// </summary>
    [Theory]
    [InlineData(0.01, 0.02, true, "inter")]
    [InlineData(0.01, 0.01, true, "reward")]
    [InlineData(0.01, 0.02, false, "reward")]
    public void AnInterstitialThatEarnsMoreTakesTheRewardedAdvertsPlace(double reward, double inter, bool allowed, string shown) => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Reward, reward);
        ads.Fill(AdType.Interstitial, inter);
        ads.Rewarded(interstitialInstead: allowed);
        Assert.Equal([shown + " hint"], ads.Mediation.Shown);
        ads.Play(shown == "inter" ? AdType.Interstitial : AdType.Reward);
        Assert.Equal(["rewarded"], ads.Answers);
    });

    [Theory]
    [InlineData(0.01, 0.01, true)]
    [InlineData(0.01, 0.02, false)]
    [InlineData(null, 0.0, false)]
    public void TheMediationsOwnAdvertWinsATie(double? own, double extra, bool ownIsShown) => Adverts.Run(ads =>
    {
        var source = new ExtraSource(extra);
        SecondaryAdSource.Register(source);
        if (own is { } revenue)
            ads.Fill(AdType.Interstitial, revenue);
        Assert.Equal(ownIsShown ? "net" : "extra", Adverts.Hub.GetReadyInterstitialInfo()!.adNetwork);
        ads.Interstitial();
        // Hidden is set by ExtraSource.Show, so null means that the extra source was not asked to
        // show.
        Assert.Equal(ownIsShown, source.Hidden == null);
        source.Hidden?.Invoke();
        if (ownIsShown)
            ads.Play(AdType.Interstitial);
        Rig.Seconds(1);
        Assert.Equal(["closed"], ads.Answers);
    });

    [Fact]
    public void ABreakComesFirstAndTheAdvertEvenWithoutItsPopup() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Interstitial);
        ads.Interstitial(adBreak: true);
        Assert.Single(ads.Mediation.Shown);
        ads.Play(AdType.Interstitial);

        // Read for its effect, not its value: before this line there is no popup and the advert
        // shows at once; after it, the same call first holds the advert back, and it is on within
        // 3 s.
        _ = Tarvik.UI.UIWrapper.Manager;
        ads.Fill(AdType.Interstitial);
        ads.Interstitial(adBreak: true);
        Assert.Single(ads.Mediation.Shown);
        Rig.Seconds(3);
        Assert.Equal(2, ads.Mediation.Shown.Count);
    });

    [Fact]
    public void TheSamplePrintsWhatWatchingEarns() => Adverts.Run(ads =>
    {
        List<string> printed = [];
        var sample = new Node("Sample").Add(new DemoTestMediation { Printed = printed.Add });
        // The promised reward that the sample prints once the advert has been watched.
        ads.Rules.Promises.Add(new Reward { name = "gold", amount = 25 });
        sample.ButtonShowRewarded();
        Assert.Equal(["TOAST : Tải quảng cáo lỗi"], printed);
        ads.Fill(AdType.Reward);
        sample.ButtonShowRewarded();
        ads.Play(AdType.Reward);
        Assert.Equal("nhận phần thưởng gold với giá trị 25", printed[^1]);
        ads.Rules.Promises.Clear();
        ads.Fill(AdType.Interstitial);
        sample.ButtonShowInterstitial();
        ads.Play(AdType.Interstitial);
        Assert.Equal(4, printed.Count);
    });

    /// <summary>
    /// Has interstitials alone, at a fixed revenue. Show draws nothing: it keeps onHidden, and the
    /// test calls that to play the close. The other callbacks are left uncalled.
    /// </summary>
    sealed class ExtraSource(double revenue) : ISecondaryAdSource
    {
        public Action? Hidden { get; private set; }

        public bool IsReady(AdType type) => type == AdType.Interstitial;

        /// <summary>
        /// Lies below any real revenue, 0 included, so a type this source lacks can't win a
        /// comparison.
        /// </summary>
        public double BestRevenue(AdType type) => type == AdType.Interstitial ? revenue : -1;

        public string BestAdUnitId(AdType type) => "extra-unit";

        public string BestNetwork(AdType type) => "extra";

        public bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid)
        {
            Hidden = onHidden;
            return true;
        }
    }
}
