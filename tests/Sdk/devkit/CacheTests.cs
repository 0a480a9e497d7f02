/*
 * Checks expiry, size limits, removal and the eviction reports of MyConcurrentCache, and the
 * eviction policies and weak values beneath it. xUnit makes a new object for each test, so the
 * clock, builder, cache and reports start fresh. Values live 10 s after their write, and only
 * FakeTime moves that clock.
 */
using System.Runtime.CompilerServices;
using static Tarvik.Devkit.EvictionReason;

namespace SdkTests;

public sealed class CacheTests : IDisposable
{
    readonly FakeTime time = new();
    readonly CacheBuilder<string, int> builder = new() { ExpireAfterWrite = TimeSpan.FromSeconds(10) };
    readonly List<EvictionInfo<string, int>> reports = [];
    readonly MyConcurrentCache<string, int> cache;

    public CacheTests() => cache = new(builder, reports.Add);

    public void Dispose() => time.Dispose();

    [Fact]
    public void EveryValueThatLeavesIsReportedWithItsReason()
    {
        // The cache already exists, but it still follows a limit set on its builder now.
        builder.Limit = (2, EvictionType.Fifo);
        foreach (var (key, value) in new[] { ("a", 1), ("a", 2), ("b", 3), ("c", 4) })
        {
            time.Pass(1);
            cache[key] = value;
        }
        Assert.False(cache.Remove(KeyValuePair.Create("c", 0)));
        // b was written at second 3 and it is now 13: exactly 10 s old still counts as alive, and
        // half a second more expires it.
        time.Pass(9);
        Assert.Equal(3, cache.GetOrLoad("b", _ => throw new InvalidOperationException("It is still alive.")));
        time.Pass(0.5);
        Assert.Equal(5, cache.GetOrLoad("b", _ => 5));
        Assert.True(cache.Values.Remove(4));
        Assert.True(cache.Remove("b"));
        // The last two numbers are the old and the new value, with 0 where nothing follows.
        // Removing b by key adds no report.
        Assert.Equal([new(Replaced, "a", 1, 2), new(Size, "a", 2, 0), new(Expired, "b", 3, 5), new(Removed, "c", 4, 0)], reports);
    }

    [Fact]
    public void KeysAndPairsLeaveAnExpiredEntryAloneButValuesRemoveIt()
    {
        cache["old"] = 1;
        time.Pass(6);
        cache["new"] = 2;
        time.Pass(6);
        Assert.Equal(["new"], cache.Select(pair => pair.Key).ToList());
        Assert.True(cache.Keys.Contains("old"));
        Assert.Equal([2], cache.Values.Select(value => value).ToList());
        Assert.Equal([new(Expired, "old", 1, 0)], reports);
        // Reading a missing key gives the default value and does not throw.
        Assert.Equal((0, 1), (cache["old"], cache.Count));
    }

    [Fact]
    public void ComputeAddsChangesAndRemoves()
    {
        Assert.False(cache.Compute("a", box => box).HasValue);
        Assert.Equal(1, cache.Compute("a", box => SealedBox.Of((box.AsNullable() ?? 0) + 1)).Value);
        Assert.Equal(2, cache.Compute("a", box => box.Map(n => n + 1)).Value);
        // An empty box as the result removes the entry; for a key that does not exist it adds
        // nothing.
        cache.Compute("a", _ => default);
        Assert.Equal([new(Replaced, "a", 1, 2), new(Removed, "a", 2, 0)], reports);
        Assert.Empty(cache);
    }

    [Theory]
    [InlineData(EvictionType.Fifo, "oldest")]
    [InlineData((EvictionType)7, "oldest")]
    [InlineData(EvictionType.Lru, "idlest")]
    [InlineData(EvictionType.Lfu, "rarest")]
    public void EachPolicyHasItsOwnVictim(EvictionType policy, string victim)
    {
        var map = new System.Collections.Concurrent.ConcurrentDictionary<string, ICacheVal<int>>();
        // One use per second: "oldest" is made first but used last, "idlest" was last used at
        // second 4, and "rarest" is used once against three times for the others. The undefined
        // policy 7 behaves like Fifo.
        foreach (string key in "oldest idlest idlest idlest rarest oldest oldest".Split(' '))
        {
            time.Pass(1);
            map.GetOrAdd(key, _ => new BaseVal<int>(0)).TryGet(out _);
        }
        policy.Evict(map, 2, reports.Add);
        Assert.Equal(victim, Assert.Single(reports).key);
    }

    [Fact]
    public void AWeakValueExpiresWithItsLastHolder()
    {
        var holder = HoldSomethingWeakly();
        GC.Collect();
        Assert.True(holder.IsExpired);
        // Setting a value revives an expired holder. A literal is interned, so the collector does
        // not take it.
        holder.Set("alive");
        Assert.True(holder.TryGet(out _));
    }

    /// <summary>
    /// Inlined, the new object could stay referenced from the test's own frame and survive the
    /// collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static ICacheVal<object> HoldSomethingWeakly() => new CacheBuilder<int, object>().WeakVal().Wrap(new object());
}
