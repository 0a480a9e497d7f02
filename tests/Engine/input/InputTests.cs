/*
 * Reports mouse, touch, wheel and key events and checks what Input makes of them frame by frame.
 * Reports are gathered until Rig.Frames runs a frame, and presses and releases that come together
 * are spread over several frames so that none is missed. The tests therefore look at the state
 * after each frame.
 */
namespace EngineTests;

public class InputTests
{
    [Fact]
    public void WhatIsHeldRidesAboveAFingerButAtACursor() => Rig.Run(() =>
    {
        Input.ReportMouseButton(MouseButton.Left, true);
        Rig.Frames();
        Assert.Equal(0, Input.Lift(80));

        var finger = TouchScreen.Press(Vector2.One);
        Input.ReportMouseMove(new Vector2(5, 5));
        Rig.Frames();
        // The finger is still down, so the mouse's move doesn't bring the cursor back.
        Assert.Equal(80, Input.Lift(80));

        finger.Lift();
        Rig.Frames(3);
        // With the finger gone the lift stays, until the mouse moves again.
        Assert.Equal(80, Input.Lift(80));

        Input.ReportMouseMove(new Vector2(6, 5));
        Rig.Frames();
        Assert.Equal(Vector2.Zero, Input.Lift(new Vector2(-40, -96)));
    });

    [Fact]
    public void ASwipeShorterThanAFrameIsSeenWhereItBeganAndWhereItEnded() => Rig.Run(() =>
    {
        var finger = TouchScreen.Press(new Vector2(10, 20));
        finger.MoveTo(new Vector2(30, 40));
        finger.Lift();

        Rig.Frames();
        // The first frame shows the press at its starting point; the end of the swipe waits for
        // the second, and the third has no touch left.
        Assert.Equal(new Touch(finger.Id, new Vector2(10, 20), Pressed: true, Began: true), Assert.Single(Input.Touches));
        Rig.Frames();
        Assert.Equal(new Touch(finger.Id, new Vector2(30, 40), Pressed: false, Began: false), Assert.Single(Input.Touches));
        Rig.Frames();
        Assert.Empty(Input.Touches);
    });

    [Fact]
    public void AMouseThatTurnsWithinAFrameIsSeenOnItsWholeWay() => Rig.Run(() =>
    {
        Vector2[] way = [new(10, 20), new(90, 20), new(30, 25)];
        Array.ForEach(way, Input.ReportMouseMove);
        Rig.Frames();
        Assert.Equal<Vector2>(way, Input.MouseWay.ToArray());
        Assert.Equal(way[^1], Input.MousePosition);
        // The way covers a single frame, so one without moves leaves it empty.
        Rig.Frames();
        Assert.Empty(Input.MouseWay);
    });

    [Fact]
    public void FingersKeepTheirIdsAndTheOldestIsThePrimary() => Rig.Run(() =>
    {
        var (first, second) = (TouchScreen.Press(Vector2.One), TouchScreen.Press(Vector2.UnitX));
        Rig.Frames();
        Assert.Equal(Vector2.One, Input.Primary.Position);

        first.Lift();
        // One frame shows the first finger lifted, the next is without it.
        Rig.Frames(2);
        Assert.Equal(second.Id, Assert.Single(Input.Touches).Id);
        Assert.Equal((Vector2.UnitX, new Button(true, false, false)), Input.Primary);
    });

    [Fact]
    public void ADoubleClickWithinOneFrameIsTwoClicks() => Rig.Run(() =>
    {
        foreach (bool pressed in new[] { true, false, true, false })
            Input.ReportMouseButton(MouseButton.Left, pressed);

        var seen = new List<bool>();
        for (int i = 0; i < 5; i++)
        {
            Rig.Frames();
            seen.Add(Input.Mouse(MouseButton.Left).WentDown);
        }
        // A frame takes one change of the button: down, up, down, up, and nothing in the fifth.
        Assert.Equal([true, false, true, false, false], seen);
    });

    [Fact]
    public void APressKeepsTheTimeAtWhichItWasMade() => Rig.Run(() =>
    {
        double now = Clock.Real;
        Input.ReportMouseButton(MouseButton.Left, true, ago: 0.5);
        Input.ReportMouseButton(MouseButton.Left, false, ago: 0.25);
        Rig.Frames();
        // The time counts back from the moment of the report, not from the frame that takes it in.
        // The release comes a frame later and has its own time.
        Assert.Equal(now - 0.5, Input.ChangedAt(Input.MouseId), 6);
        Rig.Frames();
        Assert.Equal(now - 0.25, Input.ChangedAt(Input.MouseId), 6);
    });

    [Fact]
    public void LosingTheFocusLetsGoOfMouseAndKeys() => Rig.Run(() =>
    {
        Input.ReportMouseButton(MouseButton.Right, true);
        Input.ReportKey(Key.N, true);
        Input.ReportWheel(1);
        Input.ReportWheel(2);
        Rig.Frames();
        Assert.Equal(3, Input.Wheel);

        App.SetFocus(false);
        Rig.Frames();
        // No release was reported: losing the focus alone has to let go of both.
        Assert.True(Input.Mouse(MouseButton.Right).WentUp && Input.Keyboard(Key.N).WentUp && Input.Wheel == 0);
    });

    /// <summary>
    /// Twelve turns of 1 may lose a few notches but keep their sign, while a turn of 120 counts as
    /// one notch and not as 120.
    /// </summary>
    [Theory]
    [InlineData(1, 12, 9, 12)]
    [InlineData(-1, 12, -12, -9)]
    [InlineData(120, 3, 3, 3)]
    public void ManyTurnsOfTheWheelInOneSlowFrameStayNotches(float turn, int times, float least, float most) => Rig.Run(() =>
    {
        for (int i = 0; i < times; i++)
            Input.ReportWheel(turn);
        Rig.Frames();
        Assert.InRange(Input.Notches, least, most);
    });
}
