/*
 * Skips a job through its three steps by cheat and expects a payment of 20 without help from the
 * watchdog.
 */
using Velmora.Gameplay;

namespace GameTests.Bench;

public class JobRoadTests
{
    [Fact]
    public void AJobGoesThroughItsStepsAndIsPaid() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var bench = BenchGame.Instance!;
        foreach (var step in new[] { "tear", "work", "build" })
        {
            Assert.Equal(step, level.StepNow);
            level.CheatSkipStep().Play();
        }
        Assert.Equal("done", level.StepNow);
        // The money may arrive after the step has changed.
        Rig.Until(() => bench.readCash() > 0);
        Assert.Equal(20, bench.readCash());
        Assert.Equal(0, Level.WatchdogFires);
    });
}
