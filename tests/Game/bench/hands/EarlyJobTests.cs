/*
 * Drives the first jobs with a simulated mouse in a NoWindow of 1280 by 800 and checks what
 * headline, glow, zoom or turn comes of it. Run launches a job as a Pupil and hands its level to
 * the test; tests that need a painted, dirty or plain device open one themselves inside Rig.Run.
 * Each test alternates input with time let pass through Rig, because turns, zooms and answers take
 * many frames. Places are compared on the screen, through World.Project, and World belongs to the
 * running game, so it is read only within a run.
 */
using static GameTests.MouseTests;
using static GameTests.SureHandsTests;

namespace GameTests;

/// <summary>What a new player's mouse meets in the first jobs, with their lessons and in the window as it opens.</summary>
public class EarlyJobTests
{
    static BenchWorld World => BenchGame.Instance!.World;

    /// <summary>
    /// The job is launched inside the callback, when the window already has its size. Tests rely on
    /// that size where they press fixed places such as (560, 200).
    /// </summary>
    static void Run(int job, Action<Level> test) => Rig.Run(new NoWindow(1280, 800), () => test(Pupil.Launch(job, mouse: true)));

    /// <summary>The lesson has led to its screws.</summary>
    static void TurnOver(Level phone)
    {
        // The target is read only once the pointer points, for which the lesson has up to 30
        // seconds. The double click there turns the device over.
        Rig.Until(() => Pointer.Pointing, seconds: 30);
        DoubleClick(Pointer.Target);
    }

    /// <summary>The earpieces show beside the base, and are larger than its screws.</summary>
    [Fact]
    public void WhoeverPullsAtTheTelephonesBaseIsToldOfTheScrewsInIt() => Run(1, level =>
    {
        TurnOver(level);
        // The turn has to end first, or the projected centre would belong to a device still on its
        // way round.
        Rig.Seconds(1);
        Move(World.Project(level.device.Position));
        Button(pressed: true);
        Rig.Seconds(1.5);
        Button(pressed: false);
        Assert.Equal(("Screws first", "s0,s1,s2,s3"), (level.hud.headline.Words, level.parts.Where(part => part.Glows()).Ids()));
    });

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.2)]
    public void AScrewThatIsHeldWhileItsSideComesRoundIsTurnedOut(double after) => Run(1, level =>
    {
        // After 0.05 or 0.2 seconds the device is still turning, so the press lands before the
        // screw has arrived. Held for 1.6 seconds, it must turn out s3 all the same, and without
        // any headline.
        TurnOver(level);
        Rig.Seconds(after);
        // Where it will be.
        Move(new Vector2(560, 200));
        Button(pressed: true);
        Rig.Seconds(1.6);
        Button(pressed: false);
        Assert.Equal((false, false), (level.byId["s3"].inDevice, level.hud.HeadlineShown));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheWheelZoomsTowardsWhatLiesUnderTheCursor(bool painted) => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = painted ? StyleBench.Open(1) : Pupil.Launch(1, mouse: true);
        Rig.Seconds(3);
        // Home is noted before the zoom, since the last check asks whether zooming out brings the
        // device back to it.
        var (handset, home) = (level.parts.Find(part => part.def.name == "Handset")!, World.Project(level.device.Position));
        var at = World.Project(level.PartCentre(handset));
        ZoomInOn(at);
        Assert.True(level.View.LooksClosely);
        // The handset's centre was under the cursor, so it may have drifted by 12 at most while
        // everything else grew away from it.
        Assert.InRange(Vector2.Distance(at, World.Project(level.PartCentre(handset))), 0, 12);

        Move(new Vector2(900, 300));
        // Six notches out against five in, with the cursor moved elsewhere: the way back must end
        // at home and not depend on where the cursor lies.
        Input.ReportWheel(-6);
        Rig.Seconds(2);
        Assert.InRange(Vector2.Distance(home, World.Project(level.device.Position)), 0, 8);
    });

    /// <summary>It was painted up close, at one end.</summary>
    [Fact]
    public void AsTheJobEndsTheDeviceGlidesHome() => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = StyleBench.Open(1);
        ZoomInOn(LeftEnd(level, WorldFx.BoundsOf(level.device)));
        // The zoom must first have carried the device at least 100 away from the anchor, or there
        // would be no way home to watch.
        Assert.InRange(Vector2.Distance(World.Project(World.anchor), World.Project(level.device.Position)), 100, 1000);
        level.Styling.GrantStyleWishes();
        level.Styling.AfterStyleTask();
        var (last, longest) = (World.Project(level.device.Position), 0f);
        for (int frame = 0; frame < 90; frame++)
        {
            Rig.Frames();
            // The right side of the assignment below is worked out before either variable changes,
            // so the distance is that from the frame before to this one.
            var now = World.Project(level.device.Position);
            (last, longest) = (now, MathF.Max(longest, Vector2.Distance(now, last)));
        }
        // Over 90 frames the longest step must be at least 1, so the device did move, and at most
        // 40, so it didn't jump.
        Assert.InRange(longest, 1, 40);
    });

    [Fact]
    public void APartThatIsTurnedOverUpCloseStaysWhereItIs() => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var level = CleanBench.Open(1);
        var part = level.parts.First(part => part is { HasDirt: true, spot: not null });
        _ = level.RepairBench.ToBench(part);
        // The part has reached the bench only when the tool has a place on the screen and no tween
        // is running. Zooming earlier would aim at a moving part.
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        ZoomInOn(LeftEnd(level, Level.WorldBounds(part)));
        var bench = level.RepairBench.Bench();
        var (place, side) = (World.Project(bench.Position), bench.Rotation);
        // As it lies well off the anchor, a turn that also centred the part would show up as a
        // shift in the check below.
        Assert.InRange(Vector2.Distance(World.Project(World.anchor), place), 100, 1000);
        DoubleClick(place);
        Rig.Seconds(1);
        Assert.InRange(Vector2.Distance(place, World.Project(bench.Position)), 0, 1);
        Assert.InRange(Maths.Angle(side, bench.Rotation), 90, 180);
    });

    /// <summary>
    /// Finds the leftmost spot of a thing where a part can really be picked, as the corners of its
    /// box may be empty. It tries the centres of 20 by 20 cells: i = 0 lies at 0.025 of the width
    /// and height, i = 399 at 0.975. If no cell hits a part, MinBy throws.
    /// </summary>
    static Vector2 LeftEnd(Level level, Bounds thing)
    {
        var box = level.StageRectOf(thing);
        return Enumerable.Range(0, 400).Select(i => box.Min + box.Size * new Vector2(i % 20 + 0.5f, i / 20 + 0.5f) / 20)
            .Where(at => level.Picking.PickPart(at) != null).MinBy(at => at.X);
    }

    /// <summary>
    /// Turns the wheel five notches in with the cursor held at one place, 0.15 seconds apart, then
    /// waits until the zoom has settled so that callers can measure at once.
    /// </summary>
    static void ZoomInOn(Vector2 at)
    {
        Move(at);
        for (int notch = 0; notch < 5; notch++)
        {
            Input.ReportWheel(1);
            Rig.Seconds(0.15);
        }
        Rig.Seconds(1.5);
    }

    /// <summary>The screws are on the other side.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheDeviceTurnsToWhatComesFirstOnlyForAHandThatRests(bool movesOn) => Rig.Run(() =>
    {
        var level = TestBench.Open(1, plan: HandlingTests.OnBase);
        var stood = level.device.LocalRotation = Maths.Euler(0, 0, 180);
        Click(level.Hints.DeviceScreenCentre());
        // For 3.2 seconds the cursor either rests on the bare mat or creeps on by 4 each tenth of
        // a second. Only the resting hand may find the device turned by a degree or more.
        for (int tenth = 0; tenth < 32; tenth++)
            Move(Touches.BareMat + new Vector2(movesOn ? 4 * tenth : 0, 0), rest: 0.1);
        Assert.Equal(movesOn, Maths.Angle(stood, level.device.LocalRotation) < 1);
    });

    /// <summary>A wheel that zooms nothing hasn't shown what it does, and fingers have a gesture of their own to learn.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("wheel", false)]
    [InlineData("wheel while carrying", true)]
    [InlineData("two fingers", true)]
    [InlineData("wheel, then a finger", true)]
    public void WhoeverHasZoomedWithTheWheelIsNotTaughtIt(string before, bool taught) => Run(1, level =>
    {
        if (before == "wheel while carrying")
        {
            // With the job torn down there are loose parts to carry. The assertion makes sure that
            // one is in the hand before the wheel turns.
            level.TornDown();
            Move(level.Picking.GrabPoint(level.parts.Find(part => !part.inDevice && !part.screw)!));
            Button(pressed: true);
            Move(World.Project(World.anchor));
            Assert.True(level.Carrying.Dragging);
        }
        // This takes in three of the cases: the wheel alone, the wheel while carrying, and the
        // wheel before a finger.
        if (before.StartsWith("wheel", StringComparison.Ordinal))
            Input.ReportWheel(2);
        Rig.Seconds(1);
        Button(pressed: false);
        if (before.Contains("finger", StringComparison.Ordinal))
        {
            var (first, second) = (Touches.Press(new Vector2(500, 420)), Touches.Press(new Vector2(800, 420)));
            Assert.True(level.Hands.Pinching);
            second.Up();
            first.Up();
        }
        // Here the mouse has the last word after the fingers, while in the case of the wheel and
        // then a finger the touch stays the latest input.
        if (before == "two fingers")
            Move(Vector2.One);

        GameFlow.Instance!.StartLevel(View.ZoomLessonAt);
        bool seen = false;
        for (int tenth = 0; tenth < 80; tenth++)
        {
            // The lesson's pinch comes and goes, so it is looked for every tenth of a second for
            // eight seconds, and one sighting is enough.
            Rig.Seconds(0.1);
            seen |= Pointer.PinchAt != null;
        }
        // Where the lesson is taught the zoom must have left 1, and where it isn't the zoom must
        // be exactly 1.
        Assert.Equal((taught, !taught), (seen, GameFlow.Instance.Level!.View.zoom == 1));
    });

    /// <summary>It rocks to show that it can be turned.</summary>
    [Fact]
    public void TheLampStandsStillForAHandThatComes() => Run(2, level =>
    {
        Input.ReportWheel(1);
        Rig.Seconds(5);
        level.TakeOut("s0");
        Rig.Until(() => Rocks(), seconds: 20);
        // The hand approaches from x = 200 to 295 while the lamp may still come to rest. Only from
        // there on, up to 395, must it keep within 0.1 degrees.
        for (int step = 0; step < 20; step++)
            Move(new Vector2(200 + 5 * step, 600));
        var stands = level.device.LocalRotation;
        for (int step = 0; step < 20; step++)
        {
            Move(new Vector2(300 + 5 * step, 600));
            Assert.InRange(Maths.Angle(stands, level.device.LocalRotation), 0, 0.1f);
        }

        // Each call lets 0.3 seconds pass itself and asks whether the lamp turned by more than 3
        // degrees meanwhile, so polling it also moves the game on.
        bool Rocks()
        {
            var before = level.device.LocalRotation;
            Rig.Seconds(0.3);
            return Maths.Angle(before, level.device.LocalRotation) > 3;
        }
    });

    [Theory]
    [InlineData(false, "Screws first")]
    [InlineData(true, "The bean stays: it is still growing")]
    public void TheBeanInTheDinosaurIsLeftToGrowOnceItShows(bool open, string answer) => Run(16, level =>
    {
        if (open)
            level.TakeOut("hipL", "legL", "s0", "s1", "cover", "board", "gearbox");
        level.Still();
        Rig.Seconds(1);
        // The sprout is a node within the frame, found by its path. Both cases click its place,
        // and with the device closed the answer comes from what still covers it.
        Click(World.Project(WorldFx.BoundsOf(level.device.FindDeep("frame.sprout")!).Centre));
        Rig.Seconds(1);
        Assert.Equal(answer, level.hud.headline.Words);
    });
}
