/*
 * Checks the rewire puzzle in two ways: calculations such as the board table, the fault check and
 * generated plans are called as static methods, while play goes through a Hands object holding a
 * started game. A play test sends taps, drags and waits to Hands, then reads the game's state,
 * such as inPost (the wire at each post), held and card. The four overrides feed the base class
 * PuzzleTrials. Several play tests share board 151, which starts with wires 0, 3, 4, 2, 1 and is
 * solved as 1, 0, 3, 2, 4.
 */
using Velmora.MiniGames.Rewire;
using static Velmora.MiniGames.Rewire.RewireGame;

namespace MiniGameTests.Rewire;

public class RewireTests : PuzzleTrials<RewireGame>
{
    /// <summary>
    /// The class name is needed: a bare BoardCount would mean this property and call itself without
    /// end.
    /// </summary>
    protected override int BoardCount => RewireGame.BoardCount;

    protected override int[] Samples => [151, 201, 330];

    protected override string Rules => "rows,twin";

    /// <summary>
    /// Tapping two posts swaps them just as a drag between them does, so the points of a stroke
    /// serve as clicks unchanged.
    /// </summary>
    protected override IReadOnlyList<Pt> ClicksFor(IReadOnlyList<Pt> stroke) => stroke;

    [Fact]
    public void TheTableIsSoundAndGrowsHarderThroughEachRun() => Rig.Run(() =>
    {
        Assert.Empty(VerifyBoards());
        Assert.Equal(330, BOARDS.DistinctBy(board => (board.Pattern, board.Start)).Count());
        // Pairs each board with the next one. Fewest may fall only where Pt changes between the
        // two.
        Assert.DoesNotContain(BOARDS.Zip(BOARDS.Skip(1)), pair =>
            pair.First.Pt == pair.Second.Pt && pair.First.Fewest > pair.Second.Fewest);
        Assert.Equal("14 dây · 10 lượt · 3 cặp cùng màu (1 tráo nhau, 2 bẫy sọc) · chia đôi", NoteOf(101));
        Assert.Equal("5 dây · 3 lượt · 1 dây đúng sẵn · bắt chéo từng cặp", NoteOf(151));
        // The arguments 0 and -3 still give 101, and so does 71, while a first argument of 5 gives
        // 0.
        Assert.Equal([101, 105, 101, 101, 0],
            [PickBoard(4, 1, 0), PickBoard(4, 3, 2), PickBoard(4, 71, 0), PickBoard(4, 0, -3), PickBoard(5, 1, 0)]);
    });

    [Fact]
    public void ABoardGivesItsRingsWantsAndStripes() => Rig.Run(() =>
    {
        var plan = PlanOfBoard(51);
        // A ring of k wires takes k - 1 swaps, so these four need 3 + 2 + 2 + 1 = 8.
        Assert.Equal([4, 3, 3, 2], plan.cycles);
        Assert.Equal((true, "#f2f2ee/#24272c", "#f2d23c/#f2f2ee"), (plan.twinsSwapped, plan.wires[11].name, plan.wires[3].name));
        Assert.Equal(("#3fae4a", "#3fae4a/#f2d23c"), (PlanOfBoard(295).wires[11].name, PlanOfBoard(201).wires[7].name));
        Assert.Equal([1, 5, 0, 4, 3, 7, 2, 6], NeatWantOf(8, 2));
        Assert.Equal([0, 2, 1, 4, 3, 5], NeatWantOf(6, 2));
        // Each pair names two posts. From 0,3,4,2,1 the swaps give 1,3,4,2,0, then 1,0,4,2,3, then
        // the goal 1,0,3,2,4.
        Assert.Equal([(0, 4), (1, 4), (2, 4)], new Hands<RewireGame>(151).Game.SwapsToSolve(PlanOfBoard(151).start));
        Assert.Equal(["", "rows", "rows,twin", "rows,twin", ""], new[] { (0, 0), (2, 0), (3, 0), (0, 51), (4, 151) }
            .Select(each => string.Join(',', PlanRules(each.Item1, each.Item2))));
    });

    /// <summary>
    /// Each letter of the start names the wire at a post, with a for wire 0. The goal here is
    /// badce, so adecb has only its fourth post right and needs 3 swaps; f would be a sixth wire.
    /// Faults are compared in order, parted by a bar.
    /// </summary>
    [Theory]
    [InlineData("9 11 5 1 10", "adecb", 4, "fewest 3, stored 4|the demo does not finish it in 4 swaps")]
    [InlineData("9 11 5 1 10", "badce", 0, "starts solved")]
    [InlineData("9 11 5 1 10", "adecf", 3, "the start is not one wire a post")]
    [InlineData("9 11 5 1 10", "adec", 3, "4 posts for 5 wires")]
    [InlineData("9 11 5ss 1 10", "adecb", 3, "a colour token")]
    [InlineData("9 11 5s 1 9", "adecb", 3, "1 twin pairs, wanted 0|twin 5s without its one plain wire|two wires look alike")]
    public void TheCheckNamesABadBoardsFaults(string cols, string start, int fewest, string faults) =>
        Assert.Equal(faults.Split('|'), FaultsOf(R(1, 1, 1, cols, start, fewest, ""), 1));

    /// <summary>
    /// Wires out of place minus swaps gives the number of rings: in the last row 14 - 3 = 11 wires
    /// lie wrong and 9 swaps mend them, so there are two rings.
    /// </summary>
    [Theory]
    [InlineData(1, -1, -1, 6, 3, 2, 0)]
    [InlineData(3, -1, -1, 4, 2, 1, 2)]
    [InlineData(6, -1, -1, 6, 2, 3, 1)]
    [InlineData(6, 1, -1, 6, 4, 1, 1)]
    [InlineData(6, 0, -1, 6, 5, 0, 1)]
    [InlineData(1, -1, 9, 14, 9, 3, 0)]
    public void AGeneratedPlanFollowsItsJob(int job, int home, int tier, int wires, int fewest, int atHome, int kind)
    {
        var plan = MakePlan(job, home, tier);
        Assert.Equal((wires, fewest, atHome, kind), (plan.n, plan.fewest, plan.home, plan.kind));
        // CyclesOf counts a wire already at home as a ring of length one, which the plan leaves
        // out. Both sides are sorted because the order of rings carries no meaning.
        Assert.Equal(plan.cycles.Order(), CyclesOf(plan.want, plan.start).Where(length => length > 1).Order());
        Assert.Equal(wires, plan.wires.DistinctBy(wire => wire.name).Count());
        // Here want leads from a wire to its post and start from a post to its wire. The first and
        // last wires are swapped when each sits at the other's post; with tier -1 the answer must
        // be false.
        Assert.Equal(plan.twinsSwapped, tier > 0 && plan.start[plan.want[0]] == wires - 1 && plan.start[plan.want[^1]] == 0);
    }

    [Fact]
    public void APlanIsDescribedForDesigners()
    {
        // A single long ring names its length only when it leaves wires out: 6 of 6 has no number,
        // 4 of 6 has one. For the rings 2 and 4 the longer is named first.
        Assert.Equal(
            ["không cặp đổi chéo", "hai cặp đổi chéo", "một vòng đổi dài", "một vòng đổi dài 4 dây", "hai vòng ba dây",
            "một vòng bốn dây + một cặp"],
            ((int[][])[[], [2, 2], [6], [4], [3, 3], [2, 4]]).Select(rings => MixVi(rings, 6)));
        Assert.Equal("4 dây, một vòng ba dây, 1 dây đã đúng chỗ, nhãn mô tơ, 3 sao nếu 2 lượt", Describe(3));
        Assert.EndsWith("2 giây rồi nắp che, 2 cặp dây cùng màu, một cặp bị tráo cho nhau (nhìn sọc), đúng 5 lượt", Describe(20));
    }

    [Fact]
    public void TwoTapsSwapAndATapBesideLetsGo() => Rig.Run(() =>
    {
        var hands = new Hands<RewireGame>(151);
        var game = hands.Game;
        hands.Tap(game.Post(0));
        // This point misses post 1, so the plug picked up at post 0 is let go without a swap,
        // whereas 70 beyond post 4 below still counts as that post.
        hands.Tap(game.Post(1).Moved(0, -50));
        Assert.Equal(-1, game.held);

        hands.Tap(game.Post(0));
        hands.Tap(game.Post(4).Moved(0, 70));
        Assert.Equal([1, 3, 4, 2, 0], game.inPost);
        // Posts 0 and 3 now hold their goal wires 1 and 2, hence two of five.
        Assert.Equal((-1, "2/5 right", "beep"), (game.held, game.BoardStatus, hands.Sounds[^1]));

        // Picking up a plug that is right puts out its lamp, but the count stays until the plug
        // really leaves its post.
        game.Down(game.Post(0));
        Assert.Equal((false, "2/5 right"), (game.LedOn(0), game.BoardStatus));
    });

    /// <summary>The tap that closes the opening card has selected one, say.</summary>
    [Fact]
    public void ADragMovesItsOwnPlugWhateverWasSelected() => Rig.Run(() =>
    {
        var hands = new Hands<RewireGame>(151);
        var game = hands.Game;
        int[] swapped = [game.inPost[1], game.inPost[0], .. game.inPost[2..]];
        // Leaves post 3 selected, so the drag that follows must carry the plug it starts on and
        // not swap with the selection.
        hands.Tap(game.Post(3));
        hands.Drag(game.Post(0), game.Post(1));
        Assert.Equal(swapped, game.inPost);

        hands.Tap(game.Post(3));
        // Going out to post 1 and back ends where it began, so the order must stay as the first
        // drag left it.
        hands.Drag(game.Post(0), game.Post(1), game.Post(0));
        Assert.Equal(swapped, game.inPost);
    });

    [Fact]
    public void AWiresExitFollowsItsPlugToTheOtherRow() => Rig.Run(() =>
    {
        var hands = new Hands<RewireGame>(201);
        var game = hands.Game;
        int wire = game.inPost[5];
        game.Down(game.Post(5));
        // The finger is 3 off the post, yet PlugAt must give the post's exact point. The finger is
        // still down, so the exit has to follow during the drag and not just after a drop.
        game.Move(game.Post(1).Moved(3, 0));
        hands.Wait(1);
        Assert.Equal((413.5f, game.Post(1)), (MathF.Round(game.entryY[wire], 1), game.PlugAt(wire)));
    });

    [Fact]
    public void TheHandTeachesUntilAUsefulSwap() => Rig.Run(() =>
    {
        var hands = new Hands<RewireGame>(151, job: Tiers.TEACH);
        var game = hands.Game;
        hands.Wait(3);
        Assert.Equal((true, "GOAL", null), (game.card.Up, game.card.Label, hands.Hand));
        hands.Wait(0.7);
        Assert.Equal(game.Post(4), hands.Hand?.Point);

        // Post 3 already holds its goal wire, so this swap only does harm. The hand must therefore
        // come back, between 2.5 and 3 seconds later.
        hands.Drag(game.Post(3), game.Post(2));
        hands.Wait(2.5);
        Assert.Null(hands.Hand);
        hands.Wait(0.5);
        Assert.NotNull(hands.Hand);
        // The hand's posts are read now because the bad swap may have changed which move it shows.
        hands.Drag(game.Post(game.handFrom), game.Post(game.handTo));
        hands.Wait(3);
        Assert.Null(hands.Hand);
    });

    [Fact]
    public void WhoFindsNoBeginningOnAnyBoardIsShownOneSwap() => Rig.Run(() =>
    {
        var hands = new Hands<RewireGame>(151);
        var game = hands.Game;
        // Outside the teaching job the hand waits for 7 to 8.3 seconds without a move. One swap
        // that follows it is enough to keep it away for the next 20.
        hands.Wait(7);
        Assert.Null(hands.Hand);
        hands.Wait(1.3);
        Assert.Equal(game.Post(game.handFrom), hands.Hand?.Point);
        hands.Drag(game.Post(game.handFrom), game.Post(game.handTo));
        hands.Wait(20);
        Assert.Null(hands.Hand);
    });

    [Fact]
    public void RuleCardsComeOneAfterAnotherAndFrameTheCrossedTwins() => Rig.Run(() =>
    {
        // Rule names may have blanks and capitals, and their order here is ignored: the rows card
        // comes before the twin card.
        var hands = new Hands<RewireGame>(51, " TWIN , Rows");
        var game = hands.Game;
        Assert.Equal(T_ROWS, game.card.Text);
        Assert.All(Enumerable.Range(0, game.n), post => Assert.True(game.card.Box.Holds(game.Post(post))));
        // The press closes the first card, but the next one waits until the finger is lifted,
        // however long that takes.
        game.Down(new(0, 0));
        hands.Wait(2);
        Assert.False(game.card.Up);
        game.Up(new(0, 0));
        hands.Wait(0.7);
        Assert.Equal((true, T_TWIN), (game.card.Up, game.card.Text));
        Assert.True(game.card.Box.Holds(game.Post(3)) && game.card.Box.Holds(game.Post(8)) && !game.card.Box.Holds(game.Post(4)));
        // Board 151 has neither rule, so naming both in the lesson brings no card.
        Assert.False(new Hands<RewireGame>(151, Rules).Game.card.Up);
    });
}
