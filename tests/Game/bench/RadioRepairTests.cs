/*
 * Drives a radio repair from the job plan to the open puzzle and out of it again. Both tests plan
 * a radio task for the board, take the device apart, send the board to the bench and wait for the
 * puzzle. One then reads its title, lesson and board plan; the other leaves it and waits for the
 * bench to clear.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.Radio;

namespace GameTests;

public class RadioRepairTests
{
    [Fact]
    public void ARadioRepairOpensAsATrimmerWithTheRulesThatAreNew() => Rig.Run(() =>
    {
        TestBench.SetPlans(
            "{lv: 1, key: 'other', tasks: [{game: 'radio', board: 1}]}",
            "{lv: 2, key: 'testbox', tasks: [{part: 'board', game: 'radio', board: 3}]}");
        // The index counts from zero, so index 1 opens the entry with lv 2.
        var level = TestBench.Open(1);
        _ = level.TornDown().RepairBench.ToBench(level.byId["board"]);
        Rig.Until(() => MiniGames.IsOpen);

        var game = Assert.IsType<RadioGame>(MiniGameView.Current!.Session.Game);
        Assert.Equal(("Balance the voltage", "near,whistle"), (game.Title, MiniGames.RuleLesson));
        Assert.Equal(RadioGame.BoardPlan(3).src, game.CurrentPlan.src);
    });

    /// <summary>Also at once, while the part still flies to the bench.</summary>
    [Theory, InlineData(0), InlineData(2)]
    public void APuzzleThatIsLeftPutsItsPartBackAndWaits(double after) => Rig.Run(() =>
    {
        TestBench.SetPlans("{lv: 2, key: 'testbox', tasks: [{part: 'board', game: 'radio', board: 3}]}");
        var level = TestBench.Open(1);
        var board = level.TornDown().byId["board"];
        // The second round proves that a part which was put back can open its puzzle again.
        for (int time = 0; time < 2; time++)
        {
            _ = level.RepairBench.ToBench(board);
            Rig.Until(() => MiniGames.IsOpen);
            Rig.Seconds(after);
            MiniGameView.Current!.Session.OnLeave!();
            Assert.False(MiniGames.IsOpen);
            Rig.Until(() => level is { RepairBench: { benchPart: null, benchBusy: false }, AnyBusy: false });
            Assert.True(board is { broken: true, inDevice: false } && level.Badges.BadgeOf(board) != null);
        }
    });
}
