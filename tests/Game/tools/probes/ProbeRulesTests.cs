/*
 * Covers how the probes deal with bad orders and failed jobs, and two rules by which they judge
 * what they see. Bad switches are given to the real program, which must write the reason to its
 * report and exit with 1. The failed job is played inside the test's own game by a FinaleProbe.
 * The rules for praise and flicker are called directly.
 */
namespace GameTests;

public class ProbeRulesTests
{
    /// <summary>
    /// A range that runs backwards is refused like a word. Review names depend on case: "pick"
    /// exists, "Pick" does not.
    /// </summary>
    [Theory]
    [InlineData("-iconcheck OUT -iconjobs 3,x", "iconcheck.txt", "FAIL: -iconjobs wants jobs such as 3,5-7, not 3,x")]
    [InlineData("-finalecheck OUT -finalejobs 5-3", "finalecheck.txt", "FAIL: -finalejobs wants jobs such as 3,5-7, not 5-3")]
    [InlineData("-reviewcheck Pick OUT", "Pickcheck.txt", "FAIL: there is no review called \"Pick\"")]
    public void AnOrderThatMakesNoSenseFailsWithALineAndEndsTheProgram(string switches, string report, string line)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-probe-test-").FullName;
        // OUT is replaced after the split, so a folder with a space in its path stays one
        // argument.
        int exitCode = RealProgram.Run([.. $"-nointro {switches}".Split(' ').Select(word => word == "OUT" ? folder : word)]).ExitCode;
        Assert.Contains(line, File.ReadAllLines(Path.Join(folder, report)));
        Assert.Equal(1, exitCode);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>It is the one with which the game began.</summary>
    [Fact]
    public void AJobThatNeverComesFailsAndTheNextOneIsFilmed() => Rig.Run(() =>
    {
        var flow = Shop.ByHand();
        var load = flow.game.loadOverride;
        // Loading fails for the first job alone: the real loader is put back before the probe
        // starts, so job 2 can be built and filmed.
        flow.game.loadOverride = _ => throw new IOException("a torn file");
        flow.StartLevel(0);
        Rig.ExpectLog("a torn file");
        Rig.ExpectLog("level 1 could not be built");
        flow.game.loadOverride = load;
        string folder = Files.InData("probe");
        flow.Node.Add(new FinaleProbe(flow, new ProbeOrder("-finalecheck", folder)));
        Rig.Until(() => App.QuitRequested, seconds: 300);
        string report = File.ReadAllText(Path.Join(folder, "finalecheck.txt"));
        Assert.Contains("FAIL: job 1 did not come to the bench", report);
        // The dot does not match a line break, so the second line must follow the first directly.
        Assert.Matches("job 2 .*: win\n.* frames, show over at [1-9]", report);
    }, "-finalejobs", "1-2");

    [Theory]
    [InlineData("en", "So cute!", true)]
    [InlineData("vi", "Đáng yêu ghê!", true)]
    [InlineData("fr", "Peinture fraîche", true)]
    [InlineData("en", "Sold", false)]
    public void PraiseIsKnownInWhateverLanguageItIsSaid(string language, string words, bool praise) => Rig.Run(() =>
    {
        Lang.Set(language);
        Assert.Equal(praise, Sticking.IsPraise(words));
    });

    /// <summary>
    /// With a depth of 20, one frame at 60 or three at 65 to 70 are a flicker. A slow fall and rise
    /// over eight frames is not, nor is the row with -1 in it.
    /// </summary>
    [Theory]
    [InlineData("120 121 60 120", true)]
    [InlineData("120 118 70 65 66 119", true)]
    [InlineData("120 100 80 60 50 50 50 50 60 120", false)]
    [InlineData("120 110 120 -1 110 121", false)]
    public void OnlyWhatIsDarkForAFewFramesHasFlickered(string brightness, bool flickers)
    {
        var flicker = new Flicker(depth: 20);
        // The flicker remembers earlier frames, so the values go in one by one, in order. Exactly
        // one call may report an end.
        Assert.Equal(flickers, brightness.Split(' ').Select(double.Parse).Count(flicker.Ends) == 1);
    }
}
