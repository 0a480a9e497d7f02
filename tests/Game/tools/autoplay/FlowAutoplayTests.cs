/*
 * Runs the automatic player through the game's own startup and judges it by its exit code and its
 * log. Start sets the switches, lets the player prepare before the startup steps run, and adds the
 * player itself as the last step. ToTheEnd then waits for the quit request and hands back the
 * lines the players logged, which the tests search for misses, payments and failures. Switches,
 * save and log are static state, so a test body runs inside Rig.Run.
 */
namespace GameTests;

/// <summary>Runs from the command line, through the game as it ships.</summary>
public class FlowAutoplayTests
{
    /// <summary>
    /// The result is null if the startup left no automatic player on the flow's node.
    /// </summary>
    static FlowAutoplay? Start(string switches)
    {
        // The text is cut at each single space, so no value in it may contain one, and that goes
        // for a folder after -shots too.
        Switches.Set(["-autoplay", "-fresh", "-data", Files.DataFolder, .. switches.Split(' ')]);
        FlowAutoplay.PrepareIfAsked();
        App.RunSteps([.. Startup.WithStory, new("automatic player", FlowAutoplay.StartIfAsked)]);
        return Shop.Flow.Node.Get<FlowAutoplay>();
    }

    /// <returns>What the two players have said.</returns>
    static string ToTheEnd(int exitCode)
    {
        Rig.Until(() => App.QuitRequested, seconds: 1200);
        // The filter looks for the end of a tag, so it takes "[autoplay] " and also longer tags
        // that end the same way. The joined text doubles as the message when the exit code is
        // wrong.
        string said = string.Join('\n', Rig.Lines.Select(line => line.Text).Where(text => text.Contains("autoplay] ")));
        Assert.True(App.ExitCode == exitCode, said);
        return said;
    }

    [Theory]
    [MemberData(nameof(WholeJobTests.Jobs), MemberType = typeof(WholeJobTests))]
    public void EveryShippedJobIsPlayedAndPaidWithoutAMiss(int index) => Rig.Run(() =>
    {
        // The index counts from 0 and the switches from 1: index 4 becomes "-job 5 -jobs 5", a run
        // of that one job.
        Start($"-nointro -job {index + 1} -jobs {index + 1} -quitafter");
        string said = ToTheEnd(exitCode: 0);

        // EndsWith also fixes the order: the payment must be the last thing said before the
        // closing line.
        Assert.EndsWith($"job {index + 1} paid; cash ${Economy.Cash}\n[autoplay] autoplay done, 0 misses", said);
        // The saved job counts from 0, so after index 4 it is 5, the job that comes next.
        Assert.Equal((index + 1, 0), (Save.Data.job, Watchdog.WatchdogFires));
        // This looks at the whole log, not just the players' lines: one warning from anywhere in
        // the game fails the job.
        Assert.Empty(Rig.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text));
    }, "-quitafter");

    [Fact]
    public void WithTheStoryItMeetsEachCustomerAndLeavesItsLogs() => Rig.Run(() =>
    {
        string folder = Files.InData("shots");
        var player = Start($"-jobs 1-2 -allpacks -shots {folder}")!;
        List<string> moments = [];
        player.shooter = path =>
        {
            moments.Add(Path.GetFileName(path));
            player.bench.shotsDir = null;
            return true;
        };
        ToTheEnd(exitCode: 0);

        // The file names are joined without a separator. The anchors and {2} demand the whole
        // series once for each of the two jobs, in this order, while .* lets other pictures come
        // in between.
        Assert.Matches("^(job0.*1_counter.*1b_parcel.*2b_lesson.*8_sheet.*5_pickup.*6_bill_engine.png){2}$", string.Concat(moments));
        Assert.Equal((1, Cosmetics.Packs.Count), (Rig.CountLogged("job 2 yellowphone start"), Save.Data.packs.Count));
        string log = File.ReadAllText(Path.Join(folder, "flow-autoplay-log-player.txt"));
        Assert.Matches(@"(?s)clean cover.*done button at \(.*job 2 paid.*\] autoplay done, 0 misses\n$", log);
    });

    /// <summary>
    /// A range that can be read but not played ends with 1, one that can't be read with 2.
    /// </summary>
    [Theory]
    [InlineData("-jobs 99", 1, "job 99: no level")]
    [InlineData("-jobs 3-2", 1, "FAIL: there is no job from 3 to 2")]
    [InlineData("-jobs 1-x", 2, "FAIL: -jobs 1-x is neither")]
    [InlineData("-jobs 2-3 -dirtscan", 0, "job 3 oldlamp")]
    public void OnlyARunThatDidWhatWasAskedEndsWell(string switches, int exitCode, string line) => Rig.Run(() =>
    {
        Start("-nointro " + switches);
        Assert.Contains(line, ToTheEnd(exitCode));
    });

    [Theory]
    [InlineData("unpaid", "job 1 NOT paid.*1 misses")]
    [InlineData("replaced", @"job 1: NOT finished \(phase Work\).*job 1 NOT paid.*2 misses")]
    [InlineData("jammed", "miss: .*job 1 paid")]
    [InlineData("broken off", "FAIL: the run was broken off.*1 misses")]
    public void WhatGoesWrongInAJobShowsInTheExitCode(string trouble, string lines) => Rig.Run(() =>
    {
        var bot = Start("-nointro -jobs 1")!.bench;
        // Something in the bench's log shows that the play has begun, so the trouble hits a
        // running job.
        Rig.Until(() => bot.log.Length > 0);
        var level = Shop.Flow.Level!;
        switch (trouble)
        {
            case "unpaid":
                // With the handler emptied, the win goes through but nobody pays for it, which
                // makes one miss.
                bot.game.onWon = (_, _) => { };
                level.Shortcuts.CheatWin();
                break;
            case "replaced":
                // The player's job is swapped for another one, so it counts twice: not finished
                // and not paid.
                Shop.Flow.StartLevel(1);
                break;
            case "jammed":
                // Two extra fingers stay down until the player notes a miss. The job is then won
                // and paid, yet the exit code must still be 1.
                level.Hands.Down(20, 1, 1, Level.Now);
                level.Hands.Down(21, 1, 200, Level.Now);
                Rig.Until(() => bot.misses > 0);
                level.Hands.ReleaseAll(Level.Now);
                level.Shortcuts.CheatWin();
                break;
            default:
                // The quit asks for code 0, but a run broken off by the stop must still end with
                // 1.
                App.Quit(0);
                App.Stop();
                break;
        }
        Assert.Matches("(?s)" + lines, ToTheEnd(exitCode: 1));
    });

    [Fact]
    public void WithoutADataFolderOfItsOwnItLeavesThePlayersAlone() => Rig.Run(() =>
    {
        // The folder is read first because PrepareIfAsked moves Files.DataFolder to a subfolder
        // when no -data is given.
        string players = Files.DataFolder;
        FlowAutoplay.PrepareIfAsked();
        Assert.Equal(Path.Join(players, "autoplay"), Files.DataFolder);
    }, "-autoplay");
}
