/*
 * Checks which rules a repair brings, which lesson a board then gives, and how the card and the
 * moving hand lead the player through it. The card shows until its time is up or a press removes
 * it; then the hand shows gestures, which NextGesture fetches and Copy repeats, until the lesson
 * turns null. Two tests loop over the whole board table, one copying the hand and one laying twins
 * in place of the planned pieces.
 */
using static Velmora.MiniGames.Tape.TapeGame;

namespace MiniGameTests;

public class LessonTests
{
    const string DragHint = "[DRAG] pieces over the dark squares";
    const string PostHint = "[FIT] holes on posts";
    const string DoubleHint = "×2: [STACK] 2 layers";

    [Theory]
    [InlineData(-3, 0, "post")]
    [InlineData(1, 0, "")]
    [InlineData(2, 0, "double")]
    [InlineData(3, 0, "double")]
    [InlineData(7, 0, "double post")]
    [InlineData(4, 5, "")]
    [InlineData(0, 9999, "double post")]
    public void ThePlannerLearnsWhichRulesARepairBrings(int tier, int board, string rules) => Rig.Run(() =>
        Assert.Equal(rules, string.Join(' ', PlanRules(tier, board).Order())));

    /// <summary>
    /// Names in the wanted list are split at commas, with spaces and case ignored. Board 14 has
    /// both rules, and post is taught before double; board 164 has no ×2 cell, so a wanted double
    /// gives no lesson.
    /// </summary>
    [Theory]
    [InlineData(2, null, null, PostHint)]
    [InlineData(5, "post", null, "[DRAG] tape over the bare copper")]
    [InlineData(8, null, null, DoubleHint)]
    [InlineData(14, null, null, DragHint)]
    [InlineData(14, "double", "double", DoubleHint)]
    [InlineData(14, " Double , POST ", "post", PostHint)]
    [InlineData(164, "double", null, DragHint)]
    public void ABoardTeachesOnlyTheRulesThatItHas(int board, string? wanted, string? lesson, string hint) => Rig.Run(() =>
    {
        var game = new Player(board, wanted).Game;
        Assert.Equal((lesson, lesson != null, hint), (game.lesson, game.card.Up, game.BoardHint));
    });

    [Fact]
    public void TheFirstHandTurnsAndLaysOnePieceAndThenLeaves() => Rig.Run(() =>
    {
        var player = new Player(0, job: Tiers.TEACH);
        player.Wait(1.0 / 60);
        Assert.Equal((false, 2, "[CLICK] a piece to turn"), (player.Game.hand!.drag, player.Game.hand.taps, player.Game.BoardHint));

        player.Copy(player.Game.hand);
        // The next hand comes about two seconds after the copied one: absent at 1.9, present at
        // 2.1.
        player.Wait(1.9);
        Assert.Equal((null, DragHint), (player.Game.hand, player.Game.BoardHint));
        player.Wait(0.2);
        player.Copy(player.Game.hand!);

        Assert.True(player.Game.RightAt(player.Game.sol[0]));
        Assert.Null(player.NextGesture());
    });

    [Fact]
    public void ACardWaitsForItsTimeOrForAPress() => Rig.Run(() =>
    {
        var player = new Player(2, "post");
        player.Wait(2.7);
        // The hand stays away while the card is up; the card goes between 2.7 and 2.9 seconds.
        Assert.Equal((new Box(97, 292.5f, 196, 98), null), (player.Game.card.Box, player.Game.hand));
        player.Wait(0.2);
        Assert.True(player.Game is { card.Up: false, hand: not null });

        player = new Player(2, "post");
        var shape = player.Game.pcs[0].shape;
        // The first press only takes the card away and leaves the piece unturned; the second one
        // turns it.
        player.Tap(0);
        Assert.True(player.Game is { card.Up: false, hand: null });
        Assert.Equal(shape, player.Game.pcs[0].shape);
        player.Tap(0);
        Assert.NotEqual(shape, player.Game.pcs[0].shape);
    });

    [Fact]
    public void CopyingTheHandFinishesEveryLessonOfEveryBoard() => Rig.Run(() =>
    {
        for (int no = 1; no <= Count; no++)
        {
            var player = new Player(no, "post,double");
            // The limit of 20 gestures turns a lesson that never ends into a failure rather than a
            // hang.
            for (int gestures = 0; player.Game.lesson != null; gestures++)
            {
                Assert.True(gestures < 20, $"board {no}: the lesson on {player.Game.lesson} never ends");
                if (player.NextGesture() is { } gesture)
                    player.Copy(gesture);
            }
            var board = BOARDS[no - 1];
            // The pieces taught are the first in the solution with a hole and those that cover the
            // first ×2 cell; on a board without either the list is empty.
            var taught = board.sol.Where(x => x.holes.Length > 0).Take(1)
                .Concat(board.sol.Where(x => board.dbl.Take(1).Any(x.cells.Contains)));
            Assert.True(taught.All(player.Game.RightAt) && player.Refusals is [], $"board {no}");
        }
    });

    [Fact]
    public void ALessonTakesTheTwinOfThePieceThatItShows() => Rig.Run(() =>
    {
        int tried = 0;
        for (int no = 1; no <= Count; no++)
        {
            var board = BOARDS[no - 1];
            SolDef[] taught = [.. board.sol.Where(x => board.dbl.Take(1).Any(x.cells.Contains))];
            // Boards whose taught pieces have no twin can't show the swap, so they are passed over
            // and not counted.
            if (taught.All(x => TwinOf(x.i) == x.i))
                continue;
            tried++;
            var player = new Player(no, "double");
            foreach (var x in taught)
                player.Lay(TwinOf(x.i), x.cells, x.holes.FirstOrDefault(-1));
            Assert.True(player.Game.lesson == null && player.NextGesture() == null, $"board {no}");

            // A twin is another tray piece with equal n and hole; a piece without one gets its own
            // index back.
            int TwinOf(int i) => Enumerable.Range(0, board.tray.Length).FirstOrDefault(other => other != i && Sort(other) == Sort(i), i);

            (string, int) Sort(int i) => (board.tray[i].n, board.tray[i].hole);
        }
        Assert.InRange(tried, 10, Count);
    });

    [Theory]
    [InlineData(new[] { 8, 9, 14 }, true)]
    [InlineData(new[] { 21, 26, 27 }, false)]
    public void TheLessonHandLiftsAWrongPieceOnlyWhenItIsInTheWay(int[] cells, bool lifts) => Rig.Run(() =>
    {
        var player = new Player(2, "post");
        player.Lay(2, cells);
        // A hand that starts on the first cell of the wrong piece has come to lift it.
        Assert.Equal(lifts, player.NextGesture()!.pts[0] == player.Game.CentreOf(cells[0]));
    });

    /// <summary>
    /// The drag path is 20 + 80 = 100 long and is followed by length: at 0.97 the hand is halfway,
    /// at x 50, not at the middle point, x 20. The double tap is down at 0.5, up at 0.75 and down
    /// again at 0.98.
    /// </summary>
    [Theory]
    [InlineData(true, 0.175f, 0, 0, 0.5f)]
    [InlineData(true, 0.46f, 0, 0.5f, 1)]
    [InlineData(true, 0.97f, 50, 1, 1)]
    [InlineData(true, 1.47f, 100, 0.5f, 1)]
    [InlineData(true, 1.72f, 100, 0, 0.5f)]
    [InlineData(true, 2.2f, 0, 0, 0)]
    [InlineData(false, 0.5f, 0, 1, 1)]
    [InlineData(false, 0.75f, 0, 0, 1)]
    [InlineData(false, 0.98f, 0, 1, 1)]
    [InlineData(false, 1.46f, 0, 0, 0.5f)]
    public void TheHandFadesInPressesTravelsAndLetsGo(bool drag, float t, float x, float press, float alpha) => Rig.Run(() =>
    {
        using var ctx = new VCanvas(new MiniFonts());
        MiniGame.TutHand = null;
        DrawHand(ctx, drag ? new HandMove([new(0, 0), new(20, 0), new(100, 0)], 100, 0.8f, true) : new([new(0, 0)], 0, 0.15f, false, 2), t);
        // When nothing is drawn, TutHand stays null and reads as zeros, which is what the case at
        // 2.2 expects.
        var hand = MiniGame.TutHand.GetValueOrDefault();
        Assert.InRange(Vector3.Distance(new Vector3(x, press, alpha), new Vector3(hand.Point.x, hand.Press, hand.Alpha)), 0, 0.001f);
    });
}
