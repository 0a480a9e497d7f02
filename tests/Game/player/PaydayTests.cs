/*
 * Plays two jobs while the disk refuses the save, the cash or both, then launches again and
 * compares job and cash. PaydayKiller covers kills between the writes.
 */
using Xunit.Abstractions;

namespace GameTests;

/// <summary>A job's pay and the step to the next job are stored together or not at all.</summary>
public class PaydayTests(ITestOutputHelper output)
{
    /// <summary>
    /// If one of the two files can be written, it is enough to bring back both: job 2 and all that
    /// was earned. If both are refused, both fall back to job 0 and 100.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void WhicheverFileTheDiskRefuses(bool save, bool cash) => Rig.Run(() =>
    {
        App.RunSteps(Startup.Steps);
        Economy.Set(100);
        Rig.Restart();
        App.RunSteps(Startup.Steps);
        // Files whose names begin with "preferences" hold the save; the rest are counted as the
        // cash's.
        var refusals = Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories)
            .Where(path => Path.GetFileName(path).StartsWith("preferences") ? save : cash).Select(Rig.RefuseWrites).ToList();
        for (int job = 1; job <= 2; job++)
        {
            Shop.Win();
            Shop.Until(() => Shop.Flow.JobIndex == job);
        }
        int earned = Economy.Cash;
        Assert.True(Saving.Behind && earned > 100);
        App.Stop();
        refusals.ForEach(refusal => refusal.Dispose());

        // The second launch must not pay again.
        for (int launch = 0; launch < 2; launch++)
        {
            App.Start(App.Host);
            App.RunSteps(Startup.Steps);
            Assert.Equal(save && cash ? (0, 100) : (2, earned), (Shop.Flow.JobIndex, Economy.Cash));
            App.Stop();
        }
        App.Start(App.Host);
        Rig.ExpectLog("could not be written");
    });

    [Fact]
    public void BetweenWhicheverWritesTheGameIsKilled() => Assert.Equal(0, Kill.PaydayKiller.Run(output.WriteLine));
}
