/*
 * Covers the row of cheat buttons on the bench and the pickers it opens. Taps go to the centres
 * the row gives for its buttons, and the tests read back the job, the labels and whether the row
 * shows. The last test follows a series of puzzle boards from the picker until the exit button
 * leads back to it.
 */
using Velmora.MiniGames;

namespace GameTests;

public class CheatRowTests
{
    static Cheats Cheats => Cheats.Instance!;

    /// <summary>
    /// The top-up is a floor of 10000: 9500 is raised to it, 12000 is kept, and with cheats off
    /// nothing changes.
    /// </summary>
    [Theory]
    [InlineData(9500, true, 10000)]
    [InlineData(12000, true, 12000)]
    [InlineData(9500, false, 9500)]
    public void CheatsTopTheCashUp(int cash, bool on, int after) => Rig.Run(() =>
    {
        Economy.Set(cash);
        Save.Data.cheat = on;
        CheatAccess.TopUp();
        Assert.Equal(after, Economy.Cash);
    }, "-cheat");

    [Fact]
    public void TheStepperGoesRoundAndTheRowFollowsTheJob() => Rig.Run(() =>
    {
        Save.Data.cheatRow = true;
        Sheet.Start();
        // One step back from index 0 wraps to the last job, whose label counts from 1.
        UiInput.Tap(Cheats.PrevCentre);
        Rig.Frames(2);
        int last = GameFlow.JobCount - 1;
        Assert.Equal((last, $"Lv {last + 1}"), (Shop.Flow.JobIndex, Cheats.Hit("lvno")!.Node.GetUnder<Label>()!.Text));
        UiInput.Tap(Cheats.NextCentre);
        Assert.Equal(0, Shop.Flow.JobIndex);

        // A bill on the screen hides the row, even an empty one, and hiding the bill brings it
        // back.
        Shop.Flow.bill.Show([], 0, returned: false);
        Rig.Frames(2);
        Assert.False(Cheats.RowShown);
        Shop.Flow.bill.Hide();
        Rig.Frames(2);
        Assert.True(Cheats.RowShown);
        Save.Data.cheat = false;
        Rig.Frames(2);
        Assert.Equal((false, null), (Cheats.RowShown, Cheats.AutoRect));
    }, "-cheat");

    /// <summary>The frame that a cell has in the picker, by how many there are.</summary>
    [Theory]
    [InlineData(30, 5, 64f, 7f)]
    [InlineData(61, 6, 54f, 6f)]
    [InlineData(100, 8, 39f, 6f)]
    [InlineData(400, 12, 18f, 4f)]
    public void TheLevelPickerMakesRoomForEveryJob(int items, int columns, float cell, float gap)
    {
        // The columns and gaps must fit the width of 354. With 61 items, 6 cells of 54 and 5 gaps
        // of 6 fill it exactly: 324 + 30 = 354. Cells are compared rounded.
        var grid = CellGrid.For(items, 354, 698);
        Assert.Equal((columns, cell, gap), (grid.Columns, MathF.Round(grid.Cell), grid.Gap));
    }

    [Fact]
    public void BoardsFollowEachOtherWhileTheyAreSolved() => Rig.Run(() =>
    {
        Sheet.Start();
        // The test needs at least two uses of this puzzle, since solving the first must open the
        // second.
        var uses = Cheats.MiniInUse().Find(game => game.key == "solder").uses;
        Cheats.PlayMiniUse(uses, 0);
        Assert.Equal((60f, true), (MiniSession.ExtraRight, uses[0].teach));
        // With instant set, the next board is already open when Finish returns, so no frame is
        // needed before the check.
        MiniGameView.Current!.Finish(MiniGameResult.Fixed, instant: true);
        Assert.Equal((uses[1].board, false), (MiniGames.Board, Cheats.PickerOpen));

        // A press that begins beside the exit button doesn't leave.
        var layer = Canvas.All.ToArray().First(canvas => canvas.Node.Name == "Mini game exit");
        var exit = layer.Node.Find("Exit")!.Get<CanvasRect>()!.ToScreen.Translation;
        var finger = TouchScreen.Press(new Vector2(20, 400));
        Rig.Frames(2);
        finger.MoveTo(exit);
        Rig.Frames(2);
        finger.Lift();
        Rig.Frames(2);
        Assert.True(MiniGames.IsOpen);
        TouchScreen.Tap(exit);
        Rig.Frames(4);
        // Leaving by the exit opens the picker again and gives back the 60 that the series had
        // reserved on the right.
        Assert.Equal((false, true, 0f), (MiniGames.IsOpen, Cheats.PickerOpen, MiniSession.ExtraRight));
        // While the picker is open the settings button has no centre to tap, so it can't be hit
        // through the picker.
        Assert.Null(GameFlow.Instance!.settings.ButtonCentre);
        Cheats.ClosePicker();
        Assert.NotNull(GameFlow.Instance.settings.ButtonCentre);
    }, "-cheat");
}
