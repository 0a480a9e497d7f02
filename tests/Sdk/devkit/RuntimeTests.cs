/*
 * Pins down the behaviour of the basic helpers: digests, logging, lazy and atomic values, boxes,
 * locks, queues and dictionary updates. The tests build their own objects and share no fields.
 * Where a lock is tried from outside, Layer.OnWorker makes the attempt on another thread, since
 * the holding thread may be let in again.
 */
using System.Collections.Concurrent;
using Tarvik.Core;

namespace SdkTests;

public class RuntimeTests
{
    [Fact]
    public void DigestsAreThePublishedOnesOfUtf8()
    {
        // "é" is two bytes in UTF-8 but one in Latin-1, so this digest tells the encodings apart,
        // which plain ASCII wouldn't.
        Assert.Equal("66ddcd97cfdeabb2f6fb8a999b4bc76f", Encryption.MD5("é"));
        Assert.Equal("a9993e364706816aba3e25717850c26c9cd0d89d", Encryption.SHA1Hash("abc"));
        Assert.Matches("^[0-9A-F]{16}$", Tarvik.Services.Network.UUIDUtil.UUID16());
    }

    [Fact]
    public void WithoutTheBuildSwitchALoggersArgumentsAreNotEvaluated()
    {
        int count = 0;
        // The increment would leave 1 if the argument were evaluated, so a log argument mustn't
        // carry a side effect that the program needs.
        UtilLogger.Instance.Info(count++);
        Assert.Equal(0, count);
    }

    [Fact]
    public void ThreadsThatCountTogetherLoseNothing()
    {
        var numbers = new ConcurrentDictionary<string, int>();
        var texts = new ConcurrentDictionary<string, string>();
        var atomic = new AtomicRef<int>();
        var queue = new MyConcurrentQueue<int>();
        int made = 0;
        // Counts the runs of the factory: 4000 racing reads must share a single one. Its value 1
        // is also the step by which "n" grows.
        var lazy = new LazyVal<int>(() => Interlocked.Increment(ref made));
        Parallel.For(0, 4000, i =>
        {
            numbers.Compute("n", n => (n ?? 0) + lazy.Value);
            texts.Compute("t", text => text + "x");
            atomic.Compute(n => n + 1);
            queue.Enqueue(i);
            // Takes out some number, perhaps another thread's, and puts it back. A pass adds
            // before it takes, so the queue can't be empty here, and 0 to 3999 must remain once
            // each, in any order.
            queue.Enqueue(queue.Dequeue());
        });
        Assert.Equal((4000, 4000, 4000, 1), (numbers["n"], texts["t"].Length, atomic.Value, made));
        Assert.Equal(Enumerable.Range(0, 4000), queue.DrainAll().Order());

        // A null result removes the key, or adds nothing if it was absent: "n" goes, "other" never
        // appears and "t" stays. Throwing ReturnNullException has the same effect as returning
        // null.
        Assert.Null(numbers.Compute("n", _ => null));
        Assert.Null(texts.Compute("other", _ => null));
        Assert.Equal((0, 1), (numbers.Count, texts.Count));
        Assert.Null(texts.Compute("t", (string? _) => throw new ReturnNullException()));
        Assert.Empty(texts);
    }

    [Fact]
    public void ALazyValueKeepsNeitherNullNorAFailure()
    {
        var answers = new Queue<string?>([null, "throw", "kept", "after reset"]);
        // Takes one answer per run. The null and the exception aren't kept, so the next read runs
        // the factory again; "kept" is, so two reads use up one answer and "after reset" is left
        // for the last.
        var lazy = new LazyVal<string?>(() => answers.Dequeue() is var next && next == "throw" ? throw new IOException() : next);
        Assert.Null(lazy.Value);
        Assert.Throws<IOException>(() => lazy.Value);
        Assert.Equal(("kept", "kept"), (lazy.Value, lazy.Value));
        lazy.Reset();
        Assert.Equal("after reset", lazy.Value);
    }

    [Fact]
    public void ABoxTellsADefaultValueFromNothing()
    {
        Assert.NotEqual(SealedBox.Empty<int>(), SealedBox.Of(0));
        Assert.Equal(SealedBox.Empty<string>(), SealedBox.Of(1).Map(_ => (string?)null));
        Assert.Equal("Box is empty", Assert.Throws<InvalidOperationException>(() => SealedBox.OfNullable<int>(null).Value).Message);
    }

    [Fact]
    public void AnAtomicValueChangesOnlyUnderItsCondition()
    {
        // Starts at 1, so the first three conditions fail and leave it alone, with found = 1.
        // ComputeIfEqual then makes 2, the exception leaves that 2 in place, and the last
        // condition fails before its action is called.
        var value = new AtomicRef<int>(1);
        Assert.False(value.CompareAndSet(0, 5));
        Assert.False(value.SetIfNotEq(1));
        Assert.False(value.ComputeIfDifferent(1, _ => 9, out int found));
        Assert.True(value.ComputeIfEqual(1, n => n + 1, out int computed));
        Assert.Throws<IOException>(() => value.Compute(_ => throw new IOException()));
        Assert.False(value.ComputeIfEqual(1, () => Assert.Fail("The condition doesn't hold.")));
        Assert.Equal((1, 2, 2), (found, computed, value.Value));
    }

    [Fact]
    public void ALockIsFreeOnlyWhenEveryKeyIsBack()
    {
        var door = new MyLock();
        var first = door.Lock();
        // The holding thread gets a second key. Disposing the first key twice must count once, or
        // the lock would be free while the second is still out.
        Assert.True(door.TryLock(out var second));
        first.Dispose();
        first.Dispose();
        Assert.False(Layer.OnWorker(() => door.TryLock(out _)));
        second.Dispose();
        Assert.True(Layer.OnWorker(() => door.TryLock(out _)));
    }

    [Fact]
    public void AReadSectionExcludesOtherThreadsAndMayOnlyUpgrade()
    {
        var door = new MyRwLock();
        // Even another reader is kept out, so this isn't a shared read lock. The holder may go
        // from read to write, but read in read and write in write throw, and the lock is free
        // again after those exceptions.
        Assert.False(door.LockRead(() => Layer.OnWorker(() => door.TryLockRead(() => { }))));
        Assert.Equal(7, door.LockRead(() => door.LockWrite(() => 7)));
        Assert.Throws<LockRecursionException>(() => door.LockRead(() => door.LockRead(() => { })));
        Assert.Throws<LockRecursionException>(() => door.LockWrite(() => door.TryLockWrite(() => { })));
        Assert.True(Layer.OnWorker(() => door.TryLockWrite(() => { })));
    }

    [Fact]
    public void QueuesKeepTheirOrderThroughBatches()
    {
        var queue = new MyConcurrentQueue<char>("abacd");
        // Both "a"s go although "x" isn't there, leaving b, c, d; had one stayed,
        // ContainsAll("ba") would hold. A negative count drains nothing.
        Assert.True(queue.RemoveAll("xaa"));
        Assert.False(queue.ContainsAll("ba"));
        Assert.Empty(queue.Drain(-1));
        Assert.Equal([.. "bc"], queue.Drain(2));
        // The loop runs over what was in the queue at its start, the "d" alone. If it also saw the
        // added items it wouldn't end.
        foreach (char _ in queue)
            queue.EnqueueAll("ef");
        Assert.Equal([.. "def"], queue.Drain(9));
        Assert.Throws<InvalidOperationException>(() => queue.Peek());

        var deque = new MyConcurrentDeque<char>("a");
        deque.EnqueueFirst('b');
        deque.EnqueueLast('c');
        Assert.Equal(('c', 'b'), (deque.DequeueLast(), deque.PeekFirst()));
        deque.EnqueueFirst('d');
        Assert.Equal([.. "dba"], deque.DrainAll());
    }

    [Fact]
    public void MapUpdatesDifferInWhatTheyOverwrite()
    {
        // "a" ends as "first", since nulls and the later "second" are passed over. PutIfAbsent
        // does store a null, under "n". ReplaceKey moves "first" over the "old" in "b", and does
        // nothing for the absent "x".
        var map = new Dictionary<string, string?>()
            .PutIfAbsentAndNotNull("a", null).PutIfAbsentAndNotNull("a", "first").PutIfAbsentAndNotNull("a", "second")
            .PutIfNotNull("a", null).PutIfAbsent("n", null).Put("b", "old").ReplaceKey("a", "b").ReplaceKey("x", "y");
        Assert.Equal(new Dictionary<string, string?> { ["b"] = "first", ["n"] = null }, map);
    }
}
