/*
 * Checks how the lock game teaches: which lessons a board gets, when the card for a lesson shows,
 * and when the hand takes over. A card comes first, the hand follows when it has gone, and the
 * lesson ends once the player has made the move it teaches. The waits are fitted to that sequence,
 * so a change to the timing of cards or hand shifts what these tests see.
 */
using Velmora.MiniGames.Manifold;

namespace MiniGameTests.Manifold;

public class LockLessonTests
{
    [Fact]
    public void OnlyANumberedBoardPromisesRules() => Rig.Run(() =>
    {
        Assert.Equal(["dial", "call"], ManifoldGame.PlanRules(0, 2));
        Assert.Equal(["safe", "oldsafe"], ManifoldGame.PlanRules(0, 12));
        Assert.Empty(ManifoldGame.PlanRules(0, 163));
        // Board 0 stands for no fixed number, so nothing is promised for it in the tiers from -1
        // to 5. Board 163 is one past the last.
        Assert.All(Enumerable.Range(-1, 7), tier => Assert.Empty(ManifoldGame.PlanRules(tier, 0)));
    });

    /// <summary>
    /// Names asked for are trimmed, may be in capitals, and may have gaps between commas. What the
    /// board does not bring is dropped, as "safe" is on board 6, and the order is not that of the
    /// request.
    /// </summary>
    [Theory]
    [InlineData(6, 7, " LOG ,, safe,Dial", "dial log")]
    [InlineData(2, 7, "dial,call", "call dial")]
    [InlineData(14, 3, null, "keypad")]
    [InlineData(1, 3, "dial", "")]
    public void ABoardTeachesWhatIsAskedAndItBrings(int board, int job, string? asked, string lessons) =>
        Rig.Run(() => Assert.Equal(lessons, string.Join(' ', new Hands<ManifoldGame>(board, asked, job).Game.lessons)));

    [Fact]
    public void ANewBoardShowsItsCardOnceAndATouchActsThroughIt() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(3);
        Assert.Equal(("NEW", "Click from smallest to largest"), (hands.Game.card.Label, hands.Game.card.Text));
        // The touch that takes the card away also presses the key, so `next` is already 1.
        hands.Tap(hands.Game.KeyAt(0));
        Assert.Equal((false, 1), (hands.Game.card.Up, hands.Game.next));
        // A second game on the same board remembers that the card was shown.
        Assert.False(new Hands<ManifoldGame>(3).Game.card.Up);
    });

    [Fact]
    public void TheNextCardWaitsUntilTheDialHasRunBack() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(6, "dial,log");
        hands.Wait(3);
        hands.Drag(hands.Game.Dialling(5));
        // After 0.4 seconds the dial is still on its way back; 0.3 later the lesson on the log may
        // begin.
        hands.Wait(0.4);
        Assert.Equal(("dial", false), (hands.Game.Lesson, hands.Game.card.Up));
        hands.Wait(0.3);
        Assert.Equal((true, hands.Game.LogBox.Grown(4)), (hands.Game.card.Up, hands.Game.card.Box));
        hands.Wait(3);
        Assert.Null(hands.Game.Lesson);
    });

    /// <summary>
    /// `moves` is the number of strokes that end the lesson, 3 for the keypad and 1 for the others.
    /// `seconds` counts from the opening, past the time when the card is still up at 2.7.
    /// </summary>
    [Theory]
    [InlineData(14, "keypad", 3, 3.6)]
    [InlineData(10, "lock", 1, 3.6)]
    [InlineData(9, "suitcase", 1, 3.6)]
    [InlineData(15, "safe", 1, 3.6)]
    [InlineData(65, "oldsafe", 1, 3.6)]
    [InlineData(8, "dial", 1, 3.4)]
    public void AfterTheCardTheHandShowsAMoveUntilItIsLearnt(int board, string lesson, int moves, double seconds) => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(board, lesson);
        hands.Wait(2.7);
        Assert.Equal((true, null), (hands.Game.card.Up, hands.Hand));
        hands.Wait(seconds - 2.7);
        Assert.InRange(hands.Hand!.Value.Point.DistanceTo(hands.Game.NextStroke()![0]), 0, 10.1f);
        for (int move = 0; move < moves; move++)
        {
            Assert.Equal(lesson, hands.Game.Lesson);
            hands.Drag(hands.Game.NextStroke()!);
            hands.Wait(1);
        }
        Assert.Equal((null, null), (hands.Game.Lesson, hands.Hand));
    });

    [Fact]
    public void TheSuitcasesLessonEndsWhenADigitHasRolled() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(9, "suitcase");
        var middle = hands.Game.WheelBox(0).Centre;
        hands.Wait(3);
        // A tap on the middle of a wheel rolls nothing, so it teaches nothing; a drag of one
        // `RollPitch` does.
        hands.Tap(middle);
        hands.Wait(1);
        Assert.Equal("suitcase", hands.Game.Lesson);
        Assert.NotNull(hands.Hand);
        hands.Drag(middle, middle.Moved(0, ManifoldGame.RollPitch));
        hands.Wait(1);
        Assert.Null(hands.Game.Lesson);
    });

    [Fact]
    public void AQuietLockMakesNoSound() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(4);
        // The field is static and is set after the game has been opened, so it is read while
        // playing.
        ManifoldGame.quiet = true;
        Assert.True(hands.Game.PlaySolution());
        Assert.Empty(hands.Sounds);
    });
}
