/*
 * Opens puzzles through the real job plans in one test and through made-up plans in the other, and
 * checks whether the rule lesson is on show. Both go through the bench, and ShowsALesson asks the
 * open puzzle itself.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.Radio;
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Solder;

namespace GameTests;

/// <summary>From a job's plan, through the bench and the board tables, to the lesson that the puzzle shows.</summary>
public class RuleLessonTests
{
    static MiniGame? Puzzle => MiniGameView.Current?.Session.Game;

    [Theory]
    [InlineData(9, "solder", "diode")]
    [InlineData(13, "radio", "two,near,whistle")]
    [InlineData(18, "solder", "double")]
    [InlineData(22, "rotate", "usb")]
    public void TheJobThatBringsARuleShowsItsLesson(int job, string game, string rules) => Rig.Run(() =>
    {
        Save.Data.job = job - 1;
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!;
        // A scripted player works through the job, without the cleaning, until the wanted puzzle
        // is open; the wait below allows it 600 seconds.
        Routines.Start(new ScriptedPlayer(level) { SkipsCleaning = true }.Play(enough: () => Puzzle?.Key == game));
        Rig.Until(() => Puzzle?.Key == game, seconds: 600);

        Assert.Equal(rules, MiniGames.RuleLesson);
        Assert.True(ShowsALesson());
    });

    [Theory]
    [InlineData("solder", 1)]
    [InlineData("rotate", 2)]
    [InlineData("radio", 1)]
    public void OfThreeJobsWithOneRuleOnlyTheFirstAfterTheTeachingBoardShowsIt(string game, int tier)
    {
        List<bool> shown = [];
        // Each job gets a run of its own, and the list outside gathers the answers.
        foreach (int job in (int[])[5, 6, 7])
        {
            Rig.Run(() =>
            {
                // Plans lv 4 to 7 with the same task but gives the test device to the job at hand
                // alone. For job 5 the keys are other4, testbox, other6 and other7.
                TestBench.SetPlans([.. Enumerable.Range(4, 4).Select(lv =>
                    $"{{lv: {lv}, key: '{(lv == job ? "testbox" : $"other{lv}")}', tasks: [{{part: 'board', game: '{game}', tier: {tier}}}]}}")]);
                var level = TestBench.Open(job - 1);
                _ = level.TornDown().RepairBench.ToBench(level.byId["board"]);
                Rig.Until(() => MiniGames.IsOpen);
                shown.Add(ShowsALesson());
            });
        }
        Assert.Equal([true, false, false], shown);
    }

    /// <summary>
    /// Each game has its own sign for a lesson on show; with no puzzle open the answer is false.
    /// </summary>
    static bool ShowsALesson() => Puzzle is SolderGame { RuleOn: true } or RotateGame { CardUp: true } or RadioGame { CardUp: true };
}
