/*
 * Checks when adverts are loaded again after a refusal, an expiry or a failed show, and when an
 * advert greets a player who returns to the game. The tests steer a fake mediation through calls
 * such as Refuse, Fill and Play, move the clock with Rig.Seconds, then read its lists Loads, Shown
 * and Banner. Loads keeps growing until a test clears it, so the clearing comes before the step
 * whose loads are counted.
 */
using Tarvik.Ads;

namespace SdkTests;

public class MediationLoadTests
{
    [Fact]
    public void FailedLoadsAreTriedAgainEverMoreSeldom() => Adverts.Run(ads =>
    {
        // The wait doubles with each refusal in a row and stops growing at 64 s. Each round looks
        // 0.1 s before and 0.1 s after the due time: for 2, no load at 1.9 s and one at 2.1 s.
        foreach (int wait in (int[])[2, 4, 8, 16, 32, 64, 64])
        {
            ads.Mediation.Loads.Clear();
            ads.Mediation.Refuse(AdType.Interstitial, "inter");
            Rig.Seconds(wait - 0.1);
            Assert.Empty(ads.Mediation.Loads);
            Rig.Seconds(0.2);
            Assert.Single(ads.Mediation.Loads);
        }
        // A fill puts the wait back to 2 s. The two loads counted below are the last round's, made
        // after 64 s, and the new retry.
        ads.Fill(AdType.Interstitial);
        ads.Mediation.Refuse(AdType.Interstitial, "inter");
        Rig.Seconds(2.1);
        Assert.Equal(2, ads.Mediation.Loads.Count);
    });

    [Fact]
    public void WishesInVainDontMultiplyTheLoads() => Adverts.Run(ads =>
    {
        ads.Mediation.FailsAfter = 0.1;
        for (int i = 0; i < 20; i++)
        {
            ads.Interstitial();
            Rig.Seconds(1);
        }
        ads.Mediation.Loads.Clear();
        Rig.Seconds(130);
        // By now the waits have grown long: at 64 s each, one chain of retries fits about two
        // loads into 130 s. Had each of the 20 wishes left a timer of its own, there would be many
        // more.
        Assert.InRange(ads.Mediation.Loads.Count(load => load.Unit == "inter"), 1, 3);
    });

    [Fact]
    public void AnAdvertThatExpiresIsReplaced() => Adverts.Run(ads =>
    {
        ads.Fill(AdType.Reward);
        ads.Mediation.Loads.Clear();
        Rig.Seconds(31);
        Assert.Empty(ads.Mediation.Loads);
        ads.Mediation.Expire(AdType.Reward, "reward");
        Rig.Seconds(70);
        Assert.Equal("reward", ads.Mediation.Loads.Single().Unit);
    });

    [Fact]
    public void UnitsOfOtherModulesArePassedOver() => Adverts.Run(ads =>
    {
        ExternalMaxAdUnits.Claim("inter");
        ads.Mediation.Loads.Clear();
        ads.Mediation.Refuse(AdType.Interstitial, "inter");
        ads.Mediation.Fill(AdType.Interstitial, "inter", 1);
        ads.Mediation.Play(AdType.Interstitial, "inter");
        // Longer than the 2 s of a first retry, so a refusal wrongly taken as the game's own would
        // show up in Loads.
        Rig.Seconds(3);
        Assert.Empty(ads.Mediation.Loads);
        Assert.Empty(ads.Rules.Closed);
        Assert.DoesNotContain("ad_inter_show", Layer.Diary);
    });

    [Fact]
    public void ABannerThatWasAskedForShowsWhenItLoads() => Adverts.Prepare(Adverts.Units, ads =>
    {
        int shown = 0;
        Adverts.Hub.onBannerShow = () => shown++;
        Adverts.Hub.ShowBanner("Banner");
        ads.StartNetwork();
        Assert.Equal(["created", "hidden"], ads.Mediation.Banner);
        ads.Mediation.FillBanner();
        Assert.Equal(["created", "hidden", "shown"], ads.Mediation.Banner);
        // The height is 50 density-independent units turned into pixels: at 320 dpi, 50 * 320 /
        // 160 = 100.
        Assert.Equal((1, 50 * Screen.Dpi / 160), (shown, Adverts.Hub.GetBannerHeightInPixels()));

        ads.Mediation.RefuseBanner();
        Assert.False(Adverts.Hub.IsBannerReady);
        Rig.Seconds(2.1);
        Assert.Equal("created", ads.Mediation.Banner[^1]);
        // The wish is withdrawn between creation and fill, so the late advert has to stay hidden.
        Adverts.Hub.HideBanner();
        ads.Mediation.FillBanner();
        Assert.Equal("hidden", ads.Mediation.Banner[^1]);
    });

    [Fact]
    public void AReturnToTheGameIsGreetedUnlessTheRulesForbidIt() => Adverts.Run(ads =>
    {
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Return();
        Assert.Equal(["open"], ads.Mediation.Shown);
        ads.Mediation.Play(AdType.AppOpen, "open");
        Assert.Equal(["AppOpen AppOpen"], ads.Rules.Closed);
        Return();

        // Too soon after the last.
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Return();
        // From another advert.
        Rig.Seconds(60);
        ads.Fill(AdType.Interstitial);
        ads.Interstitial();
        Return();
        Assert.Equal(["open", "inter win"], ads.Mediation.Shown);
        ads.Play(AdType.Interstitial);
        Return();
        Assert.Equal(["open", "inter win", "open"], ads.Mediation.Shown);
        // An advert within the game sends nobody back, and must not be taken for the reason of a later return.
        ads.Mediation.Play(AdType.AppOpen, "open");
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Rig.Seconds(60);
        Return();
        Assert.Equal(["open", "inter win", "open", "open"], ads.Mediation.Shown);
        // Returns soon after a greeting and one during the interstitial showed nothing, yet a
        // single skip is recorded.
        Assert.Equal(["cooldown"], ads.Records("ad_show_skipped", "skipReason"));
    }, records: true);

    [Fact]
    public void AGreetingThatFailsIsReplacedAndHidesNoOther() => Adverts.Run(ads =>
    {
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Return();
        ads.Mediation.Loads.Clear();
        ads.Mediation.FailShow(AdType.AppOpen, "open");
        // No time has passed since the failure, so this load is not a delayed retry.
        Assert.Equal("open", ads.Mediation.Loads.Single().Unit);
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Rig.Seconds(60);
        Return();
        Assert.Equal(["open", "open"], ads.Mediation.Shown);
    });

    [Fact]
    public void TheGamesOwnRulesKeepTheGreetingsPauseAndFirstLevel() => Adverts.Run(ads =>
    {
        MediationMOProvider.Instance.Initialize();
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        LevelData.Instance.level = 2;
        Return();
        Assert.Empty(ads.Mediation.Shown);
        LevelData.Instance.level = 3;
        Return();
        ads.Mediation.Play(AdType.AppOpen, "open");
        Return();
        ads.Mediation.Fill(AdType.AppOpen, "open", 0.01);
        Return();
        Assert.Equal(["open"], ads.Mediation.Shown);
        // Level 2 is below the minimum of 3; at level 3 the greeting shows, and the returns after
        // it fall within the 30 s pause.
        Assert.Equal(["level_gate", "cooldown"], ads.Records("ad_show_skipped", "skipReason"));
    }, settings: new { useMax = true, AppOpenIdMaxAndroid = "open", cooldownTimeMax = 30, minLevelShowAoaMax = 3 }, records: true);

    static void Return()
    {
        App.SetPaused(true);
        Rig.Frames();
        App.SetPaused(false);
        Rig.Seconds(0.3);
    }
}
