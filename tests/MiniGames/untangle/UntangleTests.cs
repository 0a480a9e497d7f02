/*
 * Checks the table of tangled deals and plays them through presses, moves and releases. FaultsOf
 * judges one deal and Verify the whole table, while Hands opens a board and drags its plugs, whose
 * places are read back from Positions. The last input device decides how a plug is held, so cases
 * that depend on it report a mouse move or a screen tap and run two frames before they open a
 * board. The overrides supply the trials shared through PuzzleTrials.
 */
using Velmora.MiniGames.Untangle;
using static Velmora.MiniGames.Untangle.UntangleGame;

namespace MiniGameTests.Untangle;

public class UntangleTests : PuzzleTrials<UntangleGame>
{
    protected override int BoardCount => UntangleGame.BoardCount;

    protected override int[] Samples => [2, 6, 159];

    [Theory]
    [InlineData(1, 7, 9, 9, 12, 6, 10)]
    [InlineData(2, 10, 11, 13, 15, 10, 13)]
    [InlineData(3, 12, 15, 16, 26, 12, 21)]
    [InlineData(4, 12, 18, 18, 33, 12, 29)]
    [InlineData(5, 18, 21, 36, 42, 31, 42)]
    public void ATiersDealsKeepToItsSizes(int tier, int plugs, int mostPlugs, int wires, int mostWires, int sparks, int mostSparks) =>
        Rig.Run(() =>
        Assert.All(BoardsOfTier(tier).Select(BoardData), deal =>
        {
            Assert.InRange(deal.Sol.Length, plugs, mostPlugs);
            Assert.InRange(deal.Edges.Length, wires, mostWires);
            Assert.InRange(deal.Sparks, sparks, mostSparks);
            // No connector is without a wire: the ends named by the wires, each counted once, are
            // as many as the connectors.
            Assert.Equal(deal.Sol.Length, deal.Edges.SelectMany(wire => new[] { wire.a, wire.b }).Distinct().Count());
            Assert.Equal(deal.Pins, deal.Pins.Distinct());
        }));

    [Fact]
    public void TheTableIsSoundAndDealtByJob() => Rig.Run(() =>
    {
        Assert.Empty(Verify());
        Assert.Equal((198, "jar", 34), (DECK.DistinctBy(deal => deal.Pic).Count(), BoardData(1000).Pic, BoardData(110).Sparks));
        Assert.Equal([2, 3, 1, 161, 12, 67, 220, 107, 2], ((int[])[1, 2, 3, 4, 5, 10, 13, 50, 0]).Select(job => BoardFor(job, 0)));
        Assert.Equal((8, 209, 110), (BoardFor(50, 3), BoardOfTier(0, -1), BoardOfTier(9, 0)));
        Assert.Equal(("MỚI · 8 đầu dây, 2 bắt vít · 8 chỗ chập", "6 đầu dây · 5 chỗ chập"), (Describe(1), Describe(3)));
        // Without its first board tier 0 is empty, and that is the first fault listed.
        Assert.Equal("untangle: 0 boards in tier 0, wanted 1", Verify([.. DECK.Skip(1)])[0]);
    });

    [Fact]
    public void TheCheckNamesABadDealsFaults()
    {
        float[] square = [100, 300, 200, 300, 200, 400, 100, 400];
        // The first two wires are the square's diagonals, so the solved picture has a crossing,
        // and 3-1 repeats 1-3. At the start, connector 0 is at x 50 and not at its place, 100,
        // while connectors 2 and 3 are 49.9 apart.
        Assert.Equal(
            ["a cable twice", "its picture has crossings", "starts untangled", "screwed connector 0 away from its place",
            "connector 0 outside the board", "connectors 2,3 too close"],
            FaultsOf(new(1, 1, "", "", square, [0, 2, 0, 1, 3, 0, 3, 1, 0], [0], [50, 300, 200, 300, 100, 400, 149.9f, 400])));
        // One pair of numbers is a start for one connector of four, and a wire end of 4 is past
        // the last index, 3.
        Assert.Equal(["1 starts for 4 connectors", "a cable with a bad end"], FaultsOf(new(1, 1, "", "", square, [0, 4, 0], [], [1, 1])));
        // Touching is not crossing: a wire that begins on another, or lies along it, gives false.
        Assert.False(Cross(new(0, 0), new(10, 0), new(5, 0), new(5, 5)) || Cross(new(0, 0), new(10, 0), new(5, 0), new(15, 0)));
    }

    [Theory]
    [InlineData(false, 22)]
    [InlineData(true, 0)]
    public void AHeldPlugRidesAboveAFingerAndStaysOnTheBoard(bool mouse, float lift) => Rig.Run(() =>
    {
        if (mouse)
            Input.ReportMouseMove(new(5, 5));
        else
            TouchScreen.Tap(new(5, 5));
        Rig.Frames(2);
        var hands = new Hands<UntangleGame>(4);
        var game = hands.Game;
        game.Down(new(160.5f, 600));
        Assert.Equal(new Pt(160.5f, 573.2f - lift), game.Positions[1]);
        game.Move(new(-500, 2000));
        game.Up(new(200, 400));
        // The release at (200, 400) has no effect. The last move counts, and it is held to the
        // left and lower limits of the board.
        Assert.Equal(new Pt(56, 641), game.Positions[1]);

        for (int tap = 0; tap < 5; tap++)
            hands.Tap(game.Positions[8]);
        // Five lifts of 22 would come to 110, but the plug ends just 27 above its height under the
        // mouse, held at y 200.
        Assert.Equal(mouse ? 227 : 200, game.Positions[8].y);
        hands.Drag(game.Positions[0], new(200, 400));
        Assert.Equal((new Pt(110, 230), "soft: This one is screwed down"), (game.Positions[0], hands.Said.Single()));
    });

    [Fact]
    public void APlugThatWasDroppedOnAScrewedOneIsTakenUpAgain() => Rig.Run(() =>
    {
        Input.ReportMouseMove(new(5, 5));
        Rig.Frames(2);
        var hands = new Hands<UntangleGame>(4);
        var game = hands.Game;
        Pt screwed = game.Positions[0], free = new(200, 400);
        hands.Drag(game.Positions[1], screwed);
        // Both plugs are now at the same place, and the loose one must be taken. Press and release
        // are shifted alike by (6, 6), so it lands on free itself.
        hands.Drag(screwed.Moved(6, 6), free.Moved(6, 6));
        Assert.Equal((screwed, free), (game.Positions[0], game.Positions[1]));
        hands.Drag(screwed, free);
        Assert.Equal("soft: This one is screwed down", hands.Said.Single());
    });

    [Fact]
    public void PlugsThatAreHeapedUpInACornerSparkUntilTheyLieApart() => Rig.Run(() =>
    {
        Input.ReportMouseMove(new(5, 5));
        Rig.Frames(2);
        var hands = new Hands<UntangleGame>(1);
        var game = hands.Game;
        // The list is a copy, as each drag changes Positions while the loop runs. Every target is
        // far outside, so the plugs are all held to the same corner.
        foreach (var plug in game.Positions.ToList())
            hands.Drag(plug, new(-500, 2000));
        Assert.Single(game.Positions.Distinct());
        Assert.Equal((false, $"{game.Positions.Count - 1} left"), (game.Won, game.BoardStatus));
        Assert.True(hands.Solve());
    });

    [Fact]
    public void TheHandShowsTheBestMoveUntilOneAsGoodIsMade() => Rig.Run(() =>
    {
        TouchScreen.Tap(new(5, 5));
        Rig.Frames(2);
        var hands = new Hands<UntangleGame>(job: Tiers.TEACH);
        var game = hands.Game;
        (var from, var to) = game.TeachMove()!.Value;
        Assert.Equal((game.Positions[5], new Pt(264, 598)), (from, to));
        // The same drag is made twice. This first one comes while the card is up and leaves the
        // plug where it was, as the hand still points to from afterwards. The second brings the
        // progress to 0.8.
        hands.Drag(from, to);
        Assert.Equal((true, "5 left"), (game.CardUp, game.BoardStatus));

        hands.Wait(3.2);
        Assert.Equal(from, hands.Hand?.Point);
        // A tap on an empty place sends the hand away. It is still gone after 2.5 seconds and back
        // half a second later.
        hands.Tap(new(0, 0));
        hands.Wait(2.5);
        Assert.Null(hands.Hand);
        hands.Wait(0.5);
        Assert.NotNull(hands.Hand);
        hands.Drag(from, to);
        hands.Wait(3);
        Assert.Equal((0.8f, false, null), (game.Progress(), game.Won, hands.Hand));
    });

    [Fact]
    public void ScrewedPlugsArePointedOutOnce() => Rig.Run(() =>
    {
        Assert.Equal([true, false, false], ((int[])[2, 2, 3]).Select(board => new Hands<UntangleGame>(board).Game.SpotUp));
        // What has been pointed out is remembered beyond a single game object, so the spot returns
        // on board 2 after ForgetSpots.
        ForgetSpots();
        Assert.True(new Hands<UntangleGame>(2).Game.SpotUp);
    });
}
