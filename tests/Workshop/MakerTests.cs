/*
 * Runs the maker against a throwaway repository and checks which scripts it calls stale, what it
 * writes, and what it leaves alone when a script fails. SetUp writes small Python files, makes
 * everything once and asserts that nothing is stale, so a test starts from a settled state and
 * then changes one thing. Maker and Here are built anew on each use, so what carries over from one
 * step to the next lies in files, not in objects.
 */
namespace WorkshopTests;

/// <summary>
/// A workshop in the test's own folder. In place of modelling, every script exports the cube, and its last line is its level.
/// </summary>
public class MakerTests
{
    static Folders Here => new(Files.InData("repository"));

    static Maker Maker => new(Here, Export);

    /// <summary>
    /// Given to the Maker as its export step. A script ending in "2" gets a plan at level 2, and
    /// one ending in "fail" throws before a file is written.
    /// </summary>
    static void Export(Script script, string folder)
    {
        string level = File.ReadLines(script.File).Last();
        if (level == "fail")
            throw new WorkshopException("its script failed");
        File.Copy(Path.Join(Folders.Shipped.Made, "look", "cube.glb"), Path.Join(folder, script.Name + ".glb"));
        File.WriteAllText(Path.Join(folder, script.Name + ".json"), $$$"""
            {'record':{'key':'{{{script.Name}}}'},'plan':{'lv':{{{level}}},'key':'{{{script.Name}}}'},
             'story':{'who':'zoe'},'shortName':{'en':'Thing'}}
            """);
    }

    static void Write(string file, string text) => Files.Write(Path.Join(Here.Models, file), text);

    static void MakeStale() => Maker.Make(Maker.Choose(["stale"]));

    static void SetUp()
    {
        Write("kit/__init__.py", "");
        // Gears and teeth import each other, so the search for dependencies must end on a cycle.
        // The bracketed import over two lines and the alias must be read too.
        Write("kit/gears.py", "import math\nfrom . import (teeth,\n    hubs as h)");
        Write("kit/teeth.py", "from .gears import gear");
        Write("kit/hubs.py", "");
        Write("kit/unused.py", "");
        Write("props/_shared.py", "");
        Write("props/mug.py", "import props._shared\n0");
        Write("devices/clock.py", "from kit.gears import gear\n1");
        // The import inside a function counts as well, which is why a change to hubs makes radio
        // stale.
        Write("devices/radio.py", "def late():\n    from kit import hubs\n2");
        MakeStale();
        Assert.Empty(Maker.Stale());
    }

    /// <summary>
    /// The paths start at the models folder, so the last two cases climb out of it and spoil made
    /// files instead of sources.
    /// </summary>
    [Theory]
    [InlineData("kit/teeth.py", "clock")]
    [InlineData("kit/hubs.py", "clock radio")]
    [InlineData("kit/__init__.py", "clock radio")]
    [InlineData("props/_shared.py", "mug")]
    [InlineData("kit/unused.py", "")]
    [InlineData("../../content/made/Models/radio.qem", "radio")]
    [InlineData("../../content/made/LevelPlan.json", "LevelPlan.json")]
    public void AChangeMakesStaleJustWhatDependsOnIt(string file, string stale) => Rig.Run(() =>
    {
        SetUp();
        File.AppendAllText(Path.Join(Here.Models, file), "# changed");
        Assert.Equal(stale, string.Join(' ', Maker.Stale()));
    });

    [Fact]
    public void TheGamePlaysWhatWasMadeAndNothingOlder() => Rig.Run(() =>
    {
        SetUp();
        // Radio moves from level 2 to level 1, which the deleted clock leaves free, so an old
        // Levels/2.txt or clock model would show in the list below.
        Write("devices/radio.py", "1");
        File.Delete(Path.Join(Here.Models, "devices/clock.py"));
        MakeStale();

        Resources.Folders = [Here.Made];
        Assert.Equal(["Levels/1.txt", "Models/radio.json", "Models/radio.qem"], Resources.List("Levels").Concat(Resources.List("Models")));
        var job = Assert.Single(JobInfo.All);
        Assert.Equal(("radio", "zoe", "Thing", 1), (job.key, job.who, job.TicketName, LevelPlan.For("radio")!.lv));
        Assert.NotNull(DeviceLoader.Load("radio"));
        Assert.NotNull(Props.Load("mug"));
    });

    [Fact]
    public void AScriptThatFailsKeepsItsOldFilesAndStaysStale() => Rig.Run(() =>
    {
        SetUp();
        Write("devices/clock.py", "fail");
        // The list that Make returns leaves out the failed clock, yet radio and mug are still
        // made.
        Assert.Equal(["radio", "mug"], Maker.Make(Maker.Choose(["all"])).Select(script => script.Name));
        Assert.Equal(["clock"], Maker.Stale());
        Assert.True(File.Exists(Path.Join(Here.Made, "Models/clock.qem")));
    });
}
