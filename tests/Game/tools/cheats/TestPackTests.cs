/*
 * Checks the test packs, lists of devices that can be played outside the player's own run of jobs.
 * TestPack holds the lists and, as static state, which entry is being played; PackPlay.Play puts
 * an entry on the bench of the running GameFlow, and PackPlay.Won leads on to the next. The tests
 * follow that path and compare the save before and after. The tool lab, the last pack, is played
 * through entry by entry.
 */
namespace GameTests;

public class TestPackTests
{
    static GameFlow Flow => Shop.Flow;
    /// <summary>
    /// The lab is the last pack, index 3 of the four listed below.
    /// </summary>
    static int Lab => TestPack.Packs.Count - 1;

    static string[] KeysOf(int pack) => [.. TestPack.Packs[pack].jobs.Select(entry => entry.key)];

    [Fact]
    public void ThePacksListWhatTheBuildHasAndWhatIsMissing() => Rig.Run(() =>
    {
        Assert.Equal(["Y2K", "New set", "New tools", "Tool lab"], TestPack.Packs.Select(pack => pack.Tab));
        Assert.Equal([20, 40, 12, 45], TestPack.Packs.Select(pack => pack.jobs.Length));
        Assert.Empty(TestPack.Missing(Lab));
        Assert.DoesNotContain("instantcamera", TestPack.Missing(0));
        // A key is either there or missing, so the two counts must add up to the length of the
        // pack.
        Assert.Equal(KeysOf(0).Length, TestPack.Missing(0).Length + KeysOf(0).Count(TestPack.Has));
        // Without a pack being played, labels speak of the player's jobs: index 3 reads "Lv 4",
        // and its key is the index itself.
        Assert.Equal(("–", "Lv 4", 3), (TestPack.Label(-1), TestPack.Label(3), TestPack.LabelKey(3)));
    });

    [Fact]
    public void APackPlaysWhatThereIsAndLeavesThePlayersGameAlone() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        Sheet.Start(3);
        int camera = Array.IndexOf(KeysOf(0), "instantcamera");
        // With -1 no entry is named, and one that the build has must be picked.
        PackPlay.Play(Flow, 0, -1);
        Assert.True(TestPack.Active && TestPack.Has(TestPack.Current.key));
        PackPlay.Play(Flow, 0, camera);
        Rig.Frames(2);
        Assert.Equal(("instantcamera", "Instant camera"), (Flow.Level!.data.key, PackPlay.TicketName(Flow.game.Hud)));
        // The key is 100000 and the entry's index, well away from the plain job indexes, so the
        // two cannot be mixed up.
        Assert.Equal(($"Y2K {camera + 1}/20", 100000 + camera), (TestPack.Label(Flow.JobIndex), TestPack.LabelKey(Flow.JobIndex)));

        Flow.Breaks.Retry();
        Rig.Frames(2);
        Assert.Null(Flow.JobEnd.ReturnInfo());

        int before = TestPack.At;
        Flow.Level.Shortcuts.CheatWin();
        Rig.Until(() => TestPack.At != before || Flow.Level is { phase: Phase.Work });
        // The win in the pack must leave the player's job, restart mark and cash as they were.
        Assert.Equal((3, -1, 10000), (Save.Data.job, Save.Data.restarted, Economy.Cash));
        Cheats.Instance!.OpenAnyPicker();
        // The picker was opened last, so its layer is that of the last target, and the last
        // "leave" is its own.
        Assert.True(UiInput.Tap(UiInput.Centre(
            UiInput.targets[^1].layer, UiInput.targets.Last(target => target.rect.Node.Name == "leave").rect)));
        Assert.Equal((false, 3, "brickgame"), (TestPack.Active, Flow.JobIndex, Flow.Level!.data.key));
    }, "-cheat");

    [Fact]
    public void AWonDeviceLeadsToTheNextAndTheLastEndsThePack() => Rig.Run(() =>
    {
        Sheet.Start();
        int last = TestPack.Packs[Lab].jobs.Length - 1;
        PackPlay.Play(Flow, Lab, last - 1);
        // Reported twice for the same level, the win must move the pack on by one entry, from last
        // - 1 to last.
        PackPlay.Won(Flow, Flow.Level!);
        PackPlay.Won(Flow, Flow.Level!);
        Rig.Until(() => TestPack.At == last, seconds: 3);
        var level = Flow.Level!;
        level.Shortcuts.CheatWin();
        Rig.Until(() => Flow.game.Hud.headline.Words == "Tool lab pack complete!");
        // Time enough for a further step to show itself: after the last entry the same level stays
        // on the bench.
        Rig.Seconds(5);
        Assert.Equal((last, level), (TestPack.At, Flow.Level));
    }, "-cheat");

    [Fact]
    public void ToolsAreGivenByPart()
    {
        // "broken" has no colon and is passed over; the spaces around names and tools are trimmed.
        var tools = TestPack.ToolsIn("fan:air,broken, seat : vacuum ");
        Assert.Equal([("fan", "air"), ("seat", "vacuum")], tools.Select(pair => (pair.Key, pair.Value)));
    }

    /// <summary>Each lab entry leaves one part with one piece of work that can really be done.</summary>
    [Fact]
    public void EveryLabEntryIsPlayedToItsEnd() => Rig.Run(() =>
    {
        Sheet.Start();
        var jobs = TestPack.Packs[Lab].jobs;
        Assert.All(TestPack.LabTools, tool =>
        {
            // A tool's entries stand together, five from its first index, and differ in shape.
            Assert.Equal(5, tool.count);
            Assert.Distinct(jobs[tool.first..(tool.first + 5)].Select(entry => entry.labShapeVi));
        });
        for (int at = 0; at < jobs.Length; at++)
        {
            PackPlay.Play(Flow, Lab, at);
            var level = Flow.Level!;
            Assert.Equal([jobs[at].labPart!], level.parts.Select(part => part.Id));
            // Paint and stickers are worked on in the Style phase; the wait below ends in that
            // phase for these two and outside it for the other tools.
            bool refinished = jobs[at].labTool is "paint" or "sticker";
            Rig.Until(() => level is { Order.tearDone: true, Busy: false } && (level.phase == Phase.Style) == refinished);
            // An entry that is done before anyone touches it would pass the last wait without
            // testing anything.
            Assert.False(level.LabDone, $"{jobs[at].key} {jobs[at].labPart}: nothing to do");
            _ = level.Shortcuts.CheatSkipStep();
            // Once done, the flow may already have put the next entry on the bench, so a changed
            // level also counts as the end.
            Rig.Until(() => level.LabDone || Flow.Level != level);
        }
    }, "-cheat");
}
