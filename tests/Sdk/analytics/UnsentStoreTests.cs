/*
 * Checks the store that keeps unsent records in order: a window of the oldest 500, a tail in
 * memory behind it, and segment files of 200 records cut from that tail. The tests number their
 * envelopes, so that a loss, a duplicate or a change of order shows in the numbers read back.
 * Opening a second store on the same folder plays the next process, which knows only what reached
 * the disk. OnPostStop and OnPreContinue mark the time in which the app is stopped.
 */
using Tarvik.Analytics;

namespace SdkTests;

public class UnsentStoreTests
{
    static string Folder => Files.InData("z_bigdata_unsent");

    /// <summary>
    /// GetFiles throws on a missing folder, so that case is counted as 0.
    /// </summary>
    static int Segments => Directory.Exists(Folder) ? Directory.GetFiles(Folder, "segment_*").Length : 0;

    [Fact]
    public void ADeadNetworkFillsTheWindowThenFilesAndLosesNothing() => Rig.Run(() =>
    {
        var store = Opened();
        Add(store, 0, 500);
        Assert.Equal((500, 0), (store.PeekAll().Count, Segments));
        Add(store, 500, 199);
        Assert.Equal((500, 0), (store.PeekAll().Count, Segments));
        // Record 699 fills the tail to 200, which goes to the first file as 500 to 699; record 700
        // starts a new tail.
        Add(store, 699, 2);
        Assert.Equal((500, 1), (store.PeekAll().Count, Segments));
        Assert.True(File.Exists(Path.Join(Folder, "segment_0000000000.json")));
        Add(store, 701, 299);
        Assert.Equal(Enumerable.Range(0, 1000), Emptied(store));
        Assert.Equal(0, Segments);
    });

    /// <summary>Whatever was on the disk when the process died is found by the next, in its order.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(900)]
    [InlineData(1234)]
    public void WhatReachedTheDiskOutlivesAKillUntilItIsRemoved(int count) => Rig.Run(() =>
    {
        // The counts reach different depths: 100 stays within the window, 900 adds two full files,
        // and 1234 fills three and leaves 134 over.
        var first = Opened();
        Add(first, 0, count);
        first.OnPostStop();

        // Read into memory, and then killed: nothing may be gone for having been read.
        for (int run = 0; run < 3; run++)
            Opened().PeekAll();
        var second = Opened();
        second.OnPreContinue();
        var oldest = second.PeekAll();
        second.RemoveAll(oldest[..60]);
        second.OnPostStop();

        var third = Opened();
        Assert.Equal(Enumerable.Range(60, count - 60), Emptied(third));
        third.OnPostStop();
        Assert.Empty(Opened().PeekAll());
        Assert.Equal(0, Segments);
    });

    [Fact]
    public void WhileTheAppIsStoppedEveryRecordIsOnTheDiskAtOnce() => Rig.Run(() =>
    {
        var store = Opened();
        Add(store, 0, 3);
        store.OnPostStop();
        Add(store, 3, 2);
        // The second store sees all five, so records 3 and 4 were written as they were added, with
        // no further stop.
        Assert.Equal([0, 1, 2, 3, 4], Numbers(Opened().PeekAll()));

        store.RemoveAll(store.PeekAll()[..2]);
        Assert.Equal([2, 3, 4], Numbers(Opened().PeekAll()));
        store.OnPreContinue();
        Add(store, 5, 1);
        // After OnPreContinue a new record waits in memory again: a new store misses 5, while the
        // one that took it has it.
        Assert.Equal([2, 3, 4], Numbers(Opened().PeekAll()));
        Assert.Equal([2, 3, 4, 5], Numbers(store.PeekAll()));
    });

    [Fact]
    public void TheOldestFilesGoWhenThereAreTooMany() => Rig.Run(() =>
    {
        var store = Opened();
        Add(store, 0, 500);
        store.PeekAll();
        // While stopped, each record behind the window makes a file of its own.
        store.OnPostStop();
        for (int i = 0; i < TieredUnsentLogRepository.MAX_SEGMENTS + 3; i++)
            Add(store, 500 + i, 1);
        Assert.Equal(TieredUnsentLogRepository.MAX_SEGMENTS, Segments);
        int[] left = [.. Emptied(store)];
        // Three files too many were made, so 500, 501 and 502 are gone. The window is untouched,
        // and 503 follows 499.
        Assert.Equal((499, 503), (left[499], left[500]));
    });

    [Fact]
    public void StrangeAndDamagedFilesCostNoOthers() => Rig.Run(() =>
    {
        var store = Opened();
        Add(store, 0, 900);
        store.OnPostStop();
        string[] strangers = ["segment_-3.json", "segment_x.json", "notes.txt"];
        foreach (string name in strangers)
            File.WriteAllText(Path.Join(Folder, name), "?");
        File.WriteAllText(Path.Join(Folder, "segment_0000000000.json"), "torn");

        var next = Opened();
        Add(next, 900, 1);
        // The torn file costs just its own 200 records, 500 to 699. Record 900, added before
        // anything was read, still comes last.
        Assert.Equal([.. Enumerable.Range(0, 500), .. Enumerable.Range(700, 201)], Emptied(next));
        Assert.Equal(1, Rig.CountLogged("unsent records are damaged"));
        Assert.All(strangers, name => Assert.True(File.Exists(Path.Join(Folder, name))));
    });

    [Fact]
    public void RecordsOfTheOldStoreAreTakenOverOnce() => Rig.Run(() =>
    {
        SaveLoadHandler.Save<List<DataWrapper>>("Z_BIGDATA_UNSENT_LOGS", [Envelope(1), Envelope(2)]);
        Assert.Equal([1, 2], Numbers(Opened().PeekAll()));
        // The first store was neither stopped nor emptied, so the next must find both records
        // again, and not twice.
        Assert.Equal([1, 2], Numbers(Opened().PeekAll()));
    });

    static TieredUnsentLogRepository Opened() => new(new ZLocalFileRepository());

    static DataWrapper Envelope(int number) => new("{}", number, "z_sdk_test", "app", "desk");

    static void Add(TieredUnsentLogRepository store, int from, int count)
    {
        foreach (int number in Enumerable.Range(from, count))
            store.Enqueue(Envelope(number));
    }

    /// <summary>
    /// Envelope puts the number in as the send time, which is read back here as the record's
    /// identity.
    /// </summary>
    static IEnumerable<int> Numbers(IEnumerable<DataWrapper> envelopes) => envelopes.Select(envelope => (int)envelope.clientSendTime);

    /// <summary>
    /// Removing a whole window lets the next PeekAll bring up the records behind it, so the loop
    /// reads through the files in order. It leaves the store empty and ends only if RemoveAll
    /// really removes.
    /// </summary>
    static List<int> Emptied(TieredUnsentLogRepository store)
    {
        var all = new List<int>();
        while (store.PeekAll() is { Count: > 0 } held)
        {
            all.AddRange(Numbers(held));
            store.RemoveAll(held);
        }
        return all;
    }
}
