/*
 * Tests how WebPack checks names, unpacks archives, installs and clears versions, mends folders
 * and picks boards. Zip builds small archives in memory, and Install wraps one in an entry whose
 * hashes match its bytes, so that a test can then spoil a single thing. The tests that touch the
 * disk run inside Rig.Run and work below Files.InData.
 */
using System.IO.Compression;
using Newtonsoft.Json.Linq;

namespace MiniGameTests;

public class WebPackTests
{
    /// <summary>
    /// The newline case catches a pattern whose end anchor also matches before a final line break;
    /// nul is a device name on Windows, even with an extension.
    /// </summary>
    [Theory]
    [InlineData("light_board2.zip", true)]
    [InlineData("a", true)]
    [InlineData(null, false)]
    [InlineData("A.zip", false)]
    [InlineData("a.tar.gz", false)]
    [InlineData("../a", false)]
    [InlineData(".a", false)]
    [InlineData("a.", false)]
    [InlineData("a\n", false)]
    [InlineData("a.b_c", false)]
    [InlineData("nul.zip", false)]
    public void OnlyPlainNamesMayNameFiles(string? name, bool plain) => Assert.Equal(plain, WebPack.PlainName(name));

    [Theory]
    [InlineData("../out.txt")]
    [InlineData("a/../../out.txt")]
    [InlineData("/out.txt")]
    public void AnArchiveCannotClimbOut(string name) => Rig.Run(() =>
    {
        string folder = Files.InData("work", "pack");
        Directory.CreateDirectory(folder);
        var fault = Assert.Throws<InvalidDataException>(() => WebPack.Unzip(Zip(("in.txt", "x"), (name, "x")), folder));
        Assert.Equal("outside the pack: " + name, fault.Message);
        // The search starts one level above the pack, where "../out.txt" would land. The entry
        // before the bad one has already been written and stays.
        Assert.Equal(["in.txt"], Directory.GetFiles(Files.InData("work"), "*", SearchOption.AllDirectories).Select(Path.GetFileName));
    });

    [Fact]
    public void AnArchiveCannotUnpackWithoutEnd() => Rig.Run(() =>
    {
        // Six hundred times a million zeros, in less than a megabyte.
        string million = new string('\0', 1 << 20);
        byte[] bomb = Zip([.. Enumerable.Range(0, 600).Select(n => ($"{n}", million))]);
        Assert.Throws<InvalidDataException>(() => WebPack.Unzip(bomb, Files.InData("work")));
    });

    [Fact]
    public void AGameIsInstalledWholeAndOldVersionsGo() => Rig.Run(() =>
    {
        string root = Files.InData("webgames");
        var game = Install(root, 1);
        Assert.True(WebPack.Has(root, game));
        // One added byte is enough for Has to reject the installed game.
        File.AppendAllText(WebPack.PuzzlePath(root, game), " ");
        Assert.False(WebPack.Has(root, game));

        var newer = Install(root, 2);
        Directory.CreateDirectory(Path.Join(root, "gone"));
        Directory.CreateDirectory(Path.Join(root, ".tmp-half"));
        // Clean keeps what the index names: version 1, the unlisted game and the half-made folder
        // all go.
        WebPack.Clean(root, new WebIndex { games = [newer] });
        Assert.Equal(["2", "puzzles-2.json"], Directory.GetFileSystemEntries(Path.Join(root, "game")).Select(Path.GetFileName).Order());
        Assert.Single(Directory.GetDirectories(root));

        newer.sha256 = new string('0', 64);
        Assert.Throws<InvalidDataException>(() => WebPack.Install(root, newer, Zip(("index.html", "x")), "[]"u8.ToArray()));
        // A refused install leaves the earlier one in place. Has says yes despite the changed
        // hash, so it does not compare that with the installed game.
        Assert.True(WebPack.Has(root, newer));
    });

    [Fact]
    public void AFolderThatWasSetAsideByAKilledInstallComesBack() => Rig.Run(() =>
    {
        string root = Files.InData("packs");
        // "a-old" has lost its "a" and takes that name again; "b-old" has its "b" beside it and is
        // dropped.
        foreach (string name in new[] { "a-old", "b", "b-old" })
            Directory.CreateDirectory(Path.Join(root, name));
        WebPack.Mend(root);
        Assert.Equal(["a", "b"], Directory.GetDirectories(root).Select(Path.GetFileName).Order());
    });

    [Fact]
    public void ABoardIsPickedByNumberThenByTier()
    {
        (int, int)[] pairs = [(1, 0), (2, 0), (3, 2)];
        List<int> used = [];
        int Pick(int number, int tier, int job = 0, bool settled = true) => WebPack.Pick(pairs, number, tier, job, settled, used, count => count - 1);

        // Number 3 wins over tier 0. Tiers 1 and 3 have no board, and give one of tier 0 and one
        // of tier 2.
        Assert.Equal((3, 2, 3), (Pick(3, 0), Pick(0, 1, job: 7), Pick(0, 3)));
        Assert.Empty(used);
        // Unsettled picks go into used: the roll takes the last of 1 and 2, then the 1 that is
        // left, and then the round begins again.
        Assert.Equal([2, 1, 2, 1], Enumerable.Range(0, 4).Select(_ => Pick(0, 0, settled: false)));
        Assert.Equal(0, WebPack.Pick([], 5, 0, 0, true, used, _ => 0));
    }

    static WebGameEntry Install(string root, int version)
    {
        byte[] zip = Zip(("index.html", $"{version}"));
        byte[] puzzles = "[]"u8.ToArray();
        var game = new WebGameEntry
        {
            key = "game",
            version = version,
            zip = "game.zip",
            sha256 = WebPack.Sha256(zip),
            puzzles = new() { version = version, file = "p.json", sha256 = WebPack.Sha256(puzzles) },
        };
        WebPack.Install(root, game, zip, puzzles);
        return game;
    }

    static byte[] Zip(params (string Name, string Text)[] files)
    {
        using var packed = new MemoryStream();
        // The archive writes its directory when disposed, so this block must end before the bytes
        // are taken.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, text) in files)
            {
                // Closed on each round, because an archive being created allows only one open
                // entry at a time.
                using var writer = new StreamWriter(zip.CreateEntry(name).Open());
                writer.Write(text);
            }
        }
        return packed.ToArray();
    }
}
