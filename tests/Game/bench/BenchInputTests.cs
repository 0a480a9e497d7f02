/*
 * Checks the way of a press from the screen to the job's hands: who may take it, when it is
 * dropped and what happens to one that is never lifted. The helpers turn stage units into screen
 * positions, report the input and run a frame, so that the bench has handled it before the test
 * looks. Level.Hands.ptrs holds the pointers that the job knows of. A finger can thus be down on
 * the screen and yet be absent there, which many of these tests rely on.
 */
namespace GameTests;

public class BenchInputTests
{
    /// <summary>Bare mat, left and right of the top of the device.</summary>
    static readonly Vector2 Left = new(150, 170), Right = new(300, 170);

    /// <summary>
    /// Looked up at each use, because each test opens a bench of its own.
    /// </summary>
    static BenchGame Bench => BenchGame.Instance!;

    static TouchScreen.Finger Press(Vector2 stage)
    {
        var finger = TouchScreen.Press(Bench.World.ToScreen(stage));
        Rig.Frames();
        return finger;
    }

    static void Slide(TouchScreen.Finger finger, Vector2 stage)
    {
        finger.MoveTo(Bench.World.ToScreen(stage));
        Rig.Frames();
    }

    static void Lift(TouchScreen.Finger finger)
    {
        finger.Lift();
        Rig.Frames();
    }

    /// <summary>
    /// Position and button arrive in the same frame. A call with pressed still true is a drag, and
    /// one with false releases at the new place.
    /// </summary>
    static void Mouse(Vector2 stage, bool pressed)
    {
        Input.ReportMouseMove(Bench.World.ToScreen(stage));
        Input.ReportMouseButton(MouseButton.Left, pressed);
        Rig.Frames();
    }

    [Fact]
    public void TouchAndMouseReachTheJobInStageUnitsButNeverBothAtOnce() => Rig.Run(1920, 1080, () =>
    {
        var level = TestBench.Open();
        var finger = Press(Left);
        Slide(finger, Right);
        // The finger came first, so the mouse press is ignored and the finger's pointer stays the
        // only one.
        Mouse(Left, pressed: true);
        Near.Equal(Right, Assert.Single(level.Hands.ptrs).Value);
        Mouse(Left, pressed: false);
        Lift(finger);
        Assert.Empty(level.Hands.ptrs);

        Mouse(Left, pressed: true);
        Mouse(Right, pressed: true);
        Near.Equal(Right, level.Hands.ptrs[BenchGame.MouseIdBase]);
        Mouse(Right, pressed: false);
        Assert.Empty(level.Hands.ptrs);
    });

    /// <summary>In a slow frame much may happen.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFlickThatEndsWithinAFrameTurnsTheDevice(bool mouse) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var before = level.device.LocalRotation;
        if (mouse)
        {
            Mouse(Left, pressed: true);
            // The move and the release share one frame, as they do for the finger below. The bench
            // must use the last position before it lets go, or the flick would have no length.
            Mouse(Right, pressed: false);
        }
        else
        {
            var finger = Press(Left);
            finger.MoveTo(Bench.World.ToScreen(Right));
            Lift(finger);
        }
        Rig.Seconds(1);
        Assert.True(Maths.Angle(before, level.device.LocalRotation) > 20);
    });

    [Fact]
    public void AMouseThatIsReleasedBesideAFingerPutsTheScrewdriverDown() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Rig.Seconds(1);
        var handle = level.world.Project(level.driver!.AlongTool(0.6f));
        Mouse(handle, pressed: true);
        Assert.True(level.Screwdriver.DriverOn);
        var finger = Press(Left);
        // Although a finger is down, the release of a mouse that already holds the screwdriver
        // must get through, or the tool would stay in hand. The last press then shows that the
        // mouse is free again.
        Mouse(handle, pressed: false);
        Assert.False(level.Screwdriver.DriverOn);
        Lift(finger);
        Mouse(Right, pressed: true);
        Assert.Equal(Mode.Pending, level.Hands.g.mode);
    });

    [Theory]
    [InlineData("ui")]
    [InlineData("overlay")]
    [InlineData("lock")]
    public void APressThatSomebodyElseTookNeverReachesTheJob(string taker) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var (taking, lifts) = (true, new List<Vector2>());
        Bench.uiDown = _ => taking && taker == "ui";
        Bench.uiUp = lifts.Add;
        Bench.Flow = new StandInFlow { Locked = () => taking && taker == "lock" };
        UiInput.OverlayClaims += _ => taking && taker == "overlay";
        // A delegate with several handlers returns only the last one's answer. This handler says
        // no after the one that may say yes, so the test fails unless each is asked.
        UiInput.OverlayClaims += _ => false;

        var finger = Press(Left);
        // Nobody claims anything from here on, yet the press stays lost to the job until it is
        // lifted: ownership is settled when the press begins.
        taking = false;
        Slide(finger, Right);
        Assert.Empty(level.Hands.ptrs);
        Lift(finger);

        taking = true;
        Mouse(Left, pressed: true);
        taking = false;
        Mouse(Right, pressed: true);
        Assert.Empty(level.Hands.ptrs);
        Mouse(Right, pressed: false);

        // Only a UI that took the press hears of its end, once for the finger and once for the
        // mouse.
        Assert.Equal(taker == "ui" ? 2 : 0, lifts.Count);
        Assert.All(lifts, lift => Near.Equal(Right, lift));
        // The same place works for a new press, so the refusal ended with the old one.
        Press(Left);
        Assert.Single(level.Hands.ptrs);
    });

    [Theory]
    [InlineData("puzzle")]
    [InlineData("focus")]
    [InlineData("next job")]
    public void AnInterruptionLiftsTheFingerAndItStaysIgnored(string interruption) => Rig.Run(() =>
    {
        var puzzles = new HeldPuzzles();
        TestBench.Open();
        var finger = Press(Left);
        if (interruption == "puzzle")
            Velmora.MiniGames.MiniGames.Open(new() { Game = "tape" });
        else if (interruption == "focus")
            App.SetFocus(false);
        else
            Bench.StartJob(1);
        Rig.Frames();
        // Level is read anew, since the next job has replaced the one that was opened. The finger
        // is still on the screen, but the job no longer knows it.
        Assert.Empty(Bench.Level!.Hands.ptrs);

        puzzles.Answer(Velmora.MiniGames.MiniGameResult.Cancelled);
        // Moving must not bring the finger back, even once the puzzle is closed: it would start a
        // gesture without a press.
        Slide(finger, Right);
        Assert.Empty(Bench.Level.Hands.ptrs);
    });

    [Fact]
    public void AFingerThatRestedLongIsLetGoWhenAnotherComes() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var resting = Press(Left);
        // After 19 seconds another finger doesn't yet drive out the resting one. Two seconds later
        // it does, so the limit lies between, and it is applied when a new finger comes down.
        Rig.Seconds(19);
        Lift(Press(Right));
        Assert.Equal([resting.Id], level.Hands.ptrs.Keys);

        Rig.Seconds(2);
        var second = Press(Right);
        // The dropped finger moves but stays unknown to the job, and the log names it once.
        Slide(resting, Left + Vector2.One);
        Assert.Equal([second.Id], level.Hands.ptrs.Keys);
        Assert.Equal(1, Rig.CountLogged("[stale finger]"));
    });

    [Fact]
    public void AFingerThatNoTouchHoldsIsLiftedAfterASecond() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        // Calls the hands directly, so no real touch has the id 77. The watchdog leaves the
        // pointer alone at 0.9 seconds and has lifted it by 1.1.
        level.Hands.Down(77, Left.X, Left.Y, Level.Now);
        Rig.Seconds(0.9);
        Assert.Equal(1, level.Hands.Fingers);
        Rig.Seconds(0.2);
        Assert.Equal(0, level.Hands.Fingers);
        Rig.ExpectLog("[watchdog] job 1: 1 finger(s) down with no touch holding them: lifted");
    });

    /// <summary>
    /// A zoom of 1 means unchanged. A scroll of 120 gives hardly more than a scroll of 1, so large
    /// reports are held back, and 0.005 is too little to count.
    /// </summary>
    [Theory]
    [InlineData(1, false, 1.1445f)]
    [InlineData(120, false, 1.1618f)]
    [InlineData(0.005f, false, 1)]
    [InlineData(1, true, 1)]
    public void TheWheelZoomsUnlessTheBenchIsLocked(float scroll, bool locked, float zoom) => Rig.Run(() =>
    {
        var level = TestBench.Open(4);
        Bench.Flow = new StandInFlow { Locked = () => locked };
        Input.ReportWheel(scroll);
        Rig.Frames();
        Assert.Equal(zoom, level.View.zoom, 1e-3f);
    });

    [Fact]
    public void WithoutAJobPressesStillReachTheUi() => Rig.Run(() =>
    {
        string heard = "";
        var bench = TestBench.Boot();
        // Notes the press and claims it: the text is never empty after the addition, so the
        // comparison is true.
        bench.uiDown = _ => (heard += "down ") != "";
        bench.uiUp = _ => heard += "up ";
        // Booting starts no job, so these presses have only the UI to go to. Finger and mouse each
        // give one "down" and one "up".
        Lift(Press(Left));
        Mouse(Left, pressed: true);
        Mouse(Left, pressed: false);
        Assert.Equal("down up down up ", heard);
    });
}
