/*
 * Checks the rules under the sliding-circuit puzzle without playing it: how current spreads, which
 * tiles slide, what the solver returns, and whether stored boards match their seeds. Boards are
 * written as text and decoded: tier, seed, side length, source, loads, fuse flag and move count,
 * then the tiles row by row with a dot for the gap, then the solution as cell numbers. The solver
 * and the flow test work on the same decoded deck and cell array, so one short string sets up a
 * whole case.
 */
using Velmora.MiniGames.SlideCircuit;
using static Velmora.MiniGames.SlideCircuit.SlideCircuitGame;
using static Velmora.MiniGames.TieredGame;

namespace MiniGameTests.SlideCircuit;

public class CircuitTests
{
    const string Easy = "0,15,3,W1,E1,0,3|6.3aa9caa|258";

    [Theory]
    [InlineData("E1,0,0|333aaa33.", "3 4 5", true, false)]
    [InlineData("E1,0,0|333.aa333", "", false, false)]
    [InlineData("E1,0,0|333a5a33.", "3", false, false)]
    [InlineData("E0,0,0|333aaa33.", "3 4 5", false, false)]
    [InlineData("E1;S1,1,0|333Gea35.", "3 4 5 7", true, false)]
    [InlineData("E1;S1,1,0|333aeG35.", "3 4 5 7", false, true)]
    public void CurrentSpreadsThroughArmsThatMeet(string board, string order, bool win, bool unfused)
    {
        // Digits and letters carry a tile's arms: `a` joins left and right, `5` joins top and
        // bottom. In the third row the current therefore stops at cell 3, as its neighbour has no
        // arm towards it. The last two rows differ in the place of the fuse `G`: before the branch
        // it covers both loads, behind it the south load is unfused.
        var deck = Decode($"0,1,3,W1,{board}|");
        var flow = Circuit.FlowOf(deck, deck.Start);
        Assert.Equal((order, win, unfused), (string.Join(' ', flow.Order), flow.Win, flow.Unfused));
        // A board that is already won is solved in 0 moves after looking at 1 state; the others
        // must not match.
        Assert.Equal(win, Circuit.Solve(deck, deck.Start, 1000, 0) is { Min: 0, States: 1 });
    }

    [Fact]
    public void OnlyALooseTileBesideTheGapSlides()
    {
        var deck = Decode("0,1,3,W1,E1,0,0|35aa.l9ca|");
        // The pairs are the tile's cell and the gap's. Cell 5 is missing because its `l`, stored
        // as 21, is screwed down.
        Assert.Equal([(1, 4), (7, 4), (3, 4)], Circuit.Moves(deck, deck.Start));
        Assert.All((int[])[-1, 0, 4, 5, 9], k => Assert.Null(Circuit.Slide(deck, deck.Start, k)));
        Assert.Equal("3,-1,10,10,5,21,9,12,10", Circuit.KeyOf(Circuit.Slide(deck, deck.Start, 1)!));
        // Sliding cell 1 into the gap at 4 and then cell 4 back restores the start, as the gap has
        // moved to 1.
        Assert.Equal(deck.Start, Circuit.After(deck, deck.Start, [1, 4]));
    }

    [Fact]
    public void TheSolverTellsGivingUpFromNoSolution()
    {
        Deck easy = Decode(Easy), hopeless = Decode("0,15,3,W1,E1,0,3|6.3aalcaa|");
        Assert.True(Circuit.Solve(easy, easy.Start, 100, 3) is { Min: 3, Solution: [2, 5, 8], States: 10 });
        // Null means that a limit was hit, here two moves where three are needed, and below five
        // states. The result -1 means that every reachable position, 160 of them, was searched in
        // vain.
        Assert.Null(Circuit.Solve(easy, easy.Start, 100, 2));
        Assert.Null(Circuit.Solve(easy, easy.Start, 5, 99));
        Assert.Equal(new SolveResult(-1, null, 160), Circuit.Solve(hopeless, hopeless.Start, LIVE_CAP, 99));
        Assert.Throws<InvalidOperationException>(() => Circuit.Solve(easy with { N = 5 }, [-1, .. new int[24]], 100, 99));
    }

    [Theory]
    [InlineData(0, 15, Easy, "", 10, 1)]
    [InlineData(2, 13, "2,13,4,W3,E2,0,10|.5l65mc66c5aa953|489ab76abf", "5 2", 157, 2)]
    [InlineData(4, 14, "4,14,4,W2,E1;S0,1,18|G9a6c55a6cl9b99.|edc840159845623762", "10", 33562, 3)]
    public void ASeedAlwaysGivesTheSameBoard(int tier, int seed, string row, string screws, int states, int scrambles)
    {
        var deck = Generate(tier, seed)!;
        Assert.Equal((row, screws), (Encode(deck), string.Join(' ', deck.Screws!)));
        Assert.Equal((states, 1, scrambles), (deck.States, deck.Layouts, deck.Scrambles));
        Assert.Null(Circuit.Generate(tier, seed, 0, 0));
    }

    [Fact]
    public void EveryBoardHasTheSolversSolutionAndEveryFifthIsGeneratedAgain() => Rig.Run(() =>
    {
        Assert.Equal(BoardTotal, BoardCount + MORE.Count);
        for (int b = 1; b <= BoardTotal; b++)
        {
            var deck = BoardData(b);
            Assert.Equal(deck.Solution, Solve(deck, deck.Start, 400000));
            Assert.Equal((deck.Tier, deck.Solution.Length), (TierOfBoard(b), MinOf(b)));
            Assert.InRange(deck.Min, b == 1 ? 2 : Circuit.TIERS[deck.Tier].R0, Circuit.TIERS[deck.Tier].R1);
            // Generating is checked for a sample: the main table without board 1, and each fifth
            // board.
            if (b % 5 == 0 || (b > 1 && b <= BoardCount))
                Assert.Equal(Encode(deck), Encode(Generate(deck.Tier, deck.Seed)!));
        }
    });

    [Fact]
    public void BoardsAreFoundByNumberTierAndJob() => Rig.Run(() =>
    {
        Assert.Same(BoardData(1), BoardData(-5));
        Assert.Same(BoardData(150), BoardData(151));
        // A tier past the last is taken as the last, whose later boards start at 11 + 4 × 28 =
        // 123.
        Assert.Equal([9, 10, .. Enumerable.Range(123, 28)], BoardsOfTier(9));
        Assert.Equal((1, 2, 8), (BoardFor(3, 4), BoardFor(4, 0), BoardFor(10, 0)));
        Assert.Equal("3×3 · đèn · 2 bước · hướng dẫn", MiniGames.NewBoardNote("slidecircuit", 1));
        Assert.Equal("4×4 · đèn + mô-tơ · 1 ốc · cầu chì · 19 bước", NoteOf(9));
    });
}
