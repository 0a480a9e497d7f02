/*
 * Checks how the revenue of adverts is gathered into named partner events, by count or by sum,
 * with totals that outlive a relaunch. Run prepares the settings, plays the test's adverts and
 * compares the partners' diary with the expected lines.
 */
using Tarvik.Ads;

namespace SdkTests;

public class AdValueTests
{
    [Fact]
    public void NumbersOfAdvertsAreTold() => Run(
        new { zorBelAdsThreshold = """{"ads_count_events":[{"name":"rev_3","count":3}]}""" },
        () =>
        {
            // The third advert that counts brings 0.01 + 0.02 + 0.03 = 0.06. The app open advert
            // adds neither to the count nor to the sum.
            Log(AdType.Interstitial, 0.01, 0.02);
            Log(AdType.AppOpen, 1);
            Relaunch();
            Log(AdType.Interstitial, 0.03, 0.04);
        }, "rev_3 0.06");

    [Fact]
    public void ChosenKindsCountAndThenEveryAdvertIsTold() => Run(
        new { zorBel3AdsThreshold = """{"ads_count_events":[{"name":"seen","count":2,"rewarded":true,"continuous":true}]}""" },
        () =>
        {
            // Rewarded adverts alone fill the count: 0.25 + 0.5 = 0.75. After that the app open
            // advert is told with its own 2, but the banner isn't.
            Log(AdType.Reward, 0.25);
            Log(AdType.Interstitial, 1);
            Log(AdType.Reward, 0.5);
            Relaunch();
            Log(AdType.AppOpen, 2);
            Log(AdType.Banner, 4);
        }, "seen 0.75", "seen 2");

    /// <summary>One that is always reached would be told without end.</summary>
    [Fact]
    public void EachFullSumIsTold() => Run(
        new { kelPin2AdsThreshold = """{"ads_threshold_events":[{"name":"none","value":0},{"name":"half","value":0.5}]}""" },
        () =>
        {
            // 1.25 holds two halves and leaves 0.25, which the next 0.25 fills up to the third.
            Log(AdType.Reward, 1.25);
            Relaunch();
            Log(AdType.Reward, 0.25);
        }, "half 0.5", "half 0.5", "half 0.5");

    [Fact]
    public void ASumOpensTheWayForEveryAdvertAfterIt() => Run(
        new { kelPin4AdsThreshold = """{"ads_threshold_events":[{"name":"open","value":1,"continuous":true}]}""", kelPin2AdsThreshold = "{" },
        () =>
        {
            // The sum is told whole once it passes 1, as 1.25; later adverts are told singly. The
            // unreadable "{" of the other setting doesn't get in the way.
            Log(AdType.Reward, 0.5, 0.75);
            Relaunch();
            Log(AdType.Reward, 0.25);
        }, "open 1.25", "open 0.25");

    static void Run(object values, Action test, params string[] told) => Adverts.Prepare(null, _ =>
    {
        test();
        Assert.Equal(told, Layer.Diary);
    }, values);

    static void Log(AdType type, params double[] values) => Array.ForEach(values, value => LogZorbelKelpin.Instance.Log(value, type));

    /// <summary>The partners' diary goes on.</summary>
    static void Relaunch()
    {
        string[] before = [.. Layer.Diary];
        Rig.Restart();
        FirebaseInit.Sdk = new Partner("app analytics");
        Layer.Start();
        Rig.Frames(2);
        // Lines written by the new start are dropped before the old ones return.
        Layer.Diary.Clear();
        Layer.Diary.AddRange(before);
    }
}
