/*
 * Checks time as the game sees it: the clock corrected by the server, a countdown and a repeating
 * call. Each test moves time by hand through FakeTime, Clock or Rig and then compares the values
 * or calls that came of it.
 */
using Tarvik.Services;
using CoroutineRunner = Tarvik.Services.Network.CoroutineRunner;

namespace SdkTests;

public class ClockTests
{
    [Fact]
    public void TheTrustedClockFollowsTheServerButNotTheDevicesSettings() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        var server = new FakeServer();
        Layer.Start();
        var start = MyTime.UtcNow;
        // The device's clock jumps by 30 days, yet only the 5 seconds that really pass may count.
        time.Wall += TimeSpan.FromDays(30);
        time.Pass(5);
        server.Say("z_sc_init_session");
        Assert.Equal(5, (TimeUtils.UTCNow - start).TotalSeconds, precision: 3);

        // The server's time is in milliseconds: 86,398.5 seconds plus 1 is 86,399.5, cut to
        // 86,399. That is the last second of the first day, so 86,400 already belongs to the next.
        server.Answer("z_time_ping", "z_time_pong", "{timeServer: 86398500}");
        time.Pass(1);
        Assert.Equal((86_399, 86_399), (TimeUtils.GetCurrentTimestampInSecondsUTC(), TimeUtils.GetCurrentTimestampInSecondsLocal()));
        Assert.Equal((true, false), (TimeUtils.IsSameDayAsNow(0), TimeUtils.IsSameDayAsNow(86_400)));

        Rig.ExpectLog("Timestamp is quite larger than 9_999_999_999.");
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(1000), TimeUtils.GetDateTimeFromTimestampUTC(10_000_000_000));
    });

    /// <summary>
    /// Each step is the largest unit that fits: 3662 loses an hour (62), a minute (2), then single
    /// seconds. Zero and less tell nothing.
    /// </summary>
    [Theory]
    [InlineData(90_000L, 3600L, 0L)]
    [InlineData(3662L, 62L, 2L, 1L, 0L)]
    [InlineData(0L)]
    [InlineData(-5L)]
    public void ACountdownShortensItsSteps(long seconds, params long[] expected) => Rig.Run(() =>
    {
        var heard = new List<long>();
        var timer = new AutoCountdownTimer(1, 1, 1);
        // The second start replaces this one, so its -1 must never be heard.
        timer.StartCountDownFromPeriodTime(CoroutineRunner.Instance, 1, unscaledTime: true, _ => heard.Add(-1));
        timer.StartCountDownFromPeriodTime(CoroutineRunner.Instance, seconds, unscaledTime: true, heard.Add);
        for (int step = 0; step < 8; step++)
        {
            Clock.Skip(TimeUtils.SecondsInDay);
            Rig.Frames();
        }
        Assert.Equal(expected, heard);
    });

    [Fact]
    public void EverySecondMeansScaledSeconds() => Rig.Run(() =>
    {
        int calls = 0;
        // Three calls in 2.5 seconds are one at the start and one after each full second. At scale
        // 0 no more follow.
        CoroutineRunner.Instance.RunEverySecond(() => calls++);
        Rig.Seconds(2.5);
        Clock.Scale = 0;
        Rig.Seconds(5);
        Assert.Equal(3, calls);
    });
}
