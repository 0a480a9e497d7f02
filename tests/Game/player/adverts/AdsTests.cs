/*
 * Tests the static Ads class by replacing its provider hooks with small delegates that answer
 * twice, late, with an exception or not at all. Whatever a hook does, the caller must get one
 * answer and Ads must not stay busy.
 */
namespace GameTests;

public class AdsTests
{
    /// <summary>
    /// The first answer counts. "closed early" reports false and then true, and stays false;
    /// "watched, then throws" keeps its reward. "throws" fails before it answers, so it becomes a
    /// failure with no advert to show. For "off" the provider would say false first, so the
    /// expected true shows that it is not asked.
    /// </summary>
    [Theory]
    [InlineData("simulated", true, false)]
    [InlineData("simulated, closed early", false, false)]
    [InlineData("simulated, no advert", false, true)]
    [InlineData("off", true, false)]
    [InlineData("not wired", false, true)]
    [InlineData("watched twice", true, false)]
    [InlineData("closed early", false, false)]
    [InlineData("not ready", false, true)]
    [InlineData("throws", false, true)]
    [InlineData("watched, then throws", true, false)]
    public void ARewardedRequestIsAnsweredOnce(string state, bool earned, bool noAd) => Rig.Run(() =>
    {
        Ads.Offered = !state.StartsWith("simulated");
        (Ads.SimulateFail, Ads.SimulateNoAd, Ads.Off) = (state.EndsWith("early"), state.EndsWith("no advert"), state == "off");
        Ads.RewardedReady = _ => state != "not ready";
        Ads.Provider = state == "not wired" ? null : (_, done) =>
        {
            if (state != "throws")
                done(state.StartsWith("watched"));
            if (state.EndsWith("throws"))
                throw new InvalidOperationException("no fill");
            done(true);
        };
        List<bool> answers = [];
        Ads.ShowRewarded("hint", answers.Add);
        Assert.Equal([earned], answers);
        Assert.Equal((noAd, false), (Ads.NoAdToShow, Ads.Busy));
    });

    [Fact]
    public void OneAdvertShowsAtATime() => Rig.Run(() =>
    {
        Action? close = null;
        List<string> heard = [];
        Ads.Offered = true;
        Ads.Provider = (_, _) => heard.Add("a second advert");
        // Keeping done without calling it holds the first advert open, so the next two requests
        // meet a busy Ads and are answered at once.
        Ads.InterstitialProvider = (_, done) => close = done;
        Ads.ShowInterstitial("InterstitialWin", () => heard.Add("first"));
        Ads.ShowInterstitial("InterstitialRetry", () => heard.Add("skipped"));
        Ads.ShowRewarded("hint", earned => heard.Add($"earned {earned}"));
        close!();
        // The second close must not run the callback again.
        close();
        Assert.Equal(["skipped", "earned False", "first"], heard);
        Assert.False(Ads.Busy);
    });

    [Fact]
    public void BrokenHooksGiveSafeAnswers() => Rig.Run(() =>
    {
        Ads.RewardedAllowed = _ => throw new InvalidOperationException("limits");
        Ads.BannerProvider = _ => throw new InvalidOperationException("banner");
        Ads.BannerRoomProvider = job => job == 1 ? -5 : throw new InvalidOperationException("room");
        Ads.Banner(true);
        Ads.HideBanner();
        // A limit check that throws counts as allowed, and neither the failing banner hook nor
        // HideBanner takes back the wish for a banner.
        Assert.True(Ads.Allowed("hint") && Ads.Allowed("hint") && Ads.BannerWanted);
        // A negative room and a throwing hook both give 0. The log is counted last, after the
        // calls that could write to it.
        Assert.Equal((0, 0, 1), (Ads.BannerRoom(1), Ads.BannerRoom(2), Rig.CountLogged("not readable")));
    });

    [Theory]
    [InlineData("", true)]
    [InlineData("local", false)]
    public void ItIsSimulatedWhileTheSettingsNameNoNetwork(string network, bool simulated) => Rig.Run(() =>
    {
        File.WriteAllText(Path.Join(Directory.CreateDirectory(Files.InData("settings")).FullName, "ads.json"), $"{{network: '{network}'}}");
        // Points the resources at the data folder, so that the settings/ads.json just written
        // there is found.
        Resources.Folders = [Files.DataFolder];
        Assert.Equal(simulated, Ads.Simulated);
    });
}
