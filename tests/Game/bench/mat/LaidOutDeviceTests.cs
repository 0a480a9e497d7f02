namespace GameTests;

/// <summary>Every device of the game, wholly apart.</summary>
public class LaidOutDeviceTests
{
    public static TheoryData<string> Devices()
    {
        var keys = new TheoryData<string>();
        Rig.Run(() => keys.AddRange([.. GameLevels.Keys]));
        return keys;
    }

    static MatAudit Audit => new(BenchGame.Instance!);

    [Theory, MemberData(nameof(Devices))]
    public void AllItsPartsLieFreeOnTheMatAndItsScrewsInTheDish(string key) => Rig.Run(() =>
    {
        var faults = new HashSet<string>();
        foreach (var (i, (width, height)) in MatBench.Windows.Index())
        {
            var level = MatBench.Open(key, width, height);
            var audit = Audit;
            if (i < 2)
                MatBench.PlayApart(level, eachFrame: () => faults.UnionWith(audit.Sinking()));
            else
                MatBench.TakeApart(level, lastFirst: i == 2);
            Assert.True(level.Order.TornAll);
            Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
            // What is left on the stand comes to the middle of the stage.
            Rig.Seconds(1);
            faults.UnionWith(audit.Faults().Select(fault => $"{width}x{height}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Equal(0, Watchdog.WatchdogFires);
    });

    [Fact]
    public void ACaseThatComesOutLastStillLiesLargerThanItsCover() => Rig.Run(() =>
    {
        var level = MatBench.Open("bellclock", Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Assert.True(level.byId["shell"].spot!.r > level.byId["cover"].spot!.r, level.Mat.MatLayoutReport());
    });

    [Theory, MemberData(nameof(Devices))]
    public void NothingIsLostWhenTheWindowChangesItsShape(string key) => Rig.Run(() =>
    {
        MatBench.TakeApart(MatBench.Open(key, 820, 844));
        var faults = new List<string>();
        foreach (var (width, height) in MatBench.Windows.Reverse())
        {
            Screen.Resize(width, height);
            Rig.Seconds(1);
            faults.AddRange(Audit.Faults().Select(fault => $"{width}x{height}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    });
}
