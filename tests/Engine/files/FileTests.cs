/*
 * Checks that saved data outlives damaged, locked or refused files and slow disks, and that
 * folders and resources are told apart rightly. Each test runs its body inside Rig.Run and, where
 * a value has to come from the disk and not from memory, calls Rig.Restart or Preferences.Reload
 * before reading it back. Preferences keeps its values in preferences.json, Files reads and writes
 * by path, and Saving runs queued jobs apart from the caller.
 */
namespace EngineTests;

public class FileTests
{
    [Fact]
    public void PreferencesOutliveTheRunAndKeepTheirKinds() => Rig.Run(() =>
    {
        Preferences.Set("cash", 340);
        Preferences.Set("name", "Đồng hồ");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Rig.Restart();

        Assert.Equal((340, "Đồng hồ", false), (Preferences.GetInt("cash"), Preferences.GetText("name"), Preferences.Has("gone")));
        Assert.Equal(-1, Preferences.GetInt("name", -1));
    });

    /// <summary>
    /// The four kinds of damage are an empty file, JSON cut short, and two texts that parse but
    /// hold no object.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"cash\":3")]
    [InlineData("[1]")]
    [InlineData("null")]
    public void ADamagedFileIsSetAsideAndTheLastGoodCopyServes(string damage) => Rig.Run(() =>
    {
        // The second flush leaves cash 2 in the file and cash 1 in the copy, so 1 is what remains
        // once the file is damaged.
        foreach (int cash in new[] { 1, 2 })
        {
            Preferences.Set("cash", cash);
            Assert.True(Preferences.Flush());
        }
        File.WriteAllText(Files.InData("preferences.json"), damage);
        Rig.Restart();

        Assert.Equal(1, Preferences.GetInt("cash"));
        Preferences.Set("cash", 5);
        Preferences.Flush();
        Assert.Equal(damage, File.ReadAllText(Files.InData("preferences.json.broken")));
        Assert.Equal(1, Rig.CountLogged("[files]"));
    });

    /// <summary>
    /// Names commonly end at 255 characters: 250 and ".bak" make 254, but 250 and ".broken" make
    /// 257.
    /// </summary>
    [Fact]
    public void AFileThatCanBeNeitherReadNorSetAsideDoesNotStopTheReader() => Rig.Run(() =>
    {
        // The name has room for ".bak" and ".tmp", but is too long for ".broken".
        string path = Files.InData(new string('n', 250));
        Files.Write(path, "good");
        Files.Write(path, "bad", keepCopy: true);
        // The delegate judges the bytes and returns null for bad ones, upon which Read turns to
        // the copy that keepCopy left.
        Assert.Equal("good", Files.Read(path, bytes => bytes is [(byte)'g', ..] ? "good" : null));

        // With the bad file still in place, a write has to fail rather than destroy it.
        Assert.ThrowsAny<IOException>(() => Files.Write(path, "new"));
        Assert.Equal("bad", File.ReadAllText(path));
    });

    [Fact]
    public void AFileThatIsHeldForAMomentServesAtTheNextLaunch() => Rig.Run(() =>
    {
        string path = Files.InData("notes");
        Files.Write(path, "whole");
        // A held file is not a damaged one: Read gives null for now, but must leave the file where
        // it is.
        using (File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Null(Files.Read(path, bytes => bytes));
        Rig.Restart();
        Assert.Equal("whole"u8.ToArray(), Files.Read(path, bytes => bytes));
    });

    [Fact]
    public void AFailedFlushSaysSoAndTheNextOneMakesUpForIt() => Rig.Run(() =>
    {
        var inTheWay = Rig.RefuseWrites(Files.InData("preferences.json"));
        Preferences.Set("cash", 9);
        Rig.ExpectLog("could not be written");
        Assert.False(Preferences.Flush());

        inTheWay.Dispose();
        // No Set comes between the two flushes, so the failed one must have kept its change
        // waiting.
        Assert.True(Preferences.Flush());
        Preferences.Reload();
        Assert.Equal(9, Preferences.GetInt("cash"));
    });

    /// <summary>A disk that takes its time: the game goes on, and what waits is written in its order, the newest of each.</summary>
    [Fact]
    public void ASlowDiskHoldsUpNobodyAndGetsTheNewest() => Rig.Run(() =>
    {
        var written = new List<string>();
        using ManualResetEventSlim begun = new(), slow = new();
        Saving.Later("text", () =>
        {
            begun.Set();
            slow.Wait();
            written.Add("text 1");
        });
        // Had the first job not begun, "text 2" could replace it in the queue and "text 1" would
        // never be written.
        begun.Wait();
        // The key is the name without its last two characters. A newer text goes to the end, which
        // turns text 2, picture 1 into picture 1, text 3; inItsPlace then lets picture 2 take over
        // the position of picture 1.
        foreach (string next in new[] { "text 2", "picture 1", "text 3", "picture 2" })
            Saving.Later(next[..^2], () => written.Add(next), inItsPlace: next.StartsWith("picture"));
        Assert.Empty(written);
        Assert.True(Saving.Awaits("text") && !Saving.Behind);

        slow.Set();
        Saving.Finish();
        Assert.Equal(["text 1", "picture 2", "text 3"], written);
        Assert.False(Saving.Awaits("text"));

        Saving.Later("text", () =>
        {
            Thread.Sleep(200);
            written.Add("the last");
        });
        Rig.Restart();
        Assert.Equal("the last", written[^1]);
    });

    [Fact]
    public void WhatASlowDiskRefusedIsMadeUpForByTheNewest() => Rig.Run(() =>
    {
        string path = Files.InData("text");
        using (Rig.RefuseWrites(path))
        {
            foreach (string text in new[] { "first", "second" })
                Saving.Later("text", () => Files.Write(path, text));
            // A refused job stays queued under its key, and Behind turns true, which it did not
            // for a disk that was merely slow.
            Saving.Finish();
            Assert.True(Saving.Behind && Saving.Awaits("text"));
            Rig.Seconds(12);
            // The last try may still be under way on a busy machine.
            Saving.Finish();
        }
        Assert.Equal(1, Rig.CountLogged("could not be written"));
        Rig.Seconds(6);
        Saving.Finish();
        Assert.Equal(("second", false), (File.ReadAllText(path), Saving.Behind));
    });

    [Fact]
    public void WritersOnManyThreadsLoseNothing() => Rig.Run(() =>
    {
        Parallel.For(0, 40, i =>
        {
            Preferences.Set($"key{i}", i);
            Assert.True(Preferences.Flush());
        });
        Preferences.Reload();
        // The default of -1 tells a lost key0 from its rightful value 0.
        Assert.All(Enumerable.Range(0, 40), i => Assert.Equal(i, Preferences.GetInt($"key{i}", -1)));
    });

    [Fact]
    public void AFolderThatAnotherGameHoldsCannotBeClaimed() => Rig.Run(() =>
    {
        // The open handle is what counts: the lock file stays when it closes, and yet the second
        // claim succeeds.
        using (new FileStream(Files.InData("running.lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
            Assert.False(Files.ClaimDataFolder());
        Assert.True(Files.ClaimDataFolder());
    });

    [Fact]
    public void AFolderThatTakesNoFileIsNotMistakenForAnotherGames() => Rig.Run(() =>
    {
        // This Delete throws unless the folder is empty, so nothing may be written to it earlier
        // in the test.
        Directory.Delete(Files.DataFolder);
        File.WriteAllText(Files.DataFolder, "");
        Assert.True(Files.ClaimDataFolder());
        File.Delete(Files.DataFolder);
    });

    [Fact]
    public void ResourcesAreFoundWithoutTheirEndingAndNeverOutsideTheContent() => Rig.Run(() =>
    {
        Files.Write(Files.InData("content", "Levels", "1.txt"), "first");
        Files.Write(Files.InData("secret.txt"), "secret");
        Resources.Folders = [Files.InData("content")];

        Assert.Equal("first", Resources.Text("Levels/1"));
        Assert.Equal(["Levels/1.txt"], Resources.List("Levels"));
        // The paths are a missing name, two climbs out of the folder and a full path. The secret
        // lies right beside the content folder, where a plain join of paths would find it.
        Assert.All(new[] { "Levels/2", "../secret", "Levels/../../secret", Files.InData("secret.txt") }, path => Assert.Null(Resources.Text(path)));
    });

    [Fact]
    public void APaintedResourceIsMadeOnceAndABrokenOneGetsAStandIn() => Rig.Run(() =>
    {
        Resources.AddPainter("test/good", () => new Node());
        Resources.AddPainter<Node>("test/bad", () => throw new FormatException("no ink"));
        Rig.ExpectLog("no ink");

        var first = Resources.Load<Node>("test/good")!;
        Assert.Same(first, Resources.Load<Node>("test/good"));
        Assert.Same(first, Resources.Need("test/bad", first));
        Assert.Same(first, Resources.Need("test/bad", first));
        Assert.Equal(1, Rig.CountLogged("no ink"));
        first.DestroyNow();
        Assert.True(Resources.Load<Node>("test/good").Exists());
    });
}
