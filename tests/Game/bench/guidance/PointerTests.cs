/*
 * Checks the hand that lessons show on the stage, with its words, its gestures and the dots that
 * follow real fingers. The tests boot the game or open a level, call Pointer.PointAt as a lesson
 * would, and read the outcome from Pointer's static state or from the named nodes of its layer.
 * Pointer.Tick moves the hand on by a given time, while Rig.Frames and Rig.Seconds run the whole
 * game.
 */
namespace GameTests;

public class PointerTests
{
    /// <summary>
    /// Works only after something has been pointed at or the game has otherwise built the pointer's
    /// layer.
    /// </summary>
    static Node Piece(string name) => Pointer.Layer!.root.FindDeep(name)!;

    /// <summary>
    /// Without a way of its own the drag is mimed over 60. A way of 200 is cut to 70 unless the
    /// full one is asked for. The target is rounded, halves to the even neighbour: 100.5 becomes
    /// 100 and 201.5 becomes 202.
    /// </summary>
    [Theory]
    [InlineData(null, false, 60)]
    [InlineData(200f, false, 70)]
    [InlineData(200f, true, 200)]
    public void ADragIsShortUnlessItsWholeWayIsAskedFor(float? down, bool full, float mimed) => Rig.Run(() =>
    {
        TestBench.Boot();
        Pointer.PointAt(100.5f, 201.5f, "", "drag", down is { } y ? new Vector2(0, y) : null, full);
        Assert.Equal((new Vector2(100, 202), new Vector2(0, mimed)), (Pointer.Target, Pointer.DragBy));
    });

    [Fact]
    public void AGestureRunsOnWhileItIsRepeatedAndTheHandGlidesToANewPoint() => Rig.Run(() =>
    {
        TestBench.Boot();
        Pointer.PointAt(100, 300, "", "tap");
        Pointer.Tick(1);
        // Another gesture at the same point starts afresh, so the ring is empty.
        Pointer.PointAt(100, 300, "", "hold");
        Assert.Equal(0, Piece("fill").Get<Picture>()!.FillAmount);
        Pointer.Tick(1.7f);
        // The same gesture at a new point keeps its full ring, and the hand is still at 100 until
        // time passes.
        Pointer.PointAt(300, 300, "", "hold");
        Assert.Equal((1, 100), (Piece("fill").Get<Picture>()!.FillAmount, Piece("tut").Get<CanvasRect>()!.Position.X));
        Pointer.Tick(0.35f);
        Assert.Equal(300, Piece("tut").Get<CanvasRect>()!.Position.X);
    });

    /// <summary>
    /// A quiet hand stays away for brushing and for turning the device, and then passes on no words
    /// either. For other gestures the words go to TopWords, so there is no box of words beside the
    /// hand.
    /// </summary>
    [Theory]
    [InlineData("PINSEL zum Putzen HOCHZIEHEN", "drag", true, false)]
    [InlineData("KÉO để XOAY", "rotate", false, false)]
    [InlineData("TURN it out", "hold", false, true)]
    public void TheQuietHandLeavesBrushingAndTurningOut(string words, string gesture, bool brush, bool shown) => Rig.Run(() =>
    {
        TestBench.Boot();
        string? told = null;
        (Pointer.Quiet, Pointer.TopWords) = (true, text => told = text);
        Pointer.PointAt(200, 300, words, gesture, brush: brush);
        Assert.Equal((shown, shown ? words : null, null), (Pointer.Pointing, told, Pointer.WordsRect));
    });

    [Theory]
    [InlineData("en", 360, "DOUBLE-TAP to flip", "DOUBLE|-|TAP")]
    [InlineData("en", 1500, "TAP the button to switch the lamp OFF before the bulb comes out", "TAP|OFF", "-oldhint")]
    [InlineData("vi", 475, "KÉO miếng bọt biển, CHÀ qua lại", "KÉO|CHÀ")]
    public void HandAndWordsStayOnTheStageAndOffTheirPoint(string language, int width, string words, string gold,
        params string[] switches) =>
        Rig.Run(new NoWindow(width, 844), () =>
        {
            // The language is chosen before the level opens.
            Lang.Set(language);
            var world = TestBench.Open().world;
            var stage = new Rect(0, 0, world.w, world.h);
            // Covers 7 columns and 12 rows of points, each without and with the meter. For i = 17
            // the meter is on, the column is 17 / 2 % 7 = 1 and the row 17 / 14 = 1.
            for (int i = 0; i < 2 * 7 * 12; i++)
            {
                Dock.ui!.SetMeter(i % 2 == 0 ? null : "🧹", 0.5f);
                // A hand that is already up would glide to the next point, so it is put away first
                // and its place can be checked at once.
                Pointer.Hide();
                Pointer.PointAt(Maths.Lerp(20, world.w - 20, i / 2 % 7 / 6f), Maths.Lerp(150, world.h - 20, i / 14 / 11f), words, "tap");
                Assert.False(Pointer.HandRect!.Value.Overlaps(Pointer.WordsRect!.Value), $"at {Pointer.Target}");
                foreach (var rect in (Rect[])[Pointer.HandRect.Value, Pointer.WordsRect.Value])
                    Assert.True(stage.Contains(rect.Min) && stage.Contains(rect.Max) && !rect.Contains(Pointer.Target),
                        $"{rect} at {Pointer.Target}");
            }
            // Verbs have labels of their own in the hint colour, so "DOUBLE-TAP" comes back in
            // three pieces.
            var verbs = Piece("say").AllUnder<Label>().Where(label => label.Colour == UiKit.HintVerb);
            Assert.Equal(gold, string.Join("|", verbs.Select(label => label.Text)));
        }, switches);

    [Fact]
    public void TheLineAtTheTopStepsAsideForWhatTheHandPointsAt() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        level.Hints.TutLine("TAP the icon to clean", 5);
        // Noted before pointing, since the line moves away afterwards.
        var under = level.hud.headline.Area.Centre;
        Pointer.PointAt(under.X, under.Y, "", "tap");
        // The line makes way only when frames run.
        Rig.Frames();
        Assert.False(level.hud.headline.Area.Contains(under) || level.hud.headline.Area.Overlaps(Pointer.HandRect!.Value));
    });

    [Fact]
    public void DotsFollowTheirFingersAndFade() => Rig.Run(() =>
    {
        TestBench.Open(3);
        Touches.Tap(Touches.BareMat);
        Assert.DoesNotContain(UiLayer.all, layer => layer.root.Name == "Touch dots");

        TouchDots.On = true;
        var finger = Touches.Press(Touches.BareMat).By(13, 0, frames: 1);
        var stage = UiLayer.all.Single(layer => layer.root.Name == "Touch dots").stage.Node;
        Assert.Single(stage.Children);
        // After 13 there is one dot, and 2 more make a second one, so the trail grows with the
        // distance covered and not with each move.
        finger.By(2, 0, frames: 1);
        Assert.Equal(2, stage.Children.Count);
        // The older dot fades during the rest, the one under the finger only after it is lifted.
        finger.Rest(0.5).Up();
        Assert.Single(stage.Children);
        Rig.Seconds(0.4);
        Assert.Empty(stage.Children);
    });
}
