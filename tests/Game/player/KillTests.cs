/*
 * Hands each kind of kill to its own runner in Kill and expects 0 back. The runners do the work
 * and report through the test's output, so a failure is explained there.
 */
using Xunit.Abstractions;

namespace GameTests;

public class KillTests(ITestOutputHelper output)
{
    [Fact]
    public void NothingThatWasSavedIsLostInAKill() => Assert.Equal(0, Kill.Killer.Run(kills: 8, output.WriteLine));

    [Fact]
    public void EachEndOfTheGameIsToldAsWhatItWas() => Assert.Equal(0, Kill.EndingKiller.Run(output.WriteLine));

    [Fact]
    public void AKilledInstallLeavesTheOldPackOrTheNew() => Assert.Equal(0, Kill.PackKiller.Run(kills: 8, output.WriteLine));

    [Fact]
    public void ARecordThatReachedTheDiskArrivesInTheEnd() => Assert.Equal(0, Kill.RecordKiller.Run(kills: 8, output.WriteLine));
}
