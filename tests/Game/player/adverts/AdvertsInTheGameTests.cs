/*
 * Plays adverts of the local network on screen and checks what they do to the game: pause, reward,
 * banner room, consent and the way back. Some tests start the whole game through Startup.Steps or
 * Shop.Open; others need only AdvertRig.Start with AdStage.Install. They wait with Rig.Until for
 * the layer "TestAdvert", then tap its "x" or take it down through the network's stage. Waits are
 * in the rig's seconds, so the limits checked here depend on the order of the waits.
 */
using Tarvik.Ads;
using Tarvik.Devkit;
using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace GameTests;

/// <summary>The whole game with the local advert network, played by touch.</summary>
public class AdvertsInTheGameTests
{
    /// <summary>
    /// Looked up anew on each use, and null while no advert is up, so it serves both to wait for an
    /// advert and to check that it has gone.
    /// </summary>
    static UiLayer? Advert => Screens.Layer("TestAdvert");

    /// <summary>
    /// Closing after 5.5 seconds earns the skip; closing after 1 second does not, and the mini-game
    /// just goes on.
    /// </summary>
    [Theory]
    [InlineData(5.5, true)]
    [InlineData(1, false)]
    public void AMiniGameIsSkippedByWatching(double seconds, bool skipped) => AdvertRig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        RemoteValuesTests.Send("{enableSkipMini: true}");
        Rig.Until(() => Ads.Ready);
        List<MiniGameResult> results = [];
        Puzzles.Open(new MiniGameRequest { Game = "simon", Job = 14, Done = results.Add });
        Rig.Seconds(1);
        var game = MiniGameView.Current!;
        TouchScreen.Tap(game.ScreenPoint(game.Session.AdBox.Centre));
        Rig.Until(() => Advert != null);
        // The puzzle and the app both stand still under the advert, and both must run again once
        // it is closed.
        Assert.True(Puzzles.Paused && App.Paused);
        Rig.Seconds(seconds);
        Tap(Advert!, "x");
        Rig.Until(() => !Ads.Busy);
        Assert.Equal((skipped, false, false), (game.Session.Bought, Puzzles.Paused, App.Paused));
    });

    /// <summary>
    /// The job here is an index from 0, while levelUnlock counts from 1: index 1 is job 2 and still
    /// locked, index 2 is job 3 and gets both banner and interstitial. The other interstitial
    /// placements are switched off so that they don't add to the count.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 1)]
    public void AnInterstitialComesOnlyWhereTheLimitsAllowIt(int job, int adverts) => AdvertRig.Run(() =>
    {
        var flow = Shop.Open(job);
        Rig.Until(() => Ads.Ready && MediationManager.Instance.IsInterstitialReady);
        Rig.Seconds(1);
        // The banner takes 50 units from the bottom of the play area; without one the area reaches
        // down to 0.
        Assert.Equal(adverts > 0 ? 50 : 0, flow.World.safeBottom, 0.5f);

        Shop.Win();
        int seen = 0;
        // The condition also acts: it closes an advert whenever one is up, as the next job would
        // not begin under it. The half second lets the advert go before the next look, so that it
        // is not counted twice.
        Shop.Until(() =>
        {
            if (Advert is { } advert)
            {
                seen++;
                Tap(advert, "x");
                Rig.Seconds(0.5);
            }
            return flow.JobIndex == job + 1 && flow.StepReady;
        });
        Assert.Equal((adverts, false), (seen, Ads.Busy));
    }, limits: new()
    {
        ["Banner"] = new { levelUnlock = 3 },
        ["InterstitialWin"] = new { levelUnlock = 3 },
        ["InterstitialDisassembled"] = new { isActive = false },
        ["InterstitialCleaned"] = new { isActive = false },
        ["InterstitialAssembled"] = new { isActive = false },
    });

    [Theory]
    [InlineData("yes", "1111111111")]
    [InlineData("no", "0000000000")]
    public void ConsentIsAskedBeforeAnyNetworkStarts(string answer, string purposes) => AdvertRig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Rig.Until(() => Screens.Layer("ConsentSheet") != null);
        // Twenty seconds without an answer must not be taken as consent.
        Rig.Seconds(20);
        Assert.False(Ads.Ready);
        Assert.Equal("", AdNetworks.Mediation!.CountryCode);
        Tap(Screens.Layer("ConsentSheet")!, answer);
        Rig.Until(() => Ads.Ready);
        // The stored text has one digit for each of the ten purposes, 1 for consent and 0 for
        // refusal.
        Assert.Equal(purposes, Preferences.GetText("IABTCF_PurposeConsents"));
    }, script: new { consentRequired = true });

    [Fact]
    public void AnAdvertIsAnnouncedWhereThatIsAskedFor() => AdvertRig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Rig.Until(() => Ads.Ready && MediationManager.Instance.IsInterstitialReady);
        int closed = 0;
        // Success counts up and failure counts down, so reaching 1 means that it closed properly.
        MediationManager.Instance.ShowInterstitial("InterstitialWin", () => closed++, () => closed--, needAdBreak: true);
        Rig.Seconds(0.5);
        var popup = Assert.Single(Tarvik.UI.UIWrapper.GetAllPopupStack());
        Assert.Equal("A short ad in 1", popup.FindDeep("words")?.Get<Label>()?.Text);
        Assert.Null(Advert);
        Rig.Until(() => Advert != null, seconds: 1);
        Tap(Advert!, "x");
        Rig.Until(() => closed == 1);
        Assert.Empty(Tarvik.UI.UIWrapper.GetAllPopupStack());
    });

    [Fact]
    public void ANativeAdvertThatNobodyClosesGoesByItself() => AdvertRig.Run(() =>
    {
        var network = AdvertRig.Start();
        AdStage.Install();
        Rig.Until(() => KvnAdManager.Instance.IsNativeReady(KvnAdType.Interstitial));
        int answers = 0;
        Ads.ShowInterstitial("InterstitialWin", () => answers++);
        Rig.Until(() => Advert != null);
        // Takes down the network's own interstitial; the advert awaited next is the native one
        // that follows it.
        network.Stage!.TakeDown();
        Rig.Until(() => Advert != null);
        // At 59 seconds the native advert still stands and the caller has no answer. By 60.5 it is
        // gone, the answer has come once and the app runs again.
        Rig.Seconds(59);
        Assert.True(Advert != null && answers == 0);
        Rig.Seconds(1.5);
        Assert.Equal((null, 1, false), (Advert, answers, App.Paused));
    });

    [Fact]
    public void OnlyWhoWasAwayIsGreetedByAnAdvert() => AdvertRig.Run(() =>
    {
        var network = AdvertRig.Start();
        AdStage.Install();
        List<AdType> shown = [];
        network.Mediation.Displayed += (format, _, _) => shown.Add(format);
        Rig.Until(() => KvnAdManager.Instance.IsNativeReady(KvnAdType.Interstitial));
        bool over = false;
        Ads.ShowInterstitial("InterstitialWin", () => over = true);
        // Two rounds, for the interstitial and for the native advert after it.
        for (int i = 0; i < 2; i++)
        {
            Rig.Until(() => Advert != null);
            Rig.Seconds(3);
            network.Stage!.TakeDown();
        }
        // An advert pauses the app too, so its end looks like a return to the game. Nothing may
        // greet the player here; only the pause below counts as being away.
        Rig.Seconds(3);
        Assert.Equal((null, true), (Advert, over));

        App.SetPaused(true);
        App.SetPaused(false);
        Rig.Until(() => Advert != null, seconds: 1);
        Rig.Seconds(3);
        network.Stage!.TakeDown();
        Rig.Seconds(3);
        Assert.Null(Advert);
        Assert.Single(shown, AdType.AppOpen);
    }, script: new { minLatency = 0.01, maxLatency = 0.02 });

    [Fact]
    public void ABannerStaysWhenItsNextAdvertDoesNotCome() => AdvertRig.Run(() =>
    {
        List<string> notes = [];
        AdsWrapper.Noted = (text, _) => notes.Add(text);
        var network = AdvertRig.Start();
        AdsWrapper.ShowBanner();
        Rig.Until(() => MediationManager.Instance.IsBannerReady);
        int failed = 0;
        // Other formats fail as well while offline, so only banner failures are counted.
        network.Mediation.LoadFailed += (format, _, _) => failed += format == AdType.Banner ? 1 : 0;
        network.Script.offline = true;
        Rig.Until(() => failed > 1, seconds: 80);
        // Two failed reloads leave the old banner in place, and the single load note shows that no
        // new one came.
        Assert.True(MediationManager.Instance.IsBannerReady);
        Assert.Single(notes, note => note.StartsWith("banner: đã load"));
    });

    static void Tap(UiLayer layer, string button)
    {
        var at = UiInput.Centre(layer, layer.root.FindDeep(button)!.Get<CanvasRect>()!);
        TouchScreen.Tap(UiKit.World!.ToScreen(at));
        // Gives the game a few frames to act on the tap.
        Rig.Frames(3);
    }
}
