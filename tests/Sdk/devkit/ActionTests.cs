/*
 * Checks when and on which thread scheduled actions run, how repeats are timed, and how failure
 * and cancellation show in an action. The main pool is driven by Rig.Frames and a FakeTime, so its
 * order is exact. The default pool uses real workers, and its test has to wait for them.
 */
namespace SdkTests;

public class ActionTests
{
    [Fact]
    public void TheMainPoolRunsAtOnceOnItsThreadAndOtherwiseOneReadyActionAFrame() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        var pool = MainThreadPool.Instance;
        var ran = new List<string>();
        new DelayAction(() => ran.Add("late"), pool, TimeSpan.FromSeconds(5)).Schedule();
        new UnitAction(() => ran.Add("now"), pool).Schedule();
        // Scheduled from another thread, these wait for frames and run one per frame in the order
        // they were added.
        Layer.OnWorker(() =>
        {
            new UnitAction(() => ran.Add("a"), pool).Schedule();
            new UnitAction(() => ran.Add("b"), pool).Schedule();
            return true;
        });
        Assert.Equal(["now"], ran);
        Rig.Frames();
        Assert.Equal(["now", "a"], ran);
        Rig.Frames(5);
        Assert.Equal(["now", "a", "b"], ran);
        time.Pass(5);
        Rig.Frames(5);
        Assert.Equal(["now", "a", "b", "late"], ran);
    });

    [Fact]
    public void ARepeatCountsFromTheEndOfARunAndGoesOnAfterAFailureUntilCancelled() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        int runs = 0;
        RepeatAction? repeat = null;
        repeat = new RepeatAction(Work, MainThreadPool.Instance, TimeSpan.FromSeconds(60));
        repeat.Schedule();
        Assert.IsType<IOException>(repeat.Exception);

        // The first run happens inside Schedule and itself takes 2 s. The 60 s start at its end:
        // after 59 s there is still one run, after 1 more there are two. The second run cancels,
        // so 600 s add nothing.
        foreach (var (seconds, expected) in new[] { (59, 1), (1, 2), (600, 2) })
        {
            time.Pass(seconds);
            Rig.Frames(2);
            Assert.Equal(expected, runs);
        }
        Assert.Equal(ExecState.Cancelled, repeat.State);

        void Work()
        {
            time.Pass(2);
            if (++runs == 1)
                throw new IOException();
            repeat!.Cancel();
        }
    });

    [Fact]
    public void ARepeatWithoutAPauseRunsEachFrame() => Rig.Run(() =>
    {
        int runs = 0;
        using var repeat = new RepeatAction(() => runs++, MainThreadPool.Instance, TimeSpan.Zero);
        repeat.Schedule();
        // One run inside Schedule and one in each of three frames make 4.
        Rig.Frames(3);
        Assert.Equal(4, runs);
    });

    [Fact]
    public void TheDefaultPoolUsesWorkersAndAFailureReachesWhoeverWaits() => Rig.Run(() =>
    {
        var failing = new UnitAction(() => throw new IOException(MainThread.IsCurrent ? "main" : "worker"));
        var withdrawn = new UnitAction(() => { });
        failing.Schedule();
        withdrawn.Schedule();
        Assert.True(withdrawn.Cancel());

        var waiting = failing.WaitTillSuccess();
        Rig.UntilWorkersDo(() => waiting.IsCompleted);
        Assert.Equal("worker", waiting.Exception!.InnerException!.Message);
        // An action withdrawn before it began stays NotStarted, whereas the repeat that had
        // already run ends as Cancelled.
        Assert.Equal(ExecState.NotStarted, withdrawn.State);
    });
}
