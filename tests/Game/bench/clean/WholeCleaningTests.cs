/*
 * Plays whole cleaning jobs with a scripted player and checks that each dirty part comes clean in
 * good time. The theories pick the job, tool, pointer, frame step and switches, and all of them
 * hand an open level to CleanAll. That method fetches one part after another, lets the player rub
 * it, checks the dirt layer and waits for the bench to clear before the next.
 */
using Xunit.Abstractions;

namespace GameTests;

/// <summary>Every dirty part of every device, cleaned in full by the scripted player.</summary>
public class WholeCleaningTests(ITestOutputHelper output)
{
    public static TheoryData<int> Jobs() => WholeJobTests.Jobs();

    public static TheoryData<string> Tools() => [.. CleanBench.ToolNames];

    [Theory]
    [MemberData(nameof(Jobs))]
    public void EveryDirtyPartGetsCleanWellBeforeItsWayOut(int job)
    {
        // The first run leaves nothing dirty, so the second opens the job afresh. It uses a finger
        // and steps of 0.1 s, to show that coarse frames clean as well.
        Rig.Run(() => CleanAll(CleanBench.Open(job), mouse: true));
        Rig.Run(() =>
        {
            var level = CleanBench.Open(job);
            Clock.FixedStep = 0.1f;
            CleanAll(level, mouse: false);
        });
    }

    [Theory]
    [MemberData(nameof(Tools))]
    public void EveryToolGetsAPartClean(string tool) => Rig.Run(() => CleanAll(CleanBench.Open(4, tool), mouse: false));

    [Theory]
    [MemberData(nameof(Tools))]
    public void SoItDoesWithTheOlderFeel(string tool) =>
        Rig.Run(() => CleanAll(CleanBench.Open(0, tool), mouse: true), "-oldclean", "-oldmeter", "-oldentrybox", "-liftclean");

    void CleanAll(Level level, bool mouse)
    {
        // Tasks without a tool, or with refinish, have no dirt to rub off. The parts of the others
        // must each have a dirt layer.
        var dirty = level.plan!.tasks.Where(task => task.tool is not (null or "refinish")).Select(task => level.byId[task.part!]);
        Assert.Empty(dirty.Except(level.Cleaning.dirts.Keys));
        while (level.parts.Exists(part => part.HasDirt))
        {
            var part = level.Fetch();
            var (layer, began) = (level.Cleaning.dirts[part], level.time);
            var player = new ScriptedPlayer(level, new Fingertip(mouse));
            var playing = Routines.Start(player.Play(enough: () => !part.HasDirt));
            // Also stops when the player gives up, so that the story below can tell why.
            Rig.Until(() => !level.Cleaning.On || playing.Done, seconds: 600);
            string story = $"{level.data.key} {part.Id}, {level.Cleaning.cleanTool}: {level.Cleaning.Verdict.scrubTime:0} s of rubbing in "
                + $"{level.time - began:0} s, {layer.WorstLeft():0.000} left on the worst side, worst patch {layer.ZoneWorst():0.00}. {player.Failure}";
            output.WriteLine(story);
            // Rubbing may take at most half the time after which the way out is offered, and under
            // a tenth may be left on the worst side.
            Assert.True(!level.Cleaning.On && level.Cleaning.Verdict.scrubTime < CleanVerdict.WayOut / 2 && layer.WorstLeft() < 0.1f, story);

            // The part may count as dirty for a little after cleaning ends. Then the last remains
            // must be gone too, down to exactly 0.
            Rig.Until(() => !part.HasDirt);
            Assert.True(layer.clean);
            // Takes the middle of each texel: with S at 4, number 6 is column 2, row 1, so (0.625,
            // 0.375).
            var texels = Enumerable.Range(0, layer.S * layer.S).Select(i => new Vector2(i % layer.S + 0.5f, i / layer.S + 0.5f) / layer.S);
            Assert.Equal(0, texels.Max(layer.DirtAt));
            Rig.Until(() => playing.Done, seconds: 60);
            // If the first player ended with the part still on the bench, a second one sees it
            // off. Fetch needs an empty, idle bench next time round.
            if (level.RepairBench.benchPart != null)
                Routines.Start(new ScriptedPlayer(level).Play(enough: () => level.RepairBench.benchPart == null));
            Rig.Until(() => level.RepairBench.benchPart == null && !level.RepairBench.benchBusy && !level.AnyBusy, seconds: 120);
        }
    }
}
