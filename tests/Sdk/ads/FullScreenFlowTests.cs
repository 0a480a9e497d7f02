/*
 * Drives full-screen shows through KvnAdManager without a real network. ShowRewarded and
 * ShowInterstitial catch the callbacks that the manager hands to the advert, and the tests then
 * call these themselves, in good and bad order, as an ad network would. What the game is told
 * gathers in answers, and Black tells whether the overlay still covers the game. Time is moved by
 * hand, which decides between a late reward that counts and one that doesn't.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The way of every full-screen advert: exactly one answer, and the game in sight again.</summary>
public class FullScreenFlowTests
{
    /// <summary>
    /// The runner makes a new instance for each case, so the answers and callbacks of one never
    /// reach another.
    /// </summary>
    readonly List<string> answers = [];
    KvnRewardedCallbacks? rewarded;
    KvnInterstitialCallbacks? interstitial;

    /// <summary>
    /// An overlay that was never made counts as not black, just like one that is switched off.
    /// </summary>
    static bool Black => Scene.Find("KvnAdOverlay") is { Active: true };

    /// <summary>
    /// Each "wait" is 0.6 seconds: a reward 0.6 seconds after the close still counts, one after 1.2
    /// seconds is too late. A display failure outweighs a reward already received, but nothing that
    /// comes after the answer changes it.
    /// </summary>
    [Theory]
    [InlineData("reward hide", "success")]
    [InlineData("hide", "failed")]
    [InlineData("hide wait reward", "success")]
    [InlineData("hide wait wait reward", "failed")]
    [InlineData("fail", "failed")]
    [InlineData("reward fail hide", "failed")]
    [InlineData("reward hide hide fail", "success")]
    public void ARewardCountsWhenItWasEarned(string notices, string answer) => Rig.Run(() =>
    {
        Layer.Start();
        ShowRewarded();
        Assert.True(Black);
        foreach (string notice in notices.Split(' '))
            Tell(notice);
        // Long enough for any waiting inside the manager to end, so a second answer would show up
        // in the list.
        Rig.Seconds(10);
        Assert.Equal([answer], answers);
        Assert.False(Black);
    });

    [Fact]
    public void ANativeAdvertFollowsBeforeTheAnswer() => Rig.Run(() =>
    {
        var ads = NativeAdTests.Started();
        // The native advert must be filled before the interstitial closes, or there is nothing to
        // follow it.
        ads.Made[0].Fill(0.001);
        ShowInterstitial();
        interstitial!.OnHidden();
        // The overlay stays while one advert gives way to the other, so the game doesn't flash up
        // between them.
        Assert.True(Black && ads.Made[0].Shown);
        // The native advert lies on the screen by now.
        Rig.Seconds(1.2);
        Assert.False(Black);
        // The game hears nothing until the native advert is closed too, or it would go on
        // underneath it.
        Assert.Empty(answers);
        ads.Made[0].Close();
        Assert.Equal(["success"], answers);
    });

    [Fact]
    public void OneThatThrowsOrIsMissingHasFailed() => Rig.Run(() =>
    {
        Layer.Start();
        Rig.ExpectLog("couldn't be shown");
        // An exception from the show itself must end as a failure and not reach the game, which
        // would otherwise wait behind a black screen.
        KvnAdManager.Instance.ShowInterstitialThenNative(_ => throw new InvalidOperationException(), Success, Failed, "win");
        KvnAdManager.Instance.ShowRewardedThenNative(_ => throw new InvalidOperationException(), Success, Failed, "hint");
        KvnAdManager.Instance.ShowInterstitialThenNative(null, Success, Failed, null);
        KvnAdManager.Instance.ShowRewardedThenNative(null, Success, Failed, null);
        Rig.Seconds(10);
        Assert.Equal(["failed", "failed", "failed", "failed"], answers);
        Assert.False(Black);
    });

    [Fact]
    public void ASilentOneFailsButNotWhileThePlayerIsAway() => Rig.Run(() =>
    {
        Layer.Start();
        Rig.ExpectLog("[KVN][Interstitial] Ad toàn màn");
        ShowInterstitial();
        Rig.Seconds(5);
        App.SetPaused(true);
        Rig.Seconds(20);
        App.SetPaused(false);
        // A silent advert is given up after eight seconds, counted anew from the return. Had the
        // five seconds before the pause been kept, the end would have come three seconds after it;
        // so 7.5 seconds bring nothing and 8.5 bring the failure.
        Rig.Seconds(7.5);
        Assert.Empty(answers);
        Rig.Seconds(1);
        Assert.Equal(["failed"], answers);
        // A notice that comes after the show was given up must not add an answer.
        interstitial!.OnHidden();
        Assert.Single(answers);

        // Once it is on the screen, the player may take their time.
        ShowInterstitial();
        // This ends the eight-second limit, which only guards against an advert that never
        // appears. Without it the thirty seconds below would end in a failure.
        KvnAdManager.NotifyFullScreenAdDisplayed();
        Rig.Seconds(30);
        interstitial.OnHidden();
        Assert.Equal(["failed", "success"], answers);
    });

    void ShowRewarded() => KvnAdManager.Instance.ShowRewardedThenNative(callbacks => rewarded = callbacks, Success, Failed, "hint");

    void ShowInterstitial() =>
        KvnAdManager.Instance.ShowInterstitialThenNative(callbacks => interstitial = callbacks, Success, Failed, "win");

    void Success() => answers.Add("success");

    void Failed() => answers.Add("failed");

    /// <summary>
    /// Plays one word of a notices row on the caught callbacks, so a show must have run before. Any
    /// word but the three named lets 0.6 seconds pass.
    /// </summary>
    void Tell(string notice)
    {
        if (notice == "reward")
            rewarded!.OnRewardReceived();
        else if (notice == "hide")
            rewarded!.OnHidden();
        else if (notice == "fail")
            rewarded!.OnDisplayFailed();
        else
            Rig.Seconds(0.6);
    }
}
