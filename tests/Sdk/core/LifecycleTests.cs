namespace SdkTests;

public class LifecycleTests
{
    public abstract class Diarist : IMySingleton, IInit, ISingletonServiceReady, ITerminal, IPioneer
    {
        public virtual Task Init(CancellationToken cancellationToken)
        {
            Note("init");
            return Task.CompletedTask;
        }

        public void OnSingletonServiceReady() => Note("ready");

        public virtual void OnPostStop() => Note("stop");

        public void OnPreContinue() => Note("continue");

        /// <summary>
        /// GetType gives the runtime type, so an entry written by this base class carries the name
        /// of the derived service.
        /// </summary>
        protected void Note(string what) => Layer.Diary.Add($"{what} {GetType().Name}");
    }

    public class Floor : Diarist;

    /// <summary>
    /// The constructor parameter makes Floor a dependency. Both overrides throw before they could
    /// call Note, so the diary never holds "init Wall" or "stop Wall".
    /// </summary>
    public class Wall(Floor floor) : Diarist
    {
        public Floor Floor => floor;

        public override Task Init(CancellationToken cancellationToken) => throw new IOException("no bricks");

        public override void OnPostStop() => throw new IOException("no mortar");
    }

    public class Roof(Wall wall) : Diarist
    {
        public Wall Wall => wall;
    }

    /// <summary>
    /// Fails in its constructor, earlier than Wall: there is no instance that could become ready or
    /// be initialised.
    /// </summary>
    [NoLazy]
    public class Ruin : Diarist
    {
        public Ruin() => throw new IOException("fell down");
    }

    /// <summary>
    /// Its Init ends only by cancellation, so whoever waits for it needs a limit of their own.
    /// </summary>
    public class Sleeper : Diarist
    {
        public override Task Init(CancellationToken cancellationToken) => Task.Delay(Timeout.Infinite, cancellationToken);
    }

    public class Usher : IMySingleton, ISceneSingleton
    {
        public void OnNewScene(string previousScene, string newScene) => Layer.Diary.Add($"{previousScene} to {newScene}");
    }

    public class Lamp : Singleton<Lamp>;
    public class Elder : PersistentSingleton<Elder>;
    public class Junior : PersistentHumbleSingleton<Junior>;

    [Fact]
    public void StartUpGoesOnPastServicesThatFailAndSaysSo() => Rig.Run(() =>
    {
        Rig.ExpectLog("[services] Ruin could not be made");
        Rig.ExpectLog("[services] Wall did not start, the others go on: no bricks");
        // The types are given with dependents first, yet they become ready as Floor, Wall, Roof,
        // because each needs the one before it.
        Layer.Start(typeof(Roof), typeof(Wall), typeof(Ruin), typeof(Floor));
        Assert.Equal(["ready Floor", "ready Wall", "ready Roof"], Layer.Diary);
        Assert.Equal(ExecState.Processing, InitService.AllInitState);

        Layer.Diary.Clear();
        Rig.Frames();
        // Roof is initialised although the Wall it depends on failed: a failure does not spread to
        // dependents.
        Assert.Equal(["init Floor", "init Roof"], Layer.Diary);
        Assert.Equal(ExecState.Failed, InitService.InitState(Layer.Get<Wall>()));
        Assert.Equal(ExecState.Succeed, InitService.InitState(Layer.Get<Roof>()));
        // The state of the whole start-up means that it is over, not that each service succeeded;
        // Wall alone is Failed here.
        Assert.Equal(ExecState.Succeed, InitService.AllInitState);

        // Stops run from Roof down to Floor, so Floor's entry proves that the exception from
        // Wall's OnPostStop did not break the chain.
        App.SetPaused(true);
        Assert.Contains("stop Floor", Layer.Diary);
    });

    [Fact]
    public void ASilentServiceHoldsTheOthersBackForThirtySeconds() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Start(typeof(Sleeper), typeof(Floor));
        var afterwards = new WaitInit(new UnitAction(() => Layer.Diary.Add("afterwards"), MainThreadPool.Instance));
        afterwards.Schedule();
        Layer.Diary.Clear();
        Rig.Frames();
        // 29.9 s stays just inside the limit and the 0.1 s below completes the 30, so both sides
        // of the boundary are tested.
        time.Pass(29.9);
        Rig.Frames(3);
        Assert.Empty(Layer.Diary);

        Rig.ExpectLog("Sleeper did not start, the others go on: no answer in 30 s");
        time.Pass(0.1);
        // WaitInit holds its action until the start-up is over, which is why "afterwards" comes
        // behind "init Floor".
        Rig.UntilWorkersDo(() => afterwards.State.IsDone());
        Assert.Equal(["init Floor", "afterwards"], Layer.Diary);
    });

    [Fact]
    public void LosingTheHostEndsTheStartUp() => Rig.Run(() =>
    {
        Layer.Start(typeof(Sleeper), typeof(Floor));
        Rig.Frames();
        MainGameObj.Instance.Node.DestroyNow();
        // Real time for other threads to finish what the destruction set off. The frames that
        // follow would then show a wrongly continued start-up.
        Thread.Sleep(50);
        Rig.Frames(3);
        Assert.DoesNotContain("init Floor", Layer.Diary);
        // An abandoned start-up keeps its Processing state; it turns neither Failed nor Cancelled.
        Assert.Equal(ExecState.Processing, InitService.InitState(Layer.Get<Sleeper>()));
        Assert.Equal(ExecState.Processing, InitService.AllInitState);
    });

    [Fact]
    public void StopsGoDownTheOrderAndReturnsUpOnceEach() => Rig.Run(() =>
    {
        Layer.Start(typeof(Roof), typeof(Wall), typeof(Floor));
        var flow = AppFlowService.Instance;
        flow.OnGameStopped += () => Layer.Diary.Add("stopped");
        flow.OnGameContinued += () => Layer.Diary.Add("continued");
        Layer.Diary.Clear();

        // A look at another window is no stop.
        App.SetFocus(false);
        App.SetFocus(true);
        Assert.Empty(Layer.Diary);
        App.SetPaused(true);
        App.SetPaused(false);
        // The stop event comes before the services and the continue event after them, so its
        // listeners frame the whole pause. Wall is missing only among the stops, because it throws
        // there.
        Assert.Equal(["stopped", "stop Roof", "stop Floor", "continue Floor", "continue Wall", "continue Roof", "continued"], Layer.Diary);

        Assert.True(flow.ApplicationRunning);
        Rig.Restart();
        Assert.False(flow.ApplicationRunning);
    });

    [Fact]
    public void ASceneChangeIsToldOnce() => Rig.Run(() =>
    {
        // The scene name is static state. It is put back before the assertion, so a failing test
        // does not pass "Attic" on to the next.
        string scene = Scene.Name;
        Layer.Start(typeof(Usher));
        Rig.Frames(2);
        Scene.Name = "Attic";
        Rig.Frames(2);
        Scene.Name = scene;
        Assert.Equal([$"{scene} to Attic"], Layer.Diary);
    });

    [Fact]
    public void EachComponentSingletonKeepsItsOwnRule() => Rig.Run(() =>
    {
        Assert.Equal("Lamp_AutoCreated", Lamp.Instance.Node.Name);
        // For a plain Singleton the newest component takes over: the added Lamp replaces the one
        // Instance had just created.
        Assert.Same(new Node().Add<Lamp>(), Lamp.Instance);
        Lamp.Instance.DestroyNow();
        Assert.False(Lamp.HasInstance);

        var elder = new Node("child", new Node("parent")).Add<Elder>();
        var pretender = new Node().Add<Elder>();
        var host = MainGameObj.Instance;
        var secondHost = new Node().Add<MainGameObj>();
        var older = Junior.Instance;
        Rig.Frames();
        var newer = new Node().Add<Junior>();
        Rig.Frames();

        // A persistent singleton leaves its parent.
        Assert.Null(elder.Node.Parent);
        // Elder and MainGameObj keep the first component, Junior the latest. The losers' nodes are
        // destroyed, not just ignored.
        Assert.Equal<Component>([elder, newer, host], [Elder.Instance, Junior.Instance, MainGameObj.Instance]);
        Assert.All<Component>([pretender, older, secondHost], loser => Assert.False(loser.Node.Alive));
    });

    [Fact]
    public void AnIdleFrameAllocatesNothing() => Rig.Run(() =>
    {
        Layer.Start();
        // Due in an hour, these two keep both pools occupied without ever running, so the frames
        // are measured with actions waiting.
        new DelayAction(() => { }, MainThreadPool.Instance, TimeSpan.FromHours(1)).Schedule();
        new DelayAction(() => { }, TimeSpan.FromHours(1)).Schedule();
        int cash = 0;
        // Lets the first save finish, so that its work does not fall into the measured frames.
        Rig.UntilWorkersDo(() => SaveLoadHandler.ExistsKey("Z_BIGDATA_POOL"));

        // The smallest of three rounds counts, since a single round may include one-time
        // allocations.
        long least = long.MaxValue;
        for (int round = 0; round < 3; round++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Rig.Frames(100);
            cash += ResourceCollector.Instance.GetResourceValueIntInCollector(GoldResource.Id) + GameDataCore.Instance.resources.Count;
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        // Each round adds 1 to cash, the collector's value and the resource count together, hence
        // 3.
        Assert.Equal((0, 3), (least, cash));
    });
}
