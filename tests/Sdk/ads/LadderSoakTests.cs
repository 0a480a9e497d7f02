/*
 * Runs ladders for a long time against the local ad network, which loads, shows and fails by a
 * script instead of being played by hand. The first test delays the notices of one show past its
 * end; the second makes sixty wishes on an unreliable network and then lets it recover. Both count
 * answers, since a wish that is answered twice or never is what such a network brings out.
 */
using Tarvik.Ads;

namespace SdkTests;

public class LadderSoakTests
{
    /// <summary>By then the unit holds its next advert, which must keep its price.</summary>
    [Fact]
    public void AShowThatIsToldOfLateCostsNoOtherAdvert() => Rig.Run(() =>
    {
        Rig.ExpectLog("[KVN][Rewarded]");
        Layer.Start();
        // The show stays silent for forty seconds but is given up after eight, so its notices
        // arrive when the unit has long loaded anew.
        var network = LocalAdNetwork.Start(new LocalAdScript { silent = 1, silentSeconds = 40, watchSeconds = 1 });
        Ladders.Climb(0, rewarded: [0]);
        Rig.Until(() => MultiCall.Instance.IsRewardedVideoReady);
        List<string> answers = [];
        Show();
        Rig.Seconds(60);
        network.Script.silent = 0;
        // Works only if the late notices left the newly loaded advert alone.
        Show();
        Rig.Seconds(5);
        Assert.Equal(["failed", "done"], answers);

        void Show() => MultiCall.Instance.ShowRewardedVideo("x", () => answers.Add("done"), () => answers.Add("failed"));
    });

    /// <summary>On a network that fails in every way it knows, and then no longer.</summary>
    [Theory]
    [MemberData(nameof(Ladders.All), MemberType = typeof(Ladders))]
    public void EveryWishIsAnsweredOnceAndTheLadderRecovers(int index) => Rig.Run(() =>
    {
        // A silent show is ended after eight seconds, with this line.
        Rig.ExpectLog("[KVN][Rewarded]");
        Layer.Start();
        // The seed is the ladder's number, so each ladder meets the same run of failures each
        // time.
        var network = LocalAdNetwork.Start(new LocalAdScript
        {
            seed = index,
            fillRate = 0.5,
            watchSeconds = 1,
            showFails = 0.1,
            silent = 0.1,
            silentSeconds = 12,
            lateReward = 0.3,
            closedEarly = 0.3,
            expiresAfter = 60,
        });
        int earned = 0, done = 0, failed = 0;
        network.Mediation.RewardReceived += (_, _, _) => earned++;
        Ladders.Climb(index, rewarded: [0, 0, 1.2f, 1.5f, 2], interstitial: [0, 1.2f, 1.5f]);
        for (int i = 1; i <= 60; i++)
        {
            MultiCall.Instance.ShowRewardedVideo("x", () => done++, () => failed++);
            Rig.Until(() => done + failed == i);
            // Time for a second answer to the same wish to arrive, which would push the sum past
            // i.
            Rig.Seconds(2);
            Assert.Equal(i, done + failed);
        }
        // No success without a reward from the network, and at least five, so that a ladder that
        // fails all sixty wishes doesn't pass.
        Assert.InRange(done, 5, earned);

        network.Script.fillRate = 1;
        network.Script.silent = network.Script.showFails = 0;
        // Long enough to sit out the retry delays that the failures have built up.
        Rig.Until(() => MultiCall.Instance is { IsRewardedVideoReady: true, IsInterstitialReady: true }, 90);
    });
}
