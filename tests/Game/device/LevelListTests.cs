/*
 * Checks which levels make up the game and where each one comes from: the app's numbered files,
 * downloaded packs (CDN) or the content service (CMS). The tests place files with Shelf, Install
 * and Send, and then read keys, sources and plans. GameLevels keeps the list it has built, so a
 * change made after the first question needs Reload or TakeNew before it shows.
 */
using Tarvik.Services;

namespace GameTests;

public class LevelListTests
{
    /// <summary>Installs packs with these level texts, whose key may differ from what the catalogue says.</summary>
    static void Install(params (int N, string Key, string Text)[] packs)
    {
        foreach (var (_, key, text) in packs)
        {
            // Packs lie in folders named by the catalogue's key, so a text with another key inside
            // can be told from its entry.
            string folder = Path.Join(LevelPacks.Root, key);
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Join(folder, "level.txt"), text);
        }
        // This replaces the whole catalogue: packs installed earlier keep their files but are no
        // longer listed.
        LevelPacks.Current = new() { levels = [.. packs.Select(pack => new LevelPackEntry { n = pack.N, key = pack.Key })] };
    }

    static (int, string, string) Pack(int n, string more = "") => (n, $"p{n}", Shelf.Level($"p{n}", more));

    static void Send(int level, string text) => ZLevelManager.Save(level, text, ZLevelManager.LEVEL_DATA_EXTENSION);

    [Fact]
    public void TheListEndsAtAGap() => Rig.Run(() =>
    {
        Shelf.PutLevels(5);
        Shelf.Put("Levels/7.txt", Shelf.Level("late"));
        // Level 4 now repeats level 2's key. Both stay in the list, and IndexOf answers with the
        // first.
        Shelf.Put("Levels/4.txt", Shelf.Level("d2"));
        Assert.Equal(["d1", "d2", "d3", "d2", "d5"], GameLevels.Keys);
        Assert.Equal((1, -1, null), (GameLevels.IndexOf("d2"), GameLevels.IndexOf("late"), GameLevels.KeyAt(5)));
        Rig.ExpectLog("[levels] 1 level files after 5.txt are not played (a gap in the numbers)");
        Rig.ExpectLog("[levels] d2 is level 2 and level 4: its recipe is the first's");
    });

    [Fact]
    public void TheListEndsAtAFileThatIsNoLevel() => Rig.Run(() =>
    {
        Shelf.PutLevels(4);
        Shelf.Put("Levels/3.txt", "hello");
        Rig.ExpectLog("[levels] Levels/3.txt is not a level .txt: the game stops at level 2");
        Assert.Equal(2, GameLevels.Count);
    });

    [Fact]
    public void APackThatCannotBeReadEndsTheListAndNotTheGame() => Rig.Run(() =>
    {
        Shelf.PutLevels(2);
        Install(Pack(3), Pack(4), Pack(5));
        // Opened without sharing, the file can't be read by others while the test runs. The
        // readable p5 stays out too, since the list ends at the first failure.
        using var held = new FileStream(Path.Join(LevelPacks.Root, "p4", "level.txt"), FileMode.Open, FileAccess.Read, FileShare.None);
        Assert.Equal(["d1", "d2", "p3"], GameLevels.Keys);
        Assert.Equal("", GameLevels.LocalText(4));
    });

    [Fact]
    public void TheContentServiceMayNotChangeTheDeviceOfAnEarlyLevel() => Rig.Run(() =>
    {
        Shelf.PutLevels(21);
        // This is the text that the app has already, so level 1 still counts as the app's, though
        // the sent copy stays stored.
        Send(1, Shelf.Level("d1"));
        Send(2, Shelf.Level("d2", "'version':2"));
        Send(20, Shelf.Level("other"));
        Send(21, Shelf.Level("new"));
        // Level 20 keeps d20 because the text sent for it has another key, while 21 may become
        // another device. Level 2 keeps its key, so its new version is taken.
        Assert.Equal(("d20", "new", "2, 21", "1-21 app, 2 CMS"),
            (GameLevels.KeyAt(19), GameLevels.KeyAt(20), GameLevels.CmsLevels, GameLevels.Sources));
        Assert.Equal([1, 2, 21], LevelCms.Stored.Keys);
        Assert.Equal("app", GameLevels.SourceOf("d1"));
        Assert.Equal("local (app) — CMS đổi sang other, bị từ chối", GameLevels.SourceDetail("d20"));

        // This file's presence turns the sent levels off, and level 21 is the app's again after
        // the reload.
        Shelf.Put("levels_local", "");
        GameLevels.Reload();
        Assert.Equal("d21", GameLevels.KeyAt(20));
    });

    [Fact]
    public void NewLevelsAreTakenOnlyWhenAskedFor() => Rig.Run(() =>
    {
        Shelf.PutLevels(2);
        Install(Pack(3), Pack(5), (6, "liar", Shelf.Level("p6")));
        // Nothing fills number 4, so of the three packs only 3 is played.
        Assert.Equal("1-2 app, 1 CDN, 2 CDN not played", GameLevels.Sources);
        Assert.Equal([Shelf.Level("d2"), Shelf.Level("p3"), ""], new[] { 2, 3, 4 }.Select(GameLevels.LocalText));

        // The same text as the pack's, so level 3 remains the CDN's. The new level 4 closes the
        // gap and lets 5 in.
        Send(3, Shelf.Level("p3"));
        Send(4, Shelf.Level("sent"));
        GameLevels.Stale();
        Assert.Equal(3, GameLevels.Count);
        // The first call takes up what waits, and the second finds nothing new.
        Assert.Equal((true, false), (GameLevels.TakeNew(), GameLevels.TakeNew()));
        Assert.Equal(["app", "app", "cdn", "cms", "cdn"], GameLevels.Keys.Select(GameLevels.SourceOf));
        Rig.ExpectLog("[levels] the CDN's level 6 is not played: its file is not liar");
    });

    [Fact]
    public void AFingerprintFollowsEveryEditEvenWithoutAHash() => Rig.Run(() =>
    {
        // Writes level 1 with these members and gives its fingerprint after a fresh reading.
        string Of(string members)
        {
            Shelf.Put("Levels/1.txt", "{\"format\":\"velmora.level/1\",\"key\":\"k\"," + members + "}");
            GameLevels.Reload();
            return GameLevels.Fingerprint(0);
        }
        Assert.Equal("k:abc", Of("\"hash\":\"abc\""));
        // Without a hash, the text's length of 49 characters and eight hex digits take its place.
        Assert.Matches("^k:49/[0-9a-f]{8}$", Of("\"data\":\"A\""));
        // Both texts are equally long, so the digits alone have to tell them apart.
        Assert.NotEqual(Of("\"hash\":\"\",\"data\":\"A\""), Of("\"hash\":\"\",\"data\":\"B\""));
    });

    [Fact]
    public void OnlyDownloadedLevelsBringTheirOwnPlan() => Rig.Run(() =>
    {
        // The app's own level also carries a plan, which must lose to LevelPlan.json.
        Shelf.Put("Levels/1.txt", Shelf.Level("d1", "'plan':{'role':'own'}"));
        Install(Pack(2, "'plan':{'role':'own'}"), Pack(3, "'plan':{'finale':{'last':'own'}}"), Pack(4, "'plan':{'lv':'x'}"));
        Shelf.Put("LevelPlan.json", """
            [{'lv':9,'key':'d1','role':'first'}, null,
             {'lv':1,'key':'d1','role':'app',
              'tasks':[{'part':'a','tool':'brush'},{'part':'a','tool':'air'},{'part':'b','tool':'x','game':'tape'}]},
             {'lv':2,'key':'p2','finale':{'last':'app'}}, {'lv':3,'key':'p3','finale':{'last':'app'}}, {'lv':4,'key':'p4','role':'app'}]
            """);
        // The pack's plan wins for p2, but p4's can't be read, so the app's entry stands in. For
        // d1 the entry with lv 1 counts, not the one with lv 9 listed before it.
        Assert.Equal(["app", "own", "app"], new[] { "d1", "p2", "p4" }.Select(key => LevelPlan.For(key)!.role));
        // p2's plan has no finale and borrows the app's; p3 brings its own.
        Assert.Equal(("app", "own"), (LevelPlan.For("p2")!.finale!.last, LevelPlan.For("p3")!.finale!.last));
        // A part's last tool wins, and b is left out because its task is a mini game.
        Assert.Equal(new Dictionary<string, string> { ["a"] = "air" }, LevelPlan.Tools("d1"));
        Assert.Equal([1, 2, 3, 4, 9], LevelPlan.All().Select(entry => entry.lv));
        Rig.ExpectLog("[levels] p4's plan: ");

        Shelf.Put("LevelPlan.json", "[{");
        LevelPlan.Reload();
        // With the table unreadable, p2 still has its own plan but no finale to borrow.
        Assert.Null(LevelPlan.For("p2")!.finale);
        Assert.Empty(LevelPlan.All());
        Rig.ExpectLog("[plan] LevelPlan.json unreadable: ");

        Install(Pack(2, "'plan':{'finale':{'last':'newer'}}"));
        // Reloading the levels is enough to renew the packs' plans, without a call to
        // LevelPlan.Reload.
        GameLevels.Reload();
        Assert.Equal("newer", LevelPlan.For("p2")!.finale!.last);
    });

    [Fact]
    public void AModelPastTheGamesOwnLevelsBringsItsExtras() => Rig.Run(() =>
    {
        Shelf.PutLevels(2);
        Install(Pack(2), Pack(3));
        foreach (var entry in LevelPacks.Current!.levels!)
        {
            entry.model = entry.key;
            File.WriteAllText(Path.Join(LevelPacks.Root, entry.key, entry.model + ".extra.json"), "{\"paint\": {\"part\": \"lid\"}}");
        }
        // Both packs have the same extra file, but number 2 lies within the app's two levels and
        // gets nothing from it.
        Assert.Equal((null, "lid"), (LevelPacks.Extra("p2", "paint"), (string?)LevelPacks.Extra("p3", "paint")?["part"]));
    });

    /// <summary>
    /// Indexes count from 0, so 9 is the tenth job and 10 is already past the limit. A plan with
    /// paintOuterOnly opts out, and so does the brickgame key.
    /// </summary>
    [Theory]
    [InlineData(9, "radio", false, true)]
    [InlineData(9, "radio", true, false)]
    [InlineData(10, "radio", false, false)]
    [InlineData(3, "brickgame", false, false)]
    public void PaintWidensInTheFirstTenJobs(int index, string key, bool outerOnly, bool widens) =>
        Assert.Equal(widens, LevelPlan.Entry.PaintWiden(index, key, new() { paintOuterOnly = outerOnly }));
}
