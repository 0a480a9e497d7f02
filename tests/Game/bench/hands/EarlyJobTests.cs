using static GameTests.MouseTests;
using static GameTests.SureHandsTests;

namespace GameTests;

/// <summary>What a new player's mouse meets in the first jobs, with their lessons and in the window as it opens.</summary>
public class EarlyJobTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    static void Run(int job, Action<Level> test) => Rig.Run(new NoWindow(1280, 800), () => test(Pupil.Launch(job, mouse: true)));

    /// <summary>The lesson has led to its screws.</summary>
    static void TurnOver(Level phone)
    {
        Rig.Until(() => Pointer.Pointing, seconds: 30);
        DoubleClick(Pointer.Target);
    }

    /// <summary>The earpieces show beside the base, and are larger than its screws.</summary>
    [Fact]
    public void WhoeverPullsAtTheTelephonesBaseIsToldOfTheScrewsInIt() => Run(1, level =>
    {
        TurnOver(level);
        Rig.Seconds(1);
        Move(World.Project(level.device.Position));
        Button(pressed: true);
        Rig.Seconds(1.5);
        Button(pressed: false);
        Assert.Equal(("This stays on. Next: screws", "s0,s1,s2,s3"), (level.hud.headline.Words, level.parts.Where(part => part.Glows()).Ids()));
    });

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.2)]
    public void AScrewThatIsHeldWhileItsSideComesRoundIsTurnedOut(double after) => Run(1, level =>
    {
        TurnOver(level);
        Rig.Seconds(after);
        // Where it will be.
        Move(new Vector2(560, 200));
        Button(pressed: true);
        Rig.Seconds(1.6);
        Button(pressed: false);
        Assert.Equal((false, false), (level.byId["s3"].inDevice, level.hud.HeadlineShown));
    });

    [Fact]
    public void TheWheelZoomsTowardsWhatLiesUnderTheCursor() => Run(1, level =>
    {
        Rig.Until(() => Pointer.Pointing, seconds: 30);
        var (wheel, home) = (level.parts.Find(part => part.def.name == "Finger wheel")!, level.device.Position);
        var at = World.Project(level.PartCentre(wheel));
        Move(at);
        for (int notch = 0; notch < 5; notch++)
        {
            Input.ReportWheel(1);
            Rig.Seconds(0.15);
        }
        Rig.Seconds(1);
        Assert.True(level.View.LooksClosely);
        Assert.InRange(Vector2.Distance(at, World.Project(level.PartCentre(wheel))), 0, 3);

        Move(new Vector2(900, 300));
        Input.ReportWheel(-6);
        Rig.Seconds(2);
        Assert.InRange(Vector3.Distance(home, level.device.Position), 0, 0.01f);
    });

    /// <summary>The screws are on the other side.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheDeviceTurnsToWhatComesFirstOnlyForAHandThatRests(bool movesOn) => Rig.Run(() =>
    {
        var level = TestBench.Open(1, plan: HandlingTests.OnBase);
        var stood = level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Click(level.Hints.DeviceScreenCentre());
        for (int tenth = 0; tenth < 32; tenth++)
            Move(Touches.BareMat + new Vector2(movesOn ? 4 * tenth : 0, 0), rest: 0.1);
        Assert.Equal(movesOn, Maths.Angle(stood, level.device.LocalRotation) < 1);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverHasZoomedIsNotTaughtIt(bool hasZoomed) => Run(1, level =>
    {
        if (hasZoomed)
            Input.ReportWheel(2);
        Rig.Seconds(1);
        GameFlow.Instance!.StartLevel(View.ZoomLessonAt);
        bool taught = false;
        for (int tenth = 0; tenth < 80; tenth++)
        {
            Rig.Seconds(0.1);
            taught |= Pointer.PinchAt != null;
        }
        Assert.Equal((!hasZoomed, hasZoomed), (taught, GameFlow.Instance.Level!.View.zoom == 1));
    });

    /// <summary>It rocks to show that it can be turned.</summary>
    [Fact]
    public void TheLampStandsStillForAHandThatComes() => Run(2, level =>
    {
        Input.ReportWheel(1);
        Rig.Seconds(5);
        level.TakeOut("s0");
        Rig.Until(() => Rocks(), seconds: 20);
        for (int step = 0; step < 20; step++)
            Move(new Vector2(200 + 5 * step, 600));
        var stands = level.device.LocalRotation;
        for (int step = 0; step < 20; step++)
        {
            Move(new Vector2(300 + 5 * step, 600));
            Assert.InRange(Maths.Angle(stands, level.device.LocalRotation), 0, 0.1f);
        }

        bool Rocks()
        {
            var before = level.device.LocalRotation;
            Rig.Seconds(0.3);
            return Maths.Angle(before, level.device.LocalRotation) > 3;
        }
    });

    [Fact]
    public void TheBeanInTheDinosaurIsLeftToGrow() => Run(16, level =>
    {
        level.TornDown();
        Rig.Seconds(1);
        Click(World.Project(WorldFx.BoundsOf(level.device.FindDeep("frame.sprout")!).Centre));
        Rig.Seconds(1);
        Assert.Equal("The bean stays: it is still growing", level.hud.headline.Words);
    });
}
