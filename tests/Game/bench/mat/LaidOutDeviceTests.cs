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
            // What is left on the stand comes to the middle of the stage, and parts that it would cover hop away.
            Rig.Seconds(3);
            faults.UnionWith(audit.Faults().Select(fault => $"{width}x{height}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Equal(0, Watchdog.WatchdogFires);
    });

    [Theory, InlineData("bellclock", "cover"), InlineData("toaster2", "top")]
    public void ACaseThatComesOutLastIsNoSmallerThanItsCover(string key, string cover) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        // They lie down anew when the device has come to the middle of the stage.
        Rig.Seconds(3);
        var (shell, lid) = (level.byId["shell"].spot!, level.byId[cover].spot!);
        Assert.True(shell.r > 0.98f * lid.r, $"{shell.r} ({shell.Squeeze}), {lid.r} ({lid.Squeeze}): {level.Mat.MatLayoutReport()}");
    });

    [Theory, InlineData("gamingpc"), InlineData("cottoncandy")]
    public void WhatCameOutOfAnEnlargedDeviceFindsRoomOnceThatIsSmallAgain(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.TakeApart(level, enough: () => level.Order.TornOut >= level.Order.TearCount / 2);
        level.View.SetZoom(2.2f, soft: false);
        Rig.Seconds(2);
        MatBench.TakeApart(level, enough: () => level.Order.TornOut >= level.Order.TearCount - 2);
        level.View.SetZoom(1, soft: false);
        Rig.Seconds(4);
        Assert.DoesNotContain(Audit.Faults(), fault => fault.Contains("overlaps"));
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

    [Theory, MemberData(nameof(Devices))]
    public void MEASURE(string key) => Rig.Run(() =>
    {
        var lines = new List<string>();
        for (int seed = -1; seed < 3; seed++)
        {
            var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
            if (seed < 0)
                MatBench.TakeApart(level);
            else
                MatBench.Scatter(level, new Random(seed));
            var shrunkBefore = Sizes(level);
            Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
            Rig.Seconds(3);
            lines.Add($"{key} {seed}: {shrunkBefore} -> {Sizes(level)} faults {string.Join("; ", Audit.Faults())}");
        }
        File.AppendAllLines("/tmp/stays-measure.txt", lines);

        static string Sizes(Level level)
        {
            var spots = level.Mat.deskOrder.Where(Mat.LiesOnMat).Select(part => part.spot!).ToList();
            return $"least {spots.Min(spot => spot.Squeeze):0.00} mean {spots.Average(spot => spot.Squeeze):0.00} piles {spots.Count(spot => spot.y > 0)}"
                + $" byhand {level.Mat.deskOrder.Count(part => part.rest.byHand)}/{spots.Count}";
        }
    });
}
