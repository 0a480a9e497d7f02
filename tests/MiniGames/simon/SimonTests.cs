/*
 * Checks the key-repeating game: its board table, the faults its checker names, the puzzles that
 * jobs get, the layouts, and the course of show, answer and slip. The table tests call the static
 * functions, while the play tests tap key centres through simulated hands and let time pass
 * between taps. That timing matters, because a touch during the show is ignored. A slip sends the
 * player back to the first round.
 */
using Velmora.MiniGames.Simon;
using static Velmora.MiniGames.Simon.SimonGame;

namespace MiniGameTests.Simon;

public class SimonTests : PuzzleTrials<SimonGame>
{
    /// <summary>
    /// The class name is needed: the bare name would mean this property and call itself without
    /// end.
    /// </summary>
    protected override int BoardCount => SimonGame.BoardCount;

    protected override int[] Samples => [151, 152, 330];

    [Fact]
    public void TheTableIsSoundAndHasNoBoardTwice() => Rig.Run(() =>
    {
        Assert.Empty(VerifyBoards());
        Assert.Equal(330, BOARDS.DistinctBy(board => (board.Mask, board.Seq)).Count());
        Assert.Equal("lưới 4×6 (6 ô trống) · 18 phím · 11 vòng · 3 phím lặp · nháy 0,25 s · nhiều phím quay lại", NoteOf(101));
        Assert.Equal([6, 8, 4, 0, 1, 9, 12], new Hands<SimonGame>(1).Game.seq);
        // A number past the end of the table gives the last board, 330.
        Assert.Equal(SeqOfBoard(BoardOf(330)), new Hands<SimonGame>(500).Game.seq);
        Assert.Equal(SeqOfBoard(BoardOf(101)), new Hands<SimonGame>(job: 71, tier: 4).Game.seq);
        // Moving the first board, of tier 3, to the end leaves the opening block of 3 in place and
        // adds a ninth block, which the checker must report.
        Assert.Contains("simon: tier blocks 3,4,5,1,2,3,4,5,3, wanted 3,4,5,1,2,3,4,5", VerifyBoards([.. BOARDS.Skip(1), BOARDS[0]]));
    });

    [Theory]
    [InlineData(6, "###/###", "abcfe", "play tier 6")]
    [InlineData(1, "###/##", "abcfe", "the keypad's rows")]
    [InlineData(1, "###./###.", "abcfe", "an empty row or column")]
    [InlineData(1, "###/###", "abcfg", "a key out of the keypad")]
    [InlineData(1, "###/###", "aacfe", "key a twice running|1 repeats, wanted 0 at most")]
    [InlineData(1, "###/###", "", "0 stages|the run does not finish|the demo does not finish")]
    public void TheCheckNamesABadBoardsFaults(int pt, string mask, string sequence, string faults) =>
        Assert.Equal(faults.Split('|'), FaultsOf(S(pt, mask, sequence, 580, 240, "note")));

    /// <summary>
    /// In the described text the grid size is keys plus holes: 9 + 3 = 12 and 12 + 3 = 15. Without
    /// holes the grid isn't mentioned.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 9, 0, 3, "9 ô, 3 vòng")]
    [InlineData(3, 2, 9, 0, 5, "9 ô, 5 vòng")]
    [InlineData(17, 2, 9, 3, 6, "9 ô rải trên lưới 12, 6 vòng")]
    [InlineData(42, 2, 12, 3, 7, "12 ô rải trên lưới 15, 7 vòng")]
    [InlineData(110, 2, 15, 0, 8, "15 ô, 8 vòng")]
    public void AJobsPuzzleFollowsItsTier(int job, int meeting, int keys, int holes, int stages, string described) => Rig.Run(() =>
    {
        var game = new Hands<SimonGame>(job: job, meeting: meeting).Game;
        Assert.Equal((keys, holes, stages, described), (game.keys.Count, game.holes.Count, game.stages, Describe(job, meeting)));
        Assert.DoesNotContain(game.seq.Zip(game.seq.Skip(1)), pair => pair.First == pair.Second);
    });

    [Fact]
    public void ANamedLayoutIsCentredAndKeepsItsCellsColours()
    {
        var game = new SimonGame();
        game.Layout(3);
        Assert.Equal(1 / 3f, game.keys[0].y, 0.001f);
        game.Layout(2);
        // The five keys form a plus on a 3×3 grid. Colours go by grid cell, so the keys keep 1, 3,
        // 4, 5 and 7 instead of being numbered from 0 to 4.
        Assert.Equal([1, 3, 4, 5, 7], game.keyCol);
    }

    [Fact]
    public void TheShowIgnoresTouchesAndASlipStartsOver() => Rig.Run(() =>
    {
        var hands = new Hands<SimonGame>(151);
        var game = hands.Game;
        hands.Wait(0.9);
        // This touch comes during the show, so it must neither count nor sound.
        hands.Tap(game.KeyCentre(0));
        Assert.Equal((0, 1, "watch… · round 1/5"), (game.lit, game.stage, game.BoardStatus));
        hands.Wait(0.8);
        hands.Tap(game.KeyCentre(0));
        hands.Wait(2.4);
        hands.Tap(game.KeyCentre(0));
        // One round of five is done and half of the second: (1 + 1/2) / 5 = 0.3.
        Assert.Equal((0.3f, "your turn · round 2/5"), (game.Progress(), game.BoardStatus));

        hands.Tap(game.KeyCentre(5));
        Assert.Equal((0, true), (game.Progress(), game.showing));
        // In order: round 1 shown, its answer, the snap for the finished round, two keys shown for
        // round 2, one right answer, and the slip.
        Assert.Equal(["beep", "beep", "snap", "beep", "beep", "beep", "error"], hands.Sounds);
    });

    [Fact]
    public void TheGoalCardHoldsTheShowForAWhileAndTheHandLeavesAfterTheFirstStage() => Rig.Run(() =>
    {
        var hands = new Hands<SimonGame>(job: Tiers.TEACH);
        var game = hands.Game;
        // Adding one modulo 9 gives a key that is sure to differ from the right one.
        Pt first = game.KeyCentre(game.seq[0]), wrong = game.KeyCentre((game.seq[0] + 1) % 9);
        hands.Tap(first);
        hands.Wait(2);
        // The card is still up after two seconds, and the tap made under it has neither sounded
        // nor started the show.
        Assert.Equal((true, 0), (game.CardUp, hands.Sounds.Count));
        hands.Wait(3);
        Assert.Equal((false, "beep"), (game.CardUp, Assert.Single(hands.Sounds)));
        Assert.Equal(first, hands.Hand?.Point);
        hands.Tap(wrong);
        hands.Wait(2.2);
        Assert.Equal(first, hands.Hand?.Point);
        hands.Tap(first);
        hands.Wait(3);
        // This slip comes in the second round and leads back to stage 1, but the hand stays away
        // because the first stage has been solved once.
        hands.Tap(wrong);
        hands.Wait(2.2);
        Assert.Equal((1, false, null), (game.stage, game.showing, hands.Hand));
    });
}
