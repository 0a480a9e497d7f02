/*
 * Checks how keyed pools store, convert and hand back values, and how the cached values built on
 * them behave. SlowPool keeps the last written dictionary in memory, and its two events let a test
 * hold a write open while other calls run. The tests that use files or the live layer run inside
 * Rig.Run, because they need its surroundings; the others work on a SlowPool directly.
 */
namespace SdkTests;

public class PoolTests
{
    sealed class SlowPool() : DataPool(null)
    {
        public readonly ManualResetEventSlim Writing = new();
        /// <summary>
        /// Starts set, so Write runs straight through until a test resets it.
        /// </summary>
        public readonly ManualResetEventSlim MayFinish = new(true);
        public Dictionary<string, string> Written = [];

        protected override void Write(Dictionary<string, string> copy)
        {
            Writing.Set();
            MayFinish.Wait();
            Written = copy;
        }
    }

    [Fact]
    public void AValueOfAnotherTypeCountsAsMissing()
    {
        IDataPool pool = new SlowPool();
        pool.Save("k", "abc");
        // The stored text "abc" is no int, so the int read falls back to 4 while the string read
        // still finds it. GetOrSet then overwrites it with 7, and the second call finds that 7 and
        // ignores 9.
        Assert.Equal((4, "abc"), (pool.GetOrDefault("k", 4), pool.GetOrDefault("k", "")));
        Assert.Equal((7, 7), (pool.GetOrSet("k", 7), pool.GetOrSet("k", 9)));

        // A saved null counts as present, so GetOrSet returns null instead of "default".
        // Compute<int> sees null for it and makes 0 + 1 = 1.
        pool.Save<string?>("k", null);
        Assert.Null(pool.GetOrSet("k", "default"));
        Assert.Equal(1, pool.Compute<int>("k", n => (n ?? 0) + 1));
        // The exception reaches the caller and the stored 1 stays. A null in place of the function
        // removes the key.
        Assert.Throws<IOException>(() => pool.Compute<int>("k", _ => throw new IOException()));
        Assert.Equal(1, pool.GetOrDefault("k", 0));
        Assert.Null(pool.Compute<string[]>("k", null));
        Assert.False(pool.HasKey("k"));
    }

    [Fact]
    public async Task ASyncSkipsAWriteUnderWayButAStopWaitsForIt()
    {
        var pool = new SlowPool();
        pool.MayFinish.Reset();
        var periodic = Task.Run(pool.TrySync);
        // The first write already has its dictionary here, so "late" can reach Written only
        // through a second write, the one made by the stop.
        pool.Writing.Wait();
        pool.Save("late", 1);
        Assert.False(pool.TrySync());

        var stop = Task.Run(pool.OnPostStop);
        await Task.Delay(50);
        pool.MayFinish.Set();
        await Task.WhenAll(periodic, stop);
        Assert.Equal("1", pool.Written["late"]);
    }

    [Fact]
    public void TheLivePoolIsStoredEveryFiveMinutesAndAtQuitEvenWithoutFocus() => Rig.Run(() =>
    {
        using var time = new FakeTime();
        Layer.Start();
        Rig.UntilWorkersDo(() => Stored().Count > 0);
        Layer.Get<IDataPool>().Save("periodic", 1);
        Rig.UntilWorkersDo(() =>
        {
            time.Pass(60);
            return Stored().ContainsKey("periodic");
        });

        // Saved after the pause, so a store made at the pause can't contain it; quitting has to
        // store it.
        App.SetPaused(true);
        Layer.Get<IDataPool>().Save("minimised", 2);
        Layer.Relaunch();
        Assert.Equal(2, Layer.Get<IDataPool>().GetOrDefault("minimised", 0));

        static Dictionary<string, string> Stored() => SaveLoadHandler.Load("Z_BIGDATA_POOL", new Dictionary<string, string>());
    });

    [Fact]
    public void TheFilePoolTakesTheOldFileOverOnceAndOutlivesDamage() => Rig.Run(() =>
    {
        var files = new ZLocalFileRepository();
        var file = files.GetFile("Sdk/DataNew.txt");
        files.GetFile("Sdk/Data.txt").Save("""{"n":"5","dropped":null}""");
        var pool = new ZDataPool(files);
        Assert.Equal((5, false), (pool.GetOrDefault("n", 0), pool.HasKey("dropped")));

        // Two writes are needed: the second leaves 7 in the file and the earlier 6 in reserve,
        // which the damaged file falls back on below.
        foreach (int n in new[] { 6, 7 })
        {
            pool.Save("n", n);
            pool.TrySync();
        }
        Assert.Equal("""{"n":"7"}""", file.AesSimpleEncrypt().LoadString(new Base64Encoding()));
        Assert.Equal(7, new ZDataPool(files).GetOrDefault("n", 0));

        file.Save("rubbish");
        Assert.Equal(6, new ZDataPool(files).GetOrDefault("n", 0));
        Assert.Equal("rubbish", File.ReadAllText(file.FilePath + ".broken"));
    });

    [Fact]
    public void ATypedValueKeepsItsCopyUntilToldToForget()
    {
        var pool = new SlowPool();
        var value = new BasicPoolData<int>(pool, "k", 3);
        Assert.Equal((3, 3), (value.Value, pool.GetOrDefault("k", 0)));
        pool.Save("k", 8);
        // Compute works on the cached 3, not on the pool's 8, and an unchanged result isn't
        // written back. After ClearCache it reads 8 and stores 9.
        Assert.Equal((3, 8), (value.Compute(n => n), pool.GetOrDefault("k", 0)));
        value.ClearCache();
        Assert.Equal((9, 9), (value.Compute(n => n + 1), pool.GetOrDefault("k", 0)));
        value.Delete();
        Assert.Equal(3, value.Value);
        Assert.Equal("defaultVal", Assert.Throws<ArgumentNullException>(() => new BasicPoolData<string?>(pool, "k", null)).ParamName);
    }

    [Fact]
    public void AValueWithRulesIsDeletedByNullButNotByBeingSavedUnread()
    {
        var pool = new SlowPool();
        pool.Save("k", "stored");
        var value = DelegatePoolData<string?>.Factory.GetDelegate(pool, "k", () => "made");
        // Nothing has been read yet, so there is no value to save; writing null here would delete
        // "stored".
        value.SaveSync();
        Assert.Equal("stored", value.Value);
        value.Value = null;
        Assert.False(pool.HasKey("k"));
        Assert.Equal("made", value.Value);
    }
}
