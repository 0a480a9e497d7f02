/*
 * Drives AdsWrapper with a scripted IAdsProvider and checks what comes back: which callback runs,
 * in what order, and what developers are told. A phrase such as "not ready, not watched" picks the
 * behaviour; Begin hands it to the nested Provider and sets the switch and the curtain hooks.
 * Provider and hooks write into one shared list, so the order of events can be compared as joined
 * text. AdsWrapper's hooks are static, so Begin has to run inside Rig.Run before the request. The
 * placement test goes in through the game's Ads class instead, after MonetizationHooks.Connect.
 */
using Tarvik.Ads;

namespace GameTests;

/// <summary>The road from the game's wish for an advert to whoever serves it.</summary>
public class AdDoorTests
{
    /// <summary>
    /// A phrase with "not watched" also ends in "watched", so the provider calls failed and then
    /// rewarded; the expected single "failed" shows that the second answer is dropped. A provider
    /// that is not ready is still asked, but without the curtain first. A limit such as DayLimit
    /// answers before the provider is asked to show, and switched-off adverts pay the reward at
    /// once.
    /// </summary>
    [Theory]
    [InlineData("watched", "curtain, shown hint, curtain off, rewarded")]
    [InlineData("not watched", "curtain, shown hint, curtain off, failed")]
    [InlineData("not watched, then watched", "curtain, shown hint, curtain off, failed")]
    [InlineData("not ready, not watched", "shown hint, curtain off, failed")]
    [InlineData("DayLimit", "failed")]
    [InlineData("throws", "curtain, shown hint, curtain off, failed")]
    [InlineData("switched off", "rewarded")]
    public void ARewardedAdvertIsAnsweredOnce(string how, string expected) => Rig.Run(() =>
    {
        var heard = Begin(how);
        AdsWrapper.ShowRewardedVideo("hint", () => heard.Add("rewarded"), () => heard.Add("failed"), showInterstitialInstead: false);
        Assert.Equal(expected, string.Join(", ", heard));
    });

    /// <summary>
    /// An interstitial has one callback for success, failure, limit and switch alike, because the
    /// game only waits to go on.
    /// </summary>
    [Theory]
    [InlineData("watched", "curtain, shown win, curtain off, done")]
    [InlineData("not ready, not watched", "shown win, curtain off, done")]
    [InlineData("NotYet", "done")]
    [InlineData("switched off", "done")]
    public void AnInterstitialIsOverOnce(string how, string expected) => Rig.Run(() =>
    {
        var heard = Begin(how);
        AdsWrapper.ShowInterstitial("win", () => heard.Add("done"));
        Assert.Equal(expected, string.Join(", ", heard));
    });

    [Theory]
    [InlineData("watched", "rewarded 'hint': mở quảng cáo|rewarded 'hint': đã nhận thưởng|interstitial 'win': đã đóng")]
    [InlineData("not watched, then watched", "rewarded 'hint': mở quảng cáo|!rewarded 'hint': không có thưởng|!interstitial 'win': không hiện được")]
    [InlineData("not ready, not watched",
        "!rewarded 'hint': chưa có quảng cáo sẵn sàng|!rewarded 'hint': không có thưởng|!interstitial 'win': không hiện được")]
    [InlineData("DayLimit", "!rewarded 'hint': giới hạn chặn, DayLimit|interstitial 'win': bỏ qua, giới hạn: DayLimit")]
    [InlineData("switched off", "rewarded 'hint': ads đang tắt, trả thưởng luôn|interstitial 'win': bỏ qua, ads đang tắt")]
    public void DevelopersHearWhatBecameOfEachRequest(string how, string expected) => Rig.Run(() =>
    {
        Begin(how);
        List<string> notes = [];
        // The "!" marks notes flagged as bad. A limit is bad news for a rewarded request but not
        // for an interstitial, which is simply skipped.
        AdsWrapper.Noted = (text, bad) => notes.Add((bad ? "!" : "") + text);
        // Null callbacks are allowed: the notes must come out the same with nobody listening.
        AdsWrapper.ShowRewardedVideo("hint", null, null, showInterstitialInstead: false);
        AdsWrapper.ShowInterstitial("win", null);
        Assert.Equal(expected, string.Join('|', notes));
        notes.Clear();
        AdsWrapper.ShowBanner();
        AdsWrapper.HideBanner();
        // Switched off, showing a banner notes nothing, while hiding one is still carried out and
        // noted.
        Assert.Equal(how == "switched off" ? "banner: ẩn" : "banner: hiện|banner: ẩn", string.Join('|', notes));
    });

    [Fact]
    public void TheGameReachesTheMediationByItsPlacements() => Rig.Run(1080, 1920, () =>
    {
        var provider = new Provider("watched", []);
        AdsWrapper.Use(provider);
        Ads.Offered = true;
        MonetizationHooks.Connect();

        // Both shop placements reach the provider as "shop". The repeated shop_props is answered
        // from memory, so three questions make two entries in Asked.
        Assert.True(Ads.Allowed("shop_props") && Ads.Allowed("shop_props") && Ads.Allowed("shop_mats"));
        Assert.Equal(["shop", "shop"], provider.Asked);
        // After 0.6 seconds the remembered answer is stale, and the provider is asked a third
        // time.
        Rig.Seconds(0.6);
        Assert.True(Ads.Allowed("shop_props") && Ads.Ready);
        Assert.Equal(3, provider.Asked.Count);
        bool? earned = null;
        Ads.ShowRewarded("shop_props", watched => earned = watched);
        Ads.ShowInterstitial("InterstitialWin", null);
        Assert.True(earned);
        Assert.Equal(["shown shop", "shown InterstitialWin"], provider.Heard);
        // Level starts as null, so 0 proves that a level was already handed over before BannerRoom
        // passes on job 4.
        Assert.Equal(0, provider.Level);
        Assert.Equal(150, Ads.BannerRoom(4));
        Assert.Equal(4, provider.Level);

        // The panel is measured anew only once the window rests.
        Screen.Resize(2160, 3840);
        Assert.Equal(150, Ads.BannerRoom(4));

        // No banner takes more than its share of the screen.
        provider.BannerHeightInPixels = 900;
        // At a height of 3840 the share is 576 pixels, which cuts the 900 that the provider
        // reports.
        Assert.Equal(MathF.Floor(Screen.Height * 0.15f), Ads.BannerRoom(4));
        Assert.Equal((0, false), (Off(() => AdsWrapper.BannerHeightInPixels), Off(() => AdsWrapper.IsBannerAvailable)));
    });

    /// <summary>
    /// Leaves adverts switched off after asking, so it belongs at the end of a test.
    /// </summary>
    static T Off<T>(Func<T> ask)
    {
        AdsWrapper.EnableAds = false;
        return ask();
    }

    static List<string> Begin(string how)
    {
        List<string> heard = [];
        if (how == "throws")
            Rig.ExpectLog("an advert could not be shown");
        AdsWrapper.Use(new Provider(how, heard));
        AdsWrapper.EnableAds = how != "switched off";
        // The hook itself must call show; without that call the provider would not be reached
        // behind the curtain.
        AdsWrapper.Curtain = show =>
        {
            heard.Add("curtain");
            show();
        };
        AdsWrapper.CurtainOff = () => heard.Add("curtain off");
        return heard;
    }

    /// <summary>
    /// Reads its phrase in pieces: the start decides readiness, the content and the end decide the
    /// answers, and a phrase that is the name of an AdStatus becomes the limit.
    /// </summary>
    sealed class Provider(string how, List<string> heard) : IAdsProvider
    {
        public List<string> Heard => heard;
        public List<string> Asked { get; } = [];
        public int? Level { get; private set; }

        public float BannerHeightInPixels { get; set; } = 150;
        public bool IsRewardedReady => !how.StartsWith("not ready");
        public bool IsInterstitialReady => IsRewardedReady;

        public void SetLevel(int level) => Level = level;

        public void ShowBanner(string placement) => heard.Add("banner " + placement);

        public void HideBanner() => heard.Add("no banner");

        public void ShowInterstitial(string placement, Action closed, Action failed) => Show(placement, closed, failed);

        public void ShowRewarded(string placement, Action rewarded, Action failed, bool interstitialInstead) =>
            Show(placement, rewarded, failed);

        public AdStatus Status(string placement, bool rewarded)
        {
            Asked.Add(placement);
            // Phrases that name no status, such as "watched", count as Available.
            return Enum.TryParse(how, out AdStatus status) ? status : AdStatus.Available;
        }

        public int? LevelUnlock(string placement) => null;

        public bool BannerShows(string placement) => true;

        /// <summary>
        /// Can answer twice on purpose, bad first and then good. "throws" gives no answer, so the
        /// caller has to supply one.
        /// </summary>
        void Show(string placement, Action good, Action bad)
        {
            heard.Add("shown " + placement);
            if (how == "throws")
                throw new InvalidOperationException("no network");
            if (how.Contains("not watched"))
                bad();
            if (how.EndsWith("watched"))
                good();
        }
    }
}
