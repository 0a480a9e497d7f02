/*
 * Checks the key-value store through its public calls and directly through its files on disk. Each
 * test saves inside Rig.Run, then restarts, damages, locks or re-keys the entry and reads it
 * again. The files matter as much as the values: PathOf gives the current entry, ".bak" beside it
 * the previous good one, and ".broken" whatever could not be read and was set aside.
 */
namespace SdkTests;

public class StoreTests
{
    sealed record Password(string SaveLoadDefaultPass, string SaveLoadRandomKey = "") : ISaveLoadConfigs;

    [Fact]
    public void ValuesOutliveTheRunAndLieEncipheredUnderTheirDigest() => Rig.Run(() =>
    {
        var moment = DateTime.UtcNow;
        SaveLoadHandler.Save("sequence", 5);
        SaveLoadHandler.Save("closed", moment);
        SaveLoadHandler.Save("token", "open sesame");
        Rig.Restart();

        // Keys are case-sensitive: "Sequence" was not saved, so it gives the default 0.
        Assert.Equal((5, 0), (SaveLoadHandler.Load("sequence", 0), SaveLoadHandler.Load("Sequence", 0)));
        Assert.Equal(5, SaveLoadHandler.Load("sequence", (object)0));
        // DateTime equality compares ticks and ignores Kind, so Kind is compared separately.
        Assert.Equal((moment, DateTimeKind.Utc), SaveLoadHandler.Load("closed", default(DateTime)) is var read ? (read, read.Kind) : default);
        // The file name is written out instead of taken from PathOf, so a change in how keys
        // become names, which would orphan stored entries, fails here.
        Assert.DoesNotContain("sesame", File.ReadAllText(Files.InData("Sdk", "store", "94a08da1fecbb6e8b46990538c7b50b2")));

        SaveLoadHandler.Save("sequence", 6);
        // The key was saved twice, so deletion must leave no earlier copy that could answer with
        // 5. The second call shows that deleting an absent key does not throw.
        SaveLoadHandler.DeleteKey("sequence");
        SaveLoadHandler.DeleteKey("sequence");
        Assert.Equal((false, -1), (SaveLoadHandler.ExistsKey("sequence"), SaveLoadHandler.Load("sequence", -1)));
    });

    [Theory]
    [InlineData("flipped")]
    [InlineData("cut")]
    [InlineData("swapped")]
    public void ADamagedEntryIsSetAsideAndTheLastGoodCopyServes(string damage) => Rig.Run(() =>
    {
        SaveLoadHandler.Save("other", 99);
        SaveLoadHandler.Save("k", 1);
        // The second save moves the value 1 into the last good copy, which is why 1 is expected
        // once 2 is damaged.
        SaveLoadHandler.Save("k", 2);
        string path = SaveLoadHandler.PathOf("k");
        byte[] whole = File.ReadAllBytes(path);
        // "flipped" changes one bit of the last byte and "cut" keeps five bytes. "swapped" puts in
        // a whole, valid entry that belongs to another key, so an entry must be tied to its key to
        // be refused.
        byte[] damaged = damage switch
        {
            "flipped" => [.. whole[..^1], (byte)(whole[^1] ^ 1)],
            "cut" => whole[..5],
            _ => File.ReadAllBytes(SaveLoadHandler.PathOf("other")),
        };
        File.WriteAllBytes(path, damaged);

        Rig.ExpectLog("entry 'k' is damaged");
        Assert.Equal(1, SaveLoadHandler.Load("k", 0));
        SaveLoadHandler.Save("k", 3);
        Assert.Equal(3, SaveLoadHandler.Load("k", 0));
        Assert.Equal(damaged, File.ReadAllBytes(path + ".broken"));
    });

    [Fact]
    public void AnotherPasswordGivesTheDefaultAndDestroysNothing() => Rig.Run(() =>
    {
        SaveLoadHandler.Save("k", 1);
        SaveLoadHandler.Configs = new Password("another");
        Assert.Equal((0, false), (SaveLoadHandler.Load("k", 0), SaveLoadHandler.ExistsKey("k")));

        // The unreadable entry was moved to ".broken" with its bytes unchanged: moved back after
        // the restart, it reads as 1 again.
        Rig.Restart();
        File.Move(SaveLoadHandler.PathOf("k") + ".broken", SaveLoadHandler.PathOf("k"));
        Assert.Equal(1, SaveLoadHandler.Load("k", 0));
    });

    [Fact]
    public void ALockedEntryIsLeftAloneAndNeverWrittenOver() => Rig.Run(() =>
    {
        SaveLoadHandler.Save("k", 1);
        string path = SaveLoadHandler.PathOf("k");
        byte[] whole = File.ReadAllBytes(path);
        // FileShare.None makes the read fail although the entry is good. Load gives the default,
        // yet the key still counts as existing.
        using (File.Open(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Equal(0, SaveLoadHandler.Load("k", 0));
        Assert.True(SaveLoadHandler.ExistsKey("k"));

        // Two saves are needed: after one, the unread entry might survive merely as the previous
        // copy, and the second would then push it out.
        SaveLoadHandler.Save("k", 2);
        SaveLoadHandler.Save("k", 3);
        Assert.Equal(whole, File.ReadAllBytes(path + ".broken"));
    });

    [Fact]
    public void ALockedLastGoodCopyIsNotWrittenOverEither() => Rig.Run(() =>
    {
        SaveLoadHandler.Save("k", 1);
        SaveLoadHandler.Save("k", 2);
        string path = SaveLoadHandler.PathOf("k");
        byte[] good = File.ReadAllBytes(path + ".bak");
        // With the entry damaged and its last good copy locked, neither can be read, so Load falls
        // through to the default.
        File.WriteAllText(path, "damage");
        using (File.Open(path + ".bak", FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Equal(0, SaveLoadHandler.Load("k", 0));

        SaveLoadHandler.Save("k", 3);
        SaveLoadHandler.Save("k", 4);
        Assert.Equal(good, File.ReadAllBytes(path + ".bak.broken"));
    });

    [Fact]
    public void AValueThatCouldNotBeReadBackIsRefusedAndTheOldOneStays() => Rig.Run(() =>
    {
        SaveLoadHandler.Save<IEnumerable<int>>("k", new List<int> { 1 });
        // The declared type is the same as before and only the runtime collection differs. Save
        // itself throws, and it must do so before touching the stored list.
        Assert.Throws<Newtonsoft.Json.JsonSerializationException>(() => SaveLoadHandler.Save<IEnumerable<int>>("k", new Queue<int>([2])));
        Assert.Equal([1], SaveLoadHandler.Load<IEnumerable<int>>("k", []));
    });

    [Fact]
    public void TheLogNeverQuotesAValue() => Rig.Run(() =>
    {
        SaveLoadHandler.Save("token", "open sesame");
        // Reading text as an int fails inside the JSON library, whose message can quote the text.
        // The one logged line must name the key only.
        Assert.Equal(0, SaveLoadHandler.Load("token", 0));
        Assert.Equal((1, 0), (Rig.CountLogged("'token'"), Rig.CountLogged("sesame")));
    });

    [Fact]
    public void ThreadsThatWriteAtOnceLoseNothing() => Rig.Run(() =>
    {
        Parallel.For(0, 24, i =>
        {
            SaveLoadHandler.Save($"own {i}", i);
            SaveLoadHandler.Save("shared", new[] { i, i });
            // Both numbers in the array come from one writer, so two distinct values would mean a
            // mixed read. Single also fails on the empty default, so a missed read shows too.
            Assert.Single(SaveLoadHandler.Load<int[]>("shared", []).Distinct());
        });
        Assert.All(Enumerable.Range(0, 24), i => Assert.Equal(i, SaveLoadHandler.Load($"own {i}", -1)));
        Assert.Empty(Rig.Lines);
    });
}
