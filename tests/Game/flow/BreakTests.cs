/*
 * Checks when a rating, the note about adverts or an interstitial may come between jobs. Each test
 * starts from Attended, sends remote values as text, sets the switches of Ads or StoreReview and
 * then calls flow.Breaks directly, so no job has to be played to its end.
 */
namespace GameTests;

public class BreakTests
{
    /// <summary>
    /// Starts the level at index 3, the number that the advert test later finds in
    /// Save.Data.restarted.
    /// </summary>
    static GameFlow Attended()
    {
        var flow = Shop.ByHand();
        flow.manual = false;
        flow.StartLevel(3);
        return flow;
    }

    [Theory]
    [InlineData("{}", true, false, "8 18 28")]
    [InlineData("{}", false, false, "")]
    [InlineData("{}", true, true, "")]
    [InlineData("{review_first_level: 1, review_every: 0}", true, false, "2")]
    [InlineData("{review_first_level: 5, review_every: 3}", true, false, "6 9 12")]
    [InlineData("{enableReview: false}", true, false, "")]
    public void TheRatingIsAskedForSeldom(string remote, bool store, bool noteToCome, string askedAt) => Rig.Run(() =>
    {
        var flow = Attended();
        RemoteValuesTests.Send(remote);
        (StoreReview.Offered, Ads.Offered) = (store, noteToCome);
        // Jobs ending in 5 are busy. With a first level of 5 and a step of 3, the first request
        // therefore slips to 6, and 9 and 12 follow.
        Assert.Equal(askedAt, string.Join(" ", Enumerable.Range(1, 60).Where(jn => flow.Breaks.ReviewDue(jn, busy: jn % 10 == 5))));
    });

    [Theory]
    [InlineData(true, "{}", true)]
    [InlineData(false, "{}", false)]
    [InlineData(true, "{noads_min_level: 5}", false)]
    public void TheNoteAboutAdvertsNeedsANetworkAndItsJob(bool network, string remote, bool shown) => Rig.Run(() =>
    {
        var flow = Attended();
        RemoteValuesTests.Send(remote);
        Ads.Offered = network;
        var read = flow.Breaks.AdNoteBreak();
        // A note that is shown is saved as seen at once, but the break lasts until it is closed.
        // Otherwise the break is over immediately.
        Assert.Equal((shown, shown, !shown), (Save.Load().noAdsNotice, flow.notice.IsOpen, read.IsCompleted));
        flow.notice.Close();
        Assert.True(read.IsCompleted);
    });

    /// <summary>
    /// By default Cleaned comes from a finished step, after Disassembled. 'first' moves it to the
    /// first cleaned part, and 'all' asks at both parts; case and spaces around the word don't
    /// matter.
    /// </summary>
    [Theory]
    [InlineData("{}", "", "Disassembled Cleaned Win Retry")]
    [InlineData("{interCleanedMode: ' First ', interAssembledNoStyle: true}", "", "Cleaned Disassembled Assembled Win Retry")]
    [InlineData("{interCleanedMode: 'all'}", "", "Cleaned Cleaned Disassembled Win Retry")]
    [InlineData("{}", "replay", "")]
    [InlineData("{}", "ads off", "")]
    public void AdvertsComeAtTheirMoments(string remote, string state, string asked) => Rig.Run(() =>
    {
        var flow = Attended();
        RemoteValuesTests.Send(remote);
        Ads.Off = state == "ads off";
        if (state == "replay")
            flow.ReplayJob(0);
        List<string> placements = [];
        Ads.InterstitialProvider = (placement, done) =>
        {
            placements.Add(placement);
            // The break waits for this call, so a provider that leaves it out would hold up the
            // flow.
            done();
        };
        Rig.Frames();
        Assert.Equal(state == "", Ads.BannerWanted);

        flow.Breaks.PartCleanedAd(flow.Level!);
        flow.Breaks.PartCleanedAd(flow.Level!);
        for (int step = 0; step < 5; step++)
            flow.Breaks.StepDoneAd(step);
        flow.Breaks.InterstitialBreak();
        flow.Breaks.RetryAfterAd();
        Assert.Equal(asked, string.Join(" ", placements).Replace("Interstitial", ""));
        Assert.Equal((state == "replay", state == "replay" ? -1 : 3), (flow.Replaying, Save.Data.restarted));
    });
}
