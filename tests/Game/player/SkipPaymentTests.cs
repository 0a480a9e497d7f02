/*
 * Follows the cash of a bought skip through kills, a retry, a win and a wiped save. Paid brings a
 * test to the point where 7 of 100 is spent and the puzzle is still open; Mend or a cancelled
 * answer then decides the outcome. Kill restarts the game from the files as they were, and Expect
 * compares the board, the cash and the amount on screen.
 */
using Velmora.MiniGames;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace GameTests;

/// <summary>Whatever happens after a skip is paid for, the player has either the repair or the cash.</summary>
public class SkipPaymentTests
{
    const int Purse = 100, Price = 7;

    /// <summary>The broken board lies on the bench, and its puzzle has been paid for but not answered.</summary>
    static (Level, HeldPuzzles) Paid(int job)
    {
        Save.Data.job = job;
        Economy.Set(Purse);
        var puzzles = new HeldPuzzles();
        var level = RememberedJobTests.Launch().TornDown();
        // The result is not waited for, because the repair hangs on a puzzle that stays open until
        // the test answers it.
        _ = level.RepairBench.ToBench(level.byId["board"]);
        puzzles.Await();
        // A price of 101 is refused and takes nothing, so the one payment leaves 93.
        Assert.False(Puzzles.Spend(Purse + 1));
        Assert.True(Puzzles.Spend(Price));
        Assert.Equal(Purse - Price, Economy.Cash);
        return (level, puzzles);
    }

    static void Mend(Level level, HeldPuzzles puzzles)
    {
        puzzles.Answer(MiniGameResult.Bought);
        // The board is mended before the memory of it is stored, so the wait covers both, and
        // Saving.Finish lets the writes end.
        Rig.Until(() => !level.byId["board"].broken && level.Memory.Steady);
        Rig.Seconds(2);
        Saving.Finish();
        Rig.Frames();
    }

    /// <summary>Nothing that the game writes while it quits reaches the next launch.</summary>
    static void Kill()
    {
        // The files are read before App.Stop, because quitting may still write. Those writes go
        // with the deleted folder.
        var files = Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories).ToDictionary(path => path, File.ReadAllBytes);
        App.Stop();
        Directory.Delete(Files.DataFolder, recursive: true);
        foreach (var (path, bytes) in files)
            Files.Write(path, bytes);
        App.Start(App.Host);
    }

    static void Expect(bool mended, int cash, Level level) =>
        Assert.Equal((mended, cash, $"${cash}"), (!level.byId["board"].broken, Economy.Cash, BenchGame.Instance!.Hud.cash.Digits.Text));

    [Theory]
    [InlineData(3, "remembered unmended", false)]
    [InlineData(3, "mended", true)]
    [InlineData(3, "mended, but the disk refuses the memory", false)]
    public void AfterAKillThereIsTheRepairOrTheCash(int job, string state, bool kept) => Rig.Run(() =>
    {
        var (level, puzzles) = Paid(job);
        if (state.StartsWith("mended"))
        {
            // The refusal lasts until the end of this block, so the disk works again before the
            // kill. The repair was never stored, and the 7 must come back.
            using var refusal = state.Contains("refuses") ? Rig.RefuseWrites(JobMemory.MainFile) : null;
            Mend(level, puzzles);
        }
        else
        {
            puzzles.Answer(MiniGameResult.Cancelled);
            Rig.Until(level.Memory.Remember);
        }

        // The second launch must not pay again.
        for (int launch = 0; launch < 2; launch++)
        {
            Kill();
            Expect(kept, kept ? Purse - Price : Purse, RememberedJobTests.Launch());
        }
    });

    [Fact]
    public void AJobThatStartsOverPaysBack() => Rig.Run(() =>
    {
        Paid(3);
        GameFlow.Instance!.Breaks.Retry();
        Expect(false, Purse, GameFlow.Instance.Level!);
    });

    [Fact]
    public void AWonJobKeepsThePayment() => Rig.Run(() =>
    {
        var (level, puzzles) = Paid(1);
        Mend(level, puzzles);
        level.Shortcuts.CheatWin();
        Shop.Until(() => Save.Data.job == 2);
        // This includes the pay for the job. The same amount after the kill shows that the 7 isn't
        // returned once the job is won.
        int cash = Economy.Cash;
        Kill();
        Expect(false, cash, RememberedJobTests.Launch());
    });

    [Fact]
    public void AWipedSaveIsOwedNothing() => Rig.Run(() =>
    {
        Paid(1);
        Save.Reset();
        Rig.Restart();
        // The reset also wipes the claim to a refund, so the cash is 0 and not 7.
        Expect(false, 0, RememberedJobTests.Launch());
    });
}
