/*
 * Drives a Tweens by hand, with Tick standing in for the passing of frames, and checks when its
 * tasks complete and in which order continuations run. Run and Wait only queue work; Tick moves it
 * on and resolves the tasks, which resumes code awaiting them within the same call. The tests
 * cover delays, speed, async routines, faults, clearing in mid-pass, combined tasks and easing
 * curves.
 */
namespace GameTests;

public class TweenTests
{
    /// <summary>
    /// xUnit builds a new object for each test case, so both fields start empty every time.
    /// </summary>
    readonly Tweens tweens = new();
    readonly List<string> said = [];

    [Fact]
    public void DelayRunsOutFirstAndTheLastStepIsExactlyOne()
    {
        var seen = new List<float>();
        var task = tweens.Run(0.5f, seen.Add, Ease.Linear, 0.2f);
        // 0.2 s of delay and 0.5 s of running make seven ticks of 0.1. The first two call nothing,
        // the next four give 0.2 to 0.8, and the seventh gives 1.
        for (int pass = 0; pass < 7; pass++)
        {
            Assert.False(task.IsCompleted);
            tweens.Tick(0.1f);
        }
        Assert.Equal([0.2, 0.4, 0.6, 0.8], seen[..4].Select(p => Math.Round(p, 4)));
        // Compared without rounding: float sums may miss 1 by a little, but the last step has to
        // hit it.
        Assert.Equal(1, Assert.Single(seen[4..]));
        Assert.True(task.IsCompleted);
        Assert.False(tweens.Busy);
    }

    [Fact]
    public void NothingHappensInsideRunOrAtSpeedZero()
    {
        // Even a wait of zero needs a Tick at a speed above zero before it completes.
        var task = tweens.Wait(0);
        tweens.speed = 0;
        tweens.Tick(1);
        Assert.True(tweens.Busy && !task.IsCompleted);
        tweens.speed = 1;
        tweens.Tick(0.01f);
        Assert.True(task.IsCompleted);
    }

    [Fact]
    public void ARoutineKeepsItsLocalsAndHasNoIdleFrameBetweenSteps()
    {
        var signal = new Signal();
        var routine = Outer();
        Assert.Equal(["began"], said);
        // A wait begun during a pass is served in that same pass, with the full step again. So
        // three waits of 1 in a row all end within one Tick(1).
        tweens.Tick(1);
        Assert.Equal(["began", "step 0", "step 1", "step 2"], said);
        Assert.False(routine.IsCompleted);
        // Fire resumes the routine at once, with no Tick in between.
        signal.Fire();
        Assert.Equal("ended", said[^1]);
        Assert.True(routine.IsCompleted);

        async TweenTask Outer()
        {
            await Await.Done();
            said.Add("began");
            await Steps();
            await signal.task;
            said.Add("ended");
        }

        async TweenTask Steps()
        {
            for (int i = 0; i < 3; i++)
            {
                await tweens.Wait(1);
                said.Add($"step {i}");
            }
        }
    }

    [Fact]
    public void FaultsAreLoggedAndEverythingGoesOn() => Rig.Run(() =>
    {
        Rig.ExpectLog("ouch");
        var task = tweens.Run(1, _ => throw new Exception("ouch"));
        task.Then(() => throw new Exception("ouch")).Then(() => said.Add("second"));
        tweens.Tick(0.5f);
        tweens.Tick(0.5f);
        // Resolving again must not repeat the continuations: "second" is said once.
        task.Resolve();
        Assert.Equal(["second"], said);
        Assert.True(Failing().IsCompleted);
        // Two from the callback, which is called again after its first fault, one from Then and
        // one from Failing.
        Assert.Equal(4, Rig.CountLogged("ouch"));

        static async TweenTask Failing()
        {
            await Await.Done();
            throw new Exception("ouch");
        }
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ClearingDuringAPassDropsTheOldJobsAndKeepsTheNew(bool fromContinuation)
    {
        var before = tweens.Wait(5);
        // Clearing from Run's callback drops the very job that is running, so its task stays open.
        // In the other case the wait is over before Then clears, so the chain completes.
        var clearing = fromContinuation ? tweens.Wait(1).Then(StartOver) : tweens.Run(1, _ => StartOver());
        var after = tweens.Wait(1);
        tweens.Tick(1);
        Assert.Equal(["a", "b"], said);
        Assert.False(tweens.Busy || before.IsCompleted || after.IsCompleted);
        Assert.Equal(fromContinuation, clearing.IsCompleted);

        void StartOver()
        {
            tweens.Clear();
            tweens.Wait(1).Then(() => said.Add("a"));
            tweens.Wait(1).Then(() => said.Add("b"));
        }
    }

    [Fact]
    public void AllWaitsForTheLastAndRaceForTheFirst()
    {
        TweenTask a = new(), b = new();
        // The same task twice, a finished one and a null are all allowed here.
        TweenTask all = TweenTask.All(a, b, a, Await.Done()), race = Await.Race(null, a, b);
        Assert.False(race.IsCompleted);
        a.Resolve();
        Assert.True(race.IsCompleted && !all.IsCompleted);
        b.Resolve();
        Assert.True(all.IsCompleted && TweenTask.All().IsCompleted);
        // With no tasks, All is complete at once, while Race has no winner and stays open.
        Assert.False(Await.Race().IsCompleted);
    }

    [Fact]
    public void CurvesRunFromZeroToOne()
    {
        (Func<float, float> Curve, double Middle)[] curves =
            [(Ease.InCubic, 0.125), (Ease.OutCubic, 0.875), (Ease.InOutCubic, 0.5), (Ease.OutBack, 1.0877)];
        // At one half, InCubic gives 0.5³ = 0.125 and OutCubic 1 - 0.125. OutBack is already past
        // 1 there and has to come back.
        foreach (var (curve, middle) in curves)
            Assert.Equal([0, middle, 1], new[] { 0, 0.5f, 1 }.Select(t => Math.Round(curve(t), 4)));
    }
}
