/*
 * Starts the real game while files or folders are blocked, and checks that it plays on, logs a
 * single complaint and loses nothing that can still be saved. Trouble is made either by putting
 * something in the place of a path before Start or by Rig.RefuseWrites, which holds until its
 * result is disposed. Rig.Restart then shows what really reached the disk.
 */
namespace GameTests;

/// <summary>The whole game on a disk that lets it down.</summary>
public class BadDiskTests
{
    /// <summary>
    /// Counts warnings and worse by the order of the log levels, leaving out graphics lines, which
    /// have nothing to do with the disk.
    /// </summary>
    static LogLine[] Complaints => [.. Rig.Lines.Where(line => line.Level > LogLevel.Info && !line.Text.StartsWith("[graphics]"))];

    static void Start()
    {
        App.RunSteps(Startup.Steps);
        Rig.Until(() => BenchGame.Instance?.Level != null);
    }

    [Fact]
    public void WithoutADataFolderItSaysSoOnceAndPlays() => Rig.Run(() =>
    {
        string inTheWay = Files.InData("a file");
        File.WriteAllText(inTheWay, "");
        // The folder would lie inside an ordinary file, so it cannot be created. inTheWay has to
        // be worked out before DataFolder changes.
        Files.DataFolder = Path.Join(inTheWay, "Velmora");
        Start();
        Economy.Set(30);
        Rig.Seconds(12);
        Assert.Equal(30, Economy.Cash);
        Assert.Contains(Screens.Words(Screens.Layer("HUD Extras")!.root), words => words.Contains("can't be saved"));

        // With the file gone the folder could be made again, so the last check shows that the game
        // did not try.
        File.Delete(inTheWay);
        Rig.Restart();
        Assert.Contains("nothing is saved", Assert.Single(Complaints).Text);
        Assert.False(Directory.Exists(Files.DataFolder));
    }, "-job", "4");

    [Fact]
    public void AFullDiskCostsOneLineAndWhatItRefusedIsSavedLater() => Rig.Run(() =>
    {
        Start();
        Economy.Set(5);
        App.SetPaused(true);
        App.SetPaused(false);
        // Listed only after a start, a deposit and a pause, so that what these write is included.
        // MainFile is named as well in case it does not exist yet, and Distinct drops it if it
        // does.
        string[] files = [.. Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories), JobMemory.MainFile];
        var refusals = files.Distinct().Select(Rig.RefuseWrites).ToList();
        // Twelve rounds of changes, each a second apart, must together cost one log line and not
        // one per attempt.
        for (int second = 1; second <= 12; second++)
        {
            Economy.Set(5 + second);
            Save.SetTip($"tip {second}");
            JobMemory.Write(3, "key", "shape", new() { ["second"] = second });
            Rig.Seconds(1);
        }
        Assert.Contains("could not be written", Assert.Single(Complaints).Text);

        refusals.ForEach(refusal => refusal.Dispose());
        // Saving catches up on worker threads, so the test has to wait for them before it
        // restarts.
        Rig.UntilWorkersDo(() => !Saving.Behind);
        Assert.Equal(12, (int)JobMemory.Find(3, "key", "shape")!["second"]!);
        Preferences.Reload();
        Rig.Restart();
        // 5 + 12 = 17, the last round's values, although every write was refused when they were
        // set.
        Assert.Equal((17, true), (Economy.Cash, Save.Tip("tip 12")));
    }, "-job", "1");

    /// <summary>
    /// A place with a final slash gets a folder where the game wants a file; one without gets a
    /// file where it wants a folder.
    /// </summary>
    [Theory]
    [InlineData("preferences.json/")]
    [InlineData("preferences.json.tmp/")]
    [InlineData("preferences.json.bak/")]
    [InlineData("running.lock/")]
    [InlineData("jobmemory/job.json/")]
    [InlineData("jobmemory")]
    [InlineData("Sdk")]
    public void WhatLiesInAFilesOrFoldersPlaceIsSetAside(string place) => Rig.Run(() =>
    {
        string path = Files.InData(place.TrimEnd('/'));
        if (place.EndsWith('/'))
            Directory.CreateDirectory(path);
        else
            File.WriteAllText(path, "in the way");
        Start();
        Economy.Set(8);
        JobMemory.Write(3, "key", "shape", []);
        Assert.NotNull(JobMemory.Find(3, "key", "shape"));
        Assert.False(Saving.Behind);

        Rig.Restart();
        Assert.Equal(8, Economy.Cash);
        // The obstacle is renamed and not deleted, so its contents survive.
        Assert.True(Path.Exists(path + ".broken"));
        Assert.Contains("in the way", Assert.Single(Complaints).Text);
    }, "-job", "1");

    /// <summary>The next start is at that job again, so it must find the device mended, and pay.</summary>
    [Fact]
    public void AJobWhosePayIsNotStoredIsNotForgotten() => Rig.Run(() =>
    {
        Shop.Open(0);
        Shop.Win();
        string[] files = [.. Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories)];
        List<IDisposable> refusals = [.. files.Select(Rig.RefuseWrites)];
        // The pay arrives in memory only, since every file listed above refuses writes.
        Shop.Until(() => Economy.Cash > 0);
        int pay = Economy.Cash;
        Rig.Restart();
        Assert.Equal(1, Rig.CountLogged("could not be written"));

        refusals.ForEach(refusal => refusal.Dispose());
        Shop.Start();
        Shop.Until(() => Shop.Flow.extras.DoneShown);
        // The restart finds the first job finished but unpaid, so the same pay is given again, and
        // only then does the job number move on and the job's memory go.
        Assert.Equal((0, 0), (Shop.Flow.JobIndex, Economy.Cash));
        Shop.Until(() => Economy.Cash > 0);
        Assert.Equal((pay, 1), (Economy.Cash, Save.Data.job));
        Assert.Null(JobMemory.Find(0, Shop.Flow.Level!.data.key, Shop.Flow.Level.Memory.Shape));
    });

    /// <summary>
    /// A deposit of int.MaxValue or below zero is ignored. A plausible 9 on top of int.MaxValue - 3
    /// is paid, but stops at the largest int instead of turning negative.
    /// </summary>
    [Theory]
    [InlineData(40, int.MaxValue, 40)]
    [InlineData(40, -7, 40)]
    [InlineData(int.MaxValue - 3, 9, int.MaxValue)]
    public void CashNeverTurnsOver(int cash, int deposit, int after) => Rig.Run(() =>
    {
        Economy.Set(cash);
        Preferences.Set("velmora.skipdeposit", deposit);
        SkipDeposit.PayBack();
        Assert.Equal(after, Economy.Cash);
    });
}
