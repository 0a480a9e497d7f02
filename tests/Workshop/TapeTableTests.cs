/*
 * Checks the tape puzzle's stored table against its plan and hand-made boards, and the workshop's
 * fast solver against the game's own check.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;
using Workshop.Tape;
using Damage = Workshop.Tape.Damage;

namespace WorkshopTests;

public class TapeTableTests
{
    [Fact]
    public void TheTableHoldsTheHandMadeBoardsAndReadsBackAsWritten() => Rig.Run(() =>
    {
        Assert.Equal(Resources.Text(TapeGame.TablePath), TapeTable.Text(TapeGame.BOARDS));
        // Hand-made boards are keyed from 1, so board 1 is at index 0.
        Assert.All(HandMadeBoards.All, made => Assert.Equal(TapeTable.Text([made.Value]), TapeTable.Text([TapeGame.BOARDS[made.Key - 1]])));
        // Planned and hand-made numbers together must give 1 to 349, with no gap and no number
        // twice.
        Assert.Equal(Enumerable.Range(1, 349), TablePlan.Orders().Select(order => order.Number).Concat(HandMadeBoards.All.Keys).Order());
    });

    [Fact]
    public void EveryOrderOfThePlanCanBeMet() => Rig.Run(() =>
        Assert.All(TablePlan.Orders(), order => Assert.NotEmpty(TapeTable.Drafts(order, wanted: 1))));

    [Fact]
    public void TheFastSolverAgreesWithTheGameOnWhichDraftsHaveOneWay() => Rig.Run(() =>
    {
        var order = new BoardOrder(1, Tier: 3, W: 7, H: 6, Pieces: 6, Posts: 1, Doubles: 2) { Twins = true };
        var random = new Random(1);
        Draft[] drafts =
        [
            .. Enumerable.Range(0, 10_000).Select(_ => Damage.Draw(order, random)).OfType<Damage>()
                .SelectMany(damage => Draft.Draw(order, damage, tries: 50, random)).Take(200),
        ];
        // Index counts from 0 and the game's messages from 1, so draft 0 is "tape board 1".
        string[] refused = [.. drafts.Index()
            .Where(draft => !new Solver(draft.Item).HasOneWay())
            .Select(draft => $"tape board {draft.Index + 1}: 2 ways to finish, wanted 1")];

        // At least five drafts must fall on either side, or agreement would prove little.
        Assert.InRange(refused.Length, 5, drafts.Length - 5);
        Assert.Equal(refused, TapeGame.VerifyBoards([.. drafts.Select(draft => draft.ToBoard(order))]).Skip(1));
    });
}
