/*
 * Drives the log of ad requests with a fake server and a fake clock, to see that the counts of one
 * window leave as a single message. Run starts the layer, pushes the period if there is one and
 * logs in, in that order, before the test begins.
 */
using Tarvik.Ads;

namespace SdkTests;

public class AdRequestLogTests
{
    /// <summary>
    /// A period of 2 is raised to 5 seconds, 12 is kept, and none at all means 30.
    /// </summary>
    [Theory]
    [InlineData(2f, 5)]
    [InlineData(12f, 12)]
    [InlineData(null, 30)]
    public void AWindowOfLoadsIsOneMessage(float? period, int seconds) => Run(period, (server, time) =>
    {
        var log = LogInstance.Instance;
        for (int i = 0; i < 3; i++)
            log.CountRequest("u", AdType.Reward, "client");
        log.CountSuccess("u", 0.5, "net", "Max");
        log.CountSuccess("u", 0.25, "net", "Max");
        log.CountError("u", "NoFill");
        // This unit was never requested, so its error makes no entry of its own.
        log.CountError("unknown", "NoFill");
        Pass(seconds - 0.5);
        Assert.Empty(server.Of("cs_ad_request_log"));
        Pass(1);
        var unit = server.Of("cs_ad_request_log").Single()["logs"]!.Single();
        Assert.Equal(
            ["u", "reward", "client", "3", "1"],
            from value in (string[])["adUnitId", "adType", "decisionPolicy", "numRequest", "errorDetail.NoFill"] select $"{unit.SelectToken(value)}");
        // Both successes carry 3, the number of requests counted by then.
        Assert.Equal([3, 3], unit["adSuccessInfos"]!.Select(info => (int)info["index"]!));

        // Idle windows send nothing; the pause then sends the open window early.
        Pass(2 * seconds);
        log.CountRequest("v", AdType.Interstitial, "client");
        App.SetPaused(true);
        var partial = server.Of("cs_ad_request_log")[1..].Single()["logs"]!;
        Assert.Equal("v", (string?)partial.Single()["adUnitId"]);

        void Pass(double span)
        {
            time.Pass(span);
            Rig.Frames(2);
        }
    });

    static void Run(float? period, Action<FakeServer, FakeTime> test) => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Start();
        if (period != null)
            Ladders.Push(0, new { periodLogAdRequest = period });
        var server = new FakeServer();
        server.LogIn();
        Rig.Frames(5);
        test(server, time);
    });
}
